// The embedded server through the client library, as the game meets it.
#include "localserver/server.h"

#include <gtest/gtest.h>

#include <filesystem>

#include "activity.pb.h"
#include "app/data_folder.h"
#include "consts.pb.h"
#include "engine/core/content.h"
#include "engine/core/log_book.h"
#include "errors.pb.h"
#include "gameserver/socket.h"
#include "gameserver/test_link.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "localserver/moved_times.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "protocol/flat_json.h"
#include "shop.pb.h"
#include "tables/load.h"
#include "task.pb.h"
#include "user.pb.h"
#include "wall.pb.h"

using namespace gameserver;
using engine::Finish;
using localserver::Refusal;

namespace {

constexpr int64_t kStart = 1'767'225'600;  // a midnight

// One run of a player that has logged in.
struct Visitor {
  engine::App app;
  std::shared_ptr<TestLink> link = std::make_shared<TestLink>();
  engine::Own<Client> client = engine::MakeOwn<Client>(link);
  engine::Own<Socket> socket = engine::MakeOwn<Socket>(link);
  SessionRef session;
  std::vector<Notification> heard;

  // The device names the account: two visits with the same folder and device are the same player,
  // and a later time makes the second a later visit.
  explicit Visitor(const std::string& data = "", int64_t at = kStart, const std::string& device = "d")
      : app({.unix_ms = at * 1000, .data = data}) {
    for (auto* table : {"Const", "Item", "PlayerLevel", "Task", "Wall"}) LoadTable(table);
    localserver::Install();
    link->inner = engine::App::State<Network>().Open({});
    session = Finish(client->AuthenticateDevice(device, true));
    // Listens before it connects, so that no notification of the first moment is missed.
    socket->Received.Add(*socket, [this](const Notification& n) { heard.push_back(n); });
    Finish(socket->Connect(session));
  }
  // A refusal comes back as its text in place of the payload, so tests can compare both kinds of
  // answer as strings. Other exceptions pass through and fail the test.
  std::string Call(const std::string& id, const std::string& payload = "") try {
    return Finish(client->Rpc(session, id, payload)).Payload;
  } catch (const Failure& f) {
    return f.what();
  }
  // Works on the player's record inside the server, with no call of the client. The cast to a
  // reference throws if something other than the embedded server is behind the link.
  void Change(const std::function<void(localserver::CallContext&)>& how) {
    dynamic_cast<localserver::Server&>(*link->inner).Change(session->UserId, how);
  }
  int64_t Has(const std::string& item) {
    return engine::ParseOr0<int64_t>(ReadTexts(Finish(client->GetAccount(session)).Wallet).Get(item));
  }
};

std::string PlayOnce(const DataFolder& folder) {
  Visitor run(folder.path);
  run.Call("rpc_server_info");
  return run.session->UserId;
}

TEST(LocalServer, AnswersTheLoginOfANewPlayer) {
  Visitor run;
  // Each answer reads as the message that the client expects.
  struct {
    const char *id, *payload;
    // Plain function pointers are enough because the lambdas of READS capture nothing. What they
    // read is thrown away: the test asks only whether the answer parses, which the text of a
    // refusal would not.
    void (*read)(const std::string&);
  } calls[] = {
#define READS(M) [](const std::string& s) { (void)FromJson<M>(s); }
      {"rpc_server_info", "google", READS(proto::user::ServerInfo)},
      {"rpc_equip_part_data", "", READS(proto::inventory::ResEquipPartData)},
      {"rpc_gems_info", "", READS(proto::inventory::InventoryGemInfo)},
      {"rpc_ruins_info", "", READS(proto::user::RuinsInfo)},
      {"rpc_get_evolve", "", READS(proto::user::EvolveData)},
      {"rpc_get_task_info", "", READS(proto::task::TaskInfo)},
      {"rpc_get_energe_info", "", READS(proto::user::UserEnergeInfo)},
      {"rpc_shop", R"({"action":"GET"})", READS(proto::shop::RspShop)},
      {"rpc_pet_action", R"({"action":"PET_GET"})", READS(proto::inventory::RspPetAction)},
      {"rpc_level_Info", "", READS(proto::user::LevelInfo)},
      {"rpc_get_function_list", "", READS(proto::user::FunctionList)},
      {"rpc_battle_pass", R"({"action":"GET"})", READS(proto::activity::RspBattlePass)},
      {"rpc_season_pass", R"({"action":"GET"})", READS(proto::activity::RspSeasonPass)},
      {"rpc_advertisement_total", R"({"action":"GET"})", READS(proto::activity::RspAdvertisementTotal)},
      {"rpc_coiled_recharge", R"({"action":"GET"})", READS(proto::activity::RspCoiledRecharge)},
      {"rpc_vacuity_shop", R"({"action":"VACUITY_GET"})", READS(proto::shop::RspVacuityShop)},
      {"rpc_crystal_shop", R"({"action":"CRYSTAL_GET"})", READS(proto::shop::RspCrystalShop)},
      {"rpc_get_mainline", R"({"action":"GET"})", READS(proto::task::RspMainlineTask)},
      {"rpc_role_action", R"({"action":"ROLE_GET"})", READS(proto::inventory::RoleList)},
      {"rpc_handbook", R"({"action":"HANDBOOK_GET"})", READS(proto::inventory::HandBookList)},
      {"rpc_all_wall", "", READS(proto::wall::RpcAllWall)},
      {"rpc_mecha_info", "", READS(proto::inventory::MechaList)},
      {"rpc_guild_info", "", READS(proto::guild::GuildInfo)},
      {"rpc_recharge_seven_day_reward", R"({"id":1001})", READS(proto::user::RechargeSevenDayReward)},
#undef READS
  };
  for (auto& c : calls)
    EXPECT_NO_THROW(c.read(run.Call(c.id, c.payload))) << c.id << run.Call(c.id, c.payload);

  EXPECT_EQ(FromJson<proto::user::ServerInfo>(run.Call("rpc_server_info", "google")).server_time(), kStart);
  EXPECT_TRUE(FromJson<proto::task::TaskInfo>(run.Call("rpc_get_task_info")).has_target_tasks());
  const auto roles =
      FromJson<proto::inventory::RoleList>(run.Call("rpc_role_action", R"({"action":"ROLE_GET"})"));
  EXPECT_TRUE(roles.list().at("501001").battle());
  EXPECT_EQ(run.Has("level"), 1);
  EXPECT_EQ(Finish(run.client->GetAccount(run.session)).User.CreateTime, "2026-01-01T00:00:00Z");
  EXPECT_TRUE(Finish(run.client->ListStorage(run.session, "InventoryEquip", run.session->UserId, 100, ""))
                  .Objects.empty());
}

TEST(LocalServer, AReturningPlayerFindsWhatHeLeft) {
  DataFolder folder;
  std::string user, auth, refresh;
  {
    Visitor run(folder.path);
    user = run.session->UserId;
    auth = run.session->AuthToken;
    refresh = run.session->RefreshToken;
    Finish(
        run.client->WriteStorage(run.session, {{"user", "ServerStorageDataKey", R"({"beginPlot":true})"}}));
    run.Change([](auto& call) { Grant(call, {{203001, 100}}, "Test"); });
    run.Call("rpc_rename", "Ümit");
    Finish(run.client->SetUserName(run.session, "Ümit"));
  }
  Visitor run(folder.path, kStart + 7200);
  EXPECT_EQ(run.session->UserId, user);
  EXPECT_EQ(Finish(run.client->GetAccount(run.session)).User.UserName, "Ümit");
  // The old session is too old for calls, but can be refreshed, which the client does by itself.
  run.session = Session::Restore(auth, refresh);
  const auto page = Finish(run.client->ListStorage(run.session, "user", user, 100, ""));
  EXPECT_NE(run.session->AuthToken, auth);
  const auto stored = std::find_if(page.Objects.begin(), page.Objects.end(),
                                   [](auto& o) { return o.Key == "ServerStorageDataKey"; });
  ASSERT_NE(stored, page.Objects.end());
  EXPECT_EQ(stored->Value, R"({"beginPlot":true})");

  // Pages hold every object once.
  std::vector<std::string> keys;
  // An empty cursor both begins the list and marks its end, so the loop has to ask once before it
  // tests.
  std::string cursor;
  do {
    const auto part = Finish(run.client->ListStorage(run.session, "user", user, 2, cursor));
    for (auto& o : part.Objects) keys.push_back(o.Key);
    cursor = part.Cursor;
  } while (!cursor.empty());
  EXPECT_EQ(keys.size(), page.Objects.size());
}

// Older versions gave a name some time after its payment, or never.
TEST(LocalServer, WhoPaidForANameAndNeverGotItHasHisDiamondsBack) {
  DataFolder folder;
  PlayOnce(folder);
  // Leaves a time of renaming without giving the player a name, which is the trace of a payment
  // that brought nothing.
  Visitor(folder.path).Change([](auto& call) {
    call.player.template Change<proto::user::UserInfo>().set_rename_time(kStart + 9);
  });
  // 100 on both starts: the price is paid back once and not again at the second start.
  for (int start = 0; start < 2; ++start) EXPECT_EQ(Visitor(folder.path).Has("203001"), 100);
  EXPECT_NE(Visitor(folder.path).Call("rpc_rename", "Otto"), Refusal(proto::errors::IsCoolingDown).what());
  EXPECT_EQ(Visitor(folder.path).Has("203001"), 0);
}

TEST(LocalServer, RefusesWhatIsNotTheClients) {
  Visitor run;
  const std::string me = run.session->UserId;
  const auto other = Finish(run.client->AuthenticateDevice("other", true));
  // Each request carries a permitted object before the one under test, so that a partial write
  // would show up in the list that is read later.
  auto write = [&](const char* collection, const char* key, const char* value) {
    return run.client->WriteStorage(run.session, {{"user", "ClientGuide", "{}"}, {collection, key, value}});
  };
  auto fault = [&](auto task) -> std::string {
    try {
      Finish(std::move(task));
    } catch (const std::exception& e) {
      return e.what();
    }
    return "";
  };
  const std::string not_allowed = Refusal(proto::errors::NotAllowed).what();
  const std::string not_open = Refusal(proto::errors::NotOpen).what();
  const std::string bad = Refusal(proto::errors::BadInput).what();
  EXPECT_EQ(fault(run.client->ListStorage(run.session, "user", other->UserId, 10, "")), not_allowed);
  EXPECT_EQ(fault(write("user", "LevelInfo", "{}")), not_allowed);
  EXPECT_EQ(fault(write("InventoryEquip", "1", "{}")), not_allowed);
  EXPECT_EQ(fault(write("user", "ClientFunction", "{")), bad);
  EXPECT_EQ(fault(run.client->SetUserName(run.session, "Not paid for")), not_allowed);
  for (auto& o : Finish(run.client->ListStorage(run.session, "user", me, 100, "")).Objects)
    EXPECT_NE(o.Key, "ClientGuide");  // all or none
  EXPECT_EQ(run.Call("rpc_add_money", "1000"), not_allowed);
  EXPECT_EQ(run.Call("rpc_no_such_call", ""), not_open);
  EXPECT_EQ(run.Call("rpc_recharge_seven_day_reward", "{"), bad);
  EXPECT_EQ(fault(run.client->AuthenticateGoogle("somebody", true)), "Could not authenticate Google profile");
  EXPECT_EQ(fault(run.client->AuthenticateGoogle("test:somebody", false)), "User account not found");
  Finish(run.client->Logout(other));
  EXPECT_EQ(fault(run.client->GetAccount(other)), "Refresh token invalid or expired");
  // Both tokens are altered, so neither the call itself nor a refresh of the session may succeed.
  EXPECT_EQ(fault(run.client->GetAccount(
                Session::Restore(run.session->AuthToken + "1", run.session->RefreshToken + "1"))),
            "Refresh token invalid or expired");
}

TEST(LocalServer, OutlivesABrokenClient) {
  Visitor run;
  // Deep enough to exhaust the stack of a parser that calls itself for each bracket.
  const std::string deep = R"({"action":)" + std::string(200'000, '[') + std::string(200'000, ']') + "}";
  int64_t number = 1;
  // Goes past the client straight to the server, which allows names and bodies that a client would
  // not send. reply is captured by reference, so the answer has to come before Send returns;
  // otherwise the helper gives back "nothing".
  auto send = [&](const std::string& name, const std::string& body) {
    std::string reply = "nothing";
    run.link->inner->Send({name, run.session->AuthToken, body, number}, [&](Reply r) { reply = r.Body; });
    return reply;
  };
  const std::string bad = Refusal(proto::errors::BadInput).what();
  struct {
    const char* name;
    std::string body;
  } cases[] = {{"rpc/rpc_using_item", deep},
               {"rpc/rpc_using_item", R"({"action":"ITEM_USING","item":{"itemId":209101,"num":-5}})"},
               {"rpc/rpc_recharge_seven_day_reward", R"({"id":1e300})"},
               {"rpc/rpc_pet_action", "{"},
               {"rpc/rpc_buy_energe", "\xff"},
               {"session/open", deep.substr(0, 1000)},
               {"storage/list", ""},
               {"storage/write", R"({"Objects":5})"},
               {"nothing", ""}};
  for (auto& c : cases) EXPECT_EQ(send(c.name, c.body), bad) << c.name;
  EXPECT_EQ(send("rpc/rpc_pet_action", R"( {"action":"PET_MERGE"})"),
            Refusal(proto::errors::BadInput).what());

  // The number of somebody else's request does not bring his answer.
  const std::string victim = send("session/open", R"({"Kind":"device","Id":"a","Create":true})");
  // The requests here all carry the number 1. With another body the same number must be answered
  // anew, while an exact repetition gets the same answer as before.
  EXPECT_NE(send("session/open", R"({"Kind":"device","Id":"b","Create":true})"), victim);
  EXPECT_EQ(send("session/open", R"({"Kind":"device","Id":"a","Create":true})"), victim);
}

TEST(LocalServer, TellsOfTheWalletBeforeItAnswersAndDoesNothingTwice) {
  DataFolder folder;
  const std::string user = PlayOnce(folder);
  {
    // Sets the energy to 5 in the file itself, with an App of its own that is gone before the
    // visit begins. Without Commit the visit would not find the change.
    engine::App app;
    localserver::Player player(folder.path + "/server/player-" + user + ".json");
    player.Change<localserver::Wallet>().amounts.Set("201001", 5);
    player.Commit();
  }
  constexpr int64_t interval = 360;
  // 1,180 seconds are three full intervals of 360 and 100 over. Three energy are added to the 5,
  // and last_time moves to kStart + 1080, so that the 100 seconds still count towards the next
  // one.
  Visitor run(folder.path, kStart + 3 * interval + 100);
  // Answers are lost twice, so the client has to repeat its request. The single notification below
  // shows that the server carried it out only once.
  run.link->lose_answers = 2;
  size_t heard = 0;
  // heard keeps how many notifications had arrived by the step that finished the task; 1 means
  // that the news of the wallet did not come after the answer.
  auto task = run.client->Rpc(run.session, "rpc_buy_energe", "time");
  while (!task.Done()) run.app.Step(0.02), heard = run.heard.size();
  EXPECT_EQ(heard, 1u);
  EXPECT_EQ(FromJson<proto::user::UserEnergeInfo>(task.Get().Payload).last_time(), kStart + 3 * interval);
  EXPECT_EQ(run.Has("201001"), 8);
  ASSERT_EQ(run.heard.size(), 1u);
  EXPECT_EQ(run.heard[0].Code, proto::consts::WalletUpdate);
  const TextMap content = ReadTexts(run.heard[0].Content);
  EXPECT_EQ(content.Get("content"), R"({"201001":8})");
  EXPECT_EQ(content.Get("change"), R"({"201001":3})");
}

TEST(LocalServer, SpendsAllOrNothingAndFilesByKind) {
  engine::App app;
  localserver::Player player("");
  const std::string user = "u", payload;
  engine::Random random{1};
  localserver::CallContext call{player, user, payload, kStart, random};
  LoadTable("Equipment");
  Grant(call, {{204001, 100}, {301101, 2}, {203001, 5}}, "Test");
  player.Commit();
  // Goods are added to one sum, but each piece of equipment is a record of its own, so two of
  // 301101 make two entries.
  EXPECT_EQ(player.Get<localserver::Pieces<proto::inventory::InventoryEquip>>().all.size(), 2u);
  ASSERT_EQ(call.pushes.size(), 2u);
  EXPECT_EQ(call.pushes[1].Code, proto::consts::EquipUpdate);
  // The second and third rows could pay the gold but not the rest. The 40 left after spending 60
  // of 100 show that this gold was not taken. A negative price is refused because subtracting it
  // would add to the wallet.
  struct {
    IntMap costs;
    proto::errors::err refusal;
  } cases[] = {{{{204001, 101}}, proto::errors::GoldNotEnough},
               {{{204001, 1}, {203001, 6}}, proto::errors::GemNotEnough},
               {{{204001, 1}, {209001, 1}}, proto::errors::CostNotEnough},
               {{{204001, -1}}, proto::errors::BadInput}};
  for (auto& c : cases) try {
      Spend(call, c.costs, "Test");
      ADD_FAILURE() << c.refusal;
    } catch (const Refusal& r) {
      EXPECT_STREQ(r.what(), Refusal(c.refusal).what());
    }
  Spend(call, {{204001, 60}}, "Test");
  EXPECT_EQ(player.Get<localserver::Wallet>().amounts.Get("204001"), 40);
  player.Rollback();  // what a refusal later in the same call does
  EXPECT_EQ(player.Get<localserver::Wallet>().amounts.Get("204001"), 100);
}

TEST(LocalServer, ExperienceBringsLevelsWithTheirAwards) {
  engine::App app;
  // The columns are the level, the experience it takes and its award. Of 34, level 1 takes 10 and
  // level 2 takes 20, which leaves 4 at level 3; reaching levels 2 and 3 pays 5 + 7 = 12.
  LoadTable("PlayerLevel", "\t1\t10\t\n\t2\t20\t203001,5\n\t3\t30\t203001,7\n");
  localserver::Player player("");
  const std::string user = "u", payload;
  engine::Random random{1};
  localserver::CallContext call{player, user, payload, kStart, random};
  auto& amounts = player.Change<localserver::Wallet>().amounts;
  amounts.Set("level", 1);
  Grant(call, {{202001, 34}}, "Test");
  EXPECT_EQ(amounts.Get("level"), 3);
  EXPECT_EQ(amounts.Get("202001"), 4);
  EXPECT_EQ(amounts.Get("203001"), 12);
  Grant(call, {{202001, 100}}, "Test");
  EXPECT_EQ(amounts.Get("level"), 3);  // the top
}

TEST(LocalServer, TasksCountAndBeginAnewWithTheirDay) {
  engine::App app;
  LoadTable("Task");
  localserver::Player player("");
  const std::string user = "u", payload;
  engine::Random random{1};
  // Runs begin and then new_day for each group, in that order, at the given time; either may be
  // absent. A fresh context for each day keeps the pushes of the two days apart.
  auto day = [&](int64_t now) {
    localserver::CallContext call{player, user, payload, now, random};
    for (auto* group : localserver::Groups()) {
      if (group->begin) group->begin(call);
      if (group->new_day) group->new_day(call);
    }
    return call.pushes;
  };
  auto sum = [&](auto& part) {
    int64_t all = 0;
    for (auto& [id, node] : part.tasks()) all += node.value();
    return all;
  };
  proto::task::TaskInfo told;
  for (const auto& push : day(kStart))
    if (push.Code == proto::consts::TaskInfoUpdate)
      told.MergeFrom(FromJson<proto::task::TaskInfo>(PushMessages(PushForm::Members, push.Content).at(0)));
  const auto& info = player.Get<proto::task::TaskInfo>();
  const int64_t daily = sum(info.daily_tasks()), weekly = sum(info.weekly_tasks());
  EXPECT_GT(daily, 0);
  EXPECT_EQ(sum(told.daily_tasks()), daily);
  day(kStart + 86400);
  // An equal sum means that the first day's progress was cleared and the new day counted by
  // itself; carried over, it would have been larger. Weekly progress is kept within its week, so
  // it may not shrink here.
  EXPECT_EQ(sum(info.daily_tasks()), daily);
  EXPECT_GE(sum(info.weekly_tasks()), weekly);
}

TEST(LocalServer, StateThatDoesNotReadIsSetAside) {
  DataFolder folder;
  const std::string file = folder.path + "/server/player-" + PlayOnce(folder) + ".json";
  const std::string whole = *engine::ReadFile(file);
  // The text stays valid JSON, but gets members and a whole record, Saddle, that have no place in
  // the types. Beside them stand two good values, 7 gold and level 9, which must survive.
  std::string other_version = whole;
  for (auto& [what, by] : {std::pair(R"("204001":0)", R"("204001":7)"),
                           {R"("levelNow": 1)", R"("levelNow": 9, "levelThen": 8, "perfectLevel": "many")"},
                           {R"("Wallet":{)", "\"Saddle\":{\"weight\":3},\n\"Wallet\":{\"owner\":\"me\","}}) {
    // Replace would change nothing if the text were not found, and the test would then pass on an
    // undamaged file.
    ASSERT_NE(other_version.find(what), std::string::npos) << what;
    other_version = engine::Replace(other_version, what, by);
  }
  struct {
    std::string text;
    int64_t gold;
    int32_t level;
    std::vector<const char*> no_place;
  } cases[] = {
      {whole.substr(0, 40), 0, 1, {}},  // begins anew
      {other_version, 7, 9, {"LevelInfo.levelThen", "LevelInfo.perfectLevel", "Wallet.owner", "Saddle"}},
  };
  for (auto& c : cases) {
    std::filesystem::remove(file + ".unreadable");
    std::filesystem::remove(file + ".backup");
    engine::WriteFile(file, c.text);
    // The first case has no backup, so nothing can be restored and the player begins anew. In the
    // second the backup holds the same text, so the 7 gold cannot come from a better copy.
    if (!c.no_place.empty()) engine::WriteFile(file + ".backup", c.text);
    for (const bool again : {false, true}) {
      Visitor run(folder.path);
      EXPECT_EQ(run.Has("204001"), c.gold);
      EXPECT_EQ(FromJson<proto::user::LevelInfo>(run.Call("rpc_level_Info")).level_now(), c.level);
      // The first visit reports each name. By the second the stray members are gone from the
      // record, while the unknown record Saddle is kept and so reported again.
      for (const char* name : c.no_place)
        EXPECT_EQ(engine::App::State<engine::LogBook>().Find(name) != nullptr,
                  !again || std::string_view(name) == "Saddle");
    }
    EXPECT_EQ(engine::ReadFile(file + ".unreadable"), c.text);
    EXPECT_FALSE(std::filesystem::exists(file + ".unreadable-2")) << "once is enough";
  }
}

// What a device whose date was wrong for one visit has used up is renewed on the day after the correction, as
// if it had been used today.
TEST(LocalServer, AClockThatWasAheadOnceCostsOneDay) {
  constexpr int64_t kDay = 86'400;
  DataFolder folder;
  // Counts the videos that are granted before the limit, in a visit of its own; nine is only a
  // stop for a server that never refuses.
  const auto videos = [&](int64_t day) {  // served on that day
    Visitor run(folder.path, kStart + day * kDay + 3600);
    int served = 0;
    while (served < 9 && run.Call("rpc_buy_energe", "ad").find("TimesMaxLimit") == std::string::npos)
      ++served;
    return served;
  };
  const int each_day = videos(0);
  EXPECT_GT(each_day, 0);
  // Day 366 has a fresh allowance and uses it up. Back on day 1 nothing is left, and day 2 renews
  // it, so the wrong date costs one day. Later the clock goes from 3 back to 2: days 2 and 3 have
  // been used, and 4 is the next new one.
  EXPECT_EQ(videos(366), each_day);
  EXPECT_EQ(videos(1), 0) << "used up in the future";
  EXPECT_EQ(videos(2), each_day);
  EXPECT_EQ(videos(3), each_day);
  EXPECT_EQ(videos(2), 0) << "set back by a day";
  EXPECT_EQ(videos(3), 0);
  EXPECT_EQ(videos(4), each_day);
}

TEST(LocalServer, AClockThatIsTurnedBackAndForthRenewsNothing) {
  DataFolder folder;
  const auto videos = [&](int64_t day) {
    Visitor run(folder.path, kStart + day * 86'400 + 3600);
    int served = 0;
    while (served < 9 && run.Call("rpc_buy_energe", "ad").find("TimesMaxLimit") == std::string::npos)
      ++served;
    return served;
  };
  const int each_day = videos(40);
  // Day 40 is used up. Neither an earlier day nor the way back to 40 may count as a new day, or
  // turning the clock would bring videos without end.
  for (const int day : {20, 40, 38, 35, 38, 40, 20, 40}) EXPECT_EQ(videos(day), 0) << day;
  EXPECT_EQ(videos(41), each_day);
  EXPECT_EQ(videos(45), each_day);
  for (const int day : {41, 45}) EXPECT_EQ(videos(day), 0) << day;
}

// What he owns must not run out. A device without a date, as after a flat battery, begins in 1970.
TEST(LocalServer, WhileTheDateIsEarlierThanTheLastVisitThePlayersDaysGoOnFromThere) {
  // kStart lies 20,454 whole days after the beginning of 1970, so this day number leads back to
  // the first of January 1970.
  constexpr int64_t kDay = 86'400, kNoDate = -kStart / kDay;
  const DataFolder one, other;
  const auto lives_on = [](int64_t day, const DataFolder& folder) {
    Visitor run(folder.path, kStart + day * kDay + 3600);
    const auto info = FromJson<proto::user::ServerInfo>(run.Call("rpc_server_info"));
    return (info.server_time() - kStart) / kDay;
  };
  // The visits of one player in order, as the device's day and his own. Without a date he stays on
  // 40. When the device then shows 20, one day is counted, so 41, and a second visit on 20 adds
  // nothing. 40, 43 and 41 are believed again, 38 is not, and 50 moves on.
  for (const auto& [device, day] : {std::pair<int64_t, int64_t>(40, 40),
                                    {kNoDate, 40},
                                    {20, 41},
                                    {20, 41},
                                    {40, 40},
                                    {43, 43},
                                    {41, 41},  // follows on a day before the jump to 43
                                    {38, 41},
                                    {50, 50}})
    EXPECT_EQ(lives_on(device, one), day) << device;
  EXPECT_EQ(lives_on(50, other), 50);
  // Device days 20 to 27 are counted on from 50 to 57. On 28 the server gives in and takes the day
  // of the device.
  for (int64_t later = 0; later <= 7; ++later) EXPECT_EQ(lives_on(20 + later, other), 50 + later);
  EXPECT_EQ(lives_on(28, other), 28) << "after a week that date is right";
  // Dates in 1970 are not believed even after a week: the ten visits go on from 28 to 37.
  for (int64_t later = 0; later <= 9; ++later) EXPECT_EQ(lives_on(kNoDate + later, other), 28 + later);
}

// Three days ahead, corrected at kStart + 3600.
std::string Corrected(const std::string& record, int64_t days_ahead = 3) {
  constexpr int64_t kDay = 86'400, kNow = kStart + 3600;
  // The middle time is the end of the wrong day: for 3 days ahead it is kStart + 4 * kDay, the
  // midnight that follows.
  return localserver::WithTimesMoved(record, {kNow, kStart + (days_ahead + 1) * kDay, kNow});
}

TEST(LocalServer, TimesOfAWrongDateMoveToTodayAndWhatBeganUnderItEndsEarlier) {
  constexpr int64_t kDay = 86'400, kNow = kStart + 3600;
  // Longer words stand before the shorter ones in them. If WRONG were replaced first, WRONG_END
  // would become a number followed by _END. WRONG_END is 33 days from now: 3 days of error and 30
  // that the thing lasts.
  const std::pair<const char*, int64_t> words[] = {{"WRONG_EVENING", kStart + 4 * kDay - 9},
                                                   {"WRONG_END", kNow + 33 * kDay},
                                                   {"WRONG", kNow + 3 * kDay},
                                                   {"NOW_END", kNow + 30 * kDay},
                                                   {"NOW", kNow},
                                                   {"BEFORE", kNow - 9},
                                                   {"LATER", kNow + 5 * kDay}};
  const auto text = [&](std::string form) {
    for (const auto& [word, time] : words) {
      // The form with DATE_ has to go first, or the bare word in it would be replaced and leave
      // DATE_ before a number.
      form = engine::Replace(form, std::string("DATE_") + word, localserver::DateText(time));
      form = engine::Replace(form, word, std::to_string(time));
    }
    return form;
  };
  // Only members that hold times move; an amount that happens to equal WRONG stays. An end moves
  // back by 3 days if its start was wrong, which keeps the 30 days, and stays if the start was
  // earlier. LATER lies after the wrong day and stays as an end, but a coolDown or renameTime in
  // the future becomes now. JSON inside a text is corrected as well.
  const struct {
    const char *before, *after;
  } cases[] = {
      {R"({"last_time":"WRONG","times":150})", R"({"last_time":"NOW","times":150})"},
      {R"({"last_time":WRONG_EVENING})", R"({"last_time":NOW})"},
      {R"({"buyTime":WRONG,"endTime":WRONG_END})", R"({"buyTime":NOW,"endTime":NOW_END})"},
      {R"({"buyTime":BEFORE,"endTime":WRONG_END})", R"({"buyTime":BEFORE,"endTime":WRONG_END})"},
      {R"({"awardTime":WRONG,"endTime":LATER})", R"({"awardTime":NOW,"endTime":LATER})"},
      {R"({"amounts":{"204001":WRONG},"taken":{"7":WRONG}})",
       R"({"amounts":{"204001":WRONG},"taken":{"7":NOW}})"},
      {R"({"total_dmg":"WRONG","gold":WRONG})", R"({"total_dmg":"WRONG","gold":WRONG})"},
      {R"([{"time":LATER},{"time":BEFORE}])", R"([{"time":LATER},{"time":BEFORE}])"},
      {R"({"freshDate":"DATE_WRONG"})", R"({"freshDate":"DATE_NOW"})"},
      {R"({"coolDown":"LATER"})", R"({"coolDown":"NOW"})"},
      {R"({"renameTime":"LATER"})", R"({"renameTime":"NOW"})"},
      {R"({"key":"{\"lastVideo\":WRONG,\"name\":\"5 {\"}"})",
       R"({"key":"{\"lastVideo\":NOW,\"name\":\"5 {\"}"})"},
  };
  for (const auto& c : cases) EXPECT_EQ(Corrected(text(c.before)), text(c.after));

  // An offer until the next midnight, made 400 days ahead, and another one that was made before.
  const auto offers = [](int64_t wrong, int64_t right) {
    return "[{\"end\":" + std::to_string(wrong) + "},{\"end\":" + std::to_string(right) + "}]";
  };
  // 401 days after kStart is the midnight that ends the wrong day, so it becomes the midnight that
  // ends today. The other end, seven days away, does not belong to the wrong day and is left as it
  // is.
  const int64_t wrong = kStart + 401 * kDay, right = kStart + 7 * kDay;
  EXPECT_EQ(Corrected(offers(wrong, right), 400), offers(kStart + kDay, right));

  const auto lasting = [](int64_t from, int64_t until) {
    return "{\"startTime\":" + std::to_string(from) + ",\"endTime\":" + std::to_string(until) + "}";
  };
  // A start at the midnight of the wrong day moves to today's midnight and not to the present
  // hour, so the offer still spans a whole day.
  EXPECT_EQ(Corrected(lasting(wrong - kDay, wrong), 400), lasting(kStart, kStart + kDay))
      << "a day's offer ends with the day";
}

TEST(LocalServer, NoTextOfAClientEndsTheServerWhenTimesAreCorrected) {
  const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
  const std::string time = std::to_string(kStart + 3600);
  // The added 9 makes the time about ten times as large. It stands behind the deep text, so its
  // correction shows that the rest of the record was still handled.
  const std::string record = R"({"user":{"ClientGuide":"{\"a\":)" + deep + R"(}"},"coolDown":)" + time + "9}";
  EXPECT_TRUE(Corrected(record).ends_with("\"coolDown\":" + time + "}"));
}

// The backup of the deleted records is still there, and no newer one can be written.
TEST(LocalServer, ADeletedPlayerDoesNotComeBackFromTheBackup) {
  DataFolder folder;
  const std::string file = folder.path + "/server/player-" + PlayOnce(folder) + ".json";
  {
    Visitor run(folder.path);
    run.Change([](auto& call) { Grant(call, {{204001, 500}}, "Test"); });
    run.Call("rpc_bind_google_email", "ann@example.com");
  }
  // A directory takes the name under which the new backup would be written, so that write fails
  // and the older backup stays in its place.
  std::filesystem::create_directories(file + ".backup." + std::to_string(getpid()) + ".new");
  EXPECT_EQ(Visitor(folder.path).Call("rpc_gm_recreate_account"), "{}");
  EXPECT_EQ(Visitor(folder.path).Has("204001"), 0);
}

TEST(LocalServer, LostAccountsGiveNobodyTheGameOfAnother) {
  for (const bool alone : {true, false}) {
    DataFolder folder;
    const std::string first = PlayOnce(folder);
    if (!alone) Visitor(folder.path, kStart, "another").Call("rpc_server_info");
    // The backup is cut as well, or the accounts could be restored from it.
    for (const char* copy : {"", ".backup"})
      std::filesystem::resize_file(folder.path + "/server/accounts.json" + copy, 100);
    // A single record without an account can belong to only one player, so the next device gets it
    // back. With two there is no telling whose is whose, and the first is not handed to a
    // stranger.
    EXPECT_EQ(Visitor(folder.path, kStart, "new").session->UserId == first, alone);
    EXPECT_NE(Visitor(folder.path, kStart, "newer").session->UserId, first);
  }
}

// A folder in the place of the half-written file stands for a full disk.
TEST(LocalServer, AFullDiskRefusesWhatItCannotKeepAndLosesNothing) {
  DataFolder folder;
  const std::string user = PlayOnce(folder);
  {
    Visitor run(folder.path);
    const std::string half = "." + std::to_string(getpid()) + ".new";
    // Blocks the files that would replace the player's record and the accounts. The process id is
    // part of their names, which works because the server runs in the process of the test.
    const std::string blocked[] = {folder.path + "/server/player-" + user + ".json" + half,
                                   folder.path + "/server/accounts.json" + half};
    for (const auto& file : blocked) std::filesystem::create_directories(file);
    const int64_t energy = run.Has("201001");
    EXPECT_EQ(run.Call("rpc_buy_energe", "ad"), Refusal(proto::errors::SystemError).what());
    EXPECT_EQ(run.Has("201001"), energy);
    // What was not stored must not be announced either, or the client would show energy that the
    // server does not have.
    EXPECT_TRUE(run.heard.empty());
    EXPECT_ANY_THROW(Finish(run.client->AuthenticateDevice("new", true)));
    EXPECT_EQ(run.Call("rpc_gm_recreate_account"), Refusal(proto::errors::SystemError).what());
    EXPECT_EQ(run.Has("201001"), energy);
    EXPECT_NO_THROW(Finish(run.client->AuthenticateDevice("d", false))) << "who has an account can play";
    for (const auto& file : blocked) std::filesystem::remove(file);
    // The same run goes on once there is room again; no restart is needed.
    EXPECT_NE(run.Call("rpc_buy_energe", "ad"), Refusal(proto::errors::SystemError).what());
  }
  EXPECT_GT(Visitor(folder.path).Has("201001"), 30);
}

TEST(LocalServer, TellsWhereTheGameServerIs) {
  const auto answer = localserver::Http("POST", "/server/address");
  EXPECT_EQ(answer.status, 200);
  EXPECT_EQ(ReadTexts(answer.body).Get("code"), "0");
  EXPECT_FALSE(localserver::Http("GET", "/announcement.json").reached);
}

}  // namespace
