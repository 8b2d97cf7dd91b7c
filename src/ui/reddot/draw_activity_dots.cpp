// Red dots of the lucky draw, the festival wheel and the dragon treasure. None shows outside its activity.
#include "activity.pb.h"
#include "data/activities/dragon_treasure.h"
#include "data/activities/lucky_draw.h"
#include "data/activities/wheel_draw.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "tables/wheel_draw_tables.h"

namespace {

constexpr int32_t kDragonTasks = 1, kDragonRounds = 2;

bool LuckyDrawRedCheck(int32_t) {
  const auto& lucky = Global<LuckyDraw>();
  if (!lucky.LuckyDrawInfo.Loaded() || lucky.Activity().id == 0) return false;
  return lucky.HasFreeDraw() || AnyClaimable(lucky.Chests());
}

// The player can pay for a spin.
bool HalloweenActivityRedCheck(int32_t) {
  const auto& draw = Global<WheelDraw>();
  if (!draw.IsRunning()) return false;
  const Price price = SpinPrice(*draw.Wheel(), draw.Player(), false);
  return !price.empty() && CanPay(price);
}

// A pack for a video is left.
bool HalloweenActivityGifBagRedCheck(int32_t) {
  const auto& draw = Global<WheelDraw>();
  return draw.IsRunning() && CheckRedDot(RedDotType::GiftBag, draw.Wheel()->GiftBagType);
}

bool DragonTaskRed() { return AnyClaimable(DragonTasks(*Global<DragonTreasure>().DragonTreasureInfo)); }

bool DragonRoundRed() {
  const auto& dragon = Global<DragonTreasure>();
  return AnyClaimable(DragonRounds(*dragon.DragonTreasureInfo, dragon.Content()));
}

// A negative `page` stands for both.
bool DragonRedCheck(int32_t page) {
  if (Global<DragonTreasure>().Activity().id == 0) return false;
  if ((page < 0 || page == kDragonTasks) && DragonTaskRed()) return true;
  return (page < 0 || page == kDragonRounds) && DragonRoundRed();
}

}  // namespace

RED_DOT_RULES({RedDotType::LuckyDraw, LuckyDrawRedCheck},
              {RedDotType::HalloweenActivity, HalloweenActivityRedCheck},
              {RedDotType::HalloweenActivityGiftbag, HalloweenActivityGifBagRedCheck},
              {RedDotType::DragonActivity, DragonRedCheck});
