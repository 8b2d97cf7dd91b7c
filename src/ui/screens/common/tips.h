#pragma once
// Toasts: a short line that rises, stays a moment and fades. They never take a touch.
#include <string>

namespace Utils {
namespace UIParameter {

struct UITips {
  std::string content;
  bool language = false;  // the content is a key
};

}  // namespace UIParameter
namespace UI {

void OpenUITips(std::string content, bool language);

}  // namespace UI
}  // namespace Utils
