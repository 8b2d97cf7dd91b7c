#pragma once
// Accumulates frame time and fires once per period, at most once per call.
//
//   Ticker slow_{1.67f, {.keep_rest = false, .strictly_after = true}};
//   if (slow_.Tick(seconds)) SlowUpdate();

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
    if (rule.strictly_after ? elapsed <= period : elapsed < period) return false;
    elapsed = rule.keep_rest ? elapsed - period : 0;
    return true;
  }
  void Reset() { elapsed = 0; }
};
