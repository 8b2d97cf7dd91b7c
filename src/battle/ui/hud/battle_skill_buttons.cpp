/*
 * Runs the two skill buttons of the HUD and the plate behind them. The summon button gathers
 * energy from time and from the hero's kills, runs its skill for a set duration once clicked, and
 * then charges again. The displacement button has a plain cooldown for the equipped chip. Whatever
 * shows or hides a button must call UpdateSkillBtnPos afterwards.
 */
#include "battle/ui/hud/battle_skill_buttons.h"

#include "battle/units/hero.h"
#include "data/equipment/equipment.h"
#include "tables/accessory_tables.h"
#include "tables/weapon_tables.h"

REGISTER(UIBattleSummonBtn);
REGISTER(UIBattleDisplacementBtn);
REGISTER(BattleSkillButtons);

namespace {

constexpr int32_t kDefaultChip = 600000;
constexpr int32_t kSkillChipSlot = 1;
constexpr Vec2 kPlateForOne{100, 141}, kPlateForTwo{100, 250};
constexpr Vec2 kUpperSeat{0, 120};

int32_t EquippedChip() {
  for (const auto& chip : Global<Equipment>().GetAllChipEquipList())
    if (chip.equipIndex == kSkillChipSlot) return chip.table->Id;
  return kDefaultChip;
}

}  // namespace

void UIBattleSummonBtn::InitData(const EquipSkillData& data) {
  CurData = data;
  if (data.WeaponTable) SetPicture(*icon, *data.WeaponTable, "Icon");
  Charge();
}

// The same process counts energy here and seconds while the skill runs, which is why CustomUpdate
// feeds it differently in the two states.
void UIBattleSummonBtn::Charge() {
  Using = false;
  zeroToOne = true;
  StartProcess(float(CurData->NeedEnergy));
}

void UIBattleSummonBtn::CustomUpdate(float seconds) {
  if (!CurData || !IsCD()) return;
  if (Using) {
    if (SetProcess(seconds)) Charge();
    return;
  }
  curTickTime += seconds;
  if (curTickTime < 1) return;
  // Keeps the remainder: a tick at 1.2 seconds leaves 0.2 for the next one.
  curTickTime -= 1;
  SetProcess(float(CurData->AddEnergyPerS));
}

void UIBattleSummonBtn::OnClickSummon() {
  if (IsCD() || !CurData || !TheBattle().CheckHeroVaild()) return;
  // A refused skill leaves the button charged.
  if (!TheBattle().controlHero->UseEquipSkill()) return;
  Using = true;
  zeroToOne = false;
  StartProcess(CurData->Duration);
}

void UIBattleDisplacementBtn::InitData(const ChipData& chip) {
  // The first valid chip stays for good, so a later call can't restart the cooldown.
  if (data) return;
  if (chip.Invaild()) return Hide();
  data = chip;
  SetPicture(*icon, *chip.Table, "Icon");
  StartProcess(chip.CD());
}

void UIBattleDisplacementBtn::OnClickDisplacement() {
  if (!data || IsCD() || !TheBattle().CheckHeroVaild()) return;
  StartProcess(data->CD());
  TheBattle().controlHero->UseChip(*data);
}

void BattleSkillButtons::InitData() {
  TheBattle().OnEnemyDeadEvent.Add(this, &BattleSkillButtons::OnEnemyDeadEvent);
  SummonBtn->Hide();
  DisplacementBtn->Hide();
  UpdateSkillBtnPos();
}

void BattleSkillButtons::CustomUpdate(float seconds) {
  DisplacementBtn->CustomUpdate(seconds);
  SummonBtn->CustomUpdate(seconds);
}

void BattleSkillButtons::OnEnemyDeadEvent(bool heroKill) {
  // While the skill runs a kill must not count, as it would shorten the duration.
  if (heroKill && SummonBtn->object().Active() && !SummonBtn->Use()) SummonBtn->SetProcess(1);
}

void BattleSkillButtons::ShowEquipSkill(const EquipSkillData& skill) {
  SummonBtn->Show();
  SummonBtn->InitData(skill);
  UpdateSkillBtnPos();
}

void BattleSkillButtons::UpdateDisplacement(Hero* hero, bool show, bool init) {
  DisplacementBtn->object().SetActive(hero && show);
  if (hero && init) {
    const int32_t chip = EquippedChip();
    hero->InitChip(chip);
    DisplacementBtn->InitData(ChipData(chip));
  }
  // Has to be last, because InitData hides the button again for an invalid chip.
  UpdateSkillBtnPos();
}

void BattleSkillButtons::UpdateSkillBtnPos() {
  const bool summon = SummonBtn->object().Active();
  const bool chip = DisplacementBtn->object().Active();
  DisplacementBtn->object().SetLocalPosition({});
  // The summon button moves up only when the chip button takes the lower seat.
  SummonBtn->object().SetLocalPosition(chip ? kUpperSeat : Vec2{});
  SkillGroupBackImg->SetActive(summon || chip);
  SkillGroupBackImg->SetSize(summon && chip ? kPlateForTwo : kPlateForOne);
}
