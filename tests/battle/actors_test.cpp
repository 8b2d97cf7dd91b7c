// The damage pipeline, buffs and forced movement of actors.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/core/chance.h"
#include "battle/effects/damage_text.h"
#include "battle/effects/effect.h"
#include "battle/modes/ruins_run.h"
#include "battle/modes/tower_run.h"
#include "battle/quiet_field.h"
#include "battle/units/wall.h"
#include "framework/enumerations/battle.h"
#include "framework/skill_ids.h"
#include "tables/enemy_tables.h"
#include "tables/tower_tables.h"

namespace {

using Attribute = ActorAttribute;
constexpr auto kBase = AttriOriginType::Type::Base;
constexpr int32_t kStun = 4, kBleeding = 2450, kFrozen = 2452, kBurning = 2453, kSlowed = 2454;
constexpr int32_t kQuickHands = 3, kStrength = 2484;

TEST(ActorDamage, TheFormula) {
  // The defaults are a plain hit of 100 on an unhurt, unarmoured, ordinary enemy, so a case names
  // only what differs.
  struct Case {
    const char* what;
    std::vector<std::pair<Attribute, float>> atker;
    int32_t expected;
    PopTextType type = PopTextType::None;
    int64_t hp = 1'000'000;  // of a million
    int32_t damage = 100;
    float armour = 0;
    ActorType target = ActorType::EnemyNormal;
  };
  // Armour is taken off first: (100 - 30) * 2 = 140. A critical hit has a factor of 1.5, to which
  // the attribute adds 0.5, and a super critical one has 10. The limits are strict: exactly
  // 750,000 of a million no longer counts as high, while 349,999 already counts as low. The last
  // case would give 20 billion and stops at the largest int32_t.
  const Case cases[] = {
      {"plain", {}, 100},
      {"critical", {{Attribute::CritProb, 1000}, {Attribute::CritValuePlus, 0.5f}}, 200},
      {"super critical", {{Attribute::SuperCritProb, 1000}}, 1000},
      {"forced critical", {}, 150, PopTextType::CritDmg},
      {.what = "armour before factors",
       .atker = {{Attribute::ApFinalPercent, 1}},
       .expected = 140,
       .armour = 30},
      {.what = "at least 1", .atker = {}, .expected = 1, .type = PopTextType::CritDmg, .armour = 500},
      {"early waves", {{Attribute::Wave5DmgUp, 0.5f}}, 150},
      {"unhurt target", {{Attribute::HpHighDmgUp75, 0.5f}}, 150},
      {"exactly three quarters", {{Attribute::HpHighDmgUp75, 0.5f}}, 100, PopTextType::None, 750'000},
      {"weak target", {{Attribute::HpLowDmgUp, 0.5f}}, 150, PopTextType::None, 349'999},
      {"no elite", {{Attribute::ApFinalAdditionPercent_BossElite, 1}}, 100},
      {.what = "elite",
       .atker = {{Attribute::ApFinalAdditionPercent_BossElite, 1}},
       .expected = 200,
       .target = ActorType::EnemyElite},
      {"saturates", {}, INT32_MAX, PopTextType::SuperCirtDmg, 1'000'000, 2'000'000'000},
  };
  QuietField field;
  Enemy& atker = field.Dummy({-2, 8});
  Enemy& target = field.Dummy({2, 8});
  for (const Case& c : cases) {
    // Both dummies serve all cases, so what the last case left behind must go first, or its
    // factors would carry over.
    atker.AttributeData.Clear();
    for (auto [attribute, value] : c.atker) atker.ActorBase::SetData(attribute, kBase, value);
    target.ActorBase::SetData(Attribute::ApReduce, kBase, c.armour);
    target.actorType = c.target;
    target.Hp = c.hp;
    EXPECT_EQ(field.Hit(target, atker, c.damage, c.type), c.expected) << c.what;
    // The loss is taken in full. In the last case the hit points fall far below zero and are not
    // held at 0.
    EXPECT_EQ(target.Hp, c.hp - c.expected) << c.what;
  }
}

TEST(ActorDamage, AnExposedEnemyTakesMoreAndHitsNoHarder) {
  constexpr int32_t kExposed = 2501;
  QuietField field;
  Enemy& exposed = field.Dummy({-2, 8});
  Enemy& other = field.Dummy({2, 8});
  other._atk = 100;
  exposed.buff.AddBuff(kExposed, &field.hero());
  EXPECT_EQ(field.Hit(exposed, other, 100), 110);
  // The buff raises only what its owner takes. Hitting from the exposed side must give the plain
  // 100.
  EXPECT_EQ(field.Hit(other, exposed, 100), 100);
}

TEST(ActorDamage, AWeaponBringsItsElementBuffAndPushAndRecordsWhatItTook) {
  QuietField field;
  Enemy& atker = field.Dummy({-2, 8});
  Enemy& target = field.Dummy({0, 6}, 200);
  BaseWeapon& fire = field.weapon();
  fire._buffID = kSlowed;
  // Only the weapon's own element counts: (100 + 10) * 1.5 = 165. The large bonus for ice is there
  // to show if it slips in.
  atker.ActorBase::SetData(Attribute::FireDmgAdd, kBase, 10);
  atker.ActorBase::SetData(Attribute::FireDmgUp, kBase, 0.5f);
  atker.ActorBase::SetData(Attribute::IceDmgUp, kBase, 9);
  const HurtAttriData push{.NotUseWeaponHitback = true, .BeatBackPower = 1, .KnockBack = 5};
  EXPECT_EQ(target.TakeDamage(atker, 100, push, &fire), 165);
  EXPECT_TRUE(target.buff.Has(BuffType::SpeedSlow));
  field.Play(0.5);
  EXPECT_NEAR(target.WPosition().y, 7, 0.15);  // 5 units a second for a fifth of one
  target.TakeDamage(atker, 100, push, &fire);
  // The second hit finds only 200 - 165 = 35 hit points. The weapon records what was really lost,
  // 165 + 35, and not the nominal 330.
  EXPECT_EQ(fire.TotalDamage, 200u);
}

TEST(ActorDamage, AShieldAbsorbsWholeHitsAndShowsUntilItsLastCharge) {
  QuietField field;
  Enemy& target = field.Dummy({0, 8});
  // A charge takes a whole hit, however large, so two charges stand for two hits and not for two
  // points of damage.
  target.SetShildValue(2);
  // The effect of the shield arrives a frame later, so it could not be counted before this.
  field.Frame();
  EXPECT_EQ(field.Hit(target, target, 100), 0);
  EXPECT_EQ(field.Shown<Effect>(target.object()).size(), 1u);
  EXPECT_EQ(field.Hit(target, target, 100), 0);
  EXPECT_THAT(field.Shown<Effect>(target.object()), testing::IsEmpty());
  EXPECT_EQ(field.Hit(target, target, 100), 100);

  target.SetShildValue(1);  // used up before its effect has arrived
  field.Hit(target, target, 100);
  field.Frame();
  EXPECT_THAT(field.Shown<Effect>(target.object()), testing::IsEmpty());
}

TEST(ActorDamage, HealingIsRaisedAndStopsAtTheMaximum) {
  QuietField field;
  Enemy& target = field.Dummy({0, 8}, 100);
  target.Hp = 80;
  target.ActorBase::SetData(Attribute::AllRecoverUp, kBase, 0.5f);
  target.RecoveryHp(10);
  // 10 is raised by half to 15, so 80 becomes 95. The next healing would reach 110 and stops at
  // 100.
  EXPECT_EQ(target.Hp, 95);
  EXPECT_EQ(target.ExpectHp, 95);
  target.RecoveryHp(10);
  EXPECT_EQ(target.Hp, 100);
  target.RecoveryHp(10);
  // The third healing restores nothing, but its number is shown all the same.
  EXPECT_EQ(TheBattle().damageTextGenerate->UseCount, 3) << "each shows its number";

  field.Edit<DRBuff>(kStrength).FixedPowerChange = "2_50";
  target.AddBuff(kStrength, nullptr, nullptr);
  target.RecoveryHp(100);
  EXPECT_EQ(target.Hp, 100) << "what a buff adds to the maximum cannot be healed";
}

TEST(ActorDamage, InTheRuinsTheTenthDisabilityStunsOnce) {
  QuietField field;
  Enemy& target = field.Dummy({0, 8});
  TheBattle().gameMode = GameMode::Ruins;
  InBattle<RuinsRun>().DisabiltyBuffId = kBleeding;
  InBattle<RuinsRun>().RuinsVertigoBuffId = kStun;
  // The cap is raised well above ten, so that it cannot stop the stacks before the count is
  // reached.
  field.Edit<DRBuff>(kBleeding).OverlayTimes = 30;
  for (int32_t skill : {Const::SkillType::Ruins_120013, Const::SkillType::Ruins_120014})
    ChooseSkillMgr::Instance().equip_skill_dic.Set(skill, 1);
  // The stun is removed after every hit. One seen after the 11th or 12th would therefore be a new
  // one and not the rest of the tenth's.
  for (int hit = 1; hit <= 12; ++hit) {
    field.Hit(target, field.hero(), 1);
    EXPECT_EQ(target.buff.IsVertigoBuff(), hit == 10) << hit;
    target.DeleteBuff(kStun);
  }
}

TEST(ActorDamage, InTheRuinsAFullHammerFallsBackToOneStack) {
  constexpr float kAttackOfAStack = 0.03f;
  QuietField field;
  TheBattle().gameMode = GameMode::Ruins;
  InBattle<RuinsRun>().HeavyHammerBuffId = 121008;
  // With a chance of 100 every kill adds a stack, which makes the count certain.
  InBattle<RuinsRun>().HeavyHammerProba = 100;
  ChooseSkillMgr::Instance().equip_skill_dic.Set(Const::SkillType::Ruins_120023, 1);
  for (int kill = 1; kill <= 12; ++kill) {
    field.Slay(field.Dummy({0, 8}));
    // Stacks grow from 1 to 9. The tenth kill falls back to 10 - 9 = 1, and the twelfth stands at
    // 3.
    const int stacks = kill < 10 ? kill : kill - 9;
    EXPECT_NEAR(field.hero().buff.GetBuffData(Attribute::ApRate), stacks * kAttackOfAStack, 1e-5) << kill;
  }
  constexpr int32_t kBurning = 2453;
  Enemy& burnt = field.Dummy({0, 8}, 1);
  // One hit point is left, so the first tick of the fire kills. That is the 13th kill and must
  // count for the hero, too: 13 - 9 = 4 stacks.
  burnt.AddBuffCustom(kBurning, &field.weapon());
  ASSERT_TRUE(field.Until([&] { return burnt.IsDead; }, 3));
  EXPECT_NEAR(field.hero().buff.GetBuffData(Attribute::ApRate), 4 * kAttackOfAStack, 1e-5) << "a fire kills";
}

TEST(ActorDamage, AShareOfLostHitPointsCountsFromTheExactPoint) {
  QuietField field;
  Enemy& target = field.Dummy({0, 8}, 1000);
  for (const int32_t percent : {10, 20, 25, 30, 50}) {
    // Of 1000 hit points 10 percent are 100, so 99 must not count and 100 must. A float cannot
    // hold 0.1 exactly and lies slightly above it, so a bare comparison could miss the exact
    // point.
    target.ActorLossHp = percent * 10 - 1;
    EXPECT_FALSE(target.IsAccordTargetLossHpRate(float(percent) / 100)) << percent;
    target.ActorLossHp = percent * 10;
    EXPECT_TRUE(target.IsAccordTargetLossHpRate(float(percent) / 100)) << percent;
  }
}

TEST(Buffs, ABurnStacksToItsCapTicksAndLosesOneStackAtATime) {
  QuietField field;
  DRBuff& burn = field.Edit<DRBuff>(kBurning);
  // The row is edited before any buff is made from it. With no share of the attack, a tick costs
  // exactly 10 for each stack.
  burn.Time = 2;
  burn.Damage = 10;
  burn.DamageRatio = 0;
  Enemy& target = field.Dummy({0, 8});
  for (int i = 0; i < 5; ++i) target.AddBuff(kBurning, nullptr, nullptr);
  EXPECT_EQ(target.buff.GetTargetBuff(kBurning)->CurOverlayTimes, 3);
  field.Play(1.2);
  // Five fires are held at three stacks. One tick has passed after 1.2 s, and 3 * 10 = 30.
  EXPECT_EQ(target.Hp, field.kDummyHp - 30);
  EXPECT_EQ(field.Shown<Effect>(target.object()).size(), 1u);
  field.Play(1.5);
  // 2.7 s have gone by, and the duration of 2 s has run out once. That costs one stack and starts
  // the time anew for the other two.
  EXPECT_EQ(target.buff.GetTargetBuff(kBurning)->CurOverlayTimes, 2);
  field.Play(5);
  EXPECT_EQ(target.buff.getBurnBuffID(), 0);
  EXPECT_THAT(field.Shown<Effect>(target.object()), testing::IsEmpty());

  // The first tick kills him while his two buffs are being gone through. His death empties the
  // list, which that pass has to survive.
  target.Hp = 5;  // it dies in the middle of a pass
  target.AddBuff({kBurning, kBleeding}, &field.hero());
  EXPECT_TRUE(field.Until([&] { return target.IsDead; }, 2));
  EXPECT_THAT(target.buff.GetBuffs(), testing::IsEmpty());
}

TEST(Buffs, WhoIsInvincibleDoesNotBurnEither) {
  constexpr int32_t kIceShell = 92213;
  QuietField field;
  // With a tick every half second, two would have hurt him within the 1.2 s played below.
  field.Edit<DRBuff>(kBurning).TriggerTime = 0.5f;
  Enemy& target = field.Dummy({0, 8});
  target.AddBuff({kBurning, kIceShell}, &field.hero());
  field.Play(1.2);
  EXPECT_EQ(target.Hp, field.kDummyHp);
  // The burn is only held off and not removed: it hurts again once the shell has ended.
  EXPECT_TRUE(field.Until([&] { return target.Hp < field.kDummyHp; }, 1.5));
}

// The wall's fire takes a share of the enemy's own hit points, and a blaze has more stacks than a plain burn.
TEST(Buffs, TheHottestFireCountsForAllStacksWhoeverLitTheFirst) {
  constexpr int32_t kWallFire = 2710, kBlazing = 2504;
  QuietField field;
  // The difference is added to the raw value, so that Atk() gives 1000 whatever else contributes
  // to it.
  field.hero()._atk += 1000 - field.hero().Atk();
  // Each call takes a new enemy and returns the damage of one tick, without waiting for it.
  const auto tick = [&](const IntList& fires, int64_t hp) {
    Enemy& target = field.Dummy({0, 8}, hp);
    target.AddBuff(fires, &field.hero());
    return target.BuffDamage(*target.buff.GetCacheBuff(BuffType::Burn));
  };
  // The hottest fire sets the damage of a stack, and every stack burns with it. A blaze makes it
  // 200 instead of 120, even for a stack that a plain burn has lit.
  EXPECT_NEAR(tick({kWallFire, kBurning}, 10'000), 2 * 120, 1);
  EXPECT_NEAR(tick({kBurning, kBlazing}, 10'000), 2 * 200, 1);
  EXPECT_NEAR(tick({kBlazing, kBlazing, kBurning}, 10'000), 3 * 200, 1);
  // The plain burn that comes fourth adds neither a stack nor takes heat away.
  EXPECT_NEAR(tick({kBlazing, kBlazing, kBlazing, kBurning}, 10'000), 3 * 200, 1)
      << "more than a plain burn can have";
  // The order of the fires must not matter: the wall's fire gives the same 10,000 whether it comes
  // last or first.
  EXPECT_NEAR(tick({kBurning, kBurning, kWallFire}, 1'000'000), 10'000, 1);
  EXPECT_NEAR(tick({kWallFire, kBurning, kWallFire}, 1'000'000), 10'000, 1);
}

TEST(Buffs, SlowsAndFreezesChangeSpeedAndMassWhileTheyLast) {
  QuietField field;
  Enemy& enemy = field.Spawn(kGrunt, {0, 12});
  const float speed = enemy.Speed(), mass = enemy.rgdb2d->mass;
  enemy.AddBuff({kSlowed, kFrozen}, nullptr);
  // The freeze hides the slow while both last. After 1.6 s it has ended and the slow shows, and
  // after 3.1 s the enemy has his own speed again.
  EXPECT_EQ(enemy.Speed(), 0);
  EXPECT_EQ(enemy.rgdb2d->mass, 50);
  field.Play(1.6);
  EXPECT_EQ(enemy.Speed(), speed / 2);
  EXPECT_EQ(enemy.rgdb2d->mass, mass);
  field.Play(1.5);
  EXPECT_EQ(enemy.Speed(), speed);
}

// Whatever the owner has of the attribute by himself.
TEST(Buffs, ChangeAnAttributeByTheShareThatTheirTextNames) {
  constexpr int32_t kFastEnemy = 1002, kHeavyHeart = 91506;
  QuietField field;
  Enemy& enemy = field.Spawn(kFastEnemy, {0, 12});
  const float speed = enemy.Speed();
  enemy.AddBuff(kHeavyHeart, nullptr, nullptr);
  EXPECT_FLOAT_EQ(enemy.Speed(), speed * 0.5f);

  constexpr int32_t kZeal = 2712, kMasked = 2486, kWebbed = 2487;
  const std::tuple<int32_t, Attribute, float> changes[] = {{kZeal, Attribute::ApFinalPercent, 0.08f},
                                                           {kMasked, Attribute::ApRate, -0.3f},
                                                           {kWebbed, Attribute::CdTimeRate, -0.5f}};
  for (const auto& [buff, attribute, change] : changes) {
    // The hero's own 0.4 must not appear in the result, since GetBuffData gives only the share of
    // the buffs.
    field.hero().SetData(attribute, kBase, 0.4f);
    field.hero().AddBuff(buff, nullptr, nullptr);
    EXPECT_FLOAT_EQ(field.hero().buff.GetBuffData(attribute), change) << buff;
  }
}

TEST(Buffs, AShorterOneDoesNotCutALongerOne) {
  QuietField field;
  field.Edit<DRBuff>(kFrozen).Time = 4;
  Enemy& enemy = field.Spawn(kGrunt, {0, 12});
  enemy.AddBuff(kFrozen, nullptr, nullptr);
  // The second freeze is made from the changed row and would end after 1 s. The first keeps its 4
  // s, so the enemy is still frozen at 3 s.
  field.Edit<DRBuff>(kFrozen).Time = 1;
  enemy.AddBuff(kFrozen, nullptr, nullptr);
  field.Play(3);
  EXPECT_TRUE(enemy.IsFreezing());
}

TEST(Buffs, TheStrongestChangeOfAnAttributeCounts) {
  QuietField field;
  field.Edit<DRBuff>(kQuickHands).FixedPowerChange = "21_0.5";
  field.Edit<DRBuff>(kQuickHands).OverlayTimes = 2;
  Enemy& enemy = field.Dummy({0, 8});
  const auto rate = [&] { return enemy.buff.GetBuffData(Attribute::ApRate); };
  enemy.AddBuff({kQuickHands, kQuickHands, kQuickHands}, nullptr);
  // Three are added but only two may stack, so the rate is 2 * 0.5 = 1.
  EXPECT_EQ(rate(), 1);
  enemy.AddBuff(kStrength, nullptr, nullptr);
  // The weaker buff of 0.2 is not added to the stronger one. It counts only once that one is gone.
  EXPECT_EQ(rate(), 1);
  // This removes the buff with both of its stacks, not just one of them.
  enemy.DeleteBuff(kQuickHands);
  EXPECT_EQ(rate(), 0.2f);
  enemy.DeleteBuff(kStrength);
  EXPECT_EQ(rate(), 0);
}

TEST(Buffs, AttributesLengthenThemAndTheTowerShortensThem) {
  QuietField field;
  field.Edit<DRBuff>(kBurning).ResistanceType = 1;
  Enemy& enemy = field.Dummy({0, 8});
  enemy.ActorBase::SetData(Attribute::BurnDurationUp, kBase, 1);
  enemy.ActorBase::SetData(Attribute::NegativeDurationUp, kBase, 1);
  DRChallengeData floor;
  floor.DebuffTimeReduce = 50;
  InBattle<TowerRun>().curTowerTable = &floor;
  TheBattle().gameMode = GameMode::Tower;
  // The burn lasts 4 s by its row, and each of the two attributes adds one. The tower then takes
  // half of the sum, which leaves 3 s.
  EXPECT_NEAR(enemy.AddBuff(kBurning, nullptr, nullptr)->EndTime - Now().game, (4 + 1 + 1) * 0.5, 1e-4);
  // The row called floor was declared after the field and is destroyed before it. The mode goes
  // back first, so that nothing on the way out looks up the tower's row.
  TheBattle().gameMode = GameMode::Normal;
}

TEST(Buffs, AResistBuffRemovesWhatTheHeroAlreadySuffers) {
  QuietField field;
  DRBuff& ward = field.Edit<DRBuff>(kStrength);
  ward.BuffType = int32_t(BuffType::Risist);
  ward.ResistBuffOrAtt = {{1, int32_t(BuffType::Burn)}};
  Buff& buffs = field.hero().buff;
  // The ward is added last, when the burn is already there, so it must remove and not only refuse.
  buffs.AddBuff({kSlowed, kBurning, kStrength}, nullptr);
  field.Frame();
  // Only the slow remains. The burn has been removed, and the ward does not stay in the list
  // either.
  ASSERT_EQ(buffs.GetBuffs().size(), 1u);
  EXPECT_TRUE(buffs.Has(BuffType::SpeedSlow));
}

TEST(ActorMovement, WeightShortensPushesAndSlowsEndOnTime) {
  QuietField field;
  Enemy& enemy = field.Dummy({0, 6});
  // An unhindered push of 10 for a fifth of a second would go 2 units. A weight of 0.5 halves both
  // speed and time, which leaves 0.5 units, and a weight of 1 allows no push at all.
  for (auto [weight, distance] : {std::pair{0.5f, 0.5f}, {1, 0}}) {  // half as fast for half the time
    enemy.SetPosition({0, 6});
    enemy.Weight = weight;
    enemy.ActorRepel(10, {0, 0}, false);
    field.Play(0.5);
    EXPECT_NEAR(enemy.WPosition().y - 6, distance, 0.11) << weight;
  }

  enemy.TempChangeSpd(0.5f, 3);
  field.Play(1);
  // The second slow replaces the first after 1 s. The first would have ended at 3 s, and that end
  // must not cut off the second, which lasts until 4 s.
  enemy.TempChangeSpd(0.25f, 3);
  field.Play(2.9);
  EXPECT_EQ(enemy.ExternalitySpeed(), 0.25f);
  field.Play(0.2);
  EXPECT_EQ(enemy.ExternalitySpeed(), 1);

  // Two areas overlap, so leaving one of them changes nothing, however long he stays. The 1 s of
  // aftereffect begins only when he leaves the last.
  enemy.EnterFreezingArea(true, 1, 0.3f);
  enemy.EnterFreezingArea(true, 1, 0.3f);
  enemy.EnterFreezingArea(false, 0, 0);
  field.Play(2);
  enemy.EnterFreezingArea(false, 0, 0);
  field.Play(0.9);
  EXPECT_EQ(enemy.ExternalitySpeed(), 0.3f);
  field.Play(0.2);
  EXPECT_EQ(enemy.ExternalitySpeed(), 1);
}

TEST(Chances, AWholePercentStaysWhatItIs) {
  // A float often lies just below the share it stands for, as 0.29f does. Cutting off the
  // hundredfold could then give 28, so it has to be rounded.
  for (int32_t percent = 1; percent <= 100; ++percent) EXPECT_EQ(WholePercent(float(percent) / 100), percent);
  // A half is rounded up: 12.5 becomes 13.
  EXPECT_EQ(WholePercent(0.125f), 13);
}

}  // namespace
