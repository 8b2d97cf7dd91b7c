#pragma once
// Things that a rewarded video gives again and again, so many times a day, with a wait after a few in a row.
#include "data/core/global.h"
#include "framework/enumerations/shop.h"
#include "util/table.h"

struct DRRollAdLv;

class AdChances : public Feature {
 public:
  using Kind = Const::TableDefine::AdControlType;
  struct Chance {
    bool open = false;
    int64_t waitUntil = 0;  // a stamp; 0: not before tomorrow
    int32_t left = 0, leftInRow = 0;
  };
  Chance Of(Kind kind) const;
  void Use(Kind kind);  // one video has been watched for it

  // The free goods of shops, each with the same fixed wait after its video.
  enum class Resource { DailyShopDiamond, DailyShopPet, FreeGold, LimitGift };
  static int32_t assetCd();                  // seconds
  int64_t ReadyAt(Resource resource) const;  // a stamp
  bool Has(Resource resource) const;
  void Use(Resource resource);
};

namespace Utils::Game {
// The level of the battle's turntable, which rises with its videos. `exp`: videos watched within that level.
Row<DRRollAdLv> GetRollAdLvTable(int32_t& exp);
}  // namespace Utils::Game
