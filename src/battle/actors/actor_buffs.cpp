// How buffs get onto an actor, and the buffs that hits cause in the ruins.
#include "battle/actors/actor_base.h"
#include "battle/battle.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/modes/ruins_run.h"
#include "battle/weapons/base_weapon.h"
#include "framework/skill_ids.h"
#include "tables/enemy_tables.h"
#include "util/random.h"

namespace {

namespace Skill = Const::SkillType;

constexpr int32_t kTriggeringStacks = 10;

// Kills stack the heavy hammer on the killer; a full stack starts over and may give critical hits.
void RewardRuinsKill(ActorBase& killer, BaseWeapon* weapon) {
  const ChooseSkillMgr& skills = ChooseSkillMgr::Instance();
  const RuinsRun& ruins = InBattle<RuinsRun>();
  if (skills.HasBonus(Skill::Ruins_120023) && Utils::Probability(ruins.HeavyHammerProba, 100))
    killer.AddBuffCustom(ruins.HeavyHammerBuffId, weapon);
  BuffData* hammer = killer.buff.GetTargetBuff(ruins.HeavyHammerBuffId);
  if (!hammer || hammer->CurOverlayTimes != kTriggeringStacks) return;
  killer.buff.DeleteBuffData(hammer);  // with the attack that its stacks have given
  killer.AddBuffCustom(ruins.HeavyHammerBuffId, weapon);
  if (skills.HasBonus(Skill::Ruins_120024)) killer.AddBuffCustom(ruins.RuinsCriticalHitBuffId, weapon);
}

// Hits stack disability, which stuns once, and weaken whoever suffers from anything.
void WeakenInRuins(ActorBase& target, BaseWeapon* weapon) {
  const ChooseSkillMgr& skills = ChooseSkillMgr::Instance();
  const RuinsRun& ruins = InBattle<RuinsRun>();
  if (skills.HasBonus(Skill::Ruins_120013)) target.AddBuffCustom(ruins.DisabiltyBuffId, weapon);
  BuffData* disability = target.buff.GetTargetBuff(ruins.DisabiltyBuffId);
  if (disability && disability->CurOverlayTimes == kTriggeringStacks &&
      skills.HasBonus(Skill::Ruins_120014)) {
    disability->CurOverlayTimes = kTriggeringStacks + 1;
    target.AddBuffCustom(ruins.RuinsVertigoBuffId, weapon);
  }
  if (skills.HasBonus(Skill::Ruins_120016) && target.buff.IsNegativeBuff())
    target.AddBuffCustom(ruins.WeakBuffId, weapon);
}

}  // namespace

BuffData* ActorBase::AddBuff(int32_t buffId, ActorBase* atker, BaseWeapon* atker_weapon) {
  if (buffId <= 0 || IsDead || !CheckBuffAdd(buffId)) return nullptr;
  const auto row = Utils::Table::Load<DRBuff>(buffId);
  if (!row || IsDead) return nullptr;  // a skill that the buff has triggered may have killed it
  BuffData* added = buff.AddBuff(*row, atker, atker_weapon);
  if (added && row->Inspire) GetInspireBuff(*row);
  return added;
}

void ActorBase::AddBuff(const IntList& buffIds, ActorBase* atker) {
  for (int32_t id : buffIds) AddBuff(id, atker, nullptr);
}

void ActorBase::AddBuffCustom(ActorBase* atker, int32_t buffID) { AddBuff(buffID, atker, nullptr); }

void ActorBase::AddBuffCustom(int32_t buffID, BaseWeapon* weapon) {
  AddBuff(buffID, weapon ? weapon->owner() : nullptr, weapon);
}

void ActorBase::CheckRuinsModeBuff(ActorBase& atker, BaseWeapon* weapon) {
  if (actorType == ActorType::Hero || !TheBattle().IsRuinsMode()) return;
  if (!IsDead)
    WeakenInRuins(*this, weapon);
  else if (atker.IsHero())
    RewardRuinsKill(atker, weapon);
}
