#pragma once
// The player's heroes: which he owns, their levels and skins, who is fielded and who is set aside. The server
// sends the whole roster with every change. The attributes of the leading hero are in `heroModel`.
#include "data/core/held.h"
#include "data/heroes/hero_model.h"
#include "util/table.h"

struct DRRole;
struct DRRoleSkin;
namespace proto::inventory {
class ReqRoleAction;
class Role;
class RoleList;
}  // namespace proto::inventory

class Heroes : public Feature {
 public:
  using RolePtr = Shared<const proto::inventory::Role>;

  Held<proto::inventory::RoleList> RoleInfo;
  PerLogin<HeroModel> heroModel;

  Event<> OnRoleChangeEvent;  // a hero was fielded or changed its skin
  Event<> UIRefreshEvent;     // the hero model's numbers or effects have changed

  // The look-ups return null when there is no such hero.
  RolePtr GetRole(const std::string& serverId) const;
  RolePtr GetRole(int32_t id) const;
  RolePtr GetBattleFirstRole() const;
  Row<DRRole> GetBattleRole() const;  // the leading hero's row, or the default hero's
  Row<DRRoleSkin> GetRoleSkin(Row<DRRole> role) const;
  std::string GetRoleServerID(const std::string& tableId) const;  // "" when there is none

  struct BattleAndStopRoles {
    std::vector<RolePtr> battleList, stopList;
  };
  BattleAndStopRoles GetBattleAndStopRoles() const;

  // These count unlocked heroes only.
  bool IsUnlockRole(int32_t id) const;
  int32_t GetRoleCount() const;
  int32_t GetAllRoleTotalLevel() const;

  static std::string GetRoleProficencyName(int32_t type);

  // Every action on heroes: unlock, field, level up, change the skin, ... Returns false after a failure.
  Task<bool> RpcGetRoleInfo(proto::inventory::ReqRoleAction request);
  void TakeLoginAnswer(const std::string& json);
  void UpdateRoleInfo(const std::string& content);  // the server's push; leaves the hero model alone
  void UpdateHeroModel();

  // Presents a hero after a purchase, unless the roster from before the purchase had it already.
  static void ShowNewRole(int32_t newid, const proto::inventory::RoleList& oldData);

  void Start() override;

 private:
  void AfterAction(const proto::inventory::ReqRoleAction& request);
  void ReportFiveHeroes();
};

// The sum of the levels of a roster's unlocked heroes.
int32_t TotalHeroLevel(const proto::inventory::RoleList& roster);

namespace Utils::UIParameter {
struct UICheckRole {
  Row<DRRole> roleTable{};
  Row<DRRoleSkin> skintable{};
  bool isUnlcok = false;
};
}  // namespace Utils::UIParameter
