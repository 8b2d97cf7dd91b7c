// What is heard, how loud and how long, with and without a speaker.
#include "engine/services/sounds.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/audio/limiter.h"
#include "engine/core/content.h"
#include "engine/services/events.h"

using namespace engine;

namespace {

// Builds a WAV file in memory: one channel, 8000 samples a second, 16 bits each. Half a second is
// 4000 samples or 8000 bytes.
std::string Wav(double seconds) {
  constexpr int kRate = 8000;
  const uint32_t size = uint32_t(seconds * kRate) * 2;
  // Writes the lowest byte first, as WAV wants it: number(16, 4) gives the bytes 16, 0, 0, 0.
  auto number = [](uint32_t v, int bytes) {
    std::string s;
    for (; bytes--; v >>= 8) s += char(v);
    return s;
  };
  // The size after RIFF leaves out the first 8 bytes of the file, so it is the 44 bytes of header
  // less 8, plus the samples.
  std::string s = "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
                  number(kRate, 4) + number(kRate * 2, 4) + number(2, 2) + number(16, 2) + "data" +
                  number(size, 4);
  // Negative samples pass through uint32_t, whose low two bytes are the same as those of the
  // 16-bit number.
  for (uint32_t i = 0; i < size / 2; ++i) s += number(uint32_t(int(9000 * std::sin(i * 0.3))), 2);
  return s;
}

// Remembers how loud each voice is.
struct RecordingSpeaker : Speaker {
  explicit RecordingSpeaker(std::vector<float>& v) : voices(v) {}
  // Belongs to the test, which can so read it without access to the speaker.
  std::vector<float>& voices;
  // The number of a voice is its index in the list, and Change and Release find it by that.
  int Start(std::shared_ptr<Clip>, bool, float volume, float) override {
    voices.push_back(volume);
    return int(voices.size()) - 1;
  }
  void Change(int voice, float volume, float) override { voices[voice] = volume; }
  // Marked with -1 instead of being erased, because erasing would shift the numbers of the later
  // voices.
  void Release(int voice, bool) override { voices[voice] = -1; }
  // Put in the same list as the volumes, so a test sees whether the pause came before or after a
  // voice began.
  void Pause(bool on) override { voices.push_back(on ? kPaused : kResumed); }
  // Below zero and different from the -1 of a released voice, so they cannot be taken for a
  // volume.
  static constexpr float kPaused = -2, kResumed = -3;
};

}  // namespace

// Play() answers with a serial at once, while success or failure is reported in the next step.
TEST(Sounds, AreReportedLaterAndEndAfterTheirLength) {
  App app;
  auto& sounds = App::State<Sounds>();
  std::string heard;
  EventOf<SoundStarted>().Add(app.Lifetime(), [&](const SoundStarted& s) {
    heard += s.path + (s.loop ? " loops " : " ") + std::to_string(int(s.seconds * 1000)) + "; ";
  });
  EventOf<SoundFailed>().Add(app.Lifetime(),
                             [&](const SoundFailed& f) { heard += f.path + " " + NameOf(f.error) + "; "; });
  const int hit = sounds.Play({.path = "hit", .bytes = Wav(0.5)});
  const int hum = sounds.Play({.path = "hum", .loop = true, .bytes = Wav(0.25)});
  sounds.Play({.path = "sound/none"});
  sounds.Play({.path = "text", .bytes = "hello"});
  // Stopped before a step has run, so it is never reported: "hit" appears once in the text below.
  sounds.Stop(sounds.Play({.path = "hit"}));
  EXPECT_EQ(heard, "");
  app.Step(0.1);
  EXPECT_EQ(heard, "hit 500; hum loops 250; sound/none NotFound; text NotReadable; ");
  // The length counts from the step that reported the start: 0.45 of 0.5 seconds have passed here
  // and 0.55 after the next step.
  app.Step(0.45);
  EXPECT_TRUE(sounds.Playing(hit));
  app.Step(0.1);
  EXPECT_FALSE(sounds.Playing(hit));
  // The loop has long passed its 0.25 seconds and goes on until it is stopped.
  EXPECT_TRUE(sounds.Playing(hum));
  sounds.Stop(hum);
  EXPECT_FALSE(sounds.Playing(hum));
}

TEST(Sounds, GroupsAndDistanceActOnWhatPlays) {
  App app;
  auto& sounds = App::State<Sounds>();
  std::vector<float> loud;
  sounds.speaker = std::make_unique<RecordingSpeaker>(loud);
  sounds.SetVolume("Voice", 0.5f);
  sounds.Play({.path = "a", .group = "Voice", .loop = true, .bytes = Wav(1)});
  // Half the greatest distance from the listener, so it is heard at half its volume.
  const int far = sounds.Play({.path = "a", .loop = true, .at = Vec2{5, 0}, .max_distance = 10});
  // Half a second is enough for volumes to settle. They are rounded to two places so that they can
  // be compared exactly.
  auto step = [&] {
    app.Step(0.5);
    for (float& v : loud) v = std::round(v * 100) / 100;
    return loud;
  };
  using L = std::vector<float>;
  EXPECT_EQ(step(), (L{0.5f, 0.5f}));
  // Mute gives 0 but must not forget the group's volume, which is needed again further down.
  sounds.SetMute("Voice", true);
  sounds.listener = {5, 0};
  EXPECT_EQ(step(), (L{0, 1}));
  sounds.SetMute("Voice", false);
  // The second sound named no group and follows this volume, so it belongs to "Sound".
  sounds.SetVolume("Sound", 0.2f);
  // The mix is a second factor beside the volume: 0.5 * 0.5 = 0.25.
  sounds.mix.Set("Voice", 0.5f);
  EXPECT_EQ(step(), (L{0.25f, 0.2f}));
  sounds.Stop(far);
  EXPECT_EQ(step(), (L{0.25f, -1}));
}

TEST(Sounds, CopiesThatBeginTogetherAreHeardAsOne) {
  App app;
  auto& sounds = App::State<Sounds>();
  std::vector<float> loud;
  sounds.speaker = std::make_unique<RecordingSpeaker>(loud);
  // The second copy begins 0.03 seconds after the first and gets no voice of its own; the third,
  // 0.06 after it, does. To the caller the silent copy still counts as playing.
  for (const size_t heard : {1u, 1u, 2u}) {
    const int hit = sounds.Play({.path = "hit", .bytes = Wav(0.5)});
    app.Step(0.03);
    EXPECT_TRUE(sounds.Playing(hit));
    EXPECT_EQ(loud.size(), heard);
  }
}

TEST(Sounds, MusicGoesOnWhenTheDeviceChanges) {
  App app;
  auto& sounds = App::State<Sounds>();
  std::vector<float> speaker, headphones;
  sounds.speaker = std::make_unique<RecordingSpeaker>(speaker);
  const int music = sounds.Play({.path = "music", .loop = true, .bytes = Wav(1)});
  sounds.Play({.path = "hit", .bytes = Wav(1)});
  app.Step(0.1);
  // With no speaker at all the sounds must go on being counted, or the music could not be taken up
  // again.
  sounds.ChangeSpeaker(nullptr);  // it is unplugged, and the other not there yet
  app.Step(0.1);
  sounds.ChangeSpeaker(std::make_unique<RecordingSpeaker>(headphones));
  // The new speaker gets one voice, the music. The hit would still have 0.8 seconds to go but is
  // not begun anew.
  EXPECT_EQ(headphones, std::vector<float>{1});
  // The serial from before the change must still lead to the voice on the new speaker.
  sounds.Stop(music);
  EXPECT_EQ(headphones, std::vector<float>{-1});
}

TEST(Sounds, HeadphonesPulledOutInTheBackgroundStartNoMusic) {
  App app;
  auto& sounds = App::State<Sounds>();
  std::vector<float> speaker;
  sounds.Play({.path = "music", .loop = true, .bytes = Wav(1)});
  app.Step(0.1);
  sounds.Pause(true);
  // The pause was set before this speaker existed, so it has to be passed on: the music gets its
  // voice and is paused right after.
  sounds.ChangeSpeaker(std::make_unique<RecordingSpeaker>(speaker));
  EXPECT_EQ(speaker, (std::vector<float>{1, RecordingSpeaker::kPaused}));
  sounds.Pause(false);
  EXPECT_EQ(speaker.back(), RecordingSpeaker::kResumed);
}

TEST(Sounds, TheLeastImportantGivesWay) {
  App app;
  auto& sounds = App::State<Sounds>();
  int failed = 0;
  EventOf<SoundFailed>().Add(app.Lifetime(), [&](const SoundFailed& f) { failed = f.serial; });
  int first = 0;
  // Fills the 32 places there are. The sixth sound has priority 10, the lowest among them, and is
  // the one to give way.
  for (int i = 0; i < 32; ++i) {
    const int serial =
        sounds.Play({.path = "a", .priority = i == 5 ? 10 : 64, .loop = true, .bytes = Wav(1)});
    if (i == 5) first = serial;
  }
  app.Step(0.02);
  // Priority 5 is below everything that plays, so this sound is refused. The other has the usual
  // priority, above 10, and takes the place of the sixth.
  const int low = sounds.Play({.path = "a", .priority = 5}), high = sounds.Play({.path = "a"});
  app.Step(0.02);
  EXPECT_EQ(failed, low);
  EXPECT_FALSE(sounds.Playing(first));
  EXPECT_TRUE(sounds.Playing(high));
}

// The real mixer, writing into a file what a device would play: an effect, and music that is decoded on the
// way.
TEST(Speaker, PlaysWhatItIsGiven) {
  const std::string file = "/tmp/speaker_test_" + std::to_string(getpid()) + ".raw";
  // SDL's disk driver writes the samples to the named file; both variables must be set before the
  // speaker is opened.
  setenv("SDL_AUDIODRIVER", "disk", 1);
  setenv("SDL_DISKAUDIOFILE", file.c_str(), 1);
  for (auto* path : {"sound/coin", "remote/Hollowmere/music_battle"}) {
    {
      App app;
      auto& sounds = App::State<Sounds>();
      sounds.speaker = OpenSpeaker();
      ASSERT_TRUE(sounds.speaker);
      const int serial = sounds.Play({.path = path});
      app.Step(0.02);
      EXPECT_TRUE(sounds.Playing(serial)) << path;
      // Real time, not App time: the mixer runs on its own while the test sleeps.
      usleep(100'000);
      sounds.speaker->Pause(true);
      // Lets what was mixed before the pause reach the file, so that the size taken next marks the
      // start of the silence.
      usleep(50'000);
      const size_t before = ReadFile(file).value_or("").size();
      usleep(50'000);
      // Whatever was written after that mark must be zero bytes; writing nothing more is fine too.
      EXPECT_EQ(ReadFile(file).value_or("").find_first_not_of('\0', before), std::string::npos) << path;
    }
    // Read after the App has ended and the speaker with it, so the file no longer grows. It holds
    // floats, and a peak above 0.05 shows that something was really heard.
    const std::string out = ReadFile(file).value_or("");
    std::vector<float> samples(out.size() / sizeof(float));
    std::memcpy(samples.data(), out.data(), samples.size() * sizeof(float));
    EXPECT_GT(std::ranges::max(samples), 0.05f) << path;
  }
  unlink(file.c_str());
  // Keeps later tests in this process from opening the disk driver.
  unsetenv("SDL_AUDIODRIVER");
}

TEST(Limiter, TurnsLoudMomentsDownAsAWholeAndLeavesTheRestAlone) {
  Limiter limiter;
  // One second in stereo, left and right in turn, so i / 2 gives both sides the same value. The
  // first half second peaks at 2.5, the rest at 0.5.
  std::vector<float> samples(44100 * 2);
  for (size_t i = 0; i < samples.size(); ++i)
    samples[i] = (i < 44100 ? 2.5f : 0.5f) * std::sin(float(i / 2) * 0.05f);
  limiter.Apply(samples.data(), samples.size());
  EXPECT_LE(std::ranges::max(samples), 1);
  // Half a second after the loud part the quiet one must have its full height again. The last 1000
  // values hold about four waves, so their peak is sure to be among them.
  EXPECT_NEAR(*std::max_element(samples.end() - 1000, samples.end()), 0.5f, 0.03f);
}
