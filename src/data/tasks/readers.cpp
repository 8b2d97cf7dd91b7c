/*
 * Turns JSON texts into changes of the task features. Whole records replace what a holder has,
 * while updates go through a method of the feature that merges them.
 */
#include "data/tasks/readers.h"

#include "activity.pb.h"
#include "data/core/into.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/tasks.h"
#include "task.pb.h"
#include "user.pb.h"

void Readers::MainlineAnswer(const std::string& json) {
  // Here the node is wrapped in an answer; NoviceMainline gets it bare. Both end in the same
  // update.
  Global<Tasks>().UpdateMainline(FromJson<proto::task::RspMainlineTask>(json).node());
}
void Readers::TaskInfo(const std::string& json) { Into<&Tasks::TaskInfo>(json); }
void Readers::SevenDaysInfo(const std::string& json) { Into<&SevenDayChallenge::SevenDaysInfo>(json); }
void Readers::SevenDaysUpdate(const std::string& json) {
  // The update may have to wait for a fetch of the record, so it runs on its own.
  Spawn(Global<SevenDayChallenge>().UpdateSevenDays(json));
}
void Readers::TaskInfoUpdate(const std::string& json) {
  Global<Tasks>().UpdateTask(FromJson<proto::task::TaskInfo>(json));
}
void Readers::NoviceMainline(const std::string& json) {
  Global<Tasks>().UpdateMainline(FromJson<proto::task::TaskNode>(json));
}
void Readers::NewbieInfo(const std::string& json) { Into<&NoviceGifts::NewbieInfo>(json); }
void Readers::SignInAward(const std::string& json) { Into<&SignIns::SignInAward>(json); }
