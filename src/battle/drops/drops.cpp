/*
 * Turns loot, either rolled already or a single item, into requests for the drop manager, and
 * keeps the list of breakable chests. BoxDropItem rolls a table row and hands the result to the
 * scattering DropItem. Nothing appears on the field during these calls, so the returned number
 * counts requests.
 */
#include "battle/drops/drops.h"

#include "battle/drops/drop_item_manager.h"
#include "battle/scene/battle_cheats.h"
#include "battle/units/hero.h"
#include "data/player/drop_tables.h"
#include "util/collections.h"

namespace {

// Each further entry of a list is scattered one unit wider, each further piece of an entry this much.
constexpr float kScatterPerPiece = 0.25f;
constexpr float kMaxScatter = 1.5f;

}  // namespace

int32_t Drops::DropItem(std::span<const ItemCount> rolled, Vec2 pos, BattleDropType type) {
  const int32_t percent = InBattle<BattleCheats>().GM_DropModifyValue;
  // One roll decides for the whole list: it drops complete or not at all.
  if (percent < 100 && !Utils::Probability(percent, 100)) return 0;
  int32_t pieces = 0;
  for (size_t entry = 0; entry < rolled.size(); ++entry) {
    for (int32_t piece = 0; piece < rolled[entry].Count; ++piece) {
      // The third piece of the second entry gets 1 + 0.25 * 2 = 1.5, which is the cap; from the
      // third entry on, every piece gets 1.5.
      const float radius = std::min(float(entry) + kScatterPerPiece * float(piece), kMaxScatter);
      TheBattle().dropItemMng->AddDrop({rolled[entry].Item, Utils::RandomCirclePos(radius, pos), type});
      ++pieces;
    }
  }
  return pieces;
}

void Drops::DropItem(int32_t item, Vec2 pos, BattleDropType type, int32_t param) {
  if (item > 0) TheBattle().dropItemMng->AddDrop({item, pos, type, param});
}

void Drops::BoxDropItem(int32_t drop, Vec2 pos) {
  DropItem(ProcessDropData(drop), pos, BattleDropType::Broken);
}

void Drops::AddDropItemArrow(Object& target, ArrowIconType type) {
  TheBattle().OnDropItemArrowAddEvent.Raise(&target, type);
}

void Drops::AddBrokenItem(DropBase* chest) { Utils::Collections::ListAdd(brokenItems, chest); }
void Drops::DeleteBrokenItem(DropBase* chest) { Utils::Collections::ListRemove(brokenItems, chest); }

DropBase* Drops::GetBrokenItem(float distance) const {
  if (distance == 0) return Utils::RandomList(brokenItems).Get();
  const Vec2 hero = TheBattle().controlHero->object().Position();
  // The order of the list decides, not the distance. References to chests that are gone are
  // skipped.
  for (const LifeRef<DropBase>& chest : brokenItems)
    if (chest && (chest->object().Position() - hero).LengthSquared() <= distance * distance)
      return chest.Get();
  return nullptr;
}
