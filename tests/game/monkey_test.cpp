// A random player presses whatever he can reach while the link fails now and then, days pass and the game
// restarts. MONKEY_SEED and MONKEY_TAPS choose the run; the seed also chooses his language.
// MONKEY_REPORT=1 prints where his taps went, and SHOTS=/tmp/shots saves pictures of what he saw.
#include <gtest/gtest.h>

#include <deque>

#include "app/player_helpers.h"
#include "data/player/wallet.h"
#include "engine/core/scene.h"
#include "engine/ui/input_field.h"
#include "engine/ui/pointer.h"
#include "engine/ui/press.h"
#include "framework/open_ui.h"
#include "game/finger.h"
#include "game/whole_game.h"
#include "ui/framework/logic_ui_base.h"

namespace {

constexpr double kLongestWait = 10;  // seconds without anything to press
constexpr double kBetweenReconnects = 10;
constexpr size_t kTapsRemembered = 8;

// What the link's failures say, in the log lines that they cause.
const std::string kLinkRefusal = "refused by the link";
const std::string kLinkMarks[] = {kLinkRefusal, "Cannot connect", " timeout", "Failed to receive data"};
// The embedded server knows no outside accounts, and says so when he tries to bind one.
const std::string kBindingFails = "link: Could not authenticate";

constexpr engine::Language kLanguages[] = {engine::Language::Korean, engine::Language::English,
                                           engine::Language::Japanese, engine::Language::ChineseSimplified,
                                           engine::Language::ChineseTraditional};

constexpr Shape kShapes[] = {kPhone, kTallPhone, kTablet};

const std::string kTypedTexts[] = {"Bob",     "Wall Watch", "12",
                                   "-1",      " ",          "<color=red>{0}</color>",
                                   "\"\\'%s", "城墙守卫",   std::string(300, 'W')};

class Monkey {
 public:
  Monkey(uint64_t seed, bool rich)
      : random_{seed}, rich_(rich), game_(seed, kLanguages[seed % std::size(kLanguages)]) {}

  void Run(int64_t taps) {
    for (; taps_ < taps; ++taps_) {
      if (rich_ && !game_.User().empty() && game_.User() != rich_user_) BecomeRich();
      Act();
      game_.Play(random_.Chance(0.1f) ? random_.Range(0.5f, 3.0f) : random_.Range(0.01f, 0.5f));
      ReadLog();
      if (random_.Below(kTapsPerMishap) == 0) CauseMishap();
      if (troubled_ && --trouble_left_ < 0) CalmDown();
      if (!troubled_) CompareWithServer();
      if (taps_ % kTapsPerLook == 0)
        for (const std::string& blemish : Blemishes()) Report(blemish);
      game_.link->sent.clear();
    }
    CalmDown();
    if (!troubled_) CompareWithServer();
    if (std::getenv("MONKEY_REPORT"))
      for (const auto& [screen, count] : taps_by_screen_) std::printf("%7d %s\n", count, screen.c_str());
  }

 private:
  static constexpr int kTapsPerMishap = 150, kTapsPerLook = 3, kTapsPerPicture = 60;

  void BecomeRich() {
    CalmDown();
    rich_user_ = game_.User();
    if (!rich_user_.empty()) game_.MakeRich(kAllOpen);
  }

  Vec2 SomePlace() {
    const auto screen = App::State<engine::Scene>().interface().WorldRect();
    return screen.mid + screen.size * Vec2{random_.Range(-0.5f, 0.5f), random_.Range(-0.5f, 0.5f)};
  }

  void Act() {
    const int32_t roll = random_.Below(100);
    if (engine::InputField::Current() && roll < 70) {
      Remember("typing");
      TypeText(kTypedTexts[random_.Below(std::size(kTypedTexts))]);
    } else if (roll < 3) {
      Remember("back key");
      PressBackKey();
    } else if (roll < 9) {
      Remember("swipe");
      const Vec2 from = SomePlace();
      Swipe(from, SomePlace());
    } else if (roll < 11) {
      Remember("tap anywhere");
      engine::TapAt(SomePlace());
    } else if (roll < 17) {
      MoveThumb();
    } else if (roll < 18) {
      game_.Resize(kShapes[random_.Below(std::size(kShapes))]);
    } else if (roll < 22) {
      Remember("two taps at once");
      TapSomething();
      TapSomething();
    } else if (!TapInTime()) {
      const auto forms = App::State<engine::Forms>().All();
      Report("nothing to press on " + (forms.empty() ? "no screen" : forms.back()->asset()));
      game_.Restart(game_.Time() + 1);
    }
  }

  // His thumb rests on the screen while another finger goes on tapping.
  void MoveThumb() {
    constexpr int kThumb = 8;
    constexpr engine::Touch::Phase kMoves[] = {engine::Touch::kMoved, engine::Touch::kEnded};
    const auto widgets = ReachableWidgets();
    const bool aims = !widgets.empty() && random_.Chance(0.5f);
    const Vec2 to =
        aims ? *engine::TapPoint(*widgets[random_.Below(int32_t(widgets.size()))].object()) : SomePlace();
    const auto how = thumb_down_ ? kMoves[random_.Below(2)] : engine::Touch::kBegan;
    Remember(how == engine::Touch::kBegan   ? "thumb down"
             : how == engine::Touch::kMoved ? "thumb moves"
                                            : "thumb up");
    App::State<engine::Pointers>().Feed({kThumb, to, how});
    thumb_down_ = how != engine::Touch::kEnded;
  }

  // A failing link may hold him up; his ten seconds then count from the game's next try after it is mended.
  bool TapInTime() {
    const auto tap = [this] { return TapSomething(); };
    if (game_.Until(tap, kLongestWait)) return true;
    if (!troubled_) return false;
    game_.link->Mend();
    return game_.Until(tap, kBetweenReconnects + kLongestWait);
  }

  // Of a few reachable widgets he takes the one that he has pressed least, so that he gets everywhere.
  bool TapSomething() {
    constexpr int kChoices = 3;
    std::optional<Widget> best;
    auto all = VisibleWidgets();
    for (int choices = 0; choices < kChoices && !all.empty(); all.pop_back()) {
      std::swap(all[random_.Below(int32_t(all.size()))], all.back());
      if (!all.back().CanReach()) continue;
      ++choices;
      if (!best || pressed_[all.back().Name()] < pressed_[best->Name()]) best = all.back();
    }
    if (!best) return false;
    ++pressed_[best->Name()];
    ++taps_by_screen_[best->Screen()];
    Remember(best->Name());
    if (taps_by_screen_[best->Screen()] % kTapsPerPicture == 2)
      game_.Picture(best->Screen() + "-" + std::to_string(taps_));
    return best->Tap();
  }

  void CauseMishap() {
    TestLink& link = *game_.link;
    const std::pair<const char*, std::function<void()>> mishaps[] = {
        {"delay", [&] { link.delay = random_.Range(0.2f, 3.0f); }},
        {"lost requests", [&] { link.lose = random_.Range(1, 6); }},
        {"lost answers", [&] { link.lose_answers = random_.Range(1, 6); }},
        {"refusals", [&] { link.refuse_next = {random_.Range(1, 3), kLinkRefusal}; }},
        {"dead link", [&] { link.dead = true; }},
        {"closed line", [&] { link.CloseLines(); }},
        {"hours in the background", [&] { game_.LeaveAlone(random_.Range(1, 30) * WholeGame::kHour); }},
        {"restart", [&] { game_.Restart(game_.Time() + random_.Below(3 * WholeGame::kDay)); }},
        {"killed", [&] { game_.Restart(game_.Time() + 1, WholeGame::End::Killed); }},
        {"a wrong date", [&] { game_.Restart(game_.Time() + random_.Range(-3, 30) * WholeGame::kDay); }},
    };
    const auto& [name, cause] = mishaps[random_.Below(std::size(mishaps))];
    Remember(name);
    last_mishap_ = name + (" at tap " + std::to_string(taps_));
    cause();
    troubled_ = true;
    trouble_left_ = random_.Range(3, 30);
  }

  // Mends the link and lets the game recover.
  void CalmDown() {
    constexpr double kRecovery = 12;
    game_.link->Mend();
    game_.Play(kRecovery, 0.1);
    ReadLog();
    // While the game still asks whether to reconnect, it may be behind.
    if (Utils::UI::IsOpen("UIMessageBox") || game_.User().empty()) {
      trouble_left_ = 3;
      return;
    }
    troubled_ = false;
  }

  // After every step, because the next push or login would hide a difference.
  void CompareWithServer() {
    if (const std::string found = game_.Disagreement(); !found.empty()) {
      Report("client and server disagree on" + found);
      game_.Restart(game_.Time() + 1);
    }
  }

  // Only a mishap excuses anything: warnings, and the errors that name the link's failure.
  void ReadLog() {
    for (const engine::LogLine& line : std::exchange(game_.complaints, {})) {
      const auto mentions = [&](const std::string& mark) { return line.text.find(mark) != line.text.npos; };
      const bool of_link =
          line.kind == engine::LogLine::kWarning || std::ranges::any_of(kLinkMarks, mentions);
      if (troubled_ && of_link) {
        if (line.text.starts_with("Err :") && !mentions(kLinkRefusal)) answer_lost_in_start_ = game_.starts;
        continue;
      }
      // The client is behind while the link fails, and after a lost answer in some records until the next
      // login.
      const bool behind = troubled_ || answer_lost_in_start_ == game_.starts;
      const bool refused = mentions(R"(=> {"code")") || line.kind == engine::LogLine::kWarning;
      if (!(behind && refused) && !mentions(kBindingFails)) Report(line.text, line.stack);
    }
  }

  void Remember(std::string what) {
    engine::LogInfo("monkey: " + what);
    last_.push_back(std::move(what));
    if (last_.size() > kTapsRemembered) last_.pop_front();
  }

  // Each fault once, whatever numbers it mentions.
  void Report(const std::string& fault, const std::string& stack = "") {
    std::string kind = fault;
    std::erase_if(kind, [](char c) { return std::isxdigit(c); });
    if (!reported_.insert(kind).second) return;
    std::string way;
    for (const std::string& step : last_) way += "\n  after " + step;
    ADD_FAILURE() << "tap " << taps_ << ": " << fault << way << "\n  last mishap: " << last_mishap_ << "\n"
                  << stack;
    game_.Picture("monkey-" + std::to_string(taps_));
  }

  engine::Random random_;
  const bool rich_;
  WholeGame game_;
  std::string rich_user_, last_mishap_;
  int64_t taps_ = 0;
  int answer_lost_in_start_ = 0;
  bool troubled_ = false, thumb_down_ = false;
  int trouble_left_ = 0;  // taps
  std::map<std::string, int> pressed_, taps_by_screen_;
  std::deque<std::string> last_;
  std::set<std::string> reported_;
};

TEST(Monkey, OnANewAccount) {
  Monkey(EnvironmentOr("MONKEY_SEED", 1), false).Run(EnvironmentOr("MONKEY_TAPS", 800));
}

TEST(Monkey, OnARichAccount) {
  Monkey(EnvironmentOr("MONKEY_SEED", 1), true).Run(EnvironmentOr("MONKEY_TAPS", 800));
}

}  // namespace
