#pragma once
// The base of the guild pages that own one list, and the row that shows a member or an applicant in it.
#include "ui/screens/guild/guild_widgets.h"
#include "util/shared.h"

namespace proto::guild {
class GuildApplyInfo;
}

class UIGuildMemberBase : public GameComponent {
 public:
  void UpdateMemberList();  // fills the list as soon as it is ready

  Ref<OSAListAdapter> memberList;
  DESCRIBE(memberList)

 protected:
  virtual void UpdateMemberData() = 0;
};

// Either the member or the applicant is set, each with its callback. The callbacks get the user id.
struct GuildMemberApplyModel {
  Shared<const proto::guild::GuildMemberInfo> memberInfo{};
  Action<std::string> callBackInfo{};
  Shared<const proto::guild::GuildApplyInfo> applyInfo{};
  Action<std::string, bool> callBackApply{};  // true: accept
};
