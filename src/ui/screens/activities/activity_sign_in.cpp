// The sign-in page of an activity: seven day cells, or a scrolling list when its first row asks for that.
#include "activity.pb.h"
#include "tables/activity_tables.h"
#include "ui/screens/activities/activity_cells.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/tasks/sign_in_award.h"

// The scrolling list.
class ActivitySpecialSignIn : public GameComponent {
 public:
  void UpdateItemList(const std::vector<const DRActivitySignIn*>& days, const ActivitySignRecord& record);

  Ref<OSAGridAdapter> itemlist;
  DESCRIBE(itemlist)
};
REGISTER(ActivitySpecialSignIn);

class ActivitySignInInfo : public FestivalActivityBase {
 public:
  void Show() override;

  std::vector<Ref<SignInAward>> signInList;  // by day - 1
  Ref<ActivitySpecialSignIn> speicalSignIn;
  Ref<Object> normalObj;
  DESCRIBE_MORE(FestivalActivityBase, signInList, speicalSignIn, normalObj)

 private:
  void InitPage() override;
  void RefreshPage();
};
REGISTER(ActivitySignInInfo);

namespace {

constexpr int32_t kSpecialLayout = 2;  // DRActivitySignIn::UIType
constexpr float kScrollSeconds = 0.1f;

}  // namespace

void ActivitySpecialSignIn::UpdateItemList(const std::vector<const DRActivitySignIn*>& days,
                                           const ActivitySignRecord& record) {
  std::vector<ActivitySignInPrefabModel> models;
  for (const DRActivitySignIn* day : days) models.push_back({day, record});
  itemlist->SetItems(std::move(models));
  const auto claimable = std::ranges::find_if(
      days, [&](auto* day) { return StateOfDay(*day, record.data.get()) == ClaimState::Claimable; });
  if (claimable != days.end() && claimable != days.begin())
    itemlist->ScrollTo(int(claimable - days.begin()), 0, kScrollSeconds);
}

void ActivitySignInInfo::InitPage() {
  Global<ActivitySignIns>().ActivitySignInData.Changed.Add(this, &ActivitySignInInfo::RefreshPage);
  RefreshPage();
}

// The record is read at login and at midnight; that answer may have been lost.
void ActivitySignInInfo::Show() {
  FestivalActivityBase::Show();
  const SignDataPtr record = Global<ActivitySignIns>().RecordOf(activityTable->Id).data;
  if (!record || Utils::TimeHelp::AnotherDay(record->sign_time()))
    Spawn(Global<ActivitySignIns>().RepActivitySignInData());
}

void ActivitySignInInfo::RefreshPage() {
  const auto& days = Utils::Table::Group(&DRActivitySignIn::Group, activityTable->RelatId);
  const ActivitySignRecord record = Global<ActivitySignIns>().RecordOf(activityTable->Id);
  const bool special = !days.empty() && days.front()->UIType == kSpecialLayout;
  SetObjActive(speicalSignIn, special);
  SetObjActive(normalObj, !special);
  if (special) return speicalSignIn->UpdateItemList(days, record);
  for (const DRActivitySignIn* day : days)
    if (day->Day >= 1 && day->Day <= std::ssize(signInList))
      signInList[size_t(day->Day - 1)]->InitActivitySignIn(day, record.activity, record.data);
}
