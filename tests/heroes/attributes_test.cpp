// The attribute store, and the values and texts that follow from the tables.
#include "data/equipment/piece_models.h"
#include "data/heroes/guild_hero_model.h"
#include "data/heroes/hero_values.h"
#include "data/heroes/skill_texts.h"
#include "guild.pb.h"
#include "heroes/growth_run.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/hero_tables.h"

namespace {

using Origin = AttriOriginType::Type;
using Utils::Table::Load;
using Attributes = GrowthRun;

// The floor applies to an origin that already has a value: Equip goes from 5 by -8 to 0, not -3.
// Pet had none, so its -8 stays, and the sum is 2.
TEST(AttributeStore, SumsItsOriginsAndFloorsOnlyLaterAdditions) {
  AttriOriginType store;
  store.SetValue(Origin::Base, 10);
  store.SetValue(Origin::Equip, 5);
  EXPECT_EQ(store.GetValue(), 15);
  // Taken before the updates, the copy must still give 15 after them and after Reset, so it shares
  // no values with the store.
  const AttriOriginType copy = store.Clone();
  store.UpdateValue(Origin::Equip, -8);
  store.UpdateValue(Origin::Pet, -8);
  EXPECT_EQ(store.GetValue(), 10 + 0 - 8);
  store.Reset();
  EXPECT_EQ(store.GetValue(), 0);
  EXPECT_EQ(copy.GetValue(), 15);
}

TEST_F(Attributes, PiecesFollowLevelQualityAndTheHerosBonus) {
  Start();
  const EquipModel blue(*Load<DREquipment>(301103), 5);
  // Level 5 is four steps above level 1, each worth 3: 10 + 12 = 22.
  EXPECT_EQ(blue.Atk(), 10 + 3 * 4);
  EXPECT_EQ(blue.equipEffs, IntList{7011});
  EXPECT_FALSE(blue.allEquipEffs.at(1).Vaild);
  // Two models of the same table row still get different uids.
  EXPECT_NE(blue.uid, EquipModel(*blue.Table).uid);

  HeroModel& hero = *Global<Heroes>().heroModel;
  hero.SetData(ActorAttribute::EquipmentPercent_BaseValue, Origin::Talent, 0.25f);
  // 22 * 1.25 = 27.5, cut to 27. The piece was built before the bonus was set, so Atk reads the
  // hero's bonus when it is called.
  EXPECT_EQ(blue.Atk(), 27);
  // Count is no real attribute: reading it gives 0 and logs an error instead of failing.
  EXPECT_EQ(hero.GetData(ActorAttribute::Count), 0);
  EXPECT_TRUE(run->log.Find("错误的属性类型 Count"));
}

TEST_F(Attributes, AGuildMembersHeroCountsOnlyWhatHeWears) {
  Start();
  const GuildHeroModel member(
      FromJson<proto::guild::GuildMemberDetailInfo>(R"({"roleId":"501001","roleLevel":10,
      "equips":{"1":{"cid":301113,"lvl":3,"use":1},"2":{"cid":301204,"lvl":1},"3":{"cid":399999,"use":1}},
      "accessory":{"1":{"cid":420101,"use":2}}})"));
  EXPECT_EQ(member.Atk(), int(76 + 92 * 1.15));  // the helmet adds 15 % to the equipment's attack
  // Here the wearer is passed in; without an argument, as in the test above, Atk follows the
  // player's own hero. 92 * 1.15 = 105.8 is cut to 105.
  EXPECT_EQ(EquipModel(*Load<DREquipment>(301113), 3).Atk(member), int(92 * 1.15));
  EXPECT_EQ(member.Hp(), 380 + 40);
  EXPECT_EQ(member.UnlockEquEffect.size(), 3u);
  // An empty message names no role, and the model must still answer with 0.
  EXPECT_EQ(GuildHeroModel({}).Atk(), 0);
}

TEST_F(Attributes, DescriptionsFillTheirRecipes) {
  using namespace Utils::Game;
  Start();
  // GetTargetParam turns 0.25 into a percentage for "1" and leaves the number plain for "0". The
  // sum 0.1f + 0.6f is not exactly 0.7, so that case also checks the rounding.
  const std::pair<std::string, std::string> cases[] = {
      {GetTargetParam("1", 0.25f), "25.0"},
      {GetTargetParam("0", 0.1f + 0.6f), "0.7"},
      {GetSkillValueDescString(61001), "Attack +2.0%"},
      {GetSkillValueDescString(-1), ""},
      {GetTalentDesc(*Load<DREvolved>(12), false), "Wall health +40"},
      {GetTalentDesc(*Load<DREvolved>(12), true), "Attack +5.0%"},
      {GetBaseSkillValueDescString(110007, 3), "Fire damage +35"},
      {GetGuideListExEffDesc("3_x_4"), "Attack +10  Wall health +100"},
  };
  for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
  EXPECT_THAT(GetPetSkillDesc(80101, 2), testing::HasSubstr(" 300.0%"));  // levels 1 and 2 together

  const DRRole& ember = *Load<DRRole>(501001);
  // Level 1 has no growth behind it, so the result is empty; the first gain appears at level 2.
  EXPECT_TRUE(Utils::Actor::CalcBaseDataAttr(ember, 1).empty());
  EXPECT_EQ(Utils::Actor::CalcBaseDataAttr(ember, 2).Get(BaseWeaponUIAttrType::RangeDamage), 0.02f);
}

}  // namespace
