// Fingers: who is touched, who hears of it, what stands in the way.
#include "engine/ui/button.h"
#include "engine/ui/press.h"
#include "engine/ui/stray_taps.h"
#include "engine/ui_fixture.h"

using namespace engine;

namespace {

// Shared by the recorders of a test, so it shows the order across objects; it outlives a test and
// is cleared by the fixture.
std::vector<std::string> heard;
class PointerRecorder : public Component, public PointerTarget {
 public:
  int wants = kPress | kClick;
  bool sideways = false;
  int Wants() const override { return wants; }
  void OnPress(const Pointer& p) override { Say("press", p); }
  void OnExit(const Pointer& p) override { Say("exit", p); }
  void OnRelease(const Pointer& p) override { Say("release", p); }
  bool OnClick(const Pointer& p) override { return Say("click", p), true; }
  // Without sideways any direction is followed; with it, only one that is more across than up.
  bool Follows(Vec2 way) const override { return !sideways || std::abs(way.x) > std::abs(way.y); }
  void OnDragStart(const Pointer& p) override { Say("start", p); }
  void OnDrag(const Pointer& p) override { Say("drag", p); }
  void OnDragEnd(const Pointer& p) override { Say("end", p); }

 private:
  void Say(const char* what, const Pointer& p) {
    // Finger 0 goes unnamed: finger 1 on stick gives stick1 press, finger 0 on button gives button
    // press.
    heard.push_back(object().name + (p.id ? std::to_string(p.id) : "") + " " + what);
  }
};
class Screen1 : public Component {
 public:
  std::vector<int> pressed;
  void OnClickItem(int which) { pressed.push_back(which); }
  DESCRIBE()
  ACTIONS(OnClickItem)
};
REGISTER(Screen1);

struct Pointing : Touching {
  Pointing() { heard.clear(); }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }
};
using Lines = std::vector<std::string>;

}  // namespace

TEST_F(Pointing, FindsTheFrontObjectThroughMasksGroupsAndForms) {
  Object& back = Picture(top, "back", {}, {700, 1000});
  Object& view = Box(back, "view", {0, 100}, {200, 200});
  view.clips = true;
  Object& group = Box(view, "group", {0, 0}, {0, 0});  // children reach beyond it
  group.alpha = 0;
  // Turned by 90 degrees it is 100 wide and 300 high around (50, 100), so it spans x 0 to 100 and
  // y -50 to 250. The view cuts y to 0 to 200: a finger at 190 meets it, one at 210 meets back.
  Object& ghost = Picture(group, "ghost", {50, 0}, {300, 100});
  ghost.SetLocalAngle(90);
  Object& front = Box(top, "front", {}, {750, 1334});  // a form without a picture of its own
  Object& window = Picture(front, "window", {0, -300}, {100, 100});
  Picture(window, "decor", {}, {50, 50}).Get<Graphic>().catches = false;
  Object& flat = Picture(front, "flat", {}, {700, 1000});
  // With no height it cannot be touched, or it would hide back everywhere.
  flat.SetLocalScale(Vec2{1, 0});
  struct {
    Vec2 at;
    Object* found;
  } cases[] = {
      {{50, 100}, &ghost},  // seen through the group, though it is drawn with alpha 0
      {{50, 190}, &ghost},  // turned by a quarter
      {{50, 210}, &back},   // cut off by the view
      {{-50, 100}, &back},  // beside the turned one
      {{0, -300}, &window}, {{0, 600}, nullptr},
  };
  for (auto& c : cases) EXPECT_EQ(ObjectAt(c.at), c.found) << c.at.ToText();
  EXPECT_EQ(ObjectsAt({50, 100}), (std::vector<Object*>{&ghost, &back}));
  ghost.SetActive(false);
  EXPECT_EQ(ObjectAt({50, 100}), &back);
}

TEST_F(Pointing, TwoFingersPressTwoThings) {
  Box(top, "stick", {-200, 0}, {100, 100}).Add<PointerRecorder>().wants =
      PointerTarget::kPress | PointerTarget::kDragAtOnce;
  Box(top, "skill", {200, 0}, {100, 100}).Add<PointerRecorder>();
  Finger(1, Touch::kBegan, {-200, 0});
  Finger(2, Touch::kBegan, {200, 0});
  // A move by 1 is enough, as stick asks for the drag at once; it does not ask for clicks and gets
  // none.
  Finger(1, Touch::kMoved, {-199, 0});
  Finger(2, Touch::kEnded, {200, 0});
  Finger(1, Touch::kEnded, {-199, 0});
  EXPECT_EQ(Heard(), (Lines{"stick1 press", "skill2 press", "stick1 start", "stick1 drag", "skill2 release",
                            "skill2 click", "stick1 release", "stick1 end"}));
}

TEST_F(Pointing, ADragThatStartsOnAButtonGoesToTheAreaAroundIt) {
  Object& page = Box(top, "page", {}, {600, 600});
  page.Add<PointerRecorder>().wants = PointerTarget::kDrag;
  Object& row = Box(page, "row", {}, {500, 200});
  row.Add<PointerRecorder>().wants = PointerTarget::kDrag;
  row.Get<PointerRecorder>().sideways = true;
  Object& button = Box(row, "button", {}, {100, 100});
  button.Add<PointerRecorder>();
  Finger(0, Touch::kBegan, {});
  Finger(0, Touch::kMoved, {0, 5});  // still a tap
  EXPECT_EQ(Heard(), Lines{"button press"});
  // The way leads up more than across, so row, which follows only sideways, leaves the drag to
  // page. The button is released without a click.
  Finger(0, Touch::kMoved, {2, 20});
  Finger(0, Touch::kEnded, {0, 0});  // over the button again, yet no click
  EXPECT_EQ(Heard(), (Lines{"button release", "page start", "page drag", "page drag", "page end"}));
  Finger(0, Touch::kBegan, {});
  Finger(0, Touch::kMoved, {20, 2});
  EXPECT_EQ(Heard(), (Lines{"button press", "button release", "row start", "row drag"}));
  Finger(0, Touch::kCancelled, {20, 2});
  // With nobody left to drag, the button keeps the finger. It ends 50 from the middle, so 80 is an
  // exit, and the release is no click.
  page.Get<PointerRecorder>().SetEnabled(false);
  row.Get<PointerRecorder>().SetEnabled(false);
  Heard();
  Finger(0, Touch::kBegan, {});
  Finger(0, Touch::kMoved, {80, 0});
  Finger(0, Touch::kEnded, {80, 0});
  EXPECT_EQ(Heard(), (Lines{"button press", "button exit", "button release"}));
}

TEST_F(Pointing, AButtonThatShrinksUnderTheFingerIsStillTappedAtItsRim) {
  Picture(top, "behind", {}, {700, 700});
  Object& o = Picture(top, "button", {}, {200, 100});
  auto& button = o.Add<Button>();
  int clicks = 0;
  button.onClick.Added.Add(o, [&](const std::string&) { ++clicks; });
  // One unit inside the corner of the 200 by 100 picture. Once the button has shrunk, its drawn
  // edge may lie further in than the finger, and the tap must count all the same.
  Finger(0, Touch::kBegan, {99, 49});
  EXPECT_LT(o.LocalScale().x, 1);
  Finger(0, Touch::kMoved, {98, 48});
  EXPECT_LT(o.LocalScale().x, 1);
  Finger(0, Touch::kEnded, {98, 48});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(o.LocalScale(), (Vec2{1, 1}));
  Finger(0, Touch::kBegan, {});
  Picture(top, "lock", {}, {750, 1334});  // comes between the press and the release
  // The lock is now in front, so the release does not count as a click.
  Finger(0, Touch::kEnded, {});
  EXPECT_EQ(clicks, 1);
}

TEST_F(Pointing, PressSaysWhatIsInTheWay) {
  Object& form = Box(top, "UIShop", {}, {750, 1334});
  auto& screen = form.Add<Screen1>();
  Object& view = Box(form, "view", {}, {600, 600});
  view.clips = true;
  std::vector<Object*> items;
  for (int i = 0; i < 3; ++i) {
    // The middles lie at 200, -150 and -500. The view shows -300 to 300, so the third item is
    // outside it and the first two are within.
    items.push_back(&Picture(view, "item" + std::to_string(i), {0, 200.0f - 350 * float(i)}, {200, 100}));
    items[i]->Add<Button>().onClick.FromText("OnClickItem(" + std::to_string(i) + ")");
  }
  // Turns the refusal into its text; an empty one means that the press went through.
  auto why = [&](std::string_view value) -> std::string {
    try {
      Press("OnClickItem", value);
      return "";
    } catch (const std::runtime_error& e) {
      return e.what();
    }
  };
  Picture(*items[0], "badge", {}, {30, 30}).Add<Button>();  // in the middle: the finger goes beside it
  EXPECT_EQ(why("0"), "");
  EXPECT_EQ(screen.pressed, std::vector<int>{0});
  EXPECT_EQ(why("2"), "OnClickItem(2): 'UIShop/view/item2' lies outside 'UIShop/view'");
  EXPECT_EQ(why("7"), "OnClickItem(7): no widget carries it");
  items[1]->Get<Button>().enabled = false;
  EXPECT_EQ(why("1"), "OnClickItem(1): 'UIShop/view/item1' is disabled");
  EXPECT_FALSE(Click(*items[1]));
  items[1]->SetActive(false);
  // item1 is both disabled and hidden now, and hidden is named first.
  EXPECT_EQ(why("1"), "OnClickItem(1): 'UIShop/view/item1' is hidden");
  Object& box = Picture(top, "UITip", {}, {750, 1334});
  EXPECT_EQ(why("0"), "OnClickItem(0): 'UIShop/view/item0' is covered by 'UITip'");
  EXPECT_TRUE(Click(*items[0]));  // for this one alone
  box.Destroy();
  items[0]->SetLocalPosition({2000, 0});
  EXPECT_EQ(why("0"), "OnClickItem(0): 'UIShop/view/item0' lies outside the screen");
  EXPECT_EQ(screen.pressed, (std::vector<int>{0, 0}));
}

TEST_F(Pointing, TheBackKeyTapsTheNewestButtonThatIsStillShown) {
  Object *shop = &Box(top, "shop", {}, {50, 50}), *tip = &Box(top, "tip", {}, {50, 50});
  for (Object* o : {shop, tip}) {
    o->Add<PointerRecorder>();
    o->Add<BackKey>();
  }
  auto back = [&] {
    App::State<Input>().KeyDown(Key::Back);
    app.Step(0.02);
    App::State<Input>().KeyUp(Key::Back);
    return Heard();
  };
  // tip was added last and would answer first, so it is hidden to let shop have the key.
  tip->SetActive(false);
  EXPECT_EQ(back(), Lines{"shop click"});
  EXPECT_EQ(back(), Lines{"shop click"});  // one that only goes a step on answers again
  tip->SetActive(true);
  Object& overlay = Box(top, "overlay", {}, {750, 1334});
  // While it is shown the key does nothing at all, rather than reaching the buttons.
  overlay.Add<BlocksBackKey>();
  EXPECT_EQ(back(), Lines{});
  overlay.SetActive(false);
  EXPECT_EQ(back(), Lines{"tip click"});
  for (Object* o : {shop, tip}) o->SetActive(false);
  EXPECT_EQ(back(), Lines{});
}

TEST_F(Pointing, ADoubleTapIsNotForWhatHasTakenThePlace) {
  for (const char* name : {"below", "button"})
    Picture(top, name, {}, {200, 200}).Add<PointerRecorder>().wants = PointerTarget::kClick;
  for (int tap = 0; tap < 2; ++tap) Tap({});
  EXPECT_EQ(Heard(), Lines({"button click", "button click"}));
  top.children().back()->SetActive(false);
  // Follows the last tap at once and near its place, where below now lies open; it is dropped.
  // After half a second below gets its taps.
  Tap({5, 5});
  EXPECT_EQ(Heard(), Lines());
  Play(0.5);
  Tap({5, 5});
  EXPECT_EQ(Heard(), Lines({"below click"}));
}

TEST_F(Pointing, ARunOfTapsDoesNotReachWhatLayBelowTheWindowOrPanelItHasClosed) {
  auto open = [&](const char* name) {
    Object& window = Picture(top, name, {}, {200, 200});
    window.Add<PointerRecorder>().wants = PointerTarget::kClick;
    return Ref<Object>(window);
  };
  auto tap = [&](int times) {
    for (; times > 0; --times) {
      // Taps 0.2 seconds apart keep the run going: six of them last over a second, and below still
      // gets none.
      Tap({5, 5});
      Play(0.2);
    }
    return Heard();
  };
  open("below");
  const Ref<Object> question = open("question");
  EXPECT_EQ(tap(1), Lines{"question click"});
  question->Destroy();
  EXPECT_EQ(tap(6), Lines());
  const Ref<Object> news = open("news");  // what opens on top may have them once he can have seen it
  // Of three taps on news one counts; those too soon after it opened are lost.
  EXPECT_EQ(tap(3), Lines{"news click"});
  news->Destroy();
  EXPECT_EQ(tap(6), Lines());
  // With the 0.2 after the last tap this makes half a second of quiet, and the run is over.
  Play(0.3);
  EXPECT_EQ(tap(1), Lines{"below click"});
}

TEST_F(Pointing, WhatComesByItselfTakesNoTapsThatWereMeantForWhatItCovers) {
  const auto add = [&](const char* name, Vec2 at) {
    Object& o = Picture(top, name, at, {200, 200});
    o.Add<PointerRecorder>().wants = PointerTarget::kClick;
    return Ref<Object>(o);
  };
  add("gun", {});
  add("shop", {300, 0});
  const auto nothing = [] {};
  struct Case {
    const char* what;
    double after;  // the last click, in seconds
    std::function<void()> told;
    Lines taken;
    Vec2 at{};  // of the page; the gun is in the middle
  };
  const Case cases[] = {
      {"the answer to a click", 0.1, nothing, {"page click"}},
      {"a page over the fight", 1, nothing, {}},
      {"a pop-up after another one", 0.1, NoteUnasked, {}},
      {"a page over the open field", 1, NoteUnasked, {}, {-300, 0}},
      {"a page that was slow to load", 1, [] { NoteAnswer(Now().real - 0.9); }, {"page click"}}};
  for (const Case& c : cases) {
    // A click on shop, beside the gun, sets the time from which after counts, and what it wrote is
    // thrown away before the page opens.
    Tap({300, 0});
    Play(c.after);
    Heard();
    // Tells where the page comes from. In the last row the answer is dated 0.9 seconds back, which
    // is 0.1 after the click, so the page counts as asked for although it took a second.
    c.told();
    const Ref<Object> page = add("page", c.at);
    Tap(c.at);
    EXPECT_EQ(Heard(), c.taken) << c.what;
    // After half a second page takes its tap in all the rows, whoever opened it.
    Play(0.5);
    Tap(c.at);
    EXPECT_EQ(Heard(), Lines{"page click"}) << c.what;
    page->Destroy();
    Play(1);
  }
}

TEST_F(Pointing, WhoHasGotATapThroughACoverGetsTheNextOneToo) {
  struct Cover : Component, PointerTarget {
    Ref<Object> explained;
    int Wants() const override { return kClick; }
    bool OnClick(const Pointer&) override {
      object().SetActive(false);
      return Click(*explained);
    }
  };
  Object& button = Picture(top, "button", {}, {200, 200});
  button.Add<PointerRecorder>().wants = PointerTarget::kClick;
  Picture(top, "cover", {}, {750, 1334}).Add<Cover>().explained = button;
  // The second tap finds the button where the cover was. It is not dropped as in the double tap
  // above, because the first one reached this same button.
  for (int tap = 0; tap < 2; ++tap) Tap({});
  EXPECT_EQ(Heard(), Lines({"button click", "button click"}));
}
