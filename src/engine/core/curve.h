#pragma once
// A value that changes over time, as a field of templates: "0:0 0.5:2 1:0" are keys of time and value. Smooth
// between them without overshooting, outside them as at the nearest end.
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct Curve {
  struct Key {
    float time = 0, value = 0;
    bool operator==(const Key&) const = default;
  };
  std::vector<Key> keys;       // by time
  float At(float time) const;  // 0 without keys
  explicit operator bool() const { return !keys.empty(); }
  bool operator==(const Curve&) const = default;
  void FromText(std::string_view s);
  std::string ToText() const;
};

}  // namespace engine
