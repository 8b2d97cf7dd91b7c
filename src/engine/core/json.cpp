// Described values as JSON documents.
#include <nlohmann/json.hpp>

#include "engine/core/describe.h"
#include "engine/core/text.h"

namespace engine {
namespace {

using nlohmann::ordered_json;

// Like SetInt, numbers too large for it stop at the end.
int64_t Whole(const ordered_json& j) {
  if (j.is_number_unsigned()) return int64_t(std::min<uint64_t>(j.get<uint64_t>(), INT64_MAX));
  if (!j.is_number_float()) return j.get<int64_t>();
  const double v = j.get<double>();
  return v >= 0x1p63 ? INT64_MAX : v < -0x1p63 ? INT64_MIN : int64_t(v);
}

void Read(const Type& t, void* to, const ordered_json& j) {
  switch (t.kind) {
    case Type::kBool:
      *static_cast<bool*>(to) = j.get<bool>();
      break;
    case Type::kInt:
      SetInt(t, to, Whole(j));
      break;
    case Type::kUnsigned:
      if (t.size == 8 && j.is_number_unsigned())
        *static_cast<uint64_t*>(to) = j.get<uint64_t>();
      else
        SetInt(t, to, Whole(j));
      break;
    case Type::kReal:
      SetReal(t, to, j.is_null() ? 0 : j.get<double>());  // JSON has no infinity and writes it so
      break;
    case Type::kText:
      *static_cast<std::string*>(to) = j.is_null() ? "" : j.get_ref<const std::string&>();
      break;
    case Type::kEnum:
      j.is_string() ? ReadText(t, to, j.get_ref<const std::string&>()) : SetInt(t, to, Whole(j));
      break;
    case Type::kValue:
      ReadText(t, to, j.get_ref<const std::string&>());
      break;
    case Type::kList:
      if (!j.is_array()) throw std::runtime_error("is no list");
      t.resize(to, j.size());
      for (size_t i = 0; i < j.size(); ++i) Read(t.element(), t.at(to, i), j[i]);
      break;
    case Type::kMap: {
      if (!j.is_object()) throw std::runtime_error("is no map");
      t.resize(to, j.size());
      size_t i = 0;
      for (auto& [key, value] : j.items()) {
        ReadText(t.key(), t.key_at(to, i), key);
        Read(t.element(), t.at(to, i++), value);
      }
      break;
    }
    case Type::kRecord:
      if (!j.is_object()) throw std::runtime_error("is no record");
      for (const Field& f : t.fields()) {
        auto it = j.find(std::string(f.name));
        if (it == j.end()) continue;
        try {
          Read(f.type(), f.In(to), *it);
        } catch (const std::exception& e) {
          throw std::runtime_error(std::string(f.name) + ": " + e.what());
        }
      }
      break;
    default:
      throw std::runtime_error("a document cannot refer to an object");
  }
}

ordered_json Write(const Type& t, const void* from) {
  auto* source = const_cast<void*>(from);
  switch (t.kind) {
    case Type::kBool:
      return *static_cast<const bool*>(from);
    case Type::kInt:
    case Type::kEnum:
      return GetInt(t, from);
    case Type::kUnsigned:
      return uint64_t(GetInt(t, from));
    case Type::kReal: {
      double v = GetReal(t, from);
      if (t.size == 4) Parse(ToText(float(v)), v);  // 0.1 stays 0.1
      return v;
    }
    case Type::kText:
      return *static_cast<const std::string*>(from);
    case Type::kValue:
      return t.print(from);
    case Type::kList: {
      ordered_json j = ordered_json::array();
      for (size_t i = 0, n = t.count(from); i < n; ++i) j.push_back(Write(t.element(), t.at(source, i)));
      return j;
    }
    case Type::kMap: {
      ordered_json j = ordered_json::object();
      for (size_t i = 0, n = t.count(from); i < n; ++i)
        j[WriteText(t.key(), t.key_at(source, i))] = Write(t.element(), t.at(source, i));
      return j;
    }
    case Type::kRecord: {
      ordered_json j = ordered_json::object();
      for (const Field& f : t.fields()) j[std::string(f.name)] = Write(f.type(), f.In(from));
      return j;
    }
    default:
      return nullptr;
  }
}

}  // namespace

void ReadJson(const Type& t, void* to, std::string_view text) { Read(t, to, ordered_json::parse(text)); }
std::string WriteJson(const Type& t, const void* from) {
  return Write(t, from).dump(-1, ' ', false, ordered_json::error_handler_t::replace);
}

}  // namespace engine
