// The screens around the list of guilds: the summary of one guild, the list by itself, and the choice
// between joining and founding.
#include "guild.pb.h"
#include "platform/analytics.h"
#include "ui/framework/copy_text.h"
#include "ui/screens/guild/join_guild_page.h"

struct DataUIGuildSimpleInfo {};
using ControllerUIGuildSimpleInfo = EmptyController<DataUIGuildSimpleInfo>;

class UIGuildSimpleInfo : public UIDisplay<DataUIGuildSimpleInfo> {
 public:
  void OnRefreshView(const std::any&) override {
    // Without a loaded summary the labels stay as they are.
    if (!Global<Guild>().CurGuildSimpleInfo.Loaded()) return;
    const auto& guild = *Global<Guild>().CurGuildSimpleInfo;
    guildFlag->SetData(GetGuildIconInfo(guild.icon()));
    SetTextEx(guildName, Plain(guild.name()));
    SetTextEx(guildLevel, std::to_string(guild.level()));
    SetTextEx(guildLeaderName, Plain(guild.leader_name()));
    SetTextEx(guildId, guild.id());
    SetTextEx(guildDeclaration, Plain(guild.desc()));
    SetMemberCount(guildMemberAmount, guild.member_num(), guild.level());
  }
  void OnClickBackGround() override { CloseSelf(); }
  // Copies the id from the held record, not from the label's text.
  void OnClickCopy() { Utils::UI::CopyText(Global<Guild>().CurGuildSimpleInfo->id()); }

  Ref<UIGuildFlag> guildFlag;
  Ref<Label> guildName, guildLevel, guildMemberAmount, guildLeaderName, guildId, guildDeclaration;
  DESCRIBE(guildFlag, guildName, guildLevel, guildMemberAmount, guildLeaderName, guildId, guildDeclaration)
  ACTIONS(OnClickCopy)
};
SCREEN(UIGuildSimpleInfo);

struct DataUIGuildJoin {};
using ControllerUIGuildJoin = EmptyController<DataUIGuildJoin>;

class UIGuildJoin : public UIDisplay<DataUIGuildJoin> {
 public:
  // Runs at every refresh of the screen, so the page starts over from the guild data each time.
  void OnRefreshView(const std::any&) override { JoinGuild->InitData(); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<JoinGuildPage> JoinGuild;
  DESCRIBE(JoinGuild)
};
SCREEN(UIGuildJoin);

struct DataUISearchGuild {};
using ControllerUISearchGuild = EmptyController<DataUISearchGuild>;

class UISearchGuild : public UIDisplay<DataUISearchGuild> {
 public:
  void OnInitDisplay() override { ChannelLogic::SendShuShuPageEvent("12-4"); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickJoin() {
    // An empty search text asks for guilds without naming one. The page opens after the answer, so
    // that it does not appear without a list, and a failed search leaves the player on this
    // choice.
    const bool answered = co_await Global<Guild>().RpcGuildSearch("", false);
    // The page may be left from an earlier click, so its list is updated here each time and not
    // just on creation.
    if (answered) OpenPage(GuildPage::Join).UpdateJoinList();
  }
  // Founding needs no list from the server, so this page opens at once.
  void OnClickCreate() { OpenPage(GuildPage::Create); }
  void OnClickHelp() { helpRoot->SetActive(true); }
  void OnCloseHelp() { helpRoot->SetActive(false); }

  Ref<Object> root, helpRoot;
  // The order must follow the enum, because OpenPage uses the type as the index. A type beyond the
  // end makes at() throw.
  std::vector<Prefab> pages;  // by GuildPage
  DESCRIBE(root, helpRoot, pages)
  ACTIONS(OnClickJoin, OnClickCreate, OnClickHelp, OnCloseHelp)

 private:
  using GuildPage = BaseGuildPage::GuildPage;

  // A page is created when it is first needed, and lives as long as the screen.
  BaseGuildPage& OpenPage(GuildPage type) {
    // A reference into the array, so that the new page is stored in its slot. With a copy the slot
    // would stay empty and each click would create another page.
    Ref<BaseGuildPage>& page = PageObjs[size_t(type)];
    if (!page) page = pages.at(size_t(type)).New(root.Get()).Get<BaseGuildPage>();
    page->Show();
    return *page;
  }

  // One slot for each page type, null until that page is first opened.
  Ref<BaseGuildPage> PageObjs[size_t(GuildPage::Count)];
};
SCREEN(UISearchGuild);
