// The HUD and its pop-ups, played through their widgets.
#include "app/data_folder.h"
#include "app/player_helpers.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/drops.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/scene/party.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/popup_parameters.h"
#include "battle/scene/revival.h"
#include "battle/scene/run_counters.h"
#include "battle/scene/targets.h"
#include "battle/steering/joystick_instance.h"
#include "battle/steering/virtual_stick.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "data/core/server_connection.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_rules.h"
#include "data/machines/war_machines.h"
#include "data/main/main_screen.h"
#include "data/main/return_page.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "engine/assets/resources.h"
#include "engine/host/device.h"
#include "engine/host/input.h"
#include "engine/render/line.h"
#include "engine/render/screen.h"
#include "engine/ui/button.h"
#include "framework/build_settings.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "platform/channel_logic.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"
#include "ui/back_key.h"
#include "ui/screens/battle/hud/battle_enemy_gen.h"
#include "ui/screens/battle/hud/battle_skill_buttons.h"
#include "ui/screens/battle/pause/pause_page.h"
#include "ui/screens/battle/popups/ad_roll_level.h"
#include "ui/screens/battle/result/level_result.h"
#include "ui/screens/heroes/weapon_info.h"
#include "ui/widgets/passive_weapon_widgets.h"
#include "util/scene_search.h"

namespace {

using Const::TableDefine::MarqueeType;
using Const::TableDefine::PrivilegeType;
using Utils::UI::FightUIState;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;

struct Hud : testing::Test {
  HudRun run;

  static bool Paused() { return App::Current().Paused(); }
  static Object& Canvas() { return App::State<engine::Scene>().interface(); }
  // The widget of the HUD that hides a point of the field, unless it is as large as half the screen.
  static std::string WidgetOver(Vec2 point) {
    const engine::Screen& screen = App::State<engine::Screen>();
    for (const Image* image : UIBattle::Instance()->object().AllBelow<Image>(false)) {
      const Object& widget = image->object();
      if (widget.ActiveInTree() && widget.alpha > 0 && image->sprite &&
          widget.Size().y < screen.Canvas().y / 2 && widget.WorldRect().Has(screen.WorldToCanvas(point)))
        return widget.name;
    }
    return "";
  }
  void Touch(Vec2 at, engine::Touch::Phase phase) {
    App::State<engine::Input>().Touched(0, at, phase);
    run.Play(0.05);
  }
};

TEST_F(Hud, AWindowThatOpensByItselfTakesNoTapsAtFirst) {
  run.Open({.waves = false});
  run.Play(1);
  OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{});
  run.Play(0.2);
  EXPECT_FALSE(HudRun::TakesTaps()) << "they were meant for what lay there";
  run.Play(0.5);
  EXPECT_TRUE(HudRun::TakesTaps());
  Utils::UI::DeleteUI("UIMarquee");
  run.Tap("OnClickCard", 0.2);
  EXPECT_TRUE(IsOpen("UIShowCard") && HudRun::TakesTaps()) << "he has asked for it";
}

TEST_F(Hud, AHeroWhoJoinsIsNotPresentedOverThePagesOfCards) {
  run.Grant({{kIceDragon, 1}});
  run.Open({.heroes = {kFireBird}, .waves = false});
  const auto presents = [] { return IsOpen("UIWeaponDrawing"); };
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({10900});
  TheBattle().OnHeroLvUpEvent.Raise();
  run.LevelUp();
  run.Tap("OnClickSelect", 2);
  ASSERT_TRUE(run.Choosing() && TheBattle().heroes.size() == 2);
  EXPECT_FALSE(presents());
  run.Tap("OnClickSelect", 1);
  EXPECT_TRUE(presents());
  run.Tap("OnClickPausePage", 0.2);
  EXPECT_TRUE(Paused() && !presents());
}

TEST_F(Hud, TheTurntableDrawsHeroByHeroAndAShortOfferKeepsItsSlots) {
  run.Open({.heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false});
  ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
  IntList order;
  for (const auto& card : cards.RandomSkillByRoles({kFireBird, kIceDragon, kThunderStrike}, 4))
    order.push_back(card.role_id);
  EXPECT_EQ(order, (IntList{kIceDragon, kThunderStrike, kFireBird, kIceDragon}));

  constexpr int32_t kHelper = 501006;  // whom the player does not own; he learns nothing
  const auto drawn = cards.RandomSkillByRoles({kFireBird, kHelper}, 2);
  ASSERT_EQ(drawn.size(), 2u);
  EXPECT_TRUE(drawn[0].role_id == kFireBird && drawn[1].role_id == kFireBird);

  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    run.Edit<DRSkill>(card.Id).active = card.Id == 10601;
  EXPECT_EQ(cards.RandomSkills(3, false), (IntList{10601, kNoCard, kNoCard}));

  run.Edit<DRSkill>(10601).active = 0;
  cards.SetCurrPickUpSkills({});
  run.LevelUp();
  EXPECT_FALSE(run.Choosing() || Paused()) << "nothing to offer";
}

TEST_F(Hud, ACardWithoutPrerequisitesIsOneWithoutAnEffect) {
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    EXPECT_EQ(IsHeroCard(card.Id), !Utils::Table::Load<DRSkillValue>(card.Id)) << card.Id;
}

TEST_F(Hud, ACardPromisesOnlyCardsThatCanStillCome) {
  constexpr int32_t kAngelAndDevil = 501037, kDisarmingSmile = 12607, kRubbingItIn = 12614,
                    kHeavyHeart = 12608;
  run.Open({.heroes = {kAngelAndDevil}, .waves = false});
  const auto promised = [&] {  // by the card that leads to "Both Barrels", which excludes "Rubbing It In"
    ChooseSkillMgr::Instance().SetCurrPickUpSkills({kHeavyHeart});
    run.LevelUp();
    const bool shown = run.Shows("UIBattle", "Both Barrels");
    UIBattle::Instance()->LvUpPage->ClosePage();
    return shown;
  };
  run.Take(kDisarmingSmile);
  EXPECT_TRUE(promised());
  run.Take(kRubbingItIn);
  EXPECT_FALSE(promised());
}

// Of the heroes' own weapons only those of slimes and drones grow with their level.
TEST_F(Hud, AWeaponChestDrawsWhatHelpsFromTheLevelsPool) {
  constexpr int32_t kSlimes = 501014;
  run.Edit<DRLevel>(1).LevelWeapon = {10900};
  for (const auto& [hero, pool] : {std::pair(kFireBird, std::set{10900}), {kSlimes, {10900, 13600}}}) {
    run.Open({.heroes = {hero}, .waves = false});
    std::set<int32_t> drawn;
    for (int i = 0; i < 30; ++i) drawn.insert(TheBattle().OnPickWeaponEvent(WeaponGroupType::Normal)->Id);
    EXPECT_EQ(drawn, pool);
    EXPECT_FALSE(TheBattle().OnPickWeaponEvent(WeaponGroupType::Super));
    run.Leave();
  }
}

TEST_F(Hud, AWeaponThatFailsDoesNotKeepThePlayerInThePanel) {
  run.errors_expected = true;
  for (const int32_t joins : {10800, 13600}) run.Edit<DRSkill>(joins).active = 0;  // cards without a skill
  run.Open();
  int heard = 0;
  ChooseSkillMgr::Instance().OnChooseSkill.Add(run.ears,
                                               [](int32_t, int32_t) { throw std::runtime_error("broken"); });
  ChooseSkillMgr::Instance().OnChooseSkill.Add(run.ears, [&](int32_t, int32_t) { ++heard; });
  run.LevelUp();
  ASSERT_TRUE(run.Choosing() && Paused());
  run.Tap("OnClickSelect", 0.2);
  EXPECT_THROW(engine::Press("OnClickSelect"), std::runtime_error) << "one card only";
  run.Play(0.5);
  EXPECT_EQ(heard, 1);
  EXPECT_FALSE(run.Choosing() || Paused());
}

TEST_F(Hud, TakingAllCardsNeedsThePrivilegeAndBringsTheHero) {
  run.Open({.heroes = {kFireBird}, .waves = false});
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({10601, 10900, 10603});
  run.LevelUp();
  EXPECT_THROW(engine::Press("OnClickGetAllSkills"), std::runtime_error);
  run.Allow(PrivilegeType::GetAllSkill, 1);
  run.Play(0.1);
  run.Tap("OnClickGetAllSkills");
  EXPECT_EQ(ChooseSkillMgr::Instance().picked_skill_id_list, (IntList{10601, 10603}));
  EXPECT_EQ(TheBattle().heroes.size(), 2u);
  run.LevelUp();
  EXPECT_THROW(engine::Press("OnClickGetAllSkills"), std::runtime_error) << "used up";
}

TEST_F(Hud, TheNextChoiceWaitsForAHeroWhoIsOnHisWay) {
  run.Open({.heroes = {kFireBird}, .waves = false});
  InBattle<Party>().roster.push_back(kIceDragon);
  run.LevelUp();
  EXPECT_FALSE(run.Choosing());
  InBattle<Party>().roster.pop_back();
  run.Play(0.5);
  EXPECT_TRUE(run.Choosing());
}

TEST(HudSave, AContinuedFightGetsItsOpenChoicesBack) {
  const DataFolder device;
  IntList offer;
  {
    HudRun run(device.path);
    run.Open();
    InBattle<RunCounters>().UseAllSkillCount = 1;
    TheBattle().OnHeroLvUpEvent.Raise();
    run.LevelUp();
    run.Tap("OnClickADRefesh");
    ChooseSkillMgr::Instance().pick_up_list[0] = 4711;  // the next version has no such card
    InBattle<FightSave>().SaveBattle();
    offer = run.Offer();
    offer[0] = kNoCard;
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  run.Play(1);
  EXPECT_EQ(run.Offer(), offer);
  EXPECT_EQ(InBattle<RunCounters>().UseAllSkillCount, 1);
  int choices = 0;
  for (; run.Choosing(); ++choices) run.Tap("OnClickSelect", 1.5);
  EXPECT_EQ(choices, 2);
}

TEST(HudSave, AContinuedFightIntroducesNobodyAgain) {
  const DataFolder device;
  const auto introduced = [](HudRun& run) {
    run.Play(0.5);
    return run.Shows("UIBattle", "New: Gobble Grunt");
  };
  {
    HudRun run(device.path);
    run.Open();
    run.Spawn(kGrunt, {0, 9});
    EXPECT_TRUE(introduced(run));
    InBattle<FightSave>().SaveBattle();
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  EXPECT_FALSE(introduced(run));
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
      run.Settle();
      engine::PressBelow(Utils::UI::FindUI("UISuppressingFire")->object(), "OnClickAD");
      run.Until([&] { return run.Choosing(); }, 10);
      for (run.Play(1); run.Choosing();) run.Tap("OnClickSelect", 1.5);
      EXPECT_EQ(run.Taken() - before, 3u);
    }
    EXPECT_FALSE(offered());
  }
}

TEST_F(Hud, AHerosBonusAddsBombsToThoseOfTheLevel) {
  run.Edit<DRLevel>(2).AdProp = {2, 0};
  Global<Heroes>().heroModel->SetData(ActorAttribute::ADBombCount, BaseModel::Origin::Talent, 1);
  run.Open({.level = 2, .waves = false});
  const auto button = [](const char* name) { return Utils::FindChild(UIBattle::Instance()->object(), name); };
  EXPECT_EQ(button("Bomb")->FindBelow<engine::Label>()->text, "3");
  EXPECT_FALSE(button("Magnet")->Active());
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

TEST_F(Hud, ATapBesideAnOfferOfHelpDoesNotDeclineIt) {
  run.Open();
  InBattle<BattleTips>().AddSupportWeaponTips(Utils::Table::Load<DRWeapon>(12900), true, 12900, {});
  ASSERT_TRUE(run.Opens("UIWeaponDrawing"));
  run.Play(1);
  const Vec2 beside = {-340, 0};
  Touch(beside, engine::Touch::kBegan);
  Touch(beside, engine::Touch::kEnded);
  EXPECT_TRUE(IsOpen("UIWeaponDrawing"));
  run.Tap("OnClickBackGround", 1);
  EXPECT_FALSE(IsOpen("UIWeaponDrawing") || Paused());
}

TEST_F(Hud, AReelWaitsForThePageThatIsOpen) {
  run.Open();
  run.LevelUp();
  InBattle<Turntables>().SpinReel(IntList(7, Const::MarqueeGold));
  run.Play(1);
  EXPECT_FALSE(IsOpen("UIIntensifierDraw"));
  run.Tap("OnClickSelect");
  EXPECT_TRUE(run.Opens("UIIntensifierDraw"));
}

TEST_F(Hud, TheCardsOfAFloorWaitUntilAnExplanationHasClosed) {
  run.StartUnasked(3001, {.waves = false, .screen = true});
  run.PickAll();
  OpenUI("UIShowCard");
  TheBattle().SelectSkillTimes = 1;
  TheBattle().OnNextFloor.Raise();
  run.Play(1);
  EXPECT_FALSE(run.Choosing());
  run.Tap("OnClickBackGround");
  EXPECT_TRUE(run.Choosing());
}

TEST_F(Hud, APopupThatFailsToOpenHoldsNothing) {
  run.errors_expected = true;
  run.Open();
  OpenUI("UIIntensifierDraw", Utils::UIParameter::UIIntensifierDraw{IntList(7, 1)});  // no such weapon
  run.Play(1);
  EXPECT_FALSE(Paused() || BattlePopup::AnyOpen());
}

TEST_F(Hud, TheMachineYardShowsTheHerosLevelToo) {
  constexpr int32_t kMachineYard = 2601;
  run.StartUnasked(kMachineYard, {.waves = false, .screen = true});
  TheBattle().controlHero->Level = 37;
  run.LevelUp();
  EXPECT_TRUE(run.Shows("UIBattle", "37"));
}

TEST_F(Hud, AFailingReadoutDoesNotStopThePassCheck) {
  run.errors_expected = true;
  run.Open();
  UIBattle::Instance()->object().Child("Notices/Tips/0")->DestroyNow();
  InBattle<BattleTips>().ShowCustomTips("Tips_Title");
  run.Play(1);
  ASSERT_GT(run.log.errors, 0);
  run.Edit<DRLevel>(1).PassType = int32_t(Const::TableDefine::Level::PassType::KillAmount);
  InBattle<PassRule>().Init(*TheBattle().Level);
  EXPECT_TRUE(run.Opens("UILevelVictory", 10));
}

TEST_F(Hud, ALevelUpByTheLastEnemyBringsItsCards) {
  run.Open();
  run.Edit<DRLevel>(1).PassType = int32_t(Const::TableDefine::Level::PassType::KillAmount);
  InBattle<PassRule>().Init(*TheBattle().Level);
  TheBattle().OnHeroLvUpEvent.Raise();
  ASSERT_TRUE(run.Until(HudRun::Choosing, 1.5));
  while (HudRun::Choosing()) run.Tap("OnClickSelect");
  EXPECT_TRUE(run.Opens("UILevelVictory", 10));
}

TEST_F(Hud, GivingUpLosesOnceAndAnEndedBattleHasNoPausePage) {
  run.Open({.level = 3, .waves = false});
  run.Tap("OnClickPausePage");
  run.Tap("OnClickReturnHome");
  run.Tap("OnClickOk", 0.1);
  run.Tap("OnClickPausePage", 0.1);
  EXPECT_FALSE(Paused());
  ASSERT_TRUE(run.Opens("UILevelFail"));
  EXPECT_TRUE(Global<MainScreen>().is3LevelFailed);
  run.Play(4);
  run.Tap("OnClickBackGround", 1);
  EXPECT_TRUE(Battle::Instance()) << "the reward can still be doubled";
  run.Tap("OnClickOK", 1);
  EXPECT_FALSE(Battle::Instance());
}

TEST_F(Hud, TheFightWaitsForAPlayerWhoIsCalledAway) {
  run.Open({.level = 3, .waves = false});
  const auto take_the_call = [&] {
    App::State<engine::Device>().EnterBackground();
    App::State<engine::Device>().LeaveBackground();
    run.Play(1);
  };
  Touch({}, engine::Touch::kBegan);
  take_the_call();
  EXPECT_TRUE(Paused());
  EXPECT_TRUE(App::State<engine::Input>().touches.empty());
  run.Tap("OnClickContinue");
  run.LevelUp();
  take_the_call();
  run.Tap("OnClickSelect", 0.05);  // the cards leave, and the fight runs on
  EXPECT_FALSE(Paused());
  take_the_call();
  EXPECT_TRUE(Paused());
  run.Tap("OnClickContinue");
  EXPECT_FALSE(Paused()) << "once is enough";

  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  TheBattle().controlHero->KillSelf();
  take_the_call();
  run.Play(2);
  run.Tap("OnClickOK");
  EXPECT_FALSE(Paused()) << "the question has held the fight";
}

TEST_F(Hud, TheDamageMeterAgreesWithTheRankingThatOpensIt) {
  run.Open();
  BaseWeapon& weapon = *TheBattle().heroes.at(0)->FirstWeapon();
  weapon.TotalDamage = 1000;
  weapon.TotalCD = 18.12f;
  run.Tap("OnClickPausePage");
  run.Tap("OnClickDmgRank");
  EXPECT_TRUE(run.Shows("UIBattle", "55.2"));
  EXPECT_TRUE(run.Shows("UIDamageMeters", "55.2"));
}

TEST_F(Hud, TheHeroesOfADefeatsAdviceLeadToTheirPageOnceThatIsOpen) {
  const auto lose = [&] {
    run.Open({.level = 1, .waves = false});
    TheBattle().PassFail();
    ASSERT_TRUE(run.Opens("UILevelFail"));
    run.Play(3);
  };
  lose();
  EXPECT_THROW(engine::Press("OnClickSelectBtn"), std::runtime_error);
  run.Leave();
  SetLevelNow(run, 3);
  lose();
  run.Tap("OnClickSelectBtn", 1);
  EXPECT_FALSE(Battle::Instance());
  EXPECT_EQ(Utils::Game::ReturnPage(), BattleReturnPage::Role);
  EXPECT_EQ(Global<MainScreen>().tempSelectRoleId, kFireBird);
}

TEST_F(Hud, ARevivePaysWithCoinsThenDiamondsAndEndsWithTheBattle) {
  run.Open({.level = 3, .waves = false});
  const auto die = [&] {
    run.Until([] { return !TheBattle().controlHero->God(); }, 10);
    TheBattle().controlHero->KillSelf();
    run.Play(3);
  };
  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  ASSERT_EQ(Owned(Const::CoinID), 2);
  die();
  EXPECT_TRUE(run.Shows("UIBattle", "1/2"));
  run.Tap("OnClickOK");
  EXPECT_EQ(Owned(Const::CoinID), 1);
  EXPECT_FALSE(TheBattle().GameOver);

  die();
  run.Change([](auto& call) { call.player.template Change<proto::user::LevelRevive>().set_revive_gem(1); });
  EXPECT_TRUE(TheBattle().GameOver);
  Global<LoginBatch>().Renew();
  run.Play(1);
  EXPECT_FALSE(TheBattle().GameOver) << "paid before, but the answer was lost";

  die();
  run.Tap("OnClickOK");
  EXPECT_TRUE(run.Shows("UIBattle", "×70") && TheBattle().GameOver) << "too few diamonds";
  TheBattle().PassFail();
  run.Play(0.1);
  EXPECT_FALSE(run.Shows("UIBattle", "×70"));
}

TEST_F(Hud, MidnightBringsAVideoToTheOpenReviveQuestion) {
  run.Open({.level = 3, .waves = false});
  TheBattle().enemiesSpawn->fightTime = 83;
  EXPECT_TRUE(Await(Global<Levels>().RpcLevelRevive(0)));  // the day's only video
  InBattle<Revival>().CurBattleResurrectionCount = 1;
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  EXPECT_FALSE(run.Shows("UIBattle", "Free"));
  run.app.PassBy(86400);
  run.Play(5);
  EXPECT_TRUE(run.Shows("UIBattle", "Free"));
  run.Tap("OnClickAD", 1);
  EXPECT_FALSE(TheBattle().GameOver);
}

TEST_F(Hud, TheReviveQuestionStopsTheBattleAndIsNotAskedOnAClearedField) {
  run.Open({.level = 3});
  TheBattle().enemiesSpawn->fightTime = 83;
  TheBattle().controlHero->KillSelf();
  ASSERT_TRUE(run.Until([] { return HudRun::Shows("UIBattle", "1/2"); }, 5));
  const double asked = Now().game;
  run.Play(5);
  EXPECT_EQ(Now().game, asked);
  run.Tap("OnClickOK");
  EXPECT_GT(Now().game, asked);

  run.Open({.level = 3, .waves = false});
  TheBattle().enemiesSpawn->fightTime = 83;
  InBattle<PassRule>().passType = PassRule::PassType::Survival;
  InBattle<PassRule>().PassTypeParam = 80;
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  EXPECT_TRUE(TheBattle().IsVictory);
}

TEST_F(Hud, TheStarsFollowTheWall) {
  for (const auto& [share, stars] : {std::pair{1.0, 3}, {0.5, 2}, {0.49, 1}}) {
    run.Open();
    TheBattle().wall->Hp = int64_t(std::ceil(double(TheBattle().wall->MaxHp()) * share));
    TheBattle().PassLevel();
    ASSERT_TRUE(run.Opens("UILevelVictory"));
    const auto images = Utils::UI::FindUI("UILevelVictory")->object().AllBelow<Image>(false);
    EXPECT_EQ(std::ranges::count(images, "star", [](Image* image) { return image->sprite.name; }), stars);
    run.Leave();
  }
}

TEST_F(Hud, AVideoDoublesTheRewardOnTheResultScreen) {
  run.Open();
  const int64_t before = Owned(Const::GoldID);
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  run.Tap("OnClickDoubleReward", 2);
  const int32_t doubled = 2 * TheBattle().Level->JoinReward.Get(Const::GoldID);
  EXPECT_EQ(Owned(Const::GoldID), before + doubled);
  EXPECT_TRUE(run.Shows("UILevelFail", "×" + std::to_string(doubled)));
  EXPECT_FALSE(IsOpen("UIAward"));

  const auto touch = [&](float above_result) {
    const Vec2 at{0,
                  Utils::UI::FindUI<LevelResult>("UILevelFail")->Column->WorldRect().Max().y + above_result};
    Touch(at, engine::Touch::kBegan);
    Touch(at, engine::Touch::kEnded);
    run.Play(1);
    return !Battle::Instance();
  };
  EXPECT_FALSE(touch(30)) << "near the result";
  EXPECT_TRUE(touch(90)) << "beside it";
}

TEST_F(Hud, AResultMayOfferItsVideoLessOften) {
  run.Open();
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  auto& offer = *Utils::UI::FindUI<LevelResult>("UILevelFail")->doubleOffer;
  offer.byInterval = true;
  auto& today = *Global<ServerStorage>().StorageData;
  const struct {
    bool victory;
    int32_t offers, defeats, seconds;
    bool offered;
    int32_t offers_then, defeats_then;
  } cases[] = {{true, 5, 1, 0, true, 6, 1},
               {true, 6, 1, 0, false, 6, 1},
               {false, 0, 2, 420, false, 0, 3},
               {false, 0, 3, 419, false, 0, 3},
               {false, 0, 3, 420, true, 1, 0}};
  for (auto& c : cases) {
    today.levelDoubleRewardCount = c.offers;
    today.levelPassDoubleIntervalCount = c.defeats;
    TheBattle().enemiesSpawn->fightTime = float(c.seconds);
    offer.InitData(c.victory, {});
    EXPECT_EQ(offer.IsOffered(), c.offered) << &c - cases;
    EXPECT_EQ(today.levelDoubleRewardCount, c.offers_then) << &c - cases;
    EXPECT_EQ(today.levelPassDoubleIntervalCount, c.defeats_then) << &c - cases;
  }
}

TEST_F(Hud, TheCardThatSparesVideosIsRecommendedBesideTheirButtons) {
  const std::string words = "One card, and no more videos.";
  run.Grant({{Const::ExpID, 20'000}});  // to experienced players
  run.Open();
  TheBattle().enemiesSpawn->fightTime = 83;  // long enough for a revive
  TheBattle().controlHero->KillSelf();
  run.Play(3);
  EXPECT_TRUE(run.Shows("UIBattle", words)) << "a revive";
  run.Tap("OnClickClose");
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  EXPECT_TRUE(run.Shows("UILevelFail", words)) << "the reward once more";
}

TEST_F(Hud, AVideoThatLoadsCoversTheResultButNotTheFight) {
  run.Open();
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  Spawn(ChannelLogic::PlayVedio("AdType_Bomb"));
  run.Play(2);
  EXPECT_FALSE(run.Covered());
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  run.Tap("OnClickDoubleReward", 1);
  EXPECT_TRUE(run.Covered());
}

TEST_F(Hud, ADoubledRewardShowsEvenWhenTheAnswerIsLostForGood) {
  run.errors_expected = true;  // the game logs that it gives up
  run.Open();
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Play(3);
  run.link->lose_answers = INT32_MAX;
  run.Tap("OnClickDoubleReward", 150);
  EXPECT_FALSE(run.Shows("UILevelFail", "Doubled!"));
  run.link->lose_answers = 0;
  run.Play(12);
  EXPECT_TRUE(run.Shows("UILevelFail", "Doubled!"));
  EXPECT_TRUE(
      run.Shows("UILevelFail", "×" + std::to_string(2 * TheBattle().Level->JoinReward.Get(Const::GoldID))));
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
      run.Settle();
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

TEST_F(Hud, DoubleSpeedIsEarnedAndSwitchingItOffIsRemembered) {
  run.Open();
  run.Tap("OnClickFightSpeed");
  EXPECT_EQ(App::Current().speed, 1);
  run.Leave();
  run.Allow(PrivilegeType::TimeSpeed, 1);
  run.Open();
  EXPECT_EQ(App::Current().speed, 2);
  run.Tap("OnClickFightSpeed");
  run.Leave();
  run.Open();
  EXPECT_EQ(App::Current().speed, 1);
}

TEST_F(Hud, TheCardGivesDoubleSpeedInEveryMode) {
  run.Allow(PrivilegeType::TimeSpeed, 1);
  std::set<int32_t> types;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) {
    if (!types.insert(level.Type).second) continue;
    run.StartUnasked(level.Id, {.waves = false, .screen = true});
    run.Play(0.2);
    EXPECT_EQ(App::Current().speed, 2) << level.Name;
    run.Leave();
  }
}

TEST_F(Hud, ACardThatArrivesDuringTheFightGivesDoubleSpeedAtOnce) {
  run.Open();
  run.LevelUp();
  run.Allow(PrivilegeType::TimeSpeed, 1);
  run.Tap("OnClickSelect");
  EXPECT_EQ(App::Current().speed, 2);
}

TEST_F(Hud, ALostTryGivesNoDoubleSpeed) {
  run.Open();
  TheBattle().enemiesSpawn->fightTime = 60;
  TheBattle().PassFail();
  ASSERT_TRUE(run.Opens("UILevelFail"));
  run.Leave();
  run.Open();
  run.Tap("OnClickFightSpeed");
  EXPECT_EQ(App::Current().speed, 1);
  EXPECT_TRUE(run.Shows("UITips", "Clear this level once to fight at double speed."));
}

TEST_F(Hud, RulesAndEnemiesAreShownBeforeEachFight) {
  const auto begin = [&] {
    run.Start({.level = 3, .terms = {111}, .waves = false, .screen = true});
    run.Play(0.5);
  };
  const auto told = [] { return IsOpen("UIBuffInfo") && UIBattle::Instance()->EnemyGen->object().Active(); };
  for (int fight = 0; fight < 2; ++fight) {
    begin();
    EXPECT_TRUE(told());
    EXPECT_TRUE(UIBattle::Instance()->BuffInfoBtn->Active()) << "to read the rules again";
    run.Leave();
  }
  run.Open({.level = 3, .waves = false});
  EXPECT_FALSE(UIBattle::Instance()->BuffInfoBtn->Active());
}

TEST_F(Hud, AMagnetFetchesWhatLiesAround) {
  run.Edit<DRLevel>(2).AdProp = {0, 1};
  run.Open({.level = 2, .waves = false});
  Object& magnet = *Utils::FindChild(UIBattle::Instance()->object(), "Magnet");
  constexpr int32_t kLostSpark = 205005;
  InBattle<Drops>().DropItem(kLostSpark, {0, 8}, BattleDropType::Enemy);
  run.Play(1);
  engine::PressBelow(magnet, "OnClickAD");
  run.Play(2);
  EXPECT_FALSE(magnet.Active());
  EXPECT_EQ(TheBattle().dropItemMng->Count(), 0u);
}

TEST_F(Hud, TheFightWaitsForTheVideoThatBringsABomb) {
  run.Edit<DRLevel>(2).AdProp = {1, 0};
  run.Open({.level = 2, .waves = false});
  run.Dummy({0, 8});
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  engine::PressBelow(*Utils::FindChild(UIBattle::Instance()->object(), "Bomb"), "OnClickAD");
  run.Play(5);
  EXPECT_TRUE(Paused() && run.Covered());
  run.Play(60);
  EXPECT_FALSE(Paused()) << "the device may never answer";
}

TEST_F(Hud, NewEnemiesWhoComeTogetherAreIntroducedOneAfterTheOther) {
  run.Open();
  for (const int32_t enemy : {kFlyer, kGrunt})
    TheBattle().OnNewEnemy.Raise(Utils::Table::Load<DREnemy>(enemy));
  for (const char* notice : {"New: Gloomwing", "New: Gobble Grunt"}) {
    run.Play(1);
    EXPECT_TRUE(run.Shows("UIBattle", notice));
    run.Play(5.1);
    EXPECT_FALSE(run.Shows("UIBattle", notice));
  }
}

TEST_F(Hud, NoticesFollowTheSpeedOfTheGame) {
  for (const float speed : {1.0f, 2.0f}) {
    run.Open();
    TheBattle().ChangeFightTimeSpeed(speed);
    const double began = Now().game;
    TheBattle().OnWeaponLevUpEvent.Raise(TheBattle().controlHero->FirstWeapon()->tableData, 1, true);
    InBattle<BattleTips>().ShowCustomTips("Tips_NotOpen");
    for (const auto& [text, until] :
         {std::pair{"Fire Bird improved", 1.5}, {"Not open yet. Come back soon!", 3}}) {
      run.Play((until - 0.2 - Now().game + began) / speed);
      EXPECT_TRUE(run.Shows("UIBattle", text)) << speed;
      run.Play(0.4 / speed);
      EXPECT_FALSE(run.Shows("UIBattle", text)) << speed;
    }
    run.Leave();
  }
}

TEST_F(Hud, AnArrowPointsToWhatIsOutOfSight) {
  run.Open();
  const auto arrow = [] { return UIBattle::Instance()->object().Child("Arrows")->FindBelow<Image>(false); };
  Object& chest = Object::New("Chest");
  chest.SetPosition({0, 20});
  TheBattle().OnDropItemArrowAddEvent.Raise(&chest, ArrowIconType::Normal);
  run.Play(0.1);
  ASSERT_TRUE(arrow());
  EXPECT_GT(arrow()->object().Position().y, 600);
  chest.SetPosition({0, 5});
  run.Play(0.1);
  EXPECT_FALSE(arrow());
}

TEST_F(Hud, ALostConnectionPausesOnceTheCardIsTaken) {
  run.Open();
  run.LevelUp();
  Global<ServerConnection>().disconnected = true;
  run.Play(0.2);
  EXPECT_EQ(Utils::UI::fightUIState(), FightUIState::SelectWeapon);
  run.Tap("OnClickSelect");
  EXPECT_EQ(Utils::UI::fightUIState(), FightUIState::PauseMenu);
}

TEST_F(Hud, TheGoldMineLosesStarsAsEnemiesEscape) {
  Global<GameSession>().battleData->Difficulty = 1;
  run.StartUnasked(2101, {.waves = false, .screen = true});
  run.Play(0.5);
  const IntList& counts = Utils::Game::GetLevelSpecialTime(LevelType::Gold, 1)->EnemyNum;
  const int32_t all = counts.at(0) + counts.at(1);
  for (const auto& [escaped, stars] : {std::pair{0, 5}, {all / 4, 4}, {all / 4 + 1, 3}, {all, 0}}) {
    InBattle<Kills>().EscapeEnemyAmout = escaped;
    TheBattle().OnEnemyEscaped.Raise();
    EXPECT_EQ(TheBattle().GoldLevelStar, stars) << escaped;
  }
  run.PickAll();
  run.Picture("gold_mine_English");
  run.Tap("OnClickFightSpeed");
  EXPECT_TRUE(run.Shows("UITips", "The Baker's Card gives double speed here."));
}

TEST_F(Hud, TheSummonButtonChargesByTimeAndKills) {
  run.Open();
  EquipSkillData skill(Utils::Table::LoadAll<DREquipment>().front());
  skill.NeedEnergy = 5;
  skill.AddEnergyPerS = 2;
  skill.Duration = 1;
  int uses = 0;
  UIBattle::Instance()->object().FindBelow<BattleSkillButtons>()->UpdateEquipSkill(
      skill, [&] { return ++uses > 0; });
  run.Play(2.1);
  run.Tap("OnClickSummon", 0.6);
  EXPECT_EQ(uses, 0);
  TheBattle().OnEnemyDeadEvent.Raise(true);
  run.Tap("OnClickSummon", 1.5);
  run.Tap("OnClickSummon");
  EXPECT_EQ(uses, 1) << "it charges again after its active time";
}

// On a tablet, a phone, a tall phone and the outer screen of a folding one, while the fight goes on.
TEST_F(Hud, FitsTheFieldWhileTheWindowChangesItsShape) {
  const auto fits = [&](const std::string& fight) {
    for (const auto& [width, height] : {std::pair{900, 1200}, {750, 1667}, {904, 2316}, {750, 1334}}) {
      engine::Screen& screen = App::State<engine::Screen>();
      screen.Resize(width, height);
      run.Play(0.1);
      const std::string shape = fight + "_" + std::to_string(width) + "x" + std::to_string(height);
      run.Picture("shape_" + shape);
      EXPECT_FALSE(screen.View().Has({0, 13.5f})) << "enemies are born in sight: " << shape;
      EXPECT_GT(screen.View().Min().y, -6.5f) << "below the yard: " << shape;
      for (const Ref<Hero>& hero : TheBattle().heroes) {
        const Vec2 chest = hero->WPosition() + Vec2{0, 0.5f};
        for (const float side : {-0.5f, 0.5f}) EXPECT_TRUE(screen.View().Has(chest + Vec2{side, 0})) << shape;
        EXPECT_EQ(WidgetOver(chest), "") << "covers a hero: " << shape;
      }
    }
  };
  App::State<BuildSettings>().GM = App::State<BuildSettings>().OpenSys = true;  // with every function
  Global<WarMachines>().PetData.Change([](proto::inventory::MechaList& owned) {
    owned.clear_list();
    for (const int32_t id : {801, 802, 803, 804}) {
      proto::inventory::Mecha& machine = *owned.add_list();
      machine.set_id(id);
      machine.set_star(1);
      machine.set_level(1);
      machine.set_battle(true);
    }
  });
  run.Open({.heroes = {501001, 501002, 501003, 501004, 501005}, .waves = false});
  run.Tap("OnClickDecline");
  fits("machines");
  run.Leave();

  Global<GameSession>().battleData->Difficulty = 1;
  run.StartUnasked(2101,
                   {.heroes = {501001, 501002, 501003, 501004, 501005}, .waves = false, .screen = true});
  run.PickAll();
  fits("gold");
}

TEST_F(Hud, ABossIsAnnouncedOnceAndStandsInFullViewUnderHisBar) {
  DRLevel& level = run.Edit<DRLevel>(1);
  level.WavesTime = {0, 6};
  level.EnemyWaves = {101, 106};
  level.InitialExp = {};
  run.Edit<DRWaves>(101).NormalEnemyGroup = {};
  DRWaves& last = run.Edit<DRWaves>(106);
  last.NormalEnemyGroup = {"(1005,1,1,1,0,0)"};  // whom the player has not met
  last.BOSSGroup = {"(2002,1)"};
  run.Open({});
  ASSERT_TRUE(run.Until([&] { return run.Shows("UIBattle", "Next wave in"); }, 5));
  ASSERT_TRUE(run.Until([&] { return run.Shows("UIBattle", "Boss incoming!"); }, 5));
  run.Play(1.1);
  EXPECT_FALSE(run.Shows("UIBattle", "Next wave in"));
  ASSERT_TRUE(run.Until([&] { return run.Shows("UIBattle", "Cinderhorn"); }, 5));
  run.Play(0.5);  // he comes down from the sky
  const Enemy& boss = *InBattle<Targets>().BossEnemys.front();
  for (const auto& [width, height] : {std::pair{900, 1200}, {904, 2316}, {750, 1334}}) {
    App::State<engine::Screen>().Resize(width, height);
    run.Play(0.1);
    for (const Vec2 part : {Vec2{0, -0.6f}, {0, 1.6f}, {-0.8f, 0.5f}, {0.8f, 0.5f}})
      EXPECT_EQ(WidgetOver(boss.WPosition() + part), "") << width << "x" << height << " " << part.ToText();
  }
}

TEST_F(Hud, TheBossBarShowsTheSecondFormOfABoss) {
  constexpr int32_t kRivetOnFoot = 2107;
  run.Open({.waves = false});
  run.Spawn(kRivetOnFoot, {0, 6});
  run.Play(1.1);
  EXPECT_TRUE(run.Shows("UIBattle", "Rivet on Foot"));
  run.Picture("second_form");
  const auto images = UIBattle::Instance()->object().AllBelow<Image>();
  EXPECT_TRUE(std::ranges::any_of(
      images, [](Image* image) { return image->sprite.name.ends_with("enemy_rivet_on_foot"); }));
}

TEST_F(Hud, TheFightGoesOnWhileABossIsExplained) {
  run.Open({.waves = false});
  run.Spawn(2001, {0, 6});
  run.Play(1.1);
  run.Tap("OnBossInfoBtnClick");
  EXPECT_TRUE(IsOpen("UICommonInfo"));
  EXPECT_FALSE(Paused());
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

TEST_F(Hud, AResultTellsWhatCountsInItsFight) {
  run.Change([](localserver::CallContext& call) {
    auto& record = call.player.Change<proto::user::LevelInfo>();
    record.set_level_now(3);
    record.set_level_last(317);
    record.clear_blood_box_list();
    record.add_blood_box_list()->set_fail_sec(95);
  });
  const auto lose = [&](const char* screen) {
    TheBattle().PassFail();
    ASSERT_TRUE(run.Opens(screen));
    run.Play(2);
  };
  run.Open({.level = 1, .waves = false});
  lose("UILevelFail");
  EXPECT_TRUE(run.Shows("UILevelFail", "01:35")) << "the best time of this level";
  run.Leave();

  run.Open({.level = 2401, .waves = false});
  lose("UILevelFail");
  EXPECT_FALSE(run.Shows("UILevelFail", "Best time"));
  run.Leave();

  run.StartUnasked(3001, {.waves = false, .screen = true});
  run.PickAll();
  lose("UILevelVictory");
  EXPECT_TRUE(run.Shows("UILevelVictory", "Floor 1") && run.Shows("UILevelVictory", "Fight Over"));
  run.Picture("climb_over_English");
}

TEST_F(Hud, ATapOnTheFieldDismissesTheFirstHint) {
  run.Open();
  ASSERT_TRUE(UIBattle::Instance()->skillRangleTips->Active());
  Touch({0, 0}, engine::Touch::kBegan);
  Touch({0, 0}, engine::Touch::kEnded);
  EXPECT_FALSE(UIBattle::Instance()->skillRangleTips->Active());
}

TEST_F(Hud, HoldingAHeroShowsHowFarHisWeaponReaches) {
  run.Open({.heroes = {kFireBird, kIceDragon}, .waves = false});
  const Hero& hero = *TheBattle().heroes[1];
  const auto line = [&] { return hero.object().FindBelow<engine::Line>(); };
  const Vec2 finger = App::State<engine::Screen>().WorldToCanvas(hero.WPosition() + Vec2{0, 0.5f});
  Touch(finger, engine::Touch::kBegan);
  ASSERT_TRUE(line() && line()->Enabled());
  const Vec2 end = line()->object().World() * line()->points.at(0);
  EXPECT_NEAR(end.y, hero.FirstWeapon()->triggerRange(), 0.01);
  Touch(finger, engine::Touch::kEnded);
  EXPECT_FALSE(line()->Enabled());
}

TEST_F(Hud, TheMoveStickFloatsUnderTheFinger) {
  auto& stick = App::State<engine::Resources>().Get("GameJoystick").New(&Canvas()).Get<engine::Joystick>();
  run.Frame();
  const Vec2 home = stick.base->Position();
  Touch({100, 100}, engine::Touch::kBegan);
  EXPECT_EQ(JoystickInstance::Direction(), Vec2{});
  Touch({300, 100}, engine::Touch::kMoved);
  EXPECT_EQ(JoystickInstance::Direction(), (Vec2{1, 0}));
  Touch({300, 100}, engine::Touch::kEnded);
  EXPECT_EQ(JoystickInstance::Direction(), Vec2{});
  EXPECT_EQ(stick.base->Position(), home);
}

TEST_F(Hud, TheSoftStickStretchesToTheFingerAndRelaxes) {
  auto& stick = App::State<engine::Resources>().Get("VirtualStick").New(&Canvas()).Get<VirtualStick>();
  const SlimeController& blob = *stick.powerController->mSlimeController;
  run.Frame();
  Touch({0, 0}, engine::Touch::kBegan);
  Touch({333.5f, 0}, engine::Touch::kMoved);  // a quarter of the screen's height
  EXPECT_NEAR(blob.Vertex(0, 4).y, 180, 0.01);
  Touch({333.5f, 0}, engine::Touch::kEnded);
  run.Play(0.3);
  EXPECT_NEAR(blob.Vertex(0, 4).y, 64, 0.01);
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
