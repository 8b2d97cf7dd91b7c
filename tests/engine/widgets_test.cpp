// Toggles, sliders, inputs, drop-downs, layouts, scroll areas, the joystick.
#include "engine/host/device.h"
#include "engine/ui/button.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/hole.h"
#include "engine/ui/input_field.h"
#include "engine/ui/joystick.h"
#include "engine/ui/layout.h"
#include "engine/ui/links.h"
#include "engine/ui/scroll.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "engine/ui_fixture.h"

using namespace engine;

namespace {

using Lines = std::vector<std::string>;
struct Widgets : Touching {
  Lines heard;
  // Notes each event as the name, a space and the value. An event without a value therefore leaves
  // a trailing space, as in "card ".
  void Hear(Handlers& h, std::string name) {
    h.Added.Add(top, [this, name](const std::string& value) { heard.push_back(name + " " + value); });
  }
  // Hands over the list and empties it, so each check sees only what came since the last one.
  Lines Heard() { return std::exchange(heard, {}); }
};

}  // namespace

TEST_F(Widgets, OfAGroupOneToggleIsOnAndTheOldOneReportsFirst) {
  Object& bar = Box(top, "bar", {}, {600, 100});
  auto& group = bar.Add<ToggleGroup>();
  Toggle* tabs[3];
  for (int i = 0; i < 3; ++i) {
    tabs[i] = &Box(bar, std::to_string(i), {float(i - 1) * 200, 0}, {100, 100}).Add<Toggle>();
    Hear(tabs[i]->onChange, std::to_string(i));
  }
  tabs[0]->mark = Box(tabs[0]->object(), "mark", {}, {10, 10});
  // Shows the mark but reports nothing, unlike a tap or Set.
  tabs[0]->SetSilently(true);
  EXPECT_TRUE(tabs[0]->mark->Active());
  EXPECT_EQ(Heard(), Lines{});
  // The tabs stand at -200, 0 and 200, so this is the middle one. The old toggle goes off before
  // the new one goes on, and listeners may count on that order.
  Tap({0, 0});
  EXPECT_EQ(Heard(), (Lines{"0 false", "1 true"}));
  EXPECT_FALSE(tabs[0]->mark->Active());
  Tap({0, 0});  // one stays on
  EXPECT_EQ(Heard(), Lines{});
  tabs[2]->Set(true);
  // Hiding the chosen toggle does not take the choice from it: the group still names it after a
  // step.
  tabs[2]->object().SetActive(false);
  app.Step(0.02);
  EXPECT_EQ(group.Chosen(), tabs[2]);
  EXPECT_EQ(Heard(), (Lines{"1 false", "2 true"}));
  Tap({-200, 0});  // also the hidden one goes off
  EXPECT_EQ(Heard(), (Lines{"2 false", "0 true"}));
  // From now on a tap on the chosen toggle may turn it off, which leaves the group without a
  // choice.
  group.allOff = true;
  Tap({-200, 0});
  EXPECT_EQ(Heard(), Lines{"0 false"});
  EXPECT_EQ(group.Chosen(), nullptr);
}

TEST_F(Widgets, SlidersStayWithinTheirLimits) {
  const float kNan = NAN, kInf = INFINITY;
  // A value that is not a number becomes the least one, and a range that is empty, reversed or
  // without a real end allows only its start. Whole values are rounded: 3.6 in 1 to 11 gives 4 and
  // a share of 3 / 10. Rounding may not leave the range either: 9 in 0.5 to 2.5 gives 2, not 3,
  // with a share of 1.5 / 2.
  struct {
    float least, most;
    bool whole;
    float set, value, share;
  } cases[] = {
      {0, 1, false, 0.25f, 0.25f, 0.25f},
      {0, 1, false, 7, 1, 1},
      {0, 1, false, -kInf, 0, 0},
      {0, 1, false, kNan, 0, 0},
      {0, 0, false, kNan, 0, 0},  // a boss with 0 of 0 health
      {0, 0, false, 5, 0, 0},
      {0, kNan, false, 5, 0, 0},
      {3, 1, false, 2, 3, 0},
      {1, 11, true, 3.6f, 4, 0.3f},
      {0.5f, 2.5f, true, 9, 2, 0.75f},
  };
  Object& o = Picture(top, "slider", {}, {400, 40});
  for (auto& c : cases) {
    auto& slider = o.Add<Slider>();
    slider.bar = o.Get<Image>();
    slider.whole = c.whole;
    slider.SetRange(c.least, c.most);
    slider.SetValue(c.set);
    EXPECT_EQ(slider.Value(), c.value) << c.set;
    EXPECT_FLOAT_EQ(o.Get<Image>().fill, c.share) << c.set;
    // The next case adds a slider to the same object, so this one has to go, or two would share
    // the bar.
    slider.Remove();
  }
}

TEST_F(Widgets, ASliderFollowsTheFingerAndItsRange) {
  Object& o = Picture(top, "slider", {}, {500, 40});
  auto& slider = o.Add<Slider>();
  Tap({100, 0});
  EXPECT_EQ(slider.Value(), 0);  // without a handle it only shows
  // With a handle the slider takes touches. The handle is 100 wide in a bar of 500, so its centre
  // travels from -200 to 200 and the middle means half the range.
  slider.handle = Picture(o, "handle", {}, {100, 40});
  Hear(slider.onChange, "slider");
  slider.SetRange(0, 10);
  Tap({0, 0});
  EXPECT_EQ(slider.handle->LocalPosition(), Vec2{});
  // The press lands where the value already is 5 and reports nothing; the move far beyond the end
  // stops at 10.
  Swipe({0, 0}, {900, 0}, 1);
  EXPECT_EQ(slider.handle->LocalPosition(), (Vec2{200, 0}));
  // The smaller range pulls the value from 10 to 4, and this too is reported.
  slider.SetRange(0, 4);
  EXPECT_EQ(Heard(), (Lines{"slider 5", "slider 10", "slider 4"}));
}

TEST_F(Widgets, AnInputKeepsWhatIsTyped) {
  Object& o = Picture(top, "name", {}, {400, 60});
  Box(o, "text", {}, {380, 50}).Add<Label>();
  auto& input = o.Add<InputField>();
  Hear(input.onChange, "change");
  Hear(input.onEnd, "end");
  // No field has been tapped yet, so the text goes nowhere.
  Type("lost");
  EXPECT_FALSE(App::State<Input>().field);
  Tap({});
  EXPECT_EQ(App::State<Input>().field, o.WorldRect());  // where the input method belongs
  // Erase takes the > from the end, Home and Delete the space at the start. The next text goes in
  // at the front, and its line break is dropped because the field has one line; the field stays
  // open, as the paste below needs.
  Type(" Žofie <b>");
  Hit(Key::Erase);
  Hit(Key::Home);
  Hit(Key::Delete);
  Type("女\n");
  EXPECT_EQ(input.Text(), "女Žofie <b");
  EXPECT_EQ(o.FindBelow<Label>()->text, "女Žofie <b");
  // With tags on, what a player types could be read as markup instead of being shown.
  EXPECT_FALSE(o.FindBelow<Label>()->tags);
  // The tab is dropped from what is pasted and the space is kept; the text goes in at the cursor,
  // behind the first character.
  App::State<Device>().SetClipboard("\tPasted ");
  Hit(Key::Paste);
  EXPECT_EQ(input.Text(), "女Pasted Žofie <b");
  input.SetText("女Žofie <b");
  // Throws away the changes so far, so that the next check sees only the end.
  Heard();
  Hit(Key::Enter);
  Type("lost");
  EXPECT_EQ(Heard(), Lines{"end 女Žofie <b"});
  EXPECT_FALSE(App::State<Input>().field);
  input.lines = true;
  // Counts characters, not bytes: the text has 9, the line break is the 10th and the "l" the 11th,
  // so the rest of "long" is refused.
  input.limit = 11;
  Tap({});
  Hit(Key::Enter);
  Type("long");
  // A tap outside the field ends the input, as Enter does when there is one line.
  Tap({0, 500});
  EXPECT_EQ(Heard(), (Lines{"change 女Žofie <b\n", "change 女Žofie <b\nl", "end 女Žofie <b\nl"}));
}

TEST_F(Widgets, ADropdownOpensAboveEverything) {
  Object& o = Picture(top, "filter", {}, {200, 50});
  Object& list = Picture(o, "list", {0, -100}, {200, 150});
  Object& line = Picture(list, "line", {0, 50}, {200, 50});
  Box(line, "text", {}, {200, 50}).Add<Label>();
  auto& dropdown = o.Add<Dropdown>();
  dropdown.list = list;
  dropdown.line = line;
  list.SetActive(false);
  dropdown.SetOptions({"All", "Weapons", "Rings"});
  Hear(dropdown.onChange, "chosen");
  // Made after the list and lying over it from y -50 down. Unless the open list is raised above
  // it, the tap on an option would hit this picture.
  Picture(top, "cover", {0, -300}, {750, 500});
  Tap({});
  ASSERT_TRUE(dropdown.Opened());
  EXPECT_EQ(dropdown.Opened()->AllBelow<Label>().at(2)->text, "Rings");
  // The first line stands at -100 + 50 = -50 and each further one 50 lower, so -150 is the third
  // option, with index 2.
  Tap({0, -150});
  EXPECT_EQ(Heard(), Lines{"chosen 2"});
  EXPECT_FALSE(dropdown.Opened());
  Tap({});
  Tap({0, 300});  // beside it
  EXPECT_FALSE(dropdown.Opened());
  EXPECT_EQ(dropdown.Value(), 2);
  // Option 2 is gone with the new list, so the value falls back to 0, here without a report.
  dropdown.SetOptions({"One"}, true);
  EXPECT_EQ(dropdown.Value(), 0);
  EXPECT_EQ(Heard(), Lines{});
}

TEST_F(Widgets, LayoutsPlaceOnceAndLeaveTheRestToCode) {
  Object& page = Box(top, "page", {}, {400, 1000});
  page.Add<ColumnLayout>().spacing = 10;
  Object& panel = Box(page, "panel", {}, {400, 0});
  // Takes its height from its rows and counts them with their scale, so a row at half scale takes
  // half the room.
  auto& rows = panel.Add<ColumnLayout>();
  rows.fit = rows.scaled = true;
  // A child that fills its parent is a background: it gets no row of its own and adds nothing to
  // the height.
  Box(panel, "back", {}, {}).Fill();
  Object* row[3];
  for (auto*& r : row) r = &Box(panel, "row", {}, {300, 100});
  Anchoring wide;
  wide.size = {-20, 100};
  wide.stretch_x = true;
  row[0]->SetAnchoring(wide);
  Object& next = Box(page, "next", {}, {400, 50});
  LayOutNow(page);  // the inner one first
  EXPECT_EQ(panel.Size().y, 300);
  // The page's upper edge is at 500. Below it come the panel with 300, the spacing of 10 and half
  // of the 50 that this box is high.
  EXPECT_EQ(next.LocalPosition().y, 500 - 300 - 10 - 25);
  row[1]->SetLocalScale(Vec2{1, 0.5f});  // a part unfolds
  app.Step(0.02);
  EXPECT_EQ(next.LocalPosition().y, 500 - 250 - 10 - 25);
  // Code may move a child of a layout; it stays there until something the layout depends on
  // changes.
  next.SetLocalPosition({77, 0});
  app.Step(0.02);
  EXPECT_EQ(next.LocalPosition(), (Vec2{77, 0}));  // nothing has changed that it depends on
  // While the page's layout is off, the panel's own still works and shrinks to 100 + 50. The box
  // below stays at 77 until the page's layout is on again.
  page.Get<ColumnLayout>().SetEnabled(false);
  row[2]->SetActive(false);
  app.Step(0.02);
  EXPECT_EQ(panel.Size().y, 150);
  EXPECT_EQ(next.LocalPosition(), (Vec2{77, 0}));
  page.Get<ColumnLayout>().SetEnabled(true);
  app.Step(0.02);
  EXPECT_EQ(next.LocalPosition(), (Vec2{0, 500 - 150 - 10 - 25}));
}

TEST_F(Widgets, GridsRowsAndShapes) {
  // Three cells of 100 and two gaps of 10 fill the 320 exactly, so the fourth begins a second row
  // and the height is 210. Its centre is then at -160 + 50 and 105 - 110 - 50.
  Object& grid = Box(top, "grid", {}, {320, 500});
  auto& g = grid.Add<GridLayout>();
  g.spacing = {10, 10};
  g.fit = true;
  g.align = Align::Left;
  for (int i = 0; i < 4; ++i) Box(grid, "cell", {}, {100, 100});
  Object& row = Box(top, "row", {}, {320, 100});
  row.Add<RowLayout>().align = Align::Right;
  row.Get<RowLayout>().padding = {0, 0, 20, 0};
  Box(row, "back", {}, {0, 0}).Fill();
  Object& one = Box(row, "one", {}, {100, 40});
  Object& picture = Box(row, "picture", {500, 0}, {200, 10});
  // A hidden child takes no room. If it did, the box beside it would not end at the padding of 20
  // from the right edge.
  picture.SetActive(false);
  Object& cover = Box(grid, "cover", {}, {1, 1});
  cover.SetActive(false);
  auto& shape = Box(top, "ground", {}, {10, 10}).Add<AspectFitter>();
  // To cover the parent at a ratio of 1, the square takes the longer side of the screen, 1334.
  shape.mode = AspectMode::CoverParent;
  shape.ratio = 1;
  app.Step(0.02);
  EXPECT_EQ(grid.Size(), (Vec2{320, 210}));
  EXPECT_EQ(grid.children()[3]->LocalPosition(), (Vec2{-110, -55}));
  EXPECT_EQ(one.LocalPosition(), (Vec2{160 - 20 - 50, 0}));
  EXPECT_EQ(shape.object().Size(), (Vec2{1334, 1334}));
}

TEST_F(Widgets, ATextGivesItsBoxTheHeight) {
  Object& column = Box(top, "column", {}, {300, 0});
  column.Add<ColumnLayout>().fit = true;
  auto& label = Box(column, "text", {}, {300, 0}).Add<Label>();
  label.object().Add<TextFitter>().margin = {0, 10};
  Object& mark = Box(column, "mark", {}, {300, 20});
  label.text = "One line";
  LayOutNow(column);
  float one = column.Size().y;
  // The column holds the mark with 20, the margin with 10 and at least half a line of text.
  EXPECT_GT(one, 20 + 10 + label.size / 2);
  label.text = "This is longer and runs over several lines of its box";
  // The new text alone has to make the fitter and then the column work again; nothing here asks
  // for a layout.
  app.Step(0.02);
  EXPECT_GT(column.Size().y, one + label.size);
  EXPECT_FLOAT_EQ(mark.LocalRect().Min().y + mark.LocalPosition().y, column.LocalRect().Min().y);
}

TEST_F(Widgets, ATextThatWidensItsBoxIsNotMadeSmaller) {
  auto& label = Box(top, "price", {}, {10, 40}).Add<Label>();
  // The box has to be wide enough for the outline as well, or the text would be shrunk to fit and
  // its scale fall below 1.
  label.outline = 2.5f;
  label.wrap = false;
  label.text = "3";
  auto& fitter = label.object().Add<TextFitter>();
  fitter.width = true;
  fitter.height = false;
  app.Step(0.02);
  EXPECT_EQ(label.Layout().scale, 1);
}

TEST_F(Widgets, AScrolledRowStandsInTheMiddleWhileItFits) {
  Object& view = Picture(top, "view", {}, {400, 100});
  Object& row = Box(view, "row", {-50, 0}, {300, 100});
  auto& area = view.Add<ScrollArea>();
  area.horizontal = true;
  // Widths up to the view's 400 are centred. At 600 the row starts at its left end instead: 300 -
  // 200 = 100.
  for (const auto& [width, x] : {std::pair{300.f, 0.f}, {380, 0}, {600, 100}}) {
    row.SetSize({width, 100});
    app.Step(0.02);
    app.Step(0.02);
    EXPECT_FLOAT_EQ(row.LocalPosition().x, x) << width;
  }
}

TEST_F(Widgets, AScrollAreaGlidesSpringsBackAndTellsItsPlace) {
  Object& view = Picture(top, "view", {}, {400, 400});
  // 1000 units longer than the view, so its centre runs from -500, where the upper end shows and
  // the place is 1, to 500 at place 0.
  Object& content = Box(view, "content", {}, {400, 1400});
  auto& area = view.Add<ScrollArea>();
  app.Step(0.02);
  EXPECT_EQ(area.Place().y, 1);
  Swipe({0, 0}, {0, 100}, 5);
  float let_go = content.LocalPosition().y;
  EXPECT_GE(let_go, -500 + 100);
  // No finger is down any more: what moves the content on is the speed it had when let go.
  Play(1);
  EXPECT_GT(content.LocalPosition().y, let_go + 50);
  area.SetPlace({0, 0.5f});
  EXPECT_EQ(content.LocalPosition().y, 0);
  // Without inertia the content stops where the finger left it.
  area.inertia = false;
  Swipe({0, 0}, {0, -50}, 5);
  Play(1);
  EXPECT_FLOAT_EQ(content.LocalPosition().y, -50);
  area.SetPlace({0, 1});
  Finger(0, Touch::kBegan, {});
  // Pulling past the end moves the content by less than the finger's 100; once released, it
  // springs back to -500.
  Finger(0, Touch::kMoved, {0, -100});
  EXPECT_TRUE(area.Dragging());
  EXPECT_LT(content.LocalPosition().y, -500);
  EXPECT_GT(content.LocalPosition().y, -600);
  Finger(0, Touch::kEnded, {0, -100});
  Play(1);
  EXPECT_FLOAT_EQ(content.LocalPosition().y, -500);
  // One notch of the wheel moves the content by 120, from -500 to -380.
  App::State<Input>().Turned({0, -1}, {});
  Play(0.3);
  EXPECT_FLOAT_EQ(content.LocalPosition().y, -380);
  content.SetLocalPosition({0, 30});  // code may move it
  Play(0.1);
  EXPECT_FLOAT_EQ(content.LocalPosition().y, 30);
}

TEST_F(Widgets, TheJoystickFollowsTheLastFinger) {
  Object& ground = Picture(top, "ground", {}, {200, 200});
  Object& knob = Picture(ground, "knob", {}, {50, 50});
  auto& stick = ground.Add<Joystick>();
  stick.base = ground;
  stick.knob = knob;
  // The ground's half width of 100 counts as a full push, so a finger within 20 of the centre
  // gives no direction.
  stick.dead = 0.2f;
  Finger(1, Touch::kBegan, {50, 0});
  EXPECT_EQ(stick.Direction(), (Vec2{0.5f, 0}));  // the press counts as a drag
  // Far outside only the direction counts: 300 and 400 at a distance of 500 give 0.6 and 0.8, and
  // the knob stops at 80 of its 100.
  Finger(1, Touch::kMoved, {300, 400});
  EXPECT_FLOAT_EQ(stick.Direction().x, 0.6f);
  EXPECT_FLOAT_EQ(knob.LocalPosition().y, 80);
  // The newer finger takes over, and the next move of the first one changes nothing.
  Finger(2, Touch::kBegan, {0, -60});
  Finger(1, Touch::kMoved, {100, 0});
  EXPECT_FLOAT_EQ(stick.Direction().y, -0.6f);
  Finger(2, Touch::kMoved, {0, -10});
  EXPECT_EQ(stick.Direction(), Vec2{});
  Finger(2, Touch::kEnded, {0, -60});
  EXPECT_EQ(stick.Direction(), Vec2{});
  EXPECT_EQ(knob.LocalPosition(), Vec2{});
}

TEST_F(Widgets, ATapOnALinkNamesIt) {
  auto& label = Box(top, "text", {}, {600, 100}).Add<Label>();
  label.text = "Join us on <a=https://example.org>our page</a>";
  label.align = Align::Left;
  Hear(label.object().Add<Links>().onLink, "link");
  // The text starts at the box's left edge, -300, so this is where it ends. The link is its last
  // part, and 20 units before the end is inside it.
  float end = -300 + label.Layout().size.x;
  Tap({end - 20, 0});
  // Hits the first words, which are no link, so nothing is reported.
  Tap({-290, 0});
  EXPECT_EQ(Heard(), Lines{"link https://example.org"});
  Object& card = Box(top, "card", {}, {600, 100});
  Hear(card.Add<Button>().onClick, "card");
  label.object().SetParent(&card);
  Tap({-290, 0});  // beside the link it is the card that is tapped
  EXPECT_EQ(Heard(), Lines{"card "});
}
