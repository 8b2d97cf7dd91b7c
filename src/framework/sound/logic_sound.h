#pragma once
// The game's sounds, by key or id of a row of the table Audio. Effects come from the package, music and the
// voices of heroes from the content server. Volumes and mutes are settings of the player and act at once.
//
//   Utils::Sound::PlaySound(AudioIDType::PopUI);
#include <optional>
#include <unordered_map>

#include "framework/client_entry.h"

namespace Const::TableDefine::Audio {

enum class AudioIDType;  // in framework/enumerations/sounds.h

// The sound group of an audio row, which decides its volume setting.
ENUM(Type, None = 0, Voice = 1, Music = 2, Sound = 3, WeaponSound = 4);

// TypeMax, the highest sound group.
inline constexpr int32_t TypeMax = 4;

}  // namespace Const::TableDefine::Audio

struct DRAudio;
struct DRRole;

using Const::TableDefine::Audio::AudioIDType;

// A sound that was started; empty when nothing plays.
struct SoundHandle {
  int32_t soundLogicId = 0;
  std::string audioEventTableEventId;
  explicit operator bool() const { return soundLogicId != 0; }
};

class LogicSoundComponent : public IGameFrameworkComponent {
 public:
  using Type = Const::TableDefine::Audio::Type;
  static constexpr int32_t kMusic = INT32_MAX;  // the id in handles of music

  // A row of the kind Music replaces the music. An effect that plays as often as its row allows is dropped.
  SoundHandle Play(const std::string& key) { return Play(key, {}, 0, false); }
  // At a place in the world, heard up to a distance; 0 is the usual one.
  SoundHandle Play(const std::string& key, std::optional<Vec2> position, float maxDistance, bool soundLoop);
  SoundHandle Play(int32_t audioID, bool soundLoop);
  void Stop(SoundHandle& soundHandle);
  const DRAudio* GetAudioEventByAudioEventId(const std::string& key) const;  // null for an unknown key
  bool EventIdIsExist(const std::string& key) const { return soundMap.contains(key); }

  SoundHandle PlayBgm(const std::string& bgmName);  // by its file
  void StopBgm();

  enum class eRemoteType { UISelect = 1, BattleStart, SuperSkill, Blood75, Blood25 };
  void PlayRemote(eRemoteType soundType, const DRRole& role);  // what a hero says then, if anything

  // Sound and WeaponSound share their settings.
  bool GetGlobalMute(Type soundType) const;
  void SetGlobalMute(Type soundType, bool mute);
  float GetGlobalVolume(Type soundType) const;
  // Without `save` it is one for the moment, and the player's choice is back with the next run.
  void SetGlobalVolume(Type soundType, float Volume_0_1, bool save = true);

  void OnInitComponent() override;
  void OnDataTableLoaded() override;
  DESCRIBE()

 private:
  struct Stream {  // plays one file of the content server at a time
    Type group;
    bool loop;
    std::string file{};  // that is or will be heard
    int serial = 0;      // none: not yet
  };
  void LateUpdate() override;
  void Begin(Stream& stream, const std::string& file);
  void End(Stream& stream);
  Task<> Run(Stream* stream);

  std::unordered_map<std::string, const DRAudio*> soundMap;    // by key
  std::unordered_map<std::string, std::vector<int>> playList;  // key → those that play, and some that ended
  std::unordered_map<std::string, std::string> cacheRemote;    // files of the content server
  Stream music_{Type::Music, true}, voice_{Type::Voice, false};
};

namespace ClientEntry {
inline Ref<LogicSoundComponent> LogicSound() { return Find<LogicSoundComponent>(); }
}  // namespace ClientEntry

namespace Utils::Sound {
SoundHandle PlaySound(int32_t id, bool soundLoop = false);  // nothing as long as there is no sound service
inline SoundHandle PlaySound(AudioIDType type, bool soundLoop = false) {
  return PlaySound(int32_t(type), soundLoop);
}
void StopSound(SoundHandle& handle);
// Logs an error and returns None for an unknown key.
Const::TableDefine::Audio::Type GetSoundType(const std::string& audioEventId);
}  // namespace Utils::Sound
