#pragma once
// One row of a draw activity's ranking page. It shows a ranked player, a vacant place, the player's own
// entry, or a range of places with its rewards.
#include "ui/framework/screen.h"
#include "ui/widgets/reward_row.h"
#include "util/shared.h"
#include "util/table.h"

struct DRGachaRank;
namespace proto::activity {
class ActivityGachaRankRecord;
}

// From Global<GachaRanking>().GachaRankInfo.Part(&record); may be null.
using GachaRankRecord = Shared<const proto::activity::ActivityGachaRankRecord>;

struct GachaRankModel {
  Row<DRGachaRank> table{};
  GachaRankRecord rankInfo{};
  int32_t index = 0;  // the place, shown while it is vacant
};

// Shows a ranked player's name and picture, in rows and on the podium. Either widget may be null.
void ShowRankedPlayer(const proto::activity::ActivityGachaRankRecord& record, const Ref<Label>& name,
                      const Ref<Image>& icon);

class GachaRankPrefab : public OSAItem<GachaRankModel> {
 public:
  void UpdateViews() override;
  // The page calls this directly for the player's own row, which is not part of the list.
  void UpdateInfo(const GachaRankRecord& record, Row<DRGachaRank> band, bool isSelf);

  Ref<RewardRow> itemlist;
  Ref<Label> rankTxt, playerName, playerLevel, playerIntegral;
  Ref<Image> rankIcon, icon;
  Ref<Object> awardObj, detailObj, nullObj;
  std::vector<Sprite> rankIconSprite;  // the medals of the first three places
  DESCRIBE(itemlist, rankTxt, playerName, playerLevel, playerIntegral, rankIcon, icon, awardObj, detailObj,
           nullObj, rankIconSprite)

 private:
  void ShowBand(const DRGachaRank& band);
  void ShowUnrankedSelf();
  void ShowScore(int64_t level, int32_t score);
};
