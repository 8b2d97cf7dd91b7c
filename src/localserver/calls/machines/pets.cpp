// Pets: levels, the fielded pet, supporters and merging. One call carries all actions: `pet_id` is the pet's
// uid, `type` a support slot, and `extra` a merge's materials as a JSON list of uids and item ids.
#include "data/machines/pets.h"

#include "consts.pb.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "localserver/merging.h"
#include "localserver/records.h"
#include "localserver/wallet.h"
#include "tables/pet_tables.h"

namespace localserver {
namespace {

using namespace proto::inventory;
using Utils::Table::Load;

// Keeps a player's pets in one record and runs all client actions on them through PetAction. The
// map `pets` holds the real entries, while the fielded pet and the supporters are copies, so
// PetAction calls UpdateCopies after a change and before it answers. Resets and merges add the
// cost of lost levels to a shared refund, which is granted once at the end.
RspPetAction& Kennel(CallContext& call) { return call.player.Change<RspPetAction>(); }

Pet& OwnedPet(CallContext& call, const std::string& uid) {
  // The reference points into the stored map, so what callers change through it is kept.
  Pet* pet = Find(*Kennel(call).mutable_pets(), uid);
  Require(pet);
  return *pet;
}

// Quality and type are taken from the row and must change together with pet_id. Uid, level and
// flags stay as they are.
void SetRow(Pet& pet, const DRPet& row) {
  pet.set_pet_id(row.Id);
  pet.set_quality(row.Quality);
  pet.set_type(row.Type);
}

// The fielded pet and the supporters are copies of the entries of `pets`.
void UpdateCopies(RspPetAction& kennel) {
  kennel.clear_battle_pet();
  for (const auto& [uid, pet] : kennel.pets())
    if (pet.battle()) *kennel.mutable_battle_pet() = pet;
  // The list is copied because the loop still needs it after the clearing. A slot whose pet is
  // gone or no longer supports is not put back.
  const auto supporters = kennel.support_list();
  kennel.clear_support_list();
  for (const auto& [slot, copy] : supporters)
    if (const Pet* pet = Find(kennel.pets(), copy.id()); pet && pet->support())
      (*kennel.mutable_support_list())[slot] = *pet;
}

void GrantPets(CallContext& call, const IntMap& items, const std::string& reason) {
  auto& pets = *Kennel(call).mutable_pets();
  for (const auto& [id, count] : items) {
    RequirePieceCount(count);
    for (int32_t i = 0; i < count; ++i) {
      const std::string uid = NewUid(call, pets);
      // The first use of pets[uid] creates the entry. New pets are neither fielded nor supporting,
      // so the copies need no update here.
      pets[uid].set_id(uid);
      pets[uid].set_level(1);
      SetRow(pets[uid], RowOf<DRPet>(id, errors::ConfigError));
    }
  }
  PushWithReason(call, proto::consts::PetUpdate, ToJson(Kennel(call)), reason);
}

std::optional<IntMap> PriceFrom(int32_t level) {
  const auto step = Load<DRPetUpgrade>(level);
  // No row means that there is no step up from this level. ResetLevel counts such a level as free.
  if (!step) return std::nullopt;
  return IntMap{{Const::GoldID, step->Gold}, {Const::FoodId, step->Food}};
}

void LevelUp(CallContext& call, Pet& pet) {
  // The limit belongs to the pet's current row, so a merge, which changes the row, can change it.
  Require(pet.level() < RowOf<DRPet>(pet.pet_id()).LvLimit, errors::TimesMaxLimit);
  // The price is that of the level being left: going from 3 to 4 pays row 3.
  PayStep(call, PriceFrom(pet.level()), "PetLevUp");
  pet.set_level(pet.level() + 1);
}

// Back to level 1; adds all that the levels have cost to `refund`.
void ResetLevel(Pet& pet, IntMap& refund) {
  // Adds the same rows that LevelUp charges: a pet at level 4 gives back rows 1, 2 and 3, and one
  // at level 1 gives nothing.
  for (int32_t level = 1; level < pet.level(); ++level) AddGoods(refund, PriceFrom(level).value_or(IntMap()));
  pet.set_level(1);
}

// Asking again for the fielded pet takes it off the field.
void ToggleBattle(CallContext& call, Pet& chosen) {
  // This must be read before the loop, which clears the flag of the chosen pet as well.
  const bool fielded = !chosen.battle();
  for (auto& [uid, pet] : *Kennel(call).mutable_pets()) pet.set_battle(false);
  chosen.set_battle(fielded);
  // A pet never fights and supports at once, which is also why ToggleSupport refuses the fielded
  // pet.
  chosen.set_support(false);
}

void ToggleSupport(CallContext& call, Pet& pet, int32_t slot) {
  Require(!pet.battle(), errors::NotAllowed);
  pet.set_support(!pet.support());
  // Taking a supporter off needs no valid slot, since UpdateCopies drops its copy from the list.
  if (!pet.support()) return;
  Require(slot >= 1 && slot <= Pets::kSupportSlots);
  Pet& place = (*Kennel(call).mutable_support_list())[slot];
  // Whoever held the slot loses the flag, or two pets would claim support with only one of them
  // listed.
  if (!place.id().empty()) OwnedPet(call, place.id()).set_support(false);
  place = pet;
}

// A fast merge climbs to FastMergeResult, for the materials of every step on the way.
void Merge(CallContext& call, const MergeOrder& order, bool fast, IntMap& refund) {
  order.RequireDistinctPieces();
  std::vector<const DRPet*> steps{&RowOf<DRPet>(OwnedPet(call, order.main).pet_id())};
  const DRPet& result =
      RowOf<DRPet>(fast ? steps[0]->FastMergeResult : steps[0]->CompositeResults, errors::TimesMaxLimit);
  // Collects each row that is merged from, without the result. With rows 1 to 4 in a chain and a
  // fast result of 4, the steps are 1, 2 and 3. A plain merge ends at once with one step.
  while (steps.back()->CompositeResults != result.Id) {
    const DRPet& next = RowOf<DRPet>(steps.back()->CompositeResults, errors::ConfigError);
    // Quality must rise with each step, so a circle in the table cannot keep this loop running.
    Require(next.QualityLv > steps.back()->QualityLv, errors::ConfigError);
    steps.push_back(&next);
  }
  std::vector<const DRPet*> materials;
  for (const std::string& uid : order.materials) {
    Pet& pet = OwnedPet(call, uid);
    Require(!pet.battle() && !pet.support(), errors::NotAllowed);
    // The row is noted and the levels are refunded before the erase, after which the pet can no
    // longer be read.
    materials.push_back(&RowOf<DRPet>(pet.pet_id()));
    ResetLevel(pet, refund);
    Kennel(call).mutable_pets()->erase(uid);
  }
  RequireMaterials(steps, materials, order.items);
  Spend(call, order.items, "PetMerge");
  // The main pet keeps its uid, level and flags, and only takes on the result's row.
  SetRow(OwnedPet(call, order.main), result);
}

void MergeAll(CallContext& call, IntMap& refund) {
  // The list is finished before the first merge, because Merge erases from the map that the loop
  // walks. Supporters and pets without a row are left out.
  std::vector<MergeCandidate<DRPet>> pets;
  for (const auto& [uid, pet] : Kennel(call).pets())
    if (const auto row = Load<DRPet>(pet.pet_id()); row && !pet.support())
      pets.push_back({uid, row.Get(), pet.battle(), pet.level()});
  for (const MergeOrder& order : OneKeyOrders(pets)) Merge(call, order, false, refund);
}

MergeOrder OrderOf(const ReqPetAction& request) {
  StringList entries = ParseList(request.extra());
  // The main pet goes in front: pet_id "a" with extra ["b","c"] gives a, b, c.
  entries.insert(entries.begin(), request.pet_id());
  return MergeOrder::From(entries);
}

std::string PetAction(CallContext& call) {
  const auto request = call.Read<ReqPetAction>();
  IntMap refund;
  switch (request.action()) {
    case PET_GET:
      return Record<RspPetAction>(call);
    case PET_UPLEVEL:
      LevelUp(call, OwnedPet(call, request.pet_id()));
      break;
    case PET_REDUCING:
      ResetLevel(OwnedPet(call, request.pet_id()), refund);
      break;
    case PET_BATTLE:
      ToggleBattle(call, OwnedPet(call, request.pet_id()));
      break;
    case PET_SUPPORT:
      ToggleSupport(call, OwnedPet(call, request.pet_id()), request.type());
      break;
    case PET_MERGE:
    case PET_MERGEEX:
      Merge(call, OrderOf(request), request.action() == PET_MERGEEX, refund);
      break;
    case PET_ONEKEY_MERGE:
      MergeAll(call, refund);
      break;
    default:
      throw Refusal(errors::BadInput);
  }
  UpdateCopies(Kennel(call));
  // The answer is a copy, so the wallet changes added below are sent but not stored with the pets.
  RspPetAction answer = Kennel(call);
  for (const auto& [id, count] : Grant(call, refund, "PetRefund"))
    (*answer.mutable_change_wallets())[std::to_string(id)] = count;
  return ToJson(answer);
}

constexpr CallRow kCalls[] = {{"rpc_pet_action", PetAction}};
constexpr StorageRow kStorage[] = {{"user", ListRecord<RspPetAction>}};
constexpr GrantRow kGrants[] = {{800000, 999999, GrantPets}};

}  // namespace

SERVER_GROUP(.calls = kCalls, .storage = kStorage, .grants = kGrants);

}  // namespace localserver
