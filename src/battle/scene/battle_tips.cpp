/*
 * Hands notices to whoever listens and keeps those that have to wait. A text goes to its event or,
 * without a listener, into a queue. Weapons to be presented go through a queue in every case, from
 * which CheckWeaponDrawing takes at most one per call.
 */
#include "battle/scene/battle_tips.h"

#include "battle/choices/level_up_queue.h"
#include "battle/scene/battle_popup.h"
#include "battle/scene/party.h"
#include "battle/scene/popup_parameters.h"
#include "engine/ui/stray_taps.h"
#include "framework/open_ui.h"
#include "tables/equipment_tables.h"
#include "tables/weapon_tables.h"

void BattleTips::ShowEquipEffectTips(Row<DREquipmentEff> effect) {
  if (effect && effect->TriggerTips) OnEquipEffectTips.Raise(effect);
}

void BattleTips::ShowCustomTips(const std::string& key) {
  if (key.empty()) return;
  if (OnCustomTips.Empty())
    WaitPopTipsData.push_back(key);
  else
    OnCustomTips.Raise(key);
}

void BattleTips::AddSuperWeaponTips(Row<DRWeapon> weapon) {
  if (weapon && weapon->Role > 0) TipsSuperWeaponList.push_back({.weapon = weapon, .add_skills = {}});
}

void BattleTips::AddSupportWeaponTips(Row<DRWeapon> weapon, bool support, int32_t skillId,
                                      IntList addSkills) {
  // Unlike AddSuperWeaponTips this does not look at the weapon's Role.
  if (weapon) TipsSuperWeaponList.push_back({weapon, support, skillId, std::move(addSkills)});
}

void BattleTips::CheckWeaponDrawing() {
  // Both early returns leave the queue untouched, so a later call tries the same entry again.
  if (TipsSuperWeaponList.empty() || Utils::UI::IsOpen("UIWeaponDrawing")) return;
  // It would cover the cards. They may also bring the hero who is on offer, or fill the last place.
  if (BattlePopup::AnyOpen() || InBattle<LevelUpQueue>().Waiting() > 0) return;
  // Taken out before the check for a free place, so an offer whose hero can no longer join is
  // dropped and does not block those behind it.
  const SuperWeaponTipData tip = std::move(TipsSuperWeaponList.front());
  TipsSuperWeaponList.pop_front();
  if (tip.support && !InBattle<Party>().CanJoin(tip.weapon->Role)) return;
  if (tip.support) engine::NoteUnasked();  // the last tap was meant for the fight
  Utils::UI::OpenUI("UIWeaponDrawing",
                    Utils::UIParameter::UIWeaponDrawing{.weaponTable = tip.weapon,
                                                        .weapon_skill_id = tip.weapon_skill_id,
                                                        .supportWeapon = tip.support,
                                                        .weaponGear = tip.add_skills});
}
