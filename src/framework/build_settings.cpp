#include "framework/build_settings.h"

const std::vector<engine::EnumText>& EnumNames_(ServerKind) {
  static const std::vector<engine::EnumText> names = {
      {"测试服", 0},
      {"内部服", 1},
      {"审核服", 2},
      {"正式服", 3},
      // For the command line. Reports get a value's first name.
      {"Test", 0},
      {"Internal", 1},
      {"Review", 2},
      {"Release", 3}};
  return names;
}
