#pragma once
// The two read-only lists of the guild's details: who came and went, and what each guild level brings.
#include "ui/screens/guild/guild_member_list.h"

class GuildNotices : public UIGuildMemberBase {
  void UpdateMemberData() override;
  DESCRIBE_MORE(UIGuildMemberBase)
};

class GuildLevel : public GameComponent {
 public:
  void OnClickClose() { Hide(); }

  Ref<OSAListAdapter> list;
  DESCRIBE(list)
  ACTIONS(OnClickClose)

 private:
  void CpnStart() override;
};
