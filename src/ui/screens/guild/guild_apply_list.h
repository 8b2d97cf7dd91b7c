#pragma once
// The panel in which the leader accepts or rejects the players who have applied.
#include <deque>

#include "ui/screens/guild/guild_member_list.h"

class GuildApplyList : public UIGuildMemberBase {
 public:
  void UpdatePanel();  // opens it; from then on it follows the held applications
  void OnClickApplyAll() { DecideAll(true); }
  void OnClickRejectAll() { DecideAll(false); }
  void OnClickClose() { Hide(); }

  Ref<Object> nullTips;
  float tipInterval = 1;  // seconds between two failure toasts
  DESCRIBE_MORE(UIGuildMemberBase, nullTips, tipInterval)
  ACTIONS(OnClickApplyAll, OnClickRejectAll, OnClickClose)

 private:
  void UpdateMemberData() override;
  void Update() override;
  void OnClickMemberApply(std::string id, bool agree);
  void DecideAll(bool agree);
  Task<> Decide(StringList ids, bool agree);

  std::deque<std::string> faildTips;  // names of applicants for whom the decision failed
  double next_tip_ = 0;               // game time
};
