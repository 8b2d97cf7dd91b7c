#pragma once
// Shows where an area skill of an actor will land, and applies the hit to the wall or a summon. An actor gets
// one through SkillRangeDetect(). Angles are degrees, counter-clockwise from the x axis.
#include <functional>

#include "framework/objects/component_base.h"

class ActorBase;
class ActorEntity;
class BaseWeapon;
class CircleWarning;
class DirectedWarning;

ENUM(AreaInstantType, Circular = 0, Rect = 1, Sector = 2);

// How long a warning shows, and when it stops turning towards the hero.
struct WarningTiming {
  float warningTime = 0;
  float unLockTargetTime = 0;  // seconds before the hit at which its direction is fixed
  float LockTime() const {
    return warningTime > 0 && unLockTargetTime > 0 ? warningTime - unLockTargetTime : 0;
  }
};

// The ground that an area skill covers.
struct AreaShape {
  AreaInstantType AreaType = AreaInstantType::Circular;
  float shapeX = 0;                 // radius, or length of a rectangle
  float shapeY = 0;                 // width of a rectangle, opening of a sector
  bool targetRound = false;         // a circle lies around the target, not around the actor
  bool WarningFollow = false;       // the warning moves with the actor
  std::optional<Vec2> target = {};  // none: the hero
};

class RangeDetect : public GameComponent {
 public:
  using Shown = std::function<void(ActorEntity&)>;  // gets the warning

  // Warnings of skills. They do nothing unless the controlled hero is alive.
  bool CheckDetectVaild() const;
  void FollowRectWarinig(float ImpactDistance, WarningTiming timing, Shown callBack = {});  // of a charge
  void JumpCircularWarning(float range, Vec2 pos, float warningTime, Shown callBack = {});
  // Sets `PerAtkPosition` to the point that the skill will hit, if it shows a warning.
  void ShowAreaWarning(const AreaShape& shape, WarningTiming timing, Vec2& PerAtkPosition,
                       Shown callBack = {});
  void ClearCircle();  // removes the rectangle or sector

  // Hits of skills, with the weapon's damage.
  void CircleRangeHurt(BaseWeapon& weapon, Vec2 centerPos);  // a summon in range takes it before the wall
  void SectorHurt(BaseWeapon& weapon, const AreaShape& shape, Vec2 endPos);
  void RectHurt(BaseWeapon& weapon, const AreaShape& shape, Vec2 endPos);

  // The shapes themselves. With `follows` they hang on the actor, else they stand at `pos`. Nothing is shown
  // far outside the view, or while another warning of this actor is on its way.
  void CircleWarning(Vec2 pos, float diameter, float time, bool follows, Shown callBack = {});
  void RectWarning(Vec2 pos, Vec2 lengthAndWidth, float angle, WarningTiming timing, bool follows,
                   Shown callBack = {});
  void SectorWarning(Vec2 pos, float diameter, float SectorAngle, float angle, WarningTiming timing,
                     bool follows, Shown callBack = {});

  // Whether a target lies in the shape that points from `start` towards `end`.
  static bool RectAttack(Vec2 start, Vec2 end, Vec2 target, float forwardDistance, float width);
  static bool SectorAttack(Vec2 start, Vec2 end, Vec2 target, float radius, float angle);

  void ToDrawCircleSolid(Vec2 center, float radius);  // a red disc that stays, for inspecting ranges
  DESCRIBE()

 private:
  void CpnDestroy() override;
  ActorBase& owner() const;
  float AngleToHero() const;
  bool BeginLoading(Vec2 pos, float reach);
  template <class Kind, class Shape>
  void ShowDirected(std::string_view name, Vec2 pos, float angle, WarningTiming timing, bool follows,
                    Shape shape);

  LifeRef<DirectedWarning> warning;
  Owner isLoading;                // the life in which a warning was requested, until it arrives
  bool directedLoading_ = false;  // that warning is a rectangle or sector
  Living request_;                // owns its request; ClearCircle ends it
  Ref<Object> circle_;
};
