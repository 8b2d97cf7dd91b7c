/*
 * Plays short battles and checks how a hero's figures, weapons, protection and death behave over
 * time. Each test gets a fresh fixture, opens a battle through Start and then acts on the hero it
 * returns. Table rows are changed through run.Edit, before Start where the battle reads them while
 * it is set up. Nothing that takes time happens until run.Play or run.Until moves the clock, so
 * the lengths played are chosen to fall just before or just after the limit under test.
 */
#include "battle/units/hero.h"

#include "battle/battle_run.h"
#include "battle/drops/drop_item_manager.h"
#include "battle/drops/drops.h"
#include "battle/effects/damage_text.h"
#include "battle/enemies/enemy.h"
#include "battle/scene/battle_cheats.h"
#include "battle/scene/handbook_bonuses.h"
#include "battle/scene/level_effects.h"
#include "battle/units/damage_rank.h"
#include "battle/units/equip_weapons_controler.h"
#include "battle/units/hero_animation.h"
#include "battle/units/hero_voices.h"
#include "battle/units/wall.h"
#include "battle/weapons/base_weapon.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/hero_model.h"
#include "data/heroes/heroes.h"
#include "data/levels/levels.h"
#include "data/player/save_data.h"
#include "engine/ui/graphic.h"
#include "framework/art/art_parts.h"
#include "tables/hero_tables.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/wave_tables.h"
#include "user.pb.h"

namespace {

constexpr int32_t kBird = 10600, kDragon = 10900, kThunder = 12900, kWhetstone = 8301;  // weapons
constexpr auto kBase = ActorBase::Origin::Base;

struct HeroInBattle : testing::Test {
  BattleRun run;
  // The hero belongs to the battle, so the reference is good only while that battle lasts. Waves
  // are off; a test that needs an enemy puts one there itself.
  Hero& Start(IntList heroes = {}) {
    run.Start({.heroes = std::move(heroes), .waves = false});
    return *TheBattle().controlHero;
  }
  static Row<DRWeapon> Weapon(int32_t id) { return Utils::Table::Load<DRWeapon>(id); }
};

TEST_F(HeroInBattle, StartsWithTheWeaponsOfHisRowAndCountsHisOwnCards) {
  // The values 3 and 2 of the row come out as levels 2 and 1, one lower, because levels count from
  // zero. kBird is the main weapon although kThunder stands first.
  run.Edit<DRRole>(kFireBird).SkillStar = {{kThunder, 1}, {kBird, 3}};
  run.Edit<DRRole>(kFireBird).PassiveStar = {{kWhetstone, 2}};
  Hero& hero = Start({kFireBird, kIceDragon});
  EXPECT_EQ(hero._atk, 40 + TheBattle().equip_atk);
  EXPECT_EQ(hero.weaponControl->GetMainWeaponID(), kBird);
  EXPECT_EQ(hero.GetWeaponLevel(kBird), 2);
  EXPECT_EQ(hero.GetWeaponLevel(kWhetstone), 1);

  run.Take(10601);
  EXPECT_EQ(hero.level_txt->text, "2");
  EXPECT_EQ(TheBattle().heroes[1]->level_txt->text, "1");

  // Five points of damage put the second hero at the head of the ranking, while the battle's own
  // list must keep its order.
  TheBattle().heroes[1]->FirstWeapon()->RecordDamage(5);
  EXPECT_EQ(HeroesByDamage().front()->roleTable->Id, kIceDragon);
  EXPECT_EQ(TheBattle().heroes.front(), TheBattle().controlHero);
}

TEST_F(HeroInBattle, HisBubbleShowsWhenHeHasSomethingToSay) {
  auto& voice = run.Edit<DRRole>(kFireBird).Voice;
  // Takes the lines out but keeps them. The reference still points into the row, so putting them
  // back later takes effect in the running battle.
  const auto lines = std::exchange(voice, {});
  Hero& hero = Start();
  const auto speak = [] { Utils::Game::RandomHeroPlayVoice(LogicSoundComponent::eRemoteType::Blood25); };
  speak();
  EXPECT_FALSE(hero.VoiceEffect->Active());
  voice = lines;
  speak();
  EXPECT_TRUE(hero.VoiceEffect->Active());
}

TEST_F(HeroInBattle, ReachesLostSparksInALevelThatHeHasPassedOften) {
  constexpr int32_t kReach = 3;  // a row of LevelEffect
  constexpr int32_t kLostSpark = 205005;
  run.Edit<DRLevel>(1).PassTimeReward = {{2, kReach}};
  Start();
  const float nearest =
      ReadParts<FieldDrop>(*Utils::Table::Load<DRWaves>(102), &DRWaves::NatureDrops).at(0).Nearest;
  // Laid exactly at the distance at which the wave's own drops lie nearest to the wall, which is
  // out of reach without the effect.
  const Vec2 at{0, TheBattle().wall->WallPos().y + nearest};
  InBattle<Drops>().DropItem(kLostSpark, at, BattleDropType::AutoSpawnNature);
  run.Play(2);
  EXPECT_EQ(TheBattle().dropItemMng->Count(), 1u);
  Global<Levels>().LevelInfo.Change([](auto& info) { (*info.mutable_effect())[1].set_times(2); });
  // The level had not been passed twice when the battle began, so the effects have to be worked
  // out again before the reward counts.
  InBattle<LevelEffects>().InitBattleLevelEffect();
  run.Play(2);
  EXPECT_EQ(TheBattle().dropItemMng->Count(), 0u);
}

TEST_F(HeroInBattle, ExperienceCarriesOverAndStopsAtTheLastLevel) {
  Hero& hero = Start();
  InBattle<BattleCheats>().GM_FixedLv = false;
  // The first level costs 12 and the second 18, so 35 points lift him from level 1 to 3 and leave
  // 5.
  EXPECT_EQ(hero.AddExp(12 + 18 + 5), 2);
  EXPECT_EQ(hero.Exp, 5);
  const auto last = int32_t(Utils::Table::LoadAll<DRFightLevelExp>().size());
  // From level 3 only last - 3 steps remain, however much is given. After that neither LevelUp nor
  // more experience moves him, and the bar stays full.
  EXPECT_EQ(hero.AddExp(1e12f), last - 3);
  hero.LevelUp();
  EXPECT_EQ(hero.AddExp(1000), 0);
  EXPECT_EQ(hero.Level, last);
  EXPECT_EQ(hero.Exp, hero.FullExp());
}

TEST_F(HeroInBattle, BonusesAddToTheFiguresOfHisSetUp) {
  Hero& hero = Start();
  const int32_t attack = hero.Atk();
  const int64_t hp = hero.Hp;
  SaveFightData saved;
  saved.heroLevel = 4;
  saved.heroHp = 12;  // the wall's
  hero.SetSaveData(saved);
  EXPECT_EQ(hero.Hp, hp);
  EXPECT_EQ(hero.FullExp(), 30);

  hero.SetData(ActorAttribute::Ap, kBase, 10);
  hero.SetData(ActorAttribute::MaxHp, kBase, 1);
  // Called twice on purpose: the figures are worked out anew from the set-up, so the 10 attack
  // must be added once and not become 20.
  hero.UpdateHeroData(true);
  hero.UpdateHeroData(true);
  EXPECT_EQ(hero.Atk(), attack + 10);
  EXPECT_EQ(hero.Hp, 100'000);
  EXPECT_EQ(hero.Speed(), 2);

  hero.PassiveLvUp({}, PassiveType::Range, 10);
  hero.PassiveLvUp({kBird}, PassiveType::Range, 20);
  InBattle<HandbookBonuses>().WeaponAttriUpBookMap[Handbooks::kEveryWeapon].Set(int32_t(PassiveType::Range),
                                                                                5);
  // Shares add up and are not multiplied. Weapon 0 gets only the general 10, giving 110; kDragon
  // adds the 5 of the handbook, 115; kBird adds its own 20 as well, 10 + 20 + 5, giving 135.
  for (const auto& [weapon, range] : IntMap{{0, 110}, {kDragon, 115}, {kBird, 135}})
    EXPECT_NEAR(hero.GetAdditionRatio(100, PassiveType::Range, weapon), range, 0.01) << weapon;
}

TEST_F(HeroInBattle, RegeneratesWhileHeIsHurt) {
  Hero& hero = Start();
  hero.PassiveLvUp({}, PassiveType::AddHpP5S, 10);
  const auto shows_a_number = [] { return TheBattle().damageTextGenerate->UseCount > 0; };
  // At full health nothing is healed, so no number may appear in six seconds. Once he is hurt, one
  // has to come within the same time.
  EXPECT_FALSE(run.Until(shows_a_number, 6));
  hero.Hp /= 2;
  EXPECT_TRUE(run.Until(shows_a_number, 6));
}

TEST_F(HeroInBattle, SurvivesThenRevivesByEquipmentThenDies) {
  Hero& hero = Start();
  hero.SetData(ActorAttribute::DyingInvincible, kBase, 1);
  hero.UnLockEquipEff(7520);  // one revive with half of his hit points
  int deaths = 0;
  hero.OnDeadEvent.Add(Owner(run), [&] { ++deaths; });

  // The first blow leaves him 1 hit point and starts two seconds in which the next is refused. The
  // third, after 2.1 seconds, kills him and the equipment brings him back with half of 100'000.
  hero.KillSelf();
  hero.KillSelf();  // refused for two seconds
  EXPECT_EQ(hero.Hp, 1);
  run.Play(2.1);
  hero.KillSelf();
  EXPECT_EQ(hero.Hp, 50'000);
  EXPECT_EQ(hero.heroAnim->Action(), HeroAction::Resurrection);
  EXPECT_FALSE(TheBattle().GameOver);

  hero.KillSelf();
  run.Play(0.1);
  // The death that the equipment undid is reported too, so the last one is the second.
  EXPECT_EQ(deaths, 2);
  EXPECT_EQ(hero.heroAnim->Action(), HeroAction::Dead);
  EXPECT_TRUE(TheBattle().GameOver);
}

TEST_F(HeroInBattle, IsProtectedForWholeSecondsAfterARevive) {
  Hero& hero = Start();
  // The fraction is dropped, not rounded: 0.9 gives no protection at all and 2.7 gives two
  // seconds. The checks fall at 1.8 seconds, still protected, and at 2.2, no longer.
  for (const auto& [bonus, seconds] : {std::pair{0.9f, 0.0}, {2.7f, 2.0}}) {
    Global<Heroes>().heroModel->SetData(ActorAttribute::ResurrectionInvincible, BaseModel::Origin::Talent,
                                        bonus);
    hero.Resurrection(50);
    EXPECT_EQ(hero.God(), seconds > 0);
    if (seconds > 0) run.Play(seconds - 0.2);
    EXPECT_EQ(hero.God(), seconds > 0);
    run.Play(0.4);
    EXPECT_FALSE(hero.God());
  }
}

TEST_F(HeroInBattle, AdrenalineStartsOverAndLeavesOtherProtectionAlone) {
  Hero& hero = Start();
  Enemy& enemy = run.Dummy({0, 20});
  // Adrenaline picked at 0 and again at 1 ends at 3, and the other protection lasts until 5. At
  // 2.5 the critical chance is still up, past the end of the first pick; at 3.5 it is gone, so the
  // times did not add up, yet damage is refused. At 5.5 the blow lands.
  hero.PickAdrenaline(2);
  run.Play(1);
  hero.PickAdrenaline(2);
  hero.SetTimeGod(4);
  run.Play(1.5);
  EXPECT_EQ(hero.CritProb(), 1000);
  run.Play(1);
  EXPECT_EQ(hero.CritProb(), 0);
  EXPECT_EQ(hero.TakeDamage(enemy, 10, nullptr, PopTextType::None), 0);
  run.Play(2);
  EXPECT_EQ(hero.TakeDamage(enemy, 10, nullptr, PopTextType::None), 10);
}

TEST_F(HeroInBattle, AdrenalineBlinksForItsLastThreeSeconds) {
  Hero& hero = Start();
  for (int pick = 0; pick < 2; ++pick) {  // the second one gets the bubble of the first
    hero.PickAdrenaline(5);
    // Of five seconds the last three begin at 2. The bubble is solid at 1.8, fades at 2.25 and is
    // gone at 5.25. The second round would fail at once if the reused bubble kept its faded
    // colour.
    run.Play(1.8);
    const Ref<SpineEffect> bubble = hero.object().FindBelow<SpineEffect>();
    ASSERT_TRUE(bubble);
    const Color& color = bubble->object().FindBelow<engine::Skeleton>()->color;
    EXPECT_EQ(color.a, 255);
    run.Play(0.45);
    EXPECT_LT(color.a, 255);
    run.Play(3);
    EXPECT_FALSE(hero.object().FindBelow<SpineEffect>());
  }
}

TEST_F(HeroInBattle, PicksMadeWhileAWeaponLoadsBringTheirLevels) {
  EquipWeaponsControler& set = *Start().weaponControl;
  // All three picks come before the weapon has arrived. The first brings it at level 0 and the
  // others raise it, hence level 2.
  for (int pick = 0; pick < 3; ++pick) EXPECT_TRUE(set.UpdateWeapon(Weapon(kDragon), false));
  run.Play(0.2);
  EXPECT_EQ(set.GetNormalWeaponCount(), 2);
  EXPECT_EQ(set.GetWeaponLevel(kDragon), 2);
  EXPECT_EQ(set.GetTurntablePools(), (std::vector<WeaponTurntablePool>{{kBird, 4}, {kDragon, 2}}));
  // The pool named two levels left for kDragon. These two results use them up, and the next pick
  // is refused.
  set.GetTurntableResults({kDragon, kDragon});
  EXPECT_FALSE(set.UpdateWeapon(Weapon(kDragon), false));
}

TEST_F(HeroInBattle, AWeaponEvolvesWhenItAndItsPartnerAreAtTheTop) {
  run.Edit<DRWeapon>(kThunder).Type = int32_t(WeaponGroupType::Super);
  run.Edit<DRWeapon>(kBird).Compose = {kDragon};
  run.Edit<DRWeapon>(kBird).CompositeResults = {kThunder};
  EquipWeaponsControler& set = *Start().weaponControl;
  // kBird is at the top with 4, but its partner is one short, so no evolution is offered until the
  // next pick.
  set.SetEquipWeapon(kBird, 4);
  set.SetEquipWeapon(kDragon, 3);
  run.Play(0.2);
  EXPECT_FALSE(set.CheckSuperWeaponAdd(*Weapon(kBird)));
  set.UpdateWeapon(Weapon(kDragon), true);
  ASSERT_EQ(set.CheckSuperWeaponAdd(*Weapon(kBird)), Weapon(kThunder));

  // Damage done before the change has to pass to the successor, or the ranking would forget it.
  set.GetWeapon(kBird)->RecordDamage(700);
  set.UpdateWeapon(Weapon(kThunder), true);
  run.Play(0.2);
  EXPECT_EQ(set.GetMainWeaponID(), kThunder);
  EXPECT_EQ(set.GetWeapon(kThunder)->TotalDamage, 700u);
  EXPECT_TRUE(set.isUnEquipWeapon(*Weapon(kBird)));
  set.UpdateWeapon(Weapon(kThunder), true);
  EXPECT_EQ(set.GetWeaponLevel(kThunder), 1);
}

TEST_F(HeroInBattle, AFailedOrClearedLoadLeavesNoWeaponBehind) {
  run.errors_expected = true;
  EquipWeaponsControler& set = *Start().weaponControl;
  const std::string name = std::exchange(run.Edit<DRWeapon>(kDragon).WeaponObj, "NoSuchWeapon");
  // Tells three outcomes apart: empty if the callback never came, null if it came without a
  // weapon, otherwise the weapon.
  std::optional<BaseWeapon*> arrived;
  set.EquipWeaponASync(kDragon, [&](BaseWeapon* weapon) { arrived = weapon; });
  run.Play(0.2);
  EXPECT_EQ(arrived, std::optional<BaseWeapon*>(nullptr));

  run.Edit<DRWeapon>(kDragon).WeaponObj = name;
  // With the right name back, the pick starts at level 0; a level left over from the failed load
  // would show here.
  set.UpdateWeapon(Weapon(kDragon), false);
  run.Play(0.2);
  EXPECT_EQ(set.GetWeaponLevel(kDragon), 0);

  set.UpdateWeapon(Weapon(kThunder), false);
  // Cleared while kThunder is still on its way. Its late arrival must not put it back into the
  // empty set.
  set.ClearEquipWeapon();
  run.Play(0.2);
  EXPECT_TRUE(set.EquipWeapons.empty());
}

}  // namespace
