/*
 * Drives two ability buttons that share a progress base, and lays them out on one plate.
 * UpdateEquipSkill and UpdateDisplacement give them their data and a callback, and CustomUpdate
 * passes the battle's time on to both. The summon button runs in a cycle: Charge starts a process
 * of NeedEnergy, a successful click starts one of Duration, and the end of that leads back to
 * Charge. UpdateSkillBtnPos has to run after a button is shown or hidden, since it reads their
 * active state.
 */
#include "ui/screens/battle/hud/battle_skill_buttons.h"

#include "data/equipment/hero_chips.h"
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
  const ChipPtr chip = Global<HeroChips>().GetAllChipEquipList().Get(kSkillChipSlot);
  return chip ? chip->Table->Id : kDefaultChip;
}

}  // namespace

void UIBattleSummonBtn::InitData(const EquipSkillData& data, std::function<bool()> use) {
  use_ = std::move(use);
  CurData = data;
  if (data.WeaponTable) SetPicture(*icon, *data.WeaponTable, "Icon");
  Charge();
}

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
  // Keeps the remainder instead of resetting to zero: 0.9 s plus a frame of 0.3 s grants one
  // portion of energy and carries 0.2 s over.
  curTickTime -= 1;
  SetProcess(float(CurData->AddEnergyPerS));
}

void UIBattleSummonBtn::OnClickSummon() {
  if (IsCD() || !CurData || !TheBattle().CheckHeroVaild()) return;
  // When the skill cannot start, the button keeps its full charge for another press.
  if (!use_()) return;
  Using = true;
  zeroToOne = false;
  StartProcess(CurData->Duration);
}

void UIBattleDisplacementBtn::InitData(const ChipData& chip, Action<ChipData> use) {
  // UpdateDisplacement may call this again on a later show; the first valid chip, its callback and
  // a running cooldown then stay as they are.
  if (data) return;
  if (chip.Invaild()) return Hide();
  data = chip;
  use_ = std::move(use);
  SetPicture(*icon, *chip.Table, "Icon");
  StartProcess(chip.CD());
}

void UIBattleDisplacementBtn::OnClickDisplacement() {
  if (!data || IsCD() || !TheBattle().CheckHeroVaild()) return;
  StartProcess(data->CD());
  use_(*data);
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
  // A kill by the hero is worth one unit of energy. It is left out while the skill runs, because
  // the same process then measures the skill's duration.
  if (heroKill && SummonBtn->object().Active() && !SummonBtn->Use()) SummonBtn->SetProcess(1);
}

void BattleSkillButtons::UpdateEquipSkill(const EquipSkillData& skill, std::function<bool()> use) {
  SummonBtn->Show();
  SummonBtn->InitData(skill, std::move(use));
  UpdateSkillBtnPos();
}

void BattleSkillButtons::UpdateDisplacement(bool show, Action<ChipData> use) {
  DisplacementBtn->object().SetActive(show);
  // InitData hides the button again for an invalid chip, so the layout below must come after it.
  if (show) DisplacementBtn->InitData(ChipData(EquippedChip()), std::move(use));
  UpdateSkillBtnPos();
}

void BattleSkillButtons::UpdateSkillBtnPos() {
  const bool summon = SummonBtn->object().Active();
  const bool chip = DisplacementBtn->object().Active();
  DisplacementBtn->object().SetLocalPosition({});
  SummonBtn->object().SetLocalPosition(chip ? kUpperSeat : Vec2{});
  SkillGroupBackImg->SetActive(summon || chip);
  SkillGroupBackImg->SetSize(summon && chip ? kPlateForTwo : kPlateForOne);
}
