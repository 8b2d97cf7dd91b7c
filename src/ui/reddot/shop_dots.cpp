// Red dots of the shop tab and of the recruit cards.
#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/offers/month_cards.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/shop/shop.h"
#include "data/shop/video_claims.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::TimeHelp::CurTime;

bool IsOpen(Function function) { return Global<Functions>().FuncUnLock(function); }

const proto::activity::AdvertisementTotal& Videos() { return *Global<AdTotals>().AdTotalInfo; }

// The predicate is a plain function pointer and can't capture anything, so the rules passed here
// fetch the shop, the videos and the time themselves.
bool AnyRow(StoreType type, bool (*holds)(const DRShop*)) {
  return std::ranges::any_of(Utils::Table::Group(&DRShop::Type, int32_t(type)), holds);
}

bool HasFreeDailyGoods() {
  // Only the entry found under 1 is looked at. If the shop has no such entry, there is no dot.
  const auto* first = Find(Global<Shop>().ShopInfo->daily_shop().shop_items(), 1);
  return first && CanClaimNow(ClaimsOf(*first, Videos()), AdChances::Resource::DailyShopDiamond);
}

bool HasFreeGold(const DRShop* row) {
  return CanClaimNow(ClaimsOf(*row, *Global<Shop>().ShopInfo, Videos(), CurTime()),
                     AdChances::Resource::FreeGold);
}

// For a video or with a key.
bool OpensForFree(const DRShop* box) {
  // The local keeps the pool alive while its raw pointer is used in the calls below.
  const auto pool = Global<Shop>().Pool(*box);
  // The daily limit comes first: without draws left, neither a free opening that is due nor a key
  // lights the dot.
  if (DrawsLeftToday(*box, pool.get(), CurTime()) == 0) return false;
  return CurTime() >= FreeOpenAt(*box, pool.get(), Videos()) || Global<Shop>().HasTickets(*box, 1);
}

// Each section counts only while its own function is unlocked, so a free item in a locked section
// stays silent. Of the boxes, only those of the normal supply type are checked.
bool IsShop(int32_t) {
  return (IsOpen(Function::DailyStore) && HasFreeDailyGoods()) ||
         (IsOpen(Function::ShopGold) && AnyRow(StoreType::Gold, HasFreeGold)) ||
         (IsOpen(Function::ShopEquipBox) && AnyRow(StoreType::NormalSupplyBox, OpensForFree));
}

bool IsRoleRecruitPrivilege(int32_t) { return Global<MonthCards>().RewardWaits(MonthCardType::Role); }

}  // namespace

RED_DOT_RULES({RedDotType::Shop, IsShop, Function::Shop},
              {RedDotType::RecruitPrivilege, IsRoleRecruitPrivilege});
