#pragma once
// Flames grow in a fan beside the heroine, then fly one after another at one enemy and explode at every hit.
// Cards add flames, burning that spreads, fire hearts that burn where a flame has hit, and a dragon whose
// breath sweeps the field at intervals. Hearts can store the damage they deal and carry it to the dragon.
#include "battle/weapons/fire/fire_volley_weapon.h"

class Effect;
class FireDragonBullet;
class FireHeart;

class FireDragonWeapon : public FireVolleyWeapon<FireDragonBullet> {
 public:
  // Set in the template.
  int32_t fire_explode_buff_id = 2453;
  float BuffSpreadRadius = 0;
  std::string FireHeartRes;
  int32_t FireHeartMax = 10;
  float FireHeartSpawnRadius = 0;
  float FireHeartExplodeDmgFactor = 0;    // of a heart that the breath sets off
  int32_t TakeFireHeartLimitCount = 0;    // hearts that one breath can take up
  float DragonGirlTakeFireHeartTime = 0;  // seconds that a heart flies to the heroine
  Vec2 dragon_pos;
  std::string CallDragonShadowRes, CallDragonRes, CallDragonFireRes;  // shadow, head, breath
  float DragonGirlDragonFireInterval = 10;

  // Raised by cards and gems. A "Factor" is a share of origin_damage(), a "Param" a bonus on top.
  bool DragonGirlFireBuffAddExtBuff = false;  // explosions set survivors on fire
  float DragonGirlExplodeFireBuffChance = 0;  // that an explosion spreads a burn
  bool DragonGirlFireHeart = false;
  float DragonGirlFireHeartChance = 0;
  int32_t DragonGirlFireHeartCount = 0;
  float DragonGirlFireHeartDmgFactor = 0, DragonGirlFireHeartDmgParam = 0;
  float FireHeartExistTimeAdd = 0;
  bool DragonGirlFireHeartExplode = false;          // hearts store the damage they deal,
  float DragonGirlFireHeartExplodeMaxAddTimes = 0;  // up to this factor
  bool DragonGirlTakeFireHeart = false;             // a heart that has burnt out may fly to the heroine
  float DragonGirlTakeFireHeartChance = 0;
  float DragonGirlCallDragonDmgFactor = 0;
  int32_t CallDragonAttackCount = 0;  // sweeps of one breath
  int32_t CallDragonSound = 0;
  float GemDragonGirlBurnSpawnHeartChance = 0;  // that a kill leaves hearts
  float GemDragonGirlBurnDmgUpFactor = 0;

  // What the hearts have brought for the next breath.
  int32_t DragonGirlTakeFireHeartDmg = 0;
  int32_t CurrTakeFireHeartCount = 0;

  void SpawnFireHeart(Vec2 at);
  int32_t AgainstBurning(IAtkable& victim, int32_t dmg) const;
  void WeaponKillTarget(ActorBase& victim) override;
  void WeaponDestoryEvent() override;

 protected:
  void OnShown(const Shown& shown) override { shown.Get(Attr::RangeDamage, _explodeDmgFactor); }
  void OnEquip() override;
  void OnPick(int32_t type, const Pick& p) override;
  Task<> Fire() override;

 private:
  void SpawnBullet(float grow_seconds) override;
  void ShowShadow();
  Task<> ShowHead(float delay);
  Task<> Breathe(LifeRef<Effect> head, float delay);

  std::vector<LifeRef<FireHeart>> fireHearts;
  LifeRef<Effect> dragon_head_effct;
  DESCRIBE_MORE(FireVolleyWeapon<FireDragonBullet>, fire_explode_buff_id, BuffSpreadRadius, FireHeartRes,
                FireHeartMax, FireHeartSpawnRadius, FireHeartExplodeDmgFactor, TakeFireHeartLimitCount,
                DragonGirlTakeFireHeartTime, dragon_pos, CallDragonShadowRes, CallDragonRes,
                CallDragonFireRes, DragonGirlDragonFireInterval)
  LASTS_MORE(BaseWeapon, DragonGirlTakeFireHeartDmg, CurrTakeFireHeartCount)
};
