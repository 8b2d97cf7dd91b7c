#pragma once
// Rows of the enemy, buff and attribute tables.
#include "tables/game_data_row_base.h"
#include "tables/parts.h"

// When a trigger weapon acts, from TriggerSkillValue; the places are those of TriggerSkill.
struct TriggerCondition {
  int32_t Type = 0;  // EnemyTriggerSkillType
  float Value = 0;
  static constexpr PartForm kForm{.by = ':', .least = 1, .keep = true};
  DESCRIBE(Type, Value)
};

struct DREnemy : GameDataRowBase {
  std::string name;
  int32_t GuideListId = 0;
  std::string desc;
  std::string Icon;
  std::string Model;
  int32_t Hp = 0;
  int32_t Atk = 0;
  int32_t Def = 0;  // unused
  float Speed = 0;
  int32_t AI = 0;                 // 0 Normal, 1 CommandMove, 10 SkillMove
  IntList ComboSkill;             // weapons it uses on command
  IntList Skill;                  // weapons it always carries
  IntList TriggerSkill;           // weapons with a condition, each at its place in TriggerSkillValue
  std::string TriggerSkillValue;  // see TriggerCondition
  IntList DeadSkill;              // unused
  int32_t EnemyCategory = 0;      // ActorType
  IntList Peculiarity;            // 1 flying, 2 shell-proof, 3 not found by searches
  IntList ChangingTime;           // {seconds until it changes, 0: when it dies; the enemy it becomes}
  bool BigBoss = false;           // unused
  FloatList BirthOffset;          // {x, y} from where formations start; none: a free spot at the top
  std::string DebutAction;        // animation at its entrance; it cannot be hurt meanwhile
  float ShakeTime = 0;            // seconds the camera shakes when it enters as a boss
  FloatList RepelledAxis;         // {x, y} by which an entering boss pushes the hero
  float RepelledTime = 0;
  float Size = 0;  // scale of its icon in lists
  IntList Drop;
  float Weight = 0;  // 0 to 1: the share of knock-backs and pulls it resists
  int32_t Shield = 0;
  IntList BuffImmune;
  int32_t KnifeType = 0;
  // 1 only vertically, 2 only horizontally, 10 zigzag, 11 keeps x at 0, else straight at its target
  int32_t MoveType = 0;
  int32_t MoveLayer = 0;    // 0 floor, 1 air, 2 both
  IntFloatMap Resistance;   // damage type → share
  int32_t HpGrowUp = 0;     // hit points for each challenge level
  IntList BuffTypeImmune;   // kinds of buffs that never work on it
  bool CanBeTaunt = false;  // true: taunts leave it alone
  IntMap Sound;             // 1 at its entrance, 2 while it moves → audio; bosses only
  int32_t Dodge = 0;        // unused
  DESCRIBE(name, GuideListId, desc, Icon, Model, Hp, Atk, Def, Speed, AI, ComboSkill, Skill, TriggerSkill,
           TriggerSkillValue, DeadSkill, EnemyCategory, Peculiarity, ChangingTime, BigBoss, BirthOffset,
           DebutAction, ShakeTime, RepelledAxis, RepelledTime, Size, Drop, Weight, Shield, BuffImmune,
           KnifeType, MoveType, MoveLayer, Resistance, HpGrowUp, BuffTypeImmune, CanBeTaunt, Sound, Dodge)
};

// A change of an attribute, from PowerChange and FixedPowerChange.
struct AttributeChange {
  int32_t Attribute = 0;  // ActorAttribute
  float Value = 0;
  static constexpr PartForm kForm{.by = '_'};
  DESCRIBE(Attribute, Value)
};

struct DRBuff : GameDataRowBase {
  std::string Name;
  std::string Icon;      // unused
  bool Inspire = false;  // also brings the carrier's inspire buff
  // 1 slow, 2 bleeding, 3 burn, 4 stun, 5 freeze, 100 recovery, 101 power up, 102 power down, 103
  // invincible, 104 attract, 105 resist
  int32_t BuffType = 0;
  bool Negative = false;
  int32_t OverType = 0;  // ends 0 with its time, 1 when the carrier is hurt, 2 from outside
  float Time = 0;
  float TriggerTime = 0;       // seconds between two ticks of damage or healing
  int32_t OverlayTimes = 0;    // most stacks
  int32_t ResistanceType = 0;  // 1: the carrier's resistance shortens it
  float Size = 0;              // scale of the carrier meanwhile; 0 and 1 change nothing
  int32_t Damage = 0;          // of one tick, or healing
  // what DamageRatio is taken of: 1 attacker's attack, 2 its full hit points, 3 carrier's attack, 4 its full
  // hit points, 5 attacker's hit points
  int32_t SourceAttr = 0;
  float DamageRatio = 0;
  std::string PowerChange;       // see AttributeChange
  std::string FixedPowerChange;  // the same, as a fixed amount
  std::string EffectRes;
  int32_t WeightFactor = 0;  // mass of a frozen carrier; 0: its own
  IntMap ResistBuffOrAtt;    // what a resist buff removes: 1 → BuffType, 2 → ActorAttribute
  std::string ResistEffect;  // shown when this buff is resisted
  DESCRIBE(Name, Icon, Inspire, BuffType, Negative, OverType, Time, TriggerTime, OverlayTimes, ResistanceType,
           Size, Damage, SourceAttr, DamageRatio, PowerChange, FixedPowerChange, EffectRes, WeightFactor,
           ResistBuffOrAtt, ResistEffect)
};

struct DRAttribute : GameDataRowBase {
  std::string Name;
  std::string Desc;
  int32_t BgType = 0;  // 1 skill, 2 super skill, 3 hero
  std::string Icon;
  std::string AttributeBG;
  std::string WeaponIcon;
  DESCRIBE(Name, Desc, BgType, Icon, AttributeBG, WeaponIcon)
};

// Nothing reads this table yet.
struct DRColorDamage : GameDataRowBase {
  int32_t type = 0;
  int32_t value = 0;
  std::string require;
  DESCRIBE(type, value, require)
};
