#pragma once
// A small complete screen: a letter that comes from the server and can be answered. docs/screens.md explains
// it.
#include "engine/ui/graphic.h"
#include "ui/framework/action.h"
#include "ui/framework/ui_display.h"

namespace Utils::UIParameter {

struct UIExample {
  int32_t letter = 0;
  Action<> OnAnswered;
};

}  // namespace Utils::UIParameter

struct DataUIExample {
  std::string text;
  Action<> OnAnswered;
};

class ControllerUIExample : public IUIDisplayDataController<DataUIExample, Utils::UIParameter::UIExample> {
  Task<> OnInitDisplayData(Utils::UIParameter::UIExample parameter) override;
};

class UIExample : public UIDisplay<DataUIExample> {
 public:
  void OnRefreshView(const std::any&) override { text->text = DisplayData->text; }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickAnswer();

  Ref<engine::Label> text;
  DESCRIBE(text)
  ACTIONS(OnClickAnswer)
};
