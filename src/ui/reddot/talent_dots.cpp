// The red dot of the talent screen.
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/talents/talents.h"
#include "tables/accessory_tables.h"
#include "user.pb.h"

namespace {

bool CanPayFor(const DREvolved& step, TalentPurchase purchase) {
  const auto price = TalentPrice(step, purchase);
  return price && CanPay(*price);
}

bool IsTalentRedDot(int32_t) {
  const auto& progress = *Global<Talents>().EvolveInfo;
  for (const DREvolved& step : Utils::Table::LoadAll<DREvolved>()) {
    if (Global<Wallet>()->level < step.Level) return false;
    if (step.Id == progress.commons() + 1 && CanPayFor(step, TalentPurchase::WithGold)) return true;
    const bool key_waits = step.Id <= progress.commons() && step.Id > progress.special();
    if (key_waits && CanPayFor(step, TalentPurchase::KeyTalent)) return true;
  }
  return false;
}

}  // namespace

RED_DOT_RULES({RedDotType::Talent, IsTalentRedDot, RedDotRule::Function::Talent});
