/*
 * Keeps one member's record between clicks, so that the tabs and the leader's actions apply to
 * whoever was shown last. UpdatePanel has to come before the other calls, as it sets that record.
 */
#pragma once
// A member's card: his hero, his figures and what he wears. The leader hands over or removes him here.
#include "ui/screens/guild/guild_widgets.h"
#include "ui/widgets/member_slots.h"
#include "ui/widgets/model_holder.h"
#include "util/shared.h"

class GuildPlayerInfo : public GameComponent {
 public:
  ENUM(ItemTab, equ, acc, chip);

  void UpdatePanel(Shared<const proto::guild::GuildMemberDetailInfo> member);
  void OnClickToggle(ItemTab tab);
  void OnChangeLeader();
  Task<> OnKickMember();
  void OnClickClose() { Hide(); }

  Ref<Object> LeaderPower;
  Ref<GuildHeroIcon> heroIcon;
  Ref<Label> nameLabel, UserID, FlowerLabel, atkLabel, hpLabel, RoleLevel;
  Ref<ModelHolder> role;
  // One root for each ItemTab. OnClickToggle shows the chosen one and hides the other two.
  Ref<UIUpdateEquipSlot> EquRoot;
  Ref<UIUpdateAccSlot> AccRoot;
  Ref<UIUpdateChipSlot> ChipRoot;
  Ref<Toggle> equipToggle;
  DESCRIBE(LeaderPower, heroIcon, nameLabel, UserID, FlowerLabel, atkLabel, hpLabel, RoleLevel, role, EquRoot,
           AccRoot, ChipRoot, equipToggle)
  ACTIONS(OnClickToggle, OnChangeLeader, OnKickMember, OnClickClose)

 private:
  void ShowRole();
  // Runs once the leader has confirmed in the box that OnChangeLeader opens.
  Task<> HandOver();
  // Null until the first UpdatePanel, and replaced by each later one.
  Shared<const proto::guild::GuildMemberDetailInfo> data;
};
