#pragma once
// The results of a ten-draw as two rows of cards, and the badge of a hero whom the player had already.
#include "ui/screens/heroes/hero_badges.h"

namespace proto::shop {
class GachaResUnit;
}

// A duplicate arrives as the item that he was turned into.
Row<DRRole> RecruitedHero(const proto::shop::GachaResUnit& unit);

class RoleTranslateChip : public ComponentBase {
 public:
  void SetData(const proto::shop::GachaResUnit& unit);  // hidden unless it is a duplicate

  Ref<Label> transNum;
  Ref<Image> transIcon;
  DESCRIBE(transNum, transIcon)
};

class ShowTenRecruitAnimation : public ComponentBase {
 public:
  // The cards fly in pair by pair. Returns when the last pair is on its way.
  Task<> SetData(std::vector<proto::shop::GachaResUnit> list);
  void ClearAllPrefab() { object().DestroyChildren(); }

  Prefab card;
  float flight = 900;  // how far above and below they start
  DESCRIBE(card, flight)
};
