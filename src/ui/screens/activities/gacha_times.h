#pragma once
// The rewards for a number of draws from an activity's pool: a bar on the draw page that shows the way to the
// next one, and the panel that it opens, where they are claimed. The host screen owns the panel.
#include "ui/framework/screen.h"
#include "util/shared.h"
#include "util/table.h"

struct DRActivityList;
struct DRShop;
namespace proto::shop {
class GachaUnit;
}

using GachaPool = Shared<const proto::shop::GachaUnit>;  // from Global<Shop>().Pool; may be null

class GachaTimesAward : public GameComponent {
 public:
  void SetData(Row<DRShop> pool);  // opens the panel, which then follows the shop's record

  Ref<OSAListAdapter> itemlist;
  DESCRIBE(itemlist)
  ACTIONS(Hide)

 private:
  void CpnStart() override;
  void UpdateList();
  void Receive(int32_t rewardId);
  GachaPool Pool() const;  // null once it has ended

  Row<DRShop> shop_{};
};

class GachaTimesProgress : public GameComponent {
 public:
  // Hides the bar when the pool has no rewards. The page calls this again whenever the shop's record changes.
  void SetData(const proto::shop::GachaUnit& pool, const DRActivityList& activity);
  void SetGachaTimesAward(Ref<GachaTimesAward> panel);  // the first one given stays
  void OnClickBox();

  Ref<Label> progress;
  Ref<Image> bar;
  Ref<Object> reddot;
  DESCRIBE(progress, bar, reddot)
  ACTIONS(OnClickBox)

 private:
  Ref<GachaTimesAward> timesAward;
  Row<DRShop> shop_{};
};
