// Invites the player to the game's community, with a one-time reward.
#include "consts.pb.h"
#include "data/offers/ad_totals.h"
#include "data/offers/month_cards.h"
#include "data/player/local_save.h"
#include "data/player/player_account.h"
#include "data/player/red_dots.h"
#include "data/player/server_storage.h"
#include "data/social/follow_reward.h"
#include "engine/host/device.h"
#include "engine/services/localization.h"
#include "framework/constants.h"
#include "platform/analytics.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/common/award_animation.h"
#include "util/time_help.h"

struct DataUIFollowUs {};
using ControllerUIFollowUs = EmptyController<DataUIFollowUs>;

class UIFollowUs : public UIDisplay<DataUIFollowUs> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  void OnInitDisplay() override;
  void OnClickToggle(bool on) { Global<LocalSave>().Set(&SaveData::FollowUpNoPopSevenDay, on); }
  void OnClickGoTo();
  void OnClickFeedBack();
  void OnClickFaceBook();
  Task<> OnReceiveBtn();

  Ref<Toggle> toggle;
  Ref<Object> FaceBtn;
  Ref<ItemCommonPrefab> item;
  Ref<Object> rewardRow;  // the cell with its button
  DESCRIBE(toggle, FaceBtn, item, rewardRow)
  ACTIONS(OnClickToggle, OnClickGoTo, OnClickFeedBack, OnClickFaceBook, OnReceiveBtn)

 private:
  void ShowReward() { rewardRow->SetActive(IsFollowRewardDue()); }
};
SCREEN(UIFollowUs);

namespace {

int32_t RewardDiamonds() { return Const::GetTableConst(proto::consts::DiamondFollow); }
std::string LanguageName() { return engine::NameOf(App::State<engine::Localization>().Current()); }
void OpenLink(std::string_view url) { App::State<engine::Device>().OpenUrl(std::string(url)); }

}  // namespace

void UIFollowUs::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-31");
  auto& save = Global<LocalSave>();
  toggle->SetSilently(save->FollowUpNoPopSevenDay);
  save.Set(&SaveData::FollowUpTime, Utils::TimeHelp::CurTime());
  Global<AdTotals>().AdTotalInfo.Changed.Add(this, &UIFollowUs::ShowReward);
  ShowReward();
  item->RefreshData(Const::DiamondID, RewardDiamonds());
  item->IsReceive(true, false);
  FaceBtn->SetActive(App::State<engine::Localization>().Current() == engine::Language::Japanese);
}

void UIFollowUs::OnClickGoTo() {
  ChannelLogic::SendShuShuEvent("discord_click");
  OpenLink(Const::RealDiscordUrl(Global<PlayerAccount>().User->Id, LanguageName()));
  CloseSelf();
}

void UIFollowUs::OnClickFeedBack() {
  ChannelLogic::SendShuShuEvent("set_discordorfacebook_click", {{"set_button_name", "Socialize"}});
  OpenLink(Const::SocializeUrl);
}

void UIFollowUs::OnClickFaceBook() { OpenLink(Const::LinksFor(LanguageName()).FaceBookUrl); }

Task<> UIFollowUs::OnReceiveBtn() {
  const IntMap reward{{Const::DiamondID, RewardDiamonds()}};
  if (!co_await Global<MonthCards>().RpcClientReward(reward, "FollowUs:" + std::to_string(Const::DiamondID)))
    co_return;
  Utils::UI::OpenUIAwardAnimation({Const::DiamondID});
  Global<ServerStorage>().Count(&ServerStorageData::FollowUsAwardTimes);
  ShowReward();
  UpdateRedHot(RedDotType::FollowUs);
}
