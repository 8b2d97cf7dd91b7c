// Contributing to the guild, for diamonds or for a video. A month card raises the daily number.
#include "data/guild/guild.h"
#include "data/offers/month_cards.h"
#include "data/offers/privileges.h"
#include "data/player/rewards.h"
#include "data/player/wallet.h"
#include "framework/tips.h"
#include "guild.pb.h"
#include "platform/channel_logic.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/common/cost_sections.h"
#include "ui/widgets/item_look.h"
#include "user.pb.h"
#include "util/text.h"

using Utils::UI::OpenUITips;

namespace {

const proto::guild::GuildContributeInfo& Today() { return Global<Guild>().GuildInfo->contributeinfo(); }

void UpdateItemData(int32_t itemId, int32_t amount, const Ref<Label>& text, const Ref<Image>& icon) {
  const ItemLook item = LookOf(itemId);
  // An item without a table row leaves its label and icon as they were.
  if (!item.row) return;
  SetText(text, "Common_SoMany", Utils::Text::GetLanguageText(item.name), amount);
  SetItemIcon(icon, itemId);
}

}  // namespace

struct DataUIGuildContribute {};
using ControllerUIGuildContribute = EmptyController<DataUIGuildContribute>;

// The counts, buttons and dots are redrawn by UpdateData when the guild's record or the diamonds
// change. A contribution draws nothing itself: it requests the record again, and the change of
// that record updates the screen.
class UIGuildContribute : public UIDisplay<DataUIGuildContribute> {
 public:
  void OnInitDisplay() override {
    Global<Guild>().GuildInfo.Changed.Add(this, &UIGuildContribute::UpdateData);
    Global<Wallet>().OnItems(*this, {Const::DiamondID}, [this] { UpdateData(); });
    Global<MonthCards>().MonthCardsInfo.Changed.Add(this, &UIGuildContribute::RefreshMonthPrivilege);
  }
  void OnRefreshView(const std::any&) override {
    // The price and the gains come from the fixed terms, so they are written on a refresh of the
    // view and not in UpdateData.
    SetTextEx(CostAmount, std::to_string(terms_.diamonds));
    UpdateItemData(terms_.coinItem, terms_.coins, GuildGoldAmount, GuildGoldIcon);
    UpdateItemData(terms_.reputationItem, terms_.reputation, ContributeAmount, ContributeIcon);
    UpdateData();
  }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickAD() {
    // Checked before the video starts, so that nobody watches one that can no longer count.
    if (!HasVideo()) co_return OpenUITips("Tips_Count_NotEnough", true);
    const bool earned = co_await ChannelLogic::PlayVedio("GuildContributeAD");
    // A video that was not earned ends here without a request or a tip.
    if (earned) Spawn(RpcGuildContribute(true));
  }
  void OnClickCost() {
    if (Global<Rewards>().JustClosed()) return;  // he goes on tapping where he has contributed
    if (TimesLeft() < 1) return OpenUITips("Tips_Count_NotEnough", true);
    // The diamonds are checked last, so their lack matters only while a contribution is left.
    if (Global<Wallet>().CheckDiamondCost(terms_.diamonds)) Spawn(RpcGuildContribute(false));
  }

  Ref<Label> remainderCount, AdCount, CostAmount, ContributeAmount, GuildGoldAmount;
  Ref<Image> GuildGoldIcon, ContributeIcon;
  Ref<Object> AdReddot, ContributeReddot;
  Ref<UILogicButton> videoButton, payButton;  // grey when none is left
  Ref<CostMonthCardlnfo> Month;
  DESCRIBE(remainderCount, AdCount, CostAmount, ContributeAmount, GuildGoldAmount, GuildGoldIcon,
           ContributeIcon, AdReddot, ContributeReddot, videoButton, payButton, Month)
  ACTIONS(OnClickAD, OnClickCost)

 private:
  int32_t TimesLeft() const {
    const auto extra = int32_t(Global<Privileges>().GetPrivilege(Privileges::Type::GuildContribute));
    // With 3 a day, 2 extra and 4 made, 1 is left. If the extra ones lapse after that, the sum is
    // -1 and is raised to 0.
    return std::max(0, terms_.timesPerDay + extra - Today().total_cnt());
  }
  // A video uses up one of the day's contributions and has a limit of its own as well. When the
  // videos are used up but contributions remain, paying is still possible.
  bool HasVideo() const { return TimesLeft() > 0 && Today().ad_cnt() < terms_.videosPerDay; }
  void UpdateData() {
    SetTextEx(AdCount, Utils::String::Fraction(Today().ad_cnt(), terms_.videosPerDay));
    SetText(remainderCount, "PowerBuyRestDiamondTime", TimesLeft());
    videoButton->SetButtonState(HasVideo());
    payButton->SetButtonState(TimesLeft() > 0);
    const auto due = Global<Guild>().DueContributions();
    AdReddot->SetActive(due.video);
    ContributeReddot->SetActive(due.diamonds);
  }
  // The guild's record brings the reputation, the level and the count that the dots read.
  void RefreshMonthPrivilege() {
    // Redraws at once with the new privilege, before the requested record arrives.
    UpdateData();
    Spawn(Global<Guild>().RpcGuildInfo(false));
  }
  Task<> RpcGuildContribute(bool isAd) {
    const bool done = co_await Global<Guild>().RpcGuildContribute(isAd);
    // Requested only after a success, because a failed contribution leaves nothing new to fetch.
    if (done) Spawn(Global<Guild>().RpcGuildInfo());
  }

  // The amounts, items and daily limits, which stay the same while the screen is open.
  ContributionTerms terms_;
};
SCREEN(UIGuildContribute);
