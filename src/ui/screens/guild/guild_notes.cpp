// The guild's reading matter in three tabs: who came and went, what each guild level brings, and the rules.
#include "guild.pb.h"
#include "tables/guild_banner_tables.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/widgets/tabs.h"
#include "util/text.h"
#include "util/time_help.h"

using Utils::Text::GetLanguageText;

struct GuildNoticesModel {
  std::string title, content;
};

class GuildNoticesItem : public OSAItem<GuildNoticesModel> {
 public:
  void UpdateViews() override {
    SetTextEx(title, data->title);
    SetTextEx(Content, data->content);
  }

  Ref<Label> title, Content;
  DESCRIBE(title, Content)
};
CELL(GuildNoticesModel, GuildNoticesItem);

namespace {

std::vector<GuildNoticesModel> LogLines() {
  const auto& guild = *Global<Guild>().GuildInfo;
  std::vector<GuildNoticesModel> lines;
  for (const auto& note : guild.notesinfo()) {
    const std::string key = "GuildInformation_" + std::to_string(note.notetype() + 1);
    lines.push_back({Utils::TimeHelp::TimeToUTCFullString(note.time(), false),
                     GetLanguageText(key, Plain(note.member_name()), Plain(guild.leader_name()))});
  }
  return lines;
}

std::vector<GuildNoticesModel> LevelLines() {
  std::vector<GuildNoticesModel> lines;
  for (const auto& level : Utils::Table::LoadAll<DRAssociationLv>())
    lines.push_back({"Lv." + std::to_string(level.Id) + "   " + GetLanguageText("UIGuild_7", level.MaxMember),
                     GetLanguageText(level.ShowPrivilege)});
  return lines;
}

}  // namespace

struct DataUIGuildNotes {};
using ControllerUIGuildNotes = EmptyController<DataUIGuildNotes>;

class UIGuildNotes : public UIDisplay<DataUIGuildNotes> {
 public:
  void OnInitDisplay() override {
    tabs->SetTabs({{kLog, "Guild_Log"}, {kLevels, "Guild_Levels"}, {kHelp, "Guild_HelpTitle"}},
                  {this, &UIGuildNotes::ShowTab});
  }

  Ref<Tabs> tabs;
  Ref<OSAListAdapter> list;
  Ref<Object> HelpPage;
  DESCRIBE(tabs, list, HelpPage)

 private:
  enum { kLog, kLevels, kHelp };
  void ShowTab(int32_t tab) {
    HelpPage->SetActive(tab == kHelp);
    SetObjActive(list, tab != kHelp);
    list->SetItems(tab == kLog ? LogLines() : LevelLines());
  }
};
SCREEN(UIGuildNotes);
