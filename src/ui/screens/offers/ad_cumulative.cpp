// The ladder of watched videos. Its steps give rewards and privileges; beyond the last, videos earn void
// pieces.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/offers/ad_totals.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "util/busy_scope.h"
#include "util/table.h"
#include "util/text.h"

struct AdCumulativePrefabModel {
  Row<DRAdCumulative> table;  // null: the void pieces
  Action<int32_t> claim, showPrivilege;
};

class AdCumulativePrefabItem : public OSAItem<AdCumulativePrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickIconBtn();
  void OnClickKeyEvolvedBtn() { data->showPrivilege(data->table->Id); }

  Ref<ItemCommonPrefab> normalItem;
  Ref<Label> number, voidRate;
  Ref<Image> KeyIcon;
  Ref<Object> keyEvolved, isactivity, reddot, itemmask, curLine;
  DESCRIBE(normalItem, number, voidRate, KeyIcon, keyEvolved, isactivity, reddot, itemmask, curLine)
  ACTIONS(OnClickIconBtn, OnClickKeyEvolvedBtn)

 private:
  void ShowStep(const DRAdCumulative& step);
  void ShowReward(int32_t id, int32_t count, ClaimState state);
  int32_t item_ = 0;
  ClaimState state_ = ClaimState::Open;
};
CELL(AdCumulativePrefabModel, AdCumulativePrefabItem);

struct DataUIAdCumulative {};
using ControllerUIAdCumulative = EmptyController<DataUIAdCumulative>;

class UIAdCumulative : public UIDisplay<DataUIAdCumulative> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickUnlockBtn() { Spawn(Claim(curtable, true)); }
  void CloseWindom() { SetObjActive(Windom, false); }

  Ref<OSAGridAdapter> adcuList;
  Ref<Slider> slider;
  Ref<Label> progress, tips, talentName, talentEffect;
  Ref<Object> Windom, bgBtn;  // the privilege's panel and its button
  DESCRIBE(adcuList, slider, progress, tips, talentName, talentEffect, Windom, bgBtn)
  ACTIONS(OnClickUnlockBtn, CloseWindom)

 private:
  void InitInfo();
  void UpdateadcuList();
  void OpenWindom(int32_t step);
  Task<> Claim(int32_t step, bool privilege);
  int32_t curtable = 0;  // the step that the panel shows
  bool claiming_ = false;
};
SCREEN(UIAdCumulative);

namespace {

using Utils::Table::Load;
using Utils::Table::LoadAll;

const proto::activity::AdvertisementTotal& Videos() { return *Global<AdTotals>().AdTotalInfo; }
int32_t VideosPerPiece() { return Const::GetTableConst(proto::consts::AdTimesGetVacuityChip); }

bool IsDone(const DRAdCumulative& step) {
  return AdRewardState(Videos(), step) == ClaimState::Claimed &&
         AdPrivilegeState(Videos(), step) == ClaimState::Claimed;
}

}  // namespace

void AdCumulativePrefabItem::UpdateViews() {
  const auto step = data->table;
  SetObjActive(voidRate, !step);
  SetObjActive(keyEvolved, step && step->Privilege > 0);
  SetObjActive(curLine, false);
  SetObjActive(itemmask, Videos().times() < (step ? step->AdNumber : LastAdStep()));
  if (step) return ShowStep(*step);
  SetTextEx(number, Plain(std::to_string(LastAdStep()) + "+"));
  SetText(voidRate, "Offer_VoidRate", VideosPerPiece());
  ShowReward(kVoidPieceID, Videos().vacuity(),
             Videos().vacuity() > 0 ? ClaimState::Claimable : ClaimState::Open);
}

void AdCumulativePrefabItem::ShowStep(const DRAdCumulative& step) {
  const int32_t times = Videos().times();
  const auto next = Load<DRAdCumulative>(step.Id + 1);
  SetObjActive(curLine, next && times >= step.AdNumber && times < next->AdNumber);
  SetTextEx(number, Plain(std::to_string(step.AdNumber)));
  for (const auto& [id, count] : step.Reward) ShowReward(id, count, AdRewardState(Videos(), step));
  if (step.Privilege < 1) return;
  const ClaimState state = AdPrivilegeState(Videos(), step);
  SetPicture(*KeyIcon, *Load<DRKeyEvolved>(step.Privilege), "Icon");
  KeyIcon->grey = state == ClaimState::Open;
  SetObjActive(isactivity, state == ClaimState::Claimed);
  SetObjActive(reddot, state == ClaimState::Claimable);
}

void AdCumulativePrefabItem::ShowReward(int32_t id, int32_t count, ClaimState state) {
  item_ = id;
  state_ = state;
  normalItem->RefreshData(id, count);
  normalItem->IsReceive(state == ClaimState::Claimable, state == ClaimState::Claimed);
  normalItem->CustomCallback = {*this, [this] { OnClickIconBtn(); }};
}

void AdCumulativePrefabItem::OnClickIconBtn() {
  if (state_ == ClaimState::Open) Utils::UI::OpenItemInfo(item_, normalItem->object());
  if (state_ == ClaimState::Claimable) data->claim(data->table ? data->table->Id : 0);
}

void UIAdCumulative::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("7-2");
  InitInfo();
  UpdateadcuList();
  const auto steps = LoadAll<DRAdCumulative>();
  adcuList->ScrollTo(int(steps.end() - std::ranges::find_if_not(steps, IsDone)), 0.5f, 0, 0.5f);
}

void UIAdCumulative::InitInfo() {
  const int32_t times = Videos().times();
  const auto next =
      Utils::Table::FindItem<DRAdCumulative>([times](auto& step) { return step.AdNumber > times; });
  int32_t done = Videos().vad_times(), length = VideosPerPiece();
  if (next) {
    const auto previous = Load<DRAdCumulative>(next->Id - 1);
    done = times - (previous ? previous->AdNumber : 0);
    length = next->ShowAdNumber;
    SetText(tips, "AdPrivilege_Tips", next->AdNumber - times);
  } else {
    SetText(tips, "MissionBox_Got");
  }
  slider->SetValue(Between(0, float(length), float(done)));
  SetTextEx(progress, Plain(Utils::String::Fraction(done, length)));
}

// The void pieces stand on top, the first step at the bottom.
void UIAdCumulative::UpdateadcuList() {
  const Action<int32_t> claim{this, [this](int32_t step) { Spawn(Claim(step, false)); }};
  std::vector<AdCumulativePrefabModel> models;
  for (const auto& step : LoadAll<DRAdCumulative>())
    models.push_back({Load<DRAdCumulative>(step.Id), claim, {this, &UIAdCumulative::OpenWindom}});
  models.push_back({{}, claim, {}});
  std::ranges::reverse(models);
  adcuList->SetItems(models);
}

void UIAdCumulative::OpenWindom(int32_t step) {
  curtable = step;
  const auto row = Load<DRAdCumulative>(step);
  const auto privilege = Load<DRKeyEvolved>(row->Privilege);
  SetText(talentName, privilege->Name);
  SetText(talentEffect, privilege->Effect);
  SetObjActive(bgBtn, AdPrivilegeState(Videos(), *row) == ClaimState::Claimable);
  SetObjActive(Windom, true);
}

Task<> UIAdCumulative::Claim(int32_t step, bool privilege) {
  if (claiming_) co_return;
  const BusyScope busy(claiming_);
  const bool claimed = co_await Global<AdTotals>().RepReceiveAdTotal(step, privilege);
  if (!claimed) co_return;
  UpdateadcuList();
  CloseWindom();
}
