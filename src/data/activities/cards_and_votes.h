#pragma once
// Two festival activities. Cards: a board of face-down cards, each turned for a price, with a ladder for the
// number turned. Votes: rounds in which all players back heroes; those who backed the winner get a prize.
// Operations return false after a failure, which the player has been told.
#include "data/core/held.h"
#include "data/player/milestone.h"

struct DRActivityGacha;
struct DRActivityVote;
namespace proto::activity {
class ActivityCardData;
class ActivityCardDatas;
class ActivityCardRes;
class ActivityVoteReq;
class ActivityVoteRes;
}  // namespace proto::activity

// The rewards for cards turned; a step's id is its number of cards. `board` may be null.
std::vector<Milestone> CardLadder(const DRActivityGacha& draw,
                                  const proto::activity::ActivityCardData* board);

bool CanPayForCard(const DRActivityGacha& draw);  // any one of its costs is enough

// One round of a vote as a server's answer describes it.
struct VoteRound {
  VoteRound(const DRActivityVote& row, const proto::activity::ActivityVoteRes& answer);

  bool Running(int64_t now) const { return begin <= now && now < end; }
  int32_t Winner() const { return ranking.empty() ? 0 : ranking.front().first; }
  int32_t PlaceOf(int32_t hero) const;  // from 1; 0 for a hero who does not stand
  bool HasPrize(int64_t now) const { return now >= end && !claimed && own.Get(Winner()) > 0; }

  int64_t begin = 0, end = 0;
  IntMap own;                                        // hero → the player's votes
  std::vector<std::pair<int32_t, int32_t>> ranking;  // hero and all votes, best first; ties in table order
  IntMap prize;                                      // for the player's votes on the winner
  bool claimed = false;
};

class CardsAndVotes : public Feature {
 public:
  Held<proto::activity::ActivityCardDatas> ActivityCardInfo;
  Held<proto::activity::ActivityVoteRes> ActivityVoteInfo;  // of the activity last asked about

  Shared<const proto::activity::ActivityCardData> Board(int32_t actId) const;  // may be null
  Task<bool> RepTurnCardAward(int32_t actId, int32_t position);
  Task<bool> RepTurnCardTimesAward(int32_t actId, int32_t times);
  Task<bool> RepResetTurnCardData(int32_t actId);

  Task<bool> ReqActivityVoteInfo(int32_t actId, bool overlay);
  Task<bool> ReqVoteActivity(proto::activity::ActivityVoteReq request);
  // `roleId` and `award` are only reported to analytics.
  Task<bool> ReqVoteActivityReward(int32_t actId, int32_t id, int32_t roleId, std::string award);

 private:
  Task<bool> AskVotes(const char* call, proto::activity::ActivityVoteReq request);
};
