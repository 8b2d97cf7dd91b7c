/*
 * Runs the forms for a guild's settings and for its name. Both are filled from the held guild
 * record when they open, check what was typed before they send it, and close only after the server
 * has accepted it. GuildSettingsForm just moves values between a GuildSettings and its controls,
 * and leaves the request to its owner.
 */
#include "ui/screens/guild/guild_settings.h"

#include "data/guild/guild_actions.h"
#include "data/player/wallet.h"
#include "framework/enumerations/constants.h"
#include "framework/tips.h"
#include "guild.pb.h"

REGISTER(GuildSettingsForm);
REGISTER(GuildSetting);
REGISTER(GuildChangeName);

using Const::GetTableConst;
using Const::GuildApplyType;
using Const::TableDefine::ConstType;

void GuildSettingsForm::Fill(const GuildSettings& settings) {
  DescInput->SetSilently(settings.desc);
  noticeInput->SetSilently(settings.notice);
  (settings.applyType == GuildApplyType::Free ? freeType : applyType)->SetSilently(true);
}

std::optional<GuildSettings> GuildSettingsForm::Read() const {
  using Utils::Game::CheckGuildNotice;
  // Both texts must pass, or the caller gets nothing and sends nothing.
  if (!CheckGuildNotice(DescInput->Text()) || !CheckGuildNotice(noticeInput->Text())) return std::nullopt;
  const auto rule = freeType->IsOn() ? GuildApplyType::Free : GuildApplyType::ApplyFor;
  return GuildSettings{rule, DescInput->Text(), noticeInput->Text()};
}

void GuildSetting::Show() {
  GameComponent::Show();
  const auto& guild = *Global<Guild>().GuildInfo;
  // The values go by position: rule, description, notice, as in Read.
  form->Fill({GuildApplyType(guild.apply_type()), guild.desc(), guild.notice()});
}

Task<> GuildSetting::OnClickModify() {
  const auto settings = form->Read();
  if (!settings) co_return;
  const bool done = co_await Global<Guild>().RpcGuildModifySetting(*settings);
  // After a failure the form stays open with what was typed.
  if (!done) co_return;
  Utils::UI::OpenUITips("Guild_ChangeSuccess", true);
  Hide();
}

void GuildChangeName::UpdatePanel() {
  Show();
  SetTextEx(CostLabel, std::to_string(GetTableConst(ConstType::GuildRenameCost)));
  nameInput->SetSilently(Global<Guild>().GuildInfo->name());
  UpdateButtons();
}

void GuildChangeName::UpdateButtons() {
  const int64_t last = Global<Guild>().GuildInfo->last_rename_time();
  const int64_t next = last + GetTableConst(ConstType::GuildRenameCD);
  // A last time of 0 means no wait. With a last rename at 1000 and a cooldown of 600, next is
  // 1600: at 1599 the player waits, at 1600 he may rename.
  const bool waiting = last > 0 && Utils::TimeHelp::CurTime() < next;
  ChangeBtn->SetActive(!waiting);
  CDBtn->SetActive(waiting);
  // When the countdown ends it calls this method again, which brings the rename button back.
  if (waiting) CDLabel->SetCountDown(next, {this, &GuildChangeName::UpdateButtons});
}

Task<> GuildChangeName::OnClickChangeName() {
  // Price and name are both checked before the request, so a refusal here costs no call to the
  // server.
  if (!Global<Wallet>().CheckDiamondCost(GetTableConst(ConstType::GuildRenameCost))) co_return;
  if (!Utils::Game::CheckGuildName(nameInput->Text())) co_return;
  const bool done = co_await Global<Guild>().RpcGuildRename(nameInput->Text());
  if (done) Hide();
}
