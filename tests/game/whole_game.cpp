/*
 * Drives the complete client against an embedded server and compares what the two sides have
 * recorded. Each start builds a new app on the same data folder, listens to its log, puts a test
 * link between client and server, and only then begins the game. The app is replaced at every
 * restart, so a reference taken from its state must not be kept across one; the folder, the
 * complaints and the count of starts live on. Play advances the clock and restarts the app when
 * the game asks for it, and the waiting helpers are built on it. Server data is read and changed
 * directly, past the test link.
 */
#include "game/whole_game.h"

#include <set>

#include "app/init_controller.h"
#include "app/scene_procedures.h"
#include "app/start_procedures.h"
#include "data/equipment/equipment.h"
#include "data/equipment/hero_chips.h"
#include "data/levels/levels.h"
#include "data/machines/mecha_chips.h"
#include "data/player/local_save.h"
#include "data/player/wallet.h"
#include "data/tasks/tasks.h"
#include "data/tutorial/guide_component.h"
#include "engine/core/scene.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/render/screen.h"
#include "engine/render/snapshot.h"
#include "engine/ui/press.h"
#include "errors.pb.h"
#include "framework/client_entry.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "inventory.pb.h"
#include "localserver/server.h"
#include "localserver/wallet.h"
#include "protocol/messages.h"
#include "shots.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/wall_tables.h"
#include "tables/war_machine_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

constexpr int32_t kPlenty = 300, kPlentyOfMoney = 5'000'000, kPiecesOfAKind = 24;
constexpr int32_t kInGemHandbook = 2;  // DRItem::IsShow

// Calls that the client sends unchecked: the server judges what the player typed or can pay, and a toast
// tells him. These refusals are no faults; any other of the same call is one.
using enum proto::errors::err;
const std::pair<std::string, std::vector<proto::errors::err>> kLeftToTheServer[] = {
    {"rpc_active_redeem_code", {BadInput, OutDate, LevelNotEnough, AlreadyRecieved}},
    {"rpc_buy_energe", {TimesMaxLimit, GemNotEnough}},
    {"rpc_dragon_treasure_optional", {PreNotFinish, TimesMaxLimit}},
    {"rpc_gems_refine", {GoldNotEnough, CostNotEnough}},
    {"rpc_guild_apply_join_guild", {LevelNotEnough}},
    {"rpc_guild_auction_buy", {GemNotEnough}},
    {"rpc_guild_exchange", {CostNotEnough}},
    {"rpc_guild_leave", {NotAllowed}},  // a leader hands over first
    {"rpc_guild_rename", {DuplicateName}},
    {"rpc_intensify_equip", {GoldNotEnough, CostNotEnough, TimesMaxLimit}},
    {"rpc_invite_week_received", {PreNotFinish, AlreadyRecieved}},
    {"rpc_recruit_bind_code", {InvalidRecruitCode, NotBindRecruitCode, NotBindSelfCode}},
    {"rpc_rename", {InvalidName, IsCoolingDown, GemNotEnough}},
    {"rpc_ruins_reset", {GemNotEnough}},
    {"rpc_ruins_shop_buy", {CostNotEnough}},
    {"rpc_ruins_shop_refresh", {CostNotEnough}},
    {"rpc_upgrade_quality_equip", {GoldNotEnough, CostNotEnough}},
};

// The whole text must match: the call, "_", the code's number, "-" and the code's name, as in
// "rpc_guild_rename_" + number + "-DuplicateName". If the log's wording changes, these refusals
// count as complaints again.
bool IsLeftToTheServer(const std::string& warning) {
  for (const auto& [call, codes] : kLeftToTheServer)
    for (const auto code : codes)
      if (warning == call + "_" + std::to_string(code) + "-" + err_Name(code)) return true;
  return false;
}

template <class P>
bool In() {
  return dynamic_cast<P*>(App::State<engine::Procedures>().Current());
}

// Every few rows of a table, so that all parts and qualities are there.
template <class R>
void AddSome(IntMap& goods) {
  const auto& rows = Utils::Table::LoadAll<R>();
  // The stride keeps the choice to at most kPiecesOfAKind rows: 100 rows give 100 / 24 + 1 = 5, so
  // rows 0, 5, ... 95 are taken, 20 in all. Below 24 rows it is 1 and every row is taken; the + 1
  // also keeps the modulo from dividing by zero.
  const size_t stride = std::ranges::distance(rows) / kPiecesOfAKind + 1;
  size_t index = 0;
  for (const R& row : rows)
    if (index++ % stride == 0) goods.Set(row.Id, 3);
}

IntMap PlentyOfItems() {
  using Const::TableDefine::ItemType;
  IntMap goods;
  for (const DRItem& item : Utils::Table::LoadAll<DRItem>()) {
    // Gems get 0 to 3 pieces by their id, so that some are missing and some can be owned several
    // times: id 1001 gives 1, id 1004 gives 0.
    const bool is_gem = item.IsShow == kInGemHandbook;
    if (item.IsShow > 0 && (item.DropId == 0 || ItemType(item.Type) == ItemType::OptionalBox))
      goods.Set(item.Id, is_gem ? item.Id % 4 : kPlenty);
  }
  goods.Set(Const::GoldID, kPlentyOfMoney);
  goods.Set(Const::DiamondID, kPlentyOfMoney);
  goods.Set(Const::ExpID, 50'000);
  goods.Set(Const::EnergyID, kPlenty);
  return goods;
}

// Pieces are added here and not in PlentyOfItems(), so that Refill(), which uses the latter, does
// not pile up equipment and chips.
IntMap Riches() {
  IntMap goods = PlentyOfItems();
  AddSome<DREquipment>(goods);
  AddSome<DRAccessory>(goods);
  AddSome<DRChip>(goods);
  AddSome<DRWarChip>(goods);
  return goods;
}

template <class Pieces>
void AddUids(std::set<std::string>& uids, const Pieces& pieces) {
  for (const auto& [uid, piece] : pieces) uids.insert(uid);
}

// The tasks whose progress the client shows otherwise than the server counts it.
template <class Nodes>
void CompareTasks(const Nodes& here, const Nodes& there, std::string& found) {
  // The walk follows the server's nodes: a task that the client lacks is reported, one that only
  // the client has is not.
  for (const auto& [key, node] : there) {
    const auto* shown = Find(here, key);
    if (!shown || shown->id() != node.id() || shown->value() != node.value() ||
        shown->state() != node.state())
      found += " task " + node.id() + ";";
  }
}

void CompareTasks(localserver::CallContext& call, std::string& found) {
  const auto &here = *Global<Tasks>().TaskInfo, &there = call.player.Get<proto::task::TaskInfo>();
  // This leaves out every group, not just the daily tasks.
  if (Utils::TimeHelp::AnotherDay(here.daily_tasks().task_time())) return;  // loaded anew in a moment
  CompareTasks(here.daily_tasks().tasks(), there.daily_tasks().tasks(), found);
  CompareTasks(here.weekly_tasks().tasks(), there.weekly_tasks().tasks(), found);
  CompareTasks(here.achieve_tasks().tasks(), there.achieve_tasks().tasks(), found);
  // A group that the client does not hold at all is passed over; inside a group that it holds, a
  // missing task is a difference.
  for (const auto& [type, group] : there.common_tasks().task_info())
    if (const auto* shown = Find(here.common_tasks().task_info(), type))
      CompareTasks(shown->tasks(), group.tasks(), found);
  for (const auto& [type, page] : there.target_tasks().data())
    if (const auto* shown = Find(here.target_tasks().data(), type))
      CompareTasks(shown->nodes(), page.nodes(), found);
}

}  // namespace

// A variable that is set but does not start with a number makes stoll throw, which ends the test
// instead of quietly using the usual value.
int64_t EnvironmentOr(const char* name, int64_t usual) {
  const char* value = std::getenv(name);
  return value ? std::stoll(value) : usual;
}

WholeGame::WholeGame(uint64_t seed, engine::Language language) : seed_(seed), language_(language) {
  Restart(kFirstMidnight + 8 * kHour);
}

WholeGame::~WholeGame() = default;

// The old app must be gone before its successor opens the same folder. The snapshot goes before
// the app, in the order in which the members would be destroyed too.
void WholeGame::Restart(int64_t at, End present) {
  // The first start has no app to tell. After End::Killed the components get no OnQuit, so
  // whatever they would do there does not happen.
  if (app_ && present == End::Quit) App::State<engine::Scene>().Broadcast(&Component::OnQuit);
  snapshot_.reset();
  app_.reset();
  // Each start has a seed of its own that can be repeated: with seed_ 2 the third start gets 2 *
  // 1000 + 2 = 2002. Seeds of neighbouring games stay apart for 1000 starts.
  app_.emplace(engine::Launch{.seed = seed_ * 1000 + starts++, .unix_ms = at * 1000, .data = device_.path});
  auto& log = App::State<engine::LogBook>();
  log.quiet = !std::getenv("LOUD");
  // Added before StartGame(), so that complaints during loading and login are caught as well. The
  // handler is tied to the app's lifetime, the list it fills is not.
  log.Written.Add(app_->Lifetime(), [this](const engine::LogLine& line) {
    if (line.kind == engine::LogLine::kInfo) return;
    // A refusal is logged as an error, and then as a warning that names the call.
    if (line.kind == engine::LogLine::kWarning && IsLeftToTheServer(line.text)) {
      // Takes back the error half of the pair, but only if it is the latest entry; earlier
      // complaints stay.
      if (!complaints.empty() && complaints.back().text.starts_with("Err :")) complaints.pop_back();
      return;
    }
    complaints.push_back(line);
  });
  App::State<engine::Localization>().system = language_;
  localserver::Install();
  link = std::make_shared<TestLink>();
  // The embedded server's link has to be opened before Open is replaced. Afterwards Open returns
  // this TestLink, which would become its own inner link.
  link->inner = App::State<gameserver::Network>().Open({});
  App::State<gameserver::Network>().Open = [this](auto&) { return link; };
  Resize(shape_);
  Global<GuideComponent>().SwitchOn();
  StartGame();
}

// The old app is closed before its folder is replaced, so it can write nothing into the copy. As
// app_ is then empty, Restart() sends no OnQuit.
void WholeGame::TakeOver(const std::string& folder, int64_t at) {
  snapshot_.reset();
  app_.reset();
  std::filesystem::remove_all(device_.path);
  std::filesystem::copy(folder, device_.path, std::filesystem::copy_options::recursive);
  Restart(at);
}

// The same app lives on, unlike after Restart(): the time passes between the two notices, and then
// it carries on.
void WholeGame::LeaveAlone(int64_t seconds) {
  auto& device = App::State<engine::Device>();
  device.EnterBackground();
  app_->PassBy(double(seconds));
  device.LeaveBackground();
}

// Time is measured by the clock because a battle frame has its own length and ignores `step`. The
// last step may overshoot. `before` is read anew in each round and subtracted before a restart, so
// a new app's clock does not disturb the sum.
void WholeGame::Play(double seconds, double step) {
  while (seconds > 0) {
    const double before = Now().real;
    if (InBattle())
      app_->StepFrame();
    else
      app_->Step(step);
    seconds -= Now().real - before;
    if (app_->wish != App::Wish::Play) Restart(Time() + 1);
  }
}

// The condition is asked before each 0.1 s of play, so one that holds already costs no time. With
// no seconds left it returns false without asking.
bool WholeGame::Until(const std::function<bool()>& done, double seconds) {
  constexpr double kLook = 0.1;
  for (; seconds > 0; seconds -= kLook) {
    if (done()) return true;
    Play(kLook);
  }
  return false;
}

void WholeGame::GiveUpFight() {
  // The first box is declined and the second, which asks to confirm that, is accepted. Without a
  // box nothing is pressed and two seconds pass.
  for (const char* button : {"OnClickCancel", "OnClickOk"}) {  // "go on?", "sure?"
    if (Utils::UI::IsOpen("UIMessageBox")) engine::Press(button);
    Play(1);
  }
}

int64_t WholeGame::Time() const { return Now().unix_ms / 1000; }
// Whole days since the first midnight, plus one: the first start at 8:00 gives 28800 / 86400 = 0,
// hence day 1.
int WholeGame::Day() const { return int((Time() - kFirstMidnight) / kDay) + 1; }
bool WholeGame::InMainScene() const { return In<ProcedureMain>(); }
bool WholeGame::InBattle() const { return In<ProcedureBattle>(); }

// Also empty while a scene other than these two is running, so callers take an empty name to mean
// that the player cannot be looked up now.
std::string WholeGame::User() const {
  if (!InMainScene() && !InBattle()) return "";
  return ClientEntry::initController()->connection().Account.User.Id;
}

void WholeGame::OnServer(const std::function<void(localserver::CallContext&)>& how) {
  // Goes to the inner server itself, so delays and losses set on the link do not apply. The player
  // must be logged in, since User() picks whose data is changed.
  dynamic_cast<localserver::Server&>(*link->inner).Change(User(), how);
}

void WholeGame::MakeRich(int32_t level) {
  Until([this] { return !User().empty(); }, 30);
  OnServer([](auto& call) { localserver::Grant(call, Riches(), "Test"); });
  auto& levels = Global<Levels>();
  // Each call is finished before the next one is sent, so the server gets start and settlement in
  // pairs and in rising order.
  for (int32_t next = levels.LastPassLevelID(); next <= level; ++next) {
    proto::user::ArgLevelSettle result;
    result.set_level_now(next);
    result.set_victory(true);
    result.set_blood(80);
    engine::Finish(levels.RpcLevelStart(next), 0.02);
    engine::Finish(levels.RpcLevelSettle(result), 0.02);
  }
  levels.SetLevelid(level + 1);
  Global<LocalSave>()->beginPlot = true;
  Restart(Time() + 1);
}

void WholeGame::Refill() {
  constexpr int32_t kPartOfPlenty = 10;
  OnServer([](auto& call) {
    IntMap wanted = PlentyOfItems(), gone;
    wanted.Erase(Const::ExpID);  // each level would be announced
    // The unlock costs of all walls come on top of the usual plenty, so that a refill covers them
    // too.
    for (const DRWall& wall : Utils::Table::LoadAll<DRWall>()) AddGoods(wanted, wall.UnlockItemCost);
    // An item counts as run out at a tenth of the wanted amount: at 30 of 300, or 500,000 of
    // 5,000,000 gold. For gems the division gives 0, so they are refilled when none is left.
    for (const auto& [item, count] : wanted)
      if (localserver::Owned(call, item) <= count / kPartOfPlenty) gone.Set(item, count);
    localserver::Grant(call, gone, "Test");
  });
}

std::string WholeGame::Disagreement() {
  constexpr int kPatience = 10;  // seconds: pushes may be under way, and a sweep is a chain of calls
  std::string found = Differences();
  // One look without differences is enough. Only if all eleven looks find something is the last
  // finding returned. Each wait plays a second of the game.
  for (int i = 0; i < kPatience && !found.empty(); ++i) {
    Play(1);
    found = Differences();
  }
  return found;
}

std::string WholeGame::Differences() {
  std::string found;
  // Before the login there is nothing to compare, and the result reads like agreement.
  if (User().empty()) return found;
  OnServer([&](localserver::CallContext& call) {
    const auto& wallet = Global<Wallet>();
    if (localserver::PlayerLevel(call) != wallet->level) found += " the player's level;";
    // An item known to one side only leaves the other amount at 0, and so shows up as a
    // difference.
    std::map<int32_t, std::pair<int64_t, int64_t>> amounts;  // item id → the client's, the server's
    for (const ItemModel& item : wallet.ItemList()) amounts[item.Table->Id].first = item.Count;
    for (const auto& [key, amount] : call.player.Get<localserver::Wallet>().amounts)
      if (const int32_t id = engine::ParseOr0(key)) amounts[id].second = amount;
    // These are asked for by id, which replaces whatever ItemList() gave for them.
    for (const int32_t id : {Const::EnergyID, Const::ExpID, Const::DiamondID, Const::GoldID, Const::FoodId})
      amounts[id].first = wallet.GetItemCount(id);
    // A negative amount on the server is reported even if the client shows the same.
    for (const auto& [id, both] : amounts)
      if (const auto [here, there] = both; here != there || there < 0)
        found += " item " + std::to_string(id) + ": " + std::to_string(here) + " against " +
                 std::to_string(there) + ";";
    // The client keeps four collections and the server two, so all ids are pooled before
    // comparing. Only the ids count, not levels or qualities; "12 against 12" therefore means
    // equally many but different pieces.
    std::set<std::string> here, there;
    AddUids(here, Global<Equipment>().Equips.All());
    AddUids(here, Global<Equipment>().Accessories.All());
    AddUids(here, Global<HeroChips>().Chips.All());
    for (const auto& chip : Global<MechaChips>().MechaChipList()) here.insert(chip->uid());
    AddUids(there, call.player.Get<localserver::Pieces<proto::inventory::InventoryEquip>>().all);
    AddUids(there, call.player.Get<localserver::Pieces<proto::inventory::MechaChip>>().all);
    if (here != there)
      found += " pieces: " + std::to_string(here.size()) + " against " + std::to_string(there.size());
    CompareTasks(call, found);
  });
  return found;
}

// The shape is kept for the next start and for the names of pictures. While a snapshot exists, it
// is resized in place of the screen.
void WholeGame::Resize(const Shape& shape) {
  shape_ = shape;
  if (snapshot_)
    snapshot_->Resize(shape.width, shape.height);
  else
    App::State<engine::Screen>().Resize(shape.width, shape.height);
}

// Made on first use and dropped by each restart, so the reference must not be kept across Play(),
// which may restart.
engine::Snapshot& WholeGame::Camera() {
  if (!snapshot_) snapshot_ = std::make_unique<engine::Snapshot>(shape_.width, shape_.height);
  return *snapshot_;
}

void WholeGame::Picture(const std::string& name) {
  // Without a wish for shots no snapshot is made at all. The shape's name is appended: "shop" on
  // kTablet becomes "shop_tablet".
  if (WantsShots()) Camera().Save(ShotFile(name + shape_.name));
}

void WholeGame::Keep(const std::string& name) {
  const char* folder = std::getenv("PLAYERS");
  if (!folder) return;
  const auto copy = std::filesystem::path(folder) / name;
  // An earlier copy is removed first, or its files would mix with the new ones and make the copy
  // fail. The running app is not told, so the copy holds what it has written so far.
  std::filesystem::remove_all(copy);
  std::filesystem::create_directories(folder);
  std::filesystem::copy(device_.path, copy, std::filesystem::copy_options::recursive);
}
