#pragma once
// The offer on a result screen to get a normal level's reward once more, for a rewarded video.
#include "framework/objects/component_base.h"
#include "ui/framework/screen.h"
#include "ui/widgets/month_card_widgets.h"

class LevelResultDouble : public GameComponent {
 public:
  void InitData(bool victory, Action<IntMap> doubled);  // `doubled` gets the extra reward
  Task<> OnClickDoubleReward();
  bool IsOffered() const { return offer->ActiveInTree(); }

  Ref<Object> offer;
  Ref<Label> DoubleCount_TEXT;
  Ref<Object> doubleTag;            // stamped on once the reward is doubled
  Ref<MonthCardTips> monthCardobj;  // recommends the card that skips videos; may be absent
  // Offers by the counters of the player's storage record, and after defeats only now and then, instead of by
  // the server's daily count.
  bool byInterval = false;
  DESCRIBE(offer, DoubleCount_TEXT, doubleTag, monthCardobj, byInterval)
  ACTIONS(OnClickDoubleReward)

 private:
  bool CheckDoubleRewardCopy();
  static bool CheckDoubleReward(bool victory);
  void CheckLostAnswer();
  void ShowDoubled(const IntMap& extra);
  void Stamp();

  Action<IntMap> doubled_;
  int32_t videosBefore_ = 0;  // today's, when the offer was made
  bool asking_ = false;
};
