/*
 * Turns cards and gems into the settings of the dragons and emits them. Fire runs a volley in
 * which each shot takes its own aim and sends either a fan or one grown dragon. Shoot and
 * SecondaryShoot also serve the darts, which call them from their hits to burst or split, so a
 * change there reaches more than the fan.
 */
#include "battle/weapons/ice/ice_dragon_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/weapons/ice/ice_dragon_bullets.h"
#include "tables/skill_tables.h"
#include "util/table.h"

REGISTER(IceDragonWeapon);

namespace Skill = Const::SkillType;

// A gem may bring shards without the card, which says how strong they are.
void IceDragonWeapon::OnEquip() {
  AddBingLingCount = int32_t(Gem(Skill::AddBingLingCount));
  if (const auto card = Utils::Table::Load<DRSkillValue>(Skill::BingLongFenLie))
    division_dmg_rate = card->Param5;
}

void IceDragonWeapon::OnPick(int32_t type, const Pick& p) {
  switch (type) {
    case Skill::BingLongZengfu:
      dmgParam += p[1];
      break;
    case Skill::BingLongLianFa:
      EffectAmount += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::BingLongFenLie:
      // Assigned, so gem shards are held apart in AddBingLingCount, where this card cannot wipe
      // them out. The dragon adds both at launch: a card of 2 and a gem of 1 give 3 shards.
      divisionAmount = p.n(1);
      break;
    case Skill::JiHanBingLong:
      dmgParam += p[1];
      _buffID = freeze_buff_id;
      break;
    case Skill::BingLongGuanChuan:
      dmgParam += p[1];
      EffectpassthroughAmout += p.n(2);
      break;
    case Skill::BingLongChongji:
      _knockBack *= p[1];
      EffectpassthroughAmout += p.n(2);
      break;
    case Skill::Binglingzengfu:
      division_dmg_eff += p[1];
      break;
    case Skill::zhuguzhihan:
      hitBuffs.Add(cool_hurt_buff_id);
      break;
    case Skill::zhugubingling:
      divisionBuffs.Add(cool_hurt_buff_id);
      break;
    case Skill::zhongbingzhui:
      dmgParam += p[1];
      // Here the parameter is a share to add, while the knock-back card above gives a whole
      // factor. A p[2] of 0.2 makes the speed 1.2 times as high, and a second such card 1.44
      // times.
      speedModify *= 1 + p[2];
      EffectpassthroughAmout += p.n(3);
      break;
    case Skill::binglingguanchuan:
      division_passthroughAmout += p.n(1);
      break;
    case Skill::qianghuabinglong:
      enable_UpgradeDragon = true;
      break;
    case Skill::binglongqishe:
      eff_bullect_count += p.n(1);
      dmgParam += p[2];
      break;
    case Skill::binglingdongjie:
      divisionBuffs.Add(division_freeze_buff_id);
      break;
    case Skill::binglongmabi:
      palsy_dmg_rate = p[1];
      break;
    case Skill::binglongfanzhe:
      enable_bullet_return = true;
      break;
    case Skill::binglongbingshuang:
      ice_nova_dmg = Part(p[5]);
      break;
    case Skill::binglongchuantou:
      EffectpassthroughAmout += p.n(1);
      break;
    case Skill::binglonglengque:
      SetCoolDown(p[1]);
      break;
    case Skill::FrostClawCoolDown:  // a card of the frost claw
      SetCoolDown(p[2]);
      break;
  }
}

Task<> IceDragonWeapon::Fire() {
  // The kind of dragon is copied when the volley starts, so all its shots are alike even if the
  // card arrives between two of them. The size of the fan is read at each shot.
  return Volley([this, grown = enable_UpgradeDragon](int32_t) {
    const Vec2 direction = Toward(Position(), aim.Unspent());
    if (grown) return ShootUpgrade(direction);
    // The count holds only the further dragons, hence <=: 0 still sends one, 2 send three.
    for (int32_t i = 0; i <= eff_bullect_count; ++i) Shoot(Fan(direction, i, angle), Position(), nullptr);
  });
}

void IceDragonWeapon::Shoot(Vec2 direction, Vec2 start, IAtkable* ignored) {
  // The callback keeps a LifeRef instead of the bare pointer, so a victim who is gone when it runs
  // is not reached through a dangling pointer.
  Emit<IceDragonBullet>(ResName(), start,
                        [this, direction, spared = LifeRef<IAtkable>(ignored)](auto& dragon) {
                          dragon.Init(*this, direction);
                          dragon.Ignore(spared.Get());
                        });
}

void IceDragonWeapon::SecondaryShoot(Vec2 direction, Vec2 start, IAtkable* ignored) {
  Emit<IceDragonDivisionBullet>(DivisionRes, start,
                                [this, direction, spared = LifeRef<IAtkable>(ignored)](auto& shard) {
                                  shard.Init(*this, direction);
                                  shard.Ignore(spared.Get());
                                });
}

void IceDragonWeapon::ShootUpgrade(Vec2 direction) {
  Emit<IceDragonUpgradeBullet>(UpgradeDragonRes, Position(),
                               [this, direction](auto& dragon) { dragon.Init(*this, direction); });
}
