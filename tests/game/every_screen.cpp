#include "game/every_screen.h"

#include <filesystem>

#include "data/core/server_connection.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild.h"
#include "data/heroes/hero_actions.h"
#include "data/machines/mecha_chips.h"
#include "data/player/rewards.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "engine/services/forms.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input_field.h"
#include "engine/ui/press.h"
#include "engine/ui/scroll.h"
#include "engine/ui/toggle.h"
#include "framework/build_settings.h"
#include "game/player_habits.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "localserver/handbook.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/machines/pet_screens.h"
#include "user.pb.h"
#include "util/contains.h"

namespace {

// They close by themselves within a moment.
constexpr std::string_view kFleeting[] = {
    "UIGuide", "UIAwardAnimation", "UIAutoSyn",      "UIPrivilegeLevelUp",
    "UITips",  "UINewChapter",     "UINewFuncUnlock"};

// They have nothing that closes them: they lead on into the game, wait for a choice or leave by themselves.
constexpr std::string_view kWithoutExit[] = {
    "UIMain", "UIAccountLogin", "UIBeginingPlot", "UIIntensifierDraw", "UIRollingAnnouncement", "UITips"};

constexpr std::string_view kNeverPressed[] = {
    // They end the game, change its language or give something up for good.
    "UIGM", "UIMain*OnClickBattle", "UISetup*anguage", "UISetup*OnClickQuitLogic", "UISetup*OnClickLoginout",
    "UISetup*OnReqairAbnormal", "UISetup*OnClickAccountDelete", "UIAccountDeletionMsg*OnClickDelete",
    "UITermsService*OnClickReject", "UIPetChip*OnClickUpgradeBtn", "UIAccountLogin", "UITestPurchase",
    // Their screens open here without what they belong to: the main screen, a guild's hall, a way through the
    // ruins, a box or a hero that was bought, a piece in the bag, a battle.
    "UIGuildTask*OnClickTask", "UIGuildScene", "UISearchGuild", "UIGuildJoin",
    "UIGuildSimpleInfo*OnClickCopy", "UIExploreShop", "UIRuinsMap", "UIOpenBox*OnClickBuy",
    "UIShowRecruit*OnClickRepurchaseBtn", "UIItemBoxOptional", "UINewEquipTips*OnClickPuton",
    "UIIntensifierDraw",
    // The only prize of a round, a draw that still runs, a list that ends with its last pack.
    "UIRechargeRebates*OnMin", "UILuckyDraw*OnClickTurnOne", "UILuckyDraw*OnClickFree",
    "UIDragonTreasureChooseReward*OnClickSelect", "UILimitedPacksList*OnClickEntryBtn"};

// Records that screens and red dots read although nothing has loaded them.
constexpr std::string_view kNeverLoaded[] = {
    // The server has none before something is in it.
    "Held<proto::user::BuyGoodInfo>", "Held<proto::user::GiftBags>", "Held<proto::user::MonthCards>",
    "Held<proto::user::SignInAward>", "Held<proto::user::UserFrunds>",
    // Only for the leader of a guild, after a search, in the guild's hall, on a phone.
    "Held<proto::guild::GuildApplyListRes>", "Held<proto::guild::SearchGuildRes>",
    "Held<proto::guild::GuildSquareRes>", "Held<proto::user::TopicInfo>",
    "Held<proto::inventory::LabDatas>"};  // no screen shows the lab

// Screens of activities that do not run on the first day of the calendar (the table ActivityList), and the
// daily sign-in.
struct LaterLook {
  int day;
  std::string_view prefix;  // of the screens' names
  std::any parameter{};     // in place of the sample
};
const LaterLook kLaterLooks[] = {
    {5, "UIFestivalActivity"},
    {5, "UITotalRecharge"},
    {12, "UITask"},
    {12, "UIWheelDraw"},
    {12, "UINewActivity",
     Utils::UIParameter::UINewActivity{.actType = Const::TableDefine::ActivityType::PayGacha}},
    {19, "UIFestivalActivity"},
    {19, "UIDragonTreasure"},
    {19, "UIBlindBox"},
};

// The game as a store sells it, on a phone that shows every video and signs nobody in.
void PlayOn(const char* channel) {
  engine::ReadText(engine::TypeOf<PlatformType>(), &App::State<BuildSettings>().platfrom, channel);
  App::State<engine::Device>().native = [](const engine::NativeCall& call) {
    const auto answer = [](const char* message, const char* text) {
      engine::Fire(engine::NativeMessage{"SDKReceive", message, text});
    };
    if (call.method == "Login") answer("ThirdLoginResult", "");
    if (call.method == "LoadRewardVideo") answer("PlayVideoSuccess", "0.01");
  };
}

}  // namespace

void EveryScreen::WalkThrough() {
  constexpr int kLevel = 27;
  const char* only = std::getenv("SCREEN");
  std::vector<const UISystemRegist*> screens;
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next)
    if (!IsLeftOut(*screen) && (!only || screen->name.starts_with(only))) screens.push_back(screen);
  game.MakeRich(kLevel);
  StartOnDay(0);
  SettleIn();
  StartOnDay(1);
  Browse();
  for (const auto* screen : screens) {
    const auto waits = [&](const LaterLook& look) {
      return screen->name.starts_with(look.prefix) && !look.parameter.has_value();
    };
    if (std::ranges::none_of(kLaterLooks, waits)) Open(*screen, {}, std::string(screen->name));
  }
  for (const auto& [day, prefix, parameter] : kLaterLooks) {
    if (game.Day() <= day) StartOnDay(day);
    for (const auto* screen : screens)
      if (screen->name.starts_with(prefix))
        Open(*screen, parameter, std::string(screen->name) + std::to_string(day));
  }
  for (const std::string& blemish : blemishes) ADD_FAILURE() << blemish;
}

// The random player looks at the battle's own screen.
bool EveryScreen::IsLeftOut(const UISystemRegist& screen) {
  return screen.name.starts_with("UIExample") || screen.name.starts_with("UITicking") ||
         screen.name == "UIBattle";
}

bool EveryScreen::IsFleeting(std::string_view screen) { return Contains(kFleeting, screen); }

void EveryScreen::StartOnDay(int day) {
  StartAt(WholeGame::kFirstMidnight + day * WholeGame::kDay + 12 * WholeGame::kHour);
}

void EveryScreen::StartAt(int64_t time) {
  game.Restart(time);
  App::State<BuildSettings>().GM = App::State<BuildSettings>().SkipGuide = true;
  WaitForMainScene();
  if (const char* channel = std::getenv("CHANNEL")) PlayOn(channel);
}

void EveryScreen::WaitForMainScene() {
  ASSERT_TRUE(game.Until([&] { return game.InMainScene(); }, 30));
  game.Play(2, kStep);
}

void EveryScreen::SettleIn() {
  using namespace proto::inventory;
  constexpr const char* kOpenGuild = "100101";
  constexpr int32_t kHeroes[] = {501002, 501003, 501004, 501005, 501006}, kHeroLevels = 8;
  const auto done = [](auto task) { EXPECT_TRUE(engine::Finish(std::move(task), kStep)); };
  done(Global<Guild>().RpcGuildApplyJoin(kOpenGuild));
  game.OnServer([&](localserver::CallContext& call) {
    for (const int32_t hero : kHeroes) localserver::Grant(call, {{hero, 1}}, "Test");
    proto::user::BattleDetail battle;  // with all weapons; half of them he has entered in his handbook
    for (const auto& entry : Utils::Table::LoadAll<DRGuideList>())
      (*battle.mutable_weapon())[std::to_string(entry.MainId)] = 1;
    localserver::RecordHandbook(call, battle);
    for (auto& [id, entry] : *call.player.Change<HandBookList>().mutable_skill()->mutable_list())
      entry.set_active(engine::ParseOr0(id) % 2 == 0);
  });
  game.Play(1, kStep);
  done(SendHeroAction(ROLE_BATTLE, kHeroes[0]));
  for (int level = 0; level < kHeroLevels; ++level) done(SendHeroAction(ROLE_UPGRADE, kHeroes[0]));
  auto& equipment = Global<Equipment>();
  for (const auto& [part, slot] : std::map(Global<EquipSlots>().slotData()))
    if (const auto pieces = equipment.GetAllPartEquipData(part); !pieces.empty())
      done(equipment.RpcUseEquip(pieces.back()->uid));
  done(Global<EquipSlots>().Rpcrpc_intensify_equip(1, true));
  for (int slot = 0; slot < 2; ++slot) {
    const auto [machine, chip] = SampleChip(false);
    done(Global<MechaChips>().ReqInstallChip(machine, chip, "", slot));
  }
}

void EveryScreen::Browse() {
  auto& guild = Global<Guild>();
  ASSERT_TRUE(engine::Finish(guild.RpcGuildSearch("", false), kStep));
  guild.CurGuildSimpleInfo.Store(guild.AllGuilds->list(0));
  *Global<WallLords>().CurChooseLordID = DefaultWallLord()->Id;
}

void EveryScreen::Open(const UISystemRegist& screen, const std::any& parameter, const std::string& picture) {
  const std::string name(screen.name);
  reopen_ = [&] {
    Utils::UI::CloseAll();
    game.Play(0.2, kStep);
    game.complaints.clear();
    Utils::UI::OpenUI(name, parameter.has_value() ? parameter : screen.sample());
    game.Play(std::getenv("SHOTS") ? 4 : 1.5, kStep);  // pictures wait for the animations
    if (name != kAnnouncement) CloseAnnouncements();
  };
  tabs_.clear();
  reopen_();
  for (const Widget& widget : ReachableWidgets())  // it may open on another tab when this one is done
    if (const auto* toggle = widget.object()->Find<engine::Toggle>();
        IsTab(widget) && toggle && toggle->IsOn())
      tabs_.push_back(NameOnce(widget));
  EXPECT_TRUE(Utils::UI::IsOpen(name) || Contains(kFleeting, name) || MayBeSoldOut(name)) << name;
  EXPECT_EQ(Utils::UI::IsOpen("UIMessageBox"), name == "UIMessageBox") << name;
  if (App::State<engine::Resources>().Find(name).empty()) Note(name + " has no template");
  Look(picture);
  LookInside(picture);
  reopen_();
  Global<ServerConnection>().Renewed.Raise();  // it follows records that have been read again
  game.Play(0.1, kStep);
  for (const auto& line : game.complaints) Note(name + " logs " + line.text);
  if (!Contains(kWithoutExit, name) && !Leave(name)) Note(name + " has no way out");
  for (const std::string& record : App::State<Features>().ReadUnloaded())
    if (!Contains(kNeverLoaded, record))
      Note(record + " is read, but nothing has loaded it: app/hub/login_loads.cpp lacks a row");
}

bool EveryScreen::Leave(const std::string& screen) {
  constexpr size_t kMostTaps = 30;  // a box of ten prizes may lie over it
  constexpr Vec2 kLeftEdge{-365, 0};
  for (size_t taps = 0; taps < kMostTaps && Utils::UI::IsOpen(screen); ++taps) {
    auto ways = ReachableWidgets();
    std::erase_if(ways, [](const Widget& widget) { return InterestIn(widget) != Interest::Leave; });
    if (ways.empty())
      engine::TapAt(kLeftEdge);
    else
      ways[taps % ways.size()].Tap();
    game.Play(0.6, kStep);
  }
  const bool left = !Utils::UI::IsOpen(screen);
  if (!game.InMainScene()) WaitForMainScene();  // a battle's result loads it anew
  return left;
}

void EveryScreen::Note(const std::string& blemish) {
  if (blemishes.insert(blemish).second && std::getenv("TRACE")) std::printf("! %s\n", blemish.c_str());
}

void EveryScreen::Look(const std::string& name) {
  for (const Shape& shape : {kTallPhone, kTablet, kPhone}) {
    game.Resize(shape);
    game.Play(2 * kStep, kStep);  // lists and layouts follow
    for (const std::string& blemish : Blemishes()) Note(blemish + shape.name);
    game.Picture(name + "_" + engine::NameOf(GetParam()));
  }
  auto faint = UnreadableWords(game.Camera());
  if (!faint.empty()) {
    game.Play(3, kStep);  // a toast or a falling prize may have covered them
    faint = UnreadableWords(game.Camera());
  }
  for (const std::string& words : faint) Note(words);
  for (const auto& line : std::exchange(game.complaints, {})) Note(name + " logs " + line.text);
}

void EveryScreen::LookInside(const std::string& screen) {
  const auto screens = OpenScreens();
  std::set<std::string> pressed, chosen;
  int pictures = 0;
  while (true) {
    if (screen == "UIMain") ClosePopUps();
    if (screen != kAnnouncement) CloseAnnouncements();
    for (int wait = 0; wait < 5 && ReachableWidgets().empty(); ++wait) game.Play(1, kStep);
    if (OpenScreens().size() > screens.size()) ComeBack(screens);  // a draw shows its prizes late
    auto widgets = ReachableWidgets();
    std::erase_if(widgets, [&](const Widget& widget) {
      return IsExit(widget) || IsNeverPressed(widget) ||
             (IsTab(widget) ? chosen : pressed).contains(NameOnce(widget));
    });
    if (widgets.empty()) return;
    const auto noTab = std::ranges::find_if_not(widgets, IsTab);  // tabs come last
    const std::string name = NameOnce(noTab == widgets.end() ? widgets.front() : *noTab);
    // Of a list's cells it is the last one, since the first is often chosen already.
    const Widget next = *Find(name);
    const std::string picture = screen + "-" + std::to_string(++pictures);
    if (!IsTab(next)) {
      pressed.insert(name);
      PressAndReturn(next, picture);
      continue;
    }
    chosen.insert(name);
    pressed.clear();  // what stays in view may lead to this very tab
    Choose(next);
    next.Tap();
    game.Play(1, kStep);
    Look(picture);
  }
}

void EveryScreen::PressAndReturn(const Widget& widget, const std::string& picture) {
  if (Global<Rewards>().JustClosed()) game.Play(1, kStep);  // what lay under the award does not react yet
  const std::string name = widget.Name();
  const bool grey = widget.IsGrey();
  const auto screens = OpenScreens();
  const auto exits = Exits();
  const size_t face = Face();
  const size_t layout = Face(false);
  const auto scrolled = ScrolledPlaces();
  game.link->sent.clear();
  auto& device = App::State<engine::Device>();
  device.calls.clear();  // such as a web page
  if (std::getenv("TRACE")) std::printf("%s %s\n", picture.c_str(), name.c_str());
  widget.Tap();
  game.Play(0.01, 0.01);
  bool answered = grey || face != Face();
  game.Play(1, kStep);
  answered |= !game.link->sent.empty() || !device.calls.empty() || HasToast() ||
              scrolled != ScrolledPlaces() || layout != Face(false) || screens != OpenScreens() ||
              exits != Exits();
  if (answered) {
    silent_.clear();
  } else {
    // Where several have the same handler, one may be chosen already.
    const std::string handler = widget.Screen() + widget.Handler();
    const auto widgets = ReachableWidgets();
    const auto other = std::ranges::find_if(widgets, [&](const Widget& w) {
      return w.Screen() + w.Handler() == handler && w.object() != widget.object();
    });
    if (other != widgets.end() && std::exchange(silent_, handler) != handler)
      return PressAndReturn(*other, picture);
    Note(name + " does nothing when it is pressed");
  }
  const auto screensNow = OpenScreens();
  const auto exitsNow = Exits();
  const bool panel = screensNow == screens && !std::ranges::includes(exits, exitsNow);
  if (panel || screensNow.size() > screens.size()) {
    if (panel || IsNew(screens, screensNow)) Look(picture);
    PressBackKey();
    game.Play(0.6, kStep);
    const size_t left = OpenScreens().size();
    if (panel && left < screens.size())
      Note(name + " opens a panel, and the back key closes the whole screen");
    else if (panel && Exits() == exitsNow)
      Note(name + " opens a panel that the back key does not close");
    else if (!std::ranges::includes(OpenScreens(), screens))
      Note(name + " opens a window, and the back key closes the screen below");
  }
  ComeBack(screens);
}

void EveryScreen::ComeBack(const std::multiset<std::string>& screens) {
  for (int taps = 0; taps < 6 && OpenScreens().size() > screens.size(); ++taps) {
    PressBackKey();
    game.Play(0.6, kStep);
  }
  if (game.InMainScene() && OpenScreens() == screens) return;
  if (!game.InMainScene()) LeaveBattle();
  Reopen();
}

void EveryScreen::Reopen() {
  reopen_();
  for (const std::string& tab : tabs_)
    if (const auto widget = Find(tab)) {
      widget->Tap();
      game.Play(1, kStep);
    }
}

std::optional<Widget> EveryScreen::Find(const std::string& once) const {
  const auto widgets = ReachableWidgets();
  const auto found = std::find_if(widgets.rbegin(), widgets.rend(),
                                  [&](const Widget& widget) { return NameOnce(widget) == once; });
  return found == widgets.rend() ? std::nullopt : std::optional(*found);
}

// A tab takes the place of its neighbour.
void EveryScreen::Choose(const Widget& tab) {
  const std::string name = NameOnce(tab), row = name.substr(0, name.rfind('/'));
  std::erase_if(tabs_, [&](const std::string& other) { return other.starts_with(row + "/"); });
  tabs_.push_back(name);
}

bool EveryScreen::IsNew(const std::multiset<std::string>& before, const std::multiset<std::string>& now) {
  std::vector<std::string> opened;
  std::ranges::set_difference(now, before, std::back_inserter(opened));
  return std::ranges::any_of(opened, [&](const std::string& screen) {
    return screen == "UIMessageBox" || seen_.insert(screen).second;
  });
}

void EveryScreen::LeaveBattle() {
  StartAt(game.Time() + 1);
  game.GiveUpFight();
  Browse();
}

std::string EveryScreen::NameOf(const engine::Form& form) {
  return form.asset().substr(form.asset().rfind('/') + 1);
}

std::vector<Vec2> EveryScreen::ScrolledPlaces() {
  std::vector<Vec2> places;
  for (auto* area : App::State<engine::Scene>().interface().AllBelow<engine::ScrollArea>(false))
    places.push_back(area->Place());
  return places;
}

bool EveryScreen::HasToast() {
  const auto* toasts = App::State<engine::Forms>().Find("UITips");
  return toasts && !toasts->object().AllBelow<engine::Label>(false).empty();
}

std::multiset<std::string> EveryScreen::OpenScreens() {
  std::multiset<std::string> names;
  for (const auto* form : App::State<engine::Forms>().All())
    if (form->object().Active() && !Contains(kFleeting, NameOf(*form))) names.insert(NameOf(*form));
  return names;
}

bool EveryScreen::IsExit(const Widget& widget) {
  return InterestIn(widget) == Interest::Leave || widget.Handler().find("Close") != std::string::npos;
}

std::set<std::string> EveryScreen::Exits() {
  std::set<std::string> names;
  for (const Widget& widget : ReachableWidgets())
    if (IsExit(widget)) names.insert(widget.Path());
  return names;
}

size_t EveryScreen::Face(bool texts) {
  std::string all;
  App::State<engine::Scene>().interface().EachBelow([&](const Object& o) {
    if (!o.Active()) return false;
    if (const auto* label = o.Find<engine::Label>(); label && texts) all += label->text + '\n';
    if (const auto* image = o.Find<engine::Image>()) all += image->sprite.name + (image->grey ? "-" : "+");
    all += std::to_string(int(o.Size().y)) + '/';
    return true;
  });
  return std::hash<std::string>()(all);
}

bool EveryScreen::IsNeverPressed(const Widget& widget) {
  return std::ranges::any_of(kNeverPressed, [&](auto path) { return widget.Is(path); }) ||
         widget.object()->Find<engine::InputField>();
}

bool EveryScreen::IsTab(const Widget& widget) { return widget.IsTab() || widget.Is("UIMain*:OnClickButton"); }

std::string EveryScreen::NameOnce(const Widget& widget) const {
  return IsTab(widget) ? widget.Path() + widget.Words() : widget.Name();
}

void EveryScreen::CloseAnnouncements() {
  for (int most = 50; most > 0 && Utils::UI::IsOpen(kAnnouncement); --most) {
    Utils::UI::DeleteUI(kAnnouncement);
    game.Play(0.3, kStep);
  }
}

void EveryScreen::ClosePopUps() {
  for (int popUps = 0; popUps < 15; ++popUps) {
    Utils::UI::CloseAll("UIMain");
    game.Play(0.5, kStep);
  }
}
