#pragma once
// The data assets of enemy skills: what all have in common, and the description of a projectile pattern.
// They lie in content/EnemyWeaponData/. Enemy skills stay at level 0.
#include "battle/projectiles/ballistic_type.h"
#include "battle/weapons/weapon_data.h"
#include "engine/assets/template.h"

struct EnemyBallisticData;

struct EnemyWeaponData : BaseWeaponScriptableData {
  bool Hold = false;           // the owner stands still while the skill plays
  float skillTime = 0;         // seconds that it plays
  float SlowRatio = 0;         // share of speed that the owner loses while a warning shows
  float warningTime = 0;       // seconds from the warning to the hit
  float unLockTargetTime = 0;  // the last seconds of the warning, in which it no longer follows the target
  bool ForcePlayAnim = false;  // restarts the animation if it is already playing
  std::string AnimName;        // played at the launch; without one there is no hold either
  std::string AnimNameEx;      // second animation of charges and jumps
  engine::Asset<EnemyBallisticData> triggerData;  // fired where a projectile, bomb, charge or jump ends
  std::string EffectRes;                          // effect or trap that is left there
  bool FixedSelfAngle = false;                    // projectiles do not turn to their direction
  DESCRIBE_MORE(BaseWeaponScriptableData, Hold, skillTime, SlowRatio, warningTime, unLockTargetTime,
                ForcePlayAnim, AnimName, AnimNameEx, triggerData, EffectRes, FixedSelfAngle)
};

// A pattern, shared with the projectiles that were made from it.
using BallisticPattern = engine::Asset<EnemyBallisticData>;

// Base of the skills that shoot or throw along the lines of a fan. Fractional counts round up.
struct EnemyFanData : EnemyWeaponData {
  bool clockwise = true;  // the order of the lines
  float Angle = 0;        // width in degrees
  float LineCount = 1;
  float OneCount = 1;      // shots along each line
  float Interval = 0;      // seconds between them
  float LineInterval = 0;  // seconds between two lines
  DESCRIBE_MORE(EnemyWeaponData, clockwise, Angle, LineCount, OneCount, Interval, LineInterval)
};

// A pattern of projectiles and how each of them flies.
struct EnemyBallisticData : EnemyFanData {
  BallisticType ballisticType = BallisticType::Normal;
  std::string BallisticRes;  // the projectile's template
  Vec2 fixedTargetAngle;     // it always aims this way; zero: at the hero
  float Distance = 0;        // flight length
  float dmgInterval = 0;     // above 0: it hurts what it touches at this interval
  int32_t passthrough = 0;
  bool rebound = false;  // bounces off fences and scenery
  bool Strong = false;   // the hero side's blocking entities do not stop it
  // Its explosion at the end, if ExplodeRange is above 0.
  float ExplodeRange = 0, ExplodeDmgTime = 0;
  std::string ExplodeRes;
  float GrowLarger = 0, MaxLarger = 0;  // size gained each second, and the limit
  float RotRadiusSpeed = 0;             // Curve: radius of the spiral for each radian
  float CurveTrackingLerpVal = 0.01f;   // CurveTracking: share by which it turns at each step
  // Rule: arrow-shaped rows of so many projectiles, so far apart, each so far behind its inner neighbour.
  int32_t RuleRow = 0;
  float RuleSpacing = 0, RuleArrowSpacing = 0;
  // Wave: radians a second and sideways speed; doubled, a second projectile swings the other way.
  float WaveSpd = 0, WaveRange = 0;
  bool WaveDouble = false;
  DESCRIBE_MORE(EnemyFanData, ballisticType, BallisticRes, fixedTargetAngle, Distance, dmgInterval,
                passthrough, rebound, Strong, ExplodeRange, ExplodeDmgTime, ExplodeRes, GrowLarger, MaxLarger,
                RotRadiusSpeed, CurveTrackingLerpVal, RuleRow, RuleSpacing, RuleArrowSpacing, WaveSpd,
                WaveRange, WaveDouble)
};
