#pragma once
// The parameters of the screens that open over a battle. Each screen pauses the battle by itself, so opening
// it is all that a caller does:
//
//   Utils::UI::OpenUI("UIMarquee", Utils::UIParameter::UIMarquee{.Type = MarqueeType::Skill});
#include "engine/core/ordered_map.h"
#include "framework/action.h"
#include "framework/enumerations/battle.h"
#include "util/table.h"

struct DRLeveBuff;
struct DRWeapon;

namespace Utils::UIParameter {

// The turntable that a chest opens.
struct UIMarquee {
  Const::TableDefine::MarqueeType Type = Const::TableDefine::MarqueeType::Skill;
  int32_t MonsterType = 0;  // 1: a boss dropped the chest
};

// The reel of the intensifier.
struct UIIntensifierDraw {
  IntList getWeapons;  // seven weapon ids, or Const::MarqueeGold
};

// A hero who joins the run, or a support weapon that the player may take.
struct UIWeaponDrawing {
  Row<DRWeapon> weaponTable{};
  int32_t weapon_skill_id = 0;  // the card that the support offer grants
  bool supportWeapon = false;
  IntList weaponGear{};  // further cards, granted after that one
};

// The special rules of a level; also shown outside of battles.
struct UIBuffInfo {
  std::vector<Row<DRLeveBuff>> buffList;
  Action<> closeEvent{};
  std::string mode{};     // text key of the mode that they hold for; empty in a battle, which shows it
  Ref<Object> preview{};  // the window of the level's enemies, if it opens at the same time
};

}  // namespace Utils::UIParameter
