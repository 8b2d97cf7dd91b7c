#pragma once
// The two handbooks, of weapon skills and of monsters. An entry is discovered in battle, earns stars with use
// or kills, and gives its bonus once the player has activated it.
#include <functional>
#include <map>

#include "data/core/held.h"
#include "engine/core/ordered_map.h"
#include "framework/enumerations/items.h"
#include "util/table.h"

struct DRGuideList;
struct DRGuideReward;
namespace proto::inventory {
enum InventoryAction : int;
class Handbook;
class HandBookList;
class HandbookUnit;
class ReqHandbookAction;
}  // namespace proto::inventory

class Handbooks : public Feature {
 public:
  Held<proto::inventory::HandBookList> HandbookInfo;
  // The DRGuideList ids of the monsters met. The battle adds to it; each answer rebuilds it.
  PerLogin<IntList> Have_Enmeys;

  using HandbookType = Const::TableDefine::HandbookType;
  const proto::inventory::Handbook& Book(HandbookType type) const;  // valid until the next answer
  Shared<const proto::inventory::HandbookUnit> UnitOf(const DRGuideList& entry) const;  // null: unlisted
  // Calls `use` for each activated entry whose stars give a bonus.
  void EachBonus(HandbookType type, const std::function<void(const DRGuideList&, int32_t stars)>& use) const;
  // What stars add to weapons: weapon id or kEveryWeapon → PassiveType → percent.
  static constexpr int32_t kEveryWeapon = -1;
  using WeaponBonuses = engine::OrderedMap<int32_t, IntFloatMap>;
  WeaponBonuses StarsOfWeapons() const;
  static float BonusOf(const WeaponBonuses& bonuses, int32_t weapon, int32_t passiveType);
  Row<DRGuideReward> NextStarReward(HandbookType type) const;             // null when all are claimed
  static const std::map<int32_t, Row<DRGuideList>>& GuideListTableMap();  // MainId → its first entry

  // These return false after a failure.
  Task<bool> RepHandbookInfo(proto::inventory::ReqHandbookAction request);
  // `id` is an entry's sub id or a DRGuideReward; `isDouble` is 1 for a reward after a video.
  Task<bool> RepHandbook(proto::inventory::InventoryAction type, int32_t id = 0, int32_t handbooltype = 0,
                         int32_t isDouble = 0);
  Task<bool> Reload();

  void Start() override;

 private:
  void UpdateHaveEnmeys(const proto::inventory::HandBookList& info);
};
