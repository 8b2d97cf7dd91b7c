/*
 * Joins the guild's rules and remote calls to the interface: a failed text check ends in a toast,
 * a successful boss load in an opened screen.
 */
#include "data/guild/guild_actions.h"

#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "data/player/analytics_events.h"
#include "framework/open_ui.h"
#include "framework/tips.h"

namespace Utils::Game {
namespace {

bool Passes(const char* fault) {
  // The fault is itself the text key of the toast, so null means a valid text and shows nothing.
  if (fault) UI::OpenUITips(fault, true);
  return !fault;
}

}  // namespace

bool CheckGuildName(const std::string& content) { return Passes(GuildNameFault(content)); }
bool CheckGuildNotice(const std::string& content) { return Passes(GuildNoticeFault(content)); }

Task<bool> OpenGuildUI() { return Global<Guild>().RpcGuildInfo(); }

Task<> FirstEnterGuildUI() {
  co_await OpenGuildUI();
  MDEvent_Guild();
}

Task<> OpenGuildBossUI() {
  const bool loaded = co_await Global<GuildRaid>().RpcGuildBossInfo();
  if (loaded) UI::OpenUI("UIGuildBoss");
}

}  // namespace Utils::Game
