/*
 * Shows an enemy effect as a card with name and text, or as a HUD cell that counts down to the
 * fury. InitHudCell starts the countdown, Update advances it, and at its end TriggerEnemyFury sets
 * the battle's flag and passes the skill on to the living enemies. The waited time and the flag
 * belong to EnemyEffects, so they outlast any one cell.
 */
#include "ui/screens/battle/cards/enemy_buff_item.h"

#include "battle/enemies/enemy.h"
#include "battle/modes/enemy_effects.h"
#include "battle/scene/targets.h"
#include "tables/guild_tables.h"
#include "tables/tower_tables.h"
#include "ui/screens/common/common_info.h"

REGISTER(EnemyBuffItem);

void EnemyBuffItem::InitData(Row<DRChallengeMonsterEffect> table) {
  if (!table) return;
  table_ = table;
  SetText(BufName, table->Name);
  SetText(BuffDesc, table->Desc);
  SetPicture(*BuffIcon, *table, "Icon");
}

void EnemyBuffItem::InitData(Row<DRGuildBossEffect> table) {
  if (!table) return;
  bossEffect = table;
  SetText(BufName, "GuildBossBuff_Title");
  SetText(BuffDesc, table->Desc);
  SetPicture(*BuffIcon, *table, "Icon");
}

void EnemyBuffItem::InitHudCell(Row<DRChallengeMonsterEffect> table) {
  constexpr float kMinute = 60;
  // Comes before the check of the row, so a cell that is set up again never goes on with an old
  // countdown.
  SetCounting(false);
  if (!table) return;
  table_ = table;
  SetPicture(*BuffIcon, *table, "Icon");
  if (ClimbTowerSkillType(table->Type) != ClimbTowerSkillType::EnemyFury) return;
  // The table gives minutes: 1.5 becomes 90 seconds.
  TowerInterval = table->param1 * kMinute;
  SetCounting(!InBattle<EnemyEffects>().IsTriggerTowerFury);
  SetSkillCD(InBattle<EnemyEffects>().furyWait, TowerInterval);
}

void EnemyBuffItem::SetCounting(bool counting) {
  IsTowerFury = counting;
  SetObjActive(SkillFill, counting);
}

void EnemyBuffItem::SetSkillCD(float curvalue, float Totalvalue) {
  // The fill shrinks as time passes: 30 of 120 seconds waited gives 0.75. A total of 0 gives a
  // full picture instead of a division by zero.
  if (SkillFill) SkillFill->fill = Totalvalue > 0 ? 1 - std::min(1.0f, curvalue / Totalvalue) : 1;
}

void EnemyBuffItem::Update() {
  if (!IsTowerFury || !SkillFill) return;
  float& waited = InBattle<EnemyEffects>().furyWait;
  waited += Now().step;
  SetSkillCD(waited, TowerInterval);
  if (waited < TowerInterval) return;
  // Stopping first makes the fury fire once; Update returns early from the next frame on.
  SetCounting(false);
  TriggerEnemyFury();
}

void EnemyBuffItem::TriggerEnemyFury() {
  if (!Battle::Instance()) return;
  InBattle<EnemyEffects>().SetTowerFury(true);
  if (!table_) return;
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) enemy->EnemyFuryTrigger(table_->TriggerSkill);
}

void EnemyBuffItem::OnClickBuff() {
  if (!bossEffect) return;
  Utils::UI::OpenUI("UICommonInfo", Utils::UIParameter::UICommonInfo{.item = BuffIcon->object(),
                                                                     .bossEffect_table = bossEffect});
}
