#pragma once
// What a widget calls when something happens to it: handlers that its template names, which are looked for
// from the widget upwards, and those that code has added.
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
  Handlers(const Handlers& o) : calls(o.calls) {}  // a copied widget is listened to by nobody yet
  Handlers& operator=(const Handlers& o) {
    calls = o.calls;
    return *this;
  }

  // The template's calls first. `value` is the event's own: a toggle's state, a slider's number.
  void Raise(Object& sender, std::string_view value = "") const;
  // What is wrong with the calls of a widget that stands in its tree; "file:line: …" each.
  std::vector<std::string> Faults(Object& sender, bool own_value) const;

  void FromText(std::string_view s);  // Name, Name(3) or [A B(2)]
  std::string ToText() const;
};

// All handlers that widgets of a tree describe: the widget's object, the name of the event, its handlers.
void EachHandlers(const Object& root, const std::function<void(Object&, std::string_view, Handlers&)>& see);

}  // namespace engine
