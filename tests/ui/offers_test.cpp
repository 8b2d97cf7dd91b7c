// Buttons that give something for a video, and the entry to the offerwall.
#include "../platform/host.h"
#include "data/core/server_connection.h"
#include "data/offers/month_cards.h"
#include "data/player/ad_chances.h"
#include "data/player/server_storage.h"
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "framework/loading/dictionaries.h"
#include "platform/sdk_receive.h"
#include "tables/gift_pack_tables.h"
#include "tables/load.h"
#include "ui/framework/ad_watch_limit.h"
#include "ui/framework/free_diamond.h"
#include "user.pb.h"

TEST_F(Framework, AVideoButtonWaitsAfterAFewInARow) {
  LoadAllTables();
  LoadDictionaries();
  constexpr int64_t kNow = 1'767'571'200;
  Utils::TimeHelp::GetServerTime(kNow);
  auto& files = App::State<engine::Resources>();
  files.Write("ui/Tested", "+AdWatchLimit\n  btn\n  remainTimes\n  countdown +Label\n");
  auto& limit = files.Get("ui/Tested").New(&App::State<engine::Scene>().interface()).Get<AdWatchLimit>();
  // Refreshes the widget before it looks. Checks on the button that stand outside this helper come
  // before such a refresh, and so prove that the widget has noticed the change by itself.
  auto expect = [&](bool open, const char* left, const char* row) {
    limit.InitInfo();
    EXPECT_EQ(limit.btn->grey, !open);
    EXPECT_EQ(limit.remainTimes->text, left);
    EXPECT_EQ(limit.countdown->Text()->text, row);
  };
  auto& chances = Global<AdChances>();
  expect(true, "50 left today", "3 more before a break");
  // Three videos in a row are allowed, so of five attempts three count. That leaves 47 of 50 and
  // starts a break of an hour.
  for (int i = 0; i < 5; ++i) chances.Use(limit.curtype);  // two of them are refused
  expect(false, "47 left today", "1h 0m");
  auto& cards = Global<MonthCards>().MonthCardsInfo;
  // With the card there are no breaks, so the line about them is empty while the limit for the day
  // stays.
  cards.Change([](auto& all) { all.add_month_card_list()->set_card_id(MonthCards::NoAdsCard()->Id); });
  EXPECT_FALSE(limit.btn->grey) << "the card that was just bought ends the wait";
  expect(true, "47 left today", "");
  cards.Change([](auto& all) { all.Clear(); });
  // One second more than the hour. The card was taken away before, so it is the time that ends the
  // break.
  Play(3601);
  EXPECT_FALSE(limit.btn->grey) << "the wait is over";
  expect(true, "47 left today", "3 more before a break");
  // With only 2 videos left a break after 3 more cannot come, and nothing is said about it.
  Global<ServerStorage>().StorageData->ChapterBoxAdTotalTimes = 48;
  expect(true, "2 left today", "");
  Global<ServerStorage>().StorageData->ChapterBoxAdTotalTimes = 50;
  // With nothing left and isShow off, the button disappears instead of turning grey.
  limit.isShow = false;
  expect(false, "", "");
  EXPECT_FALSE(limit.btn->object().Active());
  Global<ServerStorage>().StorageData->ChapterBoxAdTotalTimes = 0;
  // The button has to return on this signal alone, as InitInfo is not called again.
  Global<ServerConnection>().Renewed.Raise();
  EXPECT_TRUE(limit.btn->object().Active()) << "a new day";
}

TEST(Offerwall, IsForThoseWhoDoNotHide) {
  // The entry shows when no id is known yet or the known one is the device's own. Another id, a
  // missing one or a VPN hides it.
  const struct {
    const char *gaid, *known;
    bool vpn, shown;
    const char* told;  // after a tap
  } cases[] = {
      {"a", "", false, true, "ShowTapjoy"},   {"a", "a", false, true, "ShowTapjoy"},
      {"a", "b", false, false, "GAID Error"}, {"", "", false, false, "GAID Error"},
      {"a", "a", true, false, "VPNBanned"},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(std::string(c.gaid) + " " + c.known);
    // A new channel for each case, made before the states below are filled in.
    Channel channel;
    App::State<SDKConst>().gaid = c.gaid;
    App::State<SDKConst>().vpnState = c.vpn;
    Global<ServerStorage>().StorageData->gaid = c.known;
    auto& entry = Object::New("Entry", &App::State<engine::Scene>().interface()).Add<FreeDiamond>();
    channel.Play(0.2);
    EXPECT_EQ(entry.object().Active(), c.shown);
    // Drops the calls made so far, so that only those after the tap are searched.
    channel.Calls();
    // Called directly, so a hidden entry can be tried too. It is not awaited, because the answer
    // about the VPN is sent only after it has begun.
    Spawn(entry.OnClickTapjoy());
    channel.Say("VPNState", "false");
    channel.Play(0.5);
    EXPECT_THAT(channel.Calls() + channel.Told(), testing::HasSubstr(c.told));
  }
}
