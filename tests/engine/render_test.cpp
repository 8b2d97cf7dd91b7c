// What is drawn: places, colours, order, and in how many calls.
#include "engine/assets/content_index.h"
#include "engine/assets/resources.h"
#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/render/atlas.h"
#include "engine/render/gallery.h"
#include "engine/render/letter_colors.h"
#include "engine/render/prepare_art.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui_fixture.h"

using namespace engine;

namespace {

// A test builds its objects under the interface or the world, calls Take() and then probes single
// pixels with At(). The snapshot is as large as the canvas, 750 by 1334, so one canvas unit is one
// pixel and the probes can be worked out by hand.
struct Drawing : Touching {
  Snapshot snapshot{750, 1334};

  // Hands back the Image so that a test can go on to set its colour, order or fill; the object
  // itself is reached through object().
  Image& Sprite(Object& in, const char* sprite, Vec2 at, Vec2 size) {
    Image& image = Picture(in, sprite, at, size).Get<Image>();
    image.sprite = {sprite};
    return image;
  }
  // The pixel at a place of the canvas, red, green and blue in one number.
  uint32_t At(Vec2 canvas) const { return shot->At(int(375 + canvas.x), int(667 - canvas.y)) & 0xffffff; }
  // At() reads the picture taken last, so whatever a test changes shows up only after another
  // Take().
  void Take() { shot = &snapshot.Take(); }
  // Null until the first Take(), and At() follows it unchecked. The canvas has its origin in the
  // middle with y upwards, the pixels in the top left corner with y downwards: (48, 48) is read at
  // pixel (423, 619).
  const Pixels* shot = nullptr;
  // The background where nothing is drawn, without its alpha, since At() masks that away.
  static constexpr uint32_t kNothing = 0x080b1a, kWhite = 0xffffff;
};

}  // namespace

// The sprites stand 200 units apart and are 100 wide, so one picture shows every effect without
// one touching the next.
TEST_F(Drawing, EffectsReachTheRightPixels) {
  auto white = [&](Vec2 at) -> Image& { return Sprite(top, "white", at, {100, 100}); };
  white({0, 0});
  // A corner of the turned square now points up and reaches 50 * 1.414 = 70.7 above the middle. So
  // 65 above it is white, while (46, 46) from the middle, inside the unturned square, is empty.
  white({0, 200}).object().SetLocalAngle(45);
  // The cosine of 60 degrees is 0.5, so the sprite reaches 25 to each side instead of 50: 20 is
  // inside, 30 outside.
  white({0, 400}).object().SetTurned(60);  // half as wide
  // Blended with the background, so it is checked with a tolerance below and not in the table.
  white({0, -200}).object().alpha = 0.5f;
  Object& frame = Box(top, "frame", {0, -400}, {100, 50});
  // The frame cuts its 200 by 200 child down to its own 100 by 50, which leaves x from -50 to 50
  // and y from -425 to -375.
  frame.clips = true;
  Sprite(frame, "white", {}, {200, 200});
  // A quarter of the sprite is shown, and the direction says from which side. The direction goes
  // to the last child of top, which is the sprite that white() has just added, so nothing may be
  // added between the two lines.
  auto filled = [&](Vec2 at, int direction) {
    white(at).fill = 0.25f;
    top.children().back()->Get<Image>().direction = direction;
  };
  // With 1 the fill starts at the left edge: the sprite begins at -250, so it is white up to -225,
  // and -230 is filled while -220 is not. -1 starts at the right, 2 at the bottom, -2 at the top.
  // 0 goes round, and its first quarter is the upper right.
  filled({-200, 400}, 1), filled({-200, 200}, -1), filled({-200, 0}, 2), filled({-200, -200}, -2),
      filled({-200, -400}, 0);
  // Colour multiplies the picture, and on white it comes out unchanged: 200, 100, 50 is 0xc86432.
  white({200, 200}).color = {200, 100, 50, 255};
  Image& grey = white({200, 0});
  grey.sprite = {"gold"};
  grey.grey = true;
  // A flash of full alpha covers the sprite's own white completely.
  Image& hit = white({200, -200});
  hit.flash = {255, 0, 0, 255};
  Take();

  struct Case {
    const char* what;
    Vec2 at;
    uint32_t color;
  };
  // Probes come in pairs on both sides of an edge and a few units away from it, such as 48 and 52
  // around 50, so blended pixels on the edge itself do not decide the result.
  const Case cases[] = {
      {"plain, inside", {48, 48}, kWhite},
      {"plain, outside", {52, 48}, kNothing},
      {"turned, above its old edge", {0, 265}, kWhite},
      {"turned, its old corner", {46, 246}, kNothing},
      {"turned like a card, inside", {20, 400}, kWhite},
      {"turned like a card, outside", {30, 400}, kNothing},
      {"clipped, inside", {45, -420}, kWhite},
      {"clipped, above", {45, -370}, kNothing},
      {"clipped, beside", {55, -400}, kNothing},
      {"to the right, filled", {-230, 400}, kWhite},
      {"to the right, not yet", {-220, 400}, kNothing},
      {"to the left, filled", {-170, 200}, kWhite},
      {"to the left, not yet", {-180, 200}, kNothing},
      {"upwards, filled", {-200, -30}, kWhite},
      {"upwards, not yet", {-200, -20}, kNothing},
      {"downwards, filled", {-200, -170}, kWhite},
      {"downwards, not yet", {-200, -180}, kNothing},
      {"round, first quarter", {-170, -370}, kWhite},
      {"round, second quarter", {-170, -430}, kNothing},
      {"coloured", {200, 200}, 0xc86432},
      {"flashing", {200, -200}, 0xff0000},
  };
  for (auto& c : cases) EXPECT_EQ(At(c.at), c.color) << c.what;
  // Blue alone is compared: half of 255 and half of the background's 26 make 140, and rounding in
  // the blend may move it by 2.
  EXPECT_NEAR(At({0, -200}) & 255, (255 + 0x1a) / 2, 2);
  const uint32_t g = At({200, 0});
  // Grey means that red, green and blue are equal, whatever the brightness. The shift by 16 needs
  // no mask because At() has already removed the alpha.
  EXPECT_TRUE((g & 255) == (g >> 8 & 255) && (g & 255) == g >> 16 && g != kNothing) << std::hex << g;
}

// Only a block of the picture is opaque, x 60 to 89 and y 10 to 29. Should the clear rims be left
// out when it is drawn, the block must still lie where the whole picture puts it.
TEST_F(Drawing, APictureWithClearRimsStaysInItsPlace) {
  Pixels picture(100, 100);
  for (int y = 10; y < 30; ++y)
    for (int x = 60; x < 90; ++x) picture.At(x, y) = 0xffffffff;
  App::State<Gallery>().Add("corner", picture);
  Object& world = App::State<Scene>().world();
  // Sprites of the world are seen through a camera. With its size left as it is, one world unit
  // covers 100 canvas units, and the probes below count on that.
  Object::New("camera", &world).Add<Camera>();
  Sprite(world, "corner", {}, {1, 1});
  // A quarter turn to the left moves (x, y) to (-y, x). The block, at x 10 to 40 and y 20 to 40
  // from the middle, comes to x -40 to -20 and y 10 to 40, and with the sprite at 200 that is x
  // 160 to 180.
  Sprite(world, "corner", {2, 0}, {1, 1}).object().SetLocalAngle(90);
  Take();
  // Two opposite corners of the block are probed for each sprite, 2 units inside; the points after
  // them lie 2 units outside.
  for (Vec2 inside : {Vec2{12, 38}, {38, 22}, {162, 12}, {178, 38}}) EXPECT_EQ(At(inside), kWhite);
  for (Vec2 outside : {Vec2{8, 38}, {42, 22}, {38, 18}, {162, 8}, {178, 42}, {182, 38}})
    EXPECT_NE(At(outside), kWhite) << outside.ToText();
}

// The same scene is taken twice, with only the colour behind the ground changed from white to
// black. If a rim pixel differs, the ground does not cover it fully.
TEST_F(Drawing, AnEnlargedGroundReachesTheEdges) {
  Image& behind = Sprite(top, "white", {}, {750, 1334});
  Sprite(top, "ground_shop", {}, {750, 1334});
  // The outermost pixels: x -375 and 374 are columns 0 and 749, y 667 and -666 are rows 0 and
  // 1333.
  const Vec2 rim[] = {{-375, 0}, {374, 0}, {0, 667}, {0, -666}, {374, 667}};
  std::vector<uint32_t> seen[2];
  for (auto& colors : seen) {
    Take();
    for (const Vec2 at : rim) colors.push_back(At(at));
    // Takes effect for the second picture; after that one nothing more is drawn, so setting it
    // again does no harm.
    behind.color = {0, 0, 0, 255};
  }
  EXPECT_EQ(seen[0], seen[1]) << "what lies behind shows through";
}

TEST_F(Drawing, RowsOfOneColourMeetWithoutASeam) {
  // Not a whole number, so the borders between rows fall inside pixels: the first is at 15.2, the
  // next at 45.6.
  constexpr float kHeight = 30.4f;
  // The rows are partly transparent so that a mistake shows: where two overlapped the pixel would
  // be brighter, and where they left a gap it would be darker.
  for (int row = 0; row < 10; ++row)
    Sprite(top, "white", {0, float(row) * kHeight}, {100, kHeight}).color = {255, 255, 255, 100};
  Take();
  // Goes from the middle of the first row to the middle of the last, at 273.6, and so crosses all
  // nine borders. ASSERT stops at the first seam instead of reporting it many times.
  for (float y = 0; y < 9 * kHeight; ++y) ASSERT_EQ(At({0, y}), At({0, 0})) << y;
}

TEST_F(Drawing, TheWorldIsSortedAndLiesBehindTheInterface) {
  // The order of the names is the order of drawing, from the back to the front.
  App::State<SortingLayers>().names = {"Default", "Enemy", "Front"};
  Object& world = App::State<Scene>().world();
  Object::New("camera", &world).Add<Camera>();
  auto add = [&](Color color, const char* layer, int order, Vec2 at = {}) -> Object& {
    Image& i = Sprite(world, "white", at, {1, 1});
    i.color = color;
    i.sorting.FromText(layer);
    i.order = order;
    return i.object();
  };
  const Color red{255, 0, 0, 255}, green{0, 255, 0, 255}, blue{0, 0, 255, 255};
  // Three sprites in one place. The layer decides before the order does, so red in Front with 0
  // covers green in Enemy with 9 and blue in Default with 50.
  add(red, "Front", 0);
  add(green, "Enemy", 9);
  add(blue, "Default", 50);
  // Within one layer the higher order is in front: -1 covers -2, although it was added first.
  add(red, "Enemy", -1, {2, 0});
  add(green, "Enemy", -2, {2, 0});
  add(red, "Default", -9, {99, 0}).clips = true;  // out of sight, and no matter to those after it
  Sprite(world, "white", {0, 2}, {1, 1});
  add(red, "Default", -1, {0, 2});  // behind what has no order of its own
  Object& parent = add(blue, "Front", 0, {-2, 0});
  // The child names no layer. Were it sorted into Default, its blue parent in Front would hide it;
  // in its parent's layer its order 1 puts it above the parent's 0 and green is seen. The red one
  // added last stays behind both, being in Enemy.
  Image& child = Sprite(parent, "white", {}, {1, 1});  // stays in the layer of its parent
  child.color = green;
  child.order = 1;
  add(red, "Enemy", 0, {-2, 0});
  Take();
  EXPECT_EQ(At({0, 0}), 0xff0000u);
  EXPECT_EQ(At({200, 0}), 0xff0000u);
  EXPECT_EQ(At({-200, 0}), 0x00ff00u);
  EXPECT_EQ(At({0, 200}), kWhite);
  // An object of the interface covers even the front layer of the world.
  Sprite(top, "white", {}, {10, 10});
  Take();
  EXPECT_EQ(At({0, 0}), kWhite);
}

// Drawing must not cost a call for each sprite, nor a prepared picture for each angle.
TEST_F(Drawing, AThousandSpritesGoOutInFewCalls) {
  Object& world = App::State<Scene>().world();
  Object::New("camera", &world).Add<Camera>();
  const char* kinds[] = {"coin", "gem", "heart", "star"};
  // The grid has 25 columns and 40 rows, 0.25 apart, so the sprites overlap. As 4 and 7 share no
  // divisor, each order holds all four pictures, and sorting alone does not bring equal pictures
  // together.
  for (int i = 0; i < 1000; ++i) {
    Image& image =
        Sprite(world, kinds[i % 4], {float(i % 25) * 0.25f - 3, float(i / 25) * 0.25f - 5}, {0.6f, 0.6f});
    image.object().SetLocalAngle(float(i));
    image.order = i % 7;
  }
  Take();
  EXPECT_LE(snapshot.painter().Calls(), 10);
  // One kept picture for each kind at most, though the thousand sprites have a thousand angles.
  EXPECT_LE(snapshot.painter().Kept(), 4u);
}

TEST_F(Drawing, WhatIsMissingShowsItsNameAndIsLoggedOnce) {
  App::State<LogBook>().quiet = true;
  Sprite(top, "no_such_thing", {}, {100, 100});
  Sprite(top, "no_such_thing", {200, 0}, {100, 100});
  // Two sprites in two pictures give four occasions to complain, yet a single line is expected in
  // the log.
  Take();
  Take();
  // A place inside the first sprite, away from its middle; any drawing there will do.
  EXPECT_NE(At({30, 40}), kNothing);
  EXPECT_EQ(App::State<LogBook>().lines.size(), 1u);
  EXPECT_TRUE(App::State<LogBook>().Find("no_such_thing"));
}

// A black picture leaves its room in the atlas to a white one. Everything here is white except
// what may remain of the black one, so a darker pixel on the screen is a remnant.
TEST(Render, NothingShowsOfAPictureThatStoodThereBefore) {
  constexpr int kSide = 60;
  Pixels screen(kSide, kSide);
  const auto target = TargetFor(screen);
  Atlas atlas(*target);
  // Dropped at once, so that the next picture can take the same room. That one is 3 rows lower,
  // and black rows could remain right below it.
  atlas.Drop(atlas.Put(Pixels(20, 20, 0xff000000)));
  const auto spot = atlas.Put(Pixels(20, 17, 0xffffffff));
  target->Clear({0, 0, kSide, kSide}, {255, 255, 255, 255});
  // Takes in one texel more on each side: 22 by 19 texels for a picture of 20 by 17. They are
  // stretched to 55 by 47 pixels, about 2.5 times, so that neighbouring texels are blended and a
  // dark one beside the picture would show.
  auto corner = [&](int x, int y) {  // enlarged, with a clear pixel on each side as the painter draws it
    const Vec2 texel{float(x < 0 ? spot.x - 1 : spot.x + 21), float(y < 0 ? spot.y - 1 : spot.y + 18)};
    return Corner{{30 + 27.5f * float(x), 30 + 23.5f * float(y)},
                  {texel.x / float(spot.texture->w), texel.y / float(spot.texture->h)},
                  {255, 255, 255, 255}};
  };
  // Two triangles that share the diagonal from the first corner to the third.
  target->Draw(spot.texture, false, {0, 0, kSide, kSide},
               {corner(-1, -1), corner(1, -1), corner(1, 1), corner(-1, 1)}, {0, 1, 2, 0, 2, 3});
  for (const uint32_t pixel : screen.argb) ASSERT_EQ(pixel & 0xffffff, 0xffffffu);
}

// For 60 frames the panel has a new size, from 100 to 395 wide, and then keeps the last one for
// 660 frames. By then the pictures made for the earlier sizes must be gone.
TEST(Render, UnusedPicturesAreDropped) {
  App app;
  Object& o = Object::New("o", &App::State<Scene>().interface());
  o.Add<Image>().sprite = {"panel"};
  // A fifth of the canvas, which keeps the 720 pictures small.
  Snapshot snapshot(150, 267);
  for (int i = 0; i < 720; ++i) {  // sizes that never come back
    if (i < 60) o.SetSize({100 + float(i) * 5, 100});
    snapshot.Take();
  }
  EXPECT_LE(snapshot.painter().Kept(), 2u);
}

// Looks the names up without drawing: a name the gallery cannot serve comes back as kMissing.
TEST(Render, EveryPictureOfTheContentCanBeDrawn) {
  App app;
  for (auto& name : ContentIndex::Pictures().All())
    EXPECT_NE(App::State<Gallery>().Find(name).kind, Gallery::Entry::kMissing) << name;
}

TEST(Screen, CanvasFitsEveryWindow) {
  App app;
  Screen& screen = App::State<Screen>();
  struct Case {
    int w, h;
    Vec2 canvas;
  };
  // The canvas holds at least 750 by 1334 and grows along the longer side. 1080 by 2400 has 1.44
  // pixels per unit, which gives 2400 / 1.44 = 1666.67. 1920 by 1080 would be 2371 units wide, but
  // the width ends at 1000.
  for (auto [w, h, canvas] :
       {Case{750, 1334, {750, 1334}}, Case{1500, 2668, {750, 1334}}, Case{1080, 2400, {750, 1666.67f}},
        Case{900, 1334, {900, 1334}}, Case{1920, 1080, {1000, 1334}}}) {
    screen.Resize(w, h);
    EXPECT_NEAR(screen.Canvas().x, canvas.x, 0.1f) << w;
    EXPECT_NEAR(screen.Canvas().y, canvas.y, 0.1f) << w;
    EXPECT_EQ(App::State<Scene>().interface().Size(), screen.Canvas());
    // In the widest window the canvas ends at -500, but the window's left edge lies at about
    // -1186, so ToCanvas must not clamp.
    const Vec2 corner = screen.ToCanvas({0, 0});  // the window's, beside a narrow canvas
    EXPECT_NEAR(corner.x * screen.PixelsPerUnit(), -w / 2.0f, 0.1f);
  }
  Object& eye = Object::New("eye");
  eye.SetPosition({5, 1});
  // Size is half the height of the view. With the eye at y 1 it sees from -9 to 11, and these two
  // meet the canvas edges at -667 and 667.
  eye.Add<Camera>().size = 10;
  screen.Resize(750, 1334);
  EXPECT_NEAR(screen.WorldToCanvas({5, 11}).y, 667, 0.01f);
  EXPECT_NEAR(screen.CanvasToWorld({0, -667}).y, -9, 1e-4f);
  EXPECT_NEAR(screen.View().size.y, 20, 1e-4f);
}

TEST_F(Drawing, WhatGrowsNeedsOnlyAFewPictures) {
  app.speed = 2;  // only every other step is drawn
  Object::New("camera").Add<Camera>();
  Object& effect = Object::New("effect");
  effect.Add<SpriteRenderer>().sprite = {"effect/Glow"};
  Object& bar = Sprite(top, "panel", {}, {}).object();
  // Both objects change size in every frame. An exact picture for each would make about 120, so
  // the limit of 16 holds only if pictures are reused for neighbouring sizes.
  for (int frame = 0; frame < 60; ++frame) {
    effect.SetSize(Vec2{1, 1} * (0.5f + float(frame) / 60));
    bar.SetSize({100 + float(frame) * 3, 40});
    app.StepFrame();
    Take();
  }
  const size_t while_growing = snapshot.painter().Kept();
  EXPECT_LT(while_growing, 16u);
  // Neither size has changed since the last picture. The one picture that is added belongs to the
  // bar; the effect in the world adds none.
  app.StepFrame();
  Take();
  EXPECT_EQ(snapshot.painter().Kept(), while_growing + 1)
      << "at rest the interface is drawn at its exact size";
}

// Pictures prepared for a prefab must be complete before it is shown, survive without being used,
// and go when their owner does.
TEST(PreparedArt, LeavesNothingToDoInTheFrameAndStaysWithItsOwner) {
  App app;
  Pixels pixels(75, 133);
  const auto target = TargetFor(pixels);
  Painter painter(*target);
  App::State<Screen>().Resize(pixels.w, pixels.h);
  // No Snapshot here: the test ties its own painter to the screen, so that StepFrame() draws with
  // it and Kept() can be watched.
  App::State<Screen>().painter = &painter;
  Object::New("camera").Add<Camera>().size = 7.4f;
  auto& store = App::State<Resources>();
  store.Write(
      "test/Foe",
      "+SpriteRenderer sprite=effect/Glow scale=1.5\n  - Shield +SpriteRenderer sprite=panel 2x1 off");
  const Prefab foe = store.Get("test/Foe");
  // Stands for the level that owns the prepared pictures; as long as it lives they are kept.
  auto level = MakeOwn<Living>();
  App::State<Screen>().draws = false;  // a game that has fallen behind skips frames while it loads
  // Runs the preparation to its end while drawing is off, so it may not wait for a frame to be
  // drawn.
  Finish(PrepareArt(*level, {foe}));
  App::State<Screen>().draws = true;
  const size_t prepared = painter.Kept();
  // Long enough for unused pictures to be dropped, as UnusedPicturesAreDropped shows with 660
  // frames. These have not been used yet and must still be there.
  for (int frame = 0; frame < 700; ++frame) app.StepFrame();
  EXPECT_EQ(painter.Kept(), prepared);

  Object& shown = foe.New();
  // The shield is off in the template, but its picture must have been prepared too, or it would be
  // made now, in the middle of the game.
  shown.Child("Shield")->SetActive(true);
  // Another colour and alpha must not call for another picture.
  shown.Get<SpriteRenderer>().fill = {255, 255, 255, 128};
  app.StepFrame();
  EXPECT_EQ(painter.Kept(), prepared);

  // The object that shows the pictures and their owner both have to go before the count can fall
  // to nothing.
  shown.Destroy();
  level.reset();
  for (int frame = 0; frame < 700; ++frame) app.StepFrame();
  EXPECT_EQ(painter.Kept(), 0u);
}

TEST_F(Drawing, TheGameMayShowOneColourOfLettersAsAnother) {
  App::State<LetterColors>().replaced = {{{255, 0, 0}, {0, 255, 0}}};
  // One large letter without an outline, written in red by the template itself.
  App::State<Resources>().Write("test/Red", "+Label 400x400  text=<color=#ff0000>H  size=300  outline=0");
  App::State<Resources>().Get("test/Red").New(&top);
  Take();
  // Compares whole pixels with their alpha: not one pure red may be left, and the letter must fill
  // more than 1000 pixels with green.
  EXPECT_EQ(std::ranges::count(shot->argb, 0xffff0000), 0);
  EXPECT_GT(std::ranges::count(shot->argb, 0xff00ff00), 1000);
}

TEST_F(Drawing, AbsurdNumbersAreRefusedOrNotDrawn) {
  App::State<LogBook>().quiet = true;
  auto& store = App::State<Resources>();
  Object::New("camera").Add<Camera>();
  // Those marked true are refused when the template is read; 1e300, for one, does not fit into a
  // float. The others are valid numbers that grow too large only in use, so they must pass through
  // a step and a drawing without a fault.
  const std::pair<std::string, bool> cases[] = {
      // and whether it is a fault of the template
      {"+Skin glow=30000", true},
      {"+Label text=A size=1e6", true},
      {"+Particles burst=2000000000", true},
      {"+Particles life=1,1e30", true},
      {"+Image sprite=panel 10x10 scale=nan", true},
      {"+Image sprite=panel 10x10 @inf,0", true},
      {"+Image sprite=panel 1e300x10", true},
      {"+Image sprite=panel 1e30x10 clips=true alpha=1e30", false},
      {"+Image sprite=panel 10x10 @1e30,0", false},
      {"+Label text=A size=512 scale=1000 fit=false", false},
      {"+Particles speed=1e30,1e30 burst=5", false},
      {"+Line sprite=panel points=[0,0 1e30,1e30] width=1e30", false},
  };
  int made = 0;
  for (auto& [text, faulty] : cases) {
    // A new path for each case, so that no template read before can stand in for it.
    const std::string path = "test/Absurd" + std::to_string(++made);
    store.faults.clear();
    store.Write(path, text);
    // Made in the interface and in the world, as the two are placed and drawn differently.
    for (Object* root : {&top, &App::State<Scene>().world()}) store.Get(path).New(root);
    app.StepFrame();
    Take();
    EXPECT_EQ(!store.faults.empty(), faulty) << text;
  }
  // Reads a small SVG with the given view box and one coordinate of its path; a width of 0 means
  // that it was refused.
  auto width = [](std::string view, std::string x) {
    return ReadPixels("<svg viewBox=\"" + view + "\"><path fill=\"#123456\" d=\"M0 0L9 " + x +
                      "H0z\"/></svg>")
        .w;
  };
  EXPECT_EQ(width("0 0 100 100", "9"), 100);
  // An origin of 2 to the 31st, one more than a 32-bit int can hold.
  EXPECT_EQ(width("0 2147483648 100 100", "9"), 0);
  EXPECT_EQ(width("0 0 1e-9 1e-9", "9"), 0);
  // 1e999 is beyond the range of a double.
  EXPECT_EQ(width("0 0 100 100", "1e999"), 0);
}

// A few bytes may claim a picture that takes gigabytes and a minute.
TEST(ReadPixels, TheSizeIsReadBeforeAPictureIsUnpacked) {
  // The files are put together from pieces, and the piece in the middle differs, so the same data
  // can come with a harmless size or a huge one.
  const std::string png = "iVBORw0KGgoAAAANSUhEUgAA",
                    grey = "AAAACklEQVR4nGNoAAAAggCBd81ytgAAAABJRU5ErkJggg==";
  std::string jpeg = "/9j/2wBDAAEB", end = "AREA/8QAFAABAAAAAAAAAAAAAAAAAAAAAP/E";
  for (int i = 0; i < 20; ++i) jpeg += "AQEB";
  jpeg += "AQH/wAALCA";
  end += "ABQQAQAAAAAAAAAAAAAAAAAAAAD/2gAIAQEAAD8AP//Z";
  // A width of 0 means refused; the small files next to them show that the pieces do make a
  // readable picture.
  const struct {
    std::string file;
    int width;
  } cases[] = {{png + "AAEAAAABCAAAAAA6fptV" + grey, 1},
               {png + "6mAAAOpgCAAAAACluSqe" + grey, 0},                        // 60,000 x 60,000
               {"iVBORw0KGgoAAAAKbm9UZQAAAAEAAAABeHi/DZx/AAAADUlIRFIAAAABAAAA"  // begins with a note
                "AQgAAAAAOn6bVQAAAApJREFUeJxjaAAAAIIAgXfNcrYAAAAASUVORK5CYII=",
                0},
               {jpeg + "ACAAMB" + end, 3},
               {jpeg + "pg6mAB" + end, 0}};
  for (const auto& c : cases) EXPECT_EQ(ReadPixels(FromBase64(c.file)).w, c.width) << c.file;
  // The first svg tag in the text gives the size, even inside a comment: 1 is expected, not 900.
  EXPECT_EQ(ReadPixels("<!--<svg width='1' height='1'>--><svg width='900' height='900'/>").w, 1);
  // At the usual 96 pixels to the inch, 4000 mm would be about 15,118 pixels.
  EXPECT_EQ(ReadPixels("<svg width='4000mm' height='4000mm'/>").w, 0);
  // ReadPhoto refuses even a tiny SVG, while ReadPixels accepts the format.
  EXPECT_EQ(engine::ReadPhoto("<svg width='9' height='9'/>").w, 0) << "its shapes may take minutes";
}
