// The road from the first step to the main scene, and what may stand in its way.
#include <gmock/gmock.h>
#include <stdlib.h>

#include "app/data_folder.h"
#include "app/developer_panel.h"
#include "app/init_controller.h"
#include "app/loading_view.h"
#include "app/procedure_menu.h"
#include "app/scene_main.h"
#include "app/scene_procedures.h"
#include "app/skip_first_battle.h"
#include "app/standalone_game.h"
#include "app/start_procedures.h"
#include "battle/battle.h"
#include "battle/scene/battle_guides.h"
#include "data/player/game_session.h"
#include "data/player/local_save.h"
#include "data/tutorial/guide_component.h"
#include "data/tutorial/guide_progress.h"
#include "engine/core/log_book.h"
#include "engine/host/input.h"
#include "engine/net/http.h"
#include "engine/services/localization.h"
#include "engine/services/settings.h"
#include "engine/ui/graphic.h"
#include "engine/ui/press.h"
#include "engine/web_server.h"
#include "framework/constants.h"
#include "framework/message_box.h"
#include "framework/open_ui.h"
#include "gameserver/test_link.h"
#include "localserver/server.h"
#include "tables/level_tables.h"
#include "ui/framework/logic_ui_base.h"
#include "ui/screens/tutorial/ui_guide.h"
#include "user.pb.h"
#include "util/loading.h"

namespace fs = std::filesystem;
using engine::HttpAnswer;
using engine::HttpRequest;
using engine::Press;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// The App must be the first member, because the constructor and log take everything else out of
// its state. Each Game is one run of the program. Two of them, one after the other on the same
// data folder, act as a restart, with only what was stored surviving between them.
struct Game {
  App app;
  engine::LogBook& log = App::State<engine::LogBook>();
  // The moment at is in whole seconds, while the App wants milliseconds. The default therefore
  // cuts the launch time down to a full second.
  explicit Game(const std::string& data = "", int64_t at = engine::Launch().unix_ms / 1000,
                bool newcomer = false)
      : app({.unix_ms = at * 1000, .data = data}) {
    // Setting LOUD in the environment to anything at all lets the log speak. A quiet log still
    // counts errors, which some tests compare with 0.
    log.quiet = !std::getenv("LOUD");
    localserver::Install();
    // This only registers a listener, so it has to come before the login reads the player's
    // records. A newcomer goes without it and is led into the first battle.
    if (!newcomer) SkipFirstBattle();
  }
  void Play(double seconds) {
    // The 0.01 is half a step and absorbs rounding. Play(0.1) takes five steps of 0.02, where a
    // sum that came out just below 0.1 would otherwise add a sixth.
    for (double end = Now().real + seconds - 0.01; Now().real < end;) app.Step(0.02);
  }
  template <class P>
  bool Reaches(double seconds) {
    // It looks before it steps, so a procedure that is already running counts at once. It also
    // stops at the first sight of P, which lets a test examine a procedure that lasts only a few
    // frames.
    for (double end = Now().real + seconds; Now().real < end; app.Step(0.02))
      if (In<P>()) return true;
    return false;
  }
  template <class P>
  static bool In() {
    // Without a current procedure the cast gives null, so the answer is simply no. A class derived
    // from P counts as P.
    return dynamic_cast<P*>(App::State<engine::Procedures>().Current());
  }
  // The text of the box that waits for an answer.
  static std::string Question() {
    // An empty string means that no box is open. A box that lacks its content label gives "?", so
    // that it cannot pass for none.
    auto* box = Utils::UI::FindUI("UIMessageBox");
    if (!box) return "";
    for (auto* label : box->object().AllBelow<engine::Label>(false))
      if (label->object().name == "contentLabel") return label->text;
    return "?";
  }
  // Expectations name a key and not the wording, so they hold in whatever language the game
  // speaks.
  static std::string Text(const char* key) { return App::State<engine::Localization>().Raw(key); }
};

// The routes of two tests below answer at this address. It has to match what the game asks for, or
// their handlers would never be called.
constexpr const char* kAddress = "http://test.example:9003/server/address";

}  // namespace

// Three runs share one data folder. The first fights until the battle is stored, the second
// resumes it, and the third gives it up and begins another.
TEST(Start, ANewPlayerBeginsInABattleThatHeCanResumeOrLeaveForAnother) {
  DataFolder data;
  // The seed tells one fight from another: a resumed fight has the seed of the first run, a new
  // one draws its own.
  const auto seed = [] { return Global<Levels>().LevelRevive->seed(); };
  std::string first;
  {
    Game game(data.path, engine::Launch().unix_ms / 1000, true);
    Global<GuideComponent>().SwitchOn();
    StartGame();
    ASSERT_TRUE(game.Reaches<ProcedureBattle>(20));
    EXPECT_EQ(TheBattle().Level->Id, 1);
    first = seed();
    // Each round plays 2 s, at most 20 s in all, until the fight has been stored. Without that the
    // next run would have nothing to ask about. The first guide is tapped away whenever it stands
    // there.
    for (int tries = 0; tries < 10 && !Global<LocalSave>()->hasFightData; ++tries) {
      game.Play(2);
      if (App::State<engine::Scene>().FindFirst<BattleGuide1>()) Press("OnClickPanel");
    }
    // The guide needs some time before it points at a card, so it is given up to 30 s. The
    // assertion after it keeps the tap from using a null pointer.
    for (int tries = 0; tries < 30 && !GuidePointsAt(); ++tries) game.Play(1);
    ASSERT_TRUE(GuidePointsAt());
    // A tap goes by position and not by the name of a handler, so it also proves that the card can
    // be reached under the guide.
    engine::TapAt(GuidePointsAt()->WorldRect().mid);  // the first card
    game.Play(1);
    // The one tap must both choose the card and finish the guide. If either stayed open, the
    // battle would remain covered.
    EXPECT_FALSE(BattlePopup::AnyOpen() || Utils::UI::IsOpen("UIGuide"));
    EXPECT_THAT(Global<GuideProgress>().guideData->guideIds, ElementsAre(1, 2, 3));
  }
  // Resuming has to come first. Its run ends in the middle of the fight, so the next run is asked
  // about the same one. In the other order the fight with the first seed would already be gone.
  for (const bool resume : {true, false}) {
    Game game(data.path, engine::Launch().unix_ms / 1000, true);
    StartGame();
    // He is still a newcomer, but the stored fight now brings him to the main scene, where the box
    // puts its question.
    ASSERT_TRUE(game.Reaches<ProcedureMain>(20));
    game.Play(1);
    ASSERT_EQ(Game::Question(), Game::Text("Tips_ResumeGame"));
    Press(resume ? "OnClickOk" : "OnClickCancel");
    if (!resume) {
      game.Play(1);
      // Declining to resume does not drop the fight yet. A second box asks whether he means it,
      // and there OK is the answer that gives the fight up.
      ASSERT_EQ(Game::Question(), Game::Text("GiveupFight"));
      Press("OnClickOk");
      game.Play(1);
      Utils::UI::DeleteUI("UIAward");  // of the fight that he has left
      game.Play(1);
      Press("OnClickBattle");
    }
    ASSERT_TRUE(game.Reaches<ProcedureBattle>(10));
    EXPECT_EQ(TheBattle().ContinueFight, resume);
    // The comparison works both ways: the seeds must be equal after resuming and must differ after
    // giving up.
    EXPECT_EQ(seed() == first, resume);
  }
}

// The three runs share a folder. The first makes a new guest, and the later ones must find him
// again. Each run also goes through both kinds of loading, the one at the start and the one
// between scenes.
TEST(Start, LeadsToTheMainSceneAndThereAgainAfterARestart) {
  DataFolder data;
  std::string player;
  for (int run = 0; run < 3; ++run) {
    Game game(data.path);
    StartGame();
    // One step must be enough to bring up the loading view, since the next line dereferences it
    // without a check.
    game.app.Step(0.02);
    auto& view = *ProcedureLoadingView::Instance();
    EXPECT_TRUE(view.IsVisible());

    int32_t bar = 0, moves = 0;  // while tables are read
    // The limit of 10 s keeps tables that never finish from hanging the test. The checks after the
    // loop would then fail.
    while (!Game::In<ProcedureMenu>() && Now().real < 10) {
      game.app.Step(0.02);
      moves += std::exchange(bar, view.GetProgress()) < bar;
    }
    // Reading tables has a fixed share of the bar and must fill it exactly, because loading the
    // scene starts from that value.
    EXPECT_EQ(bar, Const::ProcedureProgressNums::LoadTable);
    EXPECT_GT(moves, 10) << "it moves in small steps";
    ASSERT_TRUE(game.Reaches<ProcedureLoadScene>(5));
    EXPECT_TRUE(Utils::IsLoading());
    EXPECT_EQ(view.GetProgress(), bar) << "it goes on from there";
    ASSERT_TRUE(game.Reaches<ProcedureMain>(5));
    // At this moment the view has reached its end but may still be on the screen. Half a second
    // later it must be gone.
    EXPECT_TRUE(view.IsFinal() && SceneMain::Instance() && !Utils::IsLoading());
    game.Play(0.5);
    EXPECT_FALSE(view.IsVisible());

    const std::string id = ClientEntry::initController()->connection().Account.User.Id;
    EXPECT_FALSE(id.empty());
    // The first run has nothing to compare with, so its id is compared with itself. The second and
    // third must show the id of the run before, which can only come from the data folder.
    EXPECT_EQ(id, run == 0 ? id : player) << "a guest stays the same";
    player = id;
    // This covers the whole way up to here, including what a quiet log has swallowed.
    EXPECT_EQ(game.log.errors, 0);

    // To another scene and back, even when asked in the middle of the way.
    GoToNowhere();
    EXPECT_TRUE(view.IsVisible());
    // Unlike the step from tables to scene at the start, a change of scene begins with an empty
    // bar.
    EXPECT_EQ(view.GetProgress(), 0);
    EXPECT_TRUE(view.object().Child("LoadingRandomNode")->Active()) << "a picture of the content server";
    game.Play(0.1);
    GoToMainScene();
    ASSERT_TRUE(game.Reaches<ProcedureMain>(5));
    EXPECT_TRUE(SceneMain::Instance());
    GoToNowhere();
    // The empty procedure is the proof that the main scene is really taken down and not merely
    // hidden behind another.
    ASSERT_TRUE(game.Reaches<ProcedureNull>(5));
    EXPECT_FALSE(SceneMain::Instance());
    // A restart is only a wish that the App keeps for its owner. Here the next turn of the loop
    // carries it out by building a new Game.
    Utils::Game::RestartGame();
    EXPECT_EQ(game.app.wish, App::Wish::Restart);
  }
}

// Each of the two files is left out in turn, one table and one dictionary. Both must stop the
// start with a box that can only be answered by quitting.
TEST(Start, EndsInABoxWhenDataAreMissing) {
  // The real path is read before GAME_CONTENT is set, for afterwards the variable points to the
  // incomplete folder.
  const fs::path real = engine::ContentPath();
  for (std::string missing :
       {"Index/Tables/Level.txt", "Index/Localization/English/Dictionaries/Default.txt"}) {
    DataFolder content;  // all but that file
    // The iterator names a folder before what lies in it, so the folder exists by the time its
    // links are made. Links spare the copying of all content.
    for (auto& file : fs::recursive_directory_iterator(real)) {
      const fs::path name = fs::relative(file.path(), real);
      if (file.is_directory())
        fs::create_directories(content.path / name);
      else if (name != missing)
        fs::create_symlink(file.path(), content.path / name);
    }
    // The variable must be set before the Game is built and stay until it is destroyed, hence the
    // inner block. It is removed afterwards so that later tests find the real content again.
    setenv("GAME_CONTENT", content.path.c_str(), 1);
    {
      Game game;
      StartGame();
      game.Play(5);
      EXPECT_TRUE(Game::In<ProcedureLoadTableLanguage>());
      // The text is matched in plain words and not by a key, since the dictionary that would
      // translate the key may be the very file that is missing.
      EXPECT_THAT(Game::Question(), HasSubstr("has to close"));
      // A missing table is reported by its name, a missing dictionary by its path.
      EXPECT_TRUE(game.log.Find(missing == "Index/Tables/Level.txt" ? "Level" : missing));
      Press("OnClickOk");
      EXPECT_EQ(game.app.wish, App::Wish::Quit);
    }
    unsetenv("GAME_CONTENT");
  }
}

TEST(Start, AsksTheAddressServiceAgain) {
  // Refusals come first. After six the player is asked, and then it begins anew.
  const std::string refusals[] = {"", "{", R"({"code":3,"ip":"nowhere","port":1})", "500"};
  // The numbers lie around the limits of a round. With 6 refusals the seventh request succeeds and
  // nobody is asked. With 7 there is one question, and with 13 there are two, after the 7th and
  // the 13th request.
  for (int refused : {1, 5, 6, 7, 13})
    for (auto& refusal : refusals) {
      Game game;
      int asked = 0;
      App::State<engine::Http>().Route(game.app.Lifetime(), kAddress, [&](const HttpRequest& request) {
        // The body is compared as text, so the order of its fields counts, too.
        EXPECT_EQ(request.body, R"({"version":1,"platform":1})");
        if (++asked > refused)
          return HttpAnswer{.reached = true, .status = 200, .body = R"({"code":0,"ip":"here","port":7})"};
        // An empty refusal is a service that cannot be reached. The others are reached and fail in
        // their own ways: "{" is JSON that breaks off, code 3 refuses under a good status, and
        // "500" is a bad status. All must be counted alike.
        if (refusal.empty()) return HttpAnswer{.error = "nobody there"};
        return HttpAnswer{.reached = true, .status = refusal == "500" ? 500 : 200, .body = refusal};
      });
      StartGame();
      int questions = 0;
      // At most 20 s are played, in pieces short enough to catch every box and answer it.
      for (int i = 0; i < 40 && !Game::In<ProcedureMain>(); ++i) {
        game.Play(0.5);
        if (Game::Question().empty()) continue;
        EXPECT_EQ(Game::Question(), Game::Text("Tips_NetServerAddressFailure"));
        // The increment inside the check counts the box. At the second question this gives 1 + 6 *
        // 2 = 13 requests.
        EXPECT_EQ(asked, 1 + 6 * ++questions) << "the launch has asked once, too";
        Press("OnClickOk");
      }
      EXPECT_TRUE(Game::In<ProcedureMain>()) << refused << refusal;
      // Whole division: 6 refusals give 5 / 6 = 0 questions, 13 give 12 / 6 = 2.
      EXPECT_EQ(questions, (refused - 1) / 6);
      EXPECT_EQ(asked, refused + 1) << "a good answer is kept";
      EXPECT_EQ(App::State<GameConstants>().ServerHost, "here");
    }
}

// As a weak signal or a firewall does, which drop packets without refusing them.
TEST(Start, ALineThatSwallowsRequestsLeadsToAQuestionWithinHalfAMinute) {
  // The line recovers either before the player has been asked, after 5 s, or only after the
  // question.
  for (const bool recovers : {false, true}) {
    Game game;
    WebServer silent("");
    auto& http = App::State<engine::Http>();
    // Without this route and with offline switched off, requests leave over a real connection to
    // the silent server. Answers from within the process could not show what a timeout does.
    http.RemoveRoute("http");
    http.offline = false;
    auto& build = App::State<BuildSettings>();
    build.platfrom = PlatformType::Google;
    build.RemoteUrlRoot = App::State<ServerHosts>().ServiceUrl =
        silent.address.substr(0, silent.address.size() - 1);
    StartGame();
    // After 5 s it is too early to trouble the player. By 29 s he must have been asked.
    game.Play(recovers ? 5 : 29);
    EXPECT_EQ(Game::Question(), recovers ? "" : Game::Text("Tips_NetServerAddressFailure"));
    localserver::Install();
    SkipFirstBattle();
    // If the line recovers early there is no box, and the game has to find its way without a
    // press.
    if (!recovers) Press("OnClickOk");
    EXPECT_TRUE(game.Reaches<ProcedureMain>(8)) << "the store has 5 s to tell its prices";
  }
}

TEST(Start, ObeysVersionMaintenanceAndRegion) {
  // Each case joins a build with what the two services answer. The defaults describe an editor
  // build that may play.
  struct Case {
    std::string server, region{};
    PlatformType platform = PlatformType::Editor;
    const char* question = "";  // none: the game begins
    // The flag gm lets a developer past the region check. Without json_host the minimum version is
    // not obeyed.
    bool gm = false, json_host = true;
    int addresses = 1;      // questions to the service; 0: more than one
    const char* date = "";  // by the service's clock
  };
  const std::string good = R"({"code":0,"ip":"x","port":1})",
                    cn = R"({"continent":"Asia","countryCode":"CN"})";
  // The end lies a minute after the launch, so it is still ahead when the 8 s are over. The case
  // with a date has the same end and yet begins, because the service's clock decides and not the
  // device's.
  const std::string ends = std::to_string(engine::Launch().unix_ms / 1000 + 60);
  const auto google = PlatformType::Google;
  // The build has version 1, so a minimum of 1 passes and 2 asks for an update. Fields that are
  // null count as absent. When an update and maintenance come together, the update is what he is
  // told about. A region answer that cannot be used, such as "[]", shuts nobody out.
  const Case cases[] = {
      {.server = R"({"code":0,"ip":"x","port":1,"minVersion":1})"},
      {.server = R"({"code":0,"ip":"x","port":1,"announcement":null,"arraign_ios":null,"minVersion":null})"},
      {.server = R"({"code":0,"ip":"x","port":1,"minVersion":2})", .question = "Tips_UpdateInfo"},
      {.server = R"({"code":0,"ip":"x","port":1,"minVersion":2})", .json_host = false},
      {.server = R"({"code":0,"ip":"x","port":1,"maintainEndTime":1767225600})"},
      {.server = R"({"code":0,"ip":"x","port":1,"maintainEndTime":)" + ends + "}",
       .question = "Tips_SeverMantenance",
       .addresses = 0},
      {.server = R"({"code":0,"ip":"x","port":1,"maintainEndTime":)" + ends + "}",
       .date = "Thu, 01 Jan 2026 01:00:00 GMT"},
      {.server = R"({"code":0,"ip":"x","port":1,"minVersion":2,"maintainEndTime":)" + ends + "}",
       .question = "Tips_UpdateInfo",
       .addresses = 0},
      {.server = good, .region = cn, .platform = google, .question = "Tips_IPInfo"},
      {.server = good, .region = cn, .platform = google, .gm = true},
      {.server = good, .region = R"({"continent":"Asia","countryCode":"JP"})", .platform = google},
      {.server = good, .region = "[]", .platform = google},
      {.server = good, .platform = google},
  };
  for (auto& c : cases) {
    SCOPED_TRACE(c.server + c.region);
    Game game;
    auto& build = App::State<BuildSettings>();
    build.platfrom = c.platform;
    build.GM = c.gm;
    build.JsonHost = c.json_host;
    // Only the cases with a region run as a release.
    if (!c.region.empty()) build.server = ServerKind::Release;
    int asked = 0;
    auto& http = App::State<engine::Http>();
    // One route takes the requests to both services, and the URL tells them apart. Only those to
    // the address service are counted.
    http.Route(game.app.Lifetime(), "http://", [&](const HttpRequest& request) {
      const bool region = request.url.find("/json/?fields=") != std::string::npos;
      asked += !region;
      const std::string& body = region ? c.region : c.server;
      return HttpAnswer{.reached = !body.empty(), .status = 200, .body = body, .headers = {{"Date", c.date}}};
    });
    StartGame();
    game.Play(8);
    EXPECT_EQ(Game::In<ProcedureMain>(), !*c.question);
    EXPECT_EQ(Game::Question(), *c.question ? Game::Text(c.question) : "");
    // During maintenance the service is asked again and again, so the count depends on the time
    // played and is not compared.
    if (c.addresses) EXPECT_EQ(asked, c.addresses);
    if (!*c.question) continue;
    // A tap beside the box, or the back key, leaves him with something to press.
    Press("OnClickBackGround");
    App::State<engine::Input>().KeyDown(engine::Key::Back);
    Utils::UI::CloseAll();
    game.Play(0.5);
    Press("OnClickCancel");
    game.Play(0.2);
    // Cancel must still be there after the tap, the back key and CloseAll, and it has to quit.
    // None of them may let him into the game.
    EXPECT_EQ(game.app.wish, App::Wish::Quit);
  }
}

TEST(Start, ALoginThatFailsIsTriedAgainByThePlayer) {
  // The login fails in two ways: with a dead line, or with a live one on which a single call is
  // refused.
  for (std::string refused : {"", "rpc/rpc_server_info"}) {
    Game game;
    auto link = std::make_shared<TestLink>();
    // The real link must be opened before Open is replaced. Afterwards Open hands out this
    // wrapper, which would then wrap itself.
    link->inner = App::State<gameserver::Network>().Open({});
    // Each attempt gets the same link, so clearing the trouble later also helps a login that opens
    // its connection anew.
    App::State<gameserver::Network>().Open = [link](auto&) { return link; };
    link->dead = refused.empty();
    if (!refused.empty()) link->refuse[refused] = {gameserver::Reply::Refused, R"({"code":1,"message":""})"};
    StartGame();
    // The first OK is pressed while the trouble lasts and must lead to the same box again. Before
    // the second the trouble is removed, and the login goes through.
    for (int i = 0; i < 2; ++i) {
      game.Play(30);
      EXPECT_TRUE(Game::In<ProcedureMenu>());
      EXPECT_EQ(Game::Question(), Game::Text("Tips_NetFail")) << refused;
      if (i == 1) {
        link->dead = false;
        link->refuse.clear();
      }
      Press("OnClickOk");
    }
    EXPECT_TRUE(game.Reaches<ProcedureMain>(10)) << refused;
    game.Play(1);
    EXPECT_EQ(Game::Question(), "");
  }
}

TEST(Start, AStoreThatNeverAnswersLeavesTheChoiceOfLogin) {
  Game game;
  auto& build = App::State<BuildSettings>();
  build.platfrom = PlatformType::Google;
  build.JsonHost = false;
  InitController::SetLoginType(LoginType::Google);
  StartGame();
  // After 20 s he must not be disturbed yet, and after 45 s in all the choice has to be there.
  game.Play(20);
  EXPECT_FALSE(Utils::UI::IsOpen("UIAccountLogin")) << "the player may still be typing";
  game.Play(25);
  ASSERT_TRUE(Utils::UI::IsOpen("UIAccountLogin"));
  Press("OnClickVisitorLogin");
  EXPECT_TRUE(game.Reaches<ProcedureMain>(10));
}

TEST(Start, AGameCenterThatNeverAnswersLeavesTheGuestsLogin) {
  Game game;
  auto& build = App::State<BuildSettings>();
  build.platfrom = PlatformType::IOS;
  build.JsonHost = false;
  StartGame();
  // Nothing is pressed here: unlike the store's case above, the guest's login must follow by
  // itself.
  EXPECT_TRUE(game.Reaches<ProcedureMain>(50));
}

TEST(Start, AnnouncesOnceADay) {
  DataFolder data;
  // kFirst is a multiple of kDay and so a midnight in UTC. The second run, a minute before the
  // next midnight, still falls on the same day.
  constexpr int64_t kDay = 86400, kFirst = 1'767'225'600 + 3 * kDay;
  int64_t shown = 0;
  // All runs share the data folder, because the time of the last announcement is kept in the
  // settings. The last run would stay silent if only the day of the month were compared.
  for (auto [at, again] : {std::pair(kFirst, true),
                           {kFirst + kDay - 60, false},
                           {kFirst + kDay, true},
                           {kFirst + kDay + 60, false},
                           {kFirst + 32 * kDay, true}}) {  // the same day of the next month
    Game game(data.path, at);
    App::State<engine::Http>().Route(game.app.Lifetime(), kAddress, [&](auto&) {
      return HttpAnswer{
          .reached = true,
          .status = 200,
          .body = R"({"announcement":{"EN":"New goblins!","Type":2},"code":0,"ip":"x","port":1})"};
    });
    StartGame();
    EXPECT_TRUE(game.Reaches<ProcedureMenu>(5));
    // The notice is taken away every 0.2 s, as it would otherwise stand between the player and the
    // main scene.
    for (int i = 0; i < 20 && !Game::In<ProcedureMain>(); ++i) {
      game.Play(0.2);
      Utils::UI::DeleteUI("UINotice");  // the player has read it
    }
    EXPECT_TRUE(Game::In<ProcedureMain>());
    const auto last = App::State<engine::Settings>().Get("LastAnnouncementTime", int64_t(0));
    // The stored time changes only when something was announced. The exchange gives the time from
    // the run before, 0 at first, and keeps the new one for the next.
    EXPECT_EQ(std::exchange(shown, last) != last, again) << at;
  }
}

TEST(Start, SpeaksTheLanguageOfPlayerOrDevice) {
  using engine::Language;
  struct Case {
    const char* stored;
    Language system, spoken;
    const char* kept;
  };
  // A language that the game does not speak, from the device or the settings, becomes simplified
  // Chinese, and that choice is stored. A stored name that is no language gives English and is
  // left as it was. A device language that is spoken is used without being stored.
  for (auto& c : {Case{"", Language::Korean, Language::Korean, ""},
                  {"", Language::French, Language::ChineseSimplified, "ChineseSimplified"},
                  {"Korean", Language::English, Language::Korean, "Korean"},
                  {"German", Language::English, Language::ChineseSimplified, "ChineseSimplified"},
                  {"Dwarvish", Language::French, Language::English, "Dwarvish"}}) {
    Game game;
    auto& settings = App::State<engine::Settings>();
    auto& texts = App::State<engine::Localization>();
    if (*c.stored) settings.Set("Language", c.stored);
    texts.system = c.system;
    StartGame();
    // No step has been played yet, so StartGame itself must choose the language.
    EXPECT_EQ(texts.Current(), c.spoken) << c.stored;
    EXPECT_EQ(settings.Get("Language", ""), c.kept);
  }
}

TEST(Start, ABuildWithoutPlayersBeginsWithItsLevel) {
  Game game;
  App::State<BuildSettings>().Standalone = true;
  App::State<BuildSettings>().StandaloneLevelID = 3;
  StartGame();
  ASSERT_TRUE(game.Reaches<ProcedureLoadScene>(5));
  // The level has to be chosen before the scene is loaded, and there is no session because nobody
  // logs in.
  EXPECT_EQ(Global<GameSession>().battleData->CurLevelTable->Id, 3);
  EXPECT_FALSE(ClientEntry::initController()->connection().Session);
}

TEST(Start, TheBackKeyClosesWhatLiesOnTop) {
  Game game;
  StartGame();
  ASSERT_TRUE(game.Reaches<ProcedureMain>(10));
  // Down and up are both played out, so that two calls count as two separate presses.
  auto back = [&] {
    App::State<engine::Input>().KeyDown(engine::Key::Back);
    game.Play(0.1);
    App::State<engine::Input>().KeyUp(engine::Key::Back);
    game.Play(0.1);
  };
  Utils::UI::OpenUI("UIExample");
  game.Play(3);
  Utils::UI::OpenMsgBox({.content = "First"});
  // The second box waits behind the first. It must be answered, so the back key cannot close it.
  Utils::UI::OpenMsgBox({.content = "Second", .mustAnswer = true});
  game.Play(1);
  EXPECT_EQ(Game::Question(), "First");
  // The first press closes "First" and brings up "Second". The next one finds "Second" and must
  // leave it, so both turns expect the same text.
  for (int i = 0; i < 2; ++i) {
    back();
    EXPECT_EQ(Game::Question(), "Second");
  }
  Press("OnClickOk");
  EXPECT_TRUE(Utils::UI::IsOpen("UIExample"));
  back();
  EXPECT_FALSE(Utils::UI::IsOpen("UIExample"));
  back();
  // With nothing left to close, the back key must not quit the game.
  EXPECT_EQ(game.app.wish, App::Wish::Play);
}

TEST(Start, ADeveloperCanHoldItBetweenProcedures) {
  Game game;
  App::State<BuildSettings>().GM = true;
  StartGame();
  // The hold has to be set while tables are still being read, since it takes effect at the next
  // change of procedure.
  ASSERT_TRUE(game.Reaches<ProcedureLoadTableLanguage>(1));
  game.Play(0.1);
  Press("OnHoldChanged");
  ASSERT_TRUE(game.Reaches<ProcedureDebugMemory>(3));
  game.Play(1);
  // The panel names the procedure that has just ended, not the one that would follow.
  EXPECT_EQ(GMMenu::Instance()->MemoryTest->text, "ProcedureLoadTableLanguage");
  Press("ClickTestMemory");
  // The button goes on at once, without another step, to the procedure that was held back.
  EXPECT_TRUE(Game::In<ProcedureMenu>());
}
