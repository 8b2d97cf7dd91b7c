#pragma once
// Where the main screen opens when the player comes back from a battle, by the type of the level
// (data/levels/level_entry.cpp). The shortcuts of a defeat lead elsewhere, and a continued fight to the
// Battle tab.
#include "framework/base.h"

ENUM(BattleReturnPage, Normal, Challenge, DailyChallenge, DailyGold, Pet, Equip, Shop, Role, Recruit, Trial,
     Guild, GuildBoss, HeroTrial, Ruins);

namespace Utils::Game {

inline BattleReturnPage& ReturnPage() {
  struct Next {
    BattleReturnPage page = BattleReturnPage::Normal;
  };
  return App::State<Next>().page;
}

}  // namespace Utils::Game
