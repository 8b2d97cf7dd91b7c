#pragma once
// The page of an activity's draw pool: its three best prizes, its guarantees, the two draw buttons, and the
// ways to the rewards for draws and for training the featured hero.
#include "data/shop/draw_pools.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/activities/gacha_times.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/screens/shop/featured_hero.h"
#include "ui/screens/shop/shop_cost_btn.h"

class ActivityGacha : public FestivalActivityBase {
 public:
  void SetData(Row<DRActivityList> table, Action<> updatePage, Rows tableList) override;
  void Show() override;
  void SetGachaTimesAward(Ref<GachaTimesAward> award);
  void CheckBtn();  // opens the odds page
  void OnCultivateBtn();

  std::vector<Ref<ShopCostBtn>> btnlist;
  std::vector<Ref<Label>> desc;  // the legendary guarantee, the final prize
  std::vector<Ref<ItemCommonPrefab>> item;
  Ref<FeaturedHero> hero;
  Ref<Image> prizeIcon;  // in place of the hero, for a pool without one
  Ref<BtnShowItemInfo> tickets;
  Ref<GachaTimesProgress> timesInfo;
  Ref<Object> cultivateObj, cultivateRedDot;
  DESCRIBE_MORE(FestivalActivityBase, btnlist, desc, item, hero, prizeIcon, tickets, timesInfo, cultivateObj,
                cultivateRedDot)
  ACTIONS_MORE(FestivalActivityBase, CheckBtn, OnCultivateBtn)

 private:
  void InitPage() override;
  void ShowPrizes();
  void OnShopChanged();
  void UpdateBtn();
  void UpdateGuarantees(const GachaPool& pool);
  void UpdateRedDot();

  Row<DRGachaSchedule> curtable{};
  Row<DRShop> shoptable{};
  std::optional<DrawCardsData> cardData;
  IntMap dic;                                          // the prizes, the best first
  Row<DRActivityList> cultivation_{}, timesReward_{};  // null unless they run for this pool
};
