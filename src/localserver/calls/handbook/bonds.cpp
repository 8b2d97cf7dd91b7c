// Bonds and the chain of rewards for the heroes' total level. Both follow from what the player owns whenever
// they are asked for; a target that was reached once stays reached.
#include "data/handbook/bonds.h"

#include "data/heroes/heroes.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "localserver/checks.h"
#include "localserver/claims.h"
#include "localserver/heroes.h"
#include "localserver/wallet.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/pet_tables.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::inventory;
using Const::TableDefine::HandbookExType;
using Utils::Table::Load;

IntList OwnedPiecesAndPets(CallContext& call) {
  IntList ids;
  for (const auto& [uid, piece] : call.player.Get<Pieces<InventoryEquip>>().all) ids.push_back(piece.cid());
  for (const auto& [uid, pet] : call.player.Get<RspPetAction>().pets()) ids.push_back(pet.pet_id());
  return ids;
}

// Any piece of the target's family counts, from the required quality level on.
template <class R>
bool OwnsFamily(CallContext& call, int32_t target, int32_t R::* qualityLevel, int32_t required) {
  const auto wanted = Load<R>(target);
  return wanted && std::ranges::any_of(OwnedPiecesAndPets(call), [&](int32_t id) {
           const auto row = Load<R>(id);
           return row && row->Group == wanted->Group && (*row).*qualityLevel >= required;
         });
}

bool HasTarget(CallContext& call, const DRGuideListEx& bond, int32_t target) {
  const int32_t required = bond.Require.empty() ? 0 : bond.Require.front();
  switch (HandbookExType(bond.SubType)) {
    case HandbookExType::Skin:
      return Contains(call.player.Get<RoleList>().unlockedskins(), target);
    case HandbookExType::HeroBond:
      return FindHero(call, target) && FindHero(call, target)->level() >= required;
    case HandbookExType::EquipBond:
      return OwnsFamily(call, target, &DREquipment::QualityLevel, required);
    case HandbookExType::AccBond:
      return OwnsFamily(call, target, &DRAccessory::QualityLevel, required);
    case HandbookExType::PetBond:
      return OwnsFamily(call, target, &DRPet::QualityLv, required);
    case HandbookExType::ChipBond:
      return OwnsFamily(call, target, &DRChip::QualityLv, required);
  }
  return false;
}

void UpdateBonds(CallContext& call, BondDatas& bonds) {
  for (const auto& row : Utils::Table::LoadAll<DRGuideListEx>()) {
    BondData& bond = (*bonds.mutable_datas())[row.Id];
    for (int32_t index = 0; index < std::ssize(row.UITarget); ++index)
      if (!Contains(bond.owned(), index) && HasTarget(call, row, row.UITarget[size_t(index)]))
        bond.add_owned(index);
    if (!row.UITarget.empty() && bond.owned_size() >= std::ssize(row.UITarget)) bond.set_level(1);
  }
}

// The next step of the chain follows as soon as the last one is claimed.
void UpdateLevelReward(CallContext& call, BondDatas& bonds) {
  auto goal = Load<DRGuideListRoleLv>(bonds.taskid());
  const auto begin = [&](Row<DRGuideListRoleLv> next) {
    if (!next) return;
    goal = next;
    bonds.set_taskid(next->Id);
    bonds.set_status(Bonds::kLevelRewardOpen);
  };
  if (!goal)  // it is the first, or an update has removed the player's
    begin(Utils::Table::FindItem<DRGuideListRoleLv>([&](auto& row) { return row.Id > bonds.taskid(); }));
  if (!goal) return;
  if (bonds.status() == Bonds::kLevelRewardClaimed) begin(Load<DRGuideListRoleLv>(goal->Next));
  const bool reached = TotalHeroLevel(call.player.Get<RoleList>()) >= goal->Require;
  if (reached && bonds.status() == Bonds::kLevelRewardOpen) bonds.set_status(Bonds::kLevelRewardClaimable);
}

BondDatas& UpdatedBonds(CallContext& call) {
  auto& bonds = call.player.Change<BondDatas>();
  UpdateBonds(call, bonds);
  UpdateLevelReward(call, bonds);
  return bonds;
}

std::string ShowBonds(CallContext& call) { return ToJson(UpdatedBonds(call)); }

void ClaimBond(CallContext& call, const DRGuideListEx& row) {
  BondData& bond = UpdatedBonds(call).mutable_datas()->at(row.Id);
  RequireClaimable(bond.level() > 0, bond.status() != 0);
  bond.set_status(1);
  GrantAward(call, row.Reward, "BondReward");
}

void ClaimLevelReward(CallContext& call, const DRGuideListRoleLv& goal) {
  BondDatas& bonds = UpdatedBonds(call);
  Require(goal.Id == bonds.taskid() && bonds.status() == Bonds::kLevelRewardClaimable, errors::PreNotFinish);
  bonds.set_status(Bonds::kLevelRewardClaimed);
  GrantAward(call, goal.Reward, "BondReward");
}

std::string ClaimReward(CallContext& call) {
  const auto request = call.Read<RpcReceiveBondReward>();
  if (request.type() == Bond)
    ClaimBond(call, RowOf<DRGuideListEx>(request.id()));
  else
    ClaimLevelReward(call, RowOf<DRGuideListRoleLv>(request.id()));
  return ShowBonds(call);
}

constexpr CallRow kCalls[] = {{"rpc_bond_info", ShowBonds}, {"rpc_bond_reward", ClaimReward}};

}  // namespace

SERVER_GROUP(.calls = kCalls);

}  // namespace localserver
