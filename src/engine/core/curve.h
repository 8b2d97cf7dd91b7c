#pragma once
// An animation curve, as a field of templates: "0:0 0.5:2 1:0" lists keys of time and value. Interpolates
// smoothly without overshooting, and clamps outside the keys.
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Curve {
  struct Key {
    float time = 0, value = 0;
    bool operator==(const Key&) const = default;
  };
  std::vector<Key> keys;       // sorted by time
  float At(float time) const;  // 0 without keys
  explicit operator bool() const { return !keys.empty(); }
  bool operator==(const Curve&) const = default;
  void FromText(std::string_view s);
  std::string ToText() const;
};

}  // namespace engine
