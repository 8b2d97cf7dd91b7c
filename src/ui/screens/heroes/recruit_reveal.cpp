/*
 * Plays a recruited hero's entrance: an optional intro, then the loading of his portrait, the
 * effect of his rank, the landing and the colouring, in that order. RevealIndexOf gives one index
 * for the sounds, effects and timings, so those lists must be of equal length. Timed steps are
 * tweens bound to an object, so destroying it also drops what was to follow.
 */
#include "ui/screens/heroes/recruit_reveal.h"

#include "engine/async/tween.h"
#include "engine/render/skeleton.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "tables/hero_tables.h"
#include "util/busy_scope.h"

REGISTER(RecruitRoleAnimEff);
REGISTER(RecruitRoleAnim);

namespace {

constexpr AudioIDType kRankSounds[] = {AudioIDType::ARoleSound, AudioIDType::BRoleSound,
                                       AudioIDType::SRoleSound, AudioIDType::SRoleSound};
constexpr float kLandingScale = 2, kColourSeconds = 0.25f;

// Calls back unless the owner is destroyed first.
void After(Owner owner, float seconds, std::function<void()> call) {
  engine::Tween(std::move(owner), 0, 1, seconds, [](float) {}).Done(std::move(call));
}

void SetBrightness(const Ref<Object>& figure, float brightness) {
  // Does nothing for a missing figure or one without a skeleton, so a hero without a portrait
  // still runs through the whole reveal.
  auto* skeleton = figure ? figure->FindBelow<engine::Skeleton>() : nullptr;
  const auto level = uint8_t(brightness * 255);
  if (skeleton) skeleton->color = {level, level, level, 255};
}

}  // namespace

size_t RevealIndexOf(const DRRole& role) {
  // Ranks 1 to 4 give 0 to 3, and ranks beyond either end are clamped: 0 gives 0 and 6 gives 3.
  return size_t(std::clamp(role.Rank, 1, int32_t(std::size(kRankSounds))) - 1);
}

void RecruitRoleAnimEff::Play(float burstDelay) {
  DelayEffect->SetActive(false);
  After(*this, burstDelay, [this] { DelayEffect->SetActive(true); });
}

void RecruitRoleAnim::Clear() {
  Root->DestroyChildren();
  portrait->Clear();
}

void RecruitRoleAnim::PlayIntro(std::function<void()> done) {
  Clear();
  starteffect = startSpine.New(Root.Get());
  const auto& motion = starteffect->Get<engine::Skeleton>();
  // The timer belongs to the intro object, so Clear() destroys both and done is not called. Its
  // length is that of the skeleton's first motion.
  After(*starteffect, motion.Length(motion.First()), std::move(done));
}

Task<> RecruitRoleAnim::ShowRole(Row<DRRole> role) {
  // Keeps isPlay set across the waits below, until the coroutine ends.
  const BusyScope playing(isPlay);
  Clear();
  const size_t rank = RevealIndexOf(*role);
  // Loaded before the effect starts, so that a slow load does not use up the delays that follow.
  const Ref<Object> figure = co_await portrait->LoadRolePortraitASync(role);
  effects.at(rank).New(Root.Get()).Get<RecruitRoleAnimEff>().Play(BackEffectDelayTime.at(rank));
  SetBrightness(figure, 0);
  // He starts at twice his size and shrinks to normal, which looks like a fall towards the ground;
  // DelayTime is how long that takes.
  portrait->object().SetLocalScale(kLandingScale);
  const auto landing = engine::TweenScale(portrait->object(), {1, 1}, DelayTime.at(rank));
  co_await landing.Wait();

  Utils::Sound::PlaySound(kRankSounds[rank]);
  // Brightness runs from 0 to 1 once he has landed, which turns the black silhouette into the full
  // picture.
  const auto colouring =
      engine::Tween(*this, 0, 1, kColourSeconds, [figure](float value) { SetBrightness(figure, value); });
  co_await colouring.Wait();
}
