#include "ui/screens/shop/slot_strip.h"

#include <cmath>

#include "data/player/game_session.h"
#include "data/shop/discount_draws.h"
#include "shop.pb.h"
#include "tables/draw_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/shop/discount_pool.h"
#include "util/contains.h"
#include "util/random.h"

using Utils::Table::Load;

// A cell of a strip. Its template has the widget of one kind.
class DailyDiscountsPrefab : public GameComponent {
 public:
  void SetData(float discount);
  void SetPoolData(int32_t id) { poolInfo->SetData(Load<DRGachaSchedule>(id)); }
  void SetRechargePrefab(int32_t index) { rechargePrefab->SetData(index); }

  Ref<Label> Name;
  Ref<DailyDiscountsPoolInfo> poolInfo;
  Ref<RechargePoolPrefab> rechargePrefab;
  DESCRIBE(Name, poolInfo, rechargePrefab)
};
REGISTER(DailyDiscountsPrefab);
REGISTER(RechargePoolPrefab);
REGISTER(DailyDiscountsScrollEff);

namespace {

constexpr float kSpeedChangesASecond = 60;
constexpr float kDiscountTolerance = 0.05f;  // a cell stands for discounts up to this much above its own
constexpr int32_t kSymbols = 4;

// The position of the last value that stands for the result. Without one, the result takes the last place.
template <class T, class Matches>
int32_t PlaceResult(std::vector<T>& shown, int32_t places, T result, Matches matches) {
  if (std::ssize(shown) > places) shown.resize(size_t(places));
  for (auto i = int32_t(shown.size()) - 1; i >= 0; --i)
    if (matches(shown[size_t(i)])) return i;
  if (std::ssize(shown) == places) shown.pop_back();
  shown.push_back(result);
  return int32_t(shown.size()) - 1;
}

// The first two strips of a spin without a match stop on different symbols.
int32_t UnmatchedSymbol() {
  IntList& taken = Global<GameSession>().gameData->tempPayback;
  int32_t symbol = Utils::RandomInt(0, kSymbols, App::Current().show);
  if (taken.size() > 1) return symbol;
  while (Contains(taken, symbol)) symbol = Utils::RandomInt(0, kSymbols, App::Current().show);
  taken.push_back(symbol);
  return symbol;
}

}  // namespace

void RechargePoolPrefab::SetData(int32_t index) {
  curIndex = index;
  SetPicture(*icon, sprites, index);
}

void DailyDiscountsPrefab::SetData(float discount) {
  SetText(Name, "ShopUI_DailyStoreDiscount", int32_t(std::nearbyint((1 - discount) * 100)));
}

void DailyDiscountsScrollEff::ClearItemList() {
  ++fills_;
  isStop = true;
  ItemList.clear();
  object().DestroyChildren();
}

DailyDiscountsPrefab& DailyDiscountsScrollEff::AddCell(const Prefab& sample) {
  Object& cell = sample.New(&object());
  cell.name = std::to_string(ItemList.size());
  const auto progress = float(int32_t(ItemList.size()) % RingSize());
  cell.SetLocalPosition(GetPos(progress));
  ItemList.push_back({&cell, progress});
  return cell.Get<DailyDiscountsPrefab>();
}

int32_t DailyDiscountsScrollEff::FillDiscounts(FloatList shown, float rolled) {
  const int32_t result = PlaceResult(shown, RingSize(), rolled, [rolled](float value) {
    return value <= rolled && rolled - value < kDiscountTolerance;
  });
  for (const float value : shown) AddCell(discountPrefab).SetData(value);
  return result;
}

int32_t DailyDiscountsScrollEff::FillPools(IntList shown, int32_t rolled) {
  const int32_t result =
      PlaceResult(shown, RingSize(), rolled, [rolled](int32_t id) { return id == rolled; });
  for (const int32_t id : shown) AddCell(poolPrefab).SetPoolData(id);
  return result;
}

Task<> DailyDiscountsScrollEff::SetData(bool isAni) {
  const DiscountDraws::Slot slot = Global<DiscountDraws>().GetOpenRandomGacha();
  const auto row = Load<DRRandomGacha>(slot.id);
  if (!slot.gacha || !row) co_return;
  ClearItemList();
  const int32_t result =
      curtype == EffType::discount
          ? FillDiscounts(isAni ? row->ShowDiscount : FloatList(), float(slot.gacha->discount()))
          : FillPools(isAni ? row->ShowGachaId : IntList(), slot.gacha->unit().id());
  if (isAni)
    co_await RunTo(result);
  else
    StopAt(result);
}

Task<> DailyDiscountsScrollEff::SetPayBackData(bool isAni, int32_t id) {
  ClearItemList();
  for (int32_t symbol = 0; symbol < kSymbols; ++symbol) AddCell(poolPrefab).SetRechargePrefab(symbol);
  if (!isAni) co_return;
  const auto result = Load<DRPaybackGacha>(id);
  const bool matched = result && result->type >= 1 && result->type <= kSymbols;
  co_await RunTo(matched ? result->type - 1 : UnmatchedSymbol());
}

Task<> DailyDiscountsScrollEff::RunTo(int32_t target) {
  const int fill = fills_;
  isStop = false;
  float speed = 0;
  bool speedingUp = true;
  while (true) {
    co_await NextStep();
    if (fill != fills_) co_return;
    const float change = SpeedRate * kSpeedChangesASecond * Now().real_step;
    speed = speedingUp ? std::min(MaxSpeed, speed + change) : std::max(MinSpeed, speed - change);
    speedingUp = speedingUp && speed < MaxSpeed;

    // A slow frame may carry the cell past the stop point, so test the distance and not the position.
    const float distance = speed * Now().real_step, ring = float(RingSize());
    const float toStop = std::fmod(float(StopPoint()) + ring - ItemList[size_t(target)].progress, ring);
    if (!speedingUp && speed <= MinSpeed && toStop <= distance) break;
    AniRun(distance);
  }
  StopAt(target);
}

void DailyDiscountsScrollEff::AniRun(float distance) {
  for (Cell& cell : ItemList) {
    cell.progress = std::fmod(cell.progress + distance, float(RingSize()));
    cell.object->SetLocalPosition(GetPos(cell.progress));
  }
}

// Symbols stay in their order around the result; other cells are hidden.
void DailyDiscountsScrollEff::StopAt(int32_t target) {
  isStop = true;
  int32_t index = 0;
  for (Cell& cell : ItemList) {
    cell.progress = float((index - target + StopPoint() + RingSize()) % RingSize());
    cell.object->SetLocalPosition(GetPos(cell.progress));
    cell.object->SetActive(index == target || curtype == EffType::payback);
    ++index;
  }
}

Vec2 DailyDiscountsScrollEff::GetPos(float progress) const {
  const auto point = size_t(progress);
  return posArr.at(point) + (posArr.at(point + 1) - posArr.at(point)) * (progress - float(point));
}
