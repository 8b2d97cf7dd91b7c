#pragma once
// The cell that shows anything a player can own, win or pay with: items, equipment, relics, heroes, skins,
// chips, war machines. Its id says which it is. Lists show ItemCommonModel with it; a screen that has one of
// its own writes
//   rewardItem  <ItemCommonPrefab          in its template
//   rewardItem->RefreshData(203001, 50);   in its code
// A tap opens the item's tip, unless CustomCallback is set. Each refresh resets the marks and the grey state.
#include "engine/core/ordered_map.h"
#include "engine/ui/button.h"
#include "engine/ui/graphic.h"
#include "framework/action.h"
#include "ui/framework/osa_base_item.h"

struct DRPet;
struct ItemLook;

struct ItemCommonModel {
  int32_t modelid = 0;
  int64_t count = 0;       // of items and chips; others are shown one by one
  int64_t curCount = 0;    // a second number: "20/3"
  bool isreceive = false;  // it has been received
  bool isshowCount = true;
};
// One for each entry, in its order: awardlist->SetItems(ItemModels(row->Reward));
std::vector<ItemCommonModel> ItemModels(const IntMap& things, bool isreceive = false);
// The same for what has arrived: each piece by itself, since only items show how many there are.
std::vector<ItemCommonModel> PieceModels(const IntMap& things);

class ItemCommonPrefab : public OSAItem<ItemCommonModel> {
 public:
  void RefreshData(int32_t id, int64_t count = 1, int64_t curCount = 0, bool isreceive = false) {
    SetModel({id, count, curCount, isreceive});
  }
  // After filling:
  void IsReceive(bool isreceive, bool isreceived);  // can be received, has been
  void ToGray() { SetGrey(true); }

  Action<> CustomCallback;  // a tap does this instead
  void OnClickIconBtn();

  // All widgets are optional.
  Ref<engine::Image> frame, icon;
  Ref<engine::Label> ItemName, Count;
  Ref<Object> botton;             // lies behind the count
  Ref<Object> Receive, Received;  // marks
  Ref<engine::Label> levelLabel;  // class of equipment; its parent is the badge
  Ref<Object> partobj;            // badge of a war machine's kind
  Ref<engine::Image> partBg, part;
  Ref<engine::Image> qualitylevel;  // badge of its quality's step
  Ref<engine::Label> qualitylevelTxt;
  Ref<Object> Quality, specialImg;  // marks of special war machines and heroes
  Ref<engine::Button> btn;          // may be disabled

  int32_t autoLoadItemId = 0;                        // shown from the start
  bool useSkinHead = false;                          // skins show the head instead of the figure
  std::vector<engine::Sprite> ItemQualityFrameList;  // by quality − 1; empty: those that all use

  void UpdateViews() override;
  DESCRIBE(frame, icon, ItemName, Count, botton, Receive, Received, levelLabel, partobj, partBg, part,
           qualitylevel, qualitylevelTxt, Quality, specialImg, btn, autoLoadItemId, useSkinHead,
           ItemQualityFrameList)
  ACTIONS(OnClickIconBtn)

 private:
  void CpnStart() override;
  void Clean();
  void SetGrey(bool grey);
  void Face(const ItemLook& look, const std::string& picture);
  void PetBadges(const DRPet& pet);
  void ShowCount(bool show);
  int32_t pictured_ = 0;  // id whose picture is loaded
};

// "×9999", "×23K"; with a second number "20000/3".
std::string ItemCountText(int64_t count, int64_t curCount = 0);
