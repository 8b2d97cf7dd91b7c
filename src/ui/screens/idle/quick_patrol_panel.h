#pragma once
// The panel of the patrol screen that pays a patrol at once: a few times a day for energy, once for a video.
#include "data/levels/levels.h"
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/widgets/cost_material.h"
#include "ui/widgets/month_card_widgets.h"
#include "ui/widgets/reward_row.h"
#include "util/table.h"

struct DRPatrol;

// Claims a patrol and shows what it brought; `expected` if the server does not say. False after a failure.
Task<bool> RequestPatrol(Levels::PatrolGain kind, IntMap expected);

class QuickPatrolPanel : public GameComponent {
 public:
  void Open(Row<DRPatrol> table);
  void Close() { Hide(); }
  Task<> OnClickQuick();
  Task<> OnClickAD();

  Ref<RewardRow> FastList;
  Ref<engine::Label> CountLimitLabel;
  Ref<CostMaterialCommon> cost;
  Ref<Object> AdBtn;
  Ref<UILogicButton> payButton;
  Ref<MonthCardTips> monthCardobj;  // recommends the card that skips videos
  DESCRIBE(FastList, CountLimitLabel, cost, AdBtn, payButton, monthCardobj)
  ACTIONS(Close, OnClickQuick, OnClickAD)

 private:
  void ShowToday();
  Task<> Request(Levels::PatrolGain kind);
  Row<DRPatrol> table_{};
  IntMap reward_;
};
