#pragma once
// The heartbeat of the player's data, which itself stands in the features, see global.h: what is due in each
// frame (listed in hub_frame.cpp), and the upkeep from the first main scene on.
#include "framework/client_entry.h"

class GlobalComponent : public IGameFrameworkComponent {
 public:
  void OnInitComponent() override;
  void RegisterUpdate();  // the main scene shows; only the first time counts
  const std::string& UserIdentifier() const { return user_identifier_; }  // of this installation, for reports
  DESCRIBE()

 private:
  void Update() override;
  void LateUpdate() override;
  void OnDestroy() override;
  bool hasCustomUpdate = false;
  std::string user_identifier_;
};

namespace ClientEntry {
inline Ref<GlobalComponent> GlobalHub() { return Find<GlobalComponent>(); }
}  // namespace ClientEntry
