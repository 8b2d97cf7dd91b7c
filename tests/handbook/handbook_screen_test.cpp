// The handbook, played by pressing its widgets.
#include "app/player_helpers.h"
#include "data/core/server_connection.h"
#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "heroes/screen_run.h"
#include "inventory.pb.h"
#include "localserver/handbook.h"
#include "tables/accessory_tables.h"
#include "tables/enemy_tables.h"
#include "tables/equipment_tables.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/handbook/handbook_info.h"
#include "ui/screens/handbook/handbook_rewards.h"
#include "ui/widgets/tabs.h"

namespace {

using Const::TableDefine::HandbookType;
using testing::Contains;
using testing::HasSubstr;
using testing::Not;

// Choose and Texts work on UIHandbook, so a test opens that screen before it calls them. Fight
// needs no screen and may come before or after Open.
struct HandbookScreen : ScreenRun {
  void Choose(HandbookType page) {
    Widget<Tabs>("UIHandbook").Select(int32_t(page));
    Settle();
  }
  // The local server records the battle first and the client reloads Handbooks after it; a reload
  // before the record would miss this battle.
  void Fight(const std::function<void(proto::user::BattleDetail&)>& fill) {
    proto::user::BattleDetail battle;
    fill(battle);
    run->Change([&](auto& call) { localserver::RecordHandbook(call, battle); });
    Await(Global<Handbooks>().Reload());
  }
  StringList Texts() { return run->Texts("UIHandbook"); }
};

TEST_F(HandbookScreen, ActivatedMonstersEarnAStarReward) {
  StartWith({});
  EXPECT_FALSE(CheckRedDot(RedDotType::Handbook));
  // 2000 is the full count for monster 1001: the panel in the next test reads 600/2000, and here
  // the entry yields all 3 stars.
  Fight([](auto& battle) { (*battle.mutable_monster())["1001"] = 2000; });
  Open("UIHandbook");
  EXPECT_TRUE(CheckRedDot(RedDotType::Handbook, int32_t(HandbookType::Monster)));
  EXPECT_FALSE(CheckRedDot(RedDotType::Handbook, int32_t(HandbookType::Skill)));
  EXPECT_THAT(Texts(), Contains(HasSubstr("Found: 1/")));
  // Read once and used twice: the early press must leave it unchanged, and the later claim is
  // measured from it.
  const int64_t diamonds = Owned(Const::DiamondID);
  Press("OnReceiveBtn");
  EXPECT_EQ(Owned(Const::DiamondID), diamonds) << "stars count once the entry is activated";

  Press("OnActiveBtn");
  // The second figure is what the next reward asks for: 3/3 can be claimed, and after the claim it
  // becomes 3/8.
  EXPECT_THAT(Texts(), Contains("Enemy stars: 3/3"));
  EXPECT_TRUE(CheckRedDot(RedDotType::Handbook)) << "for the reward alone";
  Press("OnDoubleReveiveBtn");
  Settle(3);
  CloseAward();
  // The double button pays the reward of 10 diamonds twice, so 20 arrive.
  EXPECT_EQ(Owned(Const::DiamondID), diamonds + 2 * 10);
  EXPECT_THAT(Texts(), Contains("Enemy stars: 3/8"));
  // Raising the event by hand stands for the change of day. With 3 of 8 stars every reward button
  // has to stay grey.
  Global<ServerConnection>().Renewed.Raise();
  for (const auto& button : Widget<HandbookTotalStar>("UIHandbook").btnImg)
    EXPECT_TRUE(button->grey) << "a new day alone brings no reward";
  EXPECT_FALSE(CheckRedDot(RedDotType::Handbook));
}

TEST_F(HandbookScreen, TheDetailPanelExplainsSkillsAndMonsters) {
  StartWith({});
  Fight([](auto& battle) { (*battle.mutable_monster())["1001"] = 600; });
  Open("UIHandbook");
  Press("OnActiveBtn");
  Choose(HandbookType::Skill);
  Press("OnOpenInfo");
  EXPECT_THAT(Texts(), Contains("Reach"));
  auto& panel = Widget<HandbookInfo>("UIHandbook");
  // The panel was opened for a skill; handing it a monster entry directly checks that the same
  // widget can change over.
  panel.SetData(Utils::Table::Load<DRGuideList>(1001));
  Settle();
  EXPECT_THAT(Texts(), Contains("600/2000"));
  EXPECT_THAT(Texts(), Contains(HasSubstr("Damage to it  4 + ")));
  EXPECT_EQ(panel.monsterRoot->children().size(), 1u);
  // 600 + 1400 = 2000 completes the count, and the written bonus rises from 4 to 6. SetData is
  // called again to refill the open panel.
  Fight([](auto& battle) { (*battle.mutable_monster())["1001"] = 1400; });
  panel.SetData(Utils::Table::Load<DRGuideList>(1001));
  Settle();
  EXPECT_THAT(Texts(), Contains(HasSubstr("Damage to it  6 + "))) << "with all stars, too";
}

// The rule runs one way only: with attacks of 20 and 10 the first bar may not be shorter, while 15
// against 10 is below the factor 1.6 and demands nothing.
TEST(HandbookEnemies, WhoIsClearlyStrongerTougherOrFasterHasNoShorterBar) {
  constexpr float kClearly = 1.6f;
  const PlayerRun run;
  LoadContent();
  struct Kind {
    const DREnemy& enemy;
    // Both lists keep the order attack, health, speed, so one index compares a value with its own
    // bar.
    FloatList is, bars;
  };
  std::vector<Kind> kinds;
  for (const DRGuideList& entry : Utils::Table::LoadAll<DRGuideList>())
    if (const auto enemy = Utils::Table::Load<DREnemy>(entry.Id); enemy && enemy->GuideListId == entry.Id)
      kinds.push_back({*enemy, {float(enemy->Atk), float(enemy->Hp), enemy->Speed}, entry.Ability});
  // With an empty list the loops below would pass without comparing anything.
  EXPECT_GT(kinds.size(), 40u);
  // Pairs are taken in both orders. An enemy also meets itself, which is harmless because its bar
  // equals itself.
  for (const Kind& one : kinds)
    for (const Kind& other : kinds)
      for (const size_t i : {0, 1, 2})
        if (one.is[i] >= other.is[i] * kClearly)
          EXPECT_GE(one.bars[i], other.bars[i]) << one.enemy.Id << " and " << other.enemy.Id << ", bar " << i;
}

TEST_F(HandbookScreen, ABondShowsItsPiecesInTheQualityThatItAsksFor) {
  StartWith({});
  for (const DRGuideListEx& bond : Utils::Table::LoadAll<DRGuideListEx>())
    for (const int32_t id : bond.UITarget) {
      // An id may belong to either table, so both are tried and only a row that exists is
      // compared.
      const auto piece = Utils::Table::Load<DREquipment>(id);
      const auto relic = Utils::Table::Load<DRAccessory>(id);
      if (piece) EXPECT_EQ(piece->QualityLevel, bond.Require.at(0)) << bond.Id;
      if (relic) EXPECT_EQ(relic->QualityLevel, bond.Require.at(0)) << bond.Id;
    }
}

TEST_F(HandbookScreen, ABondCountsAlthoughItsAnswerWasLost) {
  StartWith({});
  const int32_t attack = Attack();
  // Set before the pieces are granted, so that the first answer about the bond is already lost.
  run->link->refuse["rpc/rpc_bond_info"] = {gameserver::Reply::Lost, ""};
  run->Grant({{301103, 1}, {301203, 1}, {301303, 1}});
  run->Play(20);
  run->link->Mend();
  run->log.errors = 0;  // the lost answer's
  EXPECT_EQ(Attack(), attack);
  // Nothing here asks for the bond again; passing time alone has to bring the +10.
  run->Play(60);
  EXPECT_EQ(Attack(), attack + 10);
}

TEST_F(HandbookScreen, AClaimedBondMovesOnAlongItsChain) {
  StartWith({});
  const int32_t attack = Attack();
  run->Grant({{301103, 1}, {301203, 1}, {301303, 1}});
  Open("UIHandbook");
  // The bonus counts before the reward is claimed; the claim further down is a separate matter.
  EXPECT_EQ(Attack(), attack + 10);
  EXPECT_TRUE(CheckRedDot(RedDotType::Bond, int32_t(HandbookType::Equip)));
  EXPECT_FALSE(CheckRedDot(RedDotType::Bond, int32_t(HandbookType::Hero)));
  Choose(HandbookType::Hero);
  EXPECT_THAT(Texts(), Contains("Hero bonds"));

  Choose(HandbookType::Equip);
  Press("OnClickShowEff");
  EXPECT_THAT(Texts(), Contains("3/3"));
  Press("OnClickReward");
  CloseAward();
  EXPECT_FALSE(CheckRedDot(RedDotType::Bond));
  // The next bond of the chain takes the first place, and as it is not complete, no Claim text may
  // remain.
  EXPECT_EQ(Global<Bonds>().CurrentBonds(Const::TableDefine::HandbookExType::EquipBond).front()->Id, 2102);
  EXPECT_THAT(Texts(), Not(Contains("Claim")));
}

}  // namespace
