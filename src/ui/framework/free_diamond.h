#pragma once
// The entry to the offerwall, where players earn diamonds with tasks of others. Its operator wants none who
// hide where they are, or who change the advertising id of their device.
#include "framework/objects/component_base.h"

class FreeDiamond : public GameComponent {
 public:
  Task<> OnClickTapjoy();

 private:
  void CpnStart() override;
  DESCRIBE()
  ACTIONS(OnClickTapjoy)
};

void StorageIntegralWall();  // notes down for good what the device tells of both
