#pragma once
// The operator's documents: which servers stand, and which clients may still play.
#include <optional>

#include "app/game_constants.h"
#include "data/main/versioned_documents.h"

struct ServerStateData {
  std::string Ip;
  int32_t Port = 0;
  IntList Version;  // client versions, from and to
  int32_t MaintainEndTime = 0;
  DESCRIBE(Ip, Port, Version, MaintainEndTime)
};

// ---- Unused: nothing in the game calls these

std::optional<ServerStateData> GetServerStateData(const std::string& json);
// The lowest client version that may play; without an answer the highest number there is.
int32_t GetServerConstData(const std::string& json);
