/*
 * Plays the mailbox from both ends: mails are sent on the server, then read, claimed and deleted
 * through UIEmail or by direct calls to Mailbox. What counts is then read from EmailInfo, the
 * Wallet and the screen. A new player already has the welcome mail with 50 diamonds and 500 gold,
 * so tests that count goods or mails claim it first or reckon with it. Mails are numbered in the
 * order of sending, the welcome mail being "1".
 */
#include "localserver/mail.h"

#include "app/days_run.h"
#include "data/core/ask.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "data/social/mailbox.h"
#include "mail.pb.h"
#include "ui/framework/item_common_prefab.h"

namespace {

using testing::Contains;
using testing::HasSubstr;

struct Mails : PlayerDays {
  void Send(IntMap attachments) {
    run->Change(
        [&](auto& call) { SendMail(call, {.key = "Social_WelcomeMail", .attachments = attachments}); });
  }
  void Press(const char* action) { Tap(*run, "UIEmail", action); }
  // In the order of the list, with the newest mail last.
  static std::vector<int32_t> States() {
    std::vector<int32_t> states;
    for (const auto& mail : Global<Mailbox>().EmailInfo->mails()) states.push_back(mail.state());
    return states;
  }
};

// OnClickBtn does two jobs in turn: on the opened mail it first claims, and once that is done it
// deletes.
TEST_F(Mails, TheWelcomeMailIsReadClaimedAndDeleted) {
  const int64_t diamonds = Global<Wallet>()->gem;
  EXPECT_TRUE(CheckRedDot(RedDotType::Email));
  Open("UIEmail");
  Press("OnClickEmailBtn");
  Press("OnClickBtn");
  EXPECT_EQ(Global<Wallet>()->gem, diamonds + 50);
  EXPECT_FALSE(CheckRedDot(RedDotType::Email));
  CloseAward(*run);
  Press("OnClickEmailBtn");
  Press("OnClickBtn");
  EXPECT_THAT(run->Texts("UIEmail"), Contains("No mail today."));
}

TEST_F(Mails, TheTextCanListTheAttachments) {
  run->Change([](auto& call) {
    SendMail(call, {.key = "Activity_DrawRankMail",
                    .args = {"{0}"},
                    .attachments = {{Const::DiamondID, 50}, {Const::GoldID, 500}}});
  });
  Open("UIEmail");
  Press("OnClickEmailBtn");
  EXPECT_THAT(run->Texts("UIEmail"), Contains(HasSubstr("Diamond*50+Gold*500")));
}

TEST_F(Mails, AClaimShowsWhatHasComeInPlaceOfAMysteryItem) {
  constexpr int32_t kMysteryGem = 292201;
  for (const StringList& claim :
       {StringList{"OnClickEmailBtn", "OnClickBtn"}, StringList{"OnClickReadAll"}}) {
    // Claims the welcome mail, and in the second round what is left of the first. Otherwise their
    // goods would join the award, and it would not hold exactly one item.
    engine::Finish(Global<Mailbox>().RpcReceiveEmaikAwardAll(), 0.1);
    run->Play(3);
    Utils::UI::CloseAll();
    run->Play(1);
    Send({{kMysteryGem, 1}});
    Open("UIEmail");
    for (const std::string& button : claim) Press(button.c_str());
    ASSERT_TRUE(Utils::UI::IsOpen("UIAward")) << claim.back();
    const auto shown = Utils::UI::FindUI("UIAward")->object().AllBelow<ItemCommonPrefab>(false);
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_NE(shown[0]->data->modelid, kMysteryGem) << claim.back();
  }
}

TEST_F(Mails, AListThatOvertakesTheNoticeOfANewMailHoldsItOnce) {
  // The client does not hear the server's notice, so the test can deliver it by hand after the
  // list already holds the mail.
  run->link->deaf = true;
  Send({{Const::GoldID, 7}});
  const size_t mails = States().size();
  const auto& newest = *Global<Mailbox>().EmailInfo->mails().rbegin();
  // Same uid as the newest mail, so the notice has to be matched with it and not appended.
  Global<Mailbox>().UpdateEmailInfo(R"({"uid":")" + newest.uid() + R"(","state":1})");
  EXPECT_EQ(States().size(), mails);
}

TEST_F(Mails, GoodsThatAreAddedToAnOpenedMailAreShown) {
  const auto leave = [&](const IntMap& goods) {
    run->Change([&](auto& call) { localserver::MailUnclaimed(call, goods); });
  };
  Await(Global<Mailbox>().RpcReceiveEmaikAwardAll());
  CloseAward(*run);
  leave({{Const::GoldID, 7}});
  const size_t mails = States().size();
  Open("UIEmail");
  Press("OnClickEmailBtn");
  Press("OnClickCloseBtn");
  // The mail has been opened but not claimed, so the server adds to it and sends no second one.
  // Opening it again must show both goods.
  leave({{Const::DiamondID, 5}});
  EXPECT_EQ(States().size(), mails);
  Press("OnClickEmailBtn");
  EXPECT_THAT(run->Texts("UIEmail"), testing::IsSupersetOf({"×7", "×5"}));
}

TEST_F(Mails, DeletingAllSparesWhatIsNewAndClaimingAllPaysOnce) {
  using namespace MailState;
  const int64_t gold = Global<Wallet>()->gold;
  Send({});
  Send({{Const::GoldID, 7}});
  EXPECT_EQ(States(), (std::vector<int32_t>{kUnclaimed, kUnread, kUnclaimed}));
  // Four calls under way together. The deletions come first and must spare the unclaimed mails and
  // the unread one. Mail 3 is then claimed twice but paid once: 500 + 7 = 507.
  Spawn(Global<Mailbox>().RpcDeleteEmail("1"));
  Spawn(Global<Mailbox>().RpcDeleteEmail());
  Spawn(Global<Mailbox>().RpcReceiveEmaikAwardAll());
  Spawn(Global<Mailbox>().RpcReceiveEmaikAward("3"));
  run->Play(1);
  EXPECT_EQ(States(), (std::vector<int32_t>{kClaimed, kUnread, kClaimed}));
  EXPECT_EQ(Global<Wallet>()->gold, gold + 507);
  // Reading mail 2 is what allows it to be deleted with the others.
  engine::Finish(Global<Mailbox>().RpcCheckEmailContent("2"), 0.1);
  engine::Finish(Global<Mailbox>().RpcDeleteEmail(), 0.1);
  EXPECT_TRUE(States().empty());
}

TEST_F(Mails, AreListedInTheLanguageAskedForUntilTheyExpire) {
  Visit(29);
  const auto list = engine::Finish(AskText({"rpc_get_mail_info", TextMap{{"lang", "2"}}}), 0.1);
  EXPECT_THAT(list.value(), HasSubstr("歡迎"));
  Visit(31);
  EXPECT_TRUE(Global<Mailbox>().EmailInfo.Loaded());
  const auto mails = Global<Mailbox>().EmailInfo->mails();
  for (const auto& mail : mails) EXPECT_NE(mail.mail_id(), "Social_WelcomeMail");

  // Reads the server's saved player, because the client's list already leaves out a mail that has
  // expired.
  const auto kept = [&] {
    const std::string player = engine::ReadFile(folder.path + "/server/player-10000001.json").value();
    return player.find("Social_WelcomeMail") != player.npos;
  };
  EXPECT_TRUE(kept()) << "that date may be wrong";
  // One leap of the clock merely hid the mail. It may leave the file in the course of these days,
  // with a login on each.
  for (int day = 0; day < 32; ++day) {
    run->app.PassBy(86'400);
    run->Login();
  }
  EXPECT_FALSE(kept());
}

}  // namespace
