#pragma once
// The lords who lead on the wall.
#include "data/core/held.h"

namespace proto::inventory {
class RpcAllWallLord;
}  // namespace proto::inventory

class WallLords : public Feature {
 public:
  Held<proto::inventory::RpcAllWallLord> wallLords;
};
