#pragma once
// From the first step of a run to the login: services, tables, texts.
#include "app/logic_procedure.h"

void StartGame();  // begins a run: makes the start scene and enters the first procedure
bool IsInScene();  // a scene is running: the start, the login and loading are over

// Makes all services and shows the loading view.
class ProcedureLaunch : public LogicProcedureBase {
  void OnEnter() override;
  void OnUpdate() override;
};

// Data that lie in packages are opened here. This build finds all of it in the folder content/.
class ProcedureInitResources : public LogicProcedureBase {
  void OnEnter() override;
};

// Reads texts and tables, a few in each step, so that the bar moves and the window answers.
class ProcedureLoadTableLanguage : public LogicProcedureBase {
  void OnEnter() override;
  Task<> Load();
};
