/*
 * Turns a template's name into a path, reads the text behind it once and hands out the one shared
 * tree until it is evicted. Names are looked for among registered texts, then among files, and by
 * Get at last among pictures. Read prefers text kept in memory to a file and passes it to the
 * template reader, which may come back through Get for templates it includes. Asynchronous loads
 * do the same work from a queue sorted by priority, which one later step empties.
 */
#include "engine/assets/resources.h"

#include <algorithm>

#include "engine/assets/generated_layout.h"
#include "engine/assets/template_reader.h"
#include "engine/core/content.h"
#include "engine/render/painter.h"

namespace engine {
namespace {

std::string_view WithoutEnding(std::string_view name) {
  if (name.ends_with(".prefab")) name.remove_suffix(7);
  return name;
}
std::string ImageText(const std::string& sprite, Vec2 size) {
  return "sprite=\"" + sprite + "\" " + ToText(size.x) + "x" + ToText(size.y) + "\n";
}

// An answer for whoever awaits it, in its turn.
template <class T, class F>
Task<T> Deliver(Resources& store, Owner owner, int priority, F get) {
  auto delivery = std::make_shared<TaskSource<T>>();
  store.InTurn(std::move(owner), priority, [delivery, get] { delivery->Set(get()); });
  return delivery->Await();
}

}  // namespace

std::string Resources::Find(std::string_view name, std::string_view near) const {
  name = WithoutEnding(name);
  std::string path = written_.Find(name, near);
  return path.empty() ? ContentIndex::Templates().Find(name, near) : path;
}
bool Resources::Has(std::string_view name) const {
  return !Find(name).empty() || !ContentIndex::Pictures().Find(WithoutEnding(name)).empty();
}
std::vector<std::string> Resources::Templates() const { return ContentIndex::Templates().All(); }

void Resources::Write(std::string path, std::string text) {
  ready_.erase(path);
  // The flag is true only for a new path, so a path written again gets no second entry in the
  // index. With the cached tree erased, the next Read parses the new text; trees handed out before
  // stay as they are.
  if (texts_.insert_or_assign(path, std::move(text)).second) written_.Add(std::move(path));
}

Prefab Resources::Get(std::string_view name, std::string_view near) {
  std::string path = Find(name, near);
  if (path.empty()) {
    path = ContentIndex::Pictures().Find(WithoutEnding(name), near);
    // Stored under the picture's own path, so that Read finds the text here and asks for no file.
    if (!path.empty() && !texts_.contains(path)) texts_[path] = ImageText(path, Painter::SizeOf({path}));
  }
  if (path.empty()) throw Missing("template '" + std::string(name) + "', no file of content/ has this name");
  return Read(path);
}
Prefab Resources::Read(const std::string& path) {
  Entry& entry = ready_[path];  // stays in its place while others are read
  if (entry.root) return {entry.root};
  // Still set when ReadTemplate below comes back for the same path, as when A includes B and B
  // includes A.
  if (entry.reading) throw std::runtime_error("'" + path + "' includes itself");

  auto written = texts_.find(path);
  std::optional<std::string> text =
      written != texts_.end() ? written->second : ReadFile(ContentPath(path + ".prefab"));
  if (!text) throw Missing("file " + path + ".prefab");
  entry.reading = true;
  Own<Object> root = ReadTemplate(*this, path, std::move(*text));
  entry.reading = false;
  if (!root) throw std::runtime_error("template '" + path + "' is empty");
  entry.root = std::move(root);
  return {entry.root};
}

void Resources::InTurn(Owner owner, int priority, std::function<void()> call) {
  // Only the first call into an empty queue books the step; those that follow share it.
  if (waiting_.empty()) App::Later(App::Current().Lifetime(), [this] { Arrivals(); });
  // Goes before the first call of lower priority: with 99, 99, 10 waiting, a 50 lands third, and
  // so does another 99, behind its equals.
  auto at = std::find_if(waiting_.begin(), waiting_.end(), [&](auto& w) { return w.priority < priority; });
  waiting_.insert(at, {priority, std::move(owner), std::move(call)});
}
void Resources::Arrivals() {
  for (auto& w : std::exchange(waiting_, {}))  // what they ask for comes a step later
    if (w.owner) Guard("load", w.call);
}
Task<Prefab> Resources::Load(Owner owner, std::string path, int priority) {
  return Deliver<Prefab>(*this, owner, priority, [this, path] {
    try {
      return Get(path);
    } catch (const std::exception& e) {
      Missed(e.what());
      return Prefab();
    }
  });
}
Task<std::shared_ptr<const std::string>> Resources::LoadText(Owner owner, std::string path, int priority) {
  using Text = std::shared_ptr<const std::string>;
  return Deliver<Text>(*this, owner, priority, [this, path]() -> Text {
    // The empty ending comes first, so a path that has its extension already is taken as it is.
    for (const char* ending : {"", ".txt", ".csv", ".json", ".xml"})
      if (auto text = ReadFile(ContentPath(path + ending)))
        return std::make_shared<const std::string>(std::move(*text));
    Missed("missing: text '" + path + "'");
    return nullptr;
  });
}
void Resources::Missed(const std::string& what) {
  if (missed_.insert(what).second) LogError(what);
}
Prefab Resources::Visible(std::string_view name, Vec2 tile) {
  try {
    return Get(name);
  } catch (const Missing& e) {
    Missed(e.what());
  }
  const std::string plain(WithoutEnding(name)), path = "missing/" + tile.ToText() + "/" + plain;
  texts_.try_emplace(path, ImageText(plain, tile));
  return Read(path);
}

void Resources::DropUnused() {
  // A count of 1 is the cache's own share. An entry without a root may be in the middle of Read
  // and stays.
  std::erase_if(ready_, [](auto& e) { return e.second.root && e.second.root.use_count() == 1; });
}

Prefab Resources::For(const ClassEntry& type, float cell_width) {
  if (const std::string own = Find(type.name); !own.empty()) return Get(own);
  const std::string path = "generated/" + std::to_string(int(cell_width)) + "/" + std::string(type.name);
  // The text outlives an eviction by DropUnused, so it is generated once per path: Shop at width
  // 120 is generated/120/Shop.
  if (!texts_.contains(path)) texts_[path] = GenerateTemplate(*this, type, cell_width);
  return Read(path);  // not by its name: no other template may come to depend on it
}

void Resources::Fault(std::string text) {
  if (std::find(faults.begin(), faults.end(), text) != faults.end()) return;
  LogError(text);
  faults.push_back(std::move(text));
}

}  // namespace engine
