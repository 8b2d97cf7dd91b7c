#pragma once
// The callbacks of one widget event, such as a click: actions named in the template, which are looked up from
// the widget through its parents, and listeners added by code.
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/describe.h"
#include "engine/core/event.h"

namespace engine {

class Handlers {
 public:
  struct Call {
    std::string handler, value;
    bool has_value = false;
    bool on = true;     // code may switch single calls off
    std::string where;  // file and line, for messages
  };
  std::vector<Call> calls;
  Event<std::string> Added;  // gets the event's own value as text

  Handlers() = default;
  Handlers(const Handlers& o) : calls(o.calls) {}  // listeners added by code are not copied
  Handlers& operator=(const Handlers& o) {
    calls = o.calls;
    return *this;
  }

  // Calls the template's actions, then the listeners. `value` is the event's own: a toggle's state, a
  // slider's number.
  void Raise(Object& sender, std::string_view value = "") const;
  // Validates the calls of a widget within its tree. Returns one "file:line: …" for each fault.
  std::vector<std::string> Faults(Object& sender, bool own_value) const;

  void FromText(std::string_view s);  // parses Name, Name(3) or [A B(2)]
  std::string ToText() const;
};

// Visits every described Handlers field in a tree, with the widget's object and the event's name.
void EachHandlers(const Object& root, const std::function<void(Object&, std::string_view, Handlers&)>& see);

}  // namespace engine
