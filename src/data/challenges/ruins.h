#pragma once
// The ruins: a seasonal run over three floors of cells, with a bag of capsules, point tasks, a medal exchange
// and a pass. The server owns all of it and answers nearly every operation with the whole record.
#include <optional>

#include "data/core/ask.h"
#include "data/core/held.h"
#include "util/table.h"

struct DRExploreLevel;
namespace proto::user {
class ResRuinsSubEventSelect;
class RuinsCell;
class RuinsInfo;
}  // namespace proto::user

class Ruins : public Feature {
 public:
  struct Blood {
    int32_t hp = 0, hpMax = 0;  // of the wall; 0 before the first battle
  };

  Held<proto::user::RuinsInfo> ruinsInfo;

  bool IsOpen() const;         // a season is running
  int32_t BattlesWon() const;  // in this run through the ruins
  int64_t WallHpMax() const;   // carried over from the last battle; 0 before the first
  Blood RuinsGetBlood() const;
  Shared<const proto::user::RuinsCell> FindByPos(int32_t posIdx) const;  // null: no such cell

  // All return false or nullopt after a failure, which has been shown to the player.
  Task<bool> RpcRuinsInfo(bool overlay = true);
  Task<bool> RpcRuinsNextLayer(int32_t layer);
  Task<bool> RpcRuinsSelSupply(int32_t subEventId, int32_t grid);
  Task<std::optional<proto::user::ResRuinsSubEventSelect>> RpcRuinsSelEvent(int32_t subEventId,
                                                                            IntList capsules, int32_t grid);
  Task<bool> RpcRuinsReset();
  Task<bool> RpcRuinsTask(int32_t id);
  Task<bool> RpcRuinsExchange(int32_t id);
  Task<bool> RpcRuinsShopBuy(int32_t capsuleId, int32_t grid);  // capsule 0 leaves the shop
  Task<bool> RpcRuinsShopRefresh(int32_t grid);
  Task<bool> RpcRuinsPassGet(int32_t level, bool isFree);  // level 0 claims everything
  Task<bool> RpcRuinsPassVip();

  // The cell whose battle is being fought.
  PerLogin<Row<DRExploreLevel>> CurRuinsTable;
  PerLogin<int32_t> CurRuinsDataId;
  PerLogin<std::string> RuinsEnterLevel_MD;                            // its name in analytics
  static constexpr const char* kEnteredLevelKey = "explore_level_id";  // the setting that keeps that name

 private:
  Task<bool> CommonRpc(Call call);  // for calls that answer with the record
  template <class Answer>
  bool Store(const std::optional<Answer>& answer);
};
