#pragma once
// The equipment effects of one hero: shields, heals, shock waves, magic fields, revivals and the like, each a
// row of EquipmentEff. The controlled hero gets those of the pieces that the player wears, and more as his
// passive weapons level up. Effects that hold from the start are applied when they are added; the others are
// listed and wait for an event. The sources are equipmeng_eff.cpp (the list) and equipmeng_eff_events.cpp.
#include <deque>

#include "battle/core/battle_types.h"
#include "battle/core/lasting.h"
#include "battle/equipment/equipmeng_eff_data.h"
#include "data/heroes/attri_origin_type.h"

class ActorBase;

class EquipmengEff : public Component, public Lasting {
 public:
  using Condition = EquipmentEffCondition;
  using Type = EquipmentEffType;

  std::vector<Row<DREquipmentEff>> TableShowDatas;  // every row that was added
  float MagicFieldDmgRate = 0;                      // percent of a field's own damage; 0 leaves it alone
  float MagicFieldRadiusRate = 0;                   // the same for its radius

  // False without such a row, and for bonuses on attack and hit points, which the hero's model has counted.
  bool AddEquEff(int32_t id, AttriOriginType::Type origin);
  // Those of equipment, relics and chips. All heroes share the plain attribute bonuses among them.
  void AddWornEffects(bool controlled);

  // The first listed effect that fits, or null.
  EquipmengEffData* GetData(Type type);
  EquipmengEffData* GetData(Condition condition, Type type);
  EquipmengEffData* GetSingleDataByCondition(Condition condition);
  const std::deque<EquipmengEffData>& Listed() const { return datas; }

  struct Revives {
    int32_t count = 0;  // per battle, summed over the effects
    float hpRate = 0;   // percent, of the last of them
    Row<DREquipmentEff> effect;
  };
  Revives GetRevives() const;

  // What the hero passes on. Kills, hurts, food and seconds come by his events.
  void Resurrected();
  void ShildDestory();
  void GetInspireBuff();
  void GetInvincibleState();
  void HappenCrit(ActorBase& target);
  void BulletHurtEvent();
  DESCRIBE()

 private:
  void OnCreate() override;
  void Update() override;
  Hero& hero() const;
  bool ApplyAtOnce(const EquipmengEffData& effect, AttriOriginType::Type origin);
  void GiveBuffsOfAll(Condition condition);

  void KillEnemy(Vec2 at, ActorType type);
  void KillNormalEnemy(Vec2 at);
  void DropKillRewards(Vec2 at);
  void BeHurt(int32_t dmg);
  void PickFood();
  void UpdateEquipmentEffect1S(float elapsed);

  std::deque<EquipmengEffData> datas;           // in the order added
  std::vector<EquipmentEffProgress> progress_;  // for the save: that of each
  IntList MonsterKill{0, 0, 0, 0};              // kills towards each reward
  LASTS(progress_, MonsterKill)
  void Gather() override;
  void Restored() override;
};
