// Rows of the level, wave-timing and battle-event tables.
#pragma once

#include "tables/game_data_row_base.h"
#include "tables/parts.h"

// How many chests a marquee brings, from DiamondBoxNumber and CoinBoxNumber.
struct BoxNumber {
  int32_t Count = 0, Weight = 0;
  static constexpr PartForm kForm{};
  DESCRIBE(Count, Weight)
};
// What fills the slots of a marquee, from DiamondBoxGear and CoinBoxGear.
struct BoxGear {
  int32_t Item = 0, Slots = 0, Count = 0;
  static constexpr PartForm kForm{};
  DESCRIBE(Item, Slots, Count)
};

struct DRLevel : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t Type = 0;
  IntList AdProp;
  int32_t PassType = 0;
  int32_t PassTypeParam = 0;
  StringList Res;
  int32_t MapType = 0;
  std::string Icon;
  std::string IconDao;
  IntMap JoinReward;
  IntMap VictoryReward;
  IntList InitialBox;
  IntList InitialBox1;
  IntList InitialExp;
  IntList WavesTime;
  IntList EnemyWaves;
  StringList DiamondBoxNumber;
  StringList DiamondBoxGear;
  StringList CoinBoxNumber;
  StringList CoinBoxGear;
  std::string RandomGold;
  IntList PresentsTime;
  IntList Term;
  float Atk = 0;
  float Hp = 0;
  IntMap ChallengeRewardBox1;
  IntMap ChallengeRewardBox2;
  IntMap ChallengeRewardBox3;
  IntList RandomEnemys;
  IntList LevelWeapon;
  int32_t LevelBgm = 0;
  IntMap SweepDrops;
  IntList DisableDropItem;
  IntList DisableEvent;
  IntMap LossGift;
  IntMap WinGift;
  IntMap BattleGift;
  IntMap PassTimeReward;
  IntList UnlockWeapon;
  StringList LevelSkill;
  float ChallengeLevel = 0;
  IntMap RoundReward;
  IntMap RewardReview;
  int32_t CostEnergy = 0;
  IntList RecommendHero;
  DESCRIBE(Name, Desc, Type, AdProp, PassType, PassTypeParam, Res, MapType, Icon, IconDao, JoinReward,
           VictoryReward, InitialBox, InitialBox1, InitialExp, WavesTime, EnemyWaves, DiamondBoxNumber,
           DiamondBoxGear, CoinBoxNumber, CoinBoxGear, RandomGold, PresentsTime, Term, Atk, Hp,
           ChallengeRewardBox1, ChallengeRewardBox2, ChallengeRewardBox3, RandomEnemys, LevelWeapon, LevelBgm,
           SweepDrops, DisableDropItem, DisableEvent, LossGift, WinGift, BattleGift, PassTimeReward,
           UnlockWeapon, LevelSkill, ChallengeLevel, RoundReward, RewardReview, CostEnergy, RecommendHero)
};

struct DRLevelType : GameDataRowBase {
  int32_t RefreshType = 0;
  int32_t ChallengeTimes = 0;
  int32_t CostEnergy = 0;
  int32_t AdEnergy = 0;
  int32_t PayTimes = 0;
  IntMap Price;
  int32_t ReviveTimes = 0;
  int32_t ItemCostNum = 0;
  int32_t ItemCostAdd = 0;
  int32_t DiamondCostNum = 0;
  int32_t DiamondCostAdd = 0;
  DESCRIBE(RefreshType, ChallengeTimes, CostEnergy, AdEnergy, PayTimes, Price, ReviveTimes, ItemCostNum,
           ItemCostAdd, DiamondCostNum, DiamondCostAdd)
};

struct DRLevelSpecialTime : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;
  int32_t Time = 0;
  int32_t Progress = 0;
  IntList Term;
  int32_t LevelID = 0;
  IntList EnemyNum;
  int32_t Difficulty = 0;
  int32_t NeedLv = 0;
  std::string DifficultyDesc;
  IntList EnemyBuffs;
  DESCRIBE(Name, Type, Time, Progress, Term, LevelID, EnemyNum, Difficulty, NeedLv, DifficultyDesc,
           EnemyBuffs)
};

struct DRLevelEffect : GameDataRowBase {
  int32_t EffectId = 0;
  int32_t Type = 0;
  std::string Desc;
  StringList Parameter;
  DESCRIBE(EffectId, Type, Desc, Parameter)
};

struct DRLeveBuff : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Desc;
  int32_t Type = 0;
  float Param1 = 0;
  float Param2 = 0;
  DESCRIBE(Name, Icon, Desc, Type, Param1, Param2)
};

struct DRLevelEvent : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;
  std::string Prefab;
  float Param1 = 0;
  float Param2 = 0;
  float Times = 0;
  float Life = 0;
  int32_t WeaponID = 0;
  int32_t WeaponLevel = 0;
  DESCRIBE(Name, Type, Prefab, Param1, Param2, Times, Life, WeaponID, WeaponLevel)
};

struct DRFightLevelExp : GameDataRowBase {
  int32_t Exp = 0;
  int32_t SpecifySkill = 0;
  IntList WeightsSkill;
  DESCRIBE(Exp, SpecifySkill, WeightsSkill)
};

struct DRParkourDrops : GameDataRowBase {
  std::string Name;
  int32_t Type = 0;
  std::string Prefab;
  IntList WeaponID;
  DESCRIBE(Name, Type, Prefab, WeaponID)
};

struct DRLoadingUI : GameDataRowBase {
  std::string Desc;
  std::string Bg;
  int32_t Role = 0;
  DESCRIBE(Desc, Bg, Role)
};

struct DRKnife : GameDataRowBase {
  int32_t Level = 0;
  int32_t Exp = 0;
  int32_t Type = 0;
  std::string Icon;
  int32_t Attack = 0;
  int32_t Speed = 0;
  int32_t Number = 0;
  float Size = 0;
  DESCRIBE(Level, Exp, Type, Icon, Attack, Speed, Number, Size)
};
