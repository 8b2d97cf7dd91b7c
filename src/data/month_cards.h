#pragma once
// Month cards and what they allow.
#include "app/hub/held.h"

namespace proto::user {
class MonthCards;
}  // namespace proto::user

class MonthCards : public Feature {
 public:
  Held<proto::user::MonthCards> MonthCardsInfo;
};
