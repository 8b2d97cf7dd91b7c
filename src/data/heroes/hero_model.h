#pragma once
// The leading hero's attributes outside battle: Global<Heroes>().heroModel->Atk(). Equipment, pets, talents,
// gems, bonds and the wall lord each write their own origin. The battle copies the stores and applies the
// effect lists when a run starts.
#include "data/heroes/base_model.h"
#include "engine/core/ordered_map.h"
#include "util/table.h"

struct DRRole;
struct DRSkillValue;
class EquipModel;
namespace proto::inventory {
class Role;
}

class HeroModel : public BaseModel {
 public:
  Row<DRRole> RoleTable;  // null until the first update

  // Effect ids by source.
  IntList equipmentEffs, accessoryEffs, ChipEffs;
  IntList UnlockEquEffect;  // studies that the hero's level has unlocked
  IntList SkinEffect;       // at most one

  // The attack that the screens show: with slot bonuses, owned skins and war machines.
  int32_t Atk() const;
  // What it would be with `piece` worn on its part: what the pages promise for wearing, raising and merging.
  int32_t AtkWith(const EquipModel& piece) const;
  int32_t Hp() const;
  static std::vector<const DRSkillValue*> GetAllUnlockSkinSkillValues();
  static float GetUnlockSkinAttack();

  // Rebuilds everything but the origins that other features write. Null: the base values only.
  void UpdateNewHero(const proto::inventory::Role* role);

  // The steps of UpdateNewHero; each can run alone.
  void Init();
  void InitBaseData();
  void EquipUpdate();
  void AccessoryUpdate();
  void InitSupporData();
  void PetUpdate(bool active);
  void ChipUpdate();
  void SkinUpdate();

  void UpdateTalentAtk(float value);
  void UpdateGemData(ActorAttribute type, Origin origin, float value, bool IsSetData);
  void UpdatePetEffAttri(const IntList& effects, Origin origin);
  void SetSkinEff(int32_t id);

  void SendMaidian() const;  // reports attack and hit points to analytics

  // ---- Unused: nothing in the game reads these bonuses. Talents count through UpdateTalentAtk.
  IntFloatMap EvolvedData;  // attribute → bonus of talents and of privileges earned by videos
  void InitEvolvedDta();
  void UpdateEvolvedData(const IntFloatMap& newAtt);  // adds to EvolvedData
  void TalentUpdate();                                // writes EvolvedData into the origin Talent

 private:
  void AddKeyEvolved(int32_t id);
  template <class Piece>
  void Wear(const std::vector<Piece>& worn, Origin origin, IntList& effects);
};
