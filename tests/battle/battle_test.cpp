// Whole battles, from the first wave to the settlement.
#include <malloc.h>

#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/pickups.h"
#include "battle/enemies/enemy.h"
#include "battle/result/battle_result.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/machines/war_machines.h"
#include "data/player/device_settings.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "util/random.h"

namespace {

constexpr double kLongestFight = 400;
const IntList kThreeHeroes{kFireBird, kIceDragon, kThunderStrike};

bool Ended() { return TheBattle().Settlement; }
int64_t GoldOwned() { return Global<Wallet>().GetItemCount(Const::GoldID); }

// What a continued fight must have in common with the one that was quit.
struct Moment {
  IntList heroes, cards, enemies;
  int64_t wall = 0;
  int32_t level = 0, wave = 0, kills = 0, gold = 0;
  bool operator==(const Moment&) const = default;
};
void PrintTo(const Moment& m, std::ostream* out) {
  *out << testing::PrintToString(
      std::tie(m.heroes, m.cards, m.enemies, m.wall, m.level, m.wave, m.kills, m.gold));
}
Moment Capture() {
  const Battle& battle = TheBattle();
  Moment now;
  for (const auto& hero : battle.heroes) now.heroes.push_back(hero->roleTable->Id);
  now.cards = ChooseSkillMgr::Instance().picked_skill_id_list;
  for (const Enemy* enemy : InBattle<Targets>().LivingEnemies())
    now.enemies.insert(now.enemies.end(),
                       {enemy->tableData->Id, int32_t(enemy->GetType()), int32_t(enemy->Hp)});
  now.wall = battle.wall->Hp;
  now.level = battle.controlHero->Level;
  now.wave = battle.enemiesSpawn->CurWave;
  now.kills = InBattle<Kills>().KillAmount;
  now.gold = InBattle<Pickups>().Gold;
  return now;
}

}  // namespace

TEST(Battle, ANewPlayerWinsLevelOneAndIsPaid) {
  BattleRun run;
  run.takes_cards = true;
  run.Start();
  const int64_t gold = GoldOwned();
  for (int part = 0; !run.Until(Ended, 20) && part < 20; ++part)
    run.Picture("level1_" + std::to_string(part));
  ASSERT_TRUE(TheBattle().IsVictory);
  EXPECT_EQ(TheBattle().enemiesSpawn->CurWave, 5);
  EXPECT_EQ(InBattle<Kills>().KillBossAmount, 1);
  EXPECT_GT(TheBattle().controlHero->Level, 5);

  run.Play(3);
  EXPECT_TRUE(Utils::UI::IsOpen("UILevelVictory"));
  EXPECT_EQ(Global<Levels>().LastPassLevelID(), 2);
  EXPECT_GT(InBattle<Pickups>().Gold, 0);
  EXPECT_GE(GoldOwned(), gold + InBattle<Pickups>().Gold);
  run.Leave();
  EXPECT_FALSE(Battle::Instance());
  EXPECT_FALSE(Global<LocalSave>()->hasFightData);
}

TEST(Battle, IsLostWithAWeakWall) {
  BattleRun run;
  run.Start();
  TheBattle().wall->SetWallMaxHp(10);
  ASSERT_TRUE(run.Until(Ended, kLongestFight));
  EXPECT_FALSE(TheBattle().IsVictory);
  run.Play(3);
  EXPECT_TRUE(Utils::UI::IsOpen("UILevelFail"));
  EXPECT_EQ(Global<Levels>().LastPassLevelID(), 1);
}

TEST(Battle, TheSameSeedGivesTheSameFightWithAndWithoutNumbers) {
  const auto fight = [](bool numbers, std::optional<uint64_t> seed) {
    BattleRun run;
    DeviceSettings::FightDamageText.Set(numbers);
    run.takes_cards = true;
    run.Start({.level = 6, .heroes = kThreeHeroes});
    if (seed) Utils::Fight() = {*seed};
    run.Until(Ended, 70);
    return std::pair(Capture(), Utils::Fight().state);
  };
  const auto first = fight(true, {});
  EXPECT_GT(first.first.kills, 10);
  EXPECT_EQ(fight(false, {}), first);
  EXPECT_NE(fight(true, 7).first, first.first);
}

TEST(Battle, GoesOnAfterEveryQuitAndIsSettledOnce) {
  DataFolder device;
  Moment quit;
  const auto save_and_quit = [&](BattleRun& run) {
    run.Until(
        [] {
          return InBattle<Targets>().LivingEnemies().size() == size_t(TheBattle().enemiesSpawn->EnemyCount);
        },
        1);
    InBattle<FightSave>().SaveBattle();
    quit = Capture();
  };
  {
    BattleRun run(device.path);
    run.Start({.heroes = kThreeHeroes});
    TheBattle().wall->Hp -= 123;
    save_and_quit(run);  // in the very first moment
  }
  int quits = 0;
  for (bool won = false; !won; ++quits) {
    ASSERT_LT(quits, 30) << "the fight does not get on";
    BattleRun run(device.path);
    run.takes_cards = true;
    ASSERT_TRUE(Global<LocalSave>()->hasFightData);
    run.app.speed = 0;  // so that nothing happens before the comparison
    run.Continue();
    ASSERT_EQ(Capture(), quit) << "after quit " << quits;
    run.app.speed = 1;
    won = run.Until(Ended, 7 + 9 * (quits % 4));  // a wave lasts up to 30 seconds and starts over
    if (!won) {
      save_and_quit(run);
      continue;
    }
    EXPECT_TRUE(TheBattle().IsVictory);
    EXPECT_EQ(InBattle<Kills>().KillBossAmount, 1);
    const int64_t gold = GoldOwned();
    run.Play(3);
    EXPECT_EQ(GoldOwned() - gold, InBattle<BattleSettlement>().Rewards().Get(Const::GoldID));
    EXPECT_EQ(Global<Levels>().LastPassLevelID(), 2);
    EXPECT_FALSE(Global<LocalSave>()->hasFightData);
  }
  EXPECT_GT(quits, 8);
}

TEST(Battle, AQuitDuringTheRestoreLosesNothing) {
  DataFolder device;
  Moment quit;
  {
    BattleRun run(device.path);
    run.Start({.heroes = kThreeHeroes, .waves = false});
    run.Dummy({0, 8}).ExpectHp = 0;  // every shot at it is on its way, so no search finds it
    run.Frame();
    InBattle<FightSave>().SaveBattle();
    quit = Capture();
  }
  {
    BattleRun run(device.path);
    Utils::Game::ContinueFight(1);
    ASSERT_TRUE(run.Until([] { return Battle::Instance() && TheBattle().controlHero; }, 5));
    InBattle<FightSave>().SaveBattle();
  }
  BattleRun run(device.path);
  Global<WarMachines>().PetData.Change([](auto& machines) {
    auto& outdated = *machines.add_list();  // it has no row, and must not hold the restore up
    outdated.set_id(4711);
    outdated.set_battle(true);
  });
  run.app.speed = 0;
  run.Continue({.waves = false});
  EXPECT_EQ(Capture(), quit);
}

TEST(Battle, FiftyBattlesLeaveNoMoreBehindThanOne) {
  BattleRun run;
  const auto objects = [] {
    size_t count = 0;
    auto& scene = App::State<engine::Scene>();
    for (Object* root : {&scene.world(), &scene.interface()})
      root->EachBelow([&](const Object&) { return ++count; });
    return count;
  };
  const auto fight = [&] {
    run.Start({.heroes = kThreeHeroes});
    for (int i = 0; i < 6; ++i) run.Spawn(kGrunt, {float(i) - 3, 4});
    run.Play(2.5);  // it is left with enemies, shots and drops on the field
    run.Leave();
    run.log.lines.clear();
    run.link->sent.clear();
  };
  for (int i = 0; i < 5; ++i) fight();  // until all caches are filled
  const size_t objects_before = objects();
  const size_t memory_before = mallinfo2().uordblks;
  for (int i = 5; i < 50; ++i) fight();
  EXPECT_EQ(objects(), objects_before);
  EXPECT_LT(mallinfo2().uordblks, memory_before + 100'000);
}
