#pragma once
// Writes down every member of an object, private ones and those of its bases too. The compiler lists them
// itself, so none can be left out.
//
//   Members members;
//   members.Write("Wall", *TheBattle().wall);
//   EXPECT_EQ(members.all["Wall: ActorBase.Hp"], "900");
//
// Pointers, references, callbacks and assets are skipped: they say where something is, not how it is.
#include <cstring>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/describe.h"
#include "util/table.h"

class Members {
 public:
  std::map<std::string, std::string> all;  // "object: Class.member" → value

  template <class T>
  void Write(const std::string& object, const T& from) {
    object_ = object;
    Open("", from);
  }

 private:
  struct Level {
    std::string name;  // of a class, or of a member within the one above
    bool is_class;
  };

  template <class T>
  static constexpr bool kSkipped =
      std::is_pointer_v<T> || std::is_member_pointer_v<T> || engine::HoldsAsset<T> ||
      std::is_convertible_v<const T*, const engine::Link*> ||
      std::is_convertible_v<const T*, const engine::Living*> || requires { typename T::result_type; } ||
      requires { typename engine::RefTarget<T>::type; } || requires(T t) { t.get(), t.reset(); };

  // What the compiler calls for the head, each member and the end of a record.
  struct Listener {
    Members& to;
    template <class... A>
    void operator()(const char* format, A... a) const {
      to.Hear(format, a...);
    }
  };

  void Hear(const char*) {}  // brackets
  void Hear(const char* format, const char* text) {
    if (std::strchr(format, '}'))
      levels_.pop_back();
    else
      Enter(text);
  }
  void Hear(const char*, const char*, const char* base) { levels_.push_back({base, true}); }
  void Hear(const char*, const char*, const char* /*type*/, const char* name) {
    levels_.push_back({name, false});
  }
  template <class V>
  void Hear(const char* format, const char*, const char* type, const char* name, V value) {
    if (std::strchr(type, '&')) return;
    if constexpr (std::is_pointer_v<V>) {
      if constexpr (std::is_object_v<std::remove_pointer_t<V>>)
        if (std::strstr(format, "*%p")) Visit(name, *value);
    } else {
      Visit(name, value);
    }
  }
  template <class V>
  void Hear(const char*, const char*, const char*, const char* name, unsigned long, V bits) {
    Visit(name, bits);
  }

  void Enter(const char* type) {
    if (member_.empty())
      levels_.push_back({type, true});
    else
      levels_.push_back({std::exchange(member_, {}), false});
  }

  template <class T>
  void Visit(const std::string& name, const T& value) {
    if constexpr (kSkipped<T>) {
    } else if constexpr (std::is_arithmetic_v<T>) {
      char text[32];
      std::snprintf(text, sizeof text, "%.5g", double(value));
      Note(name, text);
    } else if constexpr (std::is_enum_v<T>) {
      Note(name, std::to_string(int64_t(value)));
    } else if constexpr (std::is_convertible_v<T, std::string>) {
      Note(name, std::string(value));
    } else if constexpr (requires {
                           value.has_value();
                           *value;
                         }) {
      Note(name, value.has_value() ? "set" : "unset");
      if (value.has_value()) Visit(name, *value);
    } else if constexpr (requires { value->Id; }) {
      Note(name, value ? std::to_string(value->Id) : "none");
    } else if constexpr (requires { requires kSkipped<std::remove_cvref_t<decltype(*std::begin(value))>>; }) {
    } else if constexpr (requires { std::begin(value) != std::end(value); }) {
      size_t count = 0;
      for (const auto& element : value) Visit(name + "[" + std::to_string(count++) + "]", element);
      Note(name + ".size", std::to_string(count));
    } else if constexpr (requires { value.first, value.second; }) {
      Visit(name + ".first", value.first);
      Visit(name + ".second", value.second);
    } else if constexpr (std::is_class_v<T> && requires { sizeof(T); }) {
      Open(name, value);
    }
  }

  template <class T>
  void Open(const std::string& name, const T& value) {
    member_ = name;
    __builtin_dump_struct(&value, Listener{*this});
    levels_.pop_back();
  }

  void Note(const std::string& member, const std::string& value) {
    std::string path;  // begins with the class that declares the member
    bool within_member = false;
    for (const Level& level : levels_) {
      if (level.name.empty()) continue;
      within_member |= !level.is_class;
      if (!within_member)
        path = level.name;
      else if (!level.is_class)
        path += "." + level.name;
    }
    path += "." + member;
    all[object_ + ": " + path] = value;
  }

  std::string object_, member_;
  std::vector<Level> levels_;
};
