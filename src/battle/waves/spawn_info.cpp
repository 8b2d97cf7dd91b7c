/*
 * Copies an enemy's order between its live and its saved form, field by field, through one
 * template for both directions.
 */
#include "battle/waves/spawn_info.h"

#include "data/player/save_data.h"

namespace {

// The two records have the same fields; the saved one keeps its enumerations as numbers.
template <class To, class From>
To Convert(const From& from) {
  // decltype gives each cast the target's own type, enumeration or number. Designated initializers
  // must follow the order of declaration, so both records have to declare these fields in this
  // order; a field not named here takes its default.
  return {.waveId = from.waveId,
          .wave_count = from.wave_count,
          .type = decltype(To::type)(from.type),
          .ID = from.ID,
          .RandomIndex = from.RandomIndex,
          .startDir = decltype(To::startDir)(from.startDir),
          .targetDir = decltype(To::targetDir)(from.targetDir),
          .Drops = from.Drops,
          .Param = from.Param,
          .queueModel = decltype(To::queueModel)(from.queueModel),
          .QueuePosition = from.QueuePosition,
          .CircleCenterPosition = from.CircleCenterPosition,
          .exp = from.exp,
          .turn_table = from.turn_table,
          .respawn = from.respawn,
          .pos = from.pos,
          .hp = from.hp,
          .shield = from.shield,
          .Lasting = from.Lasting};
}

}  // namespace

SaveSpawnInfo ToSave(const SpawnInfo& info) { return Convert<SaveSpawnInfo>(info); }
SpawnInfo FromSave(const SaveSpawnInfo& saved) { return Convert<SpawnInfo>(saved); }
