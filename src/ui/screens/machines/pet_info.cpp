// The list of all war machines, with the lineup above it. A second page edits the lineup; what is not saved
// there is dropped on leaving.
#include "consts.pb.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/war_machines.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/screens/machines/pet_strip.h"
#include "ui/widgets/item_look.h"
#include "util/contains.h"
#include "util/short_text.h"

int32_t StarterMachine() { return Const::GetTableConst(proto::consts::AccountInitItemMecha); }

Utils::UIParameter::MachineChip SampleChip(bool worn) {
  for (const auto& chip : Global<MechaChips>().MechaChipList())
    if (chip->isuse() == worn) return {StarterMachine(), chip->uid()};
  return {StarterMachine()};
}

struct OSAPetModel {
  Row<DRWarMachine> table;  // of its first star
  bool is_battle = false;
  Action<int32_t> onSelect;  // gets the machine's id
};

class OSAPetItem : public OSAItem<OSAPetModel> {
 public:
  void UpdateViews() override {
    const DRWarMachine& row = *data->table;
    const auto machine = Global<WarMachines>().GetPetData(row.Group);
    SetPicture(*icon, row, "Icon");
    SetQualityFrame(Frame, row.Quality);
    SetTextEx(level, Utils::Text::LevelText(machine ? machine->level() : 1));
    SetObjActive(battleBk, data->is_battle);
    SetObjActive(mask, !machine);
    SetObjActive(canUnlockTips, !machine && CanPay(row.CostItem));
    redDot->SetParam(machine ? row.Group : kNoRedDotArgument);
    redDot->RedUpdate();
  }
  void OnClickSelectBtn() { data->onSelect(data->table->Group); }

  Ref<Image> icon, Frame;
  Ref<Label> level;
  Ref<Object> battleBk, mask, canUnlockTips;
  Ref<RedDotItem> redDot;
  DESCRIBE(icon, Frame, level, battleBk, mask, canUnlockTips, redDot)
  ACTIONS(OnClickSelectBtn)
};
CELL(OSAPetModel, OSAPetItem);

struct DataUIPetInfo {};

class ControllerUIPetInfo : public IUIDisplayDataController<DataUIPetInfo> {
  Task<> OnInitDisplayData() override {
    if (Global<WarMachines>().PetData.Loaded()) co_return;
    const bool loaded = co_await Global<WarMachines>().RpcAllMechaData();
    if (!loaded) CallOff();
  }
};

class UIPetInfo : public UIDisplay<DataUIPetInfo> {
 public:
  void OnInitDisplay() override {
    Global<WarMachines>().PetData.Changed.Add(this, &UIPetInfo::Redraw);
    Global<Wallet>().ItemChangeUpdate.Add(this, &UIPetInfo::Redraw);  // some may be affordable now
  }
  void OnRefreshView(const std::any&) override { SetPage(false); }
  void OnClickBackGround() override;
  void OnClickBattleEditBtn() { SetPage(true); }
  Task<> OnClickBattleSaveBtn();

  Ref<PetStrip> strip;
  Ref<OSAGridAdapter> petList;
  Ref<Label> hint;
  Ref<Object> BattleEditBtn, BattleSaveBtn, BattleNotSaveBtn;
  DESCRIBE(strip, petList, hint, BattleEditBtn, BattleSaveBtn, BattleNotSaveBtn)
  ACTIONS(OnClickBattleEditBtn, OnClickBattleSaveBtn)

 private:
  void SetPage(bool editing);  // starts from the stored lineup
  void Redraw();
  void OpenMachine(int32_t group);
  void ToggleInLineup(int32_t group);
  bool IsNeedSave() const;

  bool editing_ = false;
  IntList battle_ids;  // the lineup on display, in the order of picking
};
SCREEN(UIPetInfo);

namespace {

IntList StoredLineup() {
  IntList ids;
  for (const auto& machine : Global<WarMachines>().GetAllBattlePet()) ids.push_back(machine->id());
  return ids;
}

IntList SlotsOf(IntList lineup) {
  lineup.resize(size_t(Global<WarMachines>().GetCurrMaxBattlePetCount()), PetStrip::kEmptySlot);
  lineup.resize(size_t(GetMaxBattlePetCount()), PetStrip::kLockedSlot);
  return lineup;
}

}  // namespace

void UIPetInfo::SetPage(bool editing) {
  editing_ = editing;
  if (editing) battle_ids = StoredLineup();
  Redraw();
}

void UIPetInfo::Redraw() {
  if (!editing_) battle_ids = StoredLineup();
  const Action<int32_t> onSelect{this, editing_ ? &UIPetInfo::ToggleInLineup : &UIPetInfo::OpenMachine};
  std::vector<OSAPetModel> cells;
  for (const DRWarMachine* row : Utils::Table::Group(&DRWarMachine::Star, 1))
    if (editing_ ? bool(Global<WarMachines>().GetPetData(row->Group)) : row->ShowState == kMachineListed)
      cells.push_back({row, Contains(battle_ids, row->Group), onSelect});
  petList->SetItems(std::move(cells));
  strip->Show(SlotsOf(battle_ids), strip->Current());
  SetText(hint, editing_ ? "Machine_EditHint" : "Machine_ListHint");
  SetObjActive(BattleEditBtn, !editing_);
  SetObjActive(BattleSaveBtn, editing_ && IsNeedSave());
  SetObjActive(BattleNotSaveBtn, editing_ && !IsNeedSave());
}

void UIPetInfo::OnClickBackGround() {
  if (!editing_) return CloseSelf();
  SetPage(false);
}

void UIPetInfo::OpenMachine(int32_t group) {
  CloseSelf();
  if (Global<WarMachines>().GetPetData(group))
    Utils::UI::OpenUI("UIPetDetail", Utils::UIParameter::UIPetDetail{group});
  else
    Utils::UI::OpenUI("UIPetUnlock", Utils::UIParameter::Machine{group});
}

// A single slot is taken over; with several, one has to be emptied first.
void UIPetInfo::ToggleInLineup(int32_t group) {
  const int32_t slots = Global<WarMachines>().GetCurrMaxBattlePetCount();
  if (std::erase(battle_ids, group) == 0) {
    if (slots == 1) battle_ids.clear();
    if (std::ssize(battle_ids) >= slots) return;
    battle_ids.push_back(group);
  }
  Redraw();
}

bool UIPetInfo::IsNeedSave() const { return !std::ranges::is_permutation(battle_ids, StoredLineup()); }

Task<> UIPetInfo::OnClickBattleSaveBtn() {
  if (!IsNeedSave()) co_return;
  const bool saved = co_await Global<WarMachines>().ReqBattleMecha(battle_ids);
  if (!saved) co_return;
  SetPage(editing_);
  Utils::UI::OpenUITips("UIPetDetail_Text_15", true);
}
