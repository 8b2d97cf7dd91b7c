// Whatever happens to a save, the game starts, restores it or says that it could not, and keeps the file. An
// update loses nothing of it.
#include <gmock/gmock.h>
#include <linux/capability.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "app/player_helpers.h"
#include "app/skip_first_battle.h"
#include "app/start_procedures.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild.h"
#include "data/social/mailbox.h"
#include "engine/services/localization.h"
#include "framework/constants.h"
#include "guild.pb.h"
#include "localserver/store.h"
#include "mail.pb.h"
#include "util/contains.h"

namespace fs = std::filesystem;

namespace {

// Plays a short game to get one intact save, then damages a copy of it differently for each case
// and starts the game on that copy. The gold granted in the first game is the mark that tells a
// restored save from a new one. File modes count as well, so the process gives up its right to
// ignore them while such a game runs. The second test opens the saves kept for released versions,
// looks in the log for stored data that found no place, and compares what the player owns with
// known figures.
constexpr int64_t kGold = 4321;
const std::string kPlayer = "/server/player-10000001.json", kAccounts = "/server/accounts.json",
                  kSecrets = "/secrets.json";

// Makes file modes count even when the tests run as root.
struct OrdinaryUser {
  // The 0 is the process id and means the calling thread. Version 3 of this interface spreads the
  // capabilities over two structs, hence the arrays of two.
  __user_cap_header_struct header{_LINUX_CAPABILITY_VERSION_3, 0};
  __user_cap_data_struct before[2]{};
  OrdinaryUser() {
    syscall(SYS_capget, &header, before);
    __user_cap_data_struct now[2] = {before[0], before[1]};
    // Both bits leave the effective set but stay in the permitted one, which is why the destructor
    // can raise them again. For a user without them nothing changes.
    now[0].effective &= ~(1u << CAP_DAC_OVERRIDE);
    now[0].effective &= ~(1u << CAP_DAC_READ_SEARCH);
    syscall(SYS_capset, &header, now);
  }
  ~OrdinaryUser() { syscall(SYS_capset, &header, before); }
};

struct StartedGame {
  App app;
  explicit StartedGame(const std::string& data) : app({.data = data}) {
    App::State<engine::LogBook>().quiet = !std::getenv("LOUD");
    localserver::Install();
    SkipFirstBattle();
    // The loop ends at the scene or after 30 seconds of the game's clock, so a start that hangs
    // fails the test instead of blocking it. The five steps after it give the scene another half
    // second.
    StartGame();
    while (!IsInScene() && Now().real < 30) app.Step(0.1);
    for (int i = 0; i < 5; ++i) app.Step(0.1);
  }
  // The raw text of the key is compared with whole texts of the message box, so a message that
  // merely contains it does not count.
  static bool Says(const char* key) {
    return std::ranges::count(PlayerRun::Texts("UIMessageBox"), App::State<engine::Localization>().Raw(key));
  }
};

TEST(DamagedSaves, AreRestoredOrToldAndAlwaysKept) {
  DataFolder played;
  {
    PlayerRun run(played.path, engine::Launch().unix_ms / 1000);
    run.Login();
    run.Grant({{Const::GoldID, kGold}});
  }
  for (auto& file : {kAccounts, kAccounts + ".backup", kSecrets})
    EXPECT_EQ(fs::status(played.path + file).permissions(), fs::perms(0600)) << file;

  using Damage = std::function<std::string(std::string)>;
  auto replace = [](const char* what, const char* by) -> Damage {
    return [=](std::string text) { return engine::Replace(text, what, by); };
  };
  const Damage empty = [](std::string) { return ""; };
  const Damage cut = [](std::string text) { return text.substr(0, text.size() / 2); };
  const Damage foreign = [](std::string) { return R"({"some":"other file"})"; };
  // An empty std::function converts to false, and the loop below uses that twice: to leave the
  // text as it was and to take the file's permissions away.
  const Damage unreadable;  // the text stays, but nobody may open the file
  const struct {
    std::string file;
    Damage damage;
    bool backup_too = false;
  } cases[] = {
      {kPlayer, empty},
      {kPlayer, cut},
      {kPlayer, replace("\"203001\"", "\"20300q\"")},
      {kPlayer, replace("\"Wallet\"", "\"Wallat\"")},
      {kPlayer, replace("\"level\":1", "\"level\":1e40")},
      {kPlayer, unreadable},
      {kAccounts, replace("\"CreateTime\":", "\"CreateTime\":9999999")},
      {kAccounts, replace("DeviceId", "DeviceIq")},
      {kSecrets, empty},
      {kSecrets, foreign},
      {"/gameData.json", cut},
      {kPlayer, empty, true},
      {kSecrets, unreadable, true},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.file + ", case " + std::to_string(&c - cases));
    DataFolder data;
    // Each case gets its own copy, so the damage and whatever the game repairs stay out of the
    // next case.
    fs::copy(played.path, data.path, fs::copy_options::recursive);
    const std::string file = data.path + c.file;
    std::string damaged = engine::ReadFile(file).value();
    if (c.damage) damaged = c.damage(damaged);
    for (auto& path : c.backup_too ? StringList{file, file + ".backup"} : StringList{file}) {
      engine::WriteFile(path, damaged);
      // The mode changes after the writing, which needs the file to be open to its owner.
      if (!c.damage) fs::permissions(path, fs::perms::none);
    }

    // Declared after the files are prepared and before the game. Destruction runs backwards: the
    // game ends first, then the capabilities return, and the folder is removed last.
    OrdinaryUser user;
    StartedGame game(data.path);
    ASSERT_TRUE(IsInScene());
    // With the backup intact the granted 4321 must be back, possibly on top of other gold. With
    // both files damaged the player begins anew and has less.
    EXPECT_EQ(Global<Wallet>().GetItemCount(Const::GoldID) >= kGold, !c.backup_too);
    EXPECT_TRUE(game.Says(c.backup_too ? "Tips_SaveLost" : "Tips_SaveRestored"));
    EXPECT_EQ(engine::ReadFile(file + ".unreadable"), damaged);
  }
}

// What was removed on purpose since a version of tests/saves/, as the test names it.
const StringList kGivenUp = {};

// tests/saves/ has a player of each released version. The scripted player makes the next one, with
//   PLAYERS=/tmp/players PLAYTHROUGH_LEVELS=27 ./check 'Playthrough*'
// Take from /tmp/players/27 the five files that stand here for version 1.
TEST(SavedPlayers, LoseNothingByAnUpdate) {
  const struct {
    const char* version;
    int32_t level;
    int64_t gold;
    size_t equipment, orders;
    int mails;
    const char* guild;
  } players[] = {{"1", 27, 31683, 90, 44, 2, "SoupGuard"}};
  for (auto& player : players) {
    SCOPED_TRACE(player.version);
    DataFolder data;
    fs::copy(engine::ContentPath("../tests/saves/") + player.version, data.path, fs::copy_options::recursive);
    // The device's file is Base64 text. Its offlineTime becomes the clock of the run, so the
    // player returns at the moment he left and the figures below do not depend on today's date.
    const std::string device = engine::FromBase64(engine::ReadFile(data.path + "/gameData.json").value());
    PlayerRun run(data.path, engine::ParseOr0<int64_t>(ReadTexts(device).Get("offlineTime")));
    LoadContent();
    run.Login();

    const std::string_view phrase = "this version has no place for the stored ";
    // What follows the phrase names the stored thing. That rest, compared as a whole, is what an
    // entry of kGivenUp has to contain.
    for (const engine::LogLine& line : run.log.lines)
      if (line.text.starts_with(phrase) && !Contains(kGivenUp, line.text.substr(phrase.size())))
        ADD_FAILURE()
            << line.text << ": whoever updates would lose it. Name the old type of a renamed record "
            << "in kStoredAs, the old name of a message's field in json_name; give a struct's member "
            << "its name back. What was removed on purpose goes into kGivenUp.";
    EXPECT_EQ(Global<Levels>().LevelInfo->level_now(), player.level);
    EXPECT_EQ(Owned(Const::GoldID), player.gold);
    EXPECT_EQ(Global<Equipment>().Equips.All().size(), player.equipment);
    EXPECT_EQ(Global<Mailbox>().EmailInfo->mails_size(), player.mails);
    EXPECT_EQ(Global<Guild>().GuildInfo->name(), player.guild);
    run.Change([&](auto& call) {
      // Orders are kept in the local server's store and are read there. The word template is
      // needed because the type of call is open in a generic lambda.
      EXPECT_EQ(call.player.template Get<localserver::StoreOrders>().all.size(), player.orders);
    });
  }
}

}  // namespace
