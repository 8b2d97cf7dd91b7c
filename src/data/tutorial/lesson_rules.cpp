#include "data/tutorial/lesson_rules.h"

#include "data/equipment/equipment.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/main/chapter_chests.h"
#include "data/main/main_line.h"
#include "data/player/price.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/talents/talents.h"
#include "data/tasks/target_tasks.h"
#include "data/tasks/tasks.h"
#include "data/walls/wall_lords.h"
#include "data/walls/wall_rules.h"
#include "data/walls/walls.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "shop.pb.h"
#include "tables/accessory_tables.h"
#include "tables/shop_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/contains.h"
#include "util/time_help.h"
#include "wall.pb.h"

namespace {

using Const::TableDefine::StoreType;

constexpr int32_t kFirstGoal = 6001;

bool HasEmptiedTheChests() { return IsAllReceive(1); }

bool HasClaimedAGoal() {
  const auto goal = CurrentMainLineTask();
  return goal && goal->Id != kFirstGoal;
}
bool HasReachedAGoal() {
  return Global<Tasks>().MainlineTaskInfo->node().state() == proto::task::TaskFinished;
}

bool HasEnergy() {
  return Global<Wallet>().GetItemCount(Const::EnergyID) >=
         Utils::Game::GetLevelCostEnergy(Global<Levels>().Levelid());
}

template <class Test>
bool AnyHero(Test test) {
  return std::ranges::any_of(Global<Heroes>().RoleInfo->list(),
                             [&](const auto& hero) { return hero.second.active() && test(hero.second); });
}
bool HasRaisedAHero() {
  return AnyHero([](const auto& hero) { return hero.level() > 1; });
}
bool CanRaiseAHero() {
  return AnyHero([](const auto& hero) { return RoleUpRedDot(&hero); });
}

bool HasRaisedAPiece() {
  return std::ranges::any_of(Global<Equipment>().GetWearAllEquipData(),
                             [](const EquipPtr& piece) { return piece->Level > 1; });
}
bool CanRaiseAPiece() {
  return std::ranges::any_of(Global<Equipment>().GetWearAllEquipData(), &EquipModel::CanLevelUp);
}

int32_t WallLevel() { return Global<Walls>().wallModel->WallInfo->level(); }
bool HasRaisedTheWall() { return WallLevel() > 1; }
bool CanRaiseTheWall() {
  const auto price = WallLevelUpPrice(WallLevel());
  return price && CanPay(*price);
}

bool HasRaisedTheLord() {
  const auto lord = Global<WallLords>().GetBattleWallLord();
  return lord && lord->classlevel() > 1;
}
bool CanRaiseTheLord() {
  const auto lord = Global<WallLords>().GetBattleWallLord();
  return lord && Global<WallLords>().CanRaise(*Utils::Table::Load<DRCityLord>(lord->id()));
}

bool HasLearned() { return Global<Talents>().EvolveInfo->commons() > 0; }
bool CanLearn() {
  return std::ranges::any_of(Utils::Table::LoadAll<DREvolved>(), [](const DREvolved& talent) {
    return Global<Talents>().CanBuy(talent, TalentPurchase::WithGold);
  });
}

const DRShop& PoolRow(StoreType type) { return *Utils::Table::Group(&DRShop::Type, int32_t(type)).front(); }
template <StoreType type>
bool HasDrawn() {
  const auto pool = Global<Shop>().Pool(PoolRow(type));
  return pool && pool->total_count() > 0;
}
template <StoreType type>
bool HasTicket() {
  return Global<Shop>().HasTickets(PoolRow(type), 1);
}

bool PatrolHasLoot() {
  using namespace Utils::TimeHelp;
  return CurTime() - Global<Levels>().LevelInfo->patrol_last() >= hour;
}

// It can be claimed without the tutorial, and it expires.
bool GiftIsGone() {
  const auto& pages = Global<TargetPages>();
  return !pages.HasGift(kRoleTargetPage) || !pages.HasSomethingLeft(kRoleTargetPage);
}

bool Always() { return true; }
bool Never() { return false; }

constexpr struct LessonRule {
  int32_t lesson;
  bool (*needless)(), (*possible)();
} kRules[] = {
    {1001, HasEmptiedTheChests, Always},
    {1002, HasClaimedAGoal, HasReachedAGoal},
    {1102, Never, HasEnergy},
    {503, HasRaisedAHero, CanRaiseAHero},
    {402, HasRaisedAPiece, CanRaiseAPiece},
    {803, HasRaisedTheWall, CanRaiseTheWall},
    {1402, HasRaisedTheLord, CanRaiseTheLord},
    {602, Never, PatrolHasLoot},
    {104, HasLearned, CanLearn},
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
