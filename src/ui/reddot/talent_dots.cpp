// The red dot of the talent screen.
#include "data/player/red_dots.h"
#include "data/talents/talents.h"
#include "tables/accessory_tables.h"

namespace {

// One step of the table is enough, whether it can be bought with gold or as a key talent.
// Talents::CanBuy decides both, so the dot adds no condition of its own.
bool IsTalentRedDot(int32_t) {
  return std::ranges::any_of(Utils::Table::LoadAll<DREvolved>(), [](const DREvolved& step) {
    const auto& talents = Global<Talents>();
    return talents.CanBuy(step, TalentPurchase::WithGold) || talents.CanBuy(step, TalentPurchase::KeyTalent);
  });
}

}  // namespace

RED_DOT_RULES({RedDotType::Talent, IsTalentRedDot, RedDotRule::Function::Talent});
