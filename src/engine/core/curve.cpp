/*
 * Evaluates a smooth curve through keys and converts it to and from text. At picks the two keys
 * around a time and blends them with slopes derived from the neighbouring segments. Its search
 * relies on ascending times, which FromText enforces.
 */
#include "engine/core/curve.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "engine/core/text.h"

namespace engine {

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  // Written as a negation so that a NaN time also yields the first value.
  if (!(time > keys.front().time)) return keys.front().value;
  if (time >= keys.back().time) return keys.back().value;
  size_t i = 1;
  while (keys[i].time <= time) ++i;
  auto rise = [&](size_t k) {  // from key k - 1 to k
    // Two keys at one time form a step; calling its rise 0 avoids dividing by zero.
    if (k < 1 || k >= keys.size() || keys[k].time <= keys[k - 1].time) return 0.0f;
    return (keys[k].value - keys[k - 1].value) / (keys[k].time - keys[k - 1].time);
  };
  auto slope = [&](size_t k) {  // level at peaks and ends of a climb, so that no value lies beyond the keys
    float in = rise(k), out = rise(k + 1);
    if (k == 0 || k + 1 == keys.size()) return k == 0 ? out : in;
    // The harmonic mean stays near the flatter side: rises of 1 and 3 give 1.5, not 2.
    return in * out <= 0 ? 0.0f : 2 * in * out / (in + out);
  };
  const Key &a = keys[i - 1], &b = keys[i];
  float span = b.time - a.time, t = (time - a.time) / span, rest = 1 - t;
  return a.value * (1 + 2 * t) * rest * rest + b.value * (3 - 2 * t) * t * t +
         span * (slope(i - 1) * t * rest * rest - slope(i) * t * t * rest);
}

void Curve::FromText(std::string_view s) {
  std::vector<Key> read;
  std::string plain(s);
  std::replace(plain.begin(), plain.end(), ',', ' ');
  for (std::string_view word : Split(plain, ' ')) {
    if (word.empty()) continue;
    size_t colon = word.find(':');
    Key key;
    if (colon == word.npos || !Parse(word.substr(0, colon), key.time) ||
        !Parse(word.substr(colon + 1), key.value) || (!read.empty() && key.time < read.back().time))
      throw std::runtime_error("'" + std::string(s) + "' is no curve of time:value in their order");
    read.push_back(key);
  }
  // Assigned only once every word has parsed, so a throw leaves the old keys in place.
  keys = std::move(read);
}
std::string Curve::ToText() const {
  std::string s;
  for (auto& k : keys) s += (s.empty() ? "" : " ") + engine::ToText(k.time) + ":" + engine::ToText(k.value);
  return s;
}

}  // namespace engine
