/*
 * Writes, removes and reads back the two tokens of a session, with saved_ remembering which one
 * was handled last.
 */
#include "app/session/stored_tokens.h"

#include "engine/services/settings.h"
#include "framework/base.h"
#include "util/time_help.h"

using gameserver::SessionRef;

namespace {

constexpr const char* kAuthToken = "0539";
constexpr const char* kRefreshToken = "0540";

}  // namespace

void StoredTokens::Save(const SessionRef& session) {
  if (!session || session->AuthToken == saved_) return;
  saved_ = session->AuthToken;
  auto& secrets = App::State<engine::Secrets>();
  secrets.Set(kAuthToken, session->AuthToken);
  secrets.Set(kRefreshToken, session->RefreshToken);
  secrets.Save();
}

void StoredTokens::Clear(const SessionRef& current) {
  // Remembering the current token makes Save skip this session, so cleared tokens do not return.
  saved_ = current ? current->AuthToken : "";
  auto& secrets = App::State<engine::Secrets>();
  secrets.Remove(kAuthToken);
  secrets.Remove(kRefreshToken);
  secrets.Save();
}

Task<SessionRef> StoredTokens::Restore(std::shared_ptr<gameserver::Client> client) {
  auto& secrets = App::State<engine::Secrets>();
  auto session = gameserver::Session::Restore(secrets.Get(kAuthToken, ""), secrets.Get(kRefreshToken, ""));
  // The expiry is tested one day ahead: a session with 30 hours left is returned as it is, one
  // with 10 hours is refreshed first.
  if (!session || !session->HasExpired(Now().unix_ms / 1000 + Utils::TimeHelp::day)) co_return session;
  try {
    co_return co_await client->Refresh(session);
  } catch (const std::exception&) {
    co_return nullptr;
  }
}
