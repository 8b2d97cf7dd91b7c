/*
 * Moves a single drop from lying through popping to flying, until PickEvent applies its effect and
 * gives it back to the manager. SetData begins a life and Step advances it once per frame. Hooks
 * such as Init and CheckView may end the drop in the middle of a call, so state_ is tested again
 * after them.
 */
#include "battle/drops/drop_base.h"

#include "battle/drops/drop_item_manager.h"
#include "battle/drops/drops.h"
#include "battle/scene/happenings.h"
#include "battle/scene/targets.h"
#include "battle/units/check_diamond.h"
#include "battle/units/hero.h"
#include "battle/waves/field_events.h"
#include "tables/item_tables.h"

namespace {

constexpr float kAutoPickDelay = 0.5f;
constexpr float kPopDistance = 2;
constexpr float kPopSeconds = 0.5f;
constexpr float kFlightStep = 0.35f;  // in every step
// Larger than kFlightStep, so a drop heading for a resting goal cannot jump over this circle.
constexpr float kArrivalDistance = 0.5f;
constexpr uint32_t kFramesPerViewCheck = 4;
constexpr float kLostDistance = 16;  // outside the view

}  // namespace

void DropBase::CpnAwake() { ccollider = object().Find<engine::CircleCollider>(); }

void DropBase::SetData(Row<DRItem> row, BattleDropType type, int32_t param) {
  table = row;
  dropType = type;
  Param = param;
  isPick = false;
  state_ = State::Lying;
  auto_pick_ = row->AutomaticGet;
  time_ = 0;
  if (ccollider) ccollider->SetEnabled(true);
  Init();
  // Init may already have given the drop back, and a pooled object must not get an arrow.
  if (row->Arrow && state_ != State::Pooled)
    InBattle<Drops>().AddDropItemArrow(object(), ArrowIconType::Normal);
}

void DropBase::Pick(Object& picker) {
  if (isPick || picktype == PickType::Broken || state_ == State::Pooled) return;
  isPick = true;
  if (ccollider) ccollider->SetEnabled(false);
  if (picktype == PickType::Touch) return PickEvent();
  pop_from_ = object().LocalPosition();
  pop_by_ = (pop_from_ - picker.Position()).Normalized() * kPopDistance;
  state_ = State::Popping;
  time_ = 0;
}

void DropBase::PickEvent() {
  Report(Happening::Drop, table->Id);
  // The effect needs the drop's data, so it comes before the return to the pool.
  ProcessEvent();
  DestoryDropObj();
}

void DropBase::DestoryDropObj() {
  // Keeps a second call from lowering the count of timed drops twice.
  if (state_ == State::Pooled) return;
  if (dropType == BattleDropType::AutoSpawnNature) InBattle<FieldEvents>().SubNatureItemAmount();
  TheBattle().dropItemMng->DeleteDrop(*this);
}

void DropBase::Step(float seconds) {
  time_ += seconds;
  if (state_ == State::Lying && auto_pick_ && picktype != PickType::Broken && time_ >= kAutoPickDelay) {
    // Cleared before the hero is looked up, so this is tried once; without a hero the drop waits
    // for an ordinary pick.
    auto_pick_ = false;
    if (Hero* hero = TheBattle().controlHero.Get()) Pick(hero->object());
  } else if (state_ == State::Popping) {
    // After 0.25 s the share is 0.5, which OutQuad eases to 0.75, or 1.5 of the 2 units. The cap
    // makes the last share exactly 1.
    const float share = std::min(time_ / kPopSeconds, 1.0f);
    object().SetLocalPosition(pop_from_ + pop_by_ * engine::Eased(engine::Ease::OutQuad, share));
    if (share == 1) state_ = State::Flying;
  } else if (state_ == State::Flying) {
    GoHerAnimtion();
  }
  if (state_ != State::Pooled && updateCnt_++ % kFramesPerViewCheck == 0) CheckView();
  if (state_ != State::Pooled) CustomUpdate();
}

void DropBase::GoHerAnimtion() {
  const auto pickup = CheckDiamond::Instance();
  // Without a pickup point the drop stays in flight and tries again in the next step.
  if (!pickup) return;
  const Vec2 goal = pickup->Position();
  const Vec2 from = object().LocalPosition();
  const Vec2 to = from + (goal - from).Normalized() * kFlightStep;
  object().SetLocalPosition(to);
  if ((goal - to).LengthSquared() <= kArrivalDistance * kArrivalDistance) PickEvent();
}

float DropBase::DistanceOutsideView() const {
  return InBattle<Targets>().ViewPortDistance(object().LocalPosition());
}

void DropBase::CheckView() {
  if (DistanceOutsideView() > kLostDistance) DestoryDropObj();
}
