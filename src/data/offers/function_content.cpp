// Which offers still have something to buy or claim, and which have been paid for in advance.
#include "data/player/function_content.h"

#include "activity.pb.h"
#include "data/levels/levels.h"
#include "data/offers/award_offers.h"
#include "data/offers/funds.h"
#include "data/offers/limited_gifts.h"
#include "data/offers/month_cards.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/offers/recharge_rewards.h"
#include "data/player/player_account.h"
#include "framework/constants.h"
#include "shop.pb.h"
#include "tables/activity_tables.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/patterns.h"
#include "tables/seven_day_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using RechargeStep::kTaken;
using Utils::TimeHelp::CurTime;

// Until the player has bought something, and while a pack of the offer is left or still pays.
bool FirstRecharge() {
  const auto& user = *Global<PlayerAccount>().UserInfo;
  if (user.first_purchase() != kTaken || Utils::Game::FirstUnfinishedAward()) return true;
  return (user.has_recharge_award() && user.recharge_award().state() != kTaken) ||
         std::ranges::any_of(user.accumulated_charge(), [](auto& award) { return award.state() != kTaken; });
}

// The special parameter 2 means the beginners' gifts, anything else the general list.
bool HasLimitGift(int32_t special) {
  const bool beginner = LimitGiftsType(special) == LimitGiftsType::Beginner;
  return !Global<LimitedGifts>().ListOf(beginner ? LimitGiftsType::Beginner : LimitGiftsType::Normal).empty();
}

// Until every reward of the level passes has been claimed.
bool HasBattlePass() {
  const Passes& passes = Global<Passes>();
  for (int32_t type = 1; type <= kLevelPasses; ++type) {
    if (!passes.IsUnlockBattlePass(type)) continue;
    for (const DRBattlePass* step : Utils::Table::Group(&DRBattlePass::Type, type))
      for (int32_t gear = 0; gear < kPassGears; ++gear)
        if (!IsClaimed(passes.PassOf(type), step->Id, gear)) return true;
  }
  return false;
}

// While a day runs, and until the last reward that was reached has been claimed.
bool HasCoiledRecharge() {
  const auto& recharge = Global<RechargeRewards>();
  return CurTime() < recharge.GetCoiledRechargeEndtime() ||
         std::ranges::any_of(
             Utils::Table::LoadAll<DRCoiledRecharge>(),
             [&](const auto& step) { return recharge.StateOf(step) == ClaimState::Claimable; });
}

bool HasNewbieRecharge() {
  const auto info = Global<RechargeRewards>().NewbieRechargeInfo.Get();
  return std::ranges::any_of(Utils::Table::LoadAll<DRNewbierecharge>(), [&](auto& row) {
    auto* state = Find(info->data(), row.Id);
    return !state || *state != kTaken;
  });
}

bool HasManyDaysPackage() {
  const auto& package = Global<RechargeRewards>().ManyDaysLimitsPackge;
  if (!package.Loaded()) return true;
  if (package->enable() == PackageState::kOver) return false;
  if (package->enable() == PackageState::kNotBought && package->rest_time() < 1) return false;
  const auto row = Utils::Table::Load<DRSeveralDaysReward>(Const::ManyDaysLimitsPackageId);
  const size_t days = row ? Utils::Table::Group(&DRActivitySignIn::Group, row->Group).size() : 0;
  return size_t(package->reward_days_size()) != days;
}

// ---- What has been paid for

// Cards are sold with the energy and in a fight, too, long before they have an entry of their own.
bool CardPaysDaily() {
  return std::ranges::any_of(Utils::Table::LoadAll<DRMonth>(), [](const DRMonth& row) {
    return MonthCardType(row.Type) == MonthCardType::Diamond && !row.DailyReward.empty() &&
           Global<MonthCards>().Running(row.Id);
  });
}

bool FirstPurchasePaysOn() {
  return std::ranges::any_of(Utils::Game::FirstPurchaseAwards(), [](const auto& pack) {
    return Utils::Game::GetTotalRechargeState(pack->Id) == Utils::Game::eRechargeState::BuyNoFinal;
  });
}

bool OwnsFund() { return Global<Funds>().OpenFrunds(); }

bool OwnsLevelPass() {
  for (int32_t type = 1; type <= kLevelPasses; ++type)
    for (int32_t gear = 1; gear < kPassGears; ++gear)
      if (OwnsGear(Global<Passes>().PassOf(type), gear)) return true;
  return false;
}

bool PackagePaysDaily() {
  return Global<RechargeRewards>().ManyDaysLimitsPackge->enable() == PackageState::kRunning;
}

constexpr ContentRow kContent[] = {
    {Function::RechargeAward, [](int32_t) { return FirstRecharge(); }, FirstPurchasePaysOn},
    {Function::MonthCard, [](int32_t) { return true; }, CardPaysDaily},
    {Function::GrowthFund, [](int32_t) { return true; }, OwnsFund},
    {Function::LimitGift, HasLimitGift, Nothing},
    {Function::BattlePass, [](int32_t) { return HasBattlePass(); }, OwnsLevelPass},
    {Function::CoiledRecharge, [](int32_t) { return HasCoiledRecharge(); }, Nothing},
    {Function::ManyDaysLimitsPackage, [](int32_t) { return HasManyDaysPackage(); }, PackagePaysDaily},
    {Function::NewbieRecharge, [](int32_t) { return HasNewbieRecharge(); }, Nothing},
};

}  // namespace

std::span<const ContentRow> OffersContent() { return kContent; }
