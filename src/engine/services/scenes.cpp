#include "engine/services/scenes.h"

#include <algorithm>

#include "engine/assets/resources.h"

namespace engine {

void Scenes::Load(std::string asset) { Enter({std::move(asset), true}); }
void Scenes::Unload(const std::string& asset) { Enter({asset, false}); }

void Scenes::Enter(Job job) {
  jobs_.push_back(std::move(job));
  if (jobs_.size() == 1) Begin();
}
void Scenes::Begin() {
  App::State<Resources>().InTurn(*this, 99, [this] { Work(); });
}
void Scenes::Work() {
  const Job job = jobs_.front();
  std::string fault;
  try {
    Object* object = Find(job.asset);
    if (!job.load && object) object->Destroy();
    if (job.load && object) throw std::runtime_error("scene '" + job.asset + "' is loaded already");
    if (job.load) scenes_.push_back({job.asset, App::State<Resources>().Visible(job.asset, {10, 10}).New()});
  } catch (const std::exception& e) {
    fault = e.what();
  }
  // Told a step later: what was made has started by then, what was destroyed is gone.
  App::Later(*this, [this, job, fault] {
    std::erase_if(scenes_, [](auto& s) { return !s.object; });
    jobs_.pop_front();
    if (!jobs_.empty()) Begin();
    if (!fault.empty())
      Failed.Raise(job.asset, fault);
    else
      (job.load ? Loaded : Unloaded).Raise(job.asset);
  });
}

Object* Scenes::Find(std::string_view asset) const {
  for (auto& s : scenes_)
    if (s.asset == asset) return s.object.Get();
  return nullptr;
}
bool Scenes::Waits(std::string_view asset, bool load) const {
  return std::any_of(jobs_.begin(), jobs_.end(), [&](auto& j) { return j.asset == asset && j.load == load; });
}

}  // namespace engine
