// Which video buttons are offered, and what analytics hears of videos, purchases and levels.
#include "../ui/player_screens.h"
#include "data/offers/ad_buttons.h"
#include "data/player/ad_chances.h"
#include "data/player/analytics_events.h"
#include "data/player/analytics_milestones.h"
#include "data/player/game_session.h"
#include "data/player/server_storage.h"
#include "data/social/notifications.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "framework/constants.h"
#include "tables/level_tables.h"
#include "util/time_help.h"

namespace {

using Const::TableDefine::MonthCardBannerType;
using engine::Finish;

struct VideoRules : PlayerScreens {
  // Runs the action and returns the names of the analytics events it sent, in order and each
  // followed by a space. An empty string therefore means that none was sent.
  std::string EventsOf(const std::function<void()>& action) {
    App::State<BuildSettings>().platfrom = PlatformType::Google;
    auto& calls = App::State<engine::Device>().calls;
    // Calls left from the login or from an earlier action would otherwise be counted as this
    // one's.
    calls.clear();
    action();
    std::string names;
    for (auto& call : calls)
      if (call.method == "FirebaseMaidian") names += call.arguments[0] + " ";
    return names;
  }
};

TEST_F(VideoRules, ANormalLevelsRewardIsDoubledSomeTimesADay) {
  constexpr int32_t kGoldMine = 2101;
  // Puts the level and the number of videos already watched in place, then asks whether the button
  // is offered.
  const auto offered = [](int32_t level, int32_t videos) {
    Global<GameSession>().battleData->CurLevelTable = Utils::Table::Load<DRLevel>(level);
    Global<Levels>().LevelInfo.Change([&](auto& info) { info.set_ad_times(videos); });
    return HasAdBtn(MonthCardBannerType::UILevelSettle);
  };
  // The limit lies between these two: after four videos a fifth is offered, after five no more.
  EXPECT_TRUE(offered(1, 4));
  EXPECT_FALSE(offered(1, 5));
  // Refused even with no video watched, so here the kind of level decides and not the count.
  EXPECT_FALSE(offered(kGoldMine, 0));
  EXPECT_FALSE(offered(0, 0)) << "no level";
}

TEST_F(VideoRules, AFreeResourceComesBackAfterItsWait) {
  auto& chances = Global<AdChances>();
  chances.Use(AdChances::Resource::FreeGold);
  // Each resource waits for itself: using the free gold leaves the gift available.
  EXPECT_TRUE(chances.Has(AdChances::Resource::LimitGift));
  // Stops 10 seconds short of the wait; the 15 played next end 5 seconds past it.
  run.Play(AdChances::assetCd() - 10, 5);
  EXPECT_FALSE(chances.Has(AdChances::Resource::FreeGold));
  run.Play(15, 5);
  EXPECT_TRUE(chances.Has(AdChances::Resource::FreeGold));

  chances.Use(AdChances::Resource::FreeGold);
  // Sets the server's clock back ten hours, so the last use now lies in the future. The player
  // must not have to wait until the clock has caught up.
  Utils::TimeHelp::GetServerTime(Utils::TimeHelp::CurTime() - 10 * Utils::TimeHelp::hour);
  EXPECT_TRUE(chances.Has(AdChances::Resource::FreeGold)) << "the clock was wrong";
}

TEST_F(VideoRules, TheWindowThatAsksForAVideoIsStillThereWhenItEnds) {
  // On this platform the video belongs to the host, and its end is known only from the message
  // fired below. That leaves time to look at the window while the video is pending.
  App::State<BuildSettings>().platfrom = PlatformType::Google;
  Utils::UI::OpenUI("UICostCommon");
  run.Play(1);
  const int64_t energy = Owned(Const::EnergyID);
  engine::Press("OnClickEnergyBtn", "true");
  run.Play(0.5);
  EXPECT_ANY_THROW(engine::Press("OnClickBackGround")) << "the host still loads it";
  engine::Fire(engine::NativeMessage{"SDKReceive", "PlayVideoSuccess", ""});
  run.Play(1);
  EXPECT_GT(Owned(Const::EnergyID), energy);
  // The same press that threw during the video must work again, which shows that the window
  // survived and that input is free.
  engine::Press("OnClickBackGround");
}

TEST_F(VideoRules, MilestonesAreSentOnceAndSomeOnlyOnTheFirstDay) {
  // 0.025 contains 0.01 twice, so the repeating event goes out twice, while the milestones 0.01
  // and 0.02 are each sent once.
  EXPECT_EQ(EventsOf([] { AFMD_AccAdRevenue(0.025); }),
            "acc_ADrevenueNew001 acc_ADrevenueNew001 acc_ADrevenue0.01 acc_ADrevenue0.02 ");
  // A purchase of 10 passes 0.99 and 9.99 at once. The second 10 makes 20, which newly passes only
  // 19.99, and nothing sent before is sent again.
  EXPECT_EQ(EventsOf([] { AFMD_NewUserInappurchases(10); }),
            "acc_purchases_0.99 acc_purchases_9.99 newuser24_Inapppurchases_success "
            "newuser24_Inapppurchases_0.99 ");
  EXPECT_EQ(EventsOf([] { AFMD_NewUserInappurchases(10); }), "acc_purchases_19.99 ");
  // Exactly one day after the account was made still counts as the first day; one more does not.
  // The last check uses an event not sent before, so its silence comes from the time alone.
  Utils::TimeHelp::GetServerTime(AccountCreateTime() + Utils::TimeHelp::day);
  EXPECT_EQ(EventsOf(AFMD_NewUserSpecialTalent), "newuserToday_SpecialTalent_unlock1 ");
  Utils::TimeHelp::GetServerTime(AccountCreateTime() + Utils::TimeHelp::day + 1);
  EXPECT_EQ(EventsOf(AFMD_NewUserFirstBuyBox), "");
}

TEST_F(VideoRules, ALevelsEndIsReportedByItsType) {
  // The type alone picks the event, and a type without one, such as 22, must send nothing at all.
  const std::pair<int32_t, const char*> cases[] = {
      {0, "Game_Level_Finish "}, {4, "ChipChallenge_level_finish "}, {22, ""}};
  for (auto& [type, event] : cases) {
    DRLevel level;
    level.Type = type;
    Global<GameSession>().battleData->CurLevelTable = &level;
    EXPECT_EQ(EventsOf([] { MDEvent_LevelFinish({}); }), event);
  }
}

TEST_F(PlayerScreens, TheNotificationTopicNeedsARegisteredDevice) {
  auto& notifications = Global<Notifications>();
  // Without a device token the request fails. The message below supplies one, and the half second
  // lets it be taken in.
  EXPECT_FALSE(Finish(notifications.RpcSubTopic(false)));
  engine::Fire(engine::NativeMessage{"SDKReceive", "SetFirebaseFCMToken", "device"});  // after the login
  run.Play(0.5);
  // The flag means unsubscribe, so false comes first: there has to be a subscription before it can
  // be ended.
  for (bool unsubscribe : {false, true}) {
    EXPECT_TRUE(Finish(notifications.RpcSubTopic(unsubscribe)));
    EXPECT_EQ(notifications.HasFBSubscribe(), !unsubscribe);
  }
}

}  // namespace
