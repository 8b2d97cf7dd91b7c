/*
 * Resolves the actions that a widget event names, calls them, and converts such calls from and to
 * text. FromText fills `calls`, which Raise, Faults and ToText read. Raise and Faults look a name
 * up anew each time through Look, so the result follows the sender's present place in the tree.
 * EachHandlers reaches the Handlers fields of a tree through the class descriptions.
 */
#include "engine/core/handlers.h"

#include "engine/core/object.h"

namespace engine {
namespace {

struct Found {
  Component* component = nullptr;
  const Action* action = nullptr;
};
// The nearest match wins: the object itself comes before its parents, and earlier components
// before later ones. Both pointers are null if nothing matches.
Found Look(Object& from, std::string_view name) {
  for (Object* o = &from; o; o = o->parent())
    for (auto& c : o->components())
      if (auto* entry = c->FindClass())
        for (auto& a : entry->actions())
          if (a.name == name) return {c.get(), &a};
  return {};
}
std::string Nobody(const Handlers::Call& call, const Object& sender) {
  return call.where + ": nothing above '" + sender.name + "' has a handler " + call.handler;
}

}  // namespace

void Handlers::Raise(Object& sender, std::string_view value) const {
  Ref<Object> alive(&sender);
  auto now = calls;  // a handler may end the widget
  // The copy shares the listener list, which therefore outlives a widget that a handler destroys.
  auto added = Added;
  for (auto& call : now) {
    if (!call.on || !alive) continue;
    // Each call has its own guard, so a missing or throwing handler is logged and the next one
    // still runs.
    Guard(call.handler.c_str(), [&] {
      auto [component, action] = Look(sender, call.handler);
      if (!action) throw std::runtime_error(Nobody(call, sender));
      action->call(*component, call.has_value ? std::string_view(call.value) : value, sender);
    });
  }
  if (alive) added.Raise(std::string(value));
}

std::vector<std::string> Handlers::Faults(Object& sender, bool own_value) const {
  std::vector<std::string> out;
  for (auto& call : calls) {
    auto [component, action] = Look(sender, call.handler);
    auto say = [&](const std::string& what) { out.push_back(call.where + ": " + call.handler + " " + what); };
    if (!action) {
      out.push_back(Nobody(call, sender));
    } else if (!action->argument) {
      if (call.has_value) say("takes no value");
    } else if (action->argument->kind == Type::kReference) {
      if (call.has_value) say("gets the widget itself, not a value");
    } else if (!call.has_value) {
      if (!own_value) say("needs a value");
    } else if (action->argument->kind != Type::kText) {
      // A trial parse into scratch memory: only the exception matters, and the action is not
      // called.
      alignas(16) char room[64] = {};
      try {
        if (action->argument->kind <= Type::kEnum) ReadText(*action->argument, room, call.value);
      } catch (const std::exception& e) {
        say(e.what());
      }
    }
  }
  return out;
}

void Handlers::FromText(std::string_view s) {
  calls.clear();
  if (s.size() > 1 && s.front() == '[' && s.back() == ']') s = s.substr(1, s.size() - 2);
  while (!(s = Trim(s)).empty()) {
    size_t end = 0;
    // Stops at the first space outside parentheses, so "A B(2 3)" splits into "A" and "B(2 3)".
    for (int depth = 0; end < s.size() && (depth > 0 || s[end] != ' '); ++end)
      depth += (s[end] == '(') - (s[end] == ')');
    std::string_view one = s.substr(0, end);
    s.remove_prefix(end);
    size_t open = one.find('(');
    if (open != one.npos && one.back() != ')')
      throw std::runtime_error("a handler is written Name or Name(value)");
    Call call;
    call.handler = one.substr(0, open);
    // For "B(2)", open is 1 and the size 4, which leaves 4 - 1 - 2 = 1 character. "B()" has a
    // value, the empty one, unlike "B".
    if ((call.has_value = open != one.npos)) call.value = one.substr(open + 1, one.size() - open - 2);
    calls.push_back(std::move(call));
  }
}
std::string Handlers::ToText() const {
  std::string out;
  for (auto& c : calls)
    out += (out.empty() ? "" : " ") + c.handler + (c.has_value ? "(" + c.value + ")" : "");
  return "[" + out + "]";
}

void EachHandlers(const Object& root, const std::function<void(Object&, std::string_view, Handlers&)>& see) {
  root.EachBelow([&](const Object& o) {
    for (auto& c : o.components())
      if (auto* entry = c->FindClass())
        for (auto& f : entry->fields())
          if (f.type().id == typeid(Handlers))
            see(c->object(), f.name, *static_cast<Handlers*>(f.In(dynamic_cast<void*>(c.get()))));
    return true;
  });
}

}  // namespace engine
