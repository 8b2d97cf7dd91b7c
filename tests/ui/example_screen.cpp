/*
 * Opens a letter that takes time to arrive and lets the player answer it. The controller awaits
 * Fetch and fills the display data from the result and the parameter, and the view copies the text
 * from there when it refreshes. Answering awaits a second Fetch, then closes the screen and raises
 * the action that came with the parameter.
 */
#include "example_screen.h"

#include "ui/framework/screen.h"

struct DataUIExample {
  std::string text;
  Action<> OnAnswered;
};

class ControllerUIExample : public IUIDisplayDataController<DataUIExample, Utils::UIParameter::UIExample> {
  Task<> OnInitDisplayData(Utils::UIParameter::UIExample parameter) override;
};

class UIExample : public UIDisplay<DataUIExample> {
 public:
  void OnRefreshView(const std::any&) override { SetTextEx(text, DisplayData->text); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickAnswer();

  Ref<Label> text;
  DESCRIBE(text)
  ACTIONS(OnClickAnswer)
};
SCREEN(UIExample, [] { return Utils::UIParameter::UIExample{.letter = 1}; });

namespace {

// Stands in for a call to the server, and returns nullopt when that refuses. Longer letters take longer.
Task<std::optional<std::string>> Fetch(int32_t letter) {
  if (letter < 0) throw std::runtime_error("no such letter");
  if (letter > 9) co_return std::nullopt;
  // Letter 0 arrives without any wait.
  if (letter > 0) co_await Delay(letter);
  co_return "Letter " + std::to_string(letter);
}

}  // namespace

Task<> ControllerUIExample::OnInitDisplayData(Utils::UIParameter::UIExample parameter) {
  const auto text = co_await Fetch(parameter.letter);
  if (!text) CallOff();
  DisplayData->text = *text;
  DisplayData->OnAnswered = parameter.OnAnswered;
}

Task<> UIExample::OnClickAnswer() {
  const auto answer = co_await Fetch(1);
  // A refused answer leaves the screen open, and OnAnswered is not raised.
  if (!answer) co_return;
  CloseSelf();
  DisplayData->OnAnswered();
}
