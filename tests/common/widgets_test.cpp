// The shared widgets, each made from its template and used as a player would.
#include "../ui/player_screens.h"
#include "data/player/wallet.h"
#include "engine/assets/resources.h"
#include "engine/ui/toggle.h"
#include "framework/constants.h"
#include "guild.pb.h"
#include "tables/hero_tables.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/draw.h"
#include "ui/widgets/equip_obj.h"
#include "ui/widgets/growth_button.h"
#include "ui/widgets/member_slots.h"
#include "ui/widgets/milestone_bar.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/portraits.h"
#include "ui/widgets/stars.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"
#include "ui/widgets/void_shop_cost.h"

namespace {

using engine::Press;
using Utils::UI::IsOpen;

// Plays the part of a server that takes one second, which gives the tests time to act while a
// request is pending.
Task<bool> AnswerLater(bool answer) {
  co_await Delay(1);
  co_return answer;
}

struct SharedWidgets : PlayerScreens {
  Owner owner = App::Current().Lifetime();
  // The callbacks append here, so one comparison checks what was called, how often and in which
  // order.
  std::string heard;

  // The template is looked up by the short name of the class, so a widget can be made here only if
  // its file under ui/common carries that name.
  template <class C>
  C& Make() {
    const auto prefab = App::State<engine::Resources>().Get("ui/common/" + engine::ShortName(typeid(C)));
    return prefab.New(&App::State<engine::Scene>().interface()).template Get<C>();
  }
  Action<> Note(const char* text) {
    return {owner, [this, text] { heard += text; }};
  }
  Action<int32_t> NoteId() {
    return {owner, [this](int32_t id) { heard += std::to_string(id); }};
  }
  // 0.6 seconds is shorter than the second AnswerLater takes, so two taps in a row fall into one
  // pending request.
  void Tap(Object& widget) {
    Press(widget);
    run.Play(0.6);
  }
};

TEST_F(SharedWidgets, TabsReportChangesOnlyAndLockedOnesStayDark) {
  auto& tabs = Make<Tabs>();
  tabs.SetTabs({{1, "Tips_Sure"}, {2, "Tips_Sure"}, {3, "Tips_Sure", {}, RedDotRule::Function::Patrol}},
               NoteId(), 2);
  // 2 is both the tab chosen at the start and the first one tapped, yet it is heard once. 1 is a
  // change, and 3 is locked, which leaves "21" with tab 1 still chosen.
  for (int32_t id : {2, 1, 3}) Tap(tabs.Item(id)->object());
  EXPECT_EQ(heard, "21");
  EXPECT_EQ(tabs.Get<engine::ToggleGroup>().Chosen(), &tabs.Item(1)->Get<engine::Toggle>());
}

TEST_F(SharedWidgets, ACostFollowsTheBagAndTellsWhatItIs) {
  auto& cost = Make<CostMaterialCommon>();
  run.Grant({{Const::GoldID, 15'000}});
  cost.SetData(Const::GoldID, 20'000);
  // 15,000 of 20,000 is too little, so the owned amount is red.
  EXPECT_EQ(cost.costNum->text, "<color=#ff0000>15K</color>/20K");
  // No second SetData: the text has to follow the bag by itself. The sum is 23,456, shown as
  // 23.4K, so it is cut and not rounded up to 23.5K.
  run.Grant({{Const::GoldID, 8'456}});
  EXPECT_EQ(cost.costNum->text, "<color=#ffffff>23.4K</color>/20K");
  Tap(cost.costIcon->object());
  EXPECT_TRUE(IsOpen("UICommonInfo"));
}

TEST_F(SharedWidgets, AGrowthButtonSendsOnceAndOnlyWhatCanBePaid) {
  auto& grow = Make<GrowthButton>();
  const auto send = [this] {
    heard += "sent ";
    return AnswerLater(true);
  };
  // Without a price there is nothing to pay, and the tap must not send anything.
  grow.Set({.price = std::nullopt, .send = send});
  Tap(grow.button->object());
  // Now there is a price but no gold: the tap opens the window for the shortage and again sends
  // nothing.
  grow.Set({.price = Price{{Const::GoldID, 5}}, .send = send, .done = Note("done")});
  Tap(grow.button->object());
  EXPECT_TRUE(IsOpen("UIMaterialDeficiency"));
  Utils::UI::CloseAll();
  run.Grant({{Const::GoldID, 5}});
  Tap(grow.button->object());
  // Comes 0.6 seconds after the first tap, while the answer is still on its way, and must not send
  // again. By the end of this tap 1.2 seconds have passed, so "done" has been heard.
  Tap(grow.button->object());
  EXPECT_EQ(heard, "sent done");
}

TEST_F(SharedWidgets, ChestsAreClaimedWhenReachedAndElseShowTheirContents) {
  auto& bar = Make<MilestoneBar>();
  const IntMap gold{{Const::GoldID, 5}};
  // Each chest has its id, its goal, the progress so far, whether it was claimed, and its
  // contents.
  bar.Show({{1, 10, 60, true, gold}, {2, 20, 60, false, gold}, {3, 100, 60, false, gold}}, NoteId());
  // The chests stand at equal distances whatever their goals. 60 lies past two of them and halfway
  // from 20 to 100, so the bar shows 2.5 of 3 parts.
  EXPECT_FLOAT_EQ(bar.slider->Value(), 2.5f / 3);
  // The first is already claimed and the third not reached, so only the second may get as far as
  // the callback.
  for (auto& box : bar.boxes->children()) Tap(*box);
  EXPECT_EQ(heard, "2");
  EXPECT_TRUE(IsOpen("UICommonInfo"));
}

TEST_F(SharedWidgets, TasksAreSortedAndMoveDownOnceClaimed) {
  auto& list = Make<TaskList>();
  std::vector<TaskLook> tasks{
      {.id = 1, .state = ClaimState::Claimed}, {.id = 2}, {.id = 3, .state = ClaimState::Claimable}};
  // The state changes at once but the answer comes a second later. The list reads tasks through
  // rows, so it sees the new state when it asks again. Ids start at 1, hence the index id - 1.
  const auto claim = [&](int32_t id) {
    tasks[size_t(id - 1)].state = ClaimState::Claimed;
    return AnswerLater(true);
  };
  const auto order = [&] {
    std::string ids;
    for (int i = 0; i < list.list->Count(); ++i)
      ids += std::to_string(list.list->Item<TaskRowModel>(i).look.id);
    return ids;
  };
  list.Init({.rows = [&] { return tasks; }, .claim = claim});
  run.Play(0.2);
  // What can be claimed comes first, then what is open, then what is claimed.
  EXPECT_EQ(order(), "321");
  engine::PressBelow(*list.list->CellOf(0), "OnClickTask");
  // Long enough for the answer and for the row to move. 3 now ranks as claimed, and among equals
  // the order is by id: 2, then 1 and 3.
  run.Play(2);
  EXPECT_EQ(order(), "213");
}

TEST_F(SharedWidgets, AFingerThatGoesOnClaimingIsNotLedAway) {
  auto& list = Make<TaskList>();
  std::vector<TaskLook> tasks{{.id = 1, .state = ClaimState::Claimable}, {.id = 2, .jump = 1}};
  int away = 0;
  list.Init({.rows = [&] { return tasks; },
             .claim =
                 [&](int32_t) {
                   tasks[0].state = ClaimState::Claimed;
                   return AnswerLater(true);
                 },
             .go = {owner, [&](TaskLook) { ++away; }}});
  // The first press claims, and its answer arrives a second later. The next four fall on task 2,
  // which has moved up, but follow too closely to be meant for it. Only the last, after a rest of
  // 0.9 seconds, may lead away.
  for (double pause : {0.2, 1.3, 0.6, 0.6, 0.6, 0.9}) {
    run.Play(pause);
    engine::PressBelow(*list.list->CellOf(0), "OnClickTask");
  }
  EXPECT_EQ(away, 1);
}

TEST_F(SharedWidgets, ADrawKeepsItsRewardBackUntilTheAnimationEnds) {
  const auto animate = []() -> Task<> { co_await Delay(2); };
  Task<bool> draw = PlayDraw(owner, {.ask = [] { return AnswerLater(true); }, .animate = animate});
  // The reward arrives while the draw is running, so its window has to be held back.
  run.Change([](auto& call) { GrantAward(call, {{Const::GoldID, 5}}, "Test"); });
  run.Play(2);
  // Two seconds in, the answer is there but the animation is not over. At four seconds it is, and
  // the lock is released with the reward shown.
  EXPECT_TRUE(ClickLock::Held() && !IsOpen("UIAward"));
  run.Play(2);
  EXPECT_TRUE(!ClickLock::Held() && IsOpen("UIAward") && !draw.Done());
  // The draw counts as done only when the player has closed the reward.
  Utils::UI::CloseAll();
  EXPECT_TRUE(engine::Finish(draw));

  // A refused draw ends as false and must release the lock as well, or no button would react any
  // more.
  EXPECT_FALSE(engine::Finish(PlayDraw(owner, {.ask = [] { return AnswerLater(false); }})));
  EXPECT_FALSE(ClickLock::Held());
}

TEST_F(SharedWidgets, ThePickerStaysWithinTheAllowanceAndThePurse) {
  auto& picker = Make<VoidShopCost>();
  // 25 pays for two at a price of 10, although three are still allowed. Allowance and purse thus
  // set different limits.
  run.Grant({{229001, 25}});
  const auto buy = [this](int32_t count) {
    heard += std::to_string(count);
    return AnswerLater(true);
  };
  picker.Open({.goods = Const::GoldID,
               .currency = 229001,
               .price = 10,
               .left = 3,
               .limit = 5,
               .buy = buy,
               .updatePage = Note("!")});
  // The count starts at 1 and cannot go lower, and "most" goes to the 3 that are left. Buying at
  // 30 fails with a purse of 25; one less costs 20 and goes through. The text counts down what
  // would remain: 3 - 1 = 2 of 5.
  const std::pair<const char*, const char*> steps[] = {
      {"OnReduceBtn", "1 10 Left: 2/5"}, {"OnMostBtn", "3 30 Left: 0/5"},   {"OnAddBtn", "3 30 Left: 0/5"},
      {"OnCostBtn", "3 30 Left: 0/5"},   {"OnReduceBtn", "2 20 Left: 1/5"}, {"OnCostBtn", "2 20 Left: 1/5"}};
  for (auto& [handler, shown] : steps) {
    Press(handler);
    run.Play(2);
    EXPECT_EQ(picker.numTxt->text + " " + picker.price->text + " " + picker.limitTimes->text, shown)
        << handler;
  }
  // Only the affordable count reached buy, the page was updated after it, and the picker closed
  // itself.
  EXPECT_EQ(heard, "2!");
  EXPECT_FALSE(picker.object().Active());
}

TEST_F(SharedWidgets, AFigureThatArrivesLateIsDropped) {
  auto& holder = Make<ModelHolder>();
  auto first = holder.LoadRolePortraitASync(Utils::Table::Load<DRRole>(501001));
  // Started while the first is still loading, so it takes the first one's place: that load has to
  // report false and leave no figure behind.
  auto second = holder.LoadRolePortraitASync(Utils::Table::Load<DRRole>(501002));
  EXPECT_FALSE(engine::Finish(first));
  EXPECT_TRUE(engine::Finish(second));
  EXPECT_EQ(holder.object().children().size(), 1u);
  // With nothing to load the answer is false as well.
  EXPECT_FALSE(engine::Finish(holder.LoadWeaponRolePortraitSync({})));
}

TEST_F(SharedWidgets, AnAvatarThatArrivesLateIsDropped) {
  auto& face = Object::New("Face", &App::State<engine::Scene>().interface()).Add<engine::Image>();
  const std::string url = "file://" + engine::ContentPath("remote/CDNImage/LoadingImage/LoadingBG1.png");
  Utils::Game::DownloadAvatar(face, url);
  Utils::Game::SetRoleIcon(face, 501001, 0);  // the cell shows another player by now
  run.Play(1);
  // The download was asked for first but would finish last. Setting the icon has to make it void.
  EXPECT_NE(face.sprite.name, "Avatar/" + url);
  // The same address with nothing set afterwards does arrive, so the check above did not pass
  // merely because the picture could not be loaded.
  Utils::Game::DownloadAvatar(face, url);
  run.Play(1);
  EXPECT_EQ(face.sprite.name, "Avatar/" + url);
}

TEST_F(SharedWidgets, PassiveStarsComeInTiers) {
  auto& row = Make<PassiveStar>();
  // A tier has five stars, and the next one starts again from the first in another colour: 6 is
  // one violet star, 10 is five.
  const std::tuple<int32_t, int64_t, const char*> cases[] = {
      {0, 0, "star"}, {5, 5, "star"}, {6, 1, "star_violet"}, {10, 5, "star_violet"}};
  for (auto& [stars, lit, picture] : cases) {
    row.SetStar(stars);
    EXPECT_EQ(std::ranges::count_if(row.frontStars, [](auto& s) { return s->object().Active(); }), lit);
    EXPECT_EQ(row.frontStars[0]->sprite.name, picture);
  }
  // Above ten there are no single stars: one root is switched off and the other on.
  row.SetStar(11);
  EXPECT_TRUE(row.fullStarRoot->Active() && !row.normalStarRoot->Active());
}

TEST_F(SharedWidgets, AMembersPiecesDoNotStayForTheNextMember) {
  auto& slots = Make<UIUpdateEquipSlot>();
  // Two pieces are in use, but only the first leads to an EquipObj; the cid 7 must leave its slot
  // empty.
  slots.UpdateData(FromJson<proto::guild::GuildMemberDetailInfo>(
      R"({"equips":{"1":{"cid":301104,"lvl":1,"use":1},"2":{"cid":7,"use":1}}})"));
  EXPECT_EQ(slots.object().AllBelow<EquipObj>().size(), 1u);
  // A member without equipment has to clear what the one before left in the slots.
  slots.UpdateData({});
  EXPECT_TRUE(slots.object().AllBelow<EquipObj>().empty());
}

}  // namespace
