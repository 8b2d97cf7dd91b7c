// The pages on which the player chooses cards, and what they offer.
#include "app/data_folder.h"
#include "battle/scene/fight_save.h"
#include "battle/scene/party.h"
#include "battle/scene/pass_rule.h"
#include "battle/scene/run_counters.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "data/heroes/heroes.h"
#include "framework/constants.h"
#include "inventory.pb.h"
#include "tables/level_tables.h"
#include "tables/skill_tables.h"
#include "tables/weapon_tables.h"

namespace {

using Const::TableDefine::PrivilegeType;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;

TEST_F(Hud, AHeroWhoJoinsIsNotPresentedOverThePagesOfCards) {
  run.Grant({{kIceDragon, 1}});
  run.Open({.heroes = {kFireBird}, .waves = false});
  const auto presents = [] { return IsOpen("UIWeaponDrawing"); };
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({10900});
  TheBattle().OnHeroLvUpEvent.Raise();
  run.LevelUp();
  run.Tap("OnClickSelect", 2);
  ASSERT_TRUE(run.Choosing() && TheBattle().heroes.size() == 2);
  EXPECT_FALSE(presents());
  run.Tap("OnClickSelect", 1);
  EXPECT_TRUE(presents());
  run.Tap("OnClickPausePage", 0.2);
  EXPECT_TRUE(Paused() && !presents());
}

TEST_F(Hud, TheTurntableDrawsHeroByHeroAndAShortOfferKeepsItsSlots) {
  run.Open({.heroes = {kFireBird, kIceDragon, kThunderStrike}, .waves = false});
  ChooseSkillMgr& cards = ChooseSkillMgr::Instance();
  IntList order;
  for (const auto& card : cards.RandomSkillByRoles({kFireBird, kIceDragon, kThunderStrike}, 4))
    order.push_back(card.role_id);
  EXPECT_EQ(order, (IntList{kIceDragon, kThunderStrike, kFireBird, kIceDragon}));

  constexpr int32_t kHelper = 501006;  // whom the player does not own; he learns nothing
  const auto drawn = cards.RandomSkillByRoles({kFireBird, kHelper}, 2);
  ASSERT_EQ(drawn.size(), 2u);
  EXPECT_TRUE(drawn[0].role_id == kFireBird && drawn[1].role_id == kFireBird);

  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    run.Edit<DRSkill>(card.Id).active = card.Id == 10601;
  EXPECT_EQ(cards.RandomSkills(3, false), (IntList{10601, kNoCard, kNoCard}));

  run.Edit<DRSkill>(10601).active = 0;
  cards.SetCurrPickUpSkills({});
  run.LevelUp();
  EXPECT_FALSE(run.Choosing() || Paused()) << "nothing to offer";
}

TEST_F(Hud, ACardWithoutPrerequisitesIsOneWithoutAnEffect) {
  for (const DRSkill& card : Utils::Table::LoadAll<DRSkill>())
    EXPECT_EQ(IsHeroCard(card.Id), !Utils::Table::Load<DRSkillValue>(card.Id)) << card.Id;
}

TEST_F(Hud, ACardPromisesOnlyCardsThatCanStillCome) {
  constexpr int32_t kAngelAndDevil = 501037, kDisarmingSmile = 12607, kRubbingItIn = 12614,
                    kHeavyHeart = 12608;
  run.Open({.heroes = {kAngelAndDevil}, .waves = false});
  const auto promised = [&] {  // by the card that leads to "Both Barrels", which excludes "Rubbing It In"
    ChooseSkillMgr::Instance().SetCurrPickUpSkills({kHeavyHeart});
    run.LevelUp();
    const bool shown = run.Shows("UIBattle", "Both Barrels");
    UIBattle::Instance()->LvUpPage->ClosePage();
    return shown;
  };
  run.Take(kDisarmingSmile);
  EXPECT_TRUE(promised());
  run.Take(kRubbingItIn);
  EXPECT_FALSE(promised());
}

TEST_F(Hud, OnlyATrainedHeroIsAGoodPick) {
  run.Grant({{kIceDragon, 1}});
  run.Open({.heroes = {kFireBird}, .waves = false});
  for (const auto& [level, praised] : {std::pair(1, false), {5, true}}) {
    Global<Heroes>().RoleInfo.Change(
        [=](auto& roster) { roster.mutable_list()->at(std::to_string(kIceDragon)).set_level(level); });
    ChooseSkillMgr::Instance().SetCurrPickUpSkills({10900, 10601});
    run.LevelUp();
    run.Picture("good_pick_" + std::to_string(level));
    EXPECT_EQ(run.Shows("UIBattle", "Good pick"), praised) << "level " << level;
    UIBattle::Instance()->LvUpPage->ClosePage();
  }
}

// Of the heroes' own weapons only those of slimes and drones grow with their level.
TEST_F(Hud, AWeaponChestDrawsWhatHelpsFromTheLevelsPool) {
  constexpr int32_t kSlimes = 501014;
  run.Edit<DRLevel>(1).LevelWeapon = {10900};
  for (const auto& [hero, pool] : {std::pair(kFireBird, std::set{10900}), {kSlimes, {10900, 13600}}}) {
    run.Open({.heroes = {hero}, .waves = false});
    std::set<int32_t> drawn;
    for (int i = 0; i < 30; ++i) drawn.insert(TheBattle().OnPickWeaponEvent(WeaponGroupType::Normal)->Id);
    EXPECT_EQ(drawn, pool);
    EXPECT_FALSE(TheBattle().OnPickWeaponEvent(WeaponGroupType::Super));
    run.Leave();
  }
}

TEST_F(Hud, AWeaponThatFailsDoesNotKeepThePlayerInThePanel) {
  run.errors_expected = true;
  for (const int32_t joins : {10800, 13600}) run.Edit<DRSkill>(joins).active = 0;  // cards without a skill
  run.Open();
  int heard = 0;
  ChooseSkillMgr::Instance().OnChooseSkill.Add(run.ears,
                                               [](int32_t, int32_t) { throw std::runtime_error("broken"); });
  ChooseSkillMgr::Instance().OnChooseSkill.Add(run.ears, [&](int32_t, int32_t) { ++heard; });
  run.LevelUp();
  ASSERT_TRUE(run.Choosing() && Paused());
  run.Tap("OnClickSelect", 0.2);
  EXPECT_THROW(engine::Press("OnClickSelect"), std::runtime_error) << "one card only";
  run.Play(0.5);
  EXPECT_EQ(heard, 1);
  EXPECT_FALSE(run.Choosing() || Paused());
}

TEST_F(Hud, TakingAllCardsNeedsThePrivilegeAndBringsTheHero) {
  run.Open({.heroes = {kFireBird}, .waves = false});
  ChooseSkillMgr::Instance().SetCurrPickUpSkills({10601, 10900, 10603});
  run.LevelUp();
  EXPECT_THROW(engine::Press("OnClickGetAllSkills"), std::runtime_error);
  run.Allow(PrivilegeType::GetAllSkill, 1);
  run.Play(0.1);
  run.Tap("OnClickGetAllSkills");
  EXPECT_EQ(ChooseSkillMgr::Instance().picked_skill_id_list, (IntList{10601, 10603}));
  EXPECT_EQ(TheBattle().heroes.size(), 2u);
  run.LevelUp();
  EXPECT_THROW(engine::Press("OnClickGetAllSkills"), std::runtime_error) << "used up";
}

TEST_F(Hud, TheNextChoiceWaitsForAHeroWhoIsOnHisWay) {
  run.Open({.heroes = {kFireBird}, .waves = false});
  InBattle<Party>().roster.push_back(kIceDragon);
  run.LevelUp();
  EXPECT_FALSE(run.Choosing());
  InBattle<Party>().roster.pop_back();
  run.Play(0.5);
  EXPECT_TRUE(run.Choosing());
}

TEST(HudSave, AContinuedFightGetsItsOpenChoicesBack) {
  const DataFolder device;
  IntList offer;
  {
    HudRun run(device.path);
    run.Open();
    InBattle<RunCounters>().UseAllSkillCount = 1;
    TheBattle().OnHeroLvUpEvent.Raise();
    run.LevelUp();
    run.Tap("OnClickADRefesh");
    ChooseSkillMgr::Instance().pick_up_list[0] = 4711;  // the next version has no such card
    InBattle<FightSave>().SaveBattle();
    offer = run.Offer();
    offer[0] = kNoCard;
  }
  HudRun run(device.path);
  run.Continue({.waves = false, .screen = true});
  run.Play(1);
  EXPECT_EQ(run.Offer(), offer);
  EXPECT_EQ(InBattle<RunCounters>().UseAllSkillCount, 1);
  int choices = 0;
  for (; run.Choosing(); ++choices) run.Tap("OnClickSelect", 1.5);
  EXPECT_EQ(choices, 2);
}

TEST_F(Hud, TheCardsOfAFloorWaitUntilAnExplanationHasClosed) {
  run.StartUnasked(3001, {.waves = false, .screen = true});
  run.PickAll();
  OpenUI("UIShowCard");
  TheBattle().SelectSkillTimes = 1;
  TheBattle().OnNextFloor.Raise();
  run.Play(1);
  EXPECT_FALSE(run.Choosing());
  run.Tap("OnClickBackGround");
  EXPECT_TRUE(run.Choosing());
}

TEST_F(Hud, ALevelUpByTheLastEnemyBringsItsCards) {
  run.Open();
  run.Edit<DRLevel>(1).PassType = int32_t(Const::TableDefine::Level::PassType::KillAmount);
  InBattle<PassRule>().Init(*TheBattle().Level);
  TheBattle().OnHeroLvUpEvent.Raise();
  ASSERT_TRUE(run.Until(HudRun::Choosing, 1.5));
  while (HudRun::Choosing()) run.Tap("OnClickSelect");
  EXPECT_TRUE(run.Opens("UILevelVictory", 10));
}

}  // namespace
