#pragma once
// Unused: no template of the game has it, and no code calls it.
// Keeps lists of the colliders inside its trigger, sorted by their tag.
#include "engine/physics/physics.h"
#include "framework/objects/component_base.h"

class SearchRangeItem : public ComponentBase {
 public:
  using Objects = std::vector<Ref<Object>>;
  Objects TargetList, SkillAtkItemList, ThirdPartyList;

  // The tags of the three lists. Without the first, all stay empty.
  std::string tagName, tagSkillItemName, ThirdPartyName;
  DESCRIBE(tagName, tagSkillItemName, ThirdPartyName)

 private:
  void OnTriggerEnter(engine::Collider& other) override;
  void OnTriggerExit(engine::Collider& other) override;
  Objects* ListFor(const std::string& tag);
};
