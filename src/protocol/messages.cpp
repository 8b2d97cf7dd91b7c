/*
 * Moves protobuf messages from JSON and back through reflection. On the way in ReadText parses,
 * and ReadObject, ReadField, ReadElements and ReadValue call each other down the tree; a value
 * that does not fit throws a Wrong, which gathers its path on the way up and leaves ReadText as
 * Malformed. With a left_out list, ReadObject notes the misfit and goes on instead. On the way out
 * WriteObject descends likewise, and its special forms, such as quoted 64-bit numbers or "NaN",
 * are accepted by the reading side.
 */
#include "protocol/messages.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include <cmath>
#include <nlohmann/json.hpp>

#include "engine/core/text.h"
#include "protocol/malformed.h"
#include "protocol/stored_messages.h"

using google::protobuf::Descriptor;
using google::protobuf::EnumDescriptor;
using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using nlohmann::json;

namespace {

// The outermost message is at depth 1, so 64 messages may lie inside one another and the next
// fails. Lists and maps add no depth.
constexpr int kDeepest = 64;

// What is wrong with a value; the way to it is put in front while the error travels up. `fields` is the part
// of the way that the message itself names, without the text's own keys.
struct Wrong {
  // For a bad count in entry 12 of the map list, path is ".list.12.count" and fields
  // ".list.count". An element of a list adds no index.
  std::string path, text, fields{};
};

// Lists and objects are only named: writing out what is nested deep enough would break the stack.
[[noreturn]] void Fail(const json& j, const char* what) {
  const std::string shown = j.is_structured()
                                ? j.type_name()
                                : j.dump(-1, ' ', false, json::error_handler_t::replace).substr(0, 60);
  throw Wrong{"", shown + " is no " + what};
}

int64_t Whole(const json& j, int64_t from, int64_t to) {
  int64_t v = 0;
  if (j.is_string()) {
    if (!engine::Parse(j.get_ref<const std::string&>(), v)) Fail(j, "whole number");
  } else if (j.is_number_float()) {
    const double d = j.get<double>();
    // 12.0 passes as 12. Beyond about 9.007e15 a double no longer holds every whole number, so a
    // larger one may have been rounded already.
    if (d != std::floor(d) || std::abs(d) > 9e15) Fail(j, "whole number");
    v = int64_t(d);
  } else if (j.is_number_integer()) {
    // The parser keeps numbers without a minus as unsigned; 9223372036854775808 would turn
    // negative in the int64_t below.
    if (j.is_number_unsigned() && j.get<uint64_t>() > INT64_MAX) Fail(j, "number of this size");
    v = j.get<int64_t>();
  } else {
    Fail(j, "whole number");
  }
  if (v < from || v > to) Fail(j, "number of this size");
  return v;
}

double Real(const json& j, double largest) {
  double v = 0;
  if (j.is_number()) {
    v = j.get<double>();
  } else if (j == "NaN") {
    return NAN;
  } else if (j == "Infinity" || j == "-Infinity") {
    return j == "Infinity" ? INFINITY : -INFINITY;
  } else if (!j.is_string() || !engine::Parse(j.get_ref<const std::string&>(), v)) {
    Fail(j, "number");
  }
  // Written with ! so that a NaN, for which the comparison is false, fails too. For a float field
  // 1e39 ends here, before the cast to a type that cannot hold it.
  if (!(std::abs(v) <= largest)) Fail(j, "number of this size");
  return v;
}

const std::string& Text(const json& j) {
  if (!j.is_string()) Fail(j, "text");
  return j.get_ref<const std::string&>();
}

// Wrong is no std::exception: a value that is no text passes this handler with its own words, and
// only the decoder's error is reworded.
std::string Bytes(const json& j) try { return engine::FromBase64(Text(j)); } catch (const std::exception&) {
  Fail(j, "base64 text");
}

int Enum(const EnumDescriptor& type, const json& j) {
  if (!j.is_string()) return int(Whole(j, INT32_MIN, INT32_MAX));
  auto* value = type.FindValueByName(j.get_ref<const std::string&>());
  if (!value) Fail(j, type.name().c_str());
  return value->number();
}

// Where a value lies, and what is done with members that do not fit.
struct Place {
  int depth;
  engine::LeftOut* left_out;  // they are named here; null: they are errors
};

void ReadObject(Message& to, const json& j, Place at);

// One value: of a plain field, or one more of a list.
void ReadValue(Message& to, const FieldDescriptor* f, const json& j, Place at) {
  auto* r = to.GetReflection();
  const bool more = f->is_repeated();
  switch (f->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32: {
      const auto v = int32_t(Whole(j, INT32_MIN, INT32_MAX));
      return more ? r->AddInt32(&to, f, v) : r->SetInt32(&to, f, v);
    }
    case FieldDescriptor::CPPTYPE_INT64: {
      const int64_t v = Whole(j, INT64_MIN, INT64_MAX);
      return more ? r->AddInt64(&to, f, v) : r->SetInt64(&to, f, v);
    }
    case FieldDescriptor::CPPTYPE_FLOAT: {
      const auto v = float(Real(j, std::numeric_limits<float>::max()));
      return more ? r->AddFloat(&to, f, v) : r->SetFloat(&to, f, v);
    }
    case FieldDescriptor::CPPTYPE_DOUBLE: {
      const double v = Real(j, std::numeric_limits<double>::max());
      return more ? r->AddDouble(&to, f, v) : r->SetDouble(&to, f, v);
    }
    case FieldDescriptor::CPPTYPE_BOOL:
      if (!j.is_boolean()) Fail(j, "true or false");
      return more ? r->AddBool(&to, f, j.get<bool>()) : r->SetBool(&to, f, j.get<bool>());
    case FieldDescriptor::CPPTYPE_ENUM: {
      const int v = Enum(*f->enum_type(), j);
      return more ? r->AddEnumValue(&to, f, v) : r->SetEnumValue(&to, f, v);
    }
    case FieldDescriptor::CPPTYPE_STRING: {
      std::string v = f->type() == FieldDescriptor::TYPE_BYTES ? Bytes(j) : Text(j);
      return more ? r->AddString(&to, f, std::move(v)) : r->SetString(&to, f, std::move(v));
    }
    case FieldDescriptor::CPPTYPE_MESSAGE:
      // The new element is in the list before it is read, so a failure leaves it there half
      // filled; ReadElements takes it out again when misfits are left out.
      return ReadObject(*(more ? r->AddMessage(&to, f) : r->MutableMessage(&to, f)), j,
                        {at.depth + 1, at.left_out});
    default:
      throw Wrong{"", "has a type that no message of ours uses"};
  }
}

// One more entry of a map.
void ReadEntry(Message& to, const FieldDescriptor* f, const std::string& key, const json& value, Place at) {
  auto* of_key = f->message_type()->map_key();
  const bool number = of_key->cpp_type() != FieldDescriptor::CPPTYPE_STRING;
  try {
    // "09" would enter the same key a second time.
    if (number && std::to_string(engine::ParseOr0<int64_t>(key)) != key) Fail(key, "whole number");
    // Both checks come before AddMessage, so an entry refused here leaves nothing behind. Null
    // clears a plain field, but is an error as a map's value.
    if (value.is_null()) Fail(value, "value");
    Message& entry = *to.GetReflection()->AddMessage(&to, f);
    ReadValue(entry, of_key, key, at);
    ReadValue(entry, f->message_type()->map_value(), value, at);
  } catch (Wrong& e) {
    e.path = "." + key + e.path;
    throw;
  }
}

// A list or a map.
void ReadElements(Message& to, const FieldDescriptor* f, const json& j, Place at) {
  if (f->is_map() && !j.is_object()) Fail(j, "object");
  if (!f->is_map() && !j.is_array()) Fail(j, "list");
  auto* r = to.GetReflection();
  std::optional<Wrong> misfit;
  for (auto& [key, value] : j.items()) {
    const int before = r->FieldSize(to, f);
    try {
      if (f->is_map())
        ReadEntry(to, f, key, value, at);
      else if (value.is_null())
        Fail(value, "value");
      else
        ReadValue(to, f, value, at);
    } catch (const Wrong& e) {
      if (!at.left_out) throw;
      // RemoveLast is right only if this turn added something: a failed key check adds nothing,
      // and the last entry would be a good one.
      if (r->FieldSize(to, f) > before) r->RemoveLast(&to, f);
      misfit = e;
    }
  }
  // Thrown only after the last element, so that ReadObject can name the field in left_out. [1,
  // "x", 3] in a list of numbers keeps 1 and 3.
  if (misfit) throw *misfit;  // the others are there
}

void ReadField(Message& to, const FieldDescriptor* f, const json& j, Place at) {
  if (j.is_null())
    to.GetReflection()->ClearField(&to, f);
  else if (f->is_repeated())
    ReadElements(to, f, j, at);
  else
    ReadValue(to, f, j, at);
}

// The JSON name goes first, then the name in the .proto: mapInfo and map_info both find map_info.
const FieldDescriptor* FieldCalled(const Descriptor& type, const std::string& name) {
  for (int i = 0; i < type.field_count(); ++i)
    if (type.field(i)->json_name() == name) return type.field(i);
  return type.FindFieldByName(name);
}

void ReadObject(Message& to, const json& j, Place at) {
  if (!j.is_object()) Fail(j, "object");
  if (at.depth > kDeepest) throw Wrong{"", "lies too deep"};
  for (auto& [name, value] : j.items()) {
    auto* field = FieldCalled(*to.GetDescriptor(), name);
    try {
      if (!field) throw Wrong{"", "is unknown"};
      ReadField(to, field, value, at);
    } catch (Wrong& e) {
      if (at.left_out) {
        // A plain field may be half read and goes back to its default. ReadElements has already
        // taken the misfits out of a list, so the good elements stay.
        if (field && !field->is_repeated()) to.GetReflection()->ClearField(&to, field);
        at.left_out->insert(to.GetDescriptor()->full_name() + "." + name);
        continue;
      }
      e.path = "." + name + e.path;
      // An unknown name comes from the text, so only path gets it.
      if (field) e.fields = "." + name + e.fields;
      throw;
    }
  }
}

void Quote(const std::string& text, std::string& out) {
  out += json(text).dump(-1, ' ', false, json::error_handler_t::replace);
}

// digits comes from the caller, where a float is still a float; v has been widened to double. JSON
// has no NaN or infinity, so they become texts that Real reads back.
void WriteReal(double v, std::string digits, std::string& out) {
  if (std::isfinite(v))
    out += digits;
  else
    out += std::isnan(v) ? "\"NaN\"" : v > 0 ? "\"Infinity\"" : "\"-Infinity\"";
}

void WriteObject(const Message& m, std::string& out);

// One value: of a plain field (place -1), or one of a list.
void WriteValue(const Message& m, const FieldDescriptor* f, int place, std::string& out) {
  auto* r = m.GetReflection();
  const bool one = place < 0;
  switch (f->cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
      out += std::to_string(one ? r->GetInt32(m, f) : r->GetRepeatedInt32(m, f, place));
      break;
    case FieldDescriptor::CPPTYPE_INT64:
      // In quotes, because readers that hold numbers as doubles lose digits above 2^53; Whole
      // takes the text back.
      out += '"' + std::to_string(one ? r->GetInt64(m, f) : r->GetRepeatedInt64(m, f, place)) + '"';
      break;
    case FieldDescriptor::CPPTYPE_FLOAT: {
      const float v = one ? r->GetFloat(m, f) : r->GetRepeatedFloat(m, f, place);
      WriteReal(v, engine::ToText(v), out);
      break;
    }
    case FieldDescriptor::CPPTYPE_DOUBLE: {
      const double v = one ? r->GetDouble(m, f) : r->GetRepeatedDouble(m, f, place);
      WriteReal(v, engine::ToText(v), out);
      break;
    }
    case FieldDescriptor::CPPTYPE_BOOL:
      out += (one ? r->GetBool(m, f) : r->GetRepeatedBool(m, f, place)) ? "true" : "false";
      break;
    case FieldDescriptor::CPPTYPE_ENUM: {
      const int v = one ? r->GetEnumValue(m, f) : r->GetRepeatedEnumValue(m, f, place);
      auto* known = f->enum_type()->FindValueByNumber(v);
      out += known ? '"' + known->name() + '"' : std::to_string(v);
      break;
    }
    case FieldDescriptor::CPPTYPE_STRING: {
      const std::string v = one ? r->GetString(m, f) : r->GetRepeatedString(m, f, place);
      Quote(f->type() == FieldDescriptor::TYPE_BYTES ? engine::Base64(v) : v, out);
      break;
    }
    case FieldDescriptor::CPPTYPE_MESSAGE:
      WriteObject(one ? r->GetMessage(m, f) : r->GetRepeatedMessage(m, f, place), out);
      break;
    default:
      throw std::logic_error(f->full_name() + " has a type that no message of ours uses");
  }
}

void WriteMap(const Message& m, const FieldDescriptor* f, std::string& out) {
  std::vector<std::pair<std::string, const Message*>> entries;
  auto* r = m.GetReflection();
  auto* key = f->message_type()->map_key();
  for (int i = 0; i < r->FieldSize(m, f); ++i) {
    const Message& entry = r->GetRepeatedMessage(m, f, i);
    auto* of_entry = entry.GetReflection();
    // Reflection's getter must fit the key's type, so a map written here has text or int32 keys.
    entries.push_back({key->cpp_type() == FieldDescriptor::CPPTYPE_STRING
                           ? of_entry->GetString(entry, key)
                           : std::to_string(of_entry->GetInt32(entry, key)),
                       &entry});
  }
  std::sort(entries.begin(), entries.end(), [](auto& a, auto& b) { return KeyBefore(a.first, b.first); });
  const char* before = "{ ";
  for (auto& [name, entry] : entries) {
    out += before;
    Quote(name, out);
    out += ": ";
    WriteValue(*entry, f->message_type()->map_value(), -1, out);
    before = ", ";
  }
  out += " }";
}

void WriteObject(const Message& m, std::string& out) {
  std::vector<const FieldDescriptor*> fields;
  auto* r = m.GetReflection();
  // Gives the set fields by number, and a list or map only when it holds something. So the "[ "
  // that comes with the first element is not missed, nor is WriteMap's "{ ".
  r->ListFields(m, &fields);
  const char* before = "{ ";
  for (auto* f : fields) {
    out += before;
    out += '"' + f->json_name() + "\": ";
    before = ", ";
    if (f->is_map()) {
      WriteMap(m, f, out);
    } else if (f->is_repeated()) {
      for (int i = 0; i < r->FieldSize(m, f); ++i) {
        out += i ? ", " : "[ ";
        WriteValue(m, f, i, out);
      }
      out += " ]";
    } else {
      WriteValue(m, f, -1, out);
    }
  }
  out += fields.empty() ? "{ }" : " }";
}

}  // namespace

static void ReadText(Message& to, std::string_view text, engine::LeftOut* left_out) {
  try {
    ReadObject(to, json::parse(text), {1, left_out});
  } catch (const json::exception& e) {
    // The parser's own words quote what it has read, which may be a secret or very long.
    const auto* parsing = dynamic_cast<const json::parse_error*>(&e);
    const std::string& name = to.GetDescriptor()->full_name();
    const std::string from = parsing ? " from byte " + std::to_string(parsing->byte) + " on" : "";
    throw Malformed(name + ": no JSON" + from, name + from);
  } catch (const Wrong& e) {
    const std::string& name = to.GetDescriptor()->full_name();
    throw Malformed(name + e.path + ": " + e.text, name + e.fields);
  }
}

// Reads on top of what `to` holds: plain fields are overwritten, lists grow, and after a throw the
// members read so far stay.
void ReadMessage(Message& to, std::string_view text) { ReadText(to, text, nullptr); }
// Only members are left out: text that is no JSON, or whose outermost value is no object, throws
// here as well.
void ReadStored(Message& to, std::string_view text, engine::LeftOut& left_out) {
  ReadText(to, text, &left_out);
}

std::string ToJson(const Message& message) {
  std::string out;
  WriteObject(message, out);
  return out;
}

bool KeyBefore(std::string_view a, std::string_view b) {
  int64_t x = 0, y = 0;
  const bool number = engine::Parse(a, x), other = engine::Parse(b, y);
  // "2" comes before "10", and both before "a". "09" and "9" are one number, so the texts decide,
  // and sorting has a fixed order for them too.
  if (number != other) return number;
  if (x != y) return x < y;
  return a < b;
}

bool TakeRecord(const Message& answer, Message& held) {
  auto* r = answer.GetReflection();
  for (int i = 0; i < answer.GetDescriptor()->field_count(); ++i) {
    auto* f = answer.GetDescriptor()->field(i);
    // HasField comes last, as reflection does not allow it for repeated fields. A field that is no
    // message has a null message_type and cannot match.
    if (f->is_repeated() || f->message_type() != held.GetDescriptor() || !r->HasField(answer, f)) continue;
    held.CopyFrom(r->GetMessage(answer, f));
    return true;
  }
  return false;
}

std::string CodeName(const EnumDescriptor& type, int value) {
  auto* known = type.FindValueByNumber(value);
  if (!known) return std::to_string(value);
  std::string_view name = known->name();
  // Without the enumeration's own name in front; a value that is nothing else keeps it.
  size_t at = 0, matched = 0;
  // For ItemType and ITEM_TYPE_GOLD all 8 letters match up to position 9, the underline is skipped
  // and GOLD is left. ITEM_GOLD stops after 4 letters and stays whole.
  while (at < name.size() && matched < type.name().size() &&
         (name[at] == '_' || std::tolower(name[at]) == std::tolower(type.name()[matched]))) {
    if (name[at] != '_') ++matched;
    ++at;
  }
  while (at < name.size() && name[at] == '_') ++at;
  if (matched == type.name().size() && at < name.size()) name.remove_prefix(at);

  std::string out;
  char before = '_';
  for (char c : name) {
    if (c != '_') {
      // A letter after '_' or a digit is raised, and so is the first, as before starts as '_'.
      // After a small letter c stays as it is: LEVEL2UP gives "Level2Up", and ChangeSkin keeps its
      // S.
      const bool begins = before == '_' || std::isdigit(before);
      out += begins ? char(std::toupper(c)) : std::islower(before) ? c : char(std::tolower(c));
    }
    before = c;
  }
  return out;
}
