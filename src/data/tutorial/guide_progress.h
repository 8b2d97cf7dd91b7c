#pragma once
// Which guides the player has been through.
#include "data/core/stored_record.h"

struct GuideDataObject {
  bool SkipGuide = false;
  IntList guideIds;
  DESCRIBE(SkipGuide, guideIds)
};

class GuideProgress : public Feature {
 public:
  StoredRecord<GuideDataObject> guideData{"ClientGuide"};
};
