// Components that hide their object while a store reviews the installed version: IOSArraign on iOS only,
// ShieldArraign on every platform.
#include "app/standalone_game.h"
#include "framework/objects/component_base.h"

class IOSArraign : public ComponentBase {
  void Update() override {  // the list of reviewed versions may arrive after the object is shown
    if (Utils::SDK::IsIosArrarignState()) object().SetActive(false);
  }
  DESCRIBE()
};
REGISTER(IOSArraign);

class ShieldArraign : public ComponentBase {
  void CpnStart() override { object().SetActive(!Utils::SDK::IsArraignStateCurrentVersion()); }
  DESCRIBE()
};
REGISTER(ShieldArraign);
