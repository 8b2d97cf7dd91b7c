// Nothing is missing: templates, handlers, texts and pictures of the whole game.
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "app/player_run.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild.h"
#include "data/heroes/hero_actions.h"
#include "data/machines/mecha_chips.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "engine/assets/resources.h"
#include "engine/core/content.h"
#include "engine/core/scene.h"
#include "engine/host/device.h"
#include "engine/services/forms.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input_field.h"
#include "engine/ui/press.h"
#include "engine/ui/scroll.h"
#include "framework/build_settings.h"
#include "framework/open_ui.h"
#include "game/finger.h"
#include "game/player_habits.h"
#include "game/whole_game.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "languages.h"
#include "localserver/call_context.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/machines/pet_screens.h"
#include "util/contains.h"

namespace {

using engine::Language;
using testing::IsEmpty;

TEST(Complete, EveryCallThatTheClientNamesHasAHandler) {
  const auto handlers = localserver::IndexHandlers(localserver::Groups());
  std::set<std::string> unanswered;
  for (const char* layer : {"app", "battle", "data", "platform", "ui"})
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(engine::ContentPath("../src/") + layer)) {
      const std::string text = file.is_regular_file() ? engine::ReadFile(file.path()).value() : "";
      for (size_t at = 0; (at = text.find("\"rpc_", at)) != text.npos;) {
        const size_t end = text.find('"', ++at);
        const std::string id = text.substr(at, end - at);
        if (!id.ends_with('_') && !handlers.contains(id)) unanswered.insert(id);  // '_': the start of a name
      }
    }
  EXPECT_THAT(unanswered, IsEmpty());
}

// They close by themselves within a moment.
constexpr std::string_view kFleeting[] = {
    "UIGuide", "UIAwardAnimation", "UIAutoSyn",      "UIPrivilegeLevelUp",
    "UITips",  "UINewChapter",     "UINewFuncUnlock"};

// They have nothing that closes them: they lead on into the game, wait for a choice or leave by themselves.
constexpr std::string_view kWithoutExit[] = {
    "UIMain", "UIAccountLogin", "UIBeginingPlot", "UIIntensifierDraw", "UIRollingAnnouncement", "UITips"};

constexpr std::string_view kNeverPressed[] = {
    // They end the game, change its language or give something up for good.
    "UIGM", "UIMain*OnClickBattle", "UISetup*anguage", "UISetup*OnClickQuitLogic", "UISetup*OnClickLoginout",
    "UISetup*OnReqairAbnormal", "UISetup*OnClickAccountDelete", "UIAccountDeletionMsg*OnClickDelete",
    "UITermsService*OnClickReject", "UIPetChip*OnClickUpgradeBtn", "UIAccountLogin", "UITestPurchase",
    "OnClickFigure",  // the hero speaks
    // Their screens open here without what they belong to: the main screen, a guild's hall, a way through the
    // ruins, a box or a hero that was bought, a piece that is still there.
    "UIGuildTask*OnClickTask", "UIGuildScene", "UISearchGuild", "UIGuildJoin",
    "UIGuildSimpleInfo*OnClickCopy", "UIExploreShop", "UIRuinsMap", "UIOpenBox*OnClickBuy",
    "UIShowRecruit*OnClickRepurchaseBtn", "UIEquipInfor*OnClick", "UIGemInlay", "UIItemBoxOptional",
    "SynthesisObj:OnClickEquip",
    // What is chosen already, the only prize of a round, a draw that still runs, a list that ends with its
    // last pack.
    "UIPetChipCompareTwo*OnClickItemBtn", "UIRechargeRebates*OnMin", "UILuckyDraw*OnClickTurnOne",
    "UILuckyDraw*OnClickFree", "UIDragonTreasureChooseReward*OnClickSelect",
    "UILimitedPacksList*OnClickEntryBtn"};

// Screens of activities that do not run on the first day of the calendar (the table ActivityList).
struct LaterLook {
  int day;
  std::string_view prefix;  // of the screens' names
  std::any parameter{};     // in place of the sample
};
const LaterLook kLaterLooks[] = {
    {5, "UIFestivalActivity"},
    {5, "UITotalRecharge"},
    {12, "UIWheelDraw"},
    {12, "UINewActivity",
     Utils::UIParameter::UINewActivity{.actType = Const::TableDefine::ActivityType::PayGacha}},
    {19, "UIFestivalActivity"},
    {19, "UIDragonTreasure"},
    {19, "UIBlindBox"},
};

class EveryScreen : public testing::TestWithParam<Language> {
 protected:
  void StartOnDay(int day) {
    StartAt(WholeGame::kFirstMidnight + day * WholeGame::kDay + 12 * WholeGame::kHour);
  }

  void StartAt(int64_t time) {
    game.Restart(time);
    App::State<BuildSettings>().GM = App::State<BuildSettings>().SkipGuide = true;
    WaitForMainScene();
  }

  void WaitForMainScene() {
    ASSERT_TRUE(game.Until([&] { return game.InMainScene(); }, 30));
    game.Play(2, kStep);
  }

  // He joins a guild and puts his riches to use, so that the screens have something to show.
  void SettleIn() {
    using namespace proto::inventory;
    constexpr const char* kOpenGuild = "100101";
    constexpr int32_t kHeroes[] = {501002, 501003, 501004, 501005, 501006}, kHeroLevels = 8;
    const auto done = [](auto task) { EXPECT_TRUE(engine::Finish(std::move(task), kStep)); };
    done(Global<Guild>().RpcGuildApplyJoin(kOpenGuild));
    game.OnServer([&](auto& call) {
      for (const int32_t hero : kHeroes) localserver::Grant(call, {{hero, 1}}, "Test");
    });
    game.Play(1, kStep);
    done(SendHeroAction(ROLE_BATTLE, kHeroes[0]));
    for (int level = 0; level < kHeroLevels; ++level) done(SendHeroAction(ROLE_UPGRADE, kHeroes[0]));
    auto& equipment = Global<Equipment>();
    for (const auto& [part, slot] : std::map(Global<EquipSlots>().slotData()))
      if (const auto pieces = equipment.GetAllPartEquipData(part); !pieces.empty())
        done(equipment.RpcUseEquip(pieces.back()->uid));
    done(Global<EquipSlots>().Rpcrpc_intensify_equip(1, true));
    for (int slot = 0; slot < 2; ++slot) {
      const auto [machine, chip] = SampleChip(false);
      done(Global<MechaChips>().ReqInstallChip(machine, chip, "", slot));
    }
  }

  // What the screens that lead to others would have loaded or selected.
  void Browse() {
    auto& guild = Global<Guild>();
    ASSERT_TRUE(engine::Finish(guild.RpcGuildSearch("", false), kStep));
    guild.CurGuildSimpleInfo.Store(guild.AllGuilds->list(0));
    *Global<WallLords>().CurChooseLordID = DefaultWallLord()->Id;
  }

  void Open(const UISystemRegist& screen, const std::any& parameter, const std::string& picture) {
    const std::string name(screen.name);
    reopen_ = [&] {
      Utils::UI::CloseAll();
      game.Play(0.2, kStep);
      game.complaints.clear();
      Utils::UI::OpenUI(name, parameter.has_value() ? parameter : screen.sample());
      game.Play(std::getenv("SHOTS") ? 4 : 1.5, kStep);  // pictures wait for the animations
      if (name != kAnnouncement) CloseAnnouncements();
    };
    tab_.clear();
    reopen_();
    EXPECT_TRUE(Utils::UI::IsOpen(name) || Contains(kFleeting, name)) << name;
    EXPECT_EQ(Utils::UI::IsOpen("UIMessageBox"), name == "UIMessageBox") << name;
    if (App::State<engine::Resources>().Find(name).empty()) Note(name + " has no template");
    Look(picture);
    LookInside(picture);
    reopen_();
    if (!Contains(kWithoutExit, name) && !Leave(name)) Note(name + " has no way out");
  }

  // With the buttons that close something, or else with a tap beside the window: not every device has a back
  // key.
  bool Leave(const std::string& screen) {
    constexpr size_t kMostTaps = 30;  // a box of ten prizes may lie over it
    constexpr Vec2 kLeftEdge{-365, 0};
    for (size_t taps = 0; taps < kMostTaps && Utils::UI::IsOpen(screen); ++taps) {
      auto ways = ReachableWidgets();
      std::erase_if(ways, [](const Widget& widget) { return InterestIn(widget) != Interest::Leave; });
      if (ways.empty())
        engine::TapAt(kLeftEdge);
      else
        ways[taps % ways.size()].Tap();
      game.Play(0.6, kStep);
    }
    const bool left = !Utils::UI::IsOpen(screen);
    if (!game.InMainScene()) WaitForMainScene();  // a battle's result loads it anew
    return left;
  }

  void Note(const std::string& blemish) {
    if (blemishes.insert(blemish).second && std::getenv("TRACE")) std::printf("! %s\n", blemish.c_str());
  }

  void Look(const std::string& name) {
    for (const Shape& shape : {kTallPhone, kTablet, kPhone}) {
      game.Resize(shape);
      game.Play(2 * kStep, kStep);  // lists and layouts follow
      for (const std::string& blemish : Blemishes()) Note(blemish + shape.name);
      game.Picture(name + "_" + engine::NameOf(GetParam()));
    }
    for (const std::string& words : UnreadableWords(game.Camera())) Note(words);
    for (const auto& line : std::exchange(game.complaints, {})) Note(name + " logs " + line.text);
  }

  // Everything that can be pressed once, also what a tab brings into view: tabs, and then whatever opens a
  // panel, a bubble or another window.
  void LookInside(const std::string& screen) {
    std::set<std::string> pressed;
    int pictures = 0;
    while (true) {
      if (screen == "UIMain") ClosePopUps();
      if (screen != kAnnouncement) CloseAnnouncements();
      auto widgets = ReachableWidgets();
      std::erase_if(widgets, [&](const Widget& widget) {
        return IsExit(widget) || IsNeverPressed(widget) || pressed.contains(NameOnce(widget));
      });
      if (widgets.empty()) return;
      const auto noTab = std::ranges::find_if_not(widgets, IsTab);  // tabs come last
      const std::string name = NameOnce(noTab == widgets.end() ? widgets.front() : *noTab);
      // Of a list's cells it is the last one, since the first is often chosen already.
      const Widget next = *std::find_if(widgets.rbegin(), widgets.rend(),
                                        [&](const Widget& widget) { return NameOnce(widget) == name; });
      const std::string picture = screen + "-" + std::to_string(++pictures);
      pressed.insert(name);
      if (!IsTab(next)) {
        PressAndReturn(next, picture);
        continue;
      }
      tab_ = next.Path();
      next.Tap();
      game.Play(1, kStep);
      Look(picture);
    }
  }

  void PressAndReturn(const Widget& widget, const std::string& picture) {
    const std::string name = widget.Name();
    const bool grey = widget.IsGrey();
    const auto screens = OpenScreens();
    const auto exits = Exits();
    const size_t face = Face();
    const size_t layout = Face(false);
    const auto scrolled = ScrolledPlaces();
    game.link->sent.clear();
    auto& device = App::State<engine::Device>();
    device.calls.clear();  // such as a web page
    if (std::getenv("TRACE")) std::printf("%s %s\n", picture.c_str(), name.c_str());
    widget.Tap();
    game.Play(0.01, 0.01);
    bool answered = grey || face != Face();
    game.Play(1, kStep);
    answered |= !game.link->sent.empty() || !device.calls.empty() || HasToast() ||
                scrolled != ScrolledPlaces() || layout != Face(false) || screens != OpenScreens() ||
                exits != Exits();
    if (!answered) Note(name + " does nothing when it is pressed");
    const auto screensNow = OpenScreens();
    const auto exitsNow = Exits();
    const bool panel = screensNow == screens && !std::ranges::includes(exits, exitsNow);
    if (panel || screensNow.size() > screens.size()) {
      if (panel || IsNew(screens, screensNow)) Look(picture);
      PressBackKey();
      game.Play(0.6, kStep);
      const size_t left = OpenScreens().size();
      if (panel && left < screens.size())
        Note(name + " opens a panel, and the back key closes the whole screen");
      else if (panel && Exits() == exitsNow)
        Note(name + " opens a panel that the back key does not close");
      else if (!std::ranges::includes(OpenScreens(), screens))
        Note(name + " opens a window, and the back key closes the screen below");
    }
    for (int taps = 0; taps < 6 && OpenScreens().size() > screens.size(); ++taps) {
      PressBackKey();
      game.Play(0.6, kStep);
    }
    if (game.InMainScene() && OpenScreens() == screens) return;
    if (!game.InMainScene()) LeaveBattle();
    reopen_();
    for (const Widget& other : ReachableWidgets())
      if (IsTab(other) && other.Path() == tab_) {
        other.Tap();
        game.Play(1, kStep);
        break;
      }
  }

  // Questions differ each time; other windows look alike wherever they are opened from.
  bool IsNew(const std::multiset<std::string>& before, const std::multiset<std::string>& now) {
    std::vector<std::string> opened;
    std::ranges::set_difference(now, before, std::back_inserter(opened));
    return std::ranges::any_of(opened, [&](const std::string& screen) {
      return screen == "UIMessageBox" || seen_.insert(screen).second;
    });
  }

  void LeaveBattle() {
    StartAt(game.Time() + 1);
    if (Utils::UI::IsOpen("UIMessageBox")) engine::Press("OnClickCancel");  // the battle stays unfinished
    game.Play(1, kStep);
  }

  static std::string NameOf(const engine::Form& form) {
    return form.asset().substr(form.asset().rfind('/') + 1);
  }

  static std::vector<Vec2> ScrolledPlaces() {
    std::vector<Vec2> places;
    for (auto* area : App::State<engine::Scene>().interface().AllBelow<engine::ScrollArea>(false))
      places.push_back(area->Place());
    return places;
  }

  static bool HasToast() {
    const auto* toasts = App::State<engine::Forms>().Find("UITips");
    return toasts && !toasts->object().AllBelow<engine::Label>(false).empty();
  }

  static std::multiset<std::string> OpenScreens() {
    std::multiset<std::string> names;
    for (const auto* form : App::State<engine::Forms>().All())
      if (form->object().Active() && !Contains(kFleeting, NameOf(*form))) names.insert(NameOf(*form));
    return names;
  }

  static bool IsExit(const Widget& widget) {
    return InterestIn(widget) == Interest::Leave || widget.Handler().find("Close") != std::string::npos;
  }

  static std::set<std::string> Exits() {
    std::set<std::string> names;
    for (const Widget& widget : ReachableWidgets())
      if (IsExit(widget)) names.insert(widget.Path());
    return names;
  }

  // A hash of what can be seen: another one shows that a press had an effect. Texts also change by
  // themselves.
  static size_t Face(bool texts = true) {
    std::string all;
    App::State<engine::Scene>().interface().EachBelow([&](const Object& o) {
      if (!o.Active()) return false;
      if (const auto* label = o.Find<engine::Label>(); label && texts) all += label->text + '\n';
      if (const auto* image = o.Find<engine::Image>()) all += image->sprite.name + (image->grey ? "-" : "+");
      all += std::to_string(int(o.Size().y)) + '/';
      return true;
    });
    return std::hash<std::string>()(all);
  }

  static bool IsNeverPressed(const Widget& widget) {
    return std::ranges::any_of(kNeverPressed, [&](auto path) { return widget.Is(path); }) ||
           widget.object()->Find<engine::InputField>();
  }

  static bool IsTab(const Widget& widget) { return widget.IsTab() || widget.Is("UIMain*:OnClickButton"); }

  // Tabs count with their words; the cells of a list are one.
  static std::string NameOnce(const Widget& widget) {
    return IsTab(widget) ? widget.Path() + widget.Words() : widget.Name();
  }

  // What he has reached is announced at any time, one function after another, over whatever is open.
  void CloseAnnouncements() {
    for (int most = 50; most > 0 && Utils::UI::IsOpen(kAnnouncement); --most) {
      Utils::UI::DeleteUI(kAnnouncement);
      game.Play(0.3, kStep);
    }
  }

  void ClosePopUps() {
    for (int popUps = 0; popUps < 15; ++popUps) {
      Utils::UI::CloseAll("UIMain");
      game.Play(0.5, kStep);
    }
  }

  static constexpr double kStep = 0.1;
  static constexpr std::string_view kAnnouncement = "UINewFuncUnlock";
  WholeGame game{1, GetParam()};
  std::set<std::string> blemishes;
  std::set<std::string> seen_;    // windows that were opened by a press
  std::string tab_;               // the last that was chosen
  std::function<void()> reopen_;  // the screen that is looked at
};

// With SHOTS=/tmp/shots it saves a picture of each screen and tab, with SCREEN=UIGuild only of those whose
// names begin so.
TEST_P(EveryScreen, OpensWithoutBlemishForAnAdvancedPlayer) {
  constexpr int kLevel = 27;
  const char* only = std::getenv("SCREEN");
  std::vector<const UISystemRegist*> screens;
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    const bool ofTests = screen->name.starts_with("UIExample") || screen->name.starts_with("UITicking");
    const bool needsBattle = screen->name == "UIBattle";  // the random player looks at it
    if (!ofTests && !needsBattle && (!only || screen->name.starts_with(only))) screens.push_back(screen);
  }
  game.MakeRich(kLevel);
  StartOnDay(0);
  SettleIn();
  StartOnDay(1);
  Browse();
  for (const auto* screen : screens) {
    const auto waits = [&](const LaterLook& look) {
      return screen->name.starts_with(look.prefix) && !look.parameter.has_value();
    };
    if (std::ranges::none_of(kLaterLooks, waits)) Open(*screen, {}, std::string(screen->name));
  }
  for (const auto& [day, prefix, parameter] : kLaterLooks) {
    if (game.Day() <= day) StartOnDay(day);
    for (const auto* screen : screens)
      if (screen->name.starts_with(prefix))
        Open(*screen, parameter, std::string(screen->name) + std::to_string(day));
  }
  for (const std::string& blemish : blemishes) ADD_FAILURE() << blemish;
}
INSTANTIATE_TEST_SUITE_P(Complete, EveryScreen, testing::ValuesIn(TestedLanguages()));

class OverMidnight : public EveryScreen {
 protected:
  // What a screen says, without the times that run down.
  static std::multiset<std::string> Says(std::string_view screen) {
    static const std::regex time("[0-9]+ ?(d|h|min|m|s)\\b|[0-9]+:[0-9]{2}");
    std::multiset<std::string> texts;
    for (const std::string& text : PlayerRun::Texts(screen))
      if (!std::regex_search(text, time)) texts.insert(text);
    return texts;
  }
  void PassUntil(int64_t hours) {  // after the next midnight
    const int64_t midnight = (game.Time() / WholeGame::kDay + 1) * WholeGame::kDay;
    App::Current().PassBy(double(midnight + hours * WholeGame::kHour - game.Time()));
    game.Play(3, kStep);
  }
};

// The machine sleeps from evening to morning with a screen open, which then says what it says when it is
// opened anew.
TEST_P(OverMidnight, NoScreenStaysInYesterday) {
  const char* only = std::getenv("SCREEN");
  game.MakeRich(12);
  StartOnDay(0);
  SettleIn();
  StartOnDay(1);
  Browse();
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    const std::string name(screen->name);
    if (name.starts_with("UIExample") || name.starts_with("UITicking") || name == "UIBattle") continue;
    if (Contains(kFleeting, name) || (only && !name.starts_with(only))) continue;
    if (name.starts_with("UIPetChip") || name == "UIDailyDiscounts") continue;  // by chance
    Utils::UI::CloseAll();
    PassUntil(-1);
    Utils::UI::OpenUI(name, screen->sample());
    game.Play(1.5, kStep);
    PassUntil(7);
    if (!Utils::UI::IsOpen(name)) continue;  // what it offered is over
    const auto after = Says(name);
    Utils::UI::CloseAll();
    game.Play(0.5, kStep);
    Utils::UI::OpenUI(name, screen->sample());
    game.Play(6, kStep);  // some speak slowly
    EXPECT_EQ(after, Says(name)) << name;
    if (!game.InMainScene()) WaitForMainScene();
  }
}
INSTANTIATE_TEST_SUITE_P(Complete, OverMidnight, testing::Values(Language::English));

}  // namespace
