#pragma once
// The player's month cards. While a card runs it gives privileges (privileges.h) and a daily reward. Cards
// are bought with Global<Purchases>().Buy(row).
#include "data/core/held.h"
#include "framework/action.h"
#include "framework/enumerations/shop.h"
#include "util/table.h"

struct DRMonth;
namespace proto::user {
class MonthCard;
class MonthCards;
}  // namespace proto::user

// Rules that the embedded server shares. A card without a duration runs for ever, one without a row never.
bool CardRuns(const proto::user::MonthCard& card, int64_t now);
const proto::user::MonthCard* RunningCard(const proto::user::MonthCards& cards, int32_t id, int64_t now);
bool IsFreeCard(const DRMonth& row);
// Whether a card without an end already gives what this one would, so that it is not for sale.
bool GivesNothingNew(const DRMonth& row, const proto::user::MonthCards& cards);
IntMap PrivilegesOf(const DRMonth& row);  // PrivilegeType → value, normal and special ones summed
// The name of the card that gives it, for those who do not have it.
std::string CardNameFor(Const::TableDefine::PrivilegeType type);

class MonthCards : public Feature {
 public:
  Held<proto::user::MonthCards> MonthCardsInfo;  // it also tells of a change when a card runs out

  Shared<const proto::user::MonthCard> Running(int32_t id) const;  // null when it does not run
  bool CanClaimToday(int32_t id) const;  // its reward waits; the free card starts with its first claim
  bool RewardWaits(Const::TableDefine::MonthCardType type) const;  // of any card of this type
  bool HasPurchaseHighMonthCard() const;                           // one that skips all videos
  static Row<DRMonth> NoAdsCard();                                 // the one that does so for ever

  // Claims a card's daily reward; the screen shows it. False after a refusal, which the player has been told.
  Task<bool> RpcReceiveMonthAward(int32_t id);
  // Claims a reward that the server knows by `reason`; the screen shows it.
  Task<bool> RpcClientReward(IntMap reward, std::string reason);

  // Before the first video of a day, offers the card that would skip it. Returns true when the offer opens;
  // `answer` then hears whether the player still wants the reward.
  bool IsFirstWatchAds(std::function<void(bool)> answer);

  // Set by whoever opens the month cards' screen, which runs and clears them when it closes. The first also
  // narrows the screen to the battle's offer; the second runs only once the player has the higher energy cap.
  Action<> BattleMonthCardPayEvent, PowerMonthCardPayEvent;

  void Start() override;
  void CheckEnd();  // in every frame

 private:
  void FindNextEnd();
  void UpdateMonthCardPower();  // tells analytics which cards run
  Task<> OpenMonthCardsTips(std::function<void(bool)> answer);

  PerLogin<int64_t> next_end_;  // of a card; 0: none ends
};

namespace Utils::UIParameter {
struct UIMonthCardTips {
  bool IsMonthCard = false;  // opened from a banner, not before a video: no continue button
  Action<> callBack;         // the player continues, or has bought the card
};
}  // namespace Utils::UIParameter
