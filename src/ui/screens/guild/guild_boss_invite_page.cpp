/*
 * Fills the list of members and the slots of the fight group, and turns taps on either into
 * changes of that group. Both kinds of tap reach OnClickMemberInvite, which has GuildRaid change
 * the group and then redraws list and slots. UpdatePanel has to come first, because it gathers the
 * members on offer, whose number also decides when a group counts as full.
 */
#include "ui/screens/guild/guild_boss_invite_page.h"

#include "data/levels/level_entry.h"
#include "data/player/player_account.h"
#include "engine/core/text.h"
#include "framework/message_box.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "util/collections.h"

REGISTER(GuildInviteSlot);
REGISTER(GuildBossInvitePage);

using proto::guild::GuildBossInviteInfo;
using Invitee = GuildRaid::Invitee;

namespace {

void ShowHero(GuildHeroIcon& portrait, const GuildBossInviteInfo& member) {
  portrait.SetData(engine::ParseOr0(member.role_id()), member.role_skin());
}

}  // namespace

struct GuildInviteModel {
  Invitee dataInfo;
  Action<Invitee> callBack;
};

class GuildInviteItem : public OSAItem<GuildInviteModel> {
 public:
  void UpdateViews() override {
    const GuildBossInviteInfo& member = *data->dataInfo;
    SetTextEx(nameLabel, Plain(member.name()));
    SetTextEx(lvLabel, std::to_string(member.role_level()));
    SetTextEx(atkLabel, std::to_string(member.atk()));
    SetTextEx(hpLabel, std::to_string(member.hp()));
    ShowHero(*heroIcon, member);
    // Read from the group at each refill, so the list must be set again after the group changes.
    const bool invited = Global<GuildRaid>().InFightGroup(member);
    InviteBtn->SetActive(!invited);
    InvitedBtn->SetActive(invited);
  }
  void OnClickInvite() { Action(data->callBack)(data->dataInfo); }  // refills this cell
  void OnClickInvited() { OnClickInvite(); }

  Ref<Label> nameLabel, lvLabel, atkLabel, hpLabel;
  Ref<GuildHeroIcon> heroIcon;
  Ref<Object> InviteBtn, InvitedBtn;
  DESCRIBE(nameLabel, lvLabel, atkLabel, hpLabel, heroIcon, InviteBtn, InvitedBtn)
  ACTIONS(OnClickInvite, OnClickInvited)
};
CELL(GuildInviteModel, GuildInviteItem);

void GuildInviteSlot::SetData(Invitee member, Action<Invitee> onTap) {
  curData = std::move(member);
  on_tap_ = std::move(onTap);
  SetObjActive(Icon, curData != nullptr);
  if (curData) ShowHero(*Icon, *curData);
}

void GuildInviteSlot::OnClickSlot() {
  // The call leads back to SetData, which overwrites on_tap_, so a copy is run that outlasts the
  // change.
  if (curData) Action<Invitee>{on_tap_}(curData);  // refills this slot
}

void GuildBossInvitePage::UpdatePanel(Shared<const proto::guild::GuildBossInviteListRes> answer) {
  Show();
  SetText(fightCountLabel, "PowerBuyRestDiamondTime", Global<GuildRaid>().FightsLeft());
  tmpDatas.clear();
  // Each entry is made from the answer together with the address of a member inside it, which
  // keeps the answer alive as long as the entry. The player himself is left out, and a null answer
  // gives an empty list.
  if (answer)
    for (const auto& member : answer->list())
      if (member.id() != Global<PlayerAccount>().User->Id) tmpDatas.emplace_back(answer, &member);
  // Negating the attack puts the highest first: 500 and 300 sort as -500 and -300. Members with
  // equal attack keep the order of the answer.
  Utils::Collections::StableSort(tmpDatas, [](const Invitee& member) { return -member->atk(); });
  UpdateMemberList();
  UpdateBattleSlot();
}

void GuildBossInvitePage::UpdateMemberList() {
  std::vector<GuildInviteModel> rows;
  for (const Invitee& member : tmpDatas)
    rows.push_back({member, {this, &GuildBossInvitePage::OnClickMemberInvite}});
  nulltips->SetActive(rows.empty());
  list->SetItems(std::move(rows));
}

void GuildBossInvitePage::UpdateBattleSlot() {
  const auto& group = *Global<GuildRaid>().GuildFightMembers;
  // Slots past the end of the group receive null, which clears members who have been taken out.
  for (size_t i = 0; i < memberSlots.size(); ++i)
    memberSlots[i]->SetData(i < group.size() ? group[i] : nullptr,
                            {this, &GuildBossInvitePage::OnClickMemberInvite});
}

int GuildBossInvitePage::InSlot(const GuildBossInviteInfo& member) const {
  // Compares ids and not pointers, since the group can still hold a member from an earlier answer.
  const auto slot = std::ranges::find_if(
      memberSlots, [&](const auto& place) { return place->Data() && place->Data()->id() == member.id(); });
  return slot == memberSlots.end() ? -1 : int(slot - memberSlots.begin());
}

void GuildBossInvitePage::OnClickMemberInvite(Invitee member) {
  // The group has to change before the two redraws, as both read it.
  Global<GuildRaid>().SelectGuildFightData(std::move(member));
  UpdateMemberList();
  UpdateBattleSlot();
}

void GuildBossInvitePage::OnClickOK() {
  const auto& raid = Global<GuildRaid>();
  if (raid.FightsLeft() < 1 && !raid.HasUnusedRun())
    return Utils::UI::OpenUITips("dailychallenge_notimes", true);
  // A group is full at the limit or when all on offer are in it. With three on offer, three
  // members start the fight at once, while two bring up the question first. With nobody on offer
  // the fight starts without a question.
  const size_t full = std::min(GuildRaid::MaxGuildFightMemberCount, tmpDatas.size());
  if (raid.GuildFightMembers->size() >= full) return StartFight();
  Utils::UI::OpenMsgBox(
      {.OnOkEvent = {this, &GuildBossInvitePage::StartFight}, .content = "GuildLevel_14", .language = true});
}

void GuildBossInvitePage::StartFight() { Spawn(Utils::Game::RequestEnterGuildFight()); }
