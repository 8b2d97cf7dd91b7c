/*
 * Turns the state strings in the player's level record into chest states. StatesOf supplies the
 * string of a level, and the queries work on its length, which is the number of reached chests,
 * and on its bytes, where kUnclaimedChest marks a chest still to claim.
 */
#include "data/main/chapter_chests.h"

#include "data/levels/level_preview.h"
#include "data/levels/levels.h"
#include "tables/level_tables.h"
#include "user.pb.h"

namespace {

// Takes the smaller count, so that a record longer than the level table is not read beyond the
// table.
int32_t RecordedLevels() {
  return std::min(Global<Levels>().LevelInfo->blood_box_list_size(), Utils::Game::NormalLevelCount());
}

// One byte for each reached chest.
std::string StatesOf(int32_t level) {
  if (level < 1 || level > RecordedLevels()) return "";
  return Global<Levels>().LevelInfo->blood_box_list(level - 1).state();
}

}  // namespace

std::vector<ChapterBoxData> ChestsOf(Row<DRLevel> level) {
  using enum ChapterBoxData::State;
  std::vector<ChapterBoxData> chests;
  if (!level || std::ssize(level->PresentsTime) < kLevelChests) return chests;
  const std::string states = StatesOf(level->Id);
  for (size_t i = 0; i < kLevelChests; ++i) {
    auto state = Lock;
    // With two bytes, the first claimed and the second kUnclaimedChest, the three chests become
    // Received, Unlock and Lock.
    if (i < states.size()) state = states[i] == kUnclaimedChest ? Unlock : Received;
    chests.push_back(
        {state, level, int32_t(i), level->PresentsTime[i], Utils::Game::ChestReward(*level, int32_t(i))});
  }
  return chests;
}

std::vector<ChapterBoxData> AllChests() {
  std::vector<ChapterBoxData> all;
  for (const DRLevel* level : Utils::Game::GetLevelTables(LevelType::Normal))
    std::ranges::move(ChestsOf(Utils::Table::Load<DRLevel>(level->Id)), std::back_inserter(all));
  return all;
}

int32_t ChestsReached(int32_t level) { return int32_t(StatesOf(level).size()); }

bool IsAllReceive(int32_t level) {
  return ChestsReached(level) == kLevelChests && !HasUnclaimedChest(level, level);
}

bool HasUnclaimedChest(int32_t fromLevel, int32_t toLevel) {
  // The upper end is clipped, so the default INT32_MAX neither runs past the record nor overflows
  // the counter.
  for (int32_t level = fromLevel; level <= std::min(toLevel, RecordedLevels()); ++level)
    if (StatesOf(level).find(kUnclaimedChest) != std::string::npos) return true;
  return false;
}

int32_t SweepLevel() {
  int32_t level = RecordedLevels();
  while (level > 0 && ChestsReached(level) < kLevelChests) --level;
  return level;
}
