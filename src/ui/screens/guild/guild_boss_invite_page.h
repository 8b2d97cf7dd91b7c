#pragma once
// The panel in which the player chooses up to five members for his fight group and starts the boss fight.
// The group is kept by GuildRaid and outlives the panel. Unused: no screen shows the panel, and the fight
// does not read the group.
#include "data/guild/guild_raid.h"
#include "ui/screens/guild/guild_widgets.h"

// One place of the group. A tap takes its member out.
class GuildInviteSlot : public GameComponent {
 public:
  void SetData(GuildRaid::Invitee member, Action<GuildRaid::Invitee> onTap);  // null: an empty place
  void OnClickSlot();
  const GuildRaid::Invitee& Data() const { return curData; }

  Ref<GuildHeroIcon> Icon;
  DESCRIBE(Icon)
  ACTIONS(OnClickSlot)

 private:
  GuildRaid::Invitee curData;
  Action<GuildRaid::Invitee> on_tap_;
};

class GuildBossInvitePage : public GameComponent {
 public:
  // Opens it with the answer of GuildRaid::RpcGuildBossInviteList, which may be null.
  void UpdatePanel(Shared<const proto::guild::GuildBossInviteListRes> answer);
  int InSlot(const proto::guild::GuildBossInviteInfo& member) const;  // the slot's index, or -1

  void OnClickOK();
  void OnClickHelp() { helpPanel->SetActive(true); }
  void OnClickCloseHelp() { helpPanel->SetActive(false); }
  void OnClickClose() { Hide(); }

  Ref<Object> helpPanel, nulltips;
  Ref<Label> fightCountLabel;
  Ref<OSAListAdapter> list;
  std::vector<Ref<GuildInviteSlot>> memberSlots;
  DESCRIBE(helpPanel, fightCountLabel, nulltips, list, memberSlots)
  ACTIONS(OnClickOK, OnClickHelp, OnClickCloseHelp, OnClickClose)

 private:
  void UpdateMemberList();
  void UpdateBattleSlot();
  void OnClickMemberInvite(GuildRaid::Invitee member);  // adds or removes him
  void StartFight();

  std::vector<GuildRaid::Invitee> tmpDatas;  // the members on offer, the strongest first
};
