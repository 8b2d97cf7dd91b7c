/*
 * Collects changes by type name and sends each type's batch as one event, which DataChangeCalls
 * filters by name for its holder.
 */
#include "framework/storage/data_changes.h"

#include "engine/core/ordered_map.h"
#include "engine/services/events.h"

namespace {

struct Waiting {
  engine::OrderedMap<std::string, std::vector<std::any>> changes;  // by type
  uint32_t frames = 0;                                             // in which changes waited
};
constexpr uint32_t kFramesToPost = 5;

}  // namespace

namespace DataContainerUpdateEventManager {

void AddEvent(const std::string& typeName, std::any changeData) {
  App::State<Waiting>().changes[typeName].push_back(std::move(changeData));
}
void PostAllEvent() {
  auto& waiting = App::State<Waiting>();
  // Frames count only while something waits, so a batch goes out on the fifth such call, at counts
  // 5, 10, 15.
  if (waiting.changes.empty() || ++waiting.frames % kFramesToPost != 0) return;
  // The list is emptied before firing, so changes noted by listeners go into the next batch.
  for (auto& [name, data] : std::exchange(waiting.changes, {}))
    engine::Fire(GlobalDataUpdatedEventArgs{name, std::move(data)});
}

}  // namespace DataContainerUpdateEventManager

void DataChangeCalls::Add(std::string type_name, std::function<void()> call) {
  engine::EventOf<GlobalDataUpdatedEventArgs>().Add(
      LifeOf(owner_), [type_name = std::move(type_name), call = std::move(call)](auto& changed) {
        if (changed.Name == type_name) call();
      });
}
