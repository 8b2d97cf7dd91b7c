/*
 * Draws the links of a lightning chain and the line between two moving objects, and deals their
 * damage. A link grows from one point to the other, strikes once grown, one hit a frame, and then
 * waits for its duration to end. Its effects on the target come from the weapon's switches. The
 * linking line has no such phases and follows its anchors until one is gone or hidden.
 */
#include "battle/weapons/lightning/lightning_chain.h"

#include "battle/actors/atkable.h"
#include "battle/effects/effect.h"
#include "battle/weapons/lightning/lightning_chain_weapon.h"

REGISTER(LightningChainEffect);
REGISTER(LinkLine);

void LightningChainEffect::InitData(LightningChainWeapon& sent_by, const ChainLink& link) {
  weapon = sent_by;
  Begin(sent_by, false);
  link_ = link;
  link_.from.y += StartOffsetY;
  link_.to.y += EndOffsetY;
  // With an interval of 0.1, two links after it and a _dmgInterval of 0.5, this is 0.1 * 3 + 0.5 =
  // 0.8 seconds. Links that start one interval apart so end together.
  duration = sent_by.chain_interval * float(link.links_after + 1) + sent_by._dmgInterval;
  age_ = 0;
  curr_hit_times = 0;
  lineRender->points.clear();
}

void LightningChainEffect::CustomUpdate(float seconds) {
  age_ += seconds;
  // Runs before the strike, so in the frame of arrival the tip reaches its end first and the last
  // link gives up the ball.
  if (curr_hit_times == 0) Growup();
  if (age_ < weapon->chain_interval) return;
  if (curr_hit_times < hit_times) {
    // Counted even when the target has died on the way, or the link would not get to its end.
    ++curr_hit_times;
    if (link_.target && link_.target->Alive()) Hit(*link_.target);
  } else if (age_ > duration) {
    DestoryThis();
  }
}

void LightningChainEffect::Growup() {
  const bool grown = age_ >= weapon->chain_interval;
  const Vec2 tip = grown ? link_.to : engine::Lerp(link_.from, link_.to, age_ / weapon->chain_interval);
  lineRender->points = {link_.from, tip};
  if (link_.ball) link_.ball->object().SetPosition(tip);
  if (grown && link_.links_after == 0) BattleEntityPool::Release(link_.ball.Get());
}

void LightningChainEffect::Hit(IAtkable& target) {
  DamageEvent(target);
  if (weapon->enable_palsy_buff) Afflict(target, weapon->palsy_buff_id, weapon.Get());
  if (weapon->enable_exploade)
    Blast(link_.to, weapon->ExplodeRange(), weapon->ExplodeDmg(),
          {.buff = weapon->enable_explode_palsy_buff ? weapon->palsy_buff_id : 0, .buffFromOwner = true});
  if (link_.first && weapon->attack_line_dmg_rate > 0) weapon->RaycastLine();
  if (weapon->enable_dizzy_dmg_up_buff) Afflict(target, weapon->dizzy_dmg_up_buff_id, weapon.Get());
  if (weapon->enable_pull_effect) weapon->DragRangeTargets(target);
  Afflict(target, weapon->GemLightningChainBurnBuffId, weapon.Get(), weapon->GemLightningChainBurnChance);
}

void LinkLine::InitWeapon(BaseWeapon& weapon, Object& from, Object& to) {
  Begin(weapon, false);
  // The points are world positions, so the object itself must stand at the origin.
  object().SetPosition({});
  start = from;
  end = to;
  // Sets both points before the first update, which reads them to move on from.
  Span(from.Position(), to.Position());
  SetVisible(true);
}

void LinkLine::CustomUpdate(float) {
  constexpr float kCatchUp = 0.75f;  // share of the way to its anchor that an end moves in a frame
  if (!start || !end || !start->ActiveInTree() || !end->ActiveInTree()) return DestoryThis();
  // An end 4 units behind its anchor is 1 unit behind after one frame and 0.25 after two, if the
  // anchor stands still.
  Span(engine::Lerp(line->points[0], start->Position(), kCatchUp),
       engine::Lerp(line->points[1], end->Position(), kCatchUp));
}

void LinkLine::Span(Vec2 from, Vec2 to) {
  line->points = {from, to};
  object().Get<engine::EdgeCollider>().points = {from, to};
}
