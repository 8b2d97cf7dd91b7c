#pragma once
// Unused: no template of the game has it, and no code calls it.
// Shows its object while any of some functions is unlocked. With a mask only the first function counts, and
// a player who already owns chips or pets sees the locked object under the mask.
#include "framework/enumerations/functions.h"
#include "framework/objects/component_base.h"

class FuncUIIsUnlock : public GameComponent {
 public:
  void UpdatePage();

  std::vector<Const::TableDefine::Function> funclist;
  Ref<Object> maskObj, funcName;  // both optional
  bool isMask = false;
  DESCRIBE(funclist, maskObj, funcName, isMask)

 private:
  void CpnStart() override { UpdatePage(); }
};
