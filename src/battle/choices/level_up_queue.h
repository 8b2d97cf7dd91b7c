#pragma once
// The card choices that the player is owed: one for each level-up, and those that gems and talents grant at
// the start of a run. The HUD takes them one at a time while no pop-up is open. They are part of the fight's
// save.
#include <deque>
#include <optional>

#include "battle/battle.h"

struct SaveFightData;

enum class LevelUpType {
  None,     // a fresh offer
  Recovery  // the offer that was on the screen when the fight was saved
};

class LevelUpQueue : public BattleFeature {
 public:
  static constexpr int32_t kMaxGuildBossLevel = 6;  // from then on level-ups bring nothing
  static constexpr int32_t kSuppressingFirePicks = 3;

  void Start() override;

  std::optional<LevelUpType> Take();  // the oldest choice, once the heroes are there
  size_t Waiting();
  void SuppressingFire();  // grants its extra choices

  Event<> LevelCounted;  // a level-up has been queued

 private:
  void OnHeroLvUpEvent();
  void QueueFirstChoices();
  void Add(int32_t count);
  void Save(SaveFightData* data);

  std::deque<LevelUpType> waiting_;
  bool first_choices_queued_ = false;
};
