// Screens as players and other code use them: opened by name, filled, refreshed, closed.
#include <fstream>
#include <regex>
#include <set>

#include "back_key.h"
#include "engine/assets/resources.h"
#include "engine/core/scene.h"
#include "engine/host/input.h"
#include "engine/render/screen.h"
#include "engine/render/skeleton.h"
#include "engine/render/snapshot.h"
#include "engine/services/events.h"
#include "engine/ui/press.h"
#include "example_screen.h"
#include "framework/locks/game_lock.h"
#include "framework/message_box.h"
#include "framework/start_scene.h"
#include "framework/tips.h"
#include "player_screens.h"
#include "shots.h"
#include "ui/framework/layout_helpers.h"
#include "ui/framework/logic_ui.h"
#include "ui/framework/screen.h"
#include "ui/framework/tab_fx.h"
#include "util/scene_search.h"

using namespace Utils::UI;
using engine::Press;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using Letter = Utils::UIParameter::UIExample;

namespace {

// Opens screens by name and lets time pass in measured steps, so that the states between a
// request, the arrival of its data and the finished object can be checked one by one. Tests on
// Screens mostly use an example screen whose letter number decides when, and whether, its data
// arrive. Tests on PlayerScreens walk the list of registered screens as a logged-in player would
// meet them. A request counts as open before its object exists, so IsOpen and FindUI answer
// different questions. The walking tests clear up with CloseAll and a short Play, so that one
// screen does not disturb the next.
struct Screens : Framework {
  // Taken after the base fixture has been built, so it holds what the start itself logged. Tests
  // compare log.errors with it instead of with zero.
  int errors = log.errors;  // the start misses services that are not built yet
  // Asks for activity in the whole tree, since a layer below a hidden parent does not block
  // anything.
  bool Locked() { return ClientEntry::GameLock()->_lockLayer->ActiveInTree(); }
  // Gives the first label named text, or an empty string if there is none. The screen's object
  // must exist already: FindUI is followed without a check, and it is null while a request still
  // waits for data.
  static std::string Text() {
    for (auto* label : FindUI("UIExample")->object().AllBelow<engine::Label>())
      if (label->object().name == "text") return label->text;
    return "";
  }
};

}  // namespace

// Two requests overlap here. After 0.5 s neither has its data, so the name is open and the lock is
// up but there is no object. After 1.5 s letter 1 has created the screen, and after 2.5 s letter 2
// has refilled that same screen.
TEST_F(Screens, OpenOnceTheirDataAreThereAndShowWhatComesLater) {
  Task<bool> opened = OpenUI("UIExample", Letter{.letter = 1}).Opened();
  Task<> closed = OpenUI("UIExample", Letter{.letter = 2}).Closed();
  Play(0.5);
  EXPECT_TRUE(Locked() && IsOpen("UIExample") && !FindUI("UIExample"));
  Play(1);
  EXPECT_TRUE(opened.Done() && opened.Get() && !Locked());
  EXPECT_EQ(Text(), "Letter 1");
  Play(1);
  EXPECT_EQ(Text(), "Letter 2");
  Ref<LogicUIBase> first = FindUI("UIExample");
  // The prefab path leads to the same screen as the short name. Letter 0 shows without any time
  // passing, in the object that was there before, and the number of forms stays at one.
  OpenUI("Assets/UIExample.prefab", Letter{.letter = 0});
  EXPECT_EQ(Text(), "Letter 0");
  EXPECT_EQ(FindUI("UIExample"), first.Get());
  EXPECT_EQ(App::State<engine::Forms>().All().size(), 1u);

  // Refilling a screen does not end it, so the task from the second request is still pending.
  // After the press the name is free at once, while the task is looked at only after some frames
  // have run.
  EXPECT_FALSE(closed.Done());
  Press("OnClickBackGround");
  EXPECT_FALSE(IsOpen("UIExample"));
  Play(0.2);
  EXPECT_TRUE(closed.Done());
  OpenUI("UIExample", Letter{.letter = 3});
  EXPECT_TRUE(Locked()) << "a new opening has data of its own";
  EXPECT_EQ(log.errors, errors);
}

// The same press is tried twice. Closed right after it, the screen drops its callback and two more
// seconds do not bring it back. Left open, it calls back exactly once and has closed itself by the
// end.
TEST_F(Screens, MayCloseWhileAnAnswerIsUnderWay) {
  int answered = 0;
  // The callback is tied to the lifetime of the app, not of the screen, so a count of 0 below is
  // due to the closed screen and not to an expired callback.
  const Letter letter{0, {app.Lifetime(), [&] { ++answered; }}};
  OpenUI("UIExample", letter);
  Play(0.2);
  OpenUI("UIExample", Letter{.letter = 1});
  Press("OnClickAnswer");
  Press("CloseSelf");
  Play(2);
  EXPECT_EQ(answered, 0);
  OpenUI("UIExample", letter);
  Play(0.2);
  Press("OnClickAnswer");
  Play(2);
  EXPECT_EQ(answered, 1);
  EXPECT_FALSE(IsOpen("UIExample"));
  EXPECT_EQ(log.errors, errors);
}

// CloseAll has to end three kinds of waiting: for data, behind a refused request, and for the
// template. The lock must go with them, or the next scene would start with its input blocked.
TEST_F(Screens, ThatStillWaitDoNotOpenOverTheNextScene) {
  OpenUI("UIExample", Letter{.letter = 2});
  OpenUI("UIExample", Letter{.letter = 10});  // refused, while the first request may still succeed
  Play(0.5);
  EXPECT_TRUE(IsOpen("UIExample") && Locked());
  CloseAll();
  EXPECT_FALSE(IsOpen("UIExample") || Locked());
  OpenUI("UIExample", Letter{.letter = 0});
  CloseAll();  // its template is on the way
  // Longer than letter 2 needs, which is there within 2.5 s in the first test, so a late answer
  // would have had time to show.
  Play(3);
  EXPECT_FALSE(FindUI("UIExample"));
  EXPECT_EQ(log.errors, errors);
}

// A refusal is tried with nothing open and then over an open screen. The first leaves neither a
// screen nor a lock and its task yields false; the second leaves the old text in place.
TEST_F(Screens, StayAsTheyAreWhenTheServerRefuses) {
  Task<bool> opened = OpenUI("UIExample", Letter{.letter = 10}).Opened();
  Play(0.5);
  EXPECT_FALSE(opened.Get() || IsOpen("UIExample") || Locked());
  OpenUI("UIExample", Letter{.letter = 0});
  Play(0.2);
  OpenUI("UIExample", Letter{.letter = 10});
  Play(0.5);
  EXPECT_EQ(Text(), "Letter 0");
  EXPECT_EQ(log.errors, errors) << "the player has been told";
}

TEST_F(Screens, AreRefusedOrReportedWhenOpenedWrongly) {
  // Each row gives a request, a part of the line it must log, and whether the screen opens all the
  // same. A missing parameter is reported but does not stop the screen, while one of a wrong type
  // does, and the report names the type that was passed.
  const struct {
    const char* screen;
    std::any parameter;
    const char* report;
    bool opens;
  } cases[] = {
      {"UINowhere", {}, "UINowhere 没有注册", false},
      {"UIExample", {}, "UIExample 参数不能为空 必须传递 UIExample", true},
      {"UIExample", 5, "UIExample 参数类型错误 需要参数:UIExample  实际传递:int", false},
      {"UIExample", std::string("5"), "实际传递:string", false},
      {"UIExample", Letter{.letter = -1}, "no such letter", false},  // its data cannot be had
      {"UIExample", Letter{.letter = 0}, "its root is no form", false},
  };
  for (auto& c : cases) {
    // Find looks through all lines kept so far. Three rows name UIExample in their reports, so old
    // lines must not answer for the current row.
    log.lines.clear();
    // Replaces the template by one whose root is a plain image. The change outlasts its round, so
    // this row has to stay last, and the template is written anew after the loop.
    if (std::string_view(c.report).starts_with("its root"))
      App::State<engine::Resources>().Write("ui/UIExample", "+Image");
    Task<bool> opened = OpenUI(c.screen, c.parameter).Opened();
    Play(0.5);
    EXPECT_TRUE(log.Find(c.report)) << c.report;
    EXPECT_EQ(opened.Get(), c.opens) << c.report;
    EXPECT_EQ(IsOpen(c.screen), c.opens) << c.report;
    EXPECT_FALSE(Locked()) << c.report;
    // The second row does open its screen. It has to be gone before the third, which expects the
    // name not to be open.
    DeleteUI(c.screen);
    app.Step(0.02);
  }
  // With a proper root the same name opens again, so neither the failed template nor the failed
  // request may be remembered.
  App::State<engine::Resources>().Write("ui/UIExample", "+UIExample\n  text\n");
  OpenUI("UIExample", Letter{});
  Play(0.2);
  EXPECT_EQ(Text(), "Letter 0") << "a failure is not for ever";
}

TEST_F(Screens, TheirGuideShowsTheExampleAsItIs) {
  // Reads the file unchanged, line ends included, because the comparison below is exact. The path
  // starts one level above the content folder.
  auto read = [](const std::string& path) {
    std::ifstream file(engine::ContentPath("../" + path));
    return std::string(std::istreambuf_iterator<char>(file), {});
  };
  const std::string guide = read("docs/screens.md");
  // The fences stand directly around the file's text, so the guide must hold each file from its
  // first character to its last. After a change to the example, the same text has to go into the
  // guide.
  for (const char* path : {"tests/ui/example_screen.h", "tests/ui/example_screen.cpp"})
    EXPECT_THAT(guide, HasSubstr("```cpp\n" + read(path) + "```"));
}

// Guards every screen there is: it opens with its sample parameter, logs no error, lacks no text, and closes.
TEST_F(PlayerScreens, AllOpenAndClose) {
  App::State<BuildSettings>().GM = true;  // the console opens only so
  OpenAllFunctions(run);
  // Without something to decompose or merge, those screens close at once.
  run.Grant({{301101, 1}, {247011, 3}});
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    if (screen->name == "UIBlindBox") continue;          // it is not on sale today; see tests/shop/
    if (screen->name == "UILimitedPacksList") continue;  // nor is a limited gift; see tests/offers/
    if (screen->name == "UIFestivalActivity") continue;  // no festival runs today; see tests/activities/
    SCOPED_TRACE(screen->name);
    // Counted anew for each screen, so that an error is blamed on the screen that logged it and
    // not on all that follow.
    const int before = run.log.errors;
    Task<bool> opened = OpenUI(screen->name, screen->sample()).Opened();
    run.Play(3);
    EXPECT_TRUE(opened.Done() && opened.Get());
    // NoKey is the mark that a lookup puts before a key without a text, so finding it in a label
    // means that a dictionary entry is missing.
    EXPECT_THAT(run.Texts(screen->name), Each(Not(HasSubstr("<NoKey>"))));
    // A screen may have closed itself during the three seconds, and then there is nothing left to
    // close.
    if (auto* open = FindUI(screen->name)) open->CloseSelf();
    run.Play(0.2);
    EXPECT_FALSE(IsOpen(screen->name));
    EXPECT_EQ(run.log.errors, before) << run.log.lines.back().text;
    CloseAll();  // what it has opened itself
    run.Play(0.2);
  }
}

// Opens each registered screen with its sample parameter and hands its object to the search for
// windows that the key would miss. The names that come back appear in the failure, next to that of
// the screen.
TEST_F(PlayerScreens, TheBackKeyClosesAWindowInsideAScreenFirst) {
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    if (screen->name == "UIGuide") continue;   // the key does nothing during a lesson
    if (screen->name == "UIBattle") continue;  // see tests/battle/ui/
    OpenUI(screen->name, screen->sample());
    run.Play(0.5);
    // A screen that is not up after half a second has no object to search.
    if (auto* open = FindUI(screen->name))
      EXPECT_THAT(WindowsThatMissTheBackKey(open->object()), testing::IsEmpty()) << screen->name;
    CloseAll();
    run.Play(0.2);
  }
}

// What a player reads and sees on a screen, without the times that run down, and how large its windows are.
static std::multiset<std::string> FaceOf(const Object& screen) {
  // Searched for anywhere in a label, and a hit leaves out the whole label: both "Ends in 3h" and
  // "12:05" go. "5 stars" stays, because the letter s has to end the word. Static, so that the
  // pattern is compiled once and not for every screen.
  static const std::regex time("[0-9]+ ?(d|h|min|m|s)\\b|[0-9]+:[0-9]{2}");
  // A multiset, because list cells often share name and text: three equal cells that become two
  // are a difference as well.
  std::multiset<std::string> face;
  screen.EachBelow([&](const Object& o) {
    if (!o.Active()) return false;
    const auto* label = o.Find<engine::Label>();
    const auto* image = o.Find<engine::Image>();
    if (label && !label->text.empty() && !std::regex_search(label->text, time))
      face.insert(o.name + " '" + label->text + "'");
    // Greyness is part of the entry, so a button that turns grey after the first frame shows up as
    // a change.
    if (image) face.insert(o.name + " " + image->sprite.name + (image->grey ? " grey" : ""));
    if (o.Find<TabletWindow>()) face.insert(o.name + " " + o.Size().ToText());
    return true;
  });
  return face;
}

// Answers take a while, as on a phone. What a screen needs of them it reads before it opens.
TEST_F(PlayerScreens, TheFirstFrameShowsWhatStays) {
  // They say one thing after the other, or are built over several frames.
  constexpr std::string_view kSlow[] = {"UIBuffInfo", "UIHandbook", "UIMain"};
  // The method takes the face of a screen in the first frame it exists, lets the delayed answers
  // arrive, and takes it again. Whatever differs was shown too early or filled in too late.
  OpenAllFunctions(run);
  // The wait between the two faces is 0.25 s, so even two answers asked for one after the other
  // would arrive within it.
  run.link->delay = 0.1;
  for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
    if (std::ranges::count(kSlow, screen->name)) continue;
    OpenUI(screen->name, screen->sample());
    // Goes frame by frame and stops at the first one with an object, since a longer step would
    // miss the very frame in question. After 60 frames the screen is passed over.
    for (int frame = 0; frame < 60 && !FindUI(screen->name); ++frame) run.app.StepFrame();
    // Kept as a Ref because the screen may close itself during the wait. The second check of it
    // relies on the Ref turning null then.
    const Ref<Object> open =
        FindUI(screen->name) ? Ref<Object>(FindUI(screen->name)->object()) : Ref<Object>();
    if (!open) continue;
    const auto first = FaceOf(*open);
    run.Play(0.25, 0.05);
    if (open) {
      std::vector<std::string> differing;
      // Lists what disappeared as well as what was added, so a text that changed gives two
      // entries. The algorithm needs sorted input, which a multiset gives.
      std::ranges::set_symmetric_difference(first, FaceOf(*open), std::back_inserter(differing));
      EXPECT_THAT(differing, testing::IsEmpty()) << screen->name;
    }
    CloseAll();
    run.Play(0.2);
  }
}

// SHOTS=/tmp/shots ./check 'PlayerScreens.Pictures' saves one of every screen in three languages there,
// SCREEN=UIEmail only those of that screen.
TEST_F(PlayerScreens, Pictures) {
  // Null when the variable is not set, and then no screen is left out.
  const char* only = std::getenv("SCREEN");
  if (!WantsShots()) GTEST_SKIP();
  // The width of 750 is the one at which the tablet test below expects windows at their plain
  // size.
  engine::Snapshot picture(750, 1334);
  for (auto language :
       {engine::Language::English, engine::Language::ChineseSimplified, engine::Language::Arabic}) {
    // The language has to be set before the dictionaries are loaded, since loading fills in the
    // texts of the current one.
    App::State<engine::Localization>().SetCurrent(language);
    LoadDictionaries();
    for (auto* screen = UISystemRegist::First(); screen; screen = screen->next) {
      if (only && screen->name != only) continue;
      OpenUI(screen->name, screen->sample());
      run.Play(2);
      // The language is part of the file name, or the three rounds would overwrite each other's
      // pictures.
      picture.Save(ShotFile(std::string(screen->name) + "_" + std::string(engine::NameOf(language))));
      CloseAll();
      run.Play(0.2);
    }
  }
}

// ---- updates, and all screens together

namespace {

struct DataUITicking {};
using ControllerUITicking = EmptyController<DataUITicking>;
// Written by the screen's updates and read by the test, which does not hold the screen itself. It
// outlives a test, so it has to be cleared before use.
std::string ticks;

}  // namespace
// Leaves one letter for each update it gets: g for scaled time that moves, a dash for scaled time
// that stands still, r for real time and 1 for the tick of a second. The order of the letters is
// the order of the calls.
class UITicking : public UIDisplay<DataUITicking> {
 public:
  bool IsEnableUpdateEveryFrame() override { return true; }
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdateScaleEveryFrame(float seconds) override { ticks += seconds > 0 ? "g" : "-"; }
  void OnUpdateEveryFrame(float seconds) override {
    ticks += "r";
    // Lets a test choose whether the update fails: a step of 0.1 passes and one of 0.5 throws. The
    // letter has been written by then.
    if (seconds > 0.4f) throw std::runtime_error("too slow");
  }
  void OnUpdate1S(float) override { ticks += "1"; }
  DESCRIBE()
};
SCREEN(UITicking);

// The button that asks for it may stand on a window that covers it.
TEST_F(Screens, AnOpenOneComesToTheFrontWhenItIsAskedForAgain) {
  // Names the two uppermost screens, the one in front last.
  const auto shown = [] { return ClientEntry::LogicUI()->GetTop2ActiveUIName(); };
  OpenUI("UIExample", Letter{});
  Play(0.3);
  OpenUI("UITicking");
  Play(0.3);
  EXPECT_EQ(shown(), "UIExample|UITicking");
  OpenUI("UIExample", Letter{});
  Play(0.3);
  EXPECT_EQ(shown(), "UITicking|UIExample");
  // The list of names and the order in the scene must agree, because siblings with a higher index
  // are drawn later and so cover the others.
  EXPECT_GT(FindUI("UIExample")->object().SiblingIndex(), FindUI("UITicking")->object().SiblingIndex());
}

TEST_F(Screens, AFailingUpdateClosesItsScreen) {
  ticks.clear();
  OpenUI("UITicking");
  OpenUI("UIExample", Letter{});
  Play(0.3);
  // The tick of a second comes first, and then in every frame the scaled update before the real
  // one.
  EXPECT_THAT(ticks, HasSubstr("1grgr"));
  app.speed = 0;
  ticks.clear();
  app.Step(0.1);
  // With speed 0 a single frame still calls both updates, the scaled one with no time in it. No 1
  // appears, as less than a second has passed since the last.
  EXPECT_EQ(ticks, "-r");
  EXPECT_EQ(ClientEntry::LogicUI()->GetTop2ActiveUIName(), "UITicking|UIExample");
  // Half a second of real time is over the limit of 0.4, so the update throws. The log names
  // screen and reason, and the screen in front, which did nothing wrong, stays open.
  app.Step(0.5);
  EXPECT_TRUE(log.Find("UI UITicking OnUpdate 发生严重错误:too slow ,自动关闭"));
  EXPECT_EQ(ClientEntry::LogicUI()->GetTop2ActiveUIName(), "UIExample");
}

TEST_F(Screens, PopUpsAreMovedBackOntoTheScreen) {
  Object& canvas = App::State<engine::Scene>().interface();
  // Positions count from the middle of the canvas, so half its size is the distance to its edges.
  const Vec2 edge = canvas.Size() / 2;
  const struct {
    // In the second row the panel's middle lies on the lower right corner, so it moves in by half
    // its size, 100 to the left and 50 up. In the third, half of its left half sticks out and only
    // x changes. A panel wider than the canvas cannot fit and stays put.
    Vec2 size, at, moved;
  } cases[] = {{{200, 100}, {0, 0}, {0, 0}},
               {{200, 100}, {edge.x, -edge.y}, {edge.x - 100, 50 - edge.y}},
               {{200, 100}, {-edge.x + 50, 20}, {100 - edge.x, 20}},
               {{5000, 100}, {90, 0}, {90, 0}}};
  for (auto& c : cases) {
    Object& panel = Object::New("panel", &canvas);
    panel.SetSize(c.size);
    panel.SetPosition(c.at);
    ScreenAdapt(panel);
    EXPECT_EQ(panel.Position(), c.moved) << c.at.x;
  }
}

TEST_F(Screens, WindowsGrowOnTabletsAsFarAsThereIsRoom) {
  // At 750 pixels nothing grows. At 1000 a low window grows most, one of 1040 less, and one of
  // 1300 not at all. Moving the 1040 window down by 90 takes away the room below it, so it keeps
  // its size too.
  const struct {
    int display;  // pixels in width, of 1334 in height
    float height, at;
    float least, most;  // scale
  } cases[] = {{750, 400, 0, 1, 1},
               {1000, 400, 0, 1.2f, 1.3f},
               {1000, 1040, 0, 1.1f, 1.2f},
               {1000, 1040, -90, 1, 1},
               {1000, 1300, 0, 1, 1}};
  for (auto& c : cases) {
    App::State<engine::Screen>().Resize(c.display, 1334);
    Object& window = Object::New("window", &App::State<engine::Scene>().interface());
    window.SetSize({690, c.height});
    window.SetPosition({0, c.at});
    window.Add<TabletWindow>();
    Object& inner = Object::New("inner", &window);
    inner.Add<TabletWindow>();
    app.Step(0.1);
    EXPECT_GE(window.Scale().y, c.least) << c.height;
    EXPECT_LE(window.Scale().y, c.most) << c.height;
    // Both carry the component, yet the inner one may not grow a second time on top of what it
    // gets from its parent.
    EXPECT_EQ(inner.Scale(), window.Scale());
  }
}

TEST_F(Screens, CollidersOfAScreenArePickedWhereTheyAreSeen) {
  Object& cell = Object::New("cell", &App::State<engine::Scene>().interface());
  cell.SetSize({60, 60});
  cell.SetPosition({100, 200});
  // The collider is given no size of its own and has to take that of the cell. The first point
  // picked lies 25 to the side of the cell's middle and 20 below it, within the half size of 30.
  cell.Add<UIBox2dCollider>();
  auto& mark = cell.Add<ObjectColider>();
  mark.ObjectColiderType = ColiderType::ActorHitInUI;
  Play(0.2);
  EXPECT_EQ(Utils::RayHit::GetRayObjectColider({125, 180}, ColiderType::ActorHitInUI), &mark);
  EXPECT_FALSE(Utils::RayHit::GetRayObjectColider({1, 2}, ColiderType::ActorHitInUI));
}

// ---- the common pop-ups

TEST_F(Screens, QuestionsWaitForTheirTurn) {
  // Needed for the button labels and for the second question, whose content is a key.
  LoadDictionaries();
  std::string answers;
  auto say = [&](const char* what) {
    return Action<>(app.Lifetime(), [&answers, what] { answers += what; });
  };
  OpenMsgBox({.OnOkEvent = say("a"), .OnCancelEvent = say("b"), .title = "First", .content = "a\\nb"});
  OpenMsgBox({.OnOkEvent = say("c"), .content = "Notification_Error", .language = true, .onlyOK = true});
  // Asks another question from within its own answer, while the box is still busy with the press.
  // That one must neither be lost nor answered by the same press.
  OpenMsgBox({.OnOkEvent = {app.Lifetime(),
                            [&] {
                              answers += "d";
                              OpenMsgBox(
                                  {.OnCancelEvent = say("e"), .content = "Fifth", .cancelLabel = "No"});
                            }},
              .content = "Third"});
  Play(0.5);
  // The second and third questions are waiting and must not show through. The backslash and the n
  // stay two characters in the text.
  EXPECT_THAT(PlayerRun::Texts("UIMessageBox"), ElementsAre("a\\nb", "First", "OK", "Cancel"));
  OpenUI("UIExample", Letter{});  // does not cover the question
  Play(0.5);
  Press("OnClickCancel");
  Play(0.5);
  EXPECT_THAT(PlayerRun::Texts("UIMessageBox"),
              ElementsAre("Something went wrong. The game has to close.", "OK"));
  // The second question has no Cancel. A press beside it ends it without running its OK action,
  // which is why there is no c in the answers.
  Press("OnClickBackGround");
  Play(0.5);
  Press("OnClickOk");
  Play(0.5);
  EXPECT_THAT(PlayerRun::Texts("UIMessageBox"), ElementsAre("Fifth", "OK", "No"));
  Press("OnClickCancel");
  Play(0.5);
  // One letter for each question whose action ran: cancelled, confirmed, cancelled.
  EXPECT_EQ(answers, "bde");
  EXPECT_FALSE(IsOpen("UIMessageBox"));

  // The event alone has to bring up a question, and confirming it asks the app to quit.
  engine::Fire(DataBroken{"a scene"});
  Play(0.5);
  Press("OnClickOk");
  EXPECT_EQ(app.wish, App::Wish::Quit);
}

TEST_F(Screens, AQuestionIsNotRepeatedBeforeItsAnswer) {
  int answers = 0;
  // A std::function rather than a plain lambda, because the answer calls it by name. Both live
  // until the end of the test, so capturing by reference holds.
  std::function<void()> ask = [&] {
    const auto answer = [&] {
      if (++answers == 1) ask();  // as after a second failure
    };
    OpenMsgBox({.OnOkEvent = {app.Lifetime(), answer}, .content = "Again?", .mustAnswer = true});
  };
  // Asked three times without an answer, the question must stay a single box.
  for (int renewed = 0; renewed < 3; ++renewed) {
    ask();
    Play(0.5);
  }
  // The first OK asks again from within the answer, and this time it must show, since the earlier
  // one has been answered. The second OK ends it. Two answers and no box left prove that the
  // repeats were not queued.
  Press("OnClickOk");
  Play(0.5);
  Press("OnClickOk");
  Play(0.5);
  EXPECT_EQ(answers, 2);
  EXPECT_FALSE(IsOpen("UIMessageBox"));
}

TEST_F(Screens, ToastsCoverOneAnotherAndLetTouchesThrough) {
  app.speed = 0;  // in a paused battle, too
  OpenUITips("one", false);
  OpenUITips("two", false);
  EXPECT_FALSE(Locked());
  OpenUI("UIExample", Letter{});
  Play(1);
  // Compares the layers that hold the two screens, not the screens themselves, so the order does
  // not depend on which opened last.
  EXPECT_GT(FindUI("UITips")->object().parent()->SiblingIndex(),
            FindUI("UIExample")->object().parent()->SiblingIndex())
      << "above a screen that opened later";
  for (int times = 0; times < 2; ++times) OpenUITips("three", false);
  Play(0.8);
  std::vector<engine::Rect> places;
  for (auto* label : FindUI("UITips")->object().AllBelow<engine::Label>(false))
    places.push_back(label->object().parent()->WorldRect());
  // Equal texts are not merged: one, two and twice three.
  ASSERT_EQ(places.size(), 4u);
  for (const engine::Rect& place : places) EXPECT_TRUE(places.back().Has(place.mid)) << "on one another";
  // The first two toasts are 3 s old now and gone, the last two are 2 s old and still there. One
  // more second ends these as well, although the speed of the game is 0.
  Play(1.2);
  EXPECT_THAT(PlayerRun::Texts("UITips"), ElementsAre("three", "three"));
  Press("OnClickBackGround");  // of the screen below
  EXPECT_FALSE(IsOpen("UIExample"));
  Play(1);
  EXPECT_THAT(PlayerRun::Texts("UITips"), ElementsAre());
}

TEST_F(Screens, TapsSparkleForASecond) {
  auto& input = App::State<engine::Input>();
  auto& taps = *App::State<engine::Scene>().interface().FindBelow<TabFx>();
  // Lists where effects are showing at the moment, which must be exactly the points touched.
  auto shown = [&] {
    std::vector<Vec2> places;
    for (auto* effect : taps.object().AllBelow<engine::Skeleton>(false))
      places.push_back(effect->object().Position());
    return places;
  };
  app.speed = 0;
  app.Step(0.1);
  input.Touched(0, {100, 200}, engine::Touch::kBegan);
  // A second finger gets a sparkle of its own and does not move the first.
  input.Touched(1, {-50, 0}, engine::Touch::kBegan);
  // Both still show after 0.9 s and are gone after 1.3 s, in real time, as the game stands still.
  Play(0.9);
  EXPECT_THAT(shown(), ElementsAre(Vec2{100, 200}, Vec2{-50, 0}));
  Play(0.4);
  EXPECT_THAT(shown(), ElementsAre());
  EXPECT_EQ(log.errors, errors);
}
