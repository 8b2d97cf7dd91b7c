#include "ui/screens/shop/slot_strip.h"

#include <cmath>

REGISTER(DailyDiscountsScrollEff);

void DailyDiscountsScrollEff::Place(float middle) {
  const auto count = float(cells->children().size());
  float index = 0;
  for (auto& child : cells->children()) {
    child->SetActive(true);
    child->SetLocalPosition(step * std::remainder(middle - index++, count));
  }
}

void DailyDiscountsScrollEff::RestAt(int index) {
  run_.Kill();
  Place(float(index));
  int at = 0;
  for (auto& child : cells->children()) child->SetActive(at++ == index || showsNeighbours);
}

Task<> DailyDiscountsScrollEff::RunTo(int index) {
  run_.Kill();
  Place(0);
  const int distance = rounds * int(cells->children().size()) + index;
  run_ = engine::Tween(Owner(this), 0, float(distance), seconds, [this](float at) { Place(at); },
                       {.ease = engine::Ease::InOutSine, .real_time = true});
  co_await run_.Wait();
  if (IsStop()) RestAt(index);  // unless a newer run has taken over
}
