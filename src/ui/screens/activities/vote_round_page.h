#pragma once
// One round of the vote. While it runs, the player picks a hero and gives him votes; afterwards the page
// shows each hero's place and pays the prize for the votes on the winner.
#include "data/activities/cards_and_votes.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/shop/btn_show_item_info.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/void_shop_cost.h"

struct DRActivityList;

class ActivityVoteSelectPage : public GameComponent {
 public:
  void SetData(Row<DRActivityVote> table, Row<DRActivityList> activity);  // hides the page without a row
  Task<> OnClickVoteBtn();
  void OpenWindom() { windom->SetActive(!windom->Active()); }

  Ref<Label> title, btnTxt, awardNum, rankTxt, totalTxt;
  Ref<BtnShowItemInfo> itemInfo;
  Ref<CountdownCommon> countdown;
  Ref<OSAGridAdapter> itemlist;
  Ref<ModelHolder> portrait;
  Ref<Image> awardIcon;
  Ref<Object> voteBtn, awardObj, endObj, firstObj, windom;
  Ref<VoidShopCost> picker;
  DESCRIBE(title, btnTxt, awardNum, rankTxt, totalTxt, itemInfo, countdown, itemlist, portrait, awardIcon,
           voteBtn, awardObj, endObj, firstObj, windom, picker)
  ACTIONS(OnClickVoteBtn, OpenWindom)

 private:
  void CpnAwake() override;
  VoteRound Round() const;
  int32_t SelectedHero() const;  // 0 in a round without heroes
  void UpdatePage();
  void ShowResult(const VoteRound& round);
  void UpdateItemlist();
  void SelectRole(int32_t index);
  Task<> OnRoundEnd();
  void OpenPicker();
  Task<> ClaimPrize(VoteRound round);

  Row<DRActivityVote> curtable{};
  Row<DRActivityList> activityTable{};
  int32_t selectIndex = -1;  // in the row's RoleId
};
