// Contributing to the guild, for diamonds or for a video.
#include "data/player/wallet.h"
#include "guild.pb.h"
#include "platform/channel_logic.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/guild/guild_widgets.h"
#include "ui/widgets/reward_row.h"
#include "util/text.h"

struct DataUIGuildContribute {};
using ControllerUIGuildContribute = EmptyController<DataUIGuildContribute>;

class UIGuildContribute : public UIDisplay<DataUIGuildContribute> {
 public:
  void OnInitDisplay() override {
    Global<Guild>().GuildInfo.Changed.Add(this, &UIGuildContribute::UpdateData);
    rewards->Show({{terms_.coinItem, terms_.coins}, {terms_.reputationItem, terms_.reputation}});
    SetTextEx(CostAmount, std::to_string(terms_.diamonds));
    UpdateData();
  }
  Task<> OnClickAD() {
    if (Today().remain_cnt() < 1 || Today().ad_cnt() >= terms_.videosPerDay)
      co_return Utils::UI::OpenUITips("Tips_Count_NotEnough", true);
    auto watching = ChannelLogic::PlayVedio("GuildContributeAD");
    const bool earned = co_await watching;
    if (earned) Spawn(Contribute(true));
  }
  void OnClickCost() {
    if (Today().remain_cnt() < 1) return Utils::UI::OpenUITips("Tips_Count_NotEnough", true);
    if (Global<Wallet>().CheckDiamondCost(terms_.diamonds)) Spawn(Contribute(false));
  }

  Ref<RewardRow> rewards;
  Ref<Label> remainderCount, AdCount, CostAmount;
  DESCRIBE(rewards, remainderCount, AdCount, CostAmount)
  ACTIONS(OnClickAD, OnClickCost)

 private:
  static const proto::guild::GuildContributeInfo& Today() {
    return Global<Guild>().GuildInfo->contributeinfo();
  }
  static Task<> Contribute(bool isAd) {
    const bool done = co_await Global<Guild>().RpcGuildContribute(isAd);
    if (done) Spawn(Global<Guild>().RpcGuildInfo());  // for the guild's reputation and level
  }
  void UpdateData() {
    SetText(remainderCount, "PowerBuyRestDiamondTime", Today().remain_cnt());
    SetTextEx(AdCount, Utils::String::Fraction(Today().ad_cnt(), terms_.videosPerDay));
  }

  ContributionTerms terms_;
};
SCREEN(UIGuildContribute);
