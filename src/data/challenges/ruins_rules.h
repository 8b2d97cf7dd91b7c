#pragma once
// The rules of the ruins that the screens, the red dots and the embedded server share.
#include <vector>

#include "data/player/milestone.h"
#include "framework/base.h"

struct DRExploreCapsule;
struct DRExplorePass;
struct DRExploreSubEvent;
namespace proto::user {
class ResRuinsShopRefresh;
class RuinsBag;
class RuinsInfo;
class RuinsPassport;
class RuinsUserSeasonData;
}  // namespace proto::user

namespace ruins {

// Items that are counted in the ruins record instead of the wallet.
inline constexpr int32_t CoinId = 211010, ScoreId = 211011, MedalId = 211012;

// ---- The map

inline constexpr int32_t kFirstCell = 1, kLastCell = 24;
// The boss of the second storey leads to the third or, instead, to the harder fourth.
inline constexpr int32_t kFirstStorey = 1, kForkStorey = 2, kLastStorey = 3, kHighStorey = 4;
inline constexpr int32_t kMaxResets = 2;  // in a season

// The columns of the next row that can be entered. Rows of two and three cells alternate.
IntList ReachableColumns(int32_t row, int32_t column, int32_t nextRowSize);
bool AtRunStart(const proto::user::RuinsUserSeasonData& season);
int32_t ResetCost(int32_t resetCount);  // diamonds
// Does nothing when the record has it already: it may have been read before a late answer came.
void ApplyShopRefresh(proto::user::RuinsInfo& info, int32_t grid,
                      const proto::user::ResRuinsShopRefresh& refresh);

// ---- What a choice of an event or a supply does

struct ChoiceKind {
  enum Amount { None, Coins, CurrentHp, MaxHp };  // Param1 is a number of coins, or a share of hit points
  enum Capsules { NoCapsules, Given, Chosen };    // Param2 says how many
  Amount amount = None;
  bool loss = false;
  bool random = false;  // the server draws the amount; Param1 is its limit
  Capsules capsules = NoCapsules;
  bool raisesMax = false;

  bool CostsCoins() const { return amount == Coins && loss; }
  bool OfHp() const { return amount == CurrentHp || amount == MaxHp; }
};
ChoiceKind KindOf(const DRExploreSubEvent& choice);
bool CanAfford(const DRExploreSubEvent& choice, int32_t coins);

// ---- The bag

inline constexpr int32_t kMaxMedicaments = 3, kMaxCapsules = 50;

struct BagCount {
  int32_t medicaments = 0, capsules = 0;
};
bool IsMedicament(const DRExploreCapsule& row);
BagCount GetBagCurNums(const proto::user::RuinsBag& bag);
bool HoldsUnique(const proto::user::RuinsBag& bag, const DRExploreCapsule& row);  // a second would do nothing
bool FitsInBag(const proto::user::RuinsBag& bag, const DRExploreCapsule& row);

// ---- Point tasks and the pass

std::vector<Milestone> PointTasks(const proto::user::RuinsUserSeasonData& season);

inline constexpr int32_t kFreeTrack = 1, kPaidTrack = 2;  // also the bits of a level's claim state

struct PassLevel {
  const DRExplorePass* row = nullptr;
  int32_t threshold = 0;  // the points of this level and all before it
  bool reached = false;
  ClaimState free = ClaimState::Open, paid = ClaimState::Open;

  bool Claimable() const { return free == ClaimState::Claimable || paid == ClaimState::Claimable; }
};
std::vector<PassLevel> PassLevels(const proto::user::RuinsPassport& passport);  // in table order

}  // namespace ruins
