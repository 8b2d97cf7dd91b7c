#pragma once
// The cells of the card page: a card that flips over, and a step of the ladder of cards turned.
#include "data/player/milestone.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"

struct TurnCardItemModel {
  int32_t activity = 0;
  int32_t index = 0;                             // position on the board
  Action<int32_t, Action<>> OnClickTurnCardBtn;  // gets the position and the card's flip
  bool reset = false;                            // the board has just been reset: flip back
};

class TurnCardItemPrefab : public OSAItem<TurnCardItemModel> {
 public:
  void UpdateViews() override;
  void OnClickBtn();

  Ref<ItemCommonPrefab> item;
  Ref<Object> frontImg, backImg, btn;
  Ref<Label> itemname;
  float aniTime = 1;  // seconds for each half of the flip
  DESCRIBE(item, frontImg, backImg, btn, itemname, aniTime)
  ACTIONS(OnClickBtn)

 private:
  enum class CardType { Front, Back };  // the side in view
  bool ShowReward();                    // false while the card has not been turned
  void Ani();
  void FlipTo(CardType side);
  void Rest(CardType side);

  CardType curtype = CardType::Back;
  engine::TweenHandle flip_;
};

struct TurnCardTimesAwardModel {
  Milestone step;
  float lastTimes = 0;  // the target of the step before
  Action<int32_t> OnReceiveBtn;
};

class TurnCardTimesAwardItem : public OSAItem<TurnCardTimesAwardModel> {
 public:
  void UpdateViews() override;
  void OnClickReceiveBtn() { data->OnReceiveBtn(data->step.id); }

  Ref<Label> num;
  Ref<Slider> img;  // the way from the step before
  Ref<Object> btn, lightObj;
  Ref<ItemCommonPrefab> item;
  DESCRIBE(num, img, btn, lightObj, item)
  ACTIONS(OnClickReceiveBtn)
};
