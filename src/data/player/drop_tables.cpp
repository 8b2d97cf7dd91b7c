/*
 * Rolls rows of the drop table into a flat list of items. ProcessDropData makes a fresh Roll for
 * each repetition that the row asks for; Roll::Once either picks another drop by weight and goes
 * down into it, or draws items and appends them to the caller's list. Random numbers come from the
 * generator passed in, except in AnalysisGuarantee, which uses the one named show.
 */
#include "data/player/drop_tables.h"

#include "data/shop/draw_pools.h"
#include "framework/base.h"
#include "framework/enumerations/battle.h"
#include "tables/constant_tables.h"
#include "tables/patterns.h"
#include "util/table.h"

using Const::TableDefine::DropType;

namespace {

constexpr int kMostChoices = 10;  // for one roll: drops may name each other in a circle

bool Valid(const DropEntry& entry) { return entry.Item > 0 && entry.Count > 0; }

// Parsed once for each row: a battle rolls at every kill.
class ParsedEntries {
 public:
  const std::vector<DropEntry>& Of(const DRDrop& drop) {
    // The key is the row's address, so an entry holds only while the loaded table stays in place.
    // References handed out survive later insertions, since unordered_map doesn't move its
    // elements.
    const auto [entry, is_new] = rows_.try_emplace(&drop);
    if (is_new) entry->second = ReadParts<DropEntry>(drop, &DRDrop::DropWeight);
    return entry->second;
  }

 private:
  std::unordered_map<const DRDrop*, std::vector<DropEntry>> rows_;
};

class Roll {
 public:
  Roll(engine::Random& from, std::vector<ItemCount>& to) : from_(from), to_(to) {}

  void Once(const DRDrop& drop) {
    if (drop.DropIDWeight.empty()) return DrawItems(drop);
    // Counts picks over the whole roll, not depth: a picked drop with Count 3 that picks again
    // uses three more of the ten. Past the limit this branch yields nothing, but items already
    // drawn stay.
    if (++choices_ > kMostChoices) return LogError("掉落表循环嵌套次数过多");
    const auto choices = ReadParts<DropChoice>(drop, &DRDrop::DropIDWeight);
    const DropChoice* chosen = PickByWeight(from_, choices, &DropChoice::Weight);
    const auto next = chosen ? Utils::Table::Load<DRDrop>(chosen->Drop) : Row<DRDrop>();
    for (int i = 0; next && i < next->Count; ++i) Once(*next);
  }

 private:
  void DrawItems(const DRDrop& drop) {
    if (drop.DropWeight.empty() && !drop.DropIDWeight1.empty()) {  // filled by rule
      if (const auto one = DrawFrom(drop.Id, from_)) to_.push_back(*one);
      return;
    }
    const auto& entries = Utils::Table::Cached<ParsedEntries>().Of(drop);
    switch (DropType(drop.DropType)) {
      case DropType::MustFall:
        for (auto& entry : entries)
          if (entry.Item > 0 || entry.Count > 0) Take(entry);
        break;
      case DropType::RandomOne:
        // An entry without item or count can still win, and then nothing drops: that is how a
        // table expresses a blank.
        if (auto* one = PickByWeight(from_, entries, &DropEntry::Weight); one && Valid(*one)) Take(*one);
        break;
      case DropType::RandomAlone:
        // Each entry has its own chance out of 100, so one roll may yield several items or none.
        // Chance comes before validity; swapping them could shift the random sequence.
        for (auto& entry : entries)
          if (Utils::Probability(entry.Weight, 100, from_) && Valid(entry)) Take(entry);
        break;
      case DropType::EndlessShopSoul:
        break;
    }
  }
  void Take(const DropEntry& entry) { to_.push_back({entry.Item, entry.Count}); }

  engine::Random& from_;
  std::vector<ItemCount>& to_;
  int choices_ = 0;
};

}  // namespace

std::vector<ItemCount> ProcessDropData(int32_t id, engine::Random& from) {
  std::vector<ItemCount> items;
  const auto drop = Utils::Table::Load<DRDrop>(id);
  for (int i = 0; drop && i < drop->Count; ++i) Roll(from, items).Once(*drop);
  return items;
}
std::vector<ItemCount> ProcessDropList(const IntList& drops, engine::Random& from) {
  std::vector<ItemCount> all;
  for (int32_t drop : drops) {
    const auto items = ProcessDropData(drop, from);
    all.insert(all.end(), items.begin(), items.end());
  }
  return all;
}

int32_t AnalysisGuarantee(int32_t id) {
  auto& from = App::Current().show;
  auto choose = [&](Row<DRDrop> drop) {
    const auto choices =
        drop ? ReadParts<DropChoice>(*drop, &DRDrop::DropIDWeight) : std::vector<DropChoice>();
    const DropChoice* chosen = PickByWeight(from, choices, &DropChoice::Weight);
    return chosen ? chosen->Drop : 0;
  };
  const auto drop = Utils::Table::Load<DRDrop>(choose(Utils::Table::Load<DRDrop>(id)));
  if (!drop || drop->DropWeight.empty()) return choose(drop);
  const auto entries = ReadParts<DropEntry>(*drop, &DRDrop::DropWeight);
  const DropEntry* chosen = PickByWeight(from, entries, &DropEntry::Count);  // by how much there is of it
  return chosen ? chosen->Item : 0;
}
