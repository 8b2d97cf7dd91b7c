#pragma once
// Which tutorial steps the player has been through. The record is stored on the server, so that it follows
// the account.
#include "data/core/stored_record.h"

struct GuideDataObject {
  bool SkipGuide = false;
  IntList guideIds;
  DESCRIBE(SkipGuide, guideIds)
};

class GuideProgress : public Feature {
 public:
  bool GuideComplete(int32_t id);  // also carries over a step that an older game kept on the device
  void SetGuideID(int32_t id, const std::string& desc);  // records and reports a step, once
  bool IsSkipGuide() const { return guideData->SkipGuide; }
  void SetSkipAllGuide();

  // For developers.
  void GMClearAllGuide();
  void GMDeleteGuide(int32_t id);
  void GMAddGuide(int32_t id);

  StoredRecord<GuideDataObject> guideData{"ClientGuide"};

 private:
  void Append(int32_t id);
};
