/*
 * Chooses the targets of the held laser and applies its cards. Cast plays the animations around
 * the shot; Fire picks targets, emits the laser and, with the missile card, sends pairs along it.
 * The laser calls ReGetTargets at its ticks, so the target list and the main position are shared:
 * this class fills them and the laser reads them.
 */
#include "battle/weapons/laser/magic_laser_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/projectiles/dart.h"
#include "battle/scene/targets.h"
#include "battle/weapons/laser/magic_laser.h"

REGISTER(MagicLaserWeapon);

namespace Skill = Const::SkillType;

void MagicLaserWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::DurationDamage, weaponDmgParam);
  shown.Get(Attr::PassTimes, _dmgInterval);
  // The interval has to be read before this, as the duration is a number of ticks: 10 ticks of 0.2
  // seconds last 2 seconds.
  if (float ticks = 0; shown.GetValueByType(Attr::DamageTimes, ticks)) _duration = _dmgInterval * ticks;
}

void MagicLaserWeapon::OnEquip() {
  add_reflect_laser_dmg_factor = Gem(Skill::LineDmgUp);
  dmgParam += Gem(Skill::GemMagicLaserDmgUp);
  effectExistTimeRate += Gem(Skill::GemMagicLaserTimeUp);
  TriggerRangeRate += Gem(Skill::GemMagicLaserTriggerRange);
  MagicLaserEnemyDmgDownChance += Gem(Skill::MagicLaserEnemyDmgDown);
}

void MagicLaserWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::NengLiangZengFu:
    case Skill::AoShuZengFuA:  // a card of the arcane blades
    case Skill::AoShuZengFuB:
    case Skill::AureoleLaserDmgUp:  // a card of the aureole
      dmgParam += p[1];
      break;
    case Skill::SheXianYanXu:
      effectExistTime += _dmgInterval * p[1];
      break;
    case Skill::JiaoDian:
      main_target_dmg_eff += p[1];
      break;
    case Skill::JiaoDianBaoPo:
      is_exploade = true;
      break;
    case Skill::SheXianZheShe:
      EffectAmount += p.n(1);
      // The strongest share counts and shares do not add up: 0.3 and then 0.5 leave 0.5. The
      // freezing card below raises the same value.
      reflect_laser_dmg_factor = std::max(reflect_laser_dmg_factor, p[5]);
      break;
    case Skill::JiaoDian2:
      main_target_step_dmg_max_eff = p[1];
      break;
    case Skill::ZhiDaoFeiDan:
      bullet_dmg = origin_damage();
      break;
    case Skill::JuJiaoFanwei:
      Effect_TriggerRange += p[1];
      new_target_time += p[2];
      break;
    case Skill::SheXianYingYan:
      _buffID = fire_buff_id;
      break;
    case Skill::SheXianDongJieZheShe:
      main_target_freeze_add_amount = true;
      reflect_laser_dmg_factor = std::max(reflect_laser_dmg_factor, p[5]);
      break;
    case Skill::SheXianJiTui:
      _knockBack = knock_back;
      break;
    case Skill::SheXianCooldown:
      SetCoolDown(p[1]);
      break;
    case Skill::MagicLaserDmgUpWhenKill_Skin:
      MagicLaserDmgUpWhenKill_Skin_Param += p[1];
      break;
  }
}

Task<> MagicLaserWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  Launch();
  co_await Hold(duration());
  co_await Close("atk3");
}

Task<> MagicLaserWeapon::Fire() {
  aroundActors.Clear();
  curr_main_target_pos = {};
  // Comes before the laser is emitted, because its InitData copies the main target's position.
  ReGetTargets();
  Emit<MagicLaserEffect>(ResName(), Vec2(), [this](MagicLaserEffect& laser) {
    laser.InitData(*this);
    magicLaser = laser;
  });
  if (bullet_dmg != 0) co_await StartShoot();
}

// ---- Targets

void MagicLaserWeapon::ReGetTargets() {
  IAtkable* main = aroundActors.First();
  // A main target is given up when it is gone, or when it both cannot be searched and has less
  // than 1 expected health. Either one alone does not release it.
  const bool keeps = main && !(main->CannotSearech() && main->ExpectHp < 1);
  const bool one_more = keeps && main_target_freeze_add_amount && HasBuff(*main, BuffType::Freeze);
  // The further targets go too, since the bends start from the main one.
  if (!keeps) aroundActors.Clear();
  aroundActors.Refill(1, [this] { return GetMainTarget(); });
  // With nobody found, the old position stays, and the laser rests there.
  if (!IsMainTargetAlive()) return;
  // A frozen main target raises an amount of 3 to 4 for this choice only.
  aroundActors.Refill(Amount() + (one_more ? 1 : 0), [this] { return RandomEnemy(0); });
  curr_main_target_pos = aroundActors.First()->ActorPosCache;
}

// An enemy at the origin has not been placed yet.
IAtkable* MagicLaserWeapon::GetMainTarget() const {
  IAtkable* target = InBattle<Targets>().GetNearestEnemy(AttackType(), 0, triggerRange());
  return target && target->ActorPosCache != Vec2() ? target : nullptr;
}

// ---- Missiles

Task<> MagicLaserWeapon::StartShoot() {
  constexpr Vec2 kBeside{0.2f, 0};
  // A duration of 1 second and an interval of 0.25 give four pairs, the first at once. The
  // interval must be above 0, or the time would not advance.
  for (float time = 0; time < duration(); time += bullet_interval) {
    // Asked anew for every pair, so the missiles follow the laser as it turns. While it is gone or
    // has no segment yet, the pair is skipped but the time runs on.
    if (const Vec2 direction = magicLaser ? magicLaser->Heading() : Vec2(); direction != Vec2()) {
      ShootBullet(direction, Position() - kBeside);
      ShootBullet(direction, Position() + kBeside);
    }
    co_await Delay(bullet_interval);
  }
}

void MagicLaserWeapon::ShootBullet(Vec2 direction, Vec2 start) {
  Emit<Dart>(BulletResName, start, [this, direction](Dart& missile) {
    missile.Launch(*this, direction, {.jitter = true, .life = bullet_duration});
    missile.damage = bullet_dmg;
    missile._speed = bullet_speed;
  });
}
