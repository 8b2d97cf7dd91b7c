/*
 * Keeps all accounts and sessions in one book, which is saved as a whole after a change. Open and
 * Link use Check to turn a login into an id and the account field that holds it, so one search
 * serves every kind of login. Open then hands out a pair of tokens, Refresh renews the short-lived
 * one, and Behind finds the account for it. Changes are made in memory first; Open takes back a
 * new account and Link a new profile if saving fails.
 */
#include "localserver/accounts.h"

#include <filesystem>
#include <random>

#include "engine/core/stored.h"
#include "engine/core/text.h"
#include "framework/storage/device_file.h"
#include "localserver/call_context.h"

namespace localserver {
namespace {

constexpr int64_t kSessionSeconds = 3600, kRefreshSeconds = 30 * 86400;
constexpr size_t kLongestId = 128;
constexpr int64_t kFirstId = 10'000'001;
constexpr int kMostSessions = 10;  // of one player
constexpr const char* kNotSaved = "The account cannot be saved";

using Account = Accounts::Account;

// How the ways to log in differ: what proves the player, and where an account keeps it.
struct Proof {
  // Pointer to the member to compare or fill, such as GoogleId for a "google" login; used as
  // account.*place.
  std::string Account::* place;
  std::string id;
};
Proof Check(const gameserver::Login& login) {
  // No platform can be asked from here: a proof of the form "test:NAME" names the player.
  auto tested = [](const std::string& proof, const char* refusal) {
    // "test:anna" yields "anna". A bare "test:" is refused because an empty id would match every
    // account that has no such profile.
    if (!proof.starts_with("test:") || proof.size() == 5) throw std::runtime_error(refusal);
    return proof.substr(5);
  };
  if (login.Kind == "google")
    return {&Account::GoogleId, tested(login.Id, "Could not authenticate Google profile")};
  if (login.Kind == "gamecenter")
    return {&Account::GameCenterId,
            tested(login.Proof.Signature, "Could not authenticate GameCenter profile")};
  if (login.Kind != "device" || login.Id.empty() || login.Id.size() > kLongestId)
    throw std::runtime_error("Device ID is required");
  return {&Account::DeviceId, login.Id};
}

// One account that fails rejects the whole file. The id must be a number, as FreeId also counts on
// from it, and an account without any profile could not be opened by anyone.
bool IsValid(const Account& account) {
  int64_t number = 0;  // the id names a file
  const bool reachable = !(account.DeviceId + account.GoogleId + account.GameCenterId).empty();
  return engine::Parse(account.Id, number) && reachable && account.CreateTime >= 0 &&
         account.CreateTime <= kLatestTime;
}

// The client can read user and expiry from the first part. Here tokens are only compared as whole
// texts, so the secret is what makes them hard to forge.
std::string NewToken(const std::string& user, int64_t expires) {
  return engine::Base64(engine::WriteRecord(gameserver::Claims{user, expires})) + "." + NewSecret();
}

}  // namespace

std::string NewSecret() {
  std::random_device random;  // nothing that is played depends on it
  std::string digits;
  for (int i = 0; i < 6; ++i) digits += std::to_string(random());
  return digits;
}

std::string PlayerFile(const std::string& folder, const std::string& id) {
  return folder.empty() ? "" : folder + "/player-" + id + ".json";
}

std::string FirstName(const std::string& id) { return "Player" + id; }

Accounts::Accounts(std::string folder)
    : folder_(std::move(folder)), file_(folder_.empty() ? "" : folder_ + "/accounts.json") {
  file_.Read([this](const std::string& text) {
    // Read into a local book and checked there, so that a bad file leaves book_ untouched.
    Book book;
    engine::ReadStored(text, book);
    if (book.accounts.empty() || !std::ranges::all_of(book.accounts, IsValid))
      throw std::runtime_error("impossible accounts");
    book_ = book;
  });
}
bool Accounts::Save() { return KeepFile(file_, engine::WriteRecord(book_), "local server:"); }

void Accounts::SaveOr(const Book& before) {
  if (Save()) return;
  book_ = before;
  throw std::runtime_error(kNotSaved);
}

// Records without an account show that accounts were lost. Those of a single player can only be his who comes
// now; of several, nobody may get another one's.
std::string Accounts::FreeId() const {
  const auto played = [&](int64_t id) {
    return std::filesystem::exists(PlayerFile(folder_, std::to_string(id)));
  };
  int64_t id = kFirstId;
  // Without accounts and without records for 10000002, the first id is given even if its records
  // exist, so a single player gets them back. If both files exist, the search below goes on to
  // 10000003.
  if (book_.accounts.empty() && !played(id + 1)) return std::to_string(id);
  // One above the highest id in use, then past ids that still have records: after 10000004 comes
  // 10000005, or 10000006 if there is a player-10000005.json.
  for (const Account& account : book_.accounts) id = std::max(id, engine::ParseOr0<int64_t>(account.Id) + 1);
  while (played(id)) ++id;
  return std::to_string(id);
}

// Replaces only the auth token, so the previous one stops counting at once. The refresh token
// keeps the end that Open gave it, 30 days after the login.
void Accounts::Renew(Session& s, int64_t now) {
  s.Expires = now + kSessionSeconds;
  s.Auth = NewToken(s.UserId, s.Expires);
}

gameserver::Tokens Accounts::Open(const gameserver::Login& login, int64_t now) {
  const Proof proof = Check(login);
  auto account = std::find_if(book_.accounts.begin(), book_.accounts.end(),
                              [&](Account& a) { return a.*proof.place == proof.id; });
  const bool isNew = account == book_.accounts.end();
  if (isNew) {
    if (!login.Create) throw std::runtime_error("User account not found");
    Account fresh;
    fresh.Id = FreeId();
    fresh.UserName = FirstName(fresh.Id);
    fresh.CreateTime = now;
    fresh.*proof.place = proof.id;
    // Inserted at the end, which the pop_back below relies on. The returned iterator replaces the
    // one that the insertion made invalid.
    account = book_.accounts.insert(account, fresh);
  }
  if (account->Banned) throw std::runtime_error("User account banned");
  auto& open = book_.sessions;
  std::erase_if(open, [&](Session& s) { return s.RefreshExpires <= now; });
  auto his = [&](Session& s) { return s.UserId == account->Id; };
  // Sessions are appended, so the first one found is the oldest. The loop leaves at most nine, and
  // the new one makes ten.
  while (std::count_if(open.begin(), open.end(), his) >= kMostSessions)  // the oldest goes
    open.erase(std::find_if(open.begin(), open.end(), his));
  Session& s = open.emplace_back();
  s.UserId = account->Id;
  s.RefreshExpires = now + kRefreshSeconds;
  s.Refresh = NewToken(s.UserId, s.RefreshExpires);
  Renew(s, now);
  const gameserver::Tokens tokens{s.Auth, s.Refresh};
  // For a known account an unsaved session still works while the server runs. A new account is
  // removed again with its session, each being the last in its list, so that nobody plays on one
  // that a restart would lose.
  if (Save() || !isNew) return tokens;
  open.pop_back();
  book_.accounts.pop_back();
  throw std::runtime_error(kNotSaved);
}

gameserver::Tokens Accounts::Refresh(const std::string& refresh_token, int64_t now) {
  for (Session& s : book_.sessions) {
    if (refresh_token.empty() || s.Refresh != refresh_token || s.RefreshExpires <= now) continue;
    Renew(s, now);
    // The result is ignored: if saving fails, the new token still counts in memory.
    Save();
    return {s.Auth, s.Refresh};
  }
  throw std::runtime_error("Refresh token invalid or expired");
}

void Accounts::Close(const std::string& auth_token) {
  std::erase_if(book_.sessions, [&](Session& s) { return s.Auth == auth_token; });
  Save();
}

// The account must be an element of book_, since it is told from the others by its address.
// Linking the same profile again passes both checks.
void Accounts::Link(Account& account, const gameserver::Login& login) {
  const Proof proof = Check(login);
  std::string& place = account.*proof.place;
  // Whoever came in by the old one would lose all that he has played.
  if (!place.empty() && place != proof.id)
    throw std::runtime_error("This player has another profile already");
  for (Account& other : book_.accounts)
    if (&other != &account && other.*proof.place == proof.id)
      throw std::runtime_error("This profile belongs to another player");
  const Book before = book_;
  place = proof.id;
  SaveOr(before);
}

// The pointer leads into the book's vector, so do not keep it across an Open, which may add an
// account and move the others. A token ends in the very second of Expires.
Accounts::Account* Accounts::Behind(const std::string& auth_token, int64_t now) {
  for (Session& s : book_.sessions)
    if (!auth_token.empty() && s.Auth == auth_token && s.Expires > now)
      for (Account& a : book_.accounts)
        if (a.Id == s.UserId && !a.Banned) return &a;
  return nullptr;
}

}  // namespace localserver
