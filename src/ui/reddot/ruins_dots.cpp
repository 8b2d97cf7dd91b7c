// Red dots of the ruins' pass and medal exchange. Between two seasons nothing can be claimed.
#include "data/challenges/ruins.h"
#include "data/challenges/ruins_rules.h"
#include "data/player/red_dots.h"
#include "tables/ruins_mode_tables.h"
#include "user.pb.h"

namespace {

bool RuinsMapPassRedCheck(int32_t) {
  const Ruins& state = Global<Ruins>();
  return state.IsOpen() &&
         std::ranges::any_of(ruins::PassLevels(state.ruinsInfo->passport()), &ruins::PassLevel::Claimable);
}

// The player has the medals for some of the goods that are left.
bool RuinsMapExchangeRedCheck(int32_t) {
  if (!Global<Ruins>().IsOpen()) return false;
  const auto& info = *Global<Ruins>().ruinsInfo;
  return std::ranges::any_of(Utils::Table::LoadAll<DRExploreGoods>(), [&](const DRExploreGoods& goods) {
    const auto* stock = Find(info.exchangeinfo().items(), goods.Id);
    return stock && stock->exchangecount() < stock->limitcount() && info.medal() >= goods.Price;
  });
}

}  // namespace

RED_DOT_RULES({RedDotType::RuinsMapPass, RuinsMapPassRedCheck},
              {RedDotType::RuinsMapExchange, RuinsMapExchangeRedCheck});
