/*
 * SpawnBullet fills the ring, CustomUpdate turns it, and Fire takes the balls out one by one and
 * throws them. A flying ball reads the card fields from here and calls SecondaryShoot for its
 * sparks. Enemy deaths arrive separately, through the battle's event.
 */
#include "battle/weapons/fire/fire_ball_weapon.h"

#include "battle/actors/actor_base.h"
#include "battle/battle.h"
#include "battle/weapons/fire/fire_ball.h"

REGISTER(FireBallWeapon);

namespace Skill = Const::SkillType;

void FireBallWeapon::OnShown(const Shown& shown) { shown.Get(Attr::RangeDamage, fireBallExplodeDmgFactor); }

void FireBallWeapon::OnEquip() {
  // The enemy's buffs are still on it when the battle tells of its death.
  TheBattle().OnEnemyDead.Add(this, &FireBallWeapon::OnEnemyDead);
}

void FireBallWeapon::WeaponDestoryEvent() { fireBalls.Clear(); }

void FireBallWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::HuoQiuChongJi:
      dmgParam += p[1];
      break;
    case Skill::HuoQiuBaoPo:
      fireBallExplodeDmgParam += p[1];
      break;
    case Skill::LianZhuHuoQiu:
    case Skill::LianZhuHuoQiu3:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::HuoQiuBaoFa:
      eff_explodeRange += p[1];
      break;
    case Skill::HuoQiuBaoRan:
      enable_fire_buff = true;
      break;
    case Skill::HuoQiuJingTong:
      dmgParam += p[1];
      SetCoolDown(p[2]);
      break;
    case Skill::MengLieRanShao:
      hitBuffs.Add(ext_fire_buff_id);
      break;
    case Skill::ShenTongHuoYan:
      EffectpassthroughAmout += p.n(1);
      break;
    case Skill::HuoHua:
      // Assigned, not added: a second pick replaces the number of sparks and their rate.
      divisionAmount = p.n(1);
      division_dmg_rate = p[5];
      break;
    case Skill::ChuanHuo:
      enable_dead_explode = true;
      break;
    case Skill::YanBaoShu:
    case Skill::QuXiaoXianZhi:
      EffectpassthroughAmout += p.n(1);
      enable_yan_bao_shu = true;
      break;
    case Skill::ChongJiXuanYun:
      hitBuffs.Add(giddy_buff_id, p[1]);
      break;
    case Skill::BaoZhaoRanShao:
      enable_fire_explode = true;
      break;
    case Skill::HuoQiuLengQue:
      SetCoolDown(p[1]);
      break;
  }
}

void FireBallWeapon::SpawnBullet(float grow_seconds) {
  rotate_timer = 0;
  // Four balls stand 90 degrees apart. The lower bound of 1 prevents a division by zero when there
  // are none.
  rotate_space = 360 / float(std::max(Amount(), 1));
  for (int32_t i = 0; i < Amount(); ++i) {
    // The art is chosen when the ball grows, but the ball asks for the flag at each hit. A ball
    // already in the ring when the card comes keeps its look and still explodes like a greater
    // one.
    Emit<FireBall>(enable_yan_bao_shu ? yan_bao_shu_res : ResName(), Position(), [=, this](FireBall& ball) {
      ball.Hover();
      fireBalls.Add(ball, grow_seconds, range());
    });
  }
}

void FireBallWeapon::CustomUpdate() {
  rotate_timer += Now().step;
  // The angle follows from the time since the ring was spawned: at 150 degrees a second, a full
  // turn takes 2.4 seconds.
  fireBalls.Orbit(Position() + rotate_pos, rotate_dis, rotate_timer * rotate_speed, rotate_space);
}

Task<> FireBallWeapon::Fire() {
  return Volley([this](int32_t) {
    // An empty ring gives null, and the shot is skipped. The aim is taken from the ball's own
    // place in the ring, not from the hero.
    if (FireBall* ball = fireBalls.Take())
      ball->Init(*this, Toward(ball->Position(), NearestEnemy(damage())));
  });
}

void FireBallWeapon::SecondaryShoot(Vec2 direction, Vec2 start, IAtkable& ignored) {
  Emit<Dart>(spark_res, start, [this, direction, spared = LifeRef<IAtkable>(ignored)](Dart& spark) {
    spark.Launch(*this, direction, {.jitter = true});
    spark.damage = Part(division_dmg_rate, division_dmg_eff);
    // The spark starts at the enemy just hit and would otherwise strike it at once.
    spark.Ignore(spared.Get());
  });
}

void FireBallWeapon::OnEnemyDead(ActorBase* enemy) {
  // Any burn counts, whoever lit it and whatever killed the enemy.
  if (!enable_dead_explode || !HasBuff(*enemy, BuffType::Burn)) return;
  Emit<DeadExplode>(yin_ran_explode_res, enemy->ActorPosCache,
                    [this](DeadExplode& blast) { blast.InitData(*this); });
}
