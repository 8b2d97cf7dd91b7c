// Heroes, talents, the handbook, bonds, placements, walls and lords, against the embedded server.
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/hero_values.h"
#include "data/idle/lab.h"
#include "data/idle/placements.h"
#include "data/player/functions.h"
#include "data/player/server_storage.h"
#include "data/talents/talents.h"
#include "data/walls/wall_lords.h"
#include "data/walls/walls.h"
#include "heroes/growth_run.h"
#include "localserver/handbook.h"
#include "tables/hero_tables.h"
#include "user.pb.h"
#include "wall.pb.h"

namespace {

using namespace proto::inventory;

struct HeroCalls : GrowthRun {
  static constexpr int32_t kEmber = 501001, kBram = 501002, kZola = 501003, kScroll = 233001;

  static bool Act(InventoryAction action, int32_t hero, const std::string& extra = "1") {
    ReqRoleAction request;
    request.set_action(action);
    request.set_role_id(std::to_string(hero));
    request.set_extra(extra);
    return Await(Global<Heroes>().RpcGetRoleInfo(request));
  }
  static bool Place(InventoryAction action, int32_t post, const std::string& hero = "") {
    PlacementReq request;
    request.set_action(action);
    request.set_id(post);
    request.set_roleid(hero);
    return Await(Global<Placements>().ReqPlacementInfo(request));
  }
};

TEST_F(HeroCalls, HeroesAreUnlockedFieldedAndRaised) {
  Start();
  run->Grant({{226002, 20}, {kScroll, 8}, {kGold, 226}, {kZola, 2}});
  EXPECT_EQ(Owned(226003), 20);  // the second Zola, who brings scrolls, too
  const int64_t more = Owned(kScroll) - 8;
  ASSERT_TRUE(Act(ROLE_ACTIVE, kBram));
  ASSERT_TRUE(Act(ROLE_UPGRADE, kEmber));
  ASSERT_TRUE(Act(ROLE_UPGRADE, kEmber));
  EXPECT_EQ(Owned(kScroll) - more + Owned(kGold) + Owned(226002), 0);

  Start();
  auto& heroes = Global<Heroes>();
  EXPECT_EQ(heroes.GetAllRoleTotalLevel(), 3 + 1 + 1 + 1 + 1) << "with the two others of the first day";
  EXPECT_EQ(Utils::Game::GetActorLevelData(*heroes.GetBattleRole(), heroes.GetBattleFirstRole()->level()).atk,
            48);
  EXPECT_EQ(heroes.heroModel->UnlockEquEffect, IntList{1060003});
  ASSERT_TRUE(Act(ROLE_BATTLE, kBram));
  EXPECT_EQ(heroes.heroModel->RoleTable->Id, kBram) << "he takes the only place";
}

TEST_F(HeroCalls, AnOwnedSkinAddsAttackAndAWornOneItsEffect) {
  extra_rows["Role"] = {"Id=590001 Skin=790001"};
  extra_rows["RoleSkin"] = {"Id=790001 SkinAttribute=7011"};
  extra_rows["GuideListEx"] = {"Id=9 Type=1 SubType=1 UITarget=790001 SkillValueId=62003"};
  Start();
  const int32_t before = Attack();
  run->Grant({{590001, 1}, {790001, 1}});
  EXPECT_EQ(Attack(), before + 7);
  ASSERT_TRUE(Act(ROLE_CHANGESKIN, 590001, "790001") && Act(ROLE_BATTLE, 590001));
  EXPECT_EQ(Global<Heroes>().heroModel->SkinEffect, IntList{7011});
}

TEST_F(HeroCalls, TalentsAddAttackAndTheFightValueFollows) {
  Start();
  const int32_t before = Attack();
  run->Grant({{kGold, 20'000}, {Const::DemonCrystalID, 31}, {Const::ExpID, 100'000}});
  for (int32_t step = 1; step <= 12; ++step)
    ASSERT_TRUE(Await(Global<Talents>().PrcUpEvolve(
        step, step == 6 ? TalentPurchase::WithMaterial : TalentPurchase::WithGold)));
  ASSERT_TRUE(Await(Global<Talents>().PrcUpEvolve(12, TalentPurchase::KeyTalent)));
  EXPECT_EQ(Owned(Const::DemonCrystalID), 0);
  ASSERT_TRUE(Await(Global<Talents>().RpcEvolveAdRes(1)));
  EXPECT_EQ(Refusal("rpc_evolve_ad_reward", "2"), "IsCoolingDown");
  run->Play(11);

  Start();
  EXPECT_EQ(Attack(), before + 5 * 2);
  EXPECT_EQ(Global<ServerStorage>().StorageData->FightValue, Attack());
  EXPECT_EQ(Global<Talents>().AllUnlockTalentSkills().back(), 62016);
}

TEST_F(HeroCalls, TheHandbookLearnsFromBattlesAndPaysForStars) {
  Start();
  auto& books = Global<Handbooks>();
  run->Change([](auto& call) {
    RecordHandbook(
        call, FromJson<proto::user::BattleDetail>(R"({"monster":{"2001":60,"7":1},"weapon":{"10600":3}})"));
  });
  ASSERT_TRUE(Await(books.Reload()));
  EXPECT_EQ(*books.Have_Enmeys, IntList{2001});
  EXPECT_EQ(books.HandbookInfo->skill().list().at("10600").progress(), 1);
  EXPECT_EQ(books.HandbookInfo->monster().star(), 0);
  ASSERT_TRUE(Await(books.RepHandbook(HANDBOOK_ACTIVE, 2001, 2)));
  EXPECT_EQ(books.HandbookInfo->monster().star(), 3);
  ASSERT_TRUE(Await(books.RepHandbook(HANDBOOK_REWARD, 101, 2, 1)));
  EXPECT_EQ(Owned(Const::DiamondID), 20);
  EXPECT_EQ(Refusal("rpc_handbook", R"({"action":"HANDBOOK_REWARD","id":"101"})"), "AlreadyRecieved");
}

TEST_F(HeroCalls, CompleteBondsAddUpAndPayOnce) {
  Start();
  const int32_t before = Attack();
  run->Grant({{kBram, 1}, {kZola, 1}, {301104, 1}, {301203, 1}});
  ASSERT_TRUE(Await(Global<Bonds>().RpcGetBondInfo()));
  EXPECT_EQ(Attack(), before + 8);
  EXPECT_TRUE(Global<Bonds>().GetBondTargetComplete(2101, 0));
  EXPECT_FALSE(Global<Bonds>().GetBondComplete(2101));
  ASSERT_TRUE(Await(Global<Bonds>().RpcBondReward(2001, Bond)));
  run->Grant({{301303, 1}});

  Start();
  EXPECT_EQ(Attack(), before + 8 + 10);
  EXPECT_EQ(Global<Bonds>().BondAttriData().Get(60005), 100);
  EXPECT_EQ(Refusal("rpc_bond_reward", R"({"type":"Bond","id":2001})"), "AlreadyRecieved");
}

TEST_F(HeroCalls, PostsEarnByTheHourUpToTheirLimit) {
  Start();
  run->Grant({{kBram, 1}, {Const::PlacementItemId, 5}});
  ASSERT_TRUE(Place(PLACEMENT_UNLOCK, 202));
  ASSERT_TRUE(Place(PLACEMENT_SET_ROLE, 202, "501002"));
  ASSERT_TRUE(Place(PLACEMENT_SET_ROLE, 101, "501001"));

  Start(kStart + 9000);  // two and a half hours
  ASSERT_TRUE(Place(PLACEMENT_REWARD, 202));
  EXPECT_EQ(Owned(kScroll), 2 * 2 * 1.5);
  Start(kStart + 11'000);  // the started hour has carried over
  ASSERT_TRUE(Await(Global<Placements>().InitPlacementInfo()));
  EXPECT_EQ(Global<Placements>().PlacementInfo->reward().at(202).items().at("233001"), 3);

  Start(kStart + 200'000);
  ASSERT_TRUE(Place(PLACEMENT_SET_ROLE, 201, "501001"));  // leaving the training pays it out
  EXPECT_EQ(Global<Heroes>().GetRole(kEmber)->proficiency(), 8 * 3);
  ASSERT_TRUE(Act(ROLE_PROFICIENCY, kEmber, "0"));
  EXPECT_EQ(Owned(kGold), 500);
  EXPECT_FALSE(Act(ROLE_PROFICIENCY, kEmber, "0"));
}

TEST_F(HeroCalls, ALabStationNeedsAStarToPassItsLevelCap) {
  extra_rows["Lab"] = {
      "Id=1 MaxStar=1 MaxLv=2;3 StarUpgradeItem=204001 StarUpgradeNum=5 ActivateExpend=204001,1"};
  extra_rows["LabUpgrade"] = {"Id=1 ItemNum=204001,2", "Id=2 ItemNum=204001,3"};
  Start();
  run->Grant({{kGold, 11}});
  const std::pair<InventoryAction, bool> steps[] = {{LAB_UNLOCK, true},        {LAB_UPGRADE_STAR, false},
                                                    {LAB_UPGRADE_LEVEL, true}, {LAB_UPGRADE_LEVEL, false},
                                                    {LAB_UPGRADE_STAR, true},  {LAB_UPGRADE_LEVEL, true},
                                                    {LAB_SET_ROLE, true}};
  for (const auto& [action, accepted] : steps) {
    auto request = FromJson<LabReq>(R"({"id":1,"roleId":"501001"})");
    request.set_action(action);
    EXPECT_EQ(Await(Global<Lab>().ReqLabInfo(request)), accepted) << action;
  }
  EXPECT_EQ(Owned(kGold), 0);
  EXPECT_EQ(Global<Lab>().GetLabRoleInfo(), (IntMap{{1, kEmber}}));
}

TEST_F(HeroCalls, WallLevelsAndSkillsCarryOverToAnotherSkin) {
  Start();
  run->Grant({{209003, 27}, {248001, 1}});
  OpenAllFunctions(*run);
  ASSERT_TRUE(Await(Global<Walls>().RpcWallUpGrade(1)) && Await(Global<Walls>().RpcWallUpGrade(1)));
  ASSERT_TRUE(Await(Global<Walls>().RpcWallSkillLevelUp(1)));
  ASSERT_TRUE(Await(Global<Walls>().RpcWallUse(2)));
  EXPECT_EQ(Global<Walls>().getUseWall()->id(), 2);
  EXPECT_EQ(Owned(209003) + Owned(248001), 0);

  Start();
  WallModel& wall = *Global<Walls>().wallModel;
  wall.SetWallHp();
  EXPECT_EQ(wall.Hp(), 1000 + 336);
  EXPECT_EQ(wall.WallInfo->id(), 2);
  EXPECT_EQ(wall.UseWallUnLockSkills, (IntMap{{1, 1}}));
  EXPECT_EQ(Utils::Game::GetWallSkillLevel(1), 2);
}

TEST_F(HeroCalls, ALordsAttackGoesWithHim) {
  extra_rows["CityLord"] = {"Id=9 CityLordSkill=1,901"};
  extra_rows["CityLordLv"] = {"Id=901 CityLordSkill=9001 CostItem=241001,1"};
  extra_rows["SkillValue"] = {"Id=9001 Type=80005 Param1=1"};
  Start();
  const int32_t before = Attack();
  run->Grant({{241001, 11}, {kBram, 1}, {501004, 1}});
  ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordUpClassLevel(1)));
  ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordActve(9)));
  EXPECT_TRUE(Act(ROLE_DISABLE, 501004));
  EXPECT_FALSE(Act(ROLE_DISABLE, kBram));

  Start();
  EXPECT_EQ(Attack(), before + 12);
  ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordbattle(9)));
  EXPECT_EQ(Attack(), before - 5);
  EXPECT_TRUE(Act(ROLE_DISABLE, kBram));  // this lord opens a place
}

}  // namespace
