/*
 * Lists the guild's applications and sends the leader's decisions, for one applicant or for all at
 * once. Both ways end in Decide, which queues the names of those for whom it failed and then
 * requests the list again. A change of the held list refills the rows, while Update works off the
 * queue of names.
 */
#include "ui/screens/guild/guild_apply_list.h"

#include "framework/tips.h"
#include "guild.pb.h"
#include "util/text.h"

REGISTER(GuildApplyList);

void GuildApplyList::UpdatePanel() {
  Show();
  Global<Guild>().GuildApplyListData.Changed.Add(this, &GuildApplyList::UpdateMemberList);
  UpdateMemberList();
}

void GuildApplyList::UpdateMemberData() {
  const auto& applications = Global<Guild>().GuildApplyListData;
  std::vector<GuildMemberApplyModel> rows;
  for (const auto& one : applications->list())
    rows.push_back(
        {.applyInfo = applications.Part(&one), .callBackApply = {this, &GuildApplyList::OnClickMemberApply}});
  nullTips->SetActive(rows.empty());
  memberList->SetItems(std::move(rows));
}

void GuildApplyList::OnClickMemberApply(std::string id, bool agree) { Spawn(Decide({id}, agree)); }

void GuildApplyList::DecideAll(bool agree) {
  StringList ids;
  for (const auto& one : Global<Guild>().GuildApplyListData->list()) ids.push_back(one.id());
  if (!ids.empty()) Spawn(Decide(ids, agree));
}

Task<> GuildApplyList::Decide(StringList ids, bool agree) {
  // Taken before the wait, so that failed ids are looked up in the list on which the decision was
  // made.
  const auto shown = Global<Guild>().GuildApplyListData.Get();
  const auto answer = co_await Global<Guild>().RpcGuildAcceptApply(ids, agree);
  if (!answer) co_return;
  for (const std::string& id : answer->fail_ids()) {
    const auto failed = std::ranges::find(shown->list(), id, &proto::guild::GuildApplyInfo::id);
    if (failed != shown->list().end() && !failed->name().empty()) faildTips.push_back(failed->name());
  }
  Spawn(Global<Guild>().RpcGuildApplyList());
}

void GuildApplyList::Update() {
  // With an interval of 1, three queued names appear about one second apart, not on top of each
  // other.
  if (faildTips.empty() || Now().game < next_tip_) return;
  Utils::UI::OpenUITips(Utils::Text::GetLanguageText("Guild_AgreeTips", Plain(faildTips.front())), false);
  faildTips.pop_front();
  next_tip_ = Now().game + tipInterval;
}
