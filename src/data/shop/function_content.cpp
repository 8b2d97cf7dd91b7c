// Which summon pools are open.
#include "data/player/function_content.h"

#include "data/player/functions.h"
#include "data/player/player_account.h"
#include "data/shop/shop.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "shop.pb.h"
#include "tables/patterns.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::TimeHelp::CurTime;

// Looks for an activity pool whose shop row exists, has this store type, and whose time has begun
// and not ended. The end is exclusive.
bool HasDraw(StoreType type) {
  const auto shop = Global<Shop>().ShopInfo.Get();
  return std::ranges::any_of(shop->activity_gacha().gachas(), [&](auto& entry) {
    const auto& draw = entry.second;
    const auto row = Utils::Table::Load<DRShop>(draw.shop_id());
    return row && row->Type == int32_t(type) && draw.start_time() <= CurTime() && CurTime() < draw.end_time();
  });
}

// The store type is a template argument so that each pool type gives a plain function of the form
// that the table takes. The number passed in is ignored.
template <StoreType type>
bool Draws(int32_t) {
  return HasDraw(type);
}

constexpr ContentRow kContent[] = {
    {Function::BlindBox,
     [](int32_t) {
       // Blind boxes need more than an open pool: the player's recharge must have reached the
       // target, and exactly the target is enough.
       return Global<PlayerAccount>().UserInfo->recharge_amount() >=
                  Const::GetTableFloatConst(int32_t(ConstType::BlindBoxTarget)) &&
              HasDraw(StoreType::BlindBox);
     },
     Nothing},
    {Function::StarSummon, Draws<StoreType::GemsRole>, Nothing},
    {Function::ChipTreasure, Draws<StoreType::ChipCardPools>, Nothing},
    {Function::AccTreasure, Draws<StoreType::AccCardPools>, Nothing},
    {Function::Security,
     [](int32_t) {
       // Opens as soon as one of the four summons is unlocked. It asks for the unlock state of
       // each function and not for its pool, so a new summon must be added to this list too.
       return std::ranges::any_of(std::array{Function::BlindBox, Function::StarSummon, Function::ChipTreasure,
                                             Function::AccTreasure},
                                  [](Function draw) { return Global<Functions>().FuncUnLock(draw); });
     },
     Nothing},
};

}  // namespace

std::span<const ContentRow> ShopContent() { return kContent; }
