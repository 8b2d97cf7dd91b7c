// The game's buttons and toggles.
#include "engine/assets/resources.h"
#include "engine/ui/press.h"
#include "engine/ui_fixture.h"
#include "framework/build_settings.h"
#include "ui/framework/hide_objs_by_gm.h"
#include "ui/framework/motion_widgets.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/framework/ui_toggle_image.h"

namespace {

struct Controls : Touching {
  // Writes the text as a prefab, builds it under the top object and plays one short moment. The
  // path is the same each time, so a later call replaces the text of an earlier one. The first
  // fault is read only if the check fails, so an empty list does no harm.
  Object& New(const std::string& text) {
    auto& files = App::State<engine::Resources>();
    files.Write("ui/Tested", text);
    Object& o = files.Get("ui/Tested").New(&top);
    EXPECT_TRUE(files.faults.empty()) << files.faults[0];
    Play(0.02);
    return o;
  }
};

}  // namespace

TEST_F(Controls, AButtonTakesOneClickInHalfASecond) {
  Object& o = New("<GoldButton");
  auto& button = o.Get<UILogicButton>();
  int clicks = 0;
  button.onClick.Added.Add(button, [&](const std::string&) { ++clicks; });
  Tap({0, 0});
  // The second tap comes 0.3 seconds after the first and is dropped. Another 0.5 seconds make the
  // button ready again.
  Play(0.3);
  Tap({0, 0});
  EXPECT_EQ(clicks, 1);
  Play(0.5);
  // A tap at the very edge counts, although the button gives way.
  const Vec2 edge{118, 0};
  Finger(0, engine::Touch::kBegan, edge);
  Play(0.2);
  // At a scale of 0.8 an edge at 118 draws in to about 94, so the finger is lifted at 119, outside
  // the shrunken button, and still clicks.
  EXPECT_NEAR(o.LocalScale().x, 0.8f, 1e-4f);
  Finger(0, engine::Touch::kEnded, edge + Vec2{1, 1});
  EXPECT_EQ(clicks, 2);
  Play(0.2);
  EXPECT_EQ(o.LocalScale(), (Vec2{1, 1}));
  Play(0.5);
  const Vec2 size = o.Size();
  Finger(0, engine::Touch::kBegan, {});
  Play(0.1);
  o.SetSize({3000, 3000});  // the display turns under the finger, and the button fills it
  Finger(0, engine::Touch::kCancelled, {});
  Play(0.1);
  EXPECT_EQ(o.LocalScale(), (Vec2{1, 1}));
  o.SetSize(size);
  for (int finger : {0, 1}) {  // two fingers, and it goes away under them
    Finger(finger, engine::Touch::kBegan, {});
    Play(0.1);
  }
  // Going inactive must restore the size at once, as no time is played before the check. The
  // fingers are cancelled only after the button is back, and must not count as clicks.
  o.SetActive(false);
  EXPECT_EQ(o.LocalScale(), (Vec2{1, 1}));
  o.SetActive(true);
  for (int finger : {0, 1}) Finger(finger, engine::Touch::kCancelled, {});
  button.SetButtonState(false);
  engine::Press(o);  // grey, yet it answers
  // Two taps and this press make three, so none of the cancelled touches has clicked.
  EXPECT_EQ(clicks, 3);
  button.enabled = false;
  // Lets the half second pass, so that the refusal comes from the disabled button and not from the
  // pause after a click.
  Play(0.5);
  EXPECT_THROW(engine::Press(o), std::exception);
}

TEST_F(Controls, AButtonHeldDownRepeatsAndIsNoClick) {
  Object& o = New("<PlainButton");
  auto& button = o.Get<UILogicButton>();
  std::string heard;
  auto hear = [&](engine::Handlers& to, const char* what) {
    to.Added.Add(button, [&heard, what](const std::string&) { heard += what; });
  };
  hear(button.onClick, "click");
  hear(button.onContinuousLongClick, "+");
  hear(button.onEndLongClick, "end");
  Finger(0, engine::Touch::kBegan, {});
  // Nothing is heard after 1.4 seconds, one repeat by 2.2, and at least five by 2.4: the repeats
  // follow quickly once they have begun.
  Play(1.4);
  EXPECT_EQ(heard, "");
  Play(0.8);
  EXPECT_EQ(heard, "+");
  Play(0.2);
  EXPECT_GT(heard.size(), 4u);
  heard.clear();
  Finger(0, engine::Touch::kEnded, {});
  EXPECT_EQ(heard, "end");
  Tap({});
  // A short tap raises the end of the press before the click. After a long press the end comes
  // alone.
  EXPECT_EQ(heard, "endclick");
}

TEST_F(Controls, OneTabIsLitAndItsPageShows) {
  Object& o =
      New("700x290\n"
          "  - Tabs +ToggleGroup 700x90\n"
          "    - 1 <Tab @-240,0 isOn=true mark=@A\n"
          "    - 2 <Tab mark=@B\n"
          "  - A 10x10\n"
          "  - B 10x10\n");
  std::string chosen;
  // Tells the sprite of each tab, the page that shows, and the tabs chosen since the last call.
  // Reading the choices also empties them.
  auto seen = [&] {
    std::string all;
    for (auto& tab : o.Child("Tabs")->children()) all += tab->Get<engine::Image>().sprite.name + " ";
    for (auto* page : {"A", "B"}) all += o.Child(page)->Active() ? page : "";
    return all + std::exchange(chosen, "");
  };
  // These handlers join after the first tab has been lit, so the first result names no choice.
  for (auto& tab : o.Child("Tabs")->children())
    tab->Get<UIToggleImage>().onChosen.Added.Add(*tab,
                                                 [&](const std::string&) { chosen += " " + tab->name; });
  EXPECT_EQ(seen(), "tab_on tab A");
  // The middle of the screen is the second tab, as the first stands 240 to the left. Tapping it
  // again changes nothing and reports nothing.
  Tap({});
  EXPECT_EQ(seen(), "tab tab_on B 2") << "the old one does nothing";
  Tap({});
  EXPECT_EQ(seen(), "tab tab_on B");
}

TEST_F(Controls, APanelIgnoresTapsWhileItMoves) {
  Object& o =
      New("+UIShowObjByScale 100x100 sprite=tile onClick=OnClickObj\n"
          "  Root 50x50 off\n");
  auto& panel = o.Get<UIShowObjByScale>();
  // The result tells whether the click was taken. A second one during the movement is refused, and
  // after 0.2 seconds the panel is open at full size.
  EXPECT_TRUE(panel.OnClickObj());
  EXPECT_FALSE(panel.OnClickObj());
  Play(0.2);
  EXPECT_EQ(panel.Root->LocalScale(), (Vec2{1, 1}));
  EXPECT_TRUE(panel.OnClickObj());
  // The panel is switched off in the middle of closing. It must come back closed and ready for a
  // click, not stuck in its movement.
  Play(0.04);
  o.SetActive(false);
  o.SetActive(true);
  EXPECT_FALSE(panel.Root->Active());
  EXPECT_TRUE(panel.OnClickObj());
}

TEST_F(Controls, DevelopersHideTheInterface) {
  using Type = HideObjsByGM::HideType;
  App::State<BuildSettings>().GM = true;
  HideObjsByGM::Hide(Type::Main, true);  // before it is there
  Object& o =
      New("+HideObjsByGM hideType=Main objs=[@Bar] imgs=[@Icon]\n"
          "  - Bar sprite=tile\n"
          "  - Icon sprite=coin\n");
  auto seen = [&] {
    return std::pair(o.Child("Bar")->Active(), o.Child("Icon")->Get<engine::Image>().color.a);
  };
  // Objects are switched off, while images stay active and only become transparent.
  EXPECT_EQ(seen(), std::pair(false, uint8_t(0)));
  // Hiding another type must not touch this one, and showing it again restores both the object and
  // the image.
  HideObjsByGM::Hide(Type::Battle, true);
  HideObjsByGM::Hide(Type::Main, false);
  EXPECT_EQ(seen(), std::pair(true, uint8_t(255)));
}
