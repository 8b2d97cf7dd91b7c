#pragma once
// The login phase, behind the loading view: where the player is, which game server takes him, and then his
// login, without a tap. Whatever fails ends in a question with a button that tries again.
#include "app/game_constants.h"
#include "app/logic_procedure.h"

class ProcedureMenu : public LogicProcedureBase {
  void OnEnter() override;
  Task<> Run();
  Task<bool> AskRegion();          // false: the game must not be played there
  Task<ConvertHost> FindServer();  // until one takes players, of this version
  Task<> Login();
  Task<> EnterFight();  // a build without the player's data begins with a battle
};
