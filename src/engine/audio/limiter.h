#pragma once
// Keeps the sum of all sounds within what can be played. Where they would exceed it together, all are turned
// down for a moment: that is hardly noticed, while cut-off peaks crackle.
#include <cstddef>

namespace engine {

class Limiter {
 public:
  void Apply(float* samples, size_t count);  // left and right alternate; 1 is the loudest that can be played

 private:
  float gain_ = 1;
};

}  // namespace engine
