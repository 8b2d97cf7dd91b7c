// Shown odds are the real odds: whatever draws by chance follows the page that lists its chances. The pools
// of the shop are checked together with their guarantees (shop/draws_test.cpp), the turntable in a battle
// (battle/ui/popups_test.cpp).
#include "activities/activity_run.h"
#include "activity.pb.h"
#include "data/activities/wheel_draw.h"
#include "data/player/drop_tables.h"
#include "data/shop/draw_pools.h"
#include "framework/enumerations/items.h"
#include "tables/activity_shop_tables.h"
#include "tables/draw_tables.h"
#include "tables/item_tables.h"
#include "tables/wheel_draw_tables.h"

namespace {

constexpr int kDraws = 2000;
// How far a share may stray: 4.5 standard deviations, plus a little for percentages that the page
// rounds. An entry shown as 10% has a deviation of 0.0067 in 2000 draws, so between about 7% and
// 13% passes. For an entry shown as 0% only the rounding is left, less than one hit in 2000, so it
// may never be drawn.
constexpr double kSigmas = 4.5, kRounding = 0.0001;

struct ShownOdds : ActivityScreens {
  // Calls draw, which returns the index of the entry that was won, and compares how often each
  // comes up with its shown chance.
  static void Compare(const std::vector<double>& shown, const std::function<size_t()>& draw) {
    std::vector<int> hits(shown.size());
    // Throws for an index outside the list, so a prize that the page doesn't show fails the test.
    for (int i = 0; i < kDraws; ++i) ++hits.at(draw());
    for (size_t i = 0; i < shown.size(); ++i) {
      const double deviation = std::sqrt(shown[i] * (1 - shown[i]) / kDraws);
      EXPECT_NEAR(double(hits[i]) / kDraws, shown[i], kSigmas * deviation + kRounding) << "entry " << i;
    }
  }
};

TEST_F(ShownOdds, OfWheelsAndTowersAreTheRealOnes) {
  struct Case {
    int32_t activity;
    const char *screen, *tips;
    Call choice;  // of a prize, without which nobody can draw
    const char *call, *request;
    size_t (*won)(const std::string& answer);
  };
  using namespace proto::activity;
  const Case cases[] = {
      {2901,
       "UILuckyDraw",
       "UIDrawActivityTips",
       {},
       "rpc_lucky_draw_start",
       R"({"drawCnt":1})",
       [](auto& answer) { return size_t(FromJson<RpcLuckyDrawStart>(answer).reward_index()); }},
      {3001,
       "UIWheelDraw",
       "UIWheelDrawActivityTips",
       {"rpc_halloween_fix_moon_slot", R"({"slotId":204,"itemId":210003})"},
       "rpc_halloween_draw",
       "{}",
       [](auto& answer) {
         // Turns the slot's id into its place in the list. An unknown id gives the size of the
         // list, which Compare rejects.
         const auto& slots = WheelSlots(Global<WheelDraw>().Wheel()->LowPool);
         const int32_t won = FromJson<RespHalloweenDraw>(answer).rewards(0).slotid();
         return size_t(std::ranges::find(slots, won, &DRWheelDrawPool::Id) - slots.begin());
       }},
      {3201,
       "UIDragonTreasure",
       "UIDrawActivityTips",
       {"rpc_dragon_treasure_optional", 1},
       "rpc_dragon_treasure_start",
       "{}",
       [](auto& answer) { return size_t(FromJson<RpcDragonTreasureStart>(answer).reward_index()); }},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.screen);
    EnterActivity(c.activity);
    run.Grant({{293700, 50}, {293702, 50}, {293704, 50}});
    if (!c.choice.id.empty()) EXPECT_EQ(RefusalOf(c.choice), "");
    run.Change([](auto& call) { call.random = engine::Random{1}; });  // no main prize, which ends a layer
    EXPECT_EQ(RefusalOf({c.call, c.request}), "");                    // some prizes cannot be won again
    // The page has to show the odds as they are after this first draw, because the draws below
    // start from the same state.
    LogInAgain();
    Utils::UI::CloseAll();
    Open(c.screen);
    Open(c.tips);
    Utils::UI::FindUI(c.tips)->object().FindBelow<Tabs>()->Select(2);
    run.Play(1);
    std::vector<double> shown;
    double sum = 0;
    for (const std::string& text : run.Texts(c.tips))
      if (text.ends_with("%") && sum < 0.999) {  // the first group
        shown.push_back(std::stod(text) / 100);
        sum += shown.back();
      }
    run.Change([&](localserver::CallContext& call) {
      const std::string request = c.request;
      Compare(shown, [&] {
        localserver::CallContext one{call.player, call.user, request, call.now, call.random};
        const size_t won = c.won(localserver::Answer(c.call, one));
        // Undoes the draw, so that all 2000 start from the same record. Otherwise prizes would run
        // out and the real odds would drift away from the shown ones.
        call.player.Rollback();
        return won;
      });
    });
  }
}

TEST_F(ShownOdds, OfBoxesAndCardsAreTheRealOnes) {
  // A set, because several items may share one drop table, which needs checking only once.
  std::set<int32_t> drops;
  for (const DRActivityGacha& cards : Utils::Table::LoadAll<DRActivityGacha>()) drops.insert(cards.Content);
  for (const DRItem& item : Utils::Table::LoadAll<DRItem>())
    if (item.Type == int32_t(Const::TableDefine::ItemType::RandomEquip)) drops.insert(item.DropId);
  for (const int32_t drop : drops) {
    SCOPED_TRACE(drop);
    const DrawCardsData shown = GetDrawCardsData(drop).value();
    Compare({shown.probility.begin(), shown.probility.end()}, [&] {
      const ItemCount won = ProcessDropData(drop).at(0);
      size_t group = 0;
      // Looks for the group that holds the won item in exactly the won number. If none does, the
      // index ends up past the last group and Compare throws.
      while (group < shown.itemlist.size() && shown.itemlist.At(group).second.Get(won.Item) != won.Count)
        ++group;
      return group;
    });
  }
}

}  // namespace
