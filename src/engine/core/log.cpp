#include "engine/core/log.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <unordered_map>

#include "engine/async/task.h"
#include "engine/core/log_book.h"

namespace engine {
namespace {

constexpr int kDepth = 24;
struct Calls {
  void* at[kDepth];
  int count = 0;
};
thread_local Calls last_throw;

// The function that an address lies in, or nothing.
std::string NameAt(void* address) {
  std::string text;
  char** lines = backtrace_symbols(&address, 1);  // "game(_ZN6engine3App4StepEd+0x1b) [0x5581]"
  char* name = lines ? std::strchr(lines[0], '(') : nullptr;
  char* end = name ? std::strchr(name, '+') : nullptr;
  if (end && end != name + 1) {
    *end = 0;
    int status = 0;
    char* plain = abi::__cxa_demangle(name + 1, nullptr, nullptr, &status);
    text = plain ? plain : name + 1;
    std::free(plain);
  }
  std::free(lines);
  return text.substr(0, text.find('('));
}
std::string Names(const Calls& calls, int skip) {
  // Finding a name takes a fifth of a millisecond, and an object that fails at every step logs at every step.
  static thread_local std::unordered_map<void*, std::string> known;
  std::string out;
  for (int i = skip; i < calls.count; ++i) {
    auto [entry, fresh] = known.try_emplace(calls.at[i]);
    if (fresh) entry->second = NameAt(calls.at[i]);
    if (!entry->second.empty()) out += entry->second + "\n";
  }
  return out;
}

void Write(LogLine::Kind kind, std::string text, std::string stack = {}) {
  if (App::Has<LogBook>()) return App::State<LogBook>().Write({kind, std::move(text), std::move(stack)});
  std::fprintf(stderr, "%s\n", text.c_str());
}

}  // namespace

std::string StackHere() {
  Calls calls;
  calls.count = backtrace(calls.at, kDepth);
  return Names(calls, 2);
}
std::string StackOfLastThrow() { return Names(last_throw, 1); }

void LogInfo(const std::string& text) { Write(LogLine::kInfo, text); }
void LogWarning(const std::string& text) { Write(LogLine::kWarning, text); }
void LogError(const std::string& text) { Write(LogLine::kError, text, StackHere()); }
void LogCurrentException(const std::string& where) {
  try {
    throw;
  } catch (const Ended&) {
  } catch (const std::exception& e) {
    Write(LogLine::kException, where + ": " + e.what(), StackOfLastThrow());
  } catch (...) {
    Write(LogLine::kException, where + ": unknown exception", StackOfLastThrow());
  }
}

}  // namespace engine

// Remembers the calls that led to a throw: the handler that logs it is far away by then.
extern "C" void __cxa_throw(void* thrown, std::type_info* type, void (*destroy)(void*)) {
  using Throw = void (*)(void*, std::type_info*, void (*)(void*));
  static auto real = reinterpret_cast<Throw>(dlsym(RTLD_NEXT, "__cxa_throw"));
  engine::last_throw.count = backtrace(engine::last_throw.at, engine::kDepth);
  real(thrown, type, destroy);
  std::abort();
}
