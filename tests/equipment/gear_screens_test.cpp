// The Gear tab and the screens behind it, played by pressing their widgets.
#include "data/core/server_connection.h"
#include "data/equipment/equip_slots.h"
#include "data/equipment/equipment.h"
#include "data/equipment/gems.h"
#include "data/equipment/merge_selection.h"
#include "data/main/main_screen.h"
#include "data/player/red_dots.h"
#include "data/walls/wall_lords.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/scroll.h"
#include "game/finger.h"
#include "heroes/screen_run.h"
#include "inventory.pb.h"
#include "tables/accessory_tables.h"
#include "tables/equipment_tables.h"
#include "tables/item_tables.h"
#include "tables/pet_tables.h"
#include "ui/screens/equipment/equip_infor.h"
#include "ui/screens/equipment/equip_page.h"
#include "ui/screens/equipment/gem_icon.h"
#include "ui/screens/equipment/level_price.h"
#include "ui/screens/equipment/merge_screens.h"
#include "ui/screens/equipment/show_role.h"
#include "ui/screens/walls/wall_lord.h"
#include "ui/widgets/equip_obj.h"
#include "util/quality.h"

namespace {

using testing::Contains;
using testing::HasSubstr;
using Utils::UI::IsOpen;
using Utils::UI::OpenUI;

// The tests count on neighbouring numbers: three helmets 301101 merge into 301102, and kPurple + 1
// names the helmet one step above the purple one.
constexpr int32_t kWhite = 301101, kGreen = 301102, kPurple = 301104;  // helmets
constexpr int32_t kDrawing = 213001, kStone = 292230, kStarRivets = 292231;

// Tests either open the whole tab with OpenTab and press widgets by name, or call Start and work
// on the data alone. The helpers look screens, grids and worn pieces up again on each call, since
// a press may close a screen or replace a piece.
struct GearScreens : ScreenRun {
  // Leaves the game on the Gear page with the given view in front and nothing else pressed. The
  // goods are handed over at the start, so the page is first drawn with them in the bag.
  void OpenTab(const IntMap& goods, const char* view = "Equip") {
    StartWith(goods);
    // Has to be set before the main screen opens, or a pop-up could already lie over the buttons
    // that the tests press.
    Global<MainScreen>().IsGuiding = [] { return true; };  // holds the pop-ups back
    OpenUI("UIMain");
    run->Play(2);
    // The event turns the main screen to the Gear page. The view buttons are on that page, so it
    // must have settled before one of them is pressed.
    Global<MainScreen>().Skip.Raise({PageType::Equip});
    Settle();
    Press("OnClickView", view);
  }
  // An empty name means the bag of the Gear page, any other name the first grid below that screen.
  // Nothing is checked for null, so the screen must be open and contain a grid.
  static OSAGridAdapter& Grid(std::string_view screen) {
    Object& root = screen.empty() ? EquipPage::Inst()->bag->object() : Utils::UI::FindUI(screen)->object();
    return *root.FindBelow<OSAGridAdapter>();
  }
  // The index counts the entries of the grid as it is now. Many presses reorder or shorten a list,
  // so an index worked out before a press may mean another entry after it.
  void PressCell(int index, std::string_view screen = "") {
    engine::Press(*Grid(screen).CellOf(index));
    Settle();
  }
  // Removes the screen without using its own close button. A failed assertion returns from this
  // helper only, and the calling test goes on.
  void Dismiss(std::string_view screen) {
    ASSERT_TRUE(IsOpen(screen)) << screen;
    Utils::UI::DeleteUI(screen);
    Settle();
  }
  // Three quick taps where the button was.
  void TapOn(std::string_view button) {
    const auto widgets = ReachableWidgets();
    const auto found = std::ranges::find_if(widgets, [&](const auto& widget) { return widget.Is(button); });
    ASSERT_NE(found, widgets.end()) << button;
    // The place is read once, before the first tap. Later taps hit whatever lies there by then, as
    // those of a hasty player do, whereas Press looks for the button by name each time.
    const Vec2 at = found->object()->WorldRect().mid;
    for (int tap = 0; tap < 3; ++tap) {
      engine::TapAt(at);
      run->Play(0.25);
    }
  }
  static Equipment& Gear() { return Global<Equipment>(); }
  // Null while no helmet is worn, so tests that take it off must not read through the result.
  static EquipPtr Helmet() { return Gear().GetWearPartEquipData(Equipment::EquipPart::Helmet); }
};

TEST_F(GearScreens, ABetterPieceIsWornLevelledAndTakenOff) {
  OpenTab({{kGreen, 1}});
  const int32_t attack = Attack();
  EXPECT_TRUE(CheckRedDot(RedDotType::EquipSyn));
  PressCell(0);
  Press("OnClickReplace");
  EXPECT_THAT(run->Texts("UITips"), Contains("Attack +3"));
  Settle();
  EXPECT_EQ(EquipPage::Inst()->Att->text, std::to_string(attack + 3));
  EXPECT_FALSE(CheckRedDot(RedDotType::EquipSyn));

  // Gold alone must be refused. Once a drawing is added, the same button works with no further
  // gold, which shows that the refused press did not use up what the level costs.
  run->Grant({{kGold, 60}});
  Press("OnClickEquip");
  Press("OnClickAutoUpgrade");
  EXPECT_THAT(run->Texts("UITips"), Contains("Not enough materials."));
  run->Grant({{kDrawing, 1}});
  Press("OnClickAutoUpgrade");
  EXPECT_THAT(run->Texts("UIEquipInfor"), Contains("Level 2/20"));
  Press("OnToggleTable", "1");
  Press("OnClickUnload");
  EXPECT_THAT(run->Texts("UITips"), Contains("Attack -8"));
  EXPECT_FALSE(Helmet());
  // Both helmets are in the bag now: the white one that was replaced at the beginning and the
  // green one just taken off.
  EXPECT_EQ(Grid("").Count(), 2);

  PressCell(0);
  Press("OnClickPuton");
  run->Grant({{kGold, 98}, {kDrawing, 1}});
  Press("OnClickOneKeyUp");
  EXPECT_EQ(Helmet()->Level, 3);
  // The green helmet is worn again, so the one cell left holds the white one. Its card is the
  // place where the player is told about levels, because replacing would lose the three levels of
  // the worn piece.
  PressCell(0);
  EXPECT_THAT(run->Texts("UINewEquipTips"), Contains(testing::StartsWith("Levels stay with their piece")));
}

TEST_F(GearScreens, WhoTapsOnAfterReplacingKeepsTheBetterPiece) {
  OpenTab({{kGreen, 1}, {kWhite, 20}});
  PressCell(0);
  // The first tap wears the green helmet. The other two fall on the same spot, where they must
  // neither put a white one back on nor open the card of another piece.
  TapOn("OnClickReplace");
  EXPECT_EQ(Helmet()->Table->Id, kGreen);
  EXPECT_FALSE(IsOpen("UINewEquipTips"));
}

TEST_F(GearScreens, WearingTellsTheWholeGainInAttack) {
  constexpr int32_t kRed = 301113, kRedAttack = 72, kWhiteAttack = 3;
  OpenTab({{kRed, 1}});
  const int32_t before = Attack();
  PressCell(0);
  // Kept from before the press, so that what the card promised can be compared with the attack
  // that came true.
  const StringList promised = run->Texts("UINewEquipTips");
  Press("OnClickReplace");
  EXPECT_THAT(promised, Contains(std::to_string(Attack())));
  const int32_t gain = Attack() - before;
  // The plain difference between the pieces is 72 - 3 = 69. A gain of just 69 would mean that the
  // percents were left out of the total.
  EXPECT_GT(gain, kRedAttack - kWhiteAttack);  // it also adds percents
  EXPECT_THAT(run->Texts("UITips"), Contains("Attack +" + std::to_string(gain)));
}

TEST_F(GearScreens, TheHeroIsShownInWhatHeWears) {
  OpenTab({{kGreen, 1}});
  // Reads the figure itself and not the data behind it: the tint of each sprite below Role whose
  // name begins with "Worn/". An empty map means that no such sprite is drawn.
  const auto worn = [] {
    TextMap colours;  // by piece
    for (const auto* place : EquipPage::Inst()->Role->object().AllBelow<engine::SpriteRenderer>())
      if (place->sprite.name.starts_with("Worn/")) colours.Set(place->sprite.name, place->color.ToText());
    return colours;
  };
  const std::string grey = Utils::QualityTint(1).ToText(), green = Utils::QualityTint(2).ToText();
  EXPECT_EQ(worn().size(), 5u);
  EXPECT_EQ(worn().Get("Worn/Helmet"), grey);
  PressCell(0);
  Press("OnClickReplace");
  EXPECT_EQ(worn().Get("Worn/Helmet"), green);
  // The boots keep their grey, so the new colour went to the one piece that changed and not to the
  // whole figure.
  EXPECT_EQ(worn().Get("Worn/Boot"), grey);
  Press("OnClickView", "Lord");
  // The view of the lords has no dressed figure, and going on to the items has to bring all five
  // pieces back.
  EXPECT_TRUE(worn().empty());
  Press("OnClickView", "Item");
  EXPECT_EQ(worn().size(), 5u);
}

TEST_F(GearScreens, ThePriceOfRaisingAllSlotsFollowsTheWallet) {
  OpenTab({});
  Press("OnClickEquipUpgrade");
  // The same object is looked at before and after the grant, with no press and no reopening
  // between, so the price has to show itself when the wallet changes.
  Object& price = Utils::UI::FindUI("UIEquipUpgrade")->object().FindBelow<LevelPrice>()->object();
  EXPECT_FALSE(price.Active());
  run->Grant({{kGold, 120}, {kDrawing, 1}});
  EXPECT_TRUE(price.Active());
}

TEST_F(GearScreens, TheForgeBeginsWithSomethingThatIsWorn) {
  OpenTab({});
  // Taken off by a direct call, so the forge is then opened for a part that has nothing on it. It
  // still has to offer an upgrade.
  ASSERT_TRUE(Await(Gear().RpcUseEquip("", Helmet()->uid)));
  OpenUI("UIEquipUpgrade", int32_t(Equipment::EquipPart::Helmet));
  Settle();
  EXPECT_THAT(run->Texts("UIEquipUpgrade"), Contains("Upgrade"));
}

TEST_F(GearScreens, TheForgeBeginsWithTheHelmet) {
  constexpr int32_t kPlateDrawing = 213002;
  OpenTab({{kGold, 120}, {kPlateDrawing, 1}});
  Press("OnClickEquipUpgrade");
  EXPECT_THAT(run->Texts("UIEquipUpgrade"), Contains("Kettle Helmet"))
      << "although only the plate can be raised";
}

TEST_F(GearScreens, SlotsAndQualityAreRaisedAndDecomposingGivesWhatThePreviewSaid) {
  // One drawing for the helmet, one for the plate and gold for both make two slots affordable. The
  // stones pay for the quality on the other page.
  OpenTab({{kGold, 120}, {kDrawing, 1}, {213002, 1}, {kStone, 4}, {302101, 1}});
  EXPECT_TRUE(CheckRedDot(RedDotType::Intensify) && CheckRedDot(RedDotType::EquipStage));
  Press("OnClickEquipUpgrade");
  Press("OnClickUpgreadSlotOneKey");
  EXPECT_THAT(run->Texts("UIEquipUpgradeTips"),
              testing::IsSupersetOf({"Kettle Helmet", "Barrel Plate", "Lv 1", "2"}));
  Dismiss("UIEquipUpgradeTips");
  Press("OnClickType", "Equip");
  Press("OnClickUpgreadStage");
  Dismiss("UIEquipUpgradeTips");
  // The materials are used up, so neither the slots nor the quality may go on asking for
  // attention.
  EXPECT_FALSE(CheckRedDot(RedDotType::Intensify) || CheckRedDot(RedDotType::EquipStage));
  Dismiss("UIEquipUpgrade");

  PressCell(0);
  Press("OnClickReplace");
  Press("OnClickScreen", "UIEquipBreak");
  PressCell(0, "UIEquipBreak");
  EXPECT_THAT(run->Texts("UIEquipBreak"), testing::IsSupersetOf({"×50", "×2", "Returned"}));
  Press("OnClickDemotion");
  Press("OnClickOk");  // it was better than the new one
  EXPECT_THAT(run->Texts("UIAward"), testing::IsSupersetOf({"×50", "×2"}));
  // The upgrades took all 120 gold and the helmet drawing, so the 50 gold and 2 drawings held now
  // come from the decomposing alone and match the preview.
  EXPECT_EQ(std::tuple(Owned(kGold), Owned(kDrawing), Owned(kStone)), std::tuple(50, 2, 1 + 1));
}

TEST_F(GearScreens, TheListOfSparePiecesFollowsTheBagAndKeepsTheChoice) {
  OpenTab({{kWhite, 2}});
  Press("OnClickScreen", "UIEquipBreak");
  PressCell(1, "UIEquipBreak");
  // Another piece is decomposed by a direct call while the screen is open. A choice remembered as
  // position 1 would now point past the only cell left; the preview of ×50 shows that it belongs
  // to the piece.
  ASSERT_TRUE(Await(Gear().RpcDecomposeEquip({Gear().GetNoWearAllEquipData().front()->uid})));
  EXPECT_EQ(Grid("UIEquipBreak").Count(), 1);
  EXPECT_THAT(run->Texts("UIEquipBreak"), Contains("×50"));
}

TEST_F(GearScreens, SalvagingWhatBeatsTheWornPieceAsksFirst) {
  OpenTab({{kGreen, 1}});
  Press("OnClickScreen", "UIEquipBreak");
  Press("OnClickDemotion");
  EXPECT_TRUE(Gear().GetEquipment(kGreen)) << "nothing is chosen";
  PressCell(0, "UIEquipBreak");
  Press("OnClickDemotion");
  // The piece is still listed while the question stands. Only the press on OK removes it.
  EXPECT_EQ(Grid("UIEquipBreak").Count(), 1);
  Press("OnClickOk");
  EXPECT_FALSE(Gear().GetEquipment(kGreen));
  EXPECT_FALSE(IsOpen("UIEquipBreak")) << "nothing is left to salvage";
}

TEST_F(GearScreens, SalvagingAFinerPieceAsksAlsoWhileTheWornOneHasMoreLevels) {
  OpenTab({{kPurple, 1}});
  // The level is set straight on the worn helmet so that it beats the purple one in total. The
  // assertion below secures this, since otherwise the question could come from the comparison of
  // strength and not from the quality.
  Helmet()->UpdateLevel(30);
  ASSERT_FALSE(Gear().GetEquipment(kPurple)->Beats(Helmet().get()));
  Press("OnClickScreen", "UIEquipBreak");
  PressCell(0, "UIEquipBreak");
  Press("OnClickDemotion");
  EXPECT_TRUE(IsOpen("UIMessageBox"));
  EXPECT_TRUE(Gear().GetEquipment(kPurple));
}

TEST_F(GearScreens, TheForgeSaysWhyItRaisesNothing) {
  OpenTab({});
  EXPECT_TRUE(IsGrey("OnClickOneKeyUp"));
  Press("OnClickEquipUpgrade");
  for (const char* button : {"OnClickUpgreadSlot", "OnClickUpgreadSlotOneKey", "OnClickUpgreadStage"}) {
    // The third button is on the page for quality, so that page is opened first. The comparison
    // goes through std::string because two char pointers would be compared by address.
    if (button == std::string("OnClickUpgreadStage")) Press("OnClickType", "Equip");
    Press(button);
    EXPECT_THAT(run->Texts("UITips"),
                Contains(testing::AnyOf("Not enough gold.", "You don't have enough for that.")));
    // Waits for the tip to go, so that the message for one button cannot be taken for the answer
    // to the next.
    Settle(4);
  }
  // The slots are raised on the server's side only. The client has to read them again before the
  // page can know that it is at the limit.
  run->Change([](localserver::CallContext& call) {
    auto& slots = *call.player.Change<proto::inventory::ResEquipPartData>().mutable_parts();
    for (int32_t part = 1; part <= 6; ++part) slots[part].set_islv(59);
  });
  Await(Global<EquipSlots>().RpcPartEquipData());
  Press("OnClickType", "Slot");
  Press("OnClickUpgreadSlotOneKey");
  EXPECT_THAT(run->Texts("UITips"), Contains("The limit is reached."));
  run->log.errors = 0;  // the server's refusals
}

TEST_F(GearScreens, ThreePiecesAreMergedByHandAndTheRestAtOnce) {
  OpenTab({{kWhite, 2}, {301201, 2}, {212001, 1}});
  Press("OnClickScreen", "UISynthesis");
  // Worked out before any tap, because choosing a main piece rearranges the list. At this point
  // the last cell holds the rivets and the one before it a helmet.
  const int last_piece = Grid("UISynthesis").Count() - 2;
  PressCell(last_piece + 1, "UISynthesis");  // the rivets
  // An item cannot be the main piece, so the tap on the rivets must leave the choice empty.
  EXPECT_EQ(Global<Synthesis>().CurSynEquipNull(), 0);
  PressCell(last_piece, "UISynthesis");  // a helmet; the list becomes the three helmets, then the rivets
  // Of the three slots only the one with the main piece is filled, so exactly one may answer to
  // taps.
  EXPECT_EQ(std::ranges::count_if(VisibleWidgets(),
                                  [](auto& widget) { return widget.Is("UISynthesis*Slots*OnClickEquip"); }),
            1)
      << "what is still missing takes no taps";
  PressCell(0, "UISynthesis");
  PressCell(1, "UISynthesis");
  // The lines to the server are closed just before the merge, which must go through all the same.
  run->link->CloseLines();
  Settle(3);
  Press("OnClickSynBtn");
  Settle(2);
  Press("OnClickCloseBtn");
  // Two white helmets from the bag and the worn one make the three. As the worn one went into the
  // merge, the green result has to be worn without a further tap.
  EXPECT_EQ(Helmet()->Table->Id, kGreen);
  EXPECT_FALSE(MergeSelection::Main());

  EXPECT_TRUE(CheckRedDot(RedDotType::EquipSyn, 0));
  const int32_t attack = Attack();
  Press("OnClickAutoSynEquip");
  Settle(3);
  EXPECT_THAT(run->Texts("UIAutoSyn"), Contains("Merged!"));
  // The two armours from the bag and the worn one are three of a kind as well, so the attack rises
  // as soon as they are merged.
  EXPECT_EQ(Attack(), attack + 4);
  EXPECT_FALSE(CheckRedDot(RedDotType::EquipSyn, 0));
}

TEST_F(GearScreens, AMergeKeepsTheHighestLevelWhicheverPieceWasTappedFirst) {
  OpenTab({{kWhite, 2}, {kGold, 100'000}, {kDrawing, 1000}});
  Press("OnClickOneKeyUp");
  const int32_t level = Helmet()->Level, attack = Attack();
  // With a helmet at level 1 the later check would also pass for a merge that loses the levels.
  ASSERT_GT(level, 1);
  Press("OnClickScreen", "UISynthesis");
  // There are no rivets this time, so the three helmets are the last three cells. After the first
  // tap they stand at 0, 1 and 2; the three taps on cell 2 put it in, take it out and put it in
  // again.
  const int helmets = Grid("UISynthesis").Count() - 3;
  for (int cell : {helmets, 1, 2, 2, 2})
    PressCell(cell, "UISynthesis");  // the worn one last, on second thoughts
  Press("OnClickSynBtn");
  EXPECT_EQ(Helmet()->Table->Id, kGreen);
  EXPECT_EQ(Helmet()->Level, level);
  EXPECT_GT(Attack(), attack);
}

TEST_F(GearScreens, WhoTapsOnAfterAMergeDoesNotMergeAllTheRest) {
  constexpr int32_t kArmour = 301201;
  OpenTab({{kArmour, 40}});  // so long a list that both buttons lie in one place
  Press("OnClickScreen", "UISynthesis");
  for (int cell : {4, 1, 2}) PressCell(cell, "UISynthesis");
  // The first tap merges the three chosen pieces. The next two land where the button for merging
  // everything has come to lie, so the calls are counted: one single merge and no merge of all.
  TapOn("OnClickSynBtn");
  EXPECT_EQ(run->link->Count("rpc/rpc_merge_equip"), 1);
  EXPECT_EQ(run->link->Count("rpc/rpc_onekey_merge_equip"), 0);
}

TEST_F(GearScreens, TapsFillAndEmptyTheMergeSlots) {
  Start();
  run->Grant({{kPurple + 1, 1}, {kPurple, 1}, {301204, 1}, {kStarRivets, 2}});
  auto piece = [](int32_t id) { return SynModel{.equip = Gear().GetEquipment(id)}; };
  // The index tells the units of one stack apart, so that rivet 0 and rivet 1 can lie in two slots
  // and be taken out singly.
  auto rivet = [](int32_t unit) {
    return SynModel{.item = Utils::Table::Load<DRItem>(kStarRivets), .index = unit};
  };
  const SynModel main = piece(kPurple + 1), purple = piece(kPurple);
  // Each row is a tap and the slots after it, carried on from the row before, so the order
  // matters. Tap 6 finds the slots full and changes nothing; tap 7 takes rivet 1 out, tap 8 puts
  // the purple helmet in its place, and tap 9, on the main piece, empties all three.
  const std::pair<SynModel, MergeSlots> taps[] = {
      {rivet(0), {{}, {}, {}}},  // an item is no main piece
      {main, {main, {}, {}}},
      {piece(301204), {main, {}, {}}},  // of another part
      {piece(kWhite), {main, {}, {}}},  // of another quality
      {rivet(0), {main, rivet(0), {}}},
      {rivet(1), {main, rivet(0), rivet(1)}},
      {purple, {main, rivet(0), rivet(1)}},  // full
      {rivet(1), {main, rivet(0), {}}},
      {purple, {main, rivet(0), purple}},
      {main, {{}, {}, {}}},
  };
  for (size_t i = 0; i < std::size(taps); ++i) {
    MergeSelection::Toggle(taps[i].first);
    EXPECT_TRUE(MergeSelection::Slots() == taps[i].second) << "tap " << i;
  }
}

TEST_F(GearScreens, EachRivetIsACandidateOfItsOwn) {
  Start();
  run->Grant({{kStarRivets, 60}});
  // One stack of 60 has to give 60 entries; as a single entry it could fill no more than one slot.
  EXPECT_EQ(
      std::ranges::count_if(MergeSelection::EquipCandidates(1), [](auto& one) { return bool(one.item); }),
      60);
}

TEST_F(GearScreens, MaterialsOfOneQualityComeWithTheHighestNumberFirst) {
  constexpr int32_t kSecondClass = 302104, kThirdClass = 303104;
  Start();
  // Granted in mixed order, so that the descending result 303104, 302104, 301104 cannot come from
  // the order of arrival.
  run->Grant({{kPurple + 1, 1}, {kThirdClass, 1}, {kPurple, 1}, {kSecondClass, 1}});
  MergeSelection::Toggle({.equip = Gear().GetEquipment(kPurple + 1)});
  const auto listed = MergeSelection::EquipCandidates(1);
  for (size_t i = 0; const int32_t id : {kThirdClass, kSecondClass, kPurple})
    EXPECT_EQ(listed.at(i++).equip->Table->Id, id);
}

TEST_F(GearScreens, AFastMergeTakesOneCopyOfTheMainPieceAndKeepsASlotForIt) {
  constexpr int32_t kPurple3 = 301107, kGolden = 301108;
  OpenTab({{kPurple3, 3}, {kGolden, 2}});
  Press("OnClickScreen", "UISynthesis");
  PressCell(2, "UISynthesis");
  Press("OnClickFastSynBtn");
  // The main piece, two golden ones, two copies. The second of each kind is locked.
  for (int cell : {1, 2, 3, 4}) PressCell(cell, "UIEquipFastSyn");
  Press("OnClickSynBtn");
  Settle(2);
  Press("OnClickCloseBtn");
  IntList left;
  for (const auto& piece : Gear().GetNoWearAllEquipData()) left.push_back(piece->Table->Id);
  // Of three purple and two golden pieces, the merge used two purple ones, the main piece among
  // them, and one golden. One of each is left beside the new piece 301109.
  EXPECT_THAT(left, testing::UnorderedElementsAre(kPurple3, kGolden, kGolden + 1));
  EXPECT_FALSE(IsOpen("UIFastSynInfo") || MergeSelection::Main());
}

TEST_F(GearScreens, GemsAreInlaidReplacedRefinedAndMerged) {
  // Six kinds of green helmet gems, for five sockets. The bag lists the attack gem last.
  OpenTab({{247011, 1}, {247111, 1}, {247511, 1}, {247611, 1}, {247711, 1}, {247911, 1}, {kGold, 200}},
          "Gem");
  const int32_t attack = Attack();
  EXPECT_TRUE(CheckRedDot(RedDotType::GemSyn));
  // Each gem put in leaves the bag, so cell 0 is the next gem every time. After five rounds the
  // sockets are full and only the attack gem is left.
  for (int socket = 0; socket < kGemSockets; ++socket) {
    PressCell(0);
    Press("OnClickPuton");
  }
  PressCell(0);
  // While the player is only reading the card, the sockets must not take taps. They become buttons
  // once he asks to put a gem in and none is free.
  EXPECT_ANY_THROW(engine::Press("OnClickSocket", "2")) << "nobody has asked which gem gives way";
  Press("OnClickPuton");
  Press("OnClickSocket", "2");
  EXPECT_EQ(Global<Gems>().GetSockets(1)[2], 247011);
  // Compared with the attack before any gem was in: the five others add nothing to it, and the
  // attack gem adds 3.
  EXPECT_EQ(Attack(), attack + 3);
  Press("OnClickScreen", "UIEquipGemInfo");
  EXPECT_THAT(run->Texts("UIEquipGemInfo"), Contains("Attack +3"));
  Dismiss("UIEquipGemInfo");

  PressCell(0);
  Press("OnClickLock");
  Press("OnClickReset");
  EXPECT_FALSE(IsOpen("UIGemReset")) << "the only copy is locked";
  Press("OnClickLock");
  // The gem that came out of socket 2 is now the only one in the bag. Unlocked, the first press
  // opens the refining screen and the second one refines, which uses up the gem and all 200 gold.
  Press("OnClickReset");
  Press("OnClickReset");
  EXPECT_EQ(Owned(247611) + Owned(kGold), 0);
  Dismiss("UIGemReset");
  EXPECT_FALSE(IsOpen("UIGemInlay"));

  run->Grant({{247021, 2}});
  Press("OnClickScreen", "UIGemSyn");
  Press("OnClick");
  EXPECT_TRUE(IsOpen("UIAward"));
  EXPECT_FALSE(CheckRedDot(RedDotType::GemSyn));
}

TEST_F(GearScreens, AGemThatBecameOneInUseIsNotRerolled) {
  constexpr int32_t kRuby = 247011;
  const IntList others{247111, 247511, 247611, 247711, 247911};  // all that it can become
  IntMap gems{{kRuby, 1}, {kGold, 400}};
  for (int32_t gem : others) gems.Add(gem, 1);
  OpenTab(gems, "Gem");
  // Every possible result of the reroll is in use and locked beforehand, so the test does not
  // depend on which one comes out.
  for (int32_t gem : others) {
    ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, gem, 0, false)));
    ASSERT_TRUE(Await(Global<Gems>().rpc_gems_lock(gem, true)));
  }
  Settle();
  PressCell(0);
  Press("OnClickReset");
  // The first press turns the ruby into one of the locked gems for 200 of the 400 gold. The second
  // must do nothing: the other 200 stay, and no refusal is logged.
  for (int press = 0; press < 2; ++press) Press("OnClickReset");
  EXPECT_EQ(Owned(kGold), 200);
  EXPECT_EQ(run->log.errors, 0);
}

TEST_F(GearScreens, EachPageOfTheGemHandbookBeginsAtItsTop) {
  constexpr int kHeroGems = 1;  // the longest lists
  StartWith({});
  Open("UIGemHandbook");
  WidgetsOn<engine::Dropdown>("UIGemHandbook").at(0)->Set(kHeroGems);
  auto& page = Widget<engine::ScrollArea>("UIGemHandbook");
  // Place 1 is the top and 0 the bottom. The page is moved down first, as otherwise it would be at
  // the top without being sent there.
  page.SetPlace({0, 0});
  Press("OnClickPart", "1");
  EXPECT_EQ(page.Place().y, 1);
  EXPECT_THAT(run->Texts("UIGemHandbook"), Contains("The laser has a 20.0% chance to weaken attacks"));
}

TEST_F(GearScreens, TheFirstGemIsNewUntilItIsTapped) {
  OpenTab({}, "Gem");
  run->Grant({{247011, 1}});
  Settle();
  // The mark of the icon itself is held over the tap, so the same cell has to lose it without a
  // new list being opened.
  const auto& mark = Grid("").CellOf(0)->AllBelow<GemIcon>(false).at(0)->newFlag;
  EXPECT_TRUE(mark->Active());
  PressCell(0);
  EXPECT_FALSE(mark->Active());
}

TEST_F(GearScreens, AGemsCardLeavesOnlyTheGemsOfTheBagUncovered) {
  OpenTab({{247011, 1}, {247111, 1}}, "Gem");
  PressCell(0);
  // With the card of the first gem open, the second gem can still be pressed, and its card takes
  // over.
  PressCell(1);
  EXPECT_TRUE(IsOpen("UIGemInlay"));
  const Object& secondSet = *EquipPage::Inst()->bag->gemToggleGroup->children()[1];
  // Aims one unit inside the edge of the toggle: with a height of 40 the point is 19 away from its
  // position. The tap may close the card but must not reach the toggle and switch the set.
  engine::TapAt(secondSet.Position() - Vec2{0, secondSet.Size().y / 2 - 1});
  Settle();
  EXPECT_EQ(Gems::ActiveSet(), 0) << "the card would show the sockets of the first set";
  EXPECT_FALSE(IsOpen("UIGemInlay"));
}

TEST_F(GearScreens, TheScreensOfGemsFollowWhatWasDoneWithoutAnAnswer) {
  constexpr int32_t kRuby = 247011, kHunters = 247111;
  OpenTab({{kRuby, 1}, {kHunters, 1}, {kGold, 200}}, "Gem");
  PressCell(0);
  // The calls are made directly, not through the buttons, so the open card hears of the change
  // only from the data. It belongs to the other gem, since the bag lists the ruby last.
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kRuby, 0, false)));
  EXPECT_THAT(run->Texts("UIGemInlay"), Contains("Attack +3"));
  Press("OnClickReset");
  ASSERT_NE(Await(Global<Gems>().rpc_gems_refine(kHunters)), 0);
  EXPECT_TRUE(IsOpen("UIGemReset"));
  // Refining has turned the gem into another, but both screens still stand on the old one. The
  // event that data was renewed has to make them see this and close.
  Global<ServerConnection>().Renewed.Raise();
  Settle();
  EXPECT_FALSE(IsOpen("UIGemReset") || IsOpen("UIGemInlay")) << "the gem is gone";
}

TEST_F(GearScreens, AGemThatIsNoBetterThanTheOneInPlaceSaysSo) {
  constexpr int32_t kRuby = 247011;
  OpenTab({{kRuby, 2}}, "Gem");
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kRuby, 0, false)));
  Settle();
  PressCell(0);
  EXPECT_THAT(run->Texts("UIGemInlay"), Contains("An equal or better gem of this kind is already in."));
}

TEST_F(GearScreens, AHeroGemReplacesACommonOneOfItsQuality) {
  constexpr int32_t kRoyalEmber = 247715, kHeartstone = 292241;  // fire damage +16% and +25%
  OpenTab({{kRoyalEmber, 1}, {kHeartstone, 1}}, "Gem");
  ASSERT_TRUE(Await(Global<Gems>().rpc_gems_use(1, kRoyalEmber, 0, false)));
  Settle();
  PressCell(0);
  Press("OnClickPuton");
  // Four sockets are still free, yet the new gem has to take the place of the weaker one of its
  // kind, and without asking for a socket.
  EXPECT_EQ(Global<Gems>().GetSockets(1)[0], kHeartstone);
}

TEST_F(GearScreens, APiecesDetailsFollowWhatWasDoneWithoutAnAnswer) {
  OpenTab({{kGold, 100000}, {kDrawing, 1000}});
  OpenUI("UIEquipInfor", Utils::UIParameter::UIEquipInfor{
                             .model = Helmet(), .Type = Const::TableDefine::EquipOnClickType::Unload});
  Settle();
  // Repeats what follows a renewed connection. The inventory is read before the event is raised,
  // because the screens answer the event with the data they find then.
  const auto read_again = [&] {
    ASSERT_TRUE(Await(Gear().InventoryEquipStorageRead()));
    Global<ServerConnection>().Renewed.Raise();
    Settle();
  };
  const std::string uid = Helmet()->uid;
  EXPECT_THAT(run->Texts("UIEquipInfor"), Contains("Level 1/10"));
  ASSERT_TRUE(Await(Gear().RpcUpLevelEquip(uid, false)));
  Settle();
  EXPECT_THAT(run->Texts("UIEquipInfor"), Contains("Level 2/10")) << "\"level up all\" was pressed with it";
  read_again();
  EXPECT_THAT(run->Texts("UIEquipInfor"), Contains("Level 2/10"));
  ASSERT_TRUE(Await(Gear().RpcUseEquip("", uid)));
  read_again();
  // The card was opened for a worn piece with the button to take it off. Once the piece is off, it
  // has to close and not merely refresh.
  EXPECT_FALSE(IsOpen("UIEquipInfor")) << "it would offer to take it off";
}

TEST_F(GearScreens, RelicsAreWornAndMerged) {
  OpenTab({{410101, 3}});
  const int32_t attack = Attack();
  OpenUI("UIMountings");
  Settle();
  EXPECT_TRUE(CheckRedDot(RedDotType::AccReplaceAndEquip, 1));
  Press("OnClickEquip");
  PressCell(0, "UIAcceReplace");
  EXPECT_FALSE(CheckRedDot(RedDotType::AccReplaceAndEquip, 1));
  // Taps the button of the second place. The two relics left are of the kind already worn in the
  // first, so there is nothing to offer and the list must stay closed.
  for (const ::Widget& widget : VisibleWidgets())
    if (widget.Is("UIMountings*/1/button")) widget.Tap();
  Settle();
  EXPECT_FALSE(IsOpen("UIAcceReplace")) << "each kind of relic is worn only once";
  Press("OnClickSynthesis");
  // All three relics are merged, the worn one included, and the result counts in the attack
  // without being put on again.
  for (int cell : {0, 1, 2}) PressCell(cell, "UIAccessorySys");
  Press("OnClickSynBtn");
  Settle();
  EXPECT_THAT(run->Texts("UITips"), Contains("Merged!"));
  Press("OnClickCloseBtn");
  EXPECT_EQ(Attack(), attack + 14);
  EXPECT_FALSE(CheckRedDot(RedDotType::AccessorySyn));
}

TEST_F(GearScreens, WithoutRelicsThereIsNoneToChoose) {
  StartWith({});
  OpenUI("UIAccessorySys", Utils::UIParameter::UISynthesis());
  Settle();
  EXPECT_THAT(run->Texts("UIAccessorySys"),
              testing::AllOf(Contains(HasSubstr("Nothing here")), testing::Not(Contains("Choose a relic"))));
}

TEST_F(GearScreens, AGoldenRelicHasRoomForAllItsSkills) {
  OpenTab({{410305, 1}});
  ASSERT_TRUE(Await(Gear().RpcUseAccessory({{Gear().AccessoryList().front()->uid, 1}})));
  OpenUI("UIMountings");
  Settle();
  EXPECT_THAT(run->Texts("UIMountings"), Contains(HasSubstr("+18%")));
  EXPECT_THAT(Blemishes(), testing::IsEmpty());
}

TEST_F(GearScreens, PetAndChipMergesListTheirChanges) {
  // The rows are added before Start so that the tables hold them when the game comes up. Each
  // first row names its second as the result of the merge.
  extra_rows["Chip"] = {"Id=600101 Name=Equip_1 Icon=ring Quality=1 Attr=1,50 CompositeResults=600102",
                        "Id=600102 Name=Equip_1 Icon=ring Quality=2 Attr=1,80"};
  extra_rows["Pet"] = {
      "Id=890001 Name=Equip_1 Icon=paw Quality=1 BaseAtk=10 GrowAtk=2 CompositeResults=890002",
      "Id=890002 Name=Equip_1 Icon=paw Quality=2 BaseAtk=20 GrowAtk=3"};
  Start();
  using Type = Const::TableDefine::SynthesisType;
  const auto chip = std::make_shared<ChipModel>(*Utils::Table::Load<DRChip>(600101));
  const PetSynData pet{Utils::Table::Load<DRPet>(890001), 3};
  // The chip shows its attribute before and after. The pet is at level 3, so two levels of growth
  // count: 10 + 2 × 2 = 14 before and 20 + 2 × 3 = 26 after.
  const std::pair<Utils::UIParameter::UISynthesisInfor, const char*> cases[] = {
      {{.Type = Type::Chip, .chipSynList = {chip, chip}}, "50 → 80"},
      {{.Type = Type::Pet, .petSynList = {pet, pet}}, "14 → 26"}};
  for (const auto& [parameter, change] : cases) {
    OpenUI("UISynthesisInfor", parameter);
    Settle(4);
    EXPECT_THAT(run->Texts("UISynthesisInfor"), Contains(HasSubstr(change)));
    Press("OnClickCloseBtn");
  }
}

TEST_F(GearScreens, AHugeBagHasNoMoreCellsThanASmallOne) {
  OpenTab({{kWhite, 40}});
  const size_t cells = Grid("").object().AllBelow<EquipObj>().size();
  // Four times 490 pieces join the 40 already there and make exactly 2000 entries.
  for (int i = 0; i < 4; ++i) run->Grant({{kGreen + 100 * i, 490}});
  Settle();
  ASSERT_EQ(Grid("").Count(), 2000);
  Grid("").ScrollTo(1500);
  Settle();
  // Cells have to be reused while scrolling. Ten more than for the small bag are allowed; one for
  // each entry would be 2000.
  EXPECT_LE(Grid("").object().AllBelow<EquipObj>().size(), cells + 10);
}

TEST_F(GearScreens, ALordIsActivatedFieldedAndRaised) {
  constexpr int32_t kSeal = 241001, kCaptain = 2;
  OpenTab({{kSeal, 19}}, "Lord");
  // Lords are numbered from 1 and the cards from 0, so lord 2 is on child 1.
  const auto card = [](int32_t lord) -> WallLordItem& {
    return EquipPage::Inst()->WallLordNode->LordTempParent->children()[size_t(lord) - 1]->Get<WallLordItem>();
  };
  const auto tells_places = HasSubstr("Heroes beside the leader +0, Heroes to set aside +0");
  // The captain comes last on purpose: the card pressed last stays chosen, and the buttons below
  // act on him.
  for (const int32_t lord : {1, 3, kCaptain}) {
    engine::Press(card(lord).object());
    EXPECT_THAT(EquipPage::Inst()->WallLordNode->LordClassDesc->text, tells_places);
  }
  Settle();
  Press("OnClickActive");
  EXPECT_FALSE(Global<WallLords>().GetTargetWallLord(kCaptain)) << "one seal is missing";
  Utils::UI::DeleteUI("UIMaterialDeficiency");
  run->Grant({{kSeal, 16}});
  Settle();
  EXPECT_EQ(EquipPage::Inst()->WallLordNode->cost->ItemCost_text->text, "35/20");
  EXPECT_TRUE(CheckRedDot(RedDotType::WallLord));
  // Activating costs 20 of the 35 seals. The further taps must not open the screen for raising his
  // class, whose button could lie in the same spot.
  TapOn("OnClickActive");
  EXPECT_FALSE(IsOpen("UIWallLordClassLevel"));
  Settle();
  const int32_t before = Attack();
  Press("OnClickBattle");
  // The lord in office takes his 5 with him and the captain brings 8; raising his class then adds
  // another 14.
  EXPECT_EQ(Attack(), before - 5 + 8);
  EXPECT_THAT(run->Texts("UITips"), Contains(tells_places)) << "whoever has no place with him leaves";
  Press("OnClickUpClass");
  Press("OnClickUpCalss");
  EXPECT_EQ(Attack(), before - 5 + 8 + 14);
  Press("OnClickUpCalss");
  EXPECT_THAT(run->Texts("UITips"), Contains("You don't have enough for that."));
  EXPECT_TRUE(card(kCaptain).ActiveNode->Active());
  EXPECT_FALSE(card(1).ActiveNode->Active());
  EXPECT_FALSE(CheckRedDot(RedDotType::WallLord));
  Utils::UI::DeleteUI("UIWallLordClassLevel");
  Settle(3);
  Press("OnClickLordSkillList");
  EXPECT_THAT(run->Texts("UIWallLordRankList"), Contains("Captain Thistle  Class 2"));
}

TEST_F(GearScreens, AShareThatALordAddsInFightsStandsAboveTheAttack) {
  constexpr int32_t kSeal = 241001, kAbbess = 3;
  OpenTab({{kSeal, 45}}, "Lord");
  EXPECT_EQ(EquipPage::Inst()->attackShare->text, "");
  ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordActve(kAbbess)));
  ASSERT_TRUE(Await(Global<WallLords>().RpcWallLordbattle(kAbbess)));
  Settle();
  EXPECT_EQ(EquipPage::Inst()->attackShare->text, "+3%");
}

TEST_F(GearScreens, ALordIsNewUntilThePlayerHasSeenHisCard) {
  // Each call starts the game and opens the tab anew, so what the player has seen must outlast the
  // session. The marks are counted on the first look, before they can be cleared for the next.
  const auto marks = [this] {
    OpenTab({}, "Lord");
    return std::ranges::count_if(WidgetsOn<WallLordItem>("UIMain"),
                                 [](const auto* card) { return card->newFlag->Active(); });
  };
  EXPECT_EQ(marks(), 2) << "all but the one in office";
  EXPECT_EQ(marks(), 0) << "the next time that he plays";
}

TEST_F(GearScreens, OptionalBoxesGiveTheChosenPiece) {
  constexpr int32_t kBox = 228001, kGreenArmour = 301202;
  OpenTab({{kBox, 3}});
  EXPECT_TRUE(CheckRedDot(RedDotType::WallLoadItem));
  EXPECT_FALSE(CheckRedDot(RedDotType::WallLoadEquip));
  Press("OnClickView", "Item");
  EXPECT_FALSE(CheckRedDot(RedDotType::WallLoadItem));
  ASSERT_GT(Grid("").Count(), 1);
  PressCell(Grid("").Count() - 1);
  ASSERT_TRUE(IsOpen("UIItemBoxOptional"));
  PressCell(1, "UIItemBoxOptional");
  // Pressed without settling between, as a quick player would. The most is 3 and adding stays at
  // 3; two steps down give 1 and one up gives 2, which leaves 1 of 3 boxes.
  for (const char* quick_tap : {"OnMostBtn", "OnAddBtn", "OnReduceBtn", "OnReduceBtn", "OnAddBtn"})
    engine::Press(quick_tap);
  Settle();
  EXPECT_THAT(run->Texts("UIItemBoxOptional"), Contains("Left: 1/3"));
  Press("OnClickOkBtn");
  EXPECT_FALSE(IsOpen("UIItemBoxOptional"));
  EXPECT_TRUE(IsOpen("UIAward"));
  EXPECT_EQ(Owned(kBox), 1);
  const auto armours = Global<Equipment>().GetAllPartEquipData(Const::TableDefine::EquipPart(2));
  // Two boxes were opened with the same choice, so two green armours arrive. As new pieces they
  // light the mark for equipment that was dark at the beginning.
  EXPECT_EQ(std::ranges::count(armours, kGreenArmour, [](auto& piece) { return piece->Table->Id; }), 2);
  EXPECT_TRUE(CheckRedDot(RedDotType::WallLoadEquip));
}

}  // namespace
