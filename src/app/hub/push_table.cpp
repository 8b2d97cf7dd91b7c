#include "app/hub/push_table.h"

#include "activity.pb.h"
#include "app/hub/into.h"
#include "app/hub/login_batch.h"
#include "app/hub/rolling_notices.h"
#include "consts.pb.h"
#include "data/equipment.h"
#include "data/heroes.h"
#include "data/invitations.h"
#include "data/limited_gifts.h"
#include "data/mailbox.h"
#include "data/mecha_chips.h"
#include "data/passes.h"
#include "data/payback.h"
#include "data/pets.h"
#include "data/recharge_rewards.h"
#include "data/resident_awards.h"
#include "data/rewards.h"
#include "data/seven_day_challenge.h"
#include "data/shop.h"
#include "data/sign_ins.h"
#include "data/tasks.h"
#include "data/wallet.h"
#include "inventory.pb.h"
#include "mail.pb.h"
#include "protocol/flat_json.h"
#include "sdk.pb.h"
#include "shop.pb.h"
#include "task.pb.h"
#include "user.pb.h"
#include "util/debugger.h"

namespace {

using namespace proto::consts;
using Text = const std::string&;

void TakeSevenDays(Text json) {
  auto& held = Global<SevenDayChallenge>().SevenDaysInfo;
  const auto news = FromJson<proto::activity::SevenDays>(json);
  if (held.Loaded())
    held.Change([&](auto& days) {
      for (auto& [id, node] : news.tasks()) (*days.mutable_tasks())[id] = node;
    });
}
void TakeMail(Text json) {
  Global<Mailbox>().EmailInfo.Change(
      [&](auto& all) { *all.add_mails() = FromJson<proto::mail::RetMail>(json); });
}

struct PushRow {
  GameNoticeCode code;
  PushForm form;
  void (*take)(const std::string& message);
};
constexpr PushRow kPushes[] = {
    {WalletUpdate, PushForm::Whole, [](Text json) { Global<Wallet>().updateWallet(json); }},
    {AccountUpdate, PushForm::Whole, [](Text) { Global<LoginBatch>().ReadAccount(); }},
    {EquipUpdate, PushForm::Records,
     [](Text json) { Global<Equipment>().Pieces.Take(FromJson<proto::inventory::InventoryEquip>(json)); }},
    {RewardNotice, PushForm::Whole, [](Text json) { Global<Rewards>().RewardNotice(json); }},
    {TaskInfoUpdate, PushForm::Members,
     [](Text json) { Global<Tasks>().UpdateTask(FromJson<proto::task::TaskInfo>(json)); }},
    {SevenDaysUpdate, PushForm::Members, TakeSevenDays},
    {NoviceSignUpdate, PushForm::Members, Into<&SignIns::NewbieInfo>},
    {MailUpdate, PushForm::Members, TakeMail},
    {ActivityRecharge, PushForm::Members, Into<&ResidentAwards::ActivityRechargeAward>},
    {ActivityTask, PushForm::Members, Into<&ResidentAwards::ActivityTaskAward>},
    {PetUpdate, PushForm::Content, Into<&Pets::PetInfo>},
    {ActivityDiamondCost, PushForm::Members, Into<&ResidentAwards::ActivityDiamondCostAward>},
    {CoiledRecharge, PushForm::Members, Into<&RechargeRewards::CoiledRechargeData>},
    {NoviceMainline, PushForm::Members,
     [](Text json) { Global<Tasks>().UpdateMainline(FromJson<proto::task::TaskNode>(json)); }},
    {RoleUpdate, PushForm::Content, Into<&Heroes::RoleInfo>},
    {SeasonPassUpdate, PushForm::Members, Into<&Passes::SeasonInfo>},
    {ShopUpdate, PushForm::Members, Into<&Shop::ShopInfo>},
    {LimitGiftUpdate, PushForm::Members, Into<&LimitedGifts::LimitGiftInfo>},
    {RollNotice, PushForm::Whole, [](Text json) { Global<RollingNotices>().UpdateRollingNotice(json); }},
    {InviteData, PushForm::Whole, Into<&Invitations::Invite>},
    {PaybackUpdate, PushForm::Content, Into<&Payback::PayBackInfo>},
    {MechaChipChange, PushForm::Records,
     [](Text json) { Global<MechaChips>().MechaChipList.Take(FromJson<proto::inventory::MechaChip>(json)); }},
};

}  // namespace

void BindReceivedNotification(const gameserver::Notification& notification) {
  const std::string& content = notification.Content;
  for (auto& row : kPushes)
    if (row.code == notification.Code) {
      const std::string where = "push " + GameNoticeCode_Name(row.code);
      Guard(where.c_str(), [&] {
        for (auto& message : PushMessages(row.form, content)) row.take(message);
      });
      return;
    }
  Utils::Debugger::Log(std::to_string(notification.Code) + "   " + content);
}
