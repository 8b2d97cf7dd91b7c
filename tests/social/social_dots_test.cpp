/*
 * Stores made-up answers directly in the client's data and checks which red dots light up, so no
 * server has to produce the states.
 */
#include "../ui/player_screens.h"
#include "activity.pb.h"
#include "data/player/red_dots.h"
#include "data/social/mailbox.h"
#include "data/tasks/seven_day_challenge.h"
#include "mail.pb.h"
#include "util/time_help.h"

namespace {

struct SocialDots : PlayerScreens {};

TEST_F(SocialDots, MailShowsADotWhileOneWaits) {
  for (const auto& [state, waits] : {std::pair{1, true}, {2, true}, {3, false}}) {
    proto::mail::RspGetMailAwardsList mails;
    mails.add_mails()->set_state(state);
    Global<Mailbox>().EmailInfo.Store(mails);
    EXPECT_EQ(CheckRedDot(RedDotType::Email), waits) << state;
  }
}

TEST_F(SocialDots, AFinishedSevenDayTaskCountsOnceItsDayHasCome) {
  proto::activity::SevenDays info;
  (*info.mutable_tasks())["3"].set_state(proto::task::TaskFinished);  // a task of day 2
  // Day 1 is the day of begin_time. Begun today, day 2 is still to come and its finished task
  // stays unannounced; begun 86400 seconds earlier, day 2 is here, and both the common dot and
  // that of day 2 light up.
  for (const int daysAgo : {0, 1}) {
    info.set_begin_time(Utils::TimeHelp::CurTime() - daysAgo * 86400);
    Global<SevenDayChallenge>().SevenDaysInfo.Store(info);
    EXPECT_EQ(CheckRedDot(RedDotType::SevendaysChallenge), daysAgo == 1);
    EXPECT_EQ(CheckRedDot(RedDotType::SevendaysChallenge, 2), daysAgo == 1);
    EXPECT_FALSE(CheckRedDot(RedDotType::SevendaysChallenge, 1));
  }
}

}  // namespace
