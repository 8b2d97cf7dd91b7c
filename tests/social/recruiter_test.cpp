/*
 * Plays the recruiter screen, the invitation reward, the city ranking and the game club in a
 * running game, and checks screen texts, red dots and refusals. Calls take two routes: Tap presses
 * a button, so the screen takes part, while RefusalOf sends a call past the screen and yields the
 * name of the refusal. Global data change with the player in run, so a code wanted later is copied
 * out first. Tests on Recruiting begin with the screen open, those on PlayerDays do not.
 */
#include "data/social/recruiter.h"

#include "app/days_run.h"
#include "battle/battle_run.h"
#include "data/player/red_dots.h"
#include "data/social/invitations.h"
#include "data/social/mailbox.h"
#include "engine/host/device.h"
#include "engine/ui/input_field.h"
#include "framework/enumerations/constants.h"
#include "framework/enumerations/shop.h"
#include "localserver/tasks.h"
#include "mail.pb.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "tables/task_tables.h"
#include "task.pb.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"

namespace {

using namespace proto::task;
using testing::Contains;
using Page = Const::TableDefine::GameRecruiterType;

constexpr char kScreen[] = "UIGameRecruiter";

struct Recruiting : PlayerDays {
  Recruiting() { Begin(); }
  void Begin() {
    // The last level at which he may still enter a code.
    SetLevelNow(*run, Const::GetTableConst(Const::TableDefine::ConstType::CloseInvitationCodeLevel));
    WinLevel(*run, 1);  // brings the mail with a code
    Open(kScreen);
  }
  // The screen must be open, since what FindUI returns is dereferenced at once. Each call searches
  // anew, so reopening the screen leaves no stale reference.
  static Object& Screen() { return Utils::UI::FindUI(kScreen)->object(); }
  void Show(Page page) {
    Screen().FindBelow<Tabs>()->Select(int32_t(page));
    run->Play(1);
  }
  void Bind(const std::string& code) {
    Show(Page::Grow);
    Screen().FindBelow<engine::InputField>()->SetText(code);
    Tap(*run, kScreen, "OnClickBlindBtn");
  }
  // The code goes into the JSON unescaped, so it must hold no quote or backslash.
  static std::string Refusal(const std::string& code) {
    return RefusalOf({"rpc_recruit_bind_code", R"({"id":1,"code":")" + code + "\"}"});
  }
  // The code stands on a line of its own.
  static std::string CodeFromMail() {
    const auto mail = engine::Finish(Global<Mailbox>().RpcCheckEmailContent("2"), 0.1);
    return std::string(engine::Split(mail->content(), '\n').at(2));
  }
  // Presses the first row for as long as it can be claimed.
  template <class List>
  void ClaimAll(const Held<List>& tasks) {
    // A tap that claims nothing would leave the count above 0 for good, so a recorded failure also
    // ends the loop.
    while (std::ranges::count(tasks->nodes(), TaskFinished, &TaskNode::state) > 0 && !HasFailure()) {
      Tap(*run, kScreen, "OnClickTask");
      CloseAward(*run);
    }
    // Leaving the loop only proves that no row is finished; a task still in progress shows up
    // here.
    for (const TaskNode& node : tasks->nodes()) EXPECT_EQ(node.state(), TaskReceived) << node.id();
    EXPECT_FALSE(tasks->nodes().empty());
  }
};

TEST_F(Recruiting, TheFirstVisitShowsTheCodeAndPaysForSharingOnce) {
  const std::string code = Global<Recruiter>().GameRecruitInfo->code();
  EXPECT_THAT(run->Texts(kScreen), Contains(code));
  // Only the client's copy loses the code. The button must still deliver it, so it cannot rely on
  // this field alone.
  Global<Recruiter>().GameRecruitInfo.Change(
      [](auto& info) { info.clear_code(); });  // its request has failed
  Tap(*run, kScreen, "OnCopeID");
  EXPECT_EQ(App::State<engine::Device>().Clipboard(), code);
  Tap(*run, kScreen, "OnClickShareBtn");
  EXPECT_THAT(App::State<engine::Device>().Clipboard(), testing::EndsWith(code));
  const int64_t diamonds = Owned(Const::DiamondID);
  Tap(*run, kScreen, "OnClickReceiveReward");
  EXPECT_EQ(Owned(Const::DiamondID), diamonds + 30);
  EXPECT_EQ(RefusalOf({"rpc_recruit_guide_award", R"({"id":3})"}), "AlreadyRecieved");
  EXPECT_EQ(RefusalOf({"rpc_recruit_guide_award", R"({"id":1})"}), "BadInput");
  CloseAward(*run);
  // The Grow page has a reward of its own; only after that is taken does the dot of the whole
  // entry go out.
  EXPECT_TRUE(CheckRedDot(RedDotType::GameRecruiter, int32_t(Page::Grow)));
  Show(Page::Grow);
  Tap(*run, kScreen, "OnClickReceiveReward");
  EXPECT_FALSE(CheckRedDot(RedDotType::GameRecruiter));
}

TEST_F(PlayerDays, TheRecruiterHasARedDotAsSoonAsItOpens) {
  EXPECT_FALSE(CheckRedDot(RedDotType::GameRecruiter));
  OpenAllFunctions(*run);
  run->Play(1);
  EXPECT_TRUE(CheckRedDot(RedDotType::GameRecruiter));
}

TEST_F(Recruiting, FriendsWhoJoinOvernightStandInTheOpenList) {
  Show(Page::List);
  const size_t before = run->Texts(kScreen).size();
  run->app.PassBy(86'400);
  run->Play(5);
  EXPECT_GT(run->Texts(kScreen).size(), before);
  EXPECT_EQ(Screen().FindBelow<Tabs>()->Current(), int32_t(Page::List));
}

TEST_F(Recruiting, ACodeFromTheMailOpensGrowthTasksThatCanAllBeFinished) {
  Bind("");
  EXPECT_THAT(run->Texts("UITips"), Contains("There is no such invitation code."));
  EXPECT_EQ(Refusal("nobody"), "InvalidRecruitCode");
  EXPECT_EQ(Refusal(Global<Recruiter>().GameRecruitInfo->code()), "NotBindSelfCode");
  Bind(CodeFromMail());
  CloseAward(*run);
  EXPECT_EQ(Refusal(CodeFromMail()), "AlreadyRecruitCode");
  EXPECT_THAT(run->Texts(kScreen), Contains("Go"));

  // Each Growth row gives its own Require as the amount for its MainType, so every task of the
  // table should reach its goal.
  for (const DRTask* task : Utils::Table::Group(&DRTask::Type, int32_t(Growth)))
    run->Change([&](auto& call) { RaiseTasks(call, TaskMainType(task->MainType), task->Require); });
  for (const TaskNode& node : Global<Recruiter>().GrowTaskInfo->nodes())
    EXPECT_EQ(node.state(), TaskFinished) << node.id() << ": he hears of it while he plays";
  Visit(1);
  Open(kScreen);
  Show(Page::Grow);
  ClaimAll(Global<Recruiter>().GrowTaskInfo);
}

TEST_F(Recruiting, AFriendWhoPlaysOnHisOwnDeviceCanUseTheCode) {
  const std::string code = Global<Recruiter>().GameRecruitInfo->code();
  // The old run must end first: an assignment alone would build the new one while the old still
  // lives.
  run.reset();
  const DataFolder his;
  run = std::make_unique<PlayerRun>(his.path, kMidnight + 50'000);
  LoadContent();
  run->Login();
  Begin();
  EXPECT_NE(Global<Recruiter>().GameRecruitInfo->code(), code);
  // The wide space before the code is no ASCII blank, and yet it must not spoil the code.
  EXPECT_EQ(Refusal("　" + code), "");
  // The folder dies at the end of this body, but run belongs to the fixture and would outlive it.
  run.reset();
}

TEST_F(Recruiting, RecruitsComeWithTheDaysAndFinishAllRecruitTasks) {
  EXPECT_EQ(RefusalOf({"rpc_recruit_task_award", R"({"id":1})"}), "PreNotFinish");
  EXPECT_EQ(RefusalOf({"rpc_invite_week_received", 1}), "PreNotFinish");
  Visit(1);
  // A reference into the table row, so each assignment moves the goal. One friend has come by now:
  // a goal of 2 is missed, a goal of 1 is met.
  int32_t& friends = BattleRun::Edit<DRInvite>(1).count;
  friends = 2;
  EXPECT_FALSE(CheckRedDot(RedDotType::GameInviteReward));
  EXPECT_EQ(RefusalOf({"rpc_invite_week_received", 1}), "PreNotFinish");
  friends = 1;
  EXPECT_TRUE(CheckRedDot(RedDotType::GameInviteReward));
  Open("UIShareSDK");
  Tap(*run, "UIShareSDK", "OnClickIconBtn");
  CloseAward(*run);
  EXPECT_FALSE(CheckRedDot(RedDotType::GameInviteReward));

  Visit(30);
  EXPECT_TRUE(CheckRedDot(RedDotType::GameRecruiter, int32_t(Page::Task))) << "before the screen opens";
  Open(kScreen);
  Show(Page::List);
  EXPECT_THAT(run->Texts(kScreen), Contains("Friends: 15"));
  const auto dot = [](Page page) { return Screen().FindBelow<Tabs>()->Item(int32_t(page))->dot; };
  EXPECT_TRUE(dot(Page::Task)->Shown());
  EXPECT_FALSE(dot(Page::List)->Shown());
  Show(Page::Task);
  ClaimAll(Global<Recruiter>().RecruitTaskInfo);
  EXPECT_FALSE(dot(Page::Task)->Shown());
}

TEST_F(PlayerDays, ARankingIsKeptAsWhatItsAnswerSays) {
  auto& invitations = Global<Invitations>();
  // Both answers come to a request for kCityRanking. Type 1 fills provincesRank with one row; type
  // 3 must change neither that row nor the type of cityRank. So the type in the answer, not the
  // one asked for, picks the place.
  for (const auto* body : {R"({"type":1,"data":[{"name":"North"}]})", R"({"type":3})"}) {
    run->link->refuse["rpc/rpc_city_rank"] = {gameserver::Reply::Done, body};
    engine::Finish(invitations.RpcCityRank(kCityRanking), 0.1);
    EXPECT_EQ(invitations.provincesRank->data_size(), 1);
    EXPECT_NE(invitations.cityRank->type(), 3);
  }
}

TEST_F(PlayerDays, TheGameClubPaysWhatItsHostHasReportedOnce) {
  auto& invitations = Global<Invitations>();
  EXPECT_EQ(RefusalOf({"rpc_game_center_new_award", R"({"tableID":1})"}), "PreNotFinish");
  run->Change([](auto& call) {
    call.player.template Change<proto::sdk::ReqGameCenterData>() = FromJson<proto::sdk::ReqGameCenterData>(
        R"({"newdata":{"LikeCount":1},"signdata":{"day":1},"taskdata":{"tasks":[{"tableID":1,"progress":1}]}})");
  });
  engine::Finish(invitations.RpcGameCenterData(), 0.1);
  const struct {
    const char* call;
    RedDotType dot;
    Task<bool> (Invitations::*claim)(int32_t);
  } cases[] = {
      {"rpc/rpc_game_center_new_award", RedDotType::GameCenterNew,
       &Invitations::RpcGameCenterNewReceiveReward},
      {"rpc/rpc_game_center_sign_award", RedDotType::GameCenterSign,
       &Invitations::RpcGameCenterSignReceiveReward},
      {"rpc/rpc_game_center_task_award", RedDotType::GameCenterTask,
       &Invitations::RpcGameCenterTaskReceiveReward},
  };
  for (const auto& [call, dot, claim] : cases) {
    // An answer of Done without any reward must not count as a claim: the dot stays lit, and once
    // the entry is erased the same claim succeeds a single time.
    run->link->refuse[call] = {gameserver::Reply::Done, "{}"};
    EXPECT_FALSE(engine::Finish((invitations.*claim)(1), 0.1)) << "nothing was paid";
    run->link->refuse.erase(call);
    EXPECT_TRUE(CheckRedDot(dot) && CheckRedDot(RedDotType::GameCenter));
    EXPECT_TRUE(engine::Finish((invitations.*claim)(1), 0.1));
    // The common dot is left out here, as the later cases may still light it.
    EXPECT_FALSE(CheckRedDot(dot));
    EXPECT_FALSE(engine::Finish((invitations.*claim)(1), 0.1));
  }
}

}  // namespace
