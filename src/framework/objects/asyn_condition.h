#pragma once
// Calls back when a group of conditions holds: AddCondition for each, then EndCondition for the group.
#include "framework/client_entry.h"

class AsynConditionComponent : public IGameFrameworkComponent {
 public:
  void AddCondition(std::function<bool()> checkConditionFunc) {
    _checkList.push_back(std::move(checkConditionFunc));
  }
  // Also called when the time is over (real seconds; 0: never) or the owner has ended.
  void EndCondition(std::function<void()> allConditionFinalCallback, Owner callbackOwner,
                    float timeoutRemove = 0);
  void ForceClearCondition(const Living& callbackOwner);  // its first group goes without a call
  DESCRIBE()

 private:
  struct Group {
    Owner owner;
    std::function<void()> callback;
    float timeout, curTime;
    std::vector<std::function<bool()>> conditions;
    bool Over();
  };
  void Update() override;
  std::vector<std::function<bool()>> _checkList;  // of the group being built
  std::vector<Group> groups_;
};

namespace ClientEntry {
inline Ref<AsynConditionComponent> AsynCondition() { return Find<AsynConditionComponent>(); }
}  // namespace ClientEntry
