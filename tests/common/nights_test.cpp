// A player reaches all that there is, claims nothing, and lives through 30 nights.
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/guild/guild.h"
#include "data/guild/guild_rules.h"
#include "data/player/red_dots.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "localserver/tasks.h"
#include "mail.pb.h"
#include "tables/gift_pack_tables.h"
#include "tables/guild_tables.h"
#include "tables/seven_day_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "util/contains.h"

namespace {

using localserver::CallContext;
using Utils::Table::Group;
using Utils::Table::LoadAll;
using Utils::TimeHelp::day;

constexpr int32_t kNights = 30;

// What lists pay in all, to one who has reached everything in them. Each arrives on one morning.
struct List {
  const char* name;
  IntMap (*rewards)();
};

template <class Rows, class Reward>
IntMap Sum(const Rows& rows, Reward reward) {
  IntMap sum;
  for (const auto& row : rows) AddGoods(sum, std::invoke(reward, row));
  return sum;
}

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

struct Nights : ActivityScreens {
  // Counts everything that tasks count, far beyond their goals.
  void ReachEverything() {
    run.Change([](CallContext& call) {
      const auto* kinds = proto::task::TaskMainType_descriptor();
      for (int i = 0; i < kinds->value_count(); ++i)
        localserver::CountTasks(call, proto::task::TaskMainType(kinds->value(i)->number()), 1'000'000);
    });
  }
  static std::set<std::pair<RedDotType, int32_t>> Dots() {
    std::set<std::pair<RedDotType, int32_t>> lit;
    for (size_t type = 1; type < kRedDotTypes; ++type)
      for (int32_t argument = -1; argument <= 32; ++argument)
        if (CheckRedDot(RedDotType(type), argument)) lit.insert({RedDotType(type), argument});
    return lit;
  }
  IntMap TakeMails() {
    IntMap all;
    const auto mails = Global<Mailbox>().EmailInfo->mails();
    for (const auto& header : mails)
      if (header.mail_id() == "Activity_EndMail")
        AddGoods(all, AttachmentsOf(*Await(Global<Mailbox>().RpcCheckEmailContent(header.uid()))));
    run.Change([](CallContext&) {});
    Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
    Await(Global<Mailbox>().RpcDeleteEmail());
    return all;
  }
};

TEST_F(Nights, WhatAListTakesAwayComesByMailOnce) {
  Await(Global<Guild>().RpcGuildApplyJoin("100101"));
  ReachEverything();
  LogInAgain();
  TakeMails();
  std::vector<IntMap> mornings;
  std::map<std::pair<RedDotType, int32_t>, std::string> dark;
  for (int32_t night = 1; night <= kNights; ++night) {
    const int64_t midnight = Utils::TimeHelp::GetAfterDawnTime();
    WaitUntil(midnight - 60);
    const auto before = Dots();
    WaitUntil(midnight + 60);
    const auto after = Dots();
    for (const auto& dot : before)
      if (!after.contains(dot)) dark[dot] += " " + std::to_string(night);
    mornings.push_back(TakeMails());
    std::printf("%d: %s\n", night, engine::WriteRecord(mornings.back()).c_str());
  }
  for (auto& [dot, nights] : dark)
    std::printf("%s %d:%s\n", engine::NameOf(dot.first).c_str(), dot.second, nights.c_str());
  for (const List& list : kLists) {
    const IntMap rewards = list.rewards();
    const auto arrived = std::ranges::count_if(mornings, [&](const IntMap& mail) {
      return std::ranges::all_of(rewards, [&](auto& item) { return mail.Get(item.first) >= item.second; });
    });
    EXPECT_EQ(arrived, 1) << list.name;
  }
}

}  // namespace
