#include "framework/build_settings.h"

const std::vector<engine::EnumText>& EnumNames_(ServerKind) {
  static const std::vector<engine::EnumText> names = {
      {"测试服", 0}, {"内部服", 1}, {"审核服", 2}, {"正式服", 3}};
  return names;
}
