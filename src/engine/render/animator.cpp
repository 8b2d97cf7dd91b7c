/*
 * Runs a state machine over the Animated found on this object or below it. Set changes a parameter
 * and lets Follow take the first transition that fits; Update goes on to a state's successor when
 * its time is up. Both reach Enter by way of Play, and only Enter changes the current state.
 */
#include "engine/render/animator.h"

#include <algorithm>

namespace engine {

static bool Holds(const StringList& list, std::string_view name) {
  return std::find(list.begin(), list.end(), name) != list.end();
}

Animated* Animator::Figure() const { return object().FindBelow<Animated>(); }

void Animator::OnCreate() {
  // A state that was played before creation stays.
  if (now_ < 0 && !states.empty()) Enter(0);
}
void Animator::Enter(size_t state) {
  // Copies, because listeners of Left and Entered may play another state or edit the list while
  // the names are still needed.
  const std::string left = Current(), entered = states[state].name;
  now_ = int(state);
  time_ = 0;
  if (Animated* figure = Figure()) figure->Play(AnimationOf(states[state]));
  if (!left.empty()) Left.Raise(left);
  if (Current() == entered) Entered.Raise(entered);  // a listener may have gone on
}
bool Animator::Play(std::string_view name) {
  for (size_t i = 0; i < states.size(); ++i)
    if (states[i].name == name) {
      Enter(i);
      return true;
    }
  return false;
}

void Animator::Set(std::string_view flag, bool on) {
  if (!HasParameter(flag) || Holds(set_, flag) == on) return;
  if (on)
    set_.emplace_back(flag);
  else
    std::erase(set_, flag);
  Follow();
}
void Animator::Trigger(std::string_view trigger) { Set(trigger, true); }
void Animator::Follow() {
  const std::string& current = Current();
  for (const Change& c : changes) {
    if ((!c.from.empty() && c.from != current) || c.to == current || Holds(set_, c.when) != c.is) continue;
    // The trigger is consumed before Play raises events, so a listener that sets another parameter
    // cannot make it fire twice.
    if (Holds(triggers, c.when)) std::erase(set_, c.when);
    Play(c.to);
    return;
  }
}

void Animator::Update() {
  if (Animated* figure = Figure(); figure && figure->speed != speed) figure->speed = speed;
  if (now_ < 0) return;
  // Counted at speed 1, as Length() is: at speed 2, a state of 1 second ends after half a second.
  time_ += Now().step * speed;
  const std::string& next = states[size_t(now_)].next;
  if (!next.empty() && time_ >= Length()) Play(next);
}

bool Animator::HasParameter(std::string_view name) const {
  return Holds(flags, name) || Holds(triggers, name);
}
bool Animator::Has(std::string_view name) const {
  const Animated* figure = Figure();
  return std::any_of(states.begin(), states.end(), [&](auto& s) { return s.name == name; }) ||
         (figure && figure->Has(name));
}
const std::string& Animator::Current() const {
  static const std::string none;
  return now_ >= 0 && size_t(now_) < states.size() ? states[size_t(now_)].name : none;
}
float Animator::Length() const {
  if (now_ < 0) return 0;
  const State& s = states[size_t(now_)];
  const Animated* figure = Figure();
  return s.length > 0 ? s.length : figure ? figure->Length(AnimationOf(s)) : 0;
}

REGISTER(Animator);

}  // namespace engine
