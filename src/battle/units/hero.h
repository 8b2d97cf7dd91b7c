#pragma once
// One fielded hero. He stands in his slot behind the wall while his weapons fire by themselves; the bar below
// him shows his element, his cooldown and how many of his cards were taken. The first hero of a battle also
// gains the run's experience and collects the drops. The guild hall uses the same class for figures without
// weapons. The sources are split like the sections below: hero.cpp, hero_attributes.cpp, hero_damage.cpp,
// hero_equipment.cpp.
#include "battle/actors/actor_base.h"
#include "battle/units/passive_additions.h"
#include "battle/weapons/weapon_types.h"
#include "engine/assets/template.h"

namespace engine {
class Image;
class Label;
}  // namespace engine
class DarkViewMask;
class EquipmengEff;
class EquipWeaponsControler;
class HeroActiveSkills;
class HeroAnimation;
class Slider2D;
class SpineAnimation;
struct DRFightLevelExp;
struct DRRole;
struct DRWeapon;
struct SaveFightData;
struct WeaponTurntablePool;

class Hero : public ActorBase {
 public:
  // ---- Set-up, weapons and the frame

  Ref<EquipWeaponsControler> weaponControl;
  Ref<HeroAnimation> heroAnim;
  Ref<Slider2D> HpBar;               // shown only while he is hurt
  Ref<Slider2D> ActionBar;           // cooldown of the main weapon
  Ref<engine::Image> attributeBack;  // the element of the main weapon
  Ref<engine::Image> weaponIcon;
  Ref<engine::Label> level_txt;
  Ref<SpineAnimation> levelupAnim;
  Ref<Object> SuperSkillEffect, VoiceEffect;
  engine::Prefab guidePerfab, BlackMask;

  Row<DRRole> roleTable;
  int32_t EquipID = 1;  // the card pages read these two
  bool Surprise = false;
  double lastPickParkourTime = 0;

  // `ready` is called when the main weapon has arrived, or has failed to.
  void InitTowerHero(Row<DRRole> role, std::function<void()> ready = {});
  void InitGuildHero(Row<DRRole> role, std::string name);
  void SetSaveData(const SaveFightData& data);  // the controlled hero of a continued battle
  void RefreshEquipSkillData();                 // after the run's equipment skills have changed

  // With `action` it becomes the main weapon. A level below 0 keeps the weapon's own.
  void Equip(int32_t id, int32_t level, bool action, std::function<void(BaseWeapon*)> arrived = {});
  void InitAnimation(int32_t weaponId);
  void UpdateAction(float time, float cooldown);
  BaseWeapon* FirstWeapon() const;  // null until it has arrived
  BaseWeapon* GetWeapon(int32_t id) const;
  int32_t GetWeaponLevel(int32_t id) const;
  bool PickWeapon(Row<DRWeapon> weapon);
  int32_t SuperWeaponCount() const;
  std::vector<WeaponTurntablePool> GetTurntablePools() const;
  void GetTurntableResults(const IntList& ids);
  void GM_AddWeapon(int32_t id);
  void UpdateEquipWeaponSlotState();  // applies the developer console's slot overrides

  Vec2 FaceDir();  // the stick's direction, else the last one
  void SetDarkView();
  void ShowVoiceEffect();
  void CheckBattleGuide();
  void UpdateNearstEnemy(ActorBase* enemy);
  void AddWeaponEntity(ActorEntity& entity) override;
  void RemoveWeaponEntity(ActorEntity& entity) override;

  bool IsHero() const override { return true; }
  void OnCreate() override;
  void OnShow(const std::any& userData) override;
  void CustomUpdate(float elapsed) override;
  void Update1S(float elapsed) override;
  void Moving(Vec2 velocity) override;
  void PlayHeroAttackAnim(std::function<void()> onComplate) override;
  void UpdateHeadBar() override;

  // ---- Attributes and run levels

  int32_t Level = 1;                // of the run
  int32_t Exp = 0;                  // within that level
  int32_t tower_hero_level = 1;     // shown on the bar: 1 plus the cards of his role
  int32_t TempCritProb = 0;         // per mille
  float pickRange = 1;              // without bonuses
  IntList UnLockWeaponInPoolDatas;  // weapons that equipment adds to the offers

  int32_t Atk() const override;
  float Speed() const override;
  int32_t CritProb() const override;
  float ApReducePercent() const override;
  float BulletDmgRate() const override;
  float RoleCoefficient() const override;
  float GetBuffData(ActorAttribute type) const override { return buff.GetBuffData(type); }
  float HpRecoverValue() const;
  float HpRecoverPercent() const;
  float PickRange() const;
  void UpdateHeroData(bool resetHp);  // after the attribute store has changed

  // A weapon id of 0 asks for the additions of all weapons only.
  void PassiveLvUp(const IntList& weapons, PassiveType type, float addition) override;
  float GetAddtionData(PassiveType type, int32_t weaponID = 0, float modify = 1) const override;
  float GetAdditionRatioAdd(float value, PassiveType type, int32_t weaponID = 0,
                            float modify = 1) const override;
  float GetAdditionRatio(float value, PassiveType type, int32_t weaponID = 0,
                         float modify = 1) const override;

  void UnLockWeaponSpecialEff(int32_t weaponID, const std::vector<bool>& gear);  // never turns one off
  const std::vector<bool>* GetWeaponSpecialEff(int32_t weaponID) const override;
  void UnLockPassiveStar(int32_t weaponID, int32_t maxLevel) { weaponPassiveLevUp.Set(weaponID, maxLevel); }
  int32_t GetUnlockPassiveMaxLevel(int32_t weaponID) const override {
    return weaponPassiveLevUp.Get(weaponID);
  }
  void UnLockWeaponAddPool(int32_t weaponID);

  int32_t AddExp(float exp);  // returns the number of level-ups
  void LevelUp();
  void GM_AddLevel() { NextLevel(); }
  int32_t FullExp() const;
  int32_t SpecifySkillCount() const;    // unused, like the next
  const IntList& WeightsSkill() const;  // two columns of the level table

  // ---- Damage, death and revival

  Event<int32_t> OnHurt;  // with the damage taken; equipment effects listen to this and the next
  Event<float> OnSecond;
  Event<Vec2, ActorType> OnKillEnemy;  // the battle raises these two on the controlled hero
  Event<> OnPickFood;

  std::string InvincibleRes;  // the effect of revive protection and adrenaline
  float resurrectionRepelDis = 1.5f;
  float resurrectionRepelRadius = 3.5f;

  bool God() const { return god || petGod; }
  void SetGod(bool on, float spdUp);  // a pet's protection
  void PickAdrenaline(float seconds);
  void Resurrection(float hpRate);  // percent
  void KillSelf() { Hurt(INT32_MAX); }

  int32_t TakeDamage(ActorBase& atker, int32_t dmg, BaseWeapon* weapon, PopTextType type) override;
  int32_t TakeDamage(ActorBase& atker, int32_t dmg, const HurtAttriData& data, BaseWeapon* weapon) override;
  void Hurt(int32_t dmg) override;
  void HpClear(BaseWeapon* weapon) override;
  void OnDead(KillType killtype, BaseWeapon* weapon) override;
  bool CheckBuffAdd(int32_t buffID) override;

  // ---- Equipment

  Ref<EquipmengEff> EquEff;
  Ref<HeroActiveSkills> activeSkills;

  void UnLockEquipEff(int32_t equipEffId) override;
  void ShildDestory() override;
  void GetInspireBuff(const DRBuff& row) override;
  void GetInvincibleState() override;
  void HappenCrit(ActorBase& target) override;
  void BulletHurtEvent() override;
  float HitDmgUpByHpValue(float& perHP) const override;
  float AdditionalDamage(int32_t& additional) const override;

  DESCRIBE_MORE(ActorBase, weaponControl, heroAnim, HpBar, ActionBar, attributeBack, weaponIcon, level_txt,
                levelupAnim, SuperSkillEffect, VoiceEffect, guidePerfab, BlackMask, pickRange, InvincibleRes,
                resurrectionRepelDis, resurrectionRepelRadius)

 private:
  // The figures of the set-up, on which UpdateHeroData builds.
  struct BaseFigures {
    int64_t maxHp;
    float speed;
  };
  void OnCollisionStay(engine::Collider& other) override;
  void ShowWeaponOnBar(const DRWeapon& weapon);
  void OnMainWeaponReady(int32_t roleLevel, BaseWeapon* weapon);
  CooldownCallback ActionBarCallback();

  void OnChooseSkill(int32_t skillId, int32_t skillType);
  bool NextLevel();
  bool AtLastLevel() const;
  void RewardLevelUp();

  bool Untouchable() const;
  bool AdmitHit();
  void AfterHit(int32_t damage);
  void PlayHurtEffect();
  void ShowAura(LifeRef<Effect> Hero::* slot, std::function<bool()> stillWanted);
  void UpdateProtection();

  BaseFigures base_{_maxHp, _speed};
  Ticker regeneration_{5};
  std::vector<LifeRef<ActorEntity>> AllWeaponEntitys;
  Ref<DarkViewMask> darkView_;
  SchedulerHandle voiceEnd_;

  Row<DRFightLevelExp> curLevUpTable;
  PassiveAdditions PassiveAdditionDatas;
  engine::OrderedMap<int32_t, PassiveAdditions> ExclusivePassiveAdditionDatas;  // by weapon id
  engine::OrderedMap<int32_t, std::vector<bool>> weaponSpecialEffDatas;
  IntMap weaponPassiveLevUp;

  bool petGod = false;
  float petModifySpd = 1;
  IntervalTime HurtEffectTime{0.45f};
  LifeRef<Effect> GodEffect, adrenalineEffect;
  double adrenalineEnd_ = 0;  // game time; 0 without adrenaline
  bool adrenalineFlickers_ = false;
};
