#pragma once
// Sets a flag for as long as it lives, so that a coroutine clears it however it ends:
//
//   if (busy_) co_return;
//   const BusyScope busy(busy_);

class BusyScope {
 public:
  explicit BusyScope(bool& flag) : flag_(flag) { flag_ = true; }
  BusyScope(const BusyScope&) = delete;
  BusyScope& operator=(const BusyScope&) = delete;
  ~BusyScope() { flag_ = false; }

 private:
  bool& flag_;
};
