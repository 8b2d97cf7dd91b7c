// The screen over the guild hall: the stick, emotes and lines, flowers for the member nearby, and the way
// out. It holds the only exit, so the back key leaves the hall and nothing closes the screen.
#include "battle/units/hero.h"
#include "data/guild/guild_square.h"
#include "data/levels/level_entry.h"
#include "framework/constants.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/player_tables.h"
#include "ui/framework/motion_widgets.h"
#include "ui/screens/guild/scene_guild.h"
#include "util/text.h"

// Feeds both the emoji grid and the list of lines. The callback differs between them, because each
// closes its own panel after a tap.
struct ExpressionModel {
  Row<DRPlazaExpression> table;
  Action<Row<DRPlazaExpression>> callBack;
};

class EmojiItem : public OSAItem<ExpressionModel> {
 public:
  void UpdateViews() override { SetPicture(*EmojiIcon, *data->table, "Icon"); }
  void OnClickItem() { data->callBack(data->table); }

  Ref<Image> EmojiIcon;
  DESCRIBE(EmojiIcon)
  ACTIONS(OnClickItem)
};
CELL(ExpressionModel, EmojiItem);

class TextItem : public OSAItem<ExpressionModel> {
 public:
  void UpdateViews() override { SetText(content, data->table->Language); }
  void OnClickItem() { data->callBack(data->table); }

  Ref<Label> content;
  DESCRIBE(content)
  ACTIONS(OnClickItem)
};
REGISTER(TextItem);

namespace {

void FillExpressions(OSAListAdapter& list, ExpressionType type, const Action<Row<DRPlazaExpression>>& onTap) {
  std::vector<ExpressionModel> cells;
  // Takes just the table rows of the wanted type, and gives each cell the same callback with its
  // own row.
  for (const DRPlazaExpression* row : Utils::Table::Group(&DRPlazaExpression::Type, int32_t(type)))
    cells.push_back({row, onTap});
  list.SetItems(std::move(cells));
}

// The two talk panels are open one at a time.
void TogglePanel(UIShowObjByScale& panel, UIShowObjByScale& other) {
  panel.OnClickObj();
  // OnClickObj flips a panel, so the other is asked first whether it shows: flipping a closed one
  // would open it. With emotes open, a tap on the text button opens the lines and closes the
  // emotes, and a second tap just closes the lines.
  if (other.IsShow()) other.OnClickObj();
}

void Say(Row<DRPlazaExpression> row) {
  // If there is no hall, the line is dropped.
  if (const auto hall = SceneGuild::Instance()) hall->AddHeroTalk(row);
}

}  // namespace

struct DataUIGuildScene {};
using ControllerUIGuildScene = EmptyController<DataUIGuildScene>;

class UIGuildScene : public UIDisplay<DataUIGuildScene> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("12-11");
    // Must be read before the first ShowFlowerCount, which prints it as the limit; until then it
    // is 0.
    MaxFlowerNum = Const::GetTableConst(Const::TableDefine::ConstType::GuildFlowerCount);
    if (const auto hall = SceneGuild::Instance()) hall->OnNearHeroEvent.Add(this, &UIGuildScene::OnNearHero);
    // The count is redrawn on every change of the square's data, so sending a flower needs no
    // redraw of its own.
    Global<GuildSquare>().GuildSquareData.Changed.Add(this, &UIGuildScene::ShowFlowerCount);
    ShowFlowerCount();
    FillExpressions(*emojiList, ExpressionType::Emote, {this, &UIGuildScene::OnClickEmojiItem});
    FillExpressions(*textList, ExpressionType::Line, {this, &UIGuildScene::OnClickTextItem});
  }
  void OnClickEmoji() { TogglePanel(*EmojiObj, *TextObj); }
  void OnClickText() { TogglePanel(*TextObj, *EmojiObj); }
  void OnClickQuitGuildScene() { Utils::Game::QuitGuildScene(); }
  void OnClickSendingFlowers() {
    if (!near_member_) return;
    // The button is grey in this case but still takes the click, and the tip tells the player why
    // no flower goes out.
    if (near_member_->CurFlowerNum() > 0) return Utils::UI::OpenUITips("Guild_NoSend", true);
    Spawn(near_member_->SendFlower(SendFlowerRoot));
  }

  Ref<UIShowObjByScale> EmojiObj, TextObj;
  Ref<OSAListAdapter> textList;
  Ref<OSAGridAdapter> emojiList;
  Ref<Object> SendFlowerRoot;
  Ref<Image> SendBtn;
  Ref<Label> FlowerCount, NameLabel;
  DESCRIBE(EmojiObj, TextObj, textList, emojiList, SendFlowerRoot, SendBtn, FlowerCount, NameLabel)
  ACTIONS(OnClickEmoji, OnClickText, OnClickQuitGuildScene, OnClickSendingFlowers)

 private:
  void OnClickEmojiItem(Row<DRPlazaExpression> row) {
    Say(row);
    // The tap came from the open panel, so flipping it closes it.
    OnClickEmoji();
  }
  void OnClickTextItem(Row<DRPlazaExpression> row) {
    Say(row);
    OnClickText();
  }
  // Called with null when no hero is near, which hides the flower panel and clears the member.
  void OnNearHero(Hero* hero) {
    const Ref<GuildLogicRoot> member = hero ? hero->object().FindBelow<GuildLogicRoot>() : nullptr;
    // Hidden for everyone once the day's flowers are spent: with a limit of 10 it shows at a total
    // of 9 and not at 10.
    SendFlowerRoot->SetActive(member && Global<GuildSquare>().TotalFlowerNum() < MaxFlowerNum);
    SendBtn->grey = member && member->CurFlowerNum() > 0;
    // The exchange always stores the new member and yields the former one. The name is written
    // only for a different member, while the two lines above run each time, since the flower
    // counts can change with the same member nearby.
    if (std::exchange(near_member_, member).Get() == member.Get() || !member) return;
    SetTextEx(NameLabel, Plain(member->PlayerName()));
  }
  void ShowFlowerCount() {
    SetTextEx(FlowerCount, Utils::String::Fraction(Global<GuildSquare>().TotalFlowerNum(), MaxFlowerNum));
  }

  // Null while nobody is near. OnClickSendingFlowers sends to this member.
  Ref<GuildLogicRoot> near_member_;
  int32_t MaxFlowerNum = 0;  // a day
};
SCREEN(UIGuildScene);
