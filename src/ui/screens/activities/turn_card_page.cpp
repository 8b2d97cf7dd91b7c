// The card page of a festival. The player pays to turn face-down cards, whose rewards the server decides.
// When all are turned he resets the board; a ladder rewards the cards turned in all.
#include <optional>

#include "activity.pb.h"
#include "data/activities/cards_and_votes.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "data/shop/draw_pools.h"
#include "framework/tips.h"
#include "tables/activity_shop_tables.h"
#include "tables/activity_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/activities/turn_card_cells.h"
#include "ui/screens/common/check_content.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/item_look.h"
#include "util/busy_scope.h"
#include "util/text.h"

// What a press costs, as "owned/needed".
class ActivityCostbtn : public GameComponent {
 public:
  void SetData(Row<DRActivityGacha> table);  // hides itself without a row

  Ref<Label> itemNum;
  Ref<Image> itemIcon;
  int32_t multip = 1;  // cards for one press
  DESCRIBE(itemNum, itemIcon, multip)
};
REGISTER(ActivityCostbtn);

class ActivityTurnCard : public FestivalActivityBase {
 public:
  void Show() override;
  Task<> OnRefreshBtn();
  void CheckBtn();

  Ref<OSAGridAdapter> itemlist, timesAwardList;
  Ref<BtnShowItemInfo> itemInfo;
  Ref<ActivityCostbtn> cost;
  Ref<Label> totalTimes;
  Ref<Object> maskObj;   // with the reset button, once the board is done
  float clickCd = 0.8f;  // real seconds for which a turn locks the screen
  DESCRIBE_MORE(FestivalActivityBase, itemlist, timesAwardList, itemInfo, cost, totalTimes, maskObj, clickCd)
  ACTIONS_MORE(FestivalActivityBase, OnRefreshBtn, CheckBtn)

 private:
  void InitPage() override;
  void CpnDisable() override { lock_.reset(); }
  Shared<const proto::activity::ActivityCardData> Board() const;
  bool IsBoardDone() const { return Board() && Board()->isend(); }
  bool CanTurn(int32_t index) const;
  void ShowBoard();
  Task<bool> AskForFlip(Task<bool> call);
  void RefreshTimes();
  void UpdateItemNum();
  void UpdateItemlist(bool reset);
  void UpdateTimesAwardList();
  void UpdateResetMask() { SetObjActive(maskObj, IsBoardDone()); }
  Task<> OnClickTurnCardBtn(int32_t index, Action<> ani);
  Task<> LockClicks();
  Task<> OnReceiveTimesAward(int32_t times);

  Row<DRActivityGacha> curtable{};
  std::optional<ClickLock> lock_;
  bool awaiting_flip_ = false;  // the answer on its way is shown by a flip, not by a redraw
};
REGISTER(ActivityTurnCard);

namespace {

constexpr float kAwardDelay = 1;  // seconds from the start of a flip

}  // namespace

void ActivityCostbtn::SetData(Row<DRActivityGacha> table) {
  if (!table) return Hide();
  for (const auto& [item, count] : table->Cost) {
    SetItemIcon(itemIcon, item);
    SetTextEx(itemNum, Utils::String::Fraction(Global<Wallet>().GetItemCount(item), multip * count));
  }
}

void ActivityTurnCard::InitPage() {
  curtable = Utils::Table::Load<DRActivityGacha>(activityTable ? activityTable->RelatId : 0);
  if (!curtable) return;
  Global<Wallet>().ItemChangeUpdate.Add(Owner(this), [this](auto&) { UpdateItemNum(); });
  Global<CardsAndVotes>().ActivityCardInfo.Changed.Add(Owner(this), [this](auto&) { ShowBoard(); });
  ShowBoard();
}

// Also follows a board that is read again after a reconnect.
void ActivityTurnCard::ShowBoard() {
  if (awaiting_flip_) return;
  RefreshTimes();
  UpdateItemlist(false);
  UpdateTimesAwardList();
  UpdateResetMask();
}

Task<bool> ActivityTurnCard::AskForFlip(Task<bool> call) {
  const BusyScope busy(awaiting_flip_);
  co_return co_await call;
}

void ActivityTurnCard::Show() {
  FestivalActivityBase::Show();
  UpdateItemNum();
  UpdateResetMask();
}

Shared<const proto::activity::ActivityCardData> ActivityTurnCard::Board() const {
  return activityTable ? Global<CardsAndVotes>().Board(activityTable->Id) : nullptr;
}

void ActivityTurnCard::RefreshTimes() {
  SetTextEx(totalTimes, std::to_string(Board() ? Board()->total_times() : 0));
  UpdateItemNum();
}

void ActivityTurnCard::UpdateItemNum() {
  cost->SetData(curtable);
  if (curtable && !curtable->Cost.empty()) itemInfo->SetData(curtable->Cost.Last().first);
}

void ActivityTurnCard::UpdateItemlist(bool reset) {
  std::vector<TurnCardItemModel> cards;
  for (int32_t index = 0; index < curtable->DropTimes; ++index)
    cards.push_back({activityTable->Id, index, {this, &ActivityTurnCard::OnClickTurnCardBtn}, reset});
  itemlist->SetItems(std::move(cards));
}

void ActivityTurnCard::UpdateTimesAwardList() {
  std::vector<TurnCardTimesAwardModel> steps;
  for (const Milestone& step : CardLadder(*curtable, Board().get()))
    steps.push_back(
        {step, steps.empty() ? 0 : steps.back().step.target, {this, &ActivityTurnCard::OnReceiveTimesAward}});
  timesAwardList->SetItems(std::move(steps));
}

bool ActivityTurnCard::CanTurn(int32_t index) const {
  return Board() && !Board()->round_rewards().contains(index) && CanPayForCard(*curtable);
}

Task<> ActivityTurnCard::OnClickTurnCardBtn(int32_t index, Action<> ani) {
  if (!CanTurn(index)) co_return Utils::UI::OpenUITips("Tips_ItemCountNotEnough", true);
  HeldRewards held = Global<Rewards>().Hold();
  const bool turned = co_await AskForFlip(Global<CardsAndVotes>().RepTurnCardAward(activityTable->Id, index));
  if (!turned) co_return;
  Spawn(LockClicks());
  ani();
  UpdateTimesAwardList();
  RefreshTimes();
  co_await Delay(kAwardDelay);
  Global<Rewards>().ShowUIAward(held.Take());
  UpdateResetMask();
}

Task<> ActivityTurnCard::LockClicks() {
  if (!object().ActiveInTree()) co_return;
  lock_.emplace();
  co_await RealDelay(clickCd);
  lock_.reset();
}

Task<> ActivityTurnCard::OnRefreshBtn() {
  if (!IsBoardDone()) co_return;
  const bool reset = co_await AskForFlip(Global<CardsAndVotes>().RepResetTurnCardData(activityTable->Id));
  if (!reset) co_return;
  UpdateItemlist(true);
  UpdateResetMask();
}

Task<> ActivityTurnCard::OnReceiveTimesAward(int32_t times) {
  const auto ladder = CardLadder(*curtable, Board().get());
  const auto step = std::ranges::find(ladder, times, &Milestone::id);
  if (step == ladder.end() || step->State() != ClaimState::Claimable) co_return;
  co_await Global<CardsAndVotes>().RepTurnCardTimesAward(activityTable->Id, times);
}

void ActivityTurnCard::CheckBtn() {
  if (curtable) OpenDrawContents(curtable->Content);
}
