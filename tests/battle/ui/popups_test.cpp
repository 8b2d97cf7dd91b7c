// Windows over the field: chests, reels, offers of help.
#include "app/player_helpers.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/popup_parameters.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "data/player/functions.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "engine/host/input.h"
#include "engine/ui/button.h"
#include "framework/constants.h"
#include "tables/function_unlock_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "ui/back_key.h"
#include "ui/screens/battle/pause/pause_page.h"
#include "ui/screens/battle/popups/ad_roll_level.h"
#include "ui/screens/heroes/weapon_info.h"
#include "ui/widgets/passive_weapon_widgets.h"
#include "util/scene_search.h"

namespace {

using Const::TableDefine::MarqueeType;
using Utils::UI::FightUIState;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;

TEST_F(Hud, WhatOpensByItselfTakesNoTapsThatWereMeantForTheFight) {
  run.Open({.waves = false});
  run.Play(1);
  const auto tap = [this](const Object& widget) {
    const Vec2 at = engine::TapPoint(widget).value();
    for (const auto phase : {engine::Touch::kBegan, engine::Touch::kEnded}) Touch(at, phase);
  };
  OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{});
  run.Play(0.2);
  Object& go = *Utils::FindChildByName(Utils::UI::FindUI("UIMarquee")->object(), "OnClickBtn");
  tap(go);
  EXPECT_TRUE(go.Active());
  run.Play(0.4);
  tap(go);
  EXPECT_FALSE(go.Active());
  Utils::UI::DeleteUI("UIMarquee");

  const size_t before = run.Taken();
  TheBattle().OnHeroLvUpEvent.Raise();
  ASSERT_TRUE(run.Until(HudRun::Choosing, 1));
  run.Play(0.35);  // their faces are up
  const Object& card = UIBattle::Instance()->LvUpPage->selectList[0]->object();
  tap(card);
  EXPECT_EQ(run.Taken(), before);
  run.Play(0.1);
  tap(card);
  EXPECT_EQ(run.Taken(), before + 1);
}

TEST_F(Hud, CoveringFireGivesThreeChoicesAFewTimesADay) {
  const int32_t level =
      Utils::Table::Load<DRFunctionCfg>(int32_t(Const::TableDefine::Function::SuppressingFire))
          ->ConditionsValue +
      1;
  const auto offered = [&] {
    if (Battle::Instance()) run.Leave();
    run.Open({.level = level, .waves = false});
    return run.Opens("UISuppressingFire", 1);
  };
  run.Change([=](auto& call) { call.player.template Change<proto::user::LevelInfo>().set_level_now(level); });
  run.Login();
  ASSERT_TRUE(offered());
  run.Picture("covering_fire");
  EXPECT_TRUE(Paused());
  run.Tap("OnClickNotToday");
  run.Tap("OnClickDecline");
  EXPECT_FALSE(Paused());
  EXPECT_FALSE(offered());

  for (int day = 0; day < 2; ++day) {
    run.Leave();
    run.app.PassBy(86400);
    run.Play(5);
    Global<LocalSave>()->isFirstWatchAds = Now().unix_ms / 1000;
    for (int use = 0; use < 2; ++use) {
      ASSERT_TRUE(offered());
      const size_t before = run.Taken();
      engine::PressBelow(Utils::UI::FindUI("UISuppressingFire")->object(), "OnClickAD");
      run.Until([&] { return run.Choosing(); }, 10);
      for (run.Play(1); run.Choosing();) run.Tap("OnClickSelect", 1.5);
      EXPECT_EQ(run.Taken() - before, 3u);
    }
    EXPECT_FALSE(offered());
  }
}

TEST_F(Hud, TheBattleWaitsUntilTheLastOfTwoPopupsHasClosed) {
  namespace Parameter = Utils::UIParameter;
  struct Popup {
    const char* name;  // of the screen, or of the page in the HUD
    void (*open)();
    std::vector<const char*> handlers;  // that close it
  };
  const Popup popups[] = {
      {"LvUpPage", [] { UIBattle::Instance()->LvUpPage->OpenPage(LevelUpType::None); }, {"OnClickSelect"}},
      {"pausePage", [] { UIBattle::Instance()->pausePage->OpenPage(); }, {"OnClickContinue"}},
      {"EnemyGen", [] { UIBattle::Instance()->EnemyGen->InitData(); }, {"OnClickClose"}},
      {"UIShowCard", [] { OpenUI("UIShowCard"); }, {"OnClickBackGround"}},
      {"UIPassiveWeaponUnLockEffect",
       [] { OpenUI("UIPassiveWeaponUnLockEffect", Parameter::UIPassiveWeaponUnLockEffect{}); },
       {"OnClickBackGround"}},
      {"UIBuffInfo",
       [] { OpenUI("UIBuffInfo", Parameter::UIBuffInfo{{Row<DRLeveBuff>()}}); },
       {"OnClickCloseBtn"}},
      {"UIMarquee",
       [] { OpenUI("UIMarquee", Parameter::UIMarquee{}); },
       {"OnClickGoBtn", "OnClickBackGround", "OnClickClose"}},
      {"UIIntensifierDraw",
       [] { OpenUI("UIIntensifierDraw", Parameter::UIIntensifierDraw{IntList(7, Const::MarqueeGold)}); },
       {"OnClickStop", "OnClickGet"}},
      {"UIWeaponDrawing",
       [] {
         OpenUI("UIWeaponDrawing",
                Parameter::UIWeaponDrawing{Utils::Table::Load<DRWeapon>(10600), 10601, true});
       },
       {"OnClickGetWeapon"}},
  };
  // A pop-up may lie below the other one, so this presses its buttons directly.
  const auto close = [&](const Popup& popup) {
    for (const char* handler : popup.handlers) {
      LogicUIBase* screen = Utils::UI::FindUI(popup.name);
      const Object& root = screen ? screen->object() : *UIBattle::Instance()->object().Child(popup.name);
      const auto buttons = root.AllBelow<Button>(false);
      const auto button =
          std::ranges::find(buttons, handler, [](Button* b) { return b->onClick.calls.at(0).handler; });
      ASSERT_NE(button, buttons.end()) << handler;
      engine::Click((*button)->object());
      run.PlayerRun::Play(1.5);
    }
  };

  run.Open({.heroes = {kFireBird}, .waves = false});
  run.Edit<DRFunctionCfg>(int32_t(Const::TableDefine::Function::TurnTableSkip)).ConditionsValue = -1;
  Global<Functions>().InitFunction();
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    run.Edit<DRSkill>(card.Id).MaxTimes = card.PreSkillId.empty();
  for (const Popup& first : popups) {
    for (const Popup& second : popups) {
      if (&first == &second) continue;
      SCOPED_TRACE(std::string(first.name) + " closes before " + second.name);
      first.open();
      second.open();
      run.Play(0.3);
      close(first);
      ASSERT_TRUE(Paused());
      close(second);
      ASSERT_FALSE(Paused() || BattlePopup::AnyOpen());
      ASSERT_EQ(Utils::UI::fightUIState(), FightUIState::Normal);
    }
  }
}

TEST_F(Hud, OfTwoEffectsUnlockedAtOnceEachHasItsPage) {
  constexpr int32_t kWhetstone = 8301, kTopLevel = 5;
  run.Open();
  for (int pick = 0; pick < kTopLevel; ++pick) TheBattle().controlHero->GM_AddWeapon(kWhetstone);
  for (const char* effect : {"Your leader hits 3% harder for every 20% of health an enemy has left",
                             "The Hourglass can reach level 10"}) {
    run.Play(1);
    EXPECT_TRUE(run.Shows("UIPassiveWeaponUnLockEffect", effect)) << effect;
    Utils::UI::DeleteUI("UIPassiveWeaponUnLockEffect");
  }
  run.Play(1);
  EXPECT_FALSE(BattlePopup::AnyOpen());

  run.Tap("OnClickPausePage");  // where both can be read again
  const auto& whetstone =
      UIBattle::Instance()->pausePage->PassvieList->CellOf(0)->Get<PassvieWeaponItemPrefab>();
  engine::Click(whetstone.EuipEffContrl->EffItems.at(1)->object());
  run.Play(1);
  EXPECT_TRUE(run.Shows("UIPassiveWeaponUnLockEffect", "The Hourglass can reach level 10"));
  Utils::UI::DeleteUI("UIPassiveWeaponUnLockEffect");
  run.Play(0.2);
  EXPECT_TRUE(Paused());
}

TEST_F(Hud, ATapBesideAnOfferOfHelpDeclinesIt) {
  run.Open();
  InBattle<BattleTips>().AddSupportWeaponTips(Utils::Table::Load<DRWeapon>(12900), true, 12900, {});
  ASSERT_TRUE(run.Opens("UIWeaponDrawing"));
  run.Play(1);
  const Vec2 beside = {-340, 0};
  Touch(beside, engine::Touch::kBegan);
  Touch(beside, engine::Touch::kEnded);
  run.Play(1);
  EXPECT_FALSE(IsOpen("UIWeaponDrawing") || Paused());
}

TEST_F(Hud, AReelWaitsForThePageThatIsOpen) {
  run.Open();
  run.LevelUp();
  InBattle<Turntables>().SpinReel();
  run.Play(1);
  EXPECT_FALSE(IsOpen("UIIntensifierDraw"));
  run.Tap("OnClickSelect");
  EXPECT_TRUE(run.Opens("UIIntensifierDraw"));
}

TEST_F(Hud, AReelThatHadToWaitOffersOnlyWhatCanStillRise) {
  constexpr int32_t kWhetstone = 8301, kTopLevel = 5;
  run.Open();
  for (int pick = 0; pick < kTopLevel; ++pick) {
    if (pick == kTopLevel - 1) InBattle<Turntables>().SpinReel();
    TheBattle().controlHero->GM_AddWeapon(kWhetstone);
    run.Play(0.2);
  }
  EXPECT_FALSE(IsOpen("UIIntensifierDraw")) << "an effect is being explained";
  for (; IsOpen("UIPassiveWeaponUnLockEffect"); run.Play(1))
    Utils::UI::DeleteUI("UIPassiveWeaponUnLockEffect");
  ASSERT_TRUE(run.Opens("UIIntensifierDraw"));
  run.Play(0.5);
  run.Tap("OnClickStop");
  run.Tap("OnClickGet", 2);
  EXPECT_GT(InBattle<Pickups>().Gold, 0);
}

TEST_F(Hud, APopupThatFailsToOpenHoldsNothing) {
  run.errors_expected = true;
  run.Open();
  OpenUI("UIIntensifierDraw", Utils::UIParameter::UIIntensifierDraw{IntList(7, 1)});  // no such weapon
  run.Play(1);
  EXPECT_FALSE(Paused() || BattlePopup::AnyOpen());
}

// Of the open wheel: one for each card.
size_t Lights() {
  return Utils::FindChildByName(Utils::UI::FindUI("UIMarquee")->object(), "CurRoot")->children().size() - 1;
}

TEST_F(Hud, AChestGrantsItsCardsOnceHoweverItIsClosed) {
  run.Open({.heroes = {kFireBird, kIceDragon}, .waves = false});
  run.Edit<DRLevel>(1).DiamondBoxNumber = {"2,1"};
  run.Edit<DRLevel>(1).DiamondBoxGear = {"203001,2,5"};
  const int64_t diamonds = Owned(Const::DiamondID);
  OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{MarqueeType::Diamond});
  run.Play(0.5);
  run.Tap("OnClickBackGround");
  run.Tap("OnClickGoBtn");
  const size_t cards = run.Taken() + Lights();
  run.Tap("OnClickBackGround", 1);
  EXPECT_LT(run.Taken(), cards) << "a new player cannot skip yet";
  run.Play(14);
  EXPECT_EQ(run.Taken(), cards);
  EXPECT_TRUE(run.Shows("UIMarquee", "Diamond ×3"));
  engine::PressBelow(Utils::UI::FindUI("UIMarquee")->object(), "OnClickAD");
  run.Play(2);
  EXPECT_EQ(Owned(Const::DiamondID), diamonds + 30);
  EXPECT_FALSE(Paused() || IsOpen("UIAward"));

  run.Edit<DRLevel>(1).CoinBoxGear = {};
  OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{MarqueeType::Gold});
  run.Play(0.5);
  run.Tap("OnClickGoBtn", 12);
  EXPECT_GT(run.Taken(), cards);
  EXPECT_FALSE(run.Shows("UIMarquee", "Gold ×3")) << "there is nothing to triple";
  run.Tap("OnClickClose");

  auto& taken = ChooseSkillMgr::Instance().have_skill_id_list;
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    taken.insert(taken.end(), size_t(card.MaxTimes), card.Id);
  OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{MarqueeType::Gold});
  run.Play(0.5);
  EXPECT_FALSE(IsOpen("UIMarquee")) << "no card is left, and the level's chests hold no gold";
}

TEST_F(Hud, TheTurntableKeepsTheChancesThatItsPageShows) {
  constexpr int kOpenings = 100;
  constexpr double kSigmas = 4.5;
  run.Open({.heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false});
  Global<ServerStorage>().StorageData->turnTableAccAdCount = 1000;  // the highest level
  double expected = 0, variance = 0, drawn = 0;
  for (int opening = 0; opening < kOpenings; ++opening) {
    OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{MarqueeType::Gold});
    run.Play(0.3);
    Object& screen = Utils::UI::FindUI("UIMarquee")->object();
    if (opening == 0) {
      engine::PressBelow(screen, "OnClickRates");
      run.Play(0.3);
      std::vector<double> chances;
      EXPECT_FALSE(run.Shows("UIMarquee", "Each tripled reward fills the bar.")) << "it is full";
      for (const auto* rate : screen.AllBelow<ADRollItemRate>())
        chances.push_back(std::stod(rate->curLevelLabel->text) / 100);
      for (size_t i = 0; i < chances.size(); ++i) expected += chances[i] * double(i + 1);
      for (size_t i = 0; i < chances.size(); ++i)
        variance += chances[i] * std::pow(double(i + 1) - expected, 2);
      engine::PressBelow(screen, "Hide");
    }
    engine::PressBelow(screen, "OnClickGoBtn");
    drawn += double(Lights());
    Utils::UI::DeleteUI("UIMarquee");
    run.Play(0.1);
  }
  EXPECT_NEAR(drawn / kOpenings, expected, kSigmas * std::sqrt(variance / kOpenings));
}

TEST_F(Hud, TheTurntableDealsToTheHeroesInTurn) {
  run.Open({.heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false});
  auto& turntables = InBattle<Turntables>();
  std::set<int32_t> first;
  for (int chest = 0; chest < 10; ++chest) {
    turntables.PickTurnTableBox(MarqueeType::Skill, {});
    ASSERT_TRUE(run.Opens("UIMarquee"));
    run.Play(0.1);
    first.insert(Utils::Table::Load<DRSkill>(turntables.Opened()->cards.at(0))->roleid);
    Utils::UI::DeleteUI("UIMarquee");
    run.Play(0.1);
  }
  EXPECT_EQ(first, std::set{kIceDragon});
}

TEST_F(Hud, TheBackKeyClosesWhatLiesOnTheField) {
  const auto back = [&] {
    App::State<engine::BackKeys>().Press();
    run.Play(0.7);
  };
  run.Start({.level = 3, .waves = false, .screen = true});
  run.Play(0.2);
  ASSERT_TRUE(Paused()) << "the preview of the enemies";
  back();
  EXPECT_FALSE(Paused());
  run.Tap("OnClickPausePage");
  back();
  EXPECT_FALSE(Paused());
  run.LevelUp();
  back();
  EXPECT_TRUE(run.Choosing()) << "a card has to be chosen";
  run.Tap("OnClickSelect", 1.5);
  OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{});
  run.Play(0.5);
  run.Tap("OnClickRates");
  back();
  run.Tap("OnClickGoBtn");
}

TEST_F(Hud, TheBackKeyClosesAWindowOnTheFieldFirst) {
  run.Open();
  EXPECT_THAT(WindowsThatMissTheBackKey(UIBattle::Instance()->object()), testing::IsEmpty());
}

TEST_F(Hud, TheOpeningStoryCanBeSkippedAndStartsTheFirstLevel) {
  OpenUI("UIBeginingPlot");
  run.Play(7.5);
  run.Tap("OnClickSkip", 1);
  run.Picture("story_English");
  EXPECT_TRUE(run.Shows("UIBeginingPlot", "Fight!"));
  run.Tap("OnClickBackGround", 2);
  EXPECT_TRUE(Battle::Instance() && !IsOpen("UIBeginingPlot"));
}

}  // namespace
