#pragma once
// Entities are objects loaded into the world from a template: actors, effects, the logic of a scene. The
// caller chooses each one's id.
#include <any>
#include <deque>
#include <string>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// Base of the component that drives an entity. Each Show creates a new object; pooling is left to the game.
class Entity : public Component {
 public:
  virtual void OnInit(const std::any&) {}    // before it is active
  virtual void OnShow(const std::any&) {}    // after OnCreate and OnEnable
  virtual void OnHide(bool /*shutdown*/) {}  // at `shutdown`, do not touch other objects
  virtual void OnRecycle() {}                // after OnHide, before the object is destroyed
  void OnDestroy() override;                 // overrides must call this

  int32_t id() const { return id_; }
  const std::string& group() const { return group_; }
  DESCRIBE()

 private:
  friend class Entities;
  int32_t id_ = 0;
  uint64_t showing_ = 0;
  std::string group_;
};

class Entities : public Living {
 public:
  struct Request {
    int32_t id;                         // must be unique
    std::string asset;                  // path of a template
    const ClassEntry* logic = nullptr;  // added to the root unless it has one; null: the template's own
    std::string group = "Default";
    std::any data = {};
    int priority = 99;
  };
  // Completes in a later step; null if it cannot be shown or was hidden meanwhile. With a logic class, a
  // missing template appears as a placeholder tile with its name.
  Task<Ref<Entity>> Show(Request request);
  Ref<Entity> ShowNow(Request request);  // the same at once, for pools that defer their requests themselves
  void Hide(int32_t id);                 // also while it loads; unknown ones are ignored
  void HideLoading();
  void HideAll();  // all that are shown

  bool Has(int32_t id) const { return Find(id); }
  Entity* Find(int32_t id) const;  // null unless it is shown
  bool IsLoading(int32_t id) const;
  std::vector<Entity*> In(std::string_view group) const;  // in the order of showing

 private:
  friend class Entity;
  struct Entry {
    uint64_t showing;  // an id may be used again before the previous entity is destroyed
    Request request;
    std::shared_ptr<TaskSource<Ref<Entity>>> answer;
    Ref<Entity> entity;  // null while it loads
  };
  std::deque<Entry>::iterator PlaceOf(uint64_t showing);
  Entry* EntryOf(uint64_t showing);
  const Entry* EntryWith(int32_t id) const;
  uint64_t Enter(Request request);  // returns its `showing`
  void Appear(uint64_t showing);
  Entity& Make(Entry& entry);
  void Leave(uint64_t showing, bool shutdown);
  void HideEach(bool shown);

  std::deque<Entry> entries_;  // in the order of the requests, so sorted by `showing`
  uint64_t last_ = 0;
};

}  // namespace engine
