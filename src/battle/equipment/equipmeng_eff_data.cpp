/*
 * One effect counts movement, time, kills or lost hit points, and when its row's threshold is met
 * it does what its type calls for. EquipmengEff chooses the effects for an event, mostly by
 * condition, and the event methods here then look at the type. The outcome is either a change to
 * the hero, such as buffs, a shield, healing or an attribute, or an entity that Emit takes from
 * the pool and sets up from the row. Progress and Resume carry the counters through a save.
 */
#include "battle/equipment/equipmeng_eff_data.h"

#include "battle/core/factors.h"
#include "battle/equipment/equipment_eff_ins.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/happenings.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"

using Type = EquipmentEffType;

bool EquipmengEffData::Trigger(float seconds) {
  // The end of the cooldown is still refused: triggered at 100 with a Param1 of 5, it answers
  // again only after 105.
  if (Now().game <= NextTime) return false;
  NextTime = Now().game + (seconds == 0 ? Table->Param1 : seconds);
  return true;
}

void EquipmengEffData::HoldBuffs(bool on) {
  // The hero's state is passed in again and again, so only a change may act; otherwise the buffs
  // would be given anew each time.
  if (std::exchange(InUse, on) == on) return;
  // These are the ids noted when the buffs were given. Table may have been replaced since by a row
  // with another BuffList.
  for (const int32_t id : std::exchange(buffs, {})) hero_->DeleteBuff(id);
  if (!on) return;
  buffs = Table->BuffList;
  GiveBuffs();
}

void EquipmengEffData::ForgetBuffs() {
  InUse = false;
  buffs.clear();
}

void EquipmengEffData::Acted() const { Report(Happening::WornEffect, Table->Id, hero_); }

void EquipmengEffData::GiveBuffs() const {
  Acted();
  hero_->buff.AddBuff(Table->BuffList, hero_);
}

void EquipmengEffData::OfferBuffs() const {
  Acted();
  hero_->AddBuff(Table->BuffList, nullptr);
}

void EquipmengEffData::ShowTips() const { InBattle<BattleTips>().ShowEquipEffectTips(Table); }

// ---- Events

void EquipmengEffData::UpdateMoveDis() {
  const Vec2 here = hero_->object().Position();
  // The first call has no earlier position and adds 0.
  MoveDistance += (here - LastActorPos.value_or(here)).Length();
  LastActorPos = here;
  if (EffType() == Type::MagicField && MoveDistance >= Table->Param3)
    MagicField(here);
  else if (EffType() == Type::Lightning && MoveDistance >= Table->Param1)
    Lighting();
  else
    return;
  // Any surplus distance is dropped. An effect that did not act has returned above and keeps its
  // sum.
  MoveDistance = 0;
}

void EquipmengEffData::UpdateMove(float seconds) {
  curMovetime += seconds;
  if (curMovetime <= Table->Param1) return;
  curMovetime = 0;
  if (EffType() == Type::RecoverySec) Heal();
}

void EquipmengEffData::UpdatekillEnemyCount() {
  // The count has to exceed Param1: with 10, the 11th kill acts and the count starts again.
  if (float(++killEnemyAmout) <= Table->Param1) return;
  killEnemyAmout = 0;
  if (EffType() == Type::Attribute) RaiseAttribute();
  if (EffType() == Type::ShieldBuff) hero_->SetShildValue(1);
  if (EffType() == Type::Recovery) Heal();
  if (EffType() == Type::ShieldBuff || EffType() == Type::Recovery) ShowTips();
}

void EquipmengEffData::KillBossOrElite() const {
  if (EffType() == Type::ShieldBuff || EffType() == Type::ShieldShockWave) hero_->SetShildValue(1);
  if (EffType() == Type::Buff) OfferBuffs();
  if (EffType() == Type::ShockWave) ShockWave();
  if (EffType() == Type::SuperShockWave) SuperShockWave();
}

void EquipmengEffData::HpLose(int32_t dmg) {
  loseHPVal += dmg;
  // Param1 is a percentage of the maximum: with 20 and 1000 hit points, a loss of 200 is enough,
  // as 200 * 100 equals 20 * 1000.
  if (double(loseHPVal) * 100 < double(Table->Param1) * double(hero_->MaxHp())) return;
  loseHPVal = 0;
  if (EffType() == Type::Attribute) RaiseAttribute();
}

// The step that reaches the cap gives nothing.
void EquipmengEffData::RaiseAttribute() {
  upAttributeValue += Table->Param3;
  // With a Param3 of 5 and a Max of 20, three steps raise the attribute. The fourth brings the sum
  // to 20 and returns here, as do those after it.
  if (upAttributeValue >= Table->Max) return;
  Acted();
  hero_->UpdateData(ActorAttribute(Trunc(Table->Param2)), ActorBase::Origin::EquipEff, Table->Param3);
  hero_->UpdateHeroData(false);
}

EquipmentEffProgress EquipmengEffData::Progress() const {
  EquipmentEffProgress progress = *this;
  progress.id = Table->Id;
  // NextTime is a moment of game time, so the save takes the seconds left, or 0 if it has passed.
  progress.cooldown = float(std::max(0.0, NextTime - Now().game));
  return progress;
}

void EquipmengEffData::Resume(const EquipmentEffProgress& saved) {
  // The attribute is raised again step by step: a saved 15 with a Param3 of 5 makes three calls.
  // The cap at Max matters because the saved sum can exceed it, and a Param3 of 0 would never end
  // the loop.
  const float reached = std::min(saved.upAttributeValue, Table->Max);
  while (Table->Param3 > 0 && upAttributeValue < reached) RaiseAttribute();
  // This must follow the loop, which climbs from the effect's own upAttributeValue and would stop
  // at once if the saved one were already in place.
  static_cast<EquipmentEffProgress&>(*this) = saved;
  NextTime = Now().game + saved.cooldown;
}

void EquipmengEffData::Heal() const {
  const float share = Table->Param2 / 100;
  const Wall* wall = TheBattle().wall.Get();
  // Asked before the healing, which may leave nothing missing. With hero and wall both whole,
  // nothing is reported.
  if (hero_->Hp < hero_->MaxHp() || (wall && wall->WallHpRate() < 1)) Acted();
  hero_->RecoveryHp(Trunc(share * float(hero_->MaxHp())));
  MendWall(share);
}

// ---- Entities

template <class T, class Init>
void EquipmengEffData::Emit(Vec2 at, Init init) const {
  Acted();
  BattleEntityPool::Get<T>(Table->EffectRes, EntityType::Weapon, *hero_,
                           [hero = hero_, row = Table, at, init](T& entity) {
                             entity.SimpleSetPos(at, false);
                             init(entity, *hero, *row);
                           });
}

void EquipmengEffData::Lighting() const {
  Emit<EquipEff_Lighting>(hero_->object().Position(), [](auto& bolt, Hero& hero, const DREquipmentEff& row) {
    bolt.InitLighting(hero, Trunc(row.Param2), row.Param3, row.BuffList);
  });
}

void EquipmengEffData::SuperShockWave() const {
  Emit<EquipEff_SuperShockWave>(hero_->object().Position(),
                                [](auto& wave, Hero& hero, const DREquipmentEff& row) {
                                  wave.InitSuperShockWave(hero, row.Param1, row.Param2);
                                });
}

// The same entity type as in SuperShockWave, but started by InitShockWave, which takes a third
// parameter.
void EquipmengEffData::ShockWave() const {
  Emit<EquipEff_SuperShockWave>(hero_->object().Position(),
                                [](auto& wave, Hero& hero, const DREquipmentEff& row) {
                                  wave.InitShockWave(hero, row.Param1, row.Param2, row.Param3);
                                });
}

void EquipmengEffData::RangeDmg(Vec2 at) const {
  Emit<EquipEff_RangeDmg>(at, [](auto& blast, Hero& hero, const DREquipmentEff& row) {
    blast.InitRangeDmg(hero, row.Param1, row.Param2);
  });
}

void EquipmengEffData::MagicField(Vec2 at) const {
  Emit<EquipEff_MagicField>(at, [](auto& field, Hero& hero, const DREquipmentEff& row) {
    field.InitMagicField(hero, row.Param1, row.Param2);
  });
}

void EquipmengEffData::FollowMagicField() const {
  // Its position is left at zero because the field becomes a child of the hero's object; the 0
  // below stands where MagicField passes Param2.
  Emit<EquipEff_MagicField>({}, [](auto& field, Hero& hero, const DREquipmentEff& row) {
    field.SetParent(hero.object());
    field.InitMagicField(hero, row.Param1, 0);
  });
}
