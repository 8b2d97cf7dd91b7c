/*
 * Parses, prints and copies values by walking their type-erased Type, and keeps the registry of
 * classes. ReadText, WriteText and CopyValue switch on the kind and call themselves for the
 * elements of lists and maps; CopyValue also descends into records. Entries chain themselves into
 * a linked list as they are constructed, and the first Find turns that list into lookup tables
 * that are never rebuilt.
 */
#include "engine/core/describe.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <limits>
#include <unordered_map>

#include "engine/core/object.h"
#include "engine/core/text.h"

namespace engine {

// Pairs the n-th name in the enumerators' source text with the n-th value. "A, B = F(1, 2), C"
// with the values 0, 7, 8 gives A 0, B 7 and C 8.
std::vector<EnumText> NameValues(std::string_view names, const std::vector<int64_t>& values) {
  std::vector<EnumText> out;
  int depth = 0;
  size_t start = 0;
  // Runs one step past the end so that the last name, which no comma follows, is taken too.
  for (size_t i = 0; i <= names.size(); ++i) {
    if (i < names.size() && (names[i] == '(' || names[i] == '{')) ++depth;
    if (i < names.size() && (names[i] == ')' || names[i] == '}')) --depth;
    // A comma inside brackets belongs to an initialiser and does not end the name.
    if (i < names.size() && (names[i] != ',' || depth)) continue;
    std::string_view one = Trim(names.substr(start, i - start));
    // A trailing comma leaves an empty piece, which must not use up a value.
    if (!one.empty()) out.push_back({Trim(one.substr(0, one.find('='))), values.at(out.size())});
    start = i + 1;
  }
  return out;
}
// When two names share a value, the one listed first wins.
std::string EnumName(const Type& type, int64_t value) {
  for (auto& n : type.names())
    if (n.value == value) return std::string(n.name);
  return std::to_string(value);
}

// ---- classes by name

static const ClassEntry*& Head() {
  // Static inside a function, so it is usable whichever source file's registrations run first.
  static const ClassEntry* first = nullptr;
  return first;
}
// Keeps only what follows the last colon, so "game::Door" is registered as "Door". The name is a
// view, so the text passed in must outlive the entry; REGISTER passes a literal.
ClassEntry::ClassEntry(std::string_view n, const std::type_info& i, const std::vector<Field>& (*f)(),
                       const std::vector<Action>& (*a)(), Living* (*m)(), bool (*is_a)(const Living&))
    : name(n.substr(n.rfind(':') == n.npos ? 0 : n.rfind(':') + 1)),
      id(i),
      fields(f),
      actions(a),
      make(m),
      is(is_a),
      next(Head()) {
  Head() = this;
}
const ClassEntry* ClassEntry::First() { return Head(); }

namespace {
// Filled when first asked, after all registrations.
struct Classes {
  std::unordered_map<std::string_view, const ClassEntry*> by_name;
  std::unordered_map<const std::type_info*, const ClassEntry*> by_type;
  Classes() {
    for (auto* e = ClassEntry::First(); e; e = e->next) {
      by_type[&e->id] = e;
      if (by_name.emplace(e->name, e).second) continue;
      // Not an exception: guards would swallow it, and templates would get either class by link order.
      std::fprintf(stderr, "Two classes are registered as '%s'.\n", std::string(e->name).c_str());
      std::abort();
    }
  }
  static const Classes& All() {
    // Built on the first lookup; an entry constructed after that would not be found.
    static const Classes all;
    return all;
  }
};
}  // namespace

const ClassEntry* ClassEntry::Find(std::string_view name) {
  auto it = Classes::All().by_name.find(name);
  return it == Classes::All().by_name.end() ? nullptr : it->second;
}
const ClassEntry* ClassEntry::Find(const std::type_info& id) {
  auto it = Classes::All().by_type.find(&id);
  return it == Classes::All().by_type.end() ? nullptr : it->second;
}

// ---- numbers of any width

void SetInt(const Type& t, void* to, int64_t v) {
  if (t.kind == Type::kBool) return void(*static_cast<bool*>(to) = v != 0);
  int bits = t.size * 8;
  if (t.kind == Type::kUnsigned) {
    uint64_t u = v < 0 ? 0 : uint64_t(v);
    // Saturates instead of wrapping: 300 becomes 255 in 8 bits. 64 bits are left out because
    // shifting by the full width is undefined.
    if (bits < 64) u = std::min(u, (uint64_t(1) << bits) - 1);
    std::memcpy(to, &u, t.size);
  } else {
    // In 8 bits the range is -128 to 127, so -200 is stored as -128.
    if (bits < 64) v = std::clamp(v, -(int64_t(1) << (bits - 1)), (int64_t(1) << (bits - 1)) - 1);
    std::memcpy(to, &v, t.size);
  }
}
int64_t GetInt(const Type& t, const void* from) {
  if (t.kind == Type::kBool) return *static_cast<const bool*>(from);
  int64_t v = 0;
  std::memcpy(&v, from, t.size);
  int shift = 64 - t.size * 8;
  // Only the low bytes were filled, so a signed value is shifted up and back to spread its sign:
  // the byte 0xFF becomes -1. An unsigned 64-bit value above the int64_t range comes back
  // negative, and callers must cast it to uint64_t.
  return t.kind == Type::kUnsigned ? v : int64_t(uint64_t(v) << shift) >> shift;
}
void SetReal(const Type& t, void* to, double v) {
  t.size == 4 ? void(*static_cast<float*>(to) = float(v)) : void(*static_cast<double*>(to) = v);
}
double GetReal(const Type& t, const void* from) {
  return t.size == 4 ? double(*static_cast<const float*>(from)) : *static_cast<const double*>(from);
}

// ---- texts

[[noreturn]] static void Bad(std::string_view text, const std::string& what) {
  throw std::runtime_error("'" + std::string(text) + "' is " + what);
}

// Throws on text that does not fit the kind. A list or map may by then be partly filled, as its
// elements are read in place.
void ReadText(const Type& t, void* to, std::string_view text) {
  switch (t.kind) {
    case Type::kBool:
      if (text != "true" && text != "false") Bad(text, "neither true nor false");
      *static_cast<bool*>(to) = text == "true";
      break;
    case Type::kInt: {
      int64_t v = 0;
      if (!Parse(text, v)) Bad(text, "no whole number");
      SetInt(t, to, v);
      break;
    }
    case Type::kUnsigned: {
      uint64_t v = 0;
      if (!Parse(text, v)) Bad(text, "no whole number from 0 on");
      // Does not go through SetInt, whose int64_t could not carry the upper half of the 64-bit
      // range.
      if (t.size < 8) v = std::min(v, (uint64_t(1) << t.size * 8) - 1);
      std::memcpy(to, &v, t.size);
      break;
    }
    case Type::kReal: {
      double v = 0;
      if (!Parse(text, v)) Bad(text, "no number");
      // Checked before narrowing, because converting a double beyond float's range is undefined.
      // Infinity is refused here as well.
      if (t.size == sizeof(float) && std::abs(v) > std::numeric_limits<float>::max()) Bad(text, "too large");
      SetReal(t, to, v);
      break;
    }
    case Type::kText:
      *static_cast<std::string*>(to) = text;
      break;
    case Type::kEnum: {
      for (auto& n : t.names())
        if (n.name == text) return SetInt(t, to, n.value);
      int64_t v = 0;
      // Digits are accepted after the names, so what EnumName writes for an unnamed value can be
      // read back.
      if (Parse(text, v)) return SetInt(t, to, v);
      std::string all;
      for (auto& n : t.names())
        if (all.size() < 200) all += " " + std::string(n.name);
      Bad(text, "none of" + all);
    }
    case Type::kValue:
      t.parse(to, text);
      break;
    case Type::kList:
    case Type::kMap: {
      // Emptied first so that the elements are created anew and none keeps an earlier value. Empty
      // text therefore means an empty list, not one with a single empty element.
      t.resize(to, 0);
      if (text.empty()) break;
      auto pieces = Split(text, ';');
      t.resize(to, pieces.size());
      for (size_t i = 0; i < pieces.size(); ++i) {
        std::string_view value = pieces[i];
        if (t.kind == Type::kMap) {
          // Splits at the first comma only, so the value may contain more: "1,2,3" is the key 1
          // with the value "2,3".
          size_t comma = value.find(',');
          if (comma == value.npos) Bad(value, "no pair key,value");
          ReadText(t.key(), t.key_at(to, i), value.substr(0, comma));
          value.remove_prefix(comma + 1);
        }
        ReadText(t.element(), t.at(to, i), value);
      }
      break;
    }
    // Records, references and assets end here.
    default:
      Bad(text, "no " + ShortName(t.id));
  }
}

std::string WriteText(const Type& t, const void* from) {
  switch (t.kind) {
    case Type::kBool:
      return *static_cast<const bool*>(from) ? "true" : "false";
    case Type::kInt:
      return std::to_string(GetInt(t, from));
    case Type::kUnsigned:
      // Undoes the sign that GetInt gives to large 64-bit values.
      return std::to_string(uint64_t(GetInt(t, from)));
    case Type::kReal:
      return t.size == 4 ? ToText(*static_cast<const float*>(from))
                         : ToText(*static_cast<const double*>(from));
    case Type::kText:
      return *static_cast<const std::string*>(from);
    case Type::kEnum:
      return EnumName(t, GetInt(t, from));
    case Type::kValue:
      return t.print(from);
    case Type::kList:
    case Type::kMap: {
      std::string out;
      // The accessors take a mutable pointer, but the elements are only read here.
      auto* list = const_cast<void*>(from);
      for (size_t i = 0, n = t.count(from); i < n; ++i) {
        if (i) out += ';';
        if (t.kind == Type::kMap) out += WriteText(t.key(), t.key_at(list, i)) + ",";
        out += WriteText(t.element(), t.at(list, i));
      }
      return out;
    }
    default:
      throw std::runtime_error(ShortName(t.id) + " has no text form");
  }
}

// ---- copies

Living* CopyMap::Of(Living* original) const {
  // Sorts on the first lookup after an Add, so that adding stays cheap and each further lookup is
  // a binary search.
  if (!std::exchange(sorted_, true)) std::sort(pairs_.begin(), pairs_.end());
  auto it =
      std::lower_bound(pairs_.begin(), pairs_.end(), original, [](auto& p, auto* o) { return p.first < o; });
  // An object without a copy maps to itself, so references that lead out of the copied tree keep
  // their target.
  return it != pairs_.end() && it->first == original ? it->second : original;
}

void CopyValue(const Type& t, void* to, const void* from, const CopyMap& copies) {
  switch (t.kind) {
    // MakeType leaves the size of a bool at 0, so the memcpy below would copy nothing.
    case Type::kBool:
      *static_cast<bool*>(to) = *static_cast<const bool*>(from);
      break;
    case Type::kInt:
    case Type::kUnsigned:
    case Type::kReal:
    case Type::kEnum:
      std::memcpy(to, from, t.size);
      break;
    case Type::kText:
    case Type::kValue:
    case Type::kAsset:
      t.copy(to, from);
      break;
    case Type::kRecord:
      for (auto& f : t.fields()) CopyValue(f.type(), f.In(to), f.In(from), copies);
      break;
    case Type::kList:
    case Type::kMap: {
      size_t n = t.count(from);
      auto* source = const_cast<void*>(from);
      // Sized before the loop because the elements are assigned in place.
      t.resize(to, n);
      for (size_t i = 0; i < n; ++i) {
        if (t.kind == Type::kMap) CopyValue(t.key(), t.key_at(to, i), t.key_at(source, i), copies);
        CopyValue(t.element(), t.at(to, i), t.at(source, i), copies);
      }
      break;
    }
    case Type::kReference:
      // A reference between two objects of the tree ends up between their copies.
      t.set(to, copies.Of(t.get(from)));
  }
}

// Tries the sender itself, then its components in order; the first one of the fitting class wins.
void SenderAs(const Type& reference, Object& sender, void* to) {
  if (reference.set(to, &sender)) return;
  for (auto& c : sender.components())
    if (reference.set(to, c.get())) return;
  throw Missing(ShortName(reference.id) + " of '" + sender.name + "'");
}

}  // namespace engine
