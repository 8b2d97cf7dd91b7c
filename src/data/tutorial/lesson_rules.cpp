/*
 * Looks up a lesson's rule in kRules and answers from the state of the shop and the target pages.
 * A lesson without a row is neither needless nor held back, so only the exceptions need one.
 */
#include "data/tutorial/lesson_rules.h"

#include "data/shop/shop.h"
#include "data/tasks/target_tasks.h"
#include "shop.pb.h"
#include "tables/shop_tables.h"
#include "util/contains.h"

namespace {

using Const::TableDefine::StoreType;

// Each type used here must have a row in the shop table, as the result of First is dereferenced.
const DRShop& PoolRow(StoreType type) { return *Utils::Table::First(&DRShop::Type, int32_t(type)); }
// If the shop returns no pool, that counts as not drawn, so the lesson stays due.
template <StoreType type>
bool HasDrawn() {
  const auto pool = Global<Shop>().Pool(PoolRow(type));
  return pool && pool->total_count() > 0;
}
template <StoreType type>
bool HasTicket() {
  return Global<Shop>().HasTickets(PoolRow(type), 1);
}

// It can be claimed without the tutorial, and it expires.
bool GiftIsGone() {
  const auto& pages = Global<TargetPages>();
  return !pages.HasGift(kRoleTargetPage) || !pages.HasSomethingLeft(kRoleTargetPage);
}

bool Always() { return true; }

constexpr struct LessonRule {
  int32_t lesson;
  bool (*needless)(), (*possible)();
} kRules[] = {
    {302, HasDrawn<StoreType::NormalSupplyBox>, HasTicket<StoreType::NormalSupplyBox>},
    {702, HasDrawn<StoreType::RoleRecruit>, HasTicket<StoreType::RoleRecruit>},
    {1202, GiftIsGone, Always},
};

const LessonRule* RuleOf(int32_t lesson) { return FindIn(kRules, lesson, &LessonRule::lesson); }

}  // namespace

bool IsLessonNeedless(int32_t lesson) {
  const LessonRule* rule = RuleOf(lesson);
  return rule && rule->needless();
}

bool IsLessonPossible(int32_t lesson) {
  const LessonRule* rule = RuleOf(lesson);
  return !rule || rule->possible();
}
