// The list of the functions that open as the player advances, each with a reward to claim once.
#include "data/main/one_time_rewards.h"
#include "tables/function_unlock_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "util/collections.h"

struct PreviewFunctionModel {
  enum State { kClaimable, kLocked, kReceived };  // in the order of the list
  const DRFunctionCfg* Func = nullptr;
  State state = kLocked;
  Action<int32_t> claim;
};

class UIPreviewFunctionsItem : public OSAItem<PreviewFunctionModel> {
 public:
  void UpdateViews() override;
  void OnClick();

  Ref<Object> BgLocked, BgUnlock, BgRecevied, ReceviedState;
  Ref<Image> SystemIcon;
  Ref<Label> SystemName, Condition;
  Ref<ItemCommonPrefab> Item;
  DESCRIBE(BgLocked, BgUnlock, BgRecevied, ReceviedState, SystemIcon, SystemName, Condition, Item)
  ACTIONS(OnClick)
};
CELL(PreviewFunctionModel, UIPreviewFunctionsItem);

struct DataUIPreviewFunctions {};

class ControllerUIPreviewFunctions : public IUIDisplayDataController<DataUIPreviewFunctions> {
  Task<> OnInitDisplayData() override {
    const bool loaded = co_await Global<OneTimeRewards>().RpcFunctionRewardInfo();
    if (!loaded) CallOff();
  }
};

class UIPreviewFunctions : public UIDisplay<DataUIPreviewFunctions> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAListAdapter> Scroll;
  DESCRIBE(Scroll)

 private:
  Task<> Claim(int32_t function);
};
SCREEN(UIPreviewFunctions);

namespace {

using enum PreviewFunctionModel::State;

PreviewFunctionModel::State GetState(int32_t function) {
  if (Utils::Game::IsRecevied(function)) return kReceived;
  return Utils::Game::IsOpen(function) ? kClaimable : kLocked;
}

}  // namespace

void UIPreviewFunctionsItem::UpdateViews() {
  const DRFunctionCfg& function = *data->Func;
  SetPicture(*SystemIcon, function, "Icon");
  SetText(SystemName, function.Name);
  if (data->state == kLocked)
    SetTextEx(Condition, Utils::Game::GetFunctionCfgDesc(function));
  else
    SetText(Condition, data->state == kClaimable ? "Main_GiftsWait" : "Btn_Task_Taken");
  SetObjActive(ReceviedState, data->state == kClaimable);
  SetObjActive(BgUnlock, data->state == kClaimable);
  SetObjActive(BgLocked, data->state != kClaimable);
  SetObjActive(BgRecevied, data->state == kReceived);
  for (const auto& [item, count] : function.Reward) Item->RefreshData(item, count);
}

void UIPreviewFunctionsItem::OnClick() {
  if (data->state == kClaimable) data->claim(data->Func->Id);
}

void UIPreviewFunctions::OnRefreshView(const std::any&) {
  std::vector<PreviewFunctionModel> models;
  for (auto* function : Utils::Game::GetAllOpenFunctions())
    models.push_back({function, GetState(function->Id), {this, &UIPreviewFunctions::Claim}});
  Utils::Collections::StableSort(models, &PreviewFunctionModel::state);
  Scroll->SetItems(std::move(models));
}

Task<> UIPreviewFunctions::Claim(int32_t function) {
  co_await Global<OneTimeRewards>().RpcGetFunctionReward(function);
  RefreshView();
}
