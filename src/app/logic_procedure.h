#pragma once
// Base of the phases that the game is in: start, loading, login, main screen, battle. One is current.
#include "engine/services/procedures.h"
#include "framework/base.h"

// Work that a phase has begun and subscriptions of its owner LifeOf(*this) end when it is left.
class LogicProcedureBase : public engine::Procedure {
 public:
  void OnEnter() override;                 // overrides call it first
  void OnLeave(bool isShutdown) override;  // and this one, too

 protected:
  template <class P>
  static void ChangeState() {
    ChangeState(&typeid(P));
  }
  static void ChangeState(engine::ProcedureType to);
  // From now on the loading bar goes from where it stands to `final`, in `count` equal steps.
  void SetFinalProgressNumber(int32_t final, int32_t count);
  void AddProgress();

  // ---- Unused: nothing in the game calls this
  bool WorksIsFinal() const { return done_ >= count_; }

 private:
  int32_t done_ = 0, count_ = 0, start_ = 0, final_ = 0;
  double entered_ = 0;  // game time
};
