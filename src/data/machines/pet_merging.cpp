// Which of the player's pets can be merged. Pets without a table row are left out.
#include "data/equipment/merge_rules.h"
#include "data/machines/pets.h"
#include "data/player/wallet.h"
#include "inventory.pb.h"
#include "tables/pet_tables.h"
#include "util/collections.h"
#include "util/contains.h"

namespace {

// Table is never null in the lists that OwnedPets builds, so the merge checks dereference it
// freely.
struct OwnedPet {
  Pets::PetPtr record;
  Row<DRPet> Table;
};

std::vector<OwnedPet> OwnedPets(const Pets& pets) {
  std::vector<OwnedPet> owned;
  for (const auto& [uid, pet] : InOrder(pets.PetInfo->pets()))
    if (const auto row = Utils::Table::Load<DRPet>(pet.pet_id()))
      owned.push_back({pets.PetInfo.Part(&pet), row});
  return owned;
}

// Material items stand in for missing pets, one for one.
bool IsEnough(const MergeRule& rule, int64_t otherPets) {
  // A rule without an item counts no items. For a count of 3 with one other pet, two items are
  // needed; with three other pets the difference is 0 and none are.
  const int64_t items = rule.item > 0 ? Global<Wallet>().GetItemCount(rule.item) : 0;
  return rule.count > 0 && items >= rule.count - otherPets;
}

}  // namespace

bool Pets::IsSynPet() const {
  std::vector<const DRPet*> rows;
  for (const auto& pet : OwnedPets(*this))
    if (!pet.record->support()) rows.push_back(pet.Table.Get());
  return HasAutomaticMerge(rows, EquipCopiesNeeded);
}

std::vector<Pets::PetPtr> Pets::InspectPet1() const {
  const auto owned = OwnedPets(*this);
  std::vector<PetPtr> mergeable;
  for (const auto& pet : owned) {
    const DRPet& row = *pet.Table;
    const MergeRule rule = MergeRuleOf(row);
    const auto alike = std::ranges::count_if(owned, [&](const OwnedPet& other) {
      // Depending on the rule, a pet matches others with the same table id, or any of the same
      // quality level and type.
      return rule.same ? other.Table->Id == row.Id
                       : other.Table->QualityLv == row.QualityLv && other.Table->Type == row.Type;
    });
    // The count includes the pet itself, which is not its own material, hence the 1 taken off.
    if (IsEnough(rule, alike - 1)) mergeable.push_back(pet.record);
  }
  return mergeable;
}

std::vector<Pets::PetPtr> Pets::InspectPet() const {
  const auto owned = OwnedPets(*this);
  std::vector<PetPtr> members;
  for (const auto& main : owned) {
    // A pet already listed through an earlier group is not tried as the main pet again.
    if (Contains(members, main.record)) continue;
    std::vector<PetPtr> group{main.record};
    for (const auto& other : owned)
      if (&other != &main && IsMergeMaterial(*main.Table, *other.Table)) group.push_back(other.record);
    if (!IsEnough(MergeRuleOf(*main.Table), std::ssize(group) - 1)) continue;
    for (const PetPtr& member : group) Utils::Collections::ListAdd(members, member);
  }
  return members;
}

const std::vector<Pets::PetPtr>& Pets::GetCanCombine(bool recompute) {
  // A filled cache is returned as it stands, so pass true once the pets have changed. An empty one
  // is worked out again on each call.
  if (recompute || CanCombine->empty()) *CanCombine = InspectPet1();
  return *CanCombine;
}
