/*
 * Shows a fan of umbrellas, then replaces them one by one with umbrellas that fly and hit.
 * SpawnBullet fills witchUmbrellaBullets and sets need_spawn_count; Fire waits until the two
 * agree, glides each shown umbrella to its start, releases it and calls Shoot for the real one.
 * GuardTheWall is a separate loop, begun by a card, that goes straight to Shoot. The flags set in
 * OnPick are read at each shot and each touch, so a new card also affects umbrellas already in
 * flight through ApplyBuffs.
 */
#include "battle/weapons/wind/witch_umbrella_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/effects/effect.h"
#include "battle/scene/targets.h"
#include "battle/weapons/wind/witch_umbrella_bullet.h"

REGISTER(WitchUmbrellaWeapon);

namespace {

namespace Skill = Const::SkillType;

constexpr float kGlideSeconds = 1;
constexpr float kPuffSeconds = 0.2f;  // the puff shows so long before the glide ends

}  // namespace

void WitchUmbrellaWeapon::OnShown(const Shown& shown) {
  shown.Get(Attr::RangeDamage, weaponDmgParam);
  shown.Get(Attr::DamageDistance, _range);
}

void WitchUmbrellaWeapon::OnEquip() {
  _explodeRange = data->ExplodeRange;  // the panel's distance is the width of an umbrella
  beatBackPower += Gem(Skill::WitchUmbrellaHitbackUp);
}

void WitchUmbrellaWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::WitchUmbrellaDmgUp:
      dmgParam += p[1];
      break;
    case Skill::WitchUmbrellaHitback:
      beatBackPower += p[1];
      dizzy_buff_id_1s_chance = p[2];
      break;
    case Skill::WitchUmbrellaHurt:
      enable_hurt_deep_buff = true;
      break;
    case Skill::WitchUmbrellaMove:
      eff_speed_factor += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::WitchUmbrellaSlowTimeUp:
      enable_slow_buff_plus4 = true;
      break;
    case Skill::WitchUmbrellaSizeUp:
      WitchUmbrellaSizeUp = true;
      break;
    case Skill::WitchUmbrellaAmountUp:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::WitchUmbrellaCoolDmgUp:
      cool_hurt_deep_rate += p[1];
      break;
    case Skill::WitchUmbrellaChange:
      dmgParam += p[1];
      WitchUmbrellaChange = true;
      IgnoreInterceptBallistic = true;
      beatBackPower += p[3];
      break;
    case Skill::WitchUmbrellaBake:
      // The card's distance counts from the start height, while the guard works with a height on
      // the field. Range and amount are stored before the loop starts, as its first look needs
      // them.
      bake_unbrella_range = p[1] + kStartHeight;
      bake_unbrella_amount = p.n(2);
      Spawn(GuardTheWall());
      break;
    case Skill::WitchUmbrellaFire:
      enable_fire_umbrella = true;
      break;
    case Skill::WitchUmbrellaDizzy:
      dizzy_buff_id_2s_chance = p[1];
      break;
    case Skill::WitchUmbrellaFireMaxHp:
      enable_fire_buff_max_hurt_buff = true;
      break;
    case Skill::WitchUmbrellaExplode:
      enable_explode = true;
      frist_exploade_dmg_rate = p[5];
      break;
    case Skill::WitchUmbrellaSizeUp2:
      Effect_rangeModify += p[1];
      break;
    case Skill::WitchUmbrellaCoolDown:
      SetCoolDown(p[1]);
      break;
  }
}

void WitchUmbrellaWeapon::WeaponDestoryEvent() { witchUmbrellaBullets.Clear(); }

void WitchUmbrellaWeapon::ApplyBuffs(IAtkable& victim) {
  // The card's slow takes the place of the original one; a victim gets one of the two, not both.
  Afflict(victim, enable_slow_buff_plus4 ? slow_buff_plus4_id : origin_slow_buff_id, this);
  // The two stuns are tried separately, so one touch may bring both. A chance of 0 means that no
  // card gave it.
  if (dizzy_buff_id_1s_chance > 0) Afflict(victim, dizzy_buff_id_1s, this, dizzy_buff_id_1s_chance);
  if (dizzy_buff_id_2s_chance > 0) Afflict(victim, dizzy_buff_id_2s, this, dizzy_buff_id_2s_chance);
  if (enable_hurt_deep_buff) Afflict(victim, hurt_deep_buff_id, this);
  // What follows needs the fire umbrella; without it the WitchUmbrellaFireMaxHp card adds nothing
  // here.
  if (!enable_fire_umbrella) return;
  Afflict(victim, fire_umbrella_buff_id, this);
  if (enable_fire_buff_max_hurt_buff) Afflict(victim, fire_buff_max_hurt_buff_id, this);
}

Task<> WitchUmbrellaWeapon::Cast() {
  co_await Play("atk1");
  PlayLoop("atk2");
  SpawnBullet(AnimationLength("atk1"));
  // Taken before the charge, so the charge counts towards the least time: with a delay of 0.5 and
  // a charge of 0.3 seconds, 0.2 remain after the launch.
  const double earliest_end = Now().game + land_anim_delay;
  co_await Charge(AttackAnimAhead);
  Launch();
  co_await Until([this, earliest_end] { return !Firing() && Now().game >= earliest_end; });
  co_await Close("atk3");
}

void WitchUmbrellaWeapon::SpawnBullet(float grow_seconds) {
  // Set before the first Emit, because the last callback below takes one off for an umbrella that
  // does not come.
  need_spawn_count = size_t(Amount());
  for (int32_t i = 0; i < Amount(); ++i) {
    const Vec2 at = Position() + rotate_pos + Arc(i, Amount(), engine::AngleOf(-kUp)) * rotate_dis;
    const auto open = [=, this](WitchUmbrellaBullet& umbrella) {
      umbrella.object().PointRight(kUp);
      witchUmbrellaBullets.Add(umbrella, grow_seconds);
    };
    Emit<WitchUmbrellaBullet>(umbrella_effect_res, at, open, EntityType::Weapon,
                              [this] { --need_spawn_count; });
  }
}

// On the weapon's own frames, so that the umbrellas wait when she falls, and fly once she is revived.
Task<> WitchUmbrellaWeapon::Fire() {
  // If one of three umbrellas does not come, the count drops to 2 and the wait still ends. If none
  // comes, 0 >= 0 ends it and nothing is shot.
  co_await Until([this] { return witchUmbrellaBullets.size() >= need_spawn_count; });
  for (size_t i = 0; i < witchUmbrellaBullets.size(); ++i) {
    const Vec2 start = StartUnder(aim.First(int32_t(i)));
    // The shown umbrella may vanish during the waits below, so it is held by a LifeRef. The real
    // one is shot from the start point either way.
    const LifeRef<WitchUmbrellaBullet> shown = witchUmbrellaBullets[i];
    if (shown) engine::TweenMoveWorld(shown->object(), start, kGlideSeconds, {.ease = engine::Ease::Linear});
    // 0.8 seconds of glide, then the puff, then the last 0.2: the umbrella is released just as its
    // one-second glide ends.
    co_await Frames(kGlideSeconds - kPuffSeconds);
    PlayEffect(umbrella_effect_disappear_res, {.at = start});
    co_await Frames(kPuffSeconds);
    BattleEntityPool::Release(shown.Get());
    Shoot(start);
    co_await Frames(interval);
  }
  // Cleared after the loop, which indexes the list. Leftovers would count in the next cast's wait
  // and let it begin before its own fan is complete.
  witchUmbrellaBullets.Clear();
}

const std::string& WitchUmbrellaWeapon::UmbrellaRes() const {
  // The order decides when several cards are picked: fire goes before huge, and huge before the
  // larger size.
  if (enable_fire_umbrella) return fire_umbrella_res;
  if (WitchUmbrellaChange) return huge_umbrella_res;
  return WitchUmbrellaSizeUp ? sizeup_umbrella_res : ResName();
}

void WitchUmbrellaWeapon::Shoot(Vec2 start) {
  Emit<WitchUmbrellaBullet>(UmbrellaRes(), start, [this](auto& umbrella) { umbrella.Init(*this, kUp); });
}

Task<> WitchUmbrellaWeapon::GuardTheWall() {
  while (true) {
    const LifeRef<IAtkable> target =
        InBattle<Targets>().GetNewNearestEnemy(nullptr, AttackType(), bake_unbrella_range, damage());
    if (target) {
      Vec2 start;
      for (int32_t i = 0; i < bake_unbrella_amount; ++i) {
        // The target may die between two shots; the rest then start where the last one did. It was
        // alive at the check above, so the first shot has a start.
        if (target) start = StartUnder(target.Get());
        Shoot(start);
        co_await Delay(interval);
      }
    }
    // Also reached without a target, so that the loop waits between looks. After shooting, the
    // pause follows the last interval: 3 umbrellas at 0.2 seconds and a cooldown of 5 make 5.6
    // seconds until the next look.
    co_await Delay(bake_umbrella_cooldown);
  }
}
