// This week's invitations: a bar with a reward at each friend, and the button that invites more.
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/social/invitations.h"
#include "platform/mini_game.h"
#include "platform/native_bridge.h"
#include "sdk.pb.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"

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
  void ShowTier(size_t slot, const Milestone& tier);
  Task<> Claim(int32_t id);
};
SCREEN(UIShareSDK);

void UIShareSDK::OnInitDisplay() {
  Global<Invitations>().Invite.Changed.Add(Owner(*this), [this](auto&) { RefreshView(); });
}

void UIShareSDK::OnRefreshView(const std::any&) {
  const std::vector<Milestone> tiers = InviteLadder(*Global<Invitations>().Invite);
  Slider->SetValue(Filled(tiers));
  for (size_t slot = 0; slot < Items.size(); ++slot) {
    const bool used = slot < tiers.size();
    SetObjActive(Items[slot], used);
    SetObjActive(Desc[slot], used);
    SetObjActive(Dot[slot], used);
    if (used) ShowTier(slot, tiers[slot]);
  }
}

void UIShareSDK::ShowTier(size_t slot, const Milestone& tier) {
  const bool claimable = tier.State() == ClaimState::Claimable;
  ItemCommonPrefab& cell = *Items[slot];
  for (const auto& [id, count] : tier.rewards) cell.RefreshData(id, count);
  cell.IsReceive(claimable, tier.claimed);
  if (tier.claimed) cell.ToGray();
  cell.CustomCallback = {this, [this, id = tier.id] { Spawn(Claim(id)); }};
  SetText(Desc[slot], "Social_InviteTier", int32_t(tier.target));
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
