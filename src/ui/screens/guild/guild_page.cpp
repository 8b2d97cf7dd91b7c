// The Guild tab: the list of guilds for a player without one, else the guild's home with the ways to all its
// parts. UIGuild shows the same page as a screen of its own.
#include "data/guild/guild_actions.h"
#include "data/guild/guild_market.h"
#include "data/levels/level_entry.h"
#include "data/player/wallet.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "ui/framework/visit.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/screens/main/base_main_page.h"
#include "util/text.h"

using Const::JoinGuildResult;
using proto::guild::GuildSimpleInfo;
using Utils::UI::OpenUITips;

class GuildItem : public OSAItem<GuildSimpleInfo> {
 public:
  void UpdateViews() override {
    guildFlag->SetData(GetGuildIconInfo(data->icon()));
    SetTextEx(nameLabel, Plain(data->name()) + "  Lv." + std::to_string(data->level()));
    SetTextEx(desc, Plain(data->desc()));
    SetText(CountLabel, "UIGuild_7",
            Utils::String::Fraction(data->member_num(), MaxGuildMembers(data->level())));
    SetObjActive(NeedLabel, data->level_require() > 0);
    SetText(NeedLabel, "Guild_require", data->level_require());
    SetText(caption,
            data->apply_type() == int32_t(Const::GuildApplyType::Free) ? "Guild_Join" : "Guild_Apply");
    SetObjActive(applyBtn, !data->applied());
    SetObjActive(applyedObj, data->applied());
  }
  Task<> OnClickJoin() {
    const auto guild = data;  // the cell may be reused meanwhile
    const auto result = co_await Global<Guild>().RpcGuildApplyJoin(guild->id());
    if (!result) co_return;
    guild->set_applied(true);
    UpdateViews();
    if (result == JoinGuildResult::Joined) Spawn(Utils::Game::FirstEnterGuildUI());
  }

  Ref<UIGuildFlag> guildFlag;
  Ref<Label> nameLabel, desc, CountLabel, NeedLabel, caption;
  Ref<Object> applyBtn, applyedObj;
  DESCRIBE(guildFlag, nameLabel, desc, CountLabel, NeedLabel, caption, applyBtn, applyedObj)
  ACTIONS(OnClickJoin)
};
CELL(GuildSimpleInfo, GuildItem);

class JoinGuildPage : public GameComponent {
 public:
  Task<> Search(std::string name) {
    const bool found = co_await Global<Guild>().RpcGuildSearch(name, name.empty() && guildCheck->IsOn());
    const auto& guilds = Global<Guild>().AllGuilds->list();
    if (found) list->SetItems(std::vector<GuildSimpleInfo>(guilds.begin(), guilds.end()));
  }
  void OnClickFind() {
    if (guildNameInput->Text().empty()) return OpenUITips("Delete_Tips_Error", true);
    Spawn(Search(guildNameInput->Text()));
  }
  void OnClickRefresh() { Spawn(Search("")); }
  Task<> OnClickAutoJoin();
  void OnClickCreateGuild() { Utils::UI::OpenUI("UIGuildCreate"); }

  Ref<OSAListAdapter> list;
  Ref<Toggle> guildCheck;
  Ref<engine::InputField> guildNameInput;
  DESCRIBE(list, guildCheck, guildNameInput)
  ACTIONS(OnClickFind, OnClickRefresh, OnClickAutoJoin, OnClickCreateGuild)
};
REGISTER(JoinGuildPage);

Task<> JoinGuildPage::OnClickAutoJoin() {
  const bool found = co_await Global<Guild>().RpcGuildSearch("", true);
  if (!found) co_return;
  const auto guilds = Global<Guild>().AllGuilds.Get();
  const auto open = std::ranges::find_if(guilds->list(), [](const GuildSimpleInfo& guild) {
    return guild.apply_type() != int32_t(Const::GuildApplyType::ApplyFor) &&
           Global<Wallet>()->level >= guild.level_require() &&
           guild.member_num() < MaxGuildMembers(guild.level());
  });
  if (open == guilds->list().end()) co_return OpenUITips("Guild_NoGuild", true);
  const auto result = co_await Global<Guild>().RpcGuildApplyJoin(open->id());
  if (result == JoinGuildResult::Joined) Spawn(Utils::Game::FirstEnterGuildUI());
  if (result == JoinGuildResult::AppliedFor) OpenUITips("Guild_NoGuild", true);
}

class MainGuildPage : public BaseMainPage {
 public:
  Task<bool> Prepare() override { return Utils::Game::OpenGuildUI(); }
  void ShowPage() override {
    BaseMainPage::ShowPage();
    InitData();
  }
  void OnClickScreen(std::string screen) { Utils::UI::Visit(screen); }
  void OnClickEnterGuildScene() { Utils::Game::EnterGuildScene(); }
  void OnClickFightBoss() {
    if (Admitted()) Spawn(Utils::Game::OpenGuildBossUI());
  }
  void OnClickAution() {
    if (Admitted()) Utils::UI::OpenUI("UIGuildAuction");
  }

  Ref<JoinGuildPage> JoinGuild;
  Ref<Object> home, manage;
  DESCRIBE(JoinGuild, home, manage)
  ACTIONS(OnClickScreen, OnClickEnterGuildScene, OnClickFightBoss, OnClickAution)

 private:
  void CpnStart() override { Global<Guild>().OnGuildDataChangeEvent.Add(this, &MainGuildPage::InitData); }
  void InitData() {
    const bool member = Global<Guild>().InGuild();
    home->SetActive(member);
    manage->SetActive(Global<Guild>().IsGuildLeader());
    SetObjActive(JoinGuild, !member);
    if (member || !object().Active()) return;
    ChannelLogic::SendShuShuPageEvent("12-5");
    JoinGuild->OnClickRefresh();
  }
  static bool Admitted() {
    const bool open = Global<GuildMarket>().AuctionIsOpen();
    if (!open) OpenUITips("NewJoinGuild", true);
    return open;
  }
};
REGISTER(MainGuildPage);

struct DataUIGuild {};
using ControllerUIGuild = EmptyController<DataUIGuild>;

class UIGuild : public UIDisplay<DataUIGuild> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-7");
    GuildPage->ShowPage();
  }

  Ref<MainGuildPage> GuildPage;
  DESCRIBE(GuildPage)
};
SCREEN(UIGuild);
