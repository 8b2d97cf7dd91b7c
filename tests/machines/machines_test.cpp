// War machines, their chips, and pets, against the embedded server.
#include "data/equipment/gems.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/pets.h"
#include "data/player/game_session.h"
#include "heroes/growth_run.h"

namespace {

using namespace proto::inventory;

struct MachineCalls : GrowthRun {
  static constexpr int32_t kBessie = 801, kCog = 220001, kLeftChip = 1000002, kMiddleChip = 1000003;

  static StringList ChipsOf(int32_t id) {
    StringList uids;
    for (const auto& chip : Global<MechaChips>().MechaChipList())
      if (chip->cid() == id) uids.push_back(chip->uid());
    return uids;
  }
  static bool Install(const std::string& uid) {
    auto& chips = Global<MechaChips>();
    return Await(chips.ReqInstallChip(kBessie, uid, "", chips.GetEmptySlot(kBessie, uid))) != nullptr;
  }
};

TEST_F(MachineCalls, LevelsAndStarsAddAttackAndAStarBringsItsSkill) {
  Start();
  const int32_t before = Attack();
  auto& machines = Global<WarMachines>();
  run->Grant({{kCog, 100}, {Const::FoodId, 4}, {kGold, 180}});
  ASSERT_TRUE(Await(machines.ReqBattleMecha({kBessie})));
  ASSERT_TRUE(Await(machines.ReqUpgradeMecha(kBessie)));
  ASSERT_TRUE(Await(machines.ReqStarUpMecha(kBessie)) && Await(machines.ReqStarUpMecha(kBessie)));
  EXPECT_EQ(Await(machines.ReqSkillUpMecha(kBessie, 80102))->skillinfo().at(80102), 2);

  Start();
  EXPECT_EQ(Attack(), before + (45 - 10) + 3);
  EXPECT_EQ(Global<WarMachines>().GetAllBattlePet().at(0)->star(), 3);
}

TEST_F(MachineCalls, WornChipsGiveSkillsByLevelAndSetsByCount) {
  Start();
  auto& chips = Global<MechaChips>();
  run->Grant({{kLeftChip, 14}, {kMiddleChip, 2}});
  const StringList left = ChipsOf(kLeftChip), middle = ChipsOf(kMiddleChip);
  EXPECT_TRUE(chips.GetMechaChipState(left[0]));
  chips.SetMechaChipState(left[0], false);
  EXPECT_EQ(chips.MechaChipList().back()->uid(), left[0]);

  ASSERT_TRUE(Install(left[0]));
  EXPECT_TRUE(chips.GetAllMechaEquipChipSkillValue().empty());  // the machine is not fielded
  ASSERT_TRUE(Await(Global<WarMachines>().ReqBattleMecha({kBessie})));
  const auto chip = Await(chips.ReqUpMachaChip(left[0], {left.begin() + 2, left.end()}));
  EXPECT_EQ(chip->lvl(), 5);  // 12 × 50 experience
  EXPECT_EQ(GetChipCurrExp(*chip), 600 - 560);
  const IntFloatMap skills = chips.GetAllMechaEquipChipSkillValue();
  EXPECT_EQ(skills.size(), 2u);
  EXPECT_EQ(skills.Get(chip->skills(0)), 20 + 5 * 5);

  ASSERT_TRUE(Install(left[1]) && Install(middle[0]));
  EXPECT_EQ(chips.GetMechaEquipChipSetSkill(), IntList{61001});
  EXPECT_EQ(chips.GetSuitCount(kBessie, middle[1]), 3);
  ASSERT_TRUE(Install(middle[1]));
  Start();
  EXPECT_EQ(Global<MechaChips>().GetMechaEquipChipSetSkill(), (IntList{61001, 61003}));
  EXPECT_EQ(Global<MechaChips>().MechaChipList().size(), 4u);
}

TEST_F(MachineCalls, AChipThatAnUpdateMovesComesOffItsMachine) {
  Start();
  run->Grant({{kLeftChip, 1}, {kMiddleChip, 1}});
  const std::string left = ChipsOf(kLeftChip).at(0), middle = ChipsOf(kMiddleChip).at(0);
  ASSERT_TRUE(Install(left) && Install(middle));
  extra_rows["WarChip"] = {"Id=1000002 Name=Machine_Set1 Icon=module_1 Type=1 Part=3 SkillGroup_1=1"};
  Start();
  EXPECT_FALSE(Global<MechaChips>().FindChip(left)->isuse());
  EXPECT_TRUE(Global<MechaChips>().FindChip(middle)->isuse());
  EXPECT_TRUE(Install(left));
}

TEST_F(MachineCalls, WhatTheLoginCouldNotLoadReadsAsEmpty) {
  Start();
  App::State<Features>().BeginLogin();
  EXPECT_TRUE(Global<Gems>().GetAllGemSkills().empty());
  EXPECT_FALSE(Global<Gems>().GemIsLock(247011));
  EXPECT_TRUE(Global<MechaChips>().GetAllMechaEquipChipSkillValue().empty());
  EXPECT_TRUE(Global<MechaChips>().GetMechaEquipChipSetSkill().empty());
  EXPECT_EQ(Global<MechaChips>().GetEmptySlot(kBessie, "chip"), -1);
  EXPECT_EQ(Attack(), 0);
}

TEST_F(MachineCalls, APetInheritsFromTheHeroHelpsHimAndMerges) {
  extra_rows["Pet"] = {
      "Id=800001 Quality=1 QualityLv=1 BaseAtk=100 GrowAtk=10 AtkRatio=50 LvLimit=2 PetEffect=1 "
      "CompositeResults=800002",
      "Id=800002 Quality=2 QualityLv=2 BaseAtk=200 QualityEffect=2,2;3,1"};
  extra_rows["PetEffect"] = {"Id=1 ConditionType=1 Type=2 Param1=1 Param2=8",
                             "Id=2 ConditionType=1 Type=3 Param1=21 Param2=0.5"};
  extra_rows["PetComposite"] = {"Id=1 SamePet=0;2"};
  extra_rows["PetUpgrade"] = {"Id=1 Gold=5"};
  Start();
  auto& pets = Global<Pets>();
  const int32_t before = Attack();
  run->Grant({{800001, 3}, {kGold, 10}});
  EXPECT_TRUE(pets.IsSynPet());
  const auto all = pets.InspectPet();
  ASSERT_EQ(pets.InspectPet1().size(), 3u);
  auto act = [&](InventoryAction action, size_t pet) {
    ReqPetAction request;
    request.set_action(action);
    request.set_pet_id(all.at(pet)->id());
    request.set_extra(engine::WriteRecord(StringList{all[1]->id(), all[2]->id()}));
    return Await(pets.ReqGetPetInfo(request));
  };
  ASSERT_TRUE(act(PET_BATTLE, 0) && act(PET_UPLEVEL, 0) && act(PET_UPLEVEL, 1));
  EXPECT_EQ(Attack(), before + 8);
  EXPECT_EQ(pets.petModel->Atk(), 110 + Attack() / 2);
  ASSERT_TRUE(act(PET_MERGE, 0));
  EXPECT_EQ(Global<GameSession>().gameData->EquipReturnItem, (IntMap{{kGold, 5}}));

  Start();
  EXPECT_EQ(Global<Pets>().petModel->Atk(), 300);
  EXPECT_EQ(Attack(), before);
}

}  // namespace
