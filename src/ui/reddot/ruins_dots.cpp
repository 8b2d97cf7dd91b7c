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

// The player has the medals for the dearest goods that are left, so that no dot tempts him while he saves.
bool RuinsMapExchangeRedCheck(int32_t) {
  if (!Global<Ruins>().IsOpen()) return false;
  const auto& info = *Global<Ruins>().ruinsInfo;
  int32_t dearest = 0;
  for (const DRExploreGoods& goods : Utils::Table::LoadAll<DRExploreGoods>()) {
    const auto* stock = Find(info.exchangeinfo().items(), goods.Id);
    if (stock && stock->exchangecount() < stock->limitcount()) dearest = std::max(dearest, goods.Price);
  }
  return dearest > 0 && info.medal() >= dearest;
}

}  // namespace

RED_DOT_RULES({RedDotType::RuinsMapPass, RuinsMapPassRedCheck},
              {RedDotType::RuinsMapExchange, RuinsMapExchangeRedCheck});
