// Merges the main piece of the synthesis screen over two quality levels in one request.
#include "data/equipment/equipment.h"
#include "engine/core/text.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/merge_screens.h"
#include "ui/screens/equipment/merge_widgets.h"
#include "ui/screens/equipment/samples.h"
#include "util/quality.h"
#include "util/text.h"

using Utils::GetQualityName;
using Utils::kQualityName;
using Utils::Table::Load;
using Utils::Text::GetLanguageText;

struct DataUIEquipFastSyn {
  std::optional<FastMergeSelection> selection;
  Action<> UpdatePage;
};

class ControllerUIEquipFastSyn
    : public IUIDisplayDataController<DataUIEquipFastSyn, Utils::UIParameter::UIEquipFastSyn> {
  Task<> OnInitDisplayData(Utils::UIParameter::UIEquipFastSyn parameter) override {
    const EquipPtr main = parameter.synModel.equip;
    if (!main || main->Table->FastMergeResults <= 0) CallOff();
    *DisplayData = {FastMergeSelection(main), parameter.UpdatePage};
    co_return;
  }
};

class UIEquipFastSyn : public UIDisplay<DataUIEquipFastSyn> {
 public:
  void OnInitDisplay() override { ChannelLogic::SendShuShuPageEvent("4-2"); }
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickSynBtn() { ConfirmMaterials(Selection().Slots(), {this, &UIEquipFastSyn::Merge}); }

  Ref<OSAGridAdapter> List;
  Ref<MergeBench> bench;
  Ref<MergePreview> synInfo;
  Ref<Object> synBtn;
  DESCRIBE(List, bench, synInfo, synBtn)
  ACTIONS(OnClickSynBtn)

 private:
  FastMergeSelection& Selection() const { return DisplayData->selection.value(); }
  const DREquipment& MainRow() const { return *Selection().Slots().front()->equip->Table; }
  void SelectModel(SynModel model, Vec2 from);
  Task<> Merge();
};
SCREEN(UIEquipFastSyn, [] { return Utils::UIParameter::UIEquipFastSyn{.synModel = {SamplePiece(301106)}}; });

namespace {

std::string RequirementText(const DREquipment& main, const FastMergeSelection& selection) {
  // The other materials are those of the step that takes no copy.
  const int32_t level = main.QualityLevel + (selection.sameId == main.Id ? 1 : 0);
  const std::string any = GetQualityName(Load<DREquipComposite>(level)->ComposQulity, 0, kQualityName);
  const auto copy = Load<DREquipment>(selection.sameId);
  if (!copy) return GetLanguageText("Equip_Needs", selection.reqCount, any);
  const int32_t others = selection.reqCount - 1;
  if (others < 1) return GetLanguageText("Equip_Needs", 1, NameWithStep(*copy));
  return GetLanguageText("Equip_NeedsBoth", others, any, 1, NameWithStep(*copy));
}

}  // namespace

void UIEquipFastSyn::OnRefreshView(const std::any&) {
  const FastMergeSelection& selection = Selection();
  const PickAction on_tap{this, &UIEquipFastSyn::SelectModel};
  std::vector<SynthesisModel> models;
  for (const SynModel& candidate : selection.Candidates())
    models.push_back({candidate, selection.StateOf(candidate), on_tap});
  List->SetItems(std::move(models));

  const MergeSlots& slots = selection.Slots();
  bench->Show(slots, std::nullopt, on_tap);
  for (size_t i = 0; i < slots.size(); ++i) bench->synLine->SetLine(int32_t(i), slots[i].has_value());
  synInfo->Show(slots, *Load<DREquipment>(MainRow().FastMergeResults));
  synInfo->SetCost(RequirementText(MainRow(), selection), selection.sameId > 0 ? MainRow().Part : 0);
  synBtn->SetActive(selection.IsComplete());
}

void UIEquipFastSyn::SelectModel(SynModel model, Vec2 from) {
  if (Selection().Slots().front() == model) return CloseSelf();
  if (!Selection().Toggle(model)) return;
  RefreshView();
  bench->FlyIn(model, from);
}

// Chosen pieces may be gone, and the main one may have been merged.
void UIEquipFastSyn::OnRenewed() {
  const EquipPtr before = Selection().Slots().front()->equip;
  const EquipPtr main = Global<Equipment>().Equips.Find(before->uid);
  if (!main || main->Table != before->Table) return CloseSelf();
  DisplayData->selection = FastMergeSelection(main);
  RefreshView();
}

Task<> UIEquipFastSyn::Merge() {
  const auto merged = co_await Global<Synthesis>().RpcFastSyn(Selection().Request());
  if (!merged) co_return Utils::UI::OpenUITips("Tips_CombineError", true);
  IntMap listed;
  if (!merged->change_wallets().empty()) listed.Set(MainRow().FastMergeResults, 1);
  AddReturnedItems(listed, merged->change_wallets());
  Utils::UI::OpenUI("UIFastSynInfo", Utils::UIParameter::UIFastSynInfo{.RefreshData = DisplayData->UpdatePage,
                                                                       .retruebData = listed,
                                                                       .equipSynList = Selection().Slots()});
  CloseSelf();
}
