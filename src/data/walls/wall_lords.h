#pragma once
// Wall lords command the wall. The player activates them, fields one and raises its class. The fielded lord's
// skills add attack, open places for more heroes and join every run. Prices are in wall_rules.h.
#include "data/core/held.h"
#include "engine/core/ordered_map.h"

struct Call;
struct DRCityLord;
namespace proto::inventory {
class RpcAllWallLord;
class WallLord;
}  // namespace proto::inventory

class WallLords : public Feature {
 public:
  using LordPtr = Shared<const proto::inventory::WallLord>;
  enum class WallLordRpcType { Active = 1, Battle = 2, UpClass = 3 };

  Held<proto::inventory::RpcAllWallLord> wallLords;  // the activated ones
  PerLogin<int32_t> CurChooseLordID{0};              // selected on the lord page

  LordPtr GetTargetWallLord(int32_t LordID) const;  // null when it is not activated
  LordPtr GetBattleWallLord() const;                // the default lord when none is fielded; may be null

  bool FirstLook(int32_t LordID);               // true once for each lord, when the player sees his card
  bool CanRaise(const DRCityLord& lord) const;  // the player can pay for his activation or his next class

  // Of the fielded lord: the DRSkillValue ids of all its classes, and their sums by skill type.
  const IntList& WallLordSkills() const { return *skills_; }
  const IntFloatMap& WallLordSkillValue() const { return *values_; }
  float GetBattleWallLordAtkValue() const;  // the sum over its present class alone

  // These return false after a failure.
  Task<bool> RpcAllWallLordData();
  Task<bool> RpcWallLordActve(int32_t LordID);
  Task<bool> RpcWallLordbattle(int32_t LordID);
  Task<bool> RpcWallLordUpClassLevel(int32_t LordID);

  // Whoever has no place any more leaves the team. A lord who takes over sees to it by himself, unless the
  // heroes were unknown then.
  Task<> ReleaseSurplusHeroes();

  void UpdateWallLord(const proto::inventory::WallLord& lord, WallLordRpcType type);  // merges an answer

  void Start() override;

 private:
  Task<bool> AskAbout(Call call, WallLordRpcType type);
  void UpdateWallLordSkillValue();
  void UpdateWallLordAtk();

  PerLogin<IntList> skills_;
  PerLogin<IntFloatMap> values_;
  PerLogin<bool> releasing_{false};
};

namespace Utils::Game {

bool IsLordUpClassLevel(const DRCityLord& lord, int32_t level);  // whether the player can pay for that class

}  // namespace Utils::Game
