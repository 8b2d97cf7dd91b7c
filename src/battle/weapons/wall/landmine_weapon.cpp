/*
 * Lays rows of mines before the wall and runs each mine to its end. The first Emitter() call lays
 * a plain row or the saved one; a later call sets off what is left and lays a fire row. Shoot()
 * creates the mines, which then act by themselves: a touch by an enemy, the end of the fire or the
 * next row leads to Explode().
 */
#include "battle/weapons/wall/landmine_weapon.h"

#include "battle/actors/atkable.h"
#include "battle/scene/fight_save.h"
#include "engine/render/animated.h"
#include "framework/skill_ids.h"
#include "tables/skill_tables.h"

REGISTER(LandmineData);
REGISTER(LandmineWeapon);
REGISTER(Landmine);

namespace {
constexpr float kFuseSeconds = 0.6f;
}  // namespace

void LandmineWeapon::GetData() {
  WallWeapon::GetData();
  _explodeRange = data->explodeDmgRange;
}

void LandmineWeapon::OnWallSkill(const DRWallSkill&, const DRSkillValue& value) {
  if (value.Type == Const::SkillType::WallAddMine) {
    TriggerSkillType = WallSkillTriggerType::BattleBegin;
    IsBattleBeginCanShoot = true;
    MineDmgRate = value.Param1;
  } else if (value.Type == Const::SkillType::WallMineDmgUp) {
    IsChangeSkillTriggerType = true;
    FireDmgParam = value.Param1;
    FireDuration = value.Param2;
    NearWallDistance = data->distance;
  }
}

void LandmineWeapon::Emitter() {
  // True for one call only, so the save handler is added once.
  const bool first = std::exchange(IsBattleBeginCanShoot, false);
  if (first) InBattle<FightSave>().OnSaveBattle.Add(this, &LandmineWeapon::SaveLandmine);
  for (const LifeRef<Landmine>& mine : std::exchange(FirstRowMines, {}))
    if (mine) mine->Explode();

  // A fight that was saved before its mines were laid has no name there, and gets a whole row.
  const SaveWallWeaponData& saved = InBattle<FightSave>().Saved().WallLandminedata;
  if (first && TheBattle().ContinueFight && !saved.resName.empty()) {
    // Set before Shoot(), which reads it. The saved name tells which kind the row was, and only
    // the places of surviving mines were saved.
    IsFireEffect = saved.resName == data->FireResName;
    for (const Vec2 at : saved.posList) Shoot(at);
  } else {
    IsFireEffect = !first;
    for (int32_t i = 0; i < MineRow; ++i) Shoot(MinPonit + Vec2{HorizontalSpace * float(i), 0});
  }
  // After a plain row the upgrade waits for enemies to come near the wall. After a fire row
  // nothing more is triggered.
  const bool fireToCome = IsChangeSkillTriggerType && !IsFireEffect;
  TriggerSkillType = fireToCome ? WallSkillTriggerType::WallDistance : WallSkillTriggerType::None;
}

void LandmineWeapon::Shoot(Vec2 at) {
  ++arriving_;
  // The kind is captured by value, since IsFireEffect may have changed by the time the mine is set
  // up.
  Emit<Landmine>(WeaponResName(), at, [this, fire = IsFireEffect](Landmine& mine) {
    --arriving_;
    mine.InitMine(*this, OfWallDamage(fire ? FireDmgParam : MineDmgRate), fire);
    FirstRowMines.push_back(mine);
  });
}

// While a row is on its way the record keeps the one before.
void LandmineWeapon::SaveLandmine(SaveFightData* fight) {
  if (arriving_ > 0) return;
  fight->WallLandminedata = {WeaponResName(), {}};
  for (const LifeRef<Landmine>& mine : FirstRowMines)
    if (mine) fight->WallLandminedata.posList.push_back(mine->Position());
}

// ---- One mine

void Landmine::InitMine(LandmineWeapon& weapon, int32_t dmg, bool fire) {
  Begin(weapon, false);
  damage = dmg;
  range = weapon.ExplodeRange();
  duration = weapon.FireDuration;
  pulse_ = {weapon.data->FireDmgInterval};
  fire_ = fire;
  ending_ = false;
  // A mine can go off during its start animation, and the loop must not replace the end animation
  // then.
  CallAfter(PlaySpineAnim("start"), [this] {
    if (!ending_) PlaySpineAnim("loop", true);
  });
}

void Landmine::CustomUpdate(float seconds) {
  if (!fire_ || ending_) return;
  // The pulse comes before the countdown, so one that falls due in the last update still hurts.
  if (pulse_.Tick(seconds)) OverlapCircleDamage(Position(), range, damage);
  duration -= seconds;
  if (duration <= kFrameRounding) Explode();
}

// A crate that lands on it does not set it off.
void Landmine::HitEvent(IAtkable& victim) {
  if (victim.AsEnemy()) Explode();
}

void Landmine::Explode() {
  // Several causes can meet; the exchange lets only the first start the ending.
  if (!std::exchange(ending_, true)) Spawn(ProcessEnd());
}

Task<> Landmine::ProcessEnd() {
  float closing = PlaySpineAnim("end");
  // A plain mine blasts after the fuse and then plays out: an end animation of 1 second leaves 0.4
  // after the 0.6. A fire mine has done its damage in pulses and only plays the animation.
  if (!fire_) {
    co_await Wait(kFuseSeconds);
    Blast(Position(), range, damage);
    closing -= kFuseSeconds;
  }
  co_await Wait(closing);
  DestoryThis();
}
