/*
 * Brings units onto the field and keeps the list that the cap is measured by. Summon() finds a
 * place, shows the look, waits and hands over to SummonArrives(), from which a kind calls
 * CrateSummonEntity(); OnDead() takes the unit off the list again. Restore() goes straight to
 * CrateSummonEntity(), so a continued fight repeats neither the delay nor the arrival effects.
 */
#include "battle/weapons/summons/summon_base_weapon.h"

#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/summons.h"
#include "battle/scene/targets.h"
#include "tables/skill_tables.h"

void SummonBaseWeapon::OnEquip() {
  SummonTable = Utils::Table::Load<DRSkillSummon>(tableData->Summon);
  // Save() and Restore() use the row unchecked, so they are hooked up only when there is one.
  if (!SummonTable) return;
  _SummonAmount = SummonTable->MaxNum;
  InBattle<FightSave>().OnSaveBattle.Add(this, &SummonBaseWeapon::Save);
  InBattle<FightSave>().OnRestore.Add(this, &SummonBaseWeapon::Restore);
}

// A rate of 0.5 on an amount of 4 allows 6.
int32_t SummonBaseWeapon::SummonMaxAmount() const { return MulCeil(1 + _SummonAmountRate, _SummonAmount); }

// Units still arriving count too, or a volley would overshoot the cap while its delays run.
bool SummonBaseWeapon::FieldIsFull() const {
  const auto living = std::ranges::count_if(summons, [](const auto& unit) { return bool(unit); });
  return int32_t(living) + arriving_ >= SummonMaxAmount();
}

int32_t SummonBaseWeapon::SummonAtk() const {
  return SummonTable ? Trunc(SummonTable->AtkValue * float(damage()) + SummonTable->BaseAtk) : 0;
}

Task<> SummonBaseWeapon::Summon(std::string look, float delay) {
  if (!SummonTable) co_return;
  std::erase_if(summons, [](const auto& unit) { return !unit; });
  Vec2 place;
  if (!FieldIsFull()) {
    place = InBattle<Summons>().GetSummonRandomPos(tableData->AttackRange);
  } else {
    // The cap can be filled by arrivals alone, and then there is no living unit to replace.
    if (summons.empty()) co_return;
    SummonItem& oldest = *summons.front();
    place = oldest.WPosition();
    oldest.SummonKill();
    InBattle<Summons>().Occupy(place);
  }
  PlayEffect(look, {.at = place});
  ++arriving_;
  co_await Delay(delay);
  --arriving_;
  SummonArrives(place);
}

void SummonBaseWeapon::CrateSummonEntity(Vec2 at, const std::string& res, Born born) {
  if (!SummonTable) return;
  const std::string& look = res.empty() ? ResName() : res;
  // `born` runs last, so what it sets, such as saved health, stands over the values from
  // SetData().
  const auto set_up = [this, look, born = std::move(born)](SummonItem& unit) {
    unit.SetData(SummonTable, *this);
    unit.Look = look;
    InBattle<Summons>().AddSummonItem(&unit);
    if (born) born(unit);
  };
  Emit<SummonItem>(look, at, set_up, EntityType::Summon, [at] { InBattle<Summons>().Vacate(at); });
}

void SummonBaseWeapon::OnDead(SummonItem& unit) {
  // Split-off units are not in `summons`, so they have no entry to remove.
  if (unit.IsDivisionSummon) return;
  std::erase(summons, LifeRef<SummonItem>(unit));
  SummonDied(unit);
}

// The victims are gathered before the damage, so some of those returned may be dead; callers that
// go on using them should check Alive().
Hits SummonBaseWeapon::StrikeAround(SummonItem& unit, float radius, int32_t dmg) {
  constexpr int32_t kMostVictims = 99;
  const Hits victims =
      Hits::From(InBattle<Targets>().GetPosAroundTargets(&unit, kMostVictims, radius, AttackType()));
  for (IAtkable* victim : victims) victim->TakeDamage(unit, dmg, this, PopTextType::None);
  return victims;
}

void SummonBaseWeapon::HealSummons(float rate) {
  for (const auto& unit : summons)
    if (unit) unit->SummonRecoveryHp(rate);
}

// ---- The saved fight

void SummonBaseWeapon::Save(SaveFightData* data) {
  // Old entries of this row go first, which keeps repeated saves from doubling the units. Entries
  // of other rows stay.
  std::erase_if(data->AllSummons,
                [this](const SaveSummonData& saved) { return saved.id == SummonTable->Id; });
  for (const auto& actor : InBattle<Summons>().AllSummons) {
    auto* unit = dynamic_cast<SummonItem*>(actor.Get());
    if (!unit || unit->OwnerWeapon.Get() != this) continue;
    SaveSummonData& saved = data->AllSummons.emplace_back();
    saved.id = SummonTable->Id;
    saved.pos = unit->WPosition();
    saved._curHp = unit->Hp;
    saved._curLiveTime = unit->curLifeTime;
    saved.Look = unit->Look;
    saved.Lasting = WriteLasting(*unit);
  }
}

void SummonBaseWeapon::Restore(const SaveFightData* data) {
  for (const SaveSummonData& saved : data->AllSummons) {
    if (saved.id != SummonTable->Id) continue;
    CrateSummonEntity(saved.pos, saved.Look, [this, saved](SummonItem& unit) {
      unit.SetSummonHp(saved._curHp);
      unit.curLifeTime = saved._curLiveTime;
      ReadLasting(unit, saved.Lasting);
      // Split-off units come back too, but neither claim a place nor count towards the cap.
      if (unit.IsDivisionSummon) return;
      InBattle<Summons>().Occupy(saved.pos);
      summons.push_back(unit);
    });
  }
}
