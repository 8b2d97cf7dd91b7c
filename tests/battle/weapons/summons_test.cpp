// Ghosts, puppets and the twins.
#include "battle/scene/summons.h"

#include "battle/choices/choose_skill_mgr.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/fight_save.h"
#include "battle/units/wall.h"
#include "battle/weapons/summons/gemini_effects.h"
#include "battle/weapons/summons/gemini_weapon.h"
#include "battle/weapons/summons/ghost_summon_weapon.h"
#include "battle/weapons/summons/puppet_summon_weapon.h"
#include "battle/weapons/summons/unit_weapon.h"
#include "battle/weapons/weapon_run.h"
#include "tables/enemy_tables.h"
#include "tables/skill_tables.h"

namespace {

constexpr int32_t kGhosts = 501035, kPuppets = 501036, kTwins = 501037;

// Launches once and waits for the newest unit.
SummonItem& SummonOne(WeaponRun& run) {
  // Calls Launch itself, so it works even after ReadyIn(1e6) has put the weapon's own launches
  // off. The unit comes a little later, hence the 0.7 s before back() reads the newest. Only a
  // role whose weapon is a SummonBaseWeapon may be passed, as the cast throws std::bad_cast for
  // others.
  run.weapon().Launch();
  run.Play(0.7);
  return *run.weapon<SummonBaseWeapon>().summons.back();
}

// Four ghosts are summoned where three may stand. The fourth must appear where the first stood,
// and the first must leave two small ghosts that live half as long as the table says.
TEST(Ghosts, OneOverTheCapReplacesTheOldestWhichSplits) {
  WeaponRun run(kGhosts);
  auto& weapon = run.weapon<GhostSummonWeapon>();
  run.Take(Const::SkillType::GhostFission);
  run.Take(Const::SkillType::GhostFission);
  SummonItem& oldest = SummonOne(run);
  // Moved to a spot of the test's choosing, so that finding the fourth ghost there can only mean
  // that it took over this place.
  oldest.SetPosition({2.5f, 5});
  SummonOne(run);
  SummonOne(run);

  EXPECT_EQ(SummonOne(run).WPosition(), (Vec2{2.5f, 5}));
  EXPECT_EQ(weapon.summons.size(), 3u);
  std::set<float> small_x;
  for (const SummonItem* ghost : WeaponRun::Out<SummonItem>()) {
    // Out returns full ghosts as well as the small ones, so the flag has to tell them apart.
    if (!ghost->IsDivisionSummon) continue;
    small_x.insert(ghost->WPosition().x);
    EXPECT_FLOAT_EQ(ghost->LifeTime, weapon.SummonTable->LifeTime / 2);
  }
  // From x = 2.5 one small ghost lands 1.25 to the left, at 1.25, but the other only 0.5 to the
  // right, at 3. The set also shows that they do not share a place.
  EXPECT_EQ(small_x, (std::set<float>{1.25f, 3}));
}

// Two taunts overlap on one enemy. The second ghost is launched 1.7 s after the first, so the
// first is done while the second still holds the enemy; the end of the first must not clear the
// mark or the fixed position that the second relies on.
TEST(Ghosts, WhoeverANewerOneTauntsStaysUntilItIsDone) {
  WeaponRun run(kGhosts);
  run.weapon().ReadyIn(1e6);
  run.Take(Const::SkillType::GhostDmgDiffuse);
  const Enemy& enemy = run.Dummy({0, 5});
  const auto marked = [&] { return enemy.buff.Has(BuffType::Attact); };
  SummonItem& first = SummonOne(run);
  run.Play(1);
  SummonItem& second = SummonOne(run);
  ASSERT_TRUE(run.Until([&] { return !first.IsAttractEnemy; }, 2));
  EXPECT_TRUE(enemy.UseFixedPos && marked());
  ASSERT_TRUE(run.Until([&] { return !second.IsAttractEnemy; }, 2));
  run.Play(0.6);  // buffs tick twice a second
  // Nobody taunts any more, so both traces have to be gone. The 0.6 s before this cover one whole
  // half-second tick, in which the buff can run out.
  EXPECT_FALSE(enemy.UseFixedPos || marked());
}

TEST(Ghosts, TheChainFreezesEnemiesAndLetsGhostsLeaveIce) {
  WeaponRun run(kGhosts);
  // The ghost stands 0.2 beside this point and the enemy at its mirror image across x = 0. One
  // chain therefore has to reach both sides: the enemy to freeze it, the ghost to make it leave
  // ice.
  const Vec2 on_chain = Vec2{0, 1} + engine::Direction(105) * 6;
  SummonOne(run).SetPosition(on_chain + Vec2{0.2f, 0});
  run.weapon().ReadyIn(1e6);
  Enemy& touched = run.Dummy({-on_chain.x, on_chain.y});
  // The ice card is taken first because the chain is under way as soon as its card is chosen, and
  // only 0.45 s are played after that.
  run.Take(Const::SkillType::GhostIceArena);
  ChooseSkillMgr::Instance().HandChooseSkill(Const::SkillType::GhostChain);
  run.Play(0.45);
  EXPECT_TRUE(touched.IsFreezing());
  // The ice is recognised among all weapon entities on the field by its range of 3.
  EXPECT_TRUE(std::ranges::any_of(WeaponRun::Out(), [](auto* out) { return out->range == 3; }));
}

// Whether a card of the hero on the field may be offered now.
bool Offered(int32_t role, int32_t card) {
  // With every other card of the role passed as taken, this one is all that is left to pick. A
  // different result means that its conditions are not met at the moment.
  IntList others = WeaponRun::CardsOf(role);
  std::erase(others, card);
  return ChooseSkillMgr::Instance().PickOneSkill(others, role, false) == card;
}

TEST(Ghosts, NeedTimeWhileThereIsRoomAndRoomOnceTheFieldIsFull) {
  WeaponRun run(kGhosts);
  run.Grant({{kGhosts, 1}});
  ChooseSkillMgr::Instance().have_skill_id_list = {HeroCardOf(kGhosts)};
  run.Take(Const::SkillType::GhostExtraShoot);
  // The first pass looks at an empty field and then summons three ghosts, which fill it for the
  // second pass. Longer life may be offered only in the first, a higher amount only in the second.
  for (const bool full : {false, true}) {
    EXPECT_EQ(Offered(kGhosts, Const::SkillType::GhostDurtionUp), !full);
    EXPECT_EQ(Offered(kGhosts, Const::SkillType::GhostAmountUp), full);
    for (int i = 0; i < 3; ++i) SummonOne(run);
  }
}

// The hero's bonus must enter the attack of the unit and not be added again by the weapon that the
// unit carries. A bonus of one half counted twice would give 1.5 * 1.5 = 2.25 times the damage
// instead of 1.5 times.
TEST(Summons, TheBonusesOfTheirHeroRaiseTheHitsOfUnitsOnce) {
  constexpr int32_t kQuickGhosts = 11911, kStarPuppets = 12011;  // with damage beside their effect
  for (const auto& [role, card] : {std::pair{kGhosts, kQuickGhosts}, {kPuppets, kStarPuppets}}) {
    WeaponRun run(role);
    run.Take(card);
    ChooseSkillMgr::Instance().AddEquipSkill(Const::SkillType::AllHeroDmgUp, 0.5f);
    SummonOne(run);
    const auto carried = App::State<engine::Scene>().All<UnitWeapon>();
    ASSERT_EQ(carried.size(), 1u);
    EXPECT_GT(carried[0]->owner()->Atk(), run.weapon().origin_damage());
    // A difference between the two would be a bonus that the carried weapon adds on top of its
    // owner's attack, which already holds it.
    EXPECT_EQ(carried[0]->damage(), carried[0]->origin_damage());
  }
}

// When a new puppet takes over the place of an old one, the removal of the old one must not free
// that place while the new one stands on it.
TEST(Summons, OneInAnOldOnesPlaceKeepsTheNextAway) {
  WeaponRun run(kPuppets);
  auto& puppets = run.weapon<SummonBaseWeapon>().summons;
  for (int i = 0; i < 4; ++i) SummonOne(run);
  // The newest is at the back, so killing from the front leaves just the puppet whose place is
  // noted here. SummonKill takes a puppet out of the list at once; the loop relies on that, as no
  // time passes in it.
  const Vec2 place = puppets.back()->WPosition();
  while (puppets.size() > 1) puppets.front()->SummonKill();
  EXPECT_FALSE(InBattle<Summons>().IsPositionValid(place));
  puppets.front()->SummonKill();
  EXPECT_TRUE(InBattle<Summons>().IsPositionValid(place));
}

TEST(Summons, FarFromTheWallTheyDrawNoSkillThatHarmsTheWallItself) {
  constexpr int32_t kGnawer = 1030, kSparkpot = 1009;
  WeaponRun run(kFireBird);
  // The constructor of WeaponRun turns this on. It has to be off here, since the test is about
  // damage that the wall could take.
  InBattle<BattleCheats>().GM_God = false;
  // Keeps the hero from shooting, so that the sparkpot's end is its own doing.
  run.weapon().stopEmitter = true;
  const Wall& wall = *TheBattle().wall;
  // A dummy is registered as if it were a summoned unit, which gives the enemies something to go
  // for at y = 8, far from the wall, without a summoning hero.
  InBattle<Summons>().AddSummonItem(&run.Dummy({0, 8}));
  run.Dummy({1, 8.5f}, WeaponRun::kDummyHp, kGnawer);
  const LifeRef<Enemy> sparkpot(run.Dummy({-1, 8.5f}, WeaponRun::kDummyHp, kSparkpot));
  run.Play(12);
  // Without this the check of the wall would also pass if the sparkpot had never gone off.
  EXPECT_FALSE(sparkpot) << "it goes off beside them";
  EXPECT_EQ(wall.Hp, wall.MaxHp());
}

TEST(Summons, DrawWhatIsThrown) {
  constexpr int32_t kMoleSapper = 1022, kDuneBandit = 1017;
  for (const int32_t thrower : {kMoleSapper, kDuneBandit}) {
    WeaponRun run(kGhosts);
    SummonItem& ghost = SummonOne(run);
    run.weapon().stopEmitter = true;
    // This is 3.5 to the side of the thrower at x = -1, so what is thrown straight down would miss
    // the ghost. It loses hit points only if it is aimed at.
    ghost.SetPosition({2.5f, 6});
    run.Dummy({-1, 8}, WeaponRun::kDummyHp, thrower);
    EXPECT_TRUE(run.Until([&] { return ghost.Hp < ghost._maxHp; }, 9)) << thrower;
  }
}

// Gloomwings flutter down in a zigzag.
TEST(Summons, AFlyerInViewPassesAGhostAndAPuppet) {
  for (const int32_t role : {kGhosts, kPuppets}) {
    WeaponRun run(role);
    if (role == kGhosts) run.Take(Const::SkillType::GhostDmgDiffuse);
    // The row is changed before Spawn, so that the flyer starts with enough hit points to outlast
    // the test.
    run.Edit<DREnemy>(kFlyer).Hp = BattleRun::kDummyHp;
    const Enemy& flyer = run.Spawn(kFlyer, {0, 4.5f});
    SummonOne(run);
    run.Play(0.2);
    EXPECT_EQ(flyer.buff.Has(BuffType::Attact), role == kGhosts);
    // Equal speeds along both axes are its diagonal flutter. Even the flyer that carries the
    // ghost's mark must keep to it instead of making for the unit.
    EXPECT_FLOAT_EQ(std::abs(flyer.rgdb2d->velocity.x), std::abs(flyer.rgdb2d->velocity.y));
  }
}

// The cards are part of the saved fight and the unit was already strengthened by them. Neither
// loading it nor a level gained afterwards may apply them to it a second time.
TEST(Summons, AContinuedFightBringsEachUnitBackOnceAndAsStrongAsItWas) {
  constexpr int32_t kMoreDamage = 11901, kLongerLife = 11914, kMoreHp = 11916;
  const auto strength = [](const SummonItem& unit) {
    return std::tuple(unit.LifeTime, unit._maxHp, unit.Atk());
  };
  DataFolder folder;
  std::tuple<float, int64_t, int32_t> before;
  {
    BattleRun run(folder.path);
    run.Start({.heroes = {kGhosts}, .waves = false});
    for (int32_t card : {kMoreDamage, kLongerLife, kMoreHp}) run.Take(card);
    auto& weapon = dynamic_cast<SummonBaseWeapon&>(*TheBattle().controlHero->FirstWeapon());
    weapon.Launch();
    run.Play(2);
    // A value that no fresh unit would have, so that 7 after loading must come from the save.
    weapon.summons.at(0)->SetSummonHp(7);
    before = strength(*weapon.summons.at(0));
    InBattle<FightSave>().SaveBattle();
  }
  BattleRun run(folder.path);
  run.Continue({.waves = false});
  // A level gained is a moment at which bonuses could be handed out to the units again.
  TheBattle().controlHero->FirstWeapon()->Levelup();
  run.Play(0.2);
  const auto units = WeaponRun::Out<SummonItem>();
  ASSERT_EQ(units.size(), 1u);
  EXPECT_EQ(units[0]->Hp, 7);
  // It had been out for up to 2 s when it was saved. A newly summoned one would show no more than
  // the 0.2 s played since.
  EXPECT_GT(units[0]->curLifeTime, 1.5f);
  EXPECT_EQ(strength(*units[0]), before);
}

TEST(Puppets, StrikeBackHarderAtTheStunnedAndLetTheTauntedGoWhenTheyBreak) {
  WeaponRun run(kPuppets);
  run.weapon<PuppetSummonWeapon>().dizzyEnemyDmgAddParam = 0.5f;
  SummonItem& puppet = SummonOne(run);
  run.weapon().ReadyIn(1e6);
  puppet._atk = 40;
  Enemy& enemy = run.Dummy(puppet.WPosition() + Vec2{0, 2});
  // The puppet has to hold the enemy before it breaks, or the last check would have nothing to see
  // released.
  ASSERT_TRUE(run.Until([&] { return enemy.UseFixedPos; }, 2.5));

  puppet.TakeDamage(enemy, 1, nullptr, PopTextType::None);
  EXPECT_EQ(WeaponRun::Lost(enemy), 40);
  enemy.AddBuffCustom(4, nullptr);
  puppet.TakeDamage(enemy, 1, nullptr, PopTextType::None);
  // The first strike took the puppet's attack of 40. The second meets a stunned enemy and takes 40
  // * (1 + 0.5) = 60, which makes 100.
  EXPECT_EQ(WeaponRun::Lost(enemy), 100);
  puppet.SummonKill();
  run.Play(0.6);  // buffs tick twice a second
  EXPECT_FALSE(enemy.UseFixedPos || enemy.buff.Has(BuffType::Attact));
}

TEST(Puppets, TheirMasterCanBeMadeReadyWhileHeHoldsTheStrings) {
  WeaponRun run(kPuppets);
  // With a cooldown this long, a second launch within 3 s can only be the work of ReadyIn(0).
  run.weapon()._cooldown = 100;
  run.Dummy({0, 5});
  ASSERT_TRUE(run.Until([&] { return run.weapon().Launches() == 1; }, 5));
  run.Play(0.3);
  run.weapon().ReadyIn(0);
  EXPECT_TRUE(run.Until([&] { return run.weapon().Launches() == 2; }, 3));
}

TEST(Puppets, EachTauntsAsManyBesideAnother) {
  WeaponRun run(kPuppets);
  run.weapon().ReadyIn(1e6);
  std::vector<const Enemy*> crowd;
  // Six columns from x = -2.5 to 2.5 and five rows from y = 3 to 5; number 29 stands at {2.5, 5}.
  // The integer division in i / 6 makes the rows.
  for (int i = 0; i < 30; ++i) crowd.push_back(&run.Dummy({float(i % 6) - 2.5f, 3 + 0.5f * float(i / 6)}));
  const int32_t each = run.weapon<PuppetSummonWeapon>().PuppetAttractAmount;
  for (int32_t puppets : {1, 2}) {
    SummonItem& puppet = SummonOne(run);
    puppet.SetPosition({0, 4});
    // The crowd must not break the first puppet before the second is counted with it.
    puppet._maxHp = puppet.Hp = run.kDummyHp;
    run.Play(2.1);
    // Both puppets stand on the same spot, so the second finds enemies around it that are already
    // held. It must choose others, or the count would stay at that of one puppet.
    EXPECT_EQ(std::ranges::count(crowd, true, &Enemy::UseFixedPos), puppets * each);
  }
}

TEST(Puppets, TheChainGathersAllInsideItsTriangleAndBreaksItsPuppets) {
  WeaponRun run(kPuppets);
  run.weapon().ReadyIn(1e6);
  std::vector<Enemy*> inside;
  for (float x : {-1.3f, -0.7f, 0.1f, 0.9f, 1.7f}) inside.push_back(&run.Dummy({x, 4.1f}));
  Enemy& outside = run.Dummy({3, 7});
  // The weapon's own launch is put off, so choosing the card is what sets the formation going.
  ChooseSkillMgr::Instance().HandChooseSkill(Const::SkillType::PuppetFormation);
  run.Play(3.3);
  for (Enemy* enemy : inside) EXPECT_TRUE(WeaponRun::Lost(*enemy) > 0 && enemy->IsFreezing());
  EXPECT_EQ(WeaponRun::Lost(outside), 0);
  EXPECT_TRUE(run.weapon<PuppetSummonWeapon>().summons.empty());
}

// The card takes a share of the attack that he has in this level, the gem one of that in his row.
TEST(Puppets, DebrisWeakensAnEnemyAsItsCardAndItsGemSay) {
  constexpr int32_t kMoreWeakness = 6105000;
  WeaponRun run(kPuppets);
  // Comes before the summoning and before ReadyIn, because Wear puts a new weapon in the place of
  // the old one.
  run.Wear({kMoreWeakness});
  run.Take(Const::SkillType::PuppetEnemyAtkDown);
  SummonItem& puppet = SummonOne(run);
  run.weapon().ReadyIn(1e6);
  Enemy& enemy = run.Dummy(puppet.WPosition());
  // Set on the enemy alone and not in its row, so that the card's share and the gem's share have
  // different bases. Together they must take 801.
  enemy._atk = 1000;
  // The puppet stands on the enemy's own spot, so its debris falls there.
  puppet.SummonKill();
  EXPECT_TRUE(run.Until([&] { return enemy.Atk() == 199; }, 2)) << enemy.Atk();
}

TEST(Twins, TheBonusOfAHitDoesNotRaiseTheNext) {
  WeaponRun run(kTwins);
  auto& weapon = run.weapon<GeminiWeapon>();
  weapon.ReadyIn(1e6);
  // Passing through two enemies lets one bolt hit all three that stand in its way.
  weapon.EffectpassthroughAmout = 2;
  for (int32_t card : {12607, 12608, 12617}) run.Take(card);
  const std::array line{&run.Dummy({0, 4}), &run.Dummy({0, 6}), &run.Dummy({0, 8})};
  for (Enemy* weakened : {line[0], line[2]})
    for (int32_t debuff : {weapon.AtkDown.id, weapon.SpeedDown.id}) weakened->AddBuffCustom(debuff, &weapon);
  weapon.Emit<HateEffect>(weapon.ResName(), Vec2{0, 3},
                          [&](HateEffect& bullet) { bullet.InitHate(weapon, kUp, 100, false); });
  run.Play(1);
  // The bolt deals 100, and 250 to an enemy with both debuffs. The bonus has to be worked out anew
  // for each hit: kept in the bolt, it would raise the loss of the middle enemy, which has no
  // debuff, above 100.
  EXPECT_EQ(WeaponRun::Lost(*line[0]), 250);
  EXPECT_EQ(WeaponRun::Lost(*line[1]), 100);
  EXPECT_EQ(WeaponRun::Lost(*line[2]), 250);
}

TEST(Twins, CherubsSpeedUpAHeroAsTheirCardsSay) {
  struct Case {
    IntList cards;
    float one, two;  // shares off his cooldown after one cherub and after two more
  };
  // A cherub gives 0.25, and 0.35 with card 12609. Only with 12618 do the gifts add up, and then
  // no further than two of them: after three cherubs it is 2 * 0.35 = 0.7 and not 1.05.
  const Case cases[] = {
      {{}, 0.25f, 0.25f}, {{12609}, 0.35f, 0.35f}, {{12618}, 0.25f, 0.5f}, {{12609, 12618}, 0.35f, 0.7f}};
  for (const Case& c : cases) {
    BattleRun run;
    run.Start({.heroes = {kFireBird, kTwins}, .waves = false});
    run.Take(12605);
    for (int32_t card : c.cards) run.Take(card);
    Hero& mate = *TheBattle().heroes[0];
    auto& twins = dynamic_cast<GeminiWeapon&>(*TheBattle().heroes[1]->FirstWeapon());
    const auto cherub = [&] {
      run.Play(7);  // the last one has left, but what it gave lasts
      twins.Emit<AngelBaby>(twins.data->AngelBabyResName, Vec2(),
                            [&](auto& baby) { baby.InitBaby(twins, mate); });
      run.Play(0.1);
      return mate.buff.GetBuffData(ActorAttribute::CdTimeRate);
    };
    EXPECT_FLOAT_EQ(cherub(), c.one);
    cherub();
    EXPECT_FLOAT_EQ(cherub(), c.two);
  }
}

TEST(Twins, ABoltTurnsToAnotherEnemyAfterEachHit) {
  constexpr int32_t kGrudge = 12604;
  WeaponRun run(kTwins);
  auto& weapon = run.weapon<GeminiWeapon>();
  weapon.ReadyIn(1e6);
  run.Take(kGrudge);
  const std::array enemies{&run.Dummy({-2, 4}), &run.Dummy({2, 7})};
  // The loss adds up over the bolts, 300 after the third, so a bolt that misses the second enemy
  // or hits it twice is noticed in its own round.
  for (int bolt = 1; bolt <= 10; ++bolt) {
    weapon.Emit<HateEffect>(weapon.ResName(), Vec2{-2, 2},
                            [&](HateEffect& hate) { hate.InitHate(weapon, kUp, 100, false); });
    run.Play(2);
    EXPECT_EQ(WeaponRun::Lost(*enemies[1]), 100 * bolt);
  }
}

TEST(Twins, EverySixthLaunchIsATornado) {
  WeaponRun run(kTwins);
  run.Dummy({0, 5});
  const auto tornado = [] { return !WeaponRun::Out<GoodFaithEffect>().empty(); };
  ASSERT_TRUE(run.Until(tornado, 30));
  EXPECT_EQ(run.weapon().Launches(), 6);

  // Also when the one before had lost its target.
  ASSERT_TRUE(run.Until([&] { return run.weapon().Launches() == 11 && !tornado(); }, 30));
  // The eleventh launch is over and the sixth one's tornado has left. Now the twelfth begins, and
  // its target is taken away in the middle of it.
  ASSERT_TRUE(run.Until([&] { return run.weapon().IsAttacking(); }, 5));
  run.KillAll();
  run.Play(1);
  EXPECT_FALSE(tornado());
  run.Dummy({0, 5});
  ASSERT_TRUE(run.Until(tornado, 30));
  // The twelfth counted although no tornado came of it, so the next one is due at 3 * 6 = 18.
  EXPECT_EQ(run.weapon().Launches(), 18);
}

}  // namespace
