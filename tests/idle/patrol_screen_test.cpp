// The patrol screen pays for the hours that have passed, also while the game was closed.
#include "app/player_helpers.h"
#include "app/player_steps.h"
#include "consts.pb.h"
#include "data/heroes/heroes.h"
#include "data/idle/patrol_income.h"
#include "data/idle/placements.h"
#include "data/offers/purchases.h"
#include "engine/render/snapshot.h"
#include "game/finger.h"
#include "inventory.pb.h"
#include "localserver/store.h"
#include "shots.h"
#include "tables/gift_pack_tables.h"
#include "tables/hero_tables.h"
#include "tables/idle_reward_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/idle/post_state.h"
#include "ui/widgets/tabs.h"
#include "util/short_text.h"
#include "util/text.h"

using namespace testing;
using Const::GoldID;

namespace {

constexpr int64_t kHour = 3600;
constexpr int32_t kEmber = 501001, kBram = 501002, kMina = 501014;
constexpr int32_t kDummies = 101, kLibrary = 201, kKitchen = 202, kObservatory = 203;
constexpr int32_t kPermit = 209006;
enum Tab { kPatrol, kTraining, kInstitute };

// The game, started so many hours after midnight, with the patrol screen open.
struct Visit {
  PlayerRun run;

  Visit(const DataFolder& data, int64_t hours) : run(data.path, kMidnight + hours * kHour) {
    LoadContent();
    run.Login();
    if (hours == 0) {
      OpenAllFunctions(run);
      run.Grant({{kBram, 1}});
    }
    Utils::UI::OpenUI("UIPatrol");
    run.Play(1);
  }
  void Press(const char* handler) { Tap(run, "UIPatrol", handler); }
  void Show(Tab tab) {
    Utils::UI::FindUI("UIPatrol")->object().FindBelow<Tabs>()->Select(tab);
    run.Play(0.5);
  }
  int64_t CollectGold() {
    const int64_t before = Owned(GoldID);
    Press("OnClickGetBtn");
    if (Utils::UI::IsOpen("UIAward")) CloseAward(run);
    return Owned(GoldID) - before;
  }
  bool HasDot(Tab tab) {
    return Utils::UI::FindUI("UIPatrol")->object().FindBelow<Tabs>()->Item(tab)->dot->Shown();
  }
  void AssignFirstHero(Tab tab) {
    Show(tab);
    Press("SetRole");
    Press("OnClickSelectBtn");
    Picture("choice" + std::to_string(tab));
    Press("OnClickOKBtn");
  }
  // SHOTS=/tmp ./check 'PatrolScreen*' saves them there.
  void Picture(const std::string& name) {
    if (!WantsShots()) return;
    engine::Snapshot picture(750, 1334);
    run.Play(2);
    picture.Save(ShotFile("patrol_" + name));
  }
};

PostState Post(int32_t id) { return PostStateOf(*Utils::Table::Load<DRIdlePlacement>(id)); }

}  // namespace

TEST(PatrolScreen, PaysForTheHoursAwayUpToTheCap) {
  DataFolder data;
  {
    Visit first(data, 0);
    EXPECT_GT(first.CollectGold(), 0);
    EXPECT_EQ(first.CollectGold(), 0);
    EXPECT_THAT(first.run.Texts("UITips"), Contains("The patrol is still on its way."));
    first.Press("OpenFast");
    first.Picture("quick");
    const int64_t gold = Owned(GoldID);
    first.Press("OnClickQuick");
    EXPECT_EQ(Owned(GoldID) - gold, GetDRPatrol()->QuickOfflineReward.Get(GoldID));
  }
  {
    Visit later(data, 3);
    later.Picture("waiting");
    EXPECT_NEAR(later.CollectGold(), PatrolIncome(3), PatrolIncome() / 6);
  }
  const auto most = [] {
    return PatrolIncome(Const::GetTableConst(proto::consts::PatrolMaxGainTime) / kHour);
  };
  {
    Visit muchLater(data, 200);
    EXPECT_THAT(muchLater.run.Texts("UIPatrol"), Contains("The patrol's bags are full"));
    EXPECT_EQ(muchLater.CollectGold(), most());
    constexpr int32_t kMoreIncomeCard = 1;
    muchLater.run.Change(
        [](auto& call) { localserver::SellMonthCard(call, *Utils::Table::Load<DRMonth>(kMoreIncomeCard)); });
  }
  Visit withCard(data, 300);
  EXPECT_THAT(withCard.run.Texts("UIPatrol"), Contains(Utils::Text::Times(most())));
  const int64_t before = Owned(GoldID);
  withCard.run.link->delay = 0.3;
  engine::Press("OnClickGetBtn");
  withCard.run.link->deaf = true;  // what the server pushes is lost
  withCard.run.link->CloseLines();
  withCard.run.Play(0.8);
  withCard.run.link->Mend();
  withCard.run.Play(15);
  EXPECT_THAT(withCard.run.Texts("UIAward"), Contains(Utils::Text::Times(most())));
  EXPECT_EQ(Owned(GoldID) - before, most());
  CloseAward(withCard.run);
  const auto bonus = Contains(HasSubstr("<color"));
  EXPECT_THAT(withCard.run.Texts("UIPatrol"), bonus);
  withCard.run.app.PassBy(30 * 24 * kHour);
  withCard.run.Play(10);
  EXPECT_THAT(withCard.run.Texts("UIPatrol"), Not(bonus)) << "the card has ended";
}

TEST(PatrolScreen, HeroesWorkAtOnePostEachUpToItsCap) {
  DataFolder data;
  {
    Visit first(data, 0);
    first.AssignFirstHero(kTraining);
    first.AssignFirstHero(kInstitute);
    EXPECT_EQ(Post(kDummies).hero, kEmber);
    EXPECT_EQ(Post(kLibrary).hero, kMina) << "who trains is not offered";
    EXPECT_FALSE(first.HasDot(kTraining));
    first.Picture("started");
    first.Show(kPatrol);
    first.run.Play(kHour + 5, 0.5);
    EXPECT_TRUE(first.HasDot(kTraining) && first.HasDot(kInstitute)) << "filled while another tab shows";
  }
  Visit later(data, 100);
  EXPECT_TRUE(later.HasDot(kTraining) && later.HasDot(kInstitute));
  later.Show(kTraining);
  const auto& dummies = *Utils::Table::Load<DRIdlePlacement>(kDummies);
  const float hourly = PlacementIncome(dummies, *Global<Heroes>().GetBattleRole(), 1).amount;
  const int32_t fromBattles = Global<Heroes>().GetRole(kEmber)->proficiency();
  later.Picture("training");
  later.Press("SetRole");
  later.Picture("trained");
  EXPECT_EQ(Global<Heroes>().GetRole(kEmber)->proficiency() - fromBattles, hourly * dummies.MaxTime / kHour);
  later.Press("OnClickClose");

  later.Press("SetRole");
  later.Press("OnClickSelectBtn");  // a second tap takes him out
  later.Press("OnClickOKBtn");
  EXPECT_EQ(Post(kDummies).hero, 0);

  later.Show(kInstitute);
  later.Picture("institute");
  const auto [item, count] = *Post(kLibrary).items.begin();
  const int64_t before = Owned(item);
  later.Press("SetRole");
  EXPECT_EQ(Owned(item), before + count);
  EXPECT_FALSE(later.HasDot(kInstitute));
  EXPECT_TRUE(Utils::UI::IsOpen("UIAward"));
  CloseAward(later.run);

  EXPECT_THAT(later.run.Texts("UIPatrol"), Contains("At most 10 h")) << "what the permits buy";
  EXPECT_TRUE(IsGrey("UnlockPlacement"));
  later.run.Grant({{kPermit, 5}});
  later.Show(kTraining);
  later.Show(kInstitute);
  EXPECT_FALSE(IsGrey("UnlockPlacement"));
  later.Press("UnlockPlacement");
  EXPECT_TRUE(Post(kKitchen).open);
  later.Picture("for_money");
  later.Press("UnlockPlacement");
  Tap(later.run, "UITestPurchase", "OnClickTestBuy");
  later.run.Play(2);
  EXPECT_GT(Post(kObservatory).expireTime, 0);
  EXPECT_EQ(later.run.log.errors, 0);
}

TEST(PatrolScreen, AHeroGoesOnWorkingWhenTheClockIsSetBack) {
  DataFolder data;
  {
    Visit first(data, 0);
  }
  Visit(data, 20).AssignFirstHero(kTraining);
  {
    Visit setBack(data, 10);
  }
  EXPECT_TRUE(Visit(data, 13).HasDot(kTraining));
}

TEST(PatrolScreen, GoesOnAfterASilenceOfTheServer) {
  DataFolder data;
  Visit visit(data, 0);
  visit.CollectGold();
  visit.run.link->refuse["rpc/rpc_level_Info"] = {gameserver::Reply::Lost, ""};
  visit.run.Play(kHour / 2, 0.5);  // beyond the patience of the question that the first round raises
  visit.run.link->Mend();
  visit.run.Play(kHour / 2, 0.5);
  EXPECT_GT(visit.CollectGold(), 0);
}

TEST(PatrolScreen, ARentedPostClosesWhenItsTimeIsUp) {
  DataFolder data;
  Visit visit(data, 0);
  visit.run.Change([](auto& call) {
    auto& posts = *call.player.template Change<proto::inventory::PlacementDatas>().mutable_datas();
    posts[kObservatory].set_roleid(std::to_string(kEmber));
    posts[kObservatory].set_begin_time(call.now);
    posts[kObservatory].set_expire_time(call.now + 60);
    posts[kDummies].set_roleid("599999");  // whom the tables no longer have
  });
  EXPECT_TRUE(Await(Global<Placements>().InitPlacementInfo()));
  visit.Show(kInstitute);
  const std::string offer = Utils::Text::GetLanguageText("UnlockRoom_Time", 30, "Observatory");
  EXPECT_THAT(visit.run.Texts("UIPatrol"), Not(Contains(offer)));
  visit.run.Play(61, 0.5);
  EXPECT_THAT(visit.run.Texts("UIPatrol"), Contains(offer));

  const int32_t product = Utils::Table::Load<DRIdlePlacement>(kObservatory)->ShopID;
  Task<bool> renting = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(product));
  visit.run.Play(1);
  Tap(visit.run, "UITestPurchase", "OnClickTestBuy");
  Await(Global<Placements>().InitPlacementInfo());
  EXPECT_EQ(Post(kObservatory).hero, kEmber) << "rented again";
}

TEST(PatrolScreen, PostsAreShownOnceTheServerHasToldWhichAreOpen) {
  DataFolder data;
  PlayerRun run(data.path, kMidnight);
  LoadContent();
  run.Login();
  OpenAllFunctions(run);
  run.link->refuse["rpc/rpc_placement_action"] = {gameserver::Reply::Lost, ""};
  Utils::UI::OpenUI("UIPatrol");
  run.Play(20);
  Utils::UI::FindUI("UIPatrol")->object().FindBelow<Tabs>()->Select(kInstitute);
  run.Play(1);
  const auto library = Contains(HasSubstr("Dusty Library"));
  EXPECT_THAT(run.Texts("UIPatrol"), Not(library));
  run.link->Mend();
  run.Play(90);
  EXPECT_THAT(run.Texts("UIPatrol"), library);
}

TEST(PatrolScreen, APostThatIsDeliveredLateOpensInTheOpenWindow) {
  DataFolder data;
  Visit visit(data, 0);
  const int32_t product = Utils::Table::Load<DRIdlePlacement>(kObservatory)->ShopID;
  Task<bool> renting = Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(product));
  visit.run.Play(1);
  visit.run.link->lose = INT32_MAX;
  Tap(visit.run, "UITestPurchase", "OnClickTestBuy");
  EXPECT_FALSE(Await(std::move(renting)));
  visit.run.link->Mend();
  visit.run.Play(35);
  EXPECT_TRUE(Post(kObservatory).open);
}

TEST(PatrolScreen, AnOpenWindowCountsOn) {
  DataFolder data;
  Visit visit(data, 0);
  visit.AssignFirstHero(kTraining);
  const auto hourly =
      PlacementIncome(*Utils::Table::Load<DRIdlePlacement>(kDummies), *Global<Heroes>().GetBattleRole(), 1);
  visit.run.Play(2 * kHour + 10, 0.5);
  EXPECT_EQ(Post(kDummies).proficiency, 2 * hourly.amount);
  visit.run.app.PassBy(3 * kHour);  // the device sleeps
  visit.run.Play(10);
  EXPECT_EQ(Post(kDummies).proficiency, 5 * hourly.amount);
}

TEST(PatrolScreen, WhoCollectsEveryHourLosesNothing) {
  DataFolder data;
  Visit visit(data, 0);
  visit.run.Grant({{kPermit, 5}});
  const auto act = [](proto::inventory::InventoryAction action) {
    proto::inventory::PlacementReq request;
    request.set_action(action);
    request.set_id(kKitchen);
    request.set_roleid(std::to_string(kEmber));
    return Await(Global<Placements>().ReqPlacementInfo(request));
  };
  ASSERT_TRUE(act(proto::inventory::PLACEMENT_UNLOCK) && act(proto::inventory::PLACEMENT_SET_ROLE));
  const auto& kitchen = *Utils::Table::Load<DRIdlePlacement>(kKitchen);
  const HourlyIncome hourly = PlacementIncome(kitchen, *Global<Heroes>().GetBattleRole(), 1);
  const int64_t before = Owned(hourly.item);
  constexpr int kHours = 8;
  for (int i = 0; i < kHours; ++i) {
    visit.run.app.PassBy(kHour + 1);
    visit.run.Play(1);
    ASSERT_TRUE(act(proto::inventory::PLACEMENT_REWARD));
  }
  EXPECT_EQ(Owned(hourly.item) - before, int64_t(hourly.amount * kHours));
}
