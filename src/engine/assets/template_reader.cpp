/*
 * Builds an object tree from template text in rounds. The first goes through the lines, makes
 * objects and components, and queues values, references and '...' lines, since a name or component
 * they need may come further down. Then generated layouts are added, references are bound again,
 * and values are parsed and written last. Queued entries hold views and pointers into texts and
 * scopes, which therefore stay in place until the end. Most faults cost only their word or line:
 * they are recorded in Resources with the line number, and reading goes on.
 */
#include "engine/assets/template_reader.h"

#include <algorithm>
#include <deque>
#include <unordered_map>
#include <unordered_set>

#include "engine/assets/field_limits.h"
#include "engine/assets/generated_layout.h"
#include "engine/assets/resources.h"
#include "engine/assets/template_lines.h"
#include "engine/core/handlers.h"
#include "engine/core/text.h"
#include "engine/physics/physics.h"

namespace engine {
namespace {

using std::string_view;

[[noreturn]] void Fail(const std::string& what) { throw std::runtime_error(what); }
std::string Quote(string_view s) { return "'" + std::string(s) + "'"; }

// ---- what an object itself takes as key=value

struct ObjectKey {
  string_view name;
  void (*set)(Object&, string_view);
};
const ObjectKey kObjectKeys[] = {
    {"tag", [](Object& o, string_view s) { o.tag = Unquoted(s); }},
    {"layer",
     [](Object& o, string_view s) {  // a name or a number
       if (Parse(s, o.layer)) return;
       o.layer = App::State<Physics>().Layer(s);
       if (o.layer < 0) {
         o.layer = 0;
         Fail("no layer " + Quote(s));
       }
     }},
    {"alpha", [](Object& o, string_view s) { o.alpha = FromText<float>(s); }},
    {"clips", [](Object& o, string_view s) { o.clips = FromText<bool>(s); }},
    {"z", [](Object& o, string_view s) { o.z = FromText<float>(s); }},
    {"angle", [](Object& o, string_view s) { o.SetLocalAngle(FromText<float>(s)); }},
    {"scale",
     [](Object& o, string_view s) {
       s.find(',') == s.npos ? o.SetLocalScale(FromText<float>(s)) : o.SetLocalScale(FromText<Vec2>(s));
     }},
    {"pivot",
     [](Object& o, string_view s) {
       Anchoring anchoring = o.anchoring();
       anchoring.pivot = FromText<Vec2>(s);
       o.SetAnchoring(anchoring);
     }},
};
const ObjectKey* FindObjectKey(string_view name) {
  for (auto& key : kObjectKeys)
    if (key.name == name) return &key;
  return nullptr;
}

// Keys that add their components when nothing on the object has such a field; the last one takes the value.
struct Bringer {
  string_view key;
  std::vector<string_view> classes;
};
const Bringer kBringers[] = {
    {"sprite", {"Image"}},
    {"text", {"Label"}},
    {"onClick", {"Button"}},
    {"LanguageKey", {"Label", "LanguagesText"}},
};

// ---- places

const std::pair<string_view, Vec2> kSides[] = {
    {"top", {0, 1}},          {"bottom", {0, -1}},      {"left", {-1, 0}},
    {"right", {1, 0}},        {"topleft", {-1, 1}},     {"topright", {1, 1}},
    {"bottomleft", {-1, -1}}, {"bottomright", {1, -1}}, {"middle", {0, 0}},
};

// Inherited state goes in and out by reference. *-20 stretches with size -20, the parent's length
// less 20, and a bare * has size 0, the whole of it. When a stretched side gets a fixed size, the
// offset left by its margins is cleared.
void ReadSide(string_view s, float& size, bool& stretch, float& at) {  // 120, * (the parent's), *-20
  const bool stretched = std::exchange(stretch, s.starts_with('*'));
  if (stretched && !stretch) at = 0;  // the way that came with margins
  if (stretch) s.remove_prefix(1);
  size = s.empty() && stretch ? 0 : FromText<float>(s);
}
void ReadFill(string_view s, Anchoring& anchoring) {  // one margin, or left,bottom,right,top
  float m[4] = {};
  if (!s.empty()) {
    auto numbers = Split(s, ',');
    if (numbers.size() != 1 && numbers.size() != 4) Fail("fill has one margin or left,bottom,right,top");
    for (size_t i = 0; i < 4; ++i) m[i] = FromText<float>(numbers[numbers.size() == 4 ? i : 0]);
  }
  anchoring.stretch_x = anchoring.stretch_y = true;
  anchoring.anchor = {};
  // Margins 10,0,30,0 give size.x = -40 and at.x = -10: in a parent 200 wide the object spans 10
  // to 170, and its middle, 90, lies 10 left of the parent's.
  anchoring.size = {-m[0] - m[2], -m[1] - m[3]};
  anchoring.at = {(m[0] - m[2]) / 2, (m[1] - m[3]) / 2};
}
// Tells 120x40 or *x* from key=value words that merely contain an x. The search for x comes first,
// so w[0] is read only when there is a character.
bool IsSize(string_view w) {
  return w.find('x') != w.npos && (isdigit(static_cast<unsigned char>(w[0])) || w[0] == '*' || w[0] == '.');
}
// False when the word speaks of no place.
bool ReadPlace(string_view w, Anchoring& anchoring) {
  for (auto& [name, anchor] : kSides)
    if (w == name) {
      anchoring.anchor = anchor;
      return true;
    }
  if (w == "fill" || w.starts_with("fill=")) {
    ReadFill(w.substr(std::min<size_t>(5, w.size())), anchoring);
    return true;
  }
  if (w[0] == '@') {
    anchoring.at = FromText<Vec2>(w.substr(1));
    return true;
  }
  if (!IsSize(w)) return false;
  const size_t x = w.find('x');
  ReadSide(w.substr(0, x), anchoring.size.x, anchoring.stretch_x, anchoring.at.x);
  ReadSide(w.substr(x + 1), anchoring.size.y, anchoring.stretch_y, anchoring.at.y);
  return true;
}

// ---- described fields by path: speed, boxs.0, waves.1.time

struct Slot {
  // Points straight into the component or a list's storage, so it goes stale when that list grows.
  // What is queued for later is the path, not the Slot.
  void* at = nullptr;
  const Type* type = nullptr;
  explicit operator bool() const { return at; }
};
Slot FieldOf(void* record, const std::vector<Field>& fields, string_view name) {
  for (auto& f : fields)
    if (f.name == name) return {f.In(record), &f.type()};
  return {};
}
// Makes room in lists.
Slot FindSlot(Component& c, string_view path) {
  auto* entry = c.FindClass();
  if (!entry) return {};
  size_t dot = path.find('.');
  // The cast gives the address of the whole object, whatever its class; the Component base may lie
  // elsewhere in it.
  Slot slot = FieldOf(dynamic_cast<void*>(&c), entry->fields(), path.substr(0, dot));
  while (slot && dot != path.npos) {
    path.remove_prefix(dot + 1);
    dot = path.find('.');
    const string_view step = path.substr(0, dot);
    if (slot.type->kind == Type::kRecord) {
      slot = FieldOf(slot.at, slot.type->fields(), step);
    } else if (uint32_t i = 0; slot.type->kind == Type::kList && Parse(step, i) && i < 1000) {
      // For waves.1.time on an empty list this grows waves to 2 records, and the next round finds
      // time in the second. A mere look-up thus changes the component; the limit of 1000 keeps a
      // mistyped index from claiming much memory.
      if (slot.type->count(slot.at) <= i) slot.type->resize(slot.at, i + 1);
      slot = {slot.type->at(slot.at, i), &slot.type->element()};
    } else {
      slot = {};
    }
  }
  return slot;
}
// Only what holds objects, assets or records takes a line: a label's own `text` is no place for a child.
bool TakesLine(const Type& type) {
  const Type& t = type.kind == Type::kList ? type.element() : type;
  return t.kind == Type::kReference || t.kind == Type::kAsset || t.kind == Type::kRecord;
}

const ClassEntry& FindClass(string_view name) {
  if (auto* entry = ClassEntry::Find(name)) return *entry;
  Fail("no class " + Quote(name) + "; a source makes it known by REGISTER or SCREEN");
}
Component& AddClass(Object& o, const ClassEntry& entry) {
  // Holds the new object until the cast succeeds, so one that is no component is deleted on Fail.
  // It lets go before the second owner is made, or both would delete it.
  Own<Living> made(entry.make ? entry.make() : nullptr);
  auto* component = dynamic_cast<Component*>(made.get());
  if (!component) Fail(Quote(entry.name) + " cannot be a component");
  made.release();
  return o.Add(Own<Component>(component));
}
bool HasClass(const Object& o, const ClassEntry& entry) {
  return std::any_of(o.components().begin(), o.components().end(), [&](auto& c) { return entry.is(*c); });
}

// Whether a widget that came with a template names the handler.
bool Handles(const Object& root, string_view handler) {
  bool found = false;
  EachHandlers(root, [&](Object&, string_view, Handlers& h) {
    for (auto& call : h.calls) found |= call.handler == handler;
  });
  return found;
}
bool HasWord(string_view text, string_view word) {
  auto letter = [&](size_t i) {
    return i < text.size() && (isalnum(static_cast<unsigned char>(text[i])) || text[i] == '_');
  };
  // At the start of the text at - 1 wraps to the largest size_t, which letter() counts as outside.
  // Buy is found in Buy(3) but not in BuyAll.
  for (size_t at = text.find(word); at != text.npos; at = text.find(word, at + 1))
    if (!letter(at - 1) && !letter(at + word.size())) return true;
  return false;
}

// ---- the reader

class Reader {
 public:
  Reader(Resources& store, string_view path) : store_(store), path_(path) {}

  Own<Object> Read(std::string text) {
    const TemplateLines& file = Take(std::move(text), 0);
    Own<Object> root;
    for (auto& line : file.Roots()) {
      if (root) {
        Say(line.number, "a file has one root; what stands below it is indented");
        break;
      }
      Scope& scope = Enter();
      // ui/UIBag names the root UIBag; without a slash, rfind + 1 wraps to 0 and the whole path is
      // the name.
      root = MakeLoose(line.words, line.number, std::string(path_.substr(path_.rfind('/') + 1)), nullptr, {});
      scope.root = root.get();
      // The key is a view of root->name, so the root must not be renamed while reading.
      scope.labels[root->name] = root.get();
      Below(line, *root, scope);
    }
    if (!root) return root;
    // All lines first, then what is generated for the rest, then values and references: @Name may look ahead.
    for (size_t i = 0; i < rests_.size(); ++i)
      Try(rests_[i].line->number, [&] { Generate(*rests_[i].line, *rests_[i].object, *rests_[i].scope); });
    for (auto& bind : bindings_) Try(bind.line, [&] { Bind(bind); });
    // In queued order, so the later of two values for one key wins. They come after the
    // references, so key=@Name replaces what a child line bound.
    for (auto& value : values_) Try(value.line, [&] { Set(value); });
    return root;
  }

 private:
  using Words = std::span<const string_view>;
  // Names bind within the file's tree, or within a template or asset that a field holds.
  struct Scope {
    Object* root = nullptr;
    std::unordered_map<string_view, Object*> labels;  // empty: several lines have this name
    std::unordered_set<const Object*> written;        // by a line of this file
  };
  // What a line says of its object.
  struct Heading {
    int line;
    string_view label;  // other lines refer to it by @label
    std::string name;
    Words words;
  };
  struct Value {
    int line;
    Component* component;  // empty: a key of the object itself
    Object* object;
    // Views into texts_ or kept_. The key is a path that Set looks up again, since lists may grow
    // until then.
    string_view key, text;
    Scope* scope;
  };
  struct Binding {
    int line;
    Component* component;
    string_view key;
    Object* object;
  };
  struct Rest {
    const TemplateLine* line;
    Object* object;
    Scope* scope;
  };

  // A deque does not move its elements when it grows at the end, so the Scope pointers in values
  // and rests hold while more scopes are entered.
  Scope& Enter() { return *(scope_ = &scopes_.emplace_back()); }
  const TemplateLines& Take(std::string text, int number) {
    auto& lines = texts_.emplace_back(std::move(text), number);
    for (auto& f : lines.faults) Say(f.line, f.what);
    return lines;
  }

  // What a new object starts from: the template that its line names, else that of the field's class.
  Prefab Start(Words words, int line, const ClassEntry* gets) {
    Prefab from;
    bool named = false;
    for (auto w : words) {
      if (w[0] == '<') Try(line, [&] { from = store_.Get(w.substr(1), path_); });
      // A < that fails to load still counts as named, so no class template steps in for it. +Class
      // with the field's own class counts too: it asks for the bare component.
      named |= w[0] == '<' || (gets && w[0] == '+' && w.substr(1) == gets->name);
    }
    if (named || !gets) return from;
    Try(line, [&] {
      const std::string own = store_.Find(gets->name, path_);
      // A template with a field of the class it is named after would otherwise include itself.
      if (own.empty() || own == path_) return;
      Prefab found = store_.Get(own);
      if (HasClass(*found.root, *gets)) from = found;  // else only the name is the same
    });
    return from;
  }
  Own<Object> MakeLoose(Words words, int line, std::string name, const ClassEntry* gets, Prefab from) {
    // `from` is what the field holds already. It stays unless the line names a <Template, and the
    // class's own template is then not looked for.
    if (Prefab start = Start(words, line, from ? nullptr : gets)) from = start;
    Own<Object> o = from ? Object::CopyDetached(*from.root) : MakeOwn<Object>("");
    o->name = std::move(name);
    Apply(*o, words, line, gets);
    return o;
  }
  Object& MakeBelow(Object& parent, Words words, int line, std::string name, const ClassEntry* gets) {
    Prefab from = Start(words, line, gets);
    Object& o = from ? from.New(&parent) : Object::New("", &parent);
    o.name = std::move(name);
    Apply(o, words, line, gets);
    return o;
  }

  // Classes first, whatever the order of the words: values look for their fields.
  void Apply(Object& o, Words words, int line, const ClassEntry* gets) {
    // Each word has its own Try: a bad one is reported and the others still count.
    for (auto w : words)
      if (w[0] == '+')
        Try(line, [&] {
          if (auto& entry = FindClass(w.substr(1)); !HasClass(o, entry)) AddClass(o, entry);
        });
    // A class that has no make cannot be added here; the line's words or its template must bring
    // what fits the field.
    if (gets && gets->make && !HasClass(o, *gets)) Try(line, [&] { AddClass(o, *gets); });
    Anchoring anchoring = o.anchoring();
    // Take a template that fills its parent and the line @10,0 120x40. The size goes first and
    // clears the margin offset, then @10,0 sets the new one; in written order the 10 would be
    // lost.
    for (bool sizes : {true, false})  // a new size forgets inherited margins, a place given here does not
      for (auto w : words)
        if (w[0] != '+' && w[0] != '<' && IsSize(w) == sizes) Try(line, [&] { Word(o, w, line, anchoring); });
    o.SetAnchoring(anchoring);
  }
  void Word(Object& o, string_view w, int line, Anchoring& anchoring) {
    if (w == "off" || w == "on") return o.SetActive(w == "on");
    if (ReadPlace(w, anchoring)) return;
    const size_t is = w.find('=');
    if (is == w.npos) Fail(Quote(w) + " is no place, +Class, <Template or key=value");
    Queue(o, line, w.substr(0, is), w.substr(is + 1));
  }

  void Queue(Object& o, int line, string_view key, string_view text) {
    string_view of;  // Image.color=
    if (size_t dot = key.find('.'); dot != key.npos) {
      // Taken off only if a component here has a class of that name; boxs.0= keeps its dot, as
      // boxs is a field.
      const string_view head = key.substr(0, dot);
      if (head == "Object" || std::any_of(o.components().begin(), o.components().end(), [&](auto& c) {
            return c->FindClass() && c->FindClass()->name == head;
          })) {
        of = head;
        key.remove_prefix(dot + 1);
      }
    }
    Component* owner = nullptr;
    int owners = 0;
    // FindSlot makes room here already, so boxs.2= lengthens the list before its value is set.
    for (auto& c : o.components())
      if ((of.empty() || c->Class().name == of) && FindSlot(*c, key)) {
        owners += 1;
        owner = c.get();
      }
    const bool own = (of.empty() || of == "Object") && FindObjectKey(key);
    if (!owners && !own && of.empty())
      for (auto& b : kBringers)
        if (b.key == key)
          for (auto name : b.classes)
            if (auto& entry = FindClass(name); !HasClass(o, entry)) {
              owners = 1;
              owner = &AddClass(o, entry);
            }
    if (!owners && !own) Fail("no component of " + Quote(o.name) + " has a field " + Quote(key));
    if (owners + own > 1)
      Fail(Quote(key) + " has several meanings here: write " + std::string(owner->Class().name) + "." +
           std::string(key) + "=" + (own ? " or Object." + std::string(key) + "=" : ""));
    values_.push_back({line, own ? nullptr : owner, &o, key, text, scope_});
  }

  void Below(const TemplateLine& above, Object& o, Scope& scope) {
    for (auto& line : above.Below()) {
      // Set for each line, as Hold leaves scope_ at the scope of the template it has read.
      scope_ = &scope;
      Try(line.number, [&] { Line(line, o, scope); });
    }
  }
  void Line(const TemplateLine& line, Object& o, Scope& scope) {
    string_view word = line.words[0];
    if (word == "...") {
      if (line.span > 1) Say(line.number, "nothing stands below '...'");
      return void(rests_.push_back({&line, &o, &scope}));
    }
    // Only the first word is tested, so a line that goes on must begin with key=value; places and
    // +Class may follow it.
    if (word.find('=') != word.npos) {  // goes on with the object above
      if (line.span > 1) Say(line.number, "nothing stands below a line that only goes on");
      return Apply(o, line.words, line.number, nullptr);
    }
    if (word == "-") {
      if (line.words.size() < 2) Fail("'-' wants a name");
      word = line.words[1];
      Object* here = nullptr;
      // Finds a child from the template or one that an earlier line made; Place refuses the second
      // kind.
      for (auto& c : o.children())
        if (c->name == word) here = c.get();
      const Heading heading{line.number, word, std::string(word), line.words.subspan(2)};
      return Below(line, Place(heading, here, o, scope, nullptr), scope);
    }

    const string_view head = word.substr(0, word.find('.'));
    Component* owner = nullptr;
    // The nearest object upwards with such a field wins, so a line nested deeper can still fill a
    // field of the root. In a held template the search ends at that template's own root.
    for (Object* up = &o; up && !owner; up = up->parent())
      for (auto& c : up->components())
        if (Slot s = FindSlot(*c, head); !owner && s && TakesLine(*s.type)) owner = c.get();
    if (!owner)
      Fail("no component above has a field " + Quote(head) + " for objects; one of its own is written '- " +
           std::string(word) + "'");
    const Slot slot = FindSlot(*owner, word);
    if (!slot) Fail(Quote(head) + " has no " + Quote(word.substr(std::min(head.size() + 1, word.size()))));
    switch (slot.type->kind) {
      case Type::kReference: {
        auto* bound = slot.type->get(slot.at);
        auto* component = dynamic_cast<Component*>(bound);
        // The field may point to a component or to an object. One that the template bound already
        // is changed; null makes Place build a new one.
        Object* here = component ? &component->object() : dynamic_cast<Object*>(bound);
        const Heading heading{line.number, word, std::string(word.substr(word.rfind('.') + 1)),
                              line.words.subspan(1)};
        Object& object = Place(heading, here, o, scope, ClassEntry::Find(slot.type->id));
        BindNow({line.number, owner, word, &object});
        return Below(line, object, scope);
      }
      case Type::kAsset:
        return Hold(line, *owner, slot);
      case Type::kRecord:
        return Record(line, word, *owner, o, scope);
      default:
        Fail(Quote(word) + " is a list: write " + std::string(word) + ".0");
    }
  }

  // A child: what came with the template is changed, everything else is new.
  Object& Place(const Heading& heading, Object* here, Object& above, Scope& scope, const ClassEntry* gets) {
    // Only objects placed by a line of this scope are in `written`, so an inherited child may be
    // changed once.
    if (here && scope.written.contains(here)) Fail(Quote(heading.label) + " stands here twice");
    if (here)
      Change(*here, heading.words, heading.line, gets);
    else
      here = &MakeBelow(above, heading.words, heading.line, heading.name, gets);
    scope.written.insert(here);
    // A second use of a label leaves null, which is a fault only when some @label asks for it.
    if (!scope.labels.try_emplace(heading.label, here).second) scope.labels[heading.label] = nullptr;
    return *here;
  }
  void Change(Object& o, Words words, int line, const ClassEntry* gets) {
    for (auto w : words)
      if (w[0] == '<')
        Say(line, Quote(o.name) + " came with a template already and cannot start from another");
    Apply(o, words, line, gets);
  }
  // So that a second line for the same field is noticed. It is bound again at the end, when all components
  // are there.
  void BindNow(const Binding& binding) {
    bindings_.push_back(binding);
    // A Missing is passed over for now: a line further down may add the component, and if none
    // does, the second Bind in Read reports it.
    try {
      Bind(binding);
    } catch (const Missing&) {
    }
  }
  void Bind(const Binding& b) {
    // Looked up by path each time, since lists may have grown between the two rounds.
    Slot slot = FindSlot(*b.component, b.key);
    SenderAs(*slot.type, *b.object, slot.at);
  }

  // A template or asset that the field holds.
  void Hold(const TemplateLine& line, Component& owner, Slot slot) {
    const std::string key(line.words[0]);
    // Names inside a held template are its own: @Name there does not see the file around it.
    Scope& scope = Enter();
    // Works on a copy of what the field holds, so the shared constant tree stays untouched.
    Own<Object> made = MakeLoose(line.words.subspan(1), line.number, key.substr(key.rfind('.') + 1),
                                 ClassEntry::Find(slot.type->id), {slot.type->held(slot.at)});
    scope.root = made.get();
    scope.labels[line.words[0]] = made.get();
    Below(line, *made, scope);
    slot = FindSlot(owner, key);
    // Moved, not copied, as the queued values point at these very objects.
    slot.type->held(slot.at) = std::move(made);
  }

  void Record(const TemplateLine& line, string_view word, Component& owner, Object& o, Scope& scope) {
    auto read = [&](const TemplateLine& from, size_t first) {
      for (auto w : from.words.subspan(first))
        Try(from.number, [&] {
          const size_t is = w.find('=');
          if (is == w.npos) Fail("a record takes only key=value");
          // time=5 under waves.0 becomes waves.0.time. The joined path stands in no text, so Keep
          // stores it for the view in Value.
          string_view key = Keep(std::string(word) + "." + std::string(w.substr(0, is)));
          if (!FindSlot(owner, key)) Fail("no field " + Quote(key));
          values_.push_back({from.number, &owner, &o, key, w.substr(is + 1), &scope});
        });
    };
    read(line, 1);
    for (auto& more : line.Below()) read(more, 0);
  }

  // `...`: what the root's classes describe and this file does not place.
  void Generate(const TemplateLine& line, Object& above, Scope& scope) {
    scope_ = &scope;
    // One object fills the parent and takes the generated lines; further words on the '...' line
    // may place it differently.
    Object& here = Object::New("Rest", &above);
    here.Fill();
    Apply(here, line.words.subspan(1), line.number, nullptr);
    for (auto& c : scope.root->components()) {
      // `name` is a field of this component or, when there is none, an action. A field is given by
      // a queued value with that key, a bound reference or a filled list; an action by a queued
      // text that has it as a whole word, or by a widget from the template that handles it.
      auto given = [&](string_view name) {
        const Slot field = FindSlot(*c, name);
        for (auto& v : values_)
          if (field ? v.component == c.get() && v.key == name : HasWord(v.text, name)) return true;
        if (!field) return Handles(*scope.root, name);
        return field.type->kind == Type::kReference
                   ? bool(field.type->get(field.at))
                   : field.type->kind == Type::kList && field.type->count(field.at) > 0;
      };
      GeneratedLayout layout = GenerateLayout(store_, c->Class(), RoomOf(here), given);
      if (layout.text.empty()) continue;
      // Read like lines of the file, so field names are looked for from here upwards, and faults
      // carry the number of the '...' line.
      for (auto& made : Take(std::move(layout.text), line.number).Roots())
        Try(line.number, [&] { Line(made, here, scope); });
    }
  }

  // ---- values

  void Set(const Value& v) {
    scope_ = v.scope;
    line_ = v.line;
    if (!v.component) return FindObjectKey(v.key)->set(*v.object, v.text);
    Slot slot = FindSlot(*v.component, v.key);
    CheckFieldLimits(*v.component, v.key, v.text);
    Assign(*slot.type, slot.at, v.text);
  }
  void Assign(const Type& t, void* to, string_view text) {
    switch (t.kind) {
      case Type::kText:
        *static_cast<std::string*>(to) = Unquoted(text);
        break;
      case Type::kValue:
        t.parse(to, Unquoted(text));
        if (t.id == typeid(Handlers))
          for (auto& call : static_cast<Handlers*>(to)->calls) {
            call.where = Where(line_);
            call.value = Unquoted(call.value);
          }
        break;
      case Type::kReference:
        // target= with nothing after it clears what the template had bound.
        if (text.empty()) return void(t.set(to, nullptr));
        if (text[0] != '@') Fail("an object is written @Name");
        SenderAs(t, Labelled(text.substr(1)), to);
        break;
      case Type::kAsset: {
        if (text.empty()) return t.held(to).reset();
        Prefab found = store_.Get(Unquoted(text), path_);
        if (auto* entry = ClassEntry::Find(t.id); entry && !HasClass(*found.root, *entry))
          Fail(Quote(text) + " is no " + std::string(entry->name));
        t.held(to) = found.root;
        break;
      }
      case Type::kRecord:
        Fail("a record is written as a line of its own");
      case Type::kList:
      case Type::kMap: {
        if (text.size() < 2 || text.front() != '[' || text.back() != ']')
          Fail(t.kind == Type::kList ? "a list is written [a b c]"
                                     : "a map is written [key,value key,value]");
        std::vector<string_view> items;
        // The outer brackets are off, so spaces split the items, while quotes and inner brackets
        // keep theirs together.
        SplitWords(text.substr(1, text.size() - 2), items);
        // Emptied first, so that elements start anew and do not keep what a template had put
        // there.
        t.resize(to, 0);
        t.resize(to, items.size());
        for (size_t i = 0; i < items.size(); ++i) {
          string_view item = items[i];
          if (t.kind == Type::kMap) {
            // The first comma splits: [a,1,2 b,3,4] gives key a with 1,2 and key b with 3,4.
            const size_t comma = item.find(',');
            if (comma == item.npos) Fail("a map is written [key,value key,value]");
            Assign(t.key(), t.key_at(to, i), item.substr(0, comma));
            item.remove_prefix(comma + 1);
          }
          Assign(t.element(), t.at(to, i), item);
        }
        break;
      }
      default:
        ReadText(t, to, text);
    }
  }
  Object& Labelled(string_view name) {  // Name or Name/child
    // Panel/Title is the child Title of the line called Panel; only the first part must be a
    // label.
    const size_t slash = name.find('/');
    auto it = scope_->labels.find(name.substr(0, slash));
    if (it == scope_->labels.end()) Fail("no line here is called " + Quote(name.substr(0, slash)));
    if (!it->second) Fail("several lines are called " + Quote(name.substr(0, slash)));
    Object* found = slash == name.npos ? it->second : it->second->Child(name.substr(slash + 1));
    if (!found) Fail("no object " + Quote(name));
    return *found;
  }

  // ---- faults

  string_view Keep(std::string s) { return kept_.emplace_back(std::move(s)); }
  std::string Where(int line) const { return std::string(path_) + ".prefab:" + std::to_string(line); }
  void Say(int line, const std::string& what) { store_.Fault(Where(line) + ": " + what); }
  template <class F>
  void Try(int line, F&& f) {
    // Ends only the step given to it: what that step had done stays, and the reader goes on with
    // the next word or line.
    try {
      f();
    } catch (const std::exception& e) {
      Say(line, e.what());
    }
  }

  Resources& store_;
  const string_view path_;
  // Words are views into these texts, and a deque does not move them when generated text is added.
  std::deque<TemplateLines> texts_;
  std::deque<std::string> kept_;
  std::deque<Scope> scopes_;
  // Gone through by index in Read, as a '...' in generated text would add to it meanwhile.
  std::vector<Rest> rests_;
  std::vector<Binding> bindings_;
  std::vector<Value> values_;
  Scope* scope_ = nullptr;  // of the line or value at work
  int line_ = 0;
};

}  // namespace

Own<Object> ReadTemplate(Resources& store, string_view path, std::string text) {
  return Reader(store, path).Read(std::move(text));
}

}  // namespace engine
