// The member list. The leader also decides on applications here, removes members and hands over.
#include "data/player/player_account.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "tables/item_tables.h"
#include "ui/screens/common/message_box.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "util/collections.h"
#include "util/text.h"
#include "util/time_help.h"

namespace {

// Accepts or rejects applicants, and names those for whom that failed.
Task<> Decide(StringList ids, bool accept) {
  // Fetched before the request, because the answer names failures by id alone and the held list
  // can change during the wait.
  const auto applicants = Global<Guild>().GuildApplyListData.Get();
  const auto answer = co_await Global<Guild>().RpcGuildAcceptApply(ids, accept);
  // Without an answer there are no failed ids to read, so no names are shown.
  if (!answer) co_return;
  // One tip for each failed applicant: with a, b and c in the list and b among the failed ids, one
  // tip names b. A failed id that is not in the list gives no tip.
  for (const auto& one : applicants->list())
    if (std::ranges::count(answer->fail_ids(), one.id()) > 0)
      Utils::UI::OpenUITips(Utils::Text::GetLanguageText("Guild_AgreeTips", Plain(one.name())), false);
}

void DecideAll(bool accept) {
  StringList ids;
  for (const auto& one : Global<Guild>().GuildApplyListData->list()) ids.push_back(one.id());
  // All ids go out in a single request, and an empty list sends none.
  if (!ids.empty()) Spawn(Decide(ids, accept));
}

}  // namespace

// One flat row for both kinds. The rows are built by position, so the order of the fields matters,
// and a new field belongs after those that the initialisers fill.
struct GuildMemberApplyModel {
  std::string id, name, status;
  int32_t level = 0, fight = 0, head = 0;
  bool applicant = false;
};

class GuildMemberApplyItem : public OSAItem<GuildMemberApplyModel> {
 public:
  void UpdateViews() override {
    SetTextEx(nameLabel, Plain(data->name) + "  Lv." + std::to_string(data->level));
    if (const auto head = Utils::Table::Load<DRHeadIcon>(data->head)) SetPicture(*heroIcon, *head, "Icon");
    SetTextEx(status, data->status);
    SetTextEx(FightValue_text, std::to_string(data->fight));
    SetObjActive(ApplyRoot, data->applicant);
    // The leader's buttons appear on members' rows but not on his own, so he cannot remove himself
    // or hand over to himself here.
    SetObjActive(LeaderPower, !data->applicant && Global<Guild>().IsGuildLeader() &&
                                  data->id != Global<PlayerAccount>().User->Id);
  }
  void OnClickPlayerInfo() {
    // An applicant's row opens no player screen.
    if (!data->applicant) Utils::UI::OpenUI("UIGuildPlayerInfo", data->id);
  }
  // A single decision goes the same way as the bulk one, as a list of one id, and so reports a
  // failure by name too.
  void OnClickAgree() { Spawn(Decide({data->id}, true)); }
  void OnClickReject() { Spawn(Decide({data->id}, false)); }
  void OnKickMember() { Spawn(Global<Guild>().RpcGuildKickMember(data->id)); }
  void OnChangeLeader() { Spawn(Global<Guild>().RpcGuildChangeLeader(data->id)); }

  Ref<Label> nameLabel, status, FightValue_text;
  Ref<Image> heroIcon;
  Ref<Object> ApplyRoot, LeaderPower;
  DESCRIBE(heroIcon, nameLabel, status, FightValue_text, ApplyRoot, LeaderPower)
  ACTIONS(OnClickPlayerInfo, OnClickAgree, OnClickReject, OnKickMember, OnChangeLeader)
};
CELL(GuildMemberApplyModel, GuildMemberApplyItem);

struct DataUIGuildHall {};
using ControllerUIGuildHall = EmptyController<DataUIGuildHall>;

class UIGuildHall : public UIDisplay<DataUIGuildHall> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-8");
    auto& guild = Global<Guild>();
    // Members and applicants share one list, so a change in either rebuilds the whole of it.
    guild.GuildInfo.Changed.Add(this, &UIGuildHall::UpdateMemberList);
    guild.GuildApplyListData.Changed.Add(this, &UIGuildHall::UpdateMemberList);
    guild.OnGuildDataChangeEvent.Add(this, &UIGuildHall::OnGuildDataUpdate);
    // The first fill is made by hand, since the events report later changes.
    UpdateMemberList();
  }
  void OnClickApplyAll() { DecideAll(true); }
  void OnClickRejectAll() { DecideAll(false); }
  void OnClickQuitGuild() {
    Utils::UI::OpenMsgBox(
        {.OnOkEvent = {this, &UIGuildHall::Leave}, .content = "Guild_LeaveTips", .language = true});
  }

  Ref<OSAListAdapter> memberList;
  Ref<Object> decideAll;
  DESCRIBE(memberList, decideAll)
  ACTIONS(OnClickApplyAll, OnClickRejectAll, OnClickQuitGuild)

 private:
  void UpdateMemberList();
  void OnGuildDataUpdate(Const::GuildUpdateType type) {
    // Other kinds of update fetch nothing here. The two answers are not read below either: the
    // list is redrawn when the records that they feed report a change.
    if (type != Const::GuildUpdateType::Request) return;
    Spawn(Global<Guild>().RpcGuildInfo());
    Spawn(Global<Guild>().RpcGuildApplyList());
  }
  Task<> Leave() {
    const bool left = co_await Global<Guild>().RpcGuildGuildLeave();
    // If leaving fails, the screen stays open with its list as it was.
    if (left) CloseSelf();
  }
};
SCREEN(UIGuildHall);

void UIGuildHall::UpdateMemberList() {
  using Utils::Text::GetLanguageText;
  const auto& guild = Global<Guild>();
  std::vector<GuildMemberApplyModel> rows;
  for (const auto& one : guild.GuildApplyListData->list())
    rows.push_back(
        {one.id(), one.name(), GetLanguageText("Guild_Applied"), one.level(), one.fight(), one.icon(), true});
  // At this point the rows hold applicants alone, so this must come before the members are added.
  // Otherwise the bulk buttons would show with nobody to decide on.
  decideAll->SetActive(!rows.empty());
  // Sorting moves entries about, so it works on a copy and leaves the held record in its order.
  std::vector members(guild.GuildInfo->members().begin(), guild.GuildInfo->members().end());
  Utils::Collections::StableSort(members, [](const auto& one) {
    // Compared field by field: job, then login, then guild exp. Negating the login makes the later
    // one the smaller key: 500 and 300 become -500 and -300.
    return std::tuple(one.job(), -one.last_login_time(), one.guild_exp());
  });
  for (const auto& one : members) {
    const std::string job = GetLanguageText(
        one.job() == int32_t(Const::GuildJob::Leader) ? "Guild_Leader" : "Guild_NormalMember");
    // The last field is left out, so applicant stays false and the row gets no accept or reject
    // buttons.
    rows.push_back({one.id(), one.name(), job + ", " + Utils::TimeHelp::LastLoginTime(one.last_login_time()),
                    one.level(), one.fight(), one.icon()});
  }
  memberList->SetItems(std::move(rows));
}
