/*
 * Turns queued requests into pooled drops, advances them and takes them back. DropUpdate feeds the
 * queue through CreateDrop, which checks the item, finds its template and lets Create fetch an
 * object. LateUpdate then steps what is in live_, and DeleteDrop returns a drop to its pool.
 * count_ holds the drops really on the field, while live_ may keep ended entries until LateUpdate
 * clears them. Saved drops come back through the same queue.
 */
#include "battle/drops/drop_item_manager.h"

#include "battle/battle.h"
#include "battle/units/hero.h"
#include "battle/waves/field_events.h"
#include "framework/enumerations/items.h"
#include "framework/enumerations/levels.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "util/random.h"

REGISTER(DropItemManager);

using Const::TableDefine::ItemType;

namespace {

// Refused requests count as well, so 12 waiting requests take three updates: 5, 5 and 2.
constexpr int kCreationsPerFrame = 5;

// Every other item type, gems apart, is a normal item.
constexpr std::pair<ItemType, engine::Prefab DropItemManager::*> kTemplates[] = {
    {ItemType::Gold, &DropItemManager::goldPrefab},
    {ItemType::HpBottle, &DropItemManager::bottleHpPrefab},
    {ItemType::Magnet, &DropItemManager::magnetPrefab},
    {ItemType::Bomb, &DropItemManager::BombPrefab},
    {ItemType::BoxWeapon, &DropItemManager::treasureChestPrefab},
    {ItemType::BoxGold, &DropItemManager::treasureChestGoldPrefab},
    {ItemType::BoxDiamond, &DropItemManager::treasureChestDiamondPrefab},
    {ItemType::PetBox_Fight, &DropItemManager::treasureChestPetPrefab},
    {ItemType::WeaponbBox_Fight, &DropItemManager::treasureChestWeaponPrefab},
    {ItemType::Adrenaline, &DropItemManager::AdrenalinePrefab},
    {ItemType::KnifeExp, &DropItemManager::knifeExpPrefab},
    {ItemType::ItemSkill_Fight, &DropItemManager::skillItemPrefab},
};

// With so many drops on the field, only this percentage of new gems appears.
struct GemThinning {
  size_t drops;
  int32_t percent;
};
// Sorted from the highest count down, because RoomForGem stops at the first step reached. With 460
// drops it passes 500, stops at 450 and lets 33 percent through; below 400 every gem appears.
constexpr GemThinning kGemThinning[] = {{500, 0}, {450, 33}, {400, 50}};

}  // namespace

void DropItemManager::DropUpdate() {
  for (int i = 0; i < kCreationsPerFrame && !waitCreates_.empty(); ++i) {
    // A copy, since pop_front destroys the original.
    const DropParam request = waitCreates_.front();
    waitCreates_.pop_front();
    // A timed drop that never appears must not keep its place under the shared cap.
    if (!CreateDrop(request) && request.dropType == BattleDropType::AutoSpawnNature)
      InBattle<FieldEvents>().SubNatureItemAmount();
  }
}

bool DropItemManager::CreateDrop(const DropParam& request) {
  const auto item = Utils::Table::Load<DRItem>(request.id);
  if (!item || !MayAppear(*item)) return false;
  const Prefab* from = TemplateOf(*item);
  return from && Create(*from, item, request);
}

bool DropItemManager::MayAppear(const DRItem& item) const {
  // The guild's fight pays none, and a hero's trial only once. Chests of gold are empty where it may be lost.
  if (ItemType(item.Type) == ItemType::Gold)
    return !TheBattle().IsGuildMode() && TheBattle().levelType != Battle::LevelType::Challenge;
  if (ItemType(item.Type) == ItemType::BoxGold) return !TheBattle().Level->CoinBoxGear.empty();
  return ItemType(item.Type) != ItemType::GemExp || RoomForGem();
}

bool DropItemManager::RoomForGem() const {
  // Gems appear only in fights that level up by experience.
  if (TheBattle().fightLvUpType != FightLevUpType::Exp) return false;
  for (const GemThinning& step : kGemThinning)
    if (Count() >= step.drops) return Utils::Probability(step.percent, 100);
  return true;
}

const engine::Prefab* DropItemManager::TemplateOf(const DRItem& item) const {
  if (ItemType(item.Type) == ItemType::GemExp) {
    // The cast turns a negative index into a huge one, so a single comparison covers both ends.
    const bool listed = size_t(item.ImgIndex) < expGemPrefabs.size();
    if (listed && expGemPrefabs[item.ImgIndex]) return &expGemPrefabs[item.ImgIndex];
    LogError(engine::Format(
        "GetExpGemObject {0} {1} {2}no",
        {std::to_string(item.ImgIndex), listed ? "True" : "False", std::to_string(expGemPrefabs.size())}));
    return nullptr;
  }
  for (const auto& [type, field] : kTemplates)
    if (ItemType(item.Type) == type) return &(this->*field);
  return &normalItemPrefab;
}

DropBase* DropItemManager::Create(const Prefab& from, Row<DRItem> item, const DropParam& request) {
  if (!from) return nullptr;
  // Pools are kept per template and not per item, so all items that fall back to normalItemPrefab
  // share one.
  auto& pool = pools_[from.root.get()];
  if (!pool) {
    if (!idle_) idle_ = Object::New("Idle", &object(), false);
    pool = ClientEntry::GameObjectPool()->CreatePool(from.New(idle_.Get(), false), idle_.Get());
  }
  DropBase& drop = pool->Get(object()).Get<DropBase>();
  drop.pool_ = pool.get();
  drop.object().SetLocalPosition(request.position);
  // Listed and counted before SetData, because Init may end the drop at once and DeleteDrop then
  // lowers count_. The drop is still returned in that case, so DropUpdate does not release its
  // place under the cap a second time.
  live_.push_back(drop);
  ++count_;
  drop.SetData(item, request.dropType, request.param);
  // Has to follow SetData, which clears isPick. A saved drop that was on its way to the hero is
  // picked anew and starts its pop from the saved position.
  if (request.picked && TheBattle().controlHero) drop.Pick(TheBattle().controlHero->object());
  return &drop;
}

void DropItemManager::DeleteDrop(DropBase& drop) {
  // The exchange marks the drop as pooled and finds out whether it already was, so a repeated call
  // neither lowers count_ nor pushes the object twice.
  if (std::exchange(drop.state_, DropBase::State::Pooled) == DropBase::State::Pooled) return;
  --count_;
  drop.pool_->Push(drop.object());
}

// Drops that are still popping or flying take effect immediately, without finishing their way.
void DropItemManager::FinishPicks() {
  for (DropBase* drop : All())
    if (drop->isPick) drop->PickEvent();
}

std::vector<DropBase*> DropItemManager::All() const {
  std::vector<DropBase*> all;
  for (const LifeRef<DropBase>& drop : live_)
    if (drop) all.push_back(drop.Get());
  return all;
}

void DropItemManager::Gather() {
  // Requests still waiting are saved along with the drops on the field, as both have the same
  // form.
  lying_.assign(waitCreates_.begin(), waitCreates_.end());
  for (const DropBase* drop : All())
    lying_.push_back(
        {drop->table->Id, drop->object().LocalPosition(), drop->dropType, drop->Param, drop->isPick});
}

// Only queues them; the drops reappear over the following calls of DropUpdate.
void DropItemManager::Restored() { waitCreates_.insert(waitCreates_.end(), lying_.begin(), lying_.end()); }

void DropItemManager::LateUpdate() {
  const float seconds = Now().step;
  if (seconds == 0) return;  // or a bomb would go off behind the pause page
  // What flies to a fallen hero waits until he is up again, or would be lost.
  if (const auto battle = Battle::Instance(); battle && battle->GameOver && !battle->Settlement) return;
  // An index instead of iterators, because a step that leads to Create would grow live_ and could
  // move its storage.
  for (size_t i = 0; i < live_.size(); ++i)
    if (DropBase* drop = live_[i].Get()) drop->Step(seconds);
  // Runs after the loop so that no entry shifts under the index. Three entries with a count_ of 2
  // mean that one has ended; equal numbers save the pass.
  if (live_.size() > count_) std::erase_if(live_, [](const LifeRef<DropBase>& drop) { return !drop; });
}
