/*
 * Keeps recent log lines in memory, prints them unless `quiet` is set, and raises Written for
 * listeners.
 */
#include "engine/core/log_book.h"

#include <cstdio>

namespace engine {

const LogLine* LogBook::Find(std::string_view text) const {
  for (auto& line : lines)
    if (line.text.find(text) != line.text.npos) return &line;
  return nullptr;
}
void LogBook::Write(LogLine line) {
  static constexpr const char* kKinds[] = {"", "warning: ", "error: ", "exception: "};
  if (!quiet) std::fprintf(stderr, "%s%s\n", kKinds[line.kind], line.text.c_str());
  errors += line.kind >= LogLine::kError;
  lines.push_back(line);
  if (lines.size() > 1000) lines.pop_front();
  // Lines logged by listeners at the second level are stored but not raised, which ends the
  // recursion.
  if (raising_ < 2) {  // a handler that logs is heard once
    ++raising_;
    Written.Raise(line);
    --raising_;
  }
}

}  // namespace engine
