// What heroes, cards and a restart do to each other. The weapons' own tests see one hero alone.
#include <nlohmann/json.hpp>
#include <random>

#include "app/data_folder.h"
#include "battle/battle_run.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/pickups.h"
#include "battle/enemies/enemy.h"
#include "battle/fight_members.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/waves/enemies_spawn.h"
#include "battle/weapons/base_weapon.h"
#include "battle/weapons/machinery/mecha_weapon.h"
#include "data/player/local_save.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"

namespace {

// The cards that change more heroes than their own.
constexpr int32_t kTeamCards[] = {10115, 10308, 11009, 12211, 12308, 12411, 12809, 12914, 13111, 13116};
constexpr int32_t kMechas = 501042;  // a role
constexpr int32_t kWhetstone = 8301;
constexpr ActorAttribute kElements[] = {ActorAttribute::EnergyDmgUp,   ActorAttribute::IceDmgUp,
                                        ActorAttribute::PhysicalDmgUp, ActorAttribute::FireDmgUp,
                                        ActorAttribute::LightingDmgUp, ActorAttribute::WindDmgUp};

// Of each hero: his damage, his cooldown and his bonuses by element.
std::map<int32_t, FloatList> Strengths() {
  std::map<int32_t, FloatList> all;
  for (const Ref<Hero>& hero : TheBattle().heroes) {
    FloatList& his = all[hero->roleTable->Id];
    his = {float(hero->FirstWeapon()->damage()), std::round(hero->FirstWeapon()->cooldown() * 100)};
    for (ActorAttribute element : kElements) his.push_back(std::round(hero->GetData(element) * 100));
  }
  return all;
}

bool AllAreArmed() {
  const auto& heroes = TheBattle().heroes;
  return heroes.size() == InBattle<Party>().roster.size() &&
         std::ranges::all_of(heroes, [](const Ref<Hero>& hero) { return hero->FirstWeapon(); });
}

}  // namespace

// Every page shows him in the player's equipment, whose special effects act on the first hero of a fight.
TEST(Team, TheLeaderOfTheLineUpComesFirst) {
  BattleRun run;
  run.Start({.heroes = {kThunderStrike, kFireBird}, .waves = false});
  EXPECT_EQ(TheBattle().controlHero->roleTable->Id, kThunderStrike);
  EXPECT_EQ(TheBattle().heroes.size(), 2u);
}

TEST(Team, CardsForOthersCountInEveryOrderOfJoiningAndTaking) {
  DataFolder device;
  IntList events(std::begin(kTeamCards), std::end(kTeamCards));
  {
    BattleRun run;
    events.push_back(HeroCardOf(kIceDragon));  // one of them names him
    for (int32_t card : kTeamCards) {
      const int32_t joins = HeroCardOf(Utils::Table::Load<DRSkill>(card)->roleid);
      if (!std::ranges::count(events, joins)) events.push_back(joins);
    }
  }
  std::map<int32_t, FloatList> first;
  std::mt19937 dice(1);
  for (int order = 0; order < 6; ++order) {
    SCOPED_TRACE(testing::PrintToString(events));
    BattleRun run(device.path);
    run.Start({.heroes = {kFireBird}, .waves = false});
    const auto plain = Strengths();
    // A card comes once its own hero has joined, and at times while he is still on his way.
    for (IntList left = events; !left.empty();) {
      const auto next = std::ranges::find_if(left, [](int32_t card) {
        return IsHeroCard(card) ||
               std::ranges::count(InBattle<Party>().roster, Utils::Table::Load<DRSkill>(card)->roleid);
      });
      run.Take(*next);
      left.erase(next);
      if (dice() % 2) run.Until(AllAreArmed, 3);
    }
    ASSERT_TRUE(run.Until(AllAreArmed, 3));
    if (order == 0) first = Strengths();
    EXPECT_EQ(Strengths(), first);
    EXPECT_EQ(
        first.at(kFireBird),
        (FloatList{plain.at(kFireBird)[0], std::round(plain.at(kFireBird)[1] * 0.75f), 65, 0, 25, 0, 25, 0}));
    for (const Ref<Hero>& hero : TheBattle().heroes) hero->RefreshEquipSkillData();
    EXPECT_EQ(Strengths(), first) << "after the ruins have counted the cards anew";
    InBattle<FightSave>().SaveBattle();
    std::ranges::shuffle(events, dice);
  }
  BattleRun run(device.path);
  run.Continue({.waves = false});
  EXPECT_EQ(Strengths(), first) << "after a restart";
}

// Whatever the save holds is compared, so a new field is covered by writing it.
TEST(Team, AFightOfEveryModeIsSavedTheSameAfterARestart) {
  std::map<int32_t, int32_t> levels;  // the first of each type
  {
    BattleRun run;
    for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) levels.emplace(level.Type, level.Id);
  }
  for (const auto& [type, level] : levels) {
    SCOPED_TRACE("level " + std::to_string(level) + " of type " + std::to_string(type));
    DataFolder device;
    const auto save = [] {
      InBattle<FightSave>().SaveBattle();
      auto fight = nlohmann::json::parse(engine::WriteRecord(Global<LocalSave>()->fightData));
      auto result = nlohmann::json::parse(fight.at("Result").get<std::string>());
      result.erase("levelLast");  // starts over with the wave, as fightTime does
      fight["Result"] = result;
      return fight;
    };
    nlohmann::json before;
    {
      BattleRun run(device.path);
      run.takes_cards = true;
      run.Edit<DRLevel>(level).Atk = 1;  // his wall is that of a beginner
      run.StartUnasked(level, {.heroes = {kFireBird, kIceDragon, kMechas}});
      run.Until([] { return TheBattle().Settlement; }, 15);
      ASSERT_FALSE(TheBattle().Settlement);
      for (int pot = 0; pot < 2; ++pot)
        InBattle<Pickups>().PickWeapon(Utils::Table::Load<DRWeapon>(kWhetstone), false);
      run.Dummy({0, 12}).SetShildValue(2);  // out of reach
      EXPECT_EQ(TheBattle().controlHero->GetWeaponLevel(kWhetstone), 1);
      for (const Ref<Hero>& hero : TheBattle().heroes)
        if (auto* mecha = dynamic_cast<MechaWeapon*>(hero->FirstWeapon())) mecha->hearts.ShootMechaHeart();
      run.Until(AllHaveArrived, 1);
      before = save();
    }
    BattleRun run(device.path);
    run.app.speed = 0;  // so that nothing happens before the comparison
    run.Continue();
    run.Frame();
    EXPECT_EQ(TheBattle().controlHero->GetWeaponLevel(kWhetstone), 1);
    const nlohmann::json after = save();
    for (const auto& [field, value] : before.items()) {
      const bool starts_over = field == "fightTime" || field == "Crowd";  // with the wave
      EXPECT_TRUE(starts_over || after.at(field) == value)
          << field << ": " << value << " became " << after.at(field);
    }
  }
}
