#pragma once
// The player's data and its operations, one class per feature: Global<Wallet>().GetItemCount(id). A feature
// is created on first use and lives until the app ends. Each login resets its PerLogin members.
#include "framework/base.h"
#include "util/shared.h"

// Base class of the features. The constructor must not use other features; Start() may, and subscribes to
// events.
class Feature : public Living {
 public:
  virtual void Start() {}
};

class Features {
 public:
  template <class T>
  T& Get() {
    static_assert(!std::is_base_of_v<Feature, T> || requires(T& t) { t.Start(); }, "Start() must be public");
    return made_.Get<T>();
  }
  // Starts a new login: resets PerLogin state and cancels the features' running tasks. Subscriptions stay.
  void BeginLogin();
  int Login() const { return login_; }  // login counter; answers to an earlier login are dropped
  // Names the records that have been read since the login although nothing has loaded them.
  StringList ReadUnloaded() const;

 private:
  friend class Resettable;
  engine::Singletons made_{"GlobalComponent"};
  engine::Link per_login_;
  int login_ = 0;
};

template <class T>
T& Global() {
  return App::State<Features>().Get<T>();
}

// Base of feature state that is reset at each login.
class Resettable : public engine::Link {
 public:
  virtual void Reset() = 0;
  virtual bool WasReadUnloaded() const { return false; }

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
