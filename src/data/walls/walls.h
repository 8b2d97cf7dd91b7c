#pragma once
// The player's walls, of which one is used.
#include "data/core/held.h"

namespace proto::wall {
class RpcAllWall;
}  // namespace proto::wall

class Walls : public Feature {
 public:
  Held<proto::wall::RpcAllWall> WallData;
};
