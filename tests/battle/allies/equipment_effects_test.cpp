#include "battle/allies/ally_run.h"
#include "battle/drops/drop_base.h"
#include "battle/drops/drops.h"
#include "battle/drops/pickups.h"
#include "battle/enemy_skills/enemy_ballistic.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/modes/guild_fight.h"
#include "battle/projectiles/fire_cloak.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero_active_skills.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "engine/assets/resources.h"
#include "framework/enumerations/battle.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "ui/widgets/passive_weapon_widgets.h"

namespace {

constexpr int32_t kArcher = 1003, kFireCloak = 8201, kFireStep = 8202, kWhetstone = 8301, kHourglass = 8302;

struct EffectRun : AllyRun {
  explicit EffectRun(const IntList& worn = {}) {
    Global<Heroes>().heroModel->equipmentEffs = worn;
    Begin();
  }
  void Kill(int32_t count, ActorType type = ActorType::EnemyNormal) {
    for (int32_t i = 0; i < count; ++i) hero().OnKillEnemy.Raise({0, 5}, type);
  }
  void HitHero() { hero().TakeDamage(*crowd[0], 100, nullptr, PopTextType::None); }
  void HitEnemy(PopTextType type) { crowd[0]->TakeDamage(hero(), 1000, hero().FirstWeapon(), type); }
};

// Each measure must be higher with the effects than with those of `without` alone.
struct EffectCase {
  const char* name;
  IntList effects;
  std::function<void(EffectRun&)> cause;
  std::function<double(EffectRun&)> measure;
  IntList without = {};
};

void Nothing(EffectRun&) {}
void KillOne(EffectRun& run) { run.Kill(1); }
void PlainHit(EffectRun& run) { run.HitEnemy(PopTextType::None); }
void Wound(EffectRun& run) { run.hero().Hp /= 2; }
double Harm(EffectRun& run) { return double(run.Harm()); }
double Life(EffectRun& run) { return double(run.hero().Hp); }
double Crit(EffectRun& run) { return run.hero().CritProb(); }
double Buffs(EffectRun& run) { return double(run.hero().buff.GetBuffs().size()); }

const EffectCase kEffectCases[] = {
    {"blast", {7501}, KillOne, Harm},
    {"field", {7502}, KillOne, Harm},
    {"aura", {7503}, Nothing, Harm},
    {"stronger_aura", {7503, 7504}, Nothing, Harm, {7503}},
    {"wider_aura", {7503, 7505}, Nothing, Harm, {7503}},
    {"by_life", {7506}, PlainHit, Harm},
    {"twice_by_life", {7506, 7506}, PlainHit, Harm, {7506}},
    {"relic", {7111}, PlainHit, Harm},
    {"unhurt", {7507}, PlainHit, Harm},
    {"crit",
     {7508},
     [](EffectRun& run) { run.HitEnemy(PopTextType::CritDmg); },
     [](EffectRun& run) { return run.crowd[0]->buff.IsBleeding(); }},
    {"crit_chance", {7534}, Nothing, Crit},
    {"kill", {7528}, KillOne, Buffs},
    {"elite_wave", {7531}, [](EffectRun& run) { run.Kill(1, ActorType::EnemyElite); }, Harm},
    {"kill_count", {7509}, [](EffectRun& run) { run.Kill(30); }, Crit},
    {"elite", {7510}, [](EffectRun& run) { run.Kill(1, ActorType::EnemyElite); }, Buffs},
    {"healthy", {7511}, Nothing, Crit},
    {"enemy_near", {7512}, Nothing, Buffs},
    {"shield",
     {7513},
     [](EffectRun& run) {
       run.Kill(50);
       run.HitHero();
     },
     Buffs},
    {"shield_wave",
     {7514},
     [](EffectRun& run) {
       run.Kill(1, ActorType::EnemyBoss);
       run.HitHero();
     },
     Harm},
    {"heal",
     {7515},
     [](EffectRun& run) {
       Wound(run);
       run.Kill(20);
     },
     Life},
    {"invincible",
     {7516},
     [](EffectRun& run) {
       run.HitHero();
       run.HitHero();
     },
     Life},
    {"food", {7517}, [](EffectRun&) { InBattle<Pickups>().PickBottleHp(10); }, Harm},
    {"shots", {7518}, Nothing, [](EffectRun& run) { return -run.hero().BulletDmgRate(); }},
    {"revive", {7520}, [](EffectRun& run) { run.hero().KillSelf(); }, Life},
    {"lightning", {7521}, [](EffectRun& run) { run.hero().SetPosition({2.5f, 0}); }, Harm},
    {"walking",
     {7522},
     [](EffectRun& run) {
       Wound(run);
       if (auto* effect = run.hero().EquEff->GetData(EquipmentEffType::RecoverySec)) effect->UpdateMove(1.1f);
     },
     Life},
    {"loot",
     {7526},
     [](EffectRun& run) { run.Kill(25); },
     [](EffectRun&) {
       return double(App::State<engine::Scene>().All<DropBase>().size()) + InBattle<Pickups>().Gold;
     }},
};

struct EveryEffect : testing::TestWithParam<EffectCase> {};
INSTANTIATE_TEST_SUITE_P(EquipmentEffects, EveryEffect, testing::ValuesIn(kEffectCases),
                         [](const auto& info) { return info.param.name; });

TEST_P(EveryEffect, ActsWhenItIsWorn) {
  const EffectCase& test = GetParam();
  const auto measure = [&](const IntList& worn) {
    EffectRun run(worn);
    run.Crowd();
    run.Frame();
    test.cause(run);
    run.Play(0.2);
    if (worn == test.effects) run.Picture(std::string("effect_") + test.name);
    run.Play(1.1);
    return test.measure(run);
  };
  const double without = measure(test.without);
  EXPECT_GT(measure(test.effects), without);
}

// 7533 has the same wave, but for the kill of an elite.
TEST(EquipmentEffects, TheSuperShockWaveRemovesBulletsAndHurtsNobody) {
  for (const auto& [wave, clears] : {std::pair{7519, true}, {7533, false}}) {
    EffectRun run({7518, wave});
    run.crowd.push_back(run.Dummy({0, 6}, BattleRun::kDummyHp, kArcher));
    const auto shots = [] { return WeaponRun::Out<EnemyBallistic>(); };
    ASSERT_TRUE(run.Until([&] { return !shots().empty(); }, 10));
    const LifeRef<EnemyBallistic> shot = shots()[0];
    run.hero().SetPosition({2, 4});
    run.hero().TakeDamage(*run.crowd[0], 100, shot->parent.Get(), PopTextType::None);
    run.Play(0.25);
    EXPECT_EQ(!shot, clears) << wave;
    EXPECT_EQ(run.Harm(), 0);
    EXPECT_EQ(run.hero().BulletDmgRate_EquipEff, 50);
  }
}

// As the pages of these pieces say.
TEST(EquipmentEffects, ElitesBossesAndTheSummonedDoNotCountAsKills) {
  EffectRun run({7528});
  for (const ActorType type : {ActorType::EnemyElite, ActorType::EnemyBoss, ActorType::EnemySummon})
    run.Kill(1, type);
  EXPECT_EQ(Buffs(run), 0);
  run.Kill(1);
  EXPECT_EQ(Buffs(run), 1);
}

TEST(EquipmentEffects, ACrateBeforeTheWallIsNoEnemyNearby) {
  constexpr int32_t kCrate = 291900;
  EffectRun run({7512});
  InBattle<Drops>().DropItem(kCrate, {0, 2}, BattleDropType::AutoSpawn);
  run.Play(2);
  EXPECT_FALSE(InBattle<Drops>().brokenItems.empty());
  EXPECT_EQ(Buffs(run), 0);
}

TEST(EquipmentEffects, SpareTheInvincibleAndCountAgainstAGuildsBoss) {
  constexpr int32_t kUntouchable = 2704;
  EffectRun run({7503, 7508});
  TheBattle().gameMode = GameMode::Guild;
  Enemy& boss = run.Dummy({0, 2.2f});
  boss.actorType = ActorType::EnemyBoss;
  const int64_t before = WeaponRun::Lost(boss);
  boss.buff.AddBuff(kUntouchable, nullptr);
  run.Play(1);
  EXPECT_EQ(WeaponRun::Lost(boss), before);
  boss.buff.ClearAllBuff();
  run.hero().EquEff->HappenCrit(boss);
  run.Play(3);
  EXPECT_GT(WeaponRun::Lost(boss), before);
  EXPECT_EQ(InBattle<GuildFight>().TotalGuildBossDmg, WeaponRun::Lost(boss));
}

TEST(EquipmentEffects, CountersStopShortOfTheirCapAndABetterRowReplacesItsGroup) {
  EffectRun run({7509, 7511});
  const int64_t life = run.hero().MaxHp();
  const int32_t attack = run.hero().Atk();
  run.Kill(30 * 20);
  EXPECT_NEAR(run.hero().GetData(ActorAttribute::CritProb), 0.1f, 1e-4);
  EXPECT_EQ(run.hero().MaxHp(), life);
  EXPECT_EQ(run.hero().Atk(), attack);

  for (const auto& [percent, held] : {std::pair{100, true}, {79, false}, {81, true}}) {
    run.hero().Hp = life * percent / 100;
    run.Play(1.1);
    EXPECT_EQ(Buffs(run) > 0, held) << percent;
  }

  for (const int32_t id : {7506, 7507}) BattleRun::Edit<DREquipmentEff>(id).Group = 1;
  for (const int32_t id : {7506, 7507}) run.hero().UnLockEquipEff(id);
  EXPECT_FALSE(run.hero().EquEff->GetData(EquipmentEffType::HitDmgUp));
  run.hero().UnLockEquipEff(7506);
  EXPECT_EQ(run.hero().EquEff->Listed().size(), 4u);
}

TEST(PassiveWeapon, AddsEveryLevelAndUnlocksItsEffectsOnTheWay) {
  EffectRun run;
  Hero& hero = run.hero();
  BattleRun::Edit<DREquipmentEff>(7525).Type = int32_t(EquipmentEffType::WeaponAddPool);
  BattleRun::Edit<DREquipmentEff>(7523).Type = int32_t(EquipmentEffType::UnlockWeaponEffect);
  for (const int32_t effect : {7523, 7525}) BattleRun::Edit<DREquipmentEff>(effect).WeaponList = {kFireCloak};
  BattleRun::Edit<DREquipmentEff>(7523).Param1 = 1;
  for (const int32_t id : {kFireCloak, kHourglass, kWhetstone}) {
    hero.weaponControl->SetEquipWeapon(id, 4);
    run.Play(0.2);
  }
  EXPECT_EQ(hero.GetAddtionData(PassiveType::DamageUp), 30);
  EXPECT_TRUE(hero.EquEff->GetData(EquipmentEffType::HitDmgUp));
  EXPECT_EQ(hero.GetWeapon(kHourglass)->MaxLevel(), 10);
  EXPECT_EQ(hero.UnLockWeaponInPoolDatas, IntList{kFireCloak});
  EXPECT_FLOAT_EQ(hero.ModifySpeed, 1.1f);

  BattleRun::Edit<DRWeapon>(kHourglass).AppearConditions = 3;  // it belongs to a pair
  BattleRun::Edit<DRWeapon>(kHourglass).Compose = {kFireCloak};
  BattleRun::Edit<DRWeapon>(kHourglass).CompositeResults = {kFireStep};
  hero.GetWeapon(kHourglass)->Levelup();
  EXPECT_EQ(hero.GetAddtionData(PassiveType::Cooldown), 20);
  EXPECT_EQ(hero.GetAddtionData(PassiveType::Cooldown, kFireCloak), 24);
}

TEST(PassiveWeapon, TheHourglassHastensItsHeroAndHurtsBosses) {
  EffectRun run;
  Hero& hero = run.hero();
  const float before = hero.GetData(ActorAttribute::CdTimeRate);
  hero.weaponControl->SetEquipWeapon(kHourglass, 4);
  run.Play(0.2);
  EXPECT_FLOAT_EQ(hero.GetData(ActorAttribute::CdTimeRate) - before, 0.06f);
  EXPECT_FLOAT_EQ(hero.GetData(ActorAttribute::ApFinalAdditionPercent_BossElite), 0.1f);
}

TEST(PassiveWeapon, ItsEffectListShowsWhatIsUnlockedAndWhatALevelUnlocks) {
  EffectRun run;
  auto& list =
      App::State<engine::Resources>().Get("PassvieEquipEffPrefab").New().Get<PassvieEquipEffPrefab>();
  const auto whetstone = Utils::Table::Load<DRWeapon>(kWhetstone);  // unlocks at levels 2 and 4
  const auto shown = [&] {
    return std::ranges::count_if(list.EffItems, [](auto& item) { return item->object().ActiveInTree(); });
  };
  list.SetData(whetstone);
  EXPECT_FALSE(list.object().Active());

  run.hero().weaponControl->SetEquipWeapon(kWhetstone, 3);
  run.Play(0.2);
  list.SetData(whetstone);
  EXPECT_EQ(shown(), 1);
  list.SetNextData(whetstone, 4);
  EXPECT_EQ(shown(), 2);
}

TEST(EquipmentEffects, AProtectionThatBringsItselfBeginsOnce) {
  constexpr int32_t kUntouchable = 2704;
  EffectRun run({7512});
  DREquipmentEff& effect = run.Edit<DREquipmentEff>(7512);
  effect.Condition = int32_t(EquipmentEffCondition::Invincible);
  effect.BuffList = {kUntouchable};
  run.hero().buff.AddBuff(kUntouchable, nullptr);
  EXPECT_TRUE(run.hero().buff.IsInvincible());
}

TEST(ActiveSkills, ADashMovesAndProtectsTheHeroAndFiresItsWeaponAtEveryUse) {
  EffectRun run;
  const ChipData dash(600000);
  const Vec2 start = run.hero().WPosition();
  for (int use = 1; use <= 2; ++use) {
    run.hero().activeSkills->UseChip(dash);
    run.Play(0.3);
    EXPECT_TRUE(run.hero().God());
    run.Play(0.5);
    EXPECT_NEAR((run.hero().WPosition() - start).Length(), dash.ShiftDis() * float(use), 0.01);
    EXPECT_FALSE(run.hero().Hold);
    EXPECT_EQ(WeaponRun::Out().size(), size_t(use));
  }
}

TEST(ActiveSkills, ASpeedUpAndAnEquipmentSkillLeaveTheHerosOwnWeaponAlone) {
  EffectRun run;
  run.Crowd();
  Hero& hero = run.hero();
  BaseWeapon& own = *hero.FirstWeapon();
  DRChip& chip = BattleRun::Edit<DRChip>(600000);
  chip.Type = int32_t(ChipShiftType::Accelerate);
  chip.SpeedEffect = {2, 0.5f};
  chip.SpeedLife = {own.ID()};
  chip.SpeedInterval = {kFireStep, 0.6f};
  const float speed = hero.Speed();
  hero.activeSkills->UseChip(ChipData(600000));
  run.Play(1.9);
  EXPECT_FLOAT_EQ(hero.Speed(), speed * 1.5f);
  EXPECT_EQ(WeaponRun::Out<FireCloak>().size(), 3u);
  run.Play(4);
  EXPECT_FLOAT_EQ(hero.Speed(), speed);
  EXPECT_TRUE(own.object().Active());
  EXPECT_TRUE(WeaponRun::Out().empty());

  DREquipment piece;
  piece.WeaponID = own.ID();
  piece.LastTime = 2;
  EXPECT_FALSE(hero.activeSkills->UseEquipSkill());
  hero.activeSkills->InitEquSkill(piece);
  const auto harm_within = [&](double seconds) {
    const int64_t before = run.Harm();
    run.Play(seconds);
    return run.Harm() - before;
  };
  EXPECT_EQ(harm_within(1), 0);
  EXPECT_TRUE(hero.activeSkills->UseEquipSkill());
  EXPECT_GT(harm_within(5), 0);
  EXPECT_EQ(harm_within(3), 0);
  EXPECT_EQ(own.TotalDamage, 0u);
}

}  // namespace
