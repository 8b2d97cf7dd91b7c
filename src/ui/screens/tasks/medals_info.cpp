#include "ui/screens/tasks/medals_info.h"

#include "activity.pb.h"
#include "data/heroes/hero_values.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/sign_ins.h"
#include "data/tasks/target_tasks.h"
#include "data/tasks/tasks.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "task.pb.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "user.pb.h"
#include "util/busy_scope.h"

REGISTER(MedalsBox);
REGISTER(MedalsInfo);

namespace {

constexpr int32_t kLastSevenDaysBox = 8;
constexpr int32_t kDaysOnSignInBar = 10;

}  // namespace

void MedalsBox::Show(Milestone milestone, Action<int32_t> claim) {
  MilestoneBox::Show(std::move(milestone), std::move(claim));
  SetObjActive(chest, isbox);
  SetObjActive(item, !isbox);
  SetObjActive(btn, !isbox && Shown().State() == ClaimState::Claimable);
  if (isbox || !item) return;
  if (!Shown().rewards.empty()) {  // the last one stands for all
    const IntMap last{Shown().rewards.Last()};
    const IntMap goods = Shown().claimed ? last : ArrivingGoods(last);
    item->RefreshData(goods.First().first, goods.First().second);
  }
  item->IsReceive(false, Shown().claimed);
  item->CustomCallback = {*this, [this] { OnClickMilestone(); }};
}

void MedalsInfo::CpnAwake() {
  const auto redraw = [this](auto&) { Redraw(); };
  Global<Tasks>().TaskInfo.Changed.Add(Owner(*this), redraw);
  Global<SevenDayChallenge>().SevenDaysInfo.Changed.Add(Owner(*this), redraw);
  Global<SignIns>().SignInAward.Changed.Add(Owner(*this), redraw);
}

void MedalsInfo::UpdateNum(int32_t curtype) {
  Follow([curtype] { return Global<Tasks>().MedalLadder(Tasks::Kind(curtype)); }, &MedalsInfo::ClaimTaskBox);
}

void MedalsInfo::UpdateSevenDays() {
  Follow([] { return Global<SevenDayChallenge>().MedalLadder(); }, &MedalsInfo::ClaimSevenDaysBox);
}

void MedalsInfo::UpdateSignIn() {
  Follow([] { return Global<SignIns>().CumulativeLadder(); }, &MedalsInfo::ClaimSignInBox);
}

void MedalsInfo::UpdateTargetTask(int32_t type) {
  Follow([type] { return Global<TargetPages>().Ladder(type); }, &MedalsInfo::ClaimTargetBox);
}

void MedalsInfo::Follow(std::function<std::vector<Milestone>()> ladder, Claim claim) {
  ladder_ = std::move(ladder);
  claim_ = claim;
  Redraw();
}

void MedalsInfo::Redraw() {
  if (!ladder_) return;
  const std::vector<Milestone> ladder = ladder_();
  Show(ladder, {this, &MedalsInfo::OnClickBoxBtn});
  // The sign-in boxes come in groups, and the bar starts again with each.
  if (claim_ == &MedalsInfo::ClaimSignInBox && !ladder.empty())
    slider->SetValue(
        Between(ladder.back().target - kDaysOnSignInBar, ladder.back().target, ladder.back().progress));
}

MedalsBox& MedalsInfo::BoxOf(int32_t id) {
  for (MedalsBox* shown : boxes->AllBelow<MedalsBox>(false))
    if (shown->Shown().id == id) return *shown;
  throw Missing("the medal box " + std::to_string(id));
}

Task<> MedalsInfo::OnClickBoxBtn(int32_t id) {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  co_await (this->*claim_)(BoxOf(id).Shown());
}

Task<> MedalsInfo::ClaimTaskBox(Milestone box) {
  const bool claimed = co_await Global<Tasks>().PrcReceiveTaskMedal(box.id);
  if (!claimed) co_return;
  const DRActivity& row = *Utils::Table::Load<DRActivity>(box.id);
  ChannelLogic::SendShuShuEvent("repetition_work", {{"reason", "活跃奖励"},
                                                    {"task_type", std::to_string(row.Type)},
                                                    {"task_name", std::to_string(row.MedalsNum)},
                                                    {"task_id", std::to_string(row.Id)}});
}

// The server opens every reached box, so the pop-up shows what it pushed.
Task<> MedalsInfo::ClaimSevenDaysBox(Milestone box) {
  auto pushed = Global<Rewards>().Hold();
  const bool claimed = co_await Global<SevenDayChallenge>().PrcReceiveSevenDayskMedal(box.id);
  if (!claimed) co_return;
  if (box.id == kLastSevenDaysBox) ChannelLogic::SendAdjustEvent("seven_days_box_8");
  Global<Rewards>().ShowUIAward(pushed.Take(box.rewards));
  UpdateRedHot(RedDotType::SevendaysChallenge);
}

// These open in order; a later one only shows its contents.
Task<> MedalsInfo::ClaimSignInBox(Milestone box) {
  if (float(Global<SignIns>().SignInAward->award_day() + kSignInBoxDays) < box.target)
    co_return Utils::UI::ShowContents(box.rewards, BoxOf(box.id).object());
  const bool claimed = co_await Global<SignIns>().PrcSignInAward();
  if (!claimed) co_return;
  Global<Rewards>().ShowUIAward(box.rewards);
  UpdateRedHot(RedDotType::SignIn);
}

Task<> MedalsInfo::ClaimTargetBox(Milestone box) { co_await Global<TargetPages>().ReqTaragetTaskBox(box.id); }
