/*
 * Runs the life of a summoned ally. SetData fills in its figures from the table row and the owner
 * weapon, CustomUpdate ages it, and TakeDamage passes hits to the base class and then tells the
 * owner. Damage, age and SummonKill end in OnDead, which detaches the ally from weapon and battle
 * before its object returns to the pool.
 */
#include "battle/units/summon_item.h"

#include "battle/core/factors.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/summons.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/slider_2d.h"
#include "battle/weapons/summons/summon_base_weapon.h"
#include "framework/art/spine_animation.h"
#include "tables/skill_tables.h"

REGISTER(SummonItem);

namespace {
constexpr float kSplitOffSize = 0.5f;
}  // namespace

void SummonItem::SetData(Row<DRSkillSummon> table, SummonBaseWeapon& weapon) {
  // The object may come from the pool with the marks of an earlier life, so flags, size and
  // collider are all set anew.
  ResetLife();
  neverRetreat = true;
  IsDivisionSummon = false;
  IsAttractEnemy = false;
  CameBack = false;
  OwnerWeapon = weapon;
  SummonTable = table;
  ActorId = TheBattle().GetActorId();
  ActorPosCache = WPosition();
  Radius = actorCollider->radius;
  object().SetLocalScale(1);
  EnableCollider(true);

  curLifeTime = 0;
  LifeTime = table->LifeTime * weapon.durationRate();
  const float hp = table->HpValue * float(TheBattle().equip_atk) + table->BaseHp;
  // With HpValue 2, an equip_atk of 100, BaseHp 50 and an HpAddition of 1.2, the maximum is (2 *
  // 100 + 50) * 1.2 = 300. It must be set before SetSummonHp, which draws the bar against it.
  _maxHp = Trunc<int64_t>(hp * weapon.HpAddition());
  _atk = weapon.SummonAtk();
  SetSummonHp(_maxHp);
  EquipWeapon(table->Weapon);
  PlaySummonAni("idle", true);
}

void SummonItem::SummondivisionMark() {
  IsDivisionSummon = true;
  object().SetLocalScale(kSplitOffSize);
}

void SummonItem::Restored() {
  ActorBase::Restored();
  CameBack = true;
  // The scale is not among the lasting fields, so it is derived again from the flag.
  if (IsDivisionSummon) SummondivisionMark();
}

void SummonItem::EquipWeapon(int32_t id) {
  if (id > 0) weaponControl->EquipWeaponASync(id, {}, {.type = WeaponActorType::Summon});
}

bool SummonItem::PlaySummonAni(const std::string& name, bool isLoop, std::function<void()> done) {
  // False means that `done` was dropped, so a caller that depends on it must then act by itself.
  if (!Spine || Spine->Length(name) <= 0) return false;
  if (isLoop) {
    Spine->ClearEvent();
    Spine->PlayLoop(name);
    return true;
  }
  Spine->Play(name, [this, done = std::move(done)](const std::string&) {
    const std::function<void()> then = done;  // clearing the event destroys this closure
    Spine->ClearEvent();
    if (then) then();
  });
  return true;
}

void SummonItem::CustomUpdate(float elapsed) {
  if (IsDead || TheBattle().GameOver) return;
  curLifeTime += elapsed;
  // Hit points are checked here as well, which catches a loss that did not go through OnDead.
  if (Hp < 1 || curLifeTime >= LifeTime) SummonKill();
}

// ---- Hit points

void SummonItem::OnTriggerStay(engine::Collider& other) {
  if (IsDead || TheBattle().GameOver) return;
  if (auto* enemy = other.object().Find<Enemy>()) enemy->AttackAlly(*this);
}

int32_t SummonItem::TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) {
  if (IsDead) return 0;
  const int32_t dealt = ActorBase::TakeDamage(atker, dmg, weapon, type);
  PopAtHead(PopTextType::Wall, dealt);
  UpdateHeadBar();
  // The owner hears only of hits that cost hit points, though the number pops up for a zero too.
  if (dealt > 0 && OwnerWeapon) OwnerWeapon->OnTakeDmg(*this, atker);
  return dealt;
}

int32_t SummonItem::TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData&, BaseWeapon* weapon) {
  return TakeDamage(atker, dmg, weapon, PopTextType::None);
}

void SummonItem::SummonRecoveryHp(float AddHpRate) {
  const int64_t heal = MulCeil(AddHpRate + 1, _maxHp);
  SetSummonHp(std::min(_maxHp, Hp + heal));
  // Shows the whole heal, including what the cap at the maximum cuts off.
  PopAtHead(PopTextType::Treatment, Trunc(double(heal)));
}

void SummonItem::SetSummonHp(int64_t value) {
  Hp = value;
  UpdateHeadBar();
}

void SummonItem::UpdateHeadBar() {
  if (!HpBar) return;
  HpBar->object().SetActive(!IsDead);
  HpBar->SetState(float(std::clamp<int64_t>(Hp, 0, _maxHp)), float(_maxHp));
}

void SummonItem::PopAtHead(PopTextType type, int32_t amount) const {
  TheBattle().PopText(type, amount, HeadPos().x, HeadPos().y);
}

void SummonItem::OnDead(KillType killtype, BaseWeapon* weapon) {
  // A second death would release the object to the pool twice.
  if (IsDead) return;
  ActorBase::OnDead(killtype, weapon);
  EnableCollider(false);
  UpdateHeadBar();
  weaponControl->ClearEquipWeapon();  // which lets its taunted enemies go
  if (OwnerWeapon) OwnerWeapon->OnDead(*this);
  InBattle<Summons>().RemoveSummonItem(this);
  const auto release = [this] { BattleEntityPool::Release(this); };
  // Exactly one path releases: the end of the animation, or this call if there is no animation to
  // wait for. It comes last because the object may be reused afterwards.
  if (!PlaySummonAni("die", false, release)) release();
}
