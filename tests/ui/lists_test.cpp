// Lists and grids that are given records and find their cells by themselves.
#include "engine/assets/resources.h"
#include "engine/ui_fixture.h"
#include "ui/framework/osa_looping_adapter.h"
#include "ui/framework/simple_lists.h"

namespace {

struct ThingModel {
  int id = 0, count = 0;
};
class ThingItem : public OSAItem<ThingModel> {
 public:
  Ref<engine::Label> Count;
  // Counts the refreshes, which lets a test tell a cell that was updated from one that was left
  // alone.
  int updates = 0;
  void UpdateViews() override {
    Count->text = "x" + std::to_string(data->count);
    ++updates;
  }
  DESCRIBE(Count)
};
// Ties the model to its cell. A list that is given ThingModel records finds the cell through this,
// with no prefab named by the test.
CELL(ThingModel, ThingItem);

struct HeroModel {
  std::string name;
  std::vector<ThingModel> things;
};
// A cell that holds a grid of its own and hands it new records at each refresh.
class HeroItem : public OSAItem<HeroModel> {
 public:
  Ref<engine::Label> title;
  Ref<OSAGridAdapter> itemlist;
  void UpdateViews() override {
    title->text = data->name;
    itemlist->SetItems(data->things);
  }
  DESCRIBE(title, itemlist)
};
CELL(HeroModel, HeroItem);

// The prefabs carry the names of the cell classes, and their children those of the described
// fields. They are written before a test makes its first list.
struct ScreenLists : Touching {
  ScreenLists() {
    auto& files = App::State<engine::Resources>();
    files.Write("ui/ThingItem", "+ThingItem 100x100 sprite=tile\n  Count fill\n");
    files.Write("ui/HeroItem", "+HeroItem 400x220\n  title 400x40 top\n  itemlist 400x160 bottom\n");
  }
  template <class List>
  List& Make(Vec2 size) {
    return Box(top, "list", {}, size).Add<List>();
  }
  static std::vector<ThingModel> Things(int n) {
    std::vector<ThingModel> all;
    for (int i = 0; i < n; ++i) all.push_back({i, i});
    return all;
  }
  // Reads the first label below the cell, which is the title in a hero's cell. CellOf gives null
  // for an item without a cell, and this shows as "out of sight".
  static std::string TextOf(const Object* cell) {
    return cell ? cell->FindBelow<engine::Label>()->text : "out of sight";
  }
};

}  // namespace

TEST_F(ScreenLists, AGridOfThousandsHoldsWhatIsSeenAndRefreshesOne) {
  auto& grid = Make<OSAGridAdapter>({400, 600});
  std::string order;
  grid.WhenReady(grid, [&] { order += "ready " + std::to_string(grid.Cells().size()); });
  grid.SetItems(Things(5000));  // before it is ready
  EXPECT_EQ(order, "");
  Play(0.1);
  // Cells of 100 by 100 in a view of 400 by 600 make 4 columns and 6 rows, hence 24 of the 5000.
  EXPECT_EQ(order, "ready 24");
  EXPECT_EQ(grid.object().AllBelow<ThingItem>().size(), 24u);
  grid.ScrollTo(4000);
  EXPECT_LE(grid.object().children().size(), 30u);
  auto& seen = grid.CellOf(4002)->Get<ThingItem>();
  auto& beside = grid.CellOf(4003)->Get<ThingItem>();
  // The neighbour's count is kept as well, to show that refreshing one item leaves the other cells
  // alone.
  const int before = seen.updates, others = beside.updates;
  grid.Item<ThingModel>(4002).count = 7;
  grid.UpdateViews(4002);
  EXPECT_EQ(TextOf(grid.CellOf(4002)), "x7");
  EXPECT_EQ(std::pair(seen.updates, beside.updates), std::pair(before + 1, others));

  // What a cell changes stays with the item, and a cell may keep its model longer than the list.
  seen.data->count = 8;
  // A second holder of the model, which must stay readable after the list has let go of it.
  auto kept = seen.data;
  grid.ScrollTo(0);
  grid.ScrollTo(4000);
  EXPECT_EQ(TextOf(grid.CellOf(4002)), "x8");
  grid.ClearItemsAndUpdate();
  EXPECT_TRUE(grid.Cells().empty());
  EXPECT_EQ(kept->count, 8);
  // On a grid that is ready the handler runs at once, without waiting for a frame.
  grid.WhenReady(grid, [&] { order += ", now"; });
  EXPECT_EQ(order, "ready 24, now");
}

TEST_F(ScreenLists, CellsFollowTheKindOfModelAndMayHoldLists) {
  auto& list = Make<OSAListAdapter>({400, 500});
  list.SetItems(std::vector<HeroModel>{{"Ember", Things(3)}, {"Bram", Things(900)}, {"Zola", {}}});
  Play(0.1);
  ASSERT_EQ(list.Cells().size(), 3u);
  EXPECT_EQ(TextOf(list.CellOf(1)), "Bram");
  auto& inner = *list.CellOf(1)->Get<HeroItem>().itemlist;
  EXPECT_EQ(inner.Count(), 900);
  // The inner grid measures 400 by 160: 4 columns and 2 rows, the second one partly cut off, so 8
  // cells serve 900 things.
  EXPECT_EQ(inner.Cells().size(), 8u);
  EXPECT_EQ(TextOf(inner.CellOf(2)), "x2");
  // Records of another type replace the cells as well as the contents. Asking for the old type
  // then throws.
  list.SetItems(Things(2));
  Play(0.1);
  EXPECT_EQ(TextOf(list.CellOf(1)), "x1");
  EXPECT_THROW(list.Item<HeroModel>(0), std::exception);
  EXPECT_THROW(list.SetItems(std::vector<int>{1}), std::exception) << "no cell shows whole numbers";
}

TEST_F(ScreenLists, InsertingAndRemovingKeepCellsWithTheirModels) {
  auto& list = Make<OSAListAdapter>({100, 1000});
  auto shown = [&] {
    std::string all;
    for (auto& cell : list.Cells()) all += TextOf(cell.object);
    return all;
  };
  list.SetItems(Things(3));
  Play(0.1);
  // Item 0 goes and leaves 1 2, then the two inserted at index 1 give 1 7 8 2. The last two calls
  // reach past the end, one with index 9 and one with two items from index 3, and between them
  // leave the list as it was.
  list.RemoveOne(0);
  list.AddItemsAt(1, std::vector<ThingModel>{{7, 7}, {8, 8}});
  list.AddOne(9, ThingModel{});
  list.RemoveItemsFrom(3, 2);
  EXPECT_EQ(shown(), "x1x7x8x2");

  list.AnimatedInsertOrRemove = true;
  // Takes out the 7. With animation the item still counts while its cell shrinks, so there are
  // four items although the cell is less than half its size.
  list.RemoveOne(1);
  Play(0.3);
  EXPECT_EQ(list.Count(), 4) << "still collapsing";
  EXPECT_LT(list.ItemSize(1), 50);
  list.AddOne(0, ThingModel{5, 5});  // finishes the removal first
  Play(0.6);
  EXPECT_EQ(shown(), "x5x1x8x2");
  // The added cell has grown to its full size by now.
  EXPECT_EQ(list.ItemSize(0), 100);
}

TEST_F(ScreenLists, AWheelSelectsItsMiddleCell) {
  auto& wheel = Make<OSALoopingAdapter>({100, 300});
  // Item i stands for 10 + 5i, so four items read 10, 15, 20 and 25.
  wheel.startItemNumber = 10;
  wheel.increment = 5;
  IntList changes;
  wheel.OnSelectedValueChanged.Add(wheel, [&](int32_t value) { changes.push_back(value); });
  wheel.SetItems(Things(3));
  // Three items are refused, so the wheel remains empty. Four are enough.
  EXPECT_EQ(wheel.Count(), 0);
  wheel.SetItems(Things(4));
  Play(0.1);
  wheel.ScrollTo(3);
  Play(0.1);
  // Three cells are in view. With item 0 at the top the middle one is item 1, which is 15. With
  // item 3 at the top the wheel wraps round and the middle is item 0, which is 10.
  EXPECT_EQ(changes, (IntList{15, 10}));
}

TEST_F(ScreenLists, ArrowsPointToWhatIsOutOfView) {
  App::State<engine::Resources>().Write("ui/Row", "+BaseListCell 100x100\n");
  auto& list = Make<AdvancedList>({100, 300});
  list.cell = App::State<engine::Resources>().Get("ui/Row");
  list.m_PointingFirstArrow = Box(top, "up", {}, {});
  list.m_PointingEndArrow = Box(top, "down", {}, {});
  auto arrows = [&] {
    Play(0.1);
    return std::pair(list.m_PointingFirstArrow->Active(), list.m_PointingEndArrow->Active());
  };
  IntList filled;
  list.Init(3, {list, [&](BaseListCell*, int index) { filled.push_back(index); }});
  EXPECT_EQ(arrows(), std::pair(false, false));
  list.UpdateCell(1);
  // UpdateCell counts from one: asking for 1 fills index 0 again.
  EXPECT_EQ(filled, (IntList{0, 1, 2, 0}));
  list.UpdateList(50);
  // Of 50 rows three fit into the view, so only the arrow to the end shows. At the last row only
  // the other one does.
  EXPECT_EQ(arrows(), std::pair(false, true));
  list.ScrollTo(49);
  EXPECT_EQ(arrows(), std::pair(true, false));
}
