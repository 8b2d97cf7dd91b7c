#include "util/table.h"

namespace Utils::Table {

int32_t GetAbTest() {
  auto& group = engine::App::State<AbTest>().group;
  return group ? group() : 0;
}

}  // namespace Utils::Table
