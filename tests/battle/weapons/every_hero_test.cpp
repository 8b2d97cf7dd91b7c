// What must hold for the weapon of every hero in the Role table and for every card in the Skill table. A new
// hero is covered by adding his rows. One hero: ./check 'Heroes/*/501004'. With SHOTS=/tmp/shots the fight
// leaves pictures; with LONG=1 it lasts three minutes.
#include <malloc.h>

#include <regex>
#include <set>

#include "app/player_helpers.h"
#include "battle/choices/choose_skill_mgr.h"
#include "battle/drops/drops.h"
#include "battle/effects/effect.h"
#include "battle/scene/revival.h"
#include "battle/weapons/weapon_run.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/skill_texts.h"
#include "data/player/device_settings.h"
#include "framework/enumerations/constants.h"
#include "tables/constant_tables.h"
#include "tables/enemy_tables.h"
#include "tables/function_unlock_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"
#include "util/contains.h"
#include "util/text.h"

namespace {

constexpr int32_t kStun = 4;                    // a buff
constexpr double kLongestCycle = 30;            // seconds in which any weapon launches and hits
constexpr int32_t kNearest = 1, kFarthest = 2;  // rows of Target

// Skill types that are meant to change the weapons of other heroes.
constexpr int32_t kSharedTypes[] = {10115, 10308, 11009, 12809, 13116};
constexpr int32_t kPuppets = 501036;  // they only strike back, so enemies must be able to reach them
constexpr int32_t kCannon = 501007;
constexpr int32_t kHitNobodyElse[] = {501020, 501026, 501036, 501043};  // than those whom they aim at
constexpr int32_t kSnakes = 501043;  // a head roams until younger snakes crowd it out

// Figures that fight for a hero, and what shows where they are. The setting "Fainter effects" leaves them
// solid.
constexpr std::string_view kFigures[] = {"ChainBall",        "DragonHead",      "DragonShadow",
                                         "Hero_Drone",       "Hero_Mecha",      "Hero_MechaHeart",
                                         "Hero_MechaSprint", "Hero_MechaStand", "Hero_MechaTarget",
                                         "Hero_SnakeNode",   "Hero_传送门",     "IcePenguin",
                                         "LancerCopy",       "Slime",           "WarriorSoul"};

// Skill types that act at once and leave the weapon as it is.
constexpr int32_t kInstantTypes[] = {11906, 12006};

class EveryHero : public testing::TestWithParam<int32_t> {
 protected:
  void SendGroup() {
    for (Vec2 at : {Vec2{0, 4}, Vec2{-0.8f, 4.8f}, Vec2{0.8f, 5.2f}}) {
      Enemy& dummy = run.Dummy(at);
      if (GetParam() == kPuppets) dummy._speed = 1;
    }
  }
  bool LaunchesAndHurts() {
    const BaseWeapon& weapon = run.weapon();
    const int32_t launches = weapon.Launches();
    if (!run.Until([&] { return weapon.Launches() > launches; }, kLongestCycle)) return false;
    const uint64_t damage = weapon.TotalDamage;
    return run.Until([&] { return weapon.TotalDamage > damage; }, kLongestCycle);
  }
  void ExpectHeRisesAndFires() {
    run.hero().OnDead(KillType::Default, nullptr);
    EXPECT_EQ(run.weapon().EntitiesOut(), 0u);
    run.Play(0.5);
    InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
    EXPECT_TRUE(LaunchesAndHurts());
  }
  bool OpensACrateWithin(int seconds, size_t enemies) {
    constexpr int32_t kCrate = 291900;
    InBattle<Drops>().DropItem(kCrate, {1.5f, 3.5f}, BattleDropType::AutoSpawn);
    run.Play(0.2);
    const auto& crates = InBattle<Drops>().brokenItems;
    EXPECT_FALSE(crates.empty());
    for (; seconds > 0 && !crates.empty(); --seconds) run.Fight(1, enemies, 150);
    return crates.empty();
  }
  static size_t OnField() { return WeaponRun::Out().size() + WeaponRun::Out<Effect>().size(); }

  WeaponRun run{GetParam()};
};

TEST_P(EveryHero, HurtsAGroupReturnsAllHeTookAndFiresAgain) {
  run.Play(0.5);
  const size_t at_rest = OnField() + (GetParam() == kSnakes ? 1 : 0);
  SendGroup();
  ASSERT_TRUE(LaunchesAndHurts());
  run.KillAll();
  EXPECT_TRUE(run.Until([&] { return !run.weapon().IsAttacking() && OnField() <= at_rest; }, kLongestCycle))
      << OnField() - at_rest << " objects stay on the field";
  SendGroup();
  EXPECT_TRUE(LaunchesAndHurts());
}

TEST_P(EveryHero, ReachesTheWholeWallAndTheMiddleOfTheField) {
  run.Edit<DREnemy>(kGrunt).Hp = run.kDummyHp;  // what still flies could kill the next one on arrival
  for (Vec2 at : {Vec2{-3.4f, 1.5f}, Vec2{0, 1.5f}, Vec2{3.4f, 1.5f}, Vec2{0, 2.2f}, Vec2{0, 6}}) {
    Enemy& enemy = run.Dummy(at);
    if (GetParam() == kPuppets) enemy._speed = 1;
    EXPECT_TRUE(run.Until([&] { return WeaponRun::Lost(enemy) > 0; }, kLongestCycle)) << at.x << ' ' << at.y;
    run.KillAll();
  }
}

// The page of his weapon says "Nearest to the wall", "Farthest from the wall" or "Anyone".
TEST_P(EveryHero, AimsAtWhomHisPageNames) {
  const int32_t target = run.weapon().tableData->Target.front();
  if (target != kNearest && target != kFarthest) return;
  run.weapon().stopEmitter = true;  // until both have come
  Enemy& near = run.Dummy({-2.5f, 2});
  Enemy& far = run.Dummy({2.5f, 6});
  run.weapon().stopEmitter = false;
  Enemy& aimed_at = target == kNearest ? near : far;
  Enemy& other = target == kNearest ? far : near;
  EXPECT_TRUE(run.Until([&] { return WeaponRun::Lost(aimed_at) > 0; }, kLongestCycle));
  EXPECT_EQ(WeaponRun::Lost(other), 0);
}

// Nobody aims at a crate while enemies come, but what he sends to them must open it in passing.
TEST_P(EveryHero, OpensACrate) {
  if (std::ranges::count(kHitNobodyElse, GetParam())) return;
  EXPECT_TRUE(OpensACrateWithin(60, 6));
}

// All are while no enemy is there.
TEST_P(EveryHero, OpensACrateThatLiesAloneAtOnce) {
  if (GetParam() == kPuppets || GetParam() == kCannon) return;  // they wait for enemies
  EXPECT_TRUE(OpensACrateWithin(10, 0));
}

// Nor must he spend all his shots on what stands there.
TEST_P(EveryHero, TurnsFromATowerToAnEnemyAtTheWall) {
  run.Tower({2, 3.5f});
  run.Play(15);
  Enemy& enemy = run.Dummy({-2.5f, 1.6f});
  if (GetParam() == kPuppets) enemy._speed = 1;
  EXPECT_TRUE(run.Until([&] { return WeaponRun::Lost(enemy) > 0; }, kLongestCycle));
}

TEST_P(EveryHero, BringsNoBossNearerToTheWall) {
  if (GetParam() == kPuppets) return;  // their chain gathers whoever stands inside it
  constexpr int32_t kBoss = 2001;
  run.TakeAllCards();
  const Enemy& boss = run.Dummy({0.5f, 6}, 100 * BattleRun::kDummyHp, kBoss);
  run.Play(15);
  EXPECT_GE(boss.WPosition().y, 5.9f);
}

// It also says "Hits everything" or "Hits enemies on the ground".
TEST_P(EveryHero, ReachesFlyersAsHisPageSays) {
  constexpr int32_t kEverything = 2;
  Enemy& flyer = run.Dummy({0, 4}, BattleRun::kDummyHp, kFlyer);
  const bool reaches = run.Until([&] { return WeaponRun::Lost(flyer) > 0; }, kLongestCycle);
  EXPECT_EQ(reaches, run.weapon().tableData->AttackType == kEverything);
}

// "Keeps its target": a nearer one that comes later has to wait.
TEST_P(EveryHero, KeepsHisTargetIfHisPageSaysSo) {
  const DRWeapon& weapon = *run.weapon().tableData;
  if (weapon.Target.front() != kNearest) return;
  Enemy& first = run.Dummy({-2.5f, 5});
  ASSERT_TRUE(run.Until([&] { return WeaponRun::Lost(first) > 0; }, kLongestCycle));
  Enemy& nearer = run.Dummy({2.5f, 1.8f});
  run.Play(4);  // what flies already lands
  const int64_t before = WeaponRun::Lost(first) - WeaponRun::Lost(nearer);
  const int64_t unhurt = WeaponRun::Lost(nearer);
  run.Play(6);
  if (weapon.LockdownAttack > 0)  // a chain strikes both
    EXPECT_GE(WeaponRun::Lost(first) - WeaponRun::Lost(nearer), before);
  else
    EXPECT_GT(WeaponRun::Lost(nearer), unhurt);
}

// "Hits" counts those that last. What falls on the enemy first, such as a claw, has a line of its own.
TEST_P(EveryHero, HitsAsOftenAsHisPageSaysAtBothSpeeds) {
  const auto& page = run.weapon().AttrInUIShow;
  float hits = 0, blow = 0;
  if (!page.GetValueByType(BaseWeaponUIAttrType::DamageTimes, hits)) return;
  if (page.GetValueByType(BaseWeaponUIAttrType::RangeDamage, blow)) ++hits;
  run.weapon().ReadyIn(1e6);
  for (float speed : {1.0f, 2.0f}) {
    App::Current().speed = speed;
    Enemy& dummy = run.Dummy({0, 4});
    run.FireOnce();
    int counted = 0;
    for (const double end = Now().game + 5; Now().game < end;) {
      const int64_t before = dummy.Hp;
      run.Frame();
      counted += dummy.Hp < before;
    }
    EXPECT_EQ(counted, int(hits)) << speed;
    dummy.Kill();
  }
}

TEST_P(EveryHero, FiresAgainAfterDyingAtAnyMomentOfAnAttack) {
  run.Edit<DRConst>(int32_t(Const::TableDefine::ConstType::LockResurrectionTime)).Data = 0;
  SendGroup();
  for (double into_attack : {0.05, 0.4, 0.9}) {
    SCOPED_TRACE(into_attack);
    ASSERT_TRUE(run.Until([&] { return run.weapon().IsAttacking(); }, kLongestCycle));
    run.Play(into_attack);
    ExpectHeRisesAndFires();
  }
  // In the frame in which his attack has asked for something, for the first or the second time.
  for (int requests : {1, 2}) {
    SCOPED_TRACE(requests);
    const auto asked = [&, times = 0]() mutable {
      times += run.weapon().IsAttacking() && BattleEntityPool::Requests() > 0;
      return times == requests;
    };
    if (run.Until(asked, kLongestCycle)) ExpectHeRisesAndFires();
  }
}

TEST_P(EveryHero, HoldsHisFireWhileHeIsStunned) {
  run.Edit<DRBuff>(kStun).Time = 1000;
  SendGroup();
  ASSERT_TRUE(LaunchesAndHurts());
  run.hero().buff.AddBuff(kStun, nullptr);
  run.Play(3);  // what he had begun ends
  const int32_t launches = run.weapon().Launches();
  run.weapon().ReadyIn(0);
  run.Play(12);
  EXPECT_EQ(run.weapon().Launches(), launches);
  run.hero().DeleteBuff(kStun);
  EXPECT_TRUE(LaunchesAndHurts());
}

TEST_P(EveryHero, FiresFaintlyIfThePlayerWantsIt) {
  DeviceSettings::EffectFadeout.Set(true);
  run.TakeAllCards();
  std::set<std::string> bright;
  const auto look = [&](const Object& shown) {
    const std::string name = Utils::String::ClearNameClone(shown.name);
    const bool foe = shown.FindAbove<ActorBase>() || name.ends_with("Death");  // his ailments and his end
    if (shown.alpha > 0.5f && !foe && !std::ranges::count(kFigures, name)) bright.insert(name);
  };
  for (int i = 0; i < 150; ++i) {
    run.Fight(0.1, 12, 1500);
    for (const auto* shot : WeaponRun::Out()) look(shot->object());
    for (const auto* effect : WeaponRun::Out<Effect>()) look(effect->object());
  }
  EXPECT_THAT(bright, testing::IsEmpty());
}

TEST_P(EveryHero, FightsWithAllCardsAndGemsWithoutAnError) {
  const auto shoot = [&](const std::string& name) {
    for (int i = 1; std::getenv("SHOTS") && i <= 8; ++i) {
      run.Fight(0.3, 12, 1500);
      run.Picture(std::to_string(GetParam()) + name + std::to_string(i));
    }
  };
  shoot("-plain");
  run.TakeAllCards();
  run.Fight(std::getenv("LONG") ? 180 : 15, 12, 1500);
  shoot("-cards");
  EXPECT_GT(run.weapon().TotalDamage, 0u);
}

INSTANTIATE_TEST_SUITE_P(Heroes, EveryHero, testing::ValuesIn(AllRoles()), testing::PrintToStringParamName());

// Cards, the pause page and a phone's call come at any moment of an attack.
struct PausedHero : testing::TestWithParam<int32_t> {
  static double DamageOfAFight(bool paused) {
    WeaponRun run(GetParam());
    for (Vec2 at : {Vec2{0, 3}, Vec2{-1.2f, 3.5f}, Vec2{1.2f, 3.5f}})
      run.Dummy(at)._speed = GetParam() == kPuppets ? 1 : 0;
    for (int moment = 0; moment < 15; ++moment) {
      run.Play(0.85);
      if (!paused) continue;
      const engine::Pause pause;
      run.Play(2);
    }
    return double(run.weapon().TotalDamage);
  }
};
TEST_P(PausedHero, HurtsAsMuchAsOneWhoIsNot) {
  const double usual = DamageOfAFight(false);
  EXPECT_GT(usual, 0);
  EXPECT_NEAR(DamageOfAFight(true), usual, usual * 0.05);
}
INSTANTIATE_TEST_SUITE_P(Heroes, PausedHero, testing::ValuesIn(AllRoles()),
                         testing::PrintToStringParamName());

// The bytes of a weapon, so that a kind need not list the fields that its cards change.
std::string StateOf(BaseWeapon& weapon) {
  void* whole = dynamic_cast<void*>(&weapon);
  return {static_cast<char*>(whole), malloc_usable_size(whole)};
}

TEST(EveryCard, ChangesItsOwnWeaponAndNoOther) {
  WeaponRun run(kFireBird);
  std::map<int32_t, BaseWeapon*> weapons;  // by role
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>())
    weapons[role.Id] = &run.Equip(role.SkillStar.Last().first);

  for (const auto& [role, own] : weapons) {
    EXPECT_FALSE(WeaponRun::CardsOf(role).empty()) << role;
    for (int32_t card : WeaponRun::CardsOf(role)) {
      std::map<BaseWeapon*, std::string> before;
      for (const auto& [id, weapon] : weapons) before[weapon] = StateOf(*weapon);
      const IntFloatMap bonuses = ChooseSkillMgr::Instance().equip_skill_dic;
      run.Take(card);

      const bool for_the_run = bonuses != ChooseSkillMgr::Instance().equip_skill_dic;
      const int32_t type = Utils::Table::Load<DRSkillValue>(card)->Type;
      if (std::ranges::count(kInstantTypes, type)) continue;
      EXPECT_TRUE(for_the_run || StateOf(*own) != before[own]) << "card " << card << " does nothing";
      if (std::ranges::count(kSharedTypes, type)) continue;
      for (const auto& [weapon, state] : before)
        EXPECT_TRUE(weapon == own || StateOf(*weapon) == state)
            << "card " << card << " changes " << weapon->ID();
    }
  }
}

// A card that grows the damage or the cooldown of its weapon, by the percentage that its text promises.
TEST(EveryCard, KeepsThePromiseOfItsText) {
  WeaponRun run(kFireBird);
  run.hero()._atk = 100'000;  // so that no rounding counts
  const std::pair<int32_t, std::regex> promises[] = {{1, std::regex(R"((\d+)% more damage)")},
                                                     {7, std::regex(R"((\d+)% shorter cooldown)")}};
  int kept = 0;
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) {
    BaseWeapon& weapon = run.Equip(role.SkillStar.Last().first);
    for (int32_t card : WeaponRun::CardsOf(role.Id)) {
      const std::string text = Utils::Text::GetLanguageText(Utils::Table::Load<DRSkill>(card)->Desc);
      for (const auto& [grows, promise] : promises) {
        std::smatch found;
        const auto row = Utils::Table::Load<DRSkillValue>(card);
        if (row->AttributeGrowUp != grows || !std::regex_search(text, found, promise)) continue;
        weapon.dmgParam = 0;  // as if it were his first card
        const float damage = weapon.damage(), cooldown = weapon.cooldown();
        run.Take(card);
        const float gained = grows == 1 ? (float(weapon.damage()) - damage) / float(weapon.origin_damage())
                                        : (cooldown - weapon.cooldown()) / weapon._cooldown;
        EXPECT_NEAR(gained * 100, std::stof(found[1]), 1) << card << ": " << text;
        ++kept;
      }
    }
  }
  EXPECT_GT(kept, 40);
}

// The first hero also finds levels of his weapon in bubbles, so he may need fewer cards for them.
TEST(EveryCard, ThatBringsALevelIsOfferedUpToTheLastOne) {
  for (const auto& [role, card] : {std::pair{501014, 13602}, {501040, 13502}}) {
    WeaponRun run(role);
    run.weapon().Levelup();
    for (int taken = 0; taken < 3; ++taken) {
      EXPECT_TRUE(run.weapon().CardHelps(card)) << card;
      const int32_t damage = run.weapon().damage();
      run.Take(card);
      EXPECT_GT(run.weapon().damage(), damage) << card;
    }
    EXPECT_FALSE(run.weapon().CardHelps(card)) << card;
  }
}

// Where nobody attacks, and the thieves run up the field.
TEST(EveryCard, ThatIsIdleOrHelpsThievesIsNotOfferedInTheGoldMine) {
  constexpr int32_t kSpringboard = 10713, kHeartOfSteel = 12515, kRust = 13112;
  for (const auto& [role, card] :
       {std::pair{501015, kSpringboard}, {501042, kHeartOfSteel}, {501041, kRust}}) {
    WeaponRun run(role);
    run.Edit<DRSkill>(card).UnlockLevel = 0;
    for (const int32_t id : WeaponRun::UpTo(card))
      if (id != card) run.Take(id);
    const auto offered = [&] {
      for (int draw = 0; draw < 200; ++draw)
        if (Contains(ChooseSkillMgr::Instance().RandomSkills(3, false), card)) return true;
      return false;
    };
    EXPECT_TRUE(offered()) << card;
    TheBattle().gameMode = GameMode::Gold;
    EXPECT_FALSE(offered()) << card;
  }
}

// The rule "Not One Step Back" of a daily challenge.
TEST(EveryCard, ThatOnlyPushesIsNotOfferedWhereEnemiesCannotBePushed) {
  constexpr int32_t kNotOneStepBack = 122;
  const auto offered = [](const DRSkill& card, const IntList& terms) {
    BattleRun run;
    run.Start({.heroes = {card.roleid}, .terms = terms, .waves = false});
    for (int draw = 0; draw < 100; ++draw)
      if (Contains(ChooseSkillMgr::Instance().RandomSkills(3, false), card.Id)) return true;
    return false;
  };
  const auto moved = [](const DRSkill& card, const IntList& terms) {
    BattleRun run;
    run.Start({.heroes = {card.roleid}, .terms = terms, .waves = false});
    for (const int32_t id : WeaponRun::UpTo(card.Id)) run.Take(id);
    const Vec2 place{0, 4};
    const Enemy& dummy = run.Dummy(place);
    float farthest = 0;
    for (int second = 0; second < 20; ++second) {
      run.Play(1);
      farthest = std::max(farthest, (dummy.WPosition() - place).Length());
    }
    return farthest;
  };
  std::vector<DRSkill> cards;
  {
    const PlayerRun tables;
    LoadContent();
    for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
      if (card.OnlyPushes) cards.push_back(card);
  }
  EXPECT_FALSE(cards.empty());
  for (const DRSkill& card : cards) {
    EXPECT_TRUE(offered(card, {})) << card.Id;
    EXPECT_FALSE(offered(card, {kNotOneStepBack})) << card.Id;
    EXPECT_GT(moved(card, {}), 0.1f) << card.Id;
    EXPECT_EQ(moved(card, {kNotOneStepBack}), 0) << card.Id << " works there, too";
  }
}

// Numbers that a text gives in another measure: by the second instead of the tick, hits instead of pierced
// enemies, the whole instead of the change.
constexpr int32_t kReworded[] = {10205, 10510, 10602, 10608, 10807, 10813, 10907,
                                 10912, 11006, 11013, 11810, 12202, 12509, 12906};
constexpr int32_t kEffectNumbers[] = {13503, 13603};  // types whose Param1 only names an effect

TEST(EveryCard, SaysTheNumbersOfItsRow) {
  WeaponRun run(kFireBird);
  const std::regex number(R"((\d+(?:\.\d+)?)(%?))");
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>()) {
    const auto row = Utils::Table::Load<DRSkillValue>(card.Id);
    if (!row || std::ranges::count(kReworded, card.Id) || std::ranges::count(kEffectNumbers, row->Type))
      continue;
    const std::string text = Utils::Text::GetLanguageText(card.Desc);
    for (float param : {row->Param1, row->Param2, row->Param3, row->Param4, row->Param5}) {
      const float value = std::abs(param);
      bool said = value == 0 || value == 1 ||  // "a", "one more", "second"
                  (value == 2 && text.find("twice") != text.npos);
      for (std::sregex_iterator it(text.begin(), text.end(), number), end; it != end; ++it) {
        const float given = std::stof((*it)[1]);
        said |= (*it)[2].length()
                    ? std::abs(value * 100 - given) < 0.6f || std::abs(value * 100 - 100 - given) < 0.6f
                    : std::abs(value - given) < 0.01f;
      }
      EXPECT_TRUE(said) << card.Id << " does not say " << param << ": " << text;
    }
  }
}

// "With Loose Parts, arcane blades split into 1 more": without that card the hero fights as if he had no gem.
TEST(EveryGem, ThatNamesACardWaitsForIt) {
  const auto harm = [](int32_t role, const IntList& gems) {
    WeaponRun run(role);
    run.Wear(gems);
    for (float x : {-2.4f, -1.2f, 0.0f, 1.2f, 2.4f})
      for (float y : {3.0f, 4.2f}) run.Dummy({x, y});
    run.Play(12);
    return run.weapon().TotalDamage;
  };
  std::map<int32_t, std::pair<int32_t, int32_t>> waiting;  // type → role, gem
  {
    const WeaponRun run(kFireBird);
    for (const DRItem& gem : Utils::Table::LoadAll<DRItem>())
      if (gem.SkillId > 0 && !gem.Role.empty() &&
          Utils::Game::GetSkillValueDescString(gem.SkillId).starts_with("With "))
        waiting[Utils::Table::Load<DRSkillValue>(gem.SkillId)->Type] = {gem.Role.front(), gem.SkillId};
  }
  EXPECT_GT(waiting.size(), 5u);
  for (const auto& [type, gem] : waiting)
    EXPECT_EQ(harm(gem.first, {gem.second}), harm(gem.first, {})) << "gem type " << type;
}

// The card's face lists them, so that a player can plan. That of a hero names one alone, which wants him
// trained: he is a good pick from then on.
TEST(EveryCard, NamesTheCardsThatItLeadsTo) {
  const WeaponRun run(kFireBird);
  std::set<std::pair<int32_t, int32_t>> needed, named;
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>()) {
    for (int32_t before : card.PreSkillId)
      if (!IsHeroCard(before)) needed.emplace(before, card.Id);
    if (IsHeroCard(card.Id)) {
      ASSERT_EQ(card.UnlockSkill.size(), 1u) << card.Id;
      const auto next = Utils::Table::Load<DRSkill>(card.UnlockSkill.front());
      EXPECT_TRUE(Contains(next->PreSkillId, card.Id) && next->UnlockLevel > 1) << card.Id;
    } else {
      for (int32_t next : card.UnlockSkill) named.emplace(card.Id, next);
    }
  }
  EXPECT_EQ(named, needed);
}

// A hero's page gives the damage of a hit and the cooldown as numbers, the handbook as bars.
TEST(HandbookSkills, WhoClearlyHitsHarderOrMoreOftenHasNoShorterBar) {
  constexpr float kClearly = 1.6f;
  constexpr size_t kAttack = 0, kSpeed = 2;
  WeaponRun run(kFireBird);
  struct Skill {
    float damage, cooldown;
    const DRGuideList& entry;
  };
  std::vector<Skill> skills;
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) {
    const BaseWeapon& weapon = run.Equip(role.SkillStar.Last().first);
    skills.push_back(
        {weapon.weaponDmgParam, weapon._cooldown, *Utils::Table::Load<DRGuideList>(weapon.ID())});
  }
  for (const Skill& one : skills)
    for (const Skill& other : skills) {
      const FloatList &bars = one.entry.Ability, &others = other.entry.Ability;
      if (one.damage >= other.damage * kClearly)
        EXPECT_GE(bars[kAttack], others[kAttack]) << one.entry.Id << " and " << other.entry.Id;
      if (one.cooldown * kClearly <= other.cooldown)
        EXPECT_GE(bars[kSpeed], others[kSpeed]) << one.entry.Id << " and " << other.entry.Id;
    }
}

// Or the second choice would undo the first.
TEST(EveryCard, IsExcludedByWhatItExcludes) {
  const WeaponRun run(kFireBird);
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    for (int32_t other : card.MutexSkillId)
      EXPECT_EQ(std::ranges::count(Utils::Table::Load<DRSkill>(other)->MutexSkillId, card.Id), 1)
          << other << " can follow " << card.Id;
}

TEST(EveryLevelBonus, BelongsToTheHerosOwnWeapon) {
  constexpr int32_t kAboveAllLevels = 1000;
  WeaponRun run(kFireBird);
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) {
    IntList bonuses = Utils::Actor::GetLevelUnlockSkill(role, kAboveAllLevels);
    for (const auto& [level, study] : role.StudyId) bonuses.push_back(study);
    for (int32_t bonus : bonuses)
      EXPECT_EQ(Utils::Table::Load<DRSkillValue>(bonus)->Type / 100, role.SkillStar.Last().first / 100)
          << "bonus " << bonus << " of " << role.Id;
  }
}

}  // namespace
