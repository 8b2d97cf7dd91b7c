#pragma once
// Writing to the log, and the guard that turns an exception into a line of it. The lines are kept in
// log_book.h.
#include <string>

namespace engine {

void LogInfo(const std::string& text);
void LogWarning(const std::string& text);
void LogError(const std::string& text);
void LogCurrentException(const std::string& where);  // in a catch block; with the stack of the throw

// Runs `call`, and logs any exception instead of passing it on.
template <class F>
void Guard(const char* where, F&& call) {
  try {
    call();
  } catch (...) {
    LogCurrentException(where);
  }
}

std::string StackHere();  // stack trace, innermost call first
std::string StackOfLastThrow();

}  // namespace engine
