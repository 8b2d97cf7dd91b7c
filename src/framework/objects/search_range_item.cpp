/*
 * Sorts colliders into lists by tag as they enter and leave the trigger. ListFor picks the list
 * for both events, so removal finds the right one while the tags stay the same.
 */
#include "framework/objects/search_range_item.h"

#include "util/collections.h"

REGISTER(SearchRangeItem);

SearchRangeItem::Objects* SearchRangeItem::ListFor(const std::string& tag) {
  // An unset list name must not match colliders with an empty tag.
  if (tagName.empty() || tag.empty()) return nullptr;
  if (tag == tagName) return &TargetList;
  if (tag == tagSkillItemName) return &SkillAtkItemList;
  return tag == ThirdPartyName ? &ThirdPartyList : nullptr;
}
void SearchRangeItem::OnTriggerEnter(engine::Collider& other) {
  if (auto* list = ListFor(other.tag())) Utils::Collections::ListAdd(*list, other.object());
}
void SearchRangeItem::OnTriggerExit(engine::Collider& other) {
  if (auto* list = ListFor(other.tag())) Utils::Collections::ListRemove(*list, other.object());
}
