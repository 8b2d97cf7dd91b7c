#pragma once
// A temporary ally that a summon weapon places on the field, such as a ghost or a puppet. It stands still,
// carries one weapon of its own and dies by damage or by age. Enemies that touch it attack it.
#include "battle/actors/actor_base.h"

class EquipWeaponsControler;
class Slider2D;
class SpineAnimation;
class SummonBaseWeapon;
struct DRSkillSummon;

class SummonItem : public ActorBase {
 public:
  // Set in the template.
  Ref<EquipWeaponsControler> weaponControl;
  Ref<Slider2D> HpBar;
  Ref<SpineAnimation> Spine;  // optional

  Row<DRSkillSummon> SummonTable;
  Ref<SummonBaseWeapon> OwnerWeapon;
  std::string Look;               // its template
  float LifeTime = 0;             // seconds
  float curLifeTime = 0;          // seconds lived
  bool IsDivisionSummon = false;  // it has split off a dying unit
  bool IsAttractEnemy = false;    // it is taunting
  bool CameBack = false;          // into a continued fight: what it does on arrival is done

  void SetData(Row<DRSkillSummon> table, SummonBaseWeapon& weapon);  // starts a life
  using ActorBase::SetData;
  // False if it has no such animation. `done` is not called for a loop.
  bool PlaySummonAni(const std::string& name, bool isLoop, std::function<void()> done = {});
  void SummonKill() { OnDead(KillType::Default, nullptr); }
  void SummonRecoveryHp(float AddHpRate);  // heals 1 + AddHpRate times its maximum
  void SummondivisionMark();               // and makes it small
  void SummonLifeTime(float rate) { LifeTime *= rate; }
  void SetSummonHp(int64_t value);

  bool IsHero() const override { return true; }
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) override;
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) override;
  void OnDead(KillType killtype, BaseWeapon* weapon) override;
  void UpdateHeadBar() override;
  void CustomUpdate(float elapsed) override;
  DESCRIBE_MORE(ActorBase, weaponControl, HpBar, Spine)
  LASTS_MORE(ActorBase, _maxHp, _atk, LifeTime, curLifeTime, IsDivisionSummon, IsAttractEnemy)
  void Restored() override;

 private:
  void OnTriggerStay(engine::Collider& other) override;
  void EquipWeapon(int32_t id);
  void PopAtHead(PopTextType type, int32_t amount) const;
};
