#pragma once
// A letter that comes from the server and can be answered.
#include "framework/action.h"

namespace Utils::UIParameter {

struct UIExample {
  int32_t letter = 0;
  Action<> OnAnswered;
};

}  // namespace Utils::UIParameter
