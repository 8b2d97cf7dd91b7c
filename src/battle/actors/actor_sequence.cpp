/*
 * Plays an actor's picture lists and reports the end of those that do not loop.
 */
#include "battle/actors/actor_sequence.h"

REGISTER(ActorSequence);

void ActorSequence::OnCreate() {
  Completed.Add(this, &ActorSequence::OnCompleted);
  Sequence::OnCreate();
}

bool ActorSequence::Play(std::string_view name, std::function<void()> callBack) {
  callBack_ = std::move(callBack);
  // Remembers the current life, so that OnCompleted drops a callback given in an earlier one.
  asked_ = LifeOf(*this);
  if (Animated::Play(name)) return true;
  LogError(std::string(name) + " data is null!");
  Stop();
  return false;
}

void ActorSequence::OnCompleted() {
  // The callback is taken out before it runs, so it may call Play and leave a new one behind.
  if (!loop && asked_ && callBack_) std::exchange(callBack_, {})();
}

void ActorSequence::SetSpriteRendererVisible(bool visible) {
  if (engine::SpriteRenderer* icon = ActorIcon()) icon->SetEnabled(visible);
}
