#include "app/hub/push_table.h"

#include "app/hub/login_batch.h"
#include "consts.pb.h"
#include "data/activities/readers.h"
#include "data/equipment/readers.h"
#include "data/guild/readers.h"
#include "data/heroes/readers.h"
#include "data/machines/readers.h"
#include "data/offers/readers.h"
#include "data/player/readers.h"
#include "data/shop/readers.h"
#include "data/social/readers.h"
#include "data/tasks/readers.h"
#include "protocol/flat_json.h"
#include "util/debugger.h"

namespace {

using namespace proto::consts;
using Text = const std::string&;

struct PushRow {
  GameNoticeCode code;
  PushForm form;
  void (*take)(const std::string& message);
};
constexpr PushRow kPushes[] = {
    {WalletUpdate, PushForm::Whole, Readers::WalletUpdate},
    {AccountUpdate, PushForm::Whole, [](Text) { Global<LoginBatch>().ReadAccount(); }},
    {EquipUpdate, PushForm::Whole, Readers::EquipUpdate},
    {RewardNotice, PushForm::Whole, Readers::RewardNotice},
    {TaskInfoUpdate, PushForm::Members, Readers::TaskInfoUpdate},
    {SevenDaysUpdate, PushForm::Members, Readers::SevenDaysUpdate},
    {NoviceSignUpdate, PushForm::Members, Readers::NewbieInfo},
    {MailUpdate, PushForm::Members, Readers::MailUpdate},
    {ActivityRecharge, PushForm::Members, Readers::ActivityRechargeAward},
    {ActivityTask, PushForm::Members, Readers::ActivityTaskAward},
    {PetUpdate, PushForm::Whole, Readers::PetUpdate},
    {ActivityDiamondCost, PushForm::Members, Readers::ActivityDiamondCostAward},
    {CoiledRecharge, PushForm::Members, Readers::CoiledRechargeData},
    {NoviceMainline, PushForm::Members, Readers::NoviceMainline},
    {RoleUpdate, PushForm::Whole, Readers::RoleUpdate},
    {SeasonPassUpdate, PushForm::Members, Readers::SeasonInfo},
    {ShopUpdate, PushForm::Members, Readers::ShopInfo},
    {LimitGiftUpdate, PushForm::Members, Readers::LimitGiftInfo},
    {RollNotice, PushForm::Whole, Readers::RollNotice},
    {GrowTaskUpdate, PushForm::Whole, Readers::GrowTaskUpdate},
    {RecruitTaskUpdate, PushForm::Whole, Readers::RecruitTaskUpdate},
    {InviteData, PushForm::Whole, Readers::Invite},
    {GuildTaskUpdate, PushForm::First, Readers::GuildTaskUpdate},
    {GuildExchange, PushForm::First, Readers::GuildExchange},
    {GuildBoss, PushForm::First, Readers::GuildBoss},
    {GuildAuction, PushForm::First, Readers::GuildAuction},
    {PaybackUpdate, PushForm::Content, Readers::PaybackUpdate},
    {MechaChipChange, PushForm::Whole, Readers::MechaChipChange},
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
