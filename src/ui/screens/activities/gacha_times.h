#pragma once
// The rewards for a number of draws from an activity's pool: a bar on the draw page that shows the way to the
// next one, and the panel that it opens, where they are claimed. The host screen owns the panel.
#include "ui/framework/screen.h"
#include "util/shared.h"
#include "util/table.h"

struct DRActivityList;
namespace proto::shop {
class GachaUnit;
}

using GachaPool = Shared<const proto::shop::GachaUnit>;  // from Global<Shop>().Pool; may be null

class GachaTimesAward : public GameComponent {
 public:
  // Opens the panel. `updatePage` gets the pool's new state after each claim.
  void SetData(GachaPool pool, Action<GachaPool> updatePage);
  void Hide() override;

  Ref<OSAListAdapter> itemlist;
  DESCRIBE(itemlist)
  ACTIONS(Hide)

 private:
  void CpnStart() override;
  void UpdateList();
  Task<> Receive(int32_t rewardId);

  GachaPool gacha;
  Action<GachaPool> UpdatePage;
};

class GachaTimesProgress : public GameComponent {
 public:
  void SetData(GachaPool pool, Row<DRActivityList> activity);  // hides the bar when the pool has no rewards
  void SetGachaTimesAward(Ref<GachaTimesAward> panel);         // the first one given stays
  void OnClickBox();

  Ref<Label> progress;
  Ref<Image> bar;
  Ref<Object> reddot;
  DESCRIBE(progress, bar, reddot)
  ACTIONS(OnClickBox)

 private:
  void UpdatePage();
  void OnClaimed(GachaPool pool);

  Ref<GachaTimesAward> timesAward;
  GachaPool gacha;
  Row<DRActivityList> acttable;
};
