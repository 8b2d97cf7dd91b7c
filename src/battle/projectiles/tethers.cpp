/*
 * Keeps the list of held victims; a refill drops the lost ones before it draws new ones.
 */
#include "battle/projectiles/tethers.h"

#include "battle/actors/atkable.h"
#include "battle/projectiles/quarry.h"

void Tethers::Refill(int32_t limit, const std::function<IAtkable*()>& find,
                     const std::function<void(IAtkable&)>& attach) {
  constexpr int kDraws = 5;
  std::erase_if(victims_, [](const auto& victim) { return !CanBeHit(victim); });
  for (auto place = int32_t(victims_.size()); place < limit; ++place) {
    for (int draw = 0; draw < kDraws; ++draw) {
      IAtkable* victim = find();
      // A null, unhittable or already held victim uses up a draw. After five the place stays empty
      // until the next refill.
      if (!CanBeHit(victim) || Holds(victim)) continue;
      // Stored before `attach`, so Holds already knows the victim there.
      victims_.push_back(victim);
      if (attach) attach(*victim);
      break;
    }
  }
}

IAtkable* Tethers::First() const {
  return !victims_.empty() && CanBeHit(victims_.front()) ? victims_.front().Get() : nullptr;
}

bool Tethers::Holds(const IAtkable* victim) const {
  return victim && std::ranges::any_of(victims_, [&](const auto& held) { return held.Get() == victim; });
}
