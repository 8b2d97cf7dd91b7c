// The story before the first level: a title picture, then panels that fade in one after another, with voices.
// The last panel pulses and asks the player to start. A tap at any time starts level 1.
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/player/server_storage.h"
#include "engine/services/localization.h"
#include "framework/objects/component_base.h"
#include "framework/sound/logic_sound.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "ui/framework/screen.h"

// The voice line of a picture. An id of 0 is silence.
class UIPlotVoice : public GameComponent {
 public:
  // Simplified Chinese uses CNId and every other language ENId. With an id of 0 nothing is played
  // and the handle stays as it was.
  void PlayVoice() {
    const bool chinese = App::State<engine::Localization>().Current() == engine::Language::ChineseSimplified;
    if (const int32_t id = chinese ? CNId : ENId) handle = Utils::Sound::PlaySound(id);
  }
  void StopVoice() { Utils::Sound::StopSound(handle); }

  int32_t ENId = 0, CNId = 0;
  DESCRIBE(ENId, CNId)

 private:
  SoundHandle handle;
};
REGISTER(UIPlotVoice);

// The title picture: it fades in, stays, zooms and fades out.
class UIPlotFullImg : public GameComponent {
 public:
  // With the default times the picture is dark for 1 s and fully visible at 3 s. The voice starts
  // at 0.4 s, the text goes at 3.8 s, the zoom ends at 5.8 s and the picture is hidden at 6.6 s.
  Task<> Begin() {
    constexpr float kDarkTime = 1;
    // Made transparent before Show, or the picture would stand at full strength during the dark
    // second.
    object().alpha = 0;
    Show();
    engine::TweenFade(object(), 1, showTime, {.delay = kDarkTime});
    co_await Delay(waitTime / 2);
    if (voice) voice->PlayVoice();
    co_await Delay(kDarkTime + showTime + waitTime / 2);
    textRoot->SetActive(false);
    engine::TweenScale(*image, {scaleSize, scaleSize}, scaleTime);
    // The delay equals the length of the zoom, so the fade begins when the zoom ends; the wait
    // below covers both.
    engine::TweenFade(*image, 0, hideTime, {.delay = scaleTime});
    co_await Delay(scaleTime + hideTime);
    Hide();
  }

  float showTime = 2, waitTime = 0.8f, hideTime = 0.8f, scaleTime = 2, scaleSize = 1.3f;
  Ref<Object> image, textRoot;
  Ref<UIPlotVoice> voice;
  DESCRIBE(showTime, waitTime, hideTime, scaleTime, scaleSize, image, textRoot, voice)
};
REGISTER(UIPlotFullImg);

struct DataUIBeginingPlot {};
using ControllerUIBeginingPlot = EmptyController<DataUIBeginingPlot>;

class UIBeginingPlot : public UIDisplay<DataUIBeginingPlot> {
 public:
  void OnInitDisplay() override;
  void OnDestoryDisplay() override;
  void OnClickBackGround() override { Spawn(EnterBattleFight()); }
  void OnClickSkip();

  float showTime = 2, waitTime = 0.8f;  // of each panel: its fade, and the pause after it
  Ref<UIPlotFullImg> fullImg;
  Ref<Object> skipBtn;
  Ref<Object> ScaleRoot;  // its children are the panels
  DESCRIBE(showTime, waitTime, fullImg, skipBtn, ScaleRoot)
  ACTIONS(OnClickSkip)

 private:
  Task<> TellStory();
  Task<> EnterBattleFight();

  Ref<UIPlotVoice> voice;  // of the current panel
  float musicVolume = 1;
  // Never cleared: once set, all later panels run short and silent.
  bool skip = false;
  bool entering_ = false;
};
SCREEN(UIBeginingPlot);

namespace {

constexpr auto kMusic = Const::TableDefine::Audio::Type::Music;
constexpr float kStoryMusicVolume = 0.2f;
constexpr float kSkippedTime = 0.1f;
constexpr float kPulseScale = 1.2f, kPulseTime = 0.5f;
constexpr int32_t kFirstLevel = 1;

}  // namespace

void UIBeginingPlot::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("0-3");
  // Read before the music is turned down, because OnDestoryDisplay puts this value back.
  musicVolume = ClientEntry::LogicSound()->GetGlobalVolume(kMusic);
  ClientEntry::LogicSound()->SetGlobalVolume(kMusic, kStoryMusicVolume, false);
  skipBtn->SetActive(false);
  for (const Own<Object>& panel : ScaleRoot->children()) panel->SetActive(false);
  Spawn(TellStory());
}

void UIBeginingPlot::OnDestoryDisplay() {
  if (const auto sound = ClientEntry::LogicSound()) sound->SetGlobalVolume(kMusic, musicVolume, false);
}

// Shows every child of ScaleRoot but the last in turn, then the last one as the call to start.
// ScaleRoot needs at least one child, since the last is taken without a check.
Task<> UIBeginingPlot::TellStory() {
  co_await fullImg->Begin();
  for (size_t index = 0; index + 1 < ScaleRoot->children().size(); ++index) {
    const Ref<Object> panel = ScaleRoot->children()[index].get();
    // The wait below ends early only if skip changes during this panel. A panel that begins after
    // the tap sees no change and runs its full, shortened time of 0.1 + 0.1 = 0.2 s.
    const bool skipped_before = skip;
    skipBtn->SetActive(!skip);
    panel->alpha = 0;
    panel->SetActive(true);
    voice = skip ? nullptr : panel->Find<UIPlotVoice>();
    if (voice) voice->PlayVoice();

    engine::TweenHandle fade = engine::TweenFade(*panel, 1, showTime);
    // Fixed when the panel begins, so the shorter times set by OnClickSkip do not move it; the
    // loop has to watch skip as well.
    const double end = Now().game + showTime + waitTime;
    while (Now().game < end && skip == skipped_before) co_await NextStep();
    // After a skip the fade may be only half done; completing it leaves the panel opaque while the
    // next ones appear.
    fade.Complete();
  }
  skipBtn->SetActive(false);
  Object& start = *ScaleRoot->children().back();
  start.SetActive(true);
  engine::TweenScale(start, {kPulseScale, kPulseScale}, kPulseTime, {.times = -1, .back_and_forth = true});
}

// Hurries the story instead of ending it: the remaining panels still appear one by one. The button
// is first shown with the first panel, so the title picture always runs in full.
void UIBeginingPlot::OnClickSkip() {
  skip = true;
  showTime = kSkippedTime;
  waitTime = kSkippedTime;
  skipBtn->SetActive(false);
  if (voice) voice->StopVoice();
}

Task<> UIBeginingPlot::EnterBattleFight() {
  // A tap while the request is still running does nothing. The flag is cleared after the answer,
  // so that a tap can try again if the fight did not start.
  if (std::exchange(entering_, true)) co_return;
  ChannelLogic::SendShuShuEvent("login_Backstory_Start");
  Global<Levels>().SetLevelid(kFirstLevel);
  // Stored before the request is sent, so it stays set even if the fight does not start.
  Global<ServerStorage>().StorageData->beginPlot = true;
  Global<ServerStorage>().StorageData.Save();
  ChannelLogic::SendShuShuEvent("Game_Level_enter",
                                {{"level_id", "0"},
                                 {"level_name", Utils::Table::Load<DRLevel>(kFirstLevel)->Name},
                                 {"is_first_enter", "true"},
                                 {"is_energy_enough", "true"}});
  const bool started = co_await Utils::Game::RequestEnterFight(kFirstLevel);
  entering_ = false;
  if (started) CloseSelf();
}
