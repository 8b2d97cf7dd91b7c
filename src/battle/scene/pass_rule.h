#pragma once
// Decides when the level is won: by clearing the field, by kills, by killing one boss or by surviving.
#include <optional>

#include "battle/battle.h"
#include "framework/enumerations/levels.h"

class PassRule {
 public:
  using PassType = Const::TableDefine::Level::PassType;

  PassType passType = PassType::Clear;
  int32_t PassTypeParam = 0;  // kills, enemy id or seconds

  void Init(const DRLevel& level);
  bool CheckPassState();  // see Battle::CheckPassState
  bool Passed() const;    // nothing is left to do in this battle

 private:
  enum class PassState { NoPass, WillPass, Pass };
  PassState Evaluate() const;

  std::optional<double> waiting_since_;  // real time of the first WillPass
};
