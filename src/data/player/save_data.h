#pragma once
// What this device keeps of the player between runs: marks of pop-ups, and the fight that was going on, from
// which it can be resumed. Fields are stored under their names: a renamed one is lost. Times are stamps.
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/math.h"

struct SavePosition {
  float x = 0, y = 0;
  SavePosition() = default;
  SavePosition(engine::Vec2 v) : x(v.x), y(v.y) {}
  operator engine::Vec2() const { return {x, y}; }
  DESCRIBE(x, y)
};
struct PairData {
  int32_t id = 0, value = 0;
  DESCRIBE(id, value)
};
struct SaveEliteEx {
  int32_t id = 0;
  int64_t hp = 0;
  int32_t waveId = 0;
  IntList drops;
  DESCRIBE(id, hp, waveId, drops)
};
struct SaveWeaponData {
  int32_t id = 0;
  uint64_t TotalDmg = 0;
  float TotalCD = 0;
  DESCRIBE(id, TotalDmg, TotalCD)
};
struct SaveSummonData {
  int32_t id = 0;
  SavePosition pos;
  int64_t _curHp = 0;
  float _curLiveTime = 0;
  std::string Look, Lasting;  // its template, and what it keeps
  DESCRIBE(id, pos, _curHp, _curLiveTime, Look, Lasting)
};
struct SaveWallWeaponData {
  std::string resName;
  std::vector<SavePosition> posList;
  DESCRIBE(resName, posList)
};
struct SaveGuildBossData {
  int32_t BossTableID = 0, BossCurLevel = 0;
  float Countdown = 0;  // seconds
  int64_t BattleStamp = 0;
  DESCRIBE(BossTableID, BossCurLevel, Countdown, BattleStamp)
};
struct SaveSpawnInfo {  // an enemy, as the spawner of waves knows it; its enumerations as numbers
  int32_t waveId = 0, wave_count = 0, type = 0, ID = 0, RandomIndex = 0, startDir = 0, targetDir = 0;
  IntList Drops;
  int32_t Param = 0, queueModel = 0;
  SavePosition QueuePosition, CircleCenterPosition;
  float exp = 0;
  int32_t turn_table = 0;
  bool respawn = false;
  SavePosition pos;
  int64_t hp = 0;
  int32_t shield = 0;
  TextMap Lasting;  // what it and its skills keep
  DESCRIBE(waveId, wave_count, type, ID, RandomIndex, startDir, targetDir, Drops, Param, queueModel,
           QueuePosition, CircleCenterPosition, exp, turn_table, respawn, pos, hp, shield, Lasting)
};

// Whatever is new in a fight lasts by LASTS (battle/core/lasting.h), which Lasting holds, and gets no field
// here.
struct SaveFightData {
  int32_t LevelID = 0, LevelResIndex = 0;
  int32_t ResurrectionCount = 0, ResetWeaponCount = 0, GodCount = 0;
  int32_t battleWave = 0, killAmount = 0, killBossAmount = 0, battleGetGold = 0;
  int32_t heroLevel = 0, heroExp = 0;
  int32_t heroHp = 0;  // of the wall
  bool bossWave = false;
  int32_t fightTime = 0, MainWeaponID = 0;
  std::vector<PairData> getWeapons, getItems;
  IntList getEquipment;
  std::vector<SaveEliteEx> EnemyElites;
  int32_t BossIndex = -1;
  IntList LevelBuffs;
  int32_t PetHp = 0, TryPetID = 0;
  std::vector<PairData> fightADCount;  // advertisements by kind
  int32_t ADRefreshWeaponCount = 0, ADGetAllWeaponCount = 0, EquipResurrectionCount = 0,
          UIMarqueeADCountInBattle = 0;
  int32_t TrailStage = 0, TrailHeroID = 0;
  int64_t GuildBossDmg = 0;
  int32_t gachaTrailID = 0;
  bool IsIn4_2SkillPage = false;  // the player was picking two of four skills
  int32_t RuinsLevelTableID = 0, RuinsDataTableID = 0;
  IntList hero_skill_id_list;  // for each hero its first skill, and the cooldown of its first weapon
  FloatList curCooldown;
  IntList war_machine_id;
  std::vector<SavePosition> war_machine_pos;
  IntList war_machine_use_count;
  FloatList war_machine_left_time;
  IntList picked_skill_id_list;
  IntList wave_normal_curr_count;  // the spawner's groups
  FloatList wave_normal_curr_time;
  IntList wave_elite_curr_count;
  FloatList wave_elite_curr_time;
  IntList wave_boss_curr_count;
  FloatList wave_boss_curr_time;
  std::vector<SaveSpawnInfo> enemies;
  int32_t Crowd = 0;  // how many there were at an earlier closing, from which the wave is still catching up
  IntList select_skill_list;
  int32_t WaitingChoices = 0;  // card choices that were queued behind that offer
  int32_t UseAllSkillCount = 0;
  std::vector<SaveWeaponData> FightWeapons;
  std::vector<SaveSummonData> AllSummons;
  SaveWallWeaponData WallLandminedata;
  IntList TowerEnemyEffects;
  SaveGuildBossData GuildBossData;
  TextMap Lasting;     // what features, heroes, wall, machines and weapons keep (battle/core/lasting.h)
  std::string Result;  // the settlement's message if the player leaves the fight as it stands
  DESCRIBE(LevelID, LevelResIndex, ResurrectionCount, ResetWeaponCount, GodCount, battleWave, killAmount,
           killBossAmount, battleGetGold, heroLevel, heroExp, heroHp, bossWave, fightTime, MainWeaponID,
           getWeapons, getItems, getEquipment, EnemyElites, BossIndex, LevelBuffs, PetHp, TryPetID,
           fightADCount, ADRefreshWeaponCount, ADGetAllWeaponCount, EquipResurrectionCount,
           UIMarqueeADCountInBattle, TrailStage, TrailHeroID, GuildBossDmg, gachaTrailID, IsIn4_2SkillPage,
           RuinsLevelTableID, RuinsDataTableID, hero_skill_id_list, curCooldown, war_machine_id,
           war_machine_pos, war_machine_use_count, war_machine_left_time, picked_skill_id_list,
           wave_normal_curr_count, wave_normal_curr_time, wave_elite_curr_count, wave_elite_curr_time,
           wave_boss_curr_count, wave_boss_curr_time, enemies, select_skill_list, WaitingChoices,
           UseAllSkillCount, FightWeapons, AllSummons, WallLandminedata, TowerEnemyEffects, GuildBossData,
           Lasting, Crowd, Result)
};

// A purchase that the game server has not confirmed yet. Without a receipt it has not been paid for, as far
// as the store has said.
struct PaidOrder {
  std::string user, number, receipt, product;
  float dollars = 0;
  DESCRIBE(user, number, receipt, product, dollars)
};

struct SaveData {
  std::string user;         // whose save this is
  int64_t created = 0;      // when he began; a reset begins anew under the same id
  std::string run;          // the seed of the last fight that began here; fightData belongs to it
  int64_t offlineTime = 0;  // of the last write
  int64_t lastLoginTime = 0;
  int32_t Levelid = -1;        // the selected level
  int64_t BuffInfoWindow = 0;  // when the rules of the daily challenge opened by themselves
  int64_t isFirstWatchAds = 0, blindBoxOpenTime = 0, HalloweenActivityOpenTime = 0;
  bool beginPlot = false;                  // the opening story has been seen
  IntList FuncIds, guideIds, fightLevels;  // only read: older games kept them here
  int64_t FollowUpTime = 0;
  bool FollowUpNoPopSevenDay = false;
  int64_t SuppressingFireTime = 0;
  bool SuppressingFireNoPopOneDay = false;
  int64_t AdEquipLimitGift = 0;
  int32_t LevEffSpdUpClose = 0;  // kinds of levels whose double speed is switched off, as bits
  bool IsOpenFirstRechargeUI = false;
  int64_t FirebaseSubscribeTime = 0, NotShowNewEnmeyTime = 0, DailyDiscountsTime = 0;
  bool IsOpenManyDaysLimitsPackge = false;
  int32_t DiscordActId = 0;
  int64_t PaybackPopTime = 0, PaybackChargePopTime = 0;
  int32_t AdCount = 0;           // rewarded videos watched, ever
  IntList activityParticipates;  // kinds of activities
  IntList seenLords;             // of the wall; others show as new
  bool hasFightData = false;
  bool deadState = false;  // the hero waited for his revival
  SaveFightData fightData;
  std::vector<PaidOrder> paidOrders;
  int32_t videosDue = 0;  // that the server should have counted in all; 0 when nothing is left to report
  DESCRIBE(user, created, run, offlineTime, lastLoginTime, Levelid, BuffInfoWindow, isFirstWatchAds,
           blindBoxOpenTime, HalloweenActivityOpenTime, beginPlot, FuncIds, guideIds, fightLevels,
           FollowUpTime, FollowUpNoPopSevenDay, SuppressingFireTime, SuppressingFireNoPopOneDay,
           AdEquipLimitGift, LevEffSpdUpClose, IsOpenFirstRechargeUI, FirebaseSubscribeTime,
           NotShowNewEnmeyTime, DailyDiscountsTime, IsOpenManyDaysLimitsPackge, DiscordActId, PaybackPopTime,
           PaybackChargePopTime, AdCount, activityParticipates, hasFightData, deadState, fightData,
           paidOrders, videosDue, seenLords)
};
