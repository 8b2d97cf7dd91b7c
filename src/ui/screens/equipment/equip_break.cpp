// Breaking spare pieces down into items: UIEquipBreak for many at once, UIEquipBreakTips for a single one.
#include "data/equipment/equip_rules.h"
#include "data/equipment/equipment.h"
#include "data/player/rewards.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/samples.h"
#include "ui/screens/equipment/wear.h"
#include "ui/widgets/equip_obj.h"
#include "ui/widgets/reward_row.h"
#include "util/goods.h"

// What the chosen pieces give, and what comes back from their quality steps.
class DecomposePreview : public ComponentBase {
 public:
  void Show(const DecomposeYield& yield);

  Ref<RewardRow> gained, returned;
  Ref<Object> returnGroup;
  DESCRIBE(gained, returned, returnGroup)
};
REGISTER(DecomposePreview);

struct BreakModel {
  EquipPtr piece;
  bool selected = false;
  Action<> OnToggled;
};

class BreakCell : public OSAItem<BreakModel> {
 public:
  void UpdateViews() override;
  void OnClickToggle();

  Ref<EquipObj> face;
  Ref<Object> select;
  DESCRIBE(face, select)
  ACTIONS(OnClickToggle)
};
CELL(BreakModel, BreakCell);

struct DataUIEquipBreak {};
using ControllerUIEquipBreak = EmptyController<DataUIEquipBreak>;

class UIEquipBreak : public UIDisplay<DataUIEquipBreak> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void refreshAllView();
  void OnClickDemotion();

  Ref<engine::Dropdown> stage, quailty;  // select every piece up to that tier or quality
  Ref<OSAGridAdapter> list;
  Ref<DecomposePreview> preview;
  Ref<Image> decompose;
  DESCRIBE(stage, quailty, list, preview, decompose)
  ACTIONS(refreshAllView, OnClickDemotion)

 private:
  using Choice = std::function<bool(const EquipModel& piece)>;
  void ListPieces(const Choice& selected);
  bool MatchesFilters(const EquipModel& piece) const;
  std::vector<EquipPtr> Selection();
  Task<> Salvage();
  void RefreshRewardAndSelect();
};
SCREEN(UIEquipBreak);

struct DataUIEquipBreakTips {
  EquipPtr model;
};

class ControllerUIEquipBreakTips : public IUIDisplayDataController<DataUIEquipBreakTips, EquipPtr> {
  Task<> OnInitDisplayData(EquipPtr model) override {
    if (!model) CallOff();
    DisplayData->model = std::move(model);
    co_return;
  }
};

class UIEquipBreakTips : public UIDisplay<DataUIEquipBreakTips> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClick();

  Ref<EquipObj> icon;
  Ref<DecomposePreview> preview;
  DESCRIBE(icon, preview)
  ACTIONS(OnClick)
};
SCREEN(UIEquipBreakTips, [] { return SamplePiece(); });

namespace {

DecomposeYield YieldOf(const std::vector<EquipPtr>& pieces) {
  DecomposeYield sum;
  for (const EquipPtr& piece : pieces) {
    const DecomposeYield one = DecomposeYieldOf(*piece->Table, piece->initEquipTableId, piece->Level);
    AddGoods(sum.gained, one.gained);
    AddGoods(sum.returned, one.returned);
  }
  return sum;
}

// Shows the award once the server has accepted.
Task<bool> Decompose(std::vector<EquipPtr> pieces) {
  StringList uids;
  for (const EquipPtr& piece : pieces) uids.push_back(piece->uid);
  const bool done = co_await Global<Equipment>().RpcDecomposeEquip(uids);
  if (!done) co_return false;
  Global<Equipment>().EquipUIUpdateEvent.Raise(true);
  Global<Rewards>().ShowUIAward(YieldOf(pieces).All());
  co_return true;
}

}  // namespace

void DecomposePreview::Show(const DecomposeYield& yield) {
  gained->Show(yield.gained);
  returned->Show(yield.returned);
  returnGroup->SetActive(!yield.returned.empty());
}

void BreakCell::UpdateViews() {
  face->SetData(data->piece);
  select->SetActive(data->selected);
}

void BreakCell::OnClickToggle() {
  data->selected = !data->selected;
  UpdateViews();
  data->OnToggled();
}

void UIEquipBreak::OnInitDisplay() {
  FillClassFilter(*stage, "FilterStage0", "Equip_UpToClass", 1);
  FillQualityFilter(*quailty, "FilterQuailty");
  Global<Equipment>().EquipListUpdate.Add(Owner(*this), [this](auto&) {
    std::set<std::string> chosen;
    for (const EquipPtr& piece : Selection()) chosen.insert(piece->uid);
    ListPieces([&](const EquipModel& piece) { return chosen.contains(piece.uid); });
  });
  refreshAllView();
}

void UIEquipBreak::refreshAllView() {
  ListPieces([this](const EquipModel& piece) { return MatchesFilters(piece); });
  list->SetPlace(1);
  if (list->Count() > 0) return;
  Utils::UI::OpenUITips("Equip_NoSparePieces", true);
  CloseSelf();
}

bool UIEquipBreak::MatchesFilters(const EquipModel& piece) const {
  return (quailty->Value() != 0 && piece.Table->Quality <= quailty->Value() + 1) ||
         (stage->Value() != 0 && piece.Table->EquipLevel <= stage->Value());
}

void UIEquipBreak::ListPieces(const Choice& selected) {
  std::vector<BreakModel> models;
  for (const EquipPtr& piece : Global<Equipment>().GetNoWearAllEquipData())
    models.push_back({piece, selected(*piece), {this, &UIEquipBreak::RefreshRewardAndSelect}});
  list->SetItems(std::move(models));
  RefreshRewardAndSelect();
}

std::vector<EquipPtr> UIEquipBreak::Selection() {
  std::vector<EquipPtr> pieces;
  for (int i = 0; i < list->Count(); ++i)
    if (const auto& model = list->Item<BreakModel>(i); model.selected) pieces.push_back(model.piece);
  return pieces;
}

void UIEquipBreak::RefreshRewardAndSelect() {
  const auto chosen = Selection();
  preview->Show(YieldOf(chosen));
  decompose->grey = chosen.empty();
}

void UIEquipBreak::OnClickDemotion() {
  const auto chosen = Selection();
  if (chosen.empty()) return;
  const Action<> salvage{this, &UIEquipBreak::Salvage};
  if (std::ranges::none_of(chosen, [](const EquipPtr& piece) { return IsFinerThanWorn(*piece); }))
    return salvage();
  Utils::UI::OpenMsgBox({.OnOkEvent = salvage, .content = "Equip_SalvagesBetter", .language = true});
}

Task<> UIEquipBreak::Salvage() {
  co_await Decompose(Selection());
  if (list->Count() == 0) CloseSelf();
}

void UIEquipBreakTips::OnRefreshView(const std::any&) {
  icon->SetData(DisplayData->model);
  preview->Show(YieldOf({DisplayData->model}));
}

Task<> UIEquipBreakTips::OnClick() {
  co_await Decompose({DisplayData->model});
  CloseSelf();
}
