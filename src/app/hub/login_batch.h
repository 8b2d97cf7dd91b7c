#pragma once
// From an open session to the game: forgets the player before, reads the local save, asks the server for all
// that is known of this one (the list is in login_loads.cpp), and says when the game can be entered.
#include "app/hub/login_loads.h"
#include "data/core/global.h"
#include "data/core/loads.h"
#include "data/core/server_connection.h"

class LoginBatch : public Feature {
 public:
  void Start() override;
  void LoadData();  // a new login, with the connection of the session code
  bool Running() const { return *Global<ServerConnection>().requestInitData; }
  void UpdateWaitRequestData();  // in every frame: is there enough to enter the game?
  void WhenEnerGameRequest();    // each time the main scene is entered
  void ReadAccount();            // again: the server says that it has changed
  void Renew();                  // reads all again, and raises ServerConnection::Renewed

  // The player's data is there: time for the main scene. The phases of the start listen.
  Event<> EnterMain;
  // The first battle of a new player; false when it cannot begin. Without one the main scene comes at once.
  std::function<Task<bool>()> FirstFight;

  bool beginPlot() const;  // the opening story has been played

  void RegisterForPushes();  // with the device's push token, once both are there
  void FollowInvitation();   // tells whose invitation the player has followed

 private:
  Task<> InitUser();
  Task<> ReadBelongings();
  Task<> Load(LoginLoad load);
  Task<> LoadOpened();  // what belongs to functions that have opened since the login
  Task<> LoadOpened(LoginLoad load);
  void Fail(const std::string& why);
  Task<> EnterGame();
  Task<gameserver::Account> FetchAccount();
  void TakeUser(const gameserver::User& user);
  bool LoggedIn() const;
  void Recover();              // after a lost line
  void CatchUp(bool pressed);  // after a call without an answer
  Task<> RenewIn(double seconds);
  Task<bool> ReadAgain();

  PerLogin<bool> requestInitFuncOver{false};
  PerLogin<int> answered_{0};

  static constexpr double kNever = 1e18;
  PerLogin<double> renew_at_{kNever};  // real time
  PerLogin<int64_t> read_at_{0};       // the last reading, by the device's clock: it also counts sleep
  PerLogin<bool> renewing_{false};
  PerLogin<double> unanswered_at_{0};                         // the last call that nobody had pressed
  PerLogin<double> distance_{Loads::kFirstPause}, pause_{0};  // real seconds
};
