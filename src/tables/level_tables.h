#pragma once
// Rows of the level, wave-timing and battle-event tables.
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
  int32_t Type = 0;           // Level::LevelType
  IntList AdProp;             // uses of each ad button: bomb, magnet, ...
  int32_t PassType = 0;       // Level::PassType
  int32_t PassTypeParam = 0;  // kills, the boss to kill, or seconds to survive
  StringList Res;             // art scenes of which one is taken
  int32_t MapType = 0;        // 0 normal, 1 vertical, 2 rectangle
  std::string Icon;
  std::string IconDao;          // the icon's reflection
  IntMap JoinReward;            // always given at the settlement
  IntMap VictoryReward;         // added for a victory in a normal level
  IntList InitialBox;           // items that lie there at the start
  IntList InitialBox1;          // instead of InitialBox while the player may still take diamond boxes
  IntList InitialExp;           // {item, count, nearest, farthest} scattered around the hero
  IntList WavesTime;            // second at which each wave begins
  IntList EnemyWaves;           // Waves row of each wave
  StringList DiamondBoxNumber;  // see BoxNumber
  StringList DiamondBoxGear;    // see BoxGear
  StringList CoinBoxNumber;     // see BoxNumber
  StringList CoinBoxGear;       // see BoxGear
  std::string RandomGold;       // unused
  IntList PresentsTime;  // what opens each of the three chests: wave, kills, bosses or seconds, by PassType
  IntList Term;          // buffs of the level
  float Atk = 0;         // factor on every enemy's attack
  float Hp = 0;          // factor on every enemy's hit points
  IntMap ChallengeRewardBox1;  // chest of PresentsTime[0]
  IntMap ChallengeRewardBox2;
  IntMap ChallengeRewardBox3;
  IntList RandomEnemys;      // for enemies created at random
  IntList LevelWeapon;       // what pots and bubbles hold, besides the own weapon; empty: any
  int32_t LevelBgm = 0;      // Audio row
  IntMap SweepDrops;         // what a sweep pays
  IntList DisableDropItem;   // items that never drop here
  IntList DisableEvent;      // events that never come here
  IntMap LossGift;           // unused
  IntMap WinGift;            // unused
  IntMap BattleGift;         // unused
  IntMap PassTimeReward;     // times passed → LevelEffect row that works from then on
  IntList UnlockWeapon;      // weapons that passing it unlocks
  StringList LevelSkill;     // "skill": offered more often; "hero level,weapon": offered at that level
  float ChallengeLevel = 0;  // times Enemy.HpGrowUp, added to hit points
  IntMap RoundReward;        // wave reached → Drop row
  IntMap RewardReview;       // shown before the battle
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
  int32_t RefreshType = 0;     // unused
  int32_t ChallengeTimes = 0;  // attempts
  int32_t CostEnergy = 0;      // unused
  int32_t AdEnergy = 0;        // ads the tower offers
  int32_t PayTimes = 0;        // attempts that can be bought
  IntMap Price;                // of one attempt
  int32_t ReviveTimes = 0;     // unused
  int32_t ItemCostNum = 0;     // unused
  int32_t ItemCostAdd = 0;     // unused
  int32_t DiamondCostNum = 0;  // unused
  int32_t DiamondCostAdd = 0;  // unused
  DESCRIBE(RefreshType, ChallengeTimes, CostEnergy, AdEnergy, PayTimes, Price, ReviveTimes, ItemCostNum,
           ItemCostAdd, DiamondCostNum, DiamondCostAdd)
};

struct DRLevelSpecialTime : GameDataRowBase {
  std::string Name;      // for analytics
  int32_t Type = 0;      // Level::LevelType
  int32_t Time = 0;      // day of the month; 0: every day
  int32_t Progress = 0;  // main level that must be reached; of fights that are open to all: for whom they are
  IntList Term;          // LeveBuff rows
  int32_t LevelID = 0;   // what is played
  IntList EnemyNum;      // {normal enemies, bosses} of a gold level
  int32_t Difficulty = 0;
  int32_t NeedLv = 0;  // player level; see Progress
  std::string DifficultyDesc;
  IntList EnemyBuffs;  // ChallengeMonsterEffect rows
  DESCRIBE(Name, Type, Time, Progress, Term, LevelID, EnemyNum, Difficulty, NeedLv, DifficultyDesc,
           EnemyBuffs)
};

struct DRLevelEffect : GameDataRowBase {
  int32_t EffectId = 0;  // unused
  int32_t Type = 0;      // TableDefine::Level::EffectType
  std::string Desc;
  StringList Parameter;  // of items "item_count", else one number
  DESCRIBE(EffectId, Type, Desc, Parameter)
};

struct DRLeveBuff : GameDataRowBase {
  std::string Name;
  std::string Icon;
  std::string Desc;
  int32_t Type = 0;  // LevelBuffType
  float Param1 = 0;
  float Param2 = 0;
  DESCRIBE(Name, Icon, Desc, Type, Param1, Param2)
};

struct DRLevelEvent : GameDataRowBase {
  std::string Name;  // unused
  int32_t Type = 0;  // unused
  std::string Prefab;
  float Param1 = 0;
  float Param2 = 0;
  float Times = 0;       // attacks of a skill tower
  float Life = 0;        // seconds of a skill tower
  int32_t WeaponID = 0;  // of a skill tower
  int32_t WeaponLevel = 0;
  DESCRIBE(Name, Type, Prefab, Param1, Param2, Times, Life, WeaponID, WeaponLevel)
};

struct DRFightLevelExp : GameDataRowBase {
  int32_t Exp = 0;           // to leave this level
  int32_t SpecifySkill = 0;  // specified skills of the hero at this level
  IntList WeightsSkill;
  DESCRIBE(Exp, SpecifySkill, WeightsSkill)
};

struct DRParkourDrops : GameDataRowBase {
  std::string Name;  // unused
  int32_t Type = 0;
  std::string Prefab;
  IntList WeaponID;  // of which one is picked
  DESCRIBE(Name, Type, Prefab, WeaponID)
};

struct DRLoadingUI : GameDataRowBase {
  std::string Desc;
  std::string Bg;    // unused
  int32_t Role = 0;  // unused
  DESCRIBE(Desc, Bg, Role)
};

// Nothing reads this table yet.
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
