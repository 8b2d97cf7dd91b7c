// Every group of calls, and what becomes of a call that none of them knows.
#include <google/protobuf/descriptor.h>
#include <google/protobuf/message.h>

#include "engine/core/text.h"
#include "errors.pb.h"
#include "localserver/records.h"
#include "protocol/flat_json.h"

namespace localserver {

namespace {

// Filled while the program starts, constant afterwards. The key sorts early groups first.
std::map<std::pair<bool, std::string_view>, Group>& RegisteredGroups() {
  static std::map<std::pair<bool, std::string_view>, Group> groups;
  return groups;
}

// Queries whose feature is not built yet: they answer an empty record. A handler takes precedence.
constexpr std::string_view kQuestions[] = {
    "rpc_activity_privilege_reward_info",
};

}  // namespace

GroupRegistration::GroupRegistration(std::string_view file, Group group) {
  RegisteredGroups().emplace(std::pair(!group.early, file), group);
}

std::span<const Group* const> Groups() {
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

void RefuseActs(const CallContext& call) {
  if (!engine::Trim(call.payload).starts_with('{')) return;
  std::string action;
  try {
    action = ReadTexts(call.payload).Get("action");
  } catch (const std::exception&) {
    throw Refusal(proto::errors::BadInput);
  }
  if (!action.empty() && !action.ends_with("GET") && !action.ends_with("_INFO"))
    throw Refusal(proto::errors::NotOpen);
}

void FillSections(google::protobuf::Message& record) {
  auto* type = record.GetDescriptor();
  for (int i = 0; i < type->field_count(); ++i)
    if (!type->field(i)->is_repeated() && type->field(i)->message_type())
      record.GetReflection()->MutableMessage(&record, type->field(i));
}

std::string Answer(std::string_view id, CallContext& call) {
  static const Handlers handlers = IndexHandlers(Groups());
  if (auto found = handlers.find(id); found != handlers.end()) return found->second(call);
  if (std::find(std::begin(kQuestions), std::end(kQuestions), id) == std::end(kQuestions)) {
    engine::LogInfo("local server: nobody handles " + std::string(id));
    throw Refusal(proto::errors::NotOpen);
  }
  RefuseActs(call);
  return "{}";
}

}  // namespace localserver
