#pragma once
// What the pop-up's card and the list's entry both show of a limited gift. Their templates place the widgets;
// all but `rewards` are optional.
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"
#include "ui/screens/heroes/hero_badges.h"
#include "ui/widgets/reward_row.h"

struct DRLimitGift;

class LimitedGiftFace : public ComponentBase {
 public:
  // `endTime` 0: no countdown.
  void Show(Row<DRLimitGift> gift, int64_t endTime, Action<> ended);
  void OnCheckSkill();

  Ref<Image> banner, skillIcon;
  Ref<Label> title, desc, price, OriPrice, Discount, skillName;
  Ref<RewardRow> rewards;
  Ref<CountdownCommon> countdown;
  Ref<Object> discountObj, skillObj;
  Ref<RoleRarityInfo> rarityInfo;
  bool namesHero = false;  // the showcase has the hero's name instead of his weapon's
  DESCRIBE(banner, skillIcon, title, desc, price, OriPrice, Discount, skillName, rewards, countdown,
           discountObj, skillObj, rarityInfo, namesHero)
  ACTIONS(OnCheckSkill)

 private:
  void ShowPrices(const DRLimitGift& gift);
  void ShowSkill();

  Row<DRRole> hero_;
};

void ReportGiftShown(const DRLimitGift& gift);  // the store's impression; nothing for a free gift
