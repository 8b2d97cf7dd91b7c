/*
 * Keeps one value per origin and sums only the origins written so far. SetValue records an origin
 * on its first write and marks the cached total stale, and the next GetValue rebuilds it through
 * Sum.
 */
#include "data/heroes/attri_origin_type.h"

#include <algorithm>

void AttriOriginType::SetValue(Type origin, float value) {
  values_.at(size_t(origin)) = value;
  if (!IsWritten(origin)) written_[written_count_++] = uint8_t(origin);
  dirty_ = true;
}

void AttriOriginType::UpdateValue(Type origin, float addValue) {
  SetValue(origin, IsWritten(origin) ? std::max(GetOriginValue(origin) + addValue, 0.0f) : addValue);
}

void AttriOriginType::Reset() {
  // The list of written origins stays, so a later UpdateValue of -2 on such an origin gives 0, not
  // -2.
  values_.fill(0);
  dirty_ = true;
}

bool AttriOriginType::IsWritten(Type origin) const {
  const auto end = written_.begin() + written_count_;
  return std::find(written_.begin(), end, uint8_t(origin)) != end;
}

float AttriOriginType::Sum() const {
  total_ = 0;
  for (size_t i = 0; i < written_count_; ++i) total_ += values_[written_[i]];
  dirty_ = false;
  return total_;
}
