// What lies around the field during a fight, played through its widgets.
#include "app/data_folder.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/drops.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/targets.h"
#include "battle/steering/joystick_instance.h"
#include "battle/steering/virtual_stick.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/levels/level_rules.h"
#include "data/machines/war_machines.h"
#include "data/player/game_session.h"
#include "engine/assets/resources.h"
#include "engine/host/input.h"
#include "engine/render/line.h"
#include "engine/render/screen.h"
#include "framework/build_settings.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "ui/screens/battle/hud/battle_skill_buttons.h"
#include "util/scene_search.h"

namespace {

using Const::TableDefine::PrivilegeType;
using Utils::UI::IsOpen;

// The widget of the HUD that hides a point of the field, unless it is as large as half the screen.
std::string WidgetOver(Vec2 point) {
  const engine::Screen& screen = App::State<engine::Screen>();
  for (const Image* image : UIBattle::Instance()->object().AllBelow<Image>(false)) {
    const Object& widget = image->object();
    if (widget.ActiveInTree() && widget.alpha > 0 && image->sprite &&
        widget.Size().y < screen.Canvas().y / 2 && widget.WorldRect().Has(screen.WorldToCanvas(point)))
      return widget.name;
  }
  return "";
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

TEST_F(Hud, AHerosBonusAddsBombsToThoseOfTheLevel) {
  run.Edit<DRLevel>(2).AdProp = {2, 0};
  Global<Heroes>().heroModel->SetData(ActorAttribute::ADBombCount, BaseModel::Origin::Talent, 1);
  run.Open({.level = 2, .waves = false});
  const auto button = [](const char* name) { return Utils::FindChild(UIBattle::Instance()->object(), name); };
  EXPECT_EQ(button("Bomb")->FindBelow<engine::Label>()->text, "3");
  EXPECT_FALSE(button("Magnet")->Active());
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

TEST_F(Hud, RulesAndEnemiesAreShownTogetherBeforeEachFight) {
  const auto begin = [&] {
    run.Start({.level = 3, .terms = {111}, .waves = false, .screen = true});
    run.Play(0.5);
  };
  const auto told = [] { return IsOpen("UIBuffInfo") && UIBattle::Instance()->EnemyGen->object().Active(); };
  for (int fight = 0; fight < 2; ++fight) {
    begin();
    EXPECT_TRUE(told());
    if (fight == 0)
      run.Tap("OnClickClose", 1);
    else
      App::State<engine::BackKeys>().Press();
    run.Play(1);
    EXPECT_FALSE(told() || Paused()) << "one press closes both";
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
         {std::pair{"Fire Bird improved", 2.5}, {"Not open yet. Come back soon!", 3}}) {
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
  auto& stick = App::State<engine::Resources>()
                    .Get("GameJoystick")
                    .New(&App::State<engine::Scene>().interface())
                    .Get<engine::Joystick>();
  run.Frame();
  const Vec2 home = stick.base->Position();
  Touch({100, 100}, engine::Touch::kBegan);
  EXPECT_EQ(JoystickInstance::Direction(), Vec2{});
  Touch({300, 100}, engine::Touch::kMoved);
  EXPECT_EQ(JoystickInstance::Direction(), (Vec2{1, 0}));
  Touch({300, 100}, engine::Touch::kEnded);
  EXPECT_EQ(JoystickInstance::Direction(), Vec2{});
  EXPECT_EQ(stick.base->Position(), home);

  JoystickInstance::Instance()->SetKeyBoardDir(0, 1);
  run.Frame();
  EXPECT_EQ(JoystickInstance::Direction(), (Vec2{0, 1}));
}

TEST_F(Hud, TheSoftStickStretchesToTheFingerAndRelaxes) {
  auto& stick = App::State<engine::Resources>()
                    .Get("VirtualStick")
                    .New(&App::State<engine::Scene>().interface())
                    .Get<VirtualStick>();
  const SlimeController& blob = *stick.powerController->mSlimeController;
  run.Frame();
  Touch({0, 0}, engine::Touch::kBegan);
  Touch({333.5f, 0}, engine::Touch::kMoved);  // a quarter of the screen's height
  EXPECT_NEAR(blob.Vertex(0, 4).y, 180, 0.01);
  Touch({333.5f, 0}, engine::Touch::kEnded);
  run.Play(0.3);
  EXPECT_NEAR(blob.Vertex(0, 4).y, 64, 0.01);
}

}  // namespace
