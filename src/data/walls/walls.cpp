/*
 * Keeps the owned walls and derives the one in use from them. Answers to an upgrade, a change of
 * wall or a raised skill go through UpdateWallData into WallData. The handler set in Start then
 * refreshes `wallModel` from the wall marked as in use. FullHp and GetWallSkillLevel read that
 * model and not the list.
 */
#include "data/walls/walls.h"

#include "data/core/ask_into.h"
#include "data/handbook/bonds.h"
#include "data/heroes/fight_bonuses.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/player/price.h"
#include "data/walls/wall_rules.h"
#include "framework/skill_ids.h"
#include "platform/analytics.h"
#include "tables/wall_tables.h"
#include "wall.pb.h"

using proto::wall::RpcAllWall;
using proto::wall::WallInfo;

namespace {

void Report(const char* reason, const WallInfo& wall) {
  ChannelLogic::SendShuShuEvent("wall_sys", {{"reason", reason}, {"id", std::to_string(wall.id())}});
}

}  // namespace

// The first subscriber, so screens that listen to WallData find the model up to date.
void Walls::Start() {
  WallData.Changed.Add(Owner(*this), [this](auto&) { wallModel->UpdateWallModel(getUseWall()); });
}

int32_t Walls::FullHp() { return FullHp(GetFightBonuses().Total(Const::SkillType::WallHpUp)); }

// SetWallHp comes first, or the sum could miss the level's share. The bonds are added here, so
// `bonus` should not contain them. A wall of 1000, a hero of 500, a bonus of 50 and bonds of 25
// make 1575.
int32_t Walls::FullHp(float bonus) {
  wallModel->SetWallHp();
  const float bonds = Global<Bonds>().BondAttriData().Get(Const::SkillType::WallHpUp);
  return Saturate(float(wallModel->Hp()) + float(Global<Heroes>().heroModel->Hp()) + bonus + bonds);
}

// A wall without a listed cost cannot be unlocked this way; the empty price does not make it free.
bool Walls::CanUnlock(const DRWall& wall) const {
  return !wall.UnlockItemCost.empty() && !IsWallActive(wall.Id) && CanPay(wall.UnlockItemCost);
}

// The skill's level is that on the wall in use, so the price is too.
bool Walls::CanRaise(int32_t skill) {
  const auto row = Utils::Table::Load<DRWallSkill>(skill);
  const auto price = row ? WallSkillUpPrice(*row, Utils::Game::GetWallSkillLevel(skill)) : std::nullopt;
  return price && CanPay(*price);
}

bool Walls::IsWallActive(int32_t id) const {
  const auto& walls = WallData->walls();
  return std::any_of(walls.begin(), walls.end(), [&](const WallInfo& wall) { return wall.id() == id; });
}

// A null result makes UpdateWallModel fall back to the first wall of the table.
Shared<const WallInfo> Walls::getUseWall() const {
  for (const WallInfo& wall : WallData->walls())
    if (wall.isuse()) return WallData.Part(&wall);
  return nullptr;
}

void Walls::UpdateWallData(const WallInfo& wall) {
  WallData.Change([&](RpcAllWall& all) {
    WallInfo* stored = nullptr;
    // One pass clears the old mark and finds the wall to replace. If wall 1 is in use and the
    // answer puts 2 in use, both are cleared, then 2 is overwritten with its mark set. An answer
    // for a wall not in use leaves the other marks alone.
    for (WallInfo& other : *all.mutable_walls()) {
      if (wall.isuse()) other.set_isuse(false);
      if (!stored && other.id() == wall.id()) stored = &other;
    }
    *(stored ? stored : all.add_walls()) = wall;
  });
}

Task<bool> Walls::RpcAllWallData() { return AskInto({"rpc_all_wall", "", true}, WallData); }

Task<bool> Walls::RpcWallUpGrade(int32_t id) {
  proto::wall::RpcWallUpGrade request;
  request.set_id(id);
  return AskDone({"rpc_wall_upgrade", request, true}, [this](const std::string& json) {
    const auto wall = FromJson<WallInfo>(json);
    UpdateWallData(wall);
    Report("up", wall);
  });
}

Task<bool> Walls::RpcWallUse(int32_t id) {
  proto::wall::RpcUseWall request;
  request.set_id(id);
  return AskDone({"rpc_use_wall", request, true}, [this](const std::string& json) {
    const auto wall = FromJson<WallInfo>(json);
    UpdateWallData(wall);
    // Only an answer that really puts the wall in use is reported as a replacement.
    if (wall.isuse()) Report("replace", wall);
  });
}

Task<bool> Walls::RpcWallSkillLevelUp(int32_t skillId) {
  proto::wall::RpcWallSkillUpGrade request;
  request.set_skillid(skillId);
  return AskDone({"rpc_wall_skill_upgrade", request, true},
                 [this](const std::string& json) { UpdateWallData(FromJson<WallInfo>(json)); });
}

// Until the server has answered, the model's wall carries no skills, so each skill is at level 1.
int32_t Utils::Game::GetWallSkillLevel(int32_t WallSkillID) {
  const int32_t* level = Find(Global<Walls>().wallModel->WallInfo->skills(), WallSkillID);
  return level ? *level : 1;
}
