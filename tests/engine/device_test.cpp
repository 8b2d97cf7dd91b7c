// The machine's identity and its native side.
#include "engine/host/device.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "app/data_folder.h"
#include "engine/core/content.h"
#include "engine/core/log_book.h"
#include "engine/services/events.h"
#include "engine/services/settings.h"
#include "engine/services/sounds.h"

using namespace engine;

// Two launches share one data folder: the first pass only records both ids, the second compares
// them, so they must outlive the App, which ends with each pass of the loop.
TEST(Device, KeepsItsIdentityOutOfLogAndReports) {
  DataFolder folder;
  std::string id, report;
  for (int run = 0; run < 2; ++run) {
    App app({.data = folder.path});
    const std::string now = App::State<Device>().Id();
    EXPECT_EQ(now.size(), 32u);
    const std::string told = App::State<Device>().ReportId();
    EXPECT_EQ(told.size(), 43u);
    if (run) {
      EXPECT_EQ(now, id);
      EXPECT_EQ(told, report);
    }
    id = now;
    report = told;
    EXPECT_FALSE(App::State<LogBook>().Find(id));
  }
}

TEST(Device, OnlyWebAddressesReachTheBrowser) {
  App app;
  auto& device = App::State<Device>();
  App::State<LogBook>().quiet = true;
  // The last two have a scheme that is allowed but hold a space or a line break, so a check of the
  // scheme alone would let them through.
  for (auto* bad : {"", "file:///etc/passwd", "--help", "javascript:x", "http://a b", "https://a\n"})
    EXPECT_FALSE(device.OpenUrl(bad)) << bad;
  EXPECT_TRUE(device.calls.empty());
  // The scheme may be in capitals, and quotes and $( ) must arrive unchanged as one single
  // argument.
  EXPECT_TRUE(device.OpenUrl("HTTPS://game.example/?a=1&b='$(x)'"));
  device.OpenMail("help@game.example", "A & B", "1.\r\n");
  ASSERT_EQ(device.calls.size(), 2u);
  EXPECT_EQ(device.calls[0].arguments, StringList{"HTTPS://game.example/?a=1&b='$(x)'"});
  // An ampersand left bare in the subject would start a new field of the mail address; it becomes
  // %26, a space %20, and the line end %0d%0a.
  EXPECT_EQ(device.calls[1].arguments,
            StringList{"mailto:help@game.example?subject=A%20%26%20B&body=1.%0d%0a"});
}

TEST(Device, TheNativeSideAnswersInALaterStep) {
  App app;
  auto& device = App::State<Device>();
  // The answer is fired from within the native side, yet the listener may hear it only in the next
  // step, never in the middle of Call.
  device.native = [](const NativeCall& call) { Fire(NativeMessage{"Receiver", "On" + call.method, "yes"}); };
  std::string heard;
  EventOf<NativeMessage>().Add(app.Lifetime(),
                               [&](const NativeMessage& m) { heard = m.message + " " + m.text; });
  device.Call("PlayVideo", {"7"});
  EXPECT_EQ(heard, "");
  app.Step(0.02);
  EXPECT_EQ(heard, "OnPlayVideo yes");
}

TEST(Device, BeforeTheBackgroundEverythingIsSaved) {
  DataFolder folder;
  App app({.data = folder.path});
  UseThisMachine();
  // This makes a change that is not yet in settings.json, so the file found below must come from
  // going to the background.
  App::State<Settings>().Set("level", 5);
  std::string heard;
  struct Paused : Speaker {
    explicit Paused(std::string& heard) : heard(heard) {}
    std::string& heard;
    int Start(std::shared_ptr<Clip>, bool, float, float) override { return -1; }
    void Change(int, float, float) override {}
    void Release(int, bool) override {}
    void Pause(bool on) override { heard += on ? "silent " : "loud "; }
  };
  App::State<Sounds>().speaker = std::make_unique<Paused>(heard);
  EventOf<Background>().Add(app.Lifetime(),
                            [&](const Background& b) { heard += b.entered ? "away " : "back "; });
  EventOf<LowMemory>().Add(app.Lifetime(), [&](auto&) { heard += "memory "; });
  const auto told = [](uint32_t type, uint8_t of_window = SDL_WINDOWEVENT_NONE) {
    SDL_Event e{};
    e.type = type;
    e.window.event = of_window;
    SDL_PushEvent(&e);
  };
  // No step runs between these events and the checks, so saving and silencing must happen while
  // SDL_PushEvent runs.
  told(SDL_APP_WILLENTERBACKGROUND);
  told(SDL_WINDOWEVENT, SDL_WINDOWEVENT_MINIMIZED);  // phones tell both
  told(SDL_APP_LOWMEMORY);
  told(SDL_APP_DIDENTERFOREGROUND);
  told(SDL_WINDOWEVENT, SDL_WINDOWEVENT_RESTORED);
  EXPECT_TRUE(ReadFile(DataPath("settings.json")));
  // The exchange also empties heard, so the next check sees only what the step delivers. Two
  // reports of leaving gave one "silent", two of returning one "loud".
  EXPECT_EQ(std::exchange(heard, ""), "silent loud ");  // at once: no step is played meanwhile
  app.Step(0.02);
  EXPECT_EQ(heard, "away memory back ");
  App::State<LogBook>().quiet = true;
  // A repeated error is counted rather than written a thousand times; 512 is the largest power of
  // two within 1000.
  for (int i = 1; i <= 1000; ++i) LogError("in every frame");
  LogWarning("a line");
  const std::string log = ReadFile(DataPath("log.txt")).value_or("");
  EXPECT_NE(log.find("in every frame (512 times)"), std::string::npos);
  EXPECT_NE(log.find("a line"), std::string::npos);
  EXPECT_LT(log.size(), 50'000u);
}
