#include "data/core/global.h"

void Features::BeginLogin() {
  ++login_;
  made_.EachLiving([](Living& feature) { feature.EndLife(); });
  for (auto* l = per_login_.next; l != &per_login_; l = l->next) static_cast<Resettable*>(l)->Reset();
}
