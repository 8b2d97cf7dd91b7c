// What the player sees of the wall's state: its pictures, its bar, and the numbers, flash and shake of a hit.
#include "battle/battle.h"
#include "battle/units/hero_voices.h"
#include "battle/units/slider_2d.h"
#include "battle/units/wall.h"
#include "engine/ui/graphic.h"
#include "framework/loading/table_pictures.h"
#include "tables/wall_tables.h"
#include "util/scene_objects.h"

namespace {

// The column of the wall's row for each state, from Intact to Death.
constexpr const char* kStatePictures[] = {"Picture", "State1Picture", "State2Picture", "State3Picture",
                                          "State3Picture"};
constexpr float kFlashSeconds = 0.25f;
// Three steps of 0.05 seconds end before the flash does, and the end of the flash puts the picture
// back in place.
constexpr int32_t kShakeSteps = 3;
constexpr float kShakeAmount = 0.02f;
constexpr Vec2 kDamageNumberOffset{-0.2f, 0.5f};  // from the end of the bar's fill
constexpr float kFirstVoiceRate = 0.75f, kSecondVoiceRate = 0.25f;

}  // namespace

// Records the undamaged layout first. CheckWallChange measures from the stored collider offset, so
// it must come after that.
void Wall::InitLook() {
  const Object& picture = WallImg->object();
  originalPosition = picture.LocalPosition();
  originalPositionInEnemySpaceY = picture.WorldRect().Max().y;
  boxCollider = Get<engine::BoxCollider>();
  WallColliderOffset = boxCollider->offset;
  wallPos_ = HeadPos();
  Utils::SetObjActive(WallMask, false);
  if (dRWall) {
    SetPicture(*WallPedestalImg, *dRWall, "FloorPicture");
    for (const Ref<engine::Image>& tile : WallHeroPedestalImg) SetPicture(*tile, *dRWall, "WallTilePicture");
  }
  CheckWallChange();
  RefreshWallHp();
}

// A crumbling wall is lower, so enemies and their shots come closer.
void Wall::CheckWallChange() {
  const WallHurtStaus state = GetWallHurtStaus();
  // Remembers the state shown last, so pictures are set only on a change. Healing can bring an
  // earlier state back.
  if (!dRWall || std::exchange(shownState_, state) == state) return;
  const size_t steps = size_t(state) - size_t(WallHurtStaus::Intact);
  SetPicture(*WallImg, *dRWall, kStatePictures[steps]);
  SetPicture(*WallMask, *dRWall, kStatePictures[steps]);
  const FloatList& sinkings = dRWall->PositionUpdate;
  // The entries are total depths, not increments, since they are taken off the original offset.
  // Damage is two steps down and reads the second entry; a list that is too short gives no
  // sinking.
  const Vec2 sunk{0, steps > 0 && steps <= sinkings.size() ? sinkings[steps - 1] : 0};
  boxCollider->offset = WallColliderOffset - sunk;
  wallPos_ = HeadPos() - sunk;
}

void Wall::RefreshWallHp() { UpdateHeadBar(); }

void Wall::UpdateHeadBar() {
  dmgText->text = std::to_string(std::max<int64_t>(Hp, 0));
  HpBar->SetState(float(Hp), float(_maxHp));
}

void Wall::PopAtBar(PopTextType type, int32_t amount, float offsetX) {
  const float right = BarRoot->LocalPosition().x;
  // The bar's origin is its middle, so the fill ends between -right and +right: with right at 2
  // and a rate of 0.25 that is 2 * (0.5 - 1) = -1.
  const float fillEnd = right * (2 * std::max(WallHpRate(), 0.0f) - 1);
  const Vec2 bar = HpBar->object().Position();
  TheBattle().PopText(type, amount, bar.x + fillEnd + offsetX, bar.y + kDamageNumberOffset.y);
}

void Wall::PopText(int32_t realDmg) {
  Hp = std::min(Hp, _maxHp);
  PopAtBar(PopTextType::Wall, realDmg, kDamageNumberOffset.x);
  Utils::SetObjActive(WallMask, true);
  flashLeft_ = kFlashSeconds;
  // Further hits do not restart a running shake, or rapid hits would keep resetting the ticker
  // before it could make a step.
  if (shakesLeft_ == 0) {
    shakesLeft_ = kShakeSteps;
    shakeStep_.Reset();
  }
  RefreshWallHp();
}

void Wall::UpdateHurtEffect(float elapsed) {
  if (shakesLeft_ > 0 && shakeStep_.Tick(elapsed)) {
    --shakesLeft_;
    const Vec2 jolt{0, App::Current().show.Range(-kShakeAmount, kShakeAmount)};
    // Each jolt starts from the original position, so the jolts cannot add up to a drift.
    WallImg->object().SetLocalPosition(originalPosition + jolt);
  }
  if (flashLeft_ <= 0) return;
  flashLeft_ -= elapsed;
  // Fades from 1 to 0: with 0.1 seconds left the alpha is 0.4.
  WallMask->object().alpha = std::max(flashLeft_, 0.0f) / kFlashSeconds;
  if (flashLeft_ > 0) return;
  Utils::SetObjActive(WallMask, false);
  WallImg->object().SetLocalPosition(originalPosition);
  // Comes only when the flash has faded, so a rapid series of hits puts the voices off until it
  // pauses.
  PlayLowHpVoices();
}

void Wall::PlayLowHpVoices() {
  using Voice = LogicSoundComponent::eRemoteType;
  const float rate = WallHpRate();
  if (rate > kFirstVoiceRate) return;
  const bool desperate = rate <= kSecondVoiceRate;
  // Each line is tried once. A fall from 80 to 20 percent asks only for the lower one; the other
  // can still follow if the wall is healed above a quarter. The flag is set even if the chosen
  // hero stays silent.
  if (!std::exchange(desperate ? IsPlayHpDown25Voice : IsPlayHpDown75Voice, true))
    Utils::Game::RandomHeroPlayVoice(desperate ? Voice::Blood25 : Voice::Blood75);
}
