#pragma once
// A slot-machine strip. Its cells travel along a path of points and start again at the first; a run speeds
// up, slows down and creeps on until the cell with the server's result reaches the stop point. The daily
// discount has a strip of discounts and one of pools, the payback screen three strips of symbols.
#include "ui/framework/screen.h"

class DailyDiscountsPoolInfo;

// One of the payback symbols.
class RechargePoolPrefab : public GameComponent {
 public:
  void SetData(int32_t index);
  int32_t CurIndex() const { return curIndex; }

  Ref<Image> icon;
  std::vector<Sprite> sprites;
  DESCRIBE(icon, sprites)

 private:
  int32_t curIndex = 0;
};

class DailyDiscountsPrefab;

class DailyDiscountsScrollEff : public GameComponent {
 public:
  ENUM(EffType, discount = 1, pool, payback);

  // Both fill the strip; with `isAni` it then runs, in real time, and they return when it has stopped.
  Task<> SetData(bool isAni);                     // from today's discount; does nothing without one
  Task<> SetPayBackData(bool isAni, int32_t id);  // `id` is a DRPaybackGacha row, or 0 for no result
  bool IsStop() const { return isStop; }
  void ClearItemList();  // also ends a run

  Prefab discountPrefab, poolPrefab;  // the latter also for symbols
  // In points of the path a second; the speed changes by SpeedRate sixty times a second.
  float MaxSpeed = 10, SpeedRate = 0.02f, MinSpeed = 1;
  EffType curtype = EffType::discount;
  // One point more than there are cells. Results stop at point 1, payback symbols at point 2.
  std::vector<Vec2> posArr;
  DESCRIBE(discountPrefab, poolPrefab, MaxSpeed, SpeedRate, MinSpeed, curtype, posArr)

 private:
  struct Cell {
    Ref<Object> object;
    float progress = 0;  // along the path: 3.25 is a quarter of the way from point 3 to point 4
  };
  int32_t RingSize() const { return int32_t(posArr.size()) - 1; }
  int32_t StopPoint() const { return curtype == EffType::payback ? 2 : 1; }
  DailyDiscountsPrefab& AddCell(const Prefab& sample);
  int32_t FillDiscounts(FloatList shown, float rolled);  // both return the result's cell
  int32_t FillPools(IntList shown, int32_t rolled);
  Task<> RunTo(int32_t target);
  void AniRun(float distance);
  void StopAt(int32_t target);
  Vec2 GetPos(float progress) const;

  std::vector<Cell> ItemList;
  int fills_ = 0;
  bool isStop = true;
};
