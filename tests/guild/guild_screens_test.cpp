#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_tasks.h"
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "guild.pb.h"
#include "main/home_run.h"

TEST_F(PlayerScreens, AGuildIsJoinedContributedToAndBargainedIn) {
  run.Grant({{Const::DiamondID, 100}});
  Utils::UI::OpenUI("UIGuild");
  run.Play(1);
  Tap(run, "UIGuild", "OnClickAutoJoin");
  run.Play(2);
  EXPECT_THAT(run.Texts("UIGuild"), testing::Contains("SoupGuard"));
  Tap(run, "UIGuild", "OnClickScreen", "UIGuildHall");
  Tap(run, "UIGuildHall", "OnClickPlayerInfo");
  EXPECT_THAT(run.Texts("UIGuildPlayerInfo"), testing::Contains("ID: 880001"));
  Tap(run, "UIGuildPlayerInfo", "CloseSelf");
  Tap(run, "UIGuildHall", "CloseSelf");
  Tap(run, "UIGuild", "OnClickScreen", "UIGuildNotes");
  EXPECT_THAT(run.Texts("UIGuildNotes"), testing::Contains(testing::HasSubstr("joined the guild")));
  Tap(run, "UIGuildNotes", "CloseSelf");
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

TEST_F(PlayerScreens, AGuildIsFoundedAndItsLeaderAdmitsRemovesAndHandsOver) {
  run.Grant({{Const::DiamondID, 300}});
  Utils::UI::OpenUI("UIGuildCreate");
  run.Play(1);
  Object& form = Utils::UI::FindUI("UIGuildCreate")->object();
  Tap(run, "UIGuildCreate", "OnClickCreate");
  EXPECT_FALSE(Global<Guild>().InGuild());
  for (auto* input : form.AllBelow<engine::InputField>(false)) input->SetText("Ladles");
  engine::Press(form.FindBelow<engine::Toggle>()->object());
  Tap(run, "UIGuildCreate", "OnClickCreate");
  Utils::UI::OpenUI("UIGuildHall");
  run.Play(1);
  for (const char* handler : {"OnClickAgree", "OnClickApplyAll", "OnKickMember", "OnChangeLeader"})
    Tap(run, "UIGuildHall", handler);
  EXPECT_EQ(Global<Guild>().GuildInfo->members_size(), 2);
  EXPECT_FALSE(Global<Guild>().IsGuildLeader());
}

TEST_F(PlayerScreens, AGuildMemberClaimsBuysAndExchanges) {
  run.Grant({{Const::GuildCoinID, 30}});
  engine::Finish(Global<Guild>().RpcGuildApplyJoin("100101"), 0.1);
  engine::Finish(Global<Guild>().RpcGuildInfo(), 0.1);
  run.Play(1);
  const auto earn = [&](const char* screen, const char* handler) {
    Utils::UI::OpenUI(screen);
    run.Play(1);
    Tap(run, screen, handler);
    CloseAward(run);
    Utils::UI::DeleteUI(screen);
  };
  earn("UIGuildTask", "OnClickTask");
  earn("UIGuildTask", "OnClickMilestone");
  EXPECT_EQ(Global<GuildTasks>().GuildTaskHallData->chests_size(), 1);
  Utils::UI::OpenUI("UIGuildTask");
  run.Play(1);
  Tap(run, "UIGuildTask", "OnClickTask");
  Tap(run, "UIGuildContribute", "CloseSelf");  // the first open task led there
  earn("UIGuildShop", "OnClickBuy");
  EXPECT_EQ(Global<GuildMarket>().GetGoodsBuyCnt(1), 1);
  earn("UIGuildBoss", "OnClickTask");

  const auto offer = Global<GuildMarket>().GuildShopInfo_New->exchange().exchanges().begin()->second;
  const ExchangeGoods chosen{offer.goods_out(0).id(), offer.goods_out(0).num()};
  run.Grant({{offer.goods_in().id(), offer.goods_in().num()}});
  EXPECT_TRUE(engine::Finish(Global<GuildMarket>().RpcGuildShopExchangeGoods(offer.id(), chosen), 0.1));
  EXPECT_EQ(Owned(chosen.id), chosen.num);
  EXPECT_EQ(Owned(offer.goods_in().id()), 0);
}
