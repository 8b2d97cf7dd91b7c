// All that costs something, on every screen: a price is what is taken, and a lost answer costs nothing.
#include "engine/core/scene.h"
#include "engine/ui/graphic.h"
#include "framework/locks/game_wait_lock.h"
#include "game/every_screen.h"
#include "game/price_watch.h"
#include "util/contains.h"

namespace {

// He would have less to pay for afterwards.
constexpr std::string_view kNeverConfirmed[] = {"UIGuildManage/Leave:OnClickQuitGuild"};

class Payments : public EveryScreen {
 protected:
  static inline const std::string kFirst = "first ";
  using Way = StringList;  // what is pressed, one after the other, on a screen that was opened anew

  void Look(const std::string&) override { game.Refill(); }

  void PressAndReturn(const Widget& widget, const std::string&) override {
    const auto screens = OpenScreens();
    const auto exits = Exits();
    const std::string once = NameOnce(widget);
    tried_.insert(once);
    prices_.Begin();
    bool paid = Explore({once}, widget);
    // Of a list it was the last, which may not be for sale yet.
    const auto first = paid ? std::nullopt : Follow({kFirst + once});
    if (first && first->object() != widget.object()) Explore({kFirst + once}, *first);
    ComeBack(screens);
    if (Exits() != exits) Reopen();  // a panel has opened
  }

  // Presses the last widget of the way, and then all that has come into view by that.
  bool Explore(const Way& way, const Widget& widget) {
    constexpr size_t kLongestWay = 4;
    std::set<std::string> before;
    for (const Widget& each : ReachableWidgets()) before.insert(NameOnce(each));
    bool paid = Pay(widget, 0);
    StringList opened;
    if (game.InMainScene() && way.size() < kLongestWay && !Contains(kNeverConfirmed, way.back()))
      for (const Widget& each : ReachableWidgets())
        if (const std::string once = NameOnce(each);
            !before.contains(once) && !IsExit(each) && !IsNeverPressed(each) && tried_.insert(once).second)
          opened.push_back(once);
    for (const double outage : {1, 10, 60})
      if (const auto again = paid ? Follow(way) : std::nullopt) Pay(*again, outage);
    for (const std::string& once : opened) {
      Way on = way;
      on.push_back(once);
      if (const auto next = Follow(on)) paid |= Explore(on, *next);
      if (once.starts_with("UIMessageBox")) tried_.erase(once);  // the next question is another one
    }
    return paid;
  }

  static std::optional<Widget> At(const std::string& step) {
    if (!step.starts_with(kFirst)) return Find(step);
    for (const Widget& widget : ReachableWidgets())
      if (NameOnce(widget) == step.substr(kFirst.size())) return widget;
    return {};
  }

  // Goes all but the last step, and returns that.
  std::optional<Widget> Follow(const Way& way) {
    if (!game.InMainScene()) LeaveBattle();
    Reopen();
    prices_.Begin();
    for (size_t step = 0;; ++step) {
      const auto widget = At(way[step]);
      if (!widget || step + 1 == way.size()) return widget;
      prices_.Look();
      widget->Tap();
      game.Play(1, kStep);
    }
  }

  // Presses it, while no answer arrives for so many seconds. Returns whether it has cost something.
  bool Pay(const Widget& widget, double outage) {
    std::string name = widget.Name();
    if (outage > 0) name += ", answered after " + std::to_string(int(outage)) + " s,";
    prices_.Unsaid();
    prices_.Look();
    game.link->sent.clear();
    if (outage > 0) game.link->lose_answers = INT32_MAX;
    widget.Tap();
    game.Play(0.5 + outage, kStep);
    game.link->lose_answers = 0;
    game.Play(outage > 0 ? 2 : 0.5, kStep);
    const bool paid = prices_.HasPaid();
    if (std::getenv("TRACE")) {
      std::printf("%s:", name.c_str());
      for (const auto& request : game.link->sent) std::printf(" %s", request.Name.substr(4).c_str());
      if (auto* tips = Utils::UI::FindUI("UITips"))
        for (const auto* label : tips->object().AllBelow<engine::Label>(false))
          std::printf(" [%s]", label->text.c_str());
      std::printf(paid ? " PAID\n" : "\n");
    }
    for (const std::string& fault : prices_.Unsaid()) Note(name + " " + fault);
    if (!game.InMainScene()) return false;
    if (App::State<engine::Scene>().interface().FindBelow<GameWaitLock>()->object().Active())
      Note(name + " leaves the screen covered");
    if (const std::string difference = game.Disagreement(); !difference.empty())
      Note(name + " leaves the player with wrong goods:" + difference);
    return paid;
  }

  PriceWatch prices_;
  std::set<std::string> tried_;
};

TEST_P(Payments, TakeWhatTheyShowAndSurviveLostAnswers) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, Payments, testing::Values(engine::Language::English));

}  // namespace
