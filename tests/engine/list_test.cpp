// Lists of which only the visible cells exist.
#include <algorithm>

#include "allocations.h"
#include "engine/core/scene.h"
#include "engine/ui/button.h"
#include "engine/ui/list_view.h"
#include "engine/ui_fixture.h"

using namespace engine;

namespace {

class TestCell : public Component {
 public:
  // Fills write the index here, so a cell can be compared with the item it should show; -1 means
  // that it has not been filled.
  int shows = -1, fills = 0;
  DESCRIBE(shows, fills)
};
REGISTER(TestCell);

struct Lists : Touching {
  std::vector<std::string> models;

  // The cell is built in the scene, copied into a detached object that the prefab owns, and then
  // removed, so that it is not left behind in the interface.
  static Prefab CellOf(Vec2 size) {
    Object& o = Picture(App::State<Scene>().interface(), "cell", {}, size);
    o.Add<TestCell>();
    Prefab cell{std::shared_ptr<const Object>(Object::CopyDetached(o))};
    o.DestroyNow();
    return cell;
  }
  ListView& List(Vec2 size, Vec2 cell) {
    auto& list = Box(top, "list", {}, size).Add<ListView>();
    list.cell = CellOf(cell);
    // The fill handler keeps the item's index in the cell, which is what Seen checks against the
    // list's own index.
    list.OnFill<TestCell>(list, [](TestCell& c, int i) { c.shows = i, ++c.fills; });
    return list;
  }
  // What is seen: the items and where their upper or left edges are, from that of the view.
  static std::vector<std::pair<int, int>> Seen(const ListView& list) {
    std::vector<std::pair<int, int>> all;
    Rect view = list.object().LocalRect();
    for (auto& c : list.Cells()) {
      EXPECT_EQ(c.object->Get<TestCell>().shows, c.index);
      EXPECT_TRUE(c.object->ActiveInTree());
      Vec2 at = c.object->LocalPosition(), half = c.object->Size() / 2;
      // Positions are centres, so half the size is taken off to reach the edge. As y grows
      // upwards, the distance from the top is view.Max().y - at.y - half.y.
      all.push_back({c.index, int(std::lround(list.horizontal ? at.x - half.x - view.Min().x
                                                              : view.Max().y - at.y - half.y))});
    }
    return all;
  }
};
using Cells = std::vector<std::pair<int, int>>;

}  // namespace

TEST_F(Lists, OfTenThousandOnlyTheVisibleExist) {
  auto& list = List({400, 1000}, {400, 100});
  int ready = 0;
  list.Ready.Add(list, [&] { ++ready; });
  // Setting items early must be allowed: no cell exists until the list has played, and Ready is
  // raised only then.
  list.SetItems(10'000);  // before it is ready
  EXPECT_TRUE(list.Cells().empty());
  Play(0.1);
  EXPECT_EQ(ready, 1);
  EXPECT_EQ(list.Cells().size(), 10u);
  list.ScrollTo(5000, 0.5f);
  // The item's upper edge lies at half the view's height, 500. Five cells of 100 fit above it, so
  // it is the sixth seen, and the offset is 500000 - 500.
  EXPECT_EQ(Seen(list)[5], std::pair(5000, 500));
  Swipe({0, 0}, {0, 400}, 4);
  Play(2);
  // The swipe alone brings 400; being beyond that means the list glided on after the finger was
  // lifted.
  EXPECT_GT(list.Offset(), 5000 * 100 - 500 + 400);
  Seen(list);
  list.ScrollTo(9999);
  // There is nothing below the last item, so the list stops with it at the lower edge, at 1000 -
  // 100 = 900, not at the top.
  EXPECT_EQ(Seen(list).back(), std::pair(9999, 900));
  EXPECT_EQ(list.Place(), 0);
  EXPECT_LE(list.object().children().size(), 12u);
  list.object().SetActive(false);
  // The list shrinks while inactive and is still scrolled to the far end; once active again it
  // must come back into range without raising Ready a second time.
  list.SetItems(3);
  list.object().SetActive(true);
  Play(0.04);
  EXPECT_EQ(Seen(list), (Cells{{0, 0}, {1, 100}, {2, 200}}));
  EXPECT_EQ(ready, 1);
  list.padding.top = 30;
  list.SetItems(50);
  list.ScrollTo(0);
  EXPECT_EQ(Seen(list).front(), std::pair(0, 30));
}

TEST_F(Lists, ScrollWithoutAskingForMemory) {
  auto& list = List({400, 1000}, {100, 100});
  list.columns = 0;
  list.SetItems(10'000);
  list.deceleration = 0;
  Play(0.1);
  Swipe({0, 0}, {0, 300}, 4);
  // This first second lets the list make the cells it needs; only the next one is measured, while
  // the glide still goes on.
  Play(1);
  double from = list.Offset();
  size_t before = Allocations();
  Play(1);
  EXPECT_EQ(Allocations(), before);
  EXPECT_GT(list.Offset(), from + 1000);
}

TEST_F(Lists, WhatIsSeenStaysWhileItemsComeGoAndGrow) {
  auto& list = List({400, 300}, {400, 100});
  list.SetItems(20);
  Play(0.02);
  list.ScrollTo(10, 0.1f);
  // Item 10 begins at 1000 and its upper edge lies 0.1 * 300 = 30 below that of the view, so the
  // offset is 970 and item 9 stands at 900 - 970 = -70.
  Cells before{{9, -70}, {10, 30}, {11, 130}, {12, 230}};
  EXPECT_EQ(Seen(list), before);
  // Item 2 lies above the view and grows by 400. The offset has to grow as much, or everything
  // seen would jump.
  list.SetItemSize(2, 500);
  EXPECT_EQ(Seen(list), before);
  Object* eleven = list.CellOf(11);
  list.Insert(3, 2);
  EXPECT_EQ(Seen(list), (Cells{{11, -70}, {12, 30}, {13, 130}, {14, 230}}));
  // Two items inserted above turn 11 into 13, and the very same object goes on showing it instead
  // of being exchanged.
  EXPECT_EQ(list.CellOf(13), eleven);
  list.Remove(0, 5);
  EXPECT_EQ(Seen(list), (Cells{{6, -70}, {7, 30}, {8, 130}, {9, 230}}));
  // Item 7 keeps its upper edge at 30; those below move up by 80, which lets item 10 in at 250.
  list.SetItemSize(7, 20);  // collapses below its upper edge
  EXPECT_EQ(Seen(list), (Cells{{6, -70}, {7, 30}, {8, 50}, {9, 150}, {10, 250}}));
  list.Remove(7);
  EXPECT_EQ(Seen(list), (Cells{{6, -70}, {7, 30}, {8, 130}, {9, 230}}));
  list.ScrollTo(100);
  double left = 14 * 100 - 300 - list.Offset();
  EXPECT_EQ(list.Count(), 16);
  // With true as the second argument the list stands at its new end: 30 * 100 - 300 = 2700.
  list.SetItems(30, true);
  EXPECT_EQ(30 * 100 - 300 - list.Offset(), 0) << left;
  // More is removed than there is, so the list is cut at its end. Five items remain, and the view
  // moves back to the last three.
  list.Remove(5, 100);
  EXPECT_EQ(Seen(list), (Cells{{2, 0}, {3, 100}, {4, 200}}));
  list.SetItems(0);
  EXPECT_TRUE(list.Cells().empty());
}

TEST_F(Lists, GridsGoAcrossAndExchangeTheirCells) {
  auto& list = List({330, 250}, {100, 100});
  list.columns = 0;
  list.spacing = {10, 10};
  list.SetItems(100);
  Play(0.02);
  // No number of columns is set, so as many are used as fit: three of 100 with two gaps of 10 are
  // 320 of 330. Of the third row, from 220 to 320, a part is seen.
  ASSERT_EQ(list.Cells().size(), 9u);
  EXPECT_EQ(list.Cells()[4].object->LocalPosition(), (Vec2{0, 125 - 110 - 50}));
  list.cell = CellOf({160, 50});
  list.SetItems(3);
  // Two cells of 160 and a gap of 10 fill 330 exactly, so item 2 starts the second row at 50 + 10
  // = 60. The old cells must be gone, as the count of children shows.
  EXPECT_EQ(Seen(list), (Cells{{0, 0}, {1, 0}, {2, 60}}));
  EXPECT_EQ(list.object().children().size(), 3u);
}

TEST_F(Lists, AnEndlessStripOfTwoPages) {
  auto& list = List({500, 300}, {500, 300});
  list.horizontal = list.endless = list.snaps = true;
  list.SetItems(2);
  Play(0.02);
  EXPECT_EQ(Seen(list), (Cells{{0, 0}}));
  // Going back from the first item brings in the last one, which enters at the left and is
  // therefore the first seen.
  Swipe({0, 0}, {100, 0}, 2);  // backwards from the first
  EXPECT_EQ(Seen(list)[0].first, 1);
  Play(1);
  EXPECT_EQ(Seen(list), (Cells{{1, 0}}));
  Swipe({200, 0}, {-240, 0}, 2);  // however fast, by one page
  Play(1);
  EXPECT_EQ(Seen(list), (Cells{{0, 0}}));
  // The scroll takes 0.2 seconds, so after 0.1 both pages are partly in view.
  list.ScrollTo(1, 0, 0.2f);
  Play(0.1);
  EXPECT_EQ(list.Cells().size(), 2u);
  Play(0.2);
  EXPECT_EQ(Seen(list), (Cells{{1, 0}}));
  list.SetItems(1);
  list.ScrollTo(0, 0.5f);
  // One item alone fills both halves of the strip, so two cells show the same index; an index does
  // not always mean one cell.
  EXPECT_EQ(Seen(list), (Cells{{0, -250}, {0, 250}}));
}

TEST_F(Lists, StandInCellsOfListsAndShareTheFinger) {
  Object& row = Box(top, "row", {}, {400, 100});
  auto& strip = row.Add<ListView>();
  strip.horizontal = true;
  strip.cell = CellOf({100, 100});
  Prefab line{std::shared_ptr<const Object>(Object::CopyDetached(row))};
  row.DestroyNow();
  auto& list = Box(top, "list", {}, {400, 300}).Add<ListView>();
  list.cell = line;
  int ready = 0;
  list.OnFill<ListView>(list, [&](ListView& inner, int i) {
    // A row's strip may be filled again for another item, so it is subscribed to only while it is
    // not ready; otherwise it could be counted more than once.
    if (!inner.IsReady()) inner.Ready.Add(inner, [&] { ++ready; });
    // The row's number is copied into the handler, because the strip fills its cells after this
    // call has returned.
    inner.OnFill<TestCell>(inner, [i](TestCell& c, int k) { c.shows = 100 * i + k; });
    inner.SetItems(50);
  });
  list.SetItems(50);
  Play(0.04);
  EXPECT_EQ(ready, 3);
  auto& first = list.CellOf(0)->Get<ListView>();
  EXPECT_EQ(first.CellOf(3)->Get<TestCell>().shows, 3);
  // Without inertia the offsets equal the way of the finger and can be compared exactly.
  list.inertia = first.inertia = false;
  // The swipe runs mainly sideways, so the strip under the finger takes it whole and the outer
  // list does not move even by the small upward part. The next one runs mainly upwards and goes to
  // the outer list.
  Swipe({0, 100}, {-150, 110});
  EXPECT_EQ(first.Offset(), 150);
  EXPECT_EQ(list.Offset(), 0);
  Swipe({0, 0}, {10, 150});
  EXPECT_EQ(list.Offset(), 150);
}
