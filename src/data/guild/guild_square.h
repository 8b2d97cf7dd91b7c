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

  // When the next chest lies in the hall; null once the day's chests have been taken.
  std::optional<int64_t> NextChestAt() const;
  int32_t GetFlowerNum(const std::string& userId) const;
  int32_t TotalFlowerNum() const;
  // Counts a flower that the server has confirmed. Returns the member's new count.
  int32_t SendFlowerToUser(const std::string& userId);

  Task<bool> RpcGuildSquare(bool overlay = true);
  // The member with the most flowers comes first. Returns null after a failure.
  Task<Shared<const proto::guild::GuildFlowerRankingsRes>> RpcGuildFlowerRanking();
  Task<bool> RpcGuildSendFlower(std::string userId);
  Task<bool> RpcGuildRecvChest();
};
