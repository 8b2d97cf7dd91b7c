#pragma once
// Month cards and what they allow.
#include "data/core/held.h"

namespace proto::user {
class MonthCards;
}  // namespace proto::user

class MonthCards : public Feature {
 public:
  Held<proto::user::MonthCards> MonthCardsInfo;
  bool HasPurchaseHighMonthCard() const;  // one that spares the player all videos

  // Before the first video: with a card he would not have to watch any. `watch` when he wants to all the
  // same.
  void OpenMonthCardsTips(std::function<void()> watch);
};

namespace Utils::UIParameter {
struct UIMonthCardTips {
  bool IsMonthCard = false;
  std::function<void()> callBack;  // it was turned down
};
}  // namespace Utils::UIParameter
