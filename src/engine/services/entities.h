#pragma once
// What is loaded into the world by the path of a template: actors, effects, the logic of a scene. Each has a
// number that the one who asks chooses.
#include <any>
#include <deque>
#include <string>
#include <vector>

#include "engine/core/object.h"

namespace engine {

// Base of the component that runs such an object. Each showing makes a new object; pools for what is needed
// often stand above this.
class Entity : public Component {
 public:
  virtual void OnInit(const std::any&) {}    // before it is active
  virtual void OnShow(const std::any&) {}    // after OnCreate and OnEnable
  virtual void OnHide(bool /*shutdown*/) {}  // with `shutdown` everything ends: leave others alone
  virtual void OnRecycle() {}                // after OnHide, before the object goes
  void OnDestroy() override;                 // an override calls this one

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
    int32_t id;                         // of no other entity
    std::string asset;                  // path of a template
    const ClassEntry* logic = nullptr;  // put on the root unless it has one; none: the template's own
    std::string group = "Default";
    std::any data = {};
    int priority = 99;
  };
  // A later step's answer; empty when it cannot be shown or was hidden meanwhile. With a logic class a
  // missing template appears as a tile that bears its name.
  Task<Ref<Entity>> Show(Request request);
  void Hide(int32_t id);  // also while it loads; unknown ones are ignored
  void HideLoading();
  void HideAll();  // all that are shown

  bool Has(int32_t id) const { return Find(id); }
  Entity* Find(int32_t id) const;  // a shown one; may be empty
  bool IsLoading(int32_t id) const;
  std::vector<Entity*> In(std::string_view group) const;  // in the order of showing

 private:
  friend class Entity;
  struct Entry {
    uint64_t showing;  // an id may be used again while its last bearer waits for its end
    Request request;
    std::shared_ptr<Delivery<Ref<Entity>>> answer;
    Ref<Entity> entity;  // empty while it loads
  };
  std::deque<Entry>::iterator PlaceOf(uint64_t showing);
  Entry* EntryOf(uint64_t showing);
  const Entry* EntryWith(int32_t id) const;
  void Appear(uint64_t showing);
  Entity& Make(Entry& entry);
  void Leave(uint64_t showing, bool shutdown);
  void HideEach(bool shown);

  std::deque<Entry> entries_;  // as they were asked for, so sorted by `showing`
  uint64_t last_ = 0;
};

}  // namespace engine
