#pragma once
// Accumulates frame time and fires once per period, at most once per call.
//
//   Ticker slow_{1.67f, {.keep_rest = false, .strictly_after = true}};
//   if (slow_.Tick(seconds)) SlowUpdate();

// Summed frame times miss a round number by less than this. Without it, whether a hit falls on the very end
// of what strikes would depend on the frame rate.
inline constexpr float kFrameRounding = 1e-3f;

struct TickerRule {
  bool keep_rest = true;        // time beyond the period counts towards the next one
  bool strictly_after = false;  // fires above the period, not already on it
};

struct Ticker {
  float period = 1;
  TickerRule rule = {};
  float elapsed = 0;

  bool Tick(float seconds) {
    elapsed += seconds;
    if (rule.strictly_after ? elapsed <= period : elapsed < period - kFrameRounding) return false;
    elapsed = rule.keep_rest ? elapsed - period : 0;
    return true;
  }
  void Reset() { elapsed = 0; }
};
