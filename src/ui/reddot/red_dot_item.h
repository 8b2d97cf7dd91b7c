#pragma once
// The badge on a button or tab. It shows its dot while any of its types holds:
//
//   - Dot  <RedDot  curType=[Talent]                      in a template; it sits at the top right corner
//   dot    <RedDot  curType=[WarMachineItem]              as Ref<RedDotItem> dot: dot->SetParam(machineId)
//
// Types, rules and re-checking are in data/player/red_dots.h.
#include "data/player/red_dots.h"
#include "framework/objects/component_base.h"

class RedDotItem : public Component, public RedDotView {
 public:
  Ref<Object> reddotObj;  // the dot; must not be this object itself
  std::vector<RedDotType> curType;
  int32_t specialPara = kNoRedDotArgument;  // handed to the rules

  void RedUpdate() { Recheck(specialPara); }
  void SetData(bool shown);
  void SetParam(int32_t argument) { specialPara = argument; }  // counts from the next re-check
  // Replaces the types and re-checks. The widget stays registered under those that it had at its start.
  void SetCurType(RedDotType type);
  const std::vector<RedDotType>& GetRedDotType() const { return curType; }
  bool Shown() const { return reddotObj && reddotObj->Active(); }
  DESCRIBE(reddotObj, curType, specialPara)

 private:
  void Recheck(int32_t callerArgument) override;
  void OnEnable() override { RedUpdate(); }
  void OnStart() override;
};

// On a screen: leaving it re-checks the dots that stand for it elsewhere.
class QuitRefreshRedDot : public Component {
 public:
  std::vector<RedDotType> list;
  DESCRIBE(list)

 private:
  void OnDisable() override;
};

// Re-checks one widget regularly, for rules that depend on the clock outside the main scene.
class RedItemUpdate : public GameComponent {
 public:
  float IntervalTime = 10;  // real seconds
  Ref<RedDotItem> redItem;
  DESCRIBE(IntervalTime, redItem)

 private:
  void LateUpdate() override;
  float curTime = 0;
};
