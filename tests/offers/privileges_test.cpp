// What month cards and the ladder of watched videos promise is what the player gets. A privilege that no
// measure knows fails.
#include "data/offers/privileges.h"

#include "activity.pb.h"
#include "app/player_helpers.h"
#include "battle/scene/run_counters.h"
#include "battle/ui/hud_run.h"
#include "data/guild/guild.h"
#include "data/heroes/actor_attribute.h"
#include "data/offers/month_cards.h"
#include "data/player/energy.h"
#include "data/shop/draw_rules.h"
#include "data/shop/shop.h"
#include "engine/host/device.h"
#include "framework/constants.h"
#include "platform/channel_logic.h"
#include "tables/item_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "tables/shop_tables.h"
#include "util/time_help.h"

namespace {

using enum Const::TableDefine::PrivilegeType;

// Checks that each privilege promised by a month card or by the video ladder changes what the
// player really gets. The tables supply the privileges and their values, and kCards and kLadder
// hold a way to measure each type and the result to expect. ExpectPromise measures twice, without
// the privilege and with it, each time on a fresh data folder. A type in the tables that has no
// measure fails the test, so a new privilege needs a new entry here.
constexpr int kMost = 20;  // tries

// How often the server agrees.
double Accepted(const std::function<Task<bool>()>& ask) {
  // Stops at the first refusal, so the result is the number of times in a row that were agreed to.
  // A result of kMost says only that no limit was met before the tries ran out.
  int accepted = 0;
  while (accepted < kMost && Await(ask())) ++accepted;
  return accepted;
}

double PatrolGold(HudRun& run) {
  // Eight hours of patrol are waiting when it is collected, and only the gold gained by that claim
  // is returned.
  run.app.PassBy(8 * Utils::TimeHelp::hour);
  run.Play(1);
  const int64_t before = Owned(Const::GoldID);
  Await(Global<Levels>().RpcPatrolGain(Levels::PatrolGain::Collect));
  return double(Owned(Const::GoldID) - before);
}

double Added(double plain, float value) { return plain + value; }
// The value is in percent: 100 gold with a value of 10 promise 110.
double Percent(double plain, float value) { return plain * (1 + value / 100); }

// Ties a privilege's type to a number that can be read from a run, and to the number it should
// become, given the plain one and the value in the table. Most privileges simply add their value,
// which is why Added is the default.
struct Measure {
  int32_t type;  // of a month card, or an attribute of the ladder's privileges
  double (*measure)(HudRun&);
  double (*promise)(double plain, float value) = Added;
};
const Measure kCards[] = {
    {int32_t(PatrolIncome), PatrolGold, Percent},
    {int32_t(FastPatro),
     [](HudRun& run) {
       // Plenty of energy, so that the count ends at the limit on quick patrols and not at an
       // empty energy bar.
       run.Grant({{Const::EnergyID, 1000}});
       return Accepted([] { return Global<Levels>().RpcPatrolGain(Levels::PatrolGain::Quick); });
     }},
    {int32_t(TimeSpeed),
     [](HudRun& run) {
       run.Open();
       return double(run.app.speed);
     }},
    {int32_t(NoAds),
     [](HudRun& run) {
       // On this platform a video is asked of the device, whose calls are recorded. The measure is
       // how many loads were requested, and with the privilege there must be none, whatever value
       // the table gives.
       App::State<BuildSettings>().platfrom = PlatformType::Google;
       Spawn(ChannelLogic::PlayVedio("AdType_SkillRefresh"));
       run.Play(1);
       return double(std::ranges::count(App::State<engine::Device>().calls, "LoadRewardVideo",
                                        &engine::NativeCall::method));
     },
     [](double, float) { return 0.0; }},
    {int32_t(PhysicalLimit), [](HudRun&) { return double(Global<Energy>().EnergeMax()); }},
    {int32_t(SkillRefreshTimes),
     [](HudRun& run) {
       run.Open();
       return double(InBattle<RunCounters>().RefreshSurplusCount());
     }},
    {int32_t(SweetNoLimit),
     [](HudRun& run) {
       run.Grant({{Const::EnergyID, 1000}});
       // Gives the player a level that can be claimed for. The promise is kMost because no limit
       // at all can only be seen as every try being accepted.
       run.Change(
           [](auto& call) { call.player.template Change<proto::user::LevelInfo>().set_perfect_level(1); });
       return Accepted([] { return Global<Levels>().RpcSweetReward(); });
     },
     [](double, float) { return double(kMost); }},
    {int32_t(GetAllSkill),
     [](HudRun& run) {
       run.Open();
       run.Tap("OnClickDecline");  // with every function open, covering fire is offered
       run.LevelUp();
       const size_t before = run.Taken();
       run.Tap("OnClickGetAllSkills", 1);  // without the card it leads to the month cards
       // Turns a yes or no into 1 or 0: without the card the press takes no skills, so a value of
       // 1 added to 0 is the promise.
       return double(run.Taken() > before);
     }},
    {int32_t(GuildContribute),
     [](HudRun& run) {
       run.Grant({{Const::DiamondID, 10000}});
       // Contributing needs a guild and the diamonds to pay with, so both are provided before the
       // counting starts.
       Await(Global<Guild>().RpcGuildApplyJoin("100101"));
       return Accepted([] { return Global<Guild>().RpcGuildContribute(false); });
     }},
};

// The ladder's attributes are fractions where the cards use percent: a value of 0.1 raises 100
// gold to 110, so Percent would not fit here.
const Measure kLadder[] = {
    {int32_t(ActorAttribute::AddPatrolIncome), PatrolGold,
     [](double plain, float value) { return plain * (1 + value); }},
    {int32_t(ActorAttribute::ShopFreeGoldCount),
     [](HudRun&) {
       // Finds the gold offer that can be had for free, so that the count is of free claims and
       // not of purchases.
       const auto purse = Utils::Table::FindItem<DRShop>([](const DRShop& row) {
         return row.Type == int32_t(Const::TableDefine::StoreType::Gold) &&
                Accepts(row, Const::TableDefine::CurrencyType::Free);
       });
       return Accepted([&] { return Global<Shop>().PrcBuyShopGold(purse->Id); });
     }},
    {int32_t(ActorAttribute::ShopFreeDiamondCount),
     [](HudRun&) { return Accepted([] { return Global<Shop>().PrcBuyDailyShop(1); }); }},
};

using Give = std::function<void(localserver::CallContext&)>;

// The value is the table's, and give writes the privilege into the player's saved data. The type
// must have an entry in measures.
void ExpectPromise(std::span<const Measure> measures, int32_t type, float value, const Give& give) {
  SCOPED_TRACE(type);
  const auto measure = std::ranges::find(measures, type, &Measure::type);
  ASSERT_NE(measure, measures.end()) << "nothing measures it";
  const auto get = [&](const Give& first) {
    // The folder outlives both runs. The first one prepares the player and has to end before the
    // second opens the same folder, so that the privilege is read from what was saved, as after a
    // real start.
    const DataFolder device;
    {
      HudRun before(device.path);
      SetLevelNow(before, kAllOpen);
      before.Change(first);
    }
    HudRun run(device.path);
    run.errors_expected = true;  // the server's refusals
    return measure->measure(run);
  };
  const double plain = get([](auto&) {});
  const double promised = measure->promise(plain, value);
  // A promise equal to the plain result would be kept by a privilege that does nothing, so the two
  // have to differ.
  EXPECT_NE(promised, plain);
  // The tolerance forgives the fraction lost in whole gold, such as 115 for 115.5, but not a count
  // that is off by one.
  EXPECT_NEAR(get(give), promised, 0.9) << "without it: " << plain;
}

TEST(Privileges, OfEachMonthCardAreGranted) {
  std::map<int32_t, std::pair<int32_t, float>> cards;  // by type: its first card, and the value there
  {
    const PlayerRun tables;
    LoadContent();
    // try_emplace keeps the first card found for a type, so each type is measured once, with the
    // value that this card gives.
    for (const DRMonth& card : Utils::Table::LoadAll<DRMonth>())
      for (const auto& [type, value] : PrivilegesOf(card)) cards.try_emplace(type, card.Id, float(value));
  }
  // Without rows the loop below would check nothing and pass.
  EXPECT_GT(cards.size(), 5u);
  for (const auto& [type, card] : cards)
    ExpectPromise(kCards, type, card.second, [id = card.first](localserver::CallContext& call) {
      auto& bought = *call.player.Change<proto::user::MonthCards>().add_month_card_list();
      bought.set_card_id(id);
      // Ten days are well beyond the eight hours that the longest measure lets pass.
      bought.set_end_time(call.now + 10 * Utils::TimeHelp::day);
    });
}

TEST(Privileges, OfTheVideoLadderAreGranted) {
  std::map<int32_t, std::pair<int32_t, float>> steps;  // by attribute: its privilege, and the value there
  {
    const PlayerRun tables;
    LoadContent();
    // Steps whose privilege has no row are passed over, and each attribute is measured with the
    // first privilege that carries it.
    for (const DRAdCumulative& step : Utils::Table::LoadAll<DRAdCumulative>())
      if (const auto privilege = Utils::Table::Load<DRKeyEvolved>(step.Privilege))
        for (const auto& [attribute, value] : privilege->Attribute)
          steps.try_emplace(attribute, privilege->Id, value);
  }
  EXPECT_GT(steps.size(), 2u);
  for (const auto& [attribute, step] : steps)
    ExpectPromise(kLadder, attribute, step.second, [id = step.first](localserver::CallContext& call) {
      auto& ladder = call.player.Change<proto::activity::AdvertisementTotal>();
      (*ladder.mutable_privilege())[id] = proto::activity::Received;
    });
}

}  // namespace
