#pragma once
// The hero whom a draw advertises: his figure, rank, name and skill.
#include "ui/framework/screen.h"
#include "ui/screens/heroes/check_role_widgets.h"
#include "ui/screens/heroes/hero_badges.h"
#include "ui/widgets/model_holder.h"

struct DRGachaSchedule;

class FeaturedHero : public ComponentBase {
 public:
  void SetData(Row<DRRole> hero);  // null hides it

  Ref<ModelHolder> root;
  Ref<Label> rewardName;
  Ref<RoleRarityInfo> rarity;
  Ref<CheckRoleSkill> skill;
  DESCRIBE(root, rewardName, rarity, skill)

 private:
  Row<DRRole> hero_{};
};

Row<DRRole> FeaturedHeroOf(const DRGachaSchedule& schedule);  // the last in its ShowID; may be null
// Name and count of a guaranteed prize; of keepsakes, if the player would get those instead.
std::string PrizeText(int32_t item, int32_t count = 1);
int64_t EndOfDraw(const DRGachaSchedule& schedule);  // the running pool's end, else the table's
