#include "app/hub/login_batch.h"

#include "app/game_constants.h"
#include "app/hub/day_change.h"
#include "app/hub/login_report.h"
#include "app/hub/push_table.h"
#include "app/hub/user_storage.h"
#include "app/init_controller.h"
#include "app/standalone_game.h"
#include "data/core/server_time.h"
#include "data/equipment/equipment.h"
#include "data/levels/levels.h"
#include "data/machines/mecha_chips.h"
#include "data/offers/purchases.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/social/invitations.h"
#include "data/social/notifications.h"
#include "engine/services/settings.h"
#include "errors.pb.h"
#include "framework/build_settings.h"
#include "framework/error_upload.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "platform/mini_game.h"
#include "platform/sdk_receive.h"
#include "platform/store_products.h"
#include "sdk.pb.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/time_help.h"

namespace {

constexpr int kEnoughAnswers = 23;  // of the counted loads
constexpr double kPatience = 15;    // real seconds in which a load may be lost and asked again
// Real seconds until a reading that failed is repeated; they double up to the longest.
constexpr double kReadAgainPause = 5, kLongestPause = 30;
constexpr double kBetweenLosses = 180;  // seconds from one reading to the next, while nobody plays

// Those of today, which from now on are kept true.
std::vector<LoginLoad> AddDueLoads() {
  std::vector<LoginLoad> loads = LoginLoads();
  std::erase_if(
      loads, [](auto& load) { return load.function && !Global<Functions>().ConditionPass(*load.function); });
  for (const LoginLoad& load : loads)
    Global<Loads>().Add({{load.id, load.payload}, load.store}, load.how == LoginLoad::kAwaited);
  return loads;
}

Ref<InitController> Session() { return ClientEntry::initController(); }

}  // namespace

void LoginBatch::Start() {
  Session()->Received.Add(Owner(*this), BindReceivedNotification);
  Global<ServerConnection>().Recovered.Add(this, &LoginBatch::Recover);
  Global<ServerConnection>().Unanswered.Add(this, &LoginBatch::CatchUp);
  Global<ServerConnection>().Renewed.Add(this, &LoginBatch::RegisterForPushes);
  App::State<ServerErrors>().Refused.Add(Owner(*this), [this](int code) {
    if (code == proto::errors::AlreadyRecieved) Renew();  // on another device
  });
  Global<Functions>().OnFuncUnLockEvent.Add(Owner(*this), [this] { Spawn(LoadOpened()); });
}

bool LoginBatch::LoggedIn() const { return !Global<PlayerAccount>().User->Id.empty() && !Running(); }

void LoginBatch::Renew() { Spawn(RenewIn(0)); }

// Pushes were missed. But a line that keeps breaking must not make an idle game read all the time.
void LoginBatch::Recover() {
  const double wait = kBetweenLosses - double(Now().unix_ms - *read_at_) / 1000;
  Spawn(RenewIn(Global<ServerConnection>().pressed ? 0 : std::max(0.0, wait)));
}

// The server may have executed the call, and the screens would go on offering what has been claimed or
// bought. But each reading makes the game send calls by itself, and one that is never answered would lead to
// the next reading: these keep a growing distance.
void LoginBatch::CatchUp(bool pressed) {
  if (pressed) return Renew();
  if (*renew_at_ < kNever) return;  // one is due
  const double before = std::exchange(*unanswered_at_, Now().real);
  if (Now().real > before + 2 * Loads::kLongestPause) *distance_ = Loads::kFirstPause;  // it was quiet
  Spawn(RenewIn(*distance_));
  *distance_ = Loads::Longer(*distance_);
}

Task<> LoginBatch::RenewIn(double seconds) {
  if (Global<PlayerAccount>().User->Id.empty()) co_return;
  *renew_at_ = std::min(*renew_at_, Now().real + seconds);
  *pause_ = kReadAgainPause;
  if (*renewing_) co_return;
  const BusyScope busy(*renewing_);
  while (*renew_at_ < kNever) {
    while (Running() || Now().real < *renew_at_) co_await NextStep();
    *renew_at_ = kNever;
    const bool done = co_await ReadAgain();
    if (done) *read_at_ = Now().unix_ms;
    if (done || Session()->NetState() != DisconnectState::Normal) continue;  // the next Recovered calls
    *renew_at_ = std::min(*renew_at_, Now().real + *pause_);
    *pause_ = std::min(*pause_ * 2, kLongestPause);
  }
}

void LoginBatch::LoadData() {
  App::State<Features>().BeginLogin();
  Global<LocalSave>().Load(Session()->connection().Account.User.Id);
  ChannelLogic::SetShuShuUserProperties("block_state", "正常", "user_set");
  if (App::State<BuildSettings>().Standalone) return;
  *Global<ServerConnection>().requestInitData = true;
  App::State<engine::Settings>().Set("WallLord_Item_key", "");  // its boxes are new again
  Spawn(InitUser());
}

Task<> LoginBatch::InitUser() {
  auto prices = ChannelLogic::QueryGoogleProduct();
  std::string why;
  try {
    TakeUser(Session()->connection().Account.User);
    const bool known = co_await RpcServerInfo(true);
    if (!known) throw std::runtime_error("the server does not tell the time");
    Global<DayChange>().Begin();
    ChannelLogic::SetUserid(Global<PlayerAccount>().User->Id);
    Global<ServerStorage>().InitHeadIconData();
    Global<Wallet>().updateWallet(Session()->connection().Account.Wallet);
    co_await GetAllData();
    Global<LocalSave>().BelongTo(Global<PlayerAccount>().UserInfo->create_time());
    if (Global<ServerStorage>().DayIsOld()) Global<ServerStorage>().ClearDay();
    if (Global<ServerStorage>().StorageData->TestAccount) ChannelLogic::CloseMaidian();
    co_await ReadBelongings();
  } catch (const std::exception& e) {
    why = e.what();
  }
  if (!why.empty()) co_return Fail(why);
  for (auto& load : AddDueLoads()) {
    const bool awaited = load.how == LoginLoad::kAwaited;
    Task<> loading = Load(std::move(load));  // starts at once
    if (awaited) co_await loading;
  }
  co_await prices;
  *requestInitFuncOver = true;
}

Task<> LoginBatch::ReadBelongings() {
  co_await Global<Equipment>().InventoryEquipStorageRead();
  co_await Global<MechaChips>().RpcAllMechaChip();
}

Task<> LoginBatch::LoadOpened() {
  co_await NextStep();  // a login ends in the step in which it opens the functions
  if (!LoggedIn()) co_return;
  for (LoginLoad& load : LoginLoads())
    if (load.function && !Global<Loads>().Has({load.id, load.payload}) &&
        Global<Functions>().ConditionPass(*load.function))
      Spawn(LoadOpened(std::move(load)));
}

// Only the record tells whether there is something behind the function's entry.
Task<> LoginBatch::LoadOpened(LoginLoad load) {
  const bool loaded = co_await Global<Loads>().Load({{load.id, load.payload}, load.store});
  if (loaded) Global<Functions>().RefreshFuncUnlock.Raise(*load.function, 0);
}

// The player may run it all again.
void LoginBatch::Fail(const std::string& why) {
  LogWarning("login: " + why);
  *Global<ServerConnection>().requestInitData = false;
  EndLife();  // what still loads
  Session()->AskToReconnect();
}

// A refused load costs its feature the content, and nothing else. One that nobody answers is asked again: the
// player must not enter and find that all he had is gone.
Task<> LoginBatch::Load(LoginLoad load) {
  const double latest = Now().real + kPatience;
  for (;;) {
    std::exception_ptr failure;
    bool lost = false, may_come_later = false;
    try {
      co_await AskAndReadOrThrow({{load.id, load.payload}, load.store});
    } catch (const gameserver::Failure& f) {
      lost = f.kind != gameserver::Failure::Refused;
      may_come_later = !RefusedByRule(f);
      if (f.kind != gameserver::Failure::Transport) failure = std::current_exception();
    } catch (const std::exception&) {
      failure = std::current_exception();
    }
    if (lost && Running() && Now().real > latest) co_return Fail(load.id + " is not answered");
    if (failure) ProcessServerException({load.id, load.payload}, failure);
    if (lost && Now().real <= latest) {
      co_await RealDelay(1);
      continue;
    }
    if (may_come_later) Global<Loads>().Missed({load.id, load.payload});
    break;
  }
  if (load.how != LoginLoad::kAside) ++*answered_;
}

void LoginBatch::UpdateWaitRequestData() {
  if (!Running() || !*requestInitFuncOver || *answered_ < kEnoughAnswers) return;
  auto& milestones = Global<ServerStorage>().MaiDianStorageData;
  const bool first = !milestones->sendNewUser;
  Guard("login report", [&] { ReportLogin(first); });  // whatever becomes of it, he plays
  if (first) {
    milestones->sendNewUser = true;
    milestones.Save();
  }
  auto& save = Global<LocalSave>();
  save->lastLoginTime = Utils::TimeHelp::CurTime();
  save.Save();
  App::State<engine::Settings>().Set(GameConstants::LocalLoginTag, 1);
  Global<GameSession>().gameData->LastPlayerLevel = int32_t(Global<Wallet>()->level);
  Guard("functions", [] { Global<Functions>().InitFunction(); });
  Global<RedDotManage>().InitRedDotDict();
  Global<Purchases>().DeliverUnfinished();
  *Global<ServerConnection>().requestInitData = false;
  if (App::State<SDKConst>().FireBaseFCMToken.empty()) ChannelLogic::GetFirebaseFCMToken();
  RegisterForPushes();
  FollowInvitation();
  ChannelLogic::ChcekInviteStateWhenEnter();
  Spawn(EnterGame());
  Session()->entering.reset();
}

// The host may tell both before the login or after it: whatever comes last calls these.
void LoginBatch::RegisterForPushes() {
  const std::string& token = App::State<SDKConst>().FireBaseFCMToken;
  if (LoggedIn() && !token.empty()) Spawn(Global<Notifications>().RpcFireBaseClientToken(token));
}
void LoginBatch::FollowInvitation() {
  if (LoggedIn() && !App::State<MiniGame>().sharer.token.empty())
    VerifyShareBeInvite(Global<PlayerAccount>().User->Id);
}

Task<> LoginBatch::EnterGame() {
  const Overlay overlay;
  if (!beginPlot() && FirstFight) {
    // Noted first: whatever becomes of the battle, the next way leads to the main scene.
    auto& storage = Global<ServerStorage>().StorageData;
    storage->beginPlot = true;
    storage.Save();
    Global<LocalSave>()->Levelid = 1;
    Guard("first fight report", ReportFirstFight);
    const bool fights = co_await FirstFight();
    if (fights) co_return;
  }
  EnterMain.Raise();
}

bool LoginBatch::beginPlot() const {
  if (App::State<BuildSettings>().Plot) return false;
  const auto& level = *Global<Levels>().LevelInfo;
  return level.level_now() > 1 || level.level_last() > 0 || Global<LocalSave>()->beginPlot ||
         Global<ServerStorage>().StorageData->beginPlot;
}

void LoginBatch::TakeUser(const gameserver::User& user) {
  *Global<PlayerAccount>().User = user;
  ErrorUpload::SetPlayer(user.Id, StandaloneGame::Instance().countryCode);
  Global<PlayerAccount>().UserUpdate.Raise(user);
}

void LoginBatch::ReadAccount() { Spawn(FetchAccount()); }
Task<gameserver::Account> LoginBatch::FetchAccount() {
  const GameConnection from = Session()->connection();
  gameserver::Account account = co_await from.Client->GetAccount(from.Session);
  TakeUser(account.User);
  co_return account;
}

Task<bool> LoginBatch::ReadAgain() {
  try {
    for (bool taken = false; !taken;) {
      const int64_t changes = Global<Wallet>().Changes();
      const gameserver::Account account = co_await FetchAccount();
      taken = Global<Wallet>().TakeAnswer(account.Wallet, changes);
    }
    Global<Wallet>().RefreshWalle();
    co_await ReadBelongings();
    co_await ReadServerRecords();
    AddDueLoads();
    co_await Global<Loads>().ReadAll();
  } catch (const gameserver::Failure& failure) {
    LogWarning(std::string("reading the player again: ") + failure.what());
    co_return false;
  }
  Global<ServerConnection>().pressed = false;
  Global<ServerConnection>().Renewed.Raise();
  co_return true;
}

void LoginBatch::WhenEnerGameRequest() {
  Spawn(Global<Invitations>().RpcLoginSyncCity());
  for (const int32_t type : {kProvinceRanking, kCityRanking}) Spawn(Global<Invitations>().RpcCityRank(type));
}
