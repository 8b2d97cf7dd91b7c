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
  // Offers it less often: after a defeat only when that was long, and came after others without the offer.
  bool byInterval = false;
  DESCRIBE(offer, DoubleCount_TEXT, doubleTag, monthCardobj, byInterval)
  ACTIONS(OnClickDoubleReward)

 private:
  static bool CheckDoubleReward(bool victory);
  void CheckLostAnswer();
  void ShowDoubled(const IntMap& extra);
  void Stamp();

  Action<IntMap> doubled_;
  int32_t videosBefore_ = 0;  // today's, when the offer was made
  bool asking_ = false;
};
