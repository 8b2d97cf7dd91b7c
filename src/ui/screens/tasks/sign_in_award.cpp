#include "ui/screens/tasks/sign_in_award.h"

#include "activity.pb.h"
#include "data/activities/activity_sign_ins.h"
#include "data/tasks/sign_ins.h"
#include "tables/activity_tables.h"
#include "tables/seven_day_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "ui/widgets/item_look.h"
#include "user.pb.h"
#include "util/short_text.h"
#include "util/time_help.h"

REGISTER(SignInAwardInfo);
REGISTER(SignInAward);
REGISTER(SignInWeek);

namespace {

constexpr int32_t kLastDay = 7;  // the only one that shows several rewards

bool IsDue(const DRSignInAward& row) {
  const auto due = Global<SignIns>().DueDay();
  return due && due->Id == row.Id;
}

}  // namespace

void SignInAwardInfo::InitInfo(Row<DRSignInAward> row, int32_t index) {
  if (!row || row->Reward.empty()) return;
  const int64_t last = std::ssize(row->Reward) - 1;
  const auto& [id, count] =
      *std::next(row->Reward.begin(), row->Days == kLastDay ? std::min<int64_t>(index, last) : last);
  item_ = id;
  SetItemIcon(Icon, id);
  SetQualityFrame(Frame, LookOf(id).quality);
  SetTextEx(Count, Utils::Text::Times(count));
  SetObjActive(receivedObj, Global<SignIns>().IsReceived(*row));
}

void SignInAwardInfo::OnClickIcon() {
  if (item_ != 0) Utils::UI::OpenItemInfo(item_, Icon->object());
}

void SignInAward::InitInfo(Row<DRSignInAward> row) {
  if (!row) return;
  table = row;
  SetText(dayTitle, "Social_DayNumber", row->Days);
  for (size_t i = 0; i < infolist.size(); ++i) {
    SetObjActive(infolist[i], i < row->Reward.size());
    if (infolist[i]) infolist[i]->InitInfo(row, int32_t(i));
  }
  SetObjActive(highlight, IsDue(*row));
}

void SignInAward::OnReceiveBtn() {
  if (!table) return;
  const auto receive = ReceiveEvent;  // a copy, since the owner may fill this cell again
  receive(table);
  InitInfo(table);
}

void SignInAward::InitActivitySignIn(Row<DRActivitySignIn> row, int32_t activityId, SignData data) {
  if (!row || !data) return;
  actSignInTable = row;
  UpdateData(activityId, data);
  SetText(dayTitle, "Social_DayNumber", row->Day);
  const auto rewards = ItemModels(row->Award);
  for (size_t i = 0; i < itemlist.size(); ++i) {
    SetObjActive(itemlist[i], i < rewards.size());
    if (itemlist[i] && i < rewards.size()) itemlist[i]->RefreshData(rewards[i].modelid, rewards[i].count);
  }
  const ClaimState state = StateOfDay(*row, data.get());
  SetObjActive(highlight, state == ClaimState::Claimable);
  SetObjActive(receivedImg, state == ClaimState::Claimed);
  SetObjActive(tips, state != ClaimState::Claimed);
  SetText(tips, state == ClaimState::Open ? "Common_NotReceive" : "LevelInvest_Unlock");
}

Task<> SignInAward::OnClickActivityBtn() {
  if (!data_ || StateOfDay(*actSignInTable, data_.get()) != ClaimState::Claimable) co_return;
  const SignData claimed =
      co_await Global<ActivitySignIns>().RepReceiveActivitySignIn(activity_id_, actSignInTable->Id);
  if (!claimed) co_return;
  InitActivitySignIn(actSignInTable, activity_id_, claimed);
  RefreshDataEvent(activity_id_, claimed);
}

void SignInAward::UpdateData(int32_t activityId, SignData data) {
  activity_id_ = activityId;
  data_ = std::move(data);
}

void SignInWeek::Show(const std::vector<Row<DRSignInAward>>& days, Action<Row<DRSignInAward>> onReceive) {
  for (size_t i = 0; i < std::min(days.size(), awardlist.size()); ++i) {
    awardlist[i]->InitInfo(days[i]);
    awardlist[i]->ReceiveEvent = onReceive;
  }
}
