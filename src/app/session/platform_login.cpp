/*
 * Opens a session for an account without losing what was played on the device as a guest. A known
 * platform account is tried first, then the device's account, and a new platform account is
 * created only if the device's already belongs to one. A guest session that should still be tied
 * to the platform is returned with its flag set; LinkPlatformAccount does the tying.
 */
#include "app/session/platform_login.h"

#include "framework/tips.h"
#include "platform/analytics.h"

using gameserver::Client;
using gameserver::Failure;
using gameserver::SessionRef;

namespace {

bool IsUnknownAccount(const Failure& failure) {
  // The text is what tells an unknown account from other failures, which are thrown on instead of
  // ending in a guest session.
  return std::string_view(failure.what()).find("User account not found") != std::string_view::npos;
}

Task<SessionRef> Authenticate(Client& client, const AccountInfo& account, bool create) {
  if (account.loginType == AccountType::Google) return client.AuthenticateGoogle(account.token, create);
  return client.AuthenticateGameCenter(*account.gameCenterAccount, create);
}

}  // namespace

Task<PlatformSession> OpenPlatformSession(std::shared_ptr<Client> client, AccountInfo account,
                                          std::string device) {
  const bool google = account.loginType == AccountType::Google;
  const bool proven = google || account.gameCenterAccount;
  if (proven) {
    try {
      co_return PlatformSession{co_await Authenticate(*client, account, false)};
    } catch (const Failure& failure) {
      if (!IsUnknownAccount(failure)) throw;
    }
  }
  const SessionRef guest = co_await client->AuthenticateDevice(device, true);
  const gameserver::Account known = co_await client->GetAccount(guest);
  // Such a device account carries an id of the same platform already. Entering it would give a
  // second Google player the first one's progress, so he gets an account of his own.
  const bool taken = !(google ? known.User.GoogleId : known.User.GameCenterId).empty();
  // A visitor gets the guest session with false, a new platform player on a free device gets it
  // with true.
  if (!proven || !taken) co_return PlatformSession{guest, proven};
  co_return PlatformSession{co_await Authenticate(*client, account, true)};
}

// A failure is reported but not thrown, so the session stays in use unlinked. The arguments are
// copies because the task outlasts the call.
Task<> LinkPlatformAccount(GameConnection connection, AccountInfo account) {
  try {
    if (account.loginType == AccountType::Google)
      co_await connection.Client->LinkGoogle(connection.Session, account.token);
    else
      co_await connection.Client->LinkGameCenter(connection.Session, *account.gameCenterAccount);
  } catch (const std::exception& e) {
    LogWarning(std::string("link: ") + e.what());
    ChannelLogic::SendShuShuEvent("login_error", {{"error_type", e.what()}});
    Utils::UI::OpenUITips("Tips_LoginFailed", true);
  }
}
