/*
 * Picks one of two candidate lists by the player's best time, strikes out what he has no need to
 * try, and draws from the rest.
 */
#include "battle/choices/try_equipment.h"

#include "data/equipment/equipment.h"
#include "data/levels/levels.h"
#include "tables/equipment_tables.h"
#include "user.pb.h"
#include "util/random.h"

namespace {

constexpr int32_t kVeteranTime = 480;  // seconds

bool CheckTryWeaponShow(Row<DREquipment> candidate) {
  // An id without a row is dropped too. The candidate's own quality plays no part.
  return candidate && std::ranges::none_of(Global<Equipment>().EquipList(), [&](const EquipPtr& owned) {
           return owned->Table->Group == candidate->Group &&
                  owned->Table->QualityLevel >= int32_t(Const::TableDefine::QualityLevel::Purple);
         });
}

}  // namespace

int32_t GetTryEquipWeapon(const IntList& veterans, const IntList& beginners) {
  const auto best_time = Global<Levels>().LevelInfo->level_last();
  if (best_time <= 0) return 0;
  // A time of 480 selects the veterans, 479 the beginners. The list is copied because the next
  // step erases from it.
  IntList candidates = best_time >= kVeteranTime ? veterans : beginners;
  std::erase_if(candidates,
                [](int32_t id) { return !CheckTryWeaponShow(Utils::Table::Load<DREquipment>(id)); });
  return Utils::RandomList(candidates);
}
