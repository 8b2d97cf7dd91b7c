// The screen over the guild hall: the stick, emotes and phrases, flowers for the member nearby, and the way
// out, which the back key also takes.
#include "data/guild/guild_square.h"
#include "data/levels/level_entry.h"
#include "framework/table_enumerations.h"
#include "platform/analytics.h"
#include "tables/player_tables.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/screens/guild/scene_guild.h"
#include "util/text.h"

struct ExpressionModel {
  Row<DRPlazaExpression> table;
};

class ExpressionItem : public OSAItem<ExpressionModel> {
 public:
  void UpdateViews() override {
    const bool emote = data->table->Type == GuildLogicRoot::kEmote;
    SetObjActive(EmojiIcon, emote);
    SetObjActive(content, !emote);
    if (emote) SetPicture(*EmojiIcon, *data->table, "Icon");
    SetText(content, data->table->Language);
  }
  void OnClickItem() {
    if (const auto hall = SceneGuild::Instance()) hall->AddHeroTalk(*data->table);
  }

  Ref<Image> EmojiIcon;
  Ref<Label> content;
  DESCRIBE(EmojiIcon, content)
  ACTIONS(OnClickItem)
};
CELL(ExpressionModel, ExpressionItem);

struct DataUIGuildScene {};
using ControllerUIGuildScene = EmptyController<DataUIGuildScene>;

class UIGuildScene : public UIDisplay<DataUIGuildScene> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-11");
    std::vector<ExpressionModel> rows;
    for (const auto& row : Utils::Table::LoadAll<DRPlazaExpression>()) rows.push_back({&row});
    expressions->SetItems(std::move(rows));
  }
  void OnClickEmoji() { SetObjActive(expressions, !expressions->object().Active()); }
  void OnClickQuitGuildScene() { Utils::Game::QuitGuildScene(); }
  Task<> OnClickSendingFlowers() {
    if (!NearMember()) co_return;
    const std::string id = NearMember()->memberID;
    if (Global<GuildSquare>().GetFlowerNum(id) > 0) co_return Utils::UI::OpenUITips("Guild_NoSend", true);
    const bool sent = co_await Global<GuildSquare>().RpcGuildSendFlower(id);
    if (sent) Global<GuildSquare>().SendFlowerToUser(id);
  }

  Ref<OSAGridAdapter> expressions;
  Ref<Object> SendFlowerRoot;
  Ref<Label> NameLabel;
  DESCRIBE(expressions, SendFlowerRoot, NameLabel)
  ACTIONS(OnClickEmoji, OnClickQuitGuildScene, OnClickSendingFlowers)

 private:
  static Ref<GuildLogicRoot> NearMember() {
    return SceneGuild::Instance() ? SceneGuild::Instance()->nearMember : Ref<GuildLogicRoot>();
  }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float) override {
    const int32_t sent = Global<GuildSquare>().TotalFlowerNum();
    const int32_t most = Const::GetTableConst(Const::TableDefine::ConstType::GuildFlowerCount);
    SendFlowerRoot->SetActive(NearMember() && sent < most);
    if (NearMember())
      SetTextEx(NameLabel, Plain(NearMember()->PlayerName) + "  " + Utils::String::Fraction(sent, most));
  }
};
SCREEN(UIGuildScene);
