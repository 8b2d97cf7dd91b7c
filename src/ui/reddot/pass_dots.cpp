// Red dots of month cards, funds, gift bags and the ladder of watched videos.
#include "activity.pb.h"
#include "data/levels/levels.h"
#include "data/offers/ad_totals.h"
#include "data/offers/funds.h"
#include "data/offers/gift_packs.h"
#include "data/offers/month_cards.h"
#include "data/player/red_dots.h"
#include "data/player/wallet.h"
#include "tables/gift_pack_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

using namespace Const::TableDefine;
using Utils::Table::LoadAll;

// From `free` 1 on only the free card counts. A player without any card is invited to look.
bool IsMonthCard(int32_t free) {
  const auto& cards = Global<MonthCards>();
  if (cards.MonthCardsInfo->month_card_list().empty()) return true;
  return std::ranges::any_of(cards.MonthCardsInfo->month_card_list(), [&](const auto& card) {
    const auto row = Utils::Table::Load<DRMonth>(card.card_id());
    if (row && row->Type == int32_t(MonthCardType::Free))
      return Utils::TimeHelp::AnotherDay(card.award_time());
    return free < 1 && cards.CanClaimToday(card.card_id());
  });
}

bool GetFundResult(const DRFund& step) {
  const auto& funds = Global<Funds>().UserFrundsInfo->user_frunds();
  return std::ranges::any_of(std::array{step.FreeShopId, step.T1ShopId, step.T2ShopId}, [&](int32_t shop) {
    const auto* tier = Find(funds, shop);
    return tier ? std::ranges::count(tier->get_rewards(), step.Id) == 0 : shop == step.FreeShopId;
  });
}

// A number below the first fund type stands for all funds.
bool IsFund(int32_t type) {
  return std::ranges::any_of(LoadAll<DRFund>(), [type](const DRFund& step) {
    return (type < int32_t(FundType::Grow) || step.Type == type) && Global<Wallet>()->level >= step.require &&
           GetFundResult(step);
  });
}

RefreshType RenewalOf(GiftBagType type) {
  switch (type) {
    case GiftBagType::DailyGift:
      return RefreshType::day;
    case GiftBagType::WeekGift:
      return RefreshType::week;
    case GiftBagType::MonthGift:
      return RefreshType::month;
    default:
      return RefreshType::None;
  }
}

// Whether a pack that costs only a video is on offer and not used up.
bool CanRecGiftBag(const DRGiftBag& pack) {
  constexpr int32_t kForVideo = 1;
  const int32_t passed = Global<Levels>().LevelInfo->level_now() - 1;
  if (pack.PurchaseType != kForVideo || pack.Chapter.size() < 2) return false;
  if (passed < pack.Chapter[0] || passed > pack.Chapter[1]) return false;
  const auto* taken = Find(Global<GiftPacks>().GiftBagsInfo->gift_bags(), pack.Price);
  return !taken || taken->buy_count() < pack.Num ||
         Utils::TimeHelp::AnotherPeriod(RenewalOf(GiftBagType(pack.Type)), taken->buy_time());
}

// Without a type, every kind of pack counts but those of activities.
bool IsGiftBagRedDot(int32_t type) {
  return std::ranges::any_of(LoadAll<DRGiftBag>(), [type](const DRGiftBag& pack) {
    const bool wanted = type > 0 ? pack.Type == type : pack.Type <= int32_t(GiftBagType::OneKeyDailyGiftBag);
    return wanted && CanRecGiftBag(pack);
  });
}

bool HasVideoReward(int32_t) {
  const auto& videos = *Global<AdTotals>().AdTotalInfo;
  return videos.vacuity() > 0 || std::ranges::any_of(LoadAll<DRAdCumulative>(), [&](const auto& step) {
           return AdRewardState(videos, step) == ClaimState::Claimable ||
                  AdPrivilegeState(videos, step) == ClaimState::Claimable;
         });
}

}  // namespace

RED_DOT_RULES({RedDotType::MonthCard, IsMonthCard}, {RedDotType::Fund, IsFund},
              {RedDotType::GiftBag, IsGiftBagRedDot}, {RedDotType::AdCumulative, HasVideoReward});
