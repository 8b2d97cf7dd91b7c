#include "ui/screens/shop/chapter_gift.h"

#include "data/levels/levels.h"
#include "data/player/analytics_events.h"
#include "data/player/functions.h"
#include "data/shop/daily_goods.h"
#include "data/shop/shop.h"
#include "platform/goods_events.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "util/contains.h"

REGISTER(ChapterGift);

using namespace Const::TableDefine;

namespace {

constexpr float kSlideTime = 0.2f, kSlideDistance = 140;

bool IsOnOffer(const DRShop& row) {
  if (!row.LevelLimit.empty() && Global<Levels>().LastPassLevelID() < row.LevelLimit[0]) return false;
  return !Contains(Global<Shop>().ShopInfo->shop_level_buys(), row.Id);
}

}  // namespace

void ChapterGift::UpdateChapterGiftList() {
  giftlist = ShownRows(StoreType::ChapterGift);
  std::erase_if(giftlist, [](const DRShop* row) { return !IsOnOffer(*row); });
  if (giftlist.empty() || !Global<Functions>().FuncUnLock(Function::ChapterGift)) return Hide();
  Show();
  // The buy button reports the first one, which is in view.
  if (!std::exchange(sendMD, true))
    for (size_t i = 1; i < giftlist.size(); ++i) MDEvent_PurchasesShow(ChannelLogic::ProductOf(*giftlist[i]));
  curindex = std::min(curindex, int(giftlist.size()) - 1);
  ShowCurrent();
}

void ChapterGift::ShowCurrent() {
  pack->SetModel({giftlist[size_t(curindex)]});
  SetObjActive(LeftBtn, curindex > 0);
  SetObjActive(RighrBtn, curindex + 1 < std::ssize(giftlist));
}

void ChapterGift::TurnPage(int direction) {
  const int next = curindex + direction;
  if (next < 0 || next >= std::ssize(giftlist)) return;
  curindex = next;
  ShowCurrent();
  if (curindex > 0) {
    const DRShop& gift = *giftlist[size_t(curindex)];
    ChannelLogic::GoogleEvent("In-appPurchases_show", ChannelLogic::GoodsPairs(gift.Id, gift.Name));
  }
  const float y = pack->object().LocalPosition().y;
  pack->object().SetLocalPosition({float(direction) * kSlideDistance, y});
  engine::TweenMove(pack->object(), {0, y}, kSlideTime, {.key = "page"});
}
