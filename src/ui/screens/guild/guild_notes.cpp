/*
 * Turns the held guild record's notes and the table of guild levels into list rows. Each row wraps
 * one source record, and its cell formats the text when it is drawn. The notes wait for the base
 * to find the list ready, while the levels are filled once the component starts and need no guild
 * data.
 */
#include "ui/screens/guild/guild_notes.h"

#include "guild.pb.h"
#include "tables/guild_banner_tables.h"
#include "util/short_text.h"
#include "util/text.h"
#include "util/time_help.h"

REGISTER(GuildNotices);
REGISTER(GuildLevel);

using Utils::Text::GetLanguageText;

namespace {

// By GuildNoteType. Each takes the member's name.
constexpr const char* kNoteTexts[] = {"GuildInformation_1", "GuildInformation_2", "GuildInformation_3"};

}  // namespace

struct GuildNoticesModel {
  proto::guild::GuildNotesInfo Info;
};

class GuildNoticesItem : public OSAItem<GuildNoticesModel> {
 public:
  void UpdateViews() override {
    const auto& note = data->Info;
    const auto type = size_t(note.notetype());
    // With three texts, types 0 to 2 are known. A negative type becomes a huge size_t and fails
    // the same test. An unknown note keeps its time but has no text.
    const bool known = type < std::size(kNoteTexts);
    SetTextEx(Content, known ? GetLanguageText(kNoteTexts[type], Plain(note.member_name())) : "");
    SetTextEx(time, Utils::TimeHelp::TimeToUTCFullString(note.time(), false));
  }

  Ref<Label> Content, time;
  DESCRIBE(Content, time)
};
CELL(GuildNoticesModel, GuildNoticesItem);

void GuildNotices::UpdateMemberData() {
  std::vector<GuildNoticesModel> rows;
  // Each row holds its own copy of the note, so it does not lean on the guild record after this.
  for (const auto& note : Global<Guild>().GuildInfo->notesinfo()) rows.push_back({note});
  memberList->SetItems(std::move(rows));
}

struct GuildLevelPrivilegeModel {
  Row<DRAssociationLv> table;
};

class GuildLevelPrivilegeItem : public OSAItem<GuildLevelPrivilegeModel> {
 public:
  void UpdateViews() override {
    const DRAssociationLv& level = *data->table;
    SetTextEx(levLabel, Utils::Text::LevelText(level.Id));
    // A level with no reputation to reach, 0 or less, reads as MAX.
    SetTextEx(ExpLabel, level.Reputation > 0 ? std::to_string(level.Reputation) : "MAX");
    SetTextEx(MaxLabel, std::to_string(level.MaxMember));
    SetTextEx(PrivilegeLabel, level.ShowPrivilege.empty() ? "" : GetLanguageText(level.ShowPrivilege));
  }

  Ref<Label> levLabel, ExpLabel, MaxLabel, PrivilegeLabel;
  DESCRIBE(levLabel, ExpLabel, MaxLabel, PrivilegeLabel)
};
CELL(GuildLevelPrivilegeModel, GuildLevelPrivilegeItem);

void GuildLevel::CpnStart() {
  std::vector<GuildLevelPrivilegeModel> rows;
  // The row keeps the address of the table's entry, so the loop must go by reference: a copy would
  // be gone after each pass.
  for (const auto& level : Utils::Table::LoadAll<DRAssociationLv>()) rows.push_back({&level});
  list->SetItems(std::move(rows));
}
