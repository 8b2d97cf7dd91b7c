// The small components that templates carry, each in a template of its own.
#include "engine/assets/resources.h"
#include "engine/assets/template_search.h"
#include "engine/host/input.h"
#include "engine/ui/toggle.h"
#include "framework/art/debug_shapes.h"
#include "framework/art/visibility_parts.h"
#include "framework/objects/scene_pool.h"
#include "framework/start_scene.h"
#include "ui/framework/experience_scrollbar.h"
#include "ui/framework/scroll_draw.h"
#include "ui/framework/text_gradient.h"
#include "ui/framework/touch_delegate.h"

namespace {

// Tries small components one by one: timed showing, walking, pooling, hit areas, layout, touch,
// toggles and a prize track, along with the search tools for templates. A test usually describes
// its object as template text, lets Make build it, moves time on with Play and reads the result.
// Make gives each template a new numbered name and expects the resources to have noted no faults.
struct ArtistParts : Framework {
  Object& Make(const std::string& text) {
    auto& files = App::State<engine::Resources>();
    const std::string name = "Sample" + std::to_string(++made);
    files.Write(name, text);
    const engine::Prefab prefab = files.Get(name);
    EXPECT_THAT(files.faults, testing::IsEmpty());
    return prefab.New();
  }
  int made = 0;
};

}  // namespace

TEST_F(ArtistParts, ShowAndHideByTime) {
  const struct {
    const char* text;
    const char* expected;  // whether the child "A" is active, every half second from 0.25 s on
  } cases[] = {
      {"+DelayObjectChangeShow DelayShowObj=@A\n  - A\n", "001111"},
      {"+ObjectShowHide TargetObject=@A show=true HideTime=0.5\n  - A\n", "110110"},
      {"+ObjectShowHide TargetObject=@A show=true HideTime=0\n  - A\n", "110000"},
      {"+RandomActive delayFixed=0.5 RandomTime=0,0 objList=[@B @A]\n  - B off\n  - A off\n", "001111"},
      {"+ArtEffect Duration=2\n  - A\n", "111100"},
  };
  for (auto& c : cases) {
    // Held by a Ref and tested before use, as the component may remove the child; a child that is
    // gone counts as hidden.
    const Ref<Object> child = Make(c.text).Child("A");
    std::string seen;
    for (int i = 0; i < 6; ++i) {
      // Samples fall at 0.25 s, 0.75 s and so on, away from changes at full half seconds. With
      // HideTime=0.5 the child is seen twice, missed once and seen again: "110110".
      Play(i == 0 ? 0.25 : 0.5, 0.01);
      seen += child && child->Active() ? '1' : '0';
    }
    EXPECT_EQ(seen, c.expected) << c.text;
  }
}

TEST_F(ArtistParts, AWalkerRestsAtTheEndOfItsPathAndReturns) {
  Object& walker = *Make(
                        "+Camera\n  - Walker +SceneMotionObject WaitTime=2,2 PerTime=1\n"
                        "    pathNodes.0\n    pathNodes.1 @4,0\n")
                        .Child("Walker");
  // A rest of 2 s and a walk of 1 s make 3 s for each way, so the walker is at 4 after 3 s and
  // back at 0 before 6.5 s.
  Play(3);
  EXPECT_FLOAT_EQ(walker.Position().x, 4);
  Play(3.5);
  EXPECT_FLOAT_EQ(walker.Position().x, 0);
}

TEST_F(ArtistParts, APooledObjectReturnsByItselfAndIsReused) {
  auto& pool = Object::New("Pool").Add<GameObjectPool>();
  auto& spark = Object::New("Spark", nullptr, false).Add<AutoDestory>();
  spark.pool = true;
  PoolObj& first = pool.Get(spark, {3, 4});
  // The first object is still in use, so the pool must hand out another. After 1.2 s it is
  // switched off but not destroyed, which keeps the reference valid for the last check.
  EXPECT_NE(&pool.Get(spark, {}), &first);
  Play(1.2);
  EXPECT_FALSE(first.object().Active());
  EXPECT_EQ(&pool.Get(spark, {}), &first);
}

TEST_F(ArtistParts, AttackAreas) {
  Object& attacker = Object::New("Attacker");
  Object& target = Object::New("Target");
  // The first point lies about 4.4 from the attacker, too far for the sector's 4 but inside the
  // rectangle. The last lies at exactly 4 and is in neither.
  const std::tuple<Vec2, bool, bool> cases[] = {
      {{-4, 1.9f}, true, false}, {{1, 0}, false, false}, {{-1, 1.9f}, true, true}, {{0, 4}, false, false}};
  for (auto [at, in_rectangle, in_sector] : cases) {
    target.SetPosition(at);
    EXPECT_EQ(DrawRectangDetect::RectAttackJubge(attacker, target, 4, 2), in_rectangle) << at.ToText();
    EXPECT_EQ(SectorDetect::UmbrellaAttact(attacker, target, 60, 4), in_sector) << at.ToText();
  }
}

TEST_F(ArtistParts, SizesFillsAndShades) {
  Object& group = Make(
      "+SyncLayoutGroup 10x10 type=Vertical AutoGet=true Spacing=10 offset=20 selfTf=@A\n"
      "  - A 10x10\n");
  // A takes the group's size but must not be counted as its child. B and C give 100 + 50, plus 10
  // of spacing for each and the offset of 20, which is 190.
  group.Child("A")->SetParent(&Object::New("Elsewhere"));
  Object::New("B", &group).SetSize({10, 100});
  Object::New("C", &group).SetSize({10, 50});
  Play(0.1);
  EXPECT_EQ(App::State<engine::Scene>().world().Child("Elsewhere/A")->Size().y, 190);

  auto& bars =
      Make("+ExperienceScrollbar\n  OriginalScrollbar\n  GreenScrollbar\n").Get<ExperienceScrollbar>();
  bars.SetValue(50, 100, 60, 60);
  EXPECT_EQ(std::pair(bars.OriginalScrollbar->fill, bars.GreenScrollbar->fill), std::pair(0.0f, 0.6f));

  auto& text = Make("+UI_TextGradient BlendMode=Override Offset=0.5\n").Get<UI_TextGradient>();
  // The offset of 0.5 moves the gradient: position 0.2 falls before its start and stays 0, while
  // position 1 gets the middle, about 128.
  EXPECT_EQ(text.Shade({}, {0.2f, 0}).r, 0);
  EXPECT_NEAR(text.Shade({}, {1, 0}).r, 128, 1);
}

TEST_F(ArtistParts, TouchGestures) {
  // A move of 5 still counts as a click, while one of 30 does not, and sideways it starts no
  // vertical drag. A touch that begins at 90, outside the area's half width of 50, tells nothing
  // even when it ends in the middle.
  const struct {
    const char* direction;
    Vec2 from, to;
    const char* events;
  } cases[] = {
      {"Both", {}, {5, 0}, "begin drag end click "},
      {"Vertical", {}, {30, 0}, "begin move end "},
      {"Both", {90, 0}, {}, ""},
  };
  for (auto& c : cases) {
    Object& area =
        Make(std::string("+UITouchDelegate 100x100 EnableTouch=true dragDirection=") + c.direction + "\n");
    auto& touch = area.Get<UITouchDelegate>();
    std::string events;
    for (auto [event, name] : {std::pair{&touch.TouchBegin, "begin "},
                               {&touch.DragBegin, "drag "},
                               {&touch.TouchMove, "move "},
                               {&touch.TouchEnd, "end "},
                               {&touch.Click, "click "}})
      event->Add(touch, [&events, name](Vec2) { events += name; });
    Play(0.1);
    for (auto phase : {engine::Touch::kBegan, engine::Touch::kMoved, engine::Touch::kEnded}) {
      App::State<engine::Input>().Touched(0, phase == engine::Touch::kBegan ? c.from : c.to, phase);
      Play(0.1);
    }
    EXPECT_EQ(events, c.events);
    // Removed at once, so that the next case's touches meet only their own area.
    area.DestroyNow();
  }
}

TEST_F(ArtistParts, ToolsFindClassesPathsAndReferencesInATemplate) {
  auto& files = App::State<engine::Resources>();
  files.Write("Panel",
              "+ObjectShowHide TargetObject=@Icon\n  - Row +SyncImageTextSize image=@Icon\n"
              "    - Icon +Image\n");
  const engine::Prefab panel = files.Get("Panel");
  EXPECT_EQ(FindObjectsWithClass(*panel.root, "Image"), StringList{"Panel/Row/Icon"});
  // A path begins with the root's own name, so another first name finds nothing.
  EXPECT_EQ(FindObjectAtPath(*panel.root, "Other/Row"), nullptr);
  EXPECT_EQ(
      engine::WriteRecord(FindReferences(*panel.root, *FindObjectAtPath(*panel.root, "Panel/Row/Icon"))),
      R"({"Panel":["TargetObject"],"Panel/Row":["image"]})");

  Object& twins = panel.New();
  // Adds a second Row, the only one with a Deep below it. The search must not give up at the first
  // Row.
  Object::New("Deep", &Object::New("Row", &twins));
  EXPECT_NE(FindObjectAtPath(twins, twins.name + "/Row/Deep"), nullptr)
      << "below the second of two namesakes";
}

TEST_F(ArtistParts, AGroupThatKeepsOneToggleOn) {
  auto& group =
      Make("+ToggleGroup keepsOne=true\n  - A +LogicToggle offShowList=[@Note]\n  - B +Toggle\n  - Note\n")
          .Get<engine::ToggleGroup>();
  Play(0.1);
  ASSERT_EQ(group.Chosen(), group.Members()[0].Get());
  // The group refuses to let its last toggle go off, so Note stays hidden. Only SetAllTogglesOff
  // gets past that rule, and then A shows its offShowList.
  group.Chosen()->Set(false);
  EXPECT_TRUE(group.Chosen());
  EXPECT_FALSE(group.object().Child("Note")->Active());
  group.SetAllTogglesOff();
  EXPECT_FALSE(group.Chosen());
  EXPECT_TRUE(group.object().Child("Note")->Active());
}

TEST_F(ArtistParts, APrizeTrackStopsOnTheChosenItem) {
  auto& track = Make(
                    "+ScrollDraw RealIndexOffset=1 AniPosition=[0,0 10,0 20,0 30,0]\n"
                    "  Items.0\n  Items.1\n  Items.2\n")
                    .Get<ScrollDraw>();
  // The first and the last item must both come to rest at x = 10, the entry of AniPosition that
  // RealIndexOffset=1 points to. The second draw starts from where the first one left the track.
  for (int32_t index : {0, 2})
    EXPECT_NEAR(engine::Finish(track.StartDraw(index))->LocalPosition().x, 10, 0.5);
}
