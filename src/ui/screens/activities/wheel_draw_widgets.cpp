/*
 * Fills the widgets of the festival wheel: the prize slots, the page where the player picks a
 * slot's prize, the rotating showcase and the money bar. The choice page passes taps from its
 * cells to one tick shared by all of them, and on confirming sends that tick to WheelDraw and
 * calls back once it is stored. The showcase drives itself with a single timer: each step shows
 * one prize and schedules the next. Item id 0 stands for "no prize" throughout.
 */
#include "ui/screens/activities/wheel_draw_widgets.h"

#include "data/activities/wheel_draw.h"
#include "data/player/wallet.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "tables/accessory_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/wall_tables.h"
#include "tables/war_machine_tables.h"
#include "tables/wheel_draw_tables.h"
#include "ui/framework/item_info.h"
#include "ui/screens/activities/draw_widgets.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/fill.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"

class SelectAwardCell : public Component {
 public:
  void UpdateData(int32_t item, int32_t count, Action<int32_t> onClick);
  // Each cell compares the ticked item with its own, so passing one id to every cell ticks the
  // right one and unticks the others.
  void SetSelectState(int32_t selectedItem) { checkObj->SetActive(selectedItem == item_id); }
  void OnClickCell() { onClickCallBack(item_id); }

  Ref<ItemCommonPrefab> itemCommonPrefab;
  Ref<Label> itemName, itemNum;
  Ref<Object> checkObj;
  DESCRIBE(itemCommonPrefab, itemName, itemNum, checkObj)
  ACTIONS(OnClickCell)

 private:
  int32_t item_id = 0;
  Action<int32_t> onClickCallBack;
};

// The player's diamonds, gold and draw items.
class WheelDrawCommonMoney : public ComponentBase {
 public:
  void OnClickItem();  // explains it

  Ref<Label> diamondNum, goldNum, itemNum;
  Ref<Image> itemIcon;
  DESCRIBE(diamondNum, goldNum, itemNum, itemIcon)
  ACTIONS(OnClickItem)

 private:
  // Fills the amounts as soon as the bar is enabled instead of after the first second; the
  // argument is not used.
  void CpnEnable() override { OnUpdate1S(0); }
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
};

REGISTER(WheelDrawAwardCell);
REGISTER(SelectAwardCell);
REGISTER(SelectAwardPage);
REGISTER(PortraitChangeNode);
REGISTER(WheelDrawCommonMoney);

namespace {

using Const::TableDefine::ItemType;
using Utils::Table::FindItem;
using Utils::Table::Load;

// Only the first entry of the cost counts: an item that stands later in it does not match, and an
// empty cost matches nothing.
bool BeginsWith(const IntMap& cost, int32_t item) { return !cost.empty() && cost.begin()->first == item; }

// Reads a text column through a member pointer. A missing row gives an empty text, which FigureOf
// passes on as "no figure".
template <class T>
std::string ColumnOf(Row<T> row, std::string T::* column) {
  return row ? (*row).*column : "";
}

// The figure that a reward stands for; empty when it has none.
std::string FigureOf(int32_t id) {
  // The id is tried as a hero, then as a skin and last as an item, so an id found in an earlier
  // table never reaches the later ones.
  if (const auto hero = Load<DRRole>(id)) return hero->Model;
  if (const auto skin = Load<DRRoleSkin>(id)) return skin->Model;
  const auto item = Load<DRItem>(id);
  if (!item) return "";
  // An item for a machine leads to the machine's portrait by way of the row with Star 1 whose cost
  // begins with that item.
  const auto buildsMachine = [id](const DRWarMachine& row) {
    return row.Star == 1 && BeginsWith(row.CostItem, id);
  };
  const auto hiresLord = [id](const DRCityLord& row) {
    return !row.CostItem.empty() && row.CostItem.front() == id;
  };
  switch (ItemType(item->Type)) {
    // The item is not the skin itself; its RoleSkin column holds the id of the skin's row.
    case ItemType::RoleSkin:
      return ColumnOf(Load<DRRoleSkin>(item->RoleSkin), &DRRoleSkin::Model);
    case ItemType::PetFragment:
      return ColumnOf(FindItem<DRWarMachine>(buildsMachine), &DRWarMachine::Portrait);
    case ItemType::CityLord:
      return ColumnOf(FindItem<DRCityLord>(hiresLord), &DRCityLord::Portrait);
    default:
      return "";
  }
}

}  // namespace

void WheelDrawAwardCell::UpdateData(const DRWheelDrawPool& slot, ItemCount prize, Action<> onChoose) {
  slot_ = slot.Id;
  onClickCallback = onChoose;
  // A slot without a prize shows the empty mark and hides the item cell, which is then not
  // refreshed with id 0.
  SetObjActive(isEmptyObj, prize.Item == 0);
  SetObjActive(canChangeObj, bool(onChoose));
  SetObjActive(itemCommonPrefab, prize.Item != 0);
  if (prize.Item != 0) itemCommonPrefab->RefreshData(prize.Item, prize.Count);
  // Assigned even when empty, so a cell that is filled again does not keep the callback of its
  // former slot.
  itemCommonPrefab->CustomCallback = onChoose;
}

void WheelDrawAwardCell::PlayGetHighRewardAnim() { Spawn(PlayOnce(reward_anim)); }

void SelectAwardCell::UpdateData(int32_t item, int32_t count, Action<int32_t> onClick) {
  item_id = item;
  onClickCallBack = std::move(onClick);
  itemCommonPrefab->RefreshData(item, count);
  SetText(itemName, LookOf(item).name);
  SetTextEx(itemNum, Utils::Text::Times(count));
}

void SelectAwardPage::UpdateData(const DRWheelDrawPool& slot, int32_t selectedItem, Action<> stored) {
  slot_ = slot.Id;
  callback = std::move(stored);
  // The award's pairs are item and count. All cells report to the same handler, which keeps the
  // single tick.
  FillFrom<SelectAwardCell>(*content_root, cellPrefab, slot.Award, [this](auto& cell, auto& prize) {
    cell.UpdateData(prize.first, prize.second, {this, &SelectAwardPage::OnClickCell});
  });
  // Must follow the filling, because Tick marks the cells that exist below content_root.
  Tick(selectedItem);
}

// Tapping the ticked item again unticks it: with 7 ticked, a tap on 7 passes 0 and a tap on 9
// passes 9.
void SelectAwardPage::OnClickCell(int32_t item) { Tick(item == curr_select_item_id ? 0 : item); }

void SelectAwardPage::Tick(int32_t item) {
  curr_select_item_id = item;
  for (auto* cell : content_root->AllBelow<SelectAwardCell>(true)) cell->SetSelectState(item);
}

Task<> SelectAwardPage::OnClickConfirm() {
  // The page closes before the answer arrives. If the wheel has ended or the request fails, it
  // stays closed and the callback does not run.
  Hide();
  if (!RequireRunning(Global<WheelDraw>().IsRunning())) co_return;
  const bool stored = co_await Global<WheelDraw>().RpcHalloweenFixMoonSlot(slot_, curr_select_item_id);
  if (stored) callback();
}

// Starts the showcase afresh, and the opening may play again. With three ids and a start index of
// 3, the opening plays for 4.6 seconds, then the three prizes follow at 5 seconds each. The next
// wrap goes straight to the first prize, as the default allows one opening.
void PortraitChangeNode::UpdateData(IntList ids, size_t startIndex) {
  id_list = std::move(ids);
  idx = startIndex;
  end_loop_anim_play_count = 0;
  ShowNextNode();
}

void PortraitChangeNode::OnClickChange() { ShowNextNode(); }

void PortraitChangeNode::ShowNextNode() {
  // A tap can come while a step is still scheduled. Dropping that step keeps one timer running and
  // gives the new prize its full time.
  UnschedulerTrigger(timer_);
  // The index wraps here and not when it is advanced, so after the last prize it equals the size
  // until the next step.
  if (idx >= id_list.size()) {
    idx = 0;
    if (loop_end_anim && end_loop_anim_play_count < loop_end_anim_can_play_count) return PlayOpening();
  }
  // With no ids nothing is scheduled, and the showcase stands still until UpdateData runs again.
  // The check comes after the opening, which therefore plays even for an empty list.
  if (id_list.empty()) return;
  SetObjActive(loop_end_anim_hide_obj, true);
  UpdateNode(id_list[idx++]);
  ShowNextAfter(delay_change_time);
}

void PortraitChangeNode::ShowNextAfter(float seconds) {
  timer_ = CallAfter(seconds, [this] { ShowNextNode(); });
}

void PortraitChangeNode::PlayOpening() {
  // This also switches off the opening's own skeleton, so it has to come before the skeleton is
  // switched on below.
  HideAllNode();
  ++end_loop_anim_play_count;
  Utils::Sound::PlaySound(AudioIDType::WheelDrawBat2);
  SetObjActive(loop_end_anim_hide_obj, false);
  loop_end_anim->object().SetActive(true);
  loop_end_anim->Play("animation", false);
  // The timer moves on, not the end of the animation, so loop_end_anim_time has to fit its length.
  // A tap on change skips the rest, since the index is already 0.
  ShowNextAfter(loop_end_anim_time);
}

// Shows the prize in one of three ways: a figure if FigureOf finds a name, else a wall's picture,
// else an item cell. The name label is set in each case.
void PortraitChangeNode::UpdateNode(int32_t id) {
  HideAllNode();
  SetText(prizeName, LookOf(id).name);
  const auto item = Load<DRItem>(id);
  if (const std::string name = FigureOf(id); !name.empty()) {
    Spawn(figure->Show(name));
  } else if (item && ItemType(item->Type) == ItemType::Wall) {
    // The wall is found by the item that unlocks it. Without such a row the icon stays hidden and
    // just the name is shown.
    const auto wall =
        FindItem<DRWall>([id](const DRWall& row) { return BeginsWith(row.UnlockItemCost, id); });
    SetObjActive(WallIcon, bool(wall));
    if (wall) SetPicture(*WallIcon, *wall, "Picture", true);
  } else {
    SetObjActive(itemCommonPrefab, true);
    itemCommonPrefab->SetModel({.modelid = id, .isshowCount = false});
  }
}

// Each step starts from here, so that nothing of the former prize or the opening stays beside the
// new one.
void PortraitChangeNode::HideAllNode() {
  figure->Clear();
  SetObjActive(WallIcon, false);
  SetObjActive(itemCommonPrefab, false);
  SetObjActive(loop_end_anim, false);
}

void WheelDrawCommonMoney::OnClickItem() {
  if (const auto wheel = Global<WheelDraw>().Wheel())
    Utils::UI::OpenItemInfo(wheel->LowPoolItem, itemIcon->object());
}

// The amounts are read anew each second, so a change in the wallet can take up to a second to
// appear.
void WheelDrawCommonMoney::OnUpdate1S(float) {
  SetTextEx(diamondNum, Utils::Text::Amount(Global<Wallet>()->gem));
  SetTextEx(goldNum, Utils::Text::Amount(Global<Wallet>()->gold));
  const auto wheel = Global<WheelDraw>().Wheel();
  // Diamonds and gold do not depend on the wheel; without one, the draw item's count and icon are
  // left as they were.
  if (!wheel) return;
  SetTextEx(itemNum, Utils::Text::Amount(Global<Wallet>().GetItemCount(wheel->LowPoolItem)));
  SetItemIcon(itemIcon, wheel->LowPoolItem);
}
