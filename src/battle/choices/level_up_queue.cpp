/*
 * Holds the choices the player is owed as a queue of tokens: level-ups and gifts append to the
 * back, and Take removes one from the front. The first choices are not queued in Start, because
 * the battle may still be loading or restoring. Waiting, Take and Save each call QueueFirstChoices
 * before they look at the queue, and the first call that finds the battle ready fills it. A save
 * stores only a count, from which a continued fight rebuilds its tokens.
 */
#include "battle/choices/level_up_queue.h"

#include <algorithm>

#include "battle/choices/choose_skill_mgr.h"
#include "battle/modes/guild_fight.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/run_counters.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"

namespace {

constexpr int32_t kMaxSavedChoices = 100;  // more can only come from a damaged save

}  // namespace

void LevelUpQueue::Start() {
  TheBattle().OnHeroLvUpEvent.Add(this, &LevelUpQueue::OnHeroLvUpEvent);
  InBattle<FightSave>().OnSaveBattle.Add(this, &LevelUpQueue::Save);
}

void LevelUpQueue::OnHeroLvUpEvent() {
  const Battle& battle = TheBattle();
  // At boss level 5 a level-up raises it to 6 and still queues a choice. The next one returns
  // early, with neither a choice nor LevelCounted.
  if (battle.IsGuildMode() && battle.enemiesSpawn->CurWave >= 1) {
    GuildFight& fight = InBattle<GuildFight>();
    if (fight.CurGuildBossLevel >= kMaxGuildBossLevel) return;
    ++fight.CurGuildBossLevel;
    fight.RefreshSeletctSkillCount();
  }
  Add(battle.controlHero->Surprise ? 2 : 1);
  LevelCounted.Raise();
}

void LevelUpQueue::SuppressingFire() {
  InBattle<RunCounters>().ADGetAllWeaponDisableCount = kSuppressingFirePicks;
  Add(kSuppressingFirePicks);
  InBattle<FightSave>().SaveBattle();
}

void LevelUpQueue::Add(int32_t count) {
  waiting_.insert(waiting_.end(), size_t(std::max(0, count)), LevelUpType::None);
}

// A new fight gets its start picks. A continued one gets back what was open, once it has been rebuilt.
void LevelUpQueue::QueueFirstChoices() {
  const Battle& battle = TheBattle();
  const FightSave& save = InBattle<FightSave>();
  // The flag is set only after these checks pass, so a call that comes too early is simply
  // repeated later.
  if (first_choices_queued_ || !battle.ReadyOK || save.Restoring()) return;
  first_choices_queued_ = true;

  const ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
  RunCounters& counters = InBattle<RunCounters>();
  if (battle.ContinueFight) {
    // Goes to the front because level-ups may already be queued, and the interrupted offer comes
    // before fresh ones.
    if (cards.HasOffer() && !battle.IsFourToTwoSkillMode()) waiting_.push_front(LevelUpType::Recovery);
    Add(std::min(save.Saved().WaitingChoices, kMaxSavedChoices));
    counters.UseAllSkillCount = save.Saved().UseAllSkillCount;
  } else if (!battle.IsFourToTwoSkillMode()) {
    const auto picks = int32_t(cards.Bonus(ChooseSkillMgr::kStartPicks));
    Add(picks);
    counters.OpeningChoiceRunning = picks > 0;
  }
}

size_t LevelUpQueue::Waiting() {
  QueueFirstChoices();
  return waiting_.size();
}

std::optional<LevelUpType> LevelUpQueue::Take() {
  QueueFirstChoices();
  if (!first_choices_queued_ || waiting_.empty() || !InBattle<Party>().Complete()) return std::nullopt;
  const LevelUpType next = waiting_.front();
  waiting_.pop_front();
  // Level-ups queued meanwhile keep the flag up, since it falls only when the queue runs empty.
  if (waiting_.empty()) InBattle<RunCounters>().OpeningChoiceRunning = false;
  return next;
}

// The open choice is saved as the offer itself.
void LevelUpQueue::Save(SaveFightData* data) {
  QueueFirstChoices();
  // A waiting Recovery is left out; if counted, it would return as an additional fresh choice.
  data->WaitingChoices = int32_t(std::ranges::count(waiting_, LevelUpType::None));
  data->UseAllSkillCount = InBattle<RunCounters>().UseAllSkillCount;
}
