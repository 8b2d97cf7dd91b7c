#pragma once
// The two panels of the target task screen.
#include "engine/render/skeleton.h"
#include "ui/framework/countdown_common.h"
#include "ui/screens/heroes/check_role_widgets.h"
#include "ui/screens/heroes/hero_badges.h"
#include "ui/screens/tasks/medals_info.h"
#include "ui/widgets/effects.h"
#include "ui/widgets/model_holder.h"
#include "ui/widgets/tabs.h"
#include "ui/widgets/task_list.h"

// The tasks of a page in their sub-tabs, the time that is left, and the hero page's gift.
class TargetTaskInfo : public GameComponent {
 public:
  void SetData(int32_t type, Action<> onEnded);
  void Refresh();
  Task<> OnGuildReceive();

  Ref<TaskList> itemlist;
  Ref<Tabs> toggleList;
  Ref<Object> guidAward;  // the gift's button
  Ref<CountdownCommon> countdown;
  Ref<Object> timeObj;  // the countdown's frame
  Ref<engine::Skeleton> claimEffect;
  DESCRIBE(itemlist, toggleList, guidAward, countdown, timeObj, claimEffect)
  ACTIONS(OnGuildReceive)

 private:
  void OnToggle(int32_t subTab);
  void OnClaimed(TaskLook task);
  void OnTimeUp();

  int32_t curtype = 0;
  Action<> on_ended_;
  bool busy_ = false;
};

Row<DRRole> HeroInLastBox(int32_t page);  // null when it holds none

// The medal bar of a page, below the hero whom its last box holds.
class TargetTaskMedalInfo : public MedalsInfo {
 public:
  void SetData(int32_t type);

  Ref<ModelHolder> root;
  Ref<Object> banner;  // when there is no hero
  Ref<RoleName> Role;
  Ref<CheckRoleSkill> roleskill;
  Ref<RoleRarityInfo> rarityObj;
  DESCRIBE_MORE(MedalsInfo, root, banner, Role, roleskill, rarityObj)
};
