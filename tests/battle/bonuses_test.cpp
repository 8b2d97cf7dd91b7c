// What talents, gems, lords, bonds, modules and the like promise is what changes in a fight. Each source is
// tried with every kind of bonus that its rows name; a kind that no measure knows fails.
#include "app/player_helpers.h"
#include "battle/allies/ally_weapon_controler.h"
#include "battle/allies/war_machine.h"
#include "battle/battle_run.h"
#include "battle/enemies/enemy.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/weapon_run.h"
#include "data/equipment/gems.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/machines/mecha_chips.h"
#include "data/talents/talents.h"
#include "data/walls/wall_lords.h"
#include "framework/enumerations/battle.h"
#include "framework/skill_ids.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/skill_tables.h"
#include "tables/war_machine_tables.h"
#include "user.pb.h"

namespace {

namespace Skill = Const::SkillType;
using enum WeaponAttributeType;
using Utils::Table::LoadAll;

constexpr int32_t kBlow = 100'000;
constexpr int32_t kTries = 100'000;
constexpr int32_t kAldo = 501010, kPip = 501024, kMarten = 501025;  // wind, energy, physical

Hero& First() { return *TheBattle().controlHero; }
Wall& TheWall() { return *TheBattle().wall; }

// ---- Measures

double Hit(ActorBase& attacker, BaseWeapon* weapon, BattleRun& run, ActorType victim = ActorType::EnemyNormal,
           PopTextType type = PopTextType::None) {
  attacker.SetData(ActorAttribute::CritProb, ActorBase::Origin::Equip, -1000);
  Enemy& dummy = run.Dummy({0, 6});
  dummy.actorType = victim;
  return dummy.TakeDamage(attacker, kBlow, weapon, type);
}
double BossHit(BattleRun& run) { return Hit(First(), nullptr, run, ActorType::EnemyBoss); }
double CritHit(BattleRun& run) {
  return Hit(First(), nullptr, run, ActorType::EnemyNormal, PopTextType::CritDmg);
}
template <WeaponAttributeType element>
double ElementHit(BattleRun& run) {
  for (const Ref<Hero>& hero : TheBattle().heroes)
    if (hero->FirstWeapon()->Element() == element) return Hit(*hero, hero->FirstWeapon(), run);
  throw std::runtime_error("nobody has such a weapon");
}
double MachineHit(BattleRun& run) {
  WarMachine& machine = *TheBattle().war_machine.at(0);
  return Hit(machine, machine.weaponControl->FirstWeapon(), run);
}
template <PopTextType type>
double ShareOf(BattleRun& run) {
  Enemy& dummy = run.Dummy({0, 6});
  int hits = 0;
  for (int i = 0; i < kTries; ++i) hits += dummy.CaleDamage(First(), 1, PopTextType::None, {}).type == type;
  return double(hits) / kTries;
}
template <int32_t HeroPlaces::* kind>
double Places(BattleRun&) {
  return HeroPlacesWith(Global<WallLords>().WallLordSkillValue()).*kind;
}
double HitOnWall(BattleRun& run) {
  TheWall().Hp = TheWall()._maxHp = kBlow;
  return TheWall().TakeDamage(run.Dummy({0, 6}), 1000, nullptr, PopTextType::None);
}

// ---- Kinds of bonuses

double More(double plain, const DRSkillValue& row) { return plain * (1 + row.Param1); }
double Added(double plain, const DRSkillValue& row) { return plain + row.Param1; }
double Spared(double plain, const DRSkillValue& row) { return plain - row.Param1; }

struct Kind {
  int32_t type;  // SkillValue.Type
  double (*measure)(BattleRun&);
  double (*promise)(double plain, const DRSkillValue& row);
  double tolerance = 0.1;
};
constexpr int32_t kMoreBattlePlaces = 80004, kMoreStopPlaces = 80005;
const Kind kKinds[] = {
    {kMoreBattlePlaces, Places<&HeroPlaces::battle>, Added},
    {kMoreStopPlaces, Places<&HeroPlaces::stop>, Added},
    {Skill::DmgUp, [](BattleRun&) { return double(First().Atk()); }, More, 1},
    {Skill::GemAtkUp, [](BattleRun&) { return double(First().Atk()); }, Added},
    {Skill::CritRateUp, ShareOf<PopTextType::CritDmg>, Added, 0.002},
    {Skill::CritDmgUp, CritHit, [](double plain, auto& row) { return plain + row.Param1 * kBlow; }, 2},
    {Skill::EnemySeckillProb, ShareOf<PopTextType::Seckill>, Added, 0.001},
    {Skill::BossDmgUp, BossHit, More, 2},
    {Skill::FireDmgUp, ElementHit<Fire>, More, 2},
    {Skill::IceDmgUp, ElementHit<Ice>, More, 2},
    {Skill::LightingDmgUp, ElementHit<Lighting>, More, 2},
    {Skill::WindDmgUp, ElementHit<Wind>, More, 2},
    {Skill::EnergyDmgUp, ElementHit<Energy>, More, 2},
    {Skill::PhysicalDmgUp, ElementHit<Physical>, More, 2},
    {Skill::FireDmgAdd, ElementHit<Fire>, Added},
    {Skill::IceDmgAdd, ElementHit<Ice>, Added},
    {Skill::LightingDmgAdd, ElementHit<Lighting>, Added},
    {Skill::WindDmgAdd, ElementHit<Wind>, Added},
    {Skill::EnergyDmgAdd, ElementHit<Energy>, Added},
    {Skill::PhysicalDmgAdd, ElementHit<Physical>, Added},
    {Skill::WallHpUp, [](BattleRun&) { return double(TheWall().MaxHp()); }, Added},
    {Skill::WallHurtDown, HitOnWall, Spared},
    {Skill::PetChipSet_WallHurtDown, HitOnWall, Spared},
    {Skill::WallNoHurtCount,
     [](BattleRun& run) {
       int hits = 0;
       while (hits < 100 && HitOnWall(run) == 0) ++hits;
       return double(hits);
     },
     Added},
    {Skill::WallHpDown25DmgZero,
     [](BattleRun& run) {
       constexpr double kStep = 0.1;
       Enemy& enemy = run.Dummy({0, 6});
       const auto unhurt = [&] { return TheWall().TakeDamage(enemy, 10, nullptr, PopTextType::None) == 0; };
       TheWall().Hp = TheWall()._maxHp / 5;
       run.Play(kStep);
       double seconds = 0;
       for (; seconds < 100 && unhurt(); seconds += kStep) run.Play(kStep);
       return seconds;
     },
     Added, 0.2},
    {Skill::KillBossRecoverHp,
     [](BattleRun& run) {
       TheWall().SetWallMaxHp(kBlow);
       TheWall().Hp = kBlow / 2;
       Enemy& boss = run.Dummy({0, 6});
       boss.actorType = ActorType::EnemyBoss;
       boss.Kill();
       return double(TheWall().Hp) / kBlow;
     },
     Added, 0.001},
    {Skill::PetChipSet_PlayerLevelDmgUp,
     [](BattleRun& run) {
       First().Level = 5;
       return MachineHit(run);
     },
     [](double plain, auto& row) { return plain * (1 + row.Param2); }, 2},
    {Skill::PetChipSet_WallHpDown30EnemyDmgUp,
     [](BattleRun& run) {
       TheWall().Hp = TheWall()._maxHp / 4;
       return MachineHit(run);
     },
     More, 2},
};

const Kind* KindOf(int32_t type) {
  const auto found = std::ranges::find(kKinds, type, &Kind::type);
  return found == std::end(kKinds) ? nullptr : found;
}

// ---- Sources

constexpr int32_t kGem = 247137, kLeftChip = 1000002, kBessie = 801, kFirstSkin = 701001, kSkinEntry = 1001;
constexpr int32_t kSteelBond = 2101;  // three pieces of equipment

struct Source {
  const char* name;
  void (*collect)(IntList& rows);
  void (*give)(BattleRun& run, const IntList& rows);  // none: the same without the bonus
};

void Append(const IntList& from, IntList& to) { to.insert(to.end(), from.begin(), from.end()); }

void WearGem(BattleRun& run) {
  run.Grant({{kGem, 1}});
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kGem, 0, false)));
}

// Of the second place, which does not grow with the chip.
void SetChipSkills(BattleRun& run, int32_t row) {
  const DRWarChip& chip = *Utils::Table::Load<DRWarChip>(kLeftChip);
  for (const auto& skill : LoadAll<DRWarChipSkill>())
    run.Edit<DRWarChipSkill>(skill.Id).SkillValueId = skill.Group == chip.SkillGroup_2 ? row : 0;
}

void WearChips(BattleRun& run, int32_t count) {
  constexpr int32_t kFeed = 12;  // for the second skill
  run.Grant({{kLeftChip, count + kFeed}});
  auto& chips = Global<MechaChips>();
  StringList uids;
  for (const auto& chip : chips.MechaChipList()) uids.push_back(chip->uid());
  for (int32_t i = 0; i < count; ++i)
    ASSERT_TRUE(Await(chips.ReqInstallChip(kBessie, uids[i], "", chips.GetEmptySlot(kBessie, uids[i]))));
  ASSERT_TRUE(Await(chips.ReqUpMachaChip(uids[0], {uids.begin() + count, uids.end()})));
  ASSERT_TRUE(Await(Global<WarMachines>().ReqBattleMecha({kBessie})));
}

const Source kSources[] = {
    {"talent",
     [](IntList& rows) {
       for (const auto& talent : LoadAll<DRKeyEvolved>()) Append(talent.SkillValue, rows);
     },
     [](BattleRun& run, const IntList& rows) {
       run.Edit<DRKeyEvolved>(1).SkillValue = rows;
       Global<Talents>().EvolveInfo.Change([](auto& progress) { progress.set_commons(1); });
     }},
    {"gem",
     [](IntList& rows) {
       for (const auto& gem : LoadAll<DRItem>())
         if (gem.SkillId > 0 &&
             (gem.Role.empty() || KindOf(Utils::Table::Load<DRSkillValue>(gem.SkillId)->Type)))
           rows.push_back(gem.SkillId);  // the others change one hero's weapon
     },
     [](BattleRun& run, const IntList& rows) {
       if (rows.empty()) return;
       run.Edit<DRItem>(kGem).SkillId = rows[0];
       WearGem(run);
     }},
    {"equipment set",
     [](IntList& rows) {
       for (const auto& set : LoadAll<DREquipQualitySets>()) Append(set.SkillValueId, rows);
     },
     [](BattleRun& run, const IntList& rows) { run.Edit<DREquipQualitySets>(1).SkillValueId = rows; }},
    {"lord",
     [](IntList& rows) {
       for (const auto& step : LoadAll<DRCityLordLv>()) Append(step.CityLordSkill, rows);
     },
     [](BattleRun& run, const IntList& rows) {
       run.Edit<DRCityLordLv>(101).CityLordSkill = rows;
       Global<WallLords>().wallLords.Change([](auto&) {});
     }},
    {"owned skin",
     [](IntList& rows) {
       for (const DRGuideListEx* skin : Utils::Table::Group(&DRGuideListEx::Type, 1))
         Append(skin->SkillValueId, rows);
     },
     [](BattleRun& run, const IntList& rows) {
       run.Edit<DRGuideListEx>(kSkinEntry).SkillValueId = rows;
       Global<Heroes>().RoleInfo.Change([](auto& roster) { roster.add_unlockedskins(kFirstSkin); });
     }},
    {"bond",
     [](IntList& rows) {
       for (const DRGuideListEx* bond : Utils::Table::Group(&DRGuideListEx::Type, 2))
         Append(bond->SkillValueId, rows);
     },
     [](BattleRun& run, const IntList& rows) {
       const DRGuideListEx& bond = *Utils::Table::Load<DRGuideListEx>(kSteelBond);
       for (const int32_t effect : {3, 4}) run.Edit<DRGuideListEff>(effect).Attribute = {};
       for (const int32_t id : rows) {
         const auto value = Utils::Table::Load<DRSkillValue>(id);
         run.Edit<DRGuideListEff>(3).Attribute = {{value->Type, value->Param1}};
       }
       for (const int32_t piece : bond.UITarget) run.Grant({{piece, 1}});
       run.Play(3);
     }},
    {"module",
     [](IntList& rows) {
       for (const auto& skill : LoadAll<DRWarChipSkill>()) rows.push_back(skill.SkillValueId);
     },
     [](BattleRun& run, const IntList& rows) {
       SetChipSkills(run, rows.empty() ? 0 : rows[0]);
       WearChips(run, 1);
     }},
    {"module set",
     [](IntList& rows) {
       for (const auto& chip : LoadAll<DRWarChip>()) Append({chip.SetEffect_1, chip.SetEffect_2}, rows);
     },
     [](BattleRun& run, const IntList& rows) {
       for (const int32_t id : rows) run.Edit<DRWarChip>(kLeftChip).SetEffect_1 = id;
       SetChipSkills(run, 0);
       WearChips(run, rows.empty() ? 1 : 2);
     }},
};

struct EveryBonus : testing::TestWithParam<Source> {};
INSTANTIATE_TEST_SUITE_P(Sources, EveryBonus, testing::ValuesIn(kSources), [](const auto& info) {
  std::string name = info.param.name;
  std::ranges::replace(name, ' ', '_');
  return name;
});

TEST_P(EveryBonus, DoesInAFightWhatItSays) {
  std::map<int32_t, int32_t> rows;  // by type, its first row
  {
    BattleRun run;
    IntList all;
    GetParam().collect(all);
    for (const int32_t id : all)
      if (const auto row = Utils::Table::Load<DRSkillValue>(id); row && row->Param1 != 0)
        rows.try_emplace(row->Type, id);
  }
  EXPECT_FALSE(rows.empty());
  for (const auto& [type, id] : rows) {
    SCOPED_TRACE("row " + std::to_string(id) + " of type " + std::to_string(type));
    const Kind* kind = KindOf(type);
    ASSERT_TRUE(kind) << "nothing measures it";
    double promised = 0;
    const auto measure = [&](const IntList& given) {
      BattleRun run;
      run.EqualHeroes();
      GetParam().give(run, given);
      run.Start({.heroes = {kFireBird, kIceDragon, kThunderStrike, kAldo, kPip, kMarten}, .waves = false});
      const double measured = kind->measure(run);
      if (given.empty()) promised = kind->promise(measured, *Utils::Table::Load<DRSkillValue>(id));
      return measured;
    };
    EXPECT_NE(measure({}), promised);
    EXPECT_NEAR(measure({id}), promised, kind->tolerance);
  }
}

// ---- Heroes

// All that a hero deals grows: his blows, what they leave behind, and those of his units.
struct EveryHeroesDamage : testing::TestWithParam<int32_t> {
  static constexpr int32_t kStudyLevel = 6, kPuppets = 501036, kGoro = 501028;

  // To a crowd of elites in half a minute.
  static double Dealt(const std::function<void(BattleRun&)>& prepare) {
    BattleRun run;
    prepare(run);
    run.Edit<DREnemy>(kGrunt).EnemyCategory = int32_t(ActorType::EnemyElite);
    run.Start({.heroes = {GetParam()}, .waves = false});
    First()._atk = kBlow;
    for (int i = 0; i < 6; ++i) run.Dummy({float(i % 3 - 1), 2.5f + float(i / 3)}, int64_t(kBlow) * kBlow);
    run.Play(30);
    return double(First().FirstWeapon()->TotalDamage);
  }
  // With a gem that gives such a bonus of 100%.
  static double DealtWith(int32_t type) {
    return Dealt([type](BattleRun& run) {
      auto& bonus = run.Edit<DRSkillValue>(Utils::Table::Load<DRItem>(kGem)->SkillId);
      bonus.Type = type;
      bonus.Param1 = 1;
      WearGem(run);
    });
  }
};
INSTANTIATE_TEST_SUITE_P(Heroes, EveryHeroesDamage, testing::ValuesIn(AllRoles()),
                         testing::PrintToStringParamName());

TEST_P(EveryHeroesDamage, GrowsWithEachBonusForAll) {
  WeaponAttributeType element{};
  const double plain = Dealt([](auto&) {});
  {
    BattleRun run;
    run.Start({.heroes = {GetParam()}, .waves = false});
    element = First().FirstWeapon()->Element();
  }
  const std::map<WeaponAttributeType, int32_t> elements{
      {Energy, Skill::EnergyDmgUp}, {Ice, Skill::IceDmgUp},           {Physical, Skill::PhysicalDmgUp},
      {Fire, Skill::FireDmgUp},     {Lighting, Skill::LightingDmgUp}, {Wind, Skill::WindDmgUp}};
  const double strengthened = GetParam() == kPuppets ? 1 : 2;  // they strike back by themselves
  EXPECT_NEAR(DealtWith(Skill::BossDmgUp) / plain, strengthened, 0.01);
  EXPECT_NEAR(DealtWith(elements.at(element)) / plain, strengthened, 0.01);
  const double sharpened = Dealt([](BattleRun& run) {
    constexpr int32_t kWhetstone = 8301;
    run.Edit<DRWeapon>(kWhetstone).AdditionValue = {100};
    run.Edit<DRRole>(GetParam()).PassiveStar = {{kWhetstone, 1}};
  });
  EXPECT_GT(sharpened / plain, GetParam() == kGoro ? 0.99 : 1.2) << "his direct hits; Goro has none";
}

TEST_P(EveryHeroesDamage, GrowsWithTheSkinsThatHeWears) {
  std::map<int32_t, float> skins;  // by id, the share that each promises
  {
    const PlayerRun tables;
    LoadContent();
    for (const DRRoleSkin* skin : Utils::Table::Group(&DRRoleSkin::Role, GetParam()))
      skins[skin->Id] = Utils::Table::Load<DRSkillValue>(skin->SkinAttribute)->Param1;
  }
  const auto dealt = [](int32_t skin) {
    return Dealt([skin](auto&) {
      Global<Heroes>().RoleInfo.Change(
          [skin](auto& roster) { (*roster.mutable_list())[std::to_string(GetParam())].set_skin(skin); });
    });
  };
  for (const auto& [skin, share] : skins) EXPECT_NEAR(dealt(skin) / dealt(0), 1 + share, 0.001) << skin;
}

TEST_P(EveryHeroesDamage, GrowsWithHisStudies) {
  const auto dealt = [](float share) {
    return Dealt([share](BattleRun& run) {
      const DRRole& role = *Utils::Table::Load<DRRole>(GetParam());
      for (const int32_t other : OwnSkills(role, kStudyLevel, {})) run.Edit<DRSkillValue>(other).Param1 = 0;
      run.Edit<DRSkillValue>(role.StudyId.Get(kStudyLevel)).Param1 = share;
      Global<Heroes>().RoleInfo.Change(
          [](auto& roster) { (*roster.mutable_list())[std::to_string(GetParam())].set_level(kStudyLevel); });
    });
  };
  const double gained = dealt(1) / dealt(0) - 1;
  BattleRun run;
  if (Utils::Table::Load<DRRole>(GetParam())->StudyIdDesc.Get(kStudyLevel) == "Study_Damage")
    EXPECT_NEAR(gained, 1, 0.01) << "or his study names the blow that grows";
  else
    EXPECT_GT(gained, 0.2);
}

}  // namespace
