/*
 * Answers handbook questions from the last server answer, held in HandbookInfo, and sends the
 * requests that replace it. Start subscribes UpdateHaveEnmeys to HandbookInfo.Changed, which is
 * how Have_Enmeys follows each new answer. Star bonuses combine both sources: the answer says
 * which entries are active and how many stars they have, and the DRGuideList tables say what a
 * star is worth.
 */
#include "data/handbook/handbooks.h"

#include "data/core/ask_into.h"
#include "data/core/loads.h"
#include "data/player/red_dots.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "protocol/messages.h"
#include "tables/function_unlock_tables.h"
#include "util/collections.h"

using namespace proto::inventory;

namespace {

// Several rows can share a MainId. try_emplace keeps the one that comes first in the table and
// ignores the rest.
struct EntriesByMainId {
  std::map<int32_t, Row<DRGuideList>> first;
  EntriesByMainId() {
    for (const auto& entry : Utils::Table::LoadAll<DRGuideList>()) first.try_emplace(entry.MainId, &entry);
  }
};

}  // namespace

void Handbooks::Start() { HandbookInfo.Changed.Add(this, &Handbooks::UpdateHaveEnmeys); }

const std::map<int32_t, Row<DRGuideList>>& Handbooks::GuideListTableMap() {
  return Utils::Table::Cached<EntriesByMainId>().first;
}

// Every type other than Skill reads the monster book.
const Handbook& Handbooks::Book(HandbookType type) const {
  return type == HandbookType::Skill ? HandbookInfo->skill() : HandbookInfo->monster();
}

Shared<const HandbookUnit> Handbooks::UnitOf(const DRGuideList& entry) const {
  const HandbookUnit* unit = Find(Book(HandbookType(entry.Type)).list(), std::to_string(entry.Id));
  return unit ? HandbookInfo.Part(unit) : nullptr;
}

// Outdated entries have no row and are skipped.
void Handbooks::EachBonus(HandbookType type,
                          const std::function<void(const DRGuideList&, int32_t stars)>& use) const {
  // The unit's id arrives as text. The row must be loaded before it is tested, and a unit without
  // stars is skipped along with hidden and inactive ones.
  for (const auto& [key, unit] : InOrder(Book(type).list()))
    if (const auto row = Utils::Table::Load<DRGuideList>(engine::ParseOr0(unit.id()));
        row && row->IsShow && unit.active() && unit.star() != 0)
      use(*row, unit.star());
}

// Amounts add up per weapon and EffectType. An entry with EffectAmount 2 and 3 stars adds 6 to
// each weapon in its EffectTarget.
Handbooks::WeaponBonuses Handbooks::StarsOfWeapons() const {
  WeaponBonuses bonuses;
  EachBonus(HandbookType::Skill, [&](const DRGuideList& row, int32_t stars) {
    for (const int32_t weapon : row.EffectTarget)
      bonuses[weapon].Add(row.EffectType, row.EffectAmount * float(stars));
  });
  return bonuses;
}

// The weapon's own, or else that of every weapon.
float Handbooks::BonusOf(const WeaponBonuses& bonuses, int32_t weapon, int32_t passiveType) {
  // The fallback is chosen per weapon, not per type. Once a weapon has an entry of its own,
  // kEveryWeapon is not consulted, even for a type which that entry lacks.
  const IntFloatMap* entry = bonuses.Find(weapon);
  if (!entry) entry = bonuses.Find(kEveryWeapon);
  return entry ? entry->Get(passiveType) : 0;
}

Row<DRGuideReward> Handbooks::NextStarReward(HandbookType type) const {
  for (const DRGuideReward* reward : Utils::Table::Group(&DRGuideReward::Type, int32_t(type))) {
    // A reward that the answer doesn't mention counts as unclaimed, just like one marked false.
    const bool* claimed = Find(Book(type).star_reward(), reward->Require);
    if (!claimed || !*claimed) return reward;
  }
  return nullptr;
}

void Handbooks::UpdateHaveEnmeys(const HandBookList& info) {
  // Clearing first drops the ids that the battle added, so that only monsters with progress in
  // this answer remain.
  Have_Enmeys->clear();
  for (const auto& [key, entry] : InOrder(info.monster().list()))
    if (entry.progress() >= 1) Utils::Collections::ListAdd(*Have_Enmeys, engine::ParseOr0(entry.id()));
}

Task<bool> Handbooks::RepHandbookInfo(ReqHandbookAction request) {
  const bool answered = co_await AskInto({"rpc_handbook", request, true}, HandbookInfo);
  // This runs after the await, when HandbookInfo already holds the answer. Only activating and
  // claiming refresh the dot here.
  if (answered && (request.action() == HANDBOOK_ACTIVE || request.action() == HANDBOOK_REWARD))
    UpdateRedHot(RedDotType::Handbook);
  co_return answered;
}

Task<bool> Handbooks::RepHandbook(InventoryAction type, int32_t id, int32_t handbooltype, int32_t isDouble) {
  ReqHandbookAction request;
  request.set_action(type);
  // Without a positive id the action goes out alone, and handbooltype and isDouble are ignored.
  if (id > 0) {
    request.set_id(std::to_string(id));
    request.set_type(handbooltype);
    if (type == HANDBOOK_REWARD) request.set_extra(isDouble);
  }
  // The request is passed by value, as this local one is gone when the task is returned.
  return RepHandbookInfo(request);
}

Task<bool> Handbooks::Reload() {
  ReqHandbookAction request;
  request.set_action(HANDBOOK_GET);
  return LoadInto({"rpc_handbook", request}, HandbookInfo);
}
