// Tables and pictures of the content server, what the device keeps of them, and what happens to broken ones.
#include "framework/loading/remote_content.h"

#include <unistd.h>

#include <filesystem>

#include "engine/net/http.h"
#include "engine/render/gallery.h"
#include "framework/build_settings.h"
#include "framework/storage/storage.h"
#include "start_scene.h"

using engine::HttpAnswer;
using testing::ElementsAre;
using testing::IsEmpty;
namespace fs = std::filesystem;

namespace {

const std::string kPicture = engine::FromBase64(  // three pixels wide
    "iVBORw0KGgoAAAANSUhEUgAAAAMAAAABCAAAAAA+i0toAAAADElEQVR42mP4//8/AAX+Av4zEpUUAAAAAElFTkSuQmCC");

// Several runs on one device, with a content server of a few files.
struct ContentServer : testing::Test {
  // The process number keeps test programs that run side by side out of each other's folder.
  std::string data = (fs::temp_directory_path() / ("content_test" + std::to_string(getpid()))).string();
  std::map<std::string, std::string> files;
  std::vector<std::string> asked;
  int failures = 0;  // that come first

  ~ContentServer() { fs::remove_all(data); }
  // A file that is absent and one that is empty both give "".
  std::string Kept(const std::string& name) { return engine::ReadFile(data + "/" + name).value_or(""); }

  // Starts a whole App, hands a fresh component to play and ends the App again. Only the folder
  // and the members of the fixture outlast it, which makes each call a new start on the same
  // device. The requests are forgotten at the end, so they have to be checked inside play, while
  // kept files can be read afterwards.
  template <class F>
  void Run(F play) {
    App app({.data = data});
    App::State<engine::LogBook>().quiet = !std::getenv("LOUD");
    // Versions in the tests read client_table: "12_5" suits this client, "13_5" does not.
    App::State<BuildSettings>().clientVersion = 12;
    App::State<BuildSettings>().RemoteUrlRoot = "https://content.test";
    App::State<engine::Http>().Route(app.Lifetime(), "https://content.test/CDNImage/", [&](auto& request) {
      // The routed address is 30 characters long; what remains is the key in files.
      const std::string path = request.url.substr(30);
      // Only the file name is noted. For a path without a slash, rfind gives npos, and adding one
      // wraps to 0, so the whole path is kept.
      asked.push_back(path.substr(path.rfind('/') + 1));
      // The comma counts down first and then returns the answer, so failures = 2 turns away
      // exactly two requests.
      if (failures > 0) return --failures, HttpAnswer{.reached = true, .status = 503, .body = "busy"};
      const auto found = files.find(path);
      if (found == files.end()) return HttpAnswer{.reached = true, .status = 404, .body = "no such file"};
      return HttpAnswer{.reached = true, .status = 200, .body = found->second};
    });
    Object& o = Object::New("Services");
    play(o.Add<PreLoadResourceComponent>());
    asked.clear();
  }
};

}  // namespace

TEST_F(ContentServer, TablesAreTakenWhenTheyAreForThisClient) {
  // A bundle is a row of names and tables in turn, with @|@|@ between them: here Audio with "#\n1"
  // and Level with "#\n2".
  const std::string folder = "CDNTable/Android/Debug/", good = "Audio@|@|@#\n1@|@|@Level@|@|@#\n2";
  const struct {
    const char* what;
    std::string version, bundle;
    int failures;
    bool taken;
    std::string level;  // its table
  } cases[] = {
      {"for this client", "12_5\n", good, 0, true, "#\n2"},
      {"at the second try", "12_5", good, 1, true, "#\n2"},
      {"too busy", "12_5", good, 2, false, ""},
      {"for another client", "13_5", good, 0, false, ""},
      {"no version", "<html>", good, 0, false, ""},
      {"cut off", "12_5", "Level@|@|@#\n2@|@|@Audio", 0, false, "#\n2"},
      {"no bundle", "12_5", "", 0, false, ""},
  };
  for (auto& c : cases) {
    // Otherwise the bundle kept by the case before would answer for this one, as both have the
    // same version.
    fs::remove_all(data);
    files = {{folder + "version.txt", c.version}, {folder + "Table_12_5.txt", c.bundle}};
    failures = c.failures;
    Run([&](auto& remote) {
      EXPECT_EQ(Finish(remote.DownloadRemoteTable(), 0.1), c.taken) << c.what;
      auto* level = remote.GetRemoteTable("Level");
      // A table that is not there comes as a null pointer, which the cases write as "".
      EXPECT_EQ(level ? *level : "", c.level) << c.what;
      EXPECT_FALSE(remote.GetRemoteTable("Item"));
    });
    EXPECT_EQ(Kept("Table_12_5.txt"), c.taken ? c.bundle : "") << c.what;
  }
}

// The version is asked for in every run; the bundle only if the device has no whole copy of that
// version.
TEST_F(ContentServer, TablesAreFetchedOnceAndAgainWhenTheFileIsBroken) {
  const std::string folder = "CDNTable/Android/Debug/", good = "Level@|@|@#\n2";
  files = {{folder + "version.txt", "12_5"}, {folder + "Table_12_5.txt", good}};
  auto run = [&](std::vector<std::string> requests) {
    Run([&](auto& remote) {
      EXPECT_TRUE(Finish(remote.DownloadRemoteTable(), 0.1));
      EXPECT_EQ(asked, requests);
    });
  };
  run({"version.txt", "Table_12_5.txt"});
  run({"version.txt"});
  // A name without its table, as if writing had been cut short. The next run has to notice this,
  // fetch the bundle again and put the good one in its place.
  engine::WriteFile(data + "/Table_12_5.txt", "Level");
  run({"version.txt", "Table_12_5.txt"});
  EXPECT_EQ(Kept("Table_12_5.txt"), good);
}

TEST_F(ContentServer, PicturesAreKeptAndABrokenOneIsFetchedOnceMore) {
  files = {{"a/bg.png", kPicture}, {"b/bg.png", "no picture"}};
  // Loads one picture in a run of its own and checks how many requests that took. An empty sprite
  // name means that none could be had.
  auto load = [&](const std::string& path, const std::string& sprite, size_t requests) {
    Run([&](auto& remote) {
      EXPECT_EQ(Finish(remote.LoadRemoteImage(path), 0.1).name, sprite);
      EXPECT_EQ(asked.size(), requests) << path;
      if (!sprite.empty()) {
        EXPECT_EQ(App::State<engine::Gallery>().Find(sprite).size.x, 3);
        EXPECT_TRUE(remote.LoadRemoteImage(path).Done());  // at once from now on
      }
    });
  };
  load("a/bg.png", "CDNImage/a/bg.png", 1);
  // The server answers well but with something that is no picture, so asking again is pointless
  // and one request has to do.
  load("b/bg.png", "", 1);  // of the same name, with a file of its own, and not kept
  // Nothing is asked, so the picture comes from the folder, and the other bg.png has not
  // overwritten it.
  load("a/bg.png", "CDNImage/a/bg.png", 0);
  // The kept pictures have names beginning with R_. Spoiling them all makes the next run fetch
  // once, and the run after that shows that the new copy was kept.
  for (auto& file : fs::directory_iterator(data))
    if (file.path().filename().string().starts_with("R_")) engine::WriteFile(file.path().string(), "broken");
  load("a/bg.png", "CDNImage/a/bg.png", 1);
  load("a/bg.png", "CDNImage/a/bg.png", 0);
  // Three busy answers use up all the tries. A fourth request would be told 404 and would show in
  // the count.
  failures = 3;
  load("c/bg.png", "", 3);
}

// Sets up no route and no folder of its own, yet the tables and all six loading pictures have to
// be found.
TEST_F(ContentServer, TheFolderStandsInForIt) {
  App app;
  App::State<engine::LogBook>().quiet = true;
  auto& remote = Object::New("Services").Add<PreLoadResourceComponent>();
  EXPECT_TRUE(Finish(remote.DownloadRemoteTable()));
  for (int i = 1; i <= 6; ++i)
    EXPECT_TRUE(Finish(remote.LoadRemoteImage("LoadingImage/LoadingBG" + std::to_string(i) + ".png")));
}

TEST_F(ContentServer, TheSmallRecordIsKept) {
  auto run = [&](auto play) {
    // The type of remote depends on the lambda's parameter, so the word template is needed for
    // Add<...> to be read as a call.
    Run([&](auto& remote) { play(remote.object().template Add<StorageComonent>()); });
  };
  // With no record on the device, LoadGame writes the one a new player begins with.
  run([](auto& storage) { storage.LoadGame(); });
  EXPECT_EQ(Kept("SaveData.dat"), R"({"PlayerName":"Test"})");
  // Saves without loading first, so the next run can have the name only from the file.
  run([](auto& storage) { storage.Data.PlayerName = "Mia", storage.SaveGame(); });
  run([](auto& storage) {
    storage.LoadGame();
    EXPECT_EQ(storage.Data.PlayerName, "Mia");
  });
}
