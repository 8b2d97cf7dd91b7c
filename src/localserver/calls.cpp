// Every group of calls, and what becomes of a call that none of them knows.
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "errors.pb.h"
#include "localserver/records.h"

namespace localserver {

namespace {

// Filled while the program starts, constant afterwards. The key sorts early groups first.
std::map<std::pair<bool, std::string_view>, Group>& RegisteredGroups() {
  // Being local to the function, the map is built on the first call, so a registration may run
  // before the other globals of this file exist.
  static std::map<std::pair<bool, std::string_view>, Group> groups;
  return groups;
}

}  // namespace

GroupRegistration::GroupRegistration(std::string_view file, Group group) {
  // The flag is negated because false sorts before true: an early group gets {false, file}. A
  // second group with the same flag and file would be dropped silently.
  RegisteredGroups().emplace(std::pair(!group.early, file), group);
}

std::span<const Group* const> Groups() {
  // Sorted once, on the first call, so a group registered later would be missing. The pointers
  // stay valid because a std::map never moves its elements.
  static const std::vector<const Group*> all = [] {
    std::vector<const Group*> sorted;
    for (auto& [key, group] : RegisteredGroups()) sorted.push_back(&group);
    return sorted;
  }();
  return all;
}

Handlers IndexHandlers(std::span<const Group* const> groups) {
  Handlers handlers;
  for (auto* group : groups)
    for (auto& row : group->calls)
      if (!handlers.emplace(row.id, row.handle).second)
        throw std::logic_error("two handlers for " + std::string(row.id));
  return handlers;
}

// MutableMessage creates a section that is absent. Only the top level is filled; map fields count
// as repeated and are skipped too.
void FillSections(google::protobuf::Message& record) {
  auto* type = record.GetDescriptor();
  for (int i = 0; i < type->field_count(); ++i)
    if (!type->field(i)->is_repeated() && type->field(i)->message_type())
      record.GetReflection()->MutableMessage(&record, type->field(i));
}

std::string Answer(std::string_view id, CallContext& call) {
  static const Handlers handlers = IndexHandlers(Groups());
  if (auto found = handlers.find(id); found != handlers.end()) return found->second(call);
  engine::LogWarning("local server: nobody handles " + std::string(id));
  throw Refusal(proto::errors::NotOpen);
}

}  // namespace localserver
