#pragma once
// Where the main screen opens when the player comes back from a battle. Whoever starts one says so before:
//   Utils::Game::ReturnPage() = BattleReturnPage::Challenge;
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
