#pragma once
// How the player is shown to himself. In a mini-game the host's account supplies name, id and picture.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"

std::string ShownPlayerName();
std::string ShownPlayerId();
std::string HostAvatarUrl();  // empty outside a mini-game

// His head picture in its frame. It fills itself and follows his choice.
class PlayerFace : public ComponentBase {
 public:
  Ref<engine::Image> avatar, frame;
  DESCRIBE(avatar, frame)

 private:
  void CpnStart() override;
  void UpdateHead();
};
