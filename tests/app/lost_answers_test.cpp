// A lost answer costs nothing: whoever has paid gets what he paid for, once, however long the line is cut.
#include <gtest/gtest.h>

#include "app/player_steps.h"
#include "data/challenges/daily_levels.h"
#include "data/challenges/ruins.h"
#include "data/challenges/trial_tower.h"
#include "data/core/server_connection.h"
#include "data/equipment/equip_slots.h"
#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "data/heroes/hero_actions.h"
#include "data/levels/level_entry.h"
#include "data/levels/levels.h"
#include "data/player/energy.h"
#include "data/shop/shop.h"
#include "data/talents/talents.h"
#include "engine/ui/press.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "shop.pb.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/shop_tables.h"
#include "ui/player_screens.h"
#include "user.pb.h"

namespace {

// Cuts off the server's answers while the player pays and checks that he is charged once and gets
// what he paid for. The first test makes the same payments with and without an outage and compares
// the wallets after each. The others leave the answers away until the game gives up, and then
// check that the fight the server has already begun is entered without being paid or counted
// again. In all of them lose_answers drops the replies on the way back, so the request itself has
// taken effect.
constexpr int32_t kHero = 501001, kRecruit = 1901;

Task<bool> DrawOne() {
  // An answer is null when the draw failed; the result is turned into a bool so that it fits the
  // table of payments.
  const DrawAnswer won = co_await Global<Shop>().PrcBuyEquipGacha(Utils::Table::Load<DRShop>(kRecruit), 1);
  co_return won != nullptr;
}

// One of each kind of call that spends something.
const std::pair<const char*, Task<bool> (*)()> kPayments[] = {
    {"start", [] { return Global<Levels>().RpcLevelStart(1); }},
    {"revive", [] { return Global<Levels>().RpcLevelRevive(2); }},
    {"hero", [] { return SendHeroAction(proto::inventory::ROLE_UPGRADE, kHero); }},
    {"talent", [] { return Global<Talents>().PrcUpEvolve(1, TalentPurchase::WithGold); }},
    {"slot", [] { return Global<EquipSlots>().Rpcrpc_intensify_equip(1, false); }},
    {"energy", [] { return Global<Energy>().PrcBuyEnerge("gem"); }},
    {"goods", [] { return Global<Shop>().PrcBuyDailyShop(2); }},
    {"draw", DrawOne},
    {"attempt", [] { return Global<DailyLevels>().RpcDayChallengeGems(); }},
    {"guild",
     [] {
       return Global<Guild>().RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::Free, "Hi", "Soup"});
     }},
};

// What the wallet holds after each payment, whose answers were lost for so many seconds.
std::vector<StringIntMap> Pay(double outage) {
  constexpr double kTurn = 100;  // each payment has the same time, in which energy grows
  PlayerRun run;
  LoadContent();
  run.Login();
  // The level and the grants come first, so that all payments of the table are open to the player
  // and affordable.
  SetLevelNow(run, 12);
  run.Grant({{Const::GoldID, 1'000'000},
             {Const::DiamondID, 10'000},
             {Const::ExpID, 100'000},
             {226001, 50},
             {233001, 500},
             {213001, 50}});
  Await(Global<Ruins>().RpcRuinsInfo());  // draws them for this level, before the draws that count
  std::vector<StringIntMap> wallets;
  for (const auto& [name, pay] : kPayments) {
    // The turn is measured from here, so it lasts 100 seconds with any outage. After one of 60
    // seconds and the 2 for recovery, 38 remain. Without this the energy would differ between the
    // runs.
    const double end = Now().real + kTurn;
    if (outage > 0) run.link->lose_answers = INT32_MAX;
    Task<bool> paying = pay();
    // With an outage of 0 no time passes here, and the screen must be covered all the same as soon
    // as the payment has started.
    run.Play(outage);
    EXPECT_TRUE(run.Covered()) << name << ": nothing can be pressed meanwhile";
    // From here on answers arrive again, and 2 seconds must be enough for the game to repeat its
    // question and finish the payment.
    run.link->lose_answers = 0;
    run.Play(2);
    EXPECT_TRUE(paying.Done() && paying.Get()) << name << " after " << outage;
    run.Play(end - Now().real);
    StringIntMap wallet;
    for (const ItemModel& item : Global<Wallet>().ItemList())
      wallet.Set(std::to_string(item.Table->Id), int32_t(item.Count));
    // Set after the list, so for these three the figure of Owned is the one that counts.
    for (const int32_t id : {Const::EnergyID, Const::DiamondID, Const::GoldID})
      wallet.Set(std::to_string(id), int32_t(Owned(id)));
    wallets.push_back(std::move(wallet));
  }
  return wallets;
}

TEST(LostAnswers, CostNothing) {
  // The wallets without an outage are the measure; no amounts are written down that a change of
  // prices would make wrong.
  const auto undisturbed = Pay(0);
  for (const double seconds : {1, 10, 60}) {
    const auto wallets = Pay(seconds);
    // The index is the same in both lists and in kPayments. A payment charged twice shows first at
    // its own entry and goes on into the later ones.
    for (size_t i = 0; i < wallets.size(); ++i)
      EXPECT_EQ(wallets[i], undisturbed[i]) << kPayments[i].first << " after " << seconds;
  }
}

// After an hour nobody waits any more, but the fight that was paid for is still there, at once or later.
struct GivenUpStart : PlayerScreens, testing::WithParamInterface<bool> {};
TEST_P(GivenUpStart, IsOfferedAgain) {
  Utils::UI::OpenUI("UIMain");
  run.Play(1);
  const int64_t energy = Owned(Const::EnergyID);
  run.link->lose_answers = INT32_MAX;
  Task<bool> starting = Global<Levels>().RpcLevelStart(1);
  run.Play(120);
  // The task has ended with false: for the caller the start failed, although the server has taken
  // the energy.
  EXPECT_TRUE(starting.Done() && !starting.Get());
  EXPECT_FALSE(run.Covered());
  run.link->lose_answers = 0;
  run.Play(10);
  // Read after the line is back, so it shows the energy already paid. The same figure at the end
  // proves that entering costs nothing more.
  const int64_t left = Owned(Const::EnergyID);
  EXPECT_LT(left, energy);
  EXPECT_TRUE(run.Asked("never began"));
  if (GetParam()) {
    engine::Press("OnClickOk");
  } else {
    engine::Press("OnClickCancel");
    // After a refusal the renewed connection must not bring the question up again. The fight stays
    // available and is entered by the ordinary way below.
    Global<ServerConnection>().Renewed.Raise();
    run.Play(1);
    EXPECT_FALSE(run.Asked("never began"));
    Spawn(Utils::Game::RequestEnterFight(1));
  }
  run.Play(3);
  EXPECT_EQ(Global<GameSession>().battleData->CurLevelTable->Id, 1);
  EXPECT_EQ(Owned(Const::EnergyID), left);
}
// Runs the test twice: with true the player accepts at once, with false he declines and comes back
// later.
INSTANTIATE_TEST_SUITE_P(LostAnswers, GivenUpStart, testing::Bool());

// The same for fights that are counted instead of paid: the next press enters the one that was used up.
TEST_F(PlayerScreens, AGivenUpFightOfTheDayIsStillThere) {
  auto& trial = Global<TrialTower>();
  auto& raid = Global<GuildRaid>();
  SetLevelNow(run, 12);
  // The diamonds pay for the guild, without which there is no boss to fight.
  run.Grant({{Const::DiamondID, 10'000}});
  ASSERT_TRUE(
      Await(Global<Guild>().RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::Free, "Hi", "Soup"})));
  ASSERT_TRUE(Await(raid.RpcGuildBossInfo()) && Await(trial.RpcTrialInfo()));
  trial.SelectTowerHeroInBattle(kHero);
  ASSERT_TRUE(Await(trial.RpcTrialSaveTeam()));
  *trial.curTowerFightHeroID = kHero;
  // Remembered before the first attempt; at the end exactly one fight may be missing.
  const int32_t fights = raid.FightsLeft();

  const auto boss = [&] { return Await(raid.RpcGuildBossStart()).has_value(); };
  const auto stage = [&] { return Await(trial.RpcTrialStart()); };
  for (const auto& [call, start] : std::initializer_list<std::pair<const char*, std::function<bool()>>>{
           {"rpc/rpc_guild_boss_start", boss}, {"rpc/rpc_trial_start", stage}}) {
    run.link->lose_answers = INT32_MAX;
    EXPECT_FALSE(start()) << call;
    run.link->lose_answers = 0;
    run.Play(10);
    // Loads the state of the boss again, so the game can learn of the fight that the server has
    // begun.
    Await(raid.RpcGuildBossInfo());
    // Counts the start calls sent so far, repeated ones included. The second press must succeed
    // without adding another.
    const int sent = run.link->Count(call);
    EXPECT_TRUE(start()) << call;
    EXPECT_EQ(run.link->Count(call), sent) << "it has begun already";
  }
  EXPECT_EQ(raid.FightsLeft(), fights - 1);
}

}  // namespace
