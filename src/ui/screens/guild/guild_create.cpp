// Founding a guild: name, texts, join rule and emblem.
#include "data/guild/guild_actions.h"
#include "data/player/wallet.h"
#include "platform/analytics.h"
#include "tables/guild_banner_tables.h"
#include "ui/screens/guild/guild_widgets.h"

namespace {

int32_t Cost() { return Const::GetTableConst(Const::TableDefine::ConstType::GuildCreateItemNum); }

// The row after `id` among those of the type; the first one after the last, or for an unknown id.
int32_t NextPart(Const::GuildFlagType type, int32_t id) {
  const auto& rows = Utils::Table::Group(&DRAssociationIcon::Type, int32_t(type));
  for (size_t i = 0; i + 1 < rows.size(); ++i)
    if (rows[i]->Id == id) return rows[i + 1]->Id;
  return rows.empty() ? 0 : rows.front()->Id;
}

}  // namespace

struct DataUIGuildCreate {};
using ControllerUIGuildCreate = EmptyController<DataUIGuildCreate>;

class UIGuildCreate : public UIDisplay<DataUIGuildCreate> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-6");
    SetTextEx(CostLabel, std::to_string(Cost()));
    OnClickBanner();
    OnClickIcon();
  }
  void OnClickBanner() {
    emblem_.banner = NextPart(Const::GuildFlagType::Banner, emblem_.banner);
    guildFlag->SetData(emblem_);
  }
  void OnClickIcon() {
    emblem_.icon = NextPart(Const::GuildFlagType::Icon, emblem_.icon);
    guildFlag->SetData(emblem_);
  }
  Task<> OnClickCreate() {
    if (!Global<Wallet>().CheckDiamondCost(Cost()) || !Utils::Game::CheckGuildName(nameInput->Text()))
      co_return;
    const auto settings = form->Read();
    if (!settings) co_return;
    const bool founded = co_await Global<Guild>().RpcGuildCreate(nameInput->Text(), emblem_, *settings);
    if (founded) CloseSelf();
  }

  Ref<UIGuildFlag> guildFlag;
  Ref<engine::InputField> nameInput;
  Ref<GuildSettingsForm> form;
  Ref<Label> CostLabel;
  DESCRIBE(guildFlag, nameInput, form, CostLabel)
  ACTIONS(OnClickBanner, OnClickIcon, OnClickCreate)

 private:
  GuildEmblem emblem_;
};
SCREEN(UIGuildCreate);
