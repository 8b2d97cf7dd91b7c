#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "guild.pb.h"
#include "main/home_run.h"

TEST_F(PlayerScreens, AGuildIsJoinedContributedToAndBargainedIn) {
  run.Grant({{Const::DiamondID, 100}});
  Utils::UI::OpenUI("UIGuild");
  run.Play(1);
  Tap(run, "UIGuild", "OnClickAutoJoin");
  run.Play(2);
  EXPECT_THAT(run.Texts("UIGuild"), testing::Contains("SoupGuard"));
  Tap(run, "UIGuild", "OnClickAution");
  Tap(run, "UIGuildAuction", "OnClickCut");
  EXPECT_EQ(Global<GuildMarket>().GuildAuctionData->cut_cnt(), 1);
  Tap(run, "UIGuildAuction", "CloseSelf");
  Tap(run, "UIGuild", "OnClickFightBoss");
  EXPECT_THAT(run.Texts("UIGuildBoss"), testing::Contains("Fights 2/2"));
  Tap(run, "UIGuildBoss", "CloseSelf");
  Tap(run, "UIGuild", "OnClickScreen", "UIGuildContribute");
  Tap(run, "UIGuildContribute", "OnClickCost");
  EXPECT_EQ(Owned(Const::GuildCoinID), 20);
}
