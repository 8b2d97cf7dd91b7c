/*
 * Shows how far a hero has come in proficiency, as a bar towards the next level and as a pop-up
 * after collecting. Both widgets get their numbers from StandingOf and hide when it returns
 * nothing, so it is the one place that decides who has a standing.
 */
#include "ui/screens/idle/proficiency_widgets.h"

#include "data/heroes/heroes.h"
#include "data/idle/placement_rules.h"
#include "framework/loading/material_cache.h"
#include "inventory.pb.h"
#include "tables/hero_tables.h"
#include "ui/framework/screen.h"
#include "util/text.h"

REGISTER(SetRolePro);
REGISTER(ReceiveProAward);

namespace {

struct Standing {
  int32_t points = 0, level = 0;
  IntList thresholds;
  bool IsTop() const { return level == std::ssize(thresholds); }
};

std::optional<Standing> StandingOf(int32_t heroId) {
  const auto hero = Global<Heroes>().GetRole(heroId);
  const auto row = Utils::Table::Load<DRRole>(heroId);
  // A hero without proficiency data gets no standing, because SetRolePro::SetData reads the last
  // threshold and needs a list that isn't empty.
  if (!hero || !row || row->Proficiency.empty()) return std::nullopt;
  return Standing{hero->proficiency(), ProficiencyLevel(*row, hero->proficiency()),
                  ProficiencyThresholds(*row)};
}

void SetLevelIcon(const Ref<Image>& icon, int32_t level) {
  SetPicture(*icon, SharedPictures().RoleProList, level);
}

}  // namespace

void SetRolePro::SetData(int32_t heroId) {
  const auto standing = StandingOf(heroId);
  if (!standing) return Hide();
  Show();
  const auto& [points, level, thresholds] = *standing;
  const bool top = standing->IsTop();
  // The bar covers only the present level. With thresholds 100 and 300, level 1 and 150 points,
  // from is 100, needed 200 and earned 50, so it shows a quarter. At the top it is full, at 300 of
  // 300.
  const int32_t from = top || level == 0 ? 0 : thresholds[size_t(level) - 1];
  const int32_t needed = top ? thresholds.back() : thresholds[size_t(level)] - from;
  const int32_t earned = top ? needed : points - from;
  slider->SetValue(float(earned) / float(std::max(needed, 1)));
  SetTextEx(progress, Utils::String::Fraction(earned, needed));
  SetObjActive(curIcon, !top);
  SetObjActive(nextIcon, !top);
  SetLevelIcon(curIcon, level);
  SetLevelIcon(nextIcon, level + 1);
}

void ReceiveProAward::SetData(int32_t heroId, int32_t amount) {
  const auto standing = StandingOf(heroId);
  if (!standing) return Hide();
  Show();
  SetLevelIcon(icon, standing->level);
  SetTextEx(proName, Heroes::GetRoleProficencyName(standing->level - 1));
  SetTextEx(add, standing->IsTop() ? "Max" : "+" + std::to_string(amount));
}
