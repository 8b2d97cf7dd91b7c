/*
 * Routes the notifications of the server to the records they change. A constant table pairs a code
 * with the form of its content and a function that takes one message. BindReceivedNotification
 * finds the row, has PushMessages cut the content by that form, and gives the pieces to the
 * function in turn. A code without a row is only logged.
 */
#include "app/hub/push_table.h"

#include "activity.pb.h"
#include "app/hub/login_batch.h"
#include "consts.pb.h"
#include "data/activities/payback.h"
#include "data/activities/resident_awards.h"
#include "data/core/into.h"
#include "data/equipment/equipment.h"
#include "data/guild/guild_market.h"
#include "data/guild/guild_raid.h"
#include "data/guild/guild_tasks.h"
#include "data/heroes/heroes.h"
#include "data/machines/mecha_chips.h"
#include "data/machines/pets.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "data/shop/shop.h"
#include "data/social/invitations.h"
#include "data/social/mailbox.h"
#include "data/social/recruiter.h"
#include "data/social/rolling_notices.h"
#include "data/tasks/novice_gifts.h"
#include "data/tasks/seven_day_challenge.h"
#include "data/tasks/tasks.h"
#include "guild.pb.h"
#include "protocol/flat_json.h"
#include "sdk.pb.h"
#include "shop.pb.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/debugger.h"

namespace {

using namespace proto::consts;
using Text = const std::string&;

struct PushRow {
  GameNoticeCode code;
  PushForm form;
  // A plain function pointer keeps the table constexpr, so a lambda used here cannot capture
  // anything and has to reach its target through Global.
  void (*take)(const std::string& message);
};
// The search stops at the first match, so a second row with the same code would not be reached.
// Several rows fill the very records that the login loads fill, for example ShopInfo and
// SeasonInfo. AccountUpdate differs: it ignores the message and has the account read again.
constexpr PushRow kPushes[] = {
    {WalletUpdate, PushForm::Whole, Into<&Wallet::updateWallet>},
    {AccountUpdate, PushForm::Whole, [](Text) { Global<LoginBatch>().ReadAccount(); }},
    {EquipUpdate, PushForm::Whole, Into<&Equipment::updateEquip>},
    {RewardNotice, PushForm::Whole, Into<&Rewards::RewardNotice>},
    {TaskInfoUpdate, PushForm::Members, Into<&Tasks::UpdateTask>},
    {SevenDaysUpdate, PushForm::Members, Into<&SevenDayChallenge::UpdateSevenDays>},
    {NoviceSignUpdate, PushForm::Members, Into<&NoviceGifts::NewbieInfo>},
    {MailUpdate, PushForm::Members, Into<&Mailbox::UpdateEmailInfo>},
    {ActivityRecharge, PushForm::Members, Into<&ResidentAwards::ActivityRechargeAward>},
    {ActivityTask, PushForm::Members, Into<&ResidentAwards::ActivityTaskAward>},
    {PetUpdate, PushForm::Whole, Into<&Pets::UpdatePetInfo>},
    {ActivityDiamondCost, PushForm::Members, Into<&ResidentAwards::ActivityDiamondCostAward>},
    {CoiledRecharge, PushForm::Members, Into<&RechargeRewards::CoiledRechargeData>},
    {NoviceMainline, PushForm::Members, Into<&Tasks::UpdateMainline>},
    {RoleUpdate, PushForm::Whole, Into<&Heroes::UpdateRoleInfo>},
    {SeasonPassUpdate, PushForm::Members, Into<&Passes::SeasonInfo>},
    {ShopUpdate, PushForm::Members, Into<&Shop::ShopInfo>},
    {LimitGiftUpdate, PushForm::Members, Into<&LimitedGifts::LimitGiftInfo>},
    {RollNotice, PushForm::Whole, Into<&RollingNotices::UpdateRollingNotice>},
    {GrowTaskUpdate, PushForm::Whole, Into<&Recruiter::UpdateGrowTask>},
    {RecruitTaskUpdate, PushForm::Whole, Into<&Recruiter::UpdateRecruitTask>},
    {InviteData, PushForm::Whole, Into<&Invitations::Invite>},
    {GuildTaskUpdate, PushForm::First, Into<&GuildTasks::UpdateGuildTaskData>},
    {GuildExchange, PushForm::First, Into<&GuildMarket::UodateGuildShopExchangeData>},
    {GuildBoss, PushForm::First, Into<&GuildRaid::UpdateGuildBossData>},
    {GuildAuction, PushForm::First, Into<&GuildMarket::UpdateAuctionData>},
    {PaybackUpdate, PushForm::Content, Into<&Payback::UpdatePayback>},
    {MechaChipChange, PushForm::Whole, Into<&MechaChips::UodateMechaChipData>},
};

}  // namespace

void BindReceivedNotification(const gameserver::Notification& notification) {
  const std::string& content = notification.Content;
  for (auto& row : kPushes)
    if (row.code == notification.Code) {
      // The name is built from the enum, for example "push ShopUpdate". It is held in a local
      // because Guard receives only a pointer to its text.
      const std::string where = "push " + GameNoticeCode_Name(row.code);
      Guard(where.c_str(), [&] {
        // One notification can yield several messages, taken in their order. If one of them
        // throws, the loop is left and the rest of this notification is not taken.
        for (auto& message : PushMessages(row.form, content)) row.take(message);
      });
      // Leaves after the first matching row, whatever came of it, so the log line below is reached
      // only by codes that the table does not list. A return inside the lambda would end only the
      // lambda.
      return;
    }
  Utils::Debugger::Log(std::to_string(notification.Code) + "   " + content);
}
