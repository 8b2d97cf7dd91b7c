// Whoever changes the tab of a list sees its beginning. Otherwise it stays where he has scrolled to.
#include "app/hub/login_batch.h"
#include "engine/core/scene.h"
#include "engine/ui/list_view.h"
#include "engine/ui/toggle.h"
#include "game/every_screen.h"

namespace {

// Scrolls the lists to their end, changes the tab, and notes each list that still stands at its
// end afterwards.
class ListsOfTabs : public EveryScreen {
 protected:
  void Look(const std::string& name) override {
    for (const Widget& tab : ReachableWidgets()) {
      const auto* toggle = tab.object() ? tab.object()->Find<engine::Toggle>() : nullptr;
      if (!toggle || !IsTab(tab) || toggle->IsOn()) continue;
      // The tap may do away with a list, so these references are tested again before they are used
      // after it.
      std::vector<Ref<engine::ListView>> scrolled;
      for (auto* list : App::State<engine::Scene>().interface().AllBelow<engine::ListView>(false))
        if (list->ScrollRange() > 0 && !list->endless) scrolled.emplace_back(list);
      // The end of a horizontal list is place 1, that of a vertical one place 0.
      for (const auto& list : scrolled) list->SetPlace(list->horizontal ? 1 : 0);
      if (!tab.Tap()) continue;
      game.Play(1, kStep);
      // Hidden lists and those now too short to scroll have no end to show. One unit of tolerance
      // is allowed: with a range of 200, an offset of 199.5 is noted and 150 is not.
      for (const auto& list : scrolled)
        if (list && list->object().ActiveInTree() && list->ScrollRange() > 0 &&
            list->Offset() + 1 > list->ScrollRange())
          Note(name + ": " + tab.Name() + " shows the end of its list");
    }
  }
  void PressAndReturn(const Widget&, const std::string&) override {}
  bool MayBeSoldOut(std::string_view) const override { return true; }
};

TEST_P(ListsOfTabs, BeginAtTheirBeginningWhereverTheFormerOneStood) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, ListsOfTabs, testing::Values(engine::Language::English));

// Puts lists and pages at their middle, renews the login batch, and notes what has moved by
// itself.
class ListsAfterALostLine : public EveryScreen {
 protected:
  void Look(const std::string& name) override {
    for (auto* list : Lists()) list->SetPlace(0.5f);
    for (auto* page : Pages()) page->SetPlace({0.5f, 0.5f});
    game.Play(0.5, kStep);
    // Places are kept by path and not by pointer, so a list that is built anew during the renewal
    // is still compared with its former self.
    const auto before = Places();
    Global<LoginBatch>().Renew();
    game.Play(2, kStep);
    // What had no place before is passed over. A shift from 0.5 to 0.51 is tolerated, one from 0.5
    // to 1 is noted.
    for (const auto& [list, place] : Places())
      if (const auto then = before.find(list); then != before.end() && std::abs(then->second - place) > 0.02f)
        Note(name + ": " + list + " scrolls by itself");
  }
  void PressAndReturn(const Widget&, const std::string&) override {}
  bool MayBeSoldOut(std::string_view) const override { return true; }

 private:
  static std::vector<engine::ListView*> Lists() {
    auto lists = App::State<engine::Scene>().interface().AllBelow<engine::ListView>(false);
    // Endless lists and those that fit their window are left out here, both when places are set
    // and when they are read.
    std::erase_if(lists, [](auto* list) { return list->endless || list->ScrollRange() <= 0; });
    return lists;
  }
  static std::vector<engine::ScrollArea*> Pages() {
    return App::State<engine::Scene>().interface().AllBelow<engine::ScrollArea>(false);
  }
  static std::map<std::string, float> Places() {
    std::map<std::string, float> places;
    for (auto* list : Lists()) places[Widget(list->object()).Path()] = list->Place();
    // Pages are compared by their vertical place. They are entered after the lists, so a page
    // would replace a list with the same path.
    for (auto* page : Pages()) places[Widget(page->object()).Path()] = page->Place().y;
    return places;
  }
};

TEST_P(ListsAfterALostLine, StayWhereTheyWere) { WalkThrough(); }
INSTANTIATE_TEST_SUITE_P(Complete, ListsAfterALostLine, testing::Values(engine::Language::English));

}  // namespace
