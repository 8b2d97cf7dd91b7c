#pragma once
// Ways to the main screen for code that is not part of it. Nothing happens while it is not open.
#include "data/core/global.h"

// The tabs, then what opens as a screen of its own.
ENUM(PageType, None = -1, Shop, Equip, Battle, Role, Recruit, MainGuild, Count, Talent, Challenge);

// What the main screen shows by itself, one after another.
ENUM(PopUI, LimitedGift, SignIn, NewbieSignIn, LevUp, NewChapter, RecommendReward, NewWeaponSkll,
     FirstRecharge, UINotice, BlindBox, QiYuan, ManyDaysLimitsPackage, Payback, AccountBind, PositiveGuidance,
     HalloweenActivity);

class MainScreen : public Feature {
 public:
  // To a page, then to what `type` and `taskJump` name there; -1: nothing more. The main screen listens.
  struct Jump {
    PageType page = PageType::Shop;
    int32_t type = -1, taskJump = -1;
  };
  static const Jump kToChallenges, kToPatrol;
  Event<Jump> Skip;
  // By the number that tasks and gifts have in the tables. If what it leads to is locked, the player is told
  // why and false is returned; a window that closes for the jump then stays. An unknown number is not locked.
  bool UIMainSkip(int32_t jump);
  bool CanSkip(int32_t jump) const;  // for those that close first

  // The hero whom the Heroes page selects when it is next shown. The page resets it to -1.
  int32_t tempSelectRoleId = -1;
  void ShowHero(int32_t roleId);

  Event<PopUI> PushOpenUI;  // queues a pop-up ahead of the offers
  void OpenLevelUp();       // queued on the main screen; elsewhere it is shown at once
  // The player has lost an early level: the next main screen offers the first purchase.
  bool is3LevelFailed = false;

  // For the tutorial.
  std::function<bool()> IsGuiding = [] { return false; };  // pop-ups wait meanwhile
  Event<PageType> PageSwitched;
  Event<> NoticesDone;               // the notices and new functions have all been shown
  Event<> Idle;                      // every frame in which nothing covers the main screen or is about to
  Event<int32_t> FunctionAnnounced;  // the pop-up of a new function is closing
};
inline constexpr MainScreen::Jump MainScreen::kToChallenges{PageType::Battle, 4};
inline constexpr MainScreen::Jump MainScreen::kToPatrol{PageType::Battle, 11};

namespace Utils::UIParameter {
struct UIPlayerLevelUp {
  bool checkOpenFunc = false;  // then announce new functions
};
}  // namespace Utils::UIParameter
