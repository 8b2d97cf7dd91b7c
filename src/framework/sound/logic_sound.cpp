/*
 * Turns keys and ids of audio rows into sounds. Play looks a key up in soundMap, which
 * OnDataTableLoaded has to fill first, and either starts an effect within its row's limit or hands
 * a Music row to PlayBgm. Music and voices have one Stream each: Begin notes the wanted file, then
 * Run fetches it and starts it if it is still wanted. Play and Begin look at the mute settings,
 * and SetGlobalMute starts music that had to wait for them.
 */
#include "framework/sound/logic_sound.h"

#include "engine/render/screen.h"
#include "engine/services/events.h"
#include "engine/services/localization.h"
#include "engine/services/sounds.h"
#include "framework/loading/remote_content.h"
#include "tables/constant_tables.h"
#include "tables/hero_tables.h"
#include "util/setting.h"
#include "util/sound.h"
#include "util/table.h"

REGISTER(LogicSoundComponent);

using Const::LocalSettingKey;
using Const::TableDefine::Audio::Type;
using engine::Sounds;
using Utils::Sound::Group;
using Utils::Sound::kGroups;

namespace {

constexpr int kUnbroken = 1000;  // music and voices go on when too much is heard

const Group& Of(Type type) {
  for (auto& group : kGroups)
    if (group.type == type) return group;
  return kGroups[2];
}

bool Muted(Type type) { return Utils::Setting::Get(Of(type).mute, false); }

}  // namespace

void LogicSoundComponent::OnInitComponent() {
  // SetGlobalVolume saves by default, so the value just read is written back, and a missing one
  // becomes a stored 1.0.
  for (auto& group : kGroups) SetGlobalVolume(group.type, Utils::Setting::Get(group.volume, 1.0f));
  Utils::Sound::RefreshMutes();
  engine::EventOf<engine::SoundFailed>().Add(this, [](const engine::SoundFailed& f) {
    LogError(
        engine::Format("play sound error: {0} code:{1} {2}", {f.path, engine::NameOf(f.error), f.message}));
  });
}
void LogicSoundComponent::OnDataTableLoaded() {
  // The map points at the table's rows, so old entries go before the new ones are read. Of two
  // rows with one key the later wins.
  soundMap.clear();
  for (const DRAudio& row : Utils::Table::LoadAll<DRAudio>())
    if (!soundMap.insert_or_assign(row.Key, &row).second) LogError("Audio Table EventId repeat " + row.Key);
}

// ---- effects

SoundHandle LogicSoundComponent::Play(const std::string& key, std::optional<Vec2> position, float maxDistance,
                                      bool soundLoop) {
  if (key.empty()) {
    LogError("Audio Table EventId null or length=0");
    return SoundHandle();
  }
  const auto found = soundMap.find(key);
  if (found == soundMap.end()) {
    LogError("Audio Map Is Null " + key);
    return SoundHandle();
  }
  const DRAudio& row = *found->second;
  if (Type(row.Type) == Type::Music) return PlayBgm(row.AudioRes);
  // An effect is skipped here only if both are muted; with either one on it is started and counted
  // against its limit.
  if (Muted(Type::Sound) && Muted(Type::Music)) return {};

  auto& sounds = App::State<Sounds>();
  auto& playing = playList[key];
  // Ended sounds go first, or they would use up the limit. With LimitCount 2 and serials 7 and 8
  // noted, a new sound plays if 7 has ended and is dropped if both still play. A LimitCount of 0
  // or less sets no limit.
  std::erase_if(playing, [&](int serial) { return !sounds.Playing(serial); });
  if (row.LimitCount > 0 && playing.size() >= size_t(row.LimitCount)) return {};
  engine::Sound sound{
      .path = "sound/" + row.AudioRes, .group = engine::NameOf(Type(row.Type)), .loop = soundLoop};
  sound.at = position;
  if (maxDistance > 0) sound.max_distance = maxDistance;
  playing.push_back(sounds.Play(std::move(sound)));
  return {playing.back(), key};
}
SoundHandle LogicSoundComponent::Play(int32_t audioID, bool soundLoop) {
  const auto row = Utils::Table::Load<DRAudio>(audioID);
  return row ? Play(row->Key, {}, 0, soundLoop) : SoundHandle();
}
void LogicSoundComponent::Stop(SoundHandle& handle) {
  const SoundHandle old = std::exchange(handle, {});
  // Music handles all carry the same id, so the file tells them apart: a handle for one piece does
  // nothing once another piece has replaced it.
  if (old.soundLogicId != kMusic)
    App::State<Sounds>().Stop(old.soundLogicId);
  else if (music_.file == old.audioEventTableEventId)  // no other has followed
    StopBgm();
}

// ---- music and voices

SoundHandle LogicSoundComponent::PlayBgm(const std::string& bgmName) {
  Begin(music_, bgmName);
  return {kMusic, bgmName};
}
void LogicSoundComponent::StopBgm() { End(music_); }

void LogicSoundComponent::PlayRemote(eRemoteType soundType, const DRRole& role) {
  const bool korean = App::State<engine::Localization>().Current() == engine::Language::Korean;
  if (korean || Muted(Type::Sound)) return;  // there are no Korean voices
  // A moment without a file leaves the voice that is speaking alone; otherwise the new voice cuts
  // it off.
  if (auto* file = role.Voice.Find(int32_t(soundType))) Begin(voice_, *file);
}

// Clearing the file also calls off a Run that is still fetching, since the name no longer matches
// when it wakes.
void LogicSoundComponent::End(Stream& stream) {
  App::State<Sounds>().Stop(std::exchange(stream.serial, 0));
  stream.file.clear();
}
void LogicSoundComponent::Begin(Stream& stream, const std::string& file) {
  // Only looping music that has started is left alone. The same file asked for while it is still
  // loading gets a second Run; whichever is ready first sets the serial, and the other then
  // leaves.
  if (stream.loop && stream.serial != 0 && stream.file == file) return;  // it goes on
  End(stream);
  stream.file = file;
  if (!Muted(stream.group)) Spawn(Run(&stream));  // else when the player wants to hear it
}
Task<> LogicSoundComponent::Run(Stream* stream) {
  // A copy, because stream->file can change during the fetch.
  const std::string file = stream->file;
  if (!cacheRemote.contains(file)) {
    auto bytes = co_await ClientEntry::PreLoadResource()->Fetch("/Hollowmere/" + file, 1);
    // After a failed fetch the file stays noted with serial 0, so the next SetGlobalMute that
    // leaves music on tries again for music.
    if (!bytes) co_return;
    cacheRemote[file] = std::move(*bytes);
  }
  if (stream->file != file || stream->serial != 0) co_return;  // another was asked for since
  stream->serial = App::State<Sounds>().Play({.path = "Hollowmere/" + file,
                                              .group = engine::NameOf(stream->group),
                                              .priority = kUnbroken,
                                              .loop = stream->loop,
                                              .bytes = cacheRemote[file]});
}

// ---- the player's settings

bool LogicSoundComponent::GetGlobalMute(Type soundType) const { return Muted(soundType); }
void LogicSoundComponent::SetGlobalMute(Type soundType, bool mute) {
  Utils::Setting::Set(Of(soundType).mute, mute);
  Utils::Sound::RefreshMutes();
  if (Muted(Type::Sound)) End(voice_);  // heroes speak only while sounds are on
  if (!Muted(Type::Music) && !music_.file.empty() && music_.serial == 0) Spawn(Run(&music_));
}
float LogicSoundComponent::GetGlobalVolume(Type soundType) const {
  return App::State<Sounds>().Volume(engine::NameOf(soundType));
}
void LogicSoundComponent::SetGlobalVolume(Type soundType, float volume, bool save) {
  const LocalSettingKey key = Of(soundType).volume;
  if (save) Utils::Setting::Set(key, volume);
  // The volume goes to each group with this key, so that groups sharing a setting stay equal.
  for (auto& group : kGroups)
    if (group.volume == key) App::State<Sounds>().SetVolume(engine::NameOf(group.type), volume);
}

// What lies in the world is heard from where the camera looks.
void LogicSoundComponent::LateUpdate() {
  if (auto* camera = App::State<engine::Screen>().TheCamera())
    App::State<Sounds>().listener = camera->object().Position();
}

namespace Utils::Sound {
SoundHandle PlaySound(int32_t id, bool soundLoop) {
  auto service = ClientEntry::LogicSound();
  return service ? service->Play(id, soundLoop) : SoundHandle();
}
void StopSound(SoundHandle& handle) {
  if (auto service = ClientEntry::LogicSound()) service->Stop(handle);
}
}  // namespace Utils::Sound

const DRAudio* LogicSoundComponent::GetAudioEventByAudioEventId(const std::string& key) const {
  return EventIdIsExist(key) ? soundMap.at(key) : nullptr;
}

LogicSoundComponent::Type Utils::Sound::GetSoundType(const std::string& audioEventId) {
  const DRAudio* row = ClientEntry::LogicSound()->GetAudioEventByAudioEventId(audioEventId);
  if (!row) LogError("没有找到" + audioEventId + "对应音乐");
  return LogicSoundComponent::Type(row ? row->Type : 0);
}
