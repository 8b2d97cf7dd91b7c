/*
 * Answers questions about owned and inlaid gems, sends the gem requests and keeps the gem share of
 * the heroes' attack current. The sockets live in EquipSlots, the lock and use marks in
 * gemExtData, and the chosen set in the server storage. Merging and inlaying end in Reload, which
 * reads marks and sockets again; taking in the sockets calls SetGemAtk, so the attack is then
 * rewritten from the whole active set.
 */
#include "data/equipment/gems.h"

#include "data/core/ask_into.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/gem_rules.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/player/server_storage.h"
#include "data/player/wallet.h"
#include "engine/core/text.h"
#include "framework/sound/logic_sound.h"
#include "inventory.pb.h"
#include "tables/item_tables.h"
#include "util/contains.h"

using namespace proto::inventory;
using Const::TableDefine::EquipPart;
using Utils::Table::Load;

namespace {

constexpr const char* kInlaySound = "uiSoundEft29";
constexpr const char* kRemoveSound = "uiSoundEft30";

void WriteGemAttack(float value, bool replace) {
  Global<Heroes>().heroModel->UpdateGemData(ActorAttribute::Ap, AttriOriginType::Type::Gem, value, replace);
}

}  // namespace

// A stored number outside the sets is pulled into range, so 7 reads as 2 and the value can be used
// as an index.
int32_t Gems::ActiveSet() { return std::clamp(Global<ServerStorage>().StorageData->GemSet, 0, kGemSets - 1); }

void Gems::SetActiveSet(int32_t set) {
  auto& choices = Global<ServerStorage>().StorageData;
  choices->GemSet = set;
  choices.Save();
  // This has to follow the change of GemSet, because the sum reads the sockets of the active set.
  SetGemAtk();
}

bool Gems::GemIsLock(int32_t tableId) const {
  const InventoryGem* gem = Find(gemExtData->gems(), std::to_string(tableId));
  return gem && gem->islock();
}

int32_t Gems::GetGemSlotUse0_4(const DRItem& item, int32_t setIdx, bool eqSetIdx) const {
  const PartStruct* part = Find(Global<EquipSlots>().slotData(), EquipPart(item.Part));
  for (int32_t set = 0; part && set < kGemSets; ++set) {
    // A setIdx of -1 searches all sets. Otherwise eqSetIdx chooses between that set alone and all
    // the others: setIdx 1 with false searches sets 0 and 2. The result is the socket, not the
    // set, and -1 when the gem is not found or the part is not loaded.
    if (setIdx != -1 && (set == setIdx) != eqSetIdx) continue;
    const IntList& sockets = part->gemSet0_2[size_t(set)];
    const auto socket = std::ranges::find(sockets, item.Id);
    if (socket != sockets.end()) return int32_t(socket - sockets.begin());
  }
  return -1;
}

std::map<EquipPart, IntList> Gems::GetAllPartGem() const {
  std::map<EquipPart, IntList> gems;
  for (const auto& [part, slot] : Global<EquipSlots>().slotData()) {
    gems[part] = slot.gemSet0_2[size_t(ActiveSet())];
    // Dropping the empty sockets shifts the gems behind them, so a position in this list is no
    // socket number; GetSockets keeps the positions.
    std::erase(gems[part], 0);
  }
  return gems;
}

IntList Gems::GetSockets(int32_t part) const {
  const PartStruct* slot = Find(Global<EquipSlots>().slotData(), EquipPart(part));
  IntList sockets = slot ? slot->gemSet0_2[size_t(ActiveSet())] : IntList();
  // The list is brought to five entries, padded with 0 for empty, even for a part that is not
  // loaded.
  sockets.resize(kGemSockets);
  return sockets;
}

Row<DRItem> Gems::GetInlaidOfSameKind(const DRItem& gem) const {
  for (int32_t id : GetSockets(gem.Part))
    if (const auto inlaid = Load<DRItem>(id); inlaid && GemKindOf(*inlaid) == GemKindOf(gem)) return inlaid;
  return {};
}

IntList Gems::SkillsOf(const std::function<bool(const DRItem& gem)>& counts) const {
  IntList skills;
  // Skills are not made unique: two gems with the same skill give it twice, and both count in the
  // attack.
  for (const auto& [part, gems] : GetAllPartGem())
    for (int32_t id : gems)
      if (const auto gem = Load<DRItem>(id); gem && gem->SkillId > 0 && counts(*gem))
        skills.push_back(gem->SkillId);
  return skills;
}

IntList Gems::GetAllGemSkills() const {
  return SkillsOf([](auto&) { return true; });
}
IntList Gems::GetSkillsOfHero(int32_t role) const {
  return SkillsOf([role](const DRItem& gem) { return Contains(gem.Role, role); });
}

float Gems::GetGemAddAtk() const { return SumSkillAttack(GetAllGemSkills()); }

IntMap Gems::GetMergeMaterials() const {
  return GemMergeMaterials(*gemExtData, [](int32_t id) { return Global<Wallet>().GetItemCount(id); });
}

int64_t Gems::GetFreeCount(int32_t tableId) const {
  return FreeGemCount(*gemExtData, tableId, Global<Wallet>().GetItemCount(tableId));
}

// The total replaces the old gem attack, whereas UpdateGemAtk adds a difference to it.
void Gems::SetGemAtk() { WriteGemAttack(GetGemAddAtk(), true); }

void Gems::UpdateGemAtk(int32_t GemID, bool isRemomve) {
  const auto gem = Load<DRItem>(GemID);
  const float attack = gem ? SumSkillAttack({gem->SkillId}) : 0;
  if (attack != 0) WriteGemAttack(isRemomve ? -attack : attack, false);
}

Task<bool> Gems::RpcGemExtData() { return AskInto({"rpc_gems_info", "", true}, gemExtData); }

Task<bool> Gems::Reload() {
  const bool loaded = co_await RpcGemExtData();
  // The sockets are read even when the marks could not be, so one failure does not keep the other
  // half stale.
  const bool placed = co_await Global<EquipSlots>().RpcPartEquipData();
  co_return (loaded && placed);
}

Task<int32_t> Gems::rpc_gems_refine(int32_t tid) {
  GemsRefine request;
  request.set_gemid(std::to_string(tid));
  const auto answer = co_await Ask<GemsRefine>({"rpc_gems_refine", request, true});
  co_return answer ? engine::ParseOr0(answer->gemid()) : 0;
}

Task<bool> Gems::rpc_gems_merge() {
  const bool merged = co_await AskDone({"rpc_gems_merge", GemsMerge(), true});
  if (!merged) co_return false;
  co_return co_await Reload();
}

Task<bool> Gems::rpc_gems_lock(int32_t tid, bool isLock) {
  GemLock request;
  request.set_gemid(std::to_string(tid));
  request.set_islock(isLock);
  const bool done = co_await AskDone({"rpc_gems_lock", request, true});
  // A lock changes just this one mark, so it is set here without a reload; the index creates the
  // entry for a gem that had none.
  if (done)
    gemExtData.Change([&](auto& info) { (*info.mutable_gems())[request.gemid()].set_islock(isLock); });
  co_return done;
}

Task<bool> Gems::rpc_gems_use(int32_t planId1_3, int32_t tid, int32_t unuseGemUid, bool isRemomve) {
  GemUse request;
  request.set_planid(planId1_3);
  // Filling an empty socket sends only useid, removing sends only unuseid, and an exchange sends
  // both.
  if (!isRemomve) request.set_useid(std::to_string(tid));
  if (isRemomve || unuseGemUid != 0) request.set_unuseid(std::to_string(unuseGemUid));
  if (const auto sound = ClientEntry::LogicSound()) sound->Play(isRemomve ? kRemoveSound : kInlaySound);
  const bool done = co_await AskDone({"rpc_gems_use", request, true});
  if (!done) co_return false;
  // The attack moves at once; the reload then sets it from the sockets.
  if (planId1_3 == ActiveSet() + 1) {
    // Plan ids count from 1 and ActiveSet from 0, and gems of another plan add no attack now.
    // Exchanging a gem worth 30 for one worth 50 writes -30 and then +50.
    UpdateGemAtk(unuseGemUid, true);
    if (!isRemomve) UpdateGemAtk(tid, false);
  }
  // False can thus also mean that the gem was placed and only reading the state back failed.
  co_return co_await Reload();
}
