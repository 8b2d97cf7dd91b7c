#include "battle/level_kinds.h"

#include <stdexcept>

using Const::TableDefine::Function;
using Const::TableDefine::Level::LevelType;

LevelKind KindOf(LevelType type) {
  using enum FightLevUpType;
  using enum LevelKind::Settlement;
  constexpr Function kNone = Function::None;
  switch (type) {
    case LevelType::Test:
    case LevelType::Normal:
      return {GameMode::Normal, Exp, Level, kNone, "Tips_AccelerateLocked"};
    case LevelType::Challenge:  // the trial levels of a draw activity
      return {GameMode::Normal, Exp, Activity, kNone, nullptr};
    case LevelType::DailyChallenge:
      return {GameMode::Normal, Exp, Challenge, Function::DailyChallengeSpd_2X, nullptr};
    case LevelType::DailyActivity:
      return {GameMode::Normal, Exp, Activity, Function::GoldCopySpd_2X, nullptr};
    case LevelType::Chip:
      return {GameMode::Parkour, Exp, Activity, Function::ChipCopySpd_2X, nullptr};
    case LevelType::HeroDebris:
      return {GameMode::Normal, Pick, Activity, Function::RoleCopySpd_2X, nullptr};
    case LevelType::Pet:
      return {GameMode::RotaryCutter, Exp, Activity, Function::PetCopySpd_2X, nullptr};
    case LevelType::Trial:
      return {GameMode::Trial, Exp, Activity, kNone, "Tips_AccelerateLocked"};
    case LevelType::Christmas:  // the festivals' dungeons
    case LevelType::NewYear:
      return {GameMode::Normal, Pick, Activity, kNone, nullptr};
    case LevelType::Guild:
      return {GameMode::Guild, Exp, Activity, kNone, nullptr};
    case LevelType::Gold:
      return {GameMode::Gold, Exp, Challenge, kNone, nullptr};
    case LevelType::Tower:
      return {GameMode::Tower, Exp, Challenge, kNone, nullptr};
    case LevelType::Ruins:
      return {GameMode::Ruins, Exp, Challenge, kNone, nullptr};
  }
  throw std::out_of_range("no type of level " + std::to_string(int32_t(type)));
}
