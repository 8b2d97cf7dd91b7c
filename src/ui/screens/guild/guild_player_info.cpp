/*
 * Fills the card of one guild member and carries out the leader's decisions about him. UpdatePanel
 * stores the record before anything else, because the figure, the tabs and both leader actions
 * read it from there. Each action waits for the server and changes the card only after success.
 */
#include "ui/screens/guild/guild_player_info.h"

#include "data/heroes/heroes.h"
#include "data/player/player_account.h"
#include "data/walls/walls.h"
#include "framework/enumerations/items.h"
#include "framework/message_box.h"
#include "guild.pb.h"
#include "tables/hero_tables.h"
#include "tables/item_tables.h"
#include "util/short_text.h"
#include "util/text.h"

REGISTER(GuildPlayerInfo);

using Utils::Table::Load;

void GuildPlayerInfo::UpdatePanel(Shared<const proto::guild::GuildMemberDetailInfo> member) {
  Show();
  data = std::move(member);
  const bool self = data->id() == Global<PlayerAccount>().User->Id;
  LeaderPower->SetActive(Global<Guild>().IsGuildLeader() && !self);
  // For the player's own card, attack and health come from his local data instead of the record.
  SetTextEx(atkLabel, std::to_string(self ? Global<Heroes>().heroModel->Atk() : data->atk()));
  SetTextEx(hpLabel, std::to_string(self ? Global<Walls>().FullHp() : data->hp()));
  SetTextEx(nameLabel, Plain(data->name()));
  SetText(UserID, "Guild_Playerld", data->id());
  SetTextEx(FlowerLabel, std::to_string(data->recv_flower_num()));
  SetTextEx(RoleLevel, Utils::Text::LevelText(data->role_level()));
  heroIcon->SetHeadData(data->icon());
  ShowRole();
  equipToggle->SetSilently(true);
  // The toggle was set silently, so the first tab is opened by this call.
  OnClickToggle(ItemTab::equ);
}

// The figure is the hero whom his portrait shows.
void GuildPlayerInfo::ShowRole() {
  const auto head = Load<DRHeadIcon>(data->icon());
  if (!head) return role->Clear();
  const bool ofSkin = head->UnlockCondition == int32_t(Const::TableDefine::HeadIconUnlockType::Skin);
  // Parameter means two things. For a skin portrait with 7 it is the skin's id, and row 7 names
  // the role. For another portrait 7 is the role itself, shown with skin 0.
  const auto skin = ofSkin ? Load<DRRoleSkin>(head->Parameter) : Row<DRRoleSkin>();
  Spawn(role->LoadRoleUIModelASync(skin ? skin->Role : head->Parameter, skin ? skin->Id : 0));
}

void GuildPlayerInfo::OnClickToggle(ItemTab tab) {
  // Without a member there is nothing to fill the tabs with.
  if (!data) return;
  SetObjActive(EquRoot, tab == ItemTab::equ);
  SetObjActive(AccRoot, tab == ItemTab::acc);
  SetObjActive(ChipRoot, tab == ItemTab::chip);
  if (tab == ItemTab::equ) EquRoot->UpdateData(*data);
  if (tab == ItemTab::acc) AccRoot->UpdateData(*data);
  if (tab == ItemTab::chip) ChipRoot->UpdateData(*data);
}

void GuildPlayerInfo::OnChangeLeader() {
  Utils::UI::OpenMsgBox({.OnOkEvent = {this, &GuildPlayerInfo::HandOver},
                         .content = Utils::Text::GetLanguageText("Guild_HandOverTips", Plain(data->name()))});
}

Task<> GuildPlayerInfo::HandOver() {
  const bool done = co_await Global<Guild>().RpcGuildChangeLeader(data->id());
  // The player has given up the lead, so the buttons go, but the member is still in the guild and
  // his card stays open.
  if (done) LeaderPower->SetActive(false);
}

Task<> GuildPlayerInfo::OnKickMember() {
  const bool done = co_await Global<Guild>().RpcGuildKickMember(data->id());
  // The member is gone from the guild, so the whole card closes.
  if (done) Hide();
}
