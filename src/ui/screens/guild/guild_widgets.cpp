#include "ui/screens/guild/guild_widgets.h"

#include "data/guild/guild_actions.h"
#include "engine/host/device.h"
#include "guild.pb.h"
#include "tables/guild_banner_tables.h"
#include "ui/screens/common/tips.h"
#include "util/text.h"

REGISTER(UIGuildFlag);
REGISTER(UIGuildBaseInfo);
REGISTER(GuildSettingsForm);

using Utils::Table::Load;

void UIGuildFlag::SetData(GuildEmblem emblem) {
  if (const auto row = Load<DRAssociationIcon>(emblem.banner)) SetPicture(*banner, *row, "Icon");
  if (const auto row = Load<DRAssociationIcon>(emblem.icon)) SetPicture(*icon, *row, "Icon");
}

void UIGuildBaseInfo::CpnStart() {
  Global<Guild>().GuildInfo.Changed.Add(this, &UIGuildBaseInfo::SetData);
  SetData();
}

void UIGuildBaseInfo::SetData() {
  const auto& guild = *Global<Guild>().GuildInfo;
  const auto level = Load<DRAssociationLv>(guild.level());
  if (!level) return;
  guildFlag->SetData(Global<Guild>().Emblem());
  SetTextEx(NameLabel, Plain(guild.name()));
  SetTextEx(LevelLabel, "Lv." + std::to_string(guild.level()));
  SetText(GuildID, "Guild_Playerld", guild.id());
  SetTextEx(Notice, Plain(guild.notice()));
  SetText(MemberLabel, "UIGuild_7", Utils::String::Fraction(guild.members_size(), level->MaxMember));
  const bool top = level->Reputation == 0;
  SetTextEx(ExpLabel, top ? "MAX" : Utils::String::Fraction(guild.exp(), level->Reputation));
  ExpBar->SetValue(top ? 1 : float(guild.exp()) / float(level->Reputation));
}

void UIGuildBaseInfo::OnClickCopy() {
  App::State<engine::Device>().SetClipboard(Global<Guild>().GuildInfo->id());
  Utils::UI::OpenUITips("Tips_CopySuccessfully", true);
}

std::optional<GuildSettings> GuildSettingsForm::Read() const {
  using Utils::Game::CheckGuildNotice;
  if (!CheckGuildNotice(DescInput->Text()) || !CheckGuildNotice(noticeInput->Text())) return std::nullopt;
  const auto rule = freeType->IsOn() ? Const::GuildApplyType::Free : Const::GuildApplyType::ApplyFor;
  return GuildSettings{rule, DescInput->Text(), noticeInput->Text()};
}
