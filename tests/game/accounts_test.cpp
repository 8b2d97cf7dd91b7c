// Random stories of one phone: a guest and two store accounts sign in and out, are bound and reset, while the
// line fails, the store is silent and the game is killed. After each step whoever plays must find his own
// record, and a store account must lead to the same player as before.
// ACCOUNT_SEED and ACCOUNT_STORIES choose the stories.
#include <gtest/gtest.h>

#include "app/data_folder.h"
#include "app/player_helpers.h"
#include "data/player/player_account.h"
#include "data/player/server_storage.h"
#include "data/settings/account_operations.h"
#include "engine/core/random.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "framework/loading/scene_change.h"
#include "game/whole_game.h"

namespace {

// One story, fixed by its seed. The phone's folder, the clock and the expectations in `notes_` and
// `players_of_accounts_` last through all visits, while `run_` is made anew for each. Fault
// compares the running game with these expectations.
class AccountStory {
 public:
  explicit AccountStory(uint64_t seed) : random_{seed} {}

  // Returns what broke, and the steps that led to it; empty when nothing did.
  std::string Play() {
    constexpr int kVisits = 14, kStepsPerVisit = 8;
    std::string fault;
    for (int visit = 0; visit < kVisits && fault.empty(); ++visit) {
      StartGame();
      SignIn();
      fault = User().empty() ? "Nobody plays" : Fault();
      // A step can make the game ask for a restart or an end; `wish` then leaves Play and the
      // visit is over early.
      for (int step = 0; step < kStepsPerVisit && fault.empty() && run_->app.wish == App::Wish::Play;
           ++step) {
        TakeStep();
        fault = Fault();
      }
      if (fault.empty()) EndGame();
    }
    if (fault.empty()) return "";
    // The steps since the last check that passed come first, as the likeliest cause, and the older
    // ones after them.
    return fault + ". All was well until he" + told_.substr(well_until_) + "\nBefore that he" +
           told_.substr(0, well_until_);
  }

 private:
  static constexpr int kLongestLogin = 40;  // seconds, on a slow line
  enum class Store { Answers, Fails, Silent };

  void Tell(const std::string& what) { told_ += "\n  " + what; }

  void StartGame() {
    constexpr double kDelays[] = {0, 0.3, 1.2};
    // The new run opens the same folder, so it finds what the last visit left on the phone.
    run_.emplace(device_.path, time_);
    LoadContent();
    delay_ = kDelays[random_.Below(std::size(kDelays))];
    MendLine();
    store_ = Store::Answers;
    App::State<BuildSettings>().platfrom = PlatformType::Google;
    // Plays the part of the phone's store. It reads `store_` and `store_account_` at the time of
    // the call, so a change in mid-visit counts for the next login. A failing store sends an empty
    // result, a silent one sends nothing, and otherwise Anna's proof is "test:Anna@Anna".
    App::State<engine::Device>().native = [this](const engine::NativeCall& call) {
      if (call.method != "Login" || store_ == Store::Silent) return;
      const std::string proof = "test:" + store_account_ + "@" + store_account_;
      engine::Fire(
          engine::NativeMessage{"SDKReceive", "ThirdLoginResult", store_ == Store::Fails ? "" : proof});
    };
  }

  void SignIn() {
    LoginType kind = InitController::GetLoginType();
    // A kind of login that the game remembers is kept; the coin decides only when the game would
    // let the player choose.
    if (kind == LoginType::Select) kind = random_.Below(2) ? LoginType::Google : LoginType::Visitor;
    const bool as_guest = kind != LoginType::Google;
    Tell(as_guest ? "starts as a guest" : "starts as " + store_account_);
    as_guest ? Utils::Game::VisitorLogin() : Utils::Game::GoogleLogin();
    for (int seconds = 0; seconds < kLongestLogin && User().empty(); ++seconds) run_->Play(1);
  }

  void EndGame() {
    const bool killed = random_.Below(2);
    Tell(killed ? "is killed" : "closes the game");
    // Only an orderly end tells the components to quit. A killed game gets no such chance to save,
    // and its record must be right all the same.
    if (!killed) App::State<engine::Scene>().Broadcast(&Component::OnQuit);
    run_.reset();
    time_ += WholeGame::kHour + (random_.Below(4) == 0 ? WholeGame::kDay : 0);
  }

  void TakeStep() {
    // The question about the lost line comes before any other step.
    if (run_->Asked(App::State<engine::Localization>().Get("Tips_NetFail"))) return AnswerQuestion();
    constexpr struct {
      int weight;
      void (AccountStory::*take)();
    } kSteps[] = {
        {2, &AccountStory::Bind},        {1, &AccountStory::SignOut},
        {2, &AccountStory::Reset},       {2, &AccountStory::ChangeStoreAccount},
        {2, &AccountStory::ChangeStore}, {4, &AccountStory::LoseLine},
        {6, &AccountStory::TakeNote},
    };
    int roll = 0;
    for (const auto& step : kSteps) roll += step.weight;
    // Draws by weight. They add up to 19, so the roll is 0 to 18, and the first step that brings
    // it below 0 is taken: a 5 becomes 3, 2, 0 and then -2, which is ChangeStoreAccount.
    roll = random_.Below(roll);
    for (const auto& step : kSteps)
      if ((roll -= step.weight) < 0) return (this->*step.take)();
  }

  void AnswerQuestion() {
    const bool reconnects = random_.Below(3) > 0;
    Tell(reconnects ? "reconnects" : "does not reconnect");
    // The line has to be back before the button is pressed, or reconnecting could not succeed.
    MendLine();
    engine::Press(reconnects ? "OnClickOk" : "OnClickCancel");
    run_->Play(15);
  }

  void Bind() {
    if (!Connection().Session || !Global<AccountOperations>().CanBind()) return;
    Tell("binds the account to " + store_account_);
    Spawn(Global<AccountOperations>().BindAccount());
    // After 0.2 seconds the binding may still be under way, so the next step can cut into it.
    run_->Play(random_.Below(2) ? 3 : 0.2);
  }

  void SignOut() {
    Tell("signs out");
    Global<AccountOperations>().SignOutRequested.Raise(true);
    run_->Play(0.3);
  }

  void Reset() {
    const std::string user = User();
    if (user.empty() || !Connection().Session) return;
    Tell("resets the account");
    for (int notes = random_.Below(3); notes > 0; --notes) Note();  // they are on their way meanwhile
    const auto reset = Global<AccountOperations>().RpcRecreateAccount();
    // Waits longer on a slow line: 3 seconds without delay, 6.6 with a delay of 1.2.
    run_->Play(3 + 3 * delay_);
    if (!reset.Done() || !reset.Get()) return;
    // Only after a confirmed reset is the old number forgotten, so that Fault expects 0 in the
    // fresh record. Without an answer the old one stays due.
    notes_.erase(user);
    Utils::Game::RestartGame();
    run_->Play(0.1);
  }

  void ChangeStoreAccount() {
    store_account_ = store_account_ == "Anna" ? "Berta" : "Anna";
    Tell("changes the phone's store account to " + store_account_);
  }

  void ChangeStore() {
    store_ = Store(random_.Below(3));
    Tell(store_ == Store::Answers ? "has a store that answers"
         : store_ == Store::Fails ? "has a store that fails"
                                  : "has a store that is silent");
  }

  void LoseLine() {
    const bool expires = random_.Below(2);
    Tell(expires ? "loses the line until the session expires" : "loses the line");
    run_->link->dead = true;
    run_->link->CloseLines();
    if (random_.Below(2)) Note();
    run_->Play(random_.Range(0.5f, 20.0f));
    MendLine();
    // The refusal is set once the line is back, so that the client reaches the server and is
    // turned away there. It has 25 seconds to meet it.
    if (expires) run_->link->refuse["session/refresh"] = {gameserver::Reply::Refused, "expired"};
    run_->Play(25);
    MendLine();
    run_->Play(12);
  }

  void TakeNote() {
    Note();
    // With a wait of 0 the next step follows before the game has run on at all, with the note just
    // saved.
    run_->Play(random_.Below(3) * 0.5);
  }

  void MendLine() {
    run_->link->Mend();
    // Set after Mend, so that the line keeps this visit's delay whatever Mend does.
    run_->link->delay = delay_;
  }

  // Changes the player's record, as a defeat does.
  void Note() {
    // Notes only for players whom Fault has met, as the others have no expected number yet.
    const auto noted = notes_.find(User());
    if (noted == notes_.end()) return;
    auto& record = Global<ServerStorage>().StorageData;
    // Record and expectation rise together, even while the line is dead, so a note that gets lost
    // shows up as a fault.
    record->fail_times = ++noted->second;
    record.Save();
    Tell("notes " + std::to_string(noted->second));
  }

  const GameConnection& Connection() const { return run_->session->connection(); }
  bool InGame() const {
    return run_->app.wish == App::Wish::Play && run_->entered && !Global<LoginBatch>().Running();
  }
  std::string User() const {  // empty while nobody plays
    const std::string& user = Connection().Account.User.Id;
    // The connection and the loaded account must name the same player; until they do, SignIn goes
    // on waiting.
    return InGame() && Global<PlayerAccount>().User->Id == user ? user : "";
  }

  // What is wrong now; empty when all is well, and while nobody plays.
  std::string Fault() {
    // Nothing is judged while the connection is disturbed. `well_until_` stays where it is then,
    // so these steps remain among the suspects.
    if (!InGame() || !Connection().Session || run_->session->NetState() != DisconnectState::Normal) return "";
    const std::string user = Connection().Account.User.Id;
    for (const auto& [what, owner] : {std::pair{"session", Connection().Session->UserId},
                                      {"account", Global<PlayerAccount>().User->Id},
                                      {"local save", Global<LocalSave>()->user}})
      if (owner != user) return user + " plays with the " + what + " of " + owner;

    const int found = Global<ServerStorage>().StorageData->fail_times;
    // A player met for the first time, or again after a reset, must have a record of 0.
    const auto [noted, is_new] = notes_.try_emplace(user, 0);
    if (found != noted->second)
      return user + " finds " + std::to_string(found) + " instead of " + std::to_string(noted->second);
    if (is_new) {
      // The first player notes 1001, 1002 and so on, the second 2001, so a wrong number tells
      // whose record it is.
      noted->second = 1000 * ++players_;  // so that each player's notes are his own
      Note();
    }

    const AccountInfo& account = run_->session->curAccount;
    if (InitController::GetLoginType() == LoginType::Google && account.loginType == AccountType::Google) {
      // The first sign-in fixes the player of a store account. Reset does not clear this entry, so
      // even a reset account must lead to the same id.
      const std::string& before = players_of_accounts_.try_emplace(account.id, user).first->second;
      if (before != user) return account.id + " plays as " + user + " instead of " + before;
    }
    well_until_ = told_.size();
    return "";
  }

  engine::Random random_;
  // Declared before `run_`, so the folder outlives the game that uses it.
  const DataFolder device_;
  std::optional<PlayerRun> run_;
  int64_t time_ = kMidnight + 12 * WholeGame::kHour;
  double delay_ = 0;  // of the line
  Store store_ = Store::Answers;
  std::string store_account_ = "Anna";
  std::map<std::string, int> notes_;  // what each player has noted last
  int players_ = 0;
  std::map<std::string, std::string> players_of_accounts_;
  std::string told_;       // the story, a step a line
  size_t well_until_ = 0;  // in it
};

TEST(AccountStories, EveryPlayerFindsHisOwnRecord) {
  const int64_t first = EnvironmentOr("ACCOUNT_SEED", 1), stories = EnvironmentOr("ACCOUNT_STORIES", 3);
  // A failure does not stop the later seeds. Its seed is printed; with ACCOUNT_STORIES=1 that
  // story runs alone.
  for (int64_t seed = first; seed < first + stories; ++seed)
    if (const std::string fault = AccountStory(seed).Play(); !fault.empty())
      ADD_FAILURE() << "ACCOUNT_SEED=" << seed << ": " << fault;
}

}  // namespace
