// The ruins' pass: the season's points climb a ladder with a free and a premium track.
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "platform/analytics.h"
#include "tables/ruins_mode_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/text.h"

namespace {

std::vector<ruins::PassLevel> Levels() { return ruins::PassLevels(Global<Ruins>().ruinsInfo->passport()); }

void ShowTrack(ClaimState state, const IntMap& presents, ItemCommonPrefab& icon, Object& lock, Object& claim,
               Object& claimed) {
  for (const auto& [id, count] : presents) icon.RefreshData(id, count);
  lock.SetActive(state == ClaimState::Open);
  claim.SetActive(state == ClaimState::Claimable);
  claimed.SetActive(state == ClaimState::Claimed);
}

}  // namespace

struct ExplorePassModel {
  size_t index = 0;  // in the table
};

class UIExplorePassItem : public OSAItem<ExplorePassModel> {
 public:
  void UpdateViews() override;
  Task<> OnClickNormal() { return Claim(true); }
  Task<> OnClickVip() { return Claim(false); }

  Ref<Label> Level;
  Ref<ItemCommonPrefab> norIcon, vipIcon;
  Ref<Object> maskLock, norLock, norCan, norAlreadyFlag, vipLock, vipCan, vipAlreadyFlag;
  DESCRIBE(Level, norIcon, vipIcon, maskLock, norLock, norCan, norAlreadyFlag, vipLock, vipCan,
           vipAlreadyFlag)
  ACTIONS(OnClickNormal, OnClickVip)

 private:
  Task<> Claim(bool isFree);
};
CELL(ExplorePassModel, UIExplorePassItem);

void UIExplorePassItem::UpdateViews() {
  const ruins::PassLevel level = Levels().at(data->index);
  SetTextEx(Level, std::to_string(level.row->Level));
  SetObjActive(maskLock, !level.reached);
  ShowTrack(level.free, level.row->FreePresents, *norIcon, *norLock, *norCan, *norAlreadyFlag);
  ShowTrack(level.paid, level.row->T1Presents, *vipIcon, *vipLock, *vipCan, *vipAlreadyFlag);
}

Task<> UIExplorePassItem::Claim(bool isFree) {
  const int32_t level = Levels().at(data->index).row->Level;
  const bool claimed = co_await Global<Ruins>().RpcRuinsPassGet(level, isFree);
  if (claimed) UpdateViews();
}

struct DataUIExplorePass {};
using ControllerUIExplorePass = EmptyController<DataUIExplorePass>;

class UIExplorePass : public UIDisplay<DataUIExplorePass> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { RefreshView(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickOneKeyAll();
  Task<> OnClickUnlocVip();

  Ref<Object> unlockButton;
  Ref<CountdownCommon> countDownTime;
  Ref<Label> levelText, sliderText;
  Ref<Slider> slider;
  Ref<OSAListAdapter> itemlist;
  Ref<Image> claimAll;
  DESCRIBE(unlockButton, countDownTime, levelText, sliderText, slider, itemlist, claimAll)
  ACTIONS(OnClickOneKeyAll, OnClickUnlocVip)

 private:
  void ShowProgress(const std::vector<ruins::PassLevel>& levels, int32_t points);
  void ShowClaimAll() { claimAll->grey = std::ranges::none_of(Levels(), &ruins::PassLevel::Claimable); }
};
SCREEN(UIExplorePass);

// A level that is claimed by itself redraws only its own row.
void UIExplorePass::OnInitDisplay() {
  Global<Ruins>().ruinsInfo.Changed.Add(this, &UIExplorePass::ShowClaimAll);
}

void UIExplorePass::OnRefreshView(const std::any&) {
  const auto info = Global<Ruins>().ruinsInfo.Get();
  const auto levels = Levels();
  SetObjActive(unlockButton, !info->passport().unlock());
  const auto schedule = Utils::Table::Load<DRExplorePassSchedule>(info->passport().id());
  const bool dated = schedule && schedule->SeasonClosed != 0;
  countDownTime->SetCountDown(dated ? schedule->SeasonClosed : info->staticinfo().endtime());
  ShowProgress(levels, info->passport().pointtotal());
  ShowClaimAll();

  std::vector<ExplorePassModel> models;
  for (size_t i = 0; i < levels.size(); ++i) models.push_back({i});
  Utils::Collections::StableSort(models, [&](const auto& model) { return !levels[model.index].Claimable(); });
  itemlist->SetItems(std::move(models));
}

void UIExplorePass::ShowProgress(const std::vector<ruins::PassLevel>& levels, int32_t points) {
  const auto reached = size_t(std::ranges::count(levels, true, &ruins::PassLevel::reached));
  if (reached == levels.size()) {
    SetTextEx(levelText, "Max");
    SetTextEx(sliderText, "Max");
    return slider->SetValue(1);
  }
  const int32_t next = levels[reached].threshold;
  SetTextEx(levelText, std::to_string(reached == 0 ? 0 : levels[reached - 1].row->Level));
  SetTextEx(sliderText, Utils::String::Fraction(points, next));
  slider->SetValue(Between(0, float(next), float(points)));
}

Task<> UIExplorePass::OnClickOneKeyAll() {
  if (std::ranges::none_of(Levels(), &ruins::PassLevel::Claimable)) co_return;
  const bool claimed = co_await Global<Ruins>().RpcRuinsPassGet(0, false);
  if (claimed) RefreshView();
}

Task<> UIExplorePass::OnClickUnlocVip() {
  const bool unlocked = co_await Global<Ruins>().RpcRuinsPassVip();
  if (!unlocked) co_return;
  ChannelLogic::SendShuShuEvent("ruins_pass", {{"passbuy", "1"}});
  RefreshView();
}
