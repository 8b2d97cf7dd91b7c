#pragma once
// Reflection. DESCRIBE lists a type's fields, ENUM names its values, ACTIONS lists handlers that templates
// may name, REGISTER makes a class known by name. Parsers and serialisers are plain functions that walk the
// type-erased `Type`.
#include <bit>
#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>
#include <typeinfo>
#include <vector>

#include "engine/core/living.h"
#include "engine/core/ordered_map.h"

namespace engine {

class Object;
struct Type;
struct Field {
  std::string_view name;
  ptrdiff_t offset;
  const Type& (*type)();
  void* In(void* object) const { return static_cast<char*>(object) + offset; }
  const void* In(const void* object) const { return static_cast<const char*>(object) + offset; }
};
struct EnumText {
  std::string_view name;
  int64_t value;
};

struct Type {
  enum Kind : uint8_t {
    kBool,
    kInt,
    kUnsigned,
    kReal,
    kText,
    kEnum,
    kRecord,  // has fields
    kList,
    kMap,        // an OrderedMap
    kReference,  // Ref<T>
    kAsset,      // a template or an asset: Prefab, Asset<T>
    kValue       // has a text form of its own
  } kind;
  uint8_t size = 0;          // of a number
  const std::type_info& id;  // of a reference or asset: what it points to
  // record
  const std::vector<Field>& (*fields)() = nullptr;
  // enum
  const std::vector<EnumText>& (*names)() = nullptr;
  // list and map; `element` of a map is its value
  const Type& (*element)() = nullptr;
  size_t (*count)(const void*) = nullptr;
  void (*resize)(void*, size_t) = nullptr;
  void* (*at)(void*, size_t) = nullptr;
  const Type& (*key)() = nullptr;
  void* (*key_at)(void*, size_t) = nullptr;
  // reference
  Living* (*get)(const void*) = nullptr;
  bool (*set)(void*, Living*) = nullptr;  // false: wrong class
  // asset
  std::shared_ptr<const Object>& (*held)(void*) = nullptr;
  // value
  void (*parse)(void*, std::string_view) = nullptr;  // throws on invalid text
  std::string (*print)(const void*) = nullptr;
  // texts, values and assets
  void (*copy)(void* to, const void* from) = nullptr;
};

template <class T>
const Type& TypeOf();

template <class T>
struct FieldList {
  std::vector<Field> fields;
  template <class F, class C>
  void Add(std::string_view name, F C::* member) {
    F T::* own = member;
    fields.push_back({name, std::bit_cast<ptrdiff_t>(own), &TypeOf<F>});
  }
};

template <class T>
concept Described = requires(FieldList<T>& l) { T::template Describe_<T>(l); };
template <class T>
concept HasText = requires(T t, std::string_view s) {
  t.FromText(s);
  { t.ToText() } -> std::convertible_to<std::string>;
};
template <class T>
concept HoldsAsset = requires(T t) {
  { t.root } -> std::same_as<std::shared_ptr<const Object>&>;
  typename T::Target;
};
template <class T>
concept List = requires(T t) {
  t.resize(size_t());
  t[size_t()];
  typename T::value_type;
};

template <class T>
struct RefTarget {};
template <class T, bool L>
struct RefTarget<Ref<T, L>> {
  using type = T;
};
template <class T>
constexpr bool kIsMap = false;
template <class K, class V>
constexpr bool kIsMap<OrderedMap<K, V>> = true;

template <class T>
const std::vector<Field>& FieldsOf() {
  static const std::vector<Field> fields = [] {
    FieldList<T> l;
    if constexpr (Described<T>) {
      static_assert(
          std::is_same_v<typename decltype(std::declval<T&>().DescribedAs_())::type, T>,
          "this class continues a described one: give it DESCRIBE_MORE(Base, ...), or DESCRIBE() if "
          "neither has fields, as in a screen without widgets");
      T::template Describe_<T>(l);
    }
    return std::move(l.fields);
  }();
  return fields;
}

template <class T>
void Assign(void* to, const void* from) {
  *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
constexpr Type MakeType() {
  if constexpr (std::is_same_v<T, bool>) {
    return {.kind = Type::kBool, .id = typeid(T)};
  } else if constexpr (std::is_enum_v<T>) {
    return {.kind = Type::kEnum,
            .size = sizeof(T),
            .id = typeid(T),
            .names = []() -> const std::vector<EnumText>& { return EnumNames_(T()); }};
  } else if constexpr (std::is_floating_point_v<T>) {
    return {.kind = Type::kReal, .size = sizeof(T), .id = typeid(T)};
  } else if constexpr (std::is_integral_v<T>) {
    return {.kind = std::is_signed_v<T> ? Type::kInt : Type::kUnsigned, .size = sizeof(T), .id = typeid(T)};
  } else if constexpr (std::is_same_v<T, std::string>) {
    return {.kind = Type::kText, .id = typeid(T), .copy = &Assign<T>};
  } else if constexpr (HasText<T>) {
    return {.kind = Type::kValue,
            .id = typeid(T),
            .parse = [](void* p, std::string_view s) { static_cast<T*>(p)->FromText(s); },
            .print = [](const void* p) { return static_cast<const T*>(p)->ToText(); },
            .copy = &Assign<T>};
  } else if constexpr (HoldsAsset<T>) {
    return {.kind = Type::kAsset,
            .id = typeid(typename T::Target),
            .held = [](void* p) -> std::shared_ptr<const Object>& { return static_cast<T*>(p)->root; },
            .copy = &Assign<T>};
  } else if constexpr (requires { typename RefTarget<T>::type; }) {
    return {.kind = Type::kReference,
            .id = typeid(typename RefTarget<T>::type),
            .get = [](const void* p) -> Living* {
              auto* target = static_cast<const T*>(p)->Get();
              if constexpr (std::is_convertible_v<decltype(target), const Living*>)
                return const_cast<Living*>(static_cast<const Living*>(target));
              else
                return target ? const_cast<Living*>(&LivingBehind(*target)) : nullptr;
            },
            .set =
                [](void* p, Living* to) {
                  auto* target = dynamic_cast<typename RefTarget<T>::type*>(to);
                  *static_cast<T*>(p) = T(target);
                  return target || !to;
                }};
  } else if constexpr (Described<T>) {
    return {.kind = Type::kRecord, .id = typeid(T), .fields = &FieldsOf<T>};
  } else if constexpr (kIsMap<T>) {
    return {.kind = Type::kMap,
            .id = typeid(T),
            .element = &TypeOf<typename T::Entry::second_type>,
            .count = [](const void* p) { return static_cast<const T*>(p)->size(); },
            .resize =
                [](void* p, size_t n) {
                  auto& map = *static_cast<T*>(p);
                  while (map.size() > n) map.RemoveLast();
                  while (map.size() < n) map.Append();
                },
            .at = [](void* p, size_t i) -> void* { return &(static_cast<T*>(p)->begin() + i)->second; },
            .key = &TypeOf<typename T::Entry::first_type>,
            .key_at = [](void* p, size_t i) -> void* { return &(static_cast<T*>(p)->begin() + i)->first; }};
  } else {
    static_assert(List<T>, "this type has no DESCRIBE, ENUM or FromText");
    return {.kind = Type::kList,
            .id = typeid(T),
            .element = &TypeOf<typename T::value_type>,
            .count = [](const void* p) { return static_cast<const T*>(p)->size(); },
            .resize = [](void* p, size_t n) { static_cast<T*>(p)->resize(n); },
            .at = [](void* p, size_t i) -> void* { return &(*static_cast<T*>(p))[i]; }};
  }
}
template <class T>
const Type& TypeOf() {
  static constexpr Type type = MakeType<T>();
  return type;
}

// ENUM: the enumerators become local variables that count on like enumerators do.
struct EnumItem {
  static inline thread_local std::vector<int64_t>* values = nullptr;
  int64_t value;
  EnumItem() : EnumItem(values->empty() ? 0 : values->back() + 1) {}
  template <class V>
  EnumItem(V v) : value(int64_t(v)) {
    values->push_back(value);
  }
  EnumItem(const EnumItem& o) : EnumItem(o.value) {}  // B = A
  operator int64_t() const { return value; }
};
std::vector<EnumText> NameValues(std::string_view names, const std::vector<int64_t>& values);

// A value's name; a number without one gives its digits.
std::string EnumName(const Type& type, int64_t value);
template <class E>
std::string NameOf(E value) {
  return EnumName(TypeOf<E>(), int64_t(value));
}

// Parses a value; throws with the expected form on failure. Lists are written 1;2;3, maps 1,2;3,4.
void ReadText(const Type& type, void* to, std::string_view text);
std::string WriteText(const Type& type, const void* from);
template <class T>
T FromText(std::string_view text) {
  T value{};
  ReadText(TypeOf<T>(), &value, text);
  return value;
}
int64_t GetInt(const Type& type, const void* from);      // of bools, integers and enums
void SetInt(const Type& type, void* to, int64_t value);  // saturates
double GetReal(const Type& type, const void* from);
void SetReal(const Type& type, void* to, double value);

// Maps the objects of a tree to their copies, so that CopyValue can redirect references into the copy.
class CopyMap {
 public:
  void Add(const Living* original, Living* copy) {
    pairs_.push_back({original, copy});
    sorted_ = false;
  }
  Living* Of(Living* original) const;

 private:
  mutable std::vector<std::pair<const Living*, Living*>> pairs_;
  mutable bool sorted_ = false;
};
void CopyValue(const Type& type, void* to, const void* from, const CopyMap& copies = {});

// JSON by field names. Unknown members are skipped, missing ones keep their value; errors name the member.
void ReadJson(const Type& type, void* to, std::string_view text);
// Written without blanks, with the fields in their order and UTF-8 as it is.
std::string WriteJson(const Type& type, const void* from);
template <class T>
void ReadRecord(std::string_view json, T& to) {
  ReadJson(TypeOf<T>(), &to, json);
}
template <class T>
std::string WriteRecord(const T& from) {
  return WriteJson(TypeOf<T>(), &from);
}

// A handler that templates can name. Its optional argument is the template's constant, else the event's
// value, else the widget that was pressed.
struct Action {
  std::string_view name;
  const Type* argument;  // null when it takes none
  // `value` is the constant or the event's own value as text; for references it is the sender.
  void (*call)(Living& self, std::string_view value, Object& sender);
};
template <class A>
struct ArgumentOf {
  using Plain = std::remove_cvref_t<A>;
  static Plain Read(std::string_view value, Object& sender);
};
// Sets a reference to the sender or, by its class, to a component of the sender. Throws when neither fits.
void SenderAs(const Type& reference, Object& sender, void* to);

struct ActionList {
  std::vector<Action> actions;
  template <auto F, class Self>
  void Add(std::string_view name) {
    actions.push_back(Make<F, Self>(name, F));
  }

 private:
  template <auto F, class Self, class R, class C, class... A>
  static Action Make(std::string_view name, R (C::*)(A...)) {
    static_assert(sizeof...(A) <= 1, "a handler takes nothing or one value");
    Action action{name, nullptr, [](Living& self, std::string_view value, Object& sender) {
                    (void)value;
                    (void)sender;
                    (void)(static_cast<Self&>(self).*F)(ArgumentOf<A>::Read(value, sender)...);
                  }};
    ((action.argument = &TypeOf<std::remove_cvref_t<A>>()), ...);
    return action;
  }
};
template <class A>
typename ArgumentOf<A>::Plain ArgumentOf<A>::Read(std::string_view value, Object& sender) {
  Plain p{};
  if (TypeOf<Plain>().kind == Type::kReference)
    SenderAs(TypeOf<Plain>(), sender, &p);
  else
    ReadText(TypeOf<Plain>(), &p, value);
  return p;
}
template <class T>
const std::vector<Action>& ActionsOf() {
  static const std::vector<Action> actions = [] {
    ActionList l;
    if constexpr (requires { T::template Actions_<T>(l); }) T::template Actions_<T>(l);
    return std::move(l.actions);
  }();
  return actions;
}

// The registry of classes by name, for templates, tables and the console. Registering two classes under one
// name aborts the program at its first lookup.
struct ClassEntry {
  std::string_view name;
  const std::type_info& id;
  const std::vector<Field>& (*fields)();
  const std::vector<Action>& (*actions)();
  Living* (*make)();          // null for abstract classes and plain records
  bool (*is)(const Living&);  // this class or one derived from it
  const ClassEntry* next = nullptr;
  ClassEntry(std::string_view name, const std::type_info& id, const std::vector<Field>& (*fields)(),
             const std::vector<Action>& (*actions)(), Living* (*make)(), bool (*is)(const Living&));
  static const ClassEntry* Find(std::string_view name);     // may return null
  static const ClassEntry* Find(const std::type_info& id);  // may return null
  static const ClassEntry* First();
};

template <class T>
constexpr Living* (*Maker())() {
  if constexpr (std::is_base_of_v<Living, T> && !std::is_abstract_v<T> && std::is_default_constructible_v<T>)
    return []() -> Living* { return new T; };
  else
    return nullptr;
}
template <class T>
bool IsA(const Living& one) {
  if constexpr (std::is_polymorphic_v<T>)
    return dynamic_cast<const T*>(&one);
  else
    return false;
}

}  // namespace engine

#define ENGINE_PARENS ()
#define ENGINE_X1(...) ENGINE_X2(ENGINE_X2(ENGINE_X2(ENGINE_X2(__VA_ARGS__))))
#define ENGINE_X2(...) ENGINE_X3(ENGINE_X3(ENGINE_X3(ENGINE_X3(__VA_ARGS__))))
#define ENGINE_X3(...) ENGINE_X4(ENGINE_X4(ENGINE_X4(ENGINE_X4(__VA_ARGS__))))
#define ENGINE_X4(...) ENGINE_X5(ENGINE_X5(ENGINE_X5(ENGINE_X5(__VA_ARGS__))))
#define ENGINE_X5(...) __VA_ARGS__
#define ENGINE_EACH(m, ...) __VA_OPT__(ENGINE_X1(ENGINE_EACH_(m, __VA_ARGS__)))
#define ENGINE_EACH_(m, a, ...) m(a) __VA_OPT__(ENGINE_EACH_AGAIN ENGINE_PARENS(m, __VA_ARGS__))
#define ENGINE_EACH_AGAIN() ENGINE_EACH_
#define ENGINE_FIELD(f) list_.Add(#f, &Self_::f);
#define ENGINE_ACTION(f) list_.template Add<&Self_::f, Self_>(#f);

// These four go last in the class, because what follows them is public.
#define DESCRIBE(...)                                                                    \
 public:                                                                                 \
  auto DescribedAs_() const -> std::type_identity<std::remove_cvref_t<decltype(*this)>>; \
  template <class Self_, class List_>                                                    \
  static void Describe_([[maybe_unused]] List_& list_) {                                 \
    ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)                                               \
  }
#define DESCRIBE_MORE(Base, ...)                                                         \
 public:                                                                                 \
  auto DescribedAs_() const -> std::type_identity<std::remove_cvref_t<decltype(*this)>>; \
  template <class Self_, class List_>                                                    \
  static void Describe_(List_& list_) {                                                  \
    Base::template Describe_<Self_>(list_);                                              \
    ENGINE_EACH(ENGINE_FIELD, __VA_ARGS__)                                               \
  }
#define ACTIONS(...)                                    \
 public:                                                \
  template <class Self_, class List_>                   \
  static void Actions_([[maybe_unused]] List_& list_) { \
    ENGINE_EACH(ENGINE_ACTION, __VA_ARGS__)             \
  }
#define ACTIONS_MORE(Base, ...)             \
 public:                                    \
  template <class Self_, class List_>       \
  static void Actions_(List_& list_) {      \
    Base::template Actions_<Self_>(list_);  \
    ENGINE_EACH(ENGINE_ACTION, __VA_ARGS__) \
  }

// Works in a namespace and in a class: the enum lives in a struct, whose friend the name list is.
#define ENUM(Name, ...)                                              \
  struct Name##_ {                                                   \
    enum class Name : int32_t { __VA_ARGS__ };                       \
    friend const std::vector<::engine::EnumText>& EnumNames_(Name) { \
      static const std::vector<::engine::EnumText> names = [] {      \
        std::vector<int64_t> values;                                 \
        ::engine::EnumItem::values = &values;                        \
        {                                                            \
          [[maybe_unused]] ::engine::EnumItem __VA_ARGS__;           \
        }                                                            \
        return ::engine::NameValues(#__VA_ARGS__, values);           \
      }();                                                           \
      return names;                                                  \
    }                                                                \
  };                                                                 \
  using Name = Name##_::Name

#define ENGINE_JOIN(a, b) ENGINE_JOIN_(a, b)
#define ENGINE_JOIN_(a, b) a##b
// In the source file of the class.
#define REGISTER(T)                                                                         \
  static const ::engine::ClassEntry ENGINE_JOIN(class_entry_, __COUNTER__)(                 \
      #T, typeid(T), &::engine::FieldsOf<T>, &::engine::ActionsOf<T>, ::engine::Maker<T>(), \
      &::engine::IsA<T>)
