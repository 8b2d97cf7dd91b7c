#include "ui/screens/walls/wall_skills.h"

#include "data/heroes/skill_texts.h"
#include "data/walls/wall_rules.h"
#include "data/walls/walls.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"
#include "ui/reddot/red_dot_item.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/growth_button.h"
#include "util/text.h"

CELL(WallSkillModel, WallSkillItem);
REGISTER(WallSkillLevelUP);

using Utils::Game::GetSkillValueDescString;
using Utils::Game::GetWallSkillLevel;
using Utils::Table::Load;

void WallSkillItem::UpdateViews() {
  SetObjActive(UnLockEffect, false);
  const auto skill = Load<DRWallSkill>(data->dRWallLevel->WallSkill);
  if (!skill) return;
  const int32_t level = GetWallSkillLevel(skill->Id);
  const bool locked = data->WallLevel < data->dRWallLevel->WallLevel;
  if (const auto value = Load<DRSkillValue>(skill->SkillUpgrade.Get(level))) {
    SetPicture(*SkillIcon, *value, "Icon");
    SetText(SkillName, "Wall_SkillAtLevel", Utils::Text::GetLanguageText(value->Name), level);
    SetTextEx(SkillDesc, GetSkillValueDescString(value->Id));
  }
  SetTextEx(SkillUnLockLevel, std::to_string(data->dRWallLevel->WallLevel));
  LockNode->SetActive(locked);
  LevelUnLockNode->SetActive(!locked && WallSkillUpPrice(*skill, level));
  dot->SetParam(skill->Id);
  dot->RedUpdate();
  if (std::exchange(data->IsPlayUnLockAni, false)) Spawn(PlayOnce(UnLockEffect));
}

void WallSkillItem::OnClickSkillLevelUp() { data->CallBack(data->dRWallLevel->WallSkill); }

void WallSkillLevelUP::InitData(int32_t WallSkillID) {
  dRWallSkill = Load<DRWallSkill>(WallSkillID);
  object().SetActive(true);
  SetObjActive(WallSkillLevelUpEffect, false);
  RefreshUI();
}

void WallSkillLevelUP::RefreshUI() {
  const int32_t level = dRWallSkill ? GetWallSkillLevel(dRWallSkill->Id) : 0;
  const auto price = dRWallSkill ? WallSkillUpPrice(*dRWallSkill, level) : std::nullopt;
  if (!price) return OnClickClose();
  SetTextEx(SkillCurLevel, std::to_string(level));
  SetTextEx(SkillNextLevel, std::to_string(level + 1));
  SetTextEx(SkillCurLevelDesc, GetSkillValueDescString(dRWallSkill->SkillUpgrade.Get(level)));
  SetTextEx(SkillNextLevelDesc, GetSkillValueDescString(dRWallSkill->SkillUpgrade.Get(level + 1)));
  upgrade->Set({.price = price,
                .send = [id = dRWallSkill->Id] { return Global<Walls>().RpcWallSkillLevelUp(id); },
                .done = {this, [this] { Spawn(PlayOnce(WallSkillLevelUpEffect)); }},
                .successKey = "Tips_UpgradeSuccess"});
}
