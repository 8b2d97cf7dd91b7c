/*
 * Chooses the award table by the player's A/B group: 1 reads DRAwardBB, any other value DRAward.
 */
#include "util/table.h"

#include "tables/pass_tables.h"

namespace Utils::Table {

int32_t GetAbTest() {
  auto& group = engine::App::State<AbTest>().group;
  return group ? group() : 0;
}

const engine::DataTable& Awards() {
  if (GetAbTest() != 1) return engine::App::State<engine::TableOf<DRAward>>();
  if (!std::exchange(engine::App::State<AbTest>().told, true)) engine::LogInfo("Abtest UseB:DRAward");
  // Load casts these rows to DRAward, so both row classes must match in layout.
  return engine::App::State<engine::TableOf<DRAwardBB>>();
}

}  // namespace Utils::Table
