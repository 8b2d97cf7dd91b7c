#pragma once
// Turns queued requests into drops, at most five a frame, with one pool for each template. It also steps
// the drops on the field, after all other updates.
#include <deque>
#include <map>

#include "battle/core/lasting.h"
#include "battle/drops/drop_base.h"
#include "engine/assets/template.h"
#include "framework/objects/game_object_pool.h"

struct DropParam {
  int32_t id = 0;  // row of the table Item
  Vec2 position;
  BattleDropType dropType = BattleDropType::Unkonw;
  int32_t param = 0;
  bool picked = false;  // it is on its way to the hero
  DESCRIBE(id, position, dropType, param, picked)
};

class DropItemManager : public GameComponent, public Lasting {
 public:
  using Prefab = engine::Prefab;
  Prefab goldPrefab, magnetPrefab, BombPrefab, bottleHpPrefab, normalItemPrefab, AdrenalinePrefab;
  Prefab knifeExpPrefab, skillItemPrefab;
  Prefab treasureChestPrefab, treasureChestGoldPrefab, treasureChestDiamondPrefab;
  Prefab treasureChestBrokenPrefab, treasureChestPetPrefab, treasureChestWeaponPrefab;
  std::vector<Prefab> expGemPrefabs;  // by Item.ImgIndex

  void AddDrop(const DropParam& request) { waitCreates_.push_back(request); }
  void DropUpdate();
  // Creates a drop at once from a given template. Returns null when there is no template.
  DropBase* Create(const Prefab& from, Row<DRItem> item, const DropParam& request);
  void FinishPicks();               // what is on its way to the hero reaches him at once
  void DeleteDrop(DropBase& drop);  // back into its pool; a drop that is there already is ignored

  size_t Count() const { return count_; }  // on the field
  std::vector<DropBase*> All() const;

  DESCRIBE(goldPrefab, magnetPrefab, BombPrefab, bottleHpPrefab, normalItemPrefab, AdrenalinePrefab,
           knifeExpPrefab, skillItemPrefab, treasureChestPrefab, treasureChestGoldPrefab,
           treasureChestDiamondPrefab, treasureChestBrokenPrefab, treasureChestPetPrefab,
           treasureChestWeaponPrefab, expGemPrefabs)
  LASTS(lying_)

 private:
  void Gather() override;
  void Restored() override;
  void LateUpdate() override;
  bool CreateDrop(const DropParam& request);
  const Prefab* TemplateOf(const DRItem& item) const;
  bool MayAppear(const DRItem& item) const;
  bool RoomForGem() const;

  std::deque<DropParam> waitCreates_;
  std::vector<DropParam> lying_;  // for the save: what has not reached the hero
  std::map<const Object*, Own<GameObjectPoolComponent::Pool>> pools_;  // by template
  Ref<Object> idle_;                                                   // parent of the pooled ones
  std::vector<LifeRef<DropBase>> live_;
  size_t count_ = 0;
};
