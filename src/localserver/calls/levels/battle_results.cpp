/*
 * Holds what a client reports of a battle against the game tables and cuts it to what they allow.
 * CheckBattleResult comes first: it refuses negative numbers and cuts the kill counts in place.
 * FallenIn sums those cut counts, and PickupsOf uses the sum to cap gold and other drops, so its
 * caps rely on that order. The list of items that can drop at all is built from the enemy, level
 * and wave tables and held as application state.
 */
#include "localserver/calls/levels/battle_results.h"

#include <map>

#include "data/levels/level_rules.h"
#include "data/shop/draw_pools.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/enumerations/battle.h"
#include "framework/enumerations/items.h"
#include "localserver/checks.h"
#include "protocol/int_map.h"
#include "tables/enemy_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"
#include "user.pb.h"

namespace localserver {
namespace {

using Const::TableDefine::ActorType;
using Const::TableDefine::ItemType;
using proto::user::ArgLevelSettle;

// Of one wave, with all who are summoned in it.
constexpr int64_t kMostEnemies = 400, kMostBosses = 10;

// An id without a row in the enemy table counts as an ordinary enemy.
bool IsBoss(const std::string& id) {
  const auto enemy = Utils::Table::Load<DREnemy>(engine::ParseOr0(id));
  const auto type = enemy ? ActorType(enemy->EnemyCategory) : ActorType::Invalid;
  return type == ActorType::EnemyBoss || type == ActorType::EnemyEliteEx;
}

// What can be picked up in a battle, by the tables: what enemies drop, what appears before the wall, and what
// the crates there hold.
struct Loot {
  // Gold is entered from the start, so that PickupsOf never refuses it as unknown. Its number here
  // does not matter, because MostGold sets the cap.
  std::map<int32_t, int64_t> items{{Const::GoldID, 1}};  // → the most that one drop brings
  Loot() {
    for (const DREnemy& enemy : Utils::Table::LoadAll<DREnemy>()) AddDrops(enemy.Drop);
    for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>())
      for (auto* boxes : {&level.InitialBox, &level.InitialBox1})
        for (const int32_t box : *boxes) AddItem(box, 1);
    for (const DRWaves& wave : Utils::Table::LoadAll<DRWaves>()) {
      for (auto* drops : {&wave.NormalEnemyDrops, &wave.EliteEnemyDrops, &wave.BOSSDrops}) AddDrops(*drops);
      for (const FieldDrop& drop : ReadParts<FieldDrop>(wave, &DRWaves::NatureDrops)) AddDrops({drop.Id});
    }
  }
  void AddDrops(const IntList& drops) {
    for (const int32_t drop : drops)
      for (const DrawTier& tier : TiersOf(drop))
        for (const DrawTier::Line& line : tier.lines) AddItem(line.item, line.count);
  }
  void AddItem(int32_t id, int64_t pieces) {
    const auto item = Utils::Table::Load<DRItem>(id);
    if (!item) return;
    // An item that points to another is booked under that other id, as this is what the player
    // receives. Three pieces with Value 50 that point to gold make an entry of at least 150. New
    // entries start at 0, so the maximum below works for them, too.
    const auto [entry, isNew] = items.try_emplace(item->ItemPointing > 0 ? item->ItemPointing : id);
    entry->second = std::max(entry->second, pieces * item->Value);
    // Only a new entry is opened, which ends the recursion when crates hold each other.
    if (isNew && ItemType(item->Type) == ItemType::PetBox_Fight) AddDrops({item->DropId});
  }
};

// More gold than this is in no battle: some from everyone, the level's prize wheel several times, and what
// cards and helpers give.
int64_t MostGold(const DRLevel& level, const ArgLevelSettle& result) {
  constexpr int64_t kFromAnEnemy = 30, kWheels = 15, kOtherwise = 10'000;
  int64_t wheel = 0;
  for (const BoxGear& gear : ReadParts<BoxGear>(level, &DRLevel::CoinBoxGear))
    wheel += int64_t(gear.Slots) * gear.Count;
  // With 100 fallen enemies and a wheel sum of 200, this is 10,000 + 3,000 + 3,000 = 16,000.
  return kOtherwise + kFromAnEnemy * FallenIn(result).enemies + kWheels * wheel;
}

// Everyone may leave a drop, and some lie on the field.
int64_t MostDrops(const ArgLevelSettle& result) {
  constexpr int64_t kOnTheField = 200;
  return kOnTheField + FallenIn(result).enemies;
}

}  // namespace

void CheckBattleResult(const DRLevel& level, ArgLevelSettle& result) {
  // The steps after this cut only from above, so a negative number has to be stopped here.
  for (const int64_t number :
       std::initializer_list<int64_t>{result.level_turn(), result.level_kill(), result.level_rate(),
                                      result.level_last(), result.level_boss(), result.boss_kill(),
                                      result.damage(), result.blood(), result.star(), result.stageid()})
    Require(number >= 0);
  // A tower run covers several floors: stageid 5 with 10 waves each allows 50 waves, thus 20,000
  // enemies and 500 bosses.
  const int64_t floors = Utils::Game::TypeOf(level) == LevelType::Tower ? result.stageid() : 1;
  const int64_t waves = floors * std::ssize(level.EnemyWaves);
  int64_t enemies = waves * kMostEnemies, bosses = waves * kMostBosses;
  result.set_level_kill(int32_t(std::min<int64_t>(result.level_kill(), enemies)));
  result.set_boss_kill(int32_t(std::min<int64_t>(result.boss_kill(), bosses)));
  for (auto& [id, kills] : *result.mutable_battle_detail()->mutable_monster()) {
    Require(kills >= 0);
    // All ids of a kind share one allowance. With 400 left, reports of 300 and 200 count as 300
    // and 100.
    int64_t& left = IsBoss(id) ? bosses : enemies;
    kills = int32_t(std::min<int64_t>(kills, left));
    left -= kills;
  }
}

Fallen FallenIn(const ArgLevelSettle& result) {
  Fallen fallen;
  for (const auto& [id, kills] : result.battle_detail().monster()) {
    fallen.enemies += kills;
    if (IsBoss(id)) fallen.bosses += kills;
  }
  // The guild's fight reports no details.
  return fallen.enemies > 0 ? fallen : Fallen{result.level_kill(), result.boss_kill()};
}

IntMap PickupsOf(const DRLevel& level, const ArgLevelSettle& result) {
  const auto& loot = engine::App::State<Loot>().items;
  IntMap reported = ToIntMap(result.drop_item()), pickups;
  for (const int32_t id : result.drop_equip()) reported.Add(id, 1);
  for (const auto& [id, count] : reported) {
    const auto drop = loot.find(id);
    // An item that no table lets drop refuses the whole result, while too many of a known one are
    // only cut.
    Require(count >= 0 && drop != loot.end());
    // If the best drop brings 2 pieces and 100 enemies fell, up to 2 * 300 = 600 are counted.
    const int64_t most = id == Const::GoldID ? MostGold(level, result) : drop->second * MostDrops(result);
    if (const int64_t counted = std::min<int64_t>(count, most)) pickups.Set(id, int32_t(counted));
  }
  return pickups;
}

}  // namespace localserver
