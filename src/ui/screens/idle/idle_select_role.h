#pragma once
// The panel in which the player chooses the hero of a post, or takes him out by tapping him again.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/osa_list_adapter.h"
#include "ui/screens/idle/proficiency_widgets.h"
#include "ui/widgets/model_holder.h"
#include "util/table.h"

struct DRIdlePlacement;

class IdleSelectRole : public GameComponent {
 public:
  void SetData(Row<DRIdlePlacement> post);  // shows the panel
  Task<> OnClickOKBtn();
  void RefreshPage() { Hide(); }
  void OpenWindomTips() { windomObj->SetActive(!windomObj->Active()); }

  Ref<OSAGridAdapter> itemlist;
  Ref<engine::Label> placememtName, maxTime, tipsTxt;
  Ref<ModelHolder> root;
  Ref<SetRolePro> setPro;
  Ref<Object> instituteObj, windomObj;
  Ref<ItemCommonPrefab> item;
  Ref<engine::Label> income, roleLevel;
  Ref<engine::Image> icon;
  DESCRIBE(itemlist, placememtName, maxTime, tipsTxt, root, setPro, instituteObj, windomObj, item, income,
           roleLevel, icon)
  ACTIONS(OnClickOKBtn, RefreshPage, OpenWindomTips)

 private:
  void SelectRole(int32_t heroId);
  void UpdateRoleList();
  void ShowChosen();

  Row<DRIdlePlacement> curtable{};
  int32_t initRoleId = 0;  // who works there now; 0: nobody
  int32_t chosen_ = 0;
};
