#pragma once
// Unused: no code calls it.
// Calls back when a group of conditions holds: AddCondition for each, then EndCondition for the group.
#include "framework/client_entry.h"

class AsynConditionComponent : public IGameFrameworkComponent {
 public:
  void AddCondition(std::function<bool()> checkConditionFunc) {
    _checkList.push_back(std::move(checkConditionFunc));
  }
  // The callback also runs on time-out (real seconds; 0: never) or when the owner is destroyed.
  void EndCondition(std::function<void()> allConditionFinalCallback, Owner callbackOwner,
                    float timeoutRemove = 0);
  // Drops the owner's first group without calling back.
  void ForceClearCondition(const Living& callbackOwner);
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
