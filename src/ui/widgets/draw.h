#pragma once
// What wheels, card games and other draws share: check the price, hold the rewards back, ask the server,
// animate to its answer, and only then show what was won.
//
//   co_await PlayDraw(*this, {.price = [=] { return row->DrawCost; },
//                             .ask = [this] { return Turn(); },  // Task<bool>; keeps the answer
//                             .animate = [this] { return light->SpinTo(won_, kPaces); }});
//
// When the screen closes in between, the rewards appear in the award pop-up anyway.
#include <span>

#include "data/player/price.h"
#include "framework/objects/component_base.h"
#include "framework/sound/logic_sound.h"

// While one exists, a draw is running; buttons that must wait for it ask ClickLock::Held().
class ClickLock {
 public:
  ClickLock();
  static bool Held();

 private:
  std::shared_ptr<void> token_;
};

// Returns once no draw is running, at once if none is.
Task<> AfterDraw();

struct DrawSteps {
  bool* stale = nullptr;               // the screen's: an answer was lost, and its record may be outdated
  std::function<Task<bool>()> reload;  // fetches the record anew; the next steps then rely on it
  // Empty for a free draw; null when the player cannot draw, which he has been told.
  std::function<std::optional<Price>()> price;
  std::function<Task<bool>()> ask;
  std::function<Task<>()> animate;  // optional
  std::function<IntMap()> won;      // optional: the rewards from the answer, when the server pushes none
  Action<> onShort;                 // replaces the usual pop-up, for instance by the activity's gift packs
  Action<IntMap> revealed;          // with what was won, just before the pop-up: for analytics
};

// Returns once the award pop-up has closed; false when nothing was drawn. Ignored during another draw, and
// when the player only taps on after the pop-up.
Task<bool> PlayDraw(Owner screen, DrawSteps steps);

// A light that runs round a ring of cells and stops on one. It is this component's own object, and keeps real
// time.
class RunningLight : public GameComponent {
 public:
  struct Pace {
    float from = 0, step = 0;  // seconds: from then on the light stays so long on each cell
  };
  // Starts on the first cell, with the sound of a turning wheel. From the last pace on it is silent and stops
  // as soon as it reaches the cell.
  Task<> SpinTo(int index, std::span<const Pace> paces);
  Task<> SkipTo(int index);  // rests there for a moment

  std::vector<Ref<Object>> cells;  // in running order; code may fill them
  DESCRIBE(cells)

 private:
  void CpnDestroy() override;
  void JumpTo(int index);
  void RequireCell(int index) const;

  int at_ = 0;
  SoundHandle sound_;
};
