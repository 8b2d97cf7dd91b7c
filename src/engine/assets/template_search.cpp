#include "engine/assets/template_search.h"

namespace engine {
namespace {

bool IsOrBelongsTo(const Living* referent, const Object& target) {
  const auto* component = dynamic_cast<const Component*>(referent);
  return referent == &target || (component && &component->object() == &target);
}

// Looks into lists, maps and records too.
bool RefersTo(const Type& type, void* value, const Object& target) {
  if (type.kind == Type::kReference) return IsOrBelongsTo(type.get(value), target);
  if (type.kind == Type::kRecord)
    return std::ranges::any_of(
        type.fields(), [&](const Field& field) { return RefersTo(field.type(), field.In(value), target); });
  if (type.kind != Type::kList && type.kind != Type::kMap) return false;
  for (size_t i = 0; i < type.count(value); ++i)
    if (RefersTo(type.element(), type.at(value, i), target)) return true;
  return false;
}

}  // namespace

std::string PathInTemplate(const Object& root, const Object& object) {
  if (&object == &root || !object.parent()) return object.name;
  return PathInTemplate(root, *object.parent()) + "/" + object.name;
}

std::vector<std::string> FindObjectsWithClass(const Object& root, std::string_view class_name) {
  std::vector<std::string> paths;
  const ClassEntry* wanted = ClassEntry::Find(class_name);
  if (!wanted) return paths;
  root.EachBelow([&](const Object& object) {
    if (std::ranges::any_of(object.components(), [&](auto& component) { return wanted->is(*component); }))
      paths.push_back(PathInTemplate(root, object));
    return true;
  });
  return paths;
}

const Object* FindObjectAtPath(const Object& root, std::string_view path) {
  if (path == root.name) return &root;
  if (!path.starts_with(root.name + "/")) return nullptr;
  // Siblings may share a name, so every one of them is tried.
  for (auto& child : root.children())
    if (const Object* found = FindObjectAtPath(*child, path.substr(root.name.size() + 1))) return found;
  return nullptr;
}

OrderedMap<std::string, StringList> FindReferences(const Object& root, const Object& target) {
  OrderedMap<std::string, StringList> found;
  root.EachBelow([&](const Object& object) {
    for (auto& component : object.components())
      for (const Field& field : component->Class().fields())
        if (RefersTo(field.type(), field.In(dynamic_cast<void*>(component.get())), target))
          found[PathInTemplate(root, object)].emplace_back(field.name);
    return true;
  });
  return found;
}

}  // namespace engine
