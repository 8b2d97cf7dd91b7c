// Revival, traps, handbook bonuses, the guides and the camera.
#include "app/data_folder.h"
#include "battle/battle_run.h"
#include "battle/scene/battle_guides.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/revival.h"
#include "battle/scene/scene_camera.h"
#include "battle/scene/time_stop.h"
#include "battle/scene/world_scrolling.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "data/handbook/handbooks.h"
#include "data/player/local_save.h"
#include "data/tutorial/guide_component.h"
#include "engine/assets/resources.h"
#include "engine/ui/press.h"
#include "framework/enumerations/constants.h"
#include "framework/loading/actor_loaders.h"
#include "inventory.pb.h"
#include "tables/constant_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"

using Const::TableDefine::ConstType;

TEST(Revival, IsOfferedOnlyWhenTheRulesAllowIt) {
  const struct {
    int32_t locked_seconds, limit, ads;
    bool offered;
  } cases[] = {{0, 1, 1, true}, {60, 1, 1, false}, {0, 0, 1, false}, {0, 1, 0, false}};
  for (const auto& c : cases) {
    BattleRun run;
    const auto set = [&](ConstType id, int32_t value) { run.Edit<DRConst>(int32_t(id)).Data = float(value); };
    set(ConstType::LockResurrectionTime, c.locked_seconds);
    set(ConstType::LevelRebornLimit, c.limit);
    set(ConstType::ADRebornCountLimit, c.ads);
    set(ConstType::LevelDiamondRebornInitCount, 99'999);
    set(ConstType::LevelCoinRebornInitCount, 99'999);
    run.Start();
    Battle& battle = TheBattle();
    battle.controlHero->KillSelf();
    run.Play(2);
    EXPECT_TRUE(battle.GameOver);
    ASSERT_EQ(battle.Settlement, !c.offered) << c.locked_seconds << " " << c.limit << " " << c.ads;
    if (!c.offered) continue;
    EXPECT_EQ(battle.FightTime(), 0) << "the fight stands still";
    EXPECT_TRUE(Global<LocalSave>()->deadState);
    InBattle<Revival>().Resurrection(ResurrectionType::AD);
    run.Play(1.5);
    EXPECT_TRUE(battle.CheckHeroVaild() && battle.controlHero->God());
    EXPECT_EQ(battle.FightTime(), 1);
    EXPECT_FALSE(Global<LocalSave>()->deadState);
  }
}

TEST(Revival, IsStillOwedAfterARestart) {
  DataFolder device;
  {
    BattleRun run(device.path);
    run.Edit<DRConst>(int32_t(ConstType::LockResurrectionTime)).Data = 0;
    run.Start({.waves = false, .screen = true});
    InBattle<FightSave>().SaveBattle();
    TheBattle().controlHero->KillSelf();
    run.Play(1);
    ASSERT_TRUE(TheBattle().GameOver && !TheBattle().Settlement);
  }
  BattleRun run(device.path);  // the wave starts over: too early for a question that is new
  run.Continue({.waves = false, .screen = true});
  run.Play(3);
  EXPECT_TRUE(TheBattle().GameOver && !TheBattle().Settlement);
  engine::Press("OnClickOK");
  run.Play(1);
  EXPECT_FALSE(TheBattle().GameOver);
}

TEST(Revival, IsNotOfferedByARestartWhenTheFightWasLost) {
  DataFolder device;
  const auto allow_none = [](BattleRun& run) {
    run.Edit<DRConst>(int32_t(ConstType::LevelRebornLimit)).Data = 0;
  };
  {
    BattleRun run(device.path);
    allow_none(run);
    run.Start({.waves = false, .screen = true});
    TheBattle().controlHero->KillSelf();
    run.Play(0.5);  // closed before it is settled
  }
  BattleRun run(device.path);
  allow_none(run);
  run.Continue({.waves = false, .screen = true});
  run.Play(1);
  EXPECT_TRUE(TheBattle().Settlement);
}

TEST(LevelTraps, HurtTheHeroOnlyWithinTheirCircle) {
  const struct {
    LevelBuffType type;
    float distance;
    int least, most;  // hits
  } cases[] = {{LevelBuffType::DisasterComes, 0.9f, 1, 1},
               {LevelBuffType::DisasterComes, 1.1f, 0, 0},
               {LevelBuffType::VenomDrench, 0.5f, 5, 20},
               {LevelBuffType::VenomDrench, 2.5f, 0, 0}};
  for (const auto& c : cases) {
    BattleRun run;
    DRLeveBuff& buff = run.Edit<DRLeveBuff>(111);
    buff.Type = int32_t(c.type);
    buff.Param1 = 2;
    buff.Param2 = 4;
    run.Edit<DRWaves>(101).TrapRefresh = {c.distance, c.distance};
    run.Start({.terms = {111}, .waves = false});
    const Hero& hero = *TheBattle().controlHero;
    run.Play(4.7);
    EXPECT_EQ(hero.Hp, hero.MaxHp()) << "the warning does not hurt";
    run.Play(0.6);
    run.Picture("trap" + std::to_string(int(c.type)));
    run.Play(1.2);
    const auto hits = (hero.MaxHp() - hero.Hp) / (hero.MaxHp() * 2 / 100);
    EXPECT_THAT(hits, testing::AllOf(testing::Ge(c.least), testing::Le(c.most))) << c.distance;
  }
}

TEST(LevelTraps, FallInATimeStopToo) {
  constexpr int32_t kRocks = 102;
  BattleRun run;
  run.Edit<DRLeveBuff>(kRocks).Param2 = 2;
  run.Edit<DRWaves>(101).TrapRefresh = {0, 0};
  run.Start({.terms = {kRocks}, .waves = false});
  const Hero& hero = *TheBattle().controlHero;
  run.Play(2.3);
  InBattle<TimeStop>().Begin(3, {});
  run.Play(2.5);
  EXPECT_LT(hero.Hp, hero.MaxHp());
}

TEST(LevelTraps, FellTheHeroOnlyWhenTheLastWaveDragsOn) {
  constexpr double kNormalWave = 75, kLongWave = 150;
  for (const int32_t rule : {202, 225}) {
    SCOPED_TRACE(rule);
    BattleRun run;
    run.Edit<DRLevel>(1).WavesTime = {0};
    run.Edit<DRWaves>(101).TrapRefresh = run.Edit<DRWaves>(1809).TrapRefresh;  // with the boss of level 18
    run.Start({.terms = {rule}, .waves = false});
    const Hero& hero = *TheBattle().controlHero;
    run.Play(kNormalWave);
    EXPECT_GT(hero.Hp, hero.MaxHp() / 5);
    EXPECT_LT(hero.Hp, hero.MaxHp() * 9 / 10);
    run.Play(kLongWave - kNormalWave);
    EXPECT_TRUE(hero.IsDead);
  }
}

TEST(HandbookBonuses, SkipOutdatedEntriesAndBanSealedWeapons) {
  BattleRun run;
  DRGuideList& monster = run.Edit<DRGuideList>(1001);
  monster.EffectTarget = {kGrunt, kGrunt};
  monster.EffectAmount = 5;
  DRGuideList& skill = run.Edit<DRGuideList>(1002);
  skill.MainId = 77;
  skill.EffectTarget = {Handbooks::kEveryWeapon};
  skill.EffectType = 4;
  skill.EffectAmount = 2;
  Global<Handbooks>().HandbookInfo.Change([](auto& book) {
    const auto add = [](proto::inventory::Handbook* side, const std::string& id) {
      auto& unit = (*side->mutable_list())[id];
      unit.set_id(id);
      unit.set_star(3);
      unit.set_active(true);
      unit.set_sealed(true);
    };
    add(book.mutable_monster(), "999");
    add(book.mutable_monster(), "1001");
    add(book.mutable_skill(), "1002");
  });
  HandbookBonuses bonuses;
  bonuses.InitIllustratedHandbook();
  EXPECT_FLOAT_EQ(bonuses.HandbookEnemyDmgUp(1001), 0.3f);
  EXPECT_EQ(bonuses.WeaponAttriUpBookMap[Handbooks::kEveryWeapon].Get(4), 6);
  EXPECT_TRUE(bonuses.isBanWeapon(77));
}

TEST(BattleGuides, PauseUntilTheTapAndEndWithTheFirstLevelUp) {
  BattleRun run;
  run.Start();
  ASSERT_TRUE(Global<GuideComponent>().CheckGuideID(1));
  Object& screen = App::State<engine::Scene>().interface();
  const Ref<BattleGuide1> guide =
      App::State<engine::Resources>().Get("BattleGuide1").New(&screen).Get<BattleGuide1>();
  run.Play(1.6);
  run.Picture("guide1");
  EXPECT_TRUE(run.app.Paused() && guide->Step2->Active());
  engine::Press("OnClickPanel");
  run.Play(0.5);
  run.Picture("guide2");
  EXPECT_FALSE(guide || run.app.Paused());
  const Ref<BattleGuide2> hint = TheBattle().controlHero->object().FindBelow<BattleGuide2>();
  ASSERT_TRUE(hint);
  ASSERT_TRUE(run.Until([&] { return !hint; }, 60));
  EXPECT_EQ(TheBattle().controlHero->Level, 2);
  EXPECT_FALSE(Global<GuideComponent>().CheckGuideID(1) || Global<GuideComponent>().CheckGuideID(2));
}

TEST(SceneCamera, ComesToRestAfterShakesAndFollowsBeyondItsDeadZone) {
  BattleRun run;
  run.Start({.waves = false});
  SceneCamera& camera = *Battle::LogicCamera();
  const Vec2 home = camera.object().Position();
  TheBattle().CameraShake(0.3f);
  run.Play(0.1);
  EXPECT_NE(camera.object().Position(), home);
  TheBattle().CameraShake(0.3f);
  camera.CameraShake(1, 0.4f, 5);
  run.Play(0.5);
  EXPECT_EQ(camera.object().Position(), home);

  Object& target = Object::New("target");
  target.SetPosition(home + Vec2{3, 2});
  camera.SetCameraMapType(MapType::Vertical);
  camera.SetCustomTarget(&target);
  run.Frame();
  EXPECT_NEAR(camera.object().Position().x, 3 - camera.SteadyView().size.x / 8, 1e-4);
  EXPECT_NEAR(camera.object().Position().y, home.y + 2, 1e-4);

  App::State<engine::Screen>().Resize(1080, 2400);
  EXPECT_NEAR(SceneCamera::GetOrtSizeByScreen(8), 8.89f, 0.01f);
}

TEST(WorldScrolling, MovesTheTilesAroundThePlayer) {
  App app;
  auto& world = Object::New("world").Add<WorldScrolling>();
  world.terrainTileHorizontalCount = 4;
  world.fieldOfVisionHeight = 1;
  for (float column : {0, 1, 2, 3})
    Object::New("tile", &world.object()).Add<TerrainTile>().tilePosition = {column, 0};
  Object& player = Object::New("player");
  player.SetPosition({-0.5f, 0});
  world.SetPlayer(&player);
  for (int i = 0; i < 10; ++i) app.StepFrame();
  FloatList places;
  for (const auto& tile : world.object().children()) places.push_back(tile->Position().x);
  EXPECT_THAT(places, testing::ElementsAre(0, -60, -40, -20));
}

TEST(ActorLoaders, LeaveNothingBehindThatTheCallerDoesNotGet) {
  BattleRun run;
  run.errors_expected = true;
  run.Start({.waves = false});
  const size_t before = App::State<engine::Entities>().In("Default").size();
  Spawn(Utils::Actor::LoadHero<Hero>("Nope"));
  Spawn(Utils::Actor::LoadHero<Hero>("Wall"));  // no hero
  run.Play(0.1);
  EXPECT_EQ(App::State<engine::Entities>().In("Default").size(), before);
}
