/*
 * Ends lifetimes and notifies their observers. End clears `self` and EndLife raises the life count
 * before NotifyEndObservers runs, so expired owners already test false in the callbacks.
 */
#include "engine/core/living.h"

#include <cxxabi.h>

#include <cstdlib>

namespace engine {

std::string ShortName(const std::type_info& type) {
  int status = 0;
  char* plain = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
  std::string name = plain ? plain : type.name();
  std::free(plain);
  size_t colons = name.rfind("::", name.find('<'));
  return colons == name.npos ? name : name.substr(colons + 2);
}

std::string Owner::Name() const {
  if (!*this) return "nobody";
  Living& self = *record_->self;
  return ShortName(typeid(self));
}

void Living::End() {
  if (!record_->self) return;
  record_->self = nullptr;
  NotifyEndObservers();
}
void Living::EndLife() {
  ++record_->life;
  NotifyEndObservers();
}
void Living::NotifyEndObservers() {
  auto keep = record_;  // what ends now may delete this
  // Moved to a local list first, so an observer that joins during a callback waits for the next
  // end.
  Link ending;
  while (!keep->observers.Alone()) keep->observers.next->Join(ending);
  while (!ending.Alone()) {
    auto* observer = static_cast<EndObserver*>(ending.next);
    observer->Leave();
    observer->OwnerEnded();
  }
}

}  // namespace engine
