#pragma once
// The log of this run. Tests read it; error reports and the developer console listen.
#include <deque>
#include <string>

#include "engine/core/event.h"

namespace engine {

struct LogLine {
  enum Kind { kInfo, kWarning, kError, kException } kind;
  std::string text, stack;
};

class LogBook {
 public:
  std::deque<LogLine> lines;  // the last thousand
  Event<LogLine> Written;     // handlers may log
  bool quiet = false;         // nothing goes to the terminal
  int errors = 0;             // errors and exceptions so far

  // Returns the first line that contains the text, or null.
  const LogLine* Find(std::string_view text) const;
  void Write(LogLine line);

 private:
  int raising_ = 0;
};

}  // namespace engine
