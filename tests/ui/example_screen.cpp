#include "example_screen.h"

SCREEN(UIExample, [] { return Utils::UIParameter::UIExample{.letter = 1}; });

namespace {

// Stands for a call to the server, which takes longer for longer letters.
Task<std::string> Fetch(int32_t letter) {
  if (letter < 0) throw std::runtime_error("no such letter");
  if (letter > 0) co_await Delay(letter);
  co_return "Letter " + std::to_string(letter);
}

}  // namespace

Task<> ControllerUIExample::OnInitDisplayData(Utils::UIParameter::UIExample parameter) {
  const std::string text = co_await Fetch(parameter.letter);
  DisplayData->text = text;
  DisplayData->OnAnswered = parameter.OnAnswered;
}

Task<> UIExample::OnClickAnswer() {
  const std::string answer = co_await Fetch(1);
  CloseSelf();
  DisplayData->OnAnswered();
}
