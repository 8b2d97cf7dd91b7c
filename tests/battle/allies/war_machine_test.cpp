/*
 * Sends war machines into a fight and checks how long they stay, whom they hurt and what is left
 * when they go. Field writes the player's machines after the run exists and before the fight
 * begins or continues, and Machine then gives the first of them. BattleIn(true) brings it in and
 * BattleIn(false) calls it off, while the crowd's lost health shows its work. Saved fights are
 * continued in a second run over the same folder, where the machines have to be fielded again.
 */
#include "battle/allies/war_machine.h"

#include "app/player_helpers.h"
#include "battle/allies/ally_run.h"
#include "battle/allies/ally_weapon_controler.h"
#include "battle/drops/drops.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "data/heroes/skill_texts.h"
#include "data/machines/war_machines.h"
#include "framework/build_settings.h"
#include "framework/enumerations/battle.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"

namespace {

namespace MoveLayer = Const::TableDefine::MoveLayer;

constexpr int32_t kBessie = 801, kChomper = 802, kBeacon = 803, kStoker = 804;

// Replaces the whole list of owned machines, all at the same star, at level 1 and marked for
// battle. Skill levels are gone afterwards, so a test that needs them adds them after this call.
void Field(const IntList& machines, int32_t star) {
  Global<WarMachines>().PetData.Change([&](proto::inventory::MechaList& owned) {
    owned.clear_list();
    for (const int32_t id : machines) {
      proto::inventory::Mecha& record = *owned.add_list();
      record.set_id(id);
      record.set_star(star);
      record.set_level(1);
      record.set_battle(true);
    }
  });
}
void Field(int32_t id, int32_t star) { Field(IntList{id}, star); }

// Exists only once the fight has begun or was continued with a machine in the field.
WarMachine& Machine() { return *TheBattle().war_machine.at(0); }

struct EveryMachine : testing::TestWithParam<int32_t> {};
INSTANTIATE_TEST_SUITE_P(WarMachines, EveryMachine, testing::Values(kBessie, kChomper, kBeacon, kStoker));

TEST_P(EveryMachine, FightsForItsTimeAndLeavesNothingBehind) {
  AllyRun run;
  Field(GetParam(), 5);
  run.Begin();
  run.Crowd();
  run.Play(1);
  // Nobody is hurt before the machine comes, so the harm measured later is its own.
  EXPECT_EQ(run.Harm(), 0);

  Machine().BattleIn(true);
  run.Play(2.2);
  run.Picture("machine_" + std::to_string(GetParam()));
  // Together with the 2.2 s above this ends 0.3 s before its time is up, when it must still be
  // there. Two seconds later it must be gone.
  run.Play(Machine().MaxCoolDown - 2.5);
  EXPECT_TRUE(Machine().IsBattleIn);
  EXPECT_GT(run.Harm(), 20 * Machine().Atk());
  run.Play(2);
  EXPECT_FALSE(Machine().IsBattleIn);
  // A machine that has left stands far outside the field, beyond x 1000, rather than being
  // removed.
  EXPECT_GT(Machine().WPosition().x, 1000);
  EXPECT_TRUE(WeaponRun::Out().empty());
  // At five stars these two leave the hero with a power-up, and the check fails if one of the
  // others does so too.
  const bool cheers = GetParam() == kChomper || GetParam() == kBeacon;
  EXPECT_EQ(run.hero().buff.Has(BuffType::PowerUp), cheers);

  // Called off at any moment, also during its entrance.
  for (const double stay : {0.1, 0.82, 1.3}) {
    Machine().BattleIn(true);
    run.Play(stay);
    Machine().BattleIn(false);
    run.Play(4.5);
    EXPECT_GT(Machine().WPosition().x, 1000) << stay;
    EXPECT_TRUE(WeaponRun::Out().empty()) << stay;
  }
}

TEST_P(EveryMachine, HurtsTheCrowdAtTheWall) {
  AllyRun run;
  Field(GetParam(), 1);
  run.Begin();
  // Thirteen dummies from x -3 to 3, at the lowest y that enemies reach. The step of 0.5 is exact
  // in binary, so the last one at 3 is not lost to rounding.
  for (float x = -3; x <= 3; x += 0.5f) run.crowd.push_back(run.Dummy({x, TheBattle().enemy_min_y}));
  Machine().BattleIn(true);
  run.Play(Machine().MaxCoolDown);
  EXPECT_GT(run.Harm(), 20 * Machine().Atk());
}

TEST(WarMachine, ItsButtonSendsItInOnceAndItStaysAcrossARestart) {
  DataFolder device;
  float fought = 0;
  {
    AllyRun run(device.path);
    App::State<BuildSettings>().GM = true;
    App::State<BuildSettings>().OpenSys = true;
    Field(kBessie, 1);
    run.Begin();
    run.Tap("OnClickDecline");  // with every function open, covering fire is offered
    run.Tap("OnClickBtn");
    ASSERT_TRUE(Machine().IsBattleIn);
    InBattle<FightSave>().SaveBattle();
    // Read right after the save, so that it is the value that the continued fight has to start
    // from.
    fought = Machine().CoolDown;
  }
  AllyRun run(device.path);
  Field(kBessie, 1);
  run.Continue({.waves = false});
  EXPECT_EQ(Machine().UseCount, 0);
  EXPECT_TRUE(Machine().IsBattleIn);
  // Its stay goes on where it was saved: a restart neither gives it the full time again nor cuts
  // it short.
  EXPECT_NEAR(Machine().CoolDown, fought, 0.1);
  EXPECT_TRUE(run.Until([] { return !Machine().IsBattleIn; }, Machine().MaxCoolDown));
}

TEST(WarMachine, TheOthersAreDimmedWhileOneFights) {
  AllyRun run;
  App::State<BuildSettings>().GM = App::State<BuildSettings>().OpenSys = true;
  Field({kBessie, kChomper, kBeacon}, 1);
  run.Begin();
  run.Tap("OnClickDecline");
  const auto dimmed = [] {
    return std::ranges::count_if(UIBattle::Instance()->object().AllBelow<Image>(false),
                                 [](const Image* image) { return image->object().name == "greyMask"; });
  };
  EXPECT_EQ(dimmed(), 0);
  run.Tap("OnClickBtn");
  // Of three machines one fights, which leaves two dimmed.
  EXPECT_EQ(dimmed(), 2);
}

TEST(WarMachine, ARestartDoesNotRepeatTheAttacksOfItsEntrance) {
  // Harm adds up over the whole run, so one second is the difference between two readings.
  const auto harm_of_a_second = [](AllyRun& run) {
    const int64_t before = run.Harm();
    run.Play(1);
    return run.Harm() - before;
  };
  for (const int32_t machine : {kBessie, kBeacon}) {
    DataFolder device;
    // Gives the machine every skill group of its stars at level 1. Field comes first, since it
    // would wipe these entries.
    const auto field = [machine] {
      Field(machine, 5);
      Global<WarMachines>().PetData.Change([&](proto::inventory::MechaList& owned) {
        for (const DRWarMachine* star : GetPetList(machine))
          (*owned.mutable_list(0)->mutable_skillinfo())[star->SkillGroup] = 1;
      });
    };
    int64_t late = 0;
    {
      AllyRun run(device.path);
      field();
      run.Begin();
      run.Crowd();
      Machine().BattleIn(true);
      run.Play(8.5);
      // What the machine does in a second long after its entrance, as the measure for the
      // continued fight.
      late = harm_of_a_second(run);
      InBattle<FightSave>().SaveBattle();
    }
    AllyRun run(device.path);
    field();
    run.Continue({.waves = false});
    // Only the machine may hurt the new crowd, or the heroes' shots would count as its attacks.
    run.HoldFire();
    run.Crowd();
    run.Play(1.5);
    // Twice the usual harm is allowed, as a second may catch more hits than another. If late is
    // 1000, up to 2000 passes, and a repeated entrance has to stand out above that.
    EXPECT_LE(harm_of_a_second(run), 2 * late) << machine;
  }
}

TEST(WarMachine, TheDinosaurLandsInSightAndStillHitsWhoeverIsJustArriving) {
  AllyRun run;
  Field(kChomper, 3);
  run.Begin();
  const Enemy& enemy = run.Dummy({0, 13.5f});
  run.Frame();
  Machine().BattleIn(true);
  // Checked at once, before any time passes: the place where it lands must itself be in view, even
  // though the enemy has only just come.
  EXPECT_TRUE(InBattle<Targets>().PointInView(Machine().WPosition()));
  run.Play(0.7);
  EXPECT_GT(WeaponRun::Lost(enemy), 0);
}

TEST(WarMachine, AimsNeitherAtChestsNorAtWhoeverLeaps) {
  constexpr int32_t kCrate = 291900;
  constexpr float kLeap = 4;
  AllyRun run;
  run.Begin();
  run.Play(0.5);
  InBattle<Drops>().DropItem(kCrate, {2, 4}, BattleDropType::AutoSpawn);
  run.Play(1);
  Enemy& hare = run.Dummy({0, 3});
  hare.Height = kLeap;
  // The position is the spot on the ground plus the height, 3 + 4 = 7. The leaping one is thus
  // still nearer than the prey at 9 and would be chosen if its leap did not rule it out.
  hare.SetPosition({0, 3 + kLeap});
  const Enemy& prey = run.Dummy({0, 9});
  run.Frame();
  // Without a crate among the breakable things, the loop below would prove nothing about chests.
  ASSERT_FALSE(InBattle<Targets>().breakableList.empty());
  // Asked many times, so that a choice that varies from call to call would show.
  for (int shot = 0; shot < 50; ++shot)
    EXPECT_EQ(InBattle<Targets>().GetNearestEnemyIgnoreState(MoveLayer::FloorAndInAir, 0), &prey);
}

// A machine as a player may own it. Skill 0 stands for no skill entry at all.
struct Build {
  int32_t machine, star, skill = 0, level = 0;
};

// What it does to a crowd that cannot be pushed away, always with the same attack.
int64_t HarmOf(const Build& build) {
  AllyRun run;
  Field(build.machine, build.star);
  Global<WarMachines>().PetData.Change([&](proto::inventory::MechaList& owned) {
    if (build.skill > 0) (*owned.mutable_list(0)->mutable_skillinfo())[build.skill] = build.level;
  });
  run.Begin();
  run.Crowd();
  for (const LifeRef<Enemy>& enemy : run.crowd) enemy->Weight = 1;
  // Set after the fight has begun, so that a higher star gains nothing from a higher attack and
  // only its time and skills count.
  Machine()._atk = 100;
  Machine().BattleIn(true);
  // Its full stay and two seconds more, in which what it left behind can still hurt.
  run.Play(Machine().MaxCoolDown + 2);
  return run.Harm();
}

TEST(WarMachine, LongerStaysAndHigherSkillsHurtMore) {
  // Pairs of a build and the next better one, gathered first because the run that reads the tables
  // must end before HarmOf starts its own.
  std::vector<std::pair<Build, Build>> steps;
  {
    const PlayerRun tables;
    LoadContent();
    for (const DRWarMachine& star : Utils::Table::LoadAll<DRWarMachine>()) {
      const auto before = GetPetRow(star.Group, star.Star - 1);
      // Two stars are compared only if the higher one stays longer.
      if (before && before->Time < star.Time)
        steps.push_back({{star.Group, star.Star - 1}, {star.Group, star.Star}});
      // A star that names the same skill as the one below it would only repeat its steps. For a
      // new skill with three levels the loop adds 1 to 2 and 2 to 3.
      if (before && before->SkillGroup == star.SkillGroup) continue;
      for (int32_t level = 2; level <= int32_t(GetPetSkillList(star.SkillGroup).size()); ++level)
        steps.push_back({{star.Group, star.Star, star.SkillGroup, level - 1},
                         {star.Group, star.Star, star.SkillGroup, level}});
    }
  }
  // Keeps the comparison from passing on a nearly empty list.
  EXPECT_GT(steps.size(), 30u);
  for (const auto& [before, after] : steps)
    EXPECT_GT(HarmOf(after), HarmOf(before))
        << after.machine << ", star " << after.star << ", skill " << after.skill << ", level " << after.level;
}

// Its page shows the sum of the levels, in percent of its attack.
TEST(WarMachine, HitsForTheShareThatItsPageNames) {
  constexpr int32_t kAttack = 10'000, kRockets = 80101, kBites = 80201, kBeams = 80301;
  for (const auto& [machine, skill] : {std::pair{kBessie, kRockets}, {kChomper, kBites}, {kBeacon, kBeams}})
    for (const int32_t level : {1, 5}) {
      AllyRun run;
      Field(machine, 1);
      Global<WarMachines>().PetData.Change(
          [&](auto& owned) { (*owned.mutable_list(0)->mutable_skillinfo())[skill] = level; });
      run.Begin();
      run.Crowd();
      Machine()._atk = kAttack;
      Machine().BattleIn(true);
      int64_t hit = 0;  // the smallest of the first ones: two beams may meet
      // Stops at the first frame in which anybody is hurt, so that later hits do not add up.
      ASSERT_TRUE(run.Until(
          [&] {
            for (const LifeRef<Enemy>& enemy : run.crowd)
              if (const int64_t lost = WeaponRun::Lost(*enemy); lost > 0 && (hit == 0 || lost < hit))
                hit = lost;
            return hit > 0;
          },
          5));
      // With an attack of 10000 each 100 points are one percent: a hit of 12000 gives "120.0%",
      // written the way the page writes it.
      const std::string share = std::to_string(100 * hit / kAttack) + ".0%";
      const std::string page = Utils::Game::GetPetSkillDesc(skill, level);
      EXPECT_NE(page.find(share), std::string::npos) << share << ", but: " << page;
    }
}

TEST(WarMachine, ASkillThatTwoStarsNameCountsOnce) {
  AllyRun run;
  proto::inventory::Mecha record;
  record.set_id(kBessie);
  record.set_star(3);
  (*record.mutable_skillinfo())[80101] = 2;
  // Skill 80101 at level 2 gives 801011 and 801012, once each. 80102 has no entry in the record
  // and still gives its first level, 801021.
  EXPECT_EQ(WarMachine::GetStarSkillLevelUnlock(record), (IntList{801011, 801012, 801021}));
}

TEST(WarMachine, TheDinosaurReservesNoEnemyAndALeavingMachineRepairsAHalvedWall) {
  AllyRun run;
  Field(kChomper, 1);
  run.Begin();
  Enemy& prey = run.Dummy({0, 6});
  run.Frame();
  Machine().BattleIn(true);
  EXPECT_EQ(Machine().WPosition(), prey.ActorPosCache);
  // Its landing must not book damage on the prey in advance: the expected health stays equal to
  // the real one.
  EXPECT_EQ(prey.ExpectHp, prey.Hp);

  ChooseSkillMgr::Instance().equip_skill_dic.Set(Const::SkillType::PetChipSet_LowHpRecoverHp, 0.2f);
  Wall& wall = *TheBattle().wall;
  wall.SetWallMaxHp(1003);
  // Half of 1003 is 501.5. At 510 the wall is above it and stays as it is. At 500 it gains a fifth
  // of its maximum, 200.6 cut to 200, and ends at 700. The second call needs no new entrance.
  for (const auto& [before, after] : {std::pair{510, 510}, {500, 700}}) {
    wall.Hp = before;
    Machine().BattleIn(false);
    EXPECT_EQ(wall.Hp, after);
  }
}

}  // namespace
