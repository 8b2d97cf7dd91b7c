#pragma once
// What wheels, card games and other draws share: check the price, hold the rewards back, ask the server,
// animate to its answer, and only then show what was won.
//
//   co_await PlayDraw(*this, {.price = row->DrawCost,
//                             .ask = [this] { return Turn(); },                  // Task<bool>; keeps the
//                             answer .animate = [this] { return light->RunTo(won_); }});
//
// When the screen closes in between, the rewards appear in the award pop-up anyway.
#include "data/player/price.h"
#include "framework/objects/component_base.h"

// While one exists, a draw is running; buttons that must wait for it ask ClickLock::Held().
class ClickLock {
 public:
  ClickLock();
  static bool Held();

 private:
  std::shared_ptr<void> token_;
};

struct DrawSteps {
  Price price;  // empty for a free draw
  std::function<Task<bool>()> ask;
  std::function<Task<>()> animate;  // optional
  std::function<IntMap()> won;      // optional: the rewards from the answer, when the server pushes none
  Action<> onShort;                 // replaces the usual pop-up, for instance by the activity's gift packs
};

// Returns once the award pop-up has closed; false when nothing was drawn. Ignored during another draw.
Task<bool> PlayDraw(Owner screen, DrawSteps steps);

// A light that runs round a ring of cells and stops on one.
class RunningLight : public ComponentBase {
 public:
  // Runs for at least `seconds` of real time, slowing down over the last cells.
  Task<> RunTo(int index, float seconds = 1.8f);
  void JumpTo(int index);
  Event<int> Stepped;  // for a ticking sound

  Ref<Object> light;
  std::vector<Ref<Object>> cells;  // in running order; code may fill them
  float stepTime = 1 / 30.f;
  DESCRIBE(light, cells, stepTime)

 private:
  int at_ = 0;
};
