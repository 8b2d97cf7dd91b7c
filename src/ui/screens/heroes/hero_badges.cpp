/*
 * Turns a hero's rank, which counts from 1, into positions in lists of plates and sprites.
 */
#include "ui/screens/heroes/hero_badges.h"

#include "tables/hero_tables.h"
#include "ui/widgets/fill.h"

REGISTER(RoleName);
REGISTER(RoleRarityInfo);

void RoleName::Setup(Row<DRRole> role, Row<DRRoleSkin> skin) {
  ShowOnly(qualityList, role->Rank - 1);
  SetText(heroName, skin ? skin->Name : role->Name);
}

void RoleRarityInfo::SetData(int32_t rank, bool IsSpecial) {
  const auto looks = int32_t(qualitySprite.size());
  // With four sprites, a special hero gets 3, rank 2 gets 1, and a rank out of range, such as 0 or
  // 5, falls back to 0.
  const int32_t look = IsSpecial ? looks - 1 : rank >= 1 && rank <= looks ? rank - 1 : 0;
  SetPicture(*qualityImg, qualitySprite, look);
  SetPicture(*bgImg, bgSprite, look);
  SetObjActive(bgImg, !ChangeStatue);
  SetObjActive(starImg, !ChangeStatue && !IsSpecial);
  SetObjActive(specicalImgae, !ChangeStatue && IsSpecial);
}
