// The two screens that change gems: UIGemSyn merges all that can be merged, UIGemReset turns one gem into
// another of its group.
#include "data/equipment/gems.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/samples.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/equip_obj.h"
#include "ui/widgets/fill.h"

using Utils::Table::Load;

struct DataUIGemSyn {};
using ControllerUIGemSyn = EmptyController<DataUIGemSyn>;

class UIGemSyn : public UIDisplay<DataUIGemSyn> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnRenewed() override {
    if (Global<Gems>().GetMergeMaterials().empty()) CloseSelf();
  }
  Task<> OnClick();

  Prefab iconTemplate;  // a GemIcon
  Ref<Object> iconRoot;
  DESCRIBE(iconTemplate, iconRoot)
  ACTIONS(OnClick)
};
SCREEN(UIGemSyn);

struct DataUIGemReset {
  Row<DRItem> item;
};

class ControllerUIGemReset : public IUIDisplayDataController<DataUIGemReset, Row<DRItem>> {
  Task<> OnInitDisplayData(Row<DRItem> item) override {
    DisplayData->item = item;
    co_return;
  }

  HeldRewards held_ = Global<Rewards>().Hold();  // no award pop-up covers the screen
};

class UIGemReset : public UIDisplay<DataUIGemReset> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickReset();

  Ref<GemIcon> icon;
  Ref<Label> gemName, skillDesc;
  Ref<CostMaterialCommon> cost;
  Ref<engine::Animated> effect;
  DESCRIBE(icon, gemName, skillDesc, cost, effect)
  ACTIONS(OnClickReset)

 private:
  bool isRefresh = false;  // a gem has been refined
};
SCREEN(UIGemReset, [] { return Load<DRItem>(SampleGem()); });

namespace {

void ReportGem(const std::string& reason, const std::string& name) {
  ChannelLogic::SendShuShuEvent("gem", {{"reason", reason}, {"gem_name", name}});
}

}  // namespace

void UIGemSyn::OnInitDisplay() {
  Global<Wallet>().ItemChangeUpdate.Add(Owner(*this), [this](auto&) { RefreshView(); });
  if (!Global<Gems>().GetMergeMaterials().empty()) return;
  Utils::UI::OpenUITips("TipNoGemSyn", true);
  CloseSelf();
}

void UIGemSyn::OnRefreshView(const std::any&) {
  FillFrom<GemIcon>(
      *iconRoot, iconTemplate, Global<Gems>().GetMergeMaterials(),
      [](GemIcon& icon, const auto& gem) { icon.SetView(*Load<DRItem>(gem.first), gem.second); });
}

Task<> UIGemSyn::OnClick() {
  const bool merged = co_await Global<Gems>().rpc_gems_merge();
  if (!merged) co_return;
  ReportGem("synthesis", "");
  UpdateRedHot(RedDotType::GemSyn);
  Utils::Sound::PlaySound(AudioIDType::GemMerge);
  CloseSelf();
}

// After a lost answer the gem may be gone, with another one in the bag.
void UIGemReset::OnRenewed() {
  if (Global<Wallet>().GetItemCount(DisplayData->item->Id) > 0) return;
  isRefresh = true;
  CloseSelf();
}

void UIGemReset::OnRefreshView(const std::any&) {
  const DRItem& gem = *DisplayData->item;
  icon->SetView(gem, 0);
  SetText(gemName, gem.Name);
  SetTextEx(skillDesc, GemEffectText(gem));
  for (const auto& [item, count] : Load<DRGemType>(gem.GemType)->ResetNum) cost->SetData(item, count);
}

// The gem that it has become may be one that the player has locked and inlaid.
Task<> UIGemReset::OnClickReset() {
  if (Global<Gems>().GetFreeCount(DisplayData->item->Id) == 0)
    co_return Utils::UI::OpenUITips("Gem_Tips_Locked", true);
  const int32_t result = co_await Global<Gems>().rpc_gems_refine(DisplayData->item->Id);
  if (result == 0) co_return;
  ReportGem("reset", DisplayData->item->Name);
  isRefresh = true;
  DisplayData->item = Load<DRItem>(result);
  RefreshView();
  Utils::Sound::PlaySound(AudioIDType::GemRefine);
  Spawn(PlayOnce(effect, "liuguan01"));
}

// The card below still shows the gem that is gone.
void UIGemReset::OnDestoryDisplay() {
  if (isRefresh) Utils::UI::DeleteUI("UIGemInlay");
}
