/*
 * Derives the state of a challenge chest from the progress that counts for the level's pass type,
 * the chest's threshold and the claimed bits.
 */
#include "data/challenges/challenge_chests.h"

#include "framework/enumerations/levels.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace {

using Const::TableDefine::Level::PassType;

// Clear levels, and pass types outside the enum, are measured by level_turn.
int32_t Reached(const DRLevel& level, const proto::user::ChallengeProgress& progress) {
  switch (PassType(level.PassType)) {
    case PassType::Survival:
      return progress.level_last();
    case PassType::KillBoss:
      return progress.level_rate();
    case PassType::KillAmount:
      return progress.level_kill();
    case PassType::Clear:
      break;
  }
  return progress.level_turn();
}

}  // namespace

int32_t ChestThreshold(const DRLevel& level, int32_t index) {
  return index >= 0 && index < std::ssize(level.PresentsTime) ? level.PresentsTime[index] : INT32_MAX;
}

ChestState StateOfChest(const DRLevel& level, int32_t index, const proto::user::ChallengeProgress& progress) {
  // Bit 0 stands for chest 0, so a level_gain of 5 marks chests 0 and 2 as claimed. Claims are
  // tested first and hold whatever the progress says.
  if (progress.level_gain() & (1 << index)) return ChestState::Reward;
  return Reached(level, progress) >= ChestThreshold(level, index) ? ChestState::Normal : ChestState::Lock;
}
