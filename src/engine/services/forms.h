#pragma once
// The screens that lie over one another: opened by name, closed at once, each opening a new object.
#include <any>
#include <string>
#include <vector>

#include "engine/core/event.h"
#include "engine/core/object.h"

namespace engine {

// Base of every screen; stands on the root of its template. It may close itself in any of its hooks: the
// later ones are left out then.
class Form : public Component {
 public:
  virtual void OnInit(const std::any&) {}     // before it is active
  virtual void OnOpen(const std::any&) {}     // after OnCreate and OnEnable
  virtual void OnClose(bool /*shutdown*/) {}  // with `shutdown` everything ends: leave others alone
  void OnDestroy() override;                  // an override calls this one

  void Close();  // takes effect in the call; the object stays readable to the end of the step
  int32_t serial() const { return serial_; }
  const std::string& asset() const { return asset_; }  // the name it was opened by, without ending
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
  static const std::vector<std::string>& Groups();  // "Normal", "Top", "System": from below to above

  struct Opening {
    int32_t serial;
    Task<Ref<Form>> form;  // a later step's answer; empty when it could not be opened or has closed meanwhile
  };
  // A template's path, or the class of a form that has none yet.
  Opening Open(std::string asset, std::any data = {}, const std::string& group = "Normal");
  void Close(int32_t serial);     // also while it opens; unknown ones are ignored
  Task<> Closed(int32_t serial);  // until it has closed; at once when it never opened

  // Raised a step after a form has opened: its asset, and the form unless it has closed since.
  Event<std::string, Ref<Form>> Opened;

  // Of open forms; names go by their last part: "UIMail" finds "UI/Mail/UIMail".
  Form* Find(std::string_view asset) const;  // may be empty
  Form* Find(int32_t serial) const;
  std::vector<Form*> In(std::string_view group) const;  // the top one last
  Form* Top(std::string_view group) const;              // may be empty
  std::vector<Form*> All() const;                       // group by group
  bool IsLoading(std::string_view asset) const;
  std::vector<int32_t> Loading() const;  // serial ids

  // What is wrong with the handlers that a form's template names: "ui/UIBag.prefab:12: …". Each opening logs
  // it.
  static std::vector<std::string> Faults(const Object& form);

  // Groups with a greater depth lie above; equal ones keep their order.
  void SetDepth(const std::string& group, int32_t depth);

 private:
  friend class Form;
  struct Entry {  // a form that is asked for or open
    int32_t serial;
    std::string asset, group;
    std::any data;
    std::shared_ptr<Delivery<Ref<Form>>> answer;
    Ref<Form> form;  // empty while it loads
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
