/*
 * Narrows the server's gifts to those still on offer, lists them by type or priority, and carries
 * a purchase or free claim through to the award screen. IsOnOffer decides for both OnOffer and
 * Matching, on which the lists are built. Obtain checks the offer first, takes the free claim or
 * the store depending on the row's ShopID, and only after success shows the goods and refreshes
 * the red dot and the unlocked functions.
 */
#include "data/offers/limited_gifts.h"

#include "data/core/ask_into.h"
#include "data/heroes/heroes.h"
#include "data/offers/purchases.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "framework/enumerations/items.h"
#include "framework/open_ui.h"
#include "inventory.pb.h"
#include "tables/gift_pack_tables.h"
#include "tables/parts.h"
#include "tables/shop_tables.h"
#include "user.pb.h"
#include "util/busy_scope.h"
#include "util/collections.h"
#include "util/item_kind.h"
#include "util/time_help.h"

using Utils::Table::Load;
using Utils::TimeHelp::CurTime;

namespace {

// 0 when there is none.
int32_t FirstHeroOf(const IntMap& goods) {
  // Only one hero is returned, even when the goods hold several.
  for (auto& [id, count] : goods)
    if (Utils::Game::GetItemType(id) == Const::TableDefine::TableType::Role) return id;
  return 0;
}

}  // namespace

bool IsOnOffer(const proto::user::LimitGift& gift, int64_t now) {
  const auto row = Load<DRLimitGift>(gift.gift_id());
  // An end_time of 0 means no end; otherwise the gift is gone from that very second.
  if (!row || (gift.end_time() > 0 && now >= gift.end_time())) return false;
  // A free daily gift can be taken once, whatever its Purchase_time. For others a limit below 1
  // means no limit, and with a limit of 3 the gift stays after 2 purchases and goes after the
  // third.
  const int32_t limit = IsFreeDailyGift(*row) ? 1 : row->Purchase_time;
  return limit < 1 || gift.buy_times() < limit;
}

bool IsFreeDailyGift(const DRLimitGift& row) {
  return LimitedGifts::Type(row.Type) == LimitedGifts::Type::Daily && row.ShopID < 1;
}

IntMap ContentOf(const DRLimitGift& row) {
  IntMap goods;
  // An item listed twice is summed.
  for (const auto& [item, count] : ReadParts<ItemCount>(row, &DRLimitGift::Content, {.by = ','}))
    goods.Add(item, count);
  return goods;
}

Functions::Function GateOf(const DRLimitGift& row) {
  const bool talent = LimitedGifts::Type(row.Type) == LimitedGifts::Type::Talent;
  return talent ? Functions::Function::TalentGift : Functions::Function::LimitGift;
}

Task<bool> LimitedGifts::PrcCreateLimitedGift() {
  return AskInto({"rpc_limit_gift", "", true}, LimitGiftInfo);
}

Task<bool> LimitedGifts::RpcLimitDailyFreeGiftReceive(int32_t giftID) {
  return AskDone({"rpc_limit_daily_free_gift", giftID, true});
}

Task<bool> LimitedGifts::Obtain(int32_t giftId) {
  // A second call while one is under way returns false, so a double tap cannot buy twice. The
  // scope below holds the flag until the coroutine ends, by whichever return.
  if (*busy_ || !OnOffer(giftId)) co_return false;
  const BusyScope busy(*busy_);
  const auto row = Load<DRLimitGift>(giftId);
  // Taken before the request, because ShowNewRole must compare with the heroes the player had
  // before the gift arrived.
  const auto heroesBefore = Global<Heroes>().RoleInfo.Get();
  auto rewards = Global<Rewards>().Hold();
  const bool obtained = co_await (row->ShopID < 1 ? RpcLimitDailyFreeGiftReceive(giftId)
                                                  : Global<Purchases>().Buy(*Load<DRShop>(row->ShopID)));
  if (!obtained) co_return false;

  const IntMap goods = rewards.Take(ContentOf(*row));
  // Captures by value, since the award screen is not awaited and may call this after the coroutine
  // has ended. The hero is 0 when the goods hold none.
  const auto showHero = [hero = FirstHeroOf(goods), heroesBefore] {
    Heroes::ShowNewRole(hero, *heroesBefore);
  };
  Global<Rewards>().ShowUIAward(goods, {Owner(*this), showHero});
  UpdateRedHot(RedDotType::LimitGift);
  Global<Functions>().RefreshFuncUnlock.Raise(Functions::Function::LimitGift, 0);
  co_return true;
}

Shared<const proto::user::LimitGift> LimitedGifts::OnOffer(int32_t giftId) const {
  const auto* gift = Find(LimitGiftInfo->limit_gifts(), giftId);
  return gift && IsOnOffer(*gift, CurTime()) ? LimitGiftInfo.Part(gift) : nullptr;
}

IntList LimitedGifts::Matching(const std::function<bool(const DRLimitGift&)>& wanted) const {
  IntList ids;
  // A protobuf map has no fixed order of iteration; InOrder gives one, so that the first gift is
  // the same each time. IsOnOffer must come before the row is read, as it turns down gifts without
  // a row.
  for (const auto& [key, gift] : InOrder(LimitGiftInfo->limit_gifts()))
    if (IsOnOffer(gift, CurTime()) && wanted(*Load<DRLimitGift>(gift.gift_id())))
      ids.push_back(gift.gift_id());
  return ids;
}

IntList LimitedGifts::GetLimitGift(Type type, int32_t require) const {
  return Matching([&](const DRLimitGift& row) {
    return Type(row.Type) == type && (require < 1 || row.EquipType == require);
  });
}

IntList LimitedGifts::ListOf(Type type) const {
  // The two comparisons must agree. For Beginner, a Daily row gives false against true and drops
  // out; for Normal, it gives false against false and stays.
  IntList ids = Matching([type](const DRLimitGift& row) {
    return Type(row.Type) != Type::Talent && (Type(row.Type) == Type::Beginner) == (type == Type::Beginner);
  });
  Utils::Collections::StableSort(ids, [](int32_t id) { return Load<DRLimitGift>(id)->Priority; });
  return ids;
}

void LimitedGifts::OpenLimitedGifts(Type type, Action<> settled) const {
  const IntList ids = GetLimitGift(type);
  // With nothing on offer, settled is never called.
  if (ids.empty()) return;
  Utils::UI::OpenUI("UILimitedGiftBag",
                    Utils::UIParameter::UILimitedGiftBag{.giftlist = {ids[0]}, .UpdataPage = settled});
}
