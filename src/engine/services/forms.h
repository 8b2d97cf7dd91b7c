#pragma once
// The stack of screens ("forms"). They open asynchronously by name and close at once; each opening creates a
// new object.
#include <any>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

// Base of every screen; sits on the root of its template. It may close itself in any hook, and the later
// hooks are then skipped.
class Form : public Component {
 public:
  virtual void OnInit(const std::any&) {}     // before it is active
  virtual void OnOpen(const std::any&) {}     // after OnCreate and OnEnable
  virtual void OnClose(bool /*shutdown*/) {}  // at `shutdown`, do not touch other objects
  void OnDestroy() override;                  // overrides must call this

  void Close();  // takes effect at once; the memory stays valid until the end of the step
  int32_t serial() const { return serial_; }
  const std::string& asset() const { return asset_; }  // the name it was opened by, without extension
  const std::string& group() const { return group_; }
  DESCRIBE()

 private:
  friend class Forms;
  int32_t serial_ = 0;
  std::string asset_, group_;
};

class Forms : public Living {
 public:
  Forms();
  static const std::vector<std::string>& Groups();  // "Normal", "Top", "System": back to front

  struct Opening {
    int32_t serial;
    Task<Ref<Form>> form;  // completes in a later step; null if opening failed or it has closed
  };
  // A template's path, or the class of a form that has none yet.
  Opening Open(std::string asset, std::any data = {}, const std::string& group = "Normal");
  void Close(int32_t serial);     // also while it opens; unknown ones are ignored
  Task<> Closed(int32_t serial);  // until it has closed; at once when it never opened

  // Raised a step after a form has opened: its asset, and the form unless it has closed since.
  Event<std::string, Ref<Form>> Opened;

  // These search the open forms and may return null. Names match by their last part: "UIMail" finds
  // "UI/Mail/UIMail".
  Form* Find(std::string_view asset) const;
  Form* Find(int32_t serial) const;
  std::vector<Form*> In(std::string_view group) const;  // the top one last
  Form* Top(std::string_view group) const;
  std::vector<Form*> All() const;  // group by group
  bool IsLoading(std::string_view asset) const;
  std::vector<int32_t> Loading() const;  // serial ids

  // Validates the handlers that a form's template names: "ui/UIBag.prefab:12: …". Logged at each opening.
  static std::vector<std::string> Faults(const Object& form);

  // Groups with a greater depth lie above; equal ones keep their order.
  void SetDepth(const std::string& group, int32_t depth);

 private:
  friend class Form;
  struct Entry {  // a form that is loading or open
    int32_t serial;
    std::string asset, group;
    std::any data;
    std::shared_ptr<TaskSource<Ref<Form>>> answer;
    Ref<Form> form;  // null while it loads
  };
  struct Group {
    std::string name;
    Ref<Object> object;
    int32_t depth = 0;
  };
  Group& GroupOf(std::string_view name);
  Entry* EntryOf(int32_t serial);
  void Show(int32_t serial);
  Form& Make(Entry& entry);
  void Leave(int32_t serial, bool shutdown);

  std::vector<Entry> entries_;  // in the order of opening
  std::vector<Group> groups_;
  int32_t last_ = 0;
};

}  // namespace engine
