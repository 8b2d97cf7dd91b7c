#pragma once
// A hero's name plate and rank badge, for every screen that presents a hero.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRRole;
struct DRRoleSkin;

class RoleName : public ComponentBase {
 public:
  void Setup(Row<DRRole> role, Row<DRRoleSkin> skin = {});  // with a skin: the skin's name

  Ref<Label> heroName;
  std::vector<Ref<Object>> qualityList;  // a plate for each rank
  DESCRIBE(heroName, qualityList)
};

class RoleRarityInfo : public ComponentBase {
 public:
  void SetData(int32_t rank, bool IsSpecial);

  Ref<Image> bgImg, qualityImg;
  Ref<Object> starImg, specicalImgae;           // the marks of an ordinary and of a special hero
  std::vector<Sprite> bgSprite, qualitySprite;  // by rank; the last is for special heroes
  bool ChangeStatue = false;                    // the second style: the letter alone
  DESCRIBE(bgImg, qualityImg, starImg, specicalImgae, bgSprite, qualitySprite, ChangeStatue)
};
