/*
 * Sends the start and the end of a battle to analytics and samples the wall's hit points in
 * between. Both ends first go through a table of challenge types, which sends nothing for a type
 * without a row. Normal levels then get events of their own. The samples and the time at double
 * speed are only collected here, not sent.
 */
#include "battle/scene/battle_report.h"

#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "framework/enumerations/levels.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"

using LevelType = Battle::LevelType;

namespace {

// The challenge levels report "<name>_enter" and "<name>_finish" with one pair that names the level.
struct ChallengeEvent {
  LevelType type;
  const char* name;
  const char* key;
  const char* value;  // null: the level's id
};
// A DailyChallenge level with the id 12 reports DailyChallenge_enter with DailyChallenge=12. A
// DailyActivity level reports type=1 whatever its id is.
constexpr ChallengeEvent kChallengeEvents[] = {
    {LevelType::Challenge, "Challenge", "ChallengeLevel", nullptr},
    {LevelType::DailyChallenge, "DailyChallenge", "DailyChallenge", nullptr},
    {LevelType::DailyActivity, "DailyActivity", "type", "1"},
};

void SendChallengeEvent(const DRLevel& level, const char* suffix, const TextMap& more) {
  for (const ChallengeEvent& event : kChallengeEvents) {
    if (event.type != LevelType(level.Type)) continue;
    TextMap pairs{{event.key, event.value ? event.value : std::to_string(level.Id)}};
    for (const auto& [key, value] : more) pairs.Set(key, value);
    ChannelLogic::GoogleEvent(std::string(event.name) + suffix, pairs);
  }
}

}  // namespace

void BattleReport::SendEnter() {
  const DRLevel& level = *TheBattle().Level;
  ChannelLogic::SendShuShuEvent("logout_placement", {{"default", "战斗中"}});
  SendChallengeEvent(level, "_enter", {});
  if (LevelType(level.Type) != LevelType::Normal) return;
  ChannelLogic::GoogleEvent("level_enter", {{"level", level.Name}});
  ChannelLogic::SendShuShuEvent("level_enter",
                                {{"level_id", std::to_string(level.Id)}, {"level_name", level.Name}});
  ChannelLogic::SendAdjustEvent("level_enter");
}

void BattleReport::SendFinish() {
  const Battle& battle = TheBattle();
  if (!battle.Level) return;
  const std::string time = std::to_string(battle.FightTime());
  SendChallengeEvent(*battle.Level, "_finish", {{"time", time}});
  // The event carries the hero's level, so it is not sent without a hero.
  if (battle.levelType != LevelType::Normal || !battle.controlHero) return;
  ChannelLogic::GoogleEvent("level_finish", {{"level", battle.Level->Name},
                                             {"time", time},
                                             {"exp_level", std::to_string(battle.controlHero->Level)},
                                             {"type", "false"}});
}

void BattleReport::LevelUpStateUpdate(float seconds) {
  // Added on each call, before the ticker can end the method, and in real seconds, so that the
  // doubled speed does not count twice.
  if (TheBattle().openDoubleTime) DoubleTime += Now().real_step;
  if (!record_.Tick(seconds)) return;
  Wall* wall = TheBattle().wall.Get();
  if (!wall || wall->MaxHp() < 1) return;
  // The time follows from the number of records: with two in the list, the next one gets (2 + 1) *
  // 10 = 30 seconds. The rate is capped at 1 in case the wall has more hit points than its
  // maximum.
  LevelHpStateDict.push_back({.time = double(LevelHpStateDict.size() + 1) * record_.period,
                              .hpRate = std::min(double(wall->GetHp()) / double(wall->MaxHp()), 1.0)});
}
