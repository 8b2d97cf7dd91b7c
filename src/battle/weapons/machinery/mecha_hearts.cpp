/*
 * Earns, shows and spends hearts. Hits come in through CreateMechaHeart and kills through
 * KillEnemyCount; each counts up to its own threshold and then starts again from zero. Hearts are
 * added by ShootMechaHeart, and both ways of spending take the whole stock through TakeAll, which
 * empties the count before the first heart has its effect.
 */
#include "battle/weapons/machinery/mecha_hearts.h"

#include "battle/battle.h"
#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/units/wall.h"
#include "battle/weapons/machinery/mecha_effect.h"
#include "battle/weapons/machinery/mecha_weapon.h"
#include "util/random.h"

namespace {

constexpr float kRepairAfterKills = 0.05f;  // share of the wall for each heart

void ProtectWall(int32_t change) {
  if (Wall* wall = TheBattle().wall.Get()) wall->UpdateDmgDownAmount(change);
}

}  // namespace

void MechaHearts::ShootMechaHeart() {
  ++count_;
  ProtectWall(weapon_.WallDmgDowmValue);
  if (HeartEffect) return HeartEffect->SetOverlayTimes(count_);
  const EffectOptions beside{
      .at = weapon_.data->HeartOffsetPos, .parent = weapon_.owner(), .autoReturn = false, .owner = weapon_};
  PlayEffect(weapon_.data->HeartResName, beside, [this](Effect& counter) {
    // Two hearts earned before the first counter arrives order two counters: the first to come
    // shows 2, the second is cleared.
    if (HeartEffect || count_ == 0) return counter.Clear();  // overtaken while it was on its way
    HeartEffect = counter;
    counter.SetOverlayTimes(count_);
  });
}

void MechaHearts::Restored() {
  // Counts up again from zero, since each call also adds the wall's protection and sees to the
  // counter: a saved 3 goes 1, 2, 3.
  for (int32_t left = std::exchange(count_, 0); left > 0; --left) ShootMechaHeart();
}

void MechaHearts::CreateMechaHeart() {
  if (MechaHeartProbability <= 0 || ++AtkEnemyAmount < MechaHeartAtkEnemyAmount) return;
  // Reset before the roll, so a failed chance uses up the collected hits as well.
  AtkEnemyAmount = 0;
  if (!Utils::Fight().Chance(MechaHeartProbability)) return;
  if (count_ < weapon_.MechaHeartMaxAmount)
    ShootMechaHeart();
  else if (Utils::Fight().Chance(recoverWallHpProb))
    MendWall(recoverWallHpRate);
}

void MechaHearts::KillEnemyCount() {
  const int32_t needed = weapon_._NeedKillEnemyAmount;
  if (needed < 1 || ++_curKillEnemyAmount < needed) return;
  _curKillEnemyAmount = 0;
  ConsumeAllHeart(kRepairAfterKills);
}

int32_t MechaHearts::TakeAll() {
  if (HeartEffect) HeartEffect->Clear();
  return std::exchange(count_, 0);
}

void MechaHearts::ConsumeAllHeart(float wall_share_each) {
  for (int32_t left = TakeAll(); left > 0; --left) {
    MendWall(wall_share_each);
    ProtectWall(-weapon_.WallDmgDowmValue);
  }
}

void MechaHearts::ShootMechaFireBall(float damage_share) {
  // Returns before TakeAll, so a share of 0 leaves the hearts alone.
  if (damage_share <= 0) return;
  const int32_t dmg = weapon_.Share(damage_share);
  for (int32_t left = TakeAll(); left > 0; --left) {
    weapon_.Emit<MechaEffect>(
        weapon_.data->FireBallResName, weapon_.owner()->HeadPos(),
        [=, this](auto& ball) { ball.InitShot(weapon_, Scatter(0), dmg, Pierce::All()); });
  }
}
