/*
 * Holds the roster the server sends and spreads its changes to the hero model, events, red dots
 * and analytics. Requests made here and the login answer both store the roster and then go through
 * AfterAction, which rebuilds the model before anything else. A server push takes a shorter path:
 * it stores the roster and reports new heroes, without AfterAction. Look-ups read the stored
 * roster directly, so they reflect the latest answer or push.
 */
#include "data/heroes/heroes.h"

#include <set>

#include "data/core/ask_into.h"
#include "data/equipment/equipment.h"
#include "data/equipment/hero_chips.h"
#include "data/machines/pets.h"
#include "data/player/red_dots.h"
#include "data/player/server_storage.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "framework/open_ui.h"
#include "inventory.pb.h"
#include "platform/analytics.h"
#include "protocol/flat_json.h"
#include "tables/hero_tables.h"
#include "util/debugger.h"
#include "util/text.h"

using namespace proto::inventory;
using Utils::Table::Load;

namespace {

constexpr int kMilestoneHeroes = 5;

int32_t IdOf(const Role& role) { return engine::ParseOr0(role.role_id()); }

void ReportProperty(const std::string& name, int32_t value) {
  ChannelLogic::SetShuShuUserProperties(name, std::to_string(value), "user_set");
}

// Compares active heroes only, so a hero who was listed before but locked counts as new once he is
// active.
void ReportNewHeroes(const RoleList& before, const RoleList& after, const std::string& reason) {
  std::set<std::string> known;
  for (const auto& [key, role] : before.list())
    if (role.active()) known.insert(role.role_id());
  // With no active hero beforehand there is nothing to compare with, and the player's whole roster
  // would be reported as newly gained.
  if (known.empty()) return;
  for (const auto& [key, role] : InOrder(after.list())) {
    const auto row = Load<DRRole>(IdOf(role));
    if (!role.active() || known.contains(role.role_id()) || !row) continue;
    ChannelLogic::SendShuShuEvent(
        "role_get", {{"reason", reason}, {"name", row->Model}, {"quality", std::to_string(row->Quality)}});
  }
}

}  // namespace

int32_t TotalHeroLevel(const RoleList& roster) {
  int32_t total = 0;
  for (const auto& [key, role] : roster.list())
    if (role.active()) total += role.level();
  return total;
}

// The handlers capture `this` and reach heroModel when an event fires, instead of holding on to
// the model itself. Each redoes just the origin of the list that changed.
void Heroes::Start() {
  const Owner self(*this);
  Global<Equipment>().EquipListUpdate.Add(self, [this](auto&) { heroModel->EquipUpdate(); });
  Global<Equipment>().AccessoryListUpdate.Add(self, [this](auto&) { heroModel->AccessoryUpdate(); });
  Global<HeroChips>().ChipListUpdate.Add(self, [this] { heroModel->ChipUpdate(); });
  Global<Pets>().PetDataUpdate.Add(self, [this](bool active) { heroModel->PetUpdate(active); });
}

Heroes::RolePtr Heroes::GetRole(const std::string& serverId) const {
  return RoleInfo.Part(Find(RoleInfo->list(), serverId));
}

Heroes::RolePtr Heroes::GetRole(int32_t id) const {
  // A protobuf map has no fixed iteration order, so searches that stop at the first match go
  // through InOrder.
  for (const auto& [key, role] : InOrder(RoleInfo->list()))
    if (IdOf(role) == id) return RoleInfo.Part(&role);
  return nullptr;
}

Heroes::RolePtr Heroes::GetBattleFirstRole() const {
  return RoleInfo->battle_roles().empty() ? nullptr : RoleInfo.Part(&RoleInfo->battle_roles(0));
}

// The default hero stands in only when nobody is fielded. A leader whose id has no row gives a
// null row, so callers must still check.
Row<DRRole> Heroes::GetBattleRole() const {
  const auto leader = GetBattleFirstRole();
  return Load<DRRole>(leader ? IdOf(*leader) : Const::DefaultRoleID);
}

// Null in four cases: no row, a hero without skins in the table, a hero missing from the roster,
// or one who wears none.
Row<DRRoleSkin> Heroes::GetRoleSkin(Row<DRRole> role) const {
  if (!role || role->Skin.empty()) return {};
  const auto owned = GetRole(std::to_string(role->Id));
  return owned && owned->skin() > 0 ? Load<DRRoleSkin>(owned->skin()) : Row<DRRoleSkin>();
}

std::string Heroes::GetRoleServerID(const std::string& tableId) const {
  for (const auto& [key, role] : InOrder(RoleInfo->list()))
    if (role.role_id() == tableId) return key;
  return "";
}

// The two flags are tested separately, so a hero who carries both appears in both lists.
Heroes::BattleAndStopRoles Heroes::GetBattleAndStopRoles() const {
  BattleAndStopRoles lists;
  for (const auto& [key, role] : InOrder(RoleInfo->list())) {
    if (role.disable()) lists.stopList.push_back(RoleInfo.Part(&role));
    if (role.battle()) lists.battleList.push_back(RoleInfo.Part(&role));
  }
  return lists;
}

bool Heroes::IsUnlockRole(int32_t id) const {
  // Ids below 1 are refused before the search, because IdOf reads an unparsable role_id as 0 and a
  // 0 could match such an entry.
  const auto role = id < 1 ? nullptr : GetRole(id);
  return role && role->active();
}

int32_t Heroes::GetRoleCount() const {
  const auto& all = RoleInfo->list();
  return int32_t(std::count_if(all.begin(), all.end(), [](auto& entry) { return entry.second.active(); }));
}

int32_t Heroes::GetAllRoleTotalLevel() const { return TotalHeroLevel(*RoleInfo); }

std::string Heroes::GetRoleProficencyName(int32_t type) {
  static constexpr const char* kGrades[] = {"Role_Proficiency02", "Role_Proficiency03", "Role_Proficiency04",
                                            "Role_Proficiency05", "Role_Proficiency06", "Role_Proficiency07"};
  // Types 0 to 5 map to the names 02 to 07. Anything else, such as -1 for a hero before his first
  // tier, gets 01.
  const bool graded = type >= 0 && type < std::ssize(kGrades);
  return Utils::Text::GetLanguageText(graded ? kGrades[type] : "Role_Proficiency01");
}

// The request is taken by value because it is used again after co_await, when a caller's object
// might be gone. After a failure AfterAction is skipped, so no event or report goes out.
Task<bool> Heroes::RpcGetRoleInfo(ReqRoleAction request) {
  const bool answered = co_await AskInto({"rpc_role_action", request, true}, RoleInfo);
  if (answered) AfterAction(request);
  co_return answered;
}

// Treated as an answer to ROLE_GET, so that login also builds the hero model, reports the totals
// and updates the red dots.
void Heroes::TakeLoginAnswer(const std::string& json) {
  RoleInfo.Store(FromJson<RoleList>(json));
  ReqRoleAction request;
  request.set_action(ROLE_GET);
  AfterAction(request);
}

// Functions that wait for a hero or a hero level follow RoleInfo by themselves.
void Heroes::AfterAction(const ReqRoleAction& request) {
  // Comes first, so that handlers of OnRoleChangeEvent below find the attributes of the new leader
  // or skin.
  UpdateHeroModel();
  if (const auto row = Load<DRRole>(engine::ParseOr0(request.role_id()))) {
    // Read from the roster already stored, so the reported level is the one after the action; a
    // hero missing there is reported with level 0.
    const auto role = GetRole(row->Id);
    ChannelLogic::SendShuShuEvent("role_operation", {{"reason", CodeName(request.action())},
                                                     {"name", row->Model},
                                                     {"role_lv", std::to_string(role ? role->level() : 0)}});
  }
  switch (request.action()) {
    case ROLE_GET:
      ReportProperty("tmp_RoleNum", GetRoleCount());
      ReportProperty("tmp_RoleLvSum", GetAllRoleTotalLevel());
      ReportFiveHeroes();
      break;
    case ROLE_BATTLE:
      OnRoleChangeEvent.Raise();
      if (const auto leader = GetBattleRole())
        ChannelLogic::SendShuShuEvent("RoleSelect", {{"select_role_model", leader->Model}});
      break;
    case ROLE_CHANGESKIN:
      OnRoleChangeEvent.Raise();
      break;
    case ROLE_ACTIVE:
      ChannelLogic::SendShuShuEvent("role_get", {{"reason", "Active"}});
      ReportFiveHeroes();
      break;
    case ROLE_UPGRADE:
      ReportProperty("tmp_RoleLvSum", GetAllRoleTotalLevel());
      break;
    default:
      break;
  }
  // Outside the switch, since actions without a case of their own can change these dots too.
  UpdateRedHot(RedDotType::Role);
  UpdateRedHot(RedDotType::TeamPlace);
}

void Heroes::ReportFiveHeroes() {
  auto& milestones = Global<ServerStorage>().MaiDianStorageData;
  if (RoleInfo->list_size() < kMilestoneHeroes || milestones->GetHeroFive) return;
  // The flag is set and saved before the event is sent; later calls then return at the check
  // above, which keeps the milestone to a single report.
  milestones->GetHeroFive = true;
  milestones.Save();
  ChannelLogic::SendAdjustEvent("GetHeroFive");
}

void Heroes::UpdateRoleInfo(const std::string& content) {
  Utils::Debugger::Log("UpdateRoleInfo:" + content);
  try {
    const TextMap message = ReadTexts(content);
    if (!message.Has("content")) return;
    // Must be taken before Store, as ReportNewHeroes needs the old roster to find what was added.
    const auto before = RoleInfo.Get();
    RoleInfo.Store(FromJson<RoleList>(message.Get("content")));
    ReportNewHeroes(*before, *RoleInfo, message.Get("sence", "Get"));
  } catch (const std::exception& e) {
    // If reading or parsing throws, Store has not run yet, so the previous roster stays in use.
    LogError(std::string("UpdateRoleInfo 异常 : ") + e.what());
  }
}

// With nobody fielded this passes null, and the model gets its base values only.
void Heroes::UpdateHeroModel() { heroModel->UpdateNewHero(GetBattleFirstRole().get()); }

// `oldData` must be the roster from before the purchase; with the current one the hero would be
// found and nothing would open. Any entry counts as known there, active or not.
void Heroes::ShowNewRole(int32_t newid, const RoleList& oldData) {
  if (newid <= 0) return;
  for (const auto& [key, role] : oldData.list())
    if (IdOf(role) == newid) return;
  Utils::UI::OpenUI("UICheckRole",
                    Utils::UIParameter::UICheckRole{.roleTable = Load<DRRole>(newid), .isUnlcok = true});
}
