#include "battle/choices/choose_skill_mgr.h"
#include "battle/modes/ruins_run.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/revival.h"
#include "battle/scene/targets.h"
#include "battle/weapons/weapon_run.h"
#include "framework/enumerations/constants.h"
#include "framework/skill_ids.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/skill_tables.h"
#include "ui/screens/battle/result/damage_ranking.h"

namespace {

TEST(BaseWeapon, NumbersCombineLevelCardsAndOwner) {
  WeaponRun run(kFireBird);
  BaseWeapon& weapon = run.weapon();
  weapon.weaponDmgParam = 1.5f;
  weapon.dmgParam = 0.5f;
  run.hero().PassiveLvUp({}, PassiveType::DamageUp, 50);
  EXPECT_EQ(weapon.damage(), 338);
  EXPECT_EQ(weapon.origin_damage(), 150) << "without cards and bonuses";

  weapon._cooldown = 4;
  weapon.cooldownModify = 1;
  weapon.SetCoolDown(-0.25f);
  weapon.tempCooldownRate = 0.25f;
  EXPECT_FLOAT_EQ(weapon.cooldown(), 1.5f);
  weapon.Launch();
  EXPECT_FLOAT_EQ(weapon.TotalCD, 1.5f);
  EXPECT_FLOAT_EQ(weapon.cooldown(), 2.25f) << "the temporary rate ends with the launch";
  weapon.SetCoolDown(-2);
  EXPECT_FLOAT_EQ(weapon.cooldown(), 0.001f);
}

TEST(BaseWeapon, TheRankingNamesTheDamageOfASecondOfCooldown) {
  WeaponRun run(kFireBird);
  run.Dummy({0, 5});
  run.Play(40);
  const HeroDamage his = RankHeroDamage().front();
  EXPECT_GT(his.total, 0u);
  const BaseWeapon& weapon = run.weapon();
  EXPECT_NEAR(his.PerSecond() * double(weapon.cooldown()) * weapon.Launches() / double(his.total), 1, 0.01);
}

TEST(BaseWeapon, ALevelKeepsCardsAndAddsNothingTwice) {
  WeaponRun run(kFireBird);
  ChooseSkillMgr::Instance().AddEquipSkill(Const::SkillType::AllHeroDmgUp, 0.1f);
  ChooseSkillMgr::Instance().AddEquipSkill(Const::SkillType::GemThunderStrikeDmgUp, 0.2f);
  BaseWeapon& weapon = run.Equip(12900);
  run.Take(12901);
  while (weapon.Levelup()) {
  }
  run.Take(12901);
  EXPECT_EQ(weapon.Level(), 4);
  EXPECT_FLOAT_EQ(weapon.dmgParam, 0.1f + 0.2f + 2 * Utils::Table::Load<DRSkillValue>(12901)->Param1);
}

TEST(BaseWeapon, CardsOfAContinuedFightNeitherRaiseALevelNorStopTimeAgain) {
  constexpr int32_t kSlimes = 501014, kGears = 501041, kNextLevel = 13602;
  DataFolder folder;
  {
    BattleRun run(folder.path);
    run.Start({.heroes = {kSlimes, kGears}, .waves = false});
    for (int32_t card : {kNextLevel, Const::SkillType::GearTimeStop}) run.Take(card);
    EXPECT_TRUE(TheBattle().IsBattleTimeStop);
    InBattle<FightSave>().SaveBattle();
  }
  BattleRun run(folder.path);
  run.Continue({.waves = false});
  EXPECT_EQ(TheBattle().controlHero->FirstWeapon()->Level(), 1);
  EXPECT_FALSE(TheBattle().IsBattleTimeStop);
}

TEST(BaseWeapon, WaitsForAnEnemyInRangeAndForTheEndOfATimeStop) {
  WeaponRun run(kIceDragon);
  BaseWeapon& weapon = run.weapon();
  Enemy& dummy = run.Dummy({0, weapon.triggerRange() + 0.5f});
  run.Play(1);
  EXPECT_EQ(weapon.Launches(), 0);

  TheBattle().IsBattleTimeStop = true;
  dummy.SetPosition({0, 5});
  run.Play(1);
  EXPECT_EQ(weapon.Launches(), 0);
  TheBattle().NotTimeStopHeros = {kIceDragon};
  run.Play(0.5);
  EXPECT_EQ(weapon.Launches(), 1);
  TheBattle().NotTimeStopHeros.clear();
  run.Play(5);
  TheBattle().IsBattleTimeStop = false;
  EXPECT_EQ(weapon.Launches(), 1);
  run.Play(0.5);
  EXPECT_EQ(weapon.Launches(), 2) << "his cooldown has run on";
}

// Both kinds of cycle: the plain one and a cast.
TEST(BaseWeapon, ReadyInLetsARunningAttackFinishFirst) {
  for (int32_t role : {kFireBird, kThunderStrike}) {
    SCOPED_TRACE(role);
    WeaponRun run(role);
    BaseWeapon& weapon = run.weapon();
    weapon._cooldown = 100;
    run.Dummy({0, 5});
    ASSERT_TRUE(run.Until([&] { return weapon.IsAttacking(); }, 1));
    weapon.ReadyIn(0);
    run.Play(6);
    EXPECT_EQ(weapon.Launches(), 2);
    weapon.StartCooldown();
    run.Play(0.4);
    EXPECT_FALSE(weapon.IsAttacking());
    run.Play(2);
    EXPECT_EQ(weapon.Launches(), 3);
  }
}

TEST(BaseWeapon, ARevivedHeroDoesNotWaitForABeamThatHasEnded) {
  constexpr float kFirstSteps = 1.5f;  // the animations before the launch and after the beam
  for (const int32_t role : {501010, 501021, 501022, 501023, 501043}) {
    WeaponRun run(role);
    run.Edit<DRConst>(int32_t(Const::TableDefine::ConstType::LockResurrectionTime)).Data = 0;
    run.Dummy({0, 4});
    const BaseWeapon& weapon = run.weapon();
    ASSERT_TRUE(run.Until([&] { return weapon.Launches() == 1; }, 10));
    run.hero().OnDead(KillType::Default, nullptr);
    run.Play(1);
    InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
    EXPECT_TRUE(run.Until([&] { return weapon.Launches() == 2; }, weapon.RealCoolDown() + kFirstSteps))
        << role;
  }
}

TEST(BaseWeapon, AStunHoldsACastUpUntilItEnds) {
  constexpr int32_t kLongStun = 2455;
  WeaponRun run(kThunderStrike);
  run.Dummy({0, 5});
  ASSERT_TRUE(run.Until([&] { return run.weapon().IsAttacking(); }, 1));
  run.hero().AddBuffCustom(&run.hero(), kLongStun);
  run.Play(1.4);
  EXPECT_EQ(run.weapon().Launches(), 0);
  run.Play(1.5);
  EXPECT_EQ(run.weapon().Launches(), 1);
}

TEST(BaseWeapon, TenLightningLaunchesInTheRuinsReadyEveryHero) {
  constexpr int32_t kStackingBuff = 2450;
  WeaponRun run(kThunderStrike);
  run.Edit<DRBuff>(kStackingBuff).OverlayTimes = 20;
  TheBattle().gameMode = GameMode::Ruins;
  InBattle<RuinsRun>().FastLightningBuffId = kStackingBuff;
  for (int32_t key : {Const::SkillType::Ruins_120019, Const::SkillType::Ruins_120020})
    ChooseSkillMgr::Instance().AddEquipSkill(key, 1);
  BaseWeapon& weapon = run.weapon();
  weapon.SetCurCooldown(0);
  for (int i = 0; i < 9; ++i) weapon.Launch();
  EXPECT_EQ(weapon.GetCurCooldown(), 0);
  weapon.Launch();
  EXPECT_EQ(weapon.GetCurCooldown(), weapon.RealCoolDown());
  EXPECT_FALSE(run.hero().buff.GetTargetBuff(kStackingBuff));
}

TEST(BaseWeapon, SearchesTargetsByTheTargetTable) {
  WeaponRun run(kFireBird);
  run.weapon().stopEmitter = true;
  Enemy& near = run.Dummy({0, 3}, 5000);
  Enemy& far = run.Dummy({1, 9}, 4000);
  const std::pair<int32_t, TargetList> cases[] = {{0, {&near}}, {2, {&far}}, {3, {&near}}, {4, {&far}},
                                                  {5, {&near}}, {6, {&far}}, {7, {}}};
  for (const auto& [row, expected] : cases)
    EXPECT_EQ(run.weapon().GetSearchTargetEnemys(row, 10), expected) << row;
  EXPECT_EQ(far.ExpectHp, 4000 - 3 * 10);
}

}  // namespace
