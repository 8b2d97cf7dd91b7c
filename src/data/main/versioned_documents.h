#pragma once
// The operator's documents are JSON objects of entries, each for a range of client versions.
#include <optional>

#include "engine/core/describe.h"
#include "engine/core/text.h"
#include "framework/build_settings.h"
#include "protocol/flat_json.h"

// Whether this client's version lies in the range {from, to}.
inline bool CheckVersion(const IntList& version) {
  const int32_t mine = App::State<BuildSettings>().clientVersion;
  return version.size() >= 2 && mine >= version[0] && mine <= version[1];
}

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
