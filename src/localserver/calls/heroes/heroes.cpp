// The hero roster: unlocking, levels, the lineup, skins and proficiency rewards.
#include "localserver/heroes.h"

#include "consts.pb.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "inventory.pb.h"
#include "localserver/growth.h"
#include "localserver/limited_gifts.h"
#include "localserver/tasks.h"
#include "localserver/wallet.h"
#include "tables/hero_tables.h"
#include "tables/parts.h"
#include "tables/saturate.h"
#include "task.pb.h"
#include "util/contains.h"

namespace localserver {
namespace {

using namespace proto::inventory;

constexpr int32_t kVictoryProficiency = 5;

RoleList& Roster(CallContext& call) { return call.player.Change<RoleList>(); }

Role& ChangeHero(CallContext& call, const std::string& id) {
  return Roster(call).mutable_list()->at(OwnedHero(call, ParseNumber(id)).role_id());
}

const DRRole& RowOfHero(const Role& hero) { return RowOf<DRRole>(ParseNumber(hero.role_id())); }

int32_t CountHeroes(CallContext& call, bool (Role::*flag)() const) {
  const auto& all = call.player.Get<RoleList>().list();
  return int32_t(
      std::count_if(all.begin(), all.end(), [&](const auto& entry) { return (entry.second.*flag)(); }));
}

Role& AddHero(CallContext& call, int32_t id) {
  Role& hero = (*Roster(call).mutable_list())[std::to_string(id)];
  hero.set_role_id(std::to_string(id));
  hero.set_active(true);
  hero.set_level(1);
  return hero;
}

// The lineup and the support list hold copies of the entries of `list`. The lineup keeps its order.
void UpdateCopies(RoleList& roster) {
  const auto lineup = roster.battle_roles();
  roster.clear_battle_roles();
  for (const Role& copy : lineup)
    if (const Role& hero = roster.list().at(copy.role_id()); hero.battle()) *roster.add_battle_roles() = hero;
  roster.clear_support_list();
  for (const auto& [id, hero] : roster.list())
    if (hero.support()) (*roster.mutable_support_list())[id] = hero;
}

void FinishChange(CallContext& call) {
  RoleList& roster = Roster(call);
  UpdateCopies(roster);
  int32_t top_rank = 0;
  for (const auto& [id, hero] : roster.list())
    if (const auto row = Utils::Table::Load<DRRole>(ParseNumber(id)))
      top_rank += row->Rank >= int32_t(Const::TableDefine::RoleRank::S);
  RaiseTasks(call, proto::task::RoleLvTotal, TotalHeroLevel(roster));
  RaiseTasks(call, proto::task::RoleRetainNumOfS, top_rank);
}

void PushRoster(CallContext& call, const std::string& reason) {
  FinishChange(call);
  PushWithReason(call, proto::consts::RoleUpdate, ToJson(Roster(call)), reason);
}

void Field(CallContext& call, Role& hero) {
  hero.set_battle(true);
  hero.set_support(false);
  *Roster(call).add_battle_roles() = hero;
}

// Everybody owns the heroes of the first day, even if an update has added them later. Heroes whom an update
// has removed leave their places, and the first hero takes an empty field.
void Begin(CallContext& call) {
  for (const DRRole& row : Utils::Table::LoadAll<DRRole>())
    if (row.IsUnlock && !FindHero(call, row.Id)) AddHero(call, row.Id);
  for (auto& [id, hero] : *Roster(call).mutable_list()) {
    if (Utils::Table::Load<DRRole>(ParseNumber(id))) continue;
    hero.set_battle(false);
    hero.set_support(false);
    hero.set_disable(false);
  }
  UpdateCopies(Roster(call));
  if (CountHeroes(call, &Role::battle) > 0) return;
  const bool owned = FindHero(call, Const::DefaultRoleID);
  Role& first =
      owned ? ChangeHero(call, std::to_string(Const::DefaultRoleID)) : AddHero(call, Const::DefaultRoleID);
  first.set_disable(false);
  Field(call, first);
}

// Grant() has turned duplicates into other goods.
void GrantHeroes(CallContext& call, const IntMap& heroes, const std::string& reason) {
  for (const auto& [id, one] : heroes) AddHero(call, RowOf<DRRole>(id, errors::ConfigError).Id);
  PushRoster(call, reason);
  WithdrawGiftsOfOwnedHeroes(call);
}

bool OwnsSkin(CallContext& call, int32_t id) {
  return Contains(call.player.Get<RoleList>().unlockedskins(), id);
}

void GrantSkins(CallContext& call, const IntMap& skins, const std::string& reason) {
  for (const auto& [id, one] : skins)
    Roster(call).add_unlockedskins(RowOf<DRRoleSkin>(id, errors::ConfigError).Id);
  PushRoster(call, reason);
}

HeroPlaces Places(CallContext& call) { return HeroPlacesWith(WallLordSkillValues(call)); }

// With a single place, the new hero replaces the fielded one.
void PutOnField(CallContext& call, Role& hero) {
  Require(!hero.battle() && !hero.disable(), errors::NotAllowed);
  const int32_t places = Places(call).battle;
  if (places == 1)
    for (auto& [id, other] : *Roster(call).mutable_list()) other.set_battle(false);
  Require(CountHeroes(call, &Role::battle) < places, errors::TimesMaxLimit);
  UpdateCopies(Roster(call));
  Field(call, hero);
}

void TakeOffField(CallContext& call, Role& hero) {
  Require(hero.battle() && CountHeroes(call, &Role::battle) > 1, errors::NotAllowed);
  hero.set_battle(false);
}

void SetAside(CallContext& call, Role& hero) {
  Require(!hero.battle() && !hero.disable(), errors::NotAllowed);
  Require(CountHeroes(call, &Role::disable) < Places(call).stop, errors::TimesMaxLimit);
  hero.set_disable(true);
}

void TakeBack(CallContext&, Role& hero) {
  Require(hero.disable(), errors::NotAllowed);
  hero.set_disable(false);
}

void ToggleSupport(CallContext& call, Role& hero) {
  Require(!hero.battle(), errors::NotAllowed);
  const int32_t places = HeroSupportPlaces(CountHeroes(call, &Role::active));
  Require(hero.support() || CountHeroes(call, &Role::support) < places, errors::TimesMaxLimit);
  hero.set_support(!hero.support());
}

void LevelUp(CallContext& call, Role& hero) {
  PayStep(call, HeroLevelUpPrice(RowOfHero(hero), hero.level()), "RoleUpgrade");
  hero.set_level(hero.level() + 1);
}

void Unlock(CallContext& call, const DRRole& row) {
  Require(!FindHero(call, row.Id), errors::AlreadyRecieved);
  Require(!row.UnlockItem.empty(), errors::NotAllowed);
  PayStep(call, row.UnlockItem, "RoleAction");
  AddHero(call, row.Id);
  WithdrawGiftsOfOwnedHeroes(call);
}

void Train(Role& hero, int32_t points) {
  hero.set_proficiency(Saturate(int64_t(hero.proficiency()) + points));
}

void ClaimProficiency(CallContext& call, Role& hero, int32_t tier) {
  const auto tiers = ReadParts<ItemCount>(RowOfHero(hero), &DRRole::Proficiency);
  Require(tier >= 0 && tier < std::ssize(tiers));
  const auto [points, reward] = tiers.At(size_t(tier));
  Require(hero.proficiency() >= points, errors::PreNotFinish);
  Require(hero.mutable_proficiency_reward()->insert({tier, 1}).second, errors::AlreadyRecieved);
  GrantAward(call, {{reward.Item, reward.Count}}, "RoleProficiency");
}

// Skin 0 is the hero's own look.
void ChangeSkin(CallContext& call, Role& hero, int32_t skin) {
  Require(skin == 0 || Contains(RowOfHero(hero).Skin, skin));
  Require(skin == 0 || OwnsSkin(call, skin), errors::PreNotFinish);
  hero.set_skin(skin);
}

// Actions that take a list of heroes in `argsList`, or else the one in `role_id`.
struct HeroAction {
  InventoryAction action;
  void (*apply)(CallContext&, Role&);
};
constexpr HeroAction kHeroActions[] = {
    {ROLE_BATTLE, PutOnField}, {ROLE_BATTLE_DOWN, TakeOffField}, {ROLE_DISABLE, SetAside},
    {ROLE_ENABLED, TakeBack},  {ROLE_SUPPORT, ToggleSupport},    {ROLE_UPGRADE, LevelUp},
};

void ActOnEach(CallContext& call, const ReqRoleAction& request) {
  const auto* row = std::ranges::find(kHeroActions, request.action(), &HeroAction::action);
  Require(row != std::end(kHeroActions));
  StringList ids(request.argslist().begin(), request.argslist().end());
  if (ids.empty()) ids = {request.role_id()};
  RequireDistinct(ids);
  for (const std::string& id : ids) row->apply(call, ChangeHero(call, id));
}

std::string RoleAction(CallContext& call) {
  const auto request = call.Read<ReqRoleAction>();
  switch (request.action()) {
    case ROLE_GET:
      return ToJson(call.player.Get<RoleList>());
    case ROLE_ACTIVE:
      Unlock(call, RowOf<DRRole>(ParseNumber(request.role_id())));
      break;
    case ROLE_PROFICIENCY:
      ClaimProficiency(call, ChangeHero(call, request.role_id()), ParseNumber(request.extra()));
      break;
    case ROLE_CHANGESKIN:
      ChangeSkin(call, ChangeHero(call, request.role_id()), ParseNumber(request.extra()));
      break;
    default:
      ActOnEach(call, request);
  }
  FinishChange(call);
  return ToJson(Roster(call));
}

constexpr CallRow kCalls[] = {{"rpc_role_action", RoleAction}};
constexpr GrantRow kGrants[] = {{500000, 599999, GrantHeroes}, {700000, 799999, GrantSkins}};

}  // namespace

const Role* FindHero(CallContext& call, int32_t id) {
  const Role* hero = Find(call.player.Get<RoleList>().list(), std::to_string(id));
  return hero && hero->active() ? hero : nullptr;
}

const Role& OwnedHero(CallContext& call, int32_t id) {
  const Role* hero = FindHero(call, id);
  Require(hero);
  return *hero;
}

const proto::inventory::Role& LeadingHero(CallContext& call) {
  const auto& roster = call.player.Get<proto::inventory::RoleList>();
  return roster.battle_roles().empty() ? roster.battle_role_() : roster.battle_roles(0);
}

void TrainForVictory(CallContext& call, int32_t alone) {
  for (auto& [id, hero] : *Roster(call).mutable_list())
    if (alone == 0 ? hero.battle() : id == std::to_string(alone)) Train(hero, kVictoryProficiency);
  PushRoster(call, "Proficiency");
}

void AddProficiency(CallContext& call, int32_t id, int32_t points) {
  Train(ChangeHero(call, std::to_string(id)), points);
  PushRoster(call, "Proficiency");
}

SERVER_GROUP(.calls = kCalls, .grants = kGrants, .begin = Begin, .early = true);

}  // namespace localserver
