// Whoever changes the tab of a list sees its beginning.
#include "engine/core/scene.h"
#include "engine/ui/list_view.h"
#include "engine/ui/toggle.h"
#include "game/every_screen.h"

namespace {

class ListsOfTabs : public EveryScreen {
 protected:
  void Look(const std::string& name) override {
    for (const Widget& tab : ReachableWidgets()) {
      const auto* toggle = tab.object() ? tab.object()->Find<engine::Toggle>() : nullptr;
      if (!toggle || !IsTab(tab) || toggle->IsOn()) continue;
      std::vector<Ref<engine::ListView>> scrolled;
      for (auto* list : App::State<engine::Scene>().interface().AllBelow<engine::ListView>(false))
        if (list->ScrollRange() > 0 && !list->endless) scrolled.emplace_back(list);
      for (const auto& list : scrolled) list->SetPlace(list->horizontal ? 1 : 0);
      if (!tab.Tap()) continue;
      game.Play(1, kStep);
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

}  // namespace
