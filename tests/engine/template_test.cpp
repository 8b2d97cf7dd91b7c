// Templates: what a file says stands in the tree, and what is wrong in it is reported with its line.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "engine/assets/resources.h"
#include "engine/core/content.h"
#include "engine/core/handlers.h"
#include "engine/core/log_book.h"
#include "engine/core/scene.h"
#include "engine/render/gallery.h"
#include "engine/services/forms.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/graphic.h"
#include "engine/ui/input_field.h"
#include "engine/ui/list_view.h"
#include "engine/ui/press.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"
#include "framework/world_layers.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A global outlives each test's App, so a test clears it before it raises handlers. Otherwise it
// would also find the calls of earlier tests.
std::vector<std::string> heard;

ENUM(Rank, Normal, Elite = 5, Boss);
// Not registered itself: a template reaches these fields through Archer, whose DESCRIBE_MORE takes
// them in.
class Fighter : public Component {
 public:
  float speed = 1;
  std::string deadEffect;
  DESCRIBE(speed, deadEffect)
};
struct Wave {
  float time = 0;
  int count = 0;
  Ref<Object> from;
  DESCRIBE(time, count, from)
};
// Stands at the root of a file of its own, data/Bolt, and is held by other templates through an
// Asset.
class BoltData : public Component {
 public:
  float speed = 1;
  int lines = 0;
  std::vector<Wave> waves;
  DESCRIBE(speed, lines, waves)
};
// Has no actions of its own: what onFire names has to be found on an object above it.
class BoltWeapon : public Component {
 public:
  Asset<BoltData> data;
  Handlers onFire;
  DESCRIBE(data, onFire)
};
// Gathers many kinds of field in one class, so that a single template can try the notation of
// vectors, lists, maps, enums, references and held templates.
class Archer : public Fighter {
 public:
  Vec3 hurtScale;
  std::vector<float> resist;
  IntMap drops;
  Rank rank{};
  Ref<Object> target;
  Ref<BoltWeapon> weapon;
  std::vector<Ref<Object>> marks;
  Prefab arrow;
  void Shake() { heard.push_back("shake"); }
  void Play(int sound) { heard.push_back("play " + std::to_string(sound)); }
  DESCRIBE_MORE(Fighter, hurtScale, resist, drops, rank, target, weapon, marks, arrow)
  ACTIONS(Shake, Play)
};
REGISTER(BoltData);
REGISTER(BoltWeapon);
REGISTER(Archer);

// Screens that nobody has drawn.
class Purse : public Component {
 public:
  Ref<Label> gold, gem;
  DESCRIBE(gold, gem)
};
// Its fields and actions are all that a layout can be made from when no file exists: a Ref asks
// for an object of its type, an action for something to press.
class MailScreen : public Component {
 public:
  Ref<Toggle> unread;
  Ref<Slider> share;
  Ref<InputField> search;
  Ref<Dropdown> order;
  Ref<ListView> list;
  Ref<Label> title, body;
  Ref<Image> icon;
  Ref<Object> emptyTip;
  Ref<Purse> purse;
  std::vector<Ref<Label>> rewards;
  void OnClickTab(int i) { heard.push_back("tab " + std::to_string(i)); }
  void OnClickGetAll() { heard.push_back("all"); }
  void CloseSelf() { heard.push_back("close"); }
  DESCRIBE(title, body, icon, emptyTip, purse, rewards, unread, share, search, order, list)
  ACTIONS(OnClickTab, OnClickGetAll, CloseSelf)
};
// 26 lists of pictures crowd the screen, and the one button must still come out inside it and high
// enough.
class CrowdedScreen : public Component {
 public:
  std::vector<Ref<Image>> a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, u, v, w, x, y, z;
  // Takes an object instead of a number, so a generated handler has to give this kind of argument
  // too.
  void Go(Ref<Object>) { heard.push_back("go"); }
  DESCRIBE(a, b, c, d, e, f, g, h, i, j, k, l, m, n, o, p, q, r, s, t, u, v, w, x, y, z)
  ACTIONS(Go)
};
REGISTER(Purse);
REGISTER(MailScreen);
REGISTER(CrowdedScreen);

struct Template : testing::Test {
  // Declared first because the store below it and the constructor ask for App state, which needs a
  // running App.
  App app;
  Resources& store = App::State<Resources>();
  // Being quiet does not empty the book: the test of mistakes still finds an entry in it by its
  // text.
  Template() { App::State<LogBook>().quiet = true; }
  // Writes the text over the same path each time and loads it. A fault that ends the loading
  // arrives as an exception and is put into the same list as those that let it go on, so callers
  // see both alike. The list grows from call to call; clear it first to see one text's faults.
  std::vector<std::string> FaultsOf(const std::string& text) {
    store.Write("test/Probe", text);
    try {
      store.Get("test/Probe");
    } catch (const std::exception& e) {
      store.Fault(e.what());
    }
    return store.faults;
  }
};

}  // namespace

TEST_F(Template, SetsFieldsListsReferencesAndAssets) {
  // The deeper line "count=5" continues waves.1, so the second wave has time 4 and count 5. What
  // follows the # is not read as a field.
  store.Write("data/Bolt", R"(+BoltData speed=4   # shared by all who name it
  lines=1
  waves.0 time=1.5 count=3
  waves.1 time=4
    count=5
)");
  // Target names Hand before the line that makes it, so names are resolved after the whole file is
  // read. A line that starts with a field's name, such as weapon or marks.0, makes an object and
  // puts it into that field; one with a dash makes a plain child. The lines below arrow belong to
  // the held template, not to the Grunt.
  store.Write("enemy/Grunt", R"(+Archer tag=Enemy scale=-1,1 deadEffect="Dead \"End\""
  speed=0.8 hurtScale=0.4,0.6,1 resist=[1.5 2 0.25] drops=[7,2 3,1] rank=Elite target=@Hand
  - Logic 2x1.5
    weapon @0,0.4 data=data/Bolt onFire=[Shake Play(3)]
    - Hand @0.3,0.4
  marks.0
  marks.1 off
  arrow 3x1
    - Tip right
)");
  // Builds on Grunt. Logic is found again by its name and changed, Bow is new, and "data lines=3"
  // changes a value inside an asset that Grunt shares.
  store.Write("enemy/Chief",
              "<Grunt speed=1.2\n  - Logic\n    - Bow\n    weapon\n      data lines=3\n  marks.1 on\n");
  // One template is asked for by its bare name, the other by its path with the ending; both must
  // lead to the file.
  auto& a = store.Get("Chief").New().Get<Archer>();
  auto& b = store.Get("enemy/Grunt.prefab").New().Get<Archer>();
  EXPECT_THAT(store.faults, IsEmpty());

  EXPECT_EQ(b.speed, 0.8f);
  EXPECT_EQ(b.deadEffect, "Dead \"End\"");
  EXPECT_EQ(b.hurtScale, (Vec3{0.4f, 0.6f, 1}));
  EXPECT_THAT(b.resist, ElementsAre(1.5f, 2, 0.25f));
  EXPECT_EQ(b.drops, (IntMap{{7, 2}, {3, 1}}));
  EXPECT_EQ(b.object().tag, "Enemy");
  EXPECT_EQ(b.object().LocalScale(), (Vec2{-1, 1}));
  EXPECT_EQ(b.object().Child("Logic")->Size(), (Vec2{2, 1.5f}));
  EXPECT_EQ(b.target.Get(), b.object().Child("Logic/Hand"));
  EXPECT_EQ(b.weapon->data->waves.at(1).count, 5);
  // Compares the roots themselves, not their values: two equal copies would fail here.
  EXPECT_EQ(b.weapon->data.root, store.Get("data/Bolt").root) << "assets are shared";
  EXPECT_FALSE(b.marks.at(1)->Active());
  EXPECT_EQ(b.arrow.New().Child("Tip")->name, "Tip");

  // What a template brought is changed, the rest is added; the original stays as it was.
  EXPECT_EQ(a.speed, 1.2f);
  EXPECT_EQ(a.rank, Rank::Elite);
  // A reference inside a template must point into the new copy, so the Chief's target is its own
  // Hand and not the Grunt's.
  EXPECT_EQ(a.target.Get(), a.object().Child("Logic/Hand"));
  EXPECT_TRUE(a.object().Child("Logic/Bow"));
  // The changed asset is a copy for the Chief alone: lines becomes 3 and speed keeps the 4 of
  // data/Bolt, while the Grunt still reads lines as 1.
  EXPECT_EQ(a.weapon->data->lines, 3);
  EXPECT_EQ(a.weapon->data->speed, 4);
  EXPECT_EQ(b.weapon->data->lines, 1);
  EXPECT_TRUE(a.marks.at(1)->Active());

  heard.clear();
  // Shake and Play belong to the Archer at the root, two levels above the weapon that raises them.
  // They run in the order written.
  b.weapon->onFire.Raise(b.weapon->object());
  EXPECT_THAT(heard, ElementsAre("shake", "play 3"));
}

TEST_F(Template, ReportsEachMistakeWithItsLineAndReadsTheRest) {
  const struct {
    const char *text, *fault;
  } cases[] = {
      {"+Archer +Archr\n", ":1: no class 'Archr'"},
      {"+Archer\n  taget 2x2\n", ":2: no component above has a field 'taget'"},
      {"+Archer sped=3\n", ":1: no component of 'Probe' has a field 'sped'"},
      {"+Archer speed=fast\n", ":1: 'fast' is no number"},
      {"+Archer\n  speed=2 rank=King\n", ":2: 'King' is none of Normal Elite Boss"},
      {"+Archer target=@Hnd\n", ":1: no line here is called 'Hnd'"},
      {"+Archer\n  marks.0\n  marks.0\n", ":3: 'marks.0' stands here twice"},
      {"+Archer\n  marks\n", ":2: 'marks' is a list: write marks.0"},
      {"+Archer\n\t- Tab\n", ":2: indent with spaces"},
      {"+Archer\n    - A\n  - B\n", ":3: this indentation fits no line above"},
      {"+Archer\n  deadEffect=\"open\n", ":2: a quote is not closed"},
      {"+Archer\n  - A <Nowhere\n", ":2: missing: template 'Nowhere', no file of content/ has this name"},
      {"+Archer +BoltData speed=1\n", ":1: 'speed' has several meanings here: write BoltData.speed="},
      {"+Archer\n  - A 10xx\n", ":2: 'x' is no number"},
      {"+Archer\n  - A sideways\n", ":2: 'sideways' is no place"},
      {"+Archer\n+Archer\n", ":2: a file has one root"},
      {"+BoltWeapon data=enemy/Stone\n", ":1: 'enemy/Stone' is no BoltData"},
      {"<Probe\n", ":1: 'test/Probe' includes itself"},
      {"+BoltData\n  waves.0 from=@Probe far=1\n", ":2: no field 'waves.0.far'"},
  };
  // This file exists but has no BoltData, so naming it as data gives a fault about the class and
  // not about a missing file.
  store.Write("enemy/Stone", "2x2\n");
  for (auto& c : cases) {
    // The store keeps adding to this list; without clearing, the second case would already find
    // two faults.
    store.faults.clear();
    EXPECT_THAT(FaultsOf(c.text), ElementsAre(HasSubstr(std::string("test/Probe.prefab") + c.fault)))
        << c.text;
  }
  store.faults.clear();
  FaultsOf("+Archer sped=1 speed=3\n  - A <Nowhere 5x5\n  tip\n  target @1,2\n");
  // Loaded once more after FaultsOf. The count of three covers both loads, so the second may not
  // report anything again.
  auto& archer = store.Get("Probe").New().Get<Archer>();
  EXPECT_EQ(store.faults.size(), 3u);
  EXPECT_EQ(archer.speed, 3);
  EXPECT_EQ(archer.target->LocalPosition(), (Vec2{1, 2}));
  EXPECT_TRUE(App::State<LogBook>().Find("test/Probe.prefab:3: "));
}

TEST_F(Template, PlacesObjects) {
  // Rects are given as centre and size, from the parent's centre with y upwards. For "100x50
  // topleft" that is -200 + 50 = -150 and 100 - 25 = 75. The four numbers of fill are left,
  // bottom, right and top: 10,20,30,40 leaves 400 - 40 by 200 - 60, with its centre moved by -10
  // both ways.
  const struct {
    const char* words;
    Rect rect;  // in a parent of 400 x 200
  } cases[] = {
      {"100x50", {{0, 0}, {100, 50}}},
      {"100x50 topleft", {{-150, 75}, {100, 50}}},
      {"100x50 right @-10,5", {{140, 5}, {100, 50}}},
      {"*x30 bottom", {{0, -85}, {400, 30}}},
      {"*-20x*", {{0, 0}, {380, 200}}},
      {"fill=10", {{0, 0}, {380, 180}}},
      {"fill=10,20,30,40", {{-10, -10}, {360, 140}}},
      {"<Inset 100x50", {{0, 0}, {100, 50}}},
      {"<Inset 100x50 @7,0", {{7, 0}, {100, 50}}},
      {"<Inset", {{20, 0}, {360, 200}}},
  };
  // Stretches with 40 free at the left, hence 360 wide with its centre at 20. A case that gives
  // its own size replaces the stretching together with that shift.
  store.Write("ui/Inset", "fill=40,0,0,0\n");
  for (auto& c : cases) {
    // The same path is written anew for each case, so Write must make the next Get read the new
    // text and not return the earlier template.
    store.Write("test/Place", std::string("400x200\n  - A ") + c.words + "\n");
    EXPECT_EQ(store.Get("test/Place").New().Child("A")->WorldRect(), c.rect) << c.words;
  }
  EXPECT_THAT(store.faults, IsEmpty());
}

TEST_F(Template, WritesALayoutForClassesWithoutOne) {
  Object& interface = App::State<Scene>().interface();
  heard.clear();
  for (const char* name : {"MailScreen", "CrowdedScreen"}) {
    // Asks by class instead of by file name; with no file for these screens, the store has to make
    // up the template.
    Object& screen = store.For(*ClassEntry::Find(name)).New(&interface);
    EXPECT_THAT(store.faults, IsEmpty());
    // Each generated handler must name an action that exists, run when raised, and sit on an
    // object that lies wholly within the screen and is more than 8 units high.
    EachHandlers(screen, [&](Object& o, std::string_view, Handlers& h) {
      EXPECT_THAT(h.Faults(o, false), IsEmpty());
      h.Raise(o);
      const Rect r = o.WorldRect();
      EXPECT_TRUE(interface.WorldRect().Has(r.Min()) && interface.WorldRect().Has(r.Max()) && r.size.y > 8)
          << o.name;
    });
  }
  // One call for each action, in the order of the ACTIONS lists, with MailScreen first. OnClickTab
  // needs a number and is given 0.
  EXPECT_THAT(heard, ElementsAre("tab 0", "all", "close", "go"));
  auto* mail = interface.FindBelow<MailScreen>();
  // A generated label shows the name of its field.
  EXPECT_EQ(mail->title->text, "title");
  // Fields of a nested component are filled as well, such as the purse's gold. The list must have
  // at least two entries, or at(1) throws.
  EXPECT_TRUE(mail->icon && mail->emptyTip && mail->purse->gold && mail->rewards.at(1));

  // A list makes cells for the class that fills it.
  mail->object().SetActive(true);
  // No cell template is named in this test, so the list has to get one from the class Purse.
  mail->list->OnFill<Purse>(*mail, [](Purse& cell, int i) { cell.gold->text = std::to_string(i); });
  mail->list->SetItems(30);
  app.Step(0.02);
  // Stops the test here if there are too few cells, since the next line follows the pointer to
  // cell 1.
  ASSERT_GT(mail->list->Cells().size(), 1u);
  EXPECT_EQ(mail->list->CellOf(1)->Get<Purse>().gold->text, "1");
}

TEST_F(Template, GeneratesOnlyTheRestWhereAsked) {
  // The line with three dots says where the generated rest goes and how much room it has. Title
  // and the close button are in the file already and must not be made a second time.
  store.Write("ui/MailScreen", R"(+MailScreen
  - Body
    title 300x40 top text=Mail
    - Close 80x80 topright onClick=CloseSelf text="to the body"
    ... *x900 bottom
)");
  auto& mail = store.Get("MailScreen").New(&App::State<Scene>().interface()).Get<MailScreen>();
  EXPECT_THAT(store.faults, IsEmpty());
  EXPECT_EQ(mail.title->text, "Mail");
  EXPECT_TRUE(mail.body);
  // Body is not in the file, so it was generated; its parent may not be higher than the 900 given
  // beside the dots.
  EXPECT_LE(mail.body->object().parent()->Size().y, 900);
  heard.clear();
  Press("CloseSelf");
  Press("OnClickGetAll");
  EXPECT_THAT(heard, ElementsAre("close", "all")) << "one button each";
}

TEST_F(Template, APictureAloneServesAsOne) {
  Object& close = store.Get("art/interface/close.prefab").New();
  EXPECT_EQ(close.Get<Image>().sprite.name, "art/interface/close");
  EXPECT_EQ(close.Size(), Painter::SizeOf({"art/interface/close"}));
  // The comparison above would also hold if both sizes were zero, so this one asks for a real
  // size.
  EXPECT_GT(close.Size().x, 0);
}

// Guards all content: whoever writes a template sees its faults here.
TEST_F(Template, EveryFileIsWithoutFault) {
  SetUpWorldLayers();
  for (auto& path : store.Templates()) {
    // Declared outside the check so that it can be used afterwards. If Get throws, it stays empty,
    // the form check is skipped and the loop goes on to the next file.
    Prefab prefab;
    EXPECT_NO_THROW(prefab = store.Get(path)) << path;
    if (prefab && prefab.root->Find<Form>()) EXPECT_THAT(Forms::Faults(*prefab.root), IsEmpty());
  }
  EXPECT_THAT(store.faults, IsEmpty());
}

// A misspelt picture shows as a tile with its name, on a page that perhaps no other test opens.
TEST_F(Template, EveryPictureExists) {
  SetUpWorldLayers();
  // A set, so that a picture named by many objects of a file is reported once.
  std::set<std::string> faults;
  for (const std::string& path : store.Templates()) {
    // The file's raw text is needed because a loaded sprite has only its name, not its line. A
    // template without a file gives an empty text and reports nothing.
    const std::string text = ReadFile(ContentPath(path + ".prefab")).value_or("");
    const auto check = [&](const Sprite& sprite) {
      const size_t place = sprite ? text.find(sprite.name) : text.npos;  // else another file names it
      if (place == text.npos || App::State<Gallery>().Find(sprite.name).kind != Gallery::Entry::kMissing)
        return;
      const auto line = 1 + std::count(text.begin(), text.begin() + ptrdiff_t(place), '\n');
      faults.insert(path + ".prefab:" + std::to_string(line) + ": no picture '" + sprite.name + "'");
    };
    store.Get(path).root->EachBelow([&](const Object& object) {
      for (auto& component : object.components())
        if (const ClassEntry* entry = component->FindClass())
          for (const Field& field : entry->fields()) {
            // The cast to void* gives the start of the whole object, whatever base class the
            // pointer has; the field is looked up from there.
            void* value = field.In(dynamic_cast<void*>(component.get()));
            // Types are compared by address, and only a match allows the cast from void* to
            // Sprite.
            if (&field.type() == &TypeOf<Sprite>()) check(*static_cast<Sprite*>(value));
            if (&field.type() == &TypeOf<std::vector<Sprite>>())
              std::ranges::for_each(*static_cast<std::vector<Sprite>*>(value), check);
          }
      return true;
    });
  }
  EXPECT_THAT(faults, IsEmpty());
}

// Places a copy of each template that a field holds, such as a list's cell, below the field's object.
static void AddHeldTemplates(Object& root) {
  // Collected first and placed after the walk, because New adds children to the very tree that
  // EachBelow is going through.
  std::vector<std::pair<Object*, Prefab>> held;
  root.EachBelow([&](const Object& object) {
    for (auto& component : object.components())
      if (const ClassEntry* entry = component->FindClass())
        for (const Field& field : entry->fields())
          if (&field.type() == &TypeOf<Prefab>())
            held.emplace_back(&component->object(),
                              *static_cast<Prefab*>(field.In(dynamic_cast<void*>(component.get()))));
    return true;
  });
  // A placed copy may hold templates too, so each copy is searched in turn. Starting from the copy
  // alone keeps the outer ones from being placed twice.
  for (auto& [holder, prefab] : held)
    if (prefab) AddHeldTemplates(prefab.New(holder));
}

// Pages and cells are loaded on their own, so no form's check sees them. A template may leave a handler to
// its surroundings only as a part of another template, and is then checked there.
TEST_F(Template, EveryHandlerOfPagesAndCellsExists) {
  SetUpWorldLayers();
  Object& unseen = Object::New("unseen");
  // Must happen before the first New below it, so that no page becomes active while it is only
  // being checked.
  unseen.SetActive(false);
  // Filled for all templates before anything is judged: whether a file is a part of another may
  // only show when a later one is loaded.
  std::map<std::string, std::vector<std::string>> faults;
  std::set<std::string> parts;
  for (const std::string& path : store.Templates()) {
    Object& root = store.Get(path).New(&unseen);
    AddHeldTemplates(root);
    faults[path] = Forms::Faults(root);
    // Every form has the handler CloseSelf.
    std::erase_if(faults[path], [](auto& fault) { return fault.ends_with(" CloseSelf"); });
    EachHandlers(root, [&](Object&, std::string_view, Handlers& handlers) {
      // A call remembers the file it was written in. If ui/Page is being checked and a call comes
      // from ui/Cell.prefab, then ui/Cell is a part and its own faults are passed over below.
      for (const auto& call : handlers.calls)
        if (const auto file = call.where.substr(0, call.where.find(".prefab")); file != path)
          parts.insert(file);
    });
  }
  for (const auto& [path, found] : faults)
    if (!parts.contains(path)) EXPECT_THAT(found, IsEmpty()) << path;
}
