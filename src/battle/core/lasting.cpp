/*
 * Saves an object's lasting fields as JSON and reads them back; Gather runs before the write,
 * Restored only after a read that did not throw.
 */
#include "battle/core/lasting.h"

#include "engine/core/stored.h"
#include "framework/base.h"

std::string WriteLasting(Lasting& one) {
  one.Gather();
  const LastingFields fields = one.Lasts();
  return fields.type ? engine::WriteJson(*fields.type, fields.object) : "";
}

void ReadLasting(Lasting& one, const std::string& text) {
  const LastingFields fields = one.Lasts();
  if (!fields.type || text.empty()) return;
  Guard("saved fight", [&] {
    engine::ReadStored(*fields.type, fields.object, text);
    one.Restored();
  });
}
