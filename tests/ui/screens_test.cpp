// Screens as players and other code use them: opened by name, filled, refreshed, closed.
#include "engine/ui/graphic.h"
#include "engine/ui/press.h"
#include "framework/start_scene.h"
#include "ui/framework/open_ui.h"
#include "ui/framework/ui_display.h"

using testing::ElementsAre;

namespace {

struct ProbeParam {
  int seconds = 0;  // that the server takes to answer; below 0: it refuses
  std::string text;
};
std::vector<std::string> heard;

}  // namespace

struct DataUIProbeScreen {
  std::string text;
};
class ControllerUIProbeScreen : public IUIDisplayDataController<DataUIProbeScreen, ProbeParam> {
  Task<> OnInitDisplayData(ProbeParam parameter) override {
    heard.push_back("fill " + parameter.text);
    if (parameter.seconds > 0) co_await Delay(parameter.seconds);
    if (parameter.seconds < 0) throw std::runtime_error("refused");
    DisplayData->text = parameter.text;
  }
  void OnDestory() override { heard.push_back("controller ends"); }
};
class UIProbeScreen : public UIDisplay<DataUIProbeScreen> {
 public:
  Ref<engine::Label> title;
  void OnInitDisplay() override { heard.push_back("init"); }
  void OnRefreshView(const std::any&) override {
    title->text = DisplayData->text;
    heard.push_back("show " + title->text);
  }
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE(title)
};
SCREEN(UIProbeScreen, [] { return ProbeParam{0, "sample"}; });

struct Screens : Framework {
  Screens() { heard.clear(); }
};

TEST_F(Screens, OpenTwiceBeforeItsDataArrive) {
  Utils::UI::OpenUI("UIProbeScreen", ProbeParam{1, "a"});
  Utils::UI::OpenUI("UIProbeScreen", ProbeParam{2, "b"});
  Play(3);
  EXPECT_THAT(heard, ElementsAre("fill a", "fill b", "init", "show a", "show b"));
}
