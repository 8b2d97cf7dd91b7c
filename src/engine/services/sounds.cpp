/*
 * Follows each sound from Play until it ends, is stopped or fails. Play only records the request
 * and returns its serial; Begin runs later, loads the clip, makes room, starts a voice and raises
 * the event. Step removes sounds whose time is over and tells the speaker of changed volume and
 * pan. The end is reckoned from the clip's length and the clock, not asked of the speaker, so
 * timing also works without one.
 */
#include "engine/services/sounds.h"

#include <algorithm>

#include "engine/core/app.h"
#include "engine/core/content.h"
#include "engine/services/events.h"

namespace engine {
namespace {

constexpr size_t kMostAtOnce = 32;
constexpr size_t kClipsKept = 100;
constexpr double kTogether = 0.05;  // seconds

}  // namespace

int Sounds::Play(Sound sound) {
  const int serial = ++last_;
  playing_.push_back({.serial = serial, .sound = std::move(sound)});
  // Passes the serial, not a pointer: by then the vector may have moved its entries or Stop may
  // have removed this one.
  App::Later(App::Current().Lifetime(), [serial] { App::State<Sounds>().Begin(serial); });
  return serial;
}

void Sounds::Begin(int serial) {
  const auto it = std::find_if(playing_.begin(), playing_.end(), [&](auto& p) { return p.serial == serial; });
  if (it == playing_.end()) return;  // stopped meanwhile
  // Taken out while it loads, so that each failure below can simply return and leave nothing
  // behind.
  Entry p = std::move(*it);
  playing_.erase(it);
  auto fail = [&](SoundError error, const char* message) {
    EventOf<SoundFailed>().Raise({serial, p.sound.path, error, message});
  };
  p.clip = Load(p.sound);
  if (!p.clip) return fail(SoundError::NotFound, "there is no such file");
  if (p.clip->seconds <= 0) return fail(SoundError::NotReadable, "it is neither WAV, Ogg Vorbis nor MP3");
  if (!MakeRoom(p.sound.priority)) return fail(SoundError::TooMany, "more important sounds are playing");

  p.since = Now().real;
  p.until = p.sound.loop ? INFINITY : p.since + p.clip->seconds;
  // Copies that begin together sound like one that is too loud, so only the first is heard.
  const bool is_copy = !p.sound.loop && std::ranges::any_of(playing_, [&](const Entry& other) {
    // Only a copy with a voice counts. With starts at 10.00, 10.03 and 10.06, the second is silent
    // and the third is heard, being 0.06 after the first. A silent copy stays in playing_ and ends
    // on time like any other.
    return other.voice >= 0 && other.clip == p.clip && p.since - other.since < kTogether;
  });
  if (!is_copy) StartVoice(p);
  const SoundStarted started{serial, p.sound.path, p.clip->seconds, p.sound.loop};
  playing_.push_back(std::move(p));
  // Raised last, so that a listener finds the sound in playing_ and can stop it.
  EventOf<SoundStarted>().Raise(started);
}

std::shared_ptr<Clip> Sounds::Load(Sound& sound) {
  // Creates an empty entry even when no file is found. The next Play of that path then tries the
  // files again, and DropUnused clears such entries too.
  auto& known = clips_[sound.path];
  if (known) return known;
  auto clip = std::make_shared<Clip>();
  clip->name = sound.path;
  clip->bytes = std::move(sound.bytes);
  // Bytes that came with the sound win; otherwise the path is tried as given, then with each
  // extension.
  for (auto* ending : {"", ".ogg", ".wav", ".mp3"})
    if (clip->bytes.empty()) clip->bytes = ReadFile(ContentPath(sound.path + ending)).value_or("");
  if (clip->bytes.empty()) return nullptr;
  clip->seconds = ClipSeconds(clip->bytes);
  known = clip;
  if (clips_.size() > kClipsKept) DropUnused();
  return clip;
}
void Sounds::DropUnused() {
  // One reference is the table's own, so a count above one means that a sound still uses the clip.
  // In Load the new clip has a second one in the local variable and survives.
  std::erase_if(clips_, [](auto& c) { return c.second.use_count() <= 1; });
}

bool Sounds::MakeRoom(int priority) {
  const size_t heard =
      size_t(std::count_if(playing_.begin(), playing_.end(), [](auto& p) { return bool(p.clip); }));
  if (heard < kMostAtOnce) return true;
  Entry* least = nullptr;  // and of these the oldest
  for (auto& p : playing_)
    if (p.clip && (!least || p.sound.priority < least->sound.priority)) least = &p;
  // An equal priority gives way: with 32 sounds at 64, a new one at 64 replaces the oldest, while
  // one at 63 is refused.
  if (least->sound.priority > priority) return false;
  Stop(least->serial);
  return true;
}

void Sounds::StartVoice(Entry& p) {
  if (!speaker) return;
  p.heard = Loudness(p);
  p.voice = speaker->Start(p.clip, p.sound.loop, p.heard.first, p.heard.second);
}
void Sounds::ChangeSpeaker(std::unique_ptr<Speaker> other) {
  speaker = std::move(other);
  for (auto& p : playing_) {
    // The old number meant a voice of the former speaker. Sounds that do not loop stay silent from
    // here but keep their time.
    p.voice = -1;
    if (p.clip && p.sound.loop) StartVoice(p);
  }
  if (paused_) Pause(true);
}
void Sounds::Pause(bool on) {
  paused_ = on;
  if (speaker) speaker->Pause(on);
}

void Sounds::End(Entry& p, bool at_once) {
  if (speaker && p.voice >= 0) speaker->Release(p.voice, at_once);
}

void Sounds::Stop(int serial) {
  std::erase_if(playing_, [&](Entry& p) {
    if (p.serial != serial) return false;
    End(p, true);
    return true;
  });
}
bool Sounds::Playing(int serial) const {
  return std::any_of(playing_.begin(), playing_.end(), [&](auto& p) { return p.serial == serial; });
}

void Sounds::SetVolume(const std::string& group, float volume) {
  groups_[group].volume = std::clamp(volume, 0.0f, 1.0f);
}
float Sounds::Volume(const std::string& group) const {
  const auto it = groups_.find(group);
  return it == groups_.end() ? 1 : it->second.volume;
}
void Sounds::SetMute(const std::string& group, bool mute) { groups_[group].mute = mute; }
bool Sounds::Muted(const std::string& group) const {
  const auto it = groups_.find(group);
  return it != groups_.end() && it->second.mute;
}

std::pair<float, float> Sounds::Loudness(const Entry& p) const {
  float volume = Muted(p.sound.group) ? 0 : Volume(p.sound.group) * mix.Get(p.sound.group, 1), side = 0;
  if (p.sound.at && p.sound.max_distance > 0) {
    // Scaled so that 1 is the greatest distance. With a max_distance of 100, a sound 50 to the
    // right gives (0.5, 0): half the volume and a pan of 0.5.
    const Vec2 offset = (*p.sound.at - listener) / p.sound.max_distance;
    volume *= std::max(0.0f, 1 - offset.Length());
    side = std::clamp(offset.x, -1.0f, 1.0f);
  }
  return {volume, side};
}

void Sounds::Step() {
  std::erase_if(playing_, [&](Entry& p) {
    // Still waiting for Begin, so until is not set yet and must not be compared.
    if (!p.clip) return false;
    if (Now().real >= p.until) {
      End(p, false);
      return true;
    }
    if (!speaker || p.voice < 0) return false;
    // Computed anew at each step, which is how changes of volume, mute, mix and listener reach
    // sounds already playing. The speaker is called only when the result differs.
    if (const auto now = Loudness(p); now != p.heard) {
      p.heard = now;
      speaker->Change(p.voice, now.first, now.second);
    }
    return false;
  });
}

}  // namespace engine
