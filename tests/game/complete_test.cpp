// Nothing is missing: templates, handlers, texts and pictures of the whole game.
#include <gmock/gmock.h>

#include <filesystem>
#include <regex>
#include <set>

#include "app/player_run.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild.h"
#include "data/heroes/hero_actions.h"
#include "data/machines/mecha_chips.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "engine/assets/resources.h"
#include "engine/core/content.h"
#include "engine/ui/press.h"
#include "framework/build_settings.h"
#include "framework/open_ui.h"
#include "game/finger.h"
#include "game/player_habits.h"
#include "game/whole_game.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "languages.h"
#include "localserver/call_context.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/machines/pet_screens.h"
#include "util/contains.h"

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

// They close by themselves within a moment.
constexpr std::string_view kFleeting[] = {
    "UIGuide", "UIAwardAnimation", "UIAutoSyn",      "UIPrivilegeLevelUp",
    "UITips",  "UINewChapter",     "UINewFuncUnlock"};

// They have nothing that closes them: they lead on into the game, wait for a choice or leave by themselves.
constexpr std::string_view kWithoutExit[] = {
    "UIMain", "UIAccountLogin", "UIBeginingPlot", "UIIntensifierDraw", "UIRollingAnnouncement", "UITips"};

// Screens of activities that do not run on the first day of the calendar (the table ActivityList).
struct LaterLook {
  int day;
  std::string_view prefix;  // of the screens' names
  std::any parameter{};     // in place of the sample
};
const LaterLook kLaterLooks[] = {
    {5, "UIFestivalActivity"},
    {5, "UITotalRecharge"},
    {12, "UIWheelDraw"},
    {12, "UINewActivity",
     Utils::UIParameter::UINewActivity{.actType = Const::TableDefine::ActivityType::PayGacha}},
    {19, "UIFestivalActivity"},
    {19, "UIDragonTreasure"},
    {19, "UIBlindBox"},
};

class EveryScreen : public testing::TestWithParam<Language> {
 protected:
  void StartOnDay(int day) {
    game.Restart(WholeGame::kFirstMidnight + day * WholeGame::kDay + 12 * WholeGame::kHour);
    App::State<BuildSettings>().GM = App::State<BuildSettings>().SkipGuide = true;
    WaitForMainScene();
  }

  void WaitForMainScene() {
    ASSERT_TRUE(game.Until([&] { return game.InMainScene(); }, 30));
    game.Play(2, kStep);
  }

  // He joins a guild and puts his riches to use, so that the screens have something to show.
  void SettleIn() {
    using namespace proto::inventory;
    constexpr const char* kOpenGuild = "100101";
    constexpr int32_t kHeroes[] = {501002, 501003, 501004, 501005, 501006}, kHeroLevels = 8;
    const auto done = [](auto task) { EXPECT_TRUE(engine::Finish(std::move(task), kStep)); };
    done(Global<Guild>().RpcGuildApplyJoin(kOpenGuild));
    game.OnServer([&](auto& call) {
      for (const int32_t hero : kHeroes) localserver::Grant(call, {{hero, 1}}, "Test");
    });
    game.Play(1, kStep);
    done(SendHeroAction(ROLE_BATTLE, kHeroes[0]));
    for (int level = 0; level < kHeroLevels; ++level) done(SendHeroAction(ROLE_UPGRADE, kHeroes[0]));
    auto& equipment = Global<Equipment>();
    for (const auto& [part, slot] : std::map(Global<EquipSlots>().slotData()))
      if (const auto pieces = equipment.GetAllPartEquipData(part); !pieces.empty())
        done(equipment.RpcUseEquip(pieces.back()->uid));
    done(Global<EquipSlots>().Rpcrpc_intensify_equip(1, true));
    for (int slot = 0; slot < 2; ++slot) {
      const auto [machine, chip] = SampleChip(false);
      done(Global<MechaChips>().ReqInstallChip(machine, chip, "", slot));
    }
  }

  // What the screens that lead to others would have loaded or selected.
  void Browse() {
    auto& guild = Global<Guild>();
    ASSERT_TRUE(engine::Finish(guild.RpcGuildSearch("", false), kStep));
    guild.CurGuildSimpleInfo.Store(guild.AllGuilds->list(0));
    *Global<WallLords>().CurChooseLordID = DefaultWallLord()->Id;
  }

  void Open(const UISystemRegist& screen, const std::any& parameter, const std::string& picture) {
    const std::string name(screen.name);
    Utils::UI::CloseAll();
    game.Play(0.2, kStep);
    game.complaints.clear();
    Utils::UI::OpenUI(name, parameter.has_value() ? parameter : screen.sample());
    game.Play(std::getenv("SHOTS") ? 4 : 1.5, kStep);  // pictures wait for the animations
    EXPECT_TRUE(Utils::UI::IsOpen(name) || Contains(kFleeting, name)) << name;
    EXPECT_EQ(Utils::UI::IsOpen("UIMessageBox"), name == "UIMessageBox") << name;
    if (App::State<engine::Resources>().Find(name).empty()) blemishes.insert(name + " has no template");
    Look(picture);
    LookAtTabs(picture);
    if (!Contains(kWithoutExit, name) && !Leave(name)) blemishes.insert(name + " has no way out");
  }

  // With the buttons that close something, or else with a tap beside the window: not every device has a back
  // key.
  bool Leave(const std::string& screen) {
    constexpr size_t kMostTaps = 12;
    constexpr Vec2 kLeftEdge{-365, 0};
    for (size_t taps = 0; taps < kMostTaps && Utils::UI::IsOpen(screen); ++taps) {
      auto ways = ReachableWidgets();
      std::erase_if(ways, [](const Widget& widget) { return InterestIn(widget) != Interest::Leave; });
      if (ways.empty())
        engine::TapAt(kLeftEdge);
      else
        ways[taps % ways.size()].Tap();
      game.Play(0.6, kStep);
    }
    const bool left = !Utils::UI::IsOpen(screen);
    if (!game.InMainScene()) WaitForMainScene();  // a battle's result loads it anew
    return left;
  }

  void Look(const std::string& name) {
    for (const std::string& blemish : Blemishes()) blemishes.insert(blemish);
    for (const auto& line : std::exchange(game.complaints, {})) blemishes.insert(name + " logs " + line.text);
    game.Picture(name + "_" + engine::NameOf(GetParam()));
  }

  // Also at those that another tab brings into view.
  void LookAtTabs(const std::string& screen) {
    std::set<std::string> seen;
    while (true) {
      if (screen == "UIMain") ClosePopUps();
      const auto widgets = VisibleWidgets();
      const auto isNew = [&](const Widget& widget) {
        const bool isTab = widget.IsTab() || widget.Is("UIMain*:OnClickButton");
        return isTab && widget.CanReach() && seen.insert(widget.Path() + widget.Words()).second;
      };
      const auto tab = std::ranges::find_if(widgets, isNew);
      if (tab == widgets.end()) return;
      tab->Tap();
      game.Play(1, kStep);
      Look(screen + "-" + std::to_string(seen.size()));
    }
  }

  void ClosePopUps() {
    for (int popUps = 0; popUps < 15; ++popUps) {
      Utils::UI::CloseAll("UIMain");
      game.Play(0.5, kStep);
    }
  }

  static constexpr double kStep = 0.1;
  WholeGame game{1, GetParam()};
  std::set<std::string> blemishes;
};

// With SHOTS=/tmp/shots it saves a picture of each screen and tab, with SCREEN=UIGuild only of those whose
// names begin so.
TEST_P(EveryScreen, OpensWithoutBlemishForAnAdvancedPlayer) {
  constexpr int kLevel = 27;
  const char* only = std::getenv("SCREEN");
  std::vector<const UISystemRegist*> screens;
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    const bool ofTests = screen->name.starts_with("UIExample") || screen->name.starts_with("UITicking");
    const bool needsBattle = screen->name == "UIBattle";  // the random player looks at it
    if (!ofTests && !needsBattle && (!only || screen->name.starts_with(only))) screens.push_back(screen);
  }
  game.MakeRich(kLevel);
  StartOnDay(0);
  SettleIn();
  StartOnDay(1);
  Browse();
  for (const auto* screen : screens) {
    const auto waits = [&](const LaterLook& look) {
      return screen->name.starts_with(look.prefix) && !look.parameter.has_value();
    };
    if (std::ranges::none_of(kLaterLooks, waits)) Open(*screen, {}, std::string(screen->name));
  }
  for (const auto& [day, prefix, parameter] : kLaterLooks) {
    if (game.Day() <= day) StartOnDay(day);
    for (const auto* screen : screens)
      if (screen->name.starts_with(prefix))
        Open(*screen, parameter, std::string(screen->name) + std::to_string(day));
  }
  for (const std::string& blemish : blemishes) ADD_FAILURE() << blemish;
}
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
    if (name.starts_with("UIExample") || name.starts_with("UITicking") || name == "UIBattle") continue;
    if (Contains(kFleeting, name) || (only && !name.starts_with(only))) continue;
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
