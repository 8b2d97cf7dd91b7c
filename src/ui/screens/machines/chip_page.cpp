// A war machine's chip page: its six slots and the spare chips. Also its two summaries, of sets and of
// totals.
#include "data/heroes/skill_texts.h"
#include "inventory.pb.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/machines/chip_card.h"
#include "ui/screens/machines/chip_detail_group.h"
#include "ui/screens/machines/pet_page.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/widgets/fill.h"
#include "util/text.h"

using Utils::UI::OpenUI;
using Utils::UIParameter::Machine;

// The slots and the grid hand their taps to the same method, ToChipDetailPage, which finds out by
// itself whether the chip is worn. UpdateOSAList is an action as well as a step of Redraw, so the
// grid can be refilled without drawing the slots again.
class ChipPage : public PetPage {
 public:
  void UpdateOSAList();
  void OnClickChipCount() { OpenUI("UIPetChipCount", Machine{group}); }
  void OnClickSetBtn() { OpenUI("UIPetChipSet", Machine{group}); }

  Ref<ChipSlots> slots;
  Ref<OSAGridAdapter> chipList;
  Ref<ChipPartFilter> partFilter;
  Ref<Object> empty;
  DESCRIBE(slots, chipList, partFilter, empty)
  ACTIONS(UpdateOSAList, OnClickChipCount, OnClickSetBtn)

 private:
  void Redraw(const proto::inventory::Mecha&) override;
  void ToChipDetailPage(std::string uid);
};
REGISTER(ChipPage);

void ChipPage::Redraw(const proto::inventory::Mecha&) {
  slots->Show(group, {this, &ChipPage::ToChipDetailPage});
  UpdateOSAList();
}

void ChipPage::UpdateOSAList() {
  std::vector<OSAPetChipModel> cards;
  for (const auto& chip : partFilter->SpareChips())
    cards.push_back({chip, {this, &ChipPage::ToChipDetailPage}});
  // Tested before the cards are moved into the list, since a vector that has been moved from no
  // longer tells how many there were.
  SetObjActive(empty, cards.empty());
  chipList->SetItems(std::move(cards));
}

// A spare chip is compared with those that its part wears.
void ChipPage::ToChipDetailPage(std::string uid) {
  // Indexed by how many slots of the chip's part are empty: with none the chip is shown beside
  // both worn ones, with one beside the single worn chip, and with two alone.
  static constexpr const char* kByEmptySlots[] = {"UIPetChipCompareTwo", "UIPetChipCompare",
                                                  "UIPetChipDetail"};
  const auto& chips = Global<MechaChips>();
  // A negative slot means that this machine does not wear the chip.
  const bool worn = chips.GetChipEquipSlot(group, uid) >= 0;
  const auto free = std::ranges::count(chips.GetChipPart(group, uid)->uids(), "");
  // Keeps the index inside the table: with three or more empty slots no screen opens.
  if (free < std::ssize(kByEmptySlots))
    OpenUI(worn ? "UIPetChipDetail" : kByEmptySlots[free], Utils::UIParameter::MachineChip{group, uid});
}

// One set in the summary of sets. Just the title caps the count; the effect lines get it as it is
// and compare it with their own thresholds.
class ChipSetSkillCell : public Component {
 public:
  void UpdateData(const DRWarChip& set, int32_t worn) {
    SetText(title, "pet_set_count", ChipSetCount(worn), Utils::Text::GetLanguageText(set.Name));
    ShowSetEffects(*set_1, *set_2, set, worn);
  }

  Ref<Label> title;
  Ref<ChipSkillItem> set_1, set_2;
  DESCRIBE(title, set_1, set_2)
};
REGISTER(ChipSetSkillCell);

struct DataChipSummary : Machine {};

// The common part of both summaries. A refresh fetches the machine anew, lets the subclass fill
// scrollRoot through UpdateOSAList, and then shows noitemtips if the machine wears no chips. That
// hint depends on the worn chips, not on how many lines the subclass has made.
class ChipSummary : public UIDisplay<DataChipSummary> {
 public:
  void OnRefreshView(const std::any&) override {
    const auto machine = Global<WarMachines>().GetPetData(DisplayData->group);
    UpdateOSAList(*machine);
    SetObjActive(noitemtips, Global<MechaChips>().GetWornChips(*machine).empty());
  }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Object> scrollRoot, noitemtips;
  Prefab skillitem;
  DESCRIBE(scrollRoot, noitemtips, skillitem)

 private:
  virtual void UpdateOSAList(const proto::inventory::Mecha& machine) = 0;
};

class UIPetChipSet : public ChipSummary {
  void UpdateOSAList(const proto::inventory::Mecha& machine) override {
    FillFrom<ChipSetSkillCell>(
        *scrollRoot, skillitem, Global<MechaChips>().GetMechaEquipChipSetSkillValue(machine),
        [](auto& cell, const auto& set) {
          // An entry holds the Type of a set and its count, not the id of a chip. The first row of
          // that Type stands for the whole set, which works as long as its rows agree on the name
          // and the two effects.
          cell.UpdateData(*Utils::Table::First(&DRWarChip::Type, set.first), set.second);
        });
  }

 public:
  DESCRIBE_MORE(ChipSummary)
};
using ControllerUIPetChipSet = CopyController<DataChipSummary, Machine>;
SCREEN(UIPetChipSet, [] { return Machine{StarterMachine()}; });

class UIPetChipCount : public ChipSummary {
  void UpdateOSAList(const proto::inventory::Mecha& machine) override {
    const auto fill = [](auto& line, const auto& total) {
      const auto skill = Utils::Table::Load<DRSkillValue>(total.first);
      // Uses the same line as the skills of a single chip, but passes false for locked: a total is
      // a sum with no level or count to reach, so it is not dimmed.
      line.UpdateData(false, Utils::Game::GetFormatDescString(skill->Desc, total.second, 0));
    };
    FillFrom<ChipSkillItem>(*scrollRoot, skillitem, Global<MechaChips>().GetMechaEquipChipSkillValue(machine),
                            fill);
  }

 public:
  DESCRIBE_MORE(ChipSummary)
};
using ControllerUIPetChipCount = CopyController<DataChipSummary, Machine>;
SCREEN(UIPetChipCount, [] { return Machine{StarterMachine()}; });
