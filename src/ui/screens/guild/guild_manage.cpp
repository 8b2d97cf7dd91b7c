// The leader's screen for the guild's name, texts and join rule.
#include "data/guild/guild_actions.h"
#include "data/player/wallet.h"
#include "framework/table_enumerations.h"
#include "guild.pb.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"

struct DataUIGuildManage {};
using ControllerUIGuildManage = EmptyController<DataUIGuildManage>;

class UIGuildManage : public UIDisplay<DataUIGuildManage> {
 public:
  void OnInitDisplay() override {
    const auto& guild = *Global<Guild>().GuildInfo;
    nameInput->SetSilently(guild.name());
    form->DescInput->SetSilently(guild.desc());
    form->noticeInput->SetSilently(guild.notice());
    form->freeType->SetSilently(guild.apply_type() == int32_t(Const::GuildApplyType::Free));
    SetTextEx(CostLabel, std::to_string(Cost()));
  }
  Task<> OnClickChangeName() {
    if (!Global<Wallet>().CheckDiamondCost(Cost()) || !Utils::Game::CheckGuildName(nameInput->Text()))
      co_return;
    const bool done = co_await Global<Guild>().RpcGuildRename(nameInput->Text());
    if (done) Utils::UI::OpenUITips("Guild_ChangeSuccess", true);
  }
  Task<> OnClickModify() {
    const auto settings = form->Read();
    if (!settings) co_return;
    const bool done = co_await Global<Guild>().RpcGuildModifySetting(*settings);
    if (!done) co_return;
    Utils::UI::OpenUITips("Guild_ChangeSuccess", true);
    CloseSelf();
  }

  Ref<engine::InputField> nameInput;
  Ref<GuildSettingsForm> form;
  Ref<Label> CostLabel;
  DESCRIBE(nameInput, form, CostLabel)
  ACTIONS(OnClickChangeName, OnClickModify)

 private:
  static int32_t Cost() { return Const::GetTableConst(Const::TableDefine::ConstType::GuildRenameCost); }
};
SCREEN(UIGuildManage);
