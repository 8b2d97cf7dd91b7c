// The member list. The leader also decides on applications here, removes members and hands over.
#include "data/player/player_account.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "ui/screens/common/message_box.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "util/collections.h"
#include "util/text.h"
#include "util/time_help.h"

struct GuildMemberApplyModel {
  std::string id, name, status;
  int32_t level = 0, fight = 0;
  bool applicant = false;
};

class GuildMemberApplyItem : public OSAItem<GuildMemberApplyModel> {
 public:
  void UpdateViews() override {
    SetTextEx(nameLabel, Plain(data->name) + "  Lv." + std::to_string(data->level));
    SetTextEx(status, data->status);
    SetTextEx(FightValue_text, std::to_string(data->fight));
    SetObjActive(ApplyRoot, data->applicant);
    SetObjActive(LeaderPower, !data->applicant && Global<Guild>().IsGuildLeader() &&
                                  data->id != Global<PlayerAccount>().User->Id);
  }
  void OnClickPlayerInfo() {
    if (!data->applicant) Utils::UI::OpenUI("UIGuildPlayerInfo", data->id);
  }
  void OnClickAgree() { Spawn(Decide(*data, true)); }
  void OnClickReject() { Spawn(Decide(*data, false)); }
  void OnKickMember() { Spawn(Global<Guild>().RpcGuildKickMember(data->id)); }
  void OnChangeLeader() { Spawn(Global<Guild>().RpcGuildChangeLeader(data->id)); }

  Ref<Label> nameLabel, status, FightValue_text;
  Ref<Object> ApplyRoot, LeaderPower;
  DESCRIBE(nameLabel, status, FightValue_text, ApplyRoot, LeaderPower)
  ACTIONS(OnClickPlayerInfo, OnClickAgree, OnClickReject, OnKickMember, OnChangeLeader)

 private:
  static Task<> Decide(GuildMemberApplyModel applicant, bool accept) {
    const auto answer = co_await Global<Guild>().RpcGuildAcceptApply(StringList(1, applicant.id), accept);
    if (answer && answer->fail_ids_size() > 0)
      Utils::UI::OpenUITips(Utils::Text::GetLanguageText("Guild_AgreeTips", Plain(applicant.name)), false);
  }
};
CELL(GuildMemberApplyModel, GuildMemberApplyItem);

struct DataUIGuildHall {};
using ControllerUIGuildHall = EmptyController<DataUIGuildHall>;

class UIGuildHall : public UIDisplay<DataUIGuildHall> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-8");
    auto& guild = Global<Guild>();
    guild.GuildInfo.Changed.Add(this, &UIGuildHall::UpdateMemberList);
    guild.GuildApplyListData.Changed.Add(this, &UIGuildHall::UpdateMemberList);
    guild.OnGuildDataChangeEvent.Add(this, &UIGuildHall::OnGuildDataUpdate);
    UpdateMemberList();
  }
  void OnClickQuitGuild() {
    Utils::UI::OpenMsgBox(
        {.OnOkEvent = {this, &UIGuildHall::Leave}, .content = "Guild_LeaveTips", .language = true});
  }

  Ref<OSAListAdapter> memberList;
  DESCRIBE(memberList)
  ACTIONS(OnClickQuitGuild)

 private:
  void UpdateMemberList();
  void OnGuildDataUpdate(Const::GuildUpdateType type) {
    if (type != Const::GuildUpdateType::Request) return;
    Spawn(Global<Guild>().RpcGuildInfo());
    Spawn(Global<Guild>().RpcGuildApplyList());
  }
  Task<> Leave() {
    const bool left = co_await Global<Guild>().RpcGuildGuildLeave();
    if (left) CloseSelf();
  }
};
SCREEN(UIGuildHall);

void UIGuildHall::UpdateMemberList() {
  using Utils::Text::GetLanguageText;
  const auto& guild = Global<Guild>();
  std::vector<GuildMemberApplyModel> rows;
  for (const auto& one : guild.GuildApplyListData->list())
    rows.push_back({one.id(), one.name(), GetLanguageText("Guild_Applied"), one.level(), one.fight(), true});
  std::vector members(guild.GuildInfo->members().begin(), guild.GuildInfo->members().end());
  Utils::Collections::StableSort(members, [](const auto& one) {
    return std::tuple(one.job(), -one.last_login_time(), one.guild_exp());
  });
  for (const auto& one : members) {
    const std::string job = GetLanguageText(
        one.job() == int32_t(Const::GuildJob::Leader) ? "Guild_Leader" : "Guild_NormalMember");
    rows.push_back({one.id(), one.name(), job + ", " + Utils::TimeHelp::LastLoginTime(one.last_login_time()),
                    one.level(), one.fight()});
  }
  memberList->SetItems(std::move(rows));
}
