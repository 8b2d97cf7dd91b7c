#pragma once
// The wall that the player defends; the battle is lost when its hit points run out. It crumbles in three
// steps, each with a picture of its own and a lower collision line, and it carries the player's wall skills:
// some change how hits are taken, others are weapons that fire when it is attacked or hurt. The sources are
// wall.cpp (hits and healing), wall_skills.cpp and wall_look.cpp.
#include <array>

#include "battle/actors/actor_base.h"
#include "battle/weapons/wall/wall_skill_trigger_type.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
class EquipWeaponsControler;
class Slider2D;
class WallBaseWeapon;
struct DRSkillValue;
struct DRWall;
struct DRWallSkill;
struct SaveFightData;

enum class WallHurtStaus { Intact = 1, Worn, Damage, SevereDamage, Death };

class Wall : public ActorBase {
 public:
  Ref<EquipWeaponsControler> weaponControl;
  Ref<engine::Image> WallImg;
  Ref<engine::Image> WallMask;  // the same picture in the flash colour
  Ref<engine::Image> WallPedestalImg;
  std::vector<Ref<engine::Image>> WallHeroPedestalImg;
  Ref<Slider2D> HpBar;
  Ref<Object> BarRoot;  // the right end of the full bar
  Ref<engine::Label> dmgText;

  Row<DRWall> dRWall;
  float originalPositionInEnemySpaceY = 0;  // world y of its top edge: enemies below it are hidden by it
  bool collisionInjury = true;              // enemies that touch it hurt it,
  bool collisionDeath = false;              // or bring it down at once
  float curFireDmgParam = 0;                // bonus on all fire damage

  // What its skills have set.
  float EscapeInjuryCount = 0;    // so many first hits are ignored
  int32_t DmgDownAmount = 0;      // taken off every hit
  float DmgZeroProbability = 0;   // of ignoring a hit
  float DmgZeroDuration = 0;      // seconds without damage once it is down to a quarter
  float EnemyunderAttackPro = 0;  // chance of striking back,
  float EnemyDmgParam = 0;        // with this share of the attacker's attack
  int32_t EnemyDmgAddBuffID = 0;  // put on every attacker
  float EnemyRepelPro = 0;
  float EnemyRepelDistance = 0;
  float BulletBackPro = 0;

  void InitData();  // once, after it has been placed
  void SetSaveData(const SaveFightData& data);
  void AddWallSkinSkill();
  void ManualTriggerWeapon(WallSkillTriggerType trigger, int32_t weaponID);  // also after its fall

  Vec2 WallPos() const { return wallPos_; }  // the line from which enemies measure their reach
  float WallHpRate() const;
  WallHurtStaus GetWallHurtStaus() const;

  int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) override;
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) override;
  int32_t BuffDamage(BuffData& data) override { return IsDmgZero ? 0 : ActorBase::BuffDamage(data); }
  int32_t WallTakeDmg(ActorBase& atker, int32_t dmg);  // what is left of a hit after its skills
  void WallRecoveryHp(int32_t addHp);
  void SetWallMaxHp(int64_t value);
  int64_t UnspoiltMaxHp() const { return _maxHp + taken_; }  // before enemies have lowered it
  void UpdateDmgDownAmount(int32_t amount);  // a weapon's temporary reduction; the sum stays at 0 or more
  int32_t DmgDownAmount_Total() const { return DmgDownAmount + DmgDownAmount_Extra; }

  void PopText(int32_t realDmg);  // the number, the flash and the shake of a hit
  void RefreshWallHp();
  void UpdateWallData() { RefreshWallHp(); }

  bool IsHero() const override { return true; }
  void OnDead(KillType killtype, BaseWeapon* weapon) override;
  void UpdateHeadBar() override;
  void CustomUpdate(float elapsed) override;
  void Update1S(float elapsed) override;
  DESCRIBE_MORE(ActorBase, weaponControl, WallImg, WallMask, WallPedestalImg, WallHeroPedestalImg, HpBar,
                BarRoot, dmgText)
  LASTS_MORE(ActorBase, _maxHp, taken_, WallUnderAttackCount, DmgDownAmount_Extra, DmgZeroDuration, IsDmgZero,
             lostSinceRoar_, IsPlayHpDown75Voice, IsPlayHpDown25Voice)
  void Restored() override;

 private:
  void OnTriggerStay(engine::Collider& other) override;
  void WallAttackedTrigger(ActorBase& enemy);
  int32_t WallHurtTrigger(int32_t dmg);
  void UpdateLastStand(float elapsed);

  void InitWallSkill();
  void NotEquipWeapon(WallSkillTriggerType trigger, const DRSkillValue& value);
  void EquipWeapon(const DRWallSkill& skill, const DRSkillValue* value, WallSkillTriggerType trigger);
  void AddEquipToWallSkill();
  void InitRuinsSkills();
  void SetRuinsBuff(bool first);
  void CheckRoaringBuff();

  void InitLook();
  void CheckWallChange();
  void PopAtBar(PopTextType type, int32_t amount, float offsetX);
  void UpdateHurtEffect(float elapsed);
  void PlayLowHpVoices();

  std::array<std::vector<Ref<WallBaseWeapon>>, kWallSkillTriggerTypes> WallWeapons;  // by trigger
  int64_t taken_ = 0;  // from its maximum, for the rest of the battle
  int32_t WallUnderAttackCount = 0;
  int32_t DmgDownAmount_Extra = 0;
  bool IsDmgZero = false;  // the last stand is running

  bool IsCanChooseRuinsBuff = false;  // it alternates between two buffs
  bool IsRuinsFirstBuff = false;
  bool IsCanRoaringBuff = false;  // its losses inspire the fire heroes
  int64_t lostSinceRoar_ = 0;     // apart from ActorLossHp, which answers the meteor weapon
  Ticker ruinsInterval_{5};

  Vec2 wallPos_;
  Vec2 originalPosition;  // of the picture, around which it shakes
  Ref<engine::BoxCollider> boxCollider;
  Vec2 WallColliderOffset;
  std::optional<WallHurtStaus> shownState_;
  float flashLeft_ = 0;  // seconds
  int32_t shakesLeft_ = 0;
  Ticker shakeStep_{0.05f};
  bool IsPlayHpDown75Voice = false;
  bool IsPlayHpDown25Voice = false;
};

// Mends the standing wall by a share of its full hit points. Food and whatever else heals the first hero does
// it too, because the wall is what enemies strike.
void MendWall(float share);
