/*
 * Offers an immediate patrol for energy or for a video and claims it from the server. Open stores
 * the table row before ShowToday, which dereferences it, and ShowToday runs again whenever the
 * level record changes. Both buttons end in Request, which closes the panel after a success and
 * leaves it open after a failure. RequestPatrol stands outside the class because the patrol screen
 * claims its ordinary reward through it too.
 */
#include "ui/screens/idle/quick_patrol_panel.h"

#include "data/idle/patrol_income.h"
#include "data/offers/privileges.h"
#include "data/player/price.h"
#include "data/player/red_dots.h"
#include "data/player/rewards.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "platform/channel_logic.h"
#include "tables/idle_reward_tables.h"
#include "ui/framework/screen.h"
#include "user.pb.h"

REGISTER(QuickPatrolPanel);

namespace {

using Const::TableDefine::PrivilegeType;
using Utils::UI::OpenUITips;

constexpr const char* kVideo = "AdType_QuickPatrol";

// The video is on offer only while the count of videos in the level record is 0.
bool VideoIsLeft() { return Global<Levels>().LevelInfo->patrol_advert() == 0; }

int32_t LeftToday() {
  return QuickPatrolsLeft(*Global<Levels>().LevelInfo,
                          Global<Privileges>().GetPrivilege(PrivilegeType::FastPatro));
}

}  // namespace

Task<bool> RequestPatrol(Levels::PatrolGain kind, IntMap expected) {
  // The hold has to begin before the request, so that what arrives during it can be taken for the
  // one pop-up below.
  auto rewards = Global<Rewards>().Hold();
  const bool paid = co_await Global<Levels>().RpcPatrolGain(kind);
  if (!paid) co_return false;
  Global<Rewards>().ShowUIAward(rewards.Take(expected));
  UpdateRedHot(RedDotType::Patrol);
  co_return true;
}

void QuickPatrolPanel::Open(Row<DRPatrol> table) {
  Show();
  table_ = table;
  cost->SetAmount(Const::EnergyID, QuickPatrolCost());
  ShowToday();
  Global<Levels>().LevelInfo.Changed.Add(this, &QuickPatrolPanel::ShowToday);
  // Reported here and not in ShowToday, which would send it again at each change of the record.
  if (VideoIsLeft()) ChannelLogic::GoogleEvent("adReward_show", {{"ad_name", kVideo}});
}

void QuickPatrolPanel::ShowToday() {
  // Worked out anew each time, since the privilege may have changed. The same amounts are later
  // passed to RequestPatrol as the expected reward.
  reward_ = WithPatrolBonus(table_->QuickOfflineReward,
                            Global<Privileges>().GetPrivilege(PrivilegeType::PatrolIncome));
  FastList->Show(reward_);
  SetTextEx(CountLimitLabel, std::to_string(LeftToday()));
  SetObjActive(AdBtn, VideoIsLeft());
  payButton->SetButtonState(LeftToday() > 0);
  monthCardobj->InitInfo(Const::TableDefine::MonthCardBannerType::UIPatrol);
}

Task<> QuickPatrolPanel::OnClickQuick() {
  // The count is tested before the energy, so a player who lacks both is told about the count.
  if (LeftToday() < 1) co_return OpenUITips("Tips_QuickOfflineEarningsEmpty", true);
  if (!CanPayOrToast({{Const::EnergyID, QuickPatrolCost()}}, "PowerNotEnough_Title")) co_return;
  co_await Request(Levels::PatrolGain::Quick);
}

Task<> QuickPatrolPanel::OnClickAD() {
  if (!VideoIsLeft()) co_return OpenUITips("Tips_Count_NotEnough", true);
  const bool watched = co_await ChannelLogic::PlayVedio(kVideo);
  // A video that was not watched to a successful end claims nothing, and the panel stays as it is.
  if (watched) co_await Request(Levels::PatrolGain::QuickForVideo);
}

Task<> QuickPatrolPanel::Request(Levels::PatrolGain kind) {
  const bool paid = co_await RequestPatrol(kind, reward_);
  if (paid) Close();
}
