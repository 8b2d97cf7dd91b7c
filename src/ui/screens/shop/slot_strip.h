#pragma once
// A slot-machine strip: a ring of cells that speeds up, slows down and stops with the server's result in its
// middle. Fill it, then either set it at rest or let it run:
//
//   FillFrom<Symbol>(*strip->cells, strip->cell, symbols, setUp);
//   co_await strip->RunTo(index);
#include "ui/framework/screen.h"

class DailyDiscountsScrollEff : public GameComponent {
 public:
  void RestAt(int index);
  Task<> RunTo(int index);  // in real time; it always ends, also without such a cell
  bool IsStop() const { return !run_.Running(); }

  Ref<Object> cells;
  Prefab cell;
  Vec2 step{0, -120};            // from one cell to the next; the ring moves this way
  float seconds = 2.5f;          // of a run
  int rounds = 4;                // whole turns of the ring in a run
  bool showsNeighbours = false;  // at rest
  DESCRIBE(cells, cell, step, seconds, rounds, showsNeighbours)

 private:
  void Place(float middle);  // puts this index, or a place between two, in the middle

  engine::TweenHandle run_;
};
