// The three screens that install or remove a machine chip: the chip alone, beside the one chip that its part
// wears, or beside the two of which it would replace one.
#include "framework/tips.h"
#include "inventory.pb.h"
#include "ui/screens/machines/chip_card.h"
#include "ui/screens/machines/chip_detail_group.h"
#include "ui/screens/machines/pet_screens.h"

using Utils::UIParameter::MachineChip;

struct DataChipScreen : MachineChip {};

// The base of the three screens. A subclass changes what is drawn by overriding Redraw, and where
// a new chip goes by overriding SlotToFill. Sending the request, the message and closing the
// screen stay here.
class UIPetChipDetail : public UIDisplay<DataChipScreen> {
 public:
  void OnInitDisplay() override {
    // What is drawn depends both on the chip and on what the machine wears, so a change of either
    // draws it again.
    Global<MechaChips>().Changed.Add(this, &UIPetChipDetail::Redraw);
    Global<WarMachines>().PetData.Changed.Add(this, &UIPetChipDetail::Redraw);
  }
  void OnRefreshView(const std::any&) override {
    // Clears the state from which a card takes its mark for new chips: once shown here, the chip
    // no longer counts as new.
    Global<MechaChips>().SetMechaChipState(uid(), false);
    Redraw();
  }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickEquipBtn() { return Install(uid(), SlotToFill(), "UIPetDetail_Text_3"); }
  Task<> OnClickUnEquipBtn() {
    // Removing is installing no chip into the slot that holds this one.
    return Install("", Global<MechaChips>().GetChipEquipSlot(group(), uid()), "UIPetDetail_Text_4");
  }
  void OnClickUpgradeBtn();

  Ref<ChipDetailGroup> currentChipDetailGroup;
  DESCRIBE(currentChipDetailGroup)
  ACTIONS(OnClickEquipBtn, OnClickUnEquipBtn, OnClickUpgradeBtn)

 protected:
  virtual void Redraw() { currentChipDetailGroup->UpdateData(group(), uid()); }
  virtual int32_t SlotToFill() const { return Global<MechaChips>().GetEmptySlot(group(), uid()); }
  int32_t group() const { return DisplayData->group; }
  const std::string& uid() const { return DisplayData->chip; }
  std::string WornIn(int32_t slot) const;  // of the chip's part; "" for an empty one

 private:
  Task<> Install(std::string chip, int32_t slot, std::string toast);  // in place of what the slot holds
};
using ControllerUIPetChipDetail = CopyController<DataChipScreen, MachineChip>;
SCREEN(UIPetChipDetail, [] { return SampleChip(false); });

// A part that is not found and a negative slot both read as empty, so callers can pass on the
// result of a failed slot search. Otherwise the slot has to be one that the part has.
std::string UIPetChipDetail::WornIn(int32_t slot) const {
  const auto part = Global<MechaChips>().GetChipPart(group(), uid());
  return part && slot >= 0 ? part->uids(slot) : "";
}

Task<> UIPetChipDetail::Install(std::string chip, int32_t slot, std::string toast) {
  // The request names the chip that leaves as well as the one that comes. If slot 1 holds A,
  // installing B sends B, A and 1, while removing A sends an empty uid, A and 1.
  const auto machine = co_await Global<MechaChips>().ReqInstallChip(group(), chip, WornIn(slot), slot);
  // Without a machine in the answer there is no message, and the screen stays open.
  if (!machine) co_return;
  Utils::UI::OpenUITips(toast, true);
  CloseSelf();
}

void UIPetChipDetail::OnClickUpgradeBtn() {
  const bool worn = Global<MechaChips>().FindChip(uid())->isuse();
  // The parameters are copied out of the display data before this screen closes.
  Utils::UI::OpenUI(worn ? "UIPetChipWearUp" : "UIPetChipUnWearUp", MachineChip(*DisplayData));
  CloseSelf();
}

class UIPetChipCompare : public UIPetChipDetail {
 public:
  Ref<ChipDetailGroup> equipedChipDetailGroup;
  DESCRIBE_MORE(UIPetChipDetail, equipedChipDetailGroup)

 protected:
  void Redraw() override {
    UIPetChipDetail::Redraw();
    equipedChipDetailGroup->UpdateData(group(), WornIn(ComparedSlot()));
  }
  // Takes slot 1 if it is filled and slot 0 otherwise, which finds the worn chip whichever of the
  // two slots holds it.
  virtual int32_t ComparedSlot() const { return WornIn(1).empty() ? 0 : 1; }
};
using ControllerUIPetChipCompare = ControllerUIPetChipDetail;
SCREEN(UIPetChipCompare, [] { return SampleChip(false); });

// Lets the player choose which of two worn chips gives way. The choice is held in curr_slot_idx
// alone, which decides the chip in the second panel, the card drawn as selected and the slot that
// the new chip goes to, so the three cannot disagree.
class UIPetChipCompareTwo : public UIPetChipCompare {
 public:
  std::vector<Ref<OSAPetChipItem>> cards;  // of the two slots
  DESCRIBE_MORE(UIPetChipCompare, cards)

 private:
  void Redraw() override;
  int32_t ComparedSlot() const override { return curr_slot_idx; }
  int32_t SlotToFill() const override { return curr_slot_idx; }
  void OnClickChipItem(std::string worn) {
    // A card's action gets just the uid, so the slot is looked up from it.
    curr_slot_idx = Global<MechaChips>().GetChipEquipSlot(group(), worn);
    Redraw();
  }

  int32_t curr_slot_idx = 0;
};
using ControllerUIPetChipCompareTwo = ControllerUIPetChipDetail;
SCREEN(UIPetChipCompareTwo, [] { return SampleChip(false); });

void UIPetChipCompareTwo::Redraw() {
  // The base calls ComparedSlot, which is overridden here, so its second panel already follows the
  // current choice.
  UIPetChipCompare::Redraw();
  for (int32_t slot = 0; slot < std::ssize(cards); ++slot) {
    const auto& card = cards[size_t(slot)];
    const auto chip = Global<MechaChips>().FindChip(WornIn(slot));
    SetObjActive(card, bool(chip));
    if (chip) card->SetModel({chip, {this, &UIPetChipCompareTwo::OnClickChipItem}, slot == curr_slot_idx});
  }
}
