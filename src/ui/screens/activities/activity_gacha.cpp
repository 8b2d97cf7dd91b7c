/*
 * Shows one draw pool and keeps its counters current. The schedule row named by the activity leads
 * to the shop row, and that to the prizes, the guarantees and the draw buttons. SetData must run
 * before InitPage, which reads the schedule row, and InitPage before UpdateBtn has anything to
 * show. After that, changes of the shop or of the heroes refresh the page, except that the
 * counters stand still while a draw holds ClickLock.
 */
#include "ui/screens/activities/activity_gacha.h"

#include "data/heroes/heroes.h"
#include "framework/enumerations/activities.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "tables/shop_tables.h"
#include "ui/reddot/festival_dots.h"
#include "ui/screens/activities/gacha_cultivate.h"
#include "ui/screens/common/check_content.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/item_look.h"

using Utils::Table::Load;

REGISTER(ActivityGacha);

void ActivityGacha::SetData(Row<DRActivityList> table, Action<> updatePage, Rows tableList) {
  FestivalActivityBase::SetData(table, std::move(updatePage), std::move(tableList));
  curtable = Load<DRGachaSchedule>(table->RelatId);
  SetText(banner->activityName, curtable->Name);
}

void ActivityGacha::Show() {
  FestivalActivityBase::Show();
  UpdateBtn();
  UpdateRedDot();
}

void ActivityGacha::SetGachaTimesAward(Ref<GachaTimesAward> award) { timesInfo->SetGachaTimesAward(award); }

void ActivityGacha::InitPage() {
  // The order matters: the card data comes from the shop row, and ShowPrizes needs the card data.
  shoptable = Load<DRShop>(curtable->ShopId);
  cardData = GetDrawCardsDataXXX(shoptable->Content);
  const OpenActivities open =
      Global<Activities>().GetOpenActivityType(Const::TableDefine::ActivityType(activityTable->ActivityType));
  cultivation_ = CultivationOf(*curtable, open);
  timesReward_ = TimesRewardOf(*curtable, open);
  SetObjActive(cultivateObj, bool(cultivation_));
  SetText(banner->hint, shoptable->Desc);
  tickets->SetData(*shoptable);
  ShowPrizes();
  Global<Shop>().ShopInfo.Changed.Add(this, &ActivityGacha::OnShopChanged);
  // RoleInfo has two handlers because only the buttons and counters wait for a draw to end; the
  // red dot is updated at once.
  Global<Heroes>().RoleInfo.Changed.Add(this, &ActivityGacha::OnShopChanged);
  Global<Heroes>().RoleInfo.Changed.Add(this, &ActivityGacha::UpdateRedDot);
}

// The pool is read again after a reconnect. During a draw its counters would give the result away.
void ActivityGacha::OnShopChanged() {
  // A change that arrives under the lock is dropped, not queued. The draw buttons hold UpdateBtn
  // as their callback, and Show calls it too.
  if (!ClickLock::Held()) UpdateBtn();
}

void ActivityGacha::ShowPrizes() {
  // Takes prizes in the order of the groups until there is one for each cell, skipping repeated
  // ids. With three cells and the groups {A, B} and {B, C, D}, the result is A, B, C.
  if (cardData)
    for (const auto& [group, prizes] : cardData->itemlist)
      for (const auto& [id, count] : prizes)
        if (!dic.Has(id) && dic.size() < item.size()) dic.Set(id, count);
  size_t cell = 0;
  for (const auto& [id, count] : dic) item[cell++]->RefreshData(id, count);

  const auto featured = FeaturedHeroOf(*curtable);
  hero->SetData(featured);
  SetObjActive(prizeIcon, !featured && !dic.empty());
  if (!featured && !dic.empty()) SetItemIcon(prizeIcon, dic.begin()->first);
}

void ActivityGacha::UpdateBtn() {
  // Show may get here before InitPage has loaded the shop row.
  if (!shoptable) return;
  for (auto& button : btnlist) button->SetData(shoptable, {this, &ActivityGacha::UpdateBtn});
  const GachaPool pool = Global<Shop>().Pool(*shoptable);
  UpdateGuarantees(pool);
  // Hidden first, so that it stays hidden when the pool is not loaded or no reward for draws runs.
  SetObjActive(timesInfo, false);
  if (pool && timesReward_) timesInfo->SetData(*pool, *activityTable);
}

// The first guarantee is a small one that the page does not announce.
void ActivityGacha::UpdateGuarantees(const GachaPool& pool) {
  IntList left;
  // One entry for each threshold, in the order of BoxGuarantee. With three thresholds, left[0] is
  // passed over, left[1] goes to the first label and left[2] to the second. A null pool is handed
  // on as null.
  for (const auto& [threshold, drop] : shoptable->BoxGuarantee)
    left.push_back(DrawsToGuarantee(pool.get(), threshold));
  if (left.size() > 1 && shoptable->GaranteeDesc.empty())
    SetTextEx(desc.at(0), "");
  else if (left.size() > 1)
    SetText(desc.at(0), "LegendPrize_GachaTimes", left[1]);
  if (left.size() < 3 || dic.empty()) return;
  const auto& [prize, count] = *dic.begin();
  SetText(desc.at(1), "FinalPrize_GachaTimes", left[2], PrizeText(prize, count));
}

void ActivityGacha::UpdateRedDot() {
  if (cultivation_) SetObjActive(cultivateRedDot, MainRedDotFunction::GachaCultivateAward(curtable));
}

void ActivityGacha::CheckBtn() {
  if (!cardData) return;
  Utils::UI::OpenUI("UIProbabilityPreview",
                    Utils::UIParameter::UICheckContent{cardData->itemlist, cardData->probility,
                                                       cardData->titleDic, cardData->id_rateList});
}

void ActivityGacha::OnCultivateBtn() {
  if (!cultivation_) return;
  // The training screen gets this as its callback, so that a claim there can update both the dot
  // on this page and that of the activity.
  const auto refresh = [this] {
    UpdateRedDot();
    UpdateActivityRedDot(activityTable->ActivityType);
  };
  Utils::UI::OpenUI("UIGachaCultivate", Utils::UIParameter::UIGachaCultivate{cultivation_, {this, refresh}});
}
