/*
 * Shows the posts of one kind as cards and carries out what the player does on them. The list is
 * rebuilt each time the component is enabled and each time the placement record changes, so the
 * actions don't redraw it themselves. Both actions read the state of the post again before they
 * send anything, instead of relying on what the card displayed.
 */
#include "ui/screens/idle/placement_list.h"

#include "data/idle/placements.h"
#include "data/offers/purchases.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "inventory.pb.h"
#include "tables/idle_reward_tables.h"
#include "tables/shop_tables.h"
#include "ui/screens/idle/placement_card.h"
#include "ui/screens/idle/post_state.h"

REGISTER(IdlePlacementInfo);

namespace {

using namespace proto::inventory;
using Const::TableDefine::IdleUnlockType;

Task<bool> Act(InventoryAction action, int32_t post) {
  PlacementReq request;
  request.set_action(action);
  request.set_id(post);
  return Global<Placements>().ReqPlacementInfo(request);
}

}  // namespace

void IdlePlacementInfo::CpnAwake() {
  Global<Placements>().PlacementInfo.Changed.Add(Owner(*this), [this](auto&) { UpdateItemList(); });
}

void IdlePlacementInfo::UpdateItemList() {
  if (!Global<Placements>().PlacementInfo.Loaded()) return;  // a post that he owns would look locked
  std::vector<IdleItemModel> models;
  for (auto* row : Utils::Table::Group(&DRIdlePlacement::Type, curtype))
    models.push_back({.table = Utils::Table::Load<DRIdlePlacement>(row->Id),
                      .SetRole = {this, &IdlePlacementInfo::SetRole},
                      .UnlockPlacement = {this, &IdlePlacementInfo::UnlockPlacement}});
  itemlist->SetItems(std::move(models));
}

Task<> IdlePlacementInfo::SetRole(Row<DRIdlePlacement> row) {
  const PostState post = PostStateOf(*row);
  if (!post.open) co_return;
  if (!post.HasReward()) co_return selectRole->SetData(row);
  const bool collected = co_await Act(PLACEMENT_REWARD, row->Id);
  // The local post was read before the request, so it still holds the hero and the amount after
  // collecting has emptied the record.
  if (collected && post.proficiency > 0) proaward->SetData(post.hero, post.proficiency);
}

Task<> IdlePlacementInfo::UnlockPlacement(Row<DRIdlePlacement> row) {
  if (PostStateOf(*row).open) co_return;
  // A money post goes through the shop; the placement request below is only for posts paid with
  // items, and the wallet is refreshed only if it succeeded.
  if (IdleUnlockType(row->UnlockType) == IdleUnlockType::Money) {
    co_await Global<Purchases>().Buy(*Utils::Table::Load<DRShop>(row->ShopID));
  } else if (CanPay(row->CostItem)) {
    const bool unlocked = co_await Act(PLACEMENT_UNLOCK, row->Id);
    if (unlocked) Global<Wallet>().RefreshWalle();
  }
}
