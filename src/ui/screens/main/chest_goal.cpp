/*
 * Turns a chest's goal into a short label or a full sentence, chosen by the level's PassType. The
 * last chest is handled before that choice, since its goal is to win the level whatever the type.
 * For goals measured in time, GoalText puts the result of ShortGoalText into its sentence.
 */
#include "ui/screens/main/chest_goal.h"

#include "data/levels/level_preview.h"
#include "data/main/chapter_chests.h"
#include "tables/level_tables.h"
#include "util/text.h"
#include "util/time_help.h"

using Const::TableDefine::Level::PassType;
using Utils::Text::GetLanguageText;

namespace {

// The last chest takes a victory.
bool IsLast(const ChapterBoxData& chest) { return chest.Index == kLevelChests - 1; }

}  // namespace

std::string ShortGoalText(const ChapterBoxData& chest) {
  if (IsLast(chest)) return GetLanguageText("Main_Victory");
  switch (PassType(chest.LevelTable->PassType)) {
    case PassType::Clear: {
      // On a Clear level passValue is a wave id, not seconds, and must be converted first; a
      // result below 1 shows the error text.
      const int32_t seconds = Utils::Game::GetLevelTimebyWaveID(*chest.LevelTable, chest.passValue);
      return seconds < 1 ? GetLanguageText("Error") : Utils::TimeHelp::CountDownTimeToString(seconds, false);
    }
    case PassType::Survival:
      return Utils::TimeHelp::CountDownTimeToString(chest.passValue, false);
    case PassType::KillAmount:
    case PassType::KillBoss:
      break;
  }
  // A goal of 50 kills comes out as "50".
  return std::to_string(chest.passValue);
}

std::string GoalText(const ChapterBoxData& chest) {
  if (IsLast(chest)) return GetLanguageText("Main_WinTheLevel");
  switch (PassType(chest.LevelTable->PassType)) {
    case PassType::KillAmount:
      return GetLanguageText("Battle_Target_kill", chest.passValue);
    case PassType::KillBoss:
      return GetLanguageText("Battle_Target_boss", chest.passValue);
    case PassType::Clear:
    case PassType::Survival:
      break;
  }
  return GetLanguageText("MissionBox_Item_Time", ShortGoalText(chest));
}
