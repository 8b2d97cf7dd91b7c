// Described values as JSON documents.
#include <nlohmann/json.hpp>

#include "engine/core/describe.h"
#include "engine/core/log.h"
#include "engine/core/stored.h"
#include "engine/core/text.h"

namespace engine {
namespace {

using nlohmann::ordered_json;

// Like SetInt, numbers too large for it stop at the end.
int64_t Whole(const ordered_json& j) {
  if (j.is_number_unsigned()) return int64_t(std::min<uint64_t>(j.get<uint64_t>(), INT64_MAX));
  if (!j.is_number_float()) return j.get<int64_t>();
  const double v = j.get<double>();
  // 2^63 is the first double above the range, and casting it would be undefined, so the limits are
  // tested before the cast. Fractions are cut off: 2.9 gives 2.
  return v >= 0x1p63 ? INT64_MAX : v < -0x1p63 ? INT64_MIN : int64_t(v);
}

void Read(const Type& t, void* to, const ordered_json& j, LeftOut* left_out);

// `read` advances only after a success, so the element after a misfit goes into the same slot.
// With `left_out`, [1,"x",3] read as integers fills slots 0 and 1, shrinks to [1,3] and then
// throws, which lets ReadMembers name the whole field. Without `left_out` the first misfit throws
// at once, and the container keeps its full size.
void ReadElements(const Type& t, void* to, const ordered_json& j, LeftOut* left_out) {
  std::exception_ptr misfit;
  size_t read = 0;
  t.resize(to, j.size());
  for (auto& [key, value] : j.items()) {
    try {
      // For an array, items() gives the index as the key, which is not needed.
      if (t.kind == Type::kMap) ReadText(t.key(), t.key_at(to, read), key);
      Read(t.element(), t.at(to, read), value, left_out);
      ++read;
    } catch (const std::exception&) {
      if (!left_out) throw;
      misfit = std::current_exception();
    }
  }
  t.resize(to, read);
  if (misfit) std::rethrow_exception(misfit);  // the others are there
}

// Goes by the described fields, so a member that the document lacks keeps its present value.
void ReadMembers(const Type& t, void* to, const ordered_json& j, LeftOut* left_out) {
  for (const Field& f : t.fields()) {
    const auto it = j.find(std::string(f.name));
    if (it == j.end()) continue;
    try {
      Read(f.type(), f.In(to), *it, left_out);
    } catch (const std::exception& e) {
      // Every level puts its field name in front, so a misfit further down reads "outer: inner:
      // reason".
      if (!left_out) throw std::runtime_error(std::string(f.name) + ": " + e.what());
      left_out->insert(ShortName(t.id) + "." + std::string(f.name));
    }
  }
  // Unknown names in the document are reported only with `left_out`; a strict read ignores them.
  if (!left_out) return;
  for (auto& [name, value] : j.items())
    if (!std::ranges::count(t.fields(), name, &Field::name)) left_out->insert(ShortName(t.id) + "." + name);
}

// A null says nothing, so the value stays: that is how many servers write what they do not have. With
// `left_out`, members without a place are named there; without it, those that do not fit are errors.
void Read(const Type& t, void* to, const ordered_json& j, LeftOut* left_out) {
  if (j.is_null()) return;
  switch (t.kind) {
    case Type::kBool:
      *static_cast<bool*>(to) = j.get<bool>();
      break;
    case Type::kInt:
      SetInt(t, to, Whole(j));
      break;
    case Type::kUnsigned:
      // Whole stops at INT64_MAX, so the upper half of the 64-bit range has to be read directly.
      if (t.size == 8 && j.is_number_unsigned())
        *static_cast<uint64_t*>(to) = j.get<uint64_t>();
      else
        SetInt(t, to, Whole(j));
      break;
    case Type::kReal:
      SetReal(t, to, j.get<double>());
      break;
    case Type::kText:
      *static_cast<std::string*>(to) = j.get_ref<const std::string&>();
      break;
    case Type::kEnum:
      // Write stores the number of an enum, but its name is accepted here too.
      j.is_string() ? ReadText(t, to, j.get_ref<const std::string&>()) : SetInt(t, to, Whole(j));
      break;
    case Type::kValue:
      ReadText(t, to, j.get_ref<const std::string&>());
      break;
    case Type::kList:
      if (!j.is_array()) throw std::runtime_error("is no list");
      ReadElements(t, to, j, left_out);
      break;
    case Type::kMap:
      if (!j.is_object()) throw std::runtime_error("is no map");
      ReadElements(t, to, j, left_out);
      break;
    case Type::kRecord:
      if (!j.is_object()) throw std::runtime_error("is no record");
      ReadMembers(t, to, j, left_out);
      break;
    default:
      throw std::runtime_error("a document cannot refer to an object");
  }
}

// Written straight into the text, without a tree: a battle saves hundreds of records every few seconds.
void WriteString(const std::string& text, std::string& out) {
  // Printable ASCII needs at most a backslash before quotes and backslashes. Control characters
  // and bytes from 128 up fail this test and go to the library.
  const auto is_plain = [](char c) { return c >= ' ' && c <= '~'; };
  if (std::ranges::all_of(text, is_plain)) {
    out += '"';
    for (const char c : text) {
      if (c == '"' || c == '\\') out += '\\';
      out += c;
    }
    out += '"';
    return;
  }
  // With `replace`, invalid UTF-8 becomes the replacement character; the default handler would
  // throw and lose the whole document.
  out += ordered_json(text).dump(-1, ' ', false, ordered_json::error_handler_t::replace);
}

void WriteReal(const Type& t, const void* from, std::string& out) {
  const double value = GetReal(t, from);
  // JSON has no infinity or NaN. The null written instead makes Read keep the value that the
  // target already has.
  if (!std::isfinite(value)) {
    out += "null";
    return;
  }
  char buffer[32];
  // to_chars gives the shortest digits that read back as the same number. A float must be printed
  // as a float: widened to double, 0.1 would come out as 0.10000000149011612.
  char* end = t.size == 4 ? std::to_chars(buffer, std::end(buffer), float(value)).ptr  // 0.1 stays 0.1
                          : std::to_chars(buffer, std::end(buffer), value).ptr;
  const std::string_view digits(buffer, end);
  out += digits;
  // Keeps a whole number recognizable as a real: 3 is written as 3.0, while 1e+20 stays as it is.
  if (digits.find_first_of(".e") == digits.npos) out += ".0";
}

void Write(const Type& t, const void* from, std::string& out) {
  // The element accessors take a mutable pointer; nothing is changed through it here.
  auto* source = const_cast<void*>(from);
  const auto each = [&out](char open, char close, size_t count, auto write) {
    out += open;
    for (size_t i = 0; i < count; ++i) {
      if (i > 0) out += ',';
      write(i);
    }
    out += close;
  };
  switch (t.kind) {
    case Type::kBool:
      out += *static_cast<const bool*>(from) ? "true" : "false";
      break;
    case Type::kInt:
    case Type::kEnum:
      out += std::to_string(GetInt(t, from));
      break;
    case Type::kUnsigned:
      // Without the cast, large values would get a minus sign: -1 from GetInt is written as
      // 18446744073709551615.
      out += std::to_string(uint64_t(GetInt(t, from)));
      break;
    case Type::kReal:
      WriteReal(t, from, out);
      break;
    case Type::kText:
      WriteString(*static_cast<const std::string*>(from), out);
      break;
    case Type::kValue:
      WriteString(t.print(from), out);
      break;
    case Type::kList:
      each('[', ']', t.count(from), [&](size_t i) { Write(t.element(), t.at(source, i), out); });
      break;
    case Type::kMap:
      each('{', '}', t.count(from), [&](size_t i) {
        // JSON keys are strings, so a key of another type is written as text, which ReadElements
        // parses back.
        WriteString(WriteText(t.key(), t.key_at(source, i)), out);
        out += ':';
        Write(t.element(), t.at(source, i), out);
      });
      break;
    case Type::kRecord:
      each('{', '}', t.fields().size(), [&](size_t i) {
        const Field& field = t.fields()[i];
        out.append("\"").append(field.name).append("\":");  // identifiers need no escapes
        Write(field.type(), field.In(from), out);
      });
      break;
    // References end up here. Read returns on null before its switch, so such a field does not hit
    // the error there when the document is loaded.
    default:
      out += "null";
  }
}

}  // namespace

static void ReadDocument(const Type& t, void* to, std::string_view text, LeftOut* left_out) {
  const auto document = ordered_json::parse(text);
  // Read would accept a null and change nothing, so a document that is only null is refused here.
  // Malformed text throws in parse, before the target is touched.
  if (document.is_null()) throw std::runtime_error("the document is empty");
  Read(t, to, document, left_out);
}
void ReadJson(const Type& t, void* to, std::string_view text) { ReadDocument(t, to, text, nullptr); }
void ReadStored(const Type& t, void* to, std::string_view text, LeftOut& left_out) {
  ReadDocument(t, to, text, &left_out);
}
// The names are logged only after a complete read; if reading throws, they are dropped with the
// local set.
void ReadStored(const Type& t, void* to, std::string_view text) {
  LeftOut left_out;
  ReadStored(t, to, text, left_out);
  LogLeftOut(left_out);
}
void LogLeftOut(const LeftOut& names) {
  for (const std::string& name : names) LogWarning("this version has no place for the stored " + name);
}
std::string WriteJson(const Type& t, const void* from) {
  constexpr size_t kUsualLength = 250;
  std::string json;
  json.reserve(kUsualLength);
  Write(t, from, json);
  return json;
}

}  // namespace engine
