// The command line, and what players do with fingers and keys.
#include <gmock/gmock.h>

#include <filesystem>

#include "app/data_folder.h"
#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/host/data_folder_lock.h"
#include "engine/host/frame_pacer.h"
#include "engine/host/input.h"
#include "engine/host/options.h"
#include "engine/host/window.h"
#include "engine/render/text_layout.h"

using namespace engine;

TEST(Options, UsableOnesAreReadOthersExplained) {
  const Options all =
      ReadOptions({"--headless", "--seconds", "2.5", "--seed", "18446744073709551615", "--size", "1080x2400",
                   "--shot", "x.png", "--data", std::filesystem::temp_directory_path()});
  EXPECT_TRUE(all.headless);
  EXPECT_EQ(all.seconds, 2.5);
  // The largest 64-bit number would be spoilt by a detour through a signed or floating-point type.
  EXPECT_EQ(all.seed, ~uint64_t(0));
  // Both sides in one number: 1080 * 10000 + 2400 = 10802400, so exchanged sides would be noticed.
  EXPECT_EQ(all.width * 10000 + all.height, 10802400);
  EXPECT_EQ(all.shot, "x.png");
  EXPECT_FALSE(ReadOptions({}).seconds);

  // Each row must throw, and the message must name its first word, so that a player learns which
  // switch was meant. In the row of --data and --headless, a switch must not be taken for the
  // value of the one before it.
  const std::vector<std::string> bad[] = {
      {"--fast"},
      {"word"},
      {"--seconds"},
      {"--seconds", "-1"},
      {"--seconds", "nan"},
      {"--seconds", "two"},
      {"--seed", "-3"},
      {"--seed", "1.5"},
      {"--size", "750"},
      {"--size", "0x0"},
      {"--shot", "x.jpg"},
      {"--shot", "/no/such/folder/x.png"},
      {"--data", "/proc/none"},
      {"--data", ""},
      {"--data", "--headless"},
      {"--set", "GM"},
  };
  for (auto& arguments : bad) {
    try {
      ReadOptions(arguments);
      ADD_FAILURE() << arguments.back();
    } catch (const std::exception& e) {
      EXPECT_NE(std::string(e.what()).find(arguments[0]), std::string::npos) << e.what();
    }
  }
}

TEST(Options, ThePlayCommandListsThemWithoutABuild) {
  FILE* play = popen((ContentPath("../play") + " --help").c_str(), "r");
  std::string listed;
  // The letter is kept as an int because EOF must differ from every char. Reading to the end
  // before pclose also lets the command finish its output.
  for (int letter; (letter = std::fgetc(play)) != EOF;) listed += char(letter);
  EXPECT_EQ(pclose(play), 0);
  EXPECT_EQ(listed, OptionsHelp());
}

TEST(Options, SetNamesDescribedFields) {
  TextStyle style;
  // Each setting takes the whole way from the command line's text to the field, so a throw may
  // come from reading the option or from applying it.
  auto set = [&](std::string what) {
    ApplySettings(ReadOptions({"--set", what}), {{TypeOf<TextStyle>(), &style}});
  };
  set("size=12");
  EXPECT_EQ(style.size, 12);
  EXPECT_THAT([&] { set("bulk=1"); },
              testing::ThrowsMessage<std::exception>(testing::HasSubstr("no switch 'bulk'")));
  EXPECT_THAT([&] { set("align=9"); },
              testing::ThrowsMessage<std::exception>(testing::HasSubstr("no such value")));
  EXPECT_THAT([&] { set("wrap=maybe"); }, testing::ThrowsMessage<std::exception>(testing::HasSubstr("wrap")));
}

TEST(Window, OutlivesARestart) {
  // The last argument 0 keeps a driver that the environment has already chosen.
  setenv("SDL_VIDEODRIVER", "dummy", 0);  // draws in memory, as without a graphics card
  // The window is made once, outside the loop, while each pass has its own App. Enter and Leave
  // must enclose the use by one App, so that the window keeps nothing of it when the next begins.
  Window window("test", 225, 400, false);
  for (int run = 0; run < 2; ++run) {
    App app;
    window.Enter();
    app.StepFrame();
    window.Show();
    window.Leave();
  }
}

TEST(DataFolderLock, RefusesASecondCopy) {
  DataFolder folder;
  {
    DataFolderLock first(folder.path);
    EXPECT_THROW(DataFolderLock second(folder.path), std::runtime_error);
  }
  // The block above has ended the first lock, so the folder is free again; the refusal must not
  // outlast its holder.
  EXPECT_NO_THROW(DataFolderLock later(folder.path));
}

TEST(FramePacer, PlaysTheSameFramesOnEveryDisplay) {
  constexpr double kFrame = 1.0 / 60;
  for (int hertz : {30, 60, 75, 144}) {
    FramePacer pacer;
    int frames = 0;
    for (int i = 0; i < hertz * 10; ++i) {
      // The jitter of one millisecond alternates in sign and the number of calls is even for each
      // rate, so it cancels out: ten seconds pass, which at 60 frames a second makes 600. At 60
      // hertz the single times are about 15.7 and 17.7 ms, and each must still give exactly one
      // frame.
      const int due = pacer.Advance(1.0 / hertz + (i % 2 ? 0.001 : -0.001), kFrame).frames;
      if (hertz == 60) ASSERT_EQ(due, 1) << "jitter must not stutter";
      frames += due;
    }
    EXPECT_EQ(frames, 600) << hertz;
  }
  // After a gap of 5 seconds only 0.1 is caught up, six frames' worth; the other 4.9 are reported
  // as skipped.
  EXPECT_NEAR(FramePacer().Advance(5, kFrame).skipped, 4.9, 1e-9);
}

TEST(Input, ARepeatIsNoPress) {
  Input input;
  // The key is never released, so the second KeyDown is a repeat: PressedOrRepeated sees it,
  // Pressed does not.
  for (bool first : {true, false}) {
    input.KeyDown(Key::Back);
    input.Begin();
    EXPECT_EQ(input.Pressed(Key::Back), first);
    EXPECT_TRUE(input.PressedOrRepeated(Key::Back));
  }
}

TEST(Input, AFingerHasOnePhaseAStep) {
  App app;
  Input& input = App::State<Input>();
  auto phases = [&] {
    input.Begin();
    std::string out;
    // The phase is the index into the letters, so their order has to follow that of the phases in
    // Touch.
    for (auto& t : input.touches) out += std::to_string(t.id) + "bmhec"[t.phase] + " ";
    return out;
  };
  input.Touched(1, {0, 0}, Touch::kBegan);  // a tap between two steps
  // Beginning and end arrive before the same step but are told in two, 1b and then 1e; otherwise a
  // quick tap would be lost.
  input.Touched(1, {0, 0}, Touch::kEnded);
  input.Touched(2, {5, 5}, Touch::kBegan);
  input.Touched(2, {6, 5}, Touch::kMoved);
  // Both moves wait behind the beginning and become a single 2m at the latest place, (7, 5).
  // Without news the finger is then held.
  input.Touched(2, {7, 5}, Touch::kMoved);
  EXPECT_EQ(phases(), "1b 2b ");
  EXPECT_EQ(phases(), "1e 2m ");
  EXPECT_EQ(input.touches[1].at, Vec2(7, 5));
  EXPECT_EQ(phases(), "2h ");
  input.Touched(2, {7, 5}, Touch::kCancelled);
  // A move of a finger whose beginning was not seen is dropped, so no 3 appears.
  input.Touched(3, {0, 0}, Touch::kMoved);  // began before this run did
  EXPECT_EQ(phases(), "2c ");
  input.Touched(1, {0, 0}, Touch::kBegan);
  EXPECT_EQ(phases(), "1b ");
  input.Touched(4, {0, 0}, Touch::kBegan);
  // Finger 1 has been told as begun and is cancelled in the next step. Finger 4 has not, so its
  // beginning comes first and its cancelling a step later.
  input.CancelTouches();  // a call comes
  EXPECT_EQ(phases(), "1c 4b ");
  EXPECT_EQ(phases(), "4c ");
  EXPECT_EQ(phases(), "");
}

TEST(Input, KeysAreHeldAndPressedOnce) {
  App app;
  Input& input = App::State<Input>();
  input.KeyDown(Key::W);
  input.KeyDown(Key::Space);
  input.KeyUp(Key::Space);  // too quick to be held
  input.Type("ä");
  input.Begin();
  // Space went down and up before the step: it still counts as pressed once, but not as held.
  EXPECT_TRUE(input.Held(Key::W) && input.Pressed(Key::W) && input.Pressed(Key::Space) &&
              !input.Held(Key::Space));
  EXPECT_EQ(input.typed, "ä");
  input.Begin();
  EXPECT_TRUE(input.Held(Key::W) && !input.Pressed(Key::W));
  EXPECT_EQ(input.typed, "");
}
