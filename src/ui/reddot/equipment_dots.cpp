// The red dots of equipment, accessories and gems.
#include "ui/reddot/equipment_dots.h"

#include "data/equipment/equip_rules.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/equipment/synthesis.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "engine/services/settings.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"

namespace {

using Const::TableDefine::Function;

// The arguments of EquipSyn and AccessorySyn. Without one, these also ask about upgrades and better pieces.
constexpr int32_t kAnyEquipMerge = 0, kAutomaticMerge = 1, kAnyAccessoryMerge = 2;

// A wanted part below 1 matches every part, so a dot without a part covers them all.
bool MatchesPart(int32_t wanted, int32_t part) { return wanted < 1 || wanted == part; }

// Compares each spare with the piece worn on the same part. A part with nothing worn passes null
// to Beats, so Beats has to accept null.
bool HasBetterSparePiece() {
  std::map<int32_t, EquipPtr> worn;
  for (const EquipPtr& piece : Global<Equipment>().GetWearAllEquipData())
    worn.emplace(piece->Table->Part, piece);
  // First serves as an existence test here: the search ends at the first spare that wins, and
  // which one it was does not matter.
  return nullptr != Global<Equipment>().Equips.First([&](const EquipModel& spare) {
    if (spare.IsEquip()) return false;
    const auto rival = worn.find(spare.Table->Part);
    return spare.Beats(rival == worn.end() ? nullptr : rival->second.get());
  });
}

// A possible automatic merge lights the dot whatever the argument. Arguments 0 and 1 stop there;
// any other goes on to worn pieces that can level up and to better spares.
bool EquipSynRedDot(int32_t type) {
  if (Global<Synthesis>().IsSynEquip(true)) return true;
  if (type == kAnyEquipMerge || type == kAutomaticMerge) return false;
  return std::ranges::any_of(Global<Equipment>().GetWearAllEquipData(), &EquipModel::CanLevelUp) ||
         HasBetterSparePiece();
}

// A widget that stands for no slot asks about all of them.
bool RaplaceAndEquipRedDot(int32_t slot) {
  if (slot < 1) {
    // The calls start at slot 1, so they take the single-slot path below and the recursion is one
    // level deep.
    for (int32_t each = 1; each <= kAccessorySlots; ++each)
      if (RaplaceAndEquipRedDot(each)) return true;
    return false;
  }
  const auto& owned = Global<Equipment>();
  const auto worn = owned.GetSlotAccessory(slot);
  // For an empty slot, owning any accessory of the slot's type is enough.
  if (!worn) return !owned.GetAccessoryEquipList(AccessoryTypeOfSlot(slot)).empty();
  // Only a strictly higher Quality counts; a replacement of equal Quality lights nothing.
  return std::ranges::any_of(owned.GetAccessoryReplaceList(*worn),
                             [&](auto& other) { return other->Table->Quality > worn->Table->Quality; });
}

// The argument widens the question step by step: 1 asks for the automatic merge alone, 2 adds the
// merges InspectAccessory finds, and 0 or below also asks about empty slots and better
// accessories. Anything above 2 never lights.
bool AccessorySynRedDot(int32_t type) {
  if (type > kAnyAccessoryMerge) return false;
  if (Global<Synthesis>().IsSynEquip(false)) return true;
  if (type == kAutomaticMerge) return false;
  if (!Global<Synthesis>().InspectAccessory().empty()) return true;
  return type != kAnyAccessoryMerge && RaplaceAndEquipRedDot(kNoRedDotArgument);
}

bool GemSynRedDot(int32_t) { return !Global<Gems>().GetMergeMaterials().empty(); }

// Prices each slot at its present level. A slot without a price is passed over, and one affordable
// slot of the wanted part is enough.
bool IntensifyRedDot(int32_t wanted) {
  for (const auto& [part, slot] : Global<EquipSlots>().slotData()) {
    const auto price = IntensifyPrice(int32_t(part), slot.islv);
    if (MatchesPart(wanted, int32_t(part)) && price && CanPay(*price)) return true;
  }
  return false;
}

bool StageRedDot(int32_t wanted) {
  return std::ranges::any_of(Global<Equipment>().GetWearAllEquipData(), [&](const EquipPtr& piece) {
    // A piece whose UpQualityLevel is 0 is ruled out before its cost is looked at.
    return MatchesPart(wanted, piece->Table->Part) && piece->Table->UpQualityLevel != 0 &&
           CanPay(piece->Table->UpQualityLevelItem);
  });
}

constexpr char kBoxes[] = "WallLord_Item_key";  // each login clears it
// This is the value stored under kBoxes, not a second key.
constexpr char kSeen[] = "WallLord_Item_Clicked";

bool HasBoxes() { return !Global<Wallet>().GetOptionalItemBox().empty(); }

bool WallLordItemCheck(int32_t) {
  // A missing setting reads as an empty string, which differs from kSeen, so the boxes count as
  // unseen.
  return HasBoxes() && App::State<engine::Settings>().Get(kBoxes, "") != kSeen;
}

bool WallLordEquipCheck(int32_t) { return HasBetterSparePiece(); }

}  // namespace

void NoteBoxesSeen() {
  // The mark is written only when there are boxes; otherwise opening the tab empty-handed would
  // hide boxes that arrive later. It has to be stored before the update below, because the rule
  // reads it.
  if (HasBoxes()) App::State<engine::Settings>().Set(kBoxes, kSeen);
  UpdateRedHot(RedDotType::WallLoadItem);
}

RED_DOT_RULES({RedDotType::EquipSyn, EquipSynRedDot},
              {RedDotType::AccessorySyn, AccessorySynRedDot, Function::Accessory},
              {RedDotType::AccReplaceAndEquip, RaplaceAndEquipRedDot, Function::Accessory},
              {RedDotType::GemSyn, GemSynRedDot}, {RedDotType::Intensify, IntensifyRedDot},
              {RedDotType::EquipStage, StageRedDot}, {RedDotType::WallLoadItem, WallLordItemCheck},
              {RedDotType::WallLoadEquip, WallLordEquipCheck});
