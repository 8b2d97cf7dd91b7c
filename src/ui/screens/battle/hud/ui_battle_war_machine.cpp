// The strip of the player's war machines. A press sends one into the battle; only one fights at a time, and
// the others are dimmed meanwhile.
#include "battle/allies/war_machine.h"
#include "data/player/functions.h"
#include "framework/tips.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/battle/hud/hud_part.h"
#include "ui/widgets/fill.h"

// One war machine. It shows while the machine has uses left, and fills while it is in the battle.
class PetSkillCell : public Component {
 public:
  // Fills the cell for one machine. From here on the machine's own cooldown event drives
  // UpdateCoolDown, so only the mask needs polling from outside.
  void UpdateData(Ref<WarMachine> machine, Action<Ref<WarMachine>> callback) {
    data = machine;
    onClickCallback = std::move(callback);
    machine->OnCoolDownUpdate.Add(this, &PetSkillCell::UpdateCoolDown);
    SetPicture(*SkillIcon, *machine->WarMachineTable, "Icon");
    ShowUses();
  }
  void OnClickBtn() { onClickCallback(data); }
  // The machine that is fighting stays bright, and the mask falls on the others.
  void ShowWhetherItWaits(bool one_fights) { SetObjActive(greyMask, one_fights && !data->IsBattleIn); }

  Ref<Image> SkillIcon, SkillFill, greyMask;
  DESCRIBE(SkillIcon, SkillFill, greyMask)
  ACTIONS(OnClickBtn)

 private:
  // ShowUses empties the fill first, so when curr reaches max the picture stays empty instead of
  // full. At 3 of 10 the fill is 0.3.
  void UpdateCoolDown(float curr, float max) {
    ShowUses();
    if (curr < max) SkillFill->fill = curr / max;
  }
  void ShowUses() {
    // A press takes the use before the machine goes in, so during its last fight UseCount is
    // already 0 and only IsBattleIn keeps the cell on the strip.
    const bool usable = data->UseCount > 0 || data->IsBattleIn;
    SkillFill->fill = 0;
    object().SetActive(usable);
  }

  Ref<WarMachine> data;
  Action<Ref<WarMachine>> onClickCallback;
};
REGISTER(PetSkillCell);

class UIBattleWarMachine : public HudPart {
 public:
  void InitData() override {
    if (!Global<Functions>().FuncUnLock(Const::TableDefine::Function::Pet)) return Hide();
    TheBattle().WarMachineLoadFinish.Add(this, &UIBattleWarMachine::ShowMachines);
    ShowMachines();
  }

  void UpdateTenthFrame() override {
    const bool one_fights = OneFights();
    for (const Own<Object>& cell : root->children()) cell->Get<PetSkillCell>().ShowWhetherItWaits(one_fights);
  }

  Prefab petSkillCell;
  Ref<Object> root;
  DESCRIBE(petSkillCell, root)

 private:
  static bool OneFights() {
    return std::ranges::any_of(TheBattle().war_machine,
                               [](const Ref<WarMachine>& machine) { return machine && machine->IsBattleIn; });
  }
  // Runs at set-up and again on WarMachineLoadFinish, so machines that load late still get a cell.
  // It sorts a copy by table Id and leaves the battle's own list in its order.
  void ShowMachines() {
    std::vector<Ref<WarMachine>> machines = TheBattle().war_machine;
    std::ranges::sort(machines, {},
                      [](const Ref<WarMachine>& machine) { return machine->WarMachineTable->Id; });
    FillFrom<PetSkillCell>(*root, petSkillCell, machines, [this](auto& cell, const auto& machine) {
      cell.UpdateData(machine, {this, &UIBattleWarMachine::OnClickSkill});
    });
  }

  void OnClickSkill(Ref<WarMachine> machine) {
    // A spent machine or one already fighting ignores the press without a word; the tip appears
    // only when a different machine blocks this one.
    if (machine->UseCount <= 0 || machine->IsBattleIn) return;
    if (OneFights()) return Utils::UI::OpenUITips("Pat_Battle_Tips", true);
    --machine->UseCount;
    machine->BattleIn(true);
  }
};
REGISTER(UIBattleWarMachine);
