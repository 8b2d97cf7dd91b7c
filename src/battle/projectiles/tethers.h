#pragma once
// The victims that a source holds with one beam each, up to a limit.
#include "framework/base.h"

class IAtkable;

class Tethers {
 public:
  // Lets go of whoever cannot be hit any longer and fills the free places. For each place it calls `find` up
  // to five times, until that returns a victim which is not held yet, and then `attach` with that victim.
  void Refill(int32_t limit, const std::function<IAtkable*()>& find,
              const std::function<void(IAtkable&)>& attach = {});
  IAtkable* First() const;  // null if there is none, or if it cannot be hit any longer
  bool Holds(const IAtkable* victim) const;
  const std::vector<LifeRef<IAtkable>>& victims() const { return victims_; }
  void Clear() { victims_.clear(); }

 private:
  std::vector<LifeRef<IAtkable>> victims_;
};
