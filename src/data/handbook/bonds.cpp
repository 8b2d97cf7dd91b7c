/*
 * Follows what the player owns, asks the server about bonds when something new appears, and sums
 * the bonuses of completed bonds. Start ties changes of heroes, equipment and relics to
 * FollowCollection, which gathers bursts and compares the collection with the one known before. A
 * difference leads through RpcGetBondInfo to TakeBondInfo, which stores the bonds and rebuilds the
 * bonuses. The handbook's lists come from the same record, joined with the table's chains of
 * bonds.
 */
#include "data/handbook/bonds.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/core/server_connection.h"
#include "data/equipment/equipment.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/heroes/skill_texts.h"
#include "data/player/functions.h"
#include "data/player/red_dots.h"
#include "framework/enumerations/functions.h"
#include "framework/enumerations/items.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "util/contains.h"
#include "util/row_chain.h"

using namespace proto::inventory;
using Const::TableDefine::Function;
using Const::TableDefine::HandbookExType;
using Utils::Table::Load;

namespace {

constexpr double kCollectSeconds = 1;  // several pieces often come together

// All that a bond can ask for: heroes with their levels, skins, equipment and relics.
std::set<std::string> Collection() {
  std::set<std::string> owned;
  const RoleList& roster = *Global<Heroes>().RoleInfo;
  for (const auto& [id, role] : roster.list())
    owned.insert("hero " + id + " " + std::to_string(role.level()));
  for (const int32_t skin : roster.unlockedskins()) owned.insert(std::to_string(skin));
  // Entries use the table id and not the piece's own uid, so a second copy of the same equipment
  // changes nothing.
  for (const auto& [uid, piece] : Global<Equipment>().Equips.All())
    owned.insert(std::to_string(piece->Table->Id));
  for (const auto& [uid, relic] : Global<Equipment>().Accessories.All())
    owned.insert(std::to_string(relic->Table->Id));
  return owned;
}

}  // namespace

void Bonds::Start() {
  Global<Heroes>().RoleInfo.Changed.Add(Owner(*this), [this](auto&) { Spawn(FollowCollection()); });
  Global<Equipment>().EquipUIUpdateEvent.Add(Owner(*this), [this](bool) { Spawn(FollowCollection()); });
  Global<Equipment>().AccessoryListUpdate.Add(Owner(*this), [this](auto&) { Spawn(FollowCollection()); });
}

// The server completes a bond when it is asked, so it is asked as soon as the player owns something new.
Task<> Bonds::FollowCollection() {
  // The exchange sets the flag and returns its old value, so further events during the wait end
  // here. It is reached only with bonds loaded; otherwise the flag would stay set with nobody to
  // clear it.
  if (!bondDatas.Loaded() || std::exchange(*following_, true)) co_return;
  // Read before the delay, because the login may be over by the time it ends.
  const bool login = *Global<ServerConnection>().requestInitData;  // which asks by itself
  co_await RealDelay(kCollectSeconds);
  *following_ = false;
  // Gathered after the wait, so that it includes pieces that arrived meanwhile.
  auto owned = Collection();
  // The includes algorithm needs sorted ranges, which std::set provides. A collection that only
  // shrank is still included, so selling a piece asks nothing.
  if (std::ranges::includes(*known_, owned)) co_return;
  *known_ = std::move(owned);
  // The new collection has been noted by now, so the next event does not take the login's items
  // for new ones.
  if (login) co_return;
  co_await RpcGetBondInfo();
  UpdateRedHot(RedDotType::Bond);
}

bool Bonds::GetBondComplete(int32_t id) const {
  const BondData* bond = Find(bondDatas->datas(), id);
  // A bond without an entry in the record counts as not completed, as does one at level 0.
  return bond && bond->level() > 0;
}

bool Bonds::GetBondIsReward(int32_t id) const {
  const BondData* bond = Find(bondDatas->datas(), id);
  return bond && bond->status() != 0;
}

bool Bonds::GetBondTargetComplete(int32_t id, int32_t index) const {
  const BondData* bond = Find(bondDatas->datas(), id);
  return bond && Contains(bond->owned(), index);
}

// Skins and hero bonds need no unlocking; the other kinds depend on a function of their own. A
// value outside the enum counts as closed.
bool Bonds::IsOpen(HandbookExType kind) {
  const auto open = [](Function function) { return Global<Functions>().FuncUnLock(function); };
  switch (kind) {
    case HandbookExType::Skin:
    case HandbookExType::HeroBond:
      return true;
    case HandbookExType::EquipBond:
      return open(Function::BondEqu);
    case HandbookExType::AccBond:
      return open(Function::BondAcc);
    case HandbookExType::PetBond:
      return open(Function::BondPet);
    case HandbookExType::ChipBond:
      return open(Function::BondChip);
  }
  return false;
}

// Walks the chain from the given row to the first bond for which GetBondIsReward is false. If
// there is none, the last one stays on show. The row must not be null, and the chain must hold at
// least one row for back() to be valid.
Row<DRGuideListEx> Bonds::GetNextShowData(Row<DRGuideListEx> from) const {
  const auto chain = Utils::Table::ChainFrom<DRGuideListEx>(from->Id);
  const auto open = std::ranges::find_if(chain, [&](auto* row) { return !GetBondIsReward(row->Id); });
  return open == chain.end() ? chain.back() : *open;
}

std::vector<Row<DRGuideListEx>> Bonds::CurrentBonds(HandbookExType kind) const {
  std::vector<Row<DRGuideListEx>> bonds;
  std::set<int32_t> chains;
  // The set lets one shown row per group through, the first in table order, and GetNextShowData
  // moves on from there. With rows 1, 2 and 3 in one group and row 1 rewarded, the list gets row 2
  // once. Skins bypass the set, so each shown skin row has its own entry.
  for (const DRGuideListEx* row : Utils::Table::Group(&DRGuideListEx::SubType, int32_t(kind)))
    if (row->IsShow && (kind == HandbookExType::Skin || chains.insert(row->Group).second))
      bonds.push_back(GetNextShowData(row));
  return bonds;
}

Task<bool> Bonds::RpcGetBondInfo() {
  return Load({"rpc_bond_info"}, [this](const std::string& json) { TakeBondInfo(json); });
}

Task<bool> Bonds::RpcBondReward(int32_t id, BondRewardType type) {
  RpcReceiveBondReward request;
  request.set_type(type);
  request.set_id(id);
  const bool claimed = co_await AskInto({"rpc_bond_reward", request, true}, bondDatas);
  if (claimed) UpdateRedHot(RedDotType::Bond);
  co_return claimed;
}

void Bonds::TakeBondInfo(const std::string& json) {
  // The first load notes the collection as it stands, so that later events ask only about
  // additions. A set that is already filled is left to FollowCollection, which must still see the
  // difference.
  if (known_->empty()) *known_ = Collection();
  bondDatas.Store(FromJson<BondDatas>(json));
  CaleBondEffData();
}

void Bonds::CaleBondEffData() {
  // The sums are rebuilt from nothing; without the clear, a second load would add the same bonds
  // again.
  bonuses_->clear();
  // A protobuf map has no fixed order of iteration, so the entries are visited through InOrder.
  for (const auto& [id, state] : InOrder(bondDatas->datas())) {
    const auto bond = Load<DRGuideListEx>(id);
    // Bonds at level 0 give no bonus yet, and an id without a table row has no effects to read.
    if (state.level() < 1 || !bond) continue;
    // Hero bonds take their bonuses from skill values, the other kinds from the rows that their
    // effect texts name. Both end in the same sums.
    if (HandbookExType(bond->SubType) == HandbookExType::HeroBond)
      AddBondSkilldata(*bond);
    else
      for (const std::string& effects : bond->EffList) AddBondTalentData(effects);
  }
  // Read after the loop, because the hero model needs the attack total of all bonds and not a
  // partial sum.
  if (const float* attack = bonuses_->Find(Const::SkillType::GemAtkUp))
    Global<Heroes>().heroModel->SetData(ActorAttribute::Ap, AttriOriginType::Type::BondTalent, *attack);
}

void Bonds::AddBondSkilldata(const DRGuideListEx& bond) {
  // Add sums by type, so two bonds that raise the same value by 0.1 and 0.2 give 0.3 together.
  for (const auto& [type, value] : SumSkillValues(bond.SkillValueId)) bonuses_->Add(type, value);
}

void Bonds::AddBondTalentData(const std::string& effects) {
  // One text can name several effect rows, and each row several attributes. An id without a row is
  // skipped and the rest still count.
  for (int32_t id : Utils::Game::ProcessGuideListExEffData(effects))
    if (const auto effect = Load<DRGuideListEff>(id))
      for (const auto& [type, value] : effect->Attribute) bonuses_->Add(type, value);
}
