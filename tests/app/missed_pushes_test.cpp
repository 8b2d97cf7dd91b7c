// What the server tells by itself is never lost, nor overwritten by an older answer: whenever the line breaks
// or records are being read, the client soon has the same records as after a new login.
#include "activity.pb.h"
#include "app/count_everything.h"
#include "consts.pb.h"
#include "data/activities/payback.h"
#include "data/activities/resident_awards.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_tasks.h"
#include "data/heroes/heroes.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/pets.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "data/shop/shop.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/tasks.h"
#include "framework/constants.h"
#include "guild.pb.h"
#include "inventory.pb.h"
#include "localserver/calls/social/recruits.h"
#include "localserver/limited_gifts.h"
#include "localserver/mail.h"
#include "localserver/season.h"
#include "mail.pb.h"
#include "shop.pb.h"
#include "tables/item_tables.h"
#include "ui/player_screens.h"

namespace {

using localserver::CallContext;
using namespace proto::consts;

constexpr int32_t kEquipment = 301101, kMachineChip = 1000002, kHero = 501002, kPet = 930001;

// The lambda deduces the owner class and the record type from the pointer to member, so an entry
// of kRecords names only the member. Each instance is a plain function without arguments, which is
// what that table stores.
template <auto Record>
std::string Text() {
  const auto text = []<class F, class M>(Held<M> F::* record) { return ToJson(*(Global<F>().*record)); };
  return text(Record);
}

// The item counts are appended to the wallet's own record, so a wrong count shows even where that
// record is equal. The text follows the order of ItemList.
std::string WalletText() {
  std::string text = engine::WriteRecord(*Global<Wallet>());
  for (const ItemModel& item : Global<Wallet>().ItemList())
    text += " " + std::to_string(item.Table->Id) + ":" + std::to_string(item.Count);
  return text;
}
// Only the uids are compared, sorted by the set. The order in which pieces arrived does not
// matter, and a difference inside a piece does not show.
std::string EquipmentText() {
  std::set<std::string> uids;
  for (const auto& [uid, piece] : Global<Equipment>().Equips.All()) uids.insert(uid);
  return testing::PrintToString(uids);
}
std::string ChipText() {
  std::set<std::string> uids;
  for (const auto& chip : Global<MechaChips>().MechaChipList()) uids.insert(chip->uid());
  return testing::PrintToString(uids);
}
// Works on a copy, so clearing the values leaves the client's held record as it was.
std::string TaskText() {
  proto::task::TaskInfo info = *Global<Tasks>().TaskInfo;
  for (auto& [type, group] : *info.mutable_common_tasks()->mutable_task_info()) group.clear_task_values();
  return ToJson(info);  // without the server's own counters
}

// Each code stands with the function that writes the record it tells of. The test uses both
// halves: ChangeAll must make the server push every code, and the texts are compared later. A new
// entry therefore also needs a change in ChangeAll that causes its push.
constexpr std::pair<GameNoticeCode, std::string (*)()> kRecords[] = {
    {WalletUpdate, WalletText},
    {EquipUpdate, EquipmentText},
    {TaskInfoUpdate, TaskText},
    {SevenDaysUpdate, Text<&SevenDayChallenge::SevenDaysInfo>},
    {NoviceSignUpdate, Text<&NoviceGifts::NewbieInfo>},
    {MailUpdate, Text<&Mailbox::EmailInfo>},
    {ActivityRecharge, Text<&ResidentAwards::ActivityRechargeAward>},
    {ActivityTask, Text<&ResidentAwards::ActivityTaskAward>},
    {PetUpdate, Text<&Pets::PetInfo>},
    {ActivityDiamondCost, Text<&ResidentAwards::ActivityDiamondCostAward>},
    {CoiledRecharge, Text<&RechargeRewards::CoiledRechargeData>},
    {NoviceMainline, Text<&Tasks::MainlineTaskInfo>},
    {RoleUpdate, Text<&Heroes::RoleInfo>},
    {SeasonPassUpdate, Text<&Passes::SeasonInfo>},
    {ShopUpdate, Text<&Shop::ShopInfo>},
    {LimitGiftUpdate, Text<&LimitedGifts::LimitGiftInfo>},
    {GrowTaskUpdate, Text<&Recruiter::GrowTaskInfo>},
    {PaybackUpdate, Text<&Payback::PayBackInfo>},
    {MechaChipChange, ChipText},
    {GuildTaskUpdate, Text<&GuildTasks::GuildTaskHallData>},
    {GuildBoss, Text<&GuildRaid::GuildBossData_New>},
    {GuildAuction, Text<&GuildMarket::GuildAuctionData>},
};

std::map<std::string, std::string> Records() {
  std::map<std::string, std::string> texts;
  for (const auto& [code, text] : kRecords) texts[GameNoticeCode_Name(code)] = text();
  return texts;
}

// Changes each of these records, and tells of it.
void ChangeAll(CallContext& call) {
  call.player.Change<proto::user::NoviceSign>().clear_begin_time();  // it begins again
  CountEach(call, 1);
  localserver::Grant(
      call, {{Const::DiamondID, 100}, {kEquipment, 1}, {kMachineChip, 1}, {kHero, 1}, {kPet, 1}}, "Test");
  // Comes after the grant of 100, which covers it, and leaves 60 diamonds more. The wallet thus
  // differs after each round, and a missed push cannot hide behind equal numbers.
  localserver::Spend(call, {{Const::DiamondID, 40}}, "Test");
  for (const auto* group : localserver::Groups())
    if (group->paid) group->paid(call, 4.99f);
  localserver::GrantSeasonExp(call, 1);
  localserver::OfferGiftsAfterLevel(call, false);
  localserver::SendMail(call, {.key = "Social_WelcomeMail"});
  localserver::Answer("rpc_guild_info", call);
}

using Happen = std::function<void()>;
void Frames(PlayerRun& run, int count) {
  for (int i = 0; i < count; ++i) run.app.Step(0.05);
}

// A way to let the server's change collide with trouble on the line. Each pass calls happen
// exactly once, and frames shifts the distance between the two events. The passes are plain
// function pointers, so their lambdas capture nothing and get all they need as arguments.
struct Moment {
  const char* name;
  void (*pass)(PlayerRun& run, int frames, const Happen& happen);
};
constexpr Moment kMoments[] = {
    {"the line is coming back",
     [](PlayerRun& run, int frames, const Happen& happen) {
       // The change falls into the reconnect: at once after the break for 0 frames, 0.55 seconds
       // after it for 11.
       run.link->CloseLines();
       Frames(run, frames);
       happen();
     }},
    {"the line is about to break",
     [](PlayerRun& run, int frames, const Happen& happen) {
       // With 0 frames the line closes before the app has made a single step after the change.
       happen();
       Frames(run, frames);
       run.link->CloseLines();
     }},
    {"the line breaks during a login",
     [](PlayerRun& run, int frames, const Happen& happen) {
       // The frames are counted from the moment the batch runs, so that they fall into the reading
       // of the records and not into the opening of the session.
       Utils::Game::VisitorLogin();
       while (!Global<LoginBatch>().Running()) Frames(run, 1);
       Frames(run, frames);
       run.link->CloseLines();
       happen();
     }},
    {"answers are lost",
     [](PlayerRun& run, int frames, const Happen& happen) {
       Global<LoginBatch>().Renew();
       Frames(run, frames);
       // The largest number, so that it does not matter how many answers are due in this one
       // frame.
       run.link->lose_answers = INT32_MAX;
       Frames(run, 1);
       run.link->lose_answers = 0;
       happen();
     }},
    {"the session has expired",  // so all calls wait for its renewal, and are answered at once
     [](PlayerRun& run, int frames, const Happen& happen) {
       run.session->connection().Session->AuthToken = "expired";
       Global<LoginBatch>().Renew();
       Frames(run, frames);
       happen();
     }},
};

TEST_F(PlayerScreens, NoPushIsMissedOrOverwritten) {
  // Frames of 0.05 seconds, so 0.6 seconds in all. Each of the five moments is tried with 0 to 11
  // frames, which makes 60 rounds on the same run.
  constexpr int kReadAgain = 12;  // frames in which all records are read
  OpenAllFunctions(run);
  run.Grant({{Const::DiamondID, 10'000}});
  run.Change(
      [](CallContext& call) { call.player.Change<localserver::RecruitState>().superior = "somebody"; });
  Await(Global<Guild>().RpcGuildCreate("Ladles", {1, 101}, {Const::GuildApplyType::Free, "Hi", "Soup"}));
  run.Login();
  std::set<int32_t> heard;
  run.session->Received.Add(Owner(run.ears), [&](const auto& push) { heard.insert(push.Code); });
  run.Change(ChangeAll);
  // Without this check the comparison below could pass for a record that ChangeAll never touches.
  for (const auto& [code, text] : kRecords) EXPECT_TRUE(heard.contains(code)) << GameNoticeCode_Name(code);

  // The server is changed directly, because run.Change would let another 0.2 seconds pass and blur
  // the chosen frame.
  auto& server = dynamic_cast<localserver::Server&>(*run.link->inner);
  const std::string user = run.session->connection().Account.User.Id;
  for (const Moment& moment : kMoments)
    for (int frames = 0; frames < kReadAgain; ++frames) {
      moment.pass(run, frames, [&] { server.Change(user, ChangeAll); });
      run.Play(3);
      // What the client holds after three seconds of recovery is noted before the login, which
      // reads everything anew and would hide a loss.
      const auto held = Records();
      run.Login();
      for (const auto& [name, text] : Records())
        EXPECT_EQ(held.at(name), text) << name << ", when " << moment.name << ", after frame " << frames;
    }
}

}  // namespace
