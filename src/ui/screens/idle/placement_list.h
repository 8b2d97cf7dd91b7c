#pragma once
// One tab of the patrol screen: a card for each post of one kind. From its card a post is unlocked, given a
// hero, and emptied.
#include "framework/enumerations/items.h"
#include "framework/objects/component_base.h"
#include "ui/framework/osa_list_adapter.h"
#include "ui/screens/idle/idle_select_role.h"
#include "ui/screens/idle/proficiency_widgets.h"

class IdlePlacementInfo : public GameComponent {
 public:
  Ref<OSAListAdapter> itemlist;
  Ref<IdleSelectRole> selectRole;
  Ref<ReceiveProAward> proaward;
  int32_t curtype = int32_t(Const::TableDefine::IdleType::Training);
  DESCRIBE(itemlist, selectRole, proaward, curtype)

 private:
  void CpnAwake() override;
  void CpnEnable() override { UpdateItemList(); }
  void UpdateItemList();
  Task<> SetRole(Row<DRIdlePlacement> row);  // collects if there is something, else chooses the hero
  Task<> UnlockPlacement(Row<DRIdlePlacement> row);
};
