#include "battle/allies/pet.h"

#include "battle/allies/ally_run.h"
#include "battle/allies/ally_weapon_controler.h"
#include "battle/drops/drops.h"
#include "battle/drops/pickups.h"
#include "data/idle/patrol_income.h"
#include "data/levels/levels.h"
#include "data/machines/pet_model.h"
#include "tables/pet_tables.h"

namespace {

constexpr int32_t kTruffle = 930001, kClover = 930002, kRummage = 930003;
constexpr int32_t kGoldDrop = 204002;

struct PetInBattle : testing::Test {
  AllyRun run;

  Pet& Bring(int32_t id) {
    run.Begin();
    PetModel model;
    model.UpdateData(id, 1);
    engine::Spawn(Pet::Create(model));
    run.Play(0.2);
    return dynamic_cast<Pet&>(*TheBattle().pet);
  }
  static void Fire(Pet& pet) { pet.weaponControl->ManualEmitter(*pet.weaponControl->FirstWeapon()); }
};

TEST_F(PetInBattle, WandersNearTheHeroAndDigsUpGoldWithItsBonus) {
  Global<Levels>().LevelInfo.Change([](auto& levels) { levels.set_level_now(3); });
  Pet& pet = Bring(kTruffle);
  const Vec2 start = pet.WPosition();
  run.Play(5);
  run.Picture("pet");
  EXPECT_NE(pet.WPosition(), start);
  EXPECT_LT((pet.WPosition() - run.hero().WPosition()).Length(), 2);
  ASSERT_GT(InBattle<Pickups>().Gold, 0);
  EXPECT_NEAR(InBattle<Pickups>().Gold, std::floor(0.02 * PatrolIncome()) * 1.1, 1);
}

TEST_F(PetInBattle, ItsProtectionEndsOnTimeThoughItDiesAndItsDeathHurts) {
  Pet& pet = Bring(kClover);
  Enemy& bystander = run.Dummy({1.5f, 5});
  run.Play(0.5);
  ASSERT_TRUE(run.hero().God());
  pet.SetPosition({0, 5});
  pet.KillSelf();
  EXPECT_EQ(WeaponRun::Lost(bystander), 3 * pet.Atk());
  run.Play(2.7);
  EXPECT_TRUE(pet.IsDead);
  EXPECT_FALSE(run.hero().God());
}

TEST_F(PetInBattle, GetsUpSoonerWhileTheHeroIsNear) {
  Pet& pet = Bring(kTruffle);
  for (const auto& [distance, seconds] : {std::pair{1.0f, 2.5}, {9.0f, 5.0}}) {
    pet.SetPosition(run.hero().WPosition() + Vec2{0, distance});
    pet.KillSelf();
    run.Play(seconds - 0.1);
    run.Picture("pet_down");
    EXPECT_TRUE(pet.IsDead);
    run.Play(0.15);
    EXPECT_EQ(pet.Hp, pet.MaxHp());
    EXPECT_LT((pet.WPosition() - run.hero().WPosition()).Length(), 1.5f);
  }
}

TEST_F(PetInBattle, FollowsFetchesAndFliesToItsTarget) {
  Pet& pet = Bring(kRummage);
  EXPECT_NEAR((pet.WPosition() - run.hero().WPosition() - Vec2{-0.6f, 0.3f}).Length(), 0, 1e-4);
  InBattle<Drops>().DropItem(kGoldDrop, {-2, 1}, BattleDropType::AutoSpawn);
  run.Play(0.2);
  Fire(pet);
  run.Play(2);
  EXPECT_GT(InBattle<Pickups>().Gold, 0);

  Enemy& target = run.Dummy({2, 7});
  run.Frame();
  Object* reached = nullptr;
  pet.SetAttackTarget([&](Object* found) { reached = found; });
  run.Play(1.5);
  EXPECT_EQ(reached, &target.object());
}

TEST_F(PetInBattle, TrailsTheHerosPathAndItsWeaponEvolves) {
  BattleRun::Edit<DRWeapon>(8102).CompositeResults = {8103};
  Pet& pet = Bring(kClover);
  for (float x = 0; x < 3.5f; x += 0.25f) {
    run.hero().SetPosition({x, -0.3f});
    run.Play(0.1);
  }
  run.Play(3);
  EXPECT_LT((pet.WPosition() - run.hero().WPosition()).Length(), 2);

  for (int step = 0; step < 5; ++step) EXPECT_TRUE(pet.weaponControl->LevUp());
  run.Play(0.2);
  ASSERT_EQ(pet.weaponControl->GetVaildNormalWeapons().size(), 1u);
  EXPECT_EQ(pet.weaponControl->GetVaildNormalWeapons()[0]->ID(), 8103);
}

TEST_F(PetInBattle, EffectsStackWithTheHerosLevels) {
  DRPetEffect& effect = BattleRun::Edit<DRPetEffect>(9301);
  effect.ConditionType = int32_t(PetEffectConfition::HeroLevUp);
  effect.ConditionVal = 3;
  effect.Type = int32_t(PetEffectType::Passive);
  effect.Param1 = float(PassiveType::ReduceUp);
  effect.Param2 = 10;
  Pet& pet = Bring(kTruffle);
  for (int level = 0; level < 7; ++level) TheBattle().OnHeroLvUpEvent.Raise();
  EXPECT_FLOAT_EQ(pet.ApReducePercent(), 0.2f);
}

}  // namespace
