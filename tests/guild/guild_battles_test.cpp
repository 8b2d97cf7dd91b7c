// The guild's two scenes in the whole game, reached and left as a player does it.
#include "app/data_folder.h"
#include "battle/enemies/enemy.h"
#include "battle/modes/guild_fight.h"
#include "battle/scene/fight_save.h"
#include "battle/ui/hud_run.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "data/guild/guild.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_square.h"
#include "data/main/main_screen.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "game/finger.h"
#include "game/game_screens.h"
#include "guild.pb.h"
#include "tables/enemy_tables.h"
#include "tables/guild_tables.h"
#include "ui/screens/guild/scene_guild.h"
#include "util/scene_search.h"
#include "util/text.h"
#include "util/time_help.h"

using testing::Contains;
using Utils::UI::FindUI;

namespace {

// GoogleTest builds this fixture anew for each test, so a test starts on the guild page of a
// player who has just joined through the auto-join button. Nothing of an earlier test's walk,
// chest or boss damage carries over in it.
struct GuildGame : GameScreens {
  GuildGame() {
    game.MakeRich(kAllOpen);
    ReachMainScreen();
    // Raising Skip jumps to the guild's page without a search for its tab. It needs the main
    // screen, so ReachMainScreen has to come first, and the two seconds of play let the page
    // appear before the join button is pressed.
    Global<MainScreen>().Skip.Raise({PageType::MainGuild});
    game.Play(2);
    Tap("OnClickAutoJoin");
    // Complaints gathered on the way here are dropped, so that a test starts with an empty list.
    game.complaints.clear();
  }
  // Waits up to five seconds for the award window and removes it without a tap. A failed ASSERT
  // leaves just this helper, not the test that called it, so later expectations still run and may
  // fail as a consequence.
  void TakeAward() {
    ASSERT_TRUE(game.Until([] { return FindUI("UIAward"); }, 5));
    Utils::UI::DeleteUI("UIAward");
    game.Play(1);
  }
  // Steers with the stick, as a finger would.
  bool WalkTo(const Object& goal, const std::function<bool()>& arrived) {
    // The same touch id 1 runs through began, moved and ended, which makes the three events one
    // finger. The finger goes down at the origin, and the later positions are offsets from there.
    auto& pointers = App::State<engine::Pointers>();
    pointers.Feed({1, {}, engine::Touch::kBegan});
    const bool done = game.Until(
        [&] {
          // The direction is worked out again at each check, so the walk follows a goal that
          // moves. Normalizing makes the push equally strong at any distance: a goal 3 to the
          // right and 4 up gives (0.6, 0.8) * 80 = (48, 64).
          const Vec2 way = goal.Position() - SceneGuild::Instance()->controlHero->object().Position();
          pointers.Feed({1, way.Normalized() * 80, engine::Touch::kMoved});
          return arrived();
        },
        20);
    // The finger is lifted also when the goal was not reached, otherwise the hero would go on
    // walking and the next walk would begin with a finger already down.
    pointers.Feed({1, {}, engine::Touch::kEnded});
    game.Play(0.4);
    return done;
  }
};

TEST_F(GuildGame, InTheHallHeTalksTakesTheChestGivesAFlowerAndLeavesByTheBackKey) {
  Tap("OnClickEnterGuildScene", 5);
  ASSERT_TRUE(SceneGuild::Instance());
  SceneGuild& hall = *SceneGuild::Instance();
  EXPECT_EQ(hall.guildHeros.size(), 8u);
  game.Picture("guild_hall");
  auto& own = *hall.controlHero->object().FindBelow<GuildLogicRoot>();
  // The emoji panel is opened first and the text panel after it, so the item that is tapped must
  // belong to the text. The bubble above his own hero shows which panel answered.
  Tap("OnClickEmoji");
  Tap("OnClickText");
  Tap("OnClickItem");
  EXPECT_TRUE(own.TextTalkObj->Active() && !own.EmojiTalkObj->Active());
  // Press throws when it finds no widget with the handler, so the exception is the proof that no
  // panel is left open.
  EXPECT_THROW(engine::Press("OnClickItem"), std::runtime_error) << "both panels have closed";

  const Object& chest = hall.BoxObj->object();
  const auto announced = [] { return CheckRedDot(RedDotType::Guild, 7); };
  EXPECT_TRUE(announced());
  // Arrival is told by the chest vanishing, not by a distance: the walk ends when the game itself
  // has counted him as being there.
  ASSERT_TRUE(WalkTo(chest, [&] { return !chest.Active(); }));
  TakeAward();
  EXPECT_FALSE(announced());
  App::Current().PassBy(WholeGame::kDay);
  EXPECT_FALSE(game.Until([&] { return chest.Active(); }, 20)) << "the next one waits for his next visit";
  // Arrival at a member means that the scene's UI shows the member's name. The name is read from
  // the member himself, so the check holds whichever member stands at the index.
  const auto walkToMember = [&](size_t index) {
    const Object& member = hall.guildHeros[index]->object();
    const std::string name = member.FindBelow<GuildLogicRoot>()->PlayerName();
    return WalkTo(member, [&] { return std::ranges::count(PlayerRun::Texts("UIGuildScene"), name) > 0; });
  };
  ASSERT_TRUE(walkToMember(0));
  // The short wait of 0.3 leaves the flower in flight, so that its effect can still be found. With
  // a longer one it could have landed already.
  Tap("OnClickSendingFlowers", 0.3);
  EXPECT_TRUE(hall.object().FindBelow<FlowerFlyEffect>());
  TakeAward();
  EXPECT_EQ(Global<GuildSquare>().TotalFlowerNum(), 1);
  ASSERT_TRUE(walkToMember(0));
  EXPECT_TRUE(
      Utils::FindChild(Utils::UI::FindUI("UIGuildScene")->object(), "SendBtn")->Get<engine::Image>().grey)
      << "one for each member a day";

  ASSERT_TRUE(walkToMember(1));
  Tap("OnClickSendingFlowers", 0.3);
  EXPECT_THAT(PlayerRun::Texts("UIGuildScene"), Contains("2/5"));
  // The key is pressed right after the second flower was sent, before its award has appeared. The
  // award must not be lost with the scene, so it is awaited in the main scene below.
  App::State<engine::BackKeys>().Press();
  ASSERT_TRUE(game.Until([&] { return game.InMainScene(); }, 10));
  TakeAward();  // of the flower that he left behind in the air
  game.Play(3);
  EXPECT_THAT(PlayerRun::Texts("UIMain"), Contains("Fight!"));
  EXPECT_EQ(Global<Guild>().GuildInfo->chest_num(), 0);
  EXPECT_EQ(game.Disagreement(), "");
}

// The member is put exactly onto the player's hero, and nobody steers. The distance is measured
// between the two heroes as they stand at each check, so it does not matter which of them gives
// way.
TEST_F(GuildGame, AMemberDoesNotStayOnTopOfThePlayersHero) {
  Tap("OnClickEnterGuildScene", 5);
  const Hero& own = *SceneGuild::Instance()->controlHero;
  Hero& member = *SceneGuild::Instance()->guildHeros.front();
  member.SetPosition(own.WPosition());
  EXPECT_TRUE(game.Until([&] { return (member.WPosition() - own.WPosition()).Length() > 0.7f; }, 15));
}

TEST_F(GuildGame, TheNearestMemberIsGreeted) {
  Tap("OnClickEnterGuildScene", 5);
  SceneGuild& hall = *SceneGuild::Instance();
  const Hero *greeted = nullptr, *nearest = nullptr;
  // The player's place is read once, which suffices because he is not steered in this test.
  const Vec2 own = hall.controlHero->WPosition();
  const auto distance = [&](const Ref<Hero>& member) { return (member->WPosition() - own).Length(); };
  hall.OnNearHeroEvent.Add(Owner(hall), [&](Hero* member) {
    greeted = member;
    // The nearest member is determined inside the event, at the moment of the greeting. Determined
    // after the play, it could be another one, since members may have moved in between.
    nearest = std::ranges::min_element(hall.guildHeros, {}, distance)->Get();
  });
  for (const size_t comes : {0u, 1u, 2u}) {  // while the player stands
    // The newcomers are placed at distances of 0.9, 0.7 and 0.5, so each comes closer than the one
    // before him and the greeting has to change over.
    hall.guildHeros.at(comes)->SetPosition(own + Vec2{0.9f - 0.2f * float(comes), 0});
    game.Play(0.1);
    EXPECT_EQ(greeted, nearest) << comes;
  }
}

TEST_F(GuildGame, TheBackKeyLeavesTheHallAlsoWhileTheLoadingViewCoversIt) {
  // With a wait of 0 the test keeps control from the tap on. It then steps single frames, so that
  // the key falls into the first frame in which the scene's UI exists; playing a fixed time could
  // miss that moment.
  Tap("OnClickEnterGuildScene", 0);
  while (!FindUI("UIGuildScene")) App::Current().StepFrame();
  App::State<engine::BackKeys>().Press();
  EXPECT_TRUE(game.Until([&] { return game.InMainScene(); }, 10));
}

TEST_F(GuildGame, TheBossIsFoughtAcrossARestartSweptAndItsRewardsAreClaimed) {
  Tap("OnClickFightBoss");
  const auto boss = Utils::Table::Load<DREnemy>(Global<GuildRaid>().Boss()->BossID);
  Tap("OnClickBossTips");
  EXPECT_THAT(PlayerRun::Texts("UICommonInfo"), Contains(Utils::Text::GetLanguageText(boss->name)));
  Utils::UI::DeleteUI("UICommonInfo");
  Tap("OnClickBossAddition");
  Tap("OnClickFight");
  ASSERT_TRUE(game.Until([&] { return game.InBattle(); }, 10));
  Fight(40);
  const int64_t before = InBattle<GuildFight>().TotalGuildBossDmg;
  EXPECT_GT(before, 0);
  // The game is closed in the middle of the fight and opened a minute later. The message box that
  // follows offers to go on with the fight, and OnClickOk accepts.
  game.Restart(game.Time() + 60);
  ASSERT_TRUE(game.Until([] { return FindUI("UIMessageBox"); }, 30));
  game.Play(1);
  Tap("OnClickOk");
  ASSERT_TRUE(game.Until([&] { return game.InBattle(); }, 10));
  EXPECT_LT(InBattle<GuildFight>().GuildBossCountdown, 100);
  // What was dealt after the last save is lost with the restart, so the test asks for more than
  // half of the earlier damage and not for all of it.
  EXPECT_GT(InBattle<GuildFight>().TotalGuildBossDmg, before / 2);
  for (const Ref<Hero>& hero : TheBattle().heroes) hero->_atk *= 2;  // for the first task, whatever he draws
  Fight(150);
  game.Play(3);
  const GuildFight& fight = InBattle<GuildFight>();
  // The guild's bonus is added on top of the counted damage when the fight is reported: 1000
  // damage with a bonus of 0.3 is told as 1300. It is worked out here because the battle is gone
  // after the result is confirmed.
  const auto dealt = double(fight.TotalGuildBossDmg) * (1 + fight.GuildAdditionParam);
  EXPECT_GT(fight.GuildAdditionParam, 0);
  EXPECT_GT(fight.TotalGuildBossDmg, 2 * before) << "the boss still stands after the restart";
  game.Picture("guild_result");
  Tap("OnClickOK");
  ReachMainScreen();  // on the Battle tab, where the fight was continued
  Global<MainScreen>().Skip.Raise({PageType::MainGuild});
  game.Play(2);
  Tap("OnClickFightBoss");

  // A reference to the holder of the record, not a copy, so the same name reads the new total
  // after the sweep.
  const auto& raid = Global<GuildRaid>().GuildBossData_New;
  EXPECT_NEAR(double(raid->total_dmg()), dealt, 2);
  Tap("OnClickSweep");
  TakeAward();
  // A sweep repeats the damage of the fight, hence twice the amount. The tolerance doubles too,
  // since the rounding to whole damage happens twice.
  EXPECT_NEAR(double(raid->total_dmg()), 2 * dealt, 4);
  EXPECT_TRUE(IsGrey("UIGuildBoss*OnClickFight")) << "both fights of the day are over";
  Tap("OnClickBossTask");
  const int64_t coins = Global<Wallet>().GetItemCount(Const::GuildCoinID);
  Tap("OnClickTask");
  TakeAward();
  EXPECT_EQ(Global<Wallet>().GetItemCount(Const::GuildCoinID), coins + 40);
  Tap("OnClickGuild");
  EXPECT_THAT(PlayerRun::Texts("UIGuildBossReward"), Contains("Deal 30M damage together."));
  EXPECT_EQ(game.Disagreement(), "");
}

TEST_F(GuildGame, ATaskLeadsToItsScreen) {
  // One handler name serves three taps: the first opens the task window, the second claims the
  // finished task, and the third follows an unfinished one to its screen and closes the task
  // window.
  Tap("OnClickTask");
  Tap("OnClickTask");  // claims the login
  TakeAward();
  Tap("OnClickTask");
  EXPECT_TRUE(FindUI("UIGuildContribute") && !FindUI("UIGuildTask"));
}

// A new run for each boss keeps the effects of the first out of the second. The effects are put
// into the record before the battle starts, and the exact values would expose an effect that was
// applied twice.
TEST(GuildFight, EveryBossCarriesTheDaysEffectsOnce) {
  for (const int32_t row : {1, 2}) {
    BattleRun run;
    auto& raid = Global<GuildRaid>();
    raid.GuildBossData_New.Change([](auto& boss) {
      for (const int32_t effect : {1, 2, 3}) boss.add_buffs(effect);
    });
    *raid.CurEnterGuildLevel_new = Utils::Table::Load<DRGuildBossData>(row);
    run.StartUnasked((*raid.CurEnterGuildLevel_new)->LevelID);
    Enemy& boss = run.Spawn((*raid.CurEnterGuildLevel_new)->BossID, {0, 6});
    run.Play(0.5);
    // The attributes that an enemy's attack, speed and resistance read from his buffs.
    EXPECT_FLOAT_EQ(boss.buff.GetBuffData(ActorAttribute::ApRate), 0.3f) << row;
    EXPECT_FLOAT_EQ(boss.buff.GetBuffData(ActorAttribute::EntityMoveSpeedRate), 0.3f) << row;
    EXPECT_FLOAT_EQ(boss.buff.GetBuffData(ActorAttribute::BulletResistanceFire), 0.2f) << row;
  }
}

// The guild's record may come late after a restart, and members boost meanwhile.
TEST(GuildFight, GoesOnWithTheEffectsTheBonusAndTheDamageThatWereSaved) {
  // The folder has to outlive both runs, because the second reads what the first has written
  // there. The inner scope ends the first run before the second opens the same folder.
  DataFolder device;
  const auto effects = [] {
    IntList ids;
    for (const auto& effect : InBattle<GuildFight>().CurGuildBossEffect) ids.push_back(effect->Id);
    return ids;
  };
  {
    BattleRun run(device.path);
    auto& raid = Global<GuildRaid>();
    raid.GuildBossData_New.Change([](auto& boss) {
      boss.add_buffs(2);
      // Three boosts give the bonus of 0.3 expected below. The duration is a point in time and not
      // a length: the boosts count until the clock reaches it.
      boss.mutable_add_data()->set_cnt(3);
      boss.mutable_add_data()->set_duration(Utils::TimeHelp::CurTime() + 60);
    });
    *raid.CurEnterGuildLevel_new = Utils::Table::Load<DRGuildBossData>(1);
    run.StartUnasked((*raid.CurEnterGuildLevel_new)->LevelID);
    EXPECT_FLOAT_EQ(InBattle<GuildFight>().GuildAdditionParam, 0.3f);
    InBattle<GuildFight>().AddGuildBossDamage(1000);
    // The order matters: the battle is saved at 1000 damage, the next 5000 come after that, and
    // the write to the device stores the battle as it was last saved. So 1000 is what the
    // continued fight must show.
    InBattle<FightSave>().SaveBattle();
    InBattle<GuildFight>().AddGuildBossDamage(5000);  // in seconds that will be fought again
    Global<LocalSave>().Save();
  }
  BattleRun run(device.path);
  // The new run's record differs on purpose: it has effect 3 and no boosts. Effect 2 and the bonus
  // of 0.3 can therefore come from nowhere but the saved battle.
  Global<GuildRaid>().GuildBossData_New.Change([](auto& boss) { boss.add_buffs(3); });
  run.Continue();
  EXPECT_EQ(effects(), IntList{2});
  EXPECT_EQ(InBattle<GuildFight>().TotalGuildBossDmg, 1000);
  EXPECT_FLOAT_EQ(InBattle<GuildFight>().GuildAdditionParam, 0.3f);
}

TEST(GuildFight, ClosedAfterItsLastSecondItIsOver) {
  DataFolder device;
  {
    BattleRun run(device.path);
    *Global<GuildRaid>().CurEnterGuildLevel_new = Utils::Table::Load<DRGuildBossData>(1);
    run.StartUnasked((*Global<GuildRaid>().CurEnterGuildLevel_new)->LevelID);
    // Saves a fight whose time has run out but which has not been settled, as when the game is
    // closed in that very moment. Continued, it has to settle within a second and must not start a
    // new countdown.
    InBattle<GuildFight>().GuildBossCountdown = 0;
    InBattle<FightSave>().SaveBattle();
  }
  BattleRun run(device.path);
  run.errors_expected = true;  // the server knows nothing of this fight
  run.Continue();
  EXPECT_TRUE(run.Until([] { return TheBattle().Settlement; }, 1));
  EXPECT_EQ(InBattle<GuildFight>().GuildBossCountdown, 0);
}

TEST(GuildFight, CountsWhatABurnTakesFromTheBossButNothingAfterTheEnd) {
  constexpr int32_t kBurning = 2453;
  BattleRun run;
  const auto row = Utils::Table::Load<DRGuildBossData>(1);
  *Global<GuildRaid>().CurEnterGuildLevel_new = row;
  run.StartUnasked(row->LevelID, {.waves = false});
  // With the weapons disabled and no waves, the burn is the one source of damage. That is why the
  // weapon's total and the guild's count can be compared for equality.
  for (BaseWeapon* weapon : BaseWeapon::HeroWeapons()) weapon->Disable = true;
  Enemy& boss = run.Spawn(row->BossID, {0, 6});
  run.Play(0.5);
  Hero& hero = *TheBattle().controlHero;
  // The burn is credited to the hero's first weapon, although that weapon itself is disabled and
  // does not shoot.
  boss.AddBuff(kBurning, &hero, hero.FirstWeapon());
  run.Play(3);
  EXPECT_GT(hero.FirstWeapon()->TotalDamage, 0u);
  const int64_t counted = InBattle<GuildFight>().TotalGuildBossDmg;
  EXPECT_EQ(counted, int64_t(hero.FirstWeapon()->TotalDamage));
  // The end is set by hand and CheckPassState acts on it. Damage from then on still reaches
  // TakeDamage but must leave the guild's count alone.
  InBattle<GuildFight>().IsGuildBattleEnd = true;
  TheBattle().CheckPassState();
  boss.TakeDamage(hero, 100, hero.FirstWeapon(), PopTextType::None);  // by a shot that was in the air
  EXPECT_EQ(InBattle<GuildFight>().TotalGuildBossDmg, counted) << "more than the guild is told";
}

}  // namespace
