// Supporters, and the merges of pets that take several steps at once.
#include "data/heroes/hero_actions.h"
#include "data/machines/pets.h"
#include "heroes/growth_run.h"

using namespace proto::inventory;

namespace {

struct Supporters : GrowthRun {};

struct PetActions : GrowthRun {
  static constexpr int32_t kFirst = 880001;

  PetActions() {
    extra_rows["Pet"] = {
        "Id=880001 Quality=1 QualityLv=901 Type=1 BaseAtk=10 CompositeResults=880002 FastMergeResult=880003",
        "Id=880002 Quality=2 QualityLv=902 Type=1 CompositeResults=880003",
        "Id=880003 Quality=3 QualityLv=903 Type=1"};
    extra_rows["PetComposite"] = {"Id=901 SamePet=901;2", "Id=902 AnyPet=902;1"};
    Start();
  }
  static StringList Uids(int32_t row) {
    StringList uids;
    for (const auto& [uid, pet] : Global<Pets>().PetInfo->pets())
      if (pet.pet_id() == row) uids.push_back(uid);
    return uids;
  }
  static bool Act(InventoryAction action, const std::string& uid, int32_t slot = 0,
                  const StringList& materials = {}) {
    ReqPetAction request;
    request.set_action(action);
    request.set_pet_id(uid);
    request.set_type(slot);
    request.set_extra(engine::WriteRecord(materials));
    return Await(Global<Pets>().ReqGetPetInfo(request));
  }
};

TEST_F(Supporters, TheServerGrantsThePlacesThatTheDotPromises) {
  Start();
  for (int32_t hero : {501002, 501003, 501004}) {
    run->Grant({{hero, 1}});
    const bool promised = RoleSupportRedDot();
    EXPECT_EQ(promised, hero != 501004);
    EXPECT_EQ(Await(SendHeroAction(ROLE_SUPPORT, hero)), promised) << hero;
  }
}

TEST_F(PetActions, ASupporterTakesOverHisSlotAndAddsHisAttack) {
  run->Grant({{kFirst, 3}});
  const StringList pets = Uids(kFirst);
  ASSERT_TRUE(Act(PET_BATTLE, pets[0]));
  EXPECT_TRUE(Act(PET_SUPPORT, pets[1], 1));
  EXPECT_FALSE(Act(PET_SUPPORT, pets[2], Pets::kSupportSlots + 1));
  EXPECT_TRUE(Act(PET_SUPPORT, pets[2], 1));
  EXPECT_FALSE(Global<Pets>().PetInfo->pets().at(pets[1]).support());
  EXPECT_EQ(Global<Pets>().petModel->Atk(), 20);
}

TEST_F(PetActions, OneKeyAndFastMergesTakeTheMaterialsOfEveryStep) {
  run->Grant({{kFirst, 4}});
  ASSERT_TRUE(Act(PET_ONEKEY_MERGE, ""));
  ASSERT_EQ(Uids(kFirst + 1).size(), 1u);
  run->Grant({{kFirst, 2}});
  const StringList pets = Uids(kFirst);
  ASSERT_EQ(pets.size(), 3u);
  EXPECT_FALSE(Act(PET_MERGEEX, pets[0], 0, {pets[1], pets[2]}));
  EXPECT_TRUE(Act(PET_MERGEEX, pets[0], 0, {pets[1], pets[2], Uids(kFirst + 1)[0]}));
  EXPECT_EQ(Global<Pets>().PetInfo->pets_size(), 1);
  EXPECT_EQ(Uids(kFirst + 2), StringList{pets[0]});
}

}  // namespace
