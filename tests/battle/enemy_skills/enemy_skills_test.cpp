// Every skill of every enemy, and the rules that single kinds add.
#include <set>

#include "battle/effects/warnings.h"
#include "battle/enemy_skills/enemy_area_instant_weapon.h"
#include "battle/enemy_skills/enemy_base_weapon.h"
#include "battle/enemy_skills/enemy_boomerang.h"
#include "battle/enemy_skills/enemy_random_range.h"
#include "battle/enemy_skills/enemy_summon_weapon.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/enemy_skills/guided_missiles.h"
#include "battle/modes/guild_fight.h"
#include "battle/projectiles/base_weapon_entity.h"
#include "battle/quiet_field.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/fence.h"
#include "battle/scene/happenings.h"
#include "battle/scene/summons.h"
#include "battle/scene/targets.h"
#include "battle/scene/time_stop.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "engine/assets/resources.h"
#include "framework/hearing.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "tables/wave_tables.h"

namespace {

// Half of the full value, so that healing and harm both show.
constexpr int64_t kWounded = BattleRun::kDummyHp / 2;
constexpr int32_t kStun = 4;

// An enemy who casts only when told to, and two wounded friends at the wall. Touching the wall does no harm.
struct Stage : QuietField {
  // These become empty when the enemy is gone; the checks below use that to tell whether somebody
  // was eaten or has sacrificed itself.
  LifeRef<Enemy> caster, friends[2];
  Hearing hearing;

  Stage() { wall().collisionInjury = false; }
  static Wall& wall() { return *TheBattle().wall; }

  // Sets the scene afresh on the same stage. Buffs are cleared before the hit points are set,
  // because ShrinksWall and HurtsWall compare with full values. The caster's skills then get a
  // huge cooldown, so that only Cast starts them; the short Play before lets them load.
  void Enter(int32_t enemy, float y) {
    for (ActorBase* target : std::initializer_list<ActorBase*>{&wall(), &hero()}) {
      target->buff.ClearAllBuff();
      target->_maxHp = kDummyHp;
      target->Hp = kDummyHp;
    }
    for (int side : {0, 1}) {
      friends[side] = Dummy({side == 0 ? -0.8f : 0.8f, 1.4f});
      friends[side]->Hp = kWounded;
    }
    if (auto& row = Edit<DREnemy>(enemy); row.BigBoss) row.TriggerSkillValue = "";  // with which he opens
    caster = Dummy({0, y}, kDummyHp, enemy);
    Play(0.05);
    for (BaseWeapon* skill : caster->object().AllBelow<BaseWeapon>()) skill->_cooldown = 1e6;
  }
  // Finds a skill on the caster, or equips it if the kind does not own it, as when kind 1011 casts
  // 9038. Loading lets time pass, up to a second.
  BaseWeapon& Skill(int32_t id) {
    for (BaseWeapon* skill : caster->object().AllBelow<BaseWeapon>())
      if (skill->ID() == id) return *skill;
    LifeRef<BaseWeapon> loaded;
    caster->Weapon()->EquipWeaponASync(id, [&](BaseWeapon& skill) { loaded = skill; }, true);
    Until([&] { return bool(loaded); }, 1);
    return *loaded;
  }
  void Cast(int32_t id) {
    Skill(id).isWeaponTriggered = false;  // so that its cooldown does not refuse
    Skill(id).CustomEmitter();
  }
  // Returns the damage dealt, so 0 means dodged or absorbed.
  int32_t Shoot(Enemy& target) { return target.TakeDamage(hero(), 100, &weapon(), PopTextType::None); }
  static void KillAll() {
    for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) enemy->Kill();
  }
  // Kills everybody. True when the field is then empty before long.
  bool Empties() {
    // Kills again at each try, since the dead may leave others behind: kind 1012 leaves two.
    // Thirty tries a quarter of a second apart give 7.5 seconds for bodies, projectiles and marks
    // to go.
    const auto empty = [] {
      KillAll();
      return TheBattle().enemiesSpawn->EnemyCount == 0 && Shown<Enemy>().empty() &&
             Shown<BaseWeaponEntity>().empty() && Shown<Warning>().empty();
    };
    for (int tries = 0; tries < 30 && !empty(); ++tries) Play(0.25);
    return empty();
  }
  // Whether the sound of its use or that of its hits has begun after so many others.
  bool Hears(int32_t skill, size_t others) const {
    // The first sounds are skipped by number, so those of earlier casts cannot stand in for this
    // one. A sound id without a row is passed over.
    const DRWeapon& row = *Utils::Table::Load<DRWeapon>(skill);
    return std::any_of(hearing.begun.begin() + ptrdiff_t(others), hearing.begun.end(), [&](auto& file) {
      return std::ranges::any_of(std::array{row.SkillBeginSound, row.HitSound}, [&](int32_t id) {
        const auto audio = Utils::Table::Load<DRAudio>(id);
        return audio && file == "sound/" + audio->AudioRes;
      });
    });
  }
  static size_t Living() { return InBattle<Targets>().LivingEnemies().size(); }
};

// ---- What a skill is for

bool HurtsWall(Stage& s) { return s.wall().Hp < s.wall().MaxHp(); }
// Enter has set the wall to kDummyHp, so any lower maximum comes from the skill.
bool ShrinksWall(Stage& s) { return s.wall().MaxHp() < Stage::kDummyHp; }
bool Hinders(Stage& s) { return s.hero().buff.IsNegativeBuff(); }
// The caster and its two friends are already three.
bool Summons(Stage& s) { return s.Living() > 3; }
bool Heals(Stage& s) { return s.friends[0]->Hp > kWounded; }
bool Cheers(Stage& s) { return s.friends[0]->buff.Has(BuffType::PowerUp); }
bool Shields(Stage& s) { return s.caster->ShieldAmount > 0; }
bool ReachesWall(Stage& s) { return s.caster->WPosition().y < 2.2f; }
// A friend must be gone and the caster's maximum changed, so killing without growing is not
// enough.
bool Grows(Stage& s) { return !s.friends[0] && s.caster->MaxHp() != Stage::kDummyHp; }
bool DiesAndBurns(Stage& s) { return !s.caster && s.wall().buff.Has(BuffType::Burn) && HurtsWall(s); }
// Every check is a real shot, repeated until one deals nothing.
bool Dodges(Stage& s) { return s.Shoot(*s.caster) == 0; }
bool Spreads(Stage& s) { return s.Shoot(*s.caster) > 0 && s.friends[0]->Hp < kWounded; }
bool Catches(Stage& s) { return s.caster->EnemyCanInterceptBallistic() && s.caster->Bulletproof(); }
// While the caster is unhurt, the check itself wounds it to bring on the rage. Later checks only
// wait: the rage must be over and the shield up.
bool RagesThenShields(Stage& s) {
  if (s.caster->Hp == Stage::kDummyHp) s.Hit(*s.caster, *s.friends[0], kWounded);
  return Shields(s) && !s.caster->buff.Has(BuffType::PowerUp);
}

// One row is one cast: who stands where, and which check proves that it worked. The check is
// called at each step while the stage waits, so it may act as well as look.
struct SkillCase {
  int32_t enemy, skill;
  float y;  // where the enemy stands
  bool (*works)(Stage&);
  bool warns = false;  // it marks the ground first
};
// Each skill stands here once, even if several kinds own it; the last test counts the rows. The
// heights bring short-ranged owners close enough to the wall or to the friends at y = 1.4.
const SkillCase kSkills[] = {{1003, 9001, 6, HurtsWall},
                             {2001, 9002, 2.4f, HurtsWall, true},
                             {2002, 9003, 6, HurtsWall},
                             {1007, 9004, 4.5f, HurtsWall, true},
                             {1008, 9005, 6, ReachesWall, true},
                             {1009, 9006, 1.4f, DiesAndBurns},
                             {1009, 9007, 1.4f, HurtsWall},
                             {1010, 9008, 2, HurtsWall},
                             {1011, 9009, 2.4f, HurtsWall, true},
                             {1012, 9010, 5, Summons},
                             {1014, 9011, 2.4f, Heals},
                             {1015, 9012, 6, Hinders},
                             {1016, 9013, 2.4f, Grows},
                             {1016, 9014, 6, HurtsWall},
                             {1017, 9015, 4.5f, HurtsWall},
                             {1018, 9016, 2.4f, Spreads},
                             {1019, 9017, 6, Shields},
                             {1020, 9018, 6, Dodges},
                             {1021, 9019, 3.4f, HurtsWall, true},
                             {1022, 9020, 4.5f, HurtsWall},
                             {1023, 9021, 6, Catches},
                             {1024, 9022, 3, HurtsWall},
                             {1025, 9023, 3, Cheers},
                             {1026, 9024, 2.4f, HurtsWall},
                             {1027, 9025, 6, Hinders},
                             {1028, 9026, 6, RagesThenShields},
                             {1029, 9027, 3, HurtsWall},
                             {1030, 9028, 1.4f, HurtsWall},
                             {2003, 9030, 6, HurtsWall},
                             {2003, 9031, 4.5f, HurtsWall, true},
                             {2004, 9032, 4.5f, HurtsWall, true},
                             {2005, 9033, 6, HurtsWall, true},
                             {2005, 9034, 6, Summons},
                             {2005, 9035, 3, Cheers},
                             {2006, 9036, 3, HurtsWall, true},
                             {2006, 9037, 2.6f, HurtsWall, true},
                             {2006, 9038, 6, Shields},
                             {2007, 9039, 3.4f, HurtsWall},
                             {2007, 9040, 6, HurtsWall},
                             {2008, 9041, 6, ShrinksWall},
                             {2008, 9042, 6, Hinders},
                             {2008, 9043, 6, Summons},
                             {1033, 9044, 6, HurtsWall},
                             {1034, 9045, 6, Summons},
                             {2001, 9046, 6, Summons},
                             {2003, 9047, 6, Summons},
                             {2002, 9048, 6, Summons},
                             {2009, 9049, 3, HurtsWall, true},
                             {2009, 9050, 3, HurtsWall, true},
                             {2011, 9051, 6, ReachesWall, true},
                             {2011, 9052, 6, Summons}};

// Casts once and waits 0.9 seconds so that the picture shows the skill at work. If that was too
// short, it waits up to three times six seconds more and casts again after each failure.
void ExpectItWorks(Stage& stage, const SkillCase& c) {
  constexpr double kTimeToRead = 1, kLongestSkill = 6;
  stage.Enter(c.enemy, c.y);
  double warned = 0;
  // Besides asking for success, this adds up the time during which a mark lies on the ground. That
  // works because it runs once per step.
  const auto works = [&] {
    if (!stage.Shown<Warning>().empty()) warned += Now().step;
    return c.works(stage);
  };
  // Taken before the cast, so that the sound of its beginning counts.
  const size_t heard = stage.hearing.begun.size();
  stage.Cast(c.skill);
  bool worked = stage.Until(works, 0.9);
  stage.Play(worked ? 0.2 : 0);
  stage.Picture("skill" + std::to_string(c.skill));
  for (int casts = 1; casts < 4 && !worked; ++casts) {  // some succeed only by chance
    worked = stage.Until(works, kLongestSkill);
    if (!worked) stage.Cast(c.skill);
  }
  EXPECT_TRUE(worked);
  stage.Play(0.1);
  EXPECT_TRUE(stage.Hears(c.skill, heard)) << "silent";
  if (c.warns) EXPECT_GE(warned, kTimeToRead);
}

// Kills the caster at a given moment of its skill. Marks must vanish at once, and friends that the
// skill has seized must be touchable again unless they are dead.
void ExpectDeathEndsIt(Stage& stage, const SkillCase& c, double moment) {
  SCOPED_TRACE(moment);
  stage.Enter(c.enemy, c.y);
  // The caster may be an object that died in the middle of a skill last time. It must come back
  // neither held nor slowed, with its collider on and its picture shown.
  const Enemy& reused = *stage.caster;
  EXPECT_TRUE(reused.speedHold == 1 && !reused.Hold && reused.GetColliderEnable());
  EXPECT_TRUE(reused.ArtScaleRoot->Active());
  stage.Cast(c.skill);
  stage.Play(moment);
  // A sacrifice may have ended it already.
  if (stage.caster) stage.caster->Kill();
  stage.Play(0.05);
  if (stage.Shown<EnemyRandomRangeThrow>().empty())  // what is in the air still lands
    EXPECT_TRUE(stage.Shown<Warning>().empty());
  stage.Play(0.6);
  for (const auto& other : stage.friends) EXPECT_TRUE(!other || other->IsDead || other->GetColliderEnable());
}

TEST(EnemySkill, EachWorksAndLeavesNothingBehindWheneverItsOwnerDies) {
  Stage stage;
  for (const SkillCase& c : kSkills) {
    SCOPED_TRACE(c.skill);
    ExpectItWorks(stage, c);
    // The moments run from the cast itself to well after the blow of many skills, and thus hit
    // wind-up, mark and aftermath. All cases share one stage, so a leftover would disturb the
    // next.
    for (double moment : {0.0, 0.03, 0.45, 1.0, 1.7, 2.6}) {
      ASSERT_TRUE(stage.Empties());
      ExpectDeathEndsIt(stage, c, moment);
    }
    ASSERT_TRUE(stage.Empties());
  }
}

// Circles and lanes hurt the wall wherever their owner may cast, so they must reach it from there. Sectors
// hurt only what they cover.
TEST(EnemySkill, AMarkedAreaReachesTheWallThatItHurts) {
  Stage stage;
  for (const SkillCase& c : kSkills) {
    stage.Enter(c.enemy, c.y);
    // Other skills give null here and are passed over.
    const auto* area = dynamic_cast<const EnemyAreaInstantWeapon*>(&stage.Skill(c.skill));
    if (!area || area->data->AreaType == AreaInstantType::Sector) continue;
    // A circle laid around its target is on the wall already and needs no reach.
    const bool on_wall = area->data->targetRound && area->data->AreaType == AreaInstantType::Circular;
    if (on_wall) continue;
    const float head = stage.caster->HeadPos().y - stage.caster->WPosition().y;
    // The range is measured from the head, the area from the feet. With a range of 5 and a head 1
    // above the ground, the area must reach at least 4.
    EXPECT_LE(area->tableData->AttackRange - head, area->data->shapeX) << c.skill;
    stage.KillAll();
  }
}

TEST(EnemySkill, AMarkedCircleLiesAtTheSummonThatItWillHit) {
  Stage stage;
  stage.Enter(1011, 8);
  // The word class is needed because the function Summons above hides the type of that name.
  InBattle<class Summons>().AddSummonItem(&stage.Dummy({1, 6}));
  stage.Cast(9009);
  ASSERT_TRUE(stage.Until([&] { return !stage.Shown<Warning>().empty(); }, 1));
  EXPECT_NEAR(stage.Shown<Warning>()[0]->object().Position().y, 6, 0.1);
}

TEST(EnemySkill, ADyingSummonerLeavesItsBroodAndAFailedSummonIsNotCounted) {
  Stage stage;
  stage.Enter(1012, 6);
  stage.caster->Kill();
  stage.Play(1);
  // Two friends and two young.
  EXPECT_EQ(stage.Living(), 4u);
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, 4);

  // The model does not exist, so loading it reports an error, which would otherwise fail the test.
  stage.errors_expected = true;
  stage.Edit<DREnemy>(1013).Model = "Nobody";
  // Summons once with each effect. Neither may leave an enemy in the count that has never
  // appeared.
  for (const char* effect : {"SlimeSplash", "NoEffect"})
    SummonEnemy(Utils::Table::Load<DREnemy>(1013), stage.friends[0]->wavesTable, {0, 5}, effect);
  stage.Play(1);
  EXPECT_EQ(TheBattle().enemiesSpawn->EnemyCount, 4);
}

TEST(EnemySkill, WhoDiesInATimeStopLeavesItsBroodAtOnce) {
  Stage stage;
  stage.Enter(1012, 6);
  InBattle<TimeStop>().Begin(2, {});
  const size_t others = stage.Living() - 1;
  stage.caster->Kill();
  // Still within the two seconds of the stop, so the brood cannot have waited for its end.
  stage.Play(1.5);
  EXPECT_EQ(stage.Living(), others + 2);
}

TEST(EnemySkill, AMarkedBlowWaitsForTheEndOfATimeStop) {
  Stage stage;
  for (const SkillCase& c : kSkills) {
    if (c.works != HurtsWall) continue;
    SCOPED_TRACE(c.skill);
    stage.Enter(c.enemy, c.y);
    stage.Cast(c.skill);
    stage.Play(0.3);
    // Without a mark by now, the skill is not a matter for this test.
    if (stage.Shown<Warning>().empty()) {
      ASSERT_TRUE(stage.Empties());
      continue;
    }
    InBattle<TimeStop>().Begin(3, {});
    stage.Play(0.05);  // for contacts of the frame before
    const int64_t wall = stage.wall().Hp;
    const size_t living = stage.Living(), marks = stage.Shown<Warning>().size();
    // Together with the step before this makes 2.9 of the 3 seconds. Wall, enemies and marks must
    // all be unchanged; the 0.2 after it passes the end of the stop.
    stage.Play(2.85);
    EXPECT_EQ(stage.wall().Hp, wall);
    EXPECT_EQ(stage.Living(), living);
    EXPECT_EQ(stage.Shown<Warning>().size(), marks) << "no blow comes without its mark";
    stage.Play(0.2);
    ASSERT_TRUE(stage.Empties());
  }
}

TEST(EnemySkill, AnAuraAndAVortexGoOnInATimeStop) {
  Stage stage;
  for (const auto& [enemy, skill] : {std::pair(1014, 9011), {1016, 9013}}) {
    SCOPED_TRACE(skill);
    stage.Enter(enemy, 6);
    stage.Cast(skill);
    ASSERT_TRUE(stage.Until([&] { return !stage.Shown<BaseWeaponEntity>().empty(); }, 2));
    InBattle<TimeStop>().Begin(4, {});
    // The neighbour arrives after the stop has begun, so any change in it must have happened
    // during the stop. The aura heals it, the vortex may swallow it.
    const LifeRef<Enemy> neighbour = stage.Dummy({0.8f, 6});
    neighbour->Hp = kWounded;
    EXPECT_TRUE(stage.Until([&] { return !neighbour || neighbour->Hp != kWounded; }, 3));
    ASSERT_TRUE(stage.Empties());
  }
}

TEST(EnemySkill, FireAtTheWallBurnsOnInATimeStop) {
  constexpr int32_t kSmoulders = 9003;
  Stage stage;
  stage.Enter(1010, 2);
  stage.Cast(9008);
  ASSERT_TRUE(stage.Until([&] { return HurtsWall(stage); }, 3));
  // Two fires burn now, the one on the ground and the buff. The wall must go on losing hit points,
  // and the ground fire must still run out in time.
  stage.wall().AddBuff(kSmoulders, stage.caster.Get(), nullptr);
  InBattle<TimeStop>().Begin(4, {});
  const int64_t wall = stage.wall().Hp;
  stage.Play(2);
  EXPECT_LT(stage.wall().Hp, wall);
  EXPECT_TRUE(stage.Until([&] { return stage.Shown<BaseWeaponEntity>().empty(); }, 2));
}

TEST(EnemySkill, AStunnedGunnerDoesNotMoveItsSight) {
  Stage stage;
  // His row makes him immune, and the stun would be refused.
  stage.Edit<DREnemy>(2007).BuffTypeImmune = {};
  stage.Enter(2007, 6);
  const Object& sight = *dynamic_cast<GuidedMissilesWeapon&>(stage.Skill(9039)).Circle;
  stage.Cast(9039);
  stage.Play(1);
  stage.caster->AddBuff(kStun, nullptr, nullptr);
  // The stun gets a moment to take hold before the sight's place is noted.
  stage.Play(0.1);
  const Vec2 aimed = sight.Position();
  stage.Play(0.3);
  EXPECT_EQ(sight.Position(), aimed);
  EXPECT_TRUE(stage.Until([&] { return sight.Position() != aimed; }, 5));
}

TEST(EnemySkill, TheFrozenNeitherShootNorBite) {
  Stage stage;
  // The stage has switched this off, but the biter hurts the wall by touch.
  stage.wall().collisionInjury = true;
  stage.Edit<DRBuff>(kStun).Time = 5;
  constexpr int32_t kArcher = 1003, kFlailer = 1026;
  stage.friends[0] = stage.Dummy({3, 6}, kWounded);
  Enemy& archer = stage.Spawn(kArcher, {0, 5});
  Enemy& biter = stage.Spawn(kGrunt, {1, 1.4f});
  Enemy& flailer = stage.Spawn(kFlailer, {-2, 2});
  // The flailer must be caught with its weapon out, not before its first swing.
  ASSERT_TRUE(stage.Until([&] { return !stage.Shown<BaseWeaponEntity>(flailer.object()).empty(); }, 10));
  for (Enemy* enemy : {&archer, &biter, &flailer}) enemy->AddBuff(kStun, nullptr, nullptr);
  stage.Play(1);  // for what is in the air
  const int64_t held = stage.wall().Hp;
  // Even a direct order to bite must do nothing while the stun lasts.
  biter.AttackAlly(*stage.friends[0]);
  // 4.5 of the 5 seconds have passed, so all three are still stunned. Four more set them free, and
  // the wall must suffer again.
  stage.Play(3.5);
  EXPECT_EQ(stage.wall().Hp, held);
  EXPECT_EQ(stage.friends[0]->Hp, kWounded);
  stage.Play(4);
  EXPECT_LT(stage.wall().Hp, held);
}

TEST(EnemySkill, SpreadDamageIsNotSpreadAgain) {
  Stage stage;
  // A probability of 100 takes chance out of it. Two of the same kind stand within each other's
  // range, so damage spread twice would come back to the first, who must lose just what the shot
  // dealt.
  App::State<engine::Resources>().Write(
      "EnemyWeaponData/Sure",
      "+EnemyDiffuseDmgData Probability=100 DiffuseDmgRate=1 DiffuseAmountMax=9 DiffuseRange=2");
  stage.Edit<DRWeapon>(9016).EnemyWeaponData = "Sure";
  Enemy& one = stage.Dummy({0, 6}, Stage::kDummyHp, 1018);
  Enemy& other = stage.Dummy({1, 6}, Stage::kDummyHp, 1018);
  stage.Play(0.1);
  const int32_t dealt = stage.Shoot(one);
  EXPECT_EQ(one.Hp, Stage::kDummyHp - dealt);
  EXPECT_LT(other.Hp, Stage::kDummyHp);
}

TEST(EnemySkill, ABoomerangHitsTheWallOnceOnItsWayOut) {
  Stage stage;
  stage.Enter(1017, 3.5f);
  stage.Cast(9015);
  stage.Play(0.8);
  EXPECT_EQ(Stage::kDummyHp - stage.wall().Hp, stage.Skill(9015).damage());
}

TEST(EnemySkill, AnEnemyThatIsTransformingDoesNotStartAgain) {
  Stage stage;
  // The row would start a change at death, and HenshinEvent below starts one by hand. The blow
  // falls during the first, and one living enemy at the end shows that no second began.
  stage.Edit<DREnemy>(kGrunt).ChangingTime = {0, 1002};
  stage.Edit<DREnemy>(kGrunt).Skill = {9001};
  Enemy& grunt = stage.Dummy({0, 6});
  stage.Play(2.95);
  grunt.HenshinEffect = "SummonPortal";
  grunt.HenshinEvent({0, 6}, 1003);
  stage.Slay(grunt);
  stage.Play(0.4);
  EXPECT_TRUE(stage.Shown<BaseWeaponEntity>().empty()) << "nor does it shoot";
  stage.Play(2);
  EXPECT_EQ(stage.Living(), 1u);
}

TEST(EnemySkill, NobodyAimsAtOneWhoLeaps) {
  Stage stage;
  stage.Enter(1007, 4.5f);
  stage.Cast(9004);
  stage.Play(1.2);
  ASSERT_GT(stage.caster->Height, 0);
  Targets& targets = InBattle<Targets>();
  // The two friends; the leaper is off the list while in the air.
  ASSERT_EQ(targets.visibleEnemyList.size(), 2u);
  Enemy* second = targets.visibleEnemyList[0]->AsEnemy();
  // The leaper is entered first, so the order of bosses alone would choose him.
  for (Enemy* boss : {stage.caster.Get(), second}) targets.AddBoss(boss);
  EXPECT_EQ(targets.GetPriorityTarget(), second);
  EXPECT_TRUE(stage.Until([&] { return targets.visibleEnemyList.size() == 3; }, 3));
}

TEST(EnemySkill, AFireAlsoBringsOnATantrum) {
  constexpr int32_t kBurning = 2453;
  Stage stage;
  // A quarter per bite brings the hit points down quickly without killing at once.
  stage.Edit<DRBuff>(kBurning).Damage = int32_t(Stage::kDummyHp / 4);
  stage.Enter(1028, 6);
  stage.caster->AddBuff(kBurning, &stage.hero(), nullptr);
  EXPECT_TRUE(stage.Until([&] { return stage.caster->buff.Has(BuffType::PowerUp); }, 3));
}

TEST(EnemySkill, AJumpWithoutAWarningStillLands) {
  Stage stage;
  stage.Enter(1007, 4.5f);
  // Without a range there is no mark to end the flight, so the jump has to find its landing by
  // itself.
  stage.Skill(9004)._range = 0;
  stage.Cast(9004);
  stage.Play(2);
  EXPECT_FALSE(stage.caster->GetColliderEnable());
  EXPECT_TRUE(stage.Until([&] { return HurtsWall(stage); }, 4));
  EXPECT_TRUE(stage.caster->GetColliderEnable() && !stage.caster->Hold);
}

// A sacrifice has no second try.
TEST(EnemySkill, ABombOnLegsGoesOffAtTheWallWhereverItComesFrom) {
  constexpr int32_t kSmouldering = 9003;
  Stage stage;
  // The burning that the bomb leaves must not harm the wall, or it would pass for the explosion in
  // the next round.
  stage.Edit<DRBuff>(kSmouldering).DamageRatio = 0;
  for (const float start : {9.0f, 10.0f, 11.0f}) {
    const LifeRef<Enemy> sparkpot = stage.Spawn(1009, {0, start});
    EXPECT_TRUE(stage.Until([&] { return !sparkpot; }, 10));
    // The owner goes first and the explosion follows, so the wall is still whole here.
    EXPECT_FALSE(HurtsWall(stage));
    EXPECT_TRUE(stage.Until([&] { return HurtsWall(stage); }, 2)) << start;
    stage.wall().Hp = stage.wall().MaxHp();
  }
}

TEST(EnemySkill, AFullGluttonTradesItsSkill) {
  Stage stage;
  stage.Enter(1016, 6);
  for (float x : {-1.2f, -0.8f, 0.8f, 1.2f}) stage.Dummy({x, 6});
  stage.Cast(9013);
  stage.Play(1.5);
  // The four beside the glutton are eaten; it remains with the two friends at the wall.
  EXPECT_EQ(stage.Living(), 3u);
  EXPECT_FLOAT_EQ(stage.caster->object().LocalScale().x, 1.36f) << "the fourth step does not grow";
  EXPECT_TRUE(stage.Until([&] { return HurtsWall(stage); }, 7));
}

TEST(EnemySkill, AShieldAbsorbsItsHitsAndRefusesAilmentsForAWhile) {
  Stage stage;
  stage.Enter(1019, 6);
  stage.Cast(9017);
  stage.Play(0.5);
  // One shot goes to the shield, the next comes through. The refusal of buffs outlasts the shield
  // for a while.
  for (bool absorbed : {true, false}) EXPECT_EQ(stage.Shoot(*stage.caster) == 0, absorbed);
  EXPECT_FALSE(stage.caster->AddBuff(kStun, nullptr, nullptr));
  stage.Play(3);
  EXPECT_TRUE(stage.caster->AddBuff(kStun, nullptr, nullptr));
}

TEST(EnemySkill, ShieldsAddUpAndStillFallToOneWhoHitsSeldom) {
  Stage stage;
  const LifeRef<Enemy> scarab = stage.Spawn(1019, {0, 13});
  stage.Play(20);
  // Nobody has shot at it, so the shields of several casts have piled up.
  EXPECT_EQ(scarab->ShieldAmount, 2);
  // Each blow that meets a shield takes only that. With 3.5 seconds between blows new shields may
  // come, yet the fifth blow at the latest must kill.
  for (int hits = 0; hits < 5 && scarab; ++hits) {
    stage.Slay(*scarab);
    stage.Play(3.5);
  }
  EXPECT_FALSE(scarab);
}

TEST(EnemySkill, OneThatStandsForASkillIsNotSetFreeByAnother) {
  Stage stage;
  stage.Enter(1011, 6);
  stage.Cast(9009);
  stage.Play(0.5);
  EXPECT_TRUE(stage.caster->Hold);
  // This skill ends while the marked blow is still under way, and must not release the hold that
  // belongs to the other.
  stage.Cast(9038);
  EXPECT_TRUE(Shields(stage) && stage.caster->Hold);
  EXPECT_TRUE(stage.Until([&] { return !stage.caster->Hold; }, 2));
}

TEST(EnemySkill, WhomALeapingBossCallsAppearBelowHim) {
  Stage stage;
  stage.Enter(2003, 6);
  stage.Cast(9031);
  // High in the air he is drawn far above his place on the ground, and the summoned must take the
  // ground for their measure.
  ASSERT_TRUE(stage.Until([&] { return stage.caster->Height > 13; }, 2));
  stage.Cast(9047);
  ASSERT_TRUE(stage.Until([&] { return Summons(stage); }, 2));
  for (const Enemy* enemy : InBattle<Targets>().LivingEnemies())
    if (enemy != stage.caster.Get()) EXPECT_LT(enemy->WPosition().y, 8);
}

TEST(EnemySkill, AGuildBossEffectChangesOnlyThatBoss) {
  Stage stage;
  // Static, because the Row below is made from its address.
  static const DRGuildBossEffect kOtherBuff = [] {
    DRGuildBossEffect effect;
    effect.Id = 10101;
    effect.param1 = 2487;
    return effect;
  }();
  InBattle<GuildFight>().CurGuildBossEffect = {Row<DRGuildBossEffect>(&kOtherBuff)};
  for (const auto& [mode, buff] : {std::pair(GameMode::Guild, 2487), {TheBattle().gameMode, 2455}}) {
    // The mode applies only while the boss is set up, which is when the effect has to be taken
    // over. The effect stays listed in the second round, where another mode must leave the boss
    // with buff 2455.
    const GameMode before = std::exchange(TheBattle().gameMode, mode);
    stage.Enter(2008, 4);
    TheBattle().gameMode = before;
    stage.Cast(9042);
    EXPECT_TRUE(stage.Until([&] { return stage.hero().buff.GetTargetBuff(buff) != nullptr; }, 3)) << buff;
    stage.KillAll();
    stage.Play(2);
  }
}

TEST(EnemySkill, AGuildBossIsDizzyWhenItsShieldBreaks) {
  constexpr int32_t kDizzyWithoutShield = 10403, kSphinx = 2203, kSunShield = 9017;
  Stage stage;
  InBattle<GuildFight>().CurGuildBossEffect = {Utils::Table::Load<DRGuildBossEffect>(kDizzyWithoutShield)};
  TheBattle().gameMode = GameMode::Guild;
  stage.Enter(kSphinx, 6);
  stage.Play(1.5);  // its entrance
  stage.Cast(kSunShield);
  ASSERT_TRUE(stage.Until([&] { return Shields(stage); }, 2));
  stage.Play(0.05);
  while (Shields(stage)) stage.Shoot(*stage.caster);
  // The last shot has just broken the shield, so the dizziness must come from that.
  EXPECT_TRUE(stage.Until([&] { return stage.caster->buff.IsParalysed(); }, 0.5));
}

TEST(Fence, ABossPacesBetweenItsPointsAndAChargeStopsAtIt) {
  Stage stage;
  engine::Spawn(InBattle<BossFence>().BattleWalls("Stakes"));
  stage.Play(3.2);
  // Both limits of the angle are the same, so the charge goes straight to the side. At speed 5 its
  // 9 units would take 1.8 seconds; after one second it can have ended only at the fence.
  App::State<engine::Resources>().Write("EnemyWeaponData/Sideways",
                                        "+EnemyImpactData IsPlayAtkAni=false ImpactSpeed=5 ImpactDistance=9 "
                                        "TargetRandomAngle=-90,-90");
  stage.Edit<DRWeapon>(9005).EnemyWeaponData = "Sideways";
  stage.Enter(1008, 6);
  stage.Cast(9005);
  stage.Play(1);
  EXPECT_GT(stage.caster->WPosition().x, 3);
  EXPECT_FALSE(stage.caster->Hold) << "the charge has ended early";

  Enemy& foreman = stage.Spawn(2007, {0, 5});
  stage.Play(0.1);
  // Skill looks below the caster, so the foreman has to take that part.
  stage.caster = foreman;
  EXPECT_TRUE(stage.Until([&] { return stage.Skill(9039).Launches() > 0; }, 12));
  stage.Play(2);
  stage.Picture("fence");
  EXPECT_GT(foreman.WPosition().y, 3);

  Hero& hero = *TheBattle().controlHero;
  const int64_t before = hero.Hp;
  // He is put back at the fence in every frame, whatever would move him. About nine bites are
  // expected; the tolerance allows for one or two more or fewer.
  for (int frame = 0; frame < 60; ++frame) {
    hero.SetPosition({3.75f, 5});
    stage.Frame();
  }
  EXPECT_NEAR(double(before - hero.Hp) / double(hero.MaxHp()), 0.09, 0.025) << "1 % every tenth of a second";
}

TEST(Fence, ThatIsNoLongerWantedWhenItHasLoadedDoesNotAppear) {
  Stage stage;
  const auto fences = [] { return App::State<engine::Scene>().All<Fence>().size(); };
  auto& fence = InBattle<BossFence>();
  // In the first round the fence is removed while it loads and must not appear. In the second
  // another is asked for at once, and the cancelled load must not add a second one.
  for (const size_t wanted : {0, 1}) {
    engine::Spawn(fence.BattleWalls("Stakes"));
    fence.Remove();
    if (wanted) engine::Spawn(fence.BattleWalls("Stakes"));
    stage.Play(1);
    EXPECT_EQ(fences(), wanted);
  }
}

// Whoever walks to the wall, is shot at and bleeds from time to time comes to use all that his row lists.
TEST(EnemySkill, EachIsUsedOnTheWayToTheWall) {
  constexpr int kSeconds = 60, kWounds = 15;
  Stage stage;
  // The hero shoots here, because some skills answer to being shot at; the added attribute makes
  // his shots count as ballistic.
  stage.weapon().stopEmitter = false;
  stage.Edit<DRWeapon>(stage.weapon().ID())
      .WeaponAttribute.push_back(int32_t(WeaponAttributeType::Ballistic));
  stage.Edit<DRWaves>(TheBattle().enemiesSpawn->WavesTable->Id).SpeedGrow = 1;
  std::set<int32_t> used;
  // Notes every enemy skill as it is used, whoever owns it.
  InBattle<Happenings>().OnHappening.Add(stage, [&](Happening what, int32_t row, const ActorBase*) {
    if (what == Happening::EnemySkill) used.insert(row);
  });
  for (const DREnemy& row : Utils::Table::LoadAll<DREnemy>()) {
    used.clear();
    // Those who move by command walk between the points of the fence and need it standing.
    if (row.AI == int32_t(AI::CommandMove)) engine::Spawn(InBattle<BossFence>().BattleWalls("Stakes"));
    const LifeRef<Enemy> walker = stage.Spawn(row.Id, {0.5f, row.BigBoss ? 8 : 13.5f});
    walker->Hp = walker->_maxHp = Stage::kDummyHp;
    // Company for skills that need a friend nearby.
    stage.Dummy({1, 6});
    for (int second = 0; second < kSeconds && walker; ++second) {
      // Restored every second, the maximum too, so that the wall outlasts a minute of attacks and
      // skills that shrink it.
      stage.wall().Hp = stage.wall()._maxHp = Stage::kDummyHp;
      stage.Play(1);
      // Every fourth second a sixteenth is taken. Fifteen wounds lead it through nearly all its
      // hit points, past every threshold on the way, and leave it alive.
      if (walker && second % (kSeconds / kWounds) == 0)
        stage.Hit(*walker, stage.hero(), int32_t(Stage::kDummyHp / (kWounds + 1)));
    }
    // Skills that answer to death get their chance here, before the lists are compared.
    if (walker) walker->Kill();
    stage.Play(0.5);
    for (const IntList* skills : {&row.Skill, &row.TriggerSkill, &row.ComboSkill})
      for (const int32_t skill : *skills) EXPECT_TRUE(used.contains(skill)) << row.Id << " " << skill;
    InBattle<BossFence>().Remove();
    ASSERT_TRUE(stage.Empties()) << row.Id;
  }
}

// The table above must keep up with the content.
TEST(EnemySkill, EveryOneOfTheMainLevelsIsInTheTable) {
  const BattleRun run;
  for (const DREnemy& enemy : Utils::Table::LoadAll<DREnemy>()) {
    if (enemy.Id > 2099) continue;  // those of the other modes have tests of their own
    // Exactly one row is asked for, so a skill entered twice fails as well as one left out.
    for (const IntList* skills : {&enemy.Skill, &enemy.TriggerSkill, &enemy.ComboSkill})
      for (int32_t skill : *skills)
        EXPECT_EQ(std::ranges::count(kSkills, skill, &SkillCase::skill), 1) << skill;
  }
}

}  // namespace
