// The red dots of the handbook, its bonds and the tasks of the skill seal. The argument is a HandbookType;
// without one, all pages are asked.
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "data/player/red_dots.h"
#include "data/tasks/tasks.h"
#include "engine/core/text.h"
#include "inventory.pb.h"
#include "protocol/messages.h"
#include "tables/function_unlock_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"

namespace {

using Const::TableDefine::HandbookExType;
using Const::TableDefine::HandbookType;
using Utils::Table::Load;

bool Asks(int32_t argument, HandbookType page) { return argument < 1 || HandbookType(argument) == page; }

bool HandbookIsReceive(HandbookType type) {
  const auto& book = Global<Handbooks>().Book(type);
  const auto goal = Global<Handbooks>().NextStarReward(type);
  if (goal && book.star() >= goal->Require) return true;
  return std::ranges::any_of(book.list(), [](const auto& entry) {
    if (entry.second.active() || entry.second.progress() < 1) return false;
    const auto row = Load<DRGuideList>(engine::ParseOr0(entry.second.sub_id()));
    return row && row->IsShow;
  });
}

bool HandbookRedDot(int32_t type) {
  for (HandbookType book : {HandbookType::Skill, HandbookType::Monster})
    if (Asks(type, book) && HandbookIsReceive(book)) return true;
  return false;
}

bool BondRedDot(int32_t type) {
  const auto& bonds = Global<Bonds>();
  if (Asks(type, HandbookType::Hero) && bonds.bondDatas->status() == Bonds::kLevelRewardClaimable) return true;
  return std::ranges::any_of(bonds.bondDatas->datas(), [&](const auto& bond) {
    if (!bonds.CanClaim(bond.first)) return false;
    const auto row = Load<DRGuideListEx>(bond.first);
    const bool of_heroes = row && HandbookExType(row->SubType) <= HandbookExType::HeroBond;
    return Asks(type, of_heroes ? HandbookType::Hero : HandbookType::Equip);
  });
}

bool SecretKeyTaskRedDot(int32_t) {
  const auto* keys = Find(Global<Tasks>().TaskInfo->common_tasks().task_info(),
                          int32_t(Const::TableDefine::TaskType::SecretKeyTask));
  return keys && std::ranges::any_of(keys->tasks(), [](const auto& task) {
           const auto row = Load<DRTask>(engine::ParseOr0(task.second.id()));
           return row && row->IsShow && task.second.state() == proto::task::TaskFinished;
         });
}

}  // namespace

RED_DOT_RULES({RedDotType::Handbook, HandbookRedDot}, {RedDotType::Bond, BondRedDot},
              {RedDotType::SecretKeyTask, SecretKeyTaskRedDot, RedDotRule::Function::WeaponSeal});
