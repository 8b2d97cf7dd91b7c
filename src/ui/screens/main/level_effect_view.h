#pragma once
// The panel of the Battle tab that lists what passing the selected level several times brings.
#include "framework/objects/component_base.h"
#include "ui/framework/osa_list_adapter.h"

class LevelEffectView : public GameComponent {
 public:
  void Show() override;
  void OnClickClose() { Hide(); }

  Ref<OSAListAdapter> itemlist;
  DESCRIBE(itemlist)
  ACTIONS(OnClickClose)

 private:
  void CpnStart() override;
  void UpdateItemList();
  void Claim(int32_t times);
};
