#pragma once
// Base of the models that carry attributes outside battle: hero, guild member, pet, wall and war machine.
// It holds one store per attribute; the battle copies them into its actors.
#include <cstdint>
#include <map>

#include "data/heroes/actor_attribute.h"
#include "data/heroes/attri_origin_type.h"

struct PieceTotals;

class BaseModel {
 public:
  using Origin = AttriOriginType::Type;

  const std::map<ActorAttribute, AttriOriginType>& Data() const { return AttributeData; }

  // An unknown attribute logs an error, changes nothing and reads as 0.
  void SetData(ActorAttribute type, Origin origin, float value);
  void UpdateData(ActorAttribute type, Origin origin, float addValue);
  float GetData(ActorAttribute type, Origin origin = Origin::All) const;
  void ResetData();

  // Whether an effect on this attribute, its row's Param1, counts here. All others are left to the battle.
  static bool WornEffectCounts(float attribute);
  static bool PetEffectCounts(float attribute);

 protected:
  BaseModel();

  float RatedAtk() const;  // total Ap and the bonus on equipment, times (1 + total ApRate)
  float RatedHp() const;   // total MaxHp times (1 + total MaxHpRate)
  void SetAtkAndHp(Origin origin, float atk, float hp);
  void SetPieces(Origin origin, const PieceTotals& worn);  // with those of their effects that count here
  void ClearEffects(Origin origin);

 private:
  std::map<ActorAttribute, AttriOriginType> AttributeData;
};
