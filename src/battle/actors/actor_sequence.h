#pragma once
// The art of an actor as named lists of whole pictures ("Move", "Attack", "Dead"), shown on the sprite
// renderer or image of the same object.
#include <functional>

#include "engine/render/sequence.h"
#include "engine/render/sprite_renderer.h"
#include "framework/base.h"

class ActorSequence : public engine::Sequence {
 public:
  // Calls back when an animation that does not loop has ended. An unknown name is logged and stops the
  // sequence; the result is false then.
  bool Play(std::string_view name, std::function<void()> callBack = {});
  void StopAni() { Stop(); }
  engine::SpriteRenderer* ActorIcon() const { return object().Find<engine::SpriteRenderer>(); }  // or null
  void SetSpriteRendererVisible(bool visible);
  DESCRIBE_MORE(engine::Sequence)

 private:
  void OnCreate() override;
  void OnCompleted();
  std::function<void()> callBack_;
  Owner asked_;  // the life in which the callback was given
};
