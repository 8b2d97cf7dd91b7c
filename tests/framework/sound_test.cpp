// Sounds by the rows of the table Audio: what plays, in which group, how often at once; music and voices.
#include "util/sound.h"

#include "engine/assets/resources.h"
#include "engine/services/localization.h"
#include "framework/enumerations/sounds.h"
#include "framework/hearing.h"
#include "framework/sound/logic_sound.h"
#include "start_scene.h"
#include "tables/constant_tables.h"
#include "tables/hero_tables.h"
#include "tables/load.h"
#include "util/setting.h"
#include "util/table.h"

using Const::TableDefine::Audio::AudioIDType;
using Const::TableDefine::Audio::Type;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The base constructor opens the start scene first, so the sound service exists when `service`
// binds to it. `heard` refers into `hearing`, which therefore has to be declared before it.
struct SoundService : Framework {
  using Heard = std::map<std::string, float>;
  Hearing hearing;
  const Heard& heard = hearing.now;
  LogicSoundComponent& service = *ClientEntry::LogicSound();
  // Runs the game on in steps of 0.05 seconds and returns the live map, not a copy, so a later
  // call changes what an earlier result shows.
  const Heard& After(double seconds) {
    Play(seconds, 0.05);
    return heard;
  }
  SoundService() {
    LoadTable("Audio");
    ClientEntry::DataTableLoaded();
  }
};

}  // namespace

TEST_F(SoundService, EveryRowOfTheTableIsHeard) {
  for (const DRAudio& row : Utils::Table::LoadAll<DRAudio>()) {
    SoundHandle handle = service.Play(row.Id, true);
    EXPECT_TRUE(handle);
    EXPECT_FALSE(After(0.7).empty()) << row.Key << " " << row.AudioRes;
    service.Stop(handle);
    // The handle must be empty right after the stop, before any time passes; the sound itself has
    // half a second to leave the map.
    EXPECT_FALSE(handle);
    EXPECT_THAT(After(0.5), IsEmpty()) << row.Key;
  }
  EXPECT_FALSE(service.Play("NoSuchSound"));
}

// Two may play together, so the third request is refused. Three seconds later there is room again.
TEST_F(SoundService, PlaysNoMoreAtOnceThanTheRowAllows) {
  using Utils::Sound::PlaySound;
  EXPECT_TRUE(PlaySound(AudioIDType::RewardGetItem));
  EXPECT_TRUE(PlaySound(AudioIDType::RewardGetItem));
  EXPECT_FALSE(PlaySound(AudioIDType::RewardGetItem));
  After(3);
  EXPECT_TRUE(PlaySound(AudioIDType::RewardGetItem));
}

TEST_F(SoundService, VolumesAndMutesActAtOnce) {
  service.Play("MainSceneBgm");
  const std::string click = "sound/click.ogg", arrow = "sound/arrow.ogg", music = "Hollowmere/music_main.ogg";
  service.Play("uiSoundEft1", {}, 0, true);
  service.Play("EnemyShot", {}, 0, true);
  const struct {
    const char* what;
    std::function<void()> change;
    Heard heard;
  } steps[] = {
      {"all", [] {}, {{click, 1}, {arrow, 1}, {music, 1}}},
      {"sound down",
       [&] { service.SetGlobalVolume(Type::Sound, 0.5f); },
       {{click, 0.5f}, {arrow, 0.5f}, {music, 1}}},
      {"music down",
       [&] { service.SetGlobalVolume(Type::Music, 0.25f); },
       {{click, 0.5f}, {arrow, 0.5f}, {music, 0.25f}}},
      {"pause page", [] { Utils::Sound::StopWeaponSound(); }, {{click, 0.5f}, {arrow, 0}, {music, 0.25f}}},
      {"no sound",
       [&] { service.SetGlobalMute(Type::Sound, true); },
       {{click, 0}, {arrow, 0}, {music, 0.25f}}},
      {"page closed", [] { Utils::Sound::ResumeWeaponSound(); }, {{click, 0}, {arrow, 0}, {music, 0.25f}}},
      {"no music", [&] { service.SetGlobalMute(Type::Music, true); }, {{click, 0}, {arrow, 0}, {music, 0}}},
      {"music", [&] { service.SetGlobalMute(Type::Music, false); }, {{click, 0}, {arrow, 0}, {music, 0.25f}}},
      {"sound",
       [&] { service.SetGlobalMute(Type::WeaponSound, false); },
       {{click, 0.5f}, {arrow, 0.5f}, {music, 0.25f}}},
  };
  After(0.7);
  // The steps build on each other, so each expected map holds the sum of all changes so far. The
  // arrow stays at 0 when weapon sounds resume, because all sounds are muted by then, and it comes
  // back at 0.5, not 1, once the mute is lifted. What is muted here stays in the map at 0; a
  // missing entry would fail the comparison.
  for (auto& step : steps) {
    step.change();
    EXPECT_EQ(After(0.05), step.heard) << step.what;
  }
  // With false at the end the volume is heard but not kept: the setting still holds 0.25 from the
  // step "music down".
  service.SetGlobalVolume(Type::Music, 0.1f, false);  // for a moment
  EXPECT_EQ(After(0.05).at(music), 0.1f);
  EXPECT_EQ(Utils::Setting::Get(Const::LocalSettingKey::Music, 1.0f), 0.25f);
}

TEST_F(SoundService, TemplatesMakeSoundsWhileTheyAreSeen) {
  auto& store = App::State<engine::Resources>();
  store.Write("Bell", R"(
+SoundMixer config=[Sound,0.5]
  - Near  +Sound2DEvent eventId=BossWarning
  - Far   +Sound3DEvent eventId=EnemyShot maxDistance=10
)");
  Object& bell = store.Get("Bell").New();
  const std::string near = "sound/wave_horn.ogg", far = "sound/arrow.ogg";
  // The mixer's 0.5 lowers the horn but not the arrow.
  EXPECT_EQ(After(0.2), (Heard{{near, 0.5f}, {far, 1}}));
  bell.SetActive(false);
  EXPECT_THAT(After(0.2), IsEmpty());
  // Far beyond the arrow's maxDistance of 10: it must be in the map at 0, while the horn keeps its
  // 0.5 at any such distance.
  bell.SetPosition({100, 0});
  bell.SetActive(true);
  EXPECT_EQ(After(0.2).at(near), 0.5f);
  EXPECT_EQ(heard.at(far), 0);
  bell.Destroy();
  EXPECT_THAT(After(0.2), IsEmpty());
}

TEST_F(SoundService, MusicAskedForInSilenceBeginsWithTheSwitch) {
  service.SetGlobalMute(Type::Sound, true);
  service.SetGlobalMute(Type::Music, true);
  // A muted sound is refused outright, but muted music is remembered and begins without another
  // Play once the mute is lifted.
  EXPECT_FALSE(service.Play("PopUI"));
  service.Play("MeadowBgm");
  EXPECT_THAT(After(0.5), IsEmpty());
  service.SetGlobalMute(Type::Music, false);
  EXPECT_EQ(After(0.7), (Heard{{"Hollowmere/music_battle.ogg", 1}}));
}

TEST_F(SoundService, MusicThatIsAskedForAgainGoesOn) {
  service.Play("BeginMenuBgm");
  After(0.7);
  service.Play("MainSceneBgm");  // the same piece
  After(0.7);
  // Both names lead to one file; a restart would put it into `begun` a second time.
  EXPECT_THAT(hearing.begun, ElementsAre("Hollowmere/music_main.ogg"));
}

TEST_F(SoundService, OnlyTheLastMusicAndVoiceAreHeard) {
  SoundHandle menu = service.Play("BeginMenuBgm");
  service.Play("MeadowBgm");
  // The old handle must not stop the piece that has taken its place.
  service.Stop(menu);  // long replaced
  DRRole role;
  // Only number 2, the moment BattleStart, has a file. Blood25 finds none and must leave the
  // running voice alone.
  role.Voice = {{2, "music_main.ogg"}};
  service.PlayRemote(LogicSoundComponent::eRemoteType::BattleStart, role);
  service.PlayRemote(LogicSoundComponent::eRemoteType::Blood25, role);  // has nothing to say
  EXPECT_EQ(After(0.7), (Heard{{"Hollowmere/music_battle.ogg", 1}, {"Hollowmere/music_main.ogg", 1}}));
  service.StopBgm();
  EXPECT_EQ(After(0.5), (Heard{{"Hollowmere/music_main.ogg", 1}}));
  service.SetGlobalVolume(Type::Voice, 0.5f);
  EXPECT_EQ(After(0.05), (Heard{{"Hollowmere/music_main.ogg", 0.5f}}));
  service.SetGlobalMute(Type::Voice, true);
  EXPECT_EQ(After(0.05), (Heard{{"Hollowmere/music_main.ogg", 0}}));
  // The muted voice was still in the map at 0; with sounds muted too it must be gone from it.
  service.SetGlobalMute(Type::Sound, true);
  EXPECT_EQ(After(0.05), Heard());
}

TEST_F(SoundService, HeroesAreSilentInKorean) {
  App::State<engine::Localization>().SetCurrent(engine::Language::Korean);
  DRRole role;
  role.Voice = {{2, "music_main.ogg"}};
  service.PlayRemote(LogicSoundComponent::eRemoteType::BattleStart, role);
  EXPECT_THAT(After(0.7), IsEmpty());
}

TEST_F(SoundService, EveryHeroHasACallForEachMoment) {
  using enum LogicSoundComponent::eRemoteType;
  LoadTable("Role");
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>())
    for (const auto moment : {UISelect, BattleStart, SuperSkill, Blood75, Blood25}) {
      const std::string* file = role.Voice.Find(int32_t(moment));
      // Ends the test when a call is missing, because `file` is dereferenced below.
      ASSERT_TRUE(file) << role.Id << " at moment " << int(moment);
      service.PlayRemote(moment, role);
      EXPECT_TRUE(After(0.2).contains("Hollowmere/" + *file)) << role.Id;
    }
}
