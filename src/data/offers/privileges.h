#pragma once
// What month cards and the video ladder add for the player. The sums are computed from the cards at each
// call, so a privilege ends at the same second for the client as for the server.
#include "data/core/global.h"
#include "framework/enumerations/shop.h"

namespace proto::activity {
class AdvertisementTotal;
}
namespace proto::user {
class MonthCards;
}

// The sum over the cards that run at `now`, normal and special privileges together.
float CardPrivilege(const proto::user::MonthCards& cards, Const::TableDefine::PrivilegeType type,
                    int64_t now);
// The same with what the video ladder adds.
float TotalPrivilege(const proto::user::MonthCards& cards, const proto::activity::AdvertisementTotal& videos,
                     Const::TableDefine::PrivilegeType type, int64_t now);

class Privileges : public Feature {
 public:
  using Type = Const::TableDefine::PrivilegeType;
  float GetPrivilege(Type type) const;  // 0 when nothing adds to it
  bool NoAD() const { return GetPrivilege(Type::NoAds) > 0; }
  int32_t PrivilegeWeaponRefresh() const { return int32_t(GetPrivilege(Type::SkillRefreshTimes)); }
};
