#pragma once
// Components that lock buttons and panels until their function is unlocked, set up in templates alone:
//   Patrol  <EntryButton  funtion=Patrol
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "framework/enumerations/functions.h"
#include "framework/objects/component_base.h"

// The button of one function. While that is locked, the table of functions says whether the button is hidden
// or grey.
class CheckFuncOpen : public GameComponent {
 public:
  using Function = Const::TableDefine::Function;

  Function funtion = Function::None;
  int32_t SpecialPara = 0;              // which of several offers
  Ref<engine::Image> image, imageBack;  // turn grey
  Ref<engine::Image> imageColor;        // becomes darker
  Ref<Object> lock;                     // shows while it is locked
  Ref<engine::Button> button;
  bool DisableBtnEvent = true;  // a grey button does nothing; else its handler says why it is locked
  bool hideLocked = false;      // hidden while locked, whatever the table says

  bool CanClick() const { return canClick_; }  // unused: the buttons follow by themselves
  void FuncUpdate();

 private:
  void CpnAwake() override;
  void Look(bool open);
  bool canClick_ = false;
  DESCRIBE(funtion, SpecialPara, image, imageBack, imageColor, lock, button, DisableBtnEvent, hideLocked)
};

// Shows its object while at least one of several functions is open. Unused: no template of the game has it.
class CheckMultiFunc : public GameComponent {
 public:
  std::vector<Const::TableDefine::Function> funtions;
  void FuncUpdate();

 private:
  void CpnAwake() override;
  DESCRIBE(funtions)
};

// The icon of a function that has just opened flies here.
class FuncUnLockTag : public GameComponent {
 public:
  Const::TableDefine::Function funtion = Const::TableDefine::Function::None;  // None: that of the gate above

 private:
  void CpnAwake() override;
  DESCRIBE(funtion)
};
