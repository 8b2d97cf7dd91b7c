#pragma once
// Finds the pictures of heroes and war machines, and a few other pictures that no table names. Animated
// figures are shown by ModelHolder.
#include "engine/ui/graphic.h"
#include "framework/base.h"
#include "util/table.h"

struct DRRole;
struct DRWarMachine;

// The names of a hero's figures: those of his current skin when he wears one, even empty ones.
struct HeroLook {
  std::string Portrait, StaticPortrait, Model, PortraitBackdrop;
  float Offset = 0;
};
HeroLook HeroLookOf(Row<DRRole> role);  // all empty for a null row

namespace Utils::Game {

// Both ignore a null image and unknown ids.
void SetRoleIcon(const Ref<engine::Image>& image, int32_t roleId, int32_t skinId);  // any player's hero
void SetRoleIcon(const Ref<engine::Image>& image, Row<DRRole> role);                // in his current skin

std::string FigurePath(const std::string& name);
std::string GetRolePortraitPath(Row<DRRole> role, bool isStatic);
std::string GePetPortraitPath(Row<DRWarMachine> machine, bool isStatic);
std::string GetRoleSkinModel(int32_t roleId, int32_t skinId);  // "" when neither row has one

// Shows the picture of the signed-in account, from its address. Ends with the image.
void DownloadAvatar(const Ref<engine::Image>& avatar, const std::string& url);

}  // namespace Utils::Game

namespace Utils::Actor {

std::string GetVideoUrl(const std::string& name);
engine::Sprite LoadLanguagesImage(const std::string& name);  // unused: nothing in the game calls this

}  // namespace Utils::Actor
