// The guild's details: its notice, the members and the log, with the panels that open from there.
#include "data/equipment/equipment.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "ui/framework/copy_text.h"
#include "ui/screens/guild/guild_apply_list.h"
#include "ui/screens/guild/guild_notes.h"
#include "ui/screens/guild/guild_player_info.h"
#include "ui/screens/guild/guild_settings.h"
#include "util/collections.h"
#include "util/text.h"

using Const::GuildUpdateType;

// Show subscribes to the guild's change event and then draws everything once. From there
// OnGuildDataUpdate decides by the type of each event which parts are drawn again, while the tasks
// fetch from the server what the held guild data does not contain.
class GuildDetailsPage : public UIGuildMemberBase {
 public:
  void Show() override;

  void OnClickMember() { RefreshHallPage(HallPageType::Member); }
  void OnClickNotices() { RefreshHallPage(HallPageType::Notice); }
  void OnClickChangeName() { ChangeNamePage->UpdatePanel(); }
  void OnClickGuildSetting() { Utils::UI::OpenUI("UIGuildManage"); }
  void OnClickGuildDesc() { levelpage->Show(); }
  Task<> OnClickGuildApplyList();
  void OnClickCopy() { Utils::UI::CopyText(Global<Guild>().GuildInfo->id()); }

  Ref<UIGuildBaseInfo> GuildInfo;
  Ref<Label> noticeLabel, GuildMemberAmount;
  Ref<Object> applyListBtn, RenameBtn, MemberNode;
  Ref<GuildNotices> NoticeNode;
  Ref<GuildLevel> levelpage;
  Ref<GuildPlayerInfo> playerinfo;
  Ref<GuildChangeName> ChangeNamePage;
  Ref<GuildApplyList> applyListPage;
  DESCRIBE_MORE(UIGuildMemberBase, GuildInfo, noticeLabel, GuildMemberAmount, applyListBtn, RenameBtn,
                MemberNode, NoticeNode, levelpage, playerinfo, ChangeNamePage, applyListPage)
  ACTIONS(OnClickMember, OnClickNotices, OnClickChangeName, OnClickGuildSetting, OnClickGuildDesc,
          OnClickGuildApplyList, OnClickCopy)

 private:
  enum class HallPageType { Member, Notice };

  void RefreshHallPage(HallPageType page);
  void OnGuildDataUpdate(GuildUpdateType type);
  void UpdateData();
  void UpdateMemberData() override;
  Task<> OnClickMemberInfo(std::string id);
  Task<> SyncGuildData();
};
REGISTER(GuildDetailsPage);

void GuildDetailsPage::Show() {
  GameComponent::Show();
  ChannelLogic::SendShuShuPageEvent("12-8");
  Global<Guild>().OnGuildDataChangeEvent.Add(this, &GuildDetailsPage::OnGuildDataUpdate);
  GuildInfo->InitData();
  // All passes both tests in OnGuildDataUpdate, so the page is filled from the data already held,
  // without waiting for a request.
  OnGuildDataUpdate(GuildUpdateType::All);
}

// The enum has two values, so exactly one of the two nodes is active after each call.
void GuildDetailsPage::RefreshHallPage(HallPageType page) {
  MemberNode->SetActive(page == HallPageType::Member);
  SetObjActive(NoticeNode, page == HallPageType::Notice);
}

// Request draws nothing and only starts a reload. Member skips UpdateData, Base stops after it,
// and the other types refresh both the particulars and the member lists.
void GuildDetailsPage::OnGuildDataUpdate(GuildUpdateType type) {
  if (type == GuildUpdateType::Request) return Spawn(Global<Guild>().RpcGuildInfo());  // comes back as Main
  if (type != GuildUpdateType::Member) UpdateData();
  if (type == GuildUpdateType::Base) return;
  UpdateMemberList();
  NoticeNode->UpdateMemberList();
}

void GuildDetailsPage::UpdateData() {
  const auto& guild = *Global<Guild>().GuildInfo;
  SetTextEx(noticeLabel, Plain(guild.notice()));
  applyListBtn->SetActive(Global<Guild>().IsGuildLeader());
  RenameBtn->SetActive(Global<Guild>().IsGuildLeader());
  // A limit of 0 or less leaves the label as it was. With 23 members and a limit of 30, Fraction
  // gets 23 and 30.
  if (const int32_t most = MaxGuildMembers(guild.level()); most > 0)
    SetText(GuildMemberAmount, "UIGuild_7", Utils::String::Fraction(guild.members_size(), most));
}

void GuildDetailsPage::UpdateMemberData() {
  const auto& guild = Global<Guild>().GuildInfo;
  std::vector<GuildMemberApplyModel> rows;
  for (const auto& member : guild->members())
    rows.push_back(
        {.memberInfo = guild.Part(&member), .callBackInfo = {this, &GuildDetailsPage::OnClickMemberInfo}});
  // Rows are ordered by job, then by the latest login, then by guild_exp. The minus sign turns the
  // login order round: of two members with job 1 and logins 500 and 900, the keys are (1, -500)
  // and (1, -900), so the second comes first. Members equal in all three keep their order from
  // members().
  Utils::Collections::StableSort(rows, [](const GuildMemberApplyModel& row) {
    const auto& member = *row.memberInfo;
    return std::tuple(member.job(), -member.last_login_time(), member.guild_exp());
  });
  memberList->SetItems(std::move(rows));
}

// The id is taken by value, so the coroutine owns it for as long as it waits. A reference could
// outlive the row that was tapped.
Task<> GuildDetailsPage::OnClickMemberInfo(std::string id) {
  const auto detail = co_await Global<Guild>().RpcGuildUserDetail(id);
  // No detail means that the list shown may be out of date, so the guild is loaded again and the
  // info panel is left alone.
  if (!detail) co_return Spawn(SyncGuildData());  // he may have left
  *Global<Equipment>().ViewedMember = detail;
  // ViewedMember is set before this, so it already names the same member when the panel is
  // updated.
  playerinfo->UpdatePanel(detail);
}

// If even the reload fails, the guild screen is removed rather than left standing on old data.
Task<> GuildDetailsPage::SyncGuildData() {
  const bool loaded = co_await Global<Guild>().RpcGuildInfo();
  if (!loaded) Utils::UI::DeleteUI("UIGuild");
}

Task<> GuildDetailsPage::OnClickGuildApplyList() {
  const bool loaded = co_await Global<Guild>().RpcGuildApplyList();
  // The panel is updated only once the applications have been loaded; a failed request leaves it
  // untouched.
  if (loaded) applyListPage->UpdatePanel();
}

struct DataUIGuildHall {};
using ControllerUIGuildHall = EmptyController<DataUIGuildHall>;

class UIGuildHall : public UIDisplay<DataUIGuildHall> {
 public:
  void OnRefreshView(const std::any&) override { Hall->Show(); }
  // However it closes, the equipment screens must show the player's own gear again.
  void OnDestoryDisplay() override { *Global<Equipment>().ViewedMember = nullptr; }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<GuildDetailsPage> Hall;
  DESCRIBE(Hall)
};
SCREEN(UIGuildHall);
