/*
 * Collects the sprites that templates or a scene object name and hands them to the Screen's
 * painter ahead of use. SpriteWalk first builds the whole list from the described fields of
 * components; PrepareArt then works through it over several frames, PrepareArtNow in one go.
 * Without a painter the list is still built, but nothing is prepared.
 */
#include "engine/render/prepare_art.h"

#include <unordered_set>

#include "engine/host/device.h"
#include "engine/render/motion.h"
#include "engine/render/painter.h"
#include "engine/render/screen.h"

namespace engine {
namespace {

constexpr double kSecondsPerFrame = 0.012;

// Finds every sprite that a tree names, through the described fields of its components.
class SpriteWalk {
 public:
  struct Use {
    Sprite sprite;
    Vec2 size;    // of its object; zero for the sprite's own
    float scale;  // of its object in the world
  };
  std::vector<Use> uses;

  // A root is marked before its tree is entered, so templates that name each other, or themselves,
  // end the recursion. Only roots are remembered: a sprite named twice is listed twice.
  void AddTree(const Object& root) {
    if (!seen_.insert(&root).second) return;
    root.EachBelow([this](const Object& object) {
      // The cast to void* gives the address of the complete component, which can differ from that
      // of its Component part when a class has several bases.
      for (auto& component : object.components())
        if (auto* entry = component->FindClass())
          AddFields(entry->fields(), dynamic_cast<void*>(component.get()), object);
      return true;
    });
  }

 private:
  void Add(const std::string& name, const Object& object) {
    // The larger axis counts: an object scaled 1 × 2 is recorded with 2.
    const Vec2 scale = object.Scale();
    if (!name.empty()) uses.push_back({{name}, object.Size(), std::max(scale.x, scale.y)});
  }
  void AddFields(const std::vector<Field>& fields, void* record, const Object& object) {
    for (auto& field : fields) AddValue(field.type(), field.In(record), object);
  }
  void AddValue(const Type& type, void* value, const Object& object) {
    if (type.kind == Type::kAsset) {
      if (auto& root = type.held(value)) AddTree(*root);
    } else if (type.id == typeid(Sprite)) {
      Add(static_cast<Sprite*>(value)->name, object);
    } else if (type.id == typeid(Track)) {
      for (auto& [time, name] : static_cast<Track*>(value)->pictures) Add(name, object);
    } else if (type.kind == Type::kRecord) {
      AddFields(type.fields(), value, object);
    } else if (type.kind == Type::kList || type.kind == Type::kMap) {
      for (size_t i = 0; i < type.count(value); ++i) AddValue(type.element(), type.at(value, i), object);
    }
  }

  std::unordered_set<const Object*> seen_;
};

void Prepare(const Owner& owner, const SpriteWalk::Use& use) {
  if (auto* painter = App::State<Screen>().painter) painter->Prepare(owner, use.sprite, use.size, use.scale);
}

}  // namespace

Task<> PrepareArt(Owner owner, std::vector<Prefab> templates) {
  SpriteWalk walk;
  for (auto& prefab : templates)
    if (prefab) walk.AddTree(*prefab.root);
  const auto stopwatch = App::State<Device>().stopwatch;
  double pause_at = stopwatch() + kSecondsPerFrame;
  for (auto& use : walk.uses) {
    Prepare(owner, use);
    // Checked only after a sprite, so each turn prepares at least one, even if that alone takes
    // longer than the 0.012 seconds.
    if (stopwatch() < pause_at) continue;
    co_await NextStep();
    // Read anew after the wait, or the time spent away would use up this turn's share.
    pause_at = stopwatch() + kSecondsPerFrame;
  }
}

void PrepareArtNow(Owner owner, const Object& root) {
  SpriteWalk walk;
  walk.AddTree(root);
  for (auto& use : walk.uses) Prepare(owner, use);
}

}  // namespace engine
