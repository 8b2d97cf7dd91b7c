#include "battle/weapons/summons/summon_base_weapon.h"

#include "battle/core/factors.h"
#include "battle/effects/effect.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/summons.h"
#include "battle/scene/targets.h"
#include "tables/skill_tables.h"

void SummonBaseWeapon::OnEquip() {
  SummonTable = Utils::Table::Load<DRSkillSummon>(tableData->Summon);
  if (!SummonTable) return;
  _SummonAmount = SummonTable->MaxNum;
  InBattle<FightSave>().OnSaveBattle.Add(this, &SummonBaseWeapon::Save);
  if (InBattle<FightSave>().Restoring()) Spawn(Restore());
}

int32_t SummonBaseWeapon::SummonMaxAmount() const { return MulCeil(1 + _SummonAmountRate, _SummonAmount); }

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
    if (summons.empty()) co_return;
    SummonItem& oldest = *summons.front();
    place = oldest.HeadPos();
    oldest.SummonKill();
  }
  PlayEffect(look, {.at = place});
  ++arriving_;
  co_await Delay(delay);
  --arriving_;
  SummonArrives(place);
}

void SummonBaseWeapon::CrateSummonEntity(Vec2 at, const std::string& res, Born born) {
  if (!SummonTable) return;
  const auto set_up = [this, born = std::move(born)](SummonItem& unit) {
    unit.SetData(SummonTable, *this);
    InBattle<Summons>().AddSummonItem(&unit);
    if (born) born(unit);
  };
  Emit<SummonItem>(res.empty() ? ResName() : res, at, set_up, EntityType::Summon);
}

void SummonBaseWeapon::OnDead(SummonItem& unit) {
  if (unit.IsDivisionSummon) return;
  std::erase(summons, LifeRef<SummonItem>(unit));
  SummonDied(unit);
}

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
  std::erase_if(data->AllSummons,
                [this](const SaveSummonData& saved) { return saved.id == SummonTable->Id; });
  for (const auto& actor : InBattle<Summons>().AllSummons) {
    const auto* unit = dynamic_cast<const SummonItem*>(actor.Get());
    if (!unit || unit->OwnerWeapon.Get() != this) continue;
    SaveSummonData& saved = data->AllSummons.emplace_back();
    saved.id = SummonTable->Id;
    saved.pos = unit->WPosition();
    saved._curHp = unit->Hp;
    saved._curLiveTime = unit->curLifeTime;
  }
}

// Once the cards are back: they strengthen only what is called after them, and some heal at the choice.
Task<> SummonBaseWeapon::Restore() {
  while (InBattle<FightSave>().Restoring()) co_await NextStep();
  for (const SaveSummonData& saved : InBattle<FightSave>().Saved().AllSummons) {
    if (saved.id != SummonTable->Id) continue;
    CrateSummonEntity(saved.pos, ResName(), [this, saved](SummonItem& unit) {
      summons.push_back(unit);
      unit.SetSummonHp(saved._curHp);
      unit.curLifeTime = saved._curLiveTime;
    });
  }
}
