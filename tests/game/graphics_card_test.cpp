// A graphics card draws what drawing in memory draws. The card is one that the driver imitates, on a display
// that nobody sees.
#include <SDL.h>

#include <cstdlib>

#include "battle/ui/hud_run.h"
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/host/window.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "framework/open_ui.h"
#include "shots.h"

namespace {

using namespace engine;

constexpr int kBlock = 8;       // pixels on each side
constexpr int kSeenAtOnce = 6;  // difference of a block's mean colour, of 255

// Everything that the engine can draw, in one picture.
constexpr const char* kSampler = R"(
+Image sprite=panel fill
  - Title     +Label  text="Wall <color=#ff8040>Defence</color>"  600x90  @0,560  size=70  color=#ffffff  bottom=#ffd040
  - Chinese   +Label  text=城墙保卫战  600x60  @0,480  size=44  angle=5
  - Small     +Label  text="The quick brown fox jumps over the lazy dog"  600x60  @0,420  size=22  alpha=0.6
  - Tinted    +Image  sprite=gem   150x150  @-220,260  color=#ff6060
  - Faded     +Image  sprite=gem   150x150  @0,260  alpha=0.4
  - Grey      +Image  sprite=gold  150x150  @220,260  grey=true
  - Hit       +Image  sprite=heart  150x150  @-220,60  flash=#ff0000a0
  - Turned    +Image  sprite=heart  150x150  @0,60  angle=33
  - Mirrored  +Image  sprite=star   150x150  @220,60  scale=-1.3,0.8
  - Window    200x120  @-200,-150  clips=true
    - Inside  +Image  sprite=coin  220x220  @60,40
    - Words   +Label  text="Cut off here and there"  300x60  @0,-50  size=40
  - Round     +Image  sprite=gold  150x150  @0,-150  direction=0
  - Bar       +Image  sprite=gold  200x40  @220,-150
  - Lines     +Line   @0,-400  width=14  color=#60c0ffc0  points=[-300,-80 -100,90 100,-90 300,60]
  - Beam      +Line   @0,-500  width=60  sprite=effect/Glow  points=[-300,0 300,40]
)";

// Draws each scene twice.
struct TwoWays {
  // The display's name stands in the environment, where other tests look for another one.
  struct UnseenDisplay {
    UnseenDisplay() { setenv("SDL_VIDEODRIVER", "offscreen", 1); }
    ~UnseenDisplay() { unsetenv("SDL_VIDEODRIVER"); }
  } display;
  Window window{"test", 450, 700, false, true};
  SDL_Window* handle = SDL_GL_GetCurrentWindow();

  static Pixels Shown(SDL_Renderer* renderer) {
    int w = 0, h = 0;
    SDL_GetRendererOutputSize(renderer, &w, &h);
    Pixels pixels(w, h);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_ARGB8888, pixels.argb.data(), w * 4);
    return pixels;
  }

  void Compare(const std::string& scene) {
    SCOPED_TRACE(scene);
    auto& screen = App::State<Screen>();
    window.Draw(true);
    screen.Draw();
    window.Draw(false);  // what comes between two scenes need not be drawn
    const Pixels card = Shown(SDL_GetRenderer(handle));
    window.Show();
    ASSERT_EQ(Vec2(float(card.w), float(card.h)), screen.Pixels());
    Snapshot snapshot(card.w, card.h);
    const Pixels& memory = snapshot.Take();
    if (WantsShots()) {
      SavePng(card, ShotFile(std::string(scene) + "_card"));
      SavePng(memory, ShotFile(std::string(scene) + "_memory"));
    }
    int different = 0;
    for (int y = 0; y + kBlock <= card.h; y += kBlock)
      for (int x = 0; x + kBlock <= card.w; x += kBlock)
        if (const int by = Difference(card, memory, x, y); by > kSeenAtOnce && ++different <= 5)
          ADD_FAILURE() << "differs by " << by << " at " << x << "," << y;
    EXPECT_EQ(different, 0) << "blocks";
  }
  // Of the mean colours of a block, in the channel that differs most.
  static int Difference(const Pixels& a, const Pixels& b, int left, int top) {
    int most = 0;
    for (int shift : {0, 8, 16}) {
      int sum = 0;
      for (int y = top; y < top + kBlock; ++y)
        for (int x = left; x < left + kBlock; ++x)
          sum += int(a.At(x, y) >> shift & 255) - int(b.At(x, y) >> shift & 255);
      most = std::max(most, std::abs(sum) / (kBlock * kBlock));
    }
    return most;
  }
};

TEST(GraphicsCard, DrawsWhatDrawingInMemoryDraws) {
  TwoWays ways;
  ASSERT_TRUE(ways.handle) << "there is no OpenGL";
  HudRun run;
  ways.window.Enter();
  ways.window.Draw(false);
  run.Open({.heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false});
  for (float x : {-2.0f, 0.0f, 2.0f}) run.Dummy({x, 5 + x});
  run.Play(4);
  ways.Compare("battle");
  run.Leave();
  Utils::UI::OpenUI("UIMain");
  run.Play(2);
  ways.Compare("main");

  App::State<Resources>().Write("test/Sampler", kSampler);
  Object& sampler = App::State<Resources>().Get("test/Sampler").New(&App::State<Scene>().interface());
  for (const char* partly : {"Round", "Bar"}) sampler.Child(partly)->Get<Image>().fill = 0.65f;
  run.Play(0.2);
  ways.Compare("sampler");

  SDL_SetWindowSize(ways.handle, 300, 650);  // this display cannot make it larger
  ways.window.Read();
  run.Play(0.2);
  ways.Compare("resized");

  SDL_GL_DeleteContext(SDL_GL_GetCurrentContext());  // as when a phone takes the card away
  SDL_GL_CreateContext(ways.handle);
  SDL_Event lost{.type = SDL_RENDER_DEVICE_RESET};
  SDL_PushEvent(&lost);
  ways.window.Read();
  sampler.Destroy();
  run.Play(0.2);
  ways.Compare("restored");
  ways.window.Leave();
}

}  // namespace
