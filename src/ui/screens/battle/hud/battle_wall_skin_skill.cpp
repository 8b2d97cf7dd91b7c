/*
 * Sets up the wall skill's button, shows its charge and handles its press. InitData reads the
 * skill from the wall's table row, while the weapon itself is added later by CustomUpdate, once
 * the battle has a wall. SetSkillCD receives the charge from the battle and decides whether
 * OnClickSkill fires the weapon or opens the explanation.
 */
#include "ui/screens/battle/hud/battle_wall_skin_skill.h"

#include "battle/units/wall.h"
#include "data/walls/walls.h"
#include "framework/open_ui.h"
#include "tables/skill_tables.h"
#include "tables/wall_tables.h"
#include "ui/screens/heroes/role_skill_tips.h"

REGISTER(BattleWallSkinSkill);

namespace {

constexpr int32_t kFiredByHand = 1;  // WallSkill.SkinSkillType

}  // namespace

void BattleWallSkinSkill::InitData() {
  Hide();
  const int32_t skill_id = Global<Walls>().wallModel->WallTable->SkillId;
  if (skill_id <= 0) return;
  // Set before the check for skills fired by hand, so that the wall gets its other skills too,
  // although their button stays hidden.
  waits_for_wall_ = true;
  TheBattle().UpdateWallSkinSkillCD.Add(this, &BattleWallSkinSkill::SetSkillCD);
  SetSkillCD(1, 1);
  dRWallSkill = Utils::Table::Load<DRWallSkill>(skill_id);
  if (!dRWallSkill || dRWallSkill->SkinSkillType != kFiredByHand) return;
  Show();
  if (!dRWallSkill->SkillUpgrade.empty())
    dRSkillValue = Utils::Table::Load<DRSkillValue>(dRWallSkill->SkillUpgrade.First().second);
  if (dRSkillValue) SetPicture(*SkillIcon, *dRSkillValue, "Icon");
}

void BattleWallSkinSkill::CustomUpdate(float) {
  if (!waits_for_wall_ || !TheBattle().wall) return;
  waits_for_wall_ = false;
  TheBattle().wall->AddWallSkinSkill();
}

void BattleWallSkinSkill::SetSkillCD(float curvalue, float Totalvalue) {
  IsCanClick = curvalue >= Totalvalue;
  // A charge of 3 out of 12 fills a quarter, and more than the total still fills just the whole. A
  // total of zero skips the division.
  SkillFill->fill = Totalvalue > 0 ? std::min(1.0f, curvalue / Totalvalue) : 0;
}

Task<> BattleWallSkinSkill::OnClickSkill() {
  if (IsCanClick && dRWallSkill)
    co_return TheBattle().wall->ManualTriggerWeapon(WallSkillTriggerType::Attacked, dRWallSkill->WeaponId);
  if (!dRSkillValue || BattlePopup::AnyOpen()) co_return;
  tips_.Open(BattlePopup::Kind::SkillTips);
  using Utils::UIParameter::UIRoleSkillTips;
  co_await Utils::UI::OpenUI("UIRoleSkillTips", UIRoleSkillTips{.skill = dRSkillValue}).Closed();
  tips_.Close();
}
