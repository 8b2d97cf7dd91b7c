/*
 * Answers and updates the list of finished steps, saving after each change. GuideComplete can
 * write as well: an ID found only in LocalSave is appended, so later lookups end at the first
 * test.
 */
#include "data/tutorial/guide_progress.h"

#include "data/player/local_save.h"
#include "platform/analytics.h"
#include "util/contains.h"

bool GuideProgress::GuideComplete(int32_t id) {
  if (Contains(guideData->guideIds, id)) return true;
  if (!Contains(Global<LocalSave>()->guideIds, id)) return false;
  Append(id);
  return true;
}

// GuideComplete comes first, so a step that is carried over from the device is not reported here.
void GuideProgress::SetGuideID(int32_t id, const std::string& desc) {
  if (GuideComplete(id)) return;
  ChannelLogic::SendAdjustEvent("guide_completed");
  ChannelLogic::SendShuShuEvent("guide_completed", {{"guide_name", desc}, {"guide_id", std::to_string(id)}});
  Append(id);
}

void GuideProgress::SetSkipAllGuide() {
  guideData->SkipGuide = true;
  guideData.Save();
}

void GuideProgress::GMClearAllGuide() {
  guideData->guideIds.clear();
  guideData.Save();
}

void GuideProgress::GMDeleteGuide(int32_t id) {
  if (std::erase(guideData->guideIds, id) > 0) guideData.Save();
}

void GuideProgress::GMAddGuide(int32_t id) {
  if (!GuideComplete(id)) Append(id);
}

void GuideProgress::Append(int32_t id) {
  guideData->guideIds.push_back(id);
  guideData.Save();
}
