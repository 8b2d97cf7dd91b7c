// The red dots of the handbook and its bonds. The argument is a HandbookType;
// without one, all pages are asked.
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "tables/function_unlock_tables.h"

namespace {

using Const::TableDefine::HandbookExType;
using Const::TableDefine::HandbookType;
using Utils::Table::Load;

// An argument below 1 asks for every page.
bool Asks(int32_t argument, HandbookType page) { return argument < 1 || HandbookType(argument) == page; }

// Two things count: enough stars for the next star reward, or an entry with progress that is not
// yet active. Without a next reward only the entries matter.
bool HandbookIsReceive(HandbookType type) {
  const auto& book = Global<Handbooks>().Book(type);
  const auto goal = Global<Handbooks>().NextStarReward(type);
  if (goal && book.star() >= goal->Require) return true;
  return std::ranges::any_of(book.list(), [](const auto& entry) {
    if (entry.second.active() || entry.second.progress() < 1) return false;
    const auto row = Load<DRGuideList>(engine::ParseOr0(entry.second.sub_id()));
    // An entry whose row is missing or hidden lights no dot.
    return row && row->IsShow;
  });
}

// Answers for the Skill and Monster pages only; an argument for Hero or Equip gives false here and
// is BondRedDot's matter.
bool HandbookRedDot(int32_t type) {
  for (HandbookType book : {HandbookType::Skill, HandbookType::Monster})
    if (Asks(type, book) && HandbookIsReceive(book)) return true;
  return false;
}

bool BondRedDot(int32_t type) {
  const auto& bonds = Global<Bonds>();
  // The bond level reward belongs to the Hero page, so an Equip argument skips it.
  if (Asks(type, HandbookType::Hero) && bonds.bondDatas->status() == Bonds::kLevelRewardClaimable)
    return true;
  return std::ranges::any_of(bonds.bondDatas->datas(), [&](const auto& bond) {
    if (!bonds.CanClaim(bond.first)) return false;
    const auto row = Load<DRGuideListEx>(bond.first);
    if (!row || !row->IsShow || !Bonds::IsOpen(HandbookExType(row->SubType))) return false;
    // Relies on the order of HandbookExType: values up to HeroBond go to the Hero page, all higher
    // ones to Equip. A new value must be placed on the right side of HeroBond.
    const bool of_heroes = HandbookExType(row->SubType) <= HandbookExType::HeroBond;
    return Asks(type, of_heroes ? HandbookType::Hero : HandbookType::Equip);
  });
}

}  // namespace

RED_DOT_RULES({RedDotType::Handbook, HandbookRedDot, RedDotRule::Function::HandBook},
              {RedDotType::Bond, BondRedDot, RedDotRule::Function::HandBook});
