// The Guild tab: the list of guilds for a player without one, else the guild's home with the ways to all its
// parts. UIGuild shows the same page as a screen of its own.
#include "data/core/server_connection.h"
#include "data/guild/guild_actions.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_square.h"
#include "data/levels/level_entry.h"
#include "engine/core/text.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "platform/analytics.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/guild/join_guild_page.h"
#include "ui/screens/main/base_main_page.h"
#include "ui/widgets/model_holder.h"

using proto::guild::GuildFlowerRankingInfo;
using Utils::UI::OpenUI;

// Tells when the next chest lies in the hall. Hidden once the day's chests have been taken.
class MainGuildBox : public GameComponent {
 public:
  void UpdateData() {
    const auto due = Global<GuildSquare>().NextChestAt();
    if (!due) return Hide();
    Show();
    const bool waiting = Utils::TimeHelp::CurTime() < *due;
    effect->SetActive(!waiting);
    SetObjActive(TimeLabel, waiting);
    if (waiting) TimeLabel->SetCountDown(*due, {this, &MainGuildBox::UpdateData});
  }

  Ref<Object> effect;
  Ref<CountdownCommon> TimeLabel;
  DESCRIBE(effect, TimeLabel)
};
REGISTER(MainGuildBox);

// The statue of one of the members who got the most flowers.
class MainGuildFlowerRank : public GameComponent {
 public:
  void SetData(const GuildFlowerRankingInfo& member) {
    Spawn(spineRoot->LoadRoleUIModelASync(engine::ParseOr0(member.role_id()), member.role_skin()));
    SetTextEx(namelabel, Plain(member.name()));
  }

  Ref<ModelHolder> spineRoot;
  Ref<Label> namelabel;
  DESCRIBE(spineRoot, namelabel)
};
REGISTER(MainGuildFlowerRank);

class MainGuildPage : public BaseMainPage {
 public:
  Task<bool> Prepare() override;
  void ShowPage() override {
    BaseMainPage::ShowPage();
    Global<Guild>().OnGuildDataChangeEvent.Add(this, &MainGuildPage::OnGuildDataUpdate);
    Global<GuildMarket>().GuildAuctionData.Changed.Add(this, &MainGuildPage::RefreshMasks);
    Global<ServerConnection>().Renewed.Add(this, &MainGuildPage::Renew);
    InitData();
  }

  void OnClickEnterGuildScene() { Utils::Game::EnterGuildScene(); }
  void OnClickFightBoss();
  Task<> OnClickGuildDetails();
  void OnClickShop() { OpenUI("UIGuildShop"); }
  void OnClickAution() {
    if (Admitted()) OpenUI("UIGuildAuction");
  }
  void OnClickTask() { OpenUI("UIGuildTask"); }
  void OnClickContribute() { OpenUI("UIGuildContribute"); }
  void OnClickHelp() { HelpPage->SetActive(true); }
  void OnCloseHelp() { HelpPage->SetActive(false); }

  Ref<JoinGuildPage> JoinGuild;
  Ref<Object> home, HelpPage;
  Ref<UIGuildBaseInfo> GuildInfo;
  Ref<MainGuildBox> guildBox;
  std::vector<Ref<MainGuildFlowerRank>> rankRoot;  // in rank order
  std::vector<Ref<Object>> GuildMasks;             // cover what a newcomer cannot use yet
  DESCRIBE(JoinGuild, home, GuildInfo, rankRoot, guildBox, HelpPage, GuildMasks)
  ACTIONS(OnClickEnterGuildScene, OnClickFightBoss, OnClickGuildDetails, OnClickShop, OnClickAution,
          OnClickTask, OnClickContribute, OnClickHelp, OnCloseHelp)

 private:
  static bool IsShowGuildMask() { return !Global<GuildMarket>().AuctionIsOpen(); }
  static bool Admitted();  // shows a toast when the masks are up
  void InitData();
  void Renew();
  void OnGuildDataUpdate();
  Task<> FindAnew();
  void RefreshUI();
  void RefreshMasks();
  Task<> CreateStatueHeroes();

  std::string shown_guild_;  // its id; empty while the list shows
};
REGISTER(MainGuildPage);

// Before the page shows: his guild as it is now, or those that he could join.
static Task<bool> LoadPage() {
  if (!co_await Utils::Game::OpenGuildUI()) co_return false;
  co_return Global<Guild>().InGuild() || co_await Global<Guild>().RpcGuildSearch("", false, false);
}

Task<bool> MainGuildPage::Prepare() { return LoadPage(); }

void MainGuildPage::InitData() {
  shown_guild_ = Global<Guild>().GuildInfo->id();
  JoinGuild->Hide();
  home->SetActive(Global<Guild>().InGuild());
  if (!Global<Guild>().InGuild()) {
    JoinGuild->Show();
    return JoinGuild->InitData();
  }
  RefreshUI();
  Spawn(CreateStatueHeroes());
}

void MainGuildPage::Renew() {
  if (!object().Active()) return;
  InitData();
  if (!Global<Guild>().InGuild()) Spawn(FindAnew());
}

// The guilds that were found before the page showed may be out of date by now.
Task<> MainGuildPage::FindAnew() {
  const bool found = co_await Global<Guild>().RpcGuildSearch("", false, false);
  if (found) JoinGuild->UpdateJoinList();
}

// Joining, founding and leaving all arrive here as a record with another id.
void MainGuildPage::OnGuildDataUpdate() {
  if (!object().Active()) return;
  if (Global<Guild>().GuildInfo->id() != shown_guild_) return Renew();
  if (Global<Guild>().InGuild()) RefreshUI();
}

void MainGuildPage::RefreshUI() {
  GuildInfo->InitData();
  guildBox->UpdateData();
  RefreshMasks();
}

void MainGuildPage::RefreshMasks() {
  for (const auto& mask : GuildMasks) mask->SetActive(IsShowGuildMask());
}

Task<> MainGuildPage::CreateStatueHeroes() {
  const auto ranking = co_await Global<GuildSquare>().RpcGuildFlowerRanking();
  for (int i = 0; i < std::ssize(rankRoot); ++i) {
    const bool taken = ranking && i < ranking->list_size();
    rankRoot[size_t(i)]->SetData(taken ? ranking->list(i) : GuildFlowerRankingInfo());
  }
}

bool MainGuildPage::Admitted() {
  if (IsShowGuildMask()) Utils::UI::OpenUITips("NewJoinGuild", true);
  return !IsShowGuildMask();
}

void MainGuildPage::OnClickFightBoss() {
  if (!Admitted()) return;
  if (Global<GuildRaid>().HasEnded()) return Spawn(Utils::Game::OpenGuildBossUI());
  OpenUI("UIGuildBoss");
}

// After a failure the screen shows the record that is held.
Task<> MainGuildPage::OnClickGuildDetails() {
  co_await Global<Guild>().RpcGuildInfo();
  OpenUI("UIGuildHall");
}

struct DataUIGuild {};

class ControllerUIGuild : public IUIDisplayDataController<DataUIGuild> {
  Task<> OnInitDisplayData() override { co_await LoadPage(); }
};

class UIGuild : public UIDisplay<DataUIGuild> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-7");
    GuildPage->ShowPage();
  }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<MainGuildPage> GuildPage;
  DESCRIBE(GuildPage)
};
SCREEN(UIGuild);
