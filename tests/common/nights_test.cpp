// A player reaches all that there is, claims nothing, and lives through 30 nights.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "app/count_everything.h"
#include "data/guild/guild.h"
#include "data/guild/guild_rules.h"
#include "data/player/red_dots.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "tables/gift_pack_tables.h"
#include "tables/guild_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/task_tables.h"
#include "util/contains.h"

namespace {

using Utils::Table::Group;
using Utils::Table::LoadAll;
using Utils::TimeHelp::day;

// Both tests wait through this many dawns, so a list or dot whose end falls later is not covered
// by either.
constexpr int32_t kNights = 30;

// What lists pay in all, to one who has reached everything in them. Each arrives on one morning.
struct List {
  const char* name;
  // A plain function pointer, so the tables are read when the test calls it and not while kLists
  // is being set up before main.
  IntMap (*rewards)();
};

// Reward goes through std::invoke, so a pointer to a member such as &DRTask::Award serves as well
// as a callable.
template <class Rows, class Reward>
IntMap Sum(const Rows& rows, Reward reward) {
  IntMap sum;
  for (const auto& row : rows) AddGoods(sum, std::invoke(reward, row));
  return sum;
}

// The type is a template argument because a List holds a function pointer, which can carry no
// captured number.
template <int32_t type>
IntMap Goals() {
  IntMap all = Sum(Group(&DRTask::Type, type), &DRTask::Award);
  AddGoods(all, Sum(Group(&DRTargetActivity::Type, type), &DRTargetActivity::Award));
  return all;
}

const List kLists[] = {
    {"the week's tasks and boxes",
     [] {
       IntMap all = Sum(Group(&DRTask::Type, 2), &DRTask::Award);
       AddGoods(all, Sum(Group(&DRActivity::Type, 2), &DRActivity::Award));
       return all;
     }},
    {"hero goals", Goals<10>},
    {"champion goals", Goals<12>},
    {"seven days",
     [] {
       IntMap all = Sum(LoadAll<DRSevenDays>(), &DRSevenDays::Award);
       AddGoods(all, Sum(LoadAll<DRSevenDaysReward>(), &DRSevenDaysReward::Award));
       return all;
     }},
    {"newcomers' gifts", [] { return Sum(LoadAll<DRNewbieReward>(), &DRNewbieReward::Award); }},
    {"the guild's tasks and chests",
     [] {
       IntMap all = Sum(GuildTaskRows(), &DRTask::Award);
       AddGoods(all, Sum(LoadAll<DRGuildTaskReward>(), &DRGuildTaskReward::Award));
       return all;
     }},
};

using Dot = std::pair<RedDotType, int32_t>;

struct Nights : ActivityScreens {
  Nights() {
    // Each request is awaited before the next one, so the new login starts only after the guild
    // and the recruit code have been answered.
    Await(Global<Guild>().RpcGuildApplyJoin("100101"));
    Await(Global<Recruiter>().ReqGameRecruitCode());
    LogInAgain();
  }
  // With the arguments that light each; one that answers alike to all stands there with 0.
  static std::set<Dot> Dots() {
    // Also the measure for "alike to all": a dot lit for every one of these arguments is taken as
    // one without pages.
    constexpr int32_t kArguments = 64;  // tabs, pages and kinds of activity
    std::set<Dot> lit;
    // Walks the enum's own names, so a newly added dot type is tried without a change here.
    for (const auto& each : EnumNames_(RedDotType())) {
      const auto type = RedDotType(each.value);
      // The check without an argument decides first. A type that is dark there is left out, even
      // if one of its pages would light.
      if (!CheckRedDot(type)) continue;
      IntList arguments;
      for (int32_t argument = 1; argument <= kArguments; ++argument)
        if (CheckRedDot(type, argument)) arguments.push_back(argument);
      const bool days = type == RedDotType::SevendaysChallenge;
      // Three cases shrink to the single argument 0: the seven days challenge, a type that no
      // argument lights, and one that all 64 light. A type lit for 1 and 7 instead gives two
      // entries, {type, 1} and {type, 7}.
      if (days || arguments.empty() || arguments.size() == kArguments) arguments = {0};
      for (const int32_t argument : arguments) lit.insert({type, argument});
    }
    return lit;
  }
  IntMap TakeMails() {
    // Read before the mails are claimed and deleted. The deletion keeps one morning's goods from
    // being counted again on the next.
    IntMap all = MailedAfterEvents();
    Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
    Await(Global<Mailbox>().RpcDeleteEmail());
    return all;
  }
};

TEST_F(Nights, WhatAListStillOwesComesByMailOnceWhenItEnds) {
  run.Change(CountEverything);
  // What has been mailed up to now is thrown away, so that the first entry of mornings holds only
  // what the first night brought.
  TakeMails();
  std::vector<IntMap> mornings;
  for (int32_t night = 0; night < kNights; ++night) {
    // The next dawn is asked for anew in each turn, so every turn passes exactly one night.
    WaitUntil(Utils::TimeHelp::GetAfterDawnTime());
    mornings.push_back(TakeMails());
  }
  for (const List& list : kLists) {
    const IntMap rewards = list.rewards();
    // all_of is true for an empty map, so a list without rows would seem paid on all 30 mornings.
    // This line names that cause.
    EXPECT_FALSE(rewards.empty()) << list.name;
    // Exactly one morning must hold the whole list: 0 means that it was lost or split over several
    // mornings, 2 that it was paid twice. The amounts are compared with >= because other lists may
    // mail the same goods on that morning.
    EXPECT_EQ(std::ranges::count_if(mornings,
                                    [&](const IntMap& mail) {
                                      return std::ranges::all_of(rewards, [&](auto& item) {
                                        return mail.Get(item.first) >= item.second;
                                      });
                                    }),
              1)
        << list.name;
  }
}

// The lists behind these mail what is left; 0 stands for a dot without pages.
constexpr Dot kMailed[] = {
    {RedDotType::SevendaysChallenge, 0}, {RedDotType::NewbieSignIn, 0},     {RedDotType::Task, 2},
    {RedDotType::TargetTask, 10},        {RedDotType::TargetTask, 12},      {RedDotType::ActivityTask, 0},
    {RedDotType::GameInviteReward, 0},   {RedDotType::FestivalActivity, 1}, {RedDotType::NewActivity, 1},
    {RedDotType::FestivalActivity, 7},   {RedDotType::NewActivity, 7},      {RedDotType::NewActivity, 15},
    {RedDotType::PayGachaActivity, 7},
};
// A pack or a draw that costs nothing ends with its event.
constexpr Dot kFree[] = {
    {RedDotType::FestivalActivity, 2}, {RedDotType::NewActivity, 2},
    {RedDotType::PayGachaActivity, 2}, {RedDotType::HalloweenActivityGiftbag, 0},
    {RedDotType::LuckyDraw, 0},
};

// Whatever a new feature lights and takes back at midnight is found here, without a list of features.
TEST_F(Nights, ADotGoesOutAtMidnightOnlyForAKnownReason) {
  std::map<Dot, int32_t> gone;
  for (int32_t night = 1; night <= kNights; ++night) {
    const int64_t midnight = Utils::TimeHelp::GetAfterDawnTime();
    // A minute before midnight leaves room to reach everything again and let one second pass, with
    // the dots still read on the old day.
    WaitUntil(midnight - 60);
    run.Change(CountEverything);
    run.Play(1);
    const auto before = Dots();
    WaitUntil(midnight);
    const auto after = Dots();
    // emplace leaves an existing key alone, so a dot that goes out in nights 3 and 10 is reported
    // with night 3.
    for (const Dot& dot : before)
      if (!after.contains(dot)) gone.emplace(dot, night);
  }
  // Judged only after all the nights, so one run names every unexplained dot once.
  for (const auto& [dot, night] : gone)
    EXPECT_TRUE(Contains(kMailed, dot) || Contains(kFree, dot))
        << engine::NameOf(dot.first) << " " << dot.second << " went out in night " << night
        << ". If something was reached, its list must mail it (MailInstead); then add the dot above.";
}

}  // namespace
