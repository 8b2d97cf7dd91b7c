// Raises a machine chip by feeding it spare chips. The screen for worn chips also shows the machine's slots,
// to switch between them.
#include "framework/enumerations/sounds.h"
#include "framework/message_box.h"
#include "framework/sound/logic_sound.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/equipment/equip_upgrade_tips.h"
#include "ui/screens/machines/chip_card.h"
#include "ui/screens/machines/pet_page.h"
#include "ui/screens/machines/pet_screens.h"
#include "util/busy_scope.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/text.h"

using proto::inventory::MechaChip;
using std::to_string;
using Utils::UIParameter::MachineChip;

struct DataChipUpgrade : MachineChip {};

// The marks in selected_chip are the state of the screen, and the methods that change them end in
// Redraw, which rebuilds the cards, the preview and the button. The chip to raise is looked up by
// its uid at each use rather than held, since it may be replaced or gone after a change.
class UIPetChipUnWearUp : public UIDisplay<DataChipUpgrade> {
 public:
  void OnInitDisplay() override { Global<MechaChips>().Changed.Add(this, &UIPetChipUnWearUp::Follow); }
  void OnRefreshView(const std::any&) override { ClearMarks(); }
  void OnClickBackGround() override { CloseSelf(); }
  // Marks do not outlast a change of the filter; otherwise chips that the grid no longer shows
  // would still be fed.
  void OnPartFilterValueChanged() { ClearMarks(); }
  void OnClickSelectAllBtn();
  void OnClickUpgradeBtn();

  Ref<Label> chipname, currlevel, nextlevel, currexp, curr_base_attri, next_base_attri;
  Ref<Slider> expSlider;
  Ref<OSAPetChipItem> card;
  Ref<OSAGridAdapter> chipList;
  Ref<ChipPartFilter> partFilter;
  Ref<Object> empty;
  Ref<Image> UpgradeBtn;
  DESCRIBE(chipname, currlevel, nextlevel, currexp, curr_base_attri, next_base_attri, expSlider, card,
           chipList, partFilter, empty, UpgradeBtn)
  ACTIONS(OnPartFilterValueChanged, OnClickSelectAllBtn, OnClickUpgradeBtn)

 protected:
  virtual void Redraw();

 private:
  MechaChips::MechaChipPtr Chip() const { return Global<MechaChips>().FindChip(DisplayData->chip); }
  std::vector<MechaChips::MechaChipPtr> Candidates() const;
  int32_t MarkedExp() const;
  bool ReachesTop() const {
    const auto chip = Chip();  // null once it has been fed to another
    // A missing chip counts as being at the top, so that nothing more gets marked for it.
    return !chip || MarkedExp() >= GetCurrChipMaxNeedExp(*chip);
  }
  void ShowPreview(const MechaChip& chip);
  void ClearMarks();
  void Follow();
  Task<> Feed();
  void OnClickChipItem(std::string uid);
  void Celebrate(const MechaChip& before, const MechaChip& after);

  StringList selected_chip;  // in the order of marking
  bool is_select_all = false, busy_ = false;
};
using ControllerUIPetChipUnWearUp = CopyController<DataChipUpgrade, MachineChip>;
SCREEN(UIPetChipUnWearUp, [] { return SampleChip(false); });

// Switching to another slot rewrites the uid in the display data. The preview, the candidates and
// the request read it from there, so a redraw is enough to follow the switch.
class UIPetChipWearUp : public UIPetChipUnWearUp {
 public:
  Ref<ChipSlots> slots;
  DESCRIBE_MORE(UIPetChipUnWearUp, slots)

 private:
  void Redraw() override {
    UIPetChipUnWearUp::Redraw();
    slots->Show(DisplayData->group, {this, &UIPetChipWearUp::OnClickMechaChipItemSlot}, DisplayData->chip);
  }
  void OnClickMechaChipItemSlot(std::string uid) {
    DisplayData->chip = std::move(uid);
    Redraw();
  }
};
using ControllerUIPetChipWearUp = ControllerUIPetChipUnWearUp;
SCREEN(UIPetChipWearUp, [] { return SampleChip(true); });

static int32_t QualityOf(const MechaChip& chip) { return Utils::Table::Load<DRWarChip>(chip.cid())->Quality; }

// SpareChips has already left out worn chips and those of other parts. The test of the uid matters
// when the chip to raise is not worn itself, as it would then be listed as its own food.
std::vector<MechaChips::MechaChipPtr> UIPetChipUnWearUp::Candidates() const {
  auto chips = partFilter->SpareChips();
  std::erase_if(chips,
                [this](const auto& chip) { return chip->islock() || chip->uid() == DisplayData->chip; });
  return chips;
}

// A mark whose chip is gone adds nothing, so the sum also holds before Follow has dropped that
// mark.
int32_t UIPetChipUnWearUp::MarkedExp() const {
  int32_t sum = 0;
  for (const std::string& uid : selected_chip)
    if (const auto food = Global<MechaChips>().FindChip(uid)) sum += GetChipFeedExp(*food);
  return sum;
}

void UIPetChipUnWearUp::ClearMarks() {
  selected_chip.clear();
  is_select_all = false;
  Redraw();
}

void UIPetChipUnWearUp::Follow() {
  // Marks of chips that no longer exist have to go, because OnClickUpgradeBtn dereferences the
  // lookup of a marked uid.
  std::erase_if(selected_chip, [](const std::string& uid) { return !Global<MechaChips>().FindChip(uid); });
  Redraw();
}

void UIPetChipUnWearUp::Redraw() {
  const auto chip = Chip();
  // With the chip gone there is nothing to preview, and the widgets keep what they last showed.
  if (!chip) return;
  std::vector<OSAPetChipModel> cards;
  for (const auto& food : Candidates())
    cards.push_back(
        {food, {this, &UIPetChipUnWearUp::OnClickChipItem}, Contains(selected_chip, food->uid())});
  SetObjActive(empty, cards.empty());
  chipList->SetItems(std::move(cards));
  UpgradeBtn->grey = selected_chip.empty();
  card->SetModel({chip});
  SetText(chipname, Utils::Table::Load<DRWarChip>(chip->cid())->Name);
  ShowPreview(*chip);
}

// Names at least the following level, also while the marks do not reach it.
void UIPetChipUnWearUp::ShowPreview(const MechaChip& chip) {
  const int32_t added = MarkedExp();
  // Takes the level that the marks would reach, but at least the one after the present: at level
  // 3, marks that lead to 5 preview 5, and no marks preview 4. If the table has no such row, the
  // chip is at the top; the preview then repeats the present level, and shown equals needed, which
  // fills the bar.
  const auto step = GetChipLvRow(std::max(GetChipLevelByExp(chip.exp() + added), chip.lvl() + 1));
  const int32_t next = step ? step->EquipmentLevel : chip.lvl();
  const int32_t needed = step ? step->UpExp : GetChipMaxNeedExp();
  const int32_t shown = step ? GetChipCurrExp(chip) + added : needed;
  SetTextEx(currlevel, to_string(chip.lvl()));
  SetTextEx(nextlevel, to_string(next));
  SetTextEx(currexp, Utils::String::Fraction(shown, needed));
  // Converted before dividing, as whole numbers would give 0 for a partly filled bar: 30 of 120
  // has to give 0.25.
  expSlider->SetValue(float(shown) / float(needed));
  SetTextEx(curr_base_attri, GetChipBaseSkillDesc(chip, chip.lvl()));
  // The level is passed apart from the chip, so the later text needs no altered copy of it.
  SetTextEx(next_base_attri, GetChipBaseSkillDesc(chip, next));
}

// The chip that crosses the top level can still be marked.
void UIPetChipUnWearUp::OnClickChipItem(std::string uid) {
  // The number of erased entries tells the two cases apart: a tap on a marked chip unmarks it,
  // which also works at the top, and just a tap that erased nothing goes on to mark.
  if (std::erase(selected_chip, uid) == 0) {
    // Tested before the new mark is added. With 100 needed and 90 marked, a chip worth 50 is
    // accepted, and the one after it is refused.
    if (ReachesTop()) return Utils::UI::OpenUITips("Chip_MAX_Tips", true);
    selected_chip.push_back(std::move(uid));
  }
  Redraw();
}

void UIPetChipUnWearUp::OnClickSelectAllBtn() {
  // The exchange returns the former value of the flag. If it was set, this press clears the marks,
  // which resets the flag too; if not, the flag is now set and the marking goes on.
  if (std::exchange(is_select_all, true)) return ClearMarks();
  if (ReachesTop()) return Utils::UI::OpenUITips("Chip_MAX_Tips", true);
  auto least_first = Candidates();
  // Chips worth the least experience are spent first, and those of equal worth keep their display
  // order.
  Utils::Collections::StableSort(least_first, [](const auto& food) { return GetChipFeedExp(*food); });
  for (const auto& food : least_first) {
    Utils::Collections::ListAdd(selected_chip, food->uid());
    // Stops at the chip that reaches the top. With 100 needed, no marks yet and chips worth 20,
    // 30, 60 and 80, the first three make 110 and the last is spared. Marks that were set by hand
    // before count towards the goal as well.
    if (ReachesTop()) break;
  }
  Redraw();
}

// Marks stay when he switches to another worn chip, which may be at the top.
void UIPetChipUnWearUp::OnClickUpgradeBtn() {
  if (selected_chip.empty()) return;
  const auto chip = Chip();
  // With no experience left to gain, the marks would be spent for nothing.
  if (chip && GetCurrChipMaxNeedExp(*chip) <= 0) return Utils::UI::OpenUITips("UIPetDetail_Text_7", true);
  const Action<> feed{this, &UIPetChipUnWearUp::Feed};
  // Asks for consent if a marked chip has a higher quality than the one being raised, or if this
  // machine has an empty slot that it could fill. One such chip is enough; without one the feeding
  // starts at once.
  const bool takes_useful = std::ranges::any_of(selected_chip, [this](const std::string& uid) {
    const auto& chips = Global<MechaChips>();
    return QualityOf(*chips.FindChip(uid)) > QualityOf(*Chip()) ||
           chips.GetEmptySlot(DisplayData->group, uid) >= 0;
  });
  if (!takes_useful) return feed();
  Utils::UI::OpenMsgBox({.OnOkEvent = feed, .content = "Chip_TakesBetter", .language = true});
}

Task<> UIPetChipUnWearUp::Feed() {
  // A second call while a request is under way must not send the same marks again. The marks are
  // tested once more because Follow may have emptied them while the message box was open.
  if (busy_ || selected_chip.empty()) co_return;
  const BusyScope busy(busy_);
  // Held across the request for the comparison below, which needs the old level. This works as
  // long as an update puts a new object in place of the chip and does not alter this one.
  const auto before = Chip();
  const auto after = co_await Global<MechaChips>().ReqUpMachaChip(before->uid(), selected_chip);
  // Without an answer the marks stay, so the same feeding can be tried again.
  if (!after) co_return;
  // Experience that does not complete a level is taken without the success screen.
  if (after->lvl() > before->lvl()) Celebrate(*before, *after);
  ClearMarks();
}

// Levels and skill texts come from the two states passed in. The name is read from the label that
// Redraw has filled, so this has to run while the label still names the fed chip.
void UIPetChipUnWearUp::Celebrate(const MechaChip& before, const MechaChip& after) {
  using Success = Utils::UIParameter::UIEquipUpgradeTips;
  Utils::UI::OpenUI("UIEquipUpgradeTips",
                    Success{.cur = GetChipBaseSkillDesc(before, before.lvl()),
                            .next = GetChipBaseSkillDesc(after, after.lvl()),
                            .pageType = Success::PageType::UpgradeSuccess,
                            .infoList = {{to_string(before.lvl()), to_string(after.lvl()), chipname->text}}});
  Utils::Sound::PlaySound(AudioIDType::QualityUp);
}
