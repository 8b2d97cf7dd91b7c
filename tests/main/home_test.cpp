// The Battle tab, its pop-ups and the screens behind it, as a player uses them.
#include <filesystem>
#include <fstream>
#include <regex>
#include <set>
#include <sstream>

#include "app/player_steps.h"
#include "consts.pb.h"
#include "data/heroes/heroes.h"
#include "data/main/announcements.h"
#include "data/main/chapter_chests.h"
#include "data/main/main_line.h"
#include "data/main/one_time_rewards.h"
#include "data/offers/limited_gifts.h"
#include "data/player/functions.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "engine/assets/resources.h"
#include "engine/core/content.h"
#include "engine/host/device.h"
#include "engine/host/input.h"
#include "engine/render/snapshot.h"
#include "engine/services/events.h"
#include "engine/services/settings.h"
#include "engine/ui/pointer.h"
#include "framework/loading/dictionaries.h"
#include "framework/store_review.h"
#include "inventory.pb.h"
#include "localserver/tasks.h"
#include "shots.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/framework/check_func_open.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/logic_ui.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/screens/main/battle_page.h"
#include "ui/screens/main/offer_entries.h"
#include "ui/screens/main/pop_ups.h"
#include "ui/screens/main/ui_main.h"
#include "ui/widgets/scroll_to.h"
#include "ui/widgets/tabs.h"
#include "util/scene_search.h"

using namespace testing;
using Const::DiamondID;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;

namespace {

struct Home : PlayerScreens {
  Levels& levels = Global<Levels>();

  static UIMain& Main() { return *Utils::UI::FindUI<UIMain>("UIMain"); }
  static std::string Top() { return ClientEntry::LogicUI()->GetTopActiveUI()->GetName(); }

  // Closes whatever shows itself until the main screen stays alone. Returns the screens in their order.
  StringList ReadPopUps() {
    StringList shown;
    for (int quiet = 0; quiet < 30; ++quiet) {
      run.Play(0.1);
      const std::string top = Top();
      if (top == "UIMain" || top == "UIAwardAnimation") continue;
      quiet = 0;
      shown.push_back(top);
      Utils::UI::DeleteUI(top);
    }
    return shown;
  }
  void ComeHome(int wonLevels) {
    for (int level = 1; level <= wonLevels; ++level) WinLevel(run, level);
    OpenUI("UIMain");
    ReadPopUps();
  }
  void TapMain(const char* handler) { Tap(run, "UIMain", handler); }

  // As if every offer and event ran.
  std::vector<MainEntry*> ShowAllEntries() {
    Main().object().FindBelow<OfferEntries>()->Remove();
    const auto entries = Main().object().AllBelow<MainEntry>();
    for (auto* gate : Main().object().AllBelow<CheckFuncOpen>())
      if (gate->hideLocked) {
        gate->funtion = Functions::Function::None;
        gate->FuncUpdate();
      }
    run.Play(0.5);
    return entries;
  }
};

// The red dots that templates name in curType=[…], each with a file.
std::map<std::string, std::filesystem::path> DotsOfTemplates() {
  std::map<std::string, std::filesystem::path> dots;
  const std::regex list(R"(curType=\[([A-Za-z_ ]+)\])");
  for (auto& file : std::filesystem::recursive_directory_iterator(engine::ContentPath("ui"))) {
    if (!file.is_regular_file()) continue;
    std::ifstream stream(file.path());
    const std::string text(std::istreambuf_iterator<char>(stream), {});
    for (std::sregex_iterator at(text.begin(), text.end(), list), end; at != end; ++at) {
      std::istringstream types((*at)[1]);
      for (std::string type; types >> type;) dots[type] = file.path();
    }
  }
  return dots;
}

}  // namespace

TEST_F(Home, EachFunctionThatIsAnnouncedHasAPlaceForItsIcon) {
  OpenAllFunctions(run);
  OpenUI("UIMain");
  run.Play(2);
  for (const DRFunctionCfg& function : Utils::Table::LoadAll<DRFunctionCfg>())
    if (function.UnLockTips && function.FlyAnim) {
      const auto place = Global<Functions>().EntryOf(Functions::Function(function.Id));
      EXPECT_TRUE(place && place->ActiveInTree()) << function.Id;
    }
}

// "OK" and "Fight!" lie on each other there.
TEST_F(Home, WhoTapsQuicklyThroughHisNewLevelsStartsNoFight) {
  constexpr Vec2 kBothButtons{0, -371};
  OpenUI("UIMain");
  run.Play(2);
  run.link->Say(proto::consts::WalletUpdate, R"({"level":"3"})");
  run.Play(3);
  ASSERT_TRUE(IsOpen("UIPlayerLevelUp"));
  const int64_t energy = Global<Wallet>().GetItemCount(Const::EnergyID);
  const auto tap = [&] {
    for (const auto phase : {engine::Touch::kBegan, engine::Touch::kEnded}) {
      App::State<engine::Input>().Touched(0, kBothButtons, phase);
      run.Play(0.1, 0.05);
    }
  };
  for (int times = 0; times < 12; ++times) tap();
  run.Play(2);
  EXPECT_FALSE(IsOpen("UIPlayerLevelUp"));
  EXPECT_EQ(Global<Wallet>().GetItemCount(Const::EnergyID), energy);
  tap();
  run.Play(2);
  EXPECT_LT(Global<Wallet>().GetItemCount(Const::EnergyID), energy);
}

TEST_F(Home, AVictoryShowsItsPopUpsOnceThenTheChestOpensAndTheNextLevelWaits) {
  Global<Announcements>().CurAnnouncement = {.EN = "Hello\\nworld", .Type = Announcements::InGameDay};
  run.Grant({{Const::ExpID, 20}});
  Global<Functions>().FunctionSerMap.Change([](auto& changes) {
    auto& machines = *changes.add_list();
    machines.set_id(int32_t(Functions::Function::Pet));
    machines.set_condition_type(int32_t(Functions::Condition::PassLevel));
    machines.set_condition_value(3);
    machines.set_state(1);
  });
  for (int level = 1; level <= 3; ++level) WinLevel(run, level);
  OpenUI("UIMain");
  run.Play(1);
  EXPECT_THAT(run.Texts("UINewChapter"), IsSupersetOf({"A new place!", "Frostpine Pass"}));
  Tap(run, "UINewChapter", "OnClickBackGround");
  run.Play(10);
  ASSERT_EQ(Top(), "UINewChapter") << "it ignores the first moment, and then waits for a tap";
  Tap(run, "UINewChapter", "OnClickBackGround");
  Global<MainScreen>().OpenLevelUp();
  EXPECT_THAT(run.Texts("UIPlayerLevelUp"), Contains("Player level 2 reached!"));
  Tap(run, "UIPlayerLevelUp", "OnClickCloseBtn");
  EXPECT_THAT(run.Texts("UINotice"), Contains("Hello\nworld"));
  Tap(run, "UINotice", "OnClickBackGround");
  EXPECT_EQ(Top(), "UINewFuncUnlock");
  EXPECT_THAT(ReadPopUps(), Each(Not(AnyOf("UINewChapter", "UIPlayerLevelUp", "UINotice"))));

  TapMain("OnClickLeft");
  EXPECT_THAT(run.Texts("UIMain"), IsSupersetOf({"Grumblegut's Table", "Cleared", "Wall left: 80%"}));
  const int64_t diamonds = Owned(DiamondID);
  TapMain("OnClickItem");
  EXPECT_EQ(Owned(DiamondID), diamonds + 20);
  CloseAward(run);
  TapMain("OnOneKey");
  EXPECT_TRUE(IsAllReceive(3));
  CloseAward(run);
  EXPECT_THAT(ReadPopUps(), ElementsAre("UIShowRecruit")) << "heroes were in the chests";
  EXPECT_EQ(Global<Heroes>().RoleInfo->battle_roles_size(), 1) << "and join by their cards";
  TapMain("OnClickRight");
  EXPECT_EQ(levels.Levelid(), 4);
  levels.LevelInfo.Change([](auto& info) {
    info.add_blood_box_list()->set_fail_sec(65);
    info.set_level_turn(403);
  });
  EXPECT_THAT(run.Texts("UIMain"), IsSupersetOf({"Longest stand: 1:05", "Reached wave 3"}));
  levels.LevelInfo.Change([](auto& info) { info.mutable_blood_box_list(3)->set_state("0"); });
  EXPECT_THAT(run.Texts("UIMain"), Contains("Wall left: 0%")) << "a chest is reached";

  Utils::UI::CloseAll();
  run.Play(0.2);
  OpenUI("UIMain");
  EXPECT_THAT(ReadPopUps(),
              Each(Not(AnyOf("UINewChapter", "UIPlayerLevelUp", "UINotice", "UINewFuncUnlock"))));
  EXPECT_EQ(run.log.errors, 0);
}

TEST_F(Home, AChestWithAHeroSaysWhatItBringsAndLaterWhatItHasBrought) {
  constexpr int32_t kBram = 501002, kZola = 501003;
  const auto heroes = [this](int32_t level) {  // in the level's last chest, as a tap on it tells
    levels.SetLevelid(level);
    run.Play(0.5);
    engine::Press(*Utils::FindChild(Main().object(), "Chests/2"));
    run.Play(1);
    IntList found;
    for (auto* cell : WidgetsOn<ItemCommonPrefab>("UICommonInfo"))
      if (Utils::Table::Load<DRRole>(cell->data->modelid)) found.push_back(cell->data->modelid);
    Utils::UI::DeleteUI("UICommonInfo");
    return found;
  };
  ComeHome(2);
  TapMain("OnOneKey");
  CloseAward(run);
  ReadPopUps();
  EXPECT_THAT(heroes(1), ElementsAre(kBram));
  EXPECT_THAT(heroes(3), ElementsAre(kZola));
  run.Grant({{kZola, 1}});
  ReadPopUps();
  EXPECT_THAT(heroes(3), IsEmpty());
}

TEST_F(Home, APopUpTakesNoTapsThatWereMeantForTheLastOne) {
  Global<Announcements>().CurAnnouncement = {.Type = Announcements::InGameEveryTime};
  WinLevel(run, 1);
  OpenUI("UIMain");
  run.Play(3);
  engine::PressBelow(Utils::UI::FindUI("UINewChapter")->object(), "OnClickBackGround");
  for (int wait = 0; wait < 20 && !IsOpen("UINotice"); ++wait) run.Play(0.1);
  const auto tap_on_shop = [&] {
    for (const auto phase : {engine::Touch::kBegan, engine::Touch::kEnded}) {
      App::State<engine::Input>().Touched(0, {-320, -620}, phase);
      run.Play(0.1, 0.05);
    }
  };
  tap_on_shop();
  EXPECT_TRUE(IsOpen("UINotice"));
  run.Play(0.5);
  tap_on_shop();
  EXPECT_FALSE(IsOpen("UINotice"));
}

TEST_F(Home, TheLastVictoryHasAPopUpOfItsOwn) {
  constexpr int32_t kBeyondTheLast = 99;
  SetLevelNow(run, kBeyondTheLast);
  Global<GameSession>().battleData->NewLevelID = kBeyondTheLast;
  OpenUI("UIMain");
  run.Play(1);
  EXPECT_THAT(run.Texts("UINewChapter"), IsSupersetOf({"All levels cleared!", "The Longest Night"}));
}

TEST_F(Home, WhoeverLeavesTheRatingPromptAtLevel13IsAskedNoMore) {
  SetLevelNow(run, 14);
  OpenUI("UIPositiveGuidance");
  run.Play(1);
  engine::TapAt(Utils::UI::FindUI("UIPositiveGuidance")->object().Child("Middle/Window/Close")->Position());
  run.Play(1);
  EXPECT_FALSE(IsOpen("UIPositiveGuidance"));
  EXPECT_EQ(App::State<engine::Settings>().Get(kAppGoodScore, 0), 1);
}

TEST_F(Home, APopUpThatFailsDoesNotStopTheNext) {
  exceptions_expected = true;
  Global<GameSession>().battleData->NewLevelID = 777;
  Global<Announcements>().CurAnnouncement = {.Type = Announcements::InGameEveryTime};
  App::State<engine::Resources>().Write("ui/main/UINewChapter", "+Image");
  OpenUI("UIMain");
  Global<MainScreen>().PushOpenUI.Raise(PopUI::LevUp);  // there is no new level
  EXPECT_THAT(ReadPopUps(), Contains("UINotice"));
  EXPECT_EQ(Global<GameSession>().gameData->LastPlayerLevel, 1);
}

TEST_F(Home, NewWeaponsAreShownAlsoToAPlayerWhoWentElsewhereAfterHisVictory) {
  constexpr int32_t kBeforeNewWeapons = 9;
  for (int level = 1; level <= kBeforeNewWeapons; ++level) WinLevel(run, level);
  OpenUI("UIMain");
  run.Play(0.5);
  Utils::UI::CloseAll();
  run.Play(0.5);
  OpenUI("UIMain");
  EXPECT_THAT(ReadPopUps(), Contains("UINewSkillUnlock"));
  Utils::UI::CloseAll();
  run.Play(0.5);
  OpenUI("UIMain");
  EXPECT_THAT(ReadPopUps(), Not(Contains("UINewSkillUnlock")));
}

TEST_F(Home, EveryOfferThatIsDueShowsItself) {
  for (int level = 1; level <= 15; ++level) WinLevel(run, level);
  OpenUI("UIMain");
  EXPECT_THAT(ReadPopUps(),
              IsSupersetOf({"UIBlindOpen", "UINewbie", "UIRefillSkipBB", "UIManyDaysLimitsPackage"}));
}

TEST_F(Home, TheStoreThatReviewsTheGameSeesNoOffers) {
  const auto offers = [] { return Utils::FindChildByName(Main().object(), "Offers")->Active(); };
  ComeHome(0);
  EXPECT_TRUE(offers());
  App::State<StoreReview>() = {{App::State<BuildSettings>().WebglVersion}, "iOS 19"};
  run.Play(0.2);
  EXPECT_FALSE(offers());
}

TEST_F(Home, AFriendsLinkBringsItsGiftOnce) {
  for (const int64_t diamonds : {100, 0}) {
    const int64_t before = Owned(DiamondID);
    engine::Fire(engine::NativeMessage{"SDKReceive", "FirebaseDynamicLinksGet", ""});
    run.Play(0.1);
    OpenUI("UIMain");
    const StringList shown = ReadPopUps();
    EXPECT_EQ(std::ranges::count(shown, "UIActivityReward"), diamonds > 0);
    EXPECT_EQ(std::ranges::count(shown, "UIAward"), diamonds > 0);
    EXPECT_EQ(Owned(DiamondID), before + diamonds);
    Utils::UI::CloseAll();
  }
}

TEST_F(Home, TheCarouselSkipsFinishedLevelsAndFollowsADrag) {
  ComeHome(10);
  for (int level = 3; level <= 10; ++level)
    for (int chest = 0; chest < kLevelChests; ++chest) Spawn(levels.RpcLevelBox(false, level, chest));
  ReadPopUps();
  TapMain("OnTogglePassHide");
  TapMain("OnClickLeft");
  EXPECT_EQ(levels.Levelid(), 2);

  auto& carousel = *Main().object().FindBelow<ChapterSelect>();
  const auto drag = [&](float by) {
    engine::PointerTarget& cards = *carousel.drag;
    cards.OnDragStart({});
    cards.OnDrag({.step = {by, 0}});
    cards.OnDragEnd({});
    run.Play(0.5);
    return levels.Levelid();
  };
  EXPECT_EQ(drag(30), 1);
  EXPECT_EQ(drag(30), 1);
  EXPECT_FALSE(carousel.LeftBtn->Active());
  EXPECT_TRUE(carousel.rightMark->Active());
  EXPECT_EQ(drag(-30), 2);
  EXPECT_EQ(drag(-30), 11);
}

TEST_F(Home, TheMainLineCountsWhatWasDoneBeforeATaskCameUp) {
  ComeHome(2);
  const int64_t diamonds = Owned(DiamondID);
  TapMain("OnClickMainLineBtn");
  EXPECT_EQ(Owned(DiamondID), diamonds + 30);
  CloseAward(run);
  EXPECT_EQ(RefusalOf({"rpc_get_mainline", R"({"action":"REWARD","extra":"6001"})"}), "BadInput");
  EXPECT_EQ(CurrentMainLineTask()->Id, 6003);
  EXPECT_THAT(run.Texts("UIMain"), Contains(HasSubstr("Done!"))) << "level 2 was cleared long ago";
  TapMain("OnClickMainLineBtn");
  CloseAward(run);
  EXPECT_EQ(RefusalOf({"rpc_get_mainline", R"({"action":"REWARD","extra":"6002"})"}), "PreNotFinish");

  run.Change([](auto& call) {
    localserver::CountTasks(call, proto::task::TaskMainType(CurrentMainLineTask()->MainType), 3);
  });
  TapMain("OnClickMainLineBtn");
  CloseAward(run);
  EXPECT_EQ(CurrentMainLineTask()->Id, 6005);
}

TEST_F(Home, SweepsStopAtTheDailyLimitAndMilestonesPay) {
  ComeHome(1);
  for (int again = 0; again < 2; ++again) WinLevel(run, 1);
  levels.SetLevelid(1);
  ReadPopUps();
  TapMain("OnClickSweep");
  CloseAward(run);
  EXPECT_EQ(levels.LevelInfo->ms_cnt(), 1);
  levels.LevelInfo.Change([](auto& info) { info.set_ms_cnt(1000); });
  ReadPopUps();
  TapMain("OnClickSweep");
  EXPECT_THAT(run.Texts("UITips"), Contains("None left.")) << "there are no month cards yet";
  SetLevelNow(run, 10);
  levels.SetLevelid(1);
  levels.LevelInfo.Change([](auto& info) { info.set_ms_cnt(1000); });
  ReadPopUps();
  TapMain("OnClickSweep");
  EXPECT_TRUE(run.Asked("The Captain's Card has no limit."));
  Tap(run, "UIMessageBox", "OnClickCancel");

  const int64_t diamonds = Owned(DiamondID);
  TapMain("OnClickMilestones");
  TapMain("OnClickReward");
  EXPECT_EQ(Owned(DiamondID), diamonds + 20);
  EXPECT_THAT(run.Texts("UIMain"), Contains("Claimed"));
}

TEST_F(Home, TheMilestoneOfDoubleSpeedIsReachedWithTheFirstVictory) {
  ComeHome(1);
  ReadPopUps();
  TapMain("OnClickMilestones");
  for (const int32_t victories : {0, 1}) {
    levels.LevelInfo.Change([&](auto& info) {
      info.set_level_last(60);
      (*info.mutable_effect())[levels.Levelid()].set_times(victories);
    });
    run.Play(0.2);
    EXPECT_EQ(Utils::FindChildByName(Main().object(), "achievementTag")->Active(), victories > 0);
  }
}

TEST_F(Home, AVideoDoublesTheNextChest) {
  WinLevel(run, 1);
  const int64_t diamonds = Owned(DiamondID);
  OpenUI("UIChapterBox");
  run.Play(1);
  Tap(run, "UIChapterBox", "OnClickDoubleReceiveBtn");
  run.Play(6);
  EXPECT_EQ(Owned(DiamondID), diamonds + 40);
  CloseAward(run);
  Tap(run, "UIChapterBox", "OnClickReceiveBtn");
  EXPECT_EQ(levels.RealBoxIndex(), 2);
}

TEST_F(Home, AChestShowsWhatItHeldAlsoWhenTheConnectionBreaks) {
  ComeHome(1);
  levels.SetLevelid(1);
  ReadPopUps();
  run.link->delay = 0.3;
  engine::PressBelow(Utils::UI::FindUI("UIMain")->object(), "OnClickItem");
  run.link->deaf = true;  // what the server pushes is lost
  run.link->CloseLines();
  run.Play(0.8);
  run.link->Mend();
  run.Play(15);
  EXPECT_THAT(run.Texts("UIAward"), Contains("×20"));
}

TEST_F(Home, APreviewPaysOnceAndOnlyForWhatHasOpened) {
  const auto functions = Utils::Game::GetAllOpenFunctions();
  const auto claim = [](const DRFunctionCfg* function) {
    return RefusalOf({"rpc_get_function_reward", "{\"id\":" + std::to_string(function->Id) + "}"});
  };
  EXPECT_EQ(Utils::Game::GetNextSystemName(), Utils::Game::GetFunctionCfgDesc(*functions.front()));
  for (int level : {1, 2}) WinLevel(run, level);
  OpenUI("UIPreviewFunctions");
  run.Play(1);
  Tap(run, "UIPreviewFunctions", "OnClick");
  EXPECT_TRUE(IsOpen("UIAward"));
  EXPECT_TRUE(Utils::Game::IsRecevied(functions.front()->Id));
  EXPECT_EQ(claim(functions.front()), "AlreadyRecieved");
  EXPECT_EQ(claim(functions.back()), "PreNotFinish");

  EXPECT_EQ(RefusalOf({"rpc_get_evaluate_reward"}), "PreNotFinish");
  EXPECT_TRUE(engine::Finish(Global<OneTimeRewards>().PrcUpEvaluate(), 0.1));
  EXPECT_TRUE(engine::Finish(Global<OneTimeRewards>().PrcUpEvaluateReward(), 0.1));
  EXPECT_EQ(RefusalOf({"rpc_get_evaluate_reward"}), "AlreadyRecieved");
}

TEST_F(Home, TheProfileUsesThePictureThatItShows) {
  run.Grant({{501002, 1}});
  OpenUI("UIPlayerInfo");
  run.Play(1);
  Object& profile = Utils::UI::FindUI("UIPlayerInfo")->object();
  const auto choose = [&](int cell) {
    engine::Press(*profile.FindBelow<OSAGridAdapter>()->CellOf(cell));
    run.Play(1);
  };
  choose(4);
  EXPECT_THROW(engine::Press("OnUseBtn"), std::exception) << "that hero is not owned";
  choose(1);
  Tap(run, "UIPlayerInfo", "OnUseBtn");
  EXPECT_EQ(Global<ServerStorage>().StorageData->HeadIconId, 2);
  profile.FindBelow<Tabs>()->Select(2);
  EXPECT_THAT(run.Texts("UIPlayerInfo"), Contains("Yours from the start"));
}

TEST_F(Home, TheBalloonOfTheStreakFliesWhateverGiftsAreLeft) {
  constexpr int32_t kStreakOpens = 16;
  SetLevelNow(run, kStreakOpens);
  run.Login();
  Global<LimitedGifts>().LimitGiftInfo.Store(proto::user::LimitGifts());
  ComeHome(0);
  const Object* balloon = Utils::FindChildByName(Main().object(), "Balloon");
  EXPECT_TRUE(balloon && balloon->ActiveInTree());
}

TEST_F(Home, EveryEntryIsWithinReachAndOpensItsScreen) {
  ComeHome(27);  // everything is open
  for (const bool all : {false, true}) {
    if (all) ShowAllEntries();
    for (const bool menu : {false, true}) {
      const auto shown = [&] {
        if (menu) Main().OnClickMenu();
        run.Play(0.1);
        return (menu ? Main().menu->object() : Main().object()).AllBelow<MainEntry>(false);
      };
      for (auto* entry : shown()) {
        if (auto* column = entry->object().FindAbove<EntryColumn>()) ScrollTo(*column->view, entry->object());
        run.Play(0.1);
        const engine::Rect area = entry->object().WorldRect();
        for (Vec2 corner : {Vec2{-1, -1}, Vec2{-1, 1}, Vec2{1, -1}, Vec2{1, 1}}) {
          const Vec2 half = (area.Max() - area.mid) * 0.8f;
          Object* hit = engine::ObjectAt(area.mid + Vec2{corner.x * half.x, corner.y * half.y});
          EXPECT_EQ(engine::TakerOf(hit, engine::PointerTarget::kClick), &entry->object())
              << entry->object().name;
        }
        if (all || entry->entry == Entry::None || !UISystemRegist::Find(ScreenOf(entry->entry))) continue;
        engine::Press(entry->object());
        run.Play(1);
        EXPECT_TRUE(IsOpen(ScreenOf(entry->entry))) << entry->object().name;
        ReadPopUps();
        shown();
      }
    }
    Main().menu->Hide();
  }
}

TEST_F(Home, AColumnFoldsAndTellsWhatWaitsInIt) {
  auto& dots = Global<RedDotManage>();
  for (auto& type : engine::TypeOf<RedDotType>().names())
    dots.SetRule({RedDotType(type.value), [](int32_t) { return false; }});
  ComeHome(3);
  auto& column = Utils::FindChild(Main().object(), "Events")->Get<EntryColumn>();
  auto& offers = Utils::FindChild(Main().object(), "Offers")->Get<EntryColumn>();
  const auto entries = [](const EntryColumn& of, bool hidden_too = false) {
    StringList names;
    for (auto& entry : of.btnRoot->children())
      if (hidden_too || entry->ActiveInTree()) names.push_back(entry->name);
    return names;
  };
  const auto fold = [&] {
    engine::Press(*column.toggle);
    run.Play(1.1);
  };
  EXPECT_EQ(offers.toggle->Active(), !entries(offers).empty());
  const float low = column.toggle->Position().y;
  const StringList order = entries(column, true);
  ASSERT_THAT(entries(column), Contains("TargetTask"));
  fold();
  EXPECT_THAT(entries(column), IsEmpty());
  EXPECT_TRUE(column.toggle->ActiveInTree());
  EXPECT_GT(column.toggle->Position().y, low);
  EXPECT_FALSE(column.toggleRed->Active());
  dots.SetRule({RedDotType::TargetTask, [](int32_t) { return true; }});
  run.Play(1.1);
  EXPECT_TRUE(column.toggleRed->Active());

  OpenAllFunctions(run);
  run.Play(0.1);
  EXPECT_THAT(entries(column), AllOf(Contains("Season"), Not(Contains("TargetTask"))));
  fold();
  EXPECT_THAT(entries(column), Contains("TargetTask"));
  EXPECT_EQ(entries(column, true), order) << "each stands in its place again";
  EXPECT_FALSE(column.toggleRed->Active());
}

TEST_F(Home, TheListSlidesAwayAndBack) {
  ComeHome(12);
  auto& list = *Main().object().FindBelow<FunctionList>();
  const auto reachable = [&] {
    Object& task = *Utils::FindChild(*list.funcRoot, "Task");
    return engine::TakerOf(engine::ObjectAt(task.Position()), engine::PointerTarget::kClick) == &task;
  };
  for (const bool shown : {true, false, true}) {
    EXPECT_EQ(reachable(), shown);
    EXPECT_EQ(list.funcHideListBtn->Active(), shown);
    EXPECT_EQ(list.funcShowListBtn->Active(), !shown);
    TapMain("OnClickFold");
  }
}

TEST_F(Home, EveryBadgeInsideIsAnnouncedOutside) {
  // These stand for a part of what another type announces, or have no rule.
  std::set<std::string> announced{"WarMachineSetBattle", "WarMachineItem", "WallLoadEquip",
                                  "ActivitySign",        "ActivityTask",   "ActivityRecharge",
                                  "ActivityDiamondCost", "BindGoogle"};
  OpenUI("UIMain");
  run.Play(1);
  for (const RedDotItem* badge : Main().object().AllBelow<RedDotItem>())
    for (const RedDotType type : badge->curType) announced.insert(engine::NameOf(type));

  for (const auto& [type, file] : DotsOfTemplates())
    EXPECT_TRUE(announced.contains(type))
        << type << " in " << file << " must also stand in curType of its entry in MainEntries.prefab";
}

TEST_F(Home, EveryEntryAndEveryDotHasAPlace) {
  OpenUI("UIMain");
  run.Play(1);
  std::set<std::string> entries{"None", "SignIn", "RuinsMap", "Rank", "GameCircle"};  // open from elsewhere
  for (const MainEntry* entry : Main().object().AllBelow<MainEntry>())
    entries.insert(engine::NameOf(entry->entry));
  for (const auto& [name, value] : engine::TypeOf<Entry>().names())
    EXPECT_TRUE(entries.contains(std::string(name))) << name << " needs a line in MainEntries.prefab";

  // Closed features, and what other types announce.
  constexpr std::string_view kWithoutPlace[] = {
      "None",      "Bank", "Chip", "DayGiftBag",           "Discord",  "GameCenter",
      "Institute", "Lab",  "Pet",  "RechargeSevenDaySign", "Training", "WarMachine"};
  const auto dots = DotsOfTemplates();
  for (const auto& [name, value] : engine::TypeOf<RedDotType>().names()) {
    const bool placed = dots.contains(std::string(name));
    EXPECT_TRUE(placed ||
                std::ranges::any_of(kWithoutPlace, [&](auto start) { return name.starts_with(start); }))
        << "no template shows the red dot " << name << ": add it to curType of its button and of its entry";
    const bool ruled = Global<RedDotManage>().HasRule(RedDotType(value));
    EXPECT_TRUE(!placed || ruled || name == "BindGoogle" || name == "ChallengeBox")
        << "the red dot " << name << " needs a row of RED_DOT_RULES";
  }
}

TEST_F(Home, LockedBuildingsOfTheShelterHaveNoDot) {
  const auto dots = [&] {
    OpenUI("UIShelter");
    run.Play(1);
    const auto visible = WidgetsOn<RedDotItem>("UIShelter");
    Utils::UI::DeleteUI("UIShelter");
    return std::ranges::count_if(visible, &RedDotItem::Shown);
  };
  for (const RedDotType type : {RedDotType::Handbook, RedDotType::Patrol, RedDotType::Guild})
    Global<RedDotManage>().SetRule({type, [](int32_t) { return true; }});
  EXPECT_EQ(dots(), 0);
  OpenAllFunctions(run);
  EXPECT_GE(dots(), 3);
}

TEST_F(Home, TownAndHandbookOpenWithoutAnAnswer) {
  OpenAllFunctions(run);
  run.link->silent = true;
  for (const Entry entry : {Entry::Shelter, Entry::Handbook}) {
    OpenEntry(entry);
    run.Play(1);
    EXPECT_THAT(run.Texts(ScreenOf(entry)), Not(IsEmpty()));
  }
}

// SHOTS=/tmp ./check 'Home.Pictures' saves them there.
TEST_F(Home, Pictures) {
  if (!WantsShots()) GTEST_SKIP();
  App::State<engine::Resources>().Get("Scenes/ArtScenes/SceneMain").New();
  const auto save = [&](const std::string& name) {
    for (auto [w, h] : {std::pair{750, 1334}, {750, 1660}, {1000, 1334}}) {
      engine::Snapshot picture(w, h);
      run.Play(0.3);
      picture.Save(ShotFile(name + "_" + std::to_string(w + h)));
    }
  };
  int won = 0;
  for (const int next : {1, 4, 10, 20, 30}) {
    for (; won + 1 < next; ++won) WinLevel(run, won + 1);
    for (const auto& [language, tag] :
         {std::pair{engine::Language::English, "en"}, {engine::Language::ChineseSimplified, "zh"}}) {
      App::State<engine::Localization>().SetCurrent(language);
      LoadDictionaries();
      Utils::UI::CloseAll();
      ComeHome(0);
      save(engine::Format("home{0}_{1}", {std::to_string(next), tag}));
    }
  }
  TapMain("OnClickMilestones");
  save("milestones");
  TapMain("OnClickClose");
  TapMain("OnClickMenu");
  save("menu");
  TapMain("OnClickCloseBtn");
  for (auto* column : Main().object().AllBelow<EntryColumn>()) column->OnClickMore();
  save("scrolled");
  for (auto* column : Main().object().AllBelow<EntryColumn>()) engine::Press(*column->toggle);
  TapMain("OnClickFold");
  save("folded");
}
