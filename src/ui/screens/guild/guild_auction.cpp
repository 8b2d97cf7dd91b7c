// The auction: the day's lot, the price that the members have bargained, and the player's cut and purchase.
#include "data/guild/guild_market.h"
#include "guild.pb.h"
#include "tables/guild_tables.h"
#include "ui/framework/screen.h"
#include "ui/widgets/reward_row.h"
#include "util/just_now.h"
#include "util/table.h"
#include "util/time_help.h"

using proto::guild::GuildAuctionCutRecord;

class GuildAuctionRecordItem : public OSAItem<GuildAuctionCutRecord> {
 public:
  void UpdateViews() override {
    SetTextEx(memberName, Plain(data->member_name()));
    SetTextEx(cut_Price, std::to_string(data->cut_amount()));
  }

  Ref<Label> memberName, cut_Price;
  DESCRIBE(memberName, cut_Price)
};
CELL(GuildAuctionCutRecord, GuildAuctionRecordItem);

struct DataUIGuildAuction {};
using ControllerUIGuildAuction = EmptyController<DataUIGuildAuction>;

// Draws everything from the held auction record. The button handlers change no widget themselves,
// so what they achieve appears when the record's change calls RefreshUI.
class UIGuildAuction : public UIDisplay<DataUIGuildAuction> {
 public:
  void OnInitDisplay() override {
    Global<GuildMarket>().GuildAuctionData.Changed.Add(this, &UIGuildAuction::RefreshUI);
  }
  void OnRefreshView(const std::any&) override { RefreshUI(); }
  void OnClickBackGround() override { CloseSelf(); }
  Task<> OnClickCut() {
    co_await Global<GuildMarket>().RpcGuildAuctionCut();
    // Marked after the wait, since the purchase button can appear once the cut is recorded. While
    // the mark holds, OnClickBuy ignores taps.
    cut_.Mark();
  }
  // Takes the place of the other button, where a second tap must not buy.
  void OnClickBuy() {
    if (!cut_) Spawn(Global<GuildMarket>().RpcGuildAuctionBuy());
  }

  Ref<RewardRow> rewards;
  Ref<OSAListAdapter> records;
  Ref<Label> Ori_Price, cut_Price, cut_Total, Buy_price, endTime;
  Ref<Object> BuyButton, cutButton, PurchasedButton;
  DESCRIBE(rewards, records, Ori_Price, cut_Price, cut_Total, Buy_price, endTime, BuyButton, cutButton,
           PurchasedButton)
  ACTIONS(OnClickCut, OnClickBuy)

 private:
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float) override {
    Utils::TimeHelp::UpdateCountdown(Global<GuildMarket>().GuildAuctionData->end_time(), *endTime);
  }

  void RefreshUI() {
    const auto& auction = *Global<GuildMarket>().GuildAuctionData;
    const auto lot = Utils::Table::Load<DRGuildAuction>(auction.table_id());
    // Without a table row the widgets keep what they showed before.
    if (!lot) return;
    // The rewards are rebuilt only when the lot's id differs from the last one shown, so a cut or
    // a purchase leaves the row alone.
    if (std::exchange(shown_lot_, lot->Id) != lot->Id) rewards->Show(lot->Rewards);
    SetTextEx(Ori_Price, std::to_string(lot->StartPrice));
    SetTextEx(cut_Price, std::to_string(auction.cut_price()));
    SetTextEx(Buy_price, std::to_string(auction.cut_price()));
    SetText(cut_Total, "Guild_total_cut_Amount", auction.cut_total());
    // The counts choose the button: no cut yet offers the cut, one cut and no purchase offers the
    // purchase, and one of each shows the lot as purchased.
    cutButton->SetActive(auction.cut_cnt() < 1);
    BuyButton->SetActive(auction.cut_cnt() > 0 && auction.buy_cnt() < 1);
    PurchasedButton->SetActive(auction.buy_cnt() > 0);
    records->SetItems(std::vector(auction.cut_records().begin(), auction.cut_records().end()));
  }

  JustNow cut_;
  // Id of the lot whose rewards are on display; 0 before the first.
  int32_t shown_lot_ = 0;
};
SCREEN(UIGuildAuction);
