#pragma once
// From an open session to the game: forgets the player before, reads the local save, asks the server for all
// that is known of this one (the list is in login_loads.cpp), and says when the game can be entered.
#include "app/global.h"
#include "gameserver/client.h"

class LoginBatch : public Feature {
 public:
  void LoadData();  // a new login, with the connection of the session code
  bool Running() const { return *running_; }
  void EndTest();  // in every frame

  // The player's data is there: go to the main scene. The phases of the start listen.
  Event<> EnterMain;
  // Before that, once for each login; true: the player's first. Then the milestone is noted.
  Event<bool> LoggedIn;
  // Plays the first battle of a new player; false when it cannot begin. None: the main scene comes at once.
  std::function<Task<bool>()> FirstFight;

  bool beginPlot() const;      // the opening story has been played
  void WhenEnerGameRequest();  // each time the main scene is entered

  PerLogin<gameserver::User> User;
  Event<gameserver::User> UserUpdate;

 private:
  Task<> InitUser();
  Task<> EnterGame();
  Task<> Count(Task<> load);
  void Fail();

  PerLogin<bool> running_{false}, all_sent_{false};
  PerLogin<int> answered_{0};
};

// The server's clock. False when it did not answer; with `report` the player's login depends on it.
Task<bool> RpcServerInfo(bool report);
