// Nothing is missing: templates, handlers, texts and pictures of the whole game.
#include <gmock/gmock.h>

#include <filesystem>
#include <map>
#include <regex>
#include <set>

#include "app/player_run.h"
#include "battle/scene/battle_popup.h"
#include "data/player/red_dots.h"
#include "engine/core/content.h"
#include "engine/ui/graphic.h"
#include "framework/constants.h"
#include "game/every_screen.h"
#include "languages.h"
#include "localserver/call_context.h"
#include "tables/item_tables.h"
#include "util/contains.h"
#include "util/table.h"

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

// They say something else each time, whatever the day.
constexpr std::string_view kNeverTheSame[] = {
    // By chance, or because of who has just been there.
    "UIPetChip", "UIDailyDiscounts", "UIGuildHall",
    // They speak slowly, and close by themselves; or they show one prize after the other.
    "UIRollingAnnouncement", "UIBeginingPlot", "UIWheelDraw",
    // They keep the chosen tab, or what another screen has put there.
    "UIBlindBox", "UISynthesis", "UIAccessorySys", "UIBuffInfo",
    // The main screen opens it with another draw.
    "UIBlindOpen"};

class OverMidnight : public EveryScreen {
 protected:
  // The screens whose texts can be compared.
  static std::vector<const UISystemRegist*> Steady() {
    const char* only = std::getenv("SCREEN");
    std::vector<const UISystemRegist*> screens;
    for (auto* screen = UISystemRegist::First(); screen; screen = screen->next)
      if (!IsLeftOut(*screen) && !IsFleeting(screen->name) && screen->name != "UIMain" &&
          (!only || screen->name.starts_with(only)) &&
          std::ranges::none_of(kNeverTheSame, [&](auto start) { return screen->name.starts_with(start); }))
        screens.push_back(screen);
    return screens;
  }

  void Start() {
    game.MakeRich(27);
    StartOnDay(0);
    SettleIn();
  }

  // What a screen says, without the times that run down, and where it has red dots.
  static std::multiset<std::string> Says(std::string_view screen) {
    static const std::regex time("[0-9]+ ?(d|h|min|m|s)\\b|[0-9]+:[0-9]{2}|Days left");
    std::multiset<std::string> texts;
    for (const std::string& text : PlayerRun::Texts(screen))
      if (!std::regex_search(text, time)) texts.insert(text);
    if (const auto* form = Utils::UI::FindUI(screen))
      for (const auto* image : form->object().AllBelow<engine::Image>(false))
        if (image->sprite.name == "dot") texts.insert("a dot on " + Widget(*image->object().parent()).Path());
    return texts;
  }

  void PassUntil(int64_t hours) {  // after the next midnight
    const int64_t midnight = (game.Time() / WholeGame::kDay + 1) * WholeGame::kDay;
    App::Current().PassBy(double(midnight + hours * WholeGame::kHour - game.Time()));
    game.Play(3, kStep);
    Global<RedDotManage>().ChcekActive1S();  // due after sixty frames
  }

  void ExpectSame(const std::multiset<std::string>& then, std::string_view screen) {
    std::vector<std::string> differing;
    std::ranges::set_symmetric_difference(then, Says(screen), std::back_inserter(differing));
    EXPECT_THAT(differing, IsEmpty()) << screen << ", opened on day " << game.Day() - 1;
  }

  // An event that has ended lets its screen stay, but nothing on it can be pressed.
  static bool HasEnded(std::string_view screen) {
    return !Utils::UI::IsOpen(screen) || Widget(Utils::UI::FindUI(screen)->object()).Shows("endedCover");
  }
};

// All screens are open at once while the machine sleeps from evening to morning. Then each says what it says
// when it is opened anew. With MIDNIGHTS=30 they meet all events.
TEST_P(OverMidnight, NoScreenStaysInYesterday) {
  const auto screens = Steady();
  Start();
  const auto midnights = int(EnvironmentOr("MIDNIGHTS", 10));
  for (int day = 1; day <= midnights; ++day) {
    StartOnDay(day);
    Browse();
    PassUntil(-1);
    for (const auto* screen : screens) {
      Utils::UI::OpenUI(screen->name, screen->sample());
      game.Play(0.3, kStep);
      // It stops the game's time, and with it what others are about to say.
      if (BattlePopup::AnyOpen()) Utils::UI::DeleteUI(screen->name);
    }
    game.Play(1.5, kStep);
    PassUntil(7);
    std::map<std::string_view, std::multiset<std::string>> after;
    for (const auto* screen : screens)
      if (auto says = Says(screen->name); !says.empty() && !HasEnded(screen->name))
        after[screen->name] = std::move(says);
    for (const auto* screen : screens) {
      if (!after.contains(screen->name)) continue;
      Utils::UI::CloseAll();
      game.Play(0.5, kStep);
      Utils::UI::OpenUI(screen->name, screen->sample());
      game.Play(6, kStep);  // some speak slowly
      ExpectSame(after[screen->name], screen->name);
      if (!game.InMainScene()) WaitForMainScene();
    }
  }
}

// The pages of the main screen, which other screens hide.
TEST_P(OverMidnight, NoMainPageStaysInYesterday) {
  Start();
  StartOnDay(1);
  const auto open = [&](size_t page) {
    Utils::UI::CloseAll();
    game.Play(0.5, kStep);
    Utils::UI::OpenUI("UIMain");
    game.Play(1.5, kStep);
    ClosePopUps();
    auto tabs = ReachableWidgets();
    std::erase_if(tabs, [](const Widget& widget) { return !widget.Is("UIMain*:OnClickButton"); });
    if (page < tabs.size()) tabs[page].Tap();
    game.Play(3, kStep);
    return page < tabs.size();
  };
  constexpr int64_t kPages = 6;
  const int64_t midnights = EnvironmentOr("MIDNIGHTS", kPages);
  for (int64_t midnight = 0; midnight < midnights; ++midnight) {
    const auto page = size_t(midnight % kPages);
    PassUntil(-1);
    ASSERT_TRUE(open(page));
    PassUntil(7);
    const auto after = Says("UIMain");
    open(page);
    ExpectSame(after, "UIMain");
  }
}
INSTANTIATE_TEST_SUITE_P(Complete, OverMidnight, testing::Values(Language::English));

// While they are open, nothing else can be spent.
constexpr std::string_view kAlone[] = {"UIItemBoxOptional", "UIOpenBox", "UIShowRecruit",
                                       "UIWallLordClassLevel"};

class AfterSpending : public OverMidnight {
 protected:
  // `change` happens while a screen is open, which must then say what it says when it is opened anew.
  void Change(const std::function<void()>& prepare, const std::function<void()>& change) {
    Start();
    StartOnDay(1);
    Browse();
    for (const auto* screen : Steady()) {
      if (Contains(kAlone, screen->name)) continue;
      const auto open = [&] {
        Utils::UI::CloseAll();
        game.Play(0.5, kStep);
        Utils::UI::OpenUI(screen->name, screen->sample());
        game.Play(4, kStep);
      };
      prepare();
      open();
      change();
      game.Play(4, kStep);
      Global<RedDotManage>().ChcekActive1S();  // due after sixty frames
      const auto after = Says(screen->name);
      if (after.empty()) continue;
      open();
      ExpectSame(after, screen->name);
    }
  }
  // `left` tells how many remain of each item.
  void Spend(int64_t (*left)(int64_t owned)) {
    game.OnServer([left](localserver::CallContext& call) {
      IntMap spent;
      for (const DRItem& item : Utils::Table::LoadAll<DRItem>()) {
        const int64_t owned = localserver::Owned(call, item.Id);
        if (item.Id != Const::ExpID) spent.Set(item.Id, int32_t(owned - left(owned)));
      }
      localserver::Spend(call, spent, "Test");
    });
  }
};

// The same number may stand on a button, beside a bar and in the purse above.
TEST_P(AfterSpending, EveryScreenShowsWhatIsLeft) {
  Change([this] { game.Refill(); }, [this] { Spend([](int64_t owned) { return (owned + 1) / 2; }); });
}

TEST_P(AfterSpending, EveryScreenShowsWhatHasCome) {
  const auto keepOne = [](int64_t owned) { return std::min<int64_t>(owned, 1); };
  Change([&] { Spend(keepOne); }, [this] { game.Refill(); });
}
INSTANTIATE_TEST_SUITE_P(Complete, AfterSpending, testing::Values(Language::English));

// A tablet is turned, a phone is folded open, or another app takes half of the display.
class AfterFolding : public OverMidnight {
 protected:
  // Where its texts stand, by their way down from the screen. Pictures may turn and pulse.
  static std::map<std::string, Vec2> Places(std::string_view screen) {
    std::map<std::string, Vec2> places;
    if (const auto* form = Utils::UI::FindUI(screen)) Collect(form->object(), "", places);
    return places;
  }

 private:
  static void Collect(const Object& o, const std::string& way, std::map<std::string, Vec2>& places) {
    if (!o.Active()) return;
    const std::string here = way + "/" + std::to_string(o.SiblingIndex()) + o.name;
    if (o.Find<engine::Label>()) places[here] = o.WorldRect().mid;
    for (const auto& child : o.children()) Collect(*child, here, places);
  }
};

TEST_P(AfterFolding, EveryScreenStandsAsIfOpenedSo) {
  constexpr float kNear = 3;
  constexpr std::string_view kScrolledAtOpening[] = {"UIAdCumulative", "UITalent"};  // to what comes next
  Start();
  StartOnDay(1);
  Browse();
  for (const auto* screen : Steady())
    for (const auto& [from, to] : {std::pair(kTallPhone, kTablet), std::pair(kTablet, kTallPhone)}) {
      if (Contains(kScrolledAtOpening, screen->name)) continue;
      const auto open = [&] {
        Utils::UI::CloseAll();
        game.Play(0.5, kStep);
        Utils::UI::OpenUI(screen->name, screen->sample());
        game.Play(3, kStep);
      };
      game.Resize(from);
      open();
      game.Resize(to);
      game.Play(1, kStep);
      const auto folded = Places(screen->name);
      open();
      for (const auto& [way, place] : Places(screen->name)) {
        const auto before = folded.find(way);
        if (before == folded.end() || (before->second - place).Length() < kNear) continue;
        ADD_FAILURE() << screen->name << " from" << from.name << " to" << to.name << ": " << way << " is at "
                      << before->second.ToText() << ", not at " << place.ToText();
        break;
      }
    }
}
INSTANTIATE_TEST_SUITE_P(Complete, AfterFolding, testing::Values(Language::English));

}  // namespace
