#include "ui/screens/challenges/ruins_capsule.h"

#include "data/challenges/ruins_rules.h"
#include "data/heroes/skill_texts.h"
#include "framework/tips.h"
#include "tables/ruins_mode_tables.h"
#include "user.pb.h"

REGISTER(ExploreCommonCapsule);

void ExploreCommonCapsule::SetView(const DRExploreCapsule& row, int32_t nums, Action<> clickCallback) {
  callback = std::move(clickCallback);
  SetObjActive(numsText, nums > 1);
  SetTextEx(numsText, std::to_string(nums));
  SetText(itemName, row.Name);
  SetTextEx(desc, GetCapsuleDesc(row));
  SetPicture(*icon, row, "Icon");
  SetPicture(*bg, itemBgs, row.Quality - 1);
}

std::string GetCapsuleDesc(const DRExploreCapsule& row) {
  return row.SubType == 0 ? Utils::Game::GetFormatDescString(row.Desc, row.param1, 0)
                          : Utils::Game::GetSkillValueDescString(row.SkillValueID, row.Desc);
}

void ShowLimitTips(const DRExploreCapsule& row, const proto::user::RuinsBag& bag) {
  if (ruins::HoldsUnique(bag, row)) return Utils::UI::OpenUITips("Ruins_AlreadyHeld", true);
  Utils::UI::OpenUITips(ruins::IsMedicament(row) ? "ExploreCapsule_Max_Tips_1" : "ExploreCapsule_Max_Tips_2",
                        true);
}
