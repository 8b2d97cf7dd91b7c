// Nothing is missing: templates, handlers, texts and pictures of the whole game.
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "app/player_run.h"
#include "engine/core/content.h"
#include "game/every_screen.h"
#include "languages.h"
#include "localserver/call_context.h"

namespace {

using engine::Language;
using testing::IsEmpty;

TEST(Complete, EveryCallThatTheClientNamesHasAHandler) {
  const auto handlers = localserver::IndexHandlers(localserver::Groups());
  std::set<std::string> unanswered;
  for (const char* layer : {"app", "battle", "data", "platform", "ui"})
    for (const auto& file :
         std::filesystem::recursive_directory_iterator(engine::ContentPath("../src/") + layer)) {
      const std::string text = file.is_regular_file() ? engine::ReadFile(file.path()).value() : "";
      for (size_t at = 0; (at = text.find("\"rpc_", at)) != text.npos;) {
        const size_t end = text.find('"', ++at);
        const std::string id = text.substr(at, end - at);
        if (!id.ends_with('_') && !handlers.contains(id)) unanswered.insert(id);  // '_': the start of a name
      }
    }
  EXPECT_THAT(unanswered, IsEmpty());
}

// With SHOTS=/tmp/shots it saves a picture of each screen and tab.
TEST_P(EveryScreen, OpensWithoutBlemishForAnAdvancedPlayer) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, EveryScreen, testing::ValuesIn(TestedLanguages()));

class OverMidnight : public EveryScreen {
 protected:
  // What a screen says, without the times that run down.
  static std::multiset<std::string> Says(std::string_view screen) {
    static const std::regex time("[0-9]+ ?(d|h|min|m|s)\\b|[0-9]+:[0-9]{2}");
    std::multiset<std::string> texts;
    for (const std::string& text : PlayerRun::Texts(screen))
      if (!std::regex_search(text, time)) texts.insert(text);
    return texts;
  }
  void PassUntil(int64_t hours) {  // after the next midnight
    const int64_t midnight = (game.Time() / WholeGame::kDay + 1) * WholeGame::kDay;
    App::Current().PassBy(double(midnight + hours * WholeGame::kHour - game.Time()));
    game.Play(3, kStep);
  }
};

// The machine sleeps from evening to morning with a screen open, which then says what it says when it is
// opened anew.
TEST_P(OverMidnight, NoScreenStaysInYesterday) {
  const char* only = std::getenv("SCREEN");
  game.MakeRich(12);
  StartOnDay(0);
  SettleIn();
  StartOnDay(1);
  Browse();
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    const std::string name(screen->name);
    if (IsLeftOut(*screen) || IsFleeting(name) || (only && !name.starts_with(only))) continue;
    if (name.starts_with("UIPetChip") || name == "UIDailyDiscounts") continue;  // by chance
    Utils::UI::CloseAll();
    PassUntil(-1);
    Utils::UI::OpenUI(name, screen->sample());
    game.Play(1.5, kStep);
    PassUntil(7);
    if (!Utils::UI::IsOpen(name)) continue;  // what it offered is over
    const auto after = Says(name);
    Utils::UI::CloseAll();
    game.Play(0.5, kStep);
    Utils::UI::OpenUI(name, screen->sample());
    game.Play(6, kStep);  // some speak slowly
    EXPECT_EQ(after, Says(name)) << name;
    if (!game.InMainScene()) WaitForMainScene();
  }
}
INSTANTIATE_TEST_SUITE_P(Complete, OverMidnight, testing::Values(Language::English));

}  // namespace
