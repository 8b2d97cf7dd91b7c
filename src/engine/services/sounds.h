#pragma once
// Plays sound effects and music: App::State<Sounds>().Play({.path = "sound/coin"}). Sounds belong to groups,
// whose volume and mute apply at once. Without an audio device, playback is simulated with the same timing.
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/audio/speaker.h"
#include "engine/core/describe.h"
#include "engine/core/math.h"

namespace engine {

struct Sound {
  std::string path{};           // below content/; the extension is optional
  std::string group = "Sound";  // any name
  int priority = 64;            // when too many play, the lowest number is stopped
  bool loop = false;
  std::optional<Vec2> at{};  // world position; without one the sound is not positional
  float max_distance = 100;  // from the listener, beyond which it is silent
  std::string bytes{};       // a file that was fetched; `path` is then only its name
};

ENUM(SoundError, NotFound, NotReadable, TooMany);

// Both are events, see events.h. One of them follows each Play, in a later step, unless it was stopped
// before.
struct SoundStarted {
  int serial;
  std::string path;
  double seconds;  // length of the clip
  bool loop;
};
struct SoundFailed {
  int serial;
  std::string path;
  SoundError error;
  std::string message;
};

class Sounds {
 public:
  // Returns a positive serial id. Copies of a sound that begin together are heard as one.
  int Play(Sound sound);
  void Stop(int serial);           // also one that is still loading
  bool Playing(int serial) const;  // or loading
  void DropUnused();               // files in memory that do not play now

  void SetVolume(const std::string& group, float volume);  // 0 to 1
  float Volume(const std::string& group) const;
  void SetMute(const std::string& group, bool mute);
  bool Muted(const std::string& group) const;
  OrderedMap<std::string, float> mix;  // extra volume factors by group, set by scenes

  Vec2 listener;                                       // world position of the listener
  std::unique_ptr<Speaker> speaker;                    // set by the host; null plays nothing
  void Pause(bool on);                                 // silence, also on a speaker that comes meanwhile
  void ChangeSpeaker(std::unique_ptr<Speaker> other);  // what repeats goes on there, from its beginning

  void Step();  // called by the engine after all updates

 private:
  struct Entry {
    int serial;
    Sound sound;
    std::shared_ptr<Clip> clip{};  // null while it loads
    double since = 0, until = 0;
    int voice = -1;
    std::pair<float, float> heard{};  // what the voice was told last
  };
  struct Group {
    float volume = 1;
    bool mute = false;
  };
  void Begin(int serial);
  std::shared_ptr<Clip> Load(Sound& sound);
  bool MakeRoom(int priority);
  void StartVoice(Entry& p);  // on the speaker, if there is one
  void End(Entry& p, bool at_once);
  std::pair<float, float> Loudness(const Entry& p) const;  // volume and pan

  std::vector<Entry> playing_;  // in the order asked
  std::map<std::string, Group> groups_;
  std::map<std::string, std::shared_ptr<Clip>> clips_;
  int last_ = 0;
  bool paused_ = false;
};

}  // namespace engine
