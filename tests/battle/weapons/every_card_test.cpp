// What every card of every hero is worth: whoever chooses one must feel it in the fight. One hero:
// ./check 'Heroes/EveryCardOf*/501004'
#include <regex>

#include "app/player_helpers.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/fight_members.h"
#include "battle/scene/targets.h"
#include "battle/units/wall.h"
#include "battle/weapons/machinery/claw_machine_weapon.h"
#include "battle/weapons/weapon_run.h"
#include "data/equipment/gems.h"
#include "data/heroes/hero_values.h"
#include "tables/enemy_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/wave_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/text.h"

namespace {

constexpr int32_t kBusyLevels[] = {20, 23, 14, 27,
                                   30, 18, 1};  // the later ones for gems that found no use before
constexpr double kLongest = 120, kStep = 1;     // seconds
constexpr int32_t kAttack = 1000, kMatesAttack = 10;
constexpr int64_t kWallHp = 10'000'000;

// Some gems need other heroes, and frozen or stunned enemies. So two mates come along, who freeze and stun.
constexpr int32_t kMates[] = {kIceDragon, kThunderStrike};
constexpr int32_t kMatesCards[] = {10905, 12904};
constexpr int32_t kPuppets = 501036;  // they only strike back, so enemies must be able to reach them
constexpr int32_t kFrozen = 2456;     // a buff
constexpr float kFrozenSeconds = 5;

using Moment = std::vector<double>;

Moment ThisMoment() {
  Moment now{double(TheBattle().wall->Hp)};
  for (const Ref<Hero>& hero : TheBattle().heroes) now.push_back(double(hero->FirstWeapon()->TotalDamage));
  for (const Enemy* enemy : InBattle<Targets>().LivingEnemies())
    now.insert(now.end(), {double(enemy->Hp), enemy->WPosition().x, enemy->WPosition().y});
  return now;
}

// Stops as soon as the fight goes differently from a known one.
std::vector<Moment> Fight(int32_t level, int32_t role, const IntList& cards,
                          const std::vector<Moment>& known = {}, int32_t gem = 0) {
  BattleRun run;
  if (gem > 0) {
    run.Grant({{gem, 1}});
    EXPECT_TRUE(Await(Global<Gems>().rpc_gems_use(1, gem, 0, false)));
  }
  IntList team{role};
  for (int32_t mate : kMates)
    if (mate != role) team.push_back(mate);
  run.Start({.level = level, .heroes = team});
  Wall& wall = *TheBattle().wall;
  wall._maxHp = kWallHp;
  wall.Hp = kWallHp / 2;
  run.Edit<DRBuff>(kFrozen).Time = kFrozenSeconds;
  for (const Ref<Hero>& hero : TheBattle().heroes)
    hero->_atk += (hero->roleTable->Id == role ? kAttack : kMatesAttack) - hero->Atk();
  for (int32_t card : kMatesCards) ChooseSkillMgr::Instance().HandChooseSkill(card);
  for (int32_t card : cards) ChooseSkillMgr::Instance().HandChooseSkill(card);

  std::vector<Moment> fight;
  do {
    run.Play(kStep);
    fight.push_back(ThisMoment());
  } while (double(fight.size()) * kStep < kLongest &&
           (known.empty() || fight.back() == known[fight.size() - 1]));
  return fight;
}

class EveryCardOf : public testing::TestWithParam<int32_t> {};

// ---- What a choice brings

// Mixed groups that come one after the other: some fly, others carry a shield, shoot or split.
constexpr int32_t kCrowd[] = {1001, 1002, 1001, 1004, 1005, 1001, 1012, 1003};
constexpr int32_t kOtherMate = 501012;

constexpr int32_t kExceptions[] = {
    10506, 10514,  // hold those who come later: here they come together
    10512,         // stops enemies who summon: there are none
    10715,         // hurts those who are flung against the side: nobody walks near it
    11013,         // deals by the player's own attack, which is small here
    11906, 12006,  // heal units at once: nobody is hurt yet
    12113,         // fills hearts for the card that brings them home
    12017,         // room for more puppets: offered only when the field is full
    12511, 12514,  // spend hearts: offered only when there are some
    13117,         // spares one more hero from a time stop: offered only to larger teams
    12405,         // wards off a stun: these enemies stun nobody
    12517,         // hits at both ends of the wall: nobody comes there
};

// What a card acts on must be there: shields, or for a longer reach an empty field before each group.
constexpr int32_t kAgainstShields[] = {13006, 13009, 13012, 13013, 13016, 13017, 13018, 13019};
constexpr int32_t kReachFarther[] = {10309, 10708, 12051, 12251, 12651, 12751, 13151};
struct Ground {
  bool shields = false, empty = false;
  auto operator<=>(const Ground&) const = default;
};

// What two heroes do to the crowd and the crowd to the wall. The mate has a tenth of the attack, and no cards
// unless the one on trial waits for his.
struct Outcome {
  double own = 0, mate = 0, wall = 0;
  Outcome& operator+=(const Outcome& more) {
    own += more.own;
    mate += more.mate;
    wall += more.wall;
    return *this;
  }
};

Outcome HoldOff(int32_t role, const IntList& cards, double hp, int32_t luck, Ground ground = {}) {
  constexpr double kSeconds = 300;
  // Of the waves, however fast level 1 is.
  constexpr float kPaces[] = {2.4f, 1.6f, 1.37f, 1.385f, 1.4f, 1.4f};
  constexpr int32_t kLayers = 3, kEverything = 2;
  const size_t stragglers = ground.empty ? 0 : 2;
  BattleRun run;
  run.EqualHeroes();
  for (const int32_t enemy : kCrowd) run.Edit<DREnemy>(enemy).Hp = BattleRun::kDummyHp;
  const IntList& waves = Utils::Table::Load<DRLevel>(1)->EnemyWaves;
  for (size_t i = 0; i < std::size(kPaces); ++i) run.Edit<DRWaves>(waves[i]).SpeedGrow = kPaces[i];
  const int32_t weapon = Utils::Table::Load<DRRole>(role)->SkillStar.Last().first;
  const bool reaches_flyers = Utils::Table::Load<DRWeapon>(weapon)->AttackType == kEverything;
  int32_t mate = role == kFireBird ? kOtherMate : kFireBird;
  for (const int32_t card : cards)
    if (const int32_t owner = Utils::Table::Load<DRSkill>(card)->roleid; owner != role) mate = owner;
  run.Start({.heroes = {role, mate}, .waves = false});
  Wall& wall = *TheBattle().wall;
  wall._maxHp = wall.Hp = kWallHp;
  for (const Ref<Hero>& hero : TheBattle().heroes)
    hero->_atk += (hero->roleTable->Id == role ? kAttack : kAttack / 10) - hero->Atk();
  for (const int32_t card : cards) ChooseSkillMgr::Instance().HandChooseSkill(card);
  int32_t born = luck;
  for (const double end = Now().real + kSeconds; Now().real < end;) {
    if (InBattle<Targets>().LivingEnemies().size() > stragglers) {
      run.Play(0.1);
      continue;
    }
    for (const int32_t id : kCrowd) {
      if (id == kFlyer && !reaches_flyers) continue;  // they would stay at the wall and hold up all others
      ++born;
      Enemy& enemy = run.Spawn(id, {0.7f * float(born * 3 % 7 - 3), 9 + 0.7f * float(born % 3)});
      enemy.Hp = enemy._maxHp = enemy.ExpectHp = int64_t(hp * (0.5 + std::fmod(born * 0.618, 1)));
      if (ground.shields && enemy.ShieldAmount < 1) enemy.SetShildValue(kLayers);
    }
  }
  Outcome outcome{.wall = double(kWallHp - wall.Hp)};
  for (const Ref<Hero>& hero : TheBattle().heroes)
    (hero->roleTable->Id == role ? outcome.own : outcome.mate) += double(hero->FirstWeapon()->TotalDamage);
  return outcome;
}

// Compares fights with and without a card; what it needs to be offered is there in both.
class Trial {
 public:
  explicit Trial(int32_t role) : role_(role) {
    constexpr double kKills = 100;  // so that about half of the crowd reaches the wall
    for (int i = 0; i < 3; ++i) hp_ = HoldOff(role, {}, hp_, 0).own / kKills;
  }

  // Says what the card has changed if that is too little to be felt.
  std::string Fault(IntList cards) {
    constexpr int kFights = 12;
    constexpr double kOwn = 0.04, kMate = 0.15, kWall = 0.08;
    constexpr double kLuck = 3;      // a single fight must show so much more
    constexpr double kFewHits = 50;  // on the wall in a fight: more or less of them is luck
    Outcome with, without;
    const IntList before(cards.begin(), cards.end() - 1);
    const Ground ground{.shields = Contains(kAgainstShields, cards.back()),
                        .empty = Contains(kReachFarther, cards.back())};
    for (int fight = 1;; ++fight) {
      with += HoldOff(role_, cards, hp_, fight, ground);
      without += Without(before, fight, ground);
      const double own = with.own / without.own - 1, mate = with.mate / without.mate - 1,
                   wall = (without.wall - with.wall) / (without.wall + kFewHits * fight);
      const double felt = std::max({own / kOwn, mate / kMate, wall / kWall});
      if (felt > 1 + (fight < kFights ? kLuck / std::sqrt(fight) : 0)) return "";
      if (fight == kFights || (fight > 1 && own == 0 && mate == 0 && wall == 0))
        return engine::Format(
            "his damage {0}%, his mate's {1}%, the wall's loss {2}%",
            {engine::ToText(100 * own, 1), engine::ToText(100 * mate, 1), engine::ToText(-100 * wall, 1)});
    }
  }

 private:
  const Outcome& Without(const IntList& cards, int fight, Ground ground) {
    auto [known, fresh] = without_.try_emplace({cards, fight, ground});
    if (fresh) known->second = HoldOff(role_, cards, hp_, fight, ground);
    return known->second;
  }

  int32_t role_;
  double hp_ = 4 * kAttack;
  std::map<std::tuple<IntList, int, Ground>, Outcome> without_;
};

TEST_P(EveryCardOf, AHeroIsFelt) {
  std::map<int32_t, IntList> cards;  // with those that it needs to be offered
  std::map<int32_t, std::string> texts;
  {
    const WeaponRun run(GetParam());
    for (const int32_t card : WeaponRun::CardsOf(GetParam())) {
      // Mere numbers, which other tests compare with the card's text.
      const bool plain = Utils::Table::Load<DRSkillValue>(card)->AttributeGrowUp > 0;
      if (plain || std::ranges::count(kExceptions, card)) continue;
      cards[card] = WeaponRun::UpTo(card);
      const auto row = Utils::Table::Load<DRSkill>(card);
      texts[card] = Utils::Text::GetLanguageText(row->Name) + ": " + Utils::Text::GetLanguageText(row->Desc);
    }
  }
  Trial trial(GetParam());
  for (const auto& [card, taken] : cards) EXPECT_EQ(trial.Fault(taken), "") << card << " " << texts.at(card);
}

TEST_P(EveryCardOf, AGemOfTheHeroActsInAFight) {
  IntList cards, gems;
  {
    WeaponRun run(GetParam());
    cards = WeaponRun::CardsOf(GetParam());
    for (const DRItem& gem : Utils::Table::LoadAll<DRItem>())
      if (gem.SkillId > 0 && std::ranges::count(gem.Role, GetParam())) gems.push_back(gem.Id);
  }
  std::map<int32_t, std::vector<Moment>> without;  // by level
  for (const int32_t gem : gems) {
    const auto acts = [&](int32_t level) {
      auto& known = without[level];
      if (known.empty()) known = Fight(level, GetParam(), cards);
      return Fight(level, GetParam(), cards, known, gem) != known;
    };
    EXPECT_TRUE(std::ranges::any_of(kBusyLevels, acts)) << "gem " << gem << " does nothing";
  }
}

// His weapons, member by member, after he has taken every card with this attack.
std::map<std::string, std::string> ArmedWith(int32_t role, int32_t attack) {
  WeaponRun run(role);
  const auto set = [&](int32_t value) {
    run.hero()._atk = value;
    run.weapon().damage();  // keeps the last result
  };
  set(attack);
  for (int32_t card : WeaponRun::CardsOf(role)) run.Take(card);
  set(WeaponRun::kAttack);
  auto members = FightMembers();
  std::erase_if(members, [&](const auto& member) {
    return !member.first.starts_with("Hero" + std::to_string(role) + "/");
  });
  return members;
}

// Level-ups often come with a fallen elite, and that may give him more attack for a while.
TEST_P(EveryCardOf, AHeroIsWorthTheSameWhateverHisAttackWhenItIsTaken) {
  constexpr std::string_view kSetThen[] = {"division_explode_dmg", "ice_nova_dmg", "bullet_dmg"};
  const auto usual = ArmedWith(GetParam(), WeaponRun::kAttack);
  EXPECT_GT(usual.size(), 50u);
  auto changed = ArmedWith(GetParam(), 2 * WeaponRun::kAttack);
  std::erase_if(changed, [&](const auto& member) {
    const auto names = [&](std::string_view name) { return member.first.ends_with(name); };
    return usual.at(member.first) == member.second || std::ranges::any_of(kSetThen, names);
  });
  EXPECT_THAT(changed, testing::IsEmpty());
}

using Gifts = std::function<void(WeaponRun&)>;

Gifts Cards(const IntList& cards) {
  return [=](WeaponRun& run) {
    for (const int32_t card : cards) run.Take(card);
  };
}

// What a hero does to a crowd in a minute, after he has been given something. Claws hold nobody and summoned
// units do not break, so that the crowd stays where it is and luck counts for little.
double HarmOf(int32_t role, const Gifts& give = Cards({})) {
  WeaponRun run(role);
  for (const DRSkillSummon& unit : Utils::Table::LoadAll<DRSkillSummon>())
    run.Edit<DRSkillSummon>(unit.Id).BaseHp = float(BattleRun::kDummyHp);
  give(run);
  if (auto* claws = dynamic_cast<ClawMachineWeapon*>(&run.weapon())) claws->CatchChance = 0;
  for (const float x : {-2.4f, -1.2f, 0.0f, 1.2f, 2.4f})
    for (const float y : {3.0f, 4.2f, 5.4f}) run.Dummy({x, y})._speed = role == kPuppets ? 1 : 0;
  run.Play(60);
  return double(run.weapon().TotalDamage);
}

// A card that only says "15% more damage" means all that its hero does, and not his direct hits alone. What
// else it does is left out: one more push or draw of luck, and the fight would go another way.
TEST_P(EveryCardOf, AHeroPromisesNoMoreDamageThanHeGains) {
  const std::regex promise(R"(^(\d+)% more damage[.,])");
  std::map<int32_t, float> promised;  // by card
  {
    const WeaponRun run(GetParam());
    for (const DRSkill* card : Utils::Table::Group(&DRSkill::roleid, GetParam())) {
      const std::string text = Utils::Text::GetLanguageText(card->Desc);
      std::smatch found;
      if (card->PreSkillId.size() == 1 && std::regex_search(text, found, promise))
        promised[card->Id] = std::stof(found[1]) / 100;
    }
  }
  constexpr double kLeast = 0.75;  // small hits are rounded
  const double plain = HarmOf(GetParam());
  for (const auto& [card, share] : promised) {
    const auto give = [&](WeaponRun& run) {
      auto& row = run.Edit<DRSkillValue>(card);
      for (float* number : {&row.Param1, &row.Param2, &row.Param3, &row.Param4, &row.Param5})
        if (*number != share) *number = 0;
      run.Take(card);
    };
    EXPECT_GT(HarmOf(GetParam(), give) / plain - 1, kLeast * share) << "card " << card;
  }
}

// "1 more blade. Each deals 25% less damage": whoever takes nothing else must not end without any damage.
TEST_P(EveryCardOf, AHeroGainsByMoreShotsThatAreWeaker) {
  IntList cards;
  {
    const WeaponRun run(GetParam());
    for (const DRSkill* card : Utils::Table::Group(&DRSkill::roleid, GetParam()))
      if (Utils::Text::GetLanguageText(card->Desc).find("less damage") != std::string::npos)
        cards.insert(cards.end(), size_t(card->MaxTimes), card->Id);
  }
  if (!cards.empty()) EXPECT_GT(HarmOf(GetParam(), Cards(cards)), HarmOf(GetParam()));
}

// Each level raises all that he does, or heroes whose shots also explode would fall behind.
TEST_P(EveryCardOf, AHeroGainsAsMuchByALevelAsAnyOther) {
  constexpr int32_t kSteps = 20;
  constexpr double kStep = 0.02;
  const auto give = [](WeaponRun&) {
    for (const int32_t bonus :
         Utils::Actor::GetLevelUnlockSkill(*Utils::Table::Load<DRRole>(GetParam()), 1 + kSteps))
      ChooseSkillMgr::Instance().AddSkill(bonus);
  };
  EXPECT_NEAR(HarmOf(GetParam(), give) / HarmOf(GetParam()), 1 + kSteps * kStep, 0.05);
}

INSTANTIATE_TEST_SUITE_P(Heroes, EveryCardOf, testing::ValuesIn(AllRoles()),
                         testing::PrintToStringParamName());

}  // namespace
