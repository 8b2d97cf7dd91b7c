/*
 * Works through load and unload requests one at a time; the front of jobs_ is the one in progress.
 * Enter queues a job, Begin waits for a turn from Resources, and Work creates or destroys the
 * object. A later step removes the job, begins the next and completes the task.
 */
#include "engine/services/scenes.h"

#include <algorithm>

#include "engine/assets/resources.h"

namespace engine {

Task<Ref<Object>> Scenes::Load(std::string asset) {
  auto loaded = std::make_shared<TaskSource<Ref<Object>>>();
  Enter({std::move(asset), loaded});
  return loaded->Await();
}
void Scenes::Unload(const std::string& asset) { Enter({asset, nullptr}); }

void Scenes::Enter(Job job) {
  jobs_.push_back(std::move(job));
  // A size of one means nothing was running. Otherwise the job before this one calls Begin when it
  // is done.
  if (jobs_.size() == 1) Begin();
}
void Scenes::Begin() {
  App::State<Resources>().InTurn(*this, 99, [this] { Work(); });
}
void Scenes::Work() {
  // A copy, because the callback below still needs it after pop_front has destroyed the original.
  const Job job = jobs_.front();
  std::exception_ptr fault;
  try {
    Object* object = Find(job.asset);
    // Unloading a scene that is not there does nothing, but still takes its turn.
    if (!job.loaded && object) object->Destroy();
    if (job.loaded && object) throw std::runtime_error("scene '" + job.asset + "' is loaded already");
    if (job.loaded)
      scenes_.push_back({job.asset, App::State<Resources>().Visible(job.asset, {10, 10}).New()});
  } catch (...) {
    fault = std::current_exception();
  }
  // Told a step later: what was made has started by then, what was destroyed is gone.
  App::Later(*this, [this, job, fault] {
    std::erase_if(scenes_, [](auto& s) { return !s.object; });
    // Removed before the task completes, so the finished load no longer counts in IsLoading.
    jobs_.pop_front();
    if (!jobs_.empty()) Begin();
    if (!job.loaded) return;
    fault ? job.loaded->Fail(fault) : job.loaded->Set(Find(job.asset));
  });
}

Object* Scenes::Find(std::string_view asset) const {
  for (auto& s : scenes_)
    if (s.asset == asset) return s.object.Get();
  return nullptr;
}
bool Scenes::Waits(std::string_view asset, bool load) const {
  return std::any_of(jobs_.begin(), jobs_.end(),
                     [&](auto& j) { return j.asset == asset && bool(j.loaded) == load; });
}

}  // namespace engine
