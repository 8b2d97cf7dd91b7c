#pragma once
// A cell of the daily discount's pool strip: a small page that sells the pool's ten-draw at the discount.
#include "ui/screens/shop/box_level.h"
#include "ui/screens/shop/draw_pool.h"

struct DRGachaSchedule;

class DailyDiscountsPoolInfo : public DrawPool {
 public:
  void SetData(Row<DRGachaSchedule> schedule);  // hides the page when the pool has no shop row
  void InitInfo() override;

  Ref<ShopBoxInfo> boxInfo;
  DESCRIBE_MORE(DrawPool, boxInfo)

 private:
  Row<DRGachaSchedule> gachaTable{};
  int32_t slot_ = 0;  // the open offer
};
