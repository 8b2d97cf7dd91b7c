// Equipment, accessories, hero chips and gems, against the embedded server.
#include "consts.pb.h"
#include "data/equipment/equip_rules.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/equipment/hero_chips.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "heroes/growth_run.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"

namespace {

using Const::TableDefine::EquipPart;

// Runs the client's equipment, accessory, hero chip and gem calls against a server inside the test
// and checks attack, stock and worn pieces afterwards. A test calls Start(), grants items, awaits
// calls on the globals and often ends in ExpectAttackAfterRestart. Expected attack is written as a
// gain over kFirstAttack, in which the worn white helmet counts 3, hence the many -3 terms. Extra
// table rows are set before the Start() that is to use them.
struct InventoryCalls : GrowthRun {
  static constexpr int32_t kWhiteHelmet = 301101, kGreenHelmet = 301102, kBlueHelmet = 301103;
  static constexpr int32_t kDrawing = 213001, kRivets = 212001, kStone = 292230;
  static constexpr int32_t kFirstAttack = 10 + 24 + 5 + 13;  // base, six white pieces, lord, war machine

  static Equipment& Gear() { return Global<Equipment>(); }
  static EquipPtr Helmet() { return Gear().GetWearPartEquipData(EquipPart::Helmet); }
  // Gives the uids of the unworn copies with this table id, in the order of All(). Tests often
  // take one with at(0), which throws when there is no spare copy.
  template <class Piece>
  static StringList Spare(const HeldPieces<Piece>& pieces, int32_t id) {
    StringList uids;
    for (const auto& [uid, piece] : pieces.All())
      if (piece->Table->Id == id && !piece->IsEquip()) uids.push_back(uid);
    return uids;
  }
  static StringList Spare(int32_t id) { return Spare(Gear().Equips, id); }
  // Checks the gain in the live session and again after a second Start(), so a gain that the login
  // would count differently shows up. The error log is read before the restart.
  void ExpectAttackAfterRestart(int32_t gained) {
    EXPECT_EQ(Attack(), kFirstAttack + gained);
    EXPECT_EQ(run->log.errors, 0);
    Start();
    EXPECT_EQ(Attack(), kFirstAttack + gained);
  }
};

TEST_F(InventoryCalls, WearingAndRaisingAddAttackAndCostWhatTheTablesSay) {
  Start();
  ASSERT_EQ(Attack(), kFirstAttack);
  run->Grant({{kGreenHelmet, 1}, {kGold, 10'000}, {kDrawing, 3}});
  const std::string uid = Spare(kGreenHelmet).at(0);
  ASSERT_TRUE(Await(Gear().RpcUseEquip(uid)));
  EXPECT_EQ(Attack(), kFirstAttack - 3 + 6);
  EXPECT_EQ(Gear().GetWearAllEquipData().size(), 6u);

  EXPECT_EQ(Await(Gear().RpcUpLevelEquip(uid, true))->lvl(), 4);  // until the drawings run out
  // Levels 2, 3 and 4 cost 60, 98 and 142 gold. Going down returns to level 1 and pays back all
  // 300.
  EXPECT_EQ(Owned(kGold), 10'000 - 60 - 98 - 142);
  EXPECT_EQ(Await(Gear().RpcDownLevelEquip(uid))->lvl(), 1);
  EXPECT_EQ(Owned(kGold), 10'000);
  ASSERT_TRUE(Await(Gear().RpcUpLevelEquip(uid, false)));

  run->Grant({{213002, 1}, {kStone, 10}});
  ASSERT_TRUE(Await(Global<EquipSlots>().Rpcrpc_intensify_equip(0, true)));
  EXPECT_EQ(Global<EquipSlots>().GetSlotLevel(EquipPart::Helmet), 2);
  EXPECT_EQ(Global<EquipSlots>().GetSlotLevel(EquipPart::Armor), 1);
  ASSERT_TRUE(Await(Gear().Rprpc_upgrade_quality_equip(uid)));
  // The piece is blue now but remembers the id it had before the paid step. The sum below is 52 -
  // 3 + 13 + 3 = 65.
  EXPECT_EQ(Helmet()->initEquipTableId, kGreenHelmet);
  ExpectAttackAfterRestart(-3 + (10 + 3) + 3);  // blue at level 2, three slot levels
}

TEST_F(InventoryCalls, ThePercentsThatWornPiecesAddToTheEquipmentsAttackCount) {
  constexpr int32_t kRedHelmet = 301113, kRedAttack = 72, kBlueLocket = 420203;
  Start();
  run->Grant({{kRedHelmet, 1}, {kBlueLocket, 1}});
  const HeroModel& hero = *Global<Heroes>().heroModel;
  const std::string helmet = Spare(kRedHelmet).at(0);
  const float others = hero.GetData(ActorAttribute::Ap, AttriOriginType::Type::Equip) - 3;
  const int32_t without = Attack() - 3;
  ASSERT_TRUE(Await(Gear().RpcUseEquip(helmet)));
  // The 15 percent counts on the equipment's attack, the red helmet's own 72 included, not on the
  // whole attack. The fraction is cut off once, at the end of the sum.
  EXPECT_EQ(Attack(), int32_t(float(without) + kRedAttack + (others + kRedAttack) * 0.15f));
  ASSERT_TRUE(Await(Gear().RpcUseAccessory({{Gear().GetAccessory(kBlueLocket)->uid, 4}})));
  // The locket's 2 percent is added to the 15, giving 0.17; the two are not multiplied.
  EXPECT_EQ(Attack(), int32_t(float(without) + kRedAttack + (others + kRedAttack) * 0.17f));
  ASSERT_TRUE(Await(Gear().RpcUseEquip("", helmet)));
  // With the helmet go its 72 and its 15 percent, while the locket's 2 percent stays on what is
  // left.
  EXPECT_EQ(Attack(), int32_t(float(without) + others * 0.02f));
}

TEST_F(InventoryCalls, DecomposingReturnsTheQualityStepsAndTheLevels) {
  Start();
  // Gold and drawings cover exactly two level steps, so the zero checked below makes the final
  // balance come from decomposing alone.
  run->Grant({{kWhiteHelmet, 2}, {kStone, 4}, {kGold, 60 + 98}, {kDrawing, 2}});
  const StringList uids = Spare(kWhiteHelmet);
  ASSERT_TRUE(Await(Gear().RpcUpLevelEquip(uids[0], true)));
  ASSERT_EQ(Owned(kGold), 0);
  ASSERT_TRUE(Await(Gear().Rprpc_upgrade_quality_equip(uids[0])));
  ASSERT_TRUE(Await(Gear().RpcDecomposeEquip(uids)));
  // The levels were paid while the piece was white, and their 158 gold still comes back after the
  // step to green: 258 in all.
  EXPECT_EQ(Owned(kGold), 50 + 50 + 60 + 98);
  EXPECT_EQ(Owned(kStone), 1 + 1 + 1);
  EXPECT_TRUE(Gear().GetNoWearAllEquipData().empty());
}

TEST_F(InventoryCalls, DotsAskForAPieceOnlyWhenItGivesMoreAttack) {
  constexpr int32_t kPurpleHelmet = 301104, kWhiteHelmetOfClass3 = 303101;
  Start();
  OpenAllFunctions(*run);
  run->Grant({{kGreenHelmet, 1}, {kGold, 100'000}, {kDrawing, 100}});
  auto asks = [] { return CheckRedDot(RedDotType::WallLoadEquip); };
  ASSERT_TRUE(asks());
  ASSERT_TRUE(Await(Gear().RpcUseEquip(Spare(kGreenHelmet).at(0))));
  run->Grant({{kWhiteHelmetOfClass3, 1}});
  EXPECT_TRUE(asks()) << "8 against 6";
  // Brings the worn green helmet to level 20, so that a purple one at level 1 gives less attack.
  // Better quality alone must not raise the dot.
  ASSERT_TRUE(Await(Gear().RpcUpLevelEquip(Helmet()->uid, true)));
  run->Grant({{kPurpleHelmet, 1}});
  EXPECT_FALSE(asks()) << "level 1 against a green one of level 20";
}

TEST_F(InventoryCalls, AMergeKeepsTheMainPieceAndRefundsTheMaterials) {
  Start();
  run->Grant({{kWhiteHelmet, 1}, {kRivets, 1}, {kGold, 120}, {kDrawing, 2}});
  const std::string main = Spare(kWhiteHelmet).at(0), worn = Helmet()->uid;
  for (const auto& uid : {main, worn}) ASSERT_TRUE(Await(Gear().RpcUpLevelEquip(uid, false)));
  // The piece to keep comes first, then the materials. The rivets go by their item id as text, not
  // by a uid.
  ASSERT_TRUE(Await(Global<Synthesis>().RpcMergeEquip({main, worn, std::to_string(kRivets)})));
  // The worn helmet was used up as material, so the main piece takes its place.
  EXPECT_EQ(Helmet()->uid, main);
  // Only the material's level step is refunded. The main piece keeps its level 2, which gives 8
  // attack as a green one.
  EXPECT_EQ(Global<GameSession>().gameData->EquipReturnItem, (IntMap{{kGold, 60}, {kDrawing, 1}}));
  EXPECT_EQ(Owned(kRivets), 0);
  ExpectAttackAfterRestart(-3 + 8);

  EXPECT_EQ(Await(Gear().RpcDownGradeEquip(main))->cid(), kWhiteHelmet);
  EXPECT_EQ(Owned(kRivets), 1);
}

TEST_F(InventoryCalls, AnAutomaticMergeClimbsSilentlyAndListsOnlyTheFinalPieces) {
  Start();
  run->Grant({{kWhiteHelmet, 9}});
  const std::string worn = Helmet()->uid;
  int events = 0;
  Gear().EquipListUpdate.Add(Owner(run->ears), [&](auto&) { ++events; });
  // Ten white helmets, the worn one included, make three green ones and leave one white; the three
  // green ones make one blue. The green ones in between are not listed.
  EXPECT_EQ(Await(Global<Synthesis>().AutoSynEquip()), IntList{kBlueHelmet});
  EXPECT_EQ(events, 0);
  EXPECT_EQ(Helmet()->uid, worn);
  EXPECT_EQ(Spare(kWhiteHelmet).size(), 1u);
  EXPECT_FALSE(Global<Synthesis>().IsSynEquip(true));
  // Called only after the events were counted, so the zero above speaks for the merge alone.
  Gear().UpdateEquipAndAccList(Const::TableDefine::TableType::Equip);
  ExpectAttackAfterRestart(-3 + 10);
}

TEST_F(InventoryCalls, MergingAccessoriesDoesNotListWhatAnEarlierMergeReturned) {
  Start();
  Global<GameSession>().gameData->EquipReturnItem = {{kGold, 60}};  // its result was closed too early
  // No accessories were granted, so the list has to be emptied even when nothing merges.
  Await(Global<Synthesis>().AutoSynAccessory());
  EXPECT_TRUE(Global<GameSession>().gameData->EquipReturnItem.empty());
}

TEST_F(InventoryCalls, AFastMergeTakesTheMaterialsOfEveryStep) {
  constexpr int32_t kPurple = 301104, kStarRivets = 292231;
  Start();
  run->Grant({{kPurple, 3}, {kStarRivets, 1}});
  const StringList copies = Spare(kPurple);
  proto::inventory::MergeExArg order;
  order.set_base(copies[0]);
  for (const auto& uid : {copies[1], copies[2]}) order.add_materials(uid);
  // The refusal takes nothing: the same three copies go through once the star rivets are added.
  EXPECT_EQ(Refusal("rpc_merge_equip_ex", ToJson(order)), "CostNotEnough");
  (*order.mutable_common_materials())[std::to_string(kStarRivets)] = 1;
  ASSERT_TRUE(Await(Global<Synthesis>().RpcFastSyn(order)));
  // One call climbs two qualities. The base keeps its uid and the other two copies are gone.
  EXPECT_EQ(Spare(kPurple + 2), StringList{copies[0]});
  EXPECT_EQ(Gear().GetNoWearAllEquipData().size(), 1u);
}

TEST_F(InventoryCalls, AMergedPieceRefundsNoQualityStepThatWasNotPaid) {
  Start();
  run->Grant({{kWhiteHelmet, 1}, {kGreenHelmet, 2}, {kStone, 4}});
  ASSERT_TRUE(Await(Gear().Rprpc_upgrade_quality_equip(Spare(kWhiteHelmet).at(0))));
  // Merges the two granted green helmets with the one raised from white. The blue result has 0 as
  // its starting id, so it names no paid step.
  ASSERT_TRUE(Await(Global<Synthesis>().RpcMergeEquip(Spare(kGreenHelmet))));
  EXPECT_EQ(Gear().GetEquipment(kBlueHelmet)->initEquipTableId, 0);
}

// The second argument is the id a piece started from. When it does not lie in the chain of the
// present row, only that row's own DamageGet is given.
TEST_F(InventoryCalls, APieceThatAnUpdateHasTakenOutOfItsQualityChainGivesItsOwnYield) {
  Start();
  const DREquipment& helmet = *Utils::Table::Load<DREquipment>(kBlueHelmet);
  for (const int32_t before : {399999, 301201})  // gone, and of another chain
    EXPECT_EQ(DecomposeYieldOf(helmet, before, 1).All(), helmet.DamageGet);
}

TEST_F(InventoryCalls, MergingAllGoesOnAfterARefusal) {
  Start();
  run->Grant({{kWhiteHelmet, 2}});
  // Set after the grant, so that the refusal meets a call of AutoSynEquip. The two spare helmets
  // and the worn one still become a green one.
  run->link->refuse_next = {1, "ServerBusy"};
  EXPECT_EQ(Await(Global<Synthesis>().AutoSynEquip()), IntList{kGreenHelmet});
}

TEST_F(InventoryCalls, MergeSlotsFillInOrderAndTellTheScreen) {
  Start();
  auto& synthesis = Global<Synthesis>();
  IntList lines;
  // A cleared slot is noted as its negative. Slot 0 has none, so the test clears slot 1.
  synthesis.SetSynLine.Add(Owner(run->ears),
                           [&](int32_t slot, bool filled) { lines.push_back(filled ? slot : -slot); });
  const auto rivets = Utils::Table::Load<DRItem>(kRivets);
  synthesis.AddCurSynList({.equip = Helmet()});
  for (int32_t unit : {0, 1, 2}) synthesis.AddCurSynList({.item = rivets, .index = unit});
  synthesis.DelCurSynList(nullptr, rivets);
  // The helmet takes slot 0, rivet units 0 and 1 take slots 1 and 2, and unit 2 finds no room and
  // tells nothing. Removing rivets clears just the first slot that holds them, which leaves two
  // entries.
  EXPECT_EQ(lines, (IntList{0, 1, 2, -1}));
  EXPECT_EQ(synthesis.CurSynEquipNull(), 2);
  EXPECT_TRUE(synthesis.FindCurSynList({.item = rivets, .index = 1}));
  EXPECT_FALSE(synthesis.FindCurSynList({.item = rivets, .index = 2}));
}

TEST_F(InventoryCalls, AnAccessoryKeepsItsSlotSwapsOrIsDisplaced) {
  Start();
  run->Grant({{410101, 3}, {410201, 1}});
  const StringList rings = Spare(Gear().Accessories, 410101);
  const std::string ring = rings[0], other = Spare(Gear().Accessories, 410201).at(0);
  // The moves build on each other: both go on, the ring asks for the slot it has, the two swap,
  // and the ring pushes the other out to -1, not worn. Each expected pair is the ring's slot, then
  // the other's.
  const std::pair<StringIntMap, std::pair<int, int>> moves[] = {{{{ring, 1}, {other, 2}}, {1, 2}},
                                                                {{{ring, 1}}, {1, 2}},
                                                                {{{ring, 2}, {other, 1}}, {2, 1}},
                                                                {{{ring, 1}}, {1, -1}}};
  for (const auto& [request, slots] : moves) {
    ASSERT_TRUE(Await(Gear().RpcUseAccessory(request)));
    EXPECT_EQ(
        std::pair(Gear().Accessories.Find(ring)->EquipIndex, Gear().Accessories.Find(other)->EquipIndex),
        slots);
  }
  EXPECT_EQ(Refusal("rpc_use_accessory", "{\"" + other + "\":4}"), "NotAllowed") << "a slot for hit points";
  EXPECT_EQ(Gear().GetAccessoryEquipList(0).size(), 1u);  // the rest are of the worn ring's group
  EXPECT_EQ(Gear().GetAccessoryReplaceList(*Gear().Accessories.Find(ring)).size(), 4u);
  EXPECT_EQ(Global<Synthesis>().InspectAccessory().size(), 3u);
  // The first ring is worn while it merges, and the 14 attack gained shows that the result still
  // counts as worn.
  EXPECT_EQ(Await(Global<Synthesis>().RpcMergeAccessory(rings))->cid(), 410102);
  ExpectAttackAfterRestart(14);
}

TEST_F(InventoryCalls, HeroChipsAreWornAndMerged) {
  // In Attr the pair that begins with 1 gives the attack and the one with 2 the hit points. The
  // final 80 instead of 50 shows that the worn chip became the merged one.
  extra_rows["Chip"] = {"Id=600101 Quality=1 QualityLv=1 Attr=1,50;2,300 CompositeResults=600102",
                        "Id=600102 Quality=2 QualityLv=2 Attr=1,80"};
  extra_rows["ChipComposite"] = {"Id=1 SameChip=1;2"};
  Start();
  run->Grant({{600101, 3}});
  auto& chips = Global<HeroChips>();
  ASSERT_TRUE(Await(chips.RpcUseChip({{chips.GetChip(600101)->uid, 2}})));
  EXPECT_EQ(Global<Heroes>().heroModel->Hp(), 300);
  EXPECT_EQ(Await(chips.AutoSynChip()), IntList{600102});
  ExpectAttackAfterRestart(80);
}

TEST_F(InventoryCalls, OneOddPieceHidesNoOtherAndAPushDuringTheReadWins) {
  Start();
  run->Grant({{kWhiteHelmet, 150}});  // two pages
  const StringList uids = Spare(kWhiteHelmet);
  run->Change([](auto& call) {
    auto& all = call.player.template Change<localserver::Pieces<proto::inventory::InventoryEquip>>().all;
    all["0"].set_cid(399999);
  });
  run->link->delay = 0.3;
  auto reading = Gear().InventoryEquipStorageRead();
  // Arrives while the delayed answer to the read is still on its way. Entry a is broken text and b
  // has an unknown id, yet c after them must be applied.
  run->link->Say(proto::consts::EquipUpdate,
                 R"({"content":{"a":"{","b":{"uid":"b","cid":399999,"lvl":1},"c":{"uid":")" + uids[0] +
                     R"(","cid":301101,"lvl":7},"d":{"uid":")" + uids[1] + R"(","cid":301101}}})");
  // Six worn and 150 granted pieces less the odd one make 155. The read's answer must not undo the
  // pushed level 7.
  EXPECT_EQ(Await(std::move(reading)), 6 + 150 - 1);
  EXPECT_EQ(Gear().Equips.Find(uids[0])->Level, 7);
}

TEST_F(InventoryCalls, GemsOfTheActiveSetCountFromTheLoginOn) {
  constexpr int32_t kChipped = 247011, kPolished = 247012;
  Start();
  run->Grant({{kChipped, 1}, {kPolished, 1}});
  // The third argument is the gem to be replaced, 0 for none. One granted copy of kChipped serves
  // both sets.
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kChipped, 0, false)));
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(2, kChipped, 0, false)));
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kPolished, kChipped, false)));
  ExpectAttackAfterRestart(8);

  const DRItem& chipped = *Utils::Table::Load<DRItem>(kChipped);
  EXPECT_EQ(Global<Gems>().GetGemSlotUse0_4(chipped, 0, true), -1);
  EXPECT_EQ(Global<Gems>().GetGemSlotUse0_4(chipped, 0, false), 0);
  // Sets count from 0 here but from 1 in rpc_gems_use, so this is the second set. Its chipped gem
  // gives 3, where the polished one of the first set gave 8.
  Global<Gems>().SetActiveSet(1);
  ExpectAttackAfterRestart(3);
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(2, 0, kChipped, true)));
  EXPECT_EQ(Attack(), kFirstAttack);
}

TEST_F(InventoryCalls, AGemThatAnUpdateMovesOrRemovesLeavesItsSocketsAndIsFree) {
  constexpr int32_t kRuby = 247011, kOther = 247111;  // for the helmet
  Start();
  run->Grant({{kRuby, 1}, {kOther, 1}});
  for (int32_t plan : {1, 2}) ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(plan, kRuby, 0, false)));
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kOther, 0, false)));
  // Changes the rows after the gems were set: the first gem now belongs to part 2 and the second
  // is no longer of type 47. The next Start() has to clear both from the helmet's sockets.
  extra_rows["Item"] = {"Id=247011 Name=Equip_1 Type=47 Part=2 Quality=2 SkillId=1 GemType=2",
                        "Id=247111 Name=Equip_1 Type=1"};
  Start();
  EXPECT_EQ(Global<Gems>().GetSockets(1), IntList(kGemSockets));
  EXPECT_EQ(Global<Gems>().gemExtData->gems().at("247011").use(), 0);
  EXPECT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kRuby, 0, false)));
  EXPECT_EQ(Global<Gems>().GetSockets(2).front(), kRuby);
}

TEST_F(InventoryCalls, GemMergesAndRefinementsSpareLockedAndInlaidCopies) {
  constexpr int32_t kRuby = 247011, kSapphire = 247021;
  Start();
  auto& gems = Global<Gems>();
  auto rewards = Global<Rewards>().Hold();
  run->Grant({{kRuby, 4}, {kSapphire, 2}, {kGold, 200}});
  ASSERT_TRUE(Await(gems.rpc_gems_use(1, kRuby, 0, false)));
  ASSERT_TRUE(Await(gems.rpc_gems_lock(kRuby, true)));
  // The inlay and the lock hold back two of the four rubies. The other two and one sapphire fill a
  // merge of three, and one sapphire is left.
  EXPECT_EQ(gems.GetMergeMaterials(), (IntMap{{kRuby, 2}, {kSapphire, 1}}));
  ASSERT_TRUE(Await(gems.rpc_gems_merge()));
  EXPECT_EQ(Utils::Table::Load<DRItem>(rewards.Take().First().first)->Quality, 3);
  EXPECT_EQ(Owned(kRuby), 2);
  EXPECT_EQ(Refusal("rpc_gems_refine", R"({"gemId":"247011"})"), "CostNotEnough");
  const auto refined = Utils::Table::Load<DRItem>(Await(gems.rpc_gems_refine(kSapphire)));
  EXPECT_EQ(std::pair(refined->Part, refined->Quality), std::pair(2, 2));
  // Neither count can be negative, so a sum of 0 means that both are used up.
  EXPECT_EQ(Owned(kSapphire) + Owned(kGold), 0);
}

TEST_F(InventoryCalls, AMergeGivesNoGemOfAHeroWhomThePlayerLacks) {
  constexpr int32_t kBlueRuby = 247012, kKiri = 501011;
  Start();
  auto rewards = Global<Rewards>().Hold();
  // 1500 gems make 500 merges, enough for a gem of another hero to show up almost surely. Gems
  // without a Role add nothing to the set.
  run->Grant({{kKiri, 1}, {kBlueRuby, 1500}});
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_merge()));
  std::set<int32_t> suited;
  for (const auto& [gem, count] : rewards.Take())
    for (const int32_t hero : Utils::Table::Load<DRItem>(gem)->Role) suited.insert(hero);
  EXPECT_EQ(suited, std::set{kKiri});
}

TEST_F(InventoryCalls, WhatDoesNotFillAGemMergeIsLeftFromTheEndOfTheList) {
  constexpr int32_t kRuby = 247011, kSapphire = 247021;
  Start();
  run->Grant({{kRuby, 1}, {kSapphire, 4}});
  // Five gems fill one merge of three. The two too many come off the last entry, so 4 - 2
  // sapphires remain.
  EXPECT_EQ(Global<Gems>().GetMergeMaterials(), (IntMap{{kRuby, 1}, {kSapphire, 2}}));
}

}  // namespace
