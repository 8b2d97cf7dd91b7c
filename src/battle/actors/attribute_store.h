#pragma once
// The attributes of one actor. Only those that were written take room, since an enemy has two or three of the
// hundred, and reading one is an array look-up.
#include <array>
#include <vector>

#include "data/heroes/actor_attribute.h"
#include "data/heroes/attri_origin_type.h"

class AttributeStore {
 public:
  using Origin = AttriOriginType::Type;

  // Created on first use. Throws for a number that is no attribute.
  AttriOriginType& operator[](ActorAttribute type) {
    uint8_t& slot = slots_.at(size_t(type));
    if (slot == 0) {
      stores_.emplace_back();
      slot = uint8_t(stores_.size());
    }
    return stores_[slot - 1];
  }

  // 0 for an attribute that was never written.
  float GetData(ActorAttribute type, Origin origin) const {
    const uint8_t slot = size_t(type) < slots_.size() ? slots_[size_t(type)] : 0;
    if (slot == 0) return 0;
    const AttriOriginType& store = stores_[slot - 1];
    return origin == Origin::All ? store.GetValue() : store.GetOriginValue(origin);
  }

  void Clear() {
    slots_ = {};
    stores_.clear();
  }

 private:
  std::array<uint8_t, size_t(ActorAttribute::Count)> slots_{};  // position in stores_ + 1
  std::vector<AttriOriginType> stores_;
};
