#pragma once
// The entry to the offerwall, where players earn diamonds with third-party tasks. Its operator excludes
// players who hide their location or reset their device's advertising id.
#include "framework/objects/component_base.h"

class FreeDiamond : public GameComponent {
 public:
  Task<> OnClickTapjoy();

 private:
  void CpnStart() override;
  DESCRIBE()
  ACTIONS(OnClickTapjoy)
};

void StorageIntegralWall();  // saves both findings in the player's storage
