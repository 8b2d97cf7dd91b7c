#pragma once
// What is played after the login, and the way from one scene to another: the loading view covers everything,
// all screens close, scenery and logic are exchanged, and the procedure that belongs to them begins.
#include "app/logic_procedure.h"
#include "framework/loading/scene_change.h"

// Carries out the requests of GoToMainScene(), GoToBattle() and their kin.
class ProcedureLoadScene : public LogicProcedureBase {
  void OnInit() override;
  void OnEnter() override;
  void OnLeave(bool isShutdown) override;
  Task<> Load();
};

class ProcedureMain : public LogicProcedureBase {
  void OnEnter() override;
  void OnUpdate() override;
  Task<> OpenScreen();
};
class ProcedureBattle : public LogicProcedureBase {
  void OnEnter() override;
};
class ProcedureGuildScene : public LogicProcedureBase {
  void OnEnter() override;
};
class ProcedureNull : public LogicProcedureBase {};
