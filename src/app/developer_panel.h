#pragma once
// The developers' panel over the loading view, shown with the GM switch: it overrides the game server's
// address, shows the current procedure, and can hold the game between two procedures to measure memory.
#include "app/logic_procedure.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input_field.h"
#include "framework/singletons.h"

// While IsEnableTest is on, every change of procedure parks here until Resume.
class ProcedureDebugMemory : public LogicProcedureBase {
 public:
  struct Switches {
    bool IsEnableTest = false;
    engine::ProcedureType ToProcedure = nullptr;
  };
  static void Resume();
};

class GMMenu : public ISingletonMono<GMMenu> {
 public:
  void OnModifyTestPort();
  void OnModifySerAddress();
  void ClickGc();
  void ClickTestMemory() { ProcedureDebugMemory::Resume(); }
  void OnHoldChanged(bool hold) { App::State<ProcedureDebugMemory::Switches>().IsEnableTest = hold; }

  Ref<engine::InputField> PortInput, ServerInput;
  Ref<engine::Label> MemoryTest;
  Ref<Object> testRoot;
  DESCRIBE(PortInput, ServerInput, MemoryTest, testRoot)
  ACTIONS(OnModifyTestPort, OnModifySerAddress, ClickGc, ClickTestMemory, OnHoldChanged)

 private:
  void OnStart() override;
  void Update() override;
};
