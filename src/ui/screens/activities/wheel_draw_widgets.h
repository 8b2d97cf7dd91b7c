#pragma once
// The parts of the festival wheel's screen: its slots, the page that chooses a prize, and the showcase.
#include "engine/render/skeleton.h"
#include "tables/parts.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/widgets/model_holder.h"

struct DRWheelDrawPool;

// One star or moon slot.
class WheelDrawAwardCell : public ComponentBase {
 public:
  // `onChoose` runs at a tap on a slot whose prize the player may choose; without it a tap explains the
  // prize.
  void UpdateData(const DRWheelDrawPool& slot, ItemCount prize, Action<> onChoose = {});
  int32_t SlotId() const { return slot_; }
  void SetGetState(bool isGet) { SetObjActive(wonMark, isGet); }
  void ShowFlash(bool show) { flash->SetActive(show); }
  void PlayGetHighRewardAnim();
  void OnClickCell() { onClickCallback(); }

  Ref<ItemCommonPrefab> itemCommonPrefab;
  Ref<Object> wonMark, flash, isEmptyObj, canChangeObj;
  Ref<engine::Skeleton> reward_anim;
  DESCRIBE(itemCommonPrefab, wonMark, flash, isEmptyObj, canChangeObj, reward_anim)
  ACTIONS(OnClickCell)

 private:
  int32_t slot_ = 0;
  Action<> onClickCallback;
};

// Lists the candidates of a slot. At most one is ticked; confirming without a tick takes the choice back.
class SelectAwardPage : public GameComponent {
 public:
  void UpdateData(const DRWheelDrawPool& slot, int32_t selectedItem, Action<> stored);
  Task<> OnClickConfirm();
  void OnClickCloseBtn() { Hide(); }

  Ref<Object> content_root;
  Prefab cellPrefab;
  DESCRIBE(content_root, cellPrefab)
  ACTIONS(OnClickConfirm, OnClickCloseBtn)

 private:
  void OnClickCell(int32_t item);
  void Tick(int32_t item);

  int32_t slot_ = 0, curr_select_item_id = 0;
  Action<> callback;
};

// The showcase. After an opening animation it shows the featured prizes in turn: heroes, skins, war machines
// and lords as figures, walls as pictures, anything else as an item cell.
class PortraitChangeNode : public ComponentBase {
 public:
  void UpdateData(IntList ids, size_t startIndex);  // an index past the end begins with the opening animation
  void OnClickChange();

  Ref<ModelHolder> figure;
  Ref<Image> WallIcon;
  Ref<ItemCommonPrefab> itemCommonPrefab;
  Ref<Label> prizeName;
  Ref<engine::Skeleton> loop_end_anim;
  Ref<Object> loop_end_anim_hide_obj;
  int32_t loop_end_anim_can_play_count = 1;
  float loop_end_anim_time = 4.6f, delay_change_time = 5;  // seconds
  DESCRIBE(figure, WallIcon, itemCommonPrefab, prizeName, loop_end_anim, loop_end_anim_hide_obj,
           loop_end_anim_can_play_count, loop_end_anim_time, delay_change_time)
  ACTIONS(OnClickChange)

 private:
  void ShowNextNode();
  void ShowNextAfter(float seconds);
  void PlayOpening();
  void UpdateNode(int32_t id);
  void HideAllNode();

  IntList id_list;
  size_t idx = 0;
  int32_t end_loop_anim_play_count = 0;
  SchedulerHandle timer_;
};
