// Red dots of the mailbox, the follow-us and invitation rewards, the game club, and a new player's first
// week.
#include "activity.pb.h"
#include "consts.pb.h"
#include "data/player/red_dots.h"
#include "data/social/follow_reward.h"
#include "data/social/invitations.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "framework/constants.h"
#include "framework/enumerations/shop.h"
#include "mail.pb.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/seven_day_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/event_days.h"
#include "util/table.h"

namespace {

using Const::TableDefine::Function;

// Either state is enough, so a mail that is no longer unread keeps the dot while it is unclaimed.
bool EmailRedDot(int32_t) {
  return std::ranges::any_of(Global<Mailbox>().EmailInfo->mails(), [](const auto& mail) {
    return mail.state() == MailState::kUnclaimed || mail.state() == MailState::kUnread;
  });
}

bool FollowUsRedDot(int32_t) { return IsFollowRewardDue(); }

bool GameInviteReward(int32_t) { return AnyClaimable(InviteLadder(*Global<Invitations>().Invite)); }

// `page` is a GameRecruiterType; below 1: any page.
bool GameRecruiterRedDot(int32_t page) {
  using enum Const::TableDefine::GameRecruiterType;
  // With page 0 every question is answered yes; with the number of Share only Share's is, and the
  // other lines drop out.
  const auto asked = [page](auto one) { return page < 1 || page == int32_t(one); };
  const auto& recruiter = Global<Recruiter>();
  const auto isDone = [](const auto& task) { return task.state() == proto::task::TaskFinished; };
  // Until the record is loaded no reward counts as waiting, so the dot doesn't flash for one that
  // may have been claimed.
  const auto waits = [&](int32_t reward) {
    return recruiter.GameRecruitInfo.Loaded() && !recruiter.IsClaimed(reward);
  };
  // Grow has two sources: a single reward, which also needs the growth page, and the finished
  // growth tasks, which count without that check.
  return (asked(Share) && waits(RecruitReward::kShare)) ||
         (asked(Grow) && recruiter.HasGrowthPage() && waits(RecruitReward::kGrowth)) ||
         (asked(Grow) && std::ranges::any_of(recruiter.GrowTaskInfo->nodes(), isDone)) ||
         (asked(Task) && std::ranges::any_of(recruiter.RecruitTaskInfo->nodes(), isDone));
}

bool NewbieSignInRedDot(int32_t) {
  const auto& gifts = Global<NoviceGifts>();
  const auto& info = *gifts.NewbieInfo;
  // A begin time of 0 or less means no sign-in is running. The end is exclusive: at that very
  // second the dot is already off.
  if (info.begin_time() <= 0 || Utils::TimeHelp::CurTime() >= NoviceSignEnd(info.begin_time())) return false;
  return std::ranges::any_of(Utils::Table::LoadAll<DRNewbieReward>(), [&](const DRNewbieReward& row) {
    // Earlier days stay claimable: on day 3, any unclaimed row of days 1 to 3 lights the dot,
    // while day 4 has to wait.
    return row.Day <= gifts.Today() && !gifts.IsClaimed(row);
  });
}

// With a day, only that day's tasks count; without, those of every day so far and the medal boxes.
bool IsSevenDaysChallenge(int32_t day) {
  const auto& info = *Global<SevenDayChallenge>().SevenDaysInfo;
  const bool oneDay = day >= 1;
  for (const DRSevenDays& row : Utils::Table::LoadAll<DRSevenDays>()) {
    // Days ahead are skipped even when asked for: on day 3, argument 5 leaves no row and so no
    // dot. Argument 2 leaves the rows of day 2 alone, and argument 0 those of days 1 to 3.
    if (row.Days > Utils::TimeHelp::DayNumber(info.begin_time()) || (oneDay && row.Days != day)) continue;
    // Tasks are keyed by the row's id as text. A task without an entry counts as unfinished.
    const auto task = info.tasks().find(std::to_string(row.Id));
    if (task != info.tasks().end() && task->second.state() == proto::task::TaskFinished) return true;
  }
  // The medal boxes belong to no single day, so they must not light the dot of one.
  if (oneDay) return false;
  return AnyClaimable(Global<SevenDayChallenge>().MedalLadder());
}

bool GameCenterNewRed(int32_t) {
  const auto& club = Global<Invitations>().GameClubdata;
  const auto& rows = Utils::Table::LoadAll<DRGameCenterNew>();
  // The first row alone sets the number of likes needed. The load and empty checks must precede
  // the reads of the record and of that row.
  return club.Loaded() && !rows.empty() && !club->newdata().iscomplete() &&
         club->newdata().likecount() >= rows.begin()->Like;
}

bool GameCenteSignRed(int32_t) {
  const auto& signIns = Global<Invitations>().GameClubdata->signdata();
  return std::ranges::any_of(signIns.rewards(), [&](const auto& reward) {
    const auto row = Utils::Table::Load<DRGameCenterSign>(reward.tableid());
    // A reward whose table row isn't found is passed over. With 4 days signed in, unclaimed
    // rewards for 3 or 4 days count and one for 5 doesn't.
    return row && signIns.day() >= row->Days && !reward.isreceivereward();
  });
}

bool GameCenterTaskRed(int32_t) {
  return std::ranges::any_of(Global<Invitations>().GameClubdata->taskdata().tasks(), [](const auto& task) {
    const auto row = Utils::Table::Load<DRGameCenterTask>(task.tableid());
    // Reaching the target exactly is enough, and the dot goes out once the reward is marked as
    // received.
    return row && task.progress() >= row->Target && !task.isreceivereward();
  });
}

// The entry's dot joins the three page rules, so it can't disagree with them. They ignore the
// argument.
bool GameCenterRedDot(int32_t argument) {
  return GameCenterNewRed(argument) || GameCenteSignRed(argument) || GameCenterTaskRed(argument);
}

}  // namespace

RED_DOT_RULES({RedDotType::Email, EmailRedDot}, {RedDotType::FollowUs, FollowUsRedDot},
              {RedDotType::GameInviteReward, GameInviteReward},
              {RedDotType::GameRecruiter, GameRecruiterRedDot, Function::GameRecruiter},
              {RedDotType::NewbieSignIn, NewbieSignInRedDot, Function::NoviceSignIn},
              {RedDotType::SevendaysChallenge, IsSevenDaysChallenge},
              {RedDotType::GameCenterNew, GameCenterNewRed}, {RedDotType::GameCenterSign, GameCenteSignRed},
              {RedDotType::GameCenterTask, GameCenterTaskRed}, {RedDotType::GameCenter, GameCenterRedDot});
