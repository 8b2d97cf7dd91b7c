// The player's data: how it comes at login, what the server changes later, and what a new day clears.
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include "activity.pb.h"
#include "app/hub/announcements.h"
#include "app/hub/login_loads.h"
#include "consts.pb.h"
#include "data/activities/payback.h"
#include "data/activities/resident_awards.h"
#include "data/core/server_time.h"
#include "data/equipment/equipment.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/pets.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/local_save.h"
#include "data/player/rewards.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/social/invitations.h"
#include "data/social/mailbox.h"
#include "data/social/rolling_notices.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/tasks.h"
#include "data/tutorial/guide_progress.h"
#include "engine/core/content.h"
#include "engine/host/device.h"
#include "engine/services/events.h"
#include "engine/services/localization.h"
#include "framework/constants.h"
#include "framework/storage/device_file.h"
#include "inventory.pb.h"
#include "mail.pb.h"
#include "player_run.h"
#include "sdk.pb.h"
#include "shop.pb.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/time_help.h"

using namespace proto::consts;

namespace {

// Runs the game against a local server and checks the player's data through its life: loading at
// login, changes pushed by the server, the clearing at midnight and the save file on the device.
// Most tests create a PlayerRun, log in, let time pass with Play and then read the global records.
// The link of the run stands between game and server; tests refuse, lose or delay answers there
// and count the requests sent. Where data must outlast a run, several runs share one DataFolder,
// and the earlier run has to be destroyed before the next one starts.
TEST(Login, ANewPlayerEntersAndFindsWhatHeLeft) {
  DataFolder folder;
  {
    PlayerRun run(folder.path);
    run.Login();
    ASSERT_EQ(run.entered, 1);
    EXPECT_FALSE(run.Covered());
    EXPECT_GT(Global<Wallet>().GetItemCount(Const::GoldID) + Global<Wallet>()->level, 0);
    EXPECT_EQ(Global<Heroes>().RoleInfo->battle_roles_size(), 1);
    EXPECT_EQ(Global<Levels>().Levelid(), 1);

    // Two ways of keeping are tried together: guideData is a record stored on the server, while
    // LocalSave is the file on the device.
    auto& guides = Global<GuideProgress>().guideData;
    guides->guideIds = {7};
    guides.Save();
    Global<LocalSave>().Set(&SaveData::PaybackPopTime, 5);
    // Time has to pass before the run ends, so that the write to the server can be carried out.
    run.Play(0.5);
  }
  PlayerRun run(folder.path);
  run.Login();
  EXPECT_EQ(run.entered, 1);
  EXPECT_EQ(Global<GuideProgress>().guideData->guideIds, IntList{7});
  EXPECT_EQ(Global<LocalSave>()->PaybackPopTime, 5);
}

TEST(Login, GoesOnWhenEveryOptionalCallIsRefused) {
  PlayerRun run;
  // Refused is an answer, unlike Lost in the next test: the login learns that there is nothing to
  // load and goes on without asking the player.
  for (auto& load : LoginLoads())
    run.link->refuse["rpc/" + load.id] = {gameserver::Reply::Refused, R"({"code":14,"message":"NotOpen"})"};
  run.Login();
  EXPECT_EQ(run.entered, 1);
  EXPECT_FALSE(run.Asked());
  // A record whose load was refused can still be read and is simply empty.
  EXPECT_EQ(Global<Tasks>().TaskInfo->daily_tasks().tasks_size(), 0);
}

TEST(Login, NobodyEntersWithoutHisBelongings) {
  // The two outages lie on either side of the patience of the login: after 5 seconds it is still
  // trying by itself, after 30 it has asked the player.
  for (double lost : {5.0, 30.0}) {
    PlayerRun run;
    for (auto& load : LoginLoads()) run.link->refuse["rpc/" + load.id] = {gameserver::Reply::Lost, ""};
    Utils::Game::VisitorLogin();
    run.Play(lost);
    EXPECT_EQ(run.entered, 0);
    EXPECT_EQ(run.Asked(), lost > 20);
    run.link->refuse.clear();
    // After the short outage nothing needs pressing, and the login has to recover by its own
    // repeated attempts.
    if (run.Asked()) engine::Press("OnClickOk");
    run.Play(3);
    EXPECT_EQ(run.entered, 1);
    // One hero, although the loads were sent repeatedly: a repetition must not add anything.
    EXPECT_EQ(Global<Heroes>().RoleInfo->list_size(), 1);
    EXPECT_FALSE(run.Asked() || run.Covered());
  }
}

TEST(Login, EveryAnswerOfTheServerReads) {
  PlayerRun run;
  // Errors logged before the login are left out of the comparison.
  const int before = run.log.errors;
  run.Login();
  EXPECT_EQ(run.log.errors, before);
  // Loads that bring a function of their own are not counted here. The others must each be
  // requested exactly once, so neither a forgotten nor a doubled one passes.
  for (auto& load : LoginLoads())
    if (!load.function) EXPECT_EQ(run.link->Count("rpc/" + load.id), 1) << load.id;
}

TEST(Login, ANewPlayerFightsFirstAndNeverTwice) {
  for (bool begins : {true, false}) {
    PlayerRun run;
    int fights = 0;
    // The hook replaces the fight and tells the login whether one began. With true the player goes
    // to the battle and entered stays 0; with false he enters at once.
    Global<LoginBatch>().FirstFight = [&]() -> Task<bool> {
      ++fights;
      // The inner lambda captures nothing and takes the value as a parameter, because a coroutine
      // copies its parameters into its frame but not the captures of its lambda, which is gone
      // when the statement ends.
      return [](bool b) -> Task<bool> { co_return b; }(begins);
    };
    App::State<BuildSettings>().platfrom = PlatformType::Tap;  // a host hears what is reported
    run.Login();
    EXPECT_EQ(fights, 1);
    EXPECT_EQ(run.entered, begins ? 0 : 1);
    run.Login();
    EXPECT_EQ(fights, 1);
    // Counted over both logins, so the second one must not report the start of the story again.
    EXPECT_EQ(std::ranges::count_if(App::State<engine::Device>().calls,
                                    [](auto& call) {
                                      return call.method == "FirebaseMaidian" &&
                                             call.arguments[0] == "login_Backstory_Start";
                                    }),
              1);
  }
}

TEST(Login, BeginsWithFreshRecords) {
  PlayerRun run;
  run.Login();
  Global<ServerStorage>().StorageData->fail_times = 3;  // never written
  // Holds a part of the record beyond the next login, which replaces the record itself.
  auto hero = Global<Heroes>().RoleInfo.Part(&Global<Heroes>().RoleInfo->battle_roles(0));
  // With the heroes refused, the second login has nothing to put into their record. Had the old
  // one stayed, Loaded would still be true below.
  run.link->refuse["rpc/rpc_role_action"] = {gameserver::Reply::Refused, "x"};
  run.Login();
  EXPECT_EQ(run.entered, 2);
  EXPECT_EQ(Global<ServerStorage>().StorageData->fail_times, 0);
  EXPECT_FALSE(Global<Heroes>().RoleInfo.Loaded());
  EXPECT_EQ(hero->role_id(), "501001");  // what somebody holds stays
}

TEST(StoredRecord, ABrokenOneIsLoggedAndNew) {
  PlayerRun run;
  run.Login();
  auto& record = Global<ServerStorage>().StorageData;
  run.link->sent.clear();
  // The answer takes half a second, so the second and third count fall into the time of the first
  // write. They wait and go out together: three counts, two writes, and the last one carries the
  // 3.
  run.link->delay = 0.5;
  for (int i = 0; i < 3; ++i) Global<ServerStorage>().Count(&ServerStorageData::fail_times);
  run.Play(0.3);
  EXPECT_EQ(run.link->Count("storage/write"), 1);  // one at a time
  run.Play(2);
  EXPECT_EQ(run.link->Count("storage/write"), 2);
  // The record travels as a JSON text inside another JSON text, so the quote after the name
  // arrives with a backslash before it.
  EXPECT_NE(run.link->sent.back().Body.find("fail_times\\\":3"), std::string::npos);
  run.link->refuse["storage/write"] = {gameserver::Reply::Lost, ""};
  record->gaid = "of this device";
  record.Save();
  run.Play(2);
  // A failed write is logged under the key of the record, without its contents.
  EXPECT_TRUE(run.log.Find("ServerStorageDataKey"));
  EXPECT_FALSE(run.log.Find(record->gaid)) << "it would be sent in reports";
  // The member with the wrong type is skipped and the one after it is still read. Text that is no
  // JSON at all throws instead, and it leaves a new record, so GemSet falls from 2 to 0.
  record.Read(R"({"fail_times":"many","GemSet":2})");
  EXPECT_EQ(record->GemSet, 2) << "one member costs no other";
  EXPECT_ANY_THROW(record.Read(R"({"GemSet":)"));
  EXPECT_EQ(record->GemSet, 0);
}

TEST(StoredRecord, ADayThatBeginsDuringALoginDoesNotEmptyIt) {
  PlayerRun run;
  run.Login();
  auto& record = Global<ServerStorage>().StorageData;
  record->GemSet = 2;
  record.Save();
  run.Play(1);
  run.link->delay = 1;
  Utils::Game::VisitorLogin();
  // Twenty half seconds cover a login whose answers take one second each. ClearDay therefore also
  // strikes while the record is not loaded yet, when saving it would write an empty one over the
  // stored one.
  for (int step = 0; step < 20; ++step) {
    run.Play(0.5);
    Global<ServerStorage>().ClearDay();
  }
  run.link->delay = 0;
  run.Play(5);
  // Only a further login shows what the server really holds, since it reads the record again.
  run.Login();
  EXPECT_EQ(record->GemSet, 2);
}

// ---- what the server says by itself

struct Push {
  GameNoticeCode code;
  const char* content;
  std::function<int64_t()> changed;  // the number that the content brings
};

TEST(StoredRecord, WhatIsNotedWhileTheLineIsAwayIsWrittenWhenItIsBack) {
  struct Case {
    const char* what;
    double played_on;             // seconds, after the line came back
    const char* other = nullptr;  // written meanwhile by another device
    IntList expected{7};
    bool away = true;  // else the game is closed while the first note is being written
  };
  for (const Case& c : {Case{"back in time", 90}, Case{"closed before", 0},
                        Case{"gone on elsewhere", 0, R"({"guideIds":[8,9]})", {8, 9}},
                        Case{.what = "closed at once", .played_on = 0, .away = false}}) {
    // Each case has a folder of its own, because the guide steps of one would be found by the
    // next.
    DataFolder folder;
    {
      PlayerRun run(folder.path);
      run.Login();
      run.link->dead = c.away;
      if (c.away) run.link->CloseLines();
      auto& guides = Global<GuideProgress>().guideData;
      // Two notes in a row, of which the later must win. If the line is up, the 7 still waits
      // behind the write of the 6 when the game closes.
      for (int step : {6, 7}) {
        guides->guideIds = {step};
        guides.Save();
      }
      if (c.away) run.Play(1);
      run.link->Mend();
      const GameConnection line = run.session->connection();
      // Writes past the game's own record straight into the storage, which is how the progress of
      // another device looks from here. It comes after the notes, so 8 and 9 must win over the
      // unsent 7.
      if (c.other) Finish(line.Client->WriteStorage(line.Session, {{"user", "ClientGuide", c.other}}));
      // Zero seconds mean that the run ends before the game can send its notes; they have to
      // survive on the device.
      run.Play(c.played_on);
    }
    // The first start may show the right value from the device alone. The second shows that it has
    // also settled and is not undone.
    for (const char* start : {"next", "second"}) {
      PlayerRun run(folder.path);
      run.Login();
      EXPECT_EQ(Global<GuideProgress>().guideData->guideIds, c.expected)
          << c.what << ", " << start << " start";
    }
  }
}

TEST(Pushes, EachCodeChangesItsRecord) {
  PlayerRun run;
  run.Login();
  // Holding the rewards keeps them for the test, which takes them out below.
  auto rewards = Global<Rewards>().Hold();
  std::string rolled;
  Global<RollingNotices>().Play.Add(Owner(run.ears), [&](const std::string& t) { rolled = t; });
  Global<SevenDayChallenge>().SevenDaysInfo.Store(proto::activity::SevenDays());
  // The push must name a task that this player has, so its id comes from the loaded record. The
  // text built from it needs a variable, since Push keeps only a pointer to the characters.
  const std::string task = Global<Tasks>().TaskInfo->daily_tasks().tasks().begin()->first;
  const std::string tasks = R"({"a":{"dailyTasks":{"tasks":{")" + task + R"(":{"value":7}}}}})";

  // Each content puts a 7 into its own record, so one loop can check them all. Where the content
  // has no number, the function returns 7 once the record is loaded or the text has been heard.
  const Push pushes[] = {
      {WalletUpdate, R"({"content":"{\"204001\":7}","sence":"x","change":"{\"204001\":1}"})",
       [] { return Global<Wallet>().GetItemCount(204001); }},
      {EquipUpdate, R"({"content":{"u":{"uid":"u","cid":301101,"lvl":7}}})",
       [] { return Global<Equipment>().Equips.Find("u")->Level; }},
      {RewardNotice, R"({"204001":7})", [&] { return rewards.Take().Get(204001); }},
      {TaskInfoUpdate, tasks.c_str(),
       [&] { return Global<Tasks>().TaskInfo->daily_tasks().tasks().at(task).value(); }},
      {SevenDaysUpdate, R"({"a":{"tasks":{"1":{"value":7}}}})",
       [] { return Global<SevenDayChallenge>().SevenDaysInfo->tasks().at("1").value(); }},
      {NoviceSignUpdate, R"({"a":{"beginTime":"7"}})",
       [] { return Global<NoviceGifts>().NewbieInfo->begin_time(); }},
      {MailUpdate, R"({"a":{"uid":"m","state":7}})",
       [] { return Global<Mailbox>().EmailInfo->mails().rbegin()->state(); }},
      {ActivityRecharge, R"({"a":{}})",
       [] { return Global<ResidentAwards>().ActivityRechargeAward.Loaded() ? 7 : 0; }},
      {ActivityTask, R"({"a":{}})",
       [] { return Global<ResidentAwards>().ActivityTaskAward.Loaded() ? 7 : 0; }},
      {PetUpdate, R"({"content":{"changeWallets":{"a":"7"}}})",
       [] { return Global<Pets>().PetInfo->change_wallets().at("a"); }},
      {ActivityDiamondCost, R"({"a":{}})",
       [] { return Global<ResidentAwards>().ActivityDiamondCostAward.Loaded() ? 7 : 0; }},
      {CoiledRecharge, R"({"a":"{}"})",
       [] { return Global<RechargeRewards>().CoiledRechargeData.Loaded() ? 7 : 0; }},
      {NoviceMainline, R"({"a":{"value":7}})",
       [] { return Global<Tasks>().MainlineTaskInfo->node().value(); }},
      {RoleUpdate, R"({"content":{"list":{"501001":{"level":7}}},"sence":"x"})",
       [] { return Global<Heroes>().RoleInfo->list().at("501001").level(); }},
      {SeasonPassUpdate, R"({"a":{}})", [] { return Global<Passes>().SeasonInfo.Loaded() ? 7 : 0; }},
      {ShopUpdate, R"({"a":{}})", [] { return Global<Shop>().ShopInfo.Loaded() ? 7 : 0; }},
      {LimitGiftUpdate, R"({"a":{"limitGifts":{"7":{}}}})",
       [] { return Global<LimitedGifts>().LimitGiftInfo->limit_gifts().begin()->first; }},
      {RollNotice, R"({"lanaugeNotice":{"English":{"content":"x","rollCount":2}}})",
       [&] { return rolled == "x" ? 7 : 0; }},
      {InviteData, R"({"inviteCount":7})", [] { return Global<Invitations>().Invite->invite_count(); }},
      {PaybackUpdate, R"({"content":{"data":{"7":{}}}})",
       [] { return Global<Payback>().PayBackInfo->data().begin()->first; }},
      {MechaChipChange, R"({"content":{"c":{"uid":"c","cid":1000002,"lvl":7}}})",
       [] { return Global<MechaChips>().FindChip("c")->lvl(); }},
  };
  for (auto& push : pushes) {
    // The pushes run in order on one player, and later checks build on them: the item count of 7
    // and the equipment u are used again after the loop.
    run.link->Say(push.code, push.content);
    run.Play(0.2);
    EXPECT_EQ(push.changed(), 7) << GameNoticeCode_Name(push.code);
  }
  // Broken ones change nothing, and the next is heard; unknown ones are only noted.
  run.link->Say(WalletUpdate, "{");
  run.link->Say(99, "x");
  // An equipment that comes without a level is taken away. This push follows the broken and the
  // unknown one, so it also proves that the game still listens.
  run.link->Say(EquipUpdate, R"({"content":{"u":{"uid":"u","cid":301101}}})");
  run.Play(0.2);
  EXPECT_EQ(Global<Wallet>().GetItemCount(204001), 7);
  EXPECT_FALSE(Global<Equipment>().Equips.Find("u"));

  // Forgets the requests of the login, so the count below holds only the one that the push causes.
  run.link->sent.clear();
  run.link->Say(AccountUpdate, "{}");
  run.Play(0.2);
  EXPECT_EQ(run.link->Count("account"), 1);
}

TEST(RollingNotices, ImportantOnesComeBetweenRounds) {
  PlayerRun run;
  auto& notices = Global<RollingNotices>();
  std::string played;
  // The listener reports each round as over at once, so no time is spent on showing it. The
  // comparison with exactly "nn" holds once, after the second round, and so the important notice
  // is sent a single time.
  notices.Play.Add(Owner(run.ears), [&](const std::string& t) {
    played += t;
    if (played == "nn")
      notices.UpdateRollingNotice(
          R"({"lanaugeNotice":{"English":{"content":"i","rollCount":2,"important":true}}})");
    notices.PlayRollingNoticeOver();
  });
  notices.UpdateRollingNotice(
      R"({"lanaugeNotice":{"Korean":{"content":"k"},"English":{"content":"n","rollCount":50}}})");
  run.Play(5);
  // The important notice cuts in after two rounds, plays its two, and the first one goes on. Of
  // its 50 rounds 20 are expected here, 2 before and 18 after. The Korean text is passed over.
  EXPECT_EQ(played, "nnii" + std::string(18, 'n'));
}

// ---- days

TEST(Day, CountersBeginAnewWhenItPassesDuringPlayAndBetweenRuns) {
  DataFolder folder;
  const auto Data = []() -> ServerStorageData& { return *Global<ServerStorage>().StorageData; };
  // Sets the running total to 0 before counting, so that it is 1 afterwards whatever came before.
  // The second of play lets the change be stored.
  const auto Count = [&](PlayerRun& run) {
    Data().turnTableAccAdCount = 0;
    Global<ServerStorage>().AddTurnTableADCount();
    run.Play(1);
  };
  {
    PlayerRun run(folder.path, kMidnight - 60);
    run.Login();
    run.Play(2);
    Count(run);
    EXPECT_EQ(Data().turntableADCount, 1);
    // The run began 60 seconds before midnight, so this crosses it. The count of the day falls to
    // 0 while the running total keeps its 1: a new day clears only some members.
    run.Play(60);
    EXPECT_EQ(Data().turntableADCount, 0);
    EXPECT_EQ(Data().turnTableAccAdCount, 1);
    // Counted again on the new day, so that the next run has a 1 to find.
    Count(run);
  }
  {
    PlayerRun run(folder.path, kMidnight + 3600);  // the same day
    run.Login();
    run.Play(2);
    EXPECT_EQ(Data().turntableADCount, 1);
  }
  // Comparing the day of the month alone would take this for the same day and keep the old count.
  PlayerRun run(folder.path, kMidnight + 86'400 * 31);  // the same day of the next month
  run.Login();
  run.Play(2);
  EXPECT_EQ(Data().turntableADCount, 0);
  Count(run);
  // PassBy moves the clock in one leap, without the steps that Play makes, so the change of day
  // has to be noticed afterwards.
  run.app.PassBy(86'400 * 31);  // and once more, asleep in the background
  run.Play(2);
  EXPECT_EQ(Data().turntableADCount, 0);
}

TEST(Day, TheTimeIsRightAfterTheDeviceSleptWhileTheServerToldIt) {
  PlayerRun run("", kMidnight - 3600);
  run.Login();
  run.Play(1);
  // The question is sent an hour before midnight and its answer is taken in two hours later. The
  // time in it is old by then and must not set the clock back.
  auto told = RpcServerInfo(false);
  run.app.PassBy(7200);
  EXPECT_TRUE(engine::Finish(std::move(told)));
  EXPECT_EQ(Utils::TimeHelp::CurTime(), Now().unix_ms / 1000);
}

TEST(Day, ADeviceThatHasLainIdleKeepsWhatAnotherHasCountedToday) {
  DataFolder folder;
  const std::string save = folder.path + "/gameData.json", idle = folder.path + "/idle.json";
  {
    // A temporary run that ends with the statement, so its files are complete before they are
    // copied.
    PlayerRun(folder.path, kMidnight - 3600).Login();
  }
  std::filesystem::copy_file(save, idle);
  {
    PlayerRun run(folder.path, kMidnight + 3600);
    run.Login();
    run.Play(2);
    Global<ServerStorage>().AddTurnTableADCount();
    run.Play(1);
  }
  // Puts back the device's file of yesterday, while the server's folder keeps today's count. The
  // last run thus sees a device that believes in a new day and a record that has already begun it.
  std::filesystem::rename(idle, save);
  PlayerRun run(folder.path, kMidnight + 7200);
  run.Login();
  run.Play(2);
  // The day of the record decides, not that of the device; otherwise the 1 would be cleared.
  EXPECT_EQ(Global<ServerStorage>().StorageData->turntableADCount, 1);
}

TEST(DayChange, AFirstFightOverMidnightLeadsToTheNewDay) {
  PlayerRun run("", kMidnight - 60);
  Global<LoginBatch>().FirstFight = []() -> Task<bool> { co_return true; };
  run.Login();
  // From 60 seconds before midnight to 30 after it. The login has handed over to the fight, so the
  // main scene is not open while the day changes.
  run.Play(90);
  run.link->sent.clear();
  ClientEntry::GlobalHub()->RegisterUpdate();  // the main scene opens for the first time
  run.Play(3);
  EXPECT_EQ(run.link->Count("account"), 1) << "the records are still those of yesterday";
}

// ---- the save file

TEST(LocalSave, AResumedFightLeavesItsRecordUntilItIsOver) {
  DataFolder folder;
  App app({.data = folder.path});
  auto& save = Global<LocalSave>();
  save.Load();
  // The value -1 stands for no level, as 0 could be taken for a real one.
  EXPECT_EQ(save->Levelid, -1);
  EXPECT_EQ(save->fightData.BossIndex, -1);
  save.SaveEnterLevel(5, 2);
  save.SaveEnterTrialStage(501001);
  save.ChangeFight([](SaveFightData& f) {
    f.enemies.resize(1);
    f.enemies[0].hp = 9;
    f.select_skill_list = {1};
    // The fight has to come back from the file even with an infinite cooldown in it.
    f.curCooldown = {INFINITY};
  });
  save->hasFightData = true;

  // The fight is a copy, so the resumed battle can go on with it while the record stays as it was.
  const SaveFightData fight = save.BeginResume();
  EXPECT_EQ(fight.TrailHeroID, 501001);
  // These calls belong to the resumed battle. Until it is over they must not touch the stored
  // fight, or a killed process would lose what it could resume from.
  save.SaveEnterLevel(5, -1);
  save.SetDeadState(true);
  save.Save();
  save.Load();  // the process was killed meanwhile
  EXPECT_TRUE(save->hasFightData);
  EXPECT_EQ(save->fightData.TrailHeroID, 501001);
  EXPECT_EQ(save->fightData.enemies.at(0).hp, 9);

  save.ClearFightData();
  save.Load();
  EXPECT_FALSE(save->hasFightData);
  EXPECT_TRUE(save->fightData.enemies.empty());
  // Clearing removes the enemies, but the selected skills stay in the record.
  EXPECT_EQ(save->fightData.select_skill_list, IntList{1});

  // A file that cannot be read gives a new record with its defaults, and Load does not throw.
  engine::WriteFile(engine::DataPath("gameData.json"), "no save");
  save.Load();
  EXPECT_EQ(save->Levelid, -1);
}

TEST(LocalSave, EachPlayerOfADeviceHasHisOwn) {
  DataFolder folder;
  App app({.data = folder.path});
  auto& save = Global<LocalSave>();
  // Returns the level found at loading, before it is overwritten. Each call therefore checks what
  // the previous one of the same player saved.
  const auto play = [&](const char* user, int32_t level) {
    save.Load(user);
    const int32_t before = save->Levelid;
    save->Levelid = level;
    save.Save();
    return before;
  };
  EXPECT_EQ(play("anna", 5), -1);
  EXPECT_EQ(play("berta", 7), -1);
  EXPECT_EQ(play("anna", 6), 5);
  EXPECT_EQ(play("berta", 8), 7);
  EXPECT_EQ(play("berta", 9), 8);

  // A full device, which a folder in the place of the half-written file stands for, or a reset costs the
  // others nothing.
  play("anna", 10);
  std::vector<std::string> blocked;
  for (const char* name : {"/gameData", "/gameData-anna", "/gameData-berta"})
    blocked.push_back(folder.path + name + ".json." + std::to_string(getpid()) + ".new");
  // The names contain the process id and end in .new, like the half-written files of this process.
  // A folder of that name makes the writing fail.
  for (const std::string& file : blocked) std::filesystem::create_directories(file);
  // Changes the player while nothing can be written. The folders are then removed and berta is
  // saved, which must not cost anna her 10.
  save.Load("berta");
  for (const std::string& file : blocked) std::filesystem::remove(file);
  save.Save();
  EXPECT_EQ(play("anna", 11), 10);
  // Erases the save of anna, who was loaded last. Berta still finds her 9, and anna starts again
  // at -1.
  save.Erase();
  EXPECT_EQ(play("berta", 12), 9);
  EXPECT_EQ(play("anna", 13), -1);
}

TEST(LocalSave, AKilledProcessLeavesFilesThatRead) {
  DataFolder folder;
  int32_t before = 0;
  // The process is killed after different delays, to catch it at different points of its writing.
  // The folder stays the same, so each round goes on from what the last one left.
  for (int milliseconds : {1, 8, 21, 50}) {
    int plays[2];
    ASSERT_EQ(pipe(plays), 0);
    const pid_t child = fork();
    if (child == 0) {
      PlayerRun run(folder.path);
      run.Login();
      for (;; run.Play(0.1)) {
        // The number goes to the server's record first and is then copied into the device's file,
        // so both files are written in each turn.
        Global<ServerStorage>().Count(&ServerStorageData::fail_times);
        Global<LocalSave>()->AdCount = Global<ServerStorage>().StorageData->fail_times;
        Global<LocalSave>().Save();
        // The literal is empty but has its terminating zero, and that is the one byte written.
        if (write(plays[1], "", 1) != 1) _exit(1);
      }
    }
    char started;
    // Waits for the child's first finished turn, so that there is a save to be damaged before the
    // kill.
    ASSERT_EQ(read(plays[0], &started, 1), 1);
    usleep(useconds_t(milliseconds) * 1000);
    // SIGKILL cannot be caught: no destructor runs and nothing is written at the end.
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);
    for (int end : plays) close(end);
    PlayerRun run(folder.path);
    const int errors = run.log.errors;
    run.Login();
    EXPECT_EQ(run.entered, 1);
    EXPECT_EQ(run.log.errors, errors);
    const int32_t now = Global<ServerStorage>().StorageData->fail_times;
    EXPECT_GE(now, before);
    // The kill can fall between the two writes. If the server has counted 8, the device may still
    // say 7, but no more than one turn can lie between them.
    EXPECT_LE(std::abs(Global<LocalSave>()->AdCount - now), 1);
    before = now;
  }
  EXPECT_GT(before, 0);
}

TEST(LocalSave, OnAFullDeviceTheGameGoesOnAndTellsThePlayer) {
  DataFolder folder;
  // A complete save is made first, while there is still room, so the second run has something to
  // load.
  PlayerRun(folder.path).Login();
  const std::string half = "." + std::to_string(getpid()) + ".new";  // a folder there makes writing fail
  for (auto* file : {"/gameData.json", "/server/accounts.json", "/server/player-10000001.json"})
    std::filesystem::create_directories(folder.path + file + half);
  PlayerRun run(folder.path);
  int told = 0;
  engine::EventOf<DiskFull>().Add(Owner(run.ears), [&](auto&) { ++told; });
  run.Login();
  EXPECT_EQ(run.entered, 1);
  EXPECT_GT(told, 0);
  // The grant throws instead of leaving the player with gold that would be gone at the next start.
  EXPECT_ANY_THROW(run.Grant({{Const::GoldID, 5}})) << "what cannot be saved is not given";
}

TEST(GameConstants, FitTheBuildUntilTheAddressServiceAnswers) {
  App app;
  struct Case {
    PlatformType platform;
    ServerKind server;
    int32_t port;
    std::string documents;
  };
  const Case cases[] = {
      {PlatformType::IOS, ServerKind::Release, 17350, "http://documents.example:58080/announcementIos.json"},
      {PlatformType::IOS, ServerKind::Review, 37350,
       "http://review-documents.example:58080/announcementIos.json"},
      {PlatformType::Google, ServerKind::Review, 27350, "http://test.example:11003/c/announcement.json"},
      {PlatformType::Google, ServerKind::Internal, 7350, "http://documents.example:58080/announcement.json"},
  };
  // All cases use the same object, so each call must overwrite what the one before it left.
  auto& constants = App::State<GameConstants>();
  for (auto& c : cases) {
    constants.InitServerInfo(c.platform, c.server, true);
    EXPECT_EQ(constants.ServerPort, c.port);
    EXPECT_EQ(constants.announcementUrl, c.documents);
  }
  // With false as the last argument, an address that was set before stays in place.
  constants.SetServer("game", 7);
  constants.InitServerInfo(PlatformType::IOS, ServerKind::Release, false);
  EXPECT_EQ(constants.ServerHost, "game");
}

TEST(Announcements, TheLastOneForThisVersionCounts) {
  App app;
  App::State<BuildSettings>().clientVersion = 120;
  auto& all = Global<Announcements>();
  // The limits of a version range are included: 120 fits both a and b, and b comes later. The
  // range of c begins at 121.
  all.GetAnnouncementJsonData(R"({"a":{"EN":"a","Version":[120,120]},"b":{"EN":"b","Version":[1,200]},)"
                              R"("c":{"EN":"c","Version":[121,200]}})");
  EXPECT_EQ(all.GetAnnouncementContent(), "b");
  auto& language = App::State<engine::Localization>();
  language.SetCurrent(engine::Language::Korean);
  EXPECT_EQ(all.GetAnnouncementContent(), "b") << "none in the player's language";
  all.GetAnnouncementJsonData(R"({"a":{"KR":"k","EN":"e","Version":[1,200]}})");
  EXPECT_EQ(all.GetAnnouncementContent(), "k");
  // Here the entry "1" counts. Without it, or when the text is no JSON, the result is the largest
  // number; the entry whose name is no number does no harm.
  EXPECT_EQ(GetServerConstData(R"({"1":{"Version":5},"2":{"Version":6},"x":{}})"), 5);
  EXPECT_EQ(GetServerConstData(R"({"2":{"Version":6}})"), INT32_MAX);
  EXPECT_EQ(GetServerConstData("nothing"), INT32_MAX);
}

}  // namespace
