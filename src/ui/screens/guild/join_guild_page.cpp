/*
 * Shows the guilds of the last search and lets the player join one. A search fills
 * Global<Guild>().AllGuilds, and UpdateJoinList copies that into cells, each with a callback to
 * OnClickGuildItem. The automatic join ends in the same method, so there is one place where a new
 * member enters his guild. Any result other than Joined leaves him on this page.
 */
#include "ui/screens/guild/join_guild_page.h"

#include "data/guild/guild_actions.h"
#include "data/player/wallet.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(JoinGuildPage);

using Const::JoinGuildResult;
using proto::guild::GuildSimpleInfo;
using Utils::UI::OpenUITips;

namespace {

// Any type except ApplyFor counts as open, so an unknown value does too.
bool IsOpenToAll(const GuildSimpleInfo& guild) {
  return guild.apply_type() != int32_t(Const::GuildApplyType::ApplyFor);
}

// A level equal to the requirement is enough, but there must be a free place: 29 members of 30
// pass, 30 of 30 do not.
bool TakesPlayerAtOnce(const GuildSimpleInfo& guild) {
  return IsOpenToAll(guild) && Global<Wallet>()->level >= guild.level_require() &&
         guild.member_num() < MaxGuildMembers(guild.level());
}

}  // namespace

struct GuildItemModel {
  // A copy, so marking it as applied changes this row and not the stored search.
  GuildSimpleInfo guild;
  Action<JoinGuildResult> callBack;
};

class GuildItem : public OSAItem<GuildItemModel> {
 public:
  void UpdateViews() override {
    const GuildSimpleInfo& guild = data->guild;
    guildFlag->SetData(GetGuildIconInfo(guild.icon()));
    SetTextEx(nameLabel, Plain(guild.name()));
    SetTextEx(levelLabel, Utils::Text::LevelText(guild.level()));
    SetText(leaderName, "Guild_LeaderIs", Plain(guild.leader_name()));
    SetTextEx(ExpLabel, std::to_string(guild.prev_day_exp()));
    SetMemberCount(CountLabel, guild.member_num(), guild.level());
    SetObjActive(NeedLabel, guild.level_require() > 0);
    SetText(NeedLabel, "Guild_require", guild.level_require());
    SetText(caption, IsOpenToAll(guild) ? "Guild_Join" : "Guild_Apply");
    SetObjActive(applyBtn, !guild.applied());
    SetObjActive(applyedObj, guild.applied());
  }
  Task<> OnClickJoin() {
    const auto model = data;  // the cell may be reused meanwhile
    const auto result = co_await Global<Guild>().RpcGuildApplyJoin(model->guild.id());
    // After a failed request the row keeps its button, and the player can try again.
    if (!result) co_return;
    model->guild.set_applied(true);
    // Draws what the cell holds by now. If it was reused, it shows its new guild correctly, and
    // the mark waits in the old model.
    UpdateViews();
    model->callBack(*result);
  }
  void OnClickSimpleInfo() {
    // Stored first because the screen is opened without an argument.
    Global<Guild>().CurGuildSimpleInfo.Store(data->guild);
    Utils::UI::OpenUI("UIGuildSimpleInfo");
  }

  Ref<UIGuildFlag> guildFlag;
  Ref<Label> nameLabel, levelLabel, NeedLabel, CountLabel, ExpLabel, leaderName, caption;
  Ref<Object> applyBtn, applyedObj;
  DESCRIBE(guildFlag, nameLabel, levelLabel, NeedLabel, CountLabel, ExpLabel, leaderName, caption, applyBtn,
           applyedObj)
  ACTIONS(OnClickJoin, OnClickSimpleInfo)
};
CELL(GuildItemModel, GuildItem);

void BaseGuildPage::OnClickClose() { Hide(); }

void JoinGuildPage::InitData() {
  ChannelLogic::SendShuShuPageEvent("12-5");
  UpdateJoinList();
}

void JoinGuildPage::UpdateJoinList() {
  const auto& found = Global<Guild>().AllGuilds;
  std::vector<GuildItemModel> rows;
  for (const auto& guild : found->list()) rows.push_back({guild, {this, &JoinGuildPage::OnClickGuildItem}});
  // An empty list means "nothing found" only after an answer has arrived. This must stand before
  // the move below, which empties `rows`.
  nothingFound->SetActive(found.Loaded() && rows.empty());
  list->SetItems(std::move(rows));
}

// The name is taken by value because the coroutine outlives the caller's text. A failed search
// leaves the old list on show.
Task<> JoinGuildPage::Search(std::string name, bool filterLevelRequire) {
  const bool answered = co_await Global<Guild>().RpcGuildSearch(name, filterLevelRequire);
  if (answered) UpdateJoinList();
}

void JoinGuildPage::OnClickGuildItem(JoinGuildResult result) {
  if (result == JoinGuildResult::Joined) Spawn(Utils::Game::FirstEnterGuildUI());
}

void JoinGuildPage::OnClickClose() { Utils::UI::DeleteUI("UIGuild"); }

void JoinGuildPage::OnClickFind() {
  // An empty name would ask for all guilds, which is what the refresh button does.
  if (guildNameInput->Text().empty()) return OpenUITips("Delete_Tips_Error", true);
  // A search by name ignores the level filter, so a guild the player is too low for can still be
  // found.
  Spawn(Search(guildNameInput->Text(), false));
}

void JoinGuildPage::OnClickRefresh() { Spawn(Search("", FilterLevelRequire)); }

void JoinGuildPage::OnClickToggle(bool check) {
  FilterLevelRequire = check;
  OnClickRefresh();
}

Task<> JoinGuildPage::OnClickAutoJoin() {
  // Searches anew with the level filter on, whatever the toggle says, and does not redraw the
  // list.
  const bool answered = co_await Global<Guild>().RpcGuildSearch("", true);
  if (!answered) co_return;
  // Kept in a local because `first` points into its list.
  const auto guilds = Global<Guild>().AllGuilds.Get();
  // Takes the first match in the order of the answer; it does not compare guilds.
  const auto first = std::ranges::find_if(guilds->list(), TakesPlayerAtOnce);
  if (first == guilds->list().end()) co_return OpenUITips("Guild_NoGuild", true);
  const auto result = co_await Global<Guild>().RpcGuildApplyJoin(first->id());
  if (!result) co_return;
  // The guild may have filled up or changed since the search. The tip is then the same as for no
  // match, and the call below does nothing.
  if (result != JoinGuildResult::Joined) OpenUITips("Guild_NoGuild", true);
  OnClickGuildItem(*result);
}

void JoinGuildPage::OnClickCreateGuild() { Utils::UI::OpenUI("UIGuildCreate"); }
