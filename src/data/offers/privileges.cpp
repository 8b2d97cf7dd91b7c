/*
 * Adds up what the player's running month cards give for one kind of privilege and, for patrol
 * income, what the video ladder gives as well. GetPrivilege passes the held records and the
 * current time to the free functions, which take all their input as arguments and so work for any
 * player's records.
 */
#include "data/offers/privileges.h"

#include "activity.pb.h"
#include "data/offers/ad_totals.h"
#include "data/offers/month_cards.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

float CardPrivilege(const proto::user::MonthCards& cards, Const::TableDefine::PrivilegeType type,
                    int64_t now) {
  float sum = 0;
  // Cards add up: two running cards that give 0.1 and 0.2 make 0.3.
  for (auto& card : cards.month_card_list())
    if (CardRuns(card, now))
      sum += float(PrivilegesOf(*Utils::Table::Load<DRMonth>(card.card_id())).Get(int32_t(type)));
  return sum;
}

float TotalPrivilege(const proto::user::MonthCards& cards, const proto::activity::AdvertisementTotal& videos,
                     Privileges::Type type, int64_t now) {
  const bool patrol = type == Privileges::Type::PatrolIncome;
  return CardPrivilege(cards, type, now) +
         (patrol ? AdPrivilege(videos, ActorAttribute::AddPatrolIncome) : 0);
}

float Privileges::GetPrivilege(Type type) const {
  return TotalPrivilege(*Global<MonthCards>().MonthCardsInfo, *Global<AdTotals>().AdTotalInfo, type,
                        Utils::TimeHelp::CurTime());
}
