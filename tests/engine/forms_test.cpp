// Loads, forms, entities and scenes: everything arrives in a later step, and whoever asked hears how it went.
#include "engine/services/forms.h"

#include <gmock/gmock.h>

#include "engine/assets/resources.h"
#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/services/entities.h"
#include "engine/services/scenes.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Forms and entities are made from text by class name, so a test cannot hand them a place to
// report to; they all write here, in the order of their calls. The fixture empties it before each
// test.
std::vector<std::string> heard;

class UIProbe : public Form {
 public:
  std::string closes;  // the hook in which it closes itself
  // The hook is noted before the form closes itself, so the list shows "init" and then "close",
  // not the reverse.
  void Say(const std::string& hook) {
    heard.push_back(hook);
    if (hook == closes) Close();
  }
  void OnInit(const std::any& data) override {
    // Given a pointer, any_cast returns null on another type instead of throwing, so a form opened
    // without data simply never closes itself.
    if (auto* text = std::any_cast<std::string>(&data)) closes = *text;
    Say("init");
  }
  void OnCreate() override { Say("create"); }
  void OnOpen(const std::any&) override { Say("open"); }
  void OnClose(bool shutdown) override { heard.push_back(shutdown ? "shutdown" : "close"); }
  void CloseSelf() { Close(); }
  DESCRIBE()
  ACTIONS(CloseSelf)
};
class Spark : public Entity {
 public:
  int power = 0;
  // This any_cast throws on anything but an int, so whoever shows a Spark must pass one. It adds
  // to the power from the prefab: 3 in the text and 4 as data give 7.
  void OnShow(const std::any& data) override { power += std::any_cast<int>(data); }
  void OnHide(bool) override { heard.push_back("hide " + std::to_string(id())); }
  void OnRecycle() override { heard.push_back("recycle"); }
  DESCRIBE(power)
};
REGISTER(UIProbe);
REGISTER(Spark);

// The App must stay the first member: the references below are taken from it, and members are
// initialised in the order of their declaration.
struct Services : testing::Test {
  App app;
  Resources& store = App::State<Resources>();
  Forms& forms = App::State<Forms>();
  Entities& entities = App::State<Entities>();
  Services() {
    App::State<LogBook>().quiet = true;
    heard.clear();
    store.Write("ui/UIProbe", "+UIProbe\n  - Back\n    - Close 80x80 onClick=CloseSelf\n");
    store.Write("effect/Spark", "+Spark power=3 1x1\n");
  }
};

// Load and name are taken by value because the coroutine outlives the call that started it;
// references to the caller's temporaries would dangle after the first wait.
Task<> Hear(Owner, Task<Prefab> load, std::string name) {
  const Prefab prefab = co_await load;
  heard.push_back(name + (prefab ? "" : " fails"));
}

}  // namespace

TEST_F(Services, LoadsArriveLaterByPriorityAndOrderAndEndWithTheirOwner) {
  Object& owner = Object::New("owner");
  Spawn(Hear(app.Lifetime(), store.Load(app.Lifetime(), "effect/Spark"), "first"));
  // The waiter belongs to the app but the load to an object that is destroyed before the step.
  // Neither "ended" nor "ended fails" is heard: such a load is dropped, not failed.
  Spawn(Hear(app.Lifetime(), store.Load(owner, "effect/Spark"), "ended"));
  Spawn(Hear(app.Lifetime(), store.Load(app.Lifetime(), "Nothing"), "second"));
  // Asked for last but with priority 100, it is heard first; the other two keep the order in which
  // they were asked for.
  Spawn(Hear(app.Lifetime(), store.Load(app.Lifetime(), "Spark.prefab", 100), "table"));
  owner.DestroyNow();
  EXPECT_THAT(heard, IsEmpty());
  app.Step(0.02);
  EXPECT_THAT(heard, ElementsAre("table", "first", "second fails"));

  // The same missing asset is asked for a second time, and the count of errors must stay at one.
  Finish(store.Load(app.Lifetime(), "Nothing"));
  EXPECT_EQ(App::State<LogBook>().errors, 1) << "logged once";
  // Where a load would fail, Visible still gives a prefab that can be placed, in the size asked
  // for.
  Prefab tile = store.Visible("Nothing", {2, 3});
  EXPECT_EQ(tile.New().Size(), (Vec2{2, 3}));
  EXPECT_EQ(Finish(store.LoadText(app.Lifetime(), "Nothing")), nullptr);

  // As long as held refers to the prefab it counts as used, so DropUnused must keep it and Get
  // must return the same root.
  Prefab held = store.Get("Spark");
  store.DropUnused();
  EXPECT_EQ(store.Get("Spark").root, held.root);
}

TEST_F(Services, AFormOpensLaterAndClosesAtOnce) {
  Ref<Form> told;
  forms.Opened.Add(app.Lifetime(), [&](const std::string& asset, const Ref<Form>& form) {
    heard.push_back(asset);
    told = form;
  });
  auto opening = forms.Open("ui/UIProbe.prefab", {}, "Top");
  // Opening has only begun: the form counts as loading and cannot be found yet. The path with
  // folder and ending and the bare name mean the same form.
  EXPECT_TRUE(forms.IsLoading("UIProbe") && !forms.Find("UIProbe"));
  Ref<Form> form = Finish(opening.form);
  // The form has had all three hooks, but Opened is not raised yet; its listener adds the asset's
  // name only in the next step.
  EXPECT_THAT(heard, ElementsAre("init", "create", "open"));
  app.Step(0.02);
  EXPECT_EQ(heard.back(), "ui/UIProbe");
  EXPECT_EQ(told, form);
  EXPECT_EQ(form->object().Child("Back")->Size(), App::State<Scene>().interface().Size());

  // The same asset may be open twice. In lists the older form first, and Top is the last of them.
  Ref<Form> second = Finish(forms.Open("UIProbe", {}, "Top").form);
  EXPECT_THAT(forms.In("Top"), ElementsAre(form.Get(), second.Get()));
  EXPECT_EQ(forms.Top("Top"), second.Get());
  // The wait goes by serial, not by Ref, since the Ref becomes empty once the form is gone.
  Task<> closed = forms.Closed(second->serial());
  second->Close();
  // Closing takes the form out of its group at once, while its object lives on, inactive, until
  // the step ends.
  EXPECT_EQ(forms.Top("Top"), form.Get());
  EXPECT_TRUE(second && !second->object().Active()) << "readable to the end of the step";
  app.Step(0.02);
  EXPECT_FALSE(second);
  EXPECT_TRUE(closed.Done());
}

// Each row names the hook in which the form closes itself and the hooks that may then run. Closing
// in "init" must skip "create" and "open", and a form that never came about has no hooks, not even
// "close".
TEST_F(Services, AFormMayCloseWhileItOpensOrFail) {
  const struct {
    const char *asset, *closes;
    std::vector<std::string> hooks;
  } cases[] = {
      {"UIProbe", "init", {"init", "close"}},
      {"UIProbe", "create", {"init", "create", "close"}},
      {"UIProbe", "open", {"init", "create", "open", "close"}},
      {"UINowhere", "", {}},
      {"effect/Spark", "", {}},  // no form
  };
  for (auto& c : cases) {
    heard.clear();
    auto opening = forms.Open(c.asset, std::string(c.closes));
    // Closed is asked for whatever becomes of the opening. It has to finish for failed ones too,
    // or a caller waiting for the end would hang.
    Task<> closed = forms.Closed(opening.serial);
    EXPECT_FALSE(Finish(opening.form)) << c.closes;
    EXPECT_EQ(heard, c.hooks);
    EXPECT_THAT(forms.All(), IsEmpty());
    app.Step(0.02);
    EXPECT_TRUE(closed.Done());
  }
  heard.clear();
  auto opening = forms.Open("UIProbe");
  // Closed by serial before its prefab has arrived, the form must leave no trace: no hook runs and
  // nothing is left below the interface.
  forms.Close(opening.serial);
  EXPECT_FALSE(Finish(opening.form));
  app.Step(0.02);
  EXPECT_THAT(heard, IsEmpty());
  EXPECT_THAT(App::State<Scene>().interface().AllBelow<Form>(), IsEmpty());
}

TEST_F(Services, HandlersOfAFormAreChecked) {
  // Close is in the third line of this text and B in the fourth, which are the numbers in the
  // faults. The correct CloseSelf beside the misspelt one is not reported.
  store.Write(
      "ui/UIProbe",
      "+UIProbe\n  - Back\n    - Close 80x80 onClick=[CloseSelf CloseSlf]\n    - B onClick=CloseSelf(3)\n");
  Finish(forms.Open("UIProbe").form);
  EXPECT_THAT(store.faults, ElementsAre("ui/UIProbe.prefab:3: nothing above 'Close' has a handler CloseSlf",
                                        "ui/UIProbe.prefab:4: CloseSelf takes no value"));
}

TEST_F(Services, GroupsOfFormsLieByDepth) {
  auto order = [] {
    std::vector<std::string> names;
    for (auto& o : App::State<Scene>().interface().children()) names.push_back(o->name);
    return names;
  };
  // Loading is a plain object, not a group, and stays behind all groups, even one of depth
  // INT32_MAX.
  Object::New("Loading", &App::State<Scene>().interface());
  forms.SetDepth("Normal", 5);
  EXPECT_THAT(order(), ElementsAre("Top", "System", "Normal", "Loading"));
  forms.SetDepth("System", INT32_MAX);
  // Top now has the same depth as Normal and goes behind it: among equals, the one set later comes
  // last.
  forms.SetDepth("Top", 5);
  EXPECT_THAT(order(), ElementsAre("Normal", "Top", "System", "Loading"));
}

TEST_F(Services, EntitiesAreShownHiddenAndReplaced) {
  const ClassEntry* spark = ClassEntry::Find("Spark");
  Ref<Entity> one = Finish(entities.Show({.id = 1, .asset = "effect/Spark", .data = 4}));
  EXPECT_EQ(one->object().Get<Spark>().power, 7);
  // The asset is missing but a class is given, so a Spark appears with its default power: 0 + 4 =
  // 4. Without a class, as for id 3, the result is empty.
  Ref<Entity> tile = Finish(entities.Show({.id = 2, .asset = "effect/Missing", .logic = spark, .data = 4}));
  EXPECT_EQ(tile->object().Get<Spark>().power, 4);
  EXPECT_FALSE(Finish(entities.Show({.id = 3, .asset = "effect/Missing"})));
  EXPECT_THROW(Spawn(entities.Show({.id = 1, .asset = "effect/Spark"})), std::logic_error);

  // The same id again in the step in which its last bearer goes.
  entities.Hide(1);
  EXPECT_FALSE(entities.Has(1));
  // Hide has freed the id at once, so this is no duplicate, though the old object may not be gone
  // yet; by the time the new one is there, the old Ref is empty.
  auto again = entities.Show({.id = 1, .asset = "effect/Spark", .data = 0});
  EXPECT_TRUE(Finish(again));
  EXPECT_FALSE(one);
  EXPECT_TRUE(entities.Has(1));

  auto loading = entities.Show({.id = 4, .asset = "effect/Spark", .data = 0});
  entities.HideLoading();
  EXPECT_FALSE(Finish(loading));
  entities.HideAll();
  // HideAll goes by the order of showing: the second bearer of id 1 came after 2. Id 4 was stopped
  // while loading, so it has no hide.
  EXPECT_THAT(heard, ElementsAre("hide 1", "recycle", "hide 2", "recycle", "hide 1", "recycle"));
}

TEST_F(Services, ScenesComeOneAtATime) {
  auto& scenes = App::State<Scenes>();
  // The lambda captures nothing and takes its scene by value, because a coroutine keeps its
  // parameters but not the lambda's captures.
  constexpr auto load = [](std::string scene) -> Task<> {
    try {
      co_await App::State<Scenes>().Load(scene);
      const bool beside = App::State<Scenes>().Find("scene/Street");
      heard.push_back("loaded " + scene + (beside ? " beside Street" : ""));
    } catch (const std::exception&) {
      heard.push_back("failed " + scene);
    }
  };
  store.Write("scene/Street", "- Lamp\n");
  store.Write("scene/Harbour", "2x2\n");
  store.Write("scene/Broken", "# nothing\n");
  Spawn(load("scene/Street"));
  for (int i = 0; i < 3; ++i) app.Step(0.02);
  scenes.Unload("scene/Street");
  // Both loads are asked for while Street is still unloading. That "loaded scene/Harbour" comes
  // without "beside Street" shows that the load waited for the unloading to finish.
  Spawn(load("scene/Harbour"));
  Spawn(load("scene/Broken"));
  EXPECT_TRUE(scenes.IsUnloading("scene/Street") && scenes.IsLoading("scene/Harbour"));
  for (int i = 0; i < 9; ++i) app.Step(0.02);
  EXPECT_THAT(
      heard, ElementsAre("loaded scene/Street beside Street", "loaded scene/Harbour", "failed scene/Broken"));
}
