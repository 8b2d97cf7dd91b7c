/*
 * Moves a progress bar toward the target that callers set, and hides the view shortly after they
 * ask for it. target_ is where the bar should go and shown_ where it stands; Update closes the gap
 * frame by frame, so whoever waits for a full bar must ask IsFinal, not GetProgress. The pictures
 * are fetched once at creation, and Reset uses them only when they have arrived.
 */
#include "app/loading_view.h"

#include "app/standalone_game.h"
#include "engine/ui/graphic.h"
#include "engine/ui/slider.h"
#include "framework/loading/remote_content.h"
#include "tables/level_tables.h"
#include "util/table.h"
#include "util/text.h"

REGISTER(ProcedureLoadingView);

namespace {

constexpr int32_t kBackgrounds = 6;  // on the content server
constexpr float kCreepsTo = 90;

// The list must not be empty; both calls are made only after that has been checked.
template <class List>
auto& Any(List& list) {
  return list[size_t(App::Current().show.Below(int32_t(list.size())))];
}

}  // namespace

void ProcedureLoadingView::OnCreate() {
  ISingletonMono::OnCreate();
  Spawn(FetchBackgrounds());
}

Task<> ProcedureLoadingView::FetchBackgrounds() {
  co_await NextStep();  // the services are being found
  auto& chance = App::Current().show;
  const int32_t first = chance.Below(kBackgrounds);
  // The offset lies between 1 and 5, so the second picture differs from the first: 4 with offset 3
  // gives 7 % 6 = 1, the file LoadingBG2.
  const int32_t second = (first + chance.Range(1, kBackgrounds - 1)) % kBackgrounds;
  for (int32_t number : {first, second}) {
    const engine::Sprite sprite = co_await ClientEntry::PreLoadResource()->LoadRemoteImage(
        "LoadingImage/LoadingBG" + std::to_string(number + 1) + ".png");
    if (!sprite.name.empty()) backgrounds_.push_back(sprite);
  }
}

void ProcedureLoadingView::Reset() {
  if (GetProgress() == 100) {
    target_ = 0;
    Show(0);
  }
  // Cancels a hide that is still counting down, otherwise the new load would be uncovered by the
  // old one.
  hide_in_ = 0;
  object().SetActive(true);

  const bool random = StandaloneGame::Instance().IsInitGame && !backgrounds_.empty();
  LoadingRandomNode->SetActive(random);
  LoadingMainNode->SetActive(!random);
  const auto rows = Utils::Table::LoadAll<DRLoadingUI>();
  tipGround->SetActive(random && !rows.empty());
  if (tipGround->Active()) tips->text = Utils::Text::GetLanguageText(Any(rows).Desc);
  if (!random) return;
  randomImage->sprite = Any(backgrounds_);
  randomImage->SetNativeSize();
  const Vec2 room = object().Size(), size = randomImage->object().Size();
  // The larger ratio fills the room and lets the rest overhang: a room of 1000 x 2000 and a
  // picture of 500 x 800 give 2.5, not 2.
  randomImage->object().SetLocalScale(std::max(room.x / size.x, room.y / size.y));
}

void ProcedureLoadingView::HideLoadingUI() {
  if (IsVisible()) hide_in_ = 0.1f;
}
void ProcedureLoadingView::VisibleDesc(bool visible) { Desc->SetActive(visible); }

void ProcedureLoadingView::Update() {
  if (hide_in_ > 0 && (hide_in_ -= Now().real_step) <= 0) {
    object().SetActive(false);
    // Emptied before the call, so that the callback can set an action for the next hide.
    if (const auto call = std::exchange(on_hidden_, {})) call();
    return;
  }
  // A gap of 80 closes by 4 points a frame, a gap under 20 by 1. Once the target is reached the
  // bar creeps past it, up to about 90, and a lower target does not pull it back.
  if (shown_ < target_)
    Show(shown_ + std::max(1.0f, (target_ - shown_) / 20));
  else if (shown_ <= kCreepsTo)
    Show(shown_ + Now().real_step * App::Current().show.Range(0.0f, 3.0f));
}
// Right above the group "Normal", wherever that lies: screens get ready behind it, questions lie over it.
void ProcedureLoadingView::LateUpdate() {
  // Taking this view out from below the group moves the group down by one: own 1 and group 3 give
  // 3, whereas own 5 and group 3 give 4.
  const size_t screens = object().parent()->Child("Normal")->SiblingIndex(), own = object().SiblingIndex();
  object().SetSiblingIndex(own < screens ? screens : screens + 1);
}
void ProcedureLoadingView::Show(float value) {
  shown_ = std::min(value, 100.0f);
  _progressSlider->SetValue(shown_ / 100);
  _progressText->text = std::to_string(int32_t(shown_)) + "%";
}
