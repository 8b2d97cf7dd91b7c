/*
 * Fills the detail panel of one machine chip and the skill lines in it. UpdateData looks the chip
 * up by its uid, hides the whole panel when there is none, and otherwise redraws everything from
 * the chip and its table row. It also keeps the uid, which the lock buttons send later.
 * ShowSetEffects works on any pair of lines, so the set summary uses it too.
 */
#include "ui/screens/machines/chip_detail_group.h"

#include "data/heroes/skill_texts.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/machines/chip_card.h"
#include "ui/widgets/item_look.h"
#include "util/text.h"

using Utils::Game::GetSkillValueDescString;
using Utils::Text::GetLanguageText;

REGISTER(ChipSkillItem);
REGISTER(ChipDetailGroup);

void ChipSkillItem::UpdateData(bool isLocked, std::string desc) {
  constexpr float kDimmed = 0.55f;
  SetObjActive(lockedObj, isLocked);
  SetObjActive(unlockedObj, !isLocked);
  SetTextEx(skilldesc, std::move(desc));
  object().alpha = isLocked ? kDimmed : 1;
}

std::string ChipSetCount(int32_t worn) {
  // More chips than the large set needs still read as a full set: with a set of 4, five worn chips
  // give 4/4.
  return Utils::String::Fraction(std::min(worn, kLargeChipSet), kLargeChipSet);
}

void ShowSetEffects(ChipSkillItem& small, ChipSkillItem& large, const DRWarChip& set, int32_t worn) {
  small.UpdateData(worn < kSmallChipSet,
                   GetLanguageText("UIPetChip_Text_6", GetSkillValueDescString(set.SetEffect_1)));
  large.UpdateData(worn < kLargeChipSet,
                   GetLanguageText("UIPetChip_Text_7", GetSkillValueDescString(set.SetEffect_2)));
}

void ChipDetailGroup::UpdateData(int32_t group, const std::string& uid) {
  const auto chip = Global<MechaChips>().FindChip(uid);
  object().SetActive(bool(chip));
  if (!chip) return;
  chip_uid = uid;
  const DRWarChip& row = *Utils::Table::Load<DRWarChip>(chip->cid());
  SetText(chipname, row.Name);
  SetPicture(*icon, row, "Icon");
  SetQualityFrame(frame, row.Quality);
  SetText(quality, "Quality_" + std::to_string(row.Quality));
  SetText(level, "EquipInfoLevel", chip->lvl());
  SetText(part, ChipPartKey(row.Part));

  // A chip is at the top when the table has no row for the level after its own.
  const bool top = !GetChipLvRow(chip->lvl() + 1);
  SetObjActive(lockBtn, chip->islock());
  SetObjActive(unlockBtn, !chip->islock());
  SetObjActive(upgradeBtn, !top);
  SetObjActive(maxLevelBtn, top);
  SetObjActive(equipBtn, !chip->isuse());
  SetObjActive(unequipBtn, chip->isuse());

  SetTextEx(baseSkillDesc, GetChipBaseSkillDesc(*chip, chip->lvl()));
  // The lines are created anew on each update, so the old ones have to go first or they would pile
  // up.
  skillgroup->DestroyChildren();
  // Index 0 is left out of this list. Skill i opens at level i times kChipLevelsPerSkill, so index
  // 2 needs twice that number, and a chip exactly at the needed level has the skill.
  for (int32_t i = 1; i < chip->skills_size(); ++i) {
    const int32_t needed = kChipLevelsPerSkill * i;
    const bool locked = chip->lvl() < needed;
    const std::string hint = locked ? GetLanguageText("PetChipLevelActive", needed) : "";
    auto& line = skillItemPrefab.New(skillgroup.Get()).Get<ChipSkillItem>();
    line.UpdateData(locked, GetSkillValueDescString(chip->skills(i)) + hint);
  }
  const int32_t worn = Global<MechaChips>().GetSuitCount(group, uid);
  SetText(suitNum, "Machine_SetWorn", ChipSetCount(worn));
  ShowSetEffects(*suit2, *suit4, row, worn);
}

// The screen draws again when the chip has changed.
Task<> ChipDetailGroup::SetLock(bool lock) { co_await Global<MechaChips>().ReqLockMechaChip(chip_uid, lock); }
