// Founding a guild: its name, texts and join rule, and the chooser in which its emblem is put together.
#include "data/guild/guild_actions.h"
#include "data/player/wallet.h"
#include "framework/enumerations/constants.h"
#include "platform/analytics.h"
#include "tables/guild_banner_tables.h"
#include "ui/screens/guild/guild_settings.h"
#include "ui/screens/guild/join_guild_page.h"

using Const::GuildFlagType;

namespace {

int32_t Cost() { return Const::GetTableConst(Const::TableDefine::ConstType::GuildCreateItemNum); }

const std::vector<const DRAssociationIcon*>& PartsOf(GuildFlagType type) {
  return Utils::Table::Group(&DRAssociationIcon::Type, int32_t(type));
}

// An empty group gives 0 instead of a call to front() on an empty vector, which would be
// undefined.
int32_t FirstPartOf(GuildFlagType type) { return PartsOf(type).empty() ? 0 : PartsOf(type).front()->Id; }

}  // namespace

struct GuildFlagModel {
  Row<DRAssociationIcon> iconTable;
  bool chosen = false;
  Action<Row<DRAssociationIcon>> callBack;
};

class GuildFlagItem : public OSAItem<GuildFlagModel> {
 public:
  void UpdateViews() override {
    flag->SetData(*data->iconTable);
    chosen->SetActive(data->chosen);
  }
  // Action(...) makes a copy to call. The callback leads through OnClickIconItem to
  // UpdateFlagList, which hands the list new items, so the one held in data may be replaced while
  // it is still running.
  void OnClickIcon() { Action(data->callBack)(data->iconTable); }  // refills this cell

  Ref<UIGuildFlag> flag;
  Ref<Object> chosen;
  DESCRIBE(flag, chosen)
  ACTIONS(OnClickIcon)
};
CELL(GuildFlagModel, GuildFlagItem);

// Its preview and its tab stay as they are from one opening to the next.
class ChangeGuildIcon : public GameComponent {
 public:
  // Sets the preview alone. The marks in the list are worked out from it when UpdateFlagList next
  // runs: at the start, on a change of tab or on a pick.
  void SetDefaultFlag(GuildEmblem emblem) { guildFlag->SetData(emblem); }
  void OnClickGroup(int32_t type) {
    flagType = GuildFlagType(type);
    UpdateFlagList();
  }
  // The emblem is read back from the preview, which holds the only record of the picks. Closing
  // with OnClickClose skips onConfirmed, so the founding page keeps the emblem it had.
  void OnClickChange() {
    onConfirmed(guildFlag->Emblem());
    Hide();
  }
  void OnClickClose() { Hide(); }

  Action<GuildEmblem> onConfirmed;

  Ref<OSAGridAdapter> list;
  Ref<UIGuildFlag> guildFlag;
  DESCRIBE(list, guildFlag)
  ACTIONS(OnClickGroup, OnClickChange, OnClickClose)

 private:
  void CpnStart() override { UpdateFlagList(); }
  // One test serves both tabs, so a banner and an icon must not share an id. With a preview of
  // banner 3 and icon 12, the banner tab marks 3 and the icon tab marks 12.
  void UpdateFlagList() {
    const GuildEmblem preview = guildFlag->Emblem();
    std::vector<GuildFlagModel> cells;
    for (const DRAssociationIcon* part : PartsOf(flagType))
      cells.push_back({part,
                       part->Id == preview.banner || part->Id == preview.icon,
                       {this, &ChangeGuildIcon::OnClickIconItem}});
    list->SetItems(std::move(cells));
  }
  void OnClickIconItem(Row<DRAssociationIcon> part) {
    // The preview has to change before the list is refilled, because UpdateFlagList takes its
    // marks from there.
    guildFlag->SetDataByType(*part);
    UpdateFlagList();
  }

  GuildFlagType flagType = GuildFlagType::Banner;
};
REGISTER(ChangeGuildIcon);

class CreateGuild : public BaseGuildPage {
 public:
  void OnClickChangeIcon() { changeIconPage->Show(); }
  Task<> OnClickCreate() {
    // Cost, name and form are checked in turn, and the first that fails ends the task before
    // anything is sent.
    if (!Global<Wallet>().CheckDiamondCost(Cost())) co_return;
    if (!Utils::Game::CheckGuildName(nameInput->Text())) co_return;
    const auto settings = form->Read();
    if (!settings) co_return;
    const bool founded =
        co_await Global<Guild>().RpcGuildCreate(nameInput->Text(), guildFlag->Emblem(), *settings);
    // After a refusal the page stays open with what the player has entered, so he can change it
    // and try again.
    if (founded) Hide();
  }

  Ref<ChangeGuildIcon> changeIconPage;
  Ref<UIGuildFlag> guildFlag;
  Ref<engine::InputField> nameInput;
  Ref<GuildSettingsForm> form;
  Ref<Label> CostLabel;
  DESCRIBE(changeIconPage, guildFlag, nameInput, form, CostLabel)
  ACTIONS_MORE(BaseGuildPage, OnClickChangeIcon, OnClickCreate)

 private:
  void CpnEnable() override { ChannelLogic::SendShuShuPageEvent("12-6"); }
  void CpnStart() override {
    SetTextEx(CostLabel, std::to_string(Cost()));
    const GuildEmblem first{FirstPartOf(GuildFlagType::Banner), FirstPartOf(GuildFlagType::Icon)};
    UpdateFlag(first);
    // The chooser starts from the same emblem as the page. Otherwise confirming without a pick
    // would replace the page's emblem with a different one.
    changeIconPage->SetDefaultFlag(first);
    changeIconPage->onConfirmed = {this, &CreateGuild::UpdateFlag};
  }
  void UpdateFlag(GuildEmblem emblem) { guildFlag->SetData(emblem); }
};
REGISTER(CreateGuild);

struct DataUIGuildCreate {};
using ControllerUIGuildCreate = EmptyController<DataUIGuildCreate>;

// Its template holds a CreateGuild, which runs by itself.
class UIGuildCreate : public UIDisplay<DataUIGuildCreate> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE()
};
SCREEN(UIGuildCreate);
