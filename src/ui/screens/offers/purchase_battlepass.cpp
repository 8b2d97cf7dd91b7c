#include "ui/screens/offers/purchase_battlepass.h"

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/season_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "util/goods.h"

REGISTER(PurchaseBattlepass);

namespace {

using proto::activity::PassUint;
using Utils::Table::Group;

template <class Step>
IntMap Unclaimed(const std::vector<const Step*>& steps, const PassUint& pass, int32_t gear) {
  IntMap sum;
  for (const Step* step : steps)
    if (!IsClaimed(pass, step->Id, gear)) AddGoods(sum, PresentsOf(*step, gear));
  return sum;
}

}  // namespace

void PurchaseBattlepass::SetData(int32_t type, int32_t gear, Action<> buy, const std::string& priceText,
                                 bool isSeason) {
  const Passes& passes = Global<Passes>();
  Offer(isSeason ? Unclaimed(SeasonSteps(*passes.SeasonInfo), passes.SeasonInfo->list(), gear)
                 : Unclaimed(Group(&DRBattlePass::Type, type), passes.PassOf(type), gear),
        priceText, std::move(buy));
}

void PurchaseBattlepass::SetFunddata(int32_t gear, int32_t type, const std::string& priceText, Action<> buy) {
  Offer(Unclaimed(Group(&DRFund::Type, type), PassUint(), gear), priceText, std::move(buy));
}

void PurchaseBattlepass::Offer(const IntMap& goods, const std::string& priceText, Action<> buy) {
  callBack = std::move(buy);
  Show();
  SetTextEx(price, priceText);
  itemlist->SetItems(ItemModels(goods));
}

void PurchaseBattlepass::OnClickCostBtn() {
  callBack();
  OnCloseBg();
}
