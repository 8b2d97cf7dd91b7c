#pragma once
// Row classes of tables that the designers keep but the game does not load. They can be read like any other
// table once they are listed in load.cpp.
#include "tables/game_data_row_base.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/wave_tables.h"

// The schedule of a recurring activity.
struct DRActivityTime : GameDataRowBase {
  std::string name;
  std::string Icon;
  std::string Banner;
  int32_t Type = 0;
  int32_t OpenTime = 0;
  int32_t CloseTime = 0;
  int32_t LastTime = 0;
  int32_t IntervalTime = 0;
  int32_t FunctionId = 0;
  DESCRIBE(name, Icon, Banner, Type, OpenTime, CloseTime, LastTime, IntervalTime, FunctionId)
};

// Goods of a shop that is paid in videos.
struct DRAdShop : GameDataRowBase {
  int32_t Sort = 0;
  int32_t Quality = 0;
  IntMap Content;
  IntMap Price;
  int32_t Num = 0;
  DESCRIBE(Sort, Quality, Content, Price, Num)
};

// A group of enemies for a challenge, with its elite.
struct DRChallengeMonsterGroup : GameDataRowBase {
  int32_t GroupId = 0;
  StringList EnemyID;
  int32_t EliteID = 0;
  DESCRIBE(GroupId, EnemyID, EliteID)
};

// A kind of gem, with its merge and reset prices.
struct DRGem : GameDataRowBase {
  int32_t Quality = 0;
  int32_t Part = 0;
  std::string Name;
  std::string Icon;
  IntMap SynthesisNum;
  IntMap ResetNum;
  IntList GemSkillGroup;
  DESCRIBE(Quality, Part, Name, Icon, SynthesisNum, ResetNum, GemSkillGroup)
};

// A skill that a gem can roll.
struct DRGemSkill : GameDataRowBase {
  int32_t SkillId = 0;
  int32_t Group = 0;
  int32_t Weight = 0;
  std::string Desc;
  IntList RoleId;
  DESCRIBE(SkillId, Group, Weight, Desc, RoleId)
};

// A system mail and who receives it.
struct DRMail : GameDataRowBase {
  int32_t MailId = 0;
  std::string Title;
  std::string Content;
  IntMap Attach;
  LongList Time;
  IntList Level;
  LongList ResignTime;
  IntList Version;
  DESCRIBE(MailId, Title, Content, Attach, Time, Level, ResignTime, Version)
};

// A named key of the player record.
struct DRPlayer : GameDataRowBase {
  std::string Key;
  DESCRIBE(Key)
};

// Overrides the drop of a draw pool for a range of draws.
struct DRPoolControl : GameDataRowBase {
  int32_t ShopId = 0;
  int32_t UnitPrice = 0;
  int32_t Pricing = 0;
  int32_t Num = 0;
  IntMap Interval;
  int32_t DropId = 0;
  DESCRIBE(ShopId, UnitPrice, Pricing, Num, Interval, DropId)
};

// A tuning value of the server.
struct DRServerConst : GameDataRowBase {
  float Data = 0;
  DESCRIBE(Data)
};

// A day of a new player's sign-in.
struct DRSignInNewUser : GameDataRowBase {
  IntMap Reward;
  DESCRIBE(Reward)
};

// A node of a talent tree.
struct DRTalent : GameDataRowBase {
  int32_t PremiseId = 0;
  int32_t Lv = 0;
  int32_t Type = 0;
  int32_t Location = 0;
  std::string Icon;
  std::string Name;
  std::string Desc;
  IntMap ItemNum;
  IntList SkillValue;
  DESCRIBE(PremiseId, Lv, Type, Location, Icon, Name, Desc, ItemNum, SkillValue)
};

// A prize that a draw only displays.
struct DRVirtualLottery : GameDataRowBase {
  std::string Name;
  int32_t ItemId = 0;
  int32_t Num = 0;
  int32_t Type = 0;
  DESCRIBE(Name, ItemId, Num, Type)
};

// A war machine's star level.
struct DRWarMachineStar : GameDataRowBase {
  int32_t Group = 0;
  int32_t Star = 0;
  int32_t Aattke = 0;
  int32_t Time = 0;
  int32_t SkillGroup = 0;
  IntMap CostItem;
  DESCRIBE(Group, Star, Aattke, Time, SkillGroup, CostItem)
};

// The B variants of four tables in an A/B test.
struct DREnemyBB : GameDataRowBase {
  std::string name;
  int32_t GuideListId = 0;
  std::string desc;
  std::string Icon;
  std::string Model;
  int32_t Hp = 0;
  int32_t Atk = 0;
  int32_t Def = 0;
  float Speed = 0;
  int32_t AI = 0;
  IntList ComboSkill;
  IntList Skill;
  IntList TriggerSkill;
  std::string TriggerSkillValue;
  IntList DeadSkill;
  int32_t EnemyCategory = 0;
  IntList Peculiarity;
  IntList ChangingTime;
  bool BigBoss = false;
  FloatList BirthOffset;
  std::string DebutAction;
  float ShakeTime = 0;
  FloatList RepelledAxis;
  float RepelledTime = 0;
  float Size = 0;
  IntList Drop;
  float Weight = 0;
  int32_t Shield = 0;
  IntList BuffImmune;
  int32_t KnifeType = 0;
  int32_t MoveType = 0;
  int32_t MoveLayer = 0;
  IntFloatMap Resistance;
  int32_t HpGrowUp = 0;
  IntList BuffTypeImmune;
  bool CanBeTaunt = false;
  IntMap Sound;
  DESCRIBE(name, GuideListId, desc, Icon, Model, Hp, Atk, Def, Speed, AI, ComboSkill, Skill, TriggerSkill,
           TriggerSkillValue, DeadSkill, EnemyCategory, Peculiarity, ChangingTime, BigBoss, BirthOffset,
           DebutAction, ShakeTime, RepelledAxis, RepelledTime, Size, Drop, Weight, Shield, BuffImmune,
           KnifeType, MoveType, MoveLayer, Resistance, HpGrowUp, BuffTypeImmune, CanBeTaunt, Sound)
};
struct DRLevelBB : DRLevel {
  DESCRIBE_MORE(DRLevel)
};
struct DRSkillValueBB : DRSkillValue {
  DESCRIBE_MORE(DRSkillValue)
};
struct DRWavesBB : DRWaves {
  DESCRIBE_MORE(DRWaves)
};
