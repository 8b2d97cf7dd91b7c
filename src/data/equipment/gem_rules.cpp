/*
 * Ranks gems, counts the copies that are free and picks those that merging everything uses up. The
 * pick sorts the gems, totals the free copies by gem type, rounds each total down to whole merges
 * and hands it out in sorted order. No state is kept: marks and counts come from the caller.
 */
#include "data/equipment/gem_rules.h"

#include <cmath>
#include <map>

#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "protocol/messages.h"
#include "tables/item_tables.h"
#include "tables/skill_tables.h"
#include "util/table.h"

namespace {

constexpr int64_t kMostCopies = 100'000;  // of one gem in one merge

}  // namespace

bool IsGem(const DRItem& item) { return item.Type == int32_t(Const::TableDefine::ItemType::Gem); }

int32_t GemKindOf(const DRItem& gem) {
  const auto skill = Utils::Table::Load<DRSkillValue>(gem.SkillId);
  return skill ? skill->Type : 0;
}

// Hero gems add more than common ones of their quality.
bool IsBetterGem(const DRItem& gem, const DRItem& inlaid) {
  const auto strength = [](const DRItem& each) {
    const auto skill = Utils::Table::Load<DRSkillValue>(each.SkillId);
    return std::pair(each.Quality, skill ? std::abs(skill->Param1) : 0);
  };
  return strength(gem) > strength(inlaid);
}

int32_t GemsPerMerge(int32_t gemType) {
  int32_t needed = 0;
  // A row without this type passes on the number found so far, so the last row that names it
  // decides.
  for (const auto& row : Utils::Table::LoadAll<DRGemType>()) needed = row.SynthesisNum.Get(gemType, needed);
  return std::max(needed, 0);
}

int64_t FreeGemCount(const proto::inventory::InventoryGemInfo& marks, int32_t gemId, int64_t held) {
  // Of 3 held copies, a gem both locked and inlaid leaves 1 free. Being inlaid in several places
  // still holds back just one.
  if (const auto* mark = Find(marks.gems(), std::to_string(gemId)))
    held -= mark->islock() + (mark->use() > 0);
  return std::max<int64_t>(held, 0);
}

IntMap GemMergeMaterials(const proto::inventory::InventoryGemInfo& marks,
                         const std::function<int64_t(int32_t)>& held) {
  auto gems = Utils::Table::FindItems<DRItem>(IsGem);
  std::ranges::sort(gems, {}, [](const DRItem* gem) {
    return std::tuple(-gem->Quality, gem->Part, -gem->SkillId, gem->Id);
  });
  auto free = [&](const DRItem* gem) {
    // The cap also keeps the later cast to int32_t in range.
    return std::min(FreeGemCount(marks, gem->Id, held(gem->Id)), kMostCopies);
  };

  std::map<int32_t, int64_t> to_take;  // by gem type
  for (const DRItem* gem : gems) to_take[gem->GemType] += free(gem);
  for (auto& [type, count] : to_take) {
    const int32_t needed = GemsPerMerge(type);
    count = needed > 0 ? count - count % needed : 0;
  }
  IntMap materials;
  for (const DRItem* gem : gems) {
    // With 3 per merge and free copies of 5, 4 and 2 in sorted order, 11 are rounded down to 9,
    // and the gems give 5, 4 and 0.
    const int64_t taken = std::min(free(gem), to_take[gem->GemType]);
    to_take[gem->GemType] -= taken;
    if (taken > 0) materials.Set(gem->Id, int32_t(taken));
  }
  return materials;
}
