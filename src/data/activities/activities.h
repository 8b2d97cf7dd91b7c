#pragma once
// Which activities run, and when.
#include <map>

#include "data/core/held.h"
#include "framework/enumerations/activities.h"
#include "util/table.h"

struct DRActivityList;
namespace proto::activity {
class ActivityInfoList;
}  // namespace proto::activity

struct OpenActivity {
  int32_t id = 0;
  Row<DRActivityList> row{};
  int64_t begin = 0, end = 0;
};

// For records that are a map `data` with one entry for each activity: stores the entry that an answer brings.
// Returns false and changes nothing if the record does not have that activity.
template <class Records, class Answer>
bool StoreEntry(Held<Records>& held, const Answer& answer) {
  if (!held->data().contains(answer.act_id())) return false;
  held.Change([&](Records& all) { (*all.mutable_data())[answer.act_id()] = answer.data(); });
  return true;
}

using OpenActivities = std::map<Const::TableDefine::FestivalActivityType, Row<DRActivityList>>;

class Activities : public Feature {
 public:
  Held<proto::activity::ActivityInfoList> ActivityInfoList;

  void Read(const std::string& json);  // stores the server's list

  // Those that run now, in the order of the server's list. Ask each time.
  std::vector<OpenActivity> Running() const;
  std::vector<OpenActivity> OnPage(Const::TableDefine::ActivityType page) const;
  // The first of this kind, id 0 when there is none.
  OpenActivity Open(Const::TableDefine::FestivalActivityType kind) const;
  // The activities of one host by their type; of two with the same type the first.
  OpenActivities GetOpenActivityType(Const::TableDefine::ActivityType page) const;
  // The listed window of an activity, even when it has passed; id 0 when the server did not list it.
  OpenActivity Listed(int32_t id) const;

  // The level types whose rewards the running double-challenge activity doubles now.
  IntList GetDoubleChallengeWelfare() const;
  bool Doubles(int32_t levelType) const;

 private:
  IntList order_;  // the listed ids; the message's map does not keep their order
};

// The level types of the phase that a double-challenge activity is in, `elapsed` seconds after its begin.
IntList DoubledLevelTypes(const DRActivityList& activity, int64_t elapsed);

// Re-checks the red dot of the host that shows activities of this DRActivityList::ActivityType.
void UpdateActivityRedDot(int32_t activityType);
