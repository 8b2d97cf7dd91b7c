#include "engine/core/app.h"

#include <algorithm>
#include <utility>

#include "engine/async/task.h"
#include "engine/async/tween.h"
#include "engine/core/log.h"
#include "engine/core/object.h"
#include "engine/core/scene.h"
#include "engine/host/device.h"
#include "engine/host/input.h"
#include "engine/net/http.h"
#include "engine/physics/physics.h"
#include "engine/render/screen.h"
#include "engine/services/procedures.h"
#include "engine/services/settings.h"
#include "engine/services/sounds.h"
#include "engine/ui/pointer.h"

namespace engine {

void Living::End() {
  if (!record_->self) return;
  record_->self = nullptr;
  NotifyEndObservers();
}
void Living::EndLife() {
  ++record_->life;
  NotifyEndObservers();
}
void Living::NotifyEndObservers() {
  auto keep = record_;  // what ends now may delete this
  Link ending;
  while (!keep->observers.Alone()) keep->observers.next->Join(ending);
  while (!ending.Alone()) {
    auto* m = static_cast<EndObserver*>(ending.next);
    m->Leave();
    m->OwnerEnded();
  }
}

size_t Features::NextIndex() {
  static size_t next = 0;  // numbers for classes, the same for the whole process
  return next++;
}
void* Features::Make(size_t index, const std::type_info& type, Box (*make)()) {
  if (closed_) throw Missing(ShortName(type) + ", " + home_ + " is ending");
  if (std::find(making_.begin(), making_.end(), index) != making_.end())
    throw std::logic_error(ShortName(type) + " needs itself while it is made");
  making_.push_back(index);
  struct Pop {
    std::vector<size_t>& v;
    ~Pop() { v.pop_back(); }
  } pop{making_};
  Box box = make();
  box.index = index;
  if (made_.size() <= index) made_.resize(index + 1);
  made_[index] = box.object;
  order_.push_back(box);
  if (box.start) box.start(box.object);  // others may ask for it now
  return box.object;
}
void Features::Clear() {
  closed_ = true;
  EachLiving([](Living& l) { l.End(); });  // first nobody calls them any more
  while (!order_.empty()) {
    Box box = order_.back();
    order_.pop_back();
    made_[box.index] = nullptr;
    box.drop(box.object);
  }
  closed_ = false;
}

uint64_t Random::Next() {
  uint64_t z = (state += 0x9e3779b97f4a7c15);
  z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
  z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
  return z ^ (z >> 31);
}
int32_t Random::Below(int32_t n) { return n > 0 ? int32_t(Next() % uint64_t(n)) : 0; }
int32_t Random::Range(int32_t from, int32_t to) {
  return to <= from ? from : int32_t(from + int64_t(Next() % uint64_t(int64_t(to) - from + 1)));
}
float Random::Range(float from, float to) {
  return from + (to - from) * float(double(Next() >> 40) / 0xffffff);
}

static App* current = nullptr;

Pause::Pause() { Join(App::Current().pauses_); }
void App::ResumeAll() {
  while (!pauses_.Alone()) pauses_.next->Leave();
}

App::App(Launch l) : fight{l.seed}, show{~l.seed}, launch(std::move(l)) {
  if (current) throw std::logic_error("two apps at once");
  current = this;
  clock_.unix_ms = launch.unix_ms;
  clock_.utc_offset = launch.utc_offset;
  // Created first, so destroyed last: other state logs, and cancels its waiting tasks, while it is destroyed.
  State<LogBook>();
  State<Tasks>();
}
App::~App() {
  if (Has<Procedures>()) State<Procedures>().End();
  Guard("end", [] { State<Scene>().DestroyAll(); });
  if (Has<Settings>()) State<Settings>().Save();
  if (Has<Secrets>()) State<Secrets>().Save();
  life_.End();  // tasks without another owner
  DeleteEnded();
  ending_ = true;
  state_.Clear();
  deferred_.clear();
  current = nullptr;
}
App& App::Current() {
  if (!current) throw Missing("App");
  return *current;
}
bool App::Running() { return current; }

void App::Later(Owner owner, std::function<void()> call) {
  Current().deferred_.emplace_back(std::move(owner), std::move(call));
}
void App::RunDeferred() {
  running_deferred_.swap(deferred_);  // what they ask for comes a step later
  for (auto& [owner, call] : running_deferred_)
    if (owner) Guard("arrival", call);
  running_deferred_.clear();
}
void EndAndDeleteLater(Living* dead) {
  dead->End();
  if (current && !current->ending_)
    current->ended_.push_back(dead);
  else
    delete dead;
}
void App::DeleteEnded() {
  while (!ended_.empty()) {
    auto now = std::exchange(ended_, {});
    for (Living* l : now) delete l;
  }
}

void App::StepFrame() { Step(State<Device>().FrameSeconds()); }

void App::Step(double seconds) {
  clock_.real_step = float(seconds);
  clock_.step = Paused() ? 0 : float(seconds * speed);
  clock_.real += seconds;
  clock_.game += clock_.step;
  clock_.unix_ms = launch.unix_ms + int64_t((clock_.real + passed_by_) * 1000);
  ++clock_.frame;

  auto& scene = State<Scene>();
  auto& tasks = State<Tasks>();
  auto& physics = State<Physics>();
  State<Input>().Begin();
  tasks.Begin();
  if (Has<Http>()) State<Http>().Step();
  RunDeferred();
  State<Pointers>().Step();
  while (clock_.physics + Clock::kPhysicsStep <= clock_.game + 1e-9) {
    clock_.physics += Clock::kPhysicsStep;
    tasks.RunAll(tasks.at_physics);
    scene.PhysicsStep();
    physics.Step();
  }
  if (Has<Procedures>()) State<Procedures>().Update();
  scene.Update();
  tasks.Run(clock_.game, clock_.real);
  RunTweens();
  scene.LateUpdate();
  tasks.RunAll(tasks.at_end);
  if (Has<Sounds>()) State<Sounds>().Step();
  scene.Destruction();
  physics.SendPendingExits();
  DeleteEnded();
  State<Screen>().Draw();
}

}  // namespace engine
