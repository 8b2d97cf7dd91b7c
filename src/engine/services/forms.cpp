/*
 * Opens screens by name, keeps them in groups and closes them. Open enters a request and queues
 * Show, which has Make build the object from its template, runs the hooks and then answers the
 * caller. Leave is the common end for closing, failure and outside destruction. Entries are found
 * by serial number, as the same asset may be open several times and hooks may change the list.
 */
#include "engine/services/forms.h"

#include <algorithm>

#include "engine/assets/resources.h"
#include "engine/core/handlers.h"
#include "engine/core/scene.h"

namespace engine {
namespace {

Forms& TheForms() { return App::State<Forms>(); }
// Without a '/' rfind gives npos, and npos + 1 is 0, so the whole path is returned.
std::string_view LastPart(std::string_view path) { return path.substr(path.rfind('/') + 1); }
// A name with a '/' must match in full: "UIMail" finds "UI/Mail/UIMail", but "Mail/UIMail" does
// not.
bool SameAsset(std::string_view asset, std::string_view name) {
  if (name.ends_with(".prefab")) name.remove_suffix(7);
  return asset == name || (name.find('/') == name.npos && LastPart(asset) == name);
}

// Tries the full path, then its last part, and at last a class of that name. For "UI/Mail/UIMail"
// the second and third attempts look for "UIMail".
Prefab TemplateOf(const std::string& asset) {
  auto& store = App::State<Resources>();
  const std::string name(LastPart(asset));
  for (auto& path : {asset, name})
    if (const std::string found = store.Find(path); !found.empty()) return store.Get(found);
  if (auto* entry = ClassEntry::Find(name)) return store.For(*entry);
  throw Missing("form '" + asset + "'");
}

}  // namespace

// ---- one form

void Form::Close() { TheForms().Leave(serial_, false); }
// After Close the entry is already gone, so Leave does nothing and OnClose does not run again.
void Form::OnDestroy() {  // by somebody else than Close: everything ends
  if (App::Has<Forms>()) TheForms().Leave(serial_, true);
}

// ---- opening

const std::vector<std::string>& Forms::Groups() {
  static const std::vector<std::string> groups{"Normal", "Top", "System"};
  return groups;
}
Forms::Forms() {
  // The groups are created in back-to-front order, and SetDepth falls back on that order for equal
  // depths.
  for (auto& name : Groups()) {
    Object& group = Object::New(name, &App::State<Scene>().interface());
    group.Fill();
    groups_.push_back({name, group});
  }
}

Forms::Opening Forms::Open(std::string asset, std::any data, const std::string& group) {
  // Called for its exception, before anything is entered, so an unknown group leaves no entry
  // behind.
  GroupOf(group);  // must exist
  // SameAsset strips the extension from the name it is asked for, so stored names must not have
  // one.
  if (asset.ends_with(".prefab")) asset.resize(asset.size() - 7);
  const int32_t serial = ++last_;
  auto answer = std::make_shared<TaskSource<Ref<Form>>>();
  entries_.push_back({serial, std::move(asset), group, std::move(data), answer, {}});
  App::State<Resources>().InTurn(*this, 99, [this, serial] { Show(serial); });
  return {serial, answer->Await()};
}

void Forms::Show(int32_t serial) {
  Entry* entry = EntryOf(serial);
  if (!entry) return;  // closed while it was loading
  Ref<Form> form;
  try {
    form = Make(*entry);
  } catch (...) {
    LogCurrentException("opening " + entry->asset);
    // Answers the caller with null and removes the entry, so that Closed ends as well.
    return Leave(serial, false);
  }
  const std::any data = entry->data;  // hooks may open and close forms, which moves the entries
  const std::string asset = entry->asset;
  // Each hook runs only while the form is still listed: a Close in OnInit skips both the
  // activation and OnOpen.
  auto step = [&](auto hook) {
    if (EntryOf(serial)) Guard(asset.c_str(), hook);
  };
  step([&] { form->OnInit(data); });
  step([&] { form->object().SetActive(true); });
  step([&] { form->OnOpen(data); });
  // The pointer from above may be stale after the hooks. If the form has closed, Leave has already
  // answered.
  if (!(entry = EntryOf(serial))) return;
  std::exchange(entry->answer, nullptr)->Set(form);
  // Deferred, so listeners run outside the opening itself. They get a copy of the name, as the
  // entry may be gone by then.
  App::Later(*this, [this, asset, form] { Opened.Raise(asset, form); });
}

Form& Forms::Make(Entry& entry) {
  Object& o = TemplateOf(entry.asset).New(&*GroupOf(entry.group).object, false);
  Form* form = o.Find<Form>();
  if (!form) {
    // Discards the object at once, so that a template without a form leaves nothing on the screen.
    o.DestroyNow();
    throw std::runtime_error("its root is no form");
  }
  o.Fill();
  for (auto& child : o.children()) child->Fill();
  // Faulty handlers are reported but do not stop the form from opening.
  for (auto& fault : Faults(o)) App::State<Resources>().Fault(fault);
  form->serial_ = entry.serial;
  form->asset_ = entry.asset;
  form->group_ = entry.group;
  // Marks the entry as open: the searches now find it, and IsLoading no longer counts it.
  entry.form = form;
  return *form;
}

std::vector<std::string> Forms::Faults(const Object& form) {
  std::vector<std::string> all;
  EachHandlers(form, [&](Object& sender, std::string_view event, Handlers& handlers) {
    // The flag is true for these three events and false for the rest, so the same handler can be
    // judged differently depending on its event.
    const bool own_value = event == "onChange" || event == "onEnd" || event == "onLink";
    for (auto& fault : handlers.Faults(sender, own_value)) all.push_back(fault);
  });
  return all;
}

// ---- closing

void Forms::Close(int32_t serial) { Leave(serial, false); }
void Forms::Leave(int32_t serial, bool shutdown) {
  auto it = std::find_if(entries_.begin(), entries_.end(), [&](auto& e) { return e.serial == serial; });
  if (it == entries_.end()) return;
  // Taken out of the list before OnClose, so a form that closes itself there finds no entry and
  // the hook is not repeated.
  const Entry entry = std::move(*it);
  entries_.erase(it);
  if (Form* form = entry.form.Get()) {
    Guard(entry.asset.c_str(), [&] { form->OnClose(shutdown); });
    // OnClose may have destroyed the object, hence the second test. At shutdown the object is left
    // alone, as its destruction is already under way.
    if (!shutdown && entry.form) {
      form->object().SetActive(false);
      form->object().Destroy();
    }
  }
  // Still set if the form closed or failed before opening was complete.
  if (entry.answer) entry.answer->Set({});
}
// Looks once per step, so it can end a step after the closing. An unknown serial ends it at once.
Task<> Forms::Closed(int32_t serial) {
  while (EntryOf(serial)) co_await NextStep();
}

// ---- questions

Forms::Group& Forms::GroupOf(std::string_view name) {
  for (auto& g : groups_)
    if (g.name == name) return g;
  throw Missing("form group '" + std::string(name) + "'");
}
// The pointer holds until the next form is opened or closed, since both shift the vector.
Forms::Entry* Forms::EntryOf(int32_t serial) {
  for (auto& e : entries_)
    if (e.serial == serial) return &e;
  return nullptr;
}
// With several open forms of that name, the one opened first is returned.
Form* Forms::Find(std::string_view asset) const {
  for (auto& e : entries_)
    if (e.form && SameAsset(e.asset, asset)) return e.form.Get();
  return nullptr;
}
Form* Forms::Find(int32_t serial) const {
  for (auto& e : entries_)
    if (e.serial == serial) return e.form.Get();
  return nullptr;
}
std::vector<Form*> Forms::In(std::string_view group) const {
  std::vector<Form*> all;
  for (auto& e : entries_)
    if (e.form && e.group == group) all.push_back(e.form.Get());
  // The order on the screen decides, not the order of opening, so Top can take the last one.
  std::ranges::sort(all, {}, [](const Form* form) { return form->object().SiblingIndex(); });
  return all;
}
Form* Forms::Top(std::string_view group) const {
  auto all = In(group);
  return all.empty() ? nullptr : all.back();
}
std::vector<Form*> Forms::All() const {
  std::vector<Form*> all;
  for (auto& group : Groups())
    for (Form* f : In(group)) all.push_back(f);
  return all;
}
// True if at least one request of that name is loading, even when another form of that name is
// already open.
bool Forms::IsLoading(std::string_view asset) const {
  return std::any_of(entries_.begin(), entries_.end(),
                     [&](auto& e) { return !e.form && SameAsset(e.asset, asset); });
}
std::vector<int32_t> Forms::Loading() const {
  std::vector<int32_t> all;
  for (auto& e : entries_)
    if (!e.form) all.push_back(e.serial);
  return all;
}

void Forms::SetDepth(const std::string& group, int32_t depth) {
  GroupOf(group).depth = depth;
  // The highest place that a group now holds serves as the target, so siblings above all the
  // groups stay above them.
  size_t highest = 0;
  for (auto& g : groups_) highest = std::max(highest, g.object->SiblingIndex());
  // Each group goes before the first with a greater depth, which keeps equal ones in the order of
  // `groups_`. Depths 5, 0, 0 for Normal, Top, System give Top, System, Normal.
  std::vector<Group*> order;
  for (auto& g : groups_)
    order.insert(std::find_if(order.begin(), order.end(), [&](Group* o) { return o->depth > g.depth; }), &g);
  // Each move to the highest place pushes the groups moved earlier down by one, so the last in
  // `order` ends on top.
  for (Group* g : order) g->object->SetSiblingIndex(highest);
}

}  // namespace engine
