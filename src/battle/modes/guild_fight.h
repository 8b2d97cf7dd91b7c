#pragma once
// The fight against the guild's boss: as much damage as possible before the countdown ends.
#include "battle/battle.h"

struct DRGuildBossData;
struct DRGuildBossEffect;
struct SaveFightData;

class GuildFight : public LastingFeature<GuildFight> {
 public:
  float GuildBossCountdown = 360;  // seconds; the boss's row replaces it
  bool IsGuildBattleEnd = false;
  int64_t TotalGuildBossDmg = 0;
  float GuildAdditionParam = 0;  // the guild's bonus on it
  int32_t CurGuildBossLevel = 1;
  std::vector<Row<DRGuildBossEffect>> CurGuildBossEffect;

  // With the bonus: what the guild is credited with, and all pages show.
  int64_t CountedDamage() const;

  void InitGuildFightData();
  void GuildFightUpdate(float seconds);
  void AddGuildBossDamage(int64_t damage);
  void RefreshSeletctSkillCount() { TheBattle().SelectSkillTimes = 1; }

 private:
  void CaleGuildBuffs();
  void LoadGuildBossSaveFightData(const SaveFightData& saved);
  void Save(SaveFightData* data);

  Row<DRGuildBossData> guildTable;
  IntList effects_;    // of GuildBossEffect
  int64_t began_ = 0;  // Unix time
  Ticker second_{1};
  // When the fight goes on, the guild's record may not have come yet, or have gained boosts.
  LASTS(effects_, GuildAdditionParam)
};
