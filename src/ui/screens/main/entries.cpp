/*
 * Maps each Entry to the screen it opens and the conditions for opening it. OpenEntry finds the
 * row, checks the lock of its function, reports the entry if the row asks for it and starts Open,
 * which runs the row's preparation, builds the parameter and visits the screen. That second part
 * may still be waiting when OpenEntry returns. An entry without a row in kEntries makes both
 * public functions throw.
 */
#include "ui/screens/main/entries.h"

#include <any>

#include "data/player/functions.h"
#include "data/tasks/seven_day_challenge.h"
#include "platform/analytics.h"
#include "ui/framework/visit.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/offers/limited_packs_list.h"

namespace {

using Const::TableDefine::ActivityType;
using Const::TableDefine::Function;
using Const::TableDefine::LimitGiftsType;

// The page is a template argument because EntryRow holds a plain function pointer, which cannot
// carry a value of its own.
template <ActivityType page>
std::any ActivityPage() {
  return Utils::UIParameter::UINewActivity{.actType = page};
}
template <LimitGiftsType type>
std::any GiftsOf() {
  return Utils::UIParameter::UILimitedPacksList{.type = type};
}
Task<bool> HasSevenDays() { return Global<SevenDayChallenge>().CheckSevenDayChallengeData(); }

// Many rows fill these fields by position, so a new field belongs at the end and needs a default.
struct EntryRow {
  Entry entry;
  const char* screen;
  Function function = Function::None;  // must be unlocked
  const char* reported = nullptr;      // its name in the analytics event "activity_enter"
  std::any (*parameter)() = nullptr;   // without one the screen gets its default
  Task<bool> (*prepare)() = nullptr;   // false: the screen stays shut
};
// Several entries may share a screen: Task and SignIn both open UITask under different locks,
// while NewActivity and PayActivity pass UINewActivity different pages.
constexpr EntryRow kEntries[] = {
    {Entry::Patrol, "UIPatrol", Function::Patrol},
    {Entry::Talent, "UITalent", Function::Talent},
    {Entry::Challenge, "UIChallenge", Function::Challenge},
    {Entry::Shelter, "UIShelter", Function::BiNaSuo},
    {Entry::Handbook, "UIHandbook", Function::HandBook},
    {Entry::Task, "UITask", Function::DailyTasks},
    {Entry::SignIn, "UITask", Function::DailySignIn, "签到"},
    {Entry::ChapterBox, "UIChapterBox"},
    {Entry::PreviewFunctions, "UIPreviewFunctions"},
    {Entry::Energy, "UIEnergy"},

    {Entry::RefillSkip, "UIRefillSkipBB", Function::None, "首冲"},
    {Entry::GiftBag, "UIGiftBag", Function::DailyRechargeGift, "礼包"},
    {Entry::MonthCard, "UIMonthlyPass", Function::MonthCard, "月卡"},
    {Entry::Fund, "UIFund", Function::GrowthFund, "基金"},
    {Entry::LevelPack, "UILevelPack", Function::BattlePass},
    {.entry = Entry::LimitGifts,
     .screen = "UILimitedPacksList",
     .parameter = GiftsOf<LimitGiftsType::Normal>},
    {.entry = Entry::BeginnerGifts,
     .screen = "UILimitedPacksList",
     .parameter = GiftsOf<LimitGiftsType::Beginner>},
    {Entry::CoiledRecharge, "UICoiledRecharge", Function::CoiledRecharge},
    {Entry::NewbieRecharge, "UINewbierecharge", Function::NewbieRecharge},
    {Entry::ManyDaysLimitPackage, "UIManyDaysLimitsPackage", Function::ManyDaysLimitsPackage},
    {Entry::VoidShop, "UIVoidShop", Function::VoidStore},
    {Entry::TotalRecharge, "UITotalRecharge", Function::NewTotalRecharge},
    {Entry::AdCumulative, "UIAdCumulative"},

    {Entry::SevenDayChallenge, "UISevenDayChallenge", Function::SevenDays, "七日挑战", nullptr, HasSevenDays},
    {Entry::NewbieSignIn, "UINewbie", Function::NoviceSignIn},
    {Entry::TargetTask, "UITargetTask", Function::LevelTask},
    {Entry::BlindBox, "UIBlindBox", Function::Security},
    {Entry::Festival, "UIFestivalActivity", Function::FestivalActivity},
    {Entry::NewActivity, "UINewActivity", Function::NewActivity, nullptr, ActivityPage<ActivityType::Gacha>},
    {Entry::PayActivity, "UINewActivity", Function::PayActivity, nullptr,
     ActivityPage<ActivityType::PayGacha>},
    {Entry::RechargeRebates, "UIRechargeRebates", Function::Payback},
    {Entry::LuckyDraw, "UILuckyDraw", Function::LuckyDraw},
    {Entry::HalloweenActivity, "UIWheelDraw", Function::HalloweenActivity},
    {Entry::DragonTreasure, "UIDragonTreasure", Function::DragonTreasure},
    {Entry::ResidentActivity, "UIResidentActivity", Function::ActivitySignIn},
    {Entry::RuinsMap, "UIRuinsMap"},

    {Entry::Setup, "UISetup"},
    {Entry::Email, "UIEmail"},
    {Entry::FollowUs, "UIFollowUs"},
    {Entry::Notice, "UINotice"},
    {Entry::GameRecruiter, "UIGameRecruiter"},
    {Entry::BannerList, "UIBannerList"},
    {Entry::Share, "UIShareSDK"},
    {Entry::Rank, "UIRankSDK"},
    {Entry::GameCircle, "UIWeChatGameCircle"},
};

const EntryRow& RowOf(Entry entry) {
  const auto found = std::ranges::find(kEntries, entry, &EntryRow::entry);
  if (found == std::end(kEntries)) throw Missing("the row of " + engine::NameOf(entry) + " in entries.cpp");
  return *found;
}

// The row is read again after the wait; the pointer stays valid because kEntries lasts as long as
// the program.
Task<> Open(const EntryRow* row, Ref<Object> spinner) {
  if (row->prepare) {
    const bool ready = co_await row->prepare();
    if (!ready) co_return;
  }
  // Built only after the preparation has succeeded; an empty std::any stands for the screen's
  // default.
  Utils::UI::Visit(row->screen, row->parameter ? row->parameter() : std::any(), spinner);
}

}  // namespace

// True means that the entry was not locked, not that its screen is open. SevenDayChallenge, once
// unlocked, is reported and returns true, yet Open leaves the screen shut if
// CheckSevenDayChallengeData answers false.
bool OpenEntry(Entry entry, Ref<Object> spinner) {
  const EntryRow& row = RowOf(entry);
  if (row.function != Function::None && !Global<Functions>().FuncUnLock(row.function, 0, true)) return false;
  // Comes after the lock check, so taps on locked entries are not reported.
  if (row.reported) ChannelLogic::GoogleEvent("activity_enter", {{"activity_name", row.reported}});
  Spawn(Open(&row, spinner));
  return true;
}

// Reads only the row: a locked entry still yields its screen, and Task and SignIn yield the same
// name.
const char* ScreenOf(Entry entry) { return RowOf(entry).screen; }
