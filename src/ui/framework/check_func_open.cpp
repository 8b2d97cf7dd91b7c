/*
 * Keeps buttons, panels and fly-in targets in step with the unlock state held by Functions. The
 * two gate components subscribe on waking and refresh at once, so they look right before the first
 * event arrives. FuncUnLockTag only registers its object as the place for a function.
 */
#include "ui/framework/check_func_open.h"

#include <algorithm>

#include "data/player/functions.h"
#include "tables/function_unlock_tables.h"
#include "util/scene_objects.h"
#include "util/table.h"

REGISTER(CheckFuncOpen);
REGISTER(CheckMultiFunc);
REGISTER(FuncUnLockTag);

using Const::TableDefine::Function;
using Const::TableDefine::OpenFuncType;

void CheckFuncOpen::CpnAwake() {
  auto& functions = Global<Functions>();
  functions.OnFuncUnLockEvent.Add(this, &CheckFuncOpen::FuncUpdate);
  functions.RefreshFuncUnlock.Add(Owner(*this), [this](Function which, int32_t gate) {
    // A gate below 1 refreshes whichever offer this is. SpecialPara 0 counts as offer 1, so gate 1
    // reaches both 0 and 1.
    if (which == funtion && (gate < 1 || gate == std::max(SpecialPara, 1))) FuncUpdate();
  });
  FuncUpdate();
}
void CheckFuncOpen::FuncUpdate() {
  canClick_ = funtion == Function::None || Global<Functions>().FuncUnLock(funtion, SpecialPara);
  Look(canClick_);
}
void CheckFuncOpen::Look(bool open) {
  const auto row = Utils::Table::Load<DRFunctionCfg>(int32_t(funtion));
  // Without a table row the type is 0; hideLocked overrides the table either way.
  const auto type = hideLocked ? OpenFuncType::Show : OpenFuncType(row ? row->OpenType : 0);
  if (type == OpenFuncType::Show) object().SetActive(open);
  if (type == OpenFuncType::Enable) {
    // Switches off only the first handler; any added after it still run.
    if (button && DisableBtnEvent && !button->onClick.calls.empty()) button->onClick.calls[0].on = open;
    for (auto* picture : {&image, &imageBack})
      if (*picture) (*picture)->grey = !open;
  }
  Utils::SetObjActive(lock, !open);
  if (imageColor) imageColor->color = open ? Color{255, 255, 255, 255} : Color{128, 128, 128, 255};
}

void CheckMultiFunc::CpnAwake() {
  Global<Functions>().OnFuncUnLockEvent.Add(this, &CheckMultiFunc::FuncUpdate);
  FuncUpdate();
}
void CheckMultiFunc::FuncUpdate() {
  // An empty list, or one holding only None, hides the object, whereas None in CheckFuncOpen
  // counts as open.
  object().SetActive(std::any_of(funtions.begin(), funtions.end(), [](Function f) {
    return f != Function::None && Global<Functions>().FuncUnLock(f);
  }));
}

void FuncUnLockTag::CpnAwake() {
  if (auto* gate = object().FindAbove<CheckFuncOpen>(); gate && funtion == Function::None)
    funtion = gate->funtion;
  if (funtion != Function::None) Global<Functions>().RegisterFunction(funtion, object());
}
