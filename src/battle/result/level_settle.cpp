/*
 * Builds the record of a battle for the server and settles one left in the local save.
 * GetLevelSettle gathers party, kills, loot and wall according to the level type, and
 * GetLeavingSettle adapts its outcome for a gold mine that is left early. SettleSavedFight reads a
 * stored record back, and Send delivers it through the call that belongs to its level type.
 */
#include "battle/result/level_settle.h"

#include "battle/core/factors.h"
#include "battle/drops/pickups.h"
#include "battle/level_kinds.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/ruins_run.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/kills.h"
#include "battle/scene/party.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "data/challenges/daily_levels.h"
#include "data/core/ask.h"
#include "data/levels/level_rules.h"
#include "data/levels/levels.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/rewards.h"
#include "gameserver/client.h"
#include "protocol/messages.h"
#include "tables/level_tables.h"
#include "user.pb.h"
#include "util/contains.h"

using proto::user::ArgLevelSettle;

namespace {

void AddCounters(ArgLevelSettle& result) {
  const Battle& battle = TheBattle();
  const BattleData& data = *Global<GameSession>().battleData;
  const Kills& kills = InBattle<Kills>();
  result.set_level_turn(data.EnemyWave);
  result.set_level_kill(kills.KillAmount);
  result.set_level_rate(Trunc(battle.BossHpRate));
  result.set_level_last(battle.FightTime());
  result.set_level_boss(kills.KillBossAmount);
  result.set_boss_kill(kills.KillBossAmount);
  result.set_difficulty(data.Difficulty);
  result.set_star(battle.GoldLevelStar);
}

void AddDetail(ArgLevelSettle& result) {
  auto& detail = *result.mutable_battle_detail();
  for (const auto& [enemy, kills] : InBattle<Kills>().KillEnemyMap)
    (*detail.mutable_monster())[std::to_string(enemy)] = kills;
  Party& party = InBattle<Party>();
  party.CheckWeaponSettleData();
  for (const auto& [weapon, level] : party.GetWeaponMap)
    (*detail.mutable_weapon())[std::to_string(weapon)] = level;
  // Without a controlled hero the field keeps its default.
  if (const Ref<Hero> hero = TheBattle().controlHero) result.set_merge_weapon(hero->SuperWeaponCount());
}

void AddLoot(ArgLevelSettle& result) {
  const Pickups& loot = InBattle<Pickups>();
  // Items go in as counts by id, equipment piece by piece.
  for (const auto& [item, count] : loot.Loot()) AddTo(*result.mutable_drop_item(), item, count);
  for (const int32_t piece : loot.getEquipment) result.add_drop_equip(piece);
}

// In the way of the level's type.
Task<> Send(LevelType type, ArgLevelSettle result) {
  // The answers are dropped: SettleSavedFight only needs to know whether the call threw.
  switch (KindOf(type).settlement) {
    case LevelKind::Settlement::Level:
      co_await Global<Levels>().RpcLevelSettle(std::move(result));
      break;
    case LevelKind::Settlement::Challenge:
      co_await Global<DailyLevels>().RpcDayChallengeDone(std::move(result));
      break;
    case LevelKind::Settlement::Activity:
      co_await Global<DailyLevels>().RpcDayActivityDone(type, std::move(result));
      break;
  }
}

}  // namespace

ArgLevelSettle GetLevelSettle(bool pass) {
  const Battle& battle = TheBattle();
  ArgLevelSettle result;
  result.set_victory(pass);
  result.set_level_now(battle.Level->Id);
  // A guild fight is settled by damage and kills alone, so its record ends here without detail,
  // loot or wall.
  if (battle.levelType == LevelType::Guild) {
    result.set_damage(InBattle<GuildFight>().CountedDamage());
    result.set_level_kill(InBattle<Kills>().KillAmount);
    return result;
  }
  AddDetail(result);
  AddLoot(result);
  // The daily challenge's chests open by them too.
  constexpr LevelType kCounted[] = {LevelType::Normal, LevelType::Gold, LevelType::DailyChallenge};
  if (Contains(kCounted, battle.levelType)) AddCounters(result);
  // Set ahead of the wall check, so a tower battle without a wall still reports its floor.
  if (battle.levelType == LevelType::Tower) result.set_stageid(InBattle<TowerRun>().TowerFloorCount);
  // The wall's blood and the ruins data below are both left out when there is no wall.
  if (!battle.wall) return result;
  // A whole percentage: a rate of 0.505 gives 50, and -0.034 gives -3, which is raised to 0.
  result.set_blood(std::max(Trunc(battle.wall->WallHpRate() * 100), 0));  // the last hit goes below 0
  if (battle.levelType == LevelType::Ruins)
    *result.mutable_clientdata() = InBattle<RuinsRun>().GetCurRuinsClientData(pass);
  return result;
}

ArgLevelSettle GetLeavingSettle() {
  const Battle& battle = TheBattle();
  // A mine left before its victory is recorded as passed, though the battle itself says otherwise.
  const bool leaves_mine = battle.IsGoldMode() && !battle.IsVictory;
  ArgLevelSettle result = GetLevelSettle(battle.IsVictory || leaves_mine);
  // Must follow GetLevelSettle, whose counters may have written the battle's own stars.
  if (leaves_mine) result.set_star(kStarsOfALeftMine);
  return result;
}

Task<> SettleSavedFight() {
  auto& save = Global<LocalSave>();
  auto& levels = Global<Levels>();
  const auto level = Utils::Table::Load<DRLevel>(save->fightData.LevelID);
  const bool known = save->hasFightData && save->run == levels.LevelRevive->seed();
  // A save is sent only if its seed matches the current one, its level exists and it holds a
  // result. Otherwise it is dropped unsent.
  if (!known || !level || save->fightData.Result.empty()) co_return save.ClearFightData();
  auto& data = *Global<GameSession>().battleData;
  data.CurLevelTable = level;
  ArgLevelSettle result;
  // Opened before the call, to catch what the server pushes while it runs. The reward list is
  // emptied for the same purpose as in a battle: a filled one afterwards came from this
  // settlement.
  auto pushed = Global<Rewards>().Hold();
  data.LevelRewards.clear();
  try {
    result = FromJson<ArgLevelSettle>(save->fightData.Result);
    co_await Send(Utils::Game::TypeOf(*level), result);
  } catch (const std::exception& failure) {
    // The server's refusal has been shown. After a lost line the player is asked again the next time.
    const bool may_pass = dynamic_cast<const gameserver::Failure*>(&failure) && !RefusedByRule(failure);
    // The save survives only a server failure that is not a refusal by rule. Anything else, such
    // as an exception from reading the stored text, would repeat on each try, so the save is
    // cleared.
    if (!may_pass) save.ClearFightData();
    co_return;
  }
  // With LastPassLevelID() at 13, a saved win in level 12 selects 13. A win in level 5 gives 6 and
  // leaves the selection alone.
  if (const int32_t next = result.level_now() + 1; result.victory() && next == levels.LastPassLevelID())
    levels.SetLevelid(next);
  const IntMap rewards = pushed.Take();
  co_await ShowAward(data.LevelRewards.empty() ? rewards : data.LevelRewards);
}
