#pragma once
// One step of a pass in a list: its number and three reward slots. It serves the level passes, an activity's
// pass and the season, whose screens fill the list again when the player's pass has changed:
//
//   itemlist->SetItems(PassModels(Group(&DRBattlePass::Type, type), {.OpenGear = …}));
#include "ui/screens/offers/fund_widgets.h"
#include "ui/screens/offers/season_panels.h"

struct DRBattlePass;
struct DRSeasonReward;

struct BattlePassPrefabModel {
  const DRBattlePass* table = nullptr;  // one of these two
  const DRSeasonReward* seasonTable = nullptr;
  Action<int32_t> OpenGear{};  // the player wants to buy this tier
  int32_t maxLevel = 0;        // id of the list's last step
  int32_t actType = 0;         // TableDefine::ActivityType of an activity's pass, else 0
  int32_t days = 0;            // the activity's day, from 1
};
// One model for each step; `sample` has the callbacks, and the activity's type and day.
std::vector<BattlePassPrefabModel> PassModels(const std::vector<const DRBattlePass*>& steps,
                                              BattlePassPrefabModel sample);
std::vector<BattlePassPrefabModel> PassModels(const std::vector<const DRSeasonReward*>& steps,
                                              BattlePassPrefabModel sample);
bool CanClaim(const BattlePassPrefabModel& step);  // at least one of its rewards

class BattlePassPrefabItem : public OSAItem<BattlePassPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickIconBtn(int32_t index);
  void OnInstantBtn();

  std::vector<Ref<UIFundAward>> itemlist;  // the free slot and two paid ones
  Ref<Label> Level;
  Ref<Image> levelimg, lineImg, img4;
  std::vector<Sprite> levelprite, linesprite, imgsprite;  // reached, not yet reached
  Ref<Object> line;                                       // marks the last step reached
  Ref<Object> normalObj, lockObj, instantImg;
  Ref<SeasonInstantUnlock> seasonInstant;
  Ref<SeasonMaxLevel> seasonMaxLevel;
  DESCRIBE(itemlist, Level, levelimg, lineImg, img4, levelprite, linesprite, imgsprite, line, normalObj,
           lockObj, instantImg, seasonInstant, seasonMaxLevel)
  ACTIONS(OnClickIconBtn, OnInstantBtn)

 private:
  void IsGray(bool gray);
};
