#include "data/core/global.h"

#include <typeinfo>

void Features::BeginLogin() {
  ++login_;
  made_.EachLiving([](Living& feature) { feature.EndLife(); });
  for (auto* l = per_login_.next; l != &per_login_; l = l->next) static_cast<Resettable*>(l)->Reset();
}

StringList Features::ReadUnloaded() const {
  StringList names;
  for (auto* l = per_login_.next; l != &per_login_; l = l->next)
    if (auto& record = *static_cast<Resettable*>(l); record.WasReadUnloaded())
      names.push_back(engine::ShortName(typeid(record)));
  return names;
}
