/*
 * Draws three kinds of list cell and a tab button. The ladder cell turns a row of any of its three
 * sources into a Milestone, and ShowStep draws it from there; ShowClaim gives ladder and task
 * cells the same button and marks. A press on the ladder cell goes to the callbacks in its model,
 * whereas the day cell starts its own request. The tab button measures its two resting places once
 * on waking, and Show and Hide rely on that.
 */
#include "ui/screens/activities/activity_cells.h"

#include <cmath>

#include "activity.pb.h"
#include "data/activities/resident_awards.h"
#include "data/offers/recharge_rewards.h"
#include "engine/core/text.h"
#include "framework/loading/material_cache.h"
#include "platform/analytics.h"
#include "platform/store_products.h"
#include "tables/activity_tables.h"
#include "tables/task_tables.h"
#include "user.pb.h"
#include "util/text.h"
#include "util/time_help.h"

CELL(ActivityAcmuRechargeModel, ActivityAcmuRechargePrefab);
CELL(ActivityTaskPrefabModel, ActivityTaskPrefab);
CELL(ActivitySignInPrefabModel, ActivitySignInPrefab);
REGISTER(ResidentActivityBtn);

namespace {

constexpr int32_t kRechargeLadder = 1;  // DRActivityRecharge::Type
// Indexes into the day cell's bgSprite, so they must match the order of the pictures there.
constexpr int32_t kWaitingDay = 0, kClaimableDay = 1, kClaimedDay = 2;

// The button that claims a step or leads to where it is reached, and the marks around it.
void ShowClaim(ClaimState state, Image& button, const Ref<Label>& caption, const Ref<Object>& dot,
               const Ref<Object>& finished) {
  // Open offers the way to the goal, Claimable offers the reward and lights the dot, and Claimed
  // swaps the button for the finished mark. All of them are set on each call, since a recycled
  // cell still shows its last row.
  const bool open = state == ClaimState::Open;
  button.object().SetActive(state != ClaimState::Claimed);
  SetPicture(button, SharedPictures().CommonButton, open ? kOtherButton : kMainButton);
  SetText(caption, open ? "Btn_Task_Go" : "Btn_Task_Take");
  SetObjActive(dot, state == ClaimState::Claimable);
  SetObjActive(finished, state == ClaimState::Claimed);
}

}  // namespace

// ---- The ladder cell

void ActivityAcmuRechargePrefab::UpdateViews() {
  SetTextEx(Desc, "");
  // The streak must be tested first: its model may have no `table`, which the lines below
  // dereference.
  if (data->coiledTable) return ShowCoiled(*data->coiledTable);
  if (data->table->Type == kRechargeLadder) return ShowRecharge(*data->table);
  ShowDiamonds(*data->table);
}

void ActivityAcmuRechargePrefab::ShowRecharge(const DRActivityRecharge& row) {
  const auto& award = *Global<ResidentAwards>().ActivityRechargeAward;
  if (!row.Desc.empty()) SetText(Desc, row.Desc);
  SetTextEx(Price, Utils::Game::MoneyText(row.Recharge));
  ShowStep({row.Id, row.Recharge, float(award.recharge()), Gained(award, row.Id), row.Award}, "TopUp_Need",
           Utils::Game::MoneyText);
}

void ActivityAcmuRechargePrefab::ShowDiamonds(const DRActivityRecharge& row) {
  const auto& award = *Global<ResidentAwards>().ActivityDiamondCostAward;
  SetTextEx(Price, engine::ToText(row.Recharge));
  // The lambda captures nothing, so it converts to the plain function pointer that ShowStep takes.
  ShowStep({row.Id, row.Recharge, float(award.cost()), Gained(award, row.Id), row.Award}, "TopUp_DiamondNeed",
           [](double diamonds) { return engine::ToText(diamonds); });
}

// A group or step that the player's record lacks counts as progress 0 and not taken, so the cell
// still draws.
void ActivityAcmuRechargePrefab::ShowCoiled(const DRCoiledRecharge& row) {
  const auto* group = Find(Global<RechargeRewards>().CoiledRechargeData->list(), row.GroupSort);
  const auto* unit = group ? Find(group->coiled(), row.Id) : nullptr;
  const Milestone step{row.Id, row.Condition, group ? group->recharge() : 0,
                       unit && unit->state() == RechargeStep::kTaken, row.Reward};
  SetTextEx(Price, Utils::Game::MoneyText(row.Condition));
  ShowStep(step, "TopUp_Need", Utils::Game::MoneyText);
  // Has to follow ShowStep, which sets the caption through ShowClaim. Only an open step can read
  // as out of date; one that was reached keeps its claim caption after the end time.
  if (step.State() == ClaimState::Open && unit && Utils::TimeHelp::CurTime() >= unit->end_time())
    SetText(btnTxt, "Tips_OutDate");
}

void ActivityAcmuRechargePrefab::ShowStep(const Milestone& step, const char* needKey,
                                          std::string (*amountText)(double)) {
  ShowClaim(step.State(), *receiveBtn, btnTxt, reddot, finishImg);
  // Rounding to hundredths removes float residue: 6 minus a float 4.1 is about 1.9000001 and
  // becomes 1.9. Progress beyond the target gives a negative need, which is raised to 0 below.
  const double need = std::nearbyint(double(step.target - step.progress) * 100) / 100;
  SetText(tips, needKey, amountText(std::max(need, 0.0)));
  SetObjActive(tips, step.State() == ClaimState::Open);
  itemlist->Show(step.rewards);
}

// The cell has one handler for each kind of row. Each does nothing when the model holds the other
// kind.
void ActivityAcmuRechargePrefab::OnClickReceiveBtn() {
  if (data->table) data->OnClickReceiveBtn(data->table);
}

void ActivityAcmuRechargePrefab::ReceiveCoiledRechargeAward() {
  if (data->coiledTable) data->ReceiveCoiledAward(data->coiledTable);
}

// ---- The task cell

void ActivityTaskPrefab::UpdateViews() {
  const DRTask& task = *data->table;
  const auto& award = *Global<ResidentAwards>().ActivityTaskAward;
  // Amounts are kept by main type, so tasks of one type share a count: an amount of 8 completes a
  // task that requires 5 and puts one that requires 10 at 8.
  const int64_t* amount = Find(award.amount(), task.MainType);
  const bool claimed = Gained(award, task.Id);
  // A claimed task shows as full whatever the record says. Otherwise a missing amount is 0 and a
  // surplus is cut off: 8 of 5 shows as 5 of 5.
  const int64_t done = claimed ? task.Require : std::min<int64_t>(amount ? *amount : 0, task.Require);
  const ClaimState unclaimed = done >= task.Require ? ClaimState::Claimable : ClaimState::Open;
  SetText(desc, task.Desc, task.Require);
  SetTextEx(progress, Utils::String::Fraction(done, task.Require));
  slider->SetValue(Between(0, float(task.Require), float(done)));
  ShowClaim(claimed ? ClaimState::Claimed : unclaimed, *receiveBtn, btnTxt, reddot, finish);
  SetObjActive(item, !task.Award.empty());
  // The cell has room for one item, so of several rewards only the last is shown.
  if (!task.Award.empty()) item->RefreshData(task.Award.Last().first, task.Award.Last().second);
}

// ---- The day cell

void ActivitySignInPrefab::UpdateViews() {
  const ClaimState state = StateOfDay(*data->table, data->signData.data.get());
  const bool claimed = state == ClaimState::Claimed, claimable = state == ClaimState::Claimable;
  SetText(days, "Social_DayNumber", data->table->Day);
  // The tip and the button exclude each other: a claimable day hides the tip again below, and the
  // other two states hide the button.
  SetText(tips, claimed ? "Btn_Task_Taken" : claimable ? "LevelInvest_Unlock" : "Common_NotReceive");
  SetObjActive(tips, !claimable);
  SetObjActive(receiveBtn, claimable);
  SetObjActive(finishImg, claimed);
  SetPicture(*bgImg, bgSprite, claimed ? kClaimedDay : claimable ? kClaimableDay : kWaitingDay);
  itemlist->Show(data->table->Award, claimed);
}

namespace {

// Belongs to no cell: the list may recycle the one that was pressed.
Task<> ClaimDay(ActivitySignInPrefabModel day) {
  // `day` is taken by value and lives in the coroutine's frame, so its table row and activity stay
  // readable after the wait.
  const SignDataPtr record =
      co_await Global<ActivitySignIns>().RepReceiveActivitySignIn(day.signData.activity, day.table->Id);
  // An empty record means that the claim brought no result, so no event is sent.
  if (record) ChannelLogic::SendShuShuEvent("gacha_sign", {{"sign_days", std::to_string(day.table->Day)}});
}

}  // namespace

void ActivitySignInPrefab::OnReceiveBtn() {
  // The state is worked out anew at the press, so a day that is no longer claimable sends no
  // request. The model is copied into the task.
  if (StateOfDay(*data->table, data->signData.data.get()) == ClaimState::Claimable) Spawn(ClaimDay(*data));
}

// ---- The tab button

void ResidentActivityBtn::CpnAwake() {
  const auto& looks = object().children();
  // With fewer than two children both references stay empty, which Hide and GetPos test for.
  if (looks.size() < 2) return;
  selected_ = *looks[0];
  unselected_ = *looks[1];
  rightPos = unselected_->LocalPosition();
  // Moves left by the extra width of the selected look: with widths of 200 and 150, an x of 100
  // becomes 50.
  leftPos = {rightPos.x - (selected_->Size().x - unselected_->Size().x), rightPos.y};
}

void ResidentActivityBtn::Show() {
  SetObjActive(selected_, true);
  SetObjActive(unselected_, false);
}

void ResidentActivityBtn::Hide(int32_t selected) {
  if (!unselected_) return;
  selected_->SetActive(false);
  unselected_->SetActive(true);
  // With tab 1 selected, tab 3 takes its right place and tab 0 its left one.
  unselected_->SetLocalPosition(selected < curindex ? rightPos : leftPos);
}

Vec2 ResidentActivityBtn::GetPos() const { return unselected_ ? unselected_->LocalPosition() : Vec2(); }
