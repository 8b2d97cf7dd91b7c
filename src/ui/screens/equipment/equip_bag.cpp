#include "ui/screens/equipment/equip_bag.h"

#include "data/equipment/equipment.h"
#include "data/equipment/gem_rules.h"
#include "data/equipment/gems.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/item_info.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/common/item_box_optional.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/gem_inlay.h"
#include "ui/screens/equipment/wear.h"
#include "ui/widgets/equip_obj.h"
#include "util/text.h"

using namespace Const::TableDefine;

// Either a piece or an item.
struct EquipPrefabModel {
  EquipPtr Equip{};
  ItemModel Item{};
};

class EquipPrefab : public OSAItem<EquipPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickCell();

  Ref<EquipObj> face;
  Ref<GemIcon> gemIcon;
  Ref<Object> Arrow;  // the piece is stronger than the worn one
  Ref<Object> reddot, gemSelectFlag;
  DESCRIBE(face, gemIcon, Arrow, reddot, gemSelectFlag)
  ACTIONS(OnClickCell)

 private:
  EquipBag& Bag() const { return *object().FindAbove<EquipBag>(); }
  bool HoldsGem() const { return data->Item.Table && IsGem(*data->Item.Table); }
  bool HoldsOptionalBox() const {
    return data->Item.Table && ItemType(data->Item.Table->Type) == ItemType::OptionalBox;
  }
};
CELL(EquipPrefabModel, EquipPrefab);
REGISTER(EquipBag);

namespace {

constexpr int32_t kLowestFilteredClass = 2;  // option 1

// Option 1 is green, the second quality.
bool PassesClass(const engine::Dropdown& filter, int32_t tier) {
  return filter.Value() == 0 || tier >= filter.Value() - 1 + kLowestFilteredClass;
}

bool PassesQuality(const engine::Dropdown& filter, int32_t quality) {
  return filter.Value() == 0 || quality == filter.Value() + 1;
}

}  // namespace

void EquipPrefab::UpdateViews() {
  const ItemModel& item = data->Item;
  SetObjActive(face, !HoldsGem());
  SetObjActive(gemIcon, HoldsGem());
  reddot->SetActive(HoldsOptionalBox());
  Arrow->SetActive(data->Equip && BeatsWornPiece(*data->Equip));
  gemSelectFlag->SetActive(HoldsGem() && item.Table->Id == Bag().curSelGemId());
  if (data->Equip)
    face->SetData(data->Equip);
  else if (HoldsGem())
    gemIcon->SetView(*item.Table, item.Count);
  else
    face->SetItemData(*item.Table, item.Count);
}

void EquipPrefab::OnClickCell() {
  if (Bag().wearChanged) return;
  using namespace Utils::UIParameter;
  const Row<DRItem> item = data->Item.Table;
  if (data->Equip) {
    Utils::UI::OpenUI("UINewEquipTips", UIEquipInfor{.model = data->Equip, .isTipsUse = false});
  } else if (HoldsGem()) {
    gemIcon->ClearNewFlag();
    Utils::UI::OpenUI("UIGemInlay", UIGemInlay{.tid = item->Id, .isCanEquip = gemIcon->IsCanEquip()});
    Bag().SelectGem(item->Id);
  } else if (HoldsOptionalBox()) {
    Utils::UI::Visit("UIItemBoxOptional", UIItemBoxOptional{.table = item});
  } else {
    Utils::UI::OpenItemInfo(item->Id, object());
  }
}

void EquipBag::Reset() {
  by_level_ = false;
  gemToggleGroup->children().at(size_t(Gems::ActiveSet()))->Get<Toggle>().SetSilently(true);
  FillClassFilter(*FilterEquipStage, "Equip_FilterStage0", "Equip_FromClass", kLowestFilteredClass);
  FillQualityFilter(*FilterEquipQuailty, "Equip_FilterQuailty");
  FillQualityFilter(*FilterItemQuailty, "Equip_FilterQuailty");
  StringList parts;
  for (int32_t part = 0; part <= Const::MaxEquipAmount; ++part)
    parts.push_back(Utils::Text::GetLanguageText(PartNameKey(part)));
  gemFilter->SetOptions(parts, true);
}

void EquipBag::SetView(GearView view) {
  view_ = view;
  object().SetActive(view != GearView::Lord);
  equipTools->SetActive(view == GearView::Equip);
  GemNode->SetActive(view == GearView::Gem);
  itemTools->SetActive(view == GearView::Item);
  OnFilterChanged();
}

void EquipBag::OnFilterChanged() {
  UpdateBagEquip();
  List->SetPlace(1);
}

void EquipBag::SortEquip() {
  by_level_ = !by_level_;
  OnFilterChanged();
}

void EquipBag::OnClickGemSet(int32_t orderSet0_2) {
  if (orderSet0_2 != Gems::ActiveSet()) Global<Gems>().SetActiveSet(orderSet0_2);
}

void EquipBag::SelectGem(int32_t id) {
  selected_gem_ = id;
  List->Refill();
}

void EquipBag::UpdateBagEquip() {
  // The button names the order that its next press applies.
  SetText(SortText, by_level_ ? "EquipUI_Sort_Quality" : "EquipUI_Sort_Level");
  std::vector<EquipPrefabModel> models;
  if (view_ == GearView::Equip) models = SparePieces();
  if (view_ == GearView::Gem) models = SpareGems();
  if (view_ == GearView::Item) models = Items();
  SetObjActive(emptyText, models.empty());
  List->SetItems(std::move(models));
}

std::vector<EquipPrefabModel> EquipBag::SparePieces() const {
  std::multimap<std::array<int32_t, 3>, EquipPtr> sorted;
  for (const EquipPtr& piece : Global<Equipment>().GetNoWearAllEquipData()) {
    const DREquipment& row = *piece->Table;
    if (!PassesQuality(*FilterEquipQuailty, row.Quality)) continue;
    if (!PassesClass(*FilterEquipStage, row.EquipLevel)) continue;
    std::array rank{-row.QualityLevel, -piece->Level, row.Id};
    if (by_level_) std::swap(rank[0], rank[1]);
    sorted.emplace(rank, piece);
  }
  std::vector<EquipPrefabModel> models;
  for (const auto& [rank, piece] : sorted) models.push_back({.Equip = piece});
  return models;
}

// The copy that sits in the active set is not counted.
std::vector<EquipPrefabModel> EquipBag::SpareGems() const {
  std::vector<EquipPrefabModel> models;
  for (ItemModel gem : Global<Wallet>().GetEquipUpLevelItems(true)) {
    if (Global<Gems>().GetGemSlotUse0_4(*gem.Table, Gems::ActiveSet(), true) != -1) gem.RemoveCount(1);
    const bool passes = gemFilter->Value() == 0 || gem.Table->Part == gemFilter->Value();
    if (passes && gem.Count > 0) models.push_back({.Item = gem});
  }
  return models;
}

std::vector<EquipPrefabModel> EquipBag::Items() const {
  std::vector<EquipPrefabModel> models;
  for (const ItemModel& item : Global<Wallet>().GetEquipUpLevelItems(false))
    if (PassesQuality(*FilterItemQuailty, item.Table->Quality)) models.push_back({.Item = item});
  return models;
}
