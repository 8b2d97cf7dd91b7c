// Settings, events, procedures and texts.
#include <gtest/gtest.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>

#include "app/data_folder.h"
#include "engine/core/content.h"
#include "engine/core/log_book.h"
#include "engine/services/events.h"
#include "engine/services/localization.h"
#include "engine/services/procedures.h"
#include "engine/services/settings.h"

using namespace engine;

// A child process saves and is killed, then the parent opens the same folder. SIGKILL lets no
// destructor run, so what the parent finds was put there by Save() alone.
TEST(Settings, SavedValuesSurviveAKill) {
  DataFolder folder;
  const std::string& data = folder.path;
  // Forked before the parent has an App, so the two share nothing but the folder.
  const pid_t child = fork();
  if (child == 0) {
    App app({.data = data});
    auto& settings = App::State<Settings>();
    // The values are chosen to be hard to write as text: a fraction that is not exact in binary,
    // quotes and a letter beyond ASCII, and a number too large for 32 bits.
    settings.Set("volume", 0.1f);
    settings.Set("name", "Zoë \"Z\"");
    settings.Set("gems", int64_t(1) << 60);
    settings.Set("vibrate", false);
    settings.Save();
    // Set after Save(), so it lives in memory only and must be lost.
    settings.Set("name", "never saved");
    raise(SIGKILL);
  }
  // Besides waiting for the files, this clears away the dead child, whose process id would
  // otherwise still count as taken.
  waitpid(child, nullptr, 0);
  App app({.data = data});
  // Half-written files carry the process id of their writer. One is named after the dead child and
  // one after this process.
  const std::string left = "/settings.json." + std::to_string(child) + ".new",
                    written = "/settings.json." + std::to_string(getpid()) + ".new";
  for (auto& half : {left, written}) WriteFile(data + half, "{");
  // Deletes the file whose writer is gone and leaves the other, which might still be in use.
  RemoveHalfWritten();
  EXPECT_FALSE(ReadFile(data + left));
  EXPECT_TRUE(ReadFile(data + written)) << "its writer lives";
  auto& settings = App::State<Settings>();
  EXPECT_EQ(settings.Get("volume", 1.0f), 0.1f);
  EXPECT_EQ(settings.Get("name", ""), "Zoë \"Z\"");
  EXPECT_EQ(settings.Get<int64_t>("gems"), int64_t(1) << 60);
  EXPECT_FALSE(settings.Get("vibrate", true));
  EXPECT_EQ(settings.Get("name", 7), 7);  // another kind
  EXPECT_FALSE(settings.Has("music"));
}

// There is no Save() here: the values reach the disk when the App ends with its block.
TEST(Settings, TheEndOfTheRunSavesAndSecretsArePrivate) {
  DataFolder folder;
  const std::string& data = folder.path;
  {
    App app({.data = data});
    App::State<Settings>().Set("level", 3);
    App::State<Secrets>().Set("token", "abc");
  }
  struct stat info;
  ASSERT_EQ(stat((data + "/secrets.json").c_str(), &info), 0);
  // Read and write for the owner, nothing for the group or others.
  EXPECT_EQ(info.st_mode & 0777, 0600u);
  // Cut off before the closing quote and brace, as after a broken write.
  WriteFile(data + "/secrets.json", "{\"token\":\"abc");
  App app({.data = data});
  EXPECT_EQ(App::State<Settings>().Get("level", 0), 3);
  // Set before the secrets are first asked for in this App, since finding the broken file is
  // logged.
  App::State<LogBook>().quiet = true;
  EXPECT_EQ(App::State<Secrets>().Get("token", ""), "abc") << "from the backup";
  EXPECT_TRUE(App::State<LogBook>().Find("secrets.json"));
  // The log names the file but must not quote what is in it.
  EXPECT_FALSE(App::State<LogBook>().Find("abc"));
}

TEST(Events, ArriveInTheNextStepInTheOrderFired) {
  struct Coins {
    int count;
  };
  struct Wave {
    std::string name;
  };
  // Being Living, it can be tied to its subscriptions, which end when it does.
  struct Listener : Living {
    std::string heard;
    void OnCoins(const Coins& c) {
      heard += std::to_string(c.count) + " ";
      // Fired while events are being delivered, so it must wait for the following step. Without
      // that rule, handlers that answer each other could keep one step going forever.
      if (c.count == 1) Fire(Coins{3});
    }
    void OnWave(const Wave& w) { heard += w.name + " "; }
  };
  App app;
  auto listener = MakeOwn<Listener>();
  auto& l = *listener;
  EventOf<Coins>().Add(&l, &Listener::OnCoins);
  EventOf<Wave>().Add(&l, &Listener::OnWave);
  // Events of two types are mixed on purpose: the order holds across types, giving "1 boss 2" and
  // not both coins first.
  Fire(Coins{1});
  Fire(Wave{"boss"});
  Fire(Coins{2});
  EXPECT_EQ(l.heard, "");
  app.Step(0.02);
  EXPECT_EQ(l.heard, "1 boss 2 ");
  app.Step(0.02);
  EXPECT_EQ(l.heard, "1 boss 2 3 ");
  // The event is still waiting when its listener dies. The step must not call the dead listener,
  // and must remove its entry from the list.
  Fire(Coins{4});
  listener.reset();
  app.Step(0.02);
  EXPECT_TRUE(EventOf<Coins>().Empty());
}

namespace {

// Shared by all the procedures below, so that their calls appear in one order; the test clears it
// between its stages.
std::string trace;
// The letter makes each instance a type of its own and marks its entries in the trace, such as
// "Minit".
template <char kName>
struct Traced : Procedure {
  void Note(const char* what) { trace += std::string(1, kName) + what + " "; }
  void OnInit() override { Note("init"); }
  void OnEnter() override { Note("enter"); }
  void OnUpdate() override { Note("update"); }
  void OnLeave(bool is_shutdown) override { Note(is_shutdown ? "end" : "leave"); }
  void OnDestroy() override { Note("destroy"); }
};
struct Main : Traced<'M'> {};
struct Load : Traced<'L'> {
  void OnEnter() override {
    // Asks for the change before noting "enter". The trace has "Lenter" before "Lleave", so a
    // change asked for inside OnEnter waits until OnEnter has returned.
    App::State<Procedures>().Change<Main>();
    Note("enter");
  }
};
struct Starting : Traced<'S'> {
  ProcedureType next = &typeid(Load);
  void OnUpdate() override {
    // Outside OnEnter the change happens within the call: the next procedure has been entered
    // before "update" is noted.
    App::State<Procedures>().Change(next);
    Note("update");
  }
};

}  // namespace

TEST(Procedures, ChangeAtOnceAndInsideEnterRightAfterIt) {
  trace.clear();
  {
    App app;
    auto& procedures = App::State<Procedures>();
    // All three are set up in the order given, and then the first is entered.
    procedures.Start<Starting, Load, Main>();
    EXPECT_EQ(trace, "Sinit Linit Minit Senter ");
    trace.clear();
    app.Step(0.02);
    // One step runs through the whole chain: Starting leaves, Load enters and at once gives way to
    // Main, and only then does the update of Starting finish.
    EXPECT_EQ(trace, "Sleave Lenter Lleave Menter Supdate ");
    EXPECT_TRUE(dynamic_cast<Main*>(procedures.Current()));
    EXPECT_THROW(procedures.Change(nullptr), Missing);
    trace.clear();
    app.Step(0.02);
  }
  // Checked after the block because the end of the App writes the last entries: the current
  // procedure is left with is_shutdown true, then all are destroyed in the order they were set up.
  EXPECT_EQ(trace, "Mupdate Mend Sdestroy Ldestroy Mdestroy ");
}

TEST(Localization, TextsAreFilledAndFallBackToEnglish) {
  App app;
  auto& texts = App::State<Localization>();
  EXPECT_TRUE(texts.Add("Wave", "Wave {0} of {1}"));
  EXPECT_TRUE(texts.Add("Shop", "Shop"));
  // A key that is already there keeps its first text, and false says so.
  EXPECT_FALSE(texts.Add("Shop", "Store"));
  texts.SetCurrent(FromText<Language>("ChineseSimplified"));
  // Goes into the language that is current by now, where the key is new, so it does not collide
  // with the English one.
  EXPECT_TRUE(texts.Add("Wave", "第{0}波"));
  Language heard{};
  EventOf<LanguageChanged>().Add(app.Lifetime(), [&](const LanguageChanged& c) { heard = c.to; });
  // The change of language is announced like other events, in the next step.
  app.Step(0.02);
  EXPECT_EQ(heard, Language::ChineseSimplified);
  // The Chinese text has no {1}, so the second value is left out.
  EXPECT_EQ(texts.Get("Wave", 3, "9"), "第3波");
  EXPECT_EQ(texts.Raw("Wave"), "第{0}波");
  EXPECT_EQ(texts.Get("Shop"), "Shop");
  // An unknown key is shown with a mark in front instead of an empty text.
  EXPECT_EQ(texts.Get("Nope", 1), "<NoKey>Nope");

  // For Chinese the script decides if it is given, otherwise the region: TW and HK mean
  // traditional. "eno" must not pass for English just because it begins with "en".
  const std::pair<const char*, Language> codes[] = {{"zh_TW.UTF-8", Language::ChineseTraditional},
                                                    {"zh-Hans-CN", Language::ChineseSimplified},
                                                    {"zh_HK", Language::ChineseTraditional},
                                                    {"zh-Hant-TW", Language::ChineseTraditional},
                                                    {"ja_JP.UTF-8", Language::Japanese},
                                                    {"ko", Language::Korean},
                                                    {"eno", Language::Unspecified},
                                                    {"C", Language::Unspecified}};
  for (auto& [code, language] : codes) EXPECT_EQ(LanguageOf(code), language) << code;
}

// Traditional falls back to simplified before English, while Korean goes straight to English.
TEST(Localization, TraditionalChineseFallsBackToSimplified) {
  App app;
  auto& texts = App::State<Localization>();
  texts.Add(Language::English, "gate", "Gate");
  texts.Add(Language::ChineseSimplified, "gate", "门");
  texts.SetCurrent(Language::ChineseTraditional);
  EXPECT_EQ(texts.Raw("gate"), "门");
  texts.SetCurrent(Language::Korean);
  EXPECT_EQ(texts.Raw("gate"), "Gate");
}
