// The Heroes tab, seals and the recruit show, by pressing what players press.
#include "battle/choices/choose_skill_mgr.h"
#include "battle/units/hero.h"
#include "battle/weapons/base_weapon.h"
#include "consts.pb.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/hero_actions.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/heroes.h"
#include "data/walls/wall_lords.h"
#include "framework/enumerations/shop.h"
#include "framework/hearing.h"
#include "heroes/roster_run.h"
#include "inventory.pb.h"
#include "localserver/heroes.h"
#include "localserver/tasks.h"
#include "shop.pb.h"
#include "tables/constant_tables.h"
#include "tables/hero_tables.h"
#include "tables/parts.h"
#include "tables/shop_tables.h"
#include "tables/weapon_tables.h"
#include "task.pb.h"
#include "ui/screens/heroes/hero_order.h"
#include "ui/screens/heroes/show_recruit.h"
#include "ui/screens/heroes/weapon_numbers.h"
#include "ui/screens/main/ui_main.h"
#include "ui/screens/shop/buy_draw.h"
#include "util/text.h"

using namespace testing;
using Utils::Table::Load;
using Utils::UI::IsOpen;

namespace {

constexpr int32_t kBramKeepsake = 226002, kScroll = 233001, kEmberSkin = 701001, kLordSeal = 241001;

struct HeroScreens : RosterRun {
  Heroes& heroes = Global<Heroes>();

  HeroScreens() {  // as a wall lord of class 4 gives them
    BattleRun::Edit<DRConst>(proto::consts::RoleStartableHeroesCount).Data = 3;
  }
  void OpenTab(int32_t hero) {
    OpenAllFunctions(run);
    Global<MainScreen>().IsGuiding = [] { return true; };  // holds the pop-ups back
    Open("UIMain");
    run.Play(2);
    Global<MainScreen>().ShowHero(hero);
    run.Play(1);
  }
  void Fight() {
    Utils::UI::CloseAll();
    run.Start({.waves = false});
  }
  static Row<DRShop> RecruitPool() {
    return Utils::Table::Group(&DRShop::Type, int32_t(Const::TableDefine::StoreType::RoleRecruit)).at(0);
  }
  static bool Offers(int32_t card) {
    for (int draw = 0; draw < 200; ++draw)
      if (std::ranges::count(ChooseSkillMgr::Instance().RandomSkills(3, false), card) > 0) return true;
    return false;
  }
};

TEST_F(HeroScreens, AnUnlockedHeroIsRaisedFieldedAndFights) {
  OpenTab(kIceDragon);
  EXPECT_FALSE(CheckRedDot(RedDotType::Role));
  Press("OnClickUnLockBtn");  // short of keepsakes: only the preview opens
  EXPECT_THAT(Read("UIMain"), HasSubstr("Find keepsakes"));
  run.Picture("hero_locked");
  Press("OnCloseBtn");

  run.Grant({{kBramKeepsake, 20}});
  EXPECT_TRUE(CheckRedDot(RedDotType::Role));
  run.Picture("hero_unlock");
  Press("OnClickUnLockBtn");
  Close("UICheckRole");
  EXPECT_FALSE(CheckRedDot(RedDotType::Role));

  run.Grant(*HeroLevelUpPrice(*Load<DRRole>(kIceDragon), 1));
  EXPECT_TRUE(CheckRedDot(RedDotType::Role));
  run.Picture("hero_tab");
  Press("OnUpBtn");
  Press("OnUpgradeBtn");
  run.Picture("hero_level");
  EXPECT_EQ(heroes.GetRole(kIceDragon)->level(), 2);
  EXPECT_FALSE(CheckRedDot(RedDotType::Role));
  Press("OnCloseBtn");
  Press("CheckRoleStory");
  Press("UIMain", "pages", 1);
  run.Picture("hero_story");
  EXPECT_THAT(Read("UIMain"), HasSubstr("mostly.\n\nThe milk"));
  Press("OnCloseBtn");

  Press("UIMain", "tabs", 1);
  EXPECT_THAT(Read("UIMain"), HasSubstr("Team (1/3)"));  // he waits until he is sent to the wall
  Press("OnClickChangeBtn");
  run.Picture("hero_lineup");
  EXPECT_THAT(Read("UIMain"), HasSubstr("Team (2/3)"));
  Fight();
  ASSERT_EQ(TheBattle().heroes.size(), 2u);
  EXPECT_EQ(TheBattle().heroes[1]->roleTable->Id, kIceDragon);

  constexpr int32_t kNewest = 501026;
  run.Grant({{kNewest, 1}});
  EXPECT_EQ(ListedHeroes(HeroListMode::Default).at(1)->Id, kNewest) << "behind the leader by number";
}

TEST_F(HeroScreens, AHeroSpeaksWhenHeIsChosenAnew) {
  OpenTab(kFireBird);
  const Hearing hearing;
  for (int tap = 0; tap < 2; ++tap) Press("UIMain", "allroleList", 1);
  EXPECT_THAT(hearing.begun,
              ElementsAre("sound/click.ogg", "Hollowmere/voice_girl_select.ogg", "sound/click.ogg"));
}

TEST_F(HeroScreens, ASkinAmongPrizesTellsWhatItGivesForOwningAndForWearingIt) {
  Utils::UI::OpenUI("UICheckRole",
                    Utils::UIParameter::UICheckRole{.skintable = Load<DRRoleSkin>(kEmberSkin)});
  run.Play(1);
  EXPECT_THAT(Read("UICheckRole"), AllOf(HasSubstr("Attack +8"), HasSubstr("While worn: 10.0% more damage")));
  run.Picture("skin");
}

TEST_F(HeroScreens, AHeroWhoJoinsFromTheEndOfTheListStaysInView) {
  for (const DRRole& role : Utils::Table::LoadAll<DRRole>()) run.Grant({{role.Id, 1}});
  OpenTab(kThunderStrike);
  Press("UIMain", "tabs", 1);
  const auto& list = *WidgetsOn<OSAGridAdapter>("UIMain").front();
  ASSERT_FALSE(list.CellOf(0));
  Press("OnClickChangeBtn");
  EXPECT_TRUE(list.CellOf(0));
  Press("UIMain", "allroleList", 2);
  EXPECT_THAT(Read("UIMain"), HasSubstr("Join the team"));
  Press("OnClickChangeBtn");
  Press("UIMain", "allroleList", 3);
  EXPECT_THAT(Read("UIMain"), AllOf(HasSubstr("Team (3/3)"), HasSubstr("Team is full")));
  run.Picture("hero_team_full");
}

TEST_F(HeroScreens, OnlyWhoDoesNotFightIsSetAside) {
  run.Grant({{kIceDragon, 1}});
  OpenTab(heroes.GetBattleRole()->Id);
  Press("UIMain", "tabs", 2);
  EXPECT_THAT(Read("UIMain"), HasSubstr("Heroes outside the team can be set aside."));
  Press("UIMain", "allroleList", 0);
  Press("OnClickStop");
  EXPECT_THAT(Read("UIMain"), HasSubstr("Set aside (1/"));
  Press("UIMain", "tabs", 1);
  EXPECT_THAT(Read("UIMain"), HasSubstr("This hero is set aside."));
}

TEST_F(HeroScreens, HeroesForWhomANewLordHasNoPlaceLeaveTheTeam) {
  constexpr int32_t kCaptain = 2;
  BattleRun::Edit<DRConst>(proto::consts::RoleStartableHeroesCount).Data = 1;
  run.Grant({{kIceDragon, 1}, {kLordSeal, 100}});
  auto& lords = Global<WallLords>();
  ASSERT_TRUE(Await(lords.RpcWallLordUpClassLevel(lords.GetBattleWallLord()->id())));
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_BATTLE, kIceDragon)));
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_BATTLE_DOWN, kFireBird)));
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_BATTLE, kFireBird)));
  ASSERT_EQ(heroes.RoleInfo->battle_roles_size(), 2);
  ASSERT_TRUE(Await(lords.RpcWallLordActve(kCaptain)) && Await(lords.RpcWallLordbattle(kCaptain)));
  run.Play(1);
  ASSERT_EQ(heroes.RoleInfo->battle_roles_size(), 1);
  EXPECT_EQ(heroes.GetBattleRole()->Id, kIceDragon) << "the leader stays, whatever his number";
}

TEST_F(HeroScreens, ThePageReleasesWhomNobodyHasReleasedBefore) {
  run.Grant({{kIceDragon, 1}});
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_BATTLE, kIceDragon)));
  BattleRun::Edit<DRConst>(proto::consts::RoleStartableHeroesCount).Data = 1;
  OpenTab(kFireBird);
  EXPECT_EQ(heroes.RoleInfo->battle_roles_size(), 1);
}

TEST_F(HeroScreens, NobodyLeavesTheTeamWhileItsLordIsUnknown) {
  BattleRun::Edit<DRConst>(proto::consts::RoleStartableHeroesCount).Data = 1;
  run.Grant({{kIceDragon, 1}, {kLordSeal, 100}});
  auto& lords = Global<WallLords>();
  ASSERT_TRUE(Await(lords.RpcWallLordUpClassLevel(lords.GetBattleWallLord()->id())));
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_BATTLE, kIceDragon)));
  run.errors_expected = true;
  run.link->refuse["rpc/rpc_all_wall_lord"] = {gameserver::Reply::Refused, "busy"};
  run.Login();
  OpenTab(kFireBird);
  EXPECT_EQ(heroes.RoleInfo->battle_roles_size(), 2);
}

TEST_F(HeroScreens, ThePlaceThatALordOpensIsMarkedUntilSomebodyTakesIt) {
  BattleRun::Edit<DRConst>(proto::consts::RoleStartableHeroesCount).Data = 1;
  run.Grant({{kIceDragon, 1}, {kLordSeal, 100}});
  const auto marked = [] { return CheckRedDot(RedDotType::TeamPlace); };
  EXPECT_FALSE(marked());
  ASSERT_TRUE(
      Await(Global<WallLords>().RpcWallLordUpClassLevel(Global<WallLords>().GetBattleWallLord()->id())));
  EXPECT_TRUE(marked());
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_BATTLE, kIceDragon)));
  EXPECT_FALSE(marked());
}

TEST_F(HeroScreens, ProficiencyEarnsASkinThatIsWornInBattle) {
  WinLevel(run, 1);
  EXPECT_GT(heroes.GetRole(kFireBird)->proficiency(), 0);
  OpenTab(kFireBird);
  run.Change([](auto& call) { localserver::AddProficiency(call, kFireBird, 600); });
  Press("OpenProficiency");
  run.Picture("hero_proficiency");
  for (int tier = 0; tier < 6; ++tier) {
    EXPECT_TRUE(RoleProAwardRedDot(heroes.GetRole(kFireBird).get()));
    Press("OnReceiveBtn");
    Close("UIAward");
    run.Play(3);
    Utils::UI::CloseAll("UIMain");
  }
  EXPECT_FALSE(RoleProAwardRedDot(heroes.GetRole(kFireBird).get()));
  Press("OnCloseBtn");

  Press("OnClickDressBtn");
  Press("UIRoleSkin", "itemlist", 1);
  run.Picture("hero_skin");
  Press("OnClickUseBtn");
  EXPECT_THAT(Read("UIRoleSkin"), Not(HasSubstr("Wear|")));
  Fight();
  EXPECT_EQ(TheBattle().heroes.at(0)->FirstWeapon()->curSkin, Load<DRRoleSkin>(kEmberSkin));
}

TEST_F(HeroScreens, WhoeverHasTheSkinIsPromisedKeepsakesForProficiency) {
  OpenTab(kFireBird);
  Press("OpenProficiency");
  EXPECT_THAT(Read("UIMain"), HasSubstr("Master|×1|"));
  run.Grant({{kEmberSkin, 1}});
  EXPECT_THAT(Read("UIMain"), HasSubstr("Master|×20|"));
}

TEST_F(HeroScreens, AClaimWhoseAnswerWasLostIsNotOfferedAgain) {
  run.errors_expected = true;
  OpenTab(kFireBird);
  run.Change([](auto& call) { localserver::AddProficiency(call, kFireBird, 600); });
  Press("OpenProficiency");
  run.link->lose_answers = INT32_MAX;
  Press("OnReceiveBtn");
  run.Play(30);
  run.link->Mend();
  run.Play(15);
  Utils::UI::CloseAll("UIMain");
  EXPECT_EQ(heroes.GetRole(kFireBird)->proficiency_reward_size(), 1);
  Press("OnReceiveBtn");  // the next tier's
  EXPECT_EQ(heroes.GetRole(kFireBird)->proficiency_reward_size(), 2);
}

TEST_F(HeroScreens, ASkinThatWasPutOnWithoutAnAnswerIsNotOffered) {
  run.Grant({{kEmberSkin, 1}});
  OpenTab(kFireBird);
  Press("OnClickDressBtn");
  Press("UIRoleSkin", "itemlist", 1);
  EXPECT_THAT(Read("UIRoleSkin"), HasSubstr("Wear|"));
  ASSERT_TRUE(Await(SendHeroAction(proto::inventory::ROLE_CHANGESKIN, kFireBird, kEmberSkin)));
  EXPECT_THAT(Read("UIRoleSkin"), Not(HasSubstr("Wear|")));
}

TEST_F(HeroScreens, HeroesWhoAreSetAsideOrSealedAreNotOffered) {
  constexpr int32_t kOdo = 501004;
  const int32_t sealed = MainWeaponOf(*Load<DRRole>(kIceDragon));
  run.Grant({{kIceDragon, 1}, {kThunderStrike, 1}, {kOdo, 1}});
  run.Change([&](auto& call) {
    auto& entry = (*call.player.template Change<proto::inventory::HandBookList>()
                        .mutable_skill()
                        ->mutable_list())[std::to_string(sealed)];
    entry.set_progress(1);
    entry.set_active(true);
  });
  engine::Finish(Global<Handbooks>().Reload(), 0.1);
  OpenTab(kThunderStrike);
  Press("UIMain", "tabs", 2);
  Press("OnClickStop");
  EXPECT_THAT(run.Texts("UITips"), Contains("This hero won't be offered in battle any more."));
  EXPECT_EQ(ListedHeroes(HeroListMode::Stop).front()->Id, kThunderStrike);

  Open("UISkillSeal");
  Press("OnClickIconBtn");
  run.Picture("seal_ask");
  Press("OnClickOkBtn");  // without a key
  EXPECT_THAT(Read("UISkillSeal"), HasSubstr("Seal this skill?"));
  EXPECT_THAT(run.Texts("UITips"), Contains("You don't have enough for that."));
  Press("OnCloseBtn");

  run.Change([](auto& call) { localserver::CountTasks(call, proto::task::RoleRecruitmentTimes, 5); });
  Press("OpenTask");
  run.Picture("seal_tasks");
  Press("OnClickTask");
  Close("UIAward");
  run.Play(3);
  EXPECT_THAT(Read("UISkillSeal"), HasSubstr("Recruit 30 times."));
  for (const char* task : {"92408", "92409", "92410", "6001"})
    EXPECT_NE(RefusalOf({"rpc_get_task_award", task}), "");
  Press("CloseTask");
  Press("OnClickIconBtn");
  Press("OnClickOkBtn");
  run.Picture("seal_list");
  EXPECT_EQ(Owned(Const::SecretKeyId), 0);

  Fight();
  EXPECT_TRUE(Offers(HeroCardOf(kOdo)));
  EXPECT_FALSE(Offers(HeroCardOf(kThunderStrike)));
  EXPECT_FALSE(Offers(HeroCardOf(kIceDragon)));
}

TEST_F(HeroScreens, TheRecruitShowAlwaysEnds) {
  constexpr double kRevealing = 1.5;
  const struct {
    int count;
    double skipAt;  // seconds; negative: never
  } kCases[] = {{1, -1}, {1, 0.2}, {1, kRevealing}, {10, -1}, {10, 0.2}, {10, kRevealing}, {10, 4}};
  for (const auto& [count, skipAt] : kCases) {
    SCOPED_TRACE(std::to_string(count) + " skipped at " + std::to_string(skipAt));
    Utils::UIParameter::UIShowRecruit show{};
    show.table = RecruitPool();
    show.Multip = count;
    for (int i = 0; i < count; ++i) {
      auto& result = show.rewards.emplace_back();
      result.set_trans(i % 3 == 1);
      result.set_id(std::to_string(i == 7 ? 42 : result.trans() ? kBramKeepsake : kThunderStrike - i % 3));
      result.set_num(20);
    }
    for (int32_t scrolls : {2, 3}) {
      show.extraReward.emplace_back().set_id(std::to_string(kScroll));
      show.extraReward.back().set_num(scrolls);
    }
    Open("UIShowRecruit", show);
    if (skipAt >= 0) {
      run.Play(skipAt);
      Press("OnClickSkipBtn");
      if (count == 10 && skipAt == kRevealing) {
        run.Play(2);
        EXPECT_THAT(Read("UIShowRecruit"), Not(HasSubstr("Recruit 10 times"))) << "a reveal is not cut short";
        Press("OnClickSkipBtn");
      }
      if (count == 10) Press("OnClickCloseBtn");  // a second tap, while the cards fly in
      run.Play(4);
      if (count == 10) EXPECT_THAT(Read("UIShowRecruit"), HasSubstr("Recruit 10 times"));
    }
    bool offeredAgain = false;
    for (int tap = 0; tap < 40 && IsOpen("UIShowRecruit"); ++tap) {
      run.Play(0.6);
      if (skipAt < 0) run.Picture("recruit_" + std::to_string(count) + "_" + std::to_string(tap + 10));
      offeredAgain |= Read("UIShowRecruit").find("Recruit ") != std::string::npos;
      Press("OnClickCloseBtn");
    }
    EXPECT_TRUE(offeredAgain);
    ASSERT_FALSE(IsOpen("UIShowRecruit"));
    run.Play(1);
    EXPECT_THAT(Read("UIAward"), HasSubstr("5|"));
    Close("UIAward");
    run.Play(3);
  }
}

TEST_F(HeroScreens, RecruitingAgainStartsTheShowOver) {
  OpenAllFunctions(run);
  run.Grant({{Const::RecruitCard, 2}});
  EXPECT_TRUE(CheckRedDot(RedDotType::RoleRecruit));
  Spawn(BuyDraw({.row = RecruitPool(), .count = 1}));
  run.Play(5);
  Press("OnClickRepurchaseBtn");
  EXPECT_THAT(Read("UIShowRecruit"), AllOf(HasSubstr("Skip"), Not(HasSubstr("Recruit once"))));
  run.Play(5);
  EXPECT_THAT(Read("UIShowRecruit"), HasSubstr("Recruit once"));
  EXPECT_FALSE(CheckRedDot(RedDotType::RoleRecruit));
}

TEST_F(HeroScreens, ATapThatMeetsTheButtonAsItAppearsRecruitsNobody) {
  OpenAllFunctions(run);
  run.Grant({{Const::DiamondID, 5000}});
  Spawn(BuyDraw({.row = RecruitPool(), .count = 1}));
  for (int steps = 0; steps < 100 && Read("UIShowRecruit").find("Recruit once") == std::string::npos; ++steps)
    run.Play(0.1);
  const int64_t diamonds = Owned(Const::DiamondID);
  ASSERT_LT(diamonds, 5000);
  Press("OnClickRepurchaseBtn");
  EXPECT_EQ(Owned(Const::DiamondID), diamonds);
  run.Play(1);
  Press("OnClickRepurchaseBtn");
  EXPECT_LT(Owned(Const::DiamondID), diamonds);
}

TEST_F(HeroScreens, WeaponNumbersShowWhatTheNextLevelAdds) {
  BaseWeaponAttrForUIData weapon;
  weapon.FromText("RangeDamage:1.5;DamageDistance:1.5;CD:2;~PassTimes:1");
  BattleRun::Edit<DRRoleLv>(1001).SkillValue = {1060006};  // 15% damage
  BattleRun::Edit<DRRoleLv>(1002).SkillValue = {};
  StringList shown;
  for (int32_t level : {1, 2})
    for (const auto& number : WeaponNumbersOf(*Load<DRRole>(kFireBird), level, {60}, weapon))
      shown.push_back(number.Format(number.Value()) + "+" + number.Format(number.next));
  EXPECT_THAT(shown, ElementsAre("150+29.4", "150+0", "2.00+0.00", "179.4+6.9", "150+0", "2.00+-0.10"));
}

TEST_F(HeroScreens, EveryListedHeroHasAStoryAndSixProficiencyTiers) {
  for (const auto hero : ListedHeroes(HeroListMode::Default)) {
    SCOPED_TRACE(hero->Id);
    EXPECT_GE(Utils::Text::GetLanguageText(hero->Desc).size(), 40u);
    EXPECT_EQ(hero->Proficiency.size(), 6u);
    EXPECT_TRUE(std::ranges::is_sorted(hero->Proficiency));
    EXPECT_FALSE(HeroUnlockPrice(*hero).empty());
    EXPECT_GT(HeroTopLevel(*hero), 1);
    EXPECT_TRUE(Load<DRWeapon>(MainWeaponOf(*hero)));
  }
}

}  // namespace
