/*
 * Turns the player's turntable level into chances, and shows them beside those of the next level.
 * ADRollDescPage looks up the current row and the one after it, then hands both to its items, each
 * of which picks one chance by its index.
 */
#include "ui/screens/battle/popups/ad_roll_level.h"

#include "battle/choices/choose_skill_mgr.h"
#include "data/player/ad_chances.h"
#include "tables/player_tables.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(ADRollLevel);
REGISTER(ADRollItemRate);
REGISTER(ADRollDescPage);

namespace {

constexpr int32_t kMaxRollADLevel = 10;
constexpr int32_t kMostCards = 5;  // what the result panel has room for
constexpr const char* kNone = "/";

}  // namespace

// Each extra card moves the whole row one place up, and what would pass the fifth place gathers
// there, so the sum stays the same. With one extra card, 40, 30, 20, 8, 2 becomes 0, 40, 30, 20,
// 10.
IntList TurntableChances(const DRRollAdLv& level) {
  const auto extra = int32_t(ChooseSkillMgr::Instance().Bonus(ChooseSkillMgr::kExtraTurntableCards));
  IntList chances(kMostCards);
  for (int32_t i = 0; i < std::ssize(level.RollRate); ++i)
    chances[size_t(std::min(i + extra, kMostCards - 1))] += level.RollRate[size_t(i)];
  return chances;
}

void ADRollLevel::UpdateData(const DRRollAdLv& row, int32_t count) {
  SetTextEx(levelLabel, Utils::Text::LevelText(row.RollLevel));
  // Levels count from one, so the last level equals the number of rows and has no next count to
  // show.
  if (size_t(row.RollLevel) < Utils::Table::LoadAll<DRRollAdLv>().size())
    SetTextEx(expLabel, Utils::String::Fraction(count, row.Time));
  else
    SetText(expLabel, "AdLv_Max");
  expBar->SetValue(float(count) / float(row.Time));
}

void ADRollItemRate::UpdateData(const DRRollAdLv& row, Row<DRRollAdLv> next) {
  const auto rate = [this](const DRRollAdLv& level) {
    const IntList chances = TurntableChances(level);
    return index < chances.size() ? std::to_string(chances[index]) + "%" : "";
  };
  SetTextEx(curLevelLabel, rate(row));
  // An index past the chances leaves both labels blank; a missing next level gives the slash.
  SetTextEx(nextLabel, rate(row).empty() ? "" : next ? rate(*next) : kNone);
}

void ADRollDescPage::Show() {
  GameComponent::Show();
  int32_t count = 0;
  const Row<DRRollAdLv> row = Utils::Game::GetRollAdLvTable(count);
  if (!row) return;
  // The next level is found by Id + 1, so the rows' Ids must follow the levels without gaps.
  const auto next =
      row->RollLevel < kMaxRollADLevel ? Utils::Table::Load<DRRollAdLv>(row->Id + 1) : Row<DRRollAdLv>();
  rollLevel->UpdateData(*row, count);
  SetObjActive(hint, bool(next));
  SetText(curLevel, "AdLv_Now", row->RollLevel);
  SetText(nextLevel, "AdLv_Next", next ? std::to_string(next->RollLevel) : kNone);
  for (const Ref<ADRollItemRate>& item : itemList) item->UpdateData(*row, next);
}
