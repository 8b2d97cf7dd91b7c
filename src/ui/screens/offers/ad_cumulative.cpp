// The ladder of watched videos. Its steps give rewards and privileges; beyond the last, videos earn void
// pieces. The first step stands at the bottom, the void pieces on top.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/offers/ad_totals.h"
#include "engine/async/tween.h"
#include "engine/ui/layout.h"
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

// The void pieces that wait to be claimed.
class VoidPiecesInfo : public Component {
 public:
  void InitInfo(Action<int32_t> claim);

  Ref<Label> numTxt, rate;
  Ref<Image> bgImg;
  std::vector<Sprite> bgSprite;  // dim, lit
  Ref<ItemCommonPrefab> item;
  Ref<Object> mask, reddot;
  DESCRIBE(numTxt, rate, bgImg, bgSprite, item, mask, reddot)

 private:
  void OnReceiveBtn();
  Action<int32_t> claim_;
};
REGISTER(VoidPiecesInfo);

// The bubble beside a privilege's key: what it gives, and the button that activates it.
class AdCumulativeInfo : public GameComponent {
 public:
  void InitInfo(const DRAdCumulative& step, const Object& key);
  void OnCloseWindom();
  void OnClickUnlockBtn() { OnClickUnlock(); }

  Action<> OnClickUnlock;
  Ref<Label> talentName, talentEffect, talentDesc;
  Ref<Object> bgBtn, Bg;
  DESCRIBE(talentName, talentEffect, talentDesc, bgBtn, Bg)
  ACTIONS(OnClickUnlockBtn)
};
REGISTER(AdCumulativeInfo);

struct AdCumulativePrefabModel {
  const DRAdCumulative* table = nullptr;  // null: the void pieces
  Action<int32_t> claim;                  // with the step's id, or 0
  Action<const DRAdCumulative*, Ref<Object>> onKey;
};

// A step, with its pieces of the two tracks that join the rewards and the keys.
class AdCumulativePrefabItem : public OSAItem<AdCumulativePrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickIconBtn();
  void OnClickKeyEvolvedBtn() { data->onKey(data->table, keyEvolveFrame->object()); }

  Ref<Object> normalObj, keyEvolved, isactivity, reddot, itemmask, curLine, poleObj;
  Ref<VoidPiecesInfo> voidInfo;
  Ref<ItemCommonPrefab> normalItem;
  Ref<Label> number;
  Ref<Image> KeyIcon, keyEvolveFrame;
  Ref<Image> bg;                                    // shades what is not reached yet
  Ref<Image> img, img1, img2, img3;                 // above and below the reward; above and below the key
  std::vector<Ref<Image>> voidPole;                 // from the last step to the void pieces
  std::vector<Sprite> keyEvolveSprite, poleSprite;  // dim, lit
  DESCRIBE(normalObj, keyEvolved, isactivity, reddot, itemmask, curLine, poleObj, voidInfo, normalItem,
           number, KeyIcon, keyEvolveFrame, bg, img, img1, img2, img3, voidPole, keyEvolveSprite, poleSprite)
  ACTIONS(OnClickIconBtn, OnClickKeyEvolvedBtn)

 private:
  void ShowReward(const DRAdCumulative& step);
  void ShowKey(const DRAdCumulative& step);
  void ShowRewardTrack(const DRAdCumulative& step);
  void ShowKeyTrack(const DRAdCumulative& step);
  void ShowPole(Image& pole, bool shown, bool lit);
};
CELL(AdCumulativePrefabModel, AdCumulativePrefabItem);

struct DataUIAdCumulative {};
using ControllerUIAdCumulative = EmptyController<DataUIAdCumulative>;

class UIAdCumulative : public UIDisplay<DataUIAdCumulative> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAGridAdapter> adcuList;
  Ref<Slider> slider;
  Ref<Label> progress, tips;
  Ref<AdCumulativeInfo> info;
  DESCRIBE(adcuList, slider, progress, tips, info)

 private:
  void InitInfo();
  void UpdateadcuList();
  Task<> OnClickKey(const DRAdCumulative* step, Ref<Object> key);
  void CloseWindom();
  void OnClickUnlockBtn();
  Task<> Claim(int32_t step, bool privilege);

  const DRAdCumulative* curtable = nullptr;  // the step whose privilege is shown
  bool claiming_ = false;
};
SCREEN(UIAdCumulative);

namespace {

using Utils::Table::Load;
using Utils::Table::LoadAll;

constexpr float kKeyDelay = 0.1f, kOpenSeconds = 0.12f, kCloseSeconds = 0.1f;
constexpr float kShadeAboveCurrent = 0.5f;  // of a cell's height

const proto::activity::AdvertisementTotal& Videos() { return *Global<AdTotals>().AdTotalInfo; }
int32_t VideosPerPiece() { return Const::GetTableConst(proto::consts::AdTimesGetVacuityChip); }
bool Reached(const DRAdCumulative& step) { return Videos().times() >= step.AdNumber; }
bool AllReached() { return !Global<AdTotals>().HasAdAll(); }

bool IsDone(const DRAdCumulative& step) {
  return AdRewardState(Videos(), step) == ClaimState::Claimed &&
         AdPrivilegeState(Videos(), step) == ClaimState::Claimed;
}

}  // namespace

void VoidPiecesInfo::InitInfo(Action<int32_t> claim) {
  claim_ = std::move(claim);
  item->RefreshData(Const::VoidDebrisID, Videos().vacuity());
  item->CustomCallback = {this, &VoidPiecesInfo::OnReceiveBtn};
  SetText(rate, "Offer_VoidRate", VideosPerPiece());
  SetObjActive(mask, !AllReached());
  SetPicture(*bgImg, bgSprite, AllReached() ? 1 : 0);
  SetObjActive(reddot, Videos().vacuity() > 0);
  SetTextEx(numTxt, std::to_string(Videos().vacuity()));
}

void VoidPiecesInfo::OnReceiveBtn() {
  if (AllReached() && Videos().vacuity() > 0)
    claim_(0);
  else
    Utils::UI::OpenItemInfo(Const::VoidDebrisID, item->object());
}

void AdCumulativeInfo::InitInfo(const DRAdCumulative& step, const Object& key) {
  const auto privilege = Load<DRKeyEvolved>(step.Privilege);
  const ClaimState state = AdPrivilegeState(Videos(), step);
  SetText(talentName, privilege->Name);
  SetText(talentEffect, privilege->Effect);
  SetText(talentDesc, privilege->Desc);
  SetObjActive(talentDesc, privilege->Desc != privilege->Effect);
  SetObjActive(bgBtn, state == ClaimState::Claimable);
  Show();
  engine::LayOutNow(*Bg);
  Bg->SetPosition(key.Position());
  Bg->SetLocalScale(0);
  engine::TweenScale(*Bg, {1, 1}, kOpenSeconds, {.real_time = true, .key = "bubble"});
}

void AdCumulativeInfo::OnCloseWindom() {
  engine::TweenScale(*Bg, {0, 0}, kCloseSeconds, {.real_time = true, .key = "bubble"}).Done([this] {
    Hide();
  });
}

void AdCumulativePrefabItem::UpdateViews() {
  const DRAdCumulative* step = data->table;
  const auto next = step ? Load<DRAdCumulative>(step->Id + 1) : Row<DRAdCumulative>();
  const bool reached = step ? Reached(*step) : AllReached();
  const bool current = reached && next && !Reached(*next);
  bg->fill = reached ? (current ? kShadeAboveCurrent : 0) : 1;
  SetObjActive(curLine, current);
  SetObjActive(normalObj, step != nullptr);
  SetObjActive(voidInfo, !step);
  SetObjActive(poleObj, step && !next);
  for (const auto& pole : voidPole) ShowPole(*pole, true, AllReached());
  if (!step) return voidInfo->InitInfo(data->claim);
  ShowReward(*step);
  ShowKey(*step);
  ShowRewardTrack(*step);
  ShowKeyTrack(*step);
}

void AdCumulativePrefabItem::ShowReward(const DRAdCumulative& step) {
  const ClaimState state = AdRewardState(Videos(), step);
  SetTextEx(number, std::to_string(step.AdNumber));
  for (const auto& [id, count] : step.Reward) normalItem->RefreshData(id, count);
  normalItem->IsReceive(state == ClaimState::Claimable, state == ClaimState::Claimed);
  normalItem->CustomCallback = {*this, [this] { OnClickIconBtn(); }};
  SetObjActive(itemmask, !Reached(step));
}

void AdCumulativePrefabItem::ShowKey(const DRAdCumulative& step) {
  SetObjActive(keyEvolved, step.Privilege > 0);
  if (step.Privilege < 1) return;
  const ClaimState state = AdPrivilegeState(Videos(), step);
  SetPicture(*KeyIcon, *Load<DRKeyEvolved>(step.Privilege), "Icon");
  KeyIcon->grey = !Reached(step);
  SetPicture(*keyEvolveFrame, keyEvolveSprite, Reached(step) ? 1 : 0);
  SetObjActive(isactivity, state == ClaimState::Claimed);
  SetObjActive(reddot, state == ClaimState::Claimable);
}

void AdCumulativePrefabItem::ShowRewardTrack(const DRAdCumulative& step) {
  const auto next = Load<DRAdCumulative>(step.Id + 1);
  ShowPole(*img, bool(next), next && Reached(*next));
  ShowPole(*img1, bool(Load<DRAdCumulative>(step.Id - 1)), Reached(step));
}

// The track begins at the first key and is lit up to the highest key reached.
void AdCumulativePrefabItem::ShowKeyTrack(const DRAdCumulative& step) {
  int32_t firstKey = INT32_MAX, highestReached = 0;
  for (const DRAdCumulative& other : LoadAll<DRAdCumulative>()) {
    if (other.Privilege < 1) continue;
    firstKey = std::min(firstKey, other.Id);
    if (Reached(other)) highestReached = other.Id;
  }
  ShowPole(*img2, step.Id >= firstKey && Load<DRAdCumulative>(step.Id + 1), step.Id < highestReached);
  ShowPole(*img3, step.Id > firstKey, step.Id <= highestReached);
}

void AdCumulativePrefabItem::ShowPole(Image& pole, bool shown, bool lit) {
  pole.object().SetActive(shown);
  SetPicture(pole, poleSprite, lit ? 1 : 0);
}

void AdCumulativePrefabItem::OnClickIconBtn() {
  const DRAdCumulative& step = *data->table;
  const ClaimState state = AdRewardState(Videos(), step);
  if (state == ClaimState::Claimable) data->claim(step.Id);
  if (state != ClaimState::Open) return;
  for (const auto& [id, count] : step.Reward) Utils::UI::OpenItemInfo(id, normalItem->object());
}

void UIAdCumulative::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("7-2");
  info->OnClickUnlock = {this, &UIAdCumulative::OnClickUnlockBtn};
  adcuList->Moved.Add(this, &UIAdCumulative::CloseWindom);
  Global<AdTotals>().AdTotalInfo.Changed.Add(Owner(*this), [this](auto&) {
    InitInfo();
    UpdateadcuList();
  });
  InitInfo();
  UpdateadcuList();
  const auto steps = LoadAll<DRAdCumulative>();
  adcuList->ScrollTo(int(steps.end() - std::ranges::find_if_not(steps, IsDone)), 0.5f, 0, 0.5f);
}

void UIAdCumulative::InitInfo() {
  const int32_t times = Videos().times();
  const auto next = Utils::Table::FindItem<DRAdCumulative>([](auto& step) { return !Reached(step); });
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

void UIAdCumulative::UpdateadcuList() {
  const Action<int32_t> claim{this, [this](int32_t step) { Spawn(Claim(step, false)); }};
  std::vector<AdCumulativePrefabModel> models;
  for (const auto& step : LoadAll<DRAdCumulative>())
    models.push_back({&step, claim, {this, &UIAdCumulative::OnClickKey}});
  models.push_back({nullptr, claim, {}});
  std::ranges::reverse(models);
  adcuList->SetItems(models);
}

// The list comes to rest first, since its movement closes the bubble.
Task<> UIAdCumulative::OnClickKey(const DRAdCumulative* step, Ref<Object> key) {
  adcuList->Stop();
  co_await RealDelay(kKeyDelay);
  if (curtable == step || !key) co_return CloseWindom();
  curtable = step;
  info->InitInfo(*step, *key);
}

void UIAdCumulative::CloseWindom() {
  if (std::exchange(curtable, nullptr)) info->OnCloseWindom();
}

void UIAdCumulative::OnClickUnlockBtn() {
  if (curtable && AdPrivilegeState(Videos(), *curtable) == ClaimState::Claimable)
    Spawn(Claim(curtable->Id, true));
}

Task<> UIAdCumulative::Claim(int32_t step, bool privilege) {
  if (claiming_) co_return;
  const BusyScope busy(claiming_);
  const bool claimed = co_await Global<AdTotals>().RepReceiveAdTotal(step, privilege);
  if (claimed) CloseWindom();
}
