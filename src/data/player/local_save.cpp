/*
 * Keeps one player's marks and unfinished battle in a file on the device, as Base64 text. Load
 * chooses the file and has to come first, because Save writes to whichever was chosen. BeginResume
 * starts a phase in which the dead state is frozen, until ClearFightData or another Load ends it.
 */
#include "data/player/local_save.h"

#include "engine/core/content.h"
#include "engine/core/stored.h"
#include "engine/core/text.h"
#include "framework/storage/device_file.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace {
std::string PathOf(std::string user) {
  std::ranges::replace(user, '/', '_');  // ids come from a server; no file leaves the folder
  return engine::DataPath("gameData-" + user + ".json");
}

SaveData ReadSave(engine::SavedFile& file) {
  SaveData data;
  file.Read([&](const std::string& text) {
    // Parsed into a separate object, so that text failing halfway can't leave data half filled.
    SaveData read;
    engine::ReadStored(engine::FromBase64(text), read);
    data = std::move(read);
  });
  return data;
}
}  // namespace

void LocalSave::Load(const std::string& user) {
  file_ = engine::SavedFile(engine::DataPath("gameData.json"));
  data_ = ReadSave(file_);
  loaded_ = true;
  resuming_ = false;
  if (!user.empty() && data_.user != user) {
    engine::SavedFile own(PathOf(user));
    SaveData his = ReadSave(own);
    // The player gets a file of his own if the shared one belongs to somebody else or he already
    // has one. Otherwise he takes over the ownerless shared save.
    if (!data_.user.empty() || !his.user.empty()) {
      file_ = std::move(own);
      data_ = std::move(his);
    }
  }
  if (!user.empty()) data_.user = user;
}

void LocalSave::Save() {
  data_.offlineTime = Utils::TimeHelp::CurTime();
  KeepFile(file_, engine::Base64(engine::WriteRecord(data_)), "save:");
}

bool LocalSave::GetActivityParticipateState(int32_t kind) const {
  const IntList& all = data_.activityParticipates;
  return Contains(all, kind);
}
void LocalSave::AddActivityParticipates(int32_t kind) {
  if (Utils::Collections::ListAdd(data_.activityParticipates, kind)) Save();
}

SaveFightData LocalSave::BeginResume() {
  resuming_ = true;
  // Returns a copy, so later changes to the save don't reach the battle being restored.
  return data_.fightData;
}

void LocalSave::SetDeadState(bool dead) {
  if (resuming_) return;
  data_.deadState = dead;
  Save();
}

void LocalSave::ClearFightData() {
  resuming_ = false;
  data_.hasFightData = data_.deadState = false;
  SaveFightData& old = data_.fightData;
  // Everything not copied below is reset, so a new field that should outlive a battle must be
  // added here.
  SaveFightData clear;
  clear.gachaTrailID = old.gachaTrailID;
  clear.RuinsLevelTableID = old.RuinsLevelTableID;
  clear.RuinsDataTableID = old.RuinsDataTableID;
  clear.select_skill_list = old.select_skill_list;
  clear.GuildBossData = old.GuildBossData;
  old = clear;
  Save();
}

void LocalSave::SaveEnterLevel(int32_t level, int32_t art) {
  ChangeFight([&](SaveFightData& f) {
    f.TrailHeroID = 0;
    f.LevelID = level;
    // A negative art keeps the index saved before.
    if (art >= 0) f.LevelResIndex = art;
  });
}
void LocalSave::SaveEnterTrialStage(int32_t hero) {
  ChangeFight([&](SaveFightData& f) { f.TrailHeroID = hero; });
}
void LocalSave::SaveGachaTrail(int32_t id) {
  ChangeFight([&](SaveFightData& f) { f.gachaTrailID = id; });
}
void LocalSave::Save4_2PageVisible(bool shown) {
  ChangeFight([&](SaveFightData& f) { f.IsIn4_2SkillPage = shown; });
}

void LocalSave::BelongTo(int64_t created) {
  // A later creation time means a new account under the same user: with 100 stored and 200 coming
  // in, the save is the old account's.
  if (data_.created > 0 && created > data_.created) Erase();
  Set(&SaveData::created, created);
}

void LocalSave::Erase() {
  SaveData empty;
  empty.user = data_.user;
  empty.paidOrders = std::move(data_.paidOrders);  // still to be delivered
  data_ = std::move(empty);
  Save();
}
