/*
 * Fills the two tabs of the pause page from the running battle each time InitData is called. The
 * reward side adds what the game mode pays for the fight so far to the loot picked up, and the
 * enemy side builds cells from the level's table row. Nothing is paid out here; the sums are only
 * returned or shown.
 */
#include "ui/screens/battle/pause/pause_groups.h"

#include "battle/battle.h"
#include "battle/drops/pickups.h"
#include "battle/result/battle_estimates.h"
#include "battle/scene/kills.h"
#include "battle/waves/enemies_spawn.h"
#include "data/guild/guild_raid.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "data/player/drop_tables.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "tables/level_tables.h"
#include "ui/screens/levels/enemy_cells.h"
#include "ui/widgets/fill.h"
#include "util/goods.h"

REGISTER(RewardGroup);
REGISTER(EnemyGroup);

class LevelEnemyItem : public GameComponent {
 public:
  void SetData(const DREnemy& enemy) {
    // The cell keeps pointing at this row for later presses, so pass a table row and not a
    // temporary.
    enemy_ = &enemy;
    badges->Show(enemy);
    SetText(EnemyName, enemy.name);
    SetEnemyIcon(*EnemyIcon, enemy);
    EnemyIcon->object().SetLocalScale(enemy.Size);
  }
  void OnClickEnemy() { OpenEnemyInfo(enemy_, object()); }

  Ref<EnemyBadges> badges;
  Ref<Image> EnemyIcon;
  Ref<Label> EnemyName;
  DESCRIBE(badges, EnemyIcon, EnemyName)
  ACTIONS(OnClickEnemy)

 private:
  Row<DREnemy> enemy_;
};
REGISTER(LevelEnemyItem);

namespace {

// Adds up the rewards of the waves up to `reached`, then the reward for joining, which needs no
// wave at all. With rewards at waves 5, 10 and 15 and 12 reached, those of 5 and 10 count.
IntMap RewardsOfWavesReached(const DRLevel& level, int32_t reached) {
  IntMap rewards;
  for (const auto& [wave, drop] : level.RoundReward) {
    // Stopping here relies on RoundReward being in ascending order of wave.
    if (wave > reached) break;
    for (const auto& [id, count] : ProcessDropData(drop, App::Current().show)) rewards.Add(id, count);
  }
  for (const auto& [id, count] : level.JoinReward) rewards.Add(id, count);
  return rewards;
}

// What the mode gives for the fight as it stands, beside the loot.
IntMap Earned() {
  const Battle& battle = TheBattle();
  switch (battle.gameMode) {
    case GameMode::Gold: {
      const Kills& kills = InBattle<Kills>();
      // KillAmount includes the bosses, so they are taken out of the first number: 50 kills with 2
      // bosses become 48 and 2.
      return Utils::Game::GetGoldLevelRewardData(kills.KillAmount - kills.KillBossAmount,
                                                 kills.KillBossAmount);
    }
    case GameMode::Tower:
      return Utils::Game::GetTowerRewardData();
    case GameMode::Guild: {
      const Row<DRGuildBossData> boss = *Global<GuildRaid>().CurEnterGuildLevel_new;
      return boss ? boss->Reward : IntMap{};
    }
    case GameMode::Normal:
      if (battle.levelType != Battle::LevelType::Normal) break;
      // The wave in progress counts as reached, even if it has only just begun.
      return RewardsOfWavesReached(*battle.Level, battle.enemiesSpawn->CurWave + 1);
    case GameMode::Parkour:
    case GameMode::RotaryCutter:
    case GameMode::Trial:
    case GameMode::Ruins:
      break;
  }
  return {};  // these pay only for a victory
}

}  // namespace

void RewardGroup::InitData() {
  ranking->RefreshDmg();
  rewards->ShowRewards(GetRewardData());
}

// Being static, it can be asked for without a pause page. What the mode pays comes first, and loot
// joins it only where leaving keeps it.
IntMap RewardGroup::GetRewardData() {
  IntMap rewards = Earned();
  // The guild's fight and those that are free pay no loot to whoever leaves.
  const Battle& battle = TheBattle();
  if (!battle.IsGuildMode() && !Utils::Game::IsFree(battle.levelType))
    AddGoods(rewards, InBattle<Pickups>().Loot());
  return rewards;
}

void EnemyGroup::InitData() {
  const DRLevel& level = *TheBattle().Level;
  FillFrom<LevelEnemyItem>(*EnmeyParent, EnemyTemp, Utils::Game::GetLevelPreviewEnemys(level),
                           [](auto& cell, const DREnemy* enemy) { cell.SetData(*enemy); });
  // The lines below are created anew each time, so without this they would pile up whenever the
  // tab is opened again.
  DescParent->DestroyChildren();
  for (const auto& [key, percent] : Utils::Game::GetLevelEnemyDescData(level))
    SetText(DescTemp.New(DescParent.Get()).FindBelow<Label>(), key, percent);
}
