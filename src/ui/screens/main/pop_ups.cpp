/*
 * Holds the tables behind the pop-up queue: when each pop-up is due and, where a plain visit isn't
 * enough, how it is shown. The queue takes the rows whose IsDue holds, in the order of the tables,
 * and finds them again by type through PopUpOf when their turn comes. A test runs when the queue
 * is filled and the show routine later, so some routines test again before they open anything.
 * Many of them also leave a time or a flag that makes their own test fail the next time.
 */
#include "ui/screens/main/pop_ups.h"

#include "data/activities/activities.h"
#include "data/activities/payback.h"
#include "data/levels/levels.h"
#include "data/main/announcements.h"
#include "data/offers/award_offers.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/month_cards.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/settings/account_operations.h"
#include "data/shop/shop.h"
#include "data/social/follow_reward.h"
#include "data/tasks/sign_ins.h"
#include "framework/open_ui.h"
#include "framework/paths.h"
#include "framework/store_review.h"
#include "platform/analytics.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/level_tables.h"
#include "ui/framework/ui_display.h"
#include "ui/framework/visit.h"
#include "ui/screens/common/activity_reward.h"
#include "ui/screens/main/entries.h"
#include "ui/screens/shop/blind_open.h"
#include "ui/screens/shop/featured_hero.h"
#include "user.pb.h"
#include "util/collections.h"
#include "util/contains.h"
#include "util/setting.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Const::LocalSettingKey;
using Utils::Table::Load;
using Utils::TimeHelp::AnotherDay;
using Utils::TimeHelp::CurTime;
using Utils::UI::OpenUI;

constexpr int32_t kAccountBindLevel = 5;
constexpr int32_t kFirstRatingLevel = 6;
constexpr int32_t kWishActivity = 1406;
constexpr const char* kAccountBindOffered = "AccountBindPassLevel5Tip";

GameData& Game() { return *Global<GameSession>().gameData; }
const SaveData& Saved() { return *Global<LocalSave>(); }
engine::Settings& Settings() { return App::State<engine::Settings>(); }
bool Unlocked(Function function) { return Global<Functions>().FuncUnLock(function); }
// The field is passed as a member pointer, so one helper serves the daily offers; their tests
// compare the same field through AnotherDay.
void Stamp(int64_t SaveData::* lastShown) { Global<LocalSave>().Set(lastShown, CurTime()); }

// The player has ticked "not again today".
bool MutedToday(LocalSettingKey key) { return !AnotherDay(Utils::Setting::Get(key, int64_t(0))); }

// The level that the last battle has opened; 0 unless that was a first pass.
int32_t NewlyReachedLevel() { return Game().IsFirstPass ? Global<Levels>().LevelInfo->level_now() : 0; }

// ---- Limited gifts

bool IsListed(const DRLimitGift& row) {
  const auto type = LimitGiftsType(row.Type);
  return type != LimitGiftsType::Talent && !IsFreeDailyGift(row);
}

// The first time after a login only the most important gift, later all that are new.
IntList GiftsToShow() {
  // ShowLimitedGifts sets this to 1 rather than counting, so it only tells the first time from
  // later ones.
  const bool first = Game().OpenLimitGiftTimes < 1;
  IntList ids;
  for (auto& [key, gift] : InOrder(Global<LimitedGifts>().LimitGiftInfo->limit_gifts())) {
    const auto row = Load<DRLimitGift>(gift.gift_id());
    if (!IsOnOffer(gift, CurTime()) || !IsListed(*row)) continue;
    // NewLimitGiftsId holds the gifts that ShowLimitedGifts has already noted, so after the first
    // time it is the ids missing from it that are listed.
    if (first || !Contains(Game().NewLimitGiftsId, row->Id)) ids.push_back(row->Id);
  }
  // The lowest Priority comes first: of gifts with 3, 1 and 2, the first showing keeps only the
  // one with 1.
  Utils::Collections::StableSort(ids, [](int32_t id) { return Load<DRLimitGift>(id)->Priority; });
  if (first && !ids.empty()) ids.resize(1);
  return ids;
}

void ShowLimitedGifts() {
  // The list must be made before the lines below, because GiftsToShow reads both values that they
  // change. Every gift is then noted, even those that weren't shown: of three gifts at first, one
  // is shown and three are noted, so a fourth that comes later is listed alone.
  const IntList ids = GiftsToShow();
  Game().OpenLimitGiftTimes = 1;
  for (auto& [key, gift] : Global<LimitedGifts>().LimitGiftInfo->limit_gifts())
    Utils::Collections::ListAdd(Game().NewLimitGiftsId, gift.gift_id());
  if (!ids.empty()) OpenUI("UILimitedGiftBag", Utils::UIParameter::UILimitedGiftBag{.giftlist = ids});
}

// ---- Draws

bool DrawsAreDue() { return AnotherDay(Saved().blindBoxOpenTime); }

// The first running draw that features a hero. May be null.
Row<DRGachaSchedule> HeroDraw() {
  for (auto& [key, draw] : InOrder(Global<Shop>().ShopInfo->activity_gacha().gachas())) {
    const auto row = Load<DRGachaSchedule>(draw.id());
    // A draw runs from its start up to, but not including, its end. One without a row is passed
    // over.
    if (!row || CurTime() < draw.start_time() || CurTime() >= draw.end_time()) continue;
    const auto type = StoreType(row->ShopType);
    // Each kind of draw depends on a function of its own, and a draw of another kind isn't
    // considered.
    const bool open = (type == StoreType::BlindBox && Unlocked(Function::BlindBox)) ||
                      (type == StoreType::GemsRole && Unlocked(Function::StarSummon));
    if (open && FeaturedHeroOf(*row)) return row;
  }
  return {};
}

void ShowBlindBox() {
  const auto draw = HeroDraw();
  // DrawsAreDue looks only at the day, so the draw and the player's wish for quiet are tested
  // here. Returning before the stamp leaves the offer due for the next filling of the queue.
  if (!draw || MutedToday(LocalSettingKey::UIBlindOpenTime)) return;
  Stamp(&SaveData::blindBoxOpenTime);
  OpenUI("UIBlindOpen", Utils::UIParameter::UIBlindOpen{.table = draw});
}

void ShowWish() {
  const auto activity = Load<DRActivityList>(kWishActivity);
  if (!activity || !Unlocked(Function::NewActivity) || !HeroDrawActivity().row) return;
  // Shares its stamp with ShowBlindBox. If both were queued together, both can still be shown,
  // since the day isn't tested again here; later fillings on the same day leave out both.
  Stamp(&SaveData::blindBoxOpenTime);
  OpenUI("UIBlindOpen", Utils::UIParameter::UIBlindOpen{.activityTable = activity});
}

// ---- The others

bool SignInIsDue() { return AnotherDay(Global<SignIns>().SignInAward->sign_time()); }
void ShowSignIn() {
  OpenEntry(Entry::SignIn);
  ChannelLogic::GoogleEvent("series_login_days",
                            {{"default", std::to_string(Global<SignIns>().SignInAward->count_day())}});
}

bool NewbieSignInIsDue() { return !Game().OpenNewBie && CheckRedDot(RedDotType::NewbieSignIn); }
void ShowNewbieSignIn() {
  OpenEntry(Entry::NewbieSignIn);
  Game().OpenNewBie = true;
}

// Who has lost an early level is offered the first purchase before it has an entry.
bool FirstRechargeIsDue() {
  if (!Utils::Game::FirstUnfinishedAward()) return false;
  // A lost level overrides the tests below: an earlier showing, the locked function, a completed
  // first purchase and the mute for today don't count.
  if (Global<MainScreen>().is3LevelFailed) return true;
  return !Saved().IsOpenFirstRechargeUI && Unlocked(Function::RechargeAward) &&
         Global<PlayerAccount>().UserInfo->first_purchase() != RechargeStep::kTaken &&
         !MutedToday(LocalSettingKey::UIRefillSkipTime);
}
void ShowFirstRecharge() {
  // The exchange stands first so that it runs in any case: the flag is used up, and the mute is
  // overridden once for each time that it was set.
  if (std::exchange(Global<MainScreen>().is3LevelFailed, false) ||
      !MutedToday(LocalSettingKey::UIRefillSkipTime))
    Utils::UI::Visit("UIRefillSkipBB");
}

bool PaybackIsDue() { return AnotherDay(Saved().PaybackPopTime) && Global<Payback>().GetOpenPayBackGachas(); }
void ShowPayback() {
  OpenEntry(Entry::RechargeRebates);
  Stamp(&SaveData::PaybackPopTime);
}

// What has come flies in when the player has closed the list.
Task<> GiveFriendsGift() {
  // Lives until the coroutine ends, so the hold lasts beyond the wait for the list to close.
  const auto rewards = Global<Rewards>().Hold();
  const auto list = OpenUI("UIActivityReward", Utils::UIParameter::UIActivityReward{kFriendsGift});
  const IntMap gift = Load<DRActivityReward>(kFriendsGift)->Content;
  const bool given = co_await Global<MonthCards>().RpcClientReward(gift, kFriendsGiftReason);
  // The gift is marked as taken only when the request has succeeded; after a failure nothing is
  // stored.
  if (given) {
    auto& storage = Global<ServerStorage>().StorageData;
    storage->friendsGiftTaken = true;
    storage.Save();
  }
  co_await list.Closed();
}

// What belongs to a first pass waits until one of these has opened, whatever the player does before.
void ShowForFirstPass(const char* screen) {
  OpenUI(screen);
  // From here NewlyReachedLevel gives 0, so the rows that depend on a first pass are no longer
  // due. Those already in the queue still get their turn, because ProcessPopUI doesn't repeat the
  // test.
  Game().IsFirstPass = false;
}

// A level without a row, or one that unlocks no weapon, gives false.
bool NewWeaponsAreDue() {
  const auto level = Load<DRLevel>(NewlyReachedLevel());
  return level && !level->UnlockWeapon.empty();
}

bool AccountBindIsDue() {
  return NewlyReachedLevel() == kAccountBindLevel && Global<AccountOperations>().CanBind() &&
         Settings().Get(kAccountBindOffered, 0) != 1;
}
void ShowAccountBind() {
  // The mark is saved before the screen opens, so the offer counts as made even if the player
  // closes it at once.
  Settings().Set(kAccountBindOffered, 1);
  Settings().Save();
  ShowForFirstPass("UIGoogleLogin");
}

bool RatingIsDue() {
  const int32_t level = NewlyReachedLevel();
  // Level 6 is asked about on its own, then each first pass from kRatingFromLevel on, until a
  // score of at least 1 is stored.
  return Settings().Get(kAppGoodScore, 0) < 1 && (level == kFirstRatingLevel || level >= kRatingFromLevel);
}

void ShowFestival() {
  OpenEntry(Entry::HalloweenActivity);
  Stamp(&SaveData::HalloweenActivityOpenTime);
}

bool FestivalIsDue() { return AnotherDay(Saved().HalloweenActivityOpenTime); }

// A row without a show routine is opened by a plain visit to its screen. The order here is the
// order in which the notices are queued.
constexpr PopUp kNotices[] = {
    {PopUI::NewChapter, "UINewChapter", Function::None,
     [] { return Global<GameSession>().battleData->NewLevelID > 0; }, nullptr},
    {PopUI::LevUp, "UIPlayerLevelUp", Function::None,
     [] { return Game().LastPlayerLevel < Global<Wallet>()->level; }, nullptr},
    {PopUI::UINotice, "UINotice", Function::None, [] { return Global<Announcements>().CheckPopNotice(); },
     nullptr},
};
// Two rows open UIBlindOpen with different parameters, which is why rows are told apart by type
// and not by screen.
constexpr PopUp kOffers[] = {
    {PopUI::LimitedGift, "UILimitedGiftBag", Function::LimitGift, [] { return true; }, ShowLimitedGifts},
    {PopUI::SignIn, "UITask", Function::DailySignIn, SignInIsDue, ShowSignIn},
    {PopUI::BlindBox, "UIBlindOpen", Function::Security, DrawsAreDue, ShowBlindBox},
    {PopUI::QiYuan, "UIBlindOpen", Function::NewActivity, DrawsAreDue, ShowWish},
    {PopUI::NewbieSignIn, "UINewbie", Function::NoviceSignIn, NewbieSignInIsDue, ShowNewbieSignIn},
    {PopUI::FirstRecharge, "UIRefillSkipBB", Function::None, FirstRechargeIsDue, ShowFirstRecharge},
    {PopUI::ManyDaysLimitsPackage, "UIManyDaysLimitsPackage", Function::ManyDaysLimitsPackage,
     [] { return !Saved().IsOpenManyDaysLimitsPackge; }, nullptr},
    {PopUI::Payback, "UIRechargeRebates", Function::Payback, PaybackIsDue, ShowPayback},
    {PopUI::RecommendReward, "UIActivityReward", Function::None, IsFriendsGiftDue,
     [] { Spawn(GiveFriendsGift()); }},
    {PopUI::NewWeaponSkll, "UINewSkillUnlock", Function::None, NewWeaponsAreDue,
     [] { ShowForFirstPass("UINewSkillUnlock"); }},
    {PopUI::AccountBind, "UIGoogleLogin", Function::None, AccountBindIsDue, ShowAccountBind},
    {PopUI::PositiveGuidance, "UIPositiveGuidance", Function::None, RatingIsDue,
     [] { ShowForFirstPass("UIPositiveGuidance"); }},
    {PopUI::HalloweenActivity, "UIWheelDraw", Function::HalloweenActivity, FestivalIsDue, ShowFestival},
};

}  // namespace

std::span<const PopUp> Notices() { return kNotices; }
std::span<const PopUp> Offers() { return kOffers; }

// The first match wins and the notices are searched first, so a type should have one row in both
// tables together. A type without a row throws.
const PopUp& PopUpOf(PopUI type) {
  for (auto rows : {Notices(), Offers()})
    for (const PopUp& row : rows)
      if (row.type == type) return row;
  throw Missing("the pop-up " + engine::NameOf(type));
}

// The lock is tested first, so a row's own test doesn't run while its function is locked.
// Function::None stands for no such condition.
bool IsDue(const PopUp& popUp) {
  return (popUp.function == Function::None || Unlocked(popUp.function)) && popUp.due();
}

// Collects the prefab paths of the pop-ups that are due at this moment, without opening them or
// touching the queue. It gives an empty list in the same state in which DelayInit leaves the queue
// unfilled.
StringList GetAllPopUIList() {
  StringList paths;
  if (Utils::SDK::IsIosArrarignState()) return paths;
  for (auto rows : {Notices(), Offers()})
    for (const PopUp& row : rows)
      Guard("pop-up test", [&] {
        // The queue checks for a registered screen only when a pop-up's turn comes; here it is
        // checked at once, so that no path is listed for a screen that couldn't open.
        if (UISystemRegist::Find(row.screen) && IsDue(row))
          Utils::Collections::ListAdd(paths, Const::Path::PrefabUI(row.screen));
      });
  return paths;
}
