// The details of one accessory, the choice of one for a slot, and the list of all that the player owns.
#include "ui/screens/equipment/accessory_screens.h"

#include "data/equipment/equip_rules.h"
#include "data/equipment/equipment.h"
#include "ui/framework/screen.h"
#include "ui/screens/equipment/equip_texts.h"
#include "ui/screens/equipment/merge_widgets.h"
#include "ui/screens/equipment/samples.h"
#include "util/text.h"

struct DataUIAccessoryInfor : Utils::UIParameter::UIAccessoryInfor {};
using ControllerUIAccessoryInfor = CopyController<DataUIAccessoryInfor, Utils::UIParameter::UIAccessoryInfor>;

class UIAccessoryInfor : public UIDisplay<DataUIAccessoryInfor> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickUnload();
  void OnClickReplace();

  Ref<AccessoryObj> icon;
  Ref<Image> TitleIcon;
  Ref<Label> relicName, value, effects;
  Ref<Object> buttons;
  DESCRIBE(icon, TitleIcon, relicName, value, effects, buttons)
  ACTIONS(OnClickUnload, OnClickReplace)
};
SCREEN(UIAccessoryInfor, [] { return Utils::UIParameter::UIAccessoryInfor{SampleAccessory()}; });

struct DataUIAcceReplace : Utils::UIParameter::UIAcceReplace {};
using ControllerUIAcceReplace = CopyController<DataUIAcceReplace, Utils::UIParameter::UIAcceReplace>;

class UIAcceReplace : public UIDisplay<DataUIAcceReplace> {
 public:
  // Wearing or removing an accessory changes what may go into the slot, so the choices are rebuilt
  // on each list event while the screen is open.
  void OnInitDisplay() override {
    Global<Equipment>().AccessoryListUpdate.Add(Owner(*this), [this](auto&) { RefreshView(); });
  }
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAGridAdapter> List;
  DESCRIBE(List)

 private:
  // The position of the tap is not used; the parameter is there to fit the cells' action.
  Task<> Wear(SynModel chosen, Vec2);
};
SCREEN(UIAcceReplace);

struct DataUIMyAccessory {};
using ControllerUIMyAccessory = EmptyController<DataUIMyAccessory>;

class UIMyAccessory : public UIDisplay<DataUIMyAccessory> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAGridAdapter> List;
  Ref<Object> emptyText;
  DESCRIBE(List, emptyText)

 private:
  void ShowDetails(SynModel chosen, Vec2);
};
SCREEN(UIMyAccessory);

namespace {

// Takes the list by value because it sorts it, so the caller's own list keeps its order. Every
// cell starts as free to pick and carries the same tap action, which learns from its argument
// which accessory was meant.
std::vector<SynthesisModel> CellsOf(std::vector<AccessoryPtr> accessories, const PickAction& onTap) {
  SortBestFirst(accessories);
  std::vector<SynthesisModel> cells;
  for (const AccessoryPtr& one : accessories) cells.push_back({{.accessory = one}, PickState::Free, onTap});
  return cells;
}

}  // namespace

// Needs a model with a table row, as both are followed without a check.
void UIAccessoryInfor::OnRefreshView(const std::any&) {
  const AccessoryModel& model = *DisplayData->model;
  const DRAccessory& row = *model.Table;
  icon->SetRow(row);
  SetCardQuality(TitleIcon, row.Quality);
  SetText(relicName, row.Name);
  SetText(value, row.Type < 1 ? "SkillValue_60024" : "SkillValue_60005", row.Add);  // "Attack +28"
  SetTextEx(effects, EffectLines(model));
  // Both buttons act on a slot, so they appear only for an accessory that is being worn. A caller
  // that sets OnlyShow hides them even then.
  buttons->SetActive(!DisplayData->OnlyShow && model.IsEquip());
}

Task<> UIAccessoryInfor::OnClickUnload() {
  // Slots count from 1, and slot 0 in the pair takes the accessory off. If the request fails, the
  // details stay open.
  const bool done = co_await Global<Equipment>().RpcUseAccessory({{DisplayData->model->uid, 0}});
  if (done) CloseSelf();
}

// Nothing is taken off here. The chooser gets the slot in which this accessory sits, and the old
// one stays worn until another is picked there.
void UIAccessoryInfor::OnClickReplace() {
  Utils::UI::OpenUI("UIAcceReplace", Utils::UIParameter::UIAcceReplace{DisplayData->model->EquipIndex});
  CloseSelf();
}

void UIAcceReplace::OnRefreshView(const std::any&) {
  const auto& owned = Global<Equipment>();
  const AccessoryPtr worn = owned.GetSlotAccessory(DisplayData->slot);
  // A filled slot lists what may replace the accessory in it. An empty one has no accessory to go
  // by, so the slot's number gives the type to list.
  const auto choices = worn ? owned.GetAccessoryReplaceList(*worn)
                            : owned.GetAccessoryEquipList(AccessoryTypeOfSlot(DisplayData->slot));
  List->SetItems(CellsOf(choices, {this, &UIAcceReplace::Wear}));
}

// Sends the same request as OnClickUnload, but with a real slot in the pair. The chooser closes
// only on success; otherwise the player can pick again.
Task<> UIAcceReplace::Wear(SynModel chosen, Vec2) {
  const bool done =
      co_await Global<Equipment>().RpcUseAccessory({{chosen.accessory->uid, DisplayData->slot}});
  if (done) CloseSelf();
}

// The list is filled once, at the opening, and follows no list events. The text for an empty list
// depends on the count, so it is set after the cells.
void UIMyAccessory::OnInitDisplay() {
  List->SetItems(CellsOf(Global<Equipment>().AccessoryList(), {this, &UIMyAccessory::ShowDetails}));
  emptyText->SetActive(List->Count() == 0);
}

// Passes true for OnlyShow, so the details opened from here offer neither removal nor replacement,
// even for a worn accessory.
void UIMyAccessory::ShowDetails(SynModel chosen, Vec2) {
  Utils::UI::OpenUI("UIAccessoryInfor", Utils::UIParameter::UIAccessoryInfor{chosen.accessory, true});
}
