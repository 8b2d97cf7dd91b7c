#pragma once
// The operator's documents are JSON objects of entries, each for a range of client versions.
#include <optional>

#include "engine/core/describe.h"
#include "engine/core/text.h"
#include "protocol/flat_json.h"

// Whether this client's version lies in the range {from, to}.
bool CheckVersion(const IntList& version);

// Of several entries for this client version the last counts.
template <class T>
std::optional<T> LastOfThisVersion(const std::string& json) {
  std::optional<T> last;
  for (auto& [name, text] : ReadTexts(json)) {
    T entry;
    engine::ReadRecord(text, entry);
    if (CheckVersion(entry.Version)) last = entry;
  }
  return last;
}
