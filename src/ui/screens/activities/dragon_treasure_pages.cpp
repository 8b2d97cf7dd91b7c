// Two pages of the dragon treasure: the choice of the top prize with the rewards for completed rounds, and
// the tasks. Its shop and packs are in draw_shops.cpp.
#include "activity.pb.h"
#include "data/activities/dragon_treasure.h"
#include "data/activities/draw_activity.h"
#include "data/player/red_dots.h"
#include "tables/activity_shop_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/activities/draw_widgets.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "ui/widgets/task_list.h"
#include "util/text.h"

// A prize that the top floor can hold.
class DragonOptionalReward : public Component {
 public:
  void SetData(const DRDragonTreasureOptional& row, int32_t round, int32_t taken, Action<int32_t> select);
  void ShowSelection(int32_t selectedId) { Selected->SetActive(selectedId == id_); }
  void OnClickSelect() { CallBack(id_); }

  Ref<ItemCommonPrefab> Item;
  Ref<Label> ItemName, RoundNum, Count;
  Ref<Object> Selected, NotEnoughNode, LockNode;
  DESCRIBE(Item, ItemName, RoundNum, Count, Selected, NotEnoughNode, LockNode)
  ACTIONS(OnClickSelect)

 private:
  int32_t id_ = 0;
  Action<int32_t> CallBack;
};
REGISTER(DragonOptionalReward);

// One node of the track of rounds. Its bar reaches halfway to each of its neighbours.
class DragonRoundReward : public Component {
 public:
  void SetData(std::span<const Milestone> rounds, size_t index, Action<> claim);
  void OnClickReceive() { CallBack(); }

  Ref<ItemCommonPrefab> Item;
  Ref<Label> RoundNum;
  Ref<Image> Bar;
  Ref<Object> BarCompletedNode, ReddotNode, ReceiveBtn;
  DESCRIBE(Item, RoundNum, Bar, BarCompletedNode, ReddotNode, ReceiveBtn)
  ACTIONS(OnClickReceive)

 private:
  Action<> CallBack;
};
REGISTER(DragonRoundReward);

struct DataUIDragonTreasureChooseReward {};
using ControllerUIDragonTreasureChooseReward = EmptyController<DataUIDragonTreasureChooseReward>;

class UIDragonTreasureChooseReward : public UIDisplay<DataUIDragonTreasureChooseReward> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override { ShowRounds(); }
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickOptionOk();

  Prefab RoundRewardTemp, OptionalRewardTemp;
  Ref<Object> RoundRewardTempParent, OptionalRewardTempParent;
  Ref<Label> RoundNum;
  DESCRIBE(RoundRewardTemp, RoundRewardTempParent, OptionalRewardTemp, OptionalRewardTempParent, RoundNum)
  ACTIONS(OnClickOptionOk)

 private:
  void ShowRounds();
  Task<> ReceiveRounds();
  void OptionalSelect(int32_t id);

  int32_t LastOptional = 0;
};
SCREEN(UIDragonTreasureChooseReward);

struct DataUIDragonTreasureTask {};
using ControllerUIDragonTreasureTask = EmptyController<DataUIDragonTreasureTask>;

class UIDragonTreasureTask : public UIDisplay<DataUIDragonTreasureTask> {
 public:
  void OnInitDisplay() override;
  void OnRenewed() override { Tasks->Refresh(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<TaskList> Tasks;
  DESCRIBE(Tasks)
};
SCREEN(UIDragonTreasureTask);

namespace {

constexpr float kNodeOnBar = 0.5f;

void ShowFirst(ItemCommonPrefab& cell, const IntMap& goods, bool received = false) {
  if (!goods.empty()) cell.RefreshData(goods.begin()->first, goods.begin()->second, 0, received);
}

float BarFill(std::span<const Milestone> rounds, size_t index) {
  const Milestone& node = rounds[index];
  if (node.progress < node.target) {
    const float previous = index > 0 ? rounds[index - 1].target : 0;
    return std::max(0.f, Between(previous, node.target, node.progress) - kNodeOnBar);
  }
  if (index + 1 == rounds.size()) return kNodeOnBar;
  return std::min(1.f, kNodeOnBar + Between(node.target, rounds[index + 1].target, node.progress));
}

std::vector<TaskLook> TaskRows() {
  using Utils::Text::GetLanguageText;
  const auto& dragon = Global<DragonTreasure>();
  const std::string costItemName =
      GetLanguageText(LookOf(DragonFloor(dragon.Content(), 1)->DrawCost.begin()->first).name);
  std::vector<TaskLook> rows;
  for (const Milestone& task : DragonTasks(*dragon.DragonTreasureInfo))
    rows.push_back(
        TaskLook::Of(task, GetLanguageText("Dragontask_Cost", int32_t(task.target), costItemName)));
  return rows;
}

}  // namespace

void DragonOptionalReward::SetData(const DRDragonTreasureOptional& row, int32_t round, int32_t taken,
                                   Action<int32_t> select) {
  id_ = row.Id;
  CallBack = std::move(select);
  LockNode->SetActive(round < row.UnlockRounds);
  NotEnoughNode->SetActive(taken >= row.limit);
  SetText(Count, "UIGuild_26", std::max(0, row.limit - taken));
  SetText(RoundNum, "Draw_Round", row.UnlockRounds);
  const IntMap prize = TopPrizeOf(row);
  ShowFirst(*Item, prize);
  Item->CustomCallback = {this, &DragonOptionalReward::OnClickSelect};
  if (!prize.empty()) SetText(ItemName, LookOf(prize.begin()->first).name);
}

void DragonRoundReward::SetData(std::span<const Milestone> rounds, size_t index, Action<> claim) {
  const Milestone& node = rounds[index];
  const bool claimable = node.State() == ClaimState::Claimable;
  CallBack = std::move(claim);
  ReddotNode->SetActive(claimable);
  ReceiveBtn->SetActive(claimable);
  BarCompletedNode->SetActive(node.progress >= node.target);
  Bar->fill = BarFill(rounds, index);
  SetText(RoundNum, "Draw_Round", int32_t(node.target));
  ShowFirst(*Item, node.rewards, node.claimed);
}

void UIDragonTreasureChooseReward::OnInitDisplay() {
  const auto& dragon = Global<DragonTreasure>();
  SetText(RoundNum, "Draw_Round", dragon.Round());
  const auto& prizes = Utils::Table::Group(&DRDragonTreasureOptional::ActivityID, dragon.Content());
  FillFrom<DragonOptionalReward>(
      *OptionalRewardTempParent, OptionalRewardTemp, prizes, [&](auto& cell, auto* row) {
        const int32_t taken = TimesBought(dragon.DragonTreasureInfo->optionals(), row->Id);
        cell.SetData(*row, dragon.Round(), taken, {this, &UIDragonTreasureChooseReward::OptionalSelect});
      });
  OptionalSelect(dragon.ChosenPrize());
}

void UIDragonTreasureChooseReward::ShowRounds() {
  const auto& dragon = Global<DragonTreasure>();
  const auto rounds = DragonRounds(*dragon.DragonTreasureInfo, dragon.Content());
  size_t index = 0;
  FillFrom<DragonRoundReward>(*RoundRewardTempParent, RoundRewardTemp, rounds, [&](auto& node, auto&) {
    node.SetData(rounds, index++, {this, &UIDragonTreasureChooseReward::ReceiveRounds});
  });
}

Task<> UIDragonTreasureChooseReward::ReceiveRounds() {
  const bool claimed = co_await Global<DragonTreasure>().RpcDragonTreasureRoundReceive();
  if (!claimed) co_return;
  ShowRounds();
  UpdateRedHot(RedDotType::DragonActivity);
}

void UIDragonTreasureChooseReward::OptionalSelect(int32_t id) {
  LastOptional = id;
  for (auto* cell : OptionalRewardTempParent->AllBelow<DragonOptionalReward>(true)) cell->ShowSelection(id);
}

// Whether a locked or used-up prize may be chosen is for the server to say.
Task<> UIDragonTreasureChooseReward::OnClickOptionOk() {
  if (LastOptional > 0 && LastOptional != Global<DragonTreasure>().ChosenPrize()) {
    if (!RequireRunning(Global<DragonTreasure>().Activity().id > 0)) co_return;
    const bool chosen = co_await Global<DragonTreasure>().RpcDragonTreasure0ptional(LastOptional);
    if (!chosen) co_return;
  }
  CloseSelf();
}

void UIDragonTreasureTask::OnInitDisplay() {
  Tasks->Init({.rows = TaskRows,
               .claim = [](int32_t) { return Global<DragonTreasure>().RpcDragonTreasureTaskReceived(); },
               .claimed = {this, [](const TaskLook&) { UpdateRedHot(RedDotType::DragonActivity); }}});
}
