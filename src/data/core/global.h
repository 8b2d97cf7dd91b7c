#pragma once
// All player data and what can be done with it, one class a feature: Global<Wallet>().GetItemCount(id). A
// feature is made when first asked for and lives as long as the run; each login empties what it marks
// PerLogin.
#include "framework/base.h"

// Base of the features. The constructor uses no other feature; Start() may, and subscribes there.
class Feature : public Living {
 public:
  virtual void Start() {}
};

class Features {
 public:
  template <class T>
  T& Get() {
    return made_.Get<T>();
  }
  // A new login: state marked PerLogin begins anew, tasks of the earlier login end, subscriptions stay.
  void BeginLogin();
  int Login() const { return login_; }  // counts logins; answers of an earlier one are dropped

 private:
  friend class Resettable;
  engine::Features made_{"GlobalComponent"};
  engine::Link per_login_;
  int login_ = 0;
};

template <class T>
T& Global() {
  return App::State<Features>().Get<T>();
}

// State of a feature that begins anew at each login.
class Resettable : public engine::Link {
 public:
  virtual void Reset() = 0;

 protected:
  Resettable() { Join(App::State<Features>().per_login_); }
  ~Resettable() = default;
};
template <class T>
class PerLogin : Resettable {
 public:
  PerLogin() : PerLogin(T()) {}
  explicit PerLogin(T first) : first_(std::move(first)), now_(first_) {}
  T& operator*() { return now_; }
  T* operator->() { return &now_; }
  const T& operator*() const { return now_; }
  const T* operator->() const { return &now_; }

 private:
  void Reset() override { now_ = first_; }
  T first_, now_;
};
