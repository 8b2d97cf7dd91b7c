// This week's invitations: a bar with a reward at each friend, and the button that invites more.
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/social/invitations.h"
#include "platform/mini_game.h"
#include "platform/native_bridge.h"
#include "sdk.pb.h"
#include "tables/game_center_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "util/contains.h"
#include "util/table.h"

struct DataUIShareSDK {};
using ControllerUIShareSDK = EmptyController<DataUIShareSDK>;

class UIShareSDK : public UIDisplay<DataUIShareSDK> {
 public:
  void OnInitDisplay() override;
  void OnRefreshView(const std::any&) override;
  void OnClickBackGround() override { CloseSelf(); }
  void OnClickInvite();
  void OnClickGameCricle() { Utils::UI::OpenUI("UIFollowUs"); }

  // One of each for a tier.
  std::vector<Ref<ItemCommonPrefab>> Items;
  std::vector<Ref<Label>> Desc;
  std::vector<Ref<Image>> Dot;  // lit while the tier can be claimed
  Ref<engine::Slider> Slider;
  DESCRIBE(Items, Desc, Dot, Slider)
  ACTIONS(OnClickInvite, OnClickGameCricle)

 private:
  void ShowTier(size_t slot, const DRInvite& tier);
  Task<> Claim(int32_t id);
};
SCREEN(UIShareSDK);

void UIShareSDK::OnInitDisplay() {
  Global<Invitations>().Invite.Changed.Add(Owner(*this), [this](auto&) { RefreshView(); });
}

void UIShareSDK::OnRefreshView(const std::any&) {
  const auto& tiers = Utils::Table::Group(&DRInvite::type, kWeeklyInvite);
  const int32_t invited = Global<Invitations>().Invite->invite_count();
  Slider->SetValue(tiers.empty() ? 0 : float(invited) / float(tiers.size()));
  for (size_t slot = 0; slot < Items.size(); ++slot) {
    const bool used = slot < tiers.size();
    SetObjActive(Items[slot], used);
    SetObjActive(Desc[slot], used);
    SetObjActive(Dot[slot], used);
    if (used) ShowTier(slot, *tiers[slot]);
  }
}

void UIShareSDK::ShowTier(size_t slot, const DRInvite& tier) {
  const auto invite = Global<Invitations>().Invite.Get();
  const bool claimed = Contains(invite->week_received(), std::to_string(tier.Id));
  const bool claimable = !claimed && invite->invite_count() >= tier.count;
  ItemCommonPrefab& cell = *Items[slot];
  for (const auto& [id, count] : tier.Item) cell.RefreshData(id, count);
  cell.IsReceive(claimable, claimed);
  if (claimed) cell.ToGray();
  cell.CustomCallback = {this, [this, id = tier.Id] { Spawn(Claim(id)); }};
  SetText(Desc[slot], "Social_InviteTier", tier.count);
  Dot[slot]->grey = !claimable;
}

Task<> UIShareSDK::Claim(int32_t id) {
  const bool claimed = co_await Global<Invitations>().RpcReceiveInviteRewards(id);
  if (claimed) UpdateRedHot(RedDotType::GameInviteReward);
}

// Outside a mini-game's host, friends are invited with the player's code.
void UIShareSDK::OnClickInvite() {
  if (OnChannel(PlatformType::Webgl))
    InviteWechatFriends(Global<PlayerAccount>().User->Id);
  else
    Utils::UI::OpenUI("UIGameRecruiter");
}
