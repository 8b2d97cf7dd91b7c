#pragma once
// The sections of UICostCommon: an item, a piece of equipment, the two ways to buy energy, and the month card
// that raises the energy cap.
#include "ui/framework/screen.h"
#include "ui/widgets/month_card_widgets.h"
#include "util/table.h"

struct DREquipment;
struct DRItem;
struct DRShop;
namespace proto::shop {
class DailyShopItem;
}

// One way to buy energy.
class CostPhysicalnfo : public ComponentBase {
 public:
  void InitInfo();

  bool forDiamonds = false;  // else for a video
  Ref<Label> Num, CostTimes, Price;
  Ref<Image> btnImg;
  DESCRIBE(forDiamonds, Num, CostTimes, Price, btnImg)
};

class CostItemInfo : public ComponentBase {
 public:
  void ShowShopRow(const DRItem& goods, const DRShop& row, int32_t amount);
  void ShowDailyItem(const DRItem& goods, const proto::shop::DailyShopItem& daily);
  void ShowEnergy();
  Task<> OnClickEnergyBtn(bool video);

  Ref<Object> item, physical;
  Ref<Label> itemname, itemnum, price;
  Ref<Image> icon, frame, priceIcon;
  std::vector<Ref<CostPhysicalnfo>> physicalInfo;
  Ref<MonthCardTips> monthCardobj;  // recommends the card that skips videos
  DESCRIBE(item, physical, itemname, itemnum, price, icon, frame, priceIcon, physicalInfo, monthCardobj)
  ACTIONS(OnClickEnergyBtn)

 private:
  void ShowItem(const DRItem& goods, int32_t amount);
  void GetCurrency(int32_t currencyType);
  void RefreshPanels();
};

class CostEquipInfo : public ComponentBase {
 public:
  void InitEquipInfo(const DREquipment& piece, const DRShop& row);

  Ref<Label> equipname, quality, equiplevel, baseattribute, equipdesc, price;
  Ref<Image> icon, frame;
  DESCRIBE(equipname, quality, equiplevel, baseattribute, equipdesc, price, icon, frame)
};

class CostMonthCardlnfo : public ComponentBase {
 public:
  void InitInfo();
  void OnClickMonth();

  int32_t CardID = 1;
  Ref<Label> Price, cardName;
  Ref<Image> cardIcon;
  Ref<Object> Purchased, TempParent;
  Prefab Temp;  // a MonthBuffPrefab
  DESCRIBE(CardID, Price, cardName, cardIcon, Purchased, TempParent, Temp)
  ACTIONS(OnClickMonth)

 private:
  void CpnStart() override;
};
