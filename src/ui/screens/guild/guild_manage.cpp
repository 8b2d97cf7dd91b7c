// The guild's particulars and the way out of it. The leader also reaches the settings and the renaming here.
#include "framework/message_box.h"
#include "guild.pb.h"
#include "ui/framework/copy_text.h"
#include "ui/screens/guild/guild_settings.h"

struct DataUIGuildManage {};
using ControllerUIGuildManage = EmptyController<DataUIGuildManage>;

class UIGuildManage : public UIDisplay<DataUIGuildManage> {
 public:
  void OnRefreshView(const std::any&) override {
    guildInfo->InitData();
    // Worked out at each refresh, so the nodes follow the player's present rank.
    for (const auto& node : SettingNodes) node->SetActive(Global<Guild>().IsGuildLeader());
  }
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickModify(bool isChangeName) {
    // One handler serves two buttons: true opens the renaming, false the settings.
    isChangeName ? GuildChangeName->UpdatePanel() : guildSetting->Show();
  }
  void OnClickCopy() { Utils::UI::CopyText(Global<Guild>().GuildInfo->id()); }
  void OnClickQuitGuild() {
    // Nothing is sent yet; Leave runs only when the player confirms in the box.
    Utils::UI::OpenMsgBox(
        {.OnOkEvent = {this, &UIGuildManage::Leave}, .content = "Guild_LeaveTips", .language = true});
  }

  Ref<UIGuildBaseInfo> guildInfo;
  Ref<GuildSetting> guildSetting;
  // The member has the same name as its type, so the leading :: is needed to reach the type.
  Ref<::GuildChangeName> GuildChangeName;
  std::vector<Ref<Object>> SettingNodes;  // only the leader sees them
  DESCRIBE(guildInfo, guildSetting, GuildChangeName, SettingNodes)
  ACTIONS(OnClickModify, OnClickCopy, OnClickQuitGuild)

 private:
  // Starts the request without waiting for it, so its result is not looked at here.
  void Leave() { Spawn(Global<Guild>().RpcGuildGuildLeave()); }
};
SCREEN(UIGuildManage);
