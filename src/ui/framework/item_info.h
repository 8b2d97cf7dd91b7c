#pragma once
// Opens the screen that tells about a thing: what it is good for, and where it comes from.
#include "framework/base.h"

namespace Utils {
namespace UIParameter {

// What all those screens get.
struct ItemInfo {
  int32_t id = 0;
  Ref<Object> item;  // the screen opens beside it
};

}  // namespace UIParameter
namespace UI {

void OpenItemInfo(int32_t id, Ref<Object> item = {});

}  // namespace UI
}  // namespace Utils
