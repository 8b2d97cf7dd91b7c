// The war machines' screens, by pressing what players press.
#include "battle/choices/choose_skill_mgr.h"
#include "data/machines/mecha_chips.h"
#include "data/main/main_screen.h"
#include "data/player/game_session.h"
#include "framework/constants.h"
#include "heroes/roster_run.h"
#include "inventory.pb.h"
#include "tables/war_machine_tables.h"
#include "ui/screens/machines/pet_screens.h"
#include "ui/screens/machines/pet_strip.h"

using namespace testing;
using Utils::UI::IsOpen;

namespace {

constexpr int32_t kBessie = 801, kChomper = 802, kBeacon = 803, kLeftChip = 1000002;

// The tests use Bessie without unlocking her; the other two machines have to be unlocked first.
struct MachineScreens : RosterRun {
  WarMachines& machines = Global<WarMachines>();
  MechaChips& chips = Global<MechaChips>();

  // The price of the star after 0 is what unlocking costs. A failed assertion leaves only this
  // helper, and the test goes on.
  void Own(const IntList& groups) {
    for (const int32_t group : groups) {
      run.Grant(*MachineStarUpPrice(group, 0));
      ASSERT_TRUE(Await(machines.ReqUnlockMecha(group)));
    }
  }
  void OpenPage(PetDetailPage page) { Open("UIPetDetail", Utils::UIParameter::UIPetDetail{kBessie, page}); }
};

// Each price is granted exactly, so raising the machine once uses it up and the dot has to go out
// again.
TEST_F(MachineScreens, EachPageRaisesTheMachineAndPutsItsDotOut) {
  const int32_t skill = GetPetRow(kBessie, 1)->SkillGroup;
  const struct {
    RedDotType dot;
    IntMap price;
    // A button to press before OnClickGrow. Only the skill page needs one.
    const char* button;
  } kPages[] = {{RedDotType::WarMachineLevelUpPage, *MachineLevelUpPrice(kBessie, 1), nullptr},
                {RedDotType::WarMachineStarUpPage, *MachineStarUpPrice(kBessie, 1), nullptr},
                {RedDotType::WarMachineSkillUpPage, *MachineSkillUpPrice(skill, 1), "OnClickLevelUpBtn"}};
  OpenPage(PetDetailPage::None);
  for (int tab = 0; const auto& [dot, price, button] : kPages) {
    Press("UIPetDetail", "tabs", tab);
    EXPECT_FALSE(CheckRedDot(dot, kBessie)) << tab;
    run.Grant(price);
    EXPECT_TRUE(CheckRedDot(dot, kBessie)) << tab;
    EXPECT_TRUE(CheckRedDot(RedDotType::WarMachineItem, kBessie)) << tab;
    // The tab number goes up here, so machine_page0 and machine_raised1 show the same page, and a
    // failure of the last check names the next number.
    run.Picture("machine_page" + std::to_string(tab++));
    if (button) Press(button);
    Press("OnClickGrow");
    run.Picture("machine_raised" + std::to_string(tab));
    Close("UIEquipUpgradeTips");
    EXPECT_FALSE(CheckRedDot(dot, kBessie)) << tab;
  }
  const auto machine = machines.GetPetData(kBessie);
  // Each of the three pages has raised its own value once, from 1 to 2.
  EXPECT_EQ(std::tuple(machine->level(), machine->star(), GetPetSkillLevel(*machine, skill)),
            std::tuple(2, 2, 2));
}

// Three machines have the places 0, 1 and 2, and a step past either end comes out at the other.
TEST_F(MachineScreens, StandInARingThatArrowsDragsAndTheWheelTurn) {
  Own({kChomper, kBeacon});
  OpenPage(PetDetailPage::LevelUp);
  auto& strip = *Utils::UI::FindUI("UIPetDetail")->object().FindBelow<PetStrip>();
  // Holds the cards for a moment before letting go, then waits for the strip to settle before
  // reading the place.
  const auto drag = [&](float by) {
    engine::PointerTarget& cards = *strip.hScroller;
    cards.OnDragStart({});
    cards.OnDrag({.step = {by, 0}});
    run.Play(0.1);
    cards.OnDragEnd({});
    run.Play(0.5);
    return strip.Current();
  };
  // Dragging to the right goes back one place, from 0 round to 2; dragging to the left goes on,
  // from 2 round to 0.
  EXPECT_EQ(drag(250), 2);
  EXPECT_EQ(drag(-250), 0);
  strip.hScroller->OnWheel({0, -1});
  run.Play(0.5);
  EXPECT_EQ(strip.Current(), 1);
  // Two steps back from 1 pass 0 and end at 2.
  Press("OnClickLeftBtn");
  Press("OnClickLeftBtn");
  EXPECT_EQ(strip.Current(), 2);
  EXPECT_TRUE(strip.hScroller->CellOf(0)) << "the first stands beside the last";
  // The second tap comes 1 to 14 frames after the first, so it meets the slide at different
  // stages. The two taps have to cancel out each time.
  for (int frames = 1; frames < 15; ++frames) {  // until after the slide
    const int32_t before = strip.Current();
    strip.OnClickRightBtn();
    for (int i = 0; i < frames; ++i) run.Frame();
    strip.OnClickLeftBtn();
    run.Play(0.5);
    EXPECT_EQ(strip.Current(), before) << "a tap back, " << frames << " frames later";
  }
}

TEST_F(MachineScreens, AnUnlockedMachineFightsOnceItIsInTheLineup) {
  run.Grant(*MachineStarUpPrice(kChomper, 0));
  EXPECT_FALSE(CheckRedDot(RedDotType::WarMachineItem, kChomper)) << "only machines that he has";
  Open("UIPetInfo");
  EXPECT_THAT(Read("UIPetInfo"), HasSubstr("Ready!"));
  // With the price of a skill in hand, only the lock can keep the skill's dot dark in the check
  // below.
  run.Grant(*MachineSkillUpPrice(GetPetRow(kChomper, 1)->SkillGroup, 1));
  Press("UIPetInfo", "petList", 1);
  Utils::UI::FindUI("UIPetUnlock")->object().EachBelow([](const Object& o) {
    EXPECT_FALSE(o.name == "redDot" && o.ActiveInTree()) << "a locked skill cannot be raised";
    return true;
  });
  Press("OnClickCostItem");
  Close("UICommonInfo");
  Press("OnClickGrow");
  ASSERT_TRUE(IsOpen("UIPetDetail"));
  // 802 is kChomper, which he has just unlocked, so the server has to refuse a second time.
  EXPECT_NE(RefusalOf({"rpc_mecha_unlock", R"({"id":802})"}), "");
  Press("OnClickRightBtn");
  Press("OnClickBackGround");

  EXPECT_TRUE(CheckRedDot(RedDotType::WarMachineSetBattle));
  // A choice made while editing belongs to the screen until it is saved. Leaving by the background
  // drops it.
  Press("OnClickBattleEditBtn");
  Press("UIPetInfo", "petList", 0);
  Press("OnClickBackGround");
  EXPECT_TRUE(machines.GetAllBattlePet().empty()) << "he has not saved";

  Press("OnClickBattleEditBtn");
  Press("UIPetInfo", "petList", 0);
  // Place 0 is Bessie and place 1 is Chomper, so Chomper is the one saved below.
  Press("UIPetInfo", "petList", 1);  // takes over the single slot
  run.Picture("machine_lineup");
  Press("OnClickBattleSaveBtn");
  EXPECT_FALSE(CheckRedDot(RedDotType::WarMachineSetBattle));
  ASSERT_EQ(machines.GetAllBattlePet().size(), 1u);
  EXPECT_EQ(machines.GetAllBattlePet()[0]->id(), kChomper);
  Utils::UI::CloseAll();
  run.Start({.waves = false});
  EXPECT_TRUE(run.Until([] { return TheBattle().war_machine.size() == 1; }, 5));
}

// The experience carries him past level 11 to at least 12. With 10 as the last level, the screen
// shows 11 first, and closing it brings up 12, the level with the new place.
TEST_F(MachineScreens, TheLevelThatOpensAnotherPlaceSaysSo) {
  OpenAllFunctions(run);
  run.Grant({{Const::ExpID, 2800}});
  Global<GameSession>().gameData->LastPlayerLevel = 10;
  Open("UIPlayerLevelUp", Utils::UIParameter::UIPlayerLevelUp());
  const auto news = HasSubstr("One more war machine can fight now.");
  EXPECT_THAT(Read("UIPlayerLevelUp"), AllOf(HasSubstr("level 11"), Not(news)));
  Press("OnClickCloseBtn");
  run.Picture("machine_place");
  EXPECT_THAT(Read("UIPlayerLevelUp"), AllOf(HasSubstr("level 12"), news));
}

TEST_F(MachineScreens, AFullLineupTakesNoFurtherMachine) {
  run.Grant({{Const::ExpID, 2800}});
  // The test needs exactly two places, so that Bessie and Chomper fill the lineup and Beacon is
  // one too many.
  ASSERT_EQ(machines.GetCurrMaxBattlePetCount(), 2);
  Own({kChomper, kBeacon});
  ASSERT_TRUE(Await(machines.ReqBattleMecha({kBessie, kChomper})));
  Open("UIPetInfo");
  Press("OnClickBattleEditBtn");
  // With a single place a new choice replaces the old one; with two full places it is ignored. The
  // lineup equals the saved one, so the save button cannot be pressed.
  Press("UIPetInfo", "petList", 2);
  EXPECT_ANY_THROW(engine::Press("OnClickBattleSaveBtn")) << "nothing has changed";
}

TEST_F(MachineScreens, ChipsAreInstalledReplacedFedAndCountInBattle) {
  run.Grant({{kLeftChip, 6}});
  OpenPage(PetDetailPage::Chip);
  // The same press opens a different screen depending on how many modules are worn: none, one or
  // two. Each round installs one, which leads to the next screen.
  for (const char* screen : {"UIPetChipDetail", "UIPetChipCompare", "UIPetChipCompareTwo"}) {
    const bool full = screen == std::string("UIPetChipCompareTwo");
    // The dot asks for a module as long as one of the two slots is free, so it is dark in the
    // third round.
    EXPECT_EQ(CheckRedDot(RedDotType::WarMachineChipPage, kBessie), !full);
    const std::string uid = chips.MechaChipList().front()->uid();
    Press("UIPetDetail", "chipList", 0);
    ASSERT_TRUE(IsOpen(screen)) << screen;
    EXPECT_FALSE(MechaChips::GetMechaChipState(uid));
    run.Picture(screen);
    Press("OnClickEquipBtn");
    // The comparison serves as the slot number: 0 in the first round, 1 in the second, and 0 again
    // in the third, where the new module replaces the one in the first slot.
    EXPECT_EQ(chips.GetChipEquipSlot(kBessie, uid), screen == std::string("UIPetChipCompare"));
  }
  run.Picture("machine_chips");
  Press("OnClickSetBtn");
  EXPECT_THAT(Read("UIPetChipSet"), HasSubstr("2/4"));
  run.Picture("machine_sets");
  Close("UIPetChipSet");

  // Of the four spare chips one is locked, and so is not fed.
  Press("UIPetDetail", "chipList", 0);
  // Despite its name, the button locks a module that is not locked yet.
  Press("UIPetChipCompareTwo", "unlockBtn", kItself);
  Close("UIPetChipCompareTwo");
  Press("OnClickItemBtn");
  Press("OnClickUpgradeBtn");
  Press("OnClickSelectAllBtn");
  run.Picture("machine_feed");
  // Three modules are fed and give 150 together, 50 apiece, where 80 are needed. That is enough
  // for level 2.
  EXPECT_THAT(Read("UIPetChipWearUp"), HasSubstr("150/80"));
  Press("OnClickUpgradeBtn");
  Close("UIEquipUpgradeTips");
  // Of six modules three were fed. The two worn ones and the locked one are left.
  EXPECT_EQ(chips.MechaChipList().size(), 3u);
  const auto fed = chips.GetWornChips(*machines.GetPetData(kBessie)).front();
  EXPECT_EQ(fed->lvl(), 2);

  // The machine has to be in the lineup, or its modules would not count in the battle.
  engine::Finish(machines.ReqBattleMecha({kBessie}), 0.1);
  Utils::UI::CloseAll();
  run.Start({.waves = false});
  // This is a lower bound, so other sources of the same bonus do not disturb the check.
  EXPECT_GE(ChooseSkillMgr::Instance().Bonus(fed->skills(0)),
            Utils::Game::GetPetChipBaseSkillValue(fed->skills(0), 2));
}

TEST_F(MachineScreens, TheLeastModulesAreFedFirstAndBetterOnesOnlyAfterAQuestion) {
  constexpr int32_t kBetterChip = 1000141;
  run.Grant({{kLeftChip, 2}, {kBetterChip, 1}});
  // Reads the list anew on each call, so later calls show which modules are left.
  const auto of_kind = [&](int32_t id) {
    StringList uids;
    for (const auto& chip : chips.MechaChipList())
      if (chip->cid() == id) uids.push_back(chip->uid());
    return uids;
  };
  const std::string raised = of_kind(kLeftChip).front();
  run.Change([&](localserver::CallContext& call) {
    auto& all = call.player.Change<localserver::Pieces<proto::inventory::MechaChip>>().all;
    // One point short of the maximum, so a single module is enough to fill it up.
    all[raised].set_exp(GetChipMaxNeedExp() - 1);
    // If modules were taken in the order of the list, the better one would go first.
    all[of_kind(kBetterChip).front()].set_lvl(2);  // it leads the list
  });
  // The change was made on the server, so the client has to fetch its modules again before the
  // screen opens.
  Await(chips.RpcAllMechaChip());
  Open("UIPetChipUnWearUp", Utils::UIParameter::MachineChip{kBessie, raised});
  Press("OnClickSelectAllBtn");
  Press("OnClickUpgradeBtn");
  // Nothing is fed before the question is answered: both modules are still there, and only
  // OnClickOk uses one up.
  EXPECT_EQ(of_kind(kLeftChip).size(), 2u) << "the other one fits a free slot";
  Press("OnClickOk");
  EXPECT_EQ(of_kind(kLeftChip).size(), 1u);
  EXPECT_EQ(of_kind(kBetterChip).size(), 1u);
  Close("UIEquipUpgradeTips");
  // The raised module is full now, so nothing can be chosen for it, although the better one is
  // still spare.
  Press("OnClickSelectAllBtn");
  EXPECT_THAT(Read("UITips"), HasSubstr("No more can be chosen."));
  Utils::UI::CloseAll();

  run.Grant({{kLeftChip, 1}});
  Open("UIPetChipUnWearUp", Utils::UIParameter::MachineChip{kBessie, of_kind(kLeftChip).back()});
  Press("OnClickSelectAllBtn");
  Press("OnClickUpgradeBtn");
  EXPECT_EQ(of_kind(kBetterChip).size(), 1u);
  Press("OnClickOk");
  EXPECT_EQ(of_kind(kBetterChip).size(), 0u);
}

// He is told of a failure, although the server has done it.
TEST_F(MachineScreens, FollowWhatWasDoneWithoutAnAnswer) {
  run.errors_expected = true;
  // Presses a button whose request reaches the server while the answer is lost, waits until the
  // client gives up, then lets answers through again and waits for the reread. Clearing the sent
  // requests lets a later Count see only new ones.
  const auto giveUp = [&](const char* button) {
    run.link->lose_answers = INT32_MAX;
    engine::Press(button);
    run.PlayerRun::Play(120);
    run.link->lose_answers = 0;
    run.PlayerRun::Play(45);  // all is read again
    run.link->sent.clear();
  };
  run.Grant({{kLeftChip, 3}});
  Open("UIPetChipUnWearUp", SampleChip(false));
  Press("OnClickSelectAllBtn");
  Press("OnClickUpgradeBtn");
  giveUp("OnClickOk");
  // Two of the three modules were fed to the third, although no answer said so.
  EXPECT_EQ(chips.MechaChipList().size(), 1u);
  EXPECT_THAT(Read("UIPetChipUnWearUp"), HasSubstr("No spare modules."));
  Press("OnClickUpgradeBtn");
  EXPECT_EQ(run.link->Count("rpc/rpc_mecha_chip_upgrade"), 0) << "with modules that are gone";
  Close("UIPetChipUnWearUp");

  run.Grant(*MachineStarUpPrice(kChomper, 0));
  Open("UIPetUnlock", Utils::UIParameter::Machine{kChomper});
  giveUp("OnClickGrow");
  // After the reread the machine is known to be unlocked, so its own page takes the place of the
  // unlock screen.
  EXPECT_TRUE(IsOpen("UIPetDetail") && !IsOpen("UIPetUnlock")) << "it is his";
  Close("UIPetDetail");

  Open("UIPetInfo");
  Press("OnClickBattleEditBtn");
  Press("UIPetInfo", "petList", 1);
  giveUp("OnClickBattleSaveBtn");
  // The choice is now compared with the lineup that was read again. They are equal, so there is
  // nothing to save.
  EXPECT_ANY_THROW(engine::Press("OnClickBattleSaveBtn")) << "it is saved";
  // Bessie takes the single place from Chomper, which makes the lineup differ again and the button
  // usable.
  Press("UIPetInfo", "petList", 0);
  giveUp("OnClickBattleSaveBtn");
  Press("OnClickBackGround");
  EXPECT_THAT(Read("UIPetInfo"), HasSubstr("Bessie")) << "the list shows the lineup that was saved";
}

}  // namespace
