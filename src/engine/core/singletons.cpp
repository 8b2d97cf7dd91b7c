#include "engine/core/singletons.h"

#include <algorithm>

namespace engine {

size_t Singletons::NextIndex() {
  static size_t next = 0;  // numbers for classes, the same for the whole process
  return next++;
}
void* Singletons::Make(size_t index, const std::type_info& type, Box (*make)()) {
  if (closed_) throw Missing(ShortName(type) + ", " + name_ + " is ending");
  if (std::find(making_.begin(), making_.end(), index) != making_.end())
    throw std::logic_error(ShortName(type) + " needs itself while it is made");
  making_.push_back(index);
  struct Pop {
    std::vector<size_t>& v;
    ~Pop() { v.pop_back(); }
  } pop{making_};
  Box box = make();
  box.index = index;
  if (made_.size() <= index) made_.resize(index + 1);
  made_[index] = box.object;
  order_.push_back(box);
  if (box.start) box.start(box.object);  // others may ask for it now
  return box.object;
}
void Singletons::Clear() {
  closed_ = true;
  EachLiving([](Living& l) { l.End(); });  // first nobody calls them any more
  while (!order_.empty()) {
    Box box = order_.back();
    order_.pop_back();
    made_[box.index] = nullptr;
    box.drop(box.object);
  }
  closed_ = false;
}

}  // namespace engine
