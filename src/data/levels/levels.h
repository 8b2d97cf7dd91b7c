#pragma once
// How far the player has come in the normal levels.
#include "data/core/held.h"

namespace proto::user {
class LevelInfo;
class LevelRevive;
}  // namespace proto::user

class Levels : public Feature {
 public:
  Held<proto::user::LevelInfo> LevelInfo;
  Held<proto::user::LevelRevive> LevelRevive;  // revivals bought in the running level

  int32_t LastPassLevelID() const;  // the highest level that can be chosen
  int32_t Levelid() const;          // the one that is
  void SetLevelid(int32_t level);   // kept with the next save
};
