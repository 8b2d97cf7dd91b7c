#pragma once
// Unused: no template of the game has it, and no code calls it.
// Sounds that templates make by themselves: a line on an object, and it is heard whenever the object appears.
#include "framework/objects/component_base.h"
#include "framework/sound/logic_sound.h"

class Sound2DEvent : public ComponentBase {
 public:
  std::string eventId;  // key of a row of the table Audio
  void CpnEnable() override;
  void CpnDisable() override;
  void OpenSoundEvent(bool open);  // plays it from the start, or stops it
  DESCRIBE(eventId)

 protected:
  virtual SoundHandle Play(LogicSoundComponent& service) { return service.Play(eventId); }

 private:
  SoundHandle handle;
};

// Heard from the object's place in the world.
class Sound3DEvent : public Sound2DEvent {
 public:
  float maxDistance = 0;  // 0: the usual one
  DESCRIBE_MORE(Sound2DEvent, maxDistance)

 private:
  SoundHandle Play(LogicSoundComponent& service) override {
    return service.Play(eventId, object().Position(), maxDistance, false);
  }
};

// Makes groups of sounds louder or softer while it is there: config=[Music,0.5 Sound,0.8].
class SoundMixer : public Component {
 public:
  engine::OrderedMap<std::string, float> config;  // group → factor
  void OnEnable() override;
  void OnDisable() override;
  DESCRIBE(config)
};
