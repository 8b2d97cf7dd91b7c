// What stands in a battle, member by member.
#include "battle/fight_members.h"

#include <filesystem>

#include "battle/allies/ally_weapon_controler.h"
#include "battle/allies/war_machine.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/choices/level_up_queue.h"
#include "battle/choices/random_weapon_pool.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/drops.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/enemies/enemy.h"
#include "battle/enemy_skills/connect_skill.h"
#include "battle/enemy_skills/enemy_area_instant_weapon.h"
#include "battle/enemy_skills/enemy_ballistic_weapon.h"
#include "battle/enemy_skills/enemy_bomb.h"
#include "battle/enemy_skills/enemy_boomerang.h"
#include "battle/enemy_skills/enemy_climb_tower_weapon.h"
#include "battle/enemy_skills/enemy_damage_prefab.h"
#include "battle/enemy_skills/enemy_defences.h"
#include "battle/enemy_skills/enemy_devour.h"
#include "battle/enemy_skills/enemy_fire_cloak_weapon.h"
#include "battle/enemy_skills/enemy_healing_aura.h"
#include "battle/enemy_skills/enemy_impact_weapon.h"
#include "battle/enemy_skills/enemy_jump_weapon.h"
#include "battle/enemy_skills/enemy_probability_weapon.h"
#include "battle/enemy_skills/enemy_random_range.h"
#include "battle/enemy_skills/enemy_summon_weapon.h"
#include "battle/enemy_skills/enemy_wall_skills.h"
#include "battle/enemy_skills/enemy_weapon_controler.h"
#include "battle/enemy_skills/guided_missiles.h"
#include "battle/enemy_skills/hero_debuffs.h"
#include "battle/equipment/equipmeng_eff.h"
#include "battle/modes/enemy_effects.h"
#include "battle/modes/guild_fight.h"
#include "battle/modes/ruins_run.h"
#include "battle/modes/tower_run.h"
#include "battle/scene/battle_report.h"
#include "battle/scene/battle_tips.h"
#include "battle/scene/boss_fence.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/kills.h"
#include "battle/scene/level_buffs.h"
#include "battle/scene/level_effects.h"
#include "battle/scene/party.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/revival.h"
#include "battle/scene/run_counters.h"
#include "battle/scene/summons.h"
#include "battle/scene/targets.h"
#include "battle/scene/time_stop.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero.h"
#include "battle/units/summon_item.h"
#include "battle/units/wall.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/waves/field_events.h"
#include "battle/weapons/blade/energy_spear_weapon.h"
#include "battle/weapons/blade/flying_blade_weapons.h"
#include "battle/weapons/blade/flying_sword_weapon.h"
#include "battle/weapons/blade/katana_weapon.h"
#include "battle/weapons/earth/meteor_weapon.h"
#include "battle/weapons/earth/slimer_weapon.h"
#include "battle/weapons/earth/spike_trap_weapon.h"
#include "battle/weapons/fire/dragon_fire_weapon.h"
#include "battle/weapons/fire/fire_ball_weapon.h"
#include "battle/weapons/fire/fire_bird_weapon.h"
#include "battle/weapons/fire/fire_cloak_weapon.h"
#include "battle/weapons/fire/fire_dragon_weapon.h"
#include "battle/weapons/ice/frost_claw_weapon.h"
#include "battle/weapons/ice/ice_cannon_weapon.h"
#include "battle/weapons/ice/ice_dragon_weapon.h"
#include "battle/weapons/ice/ice_penguin_weapon.h"
#include "battle/weapons/laser/aureole_weapon.h"
#include "battle/weapons/laser/magic_laser_weapon.h"
#include "battle/weapons/lightning/lightning_chain_weapon.h"
#include "battle/weapons/lightning/thunder_ball_weapon.h"
#include "battle/weapons/lightning/thunder_strike_weapon.h"
#include "battle/weapons/machinery/claw_machine_weapon.h"
#include "battle/weapons/machinery/doll_bomb_weapon.h"
#include "battle/weapons/machinery/drones_weapon.h"
#include "battle/weapons/machinery/gear_weapon.h"
#include "battle/weapons/machinery/machine_snake_weapon.h"
#include "battle/weapons/machinery/mecha_weapon.h"
#include "battle/weapons/machines/fire_shield_weapon.h"
#include "battle/weapons/machines/god_laser_weapon.h"
#include "battle/weapons/machines/missile_weapon.h"
#include "battle/weapons/machines/tyrannosaurus_weapon.h"
#include "battle/weapons/passive_weapon.h"
#include "battle/weapons/pets/pet_weapons.h"
#include "battle/weapons/summons/gemini_weapon.h"
#include "battle/weapons/summons/ghost_summon_weapon.h"
#include "battle/weapons/summons/ghost_weapon.h"
#include "battle/weapons/summons/puppet_summon_weapon.h"
#include "battle/weapons/summons/puppet_weapon.h"
#include "battle/weapons/wall/bat_dmg_weapon.h"
#include "battle/weapons/wall/counter_injury_weapon.h"
#include "battle/weapons/wall/fire_wall_weapon.h"
#include "battle/weapons/wall/landmine_weapon.h"
#include "battle/weapons/wall/rolling_wood_weapon.h"
#include "battle/weapons/wind/tornado_weapon.h"
#include "battle/weapons/wind/wind_blade_weapon.h"
#include "battle/weapons/wind/witch_umbrella_weapon.h"
#include "engine/core/content.h"
#include "engine/core/text.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/battle/cards/get_weapon_select.h"
#include "ui/screens/battle/cards/gold_level_select.h"
#include "ui/screens/battle/ui_battle.h"

namespace {

// Everything here is decided by exact type: typeid on a reference to a weapon gives its dynamic
// class, so a subclass of a listed weapon does not count as listed. Has and Write ask the same
// question, so a weapon missing from the list fails both.
template <class... Kinds>
struct KindList {
  static bool Has(const BaseWeapon& weapon) { return ((typeid(weapon) == typeid(Kinds)) || ...); }
  // Gives the members of a weapon to Write under its real class. The fold stops at the first kind
  // whose typeid matches: the comma operator makes that branch true after writing, and the
  // static_cast is reached only behind the match. False means that nothing was written and the
  // caller has to do it.
  static bool Write(Members& to, const std::string& name, const BaseWeapon& weapon) {
    return ((typeid(weapon) == typeid(Kinds) && (to.Write(name, static_cast<const Kinds&>(weapon)), true)) ||
            ...);
  }
};
using Weapons =
    KindList<AoShuFeiJianWeapon, AoShuFeiJianWeapon2, AureoleWeapon, BatDmgWeapon, ClawMachineWeapon,
             ConnnectSkillWeapon, CounterInjuryWeapon, DollBombWeapon, DragonFireWeapon, DronesWeapon,
             EnemyAreaInstantWeapon, EnemyBallisticWeapon, EnemyBombWeapon, EnemyBoomerangWeapon,
             EnemyClimbTowerWeapon, EnemyCobwebWeapon, EnemyDamagePrefabWeapon, EnemyDevourWeapon,
             EnemyDiffuseDmgWeapon, EnemyFireCloakWeapon, EnemyHealingAuraWeapon, EnemyImpactWeapon,
             EnemyImposeHeroBuffWeapon, EnemyInterceptBallisticWeapon, EnemyJumpWeapon, EnemyKillWeapon,
             EnemyLossHpRateWeapon, EnemyMissAttackWeapon, EnemyProbabilityGetBuffOrSkillWeapon,
             EnemyRandomRangeWeapon, EnemyShieldWeapon, EnemySummonWeapon, EnemyWallHpRateDmgWeapon,
             EnergySpearWeapon, FireBallWeapon, FireShieldWeapon, FireBirdWeapon, FireCloakWeapon,
             FireDragonWeapon, FireWallWeapon, FlyingSwordWeapon, FrostClawWeapon, FuncCreateGold,
             FuncInvincible, FuncPickExp, GearWeapon, GeminiWeapon, GhostSummonWeapon, GhostWeapon,
             GodLaserWeapon, GuidedMissilesWeapon, IceCannonWeapon, IceDragonWeapon, IcePenguinWeapon,
             KatanaWeapon, LandmineWeapon, LightningChainWeapon, MachineSnakeWeapon, MagicLaserWeapon,
             MechaWeapon, MeteorWeapon, MissileWeapon, PassiveWeapon, PuppetSummonWeapon, PuppetWeapon,
             RollingWoodWeapon, SlimerWeapon, SpikeTrapWeapon, ThunderBallWeapon, ThunderStrikeWeapon,
             TornadoWeapon, TyrannosaurusWeapon, WindBladeWeapon, WitchUmbrellaWeapon>;

// Attributes lie in the order in which they were first written.
void WriteAttributes(Members& to, const std::string& name, const ActorBase& actor) {
  // Goes by the number of the attribute and not by the order in the actor, so two moments agree
  // even if their bonuses arrived in a different order. A value of zero is left out; an attribute
  // that was set back to zero therefore looks the same as one never touched.
  for (int32_t type = 0; type < int32_t(ActorAttribute::Count); ++type)
    if (const float value = actor.GetData(ActorAttribute(type)); value != 0)
      to.all[name + ": Attribute." + std::to_string(type)] = engine::ToText(value, 3);
}

// A missing controller writes nothing, so units without weapons can be passed in as they are.
void WriteWeapons(Members& to, const std::string& name, const BaseWeaponController* weapons) {
  if (!weapons) return;
  // Counts how often each ID has come up so far. Two weapons with ID 7 under "Wall" become
  // "Wall/7.0" and "Wall/7.1"; without the count both would write to the same keys. Weapons of
  // different IDs may change places between two moments, those of the same ID may not.
  std::map<int32_t, int> seen;
  for (const Ref<BaseWeapon>& weapon : weapons->EquipWeapons) {
    // Empty places are passed over before the count, so they do not shift the numbers of the
    // weapons behind them.
    if (!weapon) continue;
    const std::string own =
        name + "/" + std::to_string(weapon->ID()) + "." + std::to_string(seen[weapon->ID()]++);
    // A kind that is not in the list is still written, but only as a BaseWeapon, without the
    // members its own class adds. UnknownMembers is what brings such a kind to light.
    if (!Weapons::Write(to, own, *weapon)) to.Write(own, *weapon);
  }
}

// The counterpart of KindList for features. They are compared by name, because FeaturesInUse finds
// them as text in the sources and has no types to offer; ShortName has to spell a class as the
// sources do between the angle brackets.
template <class... Kinds>
struct FeatureList {
  static bool Has(std::string_view name) { return ((name == engine::ShortName(typeid(Kinds))) || ...); }
  // The fold over the comma runs through the whole list in order and fetches each feature from the
  // battle that is going on.
  static void Write(Members& to) { (to.Write(engine::ShortName(typeid(Kinds)), InBattle<Kinds>()), ...); }
};
using Features = FeatureList<BattleReport, BattleTips, BossFence, Drops, EnemyEffects, FieldEvents,
                             GuildFight, HandbookBonuses, Kills, LevelBuffs, LevelEffects, LevelUpQueue,
                             Party, PassRule, PickSeries, Pickups, RandomWeaponPool, Revival, RuinsRun,
                             RunCounters, Summons, TimeStop, TowerRun, Turntables>;

// These keep nothing from one second to the next that a player would miss.
constexpr std::string_view kForTheMoment[] = {
    "BallisticsInFlight", "BattleCheats", "BattleSettlement",      "DamageSpread",  "FallenArcher",
    "FightSave",          "Happenings",   "MissingColliderReport", "PetProtection", "Targets"};

// The names that follow InBattle< and Feature< in the sources.
std::set<std::string> FeaturesInUse() {
  // Reads the source text rather than the program, so a feature is found even if nothing has used
  // it during the test. The set keeps each name once, however many places ask for it.
  std::set<std::string> names;
  // The path starts from the content folder, so the sources have to lie beside it when the test
  // runs. The iterator throws if the folder is not there.
  for (const auto& file :
       std::filesystem::recursive_directory_iterator(engine::ContentPath("../src/battle"))) {
    // Whatever cannot be read counts as empty text and adds no names.
    const std::string text = engine::ReadFile(file.path()).value_or("");
    for (const std::string_view asked : {"InBattle<", "Feature<"})
      for (size_t at = 0; (at = text.find(asked, at)) != text.npos;) {
        // Steps past the opening bracket, which gives the start of the name and also keeps the
        // next search from finding the same place again. "InBattle<Kills>()" yields "Kills"; the
        // name ends at the first closing bracket.
        at += asked.size();
        names.insert(text.substr(at, text.find('>', at) - at));
      }
  }
  // A template that passes on its own parameter reads InBattle<T>; that is no feature and would
  // otherwise be reported as unknown.
  names.erase("T");
  return names;
}

// Enemies and summons have no name, but no two stand on the same spot. It is rounded, because who comes back
// stands a hair beside it.
std::string NameOf(std::string_view kind, int32_t id, Vec2 at) {
  // Whole hundredths keep the text stable: 1.234 and 1.2341 both become "123". lround returns an
  // integer, so a hair below zero gives "0" and not "-0". An id of 7 at 1.234, -0.001 is named
  // "Enemy7 at 123,0".
  const auto hundredths = [](float value) { return std::to_string(std::lround(value * 100)); };
  return engine::Format("{0}{1} at {2},{3}",
                        {std::string(kind), std::to_string(id), hundredths(at.x), hundredths(at.y)});
}

}  // namespace

// The head count is compared first, and the enemies are looked at one by one only if it fits. With
// no enemies ordered and none alive the answer is true, since none_of holds for an empty list.
bool AllHaveArrived() {
  const auto enemies = InBattle<Targets>().LivingEnemies();
  return enemies.size() == size_t(TheBattle().enemiesSpawn->EnemyCount) &&
         std::ranges::none_of(enemies, [](const Enemy* enemy) {
           // An enemy whose ComesBackAs reports zero hit points, though he is among the living, is
           // taken to be in the middle of a change, and one whose weapons still load has not all
           // his skills. Members written down at such a moment would differ from those of a
           // settled field.
           const bool transforms = enemy->ComesBackAs().hp == 0;
           return transforms || enemy->Weapon()->IsLoading();
         });
}

// Collects everything into one map whose keys begin with the name of the owner, so each owner
// needs a name that nobody else has. The map sorts by key, hence the order of the blocks below
// does not show in the result. It needs a running battle: spawner and wall are used without asking
// whether they exist.
std::map<std::string, std::string> FightMembers() {
  Members to;
  const Battle& battle = TheBattle();
  // Without a battle screen there is no page, and so no open choice.
  const bool choosing = UIBattle::Instance() && UIBattle::Instance()->LvUpPage->object().Active();
  const bool only_by_stage = battle.IsFourToTwoSkillMode() && !battle.IsGuildMode();  // none for a level-up
  const size_t waiting = InBattle<LevelUpQueue>().Waiting();
  // Adds the choice on the open page to those still in the queue: three waiting with the page
  // closed and two waiting with it open both give "3". Where choices come only by stage the queue
  // is ignored and the figure is 0 or 1.
  to.all["Owed: choices"] = std::to_string((only_by_stage ? 0 : waiting) + (choosing ? 1 : 0));
  to.Write("Battle", battle);
  to.Write("Cards", ChooseSkillMgr::Instance());
  Features::Write(to);
  to.Write("Spawner", *battle.enemiesSpawn);
  to.Write("Wall", *battle.wall);
  WriteWeapons(to, "Wall", battle.wall->weaponControl.Get());
  for (const Ref<Hero>& hero : battle.heroes) {
    // The Id of the row is the whole name, with no position, so a hero who has moved is still
    // compared with himself. This relies on each hero of the party coming from a different row.
    const std::string name = "Hero" + std::to_string(hero->roleTable->Id);
    to.Write(name, *hero);
    // Equipment gets a prefix of its own, so its members cannot fall on the same keys as those of
    // the hero.
    to.Write(name + "/Equipment", *hero->EquEff);
    // Only heroes have their attributes listed one by one; wall, machines, enemies and summons go
    // without.
    WriteAttributes(to, name, *hero);
    WriteWeapons(to, name, hero->weaponControl.Get());
  }
  for (const Ref<WarMachine>& machine : battle.war_machine) {
    const std::string name = "Machine" + std::to_string(machine->WarMachineTable->Id);
    to.Write(name, *machine);
    WriteWeapons(to, name, machine->weaponControl.Get());
  }
  for (Enemy* enemy : InBattle<Targets>().LivingEnemies()) {
    // Named after the spot given by ComesBackAs, not after where he stands now, so that the name
    // matches the one he has after coming back.
    const std::string name = NameOf("Enemy", enemy->tableData->Id, enemy->ComesBackAs().pos);
    to.Write(name, *enemy);
    WriteWeapons(to, name, enemy->Weapon());
  }
  // The list holds actors of several kinds. The cast keeps the SummonItems and drops the rest, and
  // a null pointer comes out of it as null.
  for (const LifeRef<ActorBase>& actor : InBattle<Summons>().AllSummons)
    if (const auto* unit = dynamic_cast<const SummonItem*>(actor.Get()))  // they take up their weapons anew
      to.Write(NameOf("Summon", unit->SummonTable->Id, unit->WPosition()), *unit);
  // The map is a member of a local object and would be copied on return without the move.
  return std::move(to.all);
}

// Guards the two lists above in two ways: features are looked up by the names in the sources,
// weapons by the classes that are registered. An empty result means that both lists are complete.
std::set<std::string> UnknownMembers() {
  std::set<std::string> unknown;
  // A feature passes if it is written down or is named among those kept only for the moment.
  for (const std::string& feature : FeaturesInUse())
    if (!Features::Has(feature) && !std::ranges::count(kForTheMoment, feature)) unknown.insert(feature);
  for (auto* kind = engine::ClassEntry::First(); kind; kind = kind->next) {
    // The sample is made only to learn its dynamic type and is released at the end of each round.
    // A class that cannot be made gives null, which the cast below turns into "no weapon", just as
    // it does for classes of another kind.
    const Own<Living> sample(kind->make ? kind->make() : nullptr);
    const auto* weapon = dynamic_cast<const BaseWeapon*>(sample.get());
    // Has wants the exact class, so a new subclass of a listed weapon is reported as well.
    if (weapon && !Weapons::Has(*weapon)) unknown.insert(std::string(kind->name));
  }
  return unknown;
}
