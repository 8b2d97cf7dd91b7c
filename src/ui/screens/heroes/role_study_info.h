#pragma once
// Unused: no screen of the game shows it.
// One line for an effect that a hero unlocks at a level, or a pet at a quality.
#include "ui/framework/screen.h"

namespace proto::inventory {
class Pet;
class Role;
}  // namespace proto::inventory

class RoleStudyInfo : public ComponentBase {
 public:
  // Nothing happens for an effect without a row: a DREquipmentEff for heroes, a DRPetEffect for pets.
  void SetData(const proto::inventory::Role& hero, int32_t level, int32_t effectId);
  void SetData(const proto::inventory::Pet* pet, int32_t quality, int32_t effectId);  // `pet` may be null
  void UpdateMask(const proto::inventory::Role& hero);

  Ref<Label> effAdd, unlockLevel, ExclusiveDesc, ExclusiveName;
  Ref<Image> ExclusiveIcon, bgImg, lockObj;
  Ref<Object> unlockObj, ExclusiveSkill, skillMask;
  std::vector<Sprite> bgSprite;  // locked, reached
  DESCRIBE(effAdd, unlockLevel, ExclusiveDesc, ExclusiveName, ExclusiveIcon, bgImg, lockObj, unlockObj,
           ExclusiveSkill, skillMask, bgSprite)

 private:
  void ShowLine(int32_t step, const std::string& descKey);
  int32_t level_ = 0;
};
