// Nothing is missing: templates, handlers, texts and pictures of the whole game.
#include <gmock/gmock.h>

#include <filesystem>

#include "engine/assets/resources.h"
#include "engine/core/content.h"
#include "framework/build_settings.h"
#include "game/finger.h"
#include "game/whole_game.h"
#include "localserver/call_context.h"
#include "ui/framework/open_ui.h"
#include "ui/framework/ui_display.h"

namespace {

using engine::Language;
using testing::IsEmpty;

TEST(Complete, DISABLED_EveryCallThatTheClientNamesHasAHandler) {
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

// They close by themselves within a moment.
constexpr std::string_view kFleeting[] = {"UIGuide", "UIAwardAnimation"};

struct EveryScreen : testing::TestWithParam<Language> {};

// With SHOTS=/tmp/shots it saves a picture of each. Screens of activities wait for their week of the
// calendar.
TEST_P(EveryScreen, DISABLED_OpensWithoutBlemishForAnAdvancedPlayer) {
  constexpr int kCalendarDays = 28, kDaysBetweenLooks = 3, kLevel = 12;
  std::vector<const UISystemRegist*> left;
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) left.push_back(screen);
  WholeGame game(1, GetParam());
  game.MakeRich(kLevel);
  std::set<std::string> blemishes;
  for (int day = 0; day < kCalendarDays && !left.empty(); day += kDaysBetweenLooks) {
    game.Restart(WholeGame::kFirstMidnight + (day + 1) * WholeGame::kDay);
    App::State<BuildSettings>().GM = App::State<BuildSettings>().SkipGuide = true;
    ASSERT_TRUE(game.Until([&] { return game.InMainScene(); }, 30));
    game.Play(2);
    std::erase_if(left, [&](const UISystemRegist* screen) {
      Utils::UI::CloseAll();
      if (screen->name.starts_with("UIExample") || screen->name.starts_with("UITicking")) return true;
      const std::string name(screen->name);
      game.Play(0.2);
      game.complaints.clear();
      Utils::UI::OpenUI(name, screen->sample());
      game.Play(1.5, 0.1);
      if (!Utils::UI::IsOpen(name) && std::ranges::count(kFleeting, name) == 0) return false;
      if (App::State<engine::Resources>().Find(name).empty()) blemishes.insert(name + " has no template");
      for (const std::string& blemish : Blemishes()) blemishes.insert(blemish);
      for (const auto& line : game.complaints) blemishes.insert(name + " logs " + line.text);
      game.Picture(name + "_" + engine::NameOf(GetParam()));
      return true;
    });
  }
  for (const auto* screen : left) ADD_FAILURE() << screen->name << " never opens";
  for (const std::string& blemish : blemishes) ADD_FAILURE() << blemish;
}
INSTANTIATE_TEST_SUITE_P(Complete, EveryScreen,
                         testing::Values(Language::English, Language::ChineseSimplified));

}  // namespace
