/*
 * Fills two cells of the season's list from the stored season and sends their requests: one buys
 * the experience still missing, the other claims the repeating reward of the last step. SetData
 * has to run before a button is used, since the handlers rely on the price and the row it keeps.
 */
#include "ui/screens/offers/season_panels.h"

#include "activity.pb.h"
#include "data/offers/pass_rules.h"
#include "data/offers/passes.h"
#include "data/player/wallet.h"
#include "framework/constants.h"
#include "framework/tips.h"
#include "tables/season_tables.h"
#include "ui/widgets/item_look.h"
#include "util/short_text.h"

REGISTER(SeasonInstantUnlock);
REGISTER(SeasonMaxLevel);

void SeasonInstantUnlock::SetData() {
  const auto& pass = *Global<Passes>().SeasonInfo;
  reqDiamond = InstantUnlockPrice(pass);
  object().SetActive(InstantUnlockExp(pass) > 0);
  SetItemIcon(icon, Const::DiamondID);
  SetTextEx(price, Utils::Text::Times(reqDiamond));
  SetText(tips, "Season_InstantUnlockTips", InstantUnlockExp(pass));
}

Task<> SeasonInstantUnlock::OnCostBtn() {
  // A price of zero or less is refused with the same toast as a lack of diamonds.
  if (reqDiamond <= 0 || Global<Wallet>()->gem < reqDiamond)
    co_return Utils::UI::OpenUITips("DiamondNotEnough_Title", true);
  const bool bought = co_await Global<Passes>().ReqInstantUnlock();
  if (bought) Hide();
}

void SeasonMaxLevel::SetData(const DRSeasonReward& row) {
  const auto& pass = *Global<Passes>().SeasonInfo;
  const int32_t due = LoopClaimsDue(pass, row);
  // Only the address is kept, so the row must outlive its use by the cell.
  curtable = &row;
  SetObjActive(numObj, due > 0);
  SetTextEx(num, std::to_string(due));
  // Shows the difference: Times 10 with cyc_times 3 gives 7.
  SetText(desc, "Offer_SeasonRepeat", row.Level, row.Times - pass.list().cyc_times());
  for (const auto& [item, count] : row.FreePresents) reward->InitInfo(item, count, false);
}

// The screen redraws its cells when the answer is stored.
void SeasonMaxLevel::OnClickBoxBtn() {
  if (LoopClaimsDue(*Global<Passes>().SeasonInfo, *curtable) > 0)
    Spawn(Global<Passes>().ReceiveSeasonReward({curtable->Id}, proto::activity::Free));
}
