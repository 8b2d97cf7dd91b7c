/*
 * Fills the page about the levels of the ad roll: the current level with its progress, and each
 * item's rate now and at the next level. Show looks up the player's row and the following one, and
 * hands both to the parts.
 */
#include "battle/ui/popups/ad_roll_level.h"

#include "data/player/ad_chances.h"
#include "tables/player_tables.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(ADRollLevel);
REGISTER(ADRollItemRate);
REGISTER(ADRollDescPage);

namespace {

constexpr int32_t kMaxRollADLevel = 10;
constexpr const char* kNone = "/";

}  // namespace

void ADRollLevel::UpdateData(const DRRollAdLv& row, int32_t count) {
  SetTextEx(levelLabel, Utils::Text::LevelText(row.RollLevel));
  // Relies on levels counting up from 1 without gaps, so that the last level equals the number of
  // rows.
  if (size_t(row.RollLevel) < Utils::Table::LoadAll<DRRollAdLv>().size())
    SetTextEx(expLabel, Utils::String::Fraction(count, row.Time));
  else
    SetText(expLabel, "AdLv_Max");
  expBar->SetValue(float(count) / float(row.Time));
}

void ADRollItemRate::UpdateData(const DRRollAdLv& row, Row<DRRollAdLv> next) {
  const auto rate = [this](const DRRollAdLv& level) {
    return index < level.RollRate.size() ? std::to_string(level.RollRate[index]) + "%" : "";
  };
  SetTextEx(curLevelLabel, rate(row));
  // An item without a rate now gets two empty labels; one without a next level gets the slash.
  SetTextEx(nextLabel, rate(row).empty() ? "" : next ? rate(*next) : kNone);
}

void ADRollDescPage::Show() {
  GameComponent::Show();
  int32_t count = 0;
  const Row<DRRollAdLv> row = Utils::Game::GetRollAdLvTable(count);
  // Without a row the page opens with its texts unchanged.
  if (!row) return;
  const auto next =
      row->RollLevel < kMaxRollADLevel ? Utils::Table::Load<DRRollAdLv>(row->Id + 1) : Row<DRRollAdLv>();
  rollLevel->UpdateData(*row, count);
  SetText(curLevel, "AdLv_Now", row->RollLevel);
  SetText(nextLevel, "AdLv_Next", next ? std::to_string(next->RollLevel) : kNone);
  for (const Ref<ADRollItemRate>& item : itemList) item->UpdateData(*row, next);
}
