#pragma once
// The links of a lightning chain, and a line that hurts between two moving objects.
#include "battle/projectiles/damage_collision.h"
#include "engine/render/line.h"

class Effect;
class LightningChainWeapon;

struct ChainLink {
  Vec2 from, to;
  LifeRef<IAtkable> target;
  LifeRef<Effect> ball;  // runs along the link while it grows
  bool first = false;
  int32_t links_after = 0;
};

// Grows to its target, strikes it, and stays until the whole chain fades. It stands at the origin and draws
// in world coordinates.
class LightningChainEffect : public BaseWeaponEntity {
 public:
  Ref<engine::Line> lineRender;
  float StartOffsetY = 0, EndOffsetY = 0;
  int32_t hit_times = 1;  // one a frame

  void InitData(LightningChainWeapon& sent_by, const ChainLink& link);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  void Growup();
  void Hit(IAtkable& target);

  Ref<LightningChainWeapon> weapon;
  ChainLink link_;
  float age_ = 0;
  int32_t curr_hit_times = 0;
  DESCRIBE_MORE(BaseWeaponEntity, lineRender, StartOffsetY, EndOffsetY, hit_times)
};

// Follows two anchors and hurts what touches the line between them. It ends when either is gone or hidden.
class LinkLine : public DamageCollision {
 public:
  Ref<engine::Line> line;

  void InitWeapon(BaseWeapon& weapon, Object& from, Object& to);

 protected:
  void CustomUpdate(float seconds) override;

 private:
  void Span(Vec2 from, Vec2 to);

  LifeRef<Object> start, end;
  DESCRIBE_MORE(DamageCollision, line)
};
