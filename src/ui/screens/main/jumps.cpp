#include "ui/screens/main/jumps.h"

#include <span>

#include "data/player/functions.h"
#include "ui/framework/visit.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/main/entries.h"

namespace {

using Const::TableDefine::ActivityType;
using Const::TableDefine::FestivalActivityType;
using Const::TableDefine::Function;

template <Entry entry>
bool ToEntry() {
  return OpenEntry(entry);
}
bool ToScreen(const char* screen) {
  Utils::UI::Visit(screen);
  return true;
}
template <Function function, ActivityType activity, FestivalActivityType page>
bool ToActivity() {
  if (!Global<Functions>().FuncUnLock(function, 0, true)) return false;
  Utils::UI::Visit("UINewActivity", Utils::UIParameter::UINewActivity{.type = page, .actType = activity});
  return true;
}
template <FestivalActivityType page>
bool ToFestival() {
  Utils::UI::Visit("UIFestivalActivity", Utils::UIParameter::UIFestivalActivity{page});
  return true;
}

struct Target {
  int32_t number;
  bool (*open)();
};
// By Jump::type, on the Battle tab.
constexpr Target kBehindBattle[] = {
    {MainScreen::kToChallenges.type, ToEntry<Entry::Challenge>},
    {6, ToEntry<Entry::GiftBag>},
    {7, ToEntry<Entry::AdCumulative>},
    {MainScreen::kToPatrol.type, ToEntry<Entry::Patrol>},
    {12, [] { return ToScreen("UIHeroTower"); }},
    {13, ToEntry<Entry::Challenge>},
    {14, ToEntry<Entry::TargetTask>},
    {15, ToActivity<Function::NewActivity, ActivityType::Gacha, FestivalActivityType::SignIn>},
    {16, ToEntry<Entry::Task>},
    {17, ToEntry<Entry::NewbieSignIn>},
    {18, ToEntry<Entry::Energy>},
};
// By Jump::taskJump.
constexpr Target kTaskTargets[] = {
    {9, [] { return ToScreen("UIMountings"); }},
    {11, [] { return ToScreen("UIChipMountings"); }},
    {12, ToEntry<Entry::BlindBox>},
    {14, ToActivity<Function::NewActivity, ActivityType::Gacha, FestivalActivityType::Gacha>},
    {15, ToActivity<Function::PayActivity, ActivityType::PayGacha, FestivalActivityType::Gacha>},
    {17, ToFestival<FestivalActivityType::Gacha>},
};

bool Open(std::span<const Target> targets, int32_t number) {
  const auto found = std::ranges::find(targets, number, &Target::number);
  return found == targets.end() || found->open();
}

const BattleReturn kReturns[] = {
    {.from = BattleReturnPage::Challenge, .screens = {"UIChallenge"}},
    {.from = BattleReturnPage::DailyChallenge, .screens = {"UIChallenge"}},
    {BattleReturnPage::Pet, {.page = PageType::Equip}},
    {BattleReturnPage::Equip, {.page = PageType::Equip}},
    {BattleReturnPage::Shop, {.page = PageType::Shop}},
    {BattleReturnPage::Role, {.page = PageType::Role}},
    {BattleReturnPage::Recruit, {.page = PageType::Recruit}},
    {.from = BattleReturnPage::GuildBoss, .screens = {"UIShelter", "UIGuild", "UIGuildBoss"}},
    {.from = BattleReturnPage::Ruins, .screens = {"UIRuinsMap"}},
};

}  // namespace

bool OpenJumpTargets(const MainScreen::Jump& jump) {
  if (jump.page == PageType::Battle && !Open(kBehindBattle, jump.type)) return false;
  if (jump.page == PageType::Talent) OpenEntry(Entry::Talent);
  return Open(kTaskTargets, jump.taskJump);
}

BattleReturn ReturnOf(BattleReturnPage from) {
  const auto found = std::ranges::find(kReturns, from, &BattleReturn::from);
  return found == std::end(kReturns) ? BattleReturn() : *found;
}
