#include "ui/screens/equipment/level_price.h"

#include "framework/constants.h"

REGISTER(LevelPrice);

void LevelPrice::Show(const LevelPlan& plan) {
  object().SetActive(plan.steps > 0);
  if (plan.steps == 0) return;
  int32_t picture = 0;
  int64_t count = 0;
  for (const auto& [item, amount] : plan.price) {
    if (item == Const::GoldID) continue;
    if (picture == 0) picture = item;
    count += amount;
  }
  gold->SetData(Const::GoldID, plan.price.Get(Const::GoldID));
  drawings->SetData(picture, count, count);
}
