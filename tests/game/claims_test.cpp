// A reward is claimed while no answer comes for so long that the player is told of a failure. It was paid all
// the same, so once the line is back the screen must not offer it again.
#include "app/count_everything.h"
#include "data/core/loads.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "game/every_screen.h"
#include "tables/item_tables.h"

namespace {

class Claims : public EveryScreen {
 protected:
  Claims() { game.Resize({.name = "", .width = 540, .height = 3000}); }  // lists show everything

  void Look(const std::string& name) override {
    game.OnServer(CountEverything);
    if (name == "UIMain") ClosePopUps();
    game.Play(1, kStep);
    panel_.clear();
  }
  bool MayBeSoldOut(std::string_view) const override { return true; }

  void PressAndReturn(const Widget& widget, const std::string&) override {
    const auto screens = OpenScreens();
    const auto exits = Exits();
    const std::string name = widget.Name(), once = NameOnce(widget);
    const auto before = Goods();
    const bool asks = GiveUp(widget);
    ComeBack(screens);
    if (!asks && Exits() != exits) panel_ = once;
    if (!asks || !game.InMainScene()) return;
    const bool claimed = Gained(before, Goods());
    const auto offers = WordsOn(once);
    Reopen();
    if (screens.contains("UIMain")) ClosePopUps();
    if (const auto door = Find(panel_)) door->Tap();
    game.Play(1, kStep);
    if (claimed && offers != WordsOn(once)) Note(name + " goes on offering what was claimed");
  }

  // Presses it. A call that is no mere reading gets no answer until the game has given up, unless it begins a
  // fight, which would be offered again.
  bool GiveUp(const Widget& widget) {
    constexpr double kGivenUp = 120, kAllIsReadAgain = 45;
    game.link->sent.clear();
    game.link->lose_answers = INT32_MAX;
    widget.Tap();
    game.Play(0.5, kStep);
    const bool asks = std::ranges::any_of(game.link->sent, [](const auto& request) {
      return request.Name.starts_with("rpc/") && !request.Name.ends_with("_start") &&
             !Global<Loads>().Has({request.Name.substr(4), request.Body});
    });
    if (asks) game.Play(kGivenUp, kStep);
    game.link->lose_answers = 0;
    game.Play(asks ? kAllIsReadAgain : 2, kStep);
    return asks;
  }

  std::multiset<std::string> WordsOn(const std::string& once) const {  // on all buttons of that name
    std::multiset<std::string> words;
    for (const Widget& widget : ReachableWidgets())
      if (NameOnce(widget) == once) words.insert(widget.Words() + (widget.IsGrey() ? " (grey)" : ""));
    return words;
  }

  static std::map<int32_t, int64_t> Goods() {
    std::map<int32_t, int64_t> goods;
    for (const ItemModel& item : Global<Wallet>().ItemList()) goods[item.Table->Id] = item.Count;
    for (const int32_t id : {Const::GoldID, Const::DiamondID}) goods[id] = Global<Wallet>().GetItemCount(id);
    return goods;
  }
  // More of something, and less of nothing.
  static bool Gained(std::map<int32_t, int64_t> before, const std::map<int32_t, int64_t>& now) {
    return now != before &&
           std::ranges::all_of(now, [&](auto& item) { return item.second >= before[item.first]; });
  }

  std::string panel_;  // the press that has opened the panel in view
};

TEST_P(Claims, AreNotOfferedAgainWhenTheirAnswerWasLost) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, Claims, testing::Values(engine::Language::English));

}  // namespace
