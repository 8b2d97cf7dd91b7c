#include "battle/projectiles/tethers.h"

#include "battle/actors/atkable.h"

void Tethers::Refill(int32_t limit, const std::function<IAtkable*()>& find,
                     const std::function<void(IAtkable&)>& attach) {
  constexpr int kDraws = 5;
  std::erase_if(victims_, [](const auto& victim) { return !victim || victim->IsDead; });
  for (auto place = int32_t(victims_.size()); place < limit; ++place) {
    for (int draw = 0; draw < kDraws; ++draw) {
      IAtkable* victim = find();
      if (!victim || victim->IsDead || Holds(victim)) continue;
      victims_.push_back(victim);
      if (attach) attach(*victim);
      break;
    }
  }
}

IAtkable* Tethers::First() const {
  IAtkable* first = victims_.empty() ? nullptr : victims_.front().Get();
  return first && first->Alive() ? first : nullptr;
}

bool Tethers::Holds(const IAtkable* victim) const {
  return victim && std::ranges::any_of(victims_, [&](const auto& held) { return held.Get() == victim; });
}
