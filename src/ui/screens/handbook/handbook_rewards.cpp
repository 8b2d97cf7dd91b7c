/*
 * Fills the two reward panels and claims their rewards. Each compares a total of the player's with
 * the next goal: hero levels with the goal named by the bond data, stars with the next star reward
 * of the chosen handbook. Both redraw when their data changes, and the star panel remembers its
 * category for that. A doubled star reward first plays a video and then takes the same request as
 * a plain one.
 */
#include "ui/screens/handbook/handbook_rewards.h"

#include "data/handbook/bonds.h"
#include "data/handbook/handbooks.h"
#include "data/heroes/heroes.h"
#include "data/player/ad_chances.h"
#include "framework/tips.h"
#include "inventory.pb.h"
#include "platform/channel_logic.h"
#include "tables/function_unlock_tables.h"
#include "ui/framework/ad_watch_limit.h"
#include "ui/widgets/reward_row.h"
#include "util/busy_scope.h"
#include "util/text.h"

REGISTER(HandbookRoleLevel);
REGISTER(HandbookTotalStar);

using Const::TableDefine::HandbookType;

namespace {

constexpr auto kVideos = Const::TableDefine::AdControlType::HandbookStar;

}  // namespace

void HandbookRoleLevel::CpnAwake() {
  Global<Bonds>().bondDatas.Changed.Add(Owner(*this), [this](auto&) {
    // InitData shows the panel when there is a goal. Without this test a change of data would
    // bring it up while the monster or skill page has the star panel there.
    if (object().Active()) InitData();
  });
}

void HandbookRoleLevel::InitData() {
  const auto& bonds = Global<Bonds>();
  const auto goal = Utils::Table::Load<DRGuideListRoleLv>(bonds.bondDatas->taskid());
  object().SetActive(bool(goal));
  if (!goal) return;
  const int32_t total = TotalHeroLevel(*Global<Heroes>().RoleInfo);
  SetTextEx(TaskProgress_text, Utils::String::Fraction(total, goal->Require));
  SetText(TaskTotalLevel_text, "Handbook_RoleRequire_AllLv", goal->Require);
  Bar->SetValue(goal->Require > 0 ? float(total) / float(goal->Require) : 0);
  // The level alone is not enough: the status must also say that the reward can be claimed, so the
  // button is gone after claiming.
  btnImg->SetActive(total >= goal->Require && bonds.bondDatas->status() == Bonds::kLevelRewardClaimable);
  rewards->Show(goal->Reward, bonds.bondDatas->status() == Bonds::kLevelRewardClaimed);
}

Task<> HandbookRoleLevel::OnReceiveBtn() {
  // The button's visibility, set by the last InitData, serves as the condition for claiming.
  if (!btnImg->Active()) co_return;
  auto& bonds = Global<Bonds>();
  co_await bonds.RpcBondReward(bonds.bondDatas->taskid(), proto::inventory::RoleLevel);
}

void HandbookTotalStar::CpnAwake() {
  // No test for visibility is needed here, as UpdateData does not show the panel itself.
  Global<Handbooks>().HandbookInfo.Changed.Add(Owner(*this), [this](auto&) { UpdateData(); });
}

void HandbookTotalStar::SetData(HandbookType category) {
  curtype = category;
  object().SetActive(true);
  UpdateData();
}

void HandbookTotalStar::UpdateData() {
  const int32_t stars = Global<Handbooks>().Book(curtype).star();
  const auto goal = Global<Handbooks>().NextStarReward(curtype);
  // After the last goal the label gives the bare number of stars, the rewards are empty and
  // allClaimed replaces the buttons.
  SetText(progress, curtype == HandbookType::Skill ? "Handbook_SkillTotalStar" : "Handbook_MonsterTotalStar",
          goal ? Utils::String::Fraction(stars, goal->Require) : std::to_string(stars));
  rewards->Show(goal ? goal->Reward : IntMap());
  SetObjActive(allClaimed, !goal);
  const bool reached = goal && stars >= goal->Require;
  for (const auto& button : btnImg) {
    SetObjActive(button, bool(goal));
    // A button for a goal not yet reached is grey but stays in view; Claim answers such a click
    // with a tip.
    button->grey = !reached;
  }
  adLimit->earned = reached;
  adLimit->InitInfo();
}

Task<> HandbookTotalStar::Claim(bool doubled) {
  // Copied because another tab can change curtype during the waits below, and the video and the
  // request must belong to the same handbook.
  const HandbookType category = curtype;
  const auto goal = Global<Handbooks>().NextStarReward(category);
  if (!goal || busy_) co_return;
  if (Global<Handbooks>().Book(category).star() < goal->Require) {
    Utils::UI::OpenUITips("Handbook_StarRewardLock", true);
    co_return;
  }
  // Taken before the video, so it covers both waits, and given back on whichever return ends the
  // claim.
  const BusyScope busy(busy_);
  if (doubled) {
    if (!Global<AdChances>().Of(kVideos).open) co_return;
    const bool watched = co_await ChannelLogic::PlayVedio(
        category == HandbookType::Skill ? "AdType_HandbookSkill" : "AdType_HandbookMonster");
    // A video that was not watched to its reward ends the claim before any request is sent.
    if (!watched) co_return;
  }
  const bool claimed = co_await Global<Handbooks>().RepHandbook(proto::inventory::HANDBOOK_REWARD, goal->Id,
                                                                goal->Type, doubled);
  if (!claimed || !doubled) co_return;
  // The chance is used up only after a successful doubled claim. This panel listens to the
  // handbook data and not to the chances, so it is redrawn by hand.
  Global<AdChances>().Use(kVideos);
  UpdateData();
}
