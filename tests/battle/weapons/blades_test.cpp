// The numbers of the flying blades, the energy spear, the flying sword and the katana.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/revival.h"
#include "battle/weapons/blade/energy_spear_weapon.h"
#include "battle/weapons/blade/energy_spears.h"
#include "battle/weapons/blade/flying_blade_weapons.h"
#include "battle/weapons/blade/flying_sword_weapon.h"
#include "battle/weapons/blade/katana.h"
#include "battle/weapons/blade/katana_weapon.h"
#include "battle/weapons/range.h"
#include "framework/art/spine_animation.h"
#include "framework/enumerations/constants.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/skill_tables.h"

using testing::ElementsAre;

namespace {

namespace Skill = Const::SkillType;

constexpr int32_t kArcaneBlades = 501024, kKnives = 501025, kSpear = 501026, kFlyingSword = 501027,
                  kKatana = 501028;

TEST(ArcaneBlades, SplitAtTheFirstHitIntoSplintersThatSpareThatEnemy) {
  Range run(kArcaneBlades, {{0, 6}});
  auto& weapon = run.weapon<AoShuFeiJianWeapon>();
  weapon._amount = 1;
  weapon.divisionAmount = 3;
  weapon.division_dmg_rate = 0.5f;
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return run.Out<Dart>().size() == 3; }, 1));
  EXPECT_EQ(std::ranges::count_if(run.Out<Dart>(), [](const Dart* blade) { return blade->Dir.y > 0; }), 2);
  EXPECT_THAT(run.LossesAfter(2), ElementsAre(100));
}

TEST(ArcaneBlades, ACardForTheirExplosionsLeavesThoseOfSplintersAlone) {
  Range run(kArcaneBlades, {{0, 3}, {0, 6}});
  auto& weapon = run.weapon<AoShuFeiJianWeapon>();
  for (const int32_t card : {Skill::CiJiBaoPo, Skill::BaoPoZengFu}) run.Take(card);
  weapon.division_dmg_rate = 0.5f;
  weapon.SecondaryShoot({0, 1}, {0, 4.5f}, *run.dummies[0]);
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(0, 50 + 10));
}

TEST(ArcaneBlades, FlyFromTheFallenToTheNextEnemy) {
  Range run(kArcaneBlades, {{3, 7}});
  run.weapon().stopEmitter = true;
  run.Take(Skill::ShaSiShengChengAoShuJianShi);
  run.Dummy({-3, 3}, 1).TakeDamage(run.hero(), 1, &run.weapon(), PopTextType::None);
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(100));
}

TEST(Knives, HitAsManyAsTheirPassThroughAndBleedLongerInAnyOrderOfCards) {
  Range run(kKnives, {{0, 3}, {0, 4.5f}, {0, 6}});
  auto& weapon = run.weapon<AoShuFeiJianWeapon2>();
  weapon._amount = 1;
  weapon._passthrough = 2;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(100, 100, 0));

  const std::pair<int32_t, int32_t> picks[] = {{Skill::LiuXue, weapon.blood_buff_id},
                                               {Skill::LiuXueShiJian, weapon.blood_timeup_buff_id},
                                               {Skill::LiuXueShangHai, weapon.blood_timeup_dmgup_buff_id}};
  for (const auto& [card, buff] : picks) {
    run.Take(card);
    EXPECT_EQ(weapon._buffID, buff);
  }
}

TEST(EnergySpear, ACopyStrikesThreeEnemiesWhileTheHeroIsAwayAndSavesDamageForTheRank) {
  Range run(kSpear, {{-3, 3}, {-3, 6}, {-1, 7}, {3, 9}});
  auto& weapon = run.weapon<EnergySpearWeapon>();
  weapon.EnergySpearDmgSaveFactor = 0.5f;
  weapon.EnergySpearDmgSaveLimitCount = 1;
  weapon.dmgParam = 1;  // does not raise the limit
  run.FireOnce();
  EXPECT_FALSE(weapon.Figure()->object().Active());
  EXPECT_THAT(run.LossesAfter(3), ElementsAre(200, 200, 200, 0));
  EXPECT_TRUE(weapon.Figure()->object().Active());

  run.Edit<DRSkillValue>(Skill::EnergySpearMultipleBullet).Param5 = 0.5f;
  ChooseSkillMgr::Instance().HandChooseSkill(Skill::EnergySpearMultipleBullet);
  run.Play(0.1);
  const auto rank = run.Out<EnergySpearMultipleBullet>();
  ASSERT_EQ(rank.size(), 5u);
  EXPECT_EQ(rank[0]->damage, 50 + 100 / 5);
  EXPECT_EQ(weapon.EnergySpearDmgSaveNum, 0);
}

TEST(EnergySpear, ACopyDoesNotFollowAHareIntoTheSky) {
  Range run(kSpear, {{0, 8}});
  Enemy& hare = *run.dummies[0];
  run.FireOnce();
  hare.Height = 10;
  hare.SetPosition({0, 8 + hare.Height});
  float highest = 0;
  EXPECT_FALSE(run.Until(
      [&] {
        for (const auto* copy : run.Out<EnergySpearCopy>()) highest = std::max(highest, copy->Position().y);
        return run.Lost(hare) > 0;
      },
      2));
  EXPECT_NEAR(highest, 8, 0.5f);
}

TEST(EnergySpear, TheRankAndItsSavedDamageWaitForHerWhenSheHasFallen) {
  Range run(kSpear, {});
  run.Edit<DRConst>(int32_t(Const::TableDefine::ConstType::LockResurrectionTime)).Data = 0;
  auto& weapon = run.weapon<EnergySpearWeapon>();
  run.Take(Skill::EnergySpearMultipleBullet);
  weapon.EnergySpearDmgSaveNum = 100;
  run.Play(weapon.MultipleBulletTime - 1);
  run.hero().OnDead(KillType::Default, nullptr);
  run.Play(2);
  EXPECT_EQ(weapon.EnergySpearDmgSaveNum, 100);
  InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
  EXPECT_TRUE(run.Until([&] { return run.Out<EnergySpearMultipleBullet>().size() == 5; }, 2));
}

TEST(FlyingSword, KillsLengthenTheNextStreamAndTheStreamMovesOn) {
  Range run(kFlyingSword, {{3, 7}});
  run.Dummy({-1, 2.2f}, 100);
  auto& weapon = run.weapon<FlyingSwordWeapon>();
  weapon.sword_spawn_count = 5;
  weapon.GemFlyingSwordKillEnemyAddSwordNum = 2;
  weapon.MainDmgUpFactor = 0.5f;
  run.FireOnce();
  const int64_t first_stream = run.LossesAfter(2)[0];
  EXPECT_GT(first_stream, 0);
  run.FireOnce();
  EXPECT_EQ(run.LossesAfter(2)[0] - first_stream, 7 * 150);
}

TEST(FlyingSword, TheStreamTurnsFromWhoLeapsToAnother) {
  Range run(kFlyingSword, {{-2, 3}, {2, 6}});
  run.FireOnce();
  ASSERT_TRUE(run.Until([&] { return run.LossesAfter(0)[0] > 0; }, 5));
  run.dummies[0]->Height = 10;
  EXPECT_GT(run.LossesAfter(2)[1], 0);
}

TEST(FlyingSword, TheFormationWaitsWhileHeHasFallenAndItsKillsDoNotCount) {
  Range run(kFlyingSword, {});
  run.Edit<DRConst>(int32_t(Const::TableDefine::ConstType::LockResurrectionTime)).Data = 0;
  const LifeRef<Enemy> enemy = run.Dummy({0, 4}, 10);
  ChooseSkillMgr::Instance().HandChooseSkill(Skill::FlyingSwordFormation);
  run.hero().OnDead(KillType::Default, nullptr);
  run.Play(6);
  EXPECT_TRUE(enemy && enemy->Alive());
  InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
  EXPECT_TRUE(run.Until([&] { return !enemy || !enemy->Alive(); }, 6));
  EXPECT_EQ(run.weapon<FlyingSwordWeapon>().CurrAddSwordNum, 0);
}

TEST(FlyingSword, AFullRingFliesAndTurnsBackOnce) {
  Range run(kFlyingSword, {{0, 7}});
  auto& weapon = run.weapon<FlyingSwordWeapon>();
  weapon.sword_spawn_count = 6;
  weapon.FlyingSwordGetSpecialChance = 1;
  weapon.FlyingSwordGetSpecialDmgFactor = 10;
  weapon.FlyingSwordSpecialAttackAgain = true;
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(5), ElementsAre(6 * 100 + 2 * 5 * 1000));
}

TEST(FlyingSword, GemsAddToWhatItsCardsSet) {
  WeaponRun run(kFlyingSword);
  run.TakeAllCards();
  const auto& weapon = run.weapon<FlyingSwordWeapon>();
  EXPECT_GT(weapon.FlyingSwordExplodeChance, run.Edit<DRSkillValue>(Skill::FlyingSwordExplode).Param1);
  EXPECT_GT(weapon.FlyingSwordFormationDmgFactor, run.Edit<DRSkillValue>(Skill::FlyingSwordFormation).Param5);
}

TEST(Katana, BreaksShields) {
  struct Case {
    int32_t layers;
    float chance;  // of breaking up to three at once
    int32_t layers_left;
    int64_t loss;
    size_t lights;
  };
  for (const Case& c : {Case{0, 1, 0, 100, 0}, Case{1, 0, 0, 150, 0}, Case{2, 0, 1, 0, 0},
                        Case{3, 1, 0, 338, 2}, Case{5, 1, 1, 0, 2}}) {
    SCOPED_TRACE(c.layers);
    Range run(kKatana, {{0, 4}});
    auto& weapon = run.weapon<KatanaWeapon>();
    weapon.KatanaShieldBrokenDmgUpFactor = 0.5f;
    weapon.KatanaShieldBrokenRangeDmg = true;
    weapon.KatanaShieldBrokenRangeDmgChance = c.chance;
    weapon.KatanaShieldBrokenMaxCount = 3;
    weapon.KatanaShieldBrokenRangeDmgFactor = 0.25f;
    weapon.KatanaShieldBrokenDmgUpByAmountFactor = 0.5f;
    weapon.KatanaShieldBrokenSpawnBulletDmgFactor = 1;
    weapon.KatanaShieldBrokenSpawnBulletNeedCount = 3;
    Enemy& dummy = *run.dummies[0];
    dummy.SetShildValue(c.layers);
    run.FireOnce();
    ASSERT_TRUE(run.Until([&] { return dummy.ShieldAmount != c.layers || run.Lost(dummy) > 0; }, 1));
    EXPECT_EQ(dummy.ShieldAmount, c.layers_left);
    EXPECT_EQ(run.Lost(dummy), c.loss);
    run.Frame();
    EXPECT_EQ(run.Out<Dart>().size(), c.lights);
  }
}

TEST(Katana, CutsNoDeeperWithAPassiveBonus) {
  Range run(kKatana, {{0, 4}});
  run.hero().PassiveLvUp({run.weapon<KatanaWeapon>().ID()}, PassiveType::DamageUp, 50);
  run.FireOnce();
  EXPECT_THAT(run.LossesAfter(1), ElementsAre(100));
}

TEST(Katana, TheSoulCutsItsSpikesHitOnceARoundAndAShieldStrengthensTheHero) {
  Range run(kKatana, {{0, 5}, {2, 5}, {0.8f, 5.5f}});
  auto& weapon = run.weapon<KatanaWeapon>();
  weapon.KatanaSwordLightAmount = 1;  // the card adds the second round
  weapon.KatanaSwordLightRangeFactor = 1;
  weapon.KatanaShieldDefenseDmgUpBuff = true;
  weapon.KatanaShieldDefenseDmgUpBuffDmgUp = true;
  run.dummies[2]->SetShildValue(10);
  run.Edit<DRBuff>(weapon.KatanaShieldDefenseDmgUpBuffDmgUpBuffId).FixedPowerChange = "";
  run.Edit<DRSkillValue>(Skill::KatanaSwordLight).Param5 = 3;
  ChooseSkillMgr::Instance().HandChooseSkill(Skill::KatanaSwordLight);
  EXPECT_THAT(run.LossesAfter(10), ElementsAre(300 + 2 * 100, 2 * 100, 0));
  EXPECT_TRUE(HasBuff(run.hero(), weapon.KatanaShieldDefenseDmgUpBuffDmgUpBuffId));
  EXPECT_TRUE(run.Out().empty());
}

}  // namespace
