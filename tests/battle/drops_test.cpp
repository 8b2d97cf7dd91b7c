/*
 * Plays short simulated battles and checks how drops are asked for, appear, lie, fly to the hero
 * and take effect, and that the level tables offer loot that works. Most tests share a fixture
 * that starts a battle without waves; they ask for items, let time run, then read the totals of
 * the field, the hero and the pickups. Nothing lies on the field until a frame has run, so time
 * must be played between a request and its check. Table rows are edited in place, which is how one
 * item is made to stand in for another type. Two tests at the end set up their own runs, one to
 * save and continue a battle, one to fight with a real weapon.
 */
#include "battle/drops/drops.h"

#include <set>

#include "battle/battle_run.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/pickups.h"
#include "battle/drops/turntables.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/kills.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/revival.h"
#include "battle/scene/targets.h"
#include "battle/units/hero.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "battle/weapons/weapon_run.h"
#include "data/levels/level_rules.h"
#include "data/shop/draw_pools.h"
#include "framework/constants.h"
#include "framework/enumerations/items.h"
#include "tables/enemy_tables.h"
#include "tables/item_tables.h"
#include "tables/level_tables.h"
#include "tables/wave_tables.h"

using Const::TableDefine::ItemType;

namespace {

using Const::TableDefine::Level::EffectType;

// Follows drops into the items they yield, and those items' own DropId in turn. The set doubles as
// the mark of what was visited: an item is expanded only when it is newly inserted, so boxes that
// contain each other, or one item in many tiers, cannot make the recursion endless.
void AddLoot(std::set<int32_t>& loot, const IntList& drops) {
  for (const int32_t drop : drops)
    for (const DrawTier& tier : TiersOf(drop))
      for (const DrawTier::Line& line : tier.lines)
        if (loot.insert(line.item).second) AddLoot(loot, {Utils::Table::Load<DRItem>(line.item)->DropId});
}

// The items that can lie or fall on the field of a level, and what its crates hold.
std::set<int32_t> LootOf(const DRLevel& level) {
  std::set<int32_t> loot;
  for (const IntList* boxes : {&level.InitialBox, &level.InitialBox1})
    for (const int32_t box : *boxes) {
      // The box counts as loot itself, because it must also do something when hit or picked; its
      // contents are added separately.
      loot.insert(box);
      AddLoot(loot, {Utils::Table::Load<DRItem>(box)->DropId});
    }
  // Only the first number is taken as an item id. The check for empty must come first, since
  // front() of an empty list is undefined.
  if (!level.InitialExp.empty()) loot.insert(level.InitialExp.front());
  const auto add_enemy = [&](int32_t id) { AddLoot(loot, Utils::Table::Load<DREnemy>(id)->Drop); };
  for (const int32_t id : level.EnemyWaves) {
    const DRWaves& wave = *Utils::Table::Load<DRWaves>(id);
    for (const auto& group : ReadParts<SpawnEntry>(wave, &DRWaves::NormalEnemyGroup)) add_enemy(group.Enemy);
    for (const auto& group : ReadParts<EliteEntry>(wave, &DRWaves::EliteEnemyGroup)) add_enemy(group.Enemy);
    // Pointers to members let one loop read columns that share a format; a new boss column has to
    // be added to this list or its enemies' drops go untested.
    for (auto column : {&DRWaves::BOSSGroup, &DRWaves::BOSSGroup2})
      for (const auto& group : ReadParts<BossEntry>(wave, column)) add_enemy(group.Enemy);
    for (auto column : {&DRWaves::NormalEnemyDrops, &DRWaves::EliteEnemyDrops, &DRWaves::BOSSDrops})
      AddLoot(loot, wave.*column);
    for (const auto& drop : ReadParts<FieldDrop>(wave, &DRWaves::NatureDrops)) AddLoot(loot, {drop.Id});
  }
  return loot;
}

constexpr int32_t kHeapDrop = 1003;  // three heaps of gold and a gem
constexpr int32_t kChest = 216001, kLostSpark = 205005;

// Waves are off, so what appears comes from the test itself and counts on the field can be exact.
// The helpers are static where they only need the current battle, which lets a test outside the
// fixture use Hit too.
struct BattleDrops : testing::Test {
  BattleRun run;
  BattleDrops() {
    run.Start({.waves = false});
    InBattle<BattleCheats>().GM_ChangeWeaponSlot(0, true);
  }
  // Only asks for the items. They appear over the following frames, five in each, so a large count
  // needs time before OnField shows it.
  void Put(int32_t item, Vec2 at = {0, 6}, int count = 1) {
    for (int i = 0; i < count; ++i) InBattle<Drops>().DropItem(item, at, BattleDropType::Enemy);
  }
  // An item of the table that becomes one of another type, which lies still until it is picked.
  DRItem& Make(ItemType type, int32_t id = kChest) {
    // Edits the row itself, so every item of this id in the battle changes with it, not just the
    // next one. Call it before the frame in which the item appears; the returned row lets a test
    // set further fields such as DropId.
    DRItem& item = run.Edit<DRItem>(id);
    item.Type = int32_t(type);
    item.AutomaticGet = false;
    return item;
  }
  static size_t OnField() { return TheBattle().dropItemMng->Count(); }
  static Hero& TheHero() { return *TheBattle().controlHero; }
  // The large damage is no shortcut for chests that count hits: they lose one point a hit,
  // whatever the amount.
  static void Hit(IAtkable& target) { target.TakeDamage(TheHero(), 999, nullptr, PopTextType::None); }
};

}  // namespace

TEST_F(BattleDrops, FlyToTheHeroAndTakeEffect) {
  InBattle<BattleCheats>().GM_FixedLv = false;
  // The potion is measured against this loss: from full health, ending within 5000 of the maximum
  // means that at least 5000 of the 10,000 came back.
  TheHero().Hp -= 10'000;
  Enemy& victim = run.Dummy({0, 2.5f}, 1);
  for (int32_t item : {Const::DropGold2ID, Const::DropExp1ID, Const::DropPotion, Const::Dropbomb}) Put(item);
  Put(Make(ItemType::EvolutionMaterial).Id, {0, 0}, 2);  // within the hero's reach
  // Set after the request but before the first frame, and still in force at pickup: two pieces
  // worth 3 each give the 6 expected below.
  run.Edit<DRItem>(kChest).Value = 3;
  run.Play(0.3);
  run.Picture("drops");
  // After 0.3 seconds the gold is visible but still under way, so nothing may be booked yet; it
  // counts on arrival, not when it appears.
  EXPECT_EQ(InBattle<Pickups>().Gold, 0);
  run.Play(2.2);
  EXPECT_GE(InBattle<Pickups>().Gold, 30);
  EXPECT_EQ(TheHero().Exp, 5);
  EXPECT_GE(TheHero().Hp, TheHero().MaxHp() - 5000);
  EXPECT_TRUE(victim.IsDead);
  EXPECT_EQ(InBattle<Pickups>().getItems, (IntMap{{kChest, 6}}));
}

// What a drop can change: money, loot, experience, health, the enemy's too, pace, weapons, the prize wheels.
std::vector<double> Standing(const Enemy& enemy) {
  const Hero& hero = *TheBattle().controlHero;
  const Pickups& loot = InBattle<Pickups>();
  double weapons = 0;
  for (const BaseWeapon* weapon : BaseWeapon::HeroWeapons()) weapons += 1 + weapon->Level();
  return {double(loot.Gold), double(loot.getItems.size()),
          double(hero.Exp),  double(hero.Level),
          double(hero.Hp),   double(TheBattle().wall->Hp),
          double(enemy.Hp),  hero.tempChangeSpd,
          weapons,           double(InBattle<Turntables>().Waiting() + Utils::UI::IsOpen("UIMarquee"))};
}

TEST_F(BattleDrops, EachOfTheTablesDoesSomethingAtAnySpeed) {
  InBattle<BattleCheats>().GM_FixedLv = false;
  // The enemy's health is part of the snapshot, so shots of the hero's own weapon could pass for
  // the effect of an item.
  TheHero().FirstWeapon()->stopEmitter = true;
  // Answers the weapon choice without a player. Offering the weapon the hero already has turns the
  // pick into a level gained, which the snapshot sees.
  TheBattle().OnPickWeaponEvent = [](WeaponGroupType) { return TheHero().FirstWeapon()->tableData; };
  const Enemy& enemy = run.Dummy({0.5f, 6});
  std::set<int32_t> all;
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>()) all.merge(LootOf(level));
  // Guards against an empty set, with which the loops below would pass without testing anything.
  EXPECT_GT(all.size(), 10u);
  for (const float speed : {1, 2}) {
    for (const int32_t item : all) {
      TheBattle().ChangeFightTimeSpeed(speed);
      // Half health leaves room in both directions, so healing and damage can both show in the
      // snapshot, for the hero and for the wall.
      TheHero().Hp = TheHero().MaxHp() / 2;
      TheBattle().wall->Hp = TheBattle().wall->MaxHp() / 2;
      TheHero().PickAdrenaline(0);
      Put(kLostSpark, {2, 9});  // for the magnet
      run.Play(0.3);
      // Taken after the spark has had time to appear, and before the tested item is asked for.
      const auto before = Standing(enemy);
      Put(item);
      const auto acts = [&] {
        // Loops over a copy, because a hit can break a chest and take it out of the live list. The
        // references in the copy turn empty when their chest ends, hence the check.
        for (const LifeRef<DropBase>& chest : std::vector(InBattle<Drops>().brokenItems))
          if (chest) Hit(dynamic_cast<IAtkable&>(*chest));
        return Standing(enemy) != before;
      };
      // An item that does not come by itself first gets time to appear; a magnet used at once
      // would find nothing to pull.
      if (!Utils::Table::Load<DRItem>(item)->AutomaticGet) run.Play(0.2), InBattle<Pickups>().PickMagnet();
      EXPECT_TRUE(run.Until(acts, 5)) << item << " at speed " << speed;
      // Lets slow effects run out and closes the wheel, so that neither leaks into the next item's
      // snapshot.
      run.Play(2);
      Utils::UI::DeleteUI("UIMarquee");
      run.Play(0.2);
    }
  }
}

TEST_F(BattleDrops, NothingComesThatWouldBeWorthNothing) {
  TheBattle().gameMode = GameMode::Guild;  // pays no gold
  Put(Const::DropGold2ID);
  // Back to normal before the second half, so that the level alone must be the reason why its gold
  // is refused.
  TheBattle().gameMode = GameMode::Normal;
  constexpr int32_t kHeroTrial = 4101, kGoldChest = 217001;
  TheBattle().Level = Utils::Table::Load<DRLevel>(kHeroTrial);
  TheBattle().levelType = Battle::LevelType::Challenge;
  for (const int32_t gold : {Const::DropGold2ID, kGoldChest}) Put(gold);
  run.Play(0.2);
  EXPECT_EQ(OnField(), 0u);
}

TEST_F(BattleDrops, EveryLevelFillsTheChestsThatItHas) {
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>())
    for (const int32_t id : LootOf(level)) {
      if (level.Type == int32_t(Battle::LevelType::Guild)) continue;  // pays no loot
      // For gold boxes the check runs both ways: a level that is free must have an empty
      // CoinBoxGear, and one that is not free must have it filled. Diamond boxes are only required
      // to have their list filled.
      const auto type = ItemType(Utils::Table::Load<DRItem>(id)->Type);
      // Where a defeat costs nothing, it also pays nothing.
      if (type == ItemType::BoxGold)
        EXPECT_EQ(level.CoinBoxGear.empty(), Utils::Game::IsFree(Utils::Game::TypeOf(level))) << level.Id;
      if (type == ItemType::BoxDiamond) EXPECT_FALSE(level.DiamondBoxGear.empty()) << level.Id;
    }
}

// What does not fly to the hero by itself.
TEST_F(BattleDrops, LieWhereverTheLevelHasAMagnetOrPromisesALongerReach) {
  // Looks only at what waves scatter on the field, not at enemies' drops or crates, and does not
  // look inside boxes. One item that has to be fetched is enough.
  const auto has_some = [](const DRLevel& level) {
    for (const int32_t id : level.EnemyWaves)
      for (const auto& drop : ReadParts<FieldDrop>(*Utils::Table::Load<DRWaves>(id), &DRWaves::NatureDrops))
        for (const DrawTier& tier : TiersOf(drop.Id))
          for (const auto& line : tier.lines)
            if (!Utils::Table::Load<DRItem>(line.item)->AutomaticGet) return true;
    return false;
  };
  // A milestone's second value is the id of a level effect, whose type tells whether it lengthens
  // the reach.
  const auto is_reach = [](const auto& milestone) {
    return Utils::Table::Load<DRLevelEffect>(milestone.second)->Type == int32_t(EffectType::PickRange);
  };
  // Three promises oblige a level to scatter such items: a positive second AdProp, a magnet
  // anywhere in its loot, or a reward for longer reach. The size is tested first because AdProp
  // may have fewer than two entries.
  for (const DRLevel& level : Utils::Table::LoadAll<DRLevel>())
    if ((level.AdProp.size() > 1 && level.AdProp[1] > 0) || LootOf(level).contains(Const::DropMagnet) ||
        std::ranges::any_of(level.PassTimeReward, is_reach))
      EXPECT_TRUE(has_some(level)) << level.Id;
}

TEST_F(BattleDrops, AppearFiveAFrameAndGemsAreThinnedOut) {
  // Turned into gems that wait to be picked; otherwise they would fly off to the hero and the
  // count would never build up.
  Make(ItemType::GemExp, Const::DropExp1ID);
  Put(Const::DropExp1ID, {0, 6}, 1000);
  run.Frame();
  EXPECT_EQ(OnField(), 5u);
  // With the first frame this makes 100 frames, enough for 500 of the 1000 requests. Only about
  // 450 gems lie there, so some were already left out; the tolerance allows for the varying
  // number.
  run.Play(99 / 60.0);
  EXPECT_NEAR(OnField(), 450, 15);
  // At 60 frames a second the other 500 requests are handled too, yet only some 50 gems are added:
  // the field stops at 500.
  run.Play(2);
  EXPECT_EQ(OnField(), 500u);
  Put(Const::DropMagnet);                 // other kinds still appear
  Put(Make(ItemType::Gold).Id, {0, 40});  // too far away to stay
  run.Play(4);
  EXPECT_EQ(OnField(), 0u);
}

TEST_F(BattleDrops, GoldOfTheLastKillCountsAtDoubleSpeed) {
  TheBattle().ChangeFightTimeSpeed(2);
  // The level is passed before the gold is even asked for, so this also covers requests that
  // arrive after the end. At five a frame, 60 pieces need 12 frames to appear, and each must still
  // be paid.
  TheBattle().PassLevel();
  Put(Const::DropGold2ID, {0, 11}, 60);
  run.Play(2);
  EXPECT_EQ(InBattle<Pickups>().Gold, 60 * run.Edit<DRItem>(Const::DropGold2ID).Value);
}

TEST_F(BattleDrops, WhatFliesToAFallenHeroReachesHimOnceHeIsUp) {
  InBattle<BattleCheats>().GM_FixedLv = false;
  Put(Const::DropExp1ID, {0, 9});
  // Long enough for the gem to have set out, too short for it to arrive from this distance.
  run.Play(0.6);
  TheBattle().GameOver = true;  // the player is asked to revive him
  run.Play(3);
  // The gem must neither vanish nor be credited while the hero is down; its 5 points come only
  // after the revival.
  EXPECT_EQ(OnField(), 1u);
  InBattle<Revival>().Resurrection(ResurrectionType::Equip, 100);
  run.Play(3);
  EXPECT_EQ(TheHero().Exp, 5);
}

TEST_F(BattleDrops, ABombOnItsWayDoesNotGoOffInAPause) {
  Enemy& victim = run.Dummy({0, 2.5f}, 1);
  Put(Const::Dropbomb);
  run.Play(0.9);
  {
    // The pause lasts as long as this object, so it ends with the block and the bomb can finish
    // its flight in the time played afterwards.
    const engine::Pause pause;
    run.Play(3);
    EXPECT_FALSE(victim.IsDead);
  }
  run.Play(2);
  EXPECT_TRUE(victim.IsDead);
}

TEST_F(BattleDrops, DeathsAreBookedByTheirKind) {
  // Kills and bosses are running totals, so the order of the rows matters. The heap holds four
  // items: doubling makes 8 for the grunt but leaves 4 for the other two. A Default death is not
  // counted as a kill, and it costs the grunt its drops, while 1006 still leaves its four.
  const struct {
    int32_t enemy;
    KillType how;
    bool doubled;
    size_t drops;
    int32_t kills, bosses;
  } cases[] = {{kGrunt, KillType::Hero, true, 8, 1, 0},
               {1006, KillType::Hero, true, 4, 2, 0},
               {2001, KillType::Bomb, true, 4, 3, 1},
               {kGrunt, KillType::Default, true, 0, 3, 1},
               {1006, KillType::Default, true, 4, 3, 1}};
  for (const auto& c : cases) {
    Enemy& enemy = run.Dummy({0, 8}, 10, c.enemy);
    // Booked directly rather than by damage, so that each row can choose the way of dying.
    InBattle<Kills>().EnemyDead(&enemy, {kHeapDrop}, c.how, {0, 8}, c.doubled);
    enemy.ImmediatelyDead();
    run.Play(0.1);
    EXPECT_EQ(OnField(), c.drops) << c.enemy;
    EXPECT_EQ(InBattle<Kills>().KillAmount, c.kills);
    EXPECT_EQ(InBattle<Kills>().KillBossAmount, c.bosses);
    // Gives the drops time to reach the hero, so the next row starts counting from an empty field.
    run.Play(2);
  }
}

TEST_F(BattleDrops, AChestBreaksOnceHoweverOftenItIsHit) {
  // The first number sets the hits this chest takes: 3, so two hits leave 1.
  run.Edit<DRWaves>(101).SkillAtkTimes = {3, 4};
  Make(ItemType::PetBox_Fight).DropId = kHeapDrop;
  Put(kChest);
  run.Play(0.2);
  IAtkable& chest = *InBattle<Targets>().OverlapCircleAll({0, 6}, 0.1f).at(0);
  Hit(chest);
  Hit(chest);
  EXPECT_EQ(chest.GetHp(), 1);
  // The first of these breaks the chest and the other two come too late. Four items prove that the
  // heap fell once, not two or three times, and that the chest itself is gone.
  for (int i = 0; i < 3; ++i) Hit(chest);
  run.Play(0.1);
  EXPECT_EQ(OnField(), 4u);
  EXPECT_TRUE(InBattle<Drops>().brokenItems.empty() && InBattle<Targets>().visibleObjectList.empty());
}

TEST_F(BattleDrops, AWeaponChestIsCollectedOnlyAfterItHasBurst) {
  const int32_t level = TheHero().FirstWeapon()->Level();
  TheBattle().OnPickWeaponEvent = [](WeaponGroupType) { return TheHero().FirstWeapon()->tableData; };
  Put(Make(ItemType::WeaponbBox_Fight).Id);
  run.Play(0.2);
  // The magnet must leave a closed weapon chest alone; the same call after the hit collects it and
  // raises the weapon by one level.
  InBattle<Pickups>().PickMagnet();
  run.Play(2);
  ASSERT_EQ(OnField(), 1u);
  Hit(*InBattle<Targets>().visibleObjectList.at(0));
  InBattle<Pickups>().PickMagnet();
  run.Play(2);
  EXPECT_EQ(OnField(), 0u);
  EXPECT_EQ(TheHero().FirstWeapon()->Level(), level + 1);
}

TEST_F(BattleDrops, AFireJarBurnsWhereItLayUntilItsFireIsOut) {
  constexpr int32_t kFireJar = 291902;
  Enemy& burnt = run.Dummy({1, 6});
  Put(kFireJar);
  // Nobody hits or picks the jar: it has to catch fire by itself. The health noted here is
  // compared again later, to show that the fire goes on burning rather than hurting once.
  run.Play(1.3);
  const int64_t left = burnt.Hp;
  EXPECT_LT(left, BattleRun::kDummyHp);
  run.Picture("fire_jar");
  run.Play(1.5);
  EXPECT_LT(burnt.Hp, left);
  run.Play(1);
  EXPECT_EQ(OnField(), 0u);
}

TEST_F(BattleDrops, ChestsOpenOneWheelAtATime) {
  Put(217001, {0, 3}, 2);
  ASSERT_TRUE(run.Until([] { return Utils::UI::IsOpen("UIMarquee"); }, 5));
  // The first wheel is never closed, so the second chest must stay in the queue however long this
  // lasts.
  run.Play(4);
  EXPECT_EQ(InBattle<Turntables>().Waiting(), 1u);
}

TEST_F(BattleDrops, AChestThatIsPickedAfterTheLastEnemyStaysClosed) {
  run.Edit<DRLevel>(1).PassType = int32_t(Const::TableDefine::Level::PassType::KillAmount);
  // The rule has to be set up again, because the row was changed after the battle had started.
  InBattle<PassRule>().Init(*TheBattle().Level);
  Put(217001);
  EXPECT_FALSE(run.Until([] { return Utils::UI::IsOpen("UIMarquee"); }, 5));
  // Shows that the battle was really won, so the wheel stayed shut for that reason.
  EXPECT_TRUE(TheBattle().IsVictory);
}

TEST(ContinuedDrops, WhatWasOnItsWayToTheHeroStillComes) {
  constexpr int32_t kArmedBubble = 291901;
  DataFolder device;
  const auto on_their_way = [] {
    return std::ranges::count_if(TheBattle().dropItemMng->All(), [](auto* drop) { return drop->isPick; });
  };
  // Kept outside the block, because the first run must be gone before the second one opens the
  // same folder.
  int64_t picked = 0;
  {
    BattleRun run(device.path);
    run.Start({.waves = false, .screen = true});
    for (const float x : {-2, 0, 2})
      InBattle<Drops>().DropItem(Const::DropExp1ID, {x, 9}, BattleDropType::Enemy);
    InBattle<Drops>().DropItem(kArmedBubble, {1, 9}, BattleDropType::Enemy);
    run.Play(0.5);
    // A reference to the live list, not a copy: the loop hits the first entry until it breaks and
    // leaves the list, and ends once the list is empty.
    const auto& bubbles = InBattle<Drops>().brokenItems;
    while (!bubbles.empty()) BattleDrops::Hit(dynamic_cast<IAtkable&>(*bubbles[0]));
    run.Play(0.1);
    InBattle<Pickups>().PickMagnet();
    picked = on_their_way();
    // Three gems were already flying, so more than three means that what the bubble held is on its
    // way too.
    EXPECT_GT(picked, 3);
    InBattle<FightSave>().SaveBattle();
  }
  BattleRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  // A single frame brings the saved items back but leaves no time for one to arrive, so the
  // numbers can be compared exactly.
  run.Frame();
  EXPECT_EQ(on_their_way(), picked);
}

TEST(ChestBeforeTheWall, DrawsShotsWhileEnemiesCome) {
  constexpr int32_t kCrate = 291900;
  WeaponRun run(kFireBird);
  InBattle<Drops>().DropItem(kCrate, {1.5f, 4}, BattleDropType::AutoSpawn);
  run.Play(0.5);
  const auto& chests = InBattle<Drops>().brokenItems;
  ASSERT_EQ(chests.size(), 1u);
  // The reference sees the chest leave the list, so the fight stops as soon as it breaks; twenty
  // rounds are the limit. Enemies keep coming, so the weapon has to spare shots for the chest.
  for (int second = 0; second < 20 && !chests.empty(); ++second) run.Fight(1, 6, 50);
  EXPECT_TRUE(chests.empty());
}
