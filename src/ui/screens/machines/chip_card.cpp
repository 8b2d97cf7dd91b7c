/*
 * Draws machine chips as cards and picks the spare chips that a grid can offer. A card works from
 * its model, which carries the chip and the action for a tap. ChipSlots builds such models itself,
 * while ChipPartFilter returns plain chips and leaves the cards to its caller.
 */
#include "ui/screens/machines/chip_card.h"

#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/widgets/item_look.h"
#include "util/text.h"

using Const::TableDefine::PetChipPart;
using Utils::Table::Load;

CELL(OSAPetChipModel, OSAPetChipItem);
REGISTER(ChipSlots);
REGISTER(ChipPartFilter);

std::string ChipPartKey(int32_t part) {
  return "PetChipPart_" + std::string(engine::NameOf(PetChipPart(part)));
}

void OSAPetChipItem::UpdateViews() {
  const auto& chip = *data->mechaChip;
  const DRWarChip& row = *Load<DRWarChip>(chip.cid());
  SetPicture(*icon, row, "Icon");
  SetQualityFrame(Quality, row.Quality);
  SetText(level, "UIPetDetail_Text_14", chip.lvl());
  SetObjActive(locked, chip.islock());
  SetObjActive(selectObj, data->select);
  SetObjActive(isNewObj, MechaChips::GetMechaChipState(chip.uid()));
}

// The action is copied because it may refill this card.
void OSAPetChipItem::OnClickItemBtn() {
  // A card whose model has no chip ignores the tap.
  if (data->mechaChip) Action<std::string>(data->onClick)(data->mechaChip->uid());
}

void ChipSlots::Show(int32_t group, const Action<std::string>& onClick, const std::string& selectedUid) {
  const auto machine = Global<WarMachines>().GetPetData(group);
  for (int32_t i = 0; i < std::ssize(chipnodes); ++i) {
    // Nodes run part by part and the part keys start at 1: with two slots per part, node 3 is slot
    // 1 of part 2. The machine must have an entry for each of these parts, as at() does not add
    // one.
    const std::string& uid = machine->parts().at(i / kChipSlotsPerPart + 1).uids(i % kChipSlotsPerPart);
    const auto chip = Global<MechaChips>().FindChip(uid);
    SetObjActive(chipnodes[size_t(i)], bool(chip));
    if (chip) chipnodes[size_t(i)]->SetModel({chip, onClick, uid == selectedUid});
  }
}

void ChipPartFilter::OnCreate() {
  StringList options;
  // The index of an option equals its part number, so SpareChips can take the value of the
  // drop-down as the part.
  for (int32_t part = 0; part <= kChipParts; ++part)
    options.push_back(Utils::Text::GetLanguageText(ChipPartKey(part)));
  Get<engine::Dropdown>().SetOptions(options);
}

std::vector<MechaChips::MechaChipPtr> ChipPartFilter::SpareChips() const {
  const int32_t part = object().Get<engine::Dropdown>().Value();
  auto chips = Global<MechaChips>().MechaChipList();
  std::erase_if(chips, [part](const auto& chip) {
    return chip->isuse() ||
           (PetChipPart(part) != PetChipPart::All && Load<DRWarChip>(chip->cid())->Part != part);
  });
  return chips;
}
