#pragma once
// The data of the guild hall: who is present, the flowers sent today, and the chest.
#include "data/core/held.h"

namespace proto::guild {
class GuildFlowerRankingsRes;
class GuildSquareRes;
}  // namespace proto::guild

class GuildSquare : public Feature {
 public:
  Held<proto::guild::GuildSquareRes> GuildSquareData;

  int32_t GetFlowerNum(const std::string& userId) const;
  int32_t TotalFlowerNum() const;
  int32_t SendFlowerToUser(
      const std::string& userId);  // counts a confirmed flower; returns the member's count

  Task<bool> RpcGuildSquare();
  Task<std::shared_ptr<const proto::guild::GuildFlowerRankingsRes>> RpcGuildFlowerRanking();
  Task<bool> RpcGuildSendFlower(std::string userId);
  Task<bool> RpcGuildRecvChest();
};
