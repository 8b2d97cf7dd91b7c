#pragma once
// Player data that several screens show at once. Whoever changes it notes the change under the type's name;
// a few frames later all who show such data hear of it, once for all changes.
#include <any>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "framework/base.h"

struct GlobalDataUpdatedEventArgs {
  std::string Name;            // the type's
  std::vector<std::any> Data;  // what was noted with each change; empty ones tell nothing more
};

namespace DataContainerUpdateEventManager {
void AddEvent(const std::string& typeName, std::any changeData = {});
void PostAllEvent();  // once a frame; every fifth frame in which changes wait posts them
}  // namespace DataContainerUpdateEventManager

// What a screen, a controller or an entity does when data of a type has changed:
// calls.Add<TimeData>([this] { … }). Its holder clears it when it closes or hides.
class DataChangeCalls {
 public:
  template <class T>
  void Add(std::function<void()> call) {
    Add(engine::ShortName(typeid(T)), std::move(call));
  }
  void Add(std::string type_name, std::function<void()> call);
  void Clear() { owner_.EndLife(); }

 private:
  Living owner_;
};

// One shared object, none at first. Readers keep what GetData answers: the next answer of the server may
// bring another one.
template <class T>
class SingleDataContainer {
 public:
  const std::shared_ptr<T>& GetData() const { return data_; }
  void UpdateData(std::shared_ptr<T> data) {
    if (!data) return;
    data_ = std::move(data);
    Refresh();
  }
  void Refresh() {  // it has been changed in place
    DataContainerUpdateEventManager::AddEvent(engine::ShortName(typeid(T)), data_);
  }
  void Clear() { data_ = nullptr; }  // tells nobody

 private:
  std::shared_ptr<T> data_;
};
