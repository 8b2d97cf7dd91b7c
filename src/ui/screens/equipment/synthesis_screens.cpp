// The screens on which the player puts an ordinary merge together, or lets the server merge all that it can:
// UISynthesis for equipment, UIAccessorySys for accessories.
#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/merge_screens.h"
#include "ui/screens/equipment/merge_widgets.h"
#include "util/contains.h"
#include "util/just_now.h"
#include "util/quality.h"
#include "util/text.h"

using Utils::GetQualityName;
using Utils::kColoredText;
using Utils::kQualityName;
using Utils::Table::Load;
using Utils::Text::GetLanguageText;
using Utils::UI::OpenUI;
using Utils::UI::OpenUITips;

struct DataUISynthesis : Utils::UIParameter::UISynthesis {};
using ControllerUISynthesis = CopyController<DataUISynthesis, Utils::UIParameter::UISynthesis>;
using ControllerUIAccessorySys = ControllerUISynthesis;

// What the two screens share: the slots above, the candidates below.
class MergeScreen : public UIDisplay<DataUISynthesis> {
 public:
  void OnInitDisplay() override;
  void OnRenewed() override;
  void OnDestoryDisplay() override;

  Ref<OSAGridAdapter> List;
  Ref<MergeBench> bench;
  Ref<MergePreview> DesObj;
  Ref<Object> Des;  // says what to do while no main piece is chosen
  Ref<Object> emptyText, SynthesisBtn, AutoBtn;
  DESCRIBE(List, bench, DesObj, Des, emptyText, SynthesisBtn, AutoBtn)

 protected:
  virtual std::vector<SynModel> Candidates() const = 0;
  virtual void ShowMain(const std::optional<SynModel>& main) = 0;
  virtual void OnMainChanged() {}
  void RefreshData();
  void SynAction();   // drops the selection
  void AfterMerge();  // the result has been dismissed

  JustNow merged_;  // "Merge all" has taken the place of "Merge"

 private:
  void OnTap(SynModel candidate, Vec2 from);
};

class UISynthesis : public MergeScreen {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OpenFilterList() { FilterList->SetActive(true); }
  void CloseFilterList() { FilterList->SetActive(false); }
  void OnClickFilterBtn(int32_t part);
  void OnClickSynBtn() { ConfirmMaterials(MergeSelection::Slots(), {this, &UISynthesis::Merge}); }
  Task<> OnClickAutoSynEquip();
  void OnClickFastSynBtn();

  Ref<Object> FilterObj, FilterList, CurFilterType, fastSynBtn;
  Ref<Image> CurFilterIcon;
  DESCRIBE_MORE(MergeScreen, FilterObj, FilterList, CurFilterType, fastSynBtn, CurFilterIcon)
  ACTIONS(OpenFilterList, CloseFilterList, OnClickFilterBtn, OnClickSynBtn, OnClickAutoSynEquip,
          OnClickFastSynBtn)

 private:
  std::vector<SynModel> Candidates() const override { return MergeSelection::EquipCandidates(part_); }
  void ShowMain(const std::optional<SynModel>& main) override;
  void OnMainChanged() override;
  Task<> Merge();

  int32_t part_ = MergeSelection::kAllParts;
};
SCREEN(UISynthesis);

class UIAccessorySys : public MergeScreen {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickSynBtn();
  Task<> OnClickAutoSynEquip();

  DESCRIBE_MORE(MergeScreen)
  ACTIONS(OnClickSynBtn, OnClickAutoSynEquip)

 private:
  std::vector<SynModel> Candidates() const override { return MergeSelection::AccessoryCandidates(); }
  void ShowMain(const std::optional<SynModel>& main) override;
};
SCREEN(UIAccessorySys);

namespace {

// What an empty material slot asks for.
std::optional<SynModel> MissingMaterial() {
  const MergeRule rule = MergeSelection::Rule();
  if (rule.same) return MergeSelection::Main();
  if (const auto item = Load<DRItem>(rule.item)) return SynModel{.item = item};
  return std::nullopt;
}

std::string CostLine(const DREquipment& main, const MergeRule& rule) {
  const int32_t quality = Load<DREquipComposite>(main.QualityLevel)->ComposQulity;
  return GetLanguageText("Equip_Needs", rule.count,
                         rule.same ? NameWithStep(main) : GetQualityName(quality, 0, kQualityName));
}

// After a one-key merge without a result: there was nothing to merge, or the request has failed.
void SayWhyNothingWasMade(bool equipment) {
  const bool failed = Global<Synthesis>().IsSynEquip(equipment);
  OpenUITips(failed ? "Tips_CombineError" : "Equip_Disable_CombineAll", true);
}

}  // namespace

void MergeScreen::OnInitDisplay() {
  bench->synLine->FollowMergeSlots();
  SynAction();
}

void MergeScreen::OnDestoryDisplay() {
  Global<Heroes>().UIRefreshEvent.Raise();
  DisplayData->Refresh();
  Global<Synthesis>().ClearCurSynEquip();
}

void MergeScreen::SynAction() {
  Global<Synthesis>().ClearCurSynEquip();
  OnMainChanged();
  RefreshData();
}

// Chosen pieces may be gone.
void MergeScreen::OnRenewed() {
  const std::vector<SynModel> owned = Candidates();
  const auto gone = [&](const auto& chosen) { return chosen && !Contains(owned, *chosen); };
  if (gone(MergeSelection::Main())) return SynAction();
  for (const auto& chosen : MergeSelection::Slots())
    if (gone(chosen)) MergeSelection::Toggle(*chosen);
  RefreshData();
}

void MergeScreen::AfterMerge() {
  merged_.Mark();
  SynAction();
}

void MergeScreen::OnTap(SynModel candidate, Vec2 from) {
  const auto main = MergeSelection::Main();
  if (!MergeSelection::Toggle(candidate)) return;
  if (MergeSelection::Main() != main) OnMainChanged();
  RefreshData();
  if (MergeSelection::Main() != main) List->SetPlace(1);
  bench->FlyIn(candidate, from);
}

void MergeScreen::RefreshData() {
  const PickAction on_tap{this, &MergeScreen::OnTap};
  std::vector<SynthesisModel> models;
  for (const SynModel& candidate : Candidates())
    models.push_back({candidate, MergeSelection::StateOf(candidate), on_tap});
  const bool empty = models.empty();
  emptyText->SetActive(empty);
  List->SetItems(std::move(models));

  const auto main = MergeSelection::Main();
  const int32_t needed = MergeSelection::Rule().count;
  if (main && needed == 0) LogError("配表异常");
  MergeSlots slots = MergeSelection::Slots();
  if (main) slots.resize(size_t(needed) + 1);
  bench->Show(slots, MissingMaterial(), on_tap);
  Des->SetActive(!main && !empty);
  AutoBtn->SetActive(!main);
  SetObjActive(DesObj, needed > 0);
  SynthesisBtn->SetActive(MergeSelection::IsComplete());
  ShowMain(needed > 0 ? main : std::nullopt);
}

void UISynthesis::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("4-2");
  Global<Equipment>().EquipListUpdate.Add(Owner(*this), [this](auto&) { RefreshData(); });
  MergeScreen::OnInitDisplay();
}

void UISynthesis::OnClickFilterBtn(int32_t part) {
  part_ = part;
  CloseFilterList();
  RefreshData();
  List->SetPlace(1);
}

// A main piece narrows the list to its part.
void UISynthesis::OnMainChanged() {
  const auto main = MergeSelection::Main();
  part_ = main ? main->equip->Table->Part : MergeSelection::kAllParts;
}

void UISynthesis::ShowMain(const std::optional<SynModel>& main) {
  FilterObj->SetActive(!main);
  CurFilterType->SetActive(part_ == MergeSelection::kAllParts);
  SetObjActive(CurFilterIcon, part_ != MergeSelection::kAllParts);
  SetPartIcon(CurFilterIcon, part_);
  fastSynBtn->SetActive(main && main->equip->Table->FastMergeResults > 0);
  if (!main) return;
  const DREquipment& row = *main->equip->Table;
  const MergeRule rule = MergeRuleOf(row);
  DesObj->Show(MergeSelection::Slots(), *Load<DREquipment>(row.CompositeResults));
  DesObj->SetCost(CostLine(row, rule), rule.same ? 0 : row.Part);
}

// The slots stay filled for the result screen.
Task<> UISynthesis::Merge() {
  const auto merged = co_await Global<Synthesis>().RpcMergeEquip(MergeSelection::Uids());
  if (!merged) co_return OpenUITips("Tips_CombineError", true);
  SynthesisBtn->SetActive(false);
  OpenUI("UISynthesisInfor",
         Utils::UIParameter::UISynthesisInfor{.RefreshData = {this, &UISynthesis::AfterMerge}});
}

Task<> UISynthesis::OnClickAutoSynEquip() {
  if (merged_) co_return;
  const IntList made = co_await Global<Synthesis>().AutoSynEquip();
  if (made.empty()) co_return SayWhyNothingWasMade(true);
  UpdateRedHot(RedDotType::EquipSyn);
  OpenUI("UIAutoSyn", Utils::UIParameter::UIAutoSyn{.EquipList = made});
}

void UISynthesis::OnClickFastSynBtn() {
  const auto main = MergeSelection::Main();
  if (!main || main->equip->Table->FastMergeResults <= 0) return;
  OpenUI("UIEquipFastSyn", Utils::UIParameter::UIEquipFastSyn{*main, {this, &UISynthesis::AfterMerge}});
}

void UIAccessorySys::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("4-4");
  Global<Equipment>().AccessoryListUpdate.Add(Owner(*this), [this](auto&) { RefreshData(); });
  MergeScreen::OnInitDisplay();
}

void UIAccessorySys::ShowMain(const std::optional<SynModel>& main) {
  const MergeSlots slots = MergeSelection::Slots();
  for (size_t i = 0; i < slots.size(); ++i) bench->synLine->SetLine(int32_t(i), slots[i].has_value());
  if (!main) return;
  const DRAccessory& row = *main->accessory->Table;
  const MergeRule rule = MergeRuleOf(row);
  bench->synLine->ControlEquipRoot(rule.count != 1);
  DesObj->Show(row, *Load<DRAccessory>(row.CompositeResults));
  const std::string name = GetQualityName(row.Quality, 0, kColoredText, GetLanguageText(row.Name));
  DesObj->SetCost(GetLanguageText("Equip_Needs", rule.count, name), 0);
}

void UIAccessorySys::OnClickSynBtn() {
  OpenUI("UISynthesisInfor",
         Utils::UIParameter::UISynthesisInfor{.Type = Const::TableDefine::SynthesisType::Accessory,
                                              .RefreshData = {this, &UIAccessorySys::AfterMerge}});
}

Task<> UIAccessorySys::OnClickAutoSynEquip() {
  if (merged_) co_return;
  const IntList made = co_await Global<Synthesis>().AutoSynAccessory();
  if (made.empty()) co_return SayWhyNothingWasMade(false);
  OpenUI("UIAutoSyn", Utils::UIParameter::UIAutoSyn{.AccessorieList = made});
}
