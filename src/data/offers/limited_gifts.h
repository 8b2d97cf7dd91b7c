#pragma once
// Gifts that the server puts on offer for a short time: packs for money, and one free gift a day.
#include "data/core/held.h"
#include "framework/action.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/shop.h"

struct DRLimitGift;
namespace proto::user {
class LimitGift;
class LimitGifts;
}  // namespace proto::user

// Whether the gift has a row, has not ended and is not bought out. The server applies the same rule.
bool IsOnOffer(const proto::user::LimitGift& gift, int64_t now);
bool IsFreeDailyGift(const DRLimitGift& row);
IntMap ContentOf(const DRLimitGift& row);
Const::TableDefine::Function GateOf(const DRLimitGift& row);  // what opens the list in which it stands

namespace Utils::UIParameter {
struct UILimitedGiftBag {         // the pop-up that presents them one after another
  std::vector<int32_t> giftlist;  // gift ids, in the order shown
  int32_t index = 0;
  Action<> UpdataPage;
};
}  // namespace Utils::UIParameter

class LimitedGifts : public Feature {
 public:
  using Type = Const::TableDefine::LimitGiftsType;

  Held<proto::user::LimitGifts> LimitGiftInfo;

  Task<bool> PrcCreateLimitedGift();  // the server adds the gifts that are due
  Task<bool> RpcLimitDailyFreeGiftReceive(int32_t giftID);
  // Buys or claims a gift on offer and shows what came, then a hero who is new to the player.
  Task<bool> Obtain(int32_t giftId);

  Shared<const proto::user::LimitGift> OnOffer(int32_t giftId) const;  // null when it is not

  // These return the ids of gifts on offer.
  IntList GetLimitGift(Type type, int32_t require = 0) const;  // `require` above 0: only of that EquipType
  // By priority. Beginners' gifts have a list of their own; any other type means the rest but talent gifts.
  IntList ListOf(Type type) const;

  void OpenLimitedGifts(Type type, Action<> settled = {}) const;  // presents the first one, if there is any

 private:
  IntList Matching(const std::function<bool(const DRLimitGift&)>& wanted) const;

  PerLogin<bool> busy_{false};
};
