/*
 * Asks each waiting group at every update and calls back once it is over. EndCondition moves the
 * conditions gathered so far into a new group, which leaves the list empty for the next one.
 */
#include "framework/objects/asyn_condition.h"

#include <algorithm>

REGISTER(AsynConditionComponent);

void AsynConditionComponent::EndCondition(std::function<void()> allConditionFinalCallback,
                                          Owner callbackOwner, float timeoutRemove) {
  groups_.push_back({std::move(callbackOwner), std::move(allConditionFinalCallback), timeoutRemove, 0,
                     std::exchange(_checkList, {})});
}
void AsynConditionComponent::ForceClearCondition(const Living& callbackOwner) {
  auto it = std::find_if(groups_.begin(), groups_.end(), [&](auto& g) { return g.owner.Is(callbackOwner); });
  if (it != groups_.end()) groups_.erase(it);
}

bool AsynConditionComponent::Group::Over() {
  if (timeout > 0 && (curTime += Now().real_step) >= timeout) return true;
  if (!owner) return true;
  // A group without conditions is over at the first check.
  return std::all_of(conditions.begin(), conditions.end(), [](auto& holds) { return holds(); });
}
void AsynConditionComponent::Update() {
  std::vector<Group> over;
  // The old list is taken out and unfinished groups are put back, so a condition or callback may
  // add a group without upsetting the loop.
  for (auto& group : std::exchange(groups_, {})) {
    bool done = false;  // a condition that throws does not hold, and is asked again
    Guard("condition", [&] { done = group.Over(); });
    (done ? over : groups_).push_back(std::move(group));
  }
  for (auto& group : over) Guard("condition", group.callback);
}
