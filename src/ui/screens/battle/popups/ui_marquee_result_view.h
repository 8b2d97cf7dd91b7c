#pragma once
// The result panel of the turntable. A gold or diamond chest pays its amount when the panel is closed, or
// three times that for a rewarded video.
#include "framework/enumerations/battle.h"
#include "framework/objects/component_base.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/widgets/month_card_widgets.h"

class UIMarqueeResultVIew : public GameComponent {
 public:
  using MarqueeType = Const::TableDefine::MarqueeType;

  static bool HoldsMoney(MarqueeType type);  // chests of this kind pay gold or diamonds in this level
  // Draws the chest's amount from the level's row. `done` is called once it has been paid.
  void Open(MarqueeType type, Action<> done);
  Task<> OnClickAD();
  Task<> OnClickClose() { return Pay(1); }

  Ref<ItemCommonPrefab> amount;
  Ref<Object> TripleBtn;
  Ref<Label> tripleLabel, ADCountLabel;
  Ref<MonthCardTips> monthCardobj;  // recommends the card that skips videos
  DESCRIBE(amount, TripleBtn, tripleLabel, ADCountLabel, monthCardobj)
  ACTIONS(OnClickAD, OnClickClose)

 private:
  Task<> Pay(int32_t multiple);

  MarqueeType type_ = MarqueeType::Skill;
  int32_t GetResValue = 0;
  bool paid_ = false;
  Action<> done_;
};
