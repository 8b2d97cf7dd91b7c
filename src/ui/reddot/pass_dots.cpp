// Red dots of month cards, funds, level passes, gift bags and the ladder of watched videos.
#include "activity.pb.h"
#include "data/levels/levels.h"
#include "data/offers/ad_totals.h"
#include "data/offers/funds.h"
#include "data/offers/gift_packs.h"
#include "data/offers/month_cards.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/player/red_dots.h"
#include "tables/gift_pack_tables.h"
#include "tables/pass_tables.h"
#include "tables/rewarded_ad_tables.h"
#include "user.pb.h"

namespace {

using namespace Const::TableDefine;
using Utils::Table::LoadAll;

// Only of the cards that the entry's screen shows. From `free` 1 on only the free card counts.
bool IsMonthCard(int32_t free) {
  const auto& cards = Global<MonthCards>();
  return cards.RewardWaits(MonthCardType::Free) || (free < 1 && cards.RewardWaits(MonthCardType::Diamond));
}

// A number below the first fund type stands for all funds.
bool IsFund(int32_t type) {
  return std::ranges::any_of(LoadAll<DRFund>(), [type](const DRFund& step) {
    return (type < int32_t(FundType::Grow) || step.Type == type) && Global<Funds>().GetFundResult(step);
  });
}

// A type below 1 stands for all level passes. An activity's pass has its activity's dot.
bool BattlePassRedDot(int32_t type) {
  const int32_t levelNow = Global<Levels>().LevelInfo->level_now();
  return std::ranges::any_of(LoadAll<DRBattlePass>(), [&](const DRBattlePass& step) {
    return (type < 1 ? IsLevelPass(step.Type) : step.Type == type) && LevelReaches(levelNow, step) &&
           Global<Passes>().IsReveiveBattlePass(step);
  });
}

// A pack for a video is left. Without a type, every kind counts but those of activities, and so does the
// ladder of packs bought.
bool IsGiftBagRedDot(int32_t type) {
  const auto& packs = Global<GiftPacks>();
  if (type > 0) return packs.HasVideoPackLeft(type);
  if (AnyClaimable(RefillLadder(*packs.GiftBagsInfo))) return true;
  return std::ranges::any_of(packs.GetGiftBag(), [&](const DRGiftBag* pack) {
    return pack->Type <= int32_t(GiftBagType::OneKeyDailyGiftBag) && packs.HasVideoPackLeft(pack->Type);
  });
}

bool AdCumulativeRedDot(int32_t) {
  const auto& videos = *Global<AdTotals>().AdTotalInfo;
  return std::ranges::any_of(LoadAll<DRAdCumulative>(), [&](const auto& step) {
    return AdRewardState(videos, step) == ClaimState::Claimable ||
           AdPrivilegeState(videos, step) == ClaimState::Claimable;
  });
}

}  // namespace

RED_DOT_RULES({RedDotType::MonthCard, IsMonthCard}, {RedDotType::Fund, IsFund},
              {RedDotType::BattlePass, BattlePassRedDot, Function::BattlePass},
              {RedDotType::GiftBag, IsGiftBagRedDot}, {RedDotType::AdCumulative, AdCumulativeRedDot});
