// A fight belongs to the moment in which it began. Won a minute after a day, a week, a season or a festival
// has ended, it brings all that it would have brought a minute before the end.
#include "data/levels/level_rules.h"
#include "framework/constants.h"
#include "localserver/schedule.h"
#include "localserver/server.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "protocol/flat_json.h"
#include "protocol/messages.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "tables/tower_tables.h"
#include "task.pb.h"
#include "ui/player_screens.h"
#include "util/time_help.h"

namespace {

using namespace proto::user;
using Const::TableDefine::FestivalActivityType;
using localserver::CallContext;

constexpr const char *kHero = "501001", *kGoblin = "1001", *kBoss = "2001";

// Many players of one server.
struct LateVictories : testing::Test {
  App app{{.unix_ms = kMidnight * 1000}};
  std::shared_ptr<localserver::Server> server;
  engine::Own<gameserver::Client> client;

  LateVictories() {
    LoadAllTables();
    server = std::make_shared<localserver::Server>("");
    client = engine::MakeOwn<gameserver::Client>(server);
  }
  void WaitUntil(int64_t stamp) {
    app.PassBy(double(stamp - Now().unix_ms / 1000));
    app.Step(0);
  }
};

struct Fighter {
  LateVictories& test;
  gameserver::SessionRef session;
  LevelRevive run{};

  Fighter(LateVictories& of, const std::string& device) : test(of) {
    session = engine::Finish(test.client->AuthenticateDevice(device, true), 0);
    Ask("rpc_server_info");
    test.server->Change(session->UserId, [](CallContext& call) {
      call.player.Change<LevelInfo>().set_level_now(kAllOpen);
      call.player.Change<localserver::Wallet>().amounts.Set("level", kAllOpen);
    });
  }
  std::string Ask(const std::string& id, const std::string& payload = "") {
    return engine::Finish(test.client->Rpc(session, id, payload), 0).Payload;
  }

  IntList LevelsOf(LevelType type) {
    if (type == LevelType::Normal) return {1};
    if (type == LevelType::Tower) return Utils::Table::Load<DRChallengeData>(1)->LevelGroups;
    if (type == LevelType::Ruins) {
      constexpr int32_t kFirstFight = 2;
      const auto info = FromJson<RuinsInfo>(Ask("rpc_ruins_info"));
      const auto* cell = Find(info.season().mapinfo().cellmap(), kFirstFight);
      return cell ? IntList{cell->fightcelldata().levelid()} : IntList{};
    }
    IntList all;
    for (const DRLevel* level : Utils::Game::GetLevelTables(type)) all.push_back(level->Id);
    return all;
  }
  // False when this kind of fight is not on offer now.
  bool Begin(LevelType type) {
    if (type == LevelType::Trial) {
      Ask("rpc_trial_save_team", kHero);
      run = FromJson<TrialStartRes>(Ask("rpc_trial_start", kHero)).revive_info();
      return true;
    }
    if (type == LevelType::Guild) {
      Ask("rpc_guild_apply_join_guild", "100101");
      run = FromJson<GuildBossStartRes>(Ask("rpc_guild_boss_start")).revive_info();
      return true;
    }
    for (const int32_t level : LevelsOf(type)) try {
        run = FromJson<LevelRevive>(Ask("rpc_level_start", std::to_string(level)));
        return true;
      } catch (const gameserver::Failure&) {  // another one is on offer
      }
    return false;
  }
  void Win(LevelType type) {
    ArgLevelSettle result;
    result.set_seed(run.seed());
    result.set_level_now(run.level_now());
    result.set_victory(type != LevelType::Tower);  // a climb ends with a defeat
    result.set_stageid(type == LevelType::Tower ? 4 : 0);
    result.set_level_kill(13);
    if (type == LevelType::Guild) {
      result.set_damage(5'000'000);
    } else {
      result.set_boss_kill(1);
      (*result.mutable_battle_detail()->mutable_monster())[kGoblin] = 12;
      (*result.mutable_battle_detail()->mutable_monster())[kBoss] = 1;
    }
    result.mutable_clientdata()->set_hpmax(100);
    (*result.mutable_drop_item())[Const::GoldID] = 40;
    Ask("rpc_level_settle", ToJson(result));
  }
  // Whether the game would ask him to begin the fight, or to go on with it.
  bool IsOffered() {
    const auto page = engine::Finish(test.client->ListStorage(session, "user", session->UserId, 100, ""), 0);
    const auto found = std::ranges::find(page.Objects, "LevelRevive", &gameserver::StorageObject::Key);
    return FromJson<LevelRevive>(found->Value).level_now() > 0;
  }
  // Battles, enemies and bosses that his tasks have counted.
  std::array<int64_t, 3> Counted() {
    std::array<int64_t, 3> all;
    test.server->Change(session->UserId, [&](CallContext& call) {
      using namespace proto::task;
      all = {TaskTotal(call, BattleCount), TaskTotal(call, DefeatMonsterCount),
             TaskTotal(call, DefeatBossCount)};
    });
    return all;
  }
  // All that a fight can have brought, with what comes by mail.
  std::map<std::string, std::string> Belongings() {
    Ask("rpc_get_mail_award", R"({"id":"0","lang":"1"})");
    std::map<std::string, std::string> all;
    for (const char* record :
         {"rpc_trial_info", "rpc_tower_climb_get_info", "rpc_day_challenge_info", "rpc_gacha_trial_info"})
      all[record] = Ask(record);
    all["heroes"] = Ask("rpc_role_action", R"({"action":"ROLE_GET"})");
    all["ruins"] = ToJson(FromJson<RuinsInfo>(Ask("rpc_ruins_info")).passport());
    auto levels = FromJson<LevelInfo>(Ask("rpc_level_Info"));
    levels.clear_patrol_reward();  // drawn at random, as the kinds of cogs
    all["levels"] = ToJson(levels);
    constexpr int32_t kCogs = 220;
    IntMap goods;
    for (const auto& [item, count] : ReadTexts(engine::Finish(test.client->GetAccount(session), 0).Wallet)) {
      const int32_t id = engine::ParseOr0(item);
      goods.Add(id / 1000 == kCogs ? kCogs : id, engine::ParseOr0(count));
    }
    all["goods"] = engine::WriteRecord(goods);
    return all;
  }
};

TEST_F(LateVictories, BringWhatTheyWouldHaveBroughtInTime) {
  constexpr int64_t kDay = Utils::TimeHelp::day, kMinute = 60;
  const auto end_of = [](FestivalActivityType kind) {
    const auto activity = Utils::Table::First(&DRActivityList::Type, int32_t(kind));
    return localserver::NextRunOf(*activity, kMidnight + 5 * kDay)->end;
  };
  const int64_t season =
      FromJson<RuinsInfo>(Fighter(*this, "scout").Ask("rpc_ruins_info")).staticinfo().endtime();
  std::map<int64_t, std::string> ends{{kMidnight + kDay, "day"},
                                      {kMidnight + 4 * kDay, "week"},
                                      {season, "season"},
                                      {end_of(FestivalActivityType::DoubleChallenge), "double rewards"},
                                      {end_of(FestivalActivityType::DungeonLevel), "festival"},
                                      {end_of(FestivalActivityType::Trail), "event"}};
  std::set<int32_t> types, fought;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) types.insert(level.Type);
  for (const auto& [end, name] : ends) {
    WaitUntil(end - kMinute);
    std::vector<std::tuple<std::string, LevelType, Fighter, Fighter>> pairs;
    for (const int32_t number : types) {
      const std::string what = "level type " + std::to_string(number) + " over the end of the " + name;
      const LevelType type{number};
      Fighter in_time(*this, what), late(*this, what + ", late");
      if (!in_time.Begin(type) || !late.Begin(type)) continue;
      in_time.Win(type);
      fought.insert(number);
      pairs.emplace_back(what, type, std::move(in_time), std::move(late));
    }
    WaitUntil(end + kMinute);
    for (auto& [what, type, in_time, late] : pairs) {
      SCOPED_TRACE(what);
      const bool monday = Utils::TimeHelp::PeriodStart(Utils::TimeHelp::Period::week, end + kMinute) >= end;
      const bool ruins_open = FromJson<RuinsInfo>(in_time.Ask("rpc_ruins_info")).staticinfo().isopen();
      const bool over = type == LevelType::Guild || (type == LevelType::Trial && monday) ||
                        (type == LevelType::Ruins && !ruins_open);
      EXPECT_EQ(late.IsOffered(), !over);
      late.Win(type);
      const int64_t bosses = type == LevelType::Guild ? 0 : 1;
      EXPECT_EQ(late.Counted(), (std::array<int64_t, 3>{1, 13, bosses}));
      const auto expected = in_time.Belongings();
      for (const auto& [record, value] : late.Belongings()) EXPECT_EQ(value, expected.at(record)) << record;
    }
  }
  EXPECT_EQ(fought, types) << "the others are never on offer";
}

TEST_F(LateVictories, ASweepIsABattleForTasksInEveryMode) {
  const std::map<std::string, LevelType> kinds{{"rpc_main_level_sweep", LevelType::Normal},
                                               {"rpc_level_sweep", LevelType::Gold},
                                               {"rpc_trial_sweep", LevelType::Trial},
                                               {"rpc_guild_boss_sweep", LevelType::Guild}};
  for (const auto& [call, handler] : localserver::IndexHandlers(localserver::Groups())) {
    if (!call.ends_with("_sweep")) continue;
    const std::string sweep(call);
    ASSERT_TRUE(kinds.contains(sweep)) << sweep;
    const LevelType type = kinds.at(sweep);
    Fighter player(*this, sweep);
    ASSERT_TRUE(player.Begin(type));
    player.Win(type);
    server->Change(player.session->UserId, [](CallContext& call) {
      call.player.Change<LevelInfo>().set_perfect_level(1);
      call.player.Change<TrialInfo>().set_stage(1);  // as after a week
    });
    const std::string level = std::to_string(player.run.level_now());
    player.Ask(sweep, type == LevelType::Trial ? kHero : R"({"id":)" + level + "}");
    EXPECT_EQ(player.Counted()[0], 2) << sweep;
  }
}

TEST_F(LateVictories, BringNoChestThatWasSweptMeanwhile) {
  constexpr int64_t kWeek = 7 * Utils::TimeHelp::day;  // the same challenge returns
  Fighter in_time(*this, "swept"), late(*this, "swept, late");
  const auto both = [&](auto act) { act(in_time), act(late); };
  both([](Fighter& player) {
    ASSERT_TRUE(player.Begin(LevelType::DailyChallenge));
    player.Win(LevelType::DailyChallenge);
  });
  WaitUntil(kMidnight + kWeek);
  both([](Fighter& player) {
    ASSERT_TRUE(player.Begin(LevelType::DailyChallenge));
    player.Ask("rpc_level_sweep", R"({"id":)" + std::to_string(player.run.level_now()) + "}");
  });
  in_time.Win(LevelType::DailyChallenge);
  WaitUntil(kMidnight + kWeek + Utils::TimeHelp::day);
  late.Win(LevelType::DailyChallenge);
  const auto expected = in_time.Belongings();
  for (const auto& [record, value] : late.Belongings()) EXPECT_EQ(value, expected.at(record)) << record;
}

}  // namespace
