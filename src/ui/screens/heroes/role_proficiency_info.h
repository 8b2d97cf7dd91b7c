#pragma once
// The panel of the Heroes tab for a hero's proficiency, which grows as he fights: his tier, the way to the
// next, and a reward to claim for each.
#include "ui/framework/screen.h"
#include "util/table.h"

struct DRRole;

class RoleProficiencyInfo : public GameComponent {
 public:
  void SetData(Row<DRRole> table);  // of an owned hero; shows the panel
  void Redraw();                    // call it when the roster has changed
  void OnCloseBtn() { Hide(); }

  Ref<OSAListAdapter> itemlist;
  Ref<Label> progress, curProf, nextProf;
  Ref<Image> curIcon, nextIcon;
  Ref<Slider> slider;
  Ref<Object> curObj, nextObj;
  DESCRIBE(itemlist, progress, curProf, nextProf, curIcon, nextIcon, slider, curObj, nextObj)
  ACTIONS(OnCloseBtn)

 private:
  void ShowProgress(int32_t points, int32_t tier);
  Task<> OnReceive(int32_t tier);

  Row<DRRole> curTable;
};
