/*
 * Lets the player pick one of the choices in a box and how many boxes to open, then spends them
 * through Wallet. OnRefreshView reads the box's drop row and the number owned, then calls
 * OnSelectIndex and SetCount, which keep the chosen id, the count and the labels in step. A tap on
 * a cell runs its model's OnSelect, which leads back to OnSelectIndex and builds the whole list of
 * models anew. OnClickOkBtn sends box id, count and chosen id in one request and closes the screen
 * after the answer.
 */
#include "ui/screens/common/item_box_optional.h"

#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "tables/constant_tables.h"
#include "tables/item_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/widgets/item_look.h"
#include "util/busy_scope.h"
#include "util/text.h"

struct ItemOptionalModel {
  DropEntry choice;
  bool selected = false;
  Action<> OnSelect;
};

class ItemOptionalPrefab : public OSAItem<ItemOptionalModel> {
 public:
  void UpdateViews() override {
    item->RefreshData(data->choice.Item, data->choice.Count);
    item->CustomCallback = {this, &ItemOptionalPrefab::OnClickSelectBtn};
    SetText(Name, LookOf(data->choice.Item).name);
    selectIcon->SetActive(data->selected);
  }
  void OnClickSelectBtn() { Action(data->OnSelect)(); }  // a copy: choosing replaces the model

  Ref<Label> Name;
  Ref<ItemCommonPrefab> item;
  Ref<Object> selectIcon;
  DESCRIBE(Name, item, selectIcon)
  ACTIONS(OnClickSelectBtn)
};
CELL(ItemOptionalModel, ItemOptionalPrefab);

struct DataUIItemBoxOptional : Utils::UIParameter::UIItemBoxOptional {};
using ControllerUIItemBoxOptional =
    CopyController<DataUIItemBoxOptional, Utils::UIParameter::UIItemBoxOptional>;

class UIItemBoxOptional : public UIDisplay<DataUIItemBoxOptional> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnLeastBtn() { SetCount(1); }
  void OnReduceBtn() { SetCount(costNum - 1); }
  void OnAddBtn() { SetCount(costNum + 1); }
  void OnMostBtn() { SetCount(maxNum); }
  Task<> OnClickOkBtn();

  Ref<OSAGridAdapter> itemlist;
  Ref<Label> itemName, limitTimes, numTxt;
  DESCRIBE(itemlist, itemName, limitTimes, numTxt)
  ACTIONS(OnLeastBtn, OnReduceBtn, OnAddBtn, OnMostBtn, OnClickOkBtn)

 private:
  void OnSelectIndex(size_t index);
  void SetCount(int64_t boxes);

  std::vector<DropEntry> choices_;
  int32_t chosen_ = 0;              // its id; 0 for a box without choices
  int64_t costNum = 1, maxNum = 0;  // boxes to open, and owned
  bool busy_ = false;
};
SCREEN(UIItemBoxOptional,
       [] { return Utils::UIParameter::UIItemBoxOptional{Utils::Table::Load<DRItem>(228001)}; });

void UIItemBoxOptional::OnRefreshView(const std::any&) {
  const Row<DRItem> box = DisplayData->table;
  const auto drop = Utils::Table::Load<DRDrop>(box ? box->DropId : 0);
  // Must be set before SetCount(1) below, which limits the count and writes the fraction by it.
  maxNum = box ? Global<Wallet>().GetItemCount(box->Id) : 0;
  choices_ = drop ? ReadParts<DropEntry>(*drop, &DRDrop::DropWeight) : std::vector<DropEntry>();
  OnSelectIndex(0);
  SetCount(1);
}

// An index past the end, as 0 is for a box without choices, gives chosen_ 0 and an empty list.
void UIItemBoxOptional::OnSelectIndex(size_t index) {
  chosen_ = index < choices_.size() ? choices_[index].Item : 0;
  const ItemLook look = LookOf(chosen_);
  SetText(itemName, look.desc.empty() ? look.name : look.desc);
  std::vector<ItemOptionalModel> models;
  // The lambda holds i by value, so a cell keeps its own index after the loop has ended.
  for (size_t i = 0; i < choices_.size(); ++i)
    models.push_back({choices_[i], i == index, {this, [this, i] { OnSelectIndex(i); }}});
  itemlist->SetItems(std::move(models));
}

// With 5 owned, asking for 6 gives 5 and asking for 0 gives 1; at a count of 3 the fraction is
// made of 2 and 5. With none owned the upper bound is still 1, because std::clamp needs a high end
// that is not below the low one, and the remainder stops at 0.
void UIItemBoxOptional::SetCount(int64_t boxes) {
  costNum = std::clamp<int64_t>(boxes, 1, std::max<int64_t>(maxNum, 1));
  SetTextEx(numTxt, std::to_string(costNum));
  SetText(limitTimes, "AdSkill_Count",
          Utils::String::Fraction(std::max<int64_t>(maxNum - costNum, 0), maxNum));
}

Task<> UIItemBoxOptional::OnClickOkBtn() {
  if (busy_) co_return;
  const BusyScope busy(busy_);
  // A box without choices has nothing to ask for, so the screen just closes.
  if (chosen_ > 0) {
    co_await Global<Wallet>().RpcUsingItem(DisplayData->table->Id, int32_t(costNum), chosen_);
    UpdateRedHot(RedDotType::WallLoadItem);
  }
  CloseSelf();
}
