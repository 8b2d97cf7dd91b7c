#pragma once
// What tests of a player's data ask again and again, whatever their fixture.
#include "app/player_run.h"
#include "data/core/ask.h"
#include "data/levels/levels.h"
#include "data/player/wallet.h"
#include "framework/loading/dictionaries.h"
#include "framework/sound/logic_sound.h"
#include "protocol/flat_json.h"
#include "user.pb.h"

// A player at this level has every function of the game.
inline constexpr int32_t kAllOpen = 27;

// A PlayerRun begins with only a few tables. This adds the others, the texts and the sounds.
inline void LoadContent() {
  LoadAllTables();
  LoadDictionaries();
  ClientEntry::LogicSound()->OnDataTableLoaded();
}

// Plays until the task has ended.
template <class T>
T Await(Task<T> task) {
  return engine::Finish(std::move(task), 0.1);
}

inline int64_t Owned(int32_t item) { return Global<Wallet>().GetItemCount(item); }

// Functions that open before this level are open.
inline void SetLevelNow(PlayerRun& run, int32_t level) {
  run.Change([&](auto& call) { call.player.template Change<proto::user::LevelInfo>().set_level_now(level); });
  Await(Global<Levels>().RpcLevelInfo());
}

// For tests of a screen that do not care which level opens it.
inline void OpenAllFunctions(PlayerRun& run) { SetLevelNow(run, kAllOpen); }

// The name of the server's error, or "" when it accepts the call.
inline std::string RefusalOf(Call call) {
  try {
    Await(AskTextOrThrow(std::move(call)));
  } catch (const gameserver::Failure& failure) {
    return ReadTexts(failure.what()).Get("message");
  }
  return "";
}
