/*
 * Turns table rows and the guild's record into pictures and labels. An emblem is set part by part
 * through SetDataByType, which also remembers the ids, so Emblem() returns the combination put
 * together so far. UIGuildBaseInfo draws once in InitData and again whenever the record changes,
 * while the flag and the portrait change only when a caller hands them data.
 */
#include "ui/screens/guild/guild_widgets.h"

#include "framework/loading/material_cache.h"
#include "guild.pb.h"
#include "tables/guild_banner_tables.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "ui/widgets/portraits.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(UIGuildFlag);
REGISTER(GuildHeroIcon);
REGISTER(UIGuildBaseInfo);

using Utils::String::Fraction;
using Utils::Table::Load;

void SetMemberCount(const Ref<Label>& label, int32_t members, int32_t guildLevel) {
  if (const int32_t most = MaxGuildMembers(guildLevel); most > 0) SetTextEx(label, Fraction(members, most));
}

void UIGuildFlag::SetData(GuildEmblem emblem) {
  // The two ids are looked up separately, so an unknown one leaves its half unchanged, both the
  // picture and the remembered id.
  for (const int32_t id : {emblem.icon, emblem.banner})
    if (const auto part = Load<DRAssociationIcon>(id)) SetDataByType(*part);
}

// Draws into `icon` whatever the part's type and leaves emblem_ alone, so Emblem() tells nothing
// about a cell filled this way.
void UIGuildFlag::SetData(const DRAssociationIcon& part) { SetPicture(*icon, part, "Icon"); }

void UIGuildFlag::SetDataByType(const DRAssociationIcon& part) {
  switch (Const::GuildFlagType(part.Type)) {
    case Const::GuildFlagType::Banner:
      emblem_.banner = part.Id;
      return SetPicture(*banner, part, "Icon");
    case Const::GuildFlagType::Icon:
      emblem_.icon = part.Id;
      return SetPicture(*icon, part, "Icon");
  }
}

void GuildHeroIcon::SetHeadData(int32_t head) {
  const auto row = Load<DRHeadIcon>(head);
  if (!row) return;
  SetPicture(*Icon, *row, "Icon");
  SetObjActive(SpecialTag, false);
}

void GuildHeroIcon::SetData(int32_t roleId, int32_t skinId) {
  Utils::Game::SetRoleIcon(Icon, roleId, skinId);
  if (const auto role = Load<DRRole>(roleId)) ShowFrames(*role);
}

void GuildHeroIcon::SetData(const DRRole& role) { SetData(role.Id, 0); }

void GuildHeroIcon::ShowFrames(const DRRole& role) {
  // Qualities count from 1 and the frames from 0: quality 3 takes frame 2.
  SetPicture(*Frame, SharedPictures().HeroHeadQualityFrame, role.Quality - 1);
  SetObjActive(SpecialTag, role.IsSpecial);
  SetObjActive(SpecialFrame, !role.IconFrame.empty());
  // The widget is optional and is dereferenced here, so it needs its own check.
  if (SpecialFrame && !role.IconFrame.empty()) SetPicture(*SpecialFrame, role, "IconFrame");
}

void UIGuildBaseInfo::InitData() {
  Global<Guild>().GuildInfo.Changed.Add(this, &UIGuildBaseInfo::SetData);
  SetData();
}

void UIGuildBaseInfo::SetData() {
  // Outside a guild the last texts stay, and the record is not read.
  if (!Global<Guild>().InGuild()) return;
  const auto& guild = *Global<Guild>().GuildInfo;
  if (guildFlag) guildFlag->SetData(GetGuildIconInfo(guild.icon()));
  SetTextEx(NameLabel, Plain(guild.name()));
  SetTextEx(LevelLabel,
            LevelNotPoint ? std::to_string(guild.level()) : Utils::Text::LevelText(guild.level()));
  SetTextEx(GuildID, guild.id());
  SetTextEx(desc, Plain(guild.desc()));
  SetTextEx(Notice, Plain(guild.notice()));
  SetObjActive(Free, guild.apply_type() == int32_t(Const::GuildApplyType::Free));

  const auto level = Load<DRAssociationLv>(guild.level());
  SetTextEx(MemberLabel, level ? "(" + Fraction(guild.members_size(), level->MaxMember) + ")" : "");
  if (!level || !ExpLabel || !ExpBar) return;
  // A reputation of 0 marks the top level, which has no next step. It gets a full bar, and the
  // division below is never by 0. Elsewhere 300 of 1200 fills a quarter.
  const bool top = level->Reputation == 0;
  SetTextEx(ExpLabel, top ? "MAX" : Fraction(guild.exp(), level->Reputation));
  ExpBar->SetValue(top ? 1 : float(guild.exp()) / float(level->Reputation));
}
