/*
 * Carries a weapon from a table row to a listed object and on through its level-ups and evolution.
 * UpdateWeapon sorts a pick into held, still loading or new; a new one goes through
 * EquipWeaponASync to the coroutine Load, which lets Create build the object and then answers the
 * callbacks. While an object loads, pending_ gathers further requests and picks under its id, so
 * that one weapon is not built twice. An evolved weapon is only unequipped and stays in
 * EquipWeapons, so a look-up must say whether it wants listed or equipped weapons.
 */
#include "battle/units/equip_weapons_controler.h"

#include "battle/core/factors.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/level_buffs.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "framework/constants.h"
#include "framework/enumerations/levels.h"
#include "util/contains.h"
#include "util/random.h"

REGISTER(EquipWeaponsControler);

namespace {

constexpr int32_t kWeaponSlots = 6;  // a super weapon may take one more
constexpr float kHealShare = 0.2f;   // of the hero's maximum, in place of a weapon
constexpr int32_t kItemAmount = 8;   // of the turntable's gold and healing

WeaponGroupType KindOf(const DRWeapon& row) { return WeaponGroupType(row.Type); }

bool EvolvesInto(const DRWeapon& row, int32_t superId) { return Contains(row.CompositeResults, superId); }

template <class Fits>
BaseWeapon* FindIn(const std::vector<Ref<BaseWeapon>>& weapons, Fits fits) {
  for (const Ref<BaseWeapon>& weapon : weapons)
    if (weapon && fits(*weapon)) return weapon.Get();
  return nullptr;
}
BaseWeapon* FindById(const std::vector<Ref<BaseWeapon>>& weapons, int32_t id) {
  return FindIn(weapons, [id](const BaseWeapon& weapon) { return weapon.ID() == id; });
}
// A main weapon that has evolved away keeps its mainWeapon flag, so isEquip is checked as well.
BaseWeapon* FindMain(const std::vector<Ref<BaseWeapon>>& weapons) {
  return FindIn(weapons, [](const BaseWeapon& weapon) { return weapon.isEquip && weapon.mainWeapon; });
}

// The healing goes to the hero under control, whoever owns this weapon set, and the wall gets the
// same share. Without a valid hero neither is mended.
void HealControlledHero() {
  if (!TheBattle().CheckHeroVaild()) return;
  Hero& hero = *TheBattle().controlHero;
  hero.RecoveryHp(int32_t(MulCeil(kHealShare, hero.MaxHp())));
  MendWall(kHealShare);
}

}  // namespace

// ---- Loading

void EquipWeaponsControler::EquipWeaponASync(int32_t id, Arrived arrived, EquipOptions options) {
  // Calling an empty std::function throws, so a callback that does nothing stands in and the code
  // below can call it unchecked.
  if (!arrived) arrived = [](BaseWeapon*) {};
  const auto row = Utils::Table::Load<DRWeapon>(id);
  if (!row || CheckWeaponTableObjNull(*row)) return arrived(nullptr);
  // A temp weapon skips these checks: each request builds its own object and leaves no trace in
  // pending_.
  if (!options.temp) {
    // Held does not find a RotaryCutter, so the kinds other than Passive are looked up by id
    // directly.
    BaseWeapon* held = KindOf(*row) == WeaponGroupType::Passive ? Held(*row) : FindById(EquipWeapons, id);
    if (held) return arrived(held);
    // A later request only joins the queue. The object is built with the options of the first one,
    // and its own are dropped.
    if (Pending* loading = pending_.Find(id)) return loading->waiting.push_back(std::move(arrived));
    pending_.Set(id, {});
  }
  Spawn(Load(row, std::move(options), std::move(arrived)));
}

// The parameters are taken by value, because the coroutine needs them after the co_await, when
// those of the caller may be gone.
Task<> EquipWeaponsControler::Load(Row<DRWeapon> row, EquipOptions options, Arrived arrived) {
  const auto prefab = co_await LoadIntoSet(row);
  if (!prefab) co_return;
  Pending pending;
  // The entry leaves pending_ before the callbacks run. One that asks for the same weapon again
  // would otherwise join a queue that nobody answers any more.
  if (!options.temp) {
    pending = pending_.Get(row->Id);
    pending_.Erase(row->Id);
  }

  BaseWeapon* weapon = nullptr;
  // With an empty prefab the weapon stays null, and all who wait still get their answer.
  if (*prefab) Guard("weapon", [&] { weapon = Create(*prefab, row, options); });
  arrived(weapon);
  for (const Arrived& other : pending.waiting) other(weapon);
  if (!weapon || pending.extraPicks == 0) co_return;
  LogInfo("选中加载中的武器 补充等级");
  // The extra picks come after the callbacks, since a callback may set a level outright. If it
  // sets level 2 and two picks were made meanwhile, LevelUp then runs twice from level 2. Picks
  // beyond the top level have no effect.
  for (int32_t pick = 0; pick < pending.extraPicks; ++pick) LevelUp(*weapon);
}

BaseWeapon* EquipWeaponsControler::Create(const engine::Prefab& prefab, Row<DRWeapon> row,
                                          const EquipOptions& options) {
  BaseWeapon& weapon = PlaceWeapon(prefab);
  if (options.type != WeaponActorType::None) weapon.weaponActor = options.type;
  weapon.SetTableData(row, options.coolDown);
  if (KindOf(*row) == WeaponGroupType::Passive) {
    // The count is read before the weapon is listed, so the first passive gets 0 and the second 1.
    weapon.InitData(GetPassiveWeaponCount());
    PassiveWeapons.push_back(weapon);
    return &weapon;
  }
  weapon.UpdateGMData(GetNormalWeaponCount());
  if (!options.temp) EquipWeapons.push_back(weapon);
  return &weapon;
}

void EquipWeaponsControler::SetEquipWeapon(int32_t id, int32_t level, EquipOptions options, Arrived arrived) {
  const auto row = Utils::Table::Load<DRWeapon>(id);
  if (!row) {
    LogError("Table is null!");
    if (arrived) arrived(nullptr);
    return;
  }
  using enum WeaponGroupType;
  const WeaponGroupType kind = KindOf(*row);
  if (kind != Normal && kind != Super && kind != RotaryCutter && kind != Passive) return;
  // These kinds do not drive the cooldown bar, so they cannot become the main weapon through this
  // call.
  if (kind == RotaryCutter || kind == Passive) options.coolDown = {};
  // The level is set before the caller's callback runs, which therefore sees the final one. It
  // replaces the level of a weapon already held and does not add to it.
  auto setLevel = [kind, level, arrived = std::move(arrived)](BaseWeapon* weapon) {
    if (weapon && kind == Passive) weapon->SetPassiveLevel(level);
    if (weapon && kind != Passive) weapon->SetLevel(level);
    if (arrived) arrived(weapon);
  };
  EquipWeaponASync(id, std::move(setLevel), std::move(options));
}

void EquipWeaponsControler::ClearEquipWeapon() {
  DestroyWeapons();
  // Otherwise a new request for a weapon that was loading would join the old queue and start no
  // load of its own.
  pending_.clear();
}

// ---- Picks

bool EquipWeaponsControler::UpdateWeapon(Row<DRWeapon> weapon, bool countLimit) {
  if (!weapon) {
    LogError("Table is null!");
    return false;
  }
  if (BaseWeapon* held = Held(*weapon)) {
    if (!LevelUp(*held)) return false;
    TheBattle().OnHeroGetWeaponEvent.Raise(weapon);
    return true;
  }
  // The pick counts as taken although its level-up has yet to come; Load makes up for it when the
  // object is there.
  if (Pending* loading = pending_.Find(weapon->Id)) {
    ++loading->extraPicks;
    return true;
  }
  switch (KindOf(*weapon)) {
    case WeaponGroupType::Super:
      // A super weapon is still taken with six equipped, because its base gives up a place
      // afterwards: 6 > 6 is false. A new normal weapon is refused at six.
      if (countLimit && GetNormalWeaponCount() > kWeaponSlots) return false;
      Evolve(weapon);
      return true;
    case WeaponGroupType::Normal:
      if (countLimit && GetNormalWeaponCount() >= kWeaponSlots) return false;
      [[fallthrough]];
    case WeaponGroupType::Passive:
      EquipWeaponASync(weapon->Id, {});
      // Raised at the request, before the object exists. For a super weapon Evolve raises it once
      // the object has arrived.
      TheBattle().OnHeroGetWeaponEvent.Raise(weapon);
      return true;
    // Other kinds count as accepted though nothing is equipped, so AddPickWeapon does not heal for
    // them.
    default:
      return true;
  }
}

// At the top level it returns false and raises nothing. Weapons that are neither passive nor the
// equipped main weapon level up without an event here.
bool EquipWeaponsControler::LevelUp(BaseWeapon& weapon) {
  if (!weapon.Levelup()) return false;
  if (weapon.groupType == WeaponGroupType::Passive)
    TheBattle().OnPassiveWeaponLevUpEvent.Raise(&weapon);
  else if (weapon.mainWeapon && weapon.isEquip)
    TheBattle().OnMainWeaponLevUpEvent.Raise(weapon.ID(), weapon.Level());
  return true;
}

// The super weapon takes over the damage statistics of what it replaces, and its place as the main weapon.
void EquipWeaponsControler::Evolve(Row<DRWeapon> super) {
  uint64_t carriedDamage = 0;
  EquipOptions options;
  // The damage of all listed bases is added up: 1200 and 300 give 1500. A base with a cooldown
  // callback hands it on, which makes the super weapon the main one.
  for (const Ref<BaseWeapon>& base : EquipWeapons) {
    if (!base || !EvolvesInto(*base->tableData, super->Id)) continue;
    carriedDamage += base->TotalDamage;
    if (base->CoolDownCallback) options.coolDown = base->CoolDownCallback;
  }
  if (options.coolDown && TheBattle().controlHero) TheBattle().controlHero->InitAnimation(super->Id);
  auto replace = [this, super, carriedDamage](BaseWeapon* weapon) {
    // The bases are unequipped only when the super weapon has arrived, so the hero keeps fighting
    // with them during the load, and also if it fails.
    if (!weapon) return;
    TheBattle().OnHeroGetWeaponEvent.Raise(super);
    InBattle<BattleTips>().AddSuperWeaponTips(super);
    weapon->InheritNormalDamage(carriedDamage);
    UnEquipWeapon(*super);
  };
  EquipWeaponASync(super->Id, replace, std::move(options));
}

// False also when the hero was healed instead, so the caller can tell that no weapon was taken.
bool EquipWeaponsControler::AddPickWeapon(Row<DRWeapon> weapon) {
  if (!weapon) return false;
  if (UpdateWeapon(weapon, true)) return true;
  HealControlledHero();
  return false;
}

void EquipWeaponsControler::EquipRandomSuperWeapon(int32_t count) {
  auto candidates = Utils::Table::FindItems<DRWeapon>(
      [](const DRWeapon& row) { return KindOf(row) == WeaponGroupType::Super && row.isAvailable; });
  for (const DRWeapon* row : Utils::NoRepeatRandom(count, std::move(candidates))) UpdateWeapon(row, false);
}

void EquipWeaponsControler::UnEquipMainWeapon() {
  if (BaseWeapon* weapon = FindMain(EquipWeapons)) weapon->UnEquip();
}

void EquipWeaponsControler::UnEquipDesignWeapon(int32_t id) {
  if (BaseWeapon* weapon = FindById(EquipWeapons, id); weapon && weapon->isEquip) return weapon->UnEquip();
  const auto row = Utils::Table::Load<DRWeapon>(id);
  if (!row || row->CompositeResults.empty()) return;
  if (const auto super = Utils::Table::Load<DRWeapon>(row->CompositeResults.front())) UnEquipWeapon(*super);
}

void EquipWeaponsControler::UnEquipWeapon(const DRWeapon& super) {
  for (const Ref<BaseWeapon>& weapon : EquipWeapons)
    if (weapon && EvolvesInto(*weapon->tableData, super.Id)) weapon->UnEquip();
}

// ---- Evolution

std::optional<size_t> EquipWeaponsControler::HasEvolutionWeapon(const DRWeapon& weapon) const {
  const GameMode mode = TheBattle().gameMode;
  if (mode != GameMode::Normal && mode != GameMode::Trial) return std::nullopt;
  if (weapon.Compose.empty()) LogError(weapon.Name + " 武器需求的合成列表为空");
  // The first fitting partner in list order wins. A passive fits at any level, a normal weapon
  // only at its top. One that is not held is passed over, but a normal partner below its top level
  // ends the search, as does a missing row.
  for (size_t index = 0; index < weapon.Compose.size(); ++index) {
    const auto row = Utils::Table::Load<DRWeapon>(weapon.Compose[index]);
    if (!row) break;
    const BaseWeapon* partner = Held(*row);
    if (!partner || KindOf(*row) == WeaponGroupType::Super) continue;
    if (KindOf(*row) == WeaponGroupType::Normal && !partner->LevMax()) break;
    return index;
  }
  return std::nullopt;
}

std::optional<size_t> EquipWeaponsControler::WeaponCanEvolution(const DRWeapon& weapon) const {
  const BaseWeapon* held = KindOf(weapon) == WeaponGroupType::Normal ? Held(weapon) : nullptr;
  if (!held || !held->isEquip || !held->LevMax()) return std::nullopt;
  return HasEvolutionWeapon(weapon);
}

// Compose and CompositeResults run in parallel: partner 1 leads to result 1. An index beyond the
// results gives an empty row.
Row<DRWeapon> EquipWeaponsControler::CheckSuperWeaponAdd(const DRWeapon& weapon) const {
  const auto index = WeaponCanEvolution(weapon);
  if (!index || *index >= weapon.CompositeResults.size()) return {};
  return Utils::Table::Load<DRWeapon>(weapon.CompositeResults[*index]);
}

bool EquipWeaponsControler::GetWeaponeHasEvolution(const DRWeapon& weapon) const {
  return KindOf(weapon) == WeaponGroupType::Normal &&
         FindIn(EquipWeapons, [&](const BaseWeapon& held) { return EvolvesInto(weapon, held.ID()); });
}

// ---- Offers

std::vector<BaseWeapon*> EquipWeaponsControler::GetVaildNormalWeapons() const {
  std::vector<BaseWeapon*> valid;
  // While a super weapon takes over, it is listed before its base is unequipped. Leaving out such
  // a base keeps the pair from filling two slots.
  for (const Ref<BaseWeapon>& weapon : EquipWeapons)
    if (weapon && weapon->isEquip && !GetWeaponeHasEvolution(*weapon->tableData))
      valid.push_back(weapon.Get());
  return valid;
}

bool EquipWeaponsControler::CheckWeaponIfAddPool(const DRWeapon& weapon) const {
  // With EquipSlotReduce five slots remain. When they are full, a new normal weapon is kept out,
  // but a held one may still come up for a level.
  const size_t slots = kWeaponSlots - (InBattle<LevelBuffs>().EquipSlotReduce ? 1 : 0);
  return KindOf(weapon) != WeaponGroupType::Normal || GetVaildNormalWeapons().size() < slots || Held(weapon);
}

bool EquipWeaponsControler::isUnEquipWeapon(const DRWeapon& weapon) const {
  const BaseWeapon* held = Held(weapon);
  return KindOf(weapon) == WeaponGroupType::Normal && held && !held->isEquip;
}

std::vector<WeaponTurntablePool> EquipWeaponsControler::GetTurntablePools() const {
  std::vector<WeaponTurntablePool> pools;
  const auto offerLevels = [&](const BaseWeapon& weapon) {
    // Levels count from 0, so a weapon with MaxLevel 5 at level 1 offers 5 - 1 - 1 = 3 more.
    if (!weapon.LevMax()) pools.push_back({weapon.ID(), weapon.MaxLevel() - 1 - weapon.Level()});
  };
  for (const Ref<BaseWeapon>& weapon : EquipWeapons) {
    if (!weapon || !weapon->isEquip || weapon->groupType != WeaponGroupType::Normal) continue;
    // An evolution is found only for a weapon at its top level, so no level-ups are lost by
    // offering it instead.
    if (const auto super = CheckSuperWeaponAdd(*weapon->tableData))
      pools.push_back({super->Id, 1, true});
    else
      offerLevels(*weapon);
  }
  for (const Ref<BaseWeapon>& passive : PassiveWeapons)
    if (passive) offerLevels(*passive);
  // Gold and healing are offered only when no weapon has anything left to gain; Challenge levels
  // give healing alone.
  if (!pools.empty()) return pools;
  if (TheBattle().levelType != Battle::LevelType::Challenge)
    pools.push_back({Const::MarqueeGold, kItemAmount});
  pools.push_back({Const::MarqueePotion, kItemAmount});
  return pools;
}

void EquipWeaponsControler::GetTurntableResults(const IntList& ids) {
  // Each id is one pick, so an id that comes twice levels its weapon twice.
  for (const int32_t id : ids) {
    if (id == Const::MarqueePotion)
      HealControlledHero();
    else if (id != Const::MarqueeGold)  // the turntable pays the gold itself
      UpdateWeapon(Utils::Table::Load<DRWeapon>(id), false);
  }
}

// ---- Look-ups

BaseWeapon* EquipWeaponsControler::Held(const DRWeapon& weapon) const {
  switch (KindOf(weapon)) {
    case WeaponGroupType::Normal:
    case WeaponGroupType::Super:
      return FindById(EquipWeapons, weapon.Id);
    case WeaponGroupType::Passive:
      return FindById(PassiveWeapons, weapon.Id);
    default:
      return nullptr;
  }
}

BaseWeapon* EquipWeaponsControler::GetWeapon(int32_t id) const {
  const auto row = Utils::Table::Load<DRWeapon>(id);
  return row ? Held(*row) : nullptr;
}

int32_t EquipWeaponsControler::GetWeaponLevel(int32_t id) const {
  const BaseWeapon* weapon = GetWeapon(id);
  return weapon ? weapon->Level() : -1;
}

// Unlike GetWeaponLevel, this gives -1 for a weapon that has evolved away.
int32_t EquipWeaponsControler::GetAfterLvWeapon(Row<DRWeapon> weapon) const {
  const BaseWeapon* held = weapon ? Held(*weapon) : nullptr;
  if (!held || !held->isEquip) return -1;
  return KindOf(*weapon) == WeaponGroupType::Super ? 1 : held->Level();
}

int32_t EquipWeaponsControler::GetMainWeaponID() const {
  const BaseWeapon* weapon = FindMain(EquipWeapons);
  return weapon ? weapon->ID() : 0;
}

// Counts all equipped entries of EquipWeapons, super weapons included, not just those of the
// Normal kind.
int32_t EquipWeaponsControler::GetNormalWeaponCount() const {
  return int32_t(std::ranges::count_if(EquipWeapons, [](auto& weapon) { return weapon && weapon->isEquip; }));
}
