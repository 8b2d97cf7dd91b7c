#include "data/offers/month_cards.h"

#include "data/player/local_save.h"
#include "framework/table_enumerations.h"
#include "tables/gift_pack_tables.h"
#include "ui/framework/open_ui.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

using namespace Const::TableDefine;

bool MonthCards::HasPurchaseHighMonthCard() const {
  for (auto& card : MonthCardsInfo->month_card_list()) {
    const auto row = Utils::Table::Load<DRMonth>(card.card_id());
    if (!row || row->Type != int32_t(MonthCardType::Diamond)) continue;
    const bool runs = Utils::TimeHelp::CurTime() < card.end_time();
    const auto gear = MonthCardGear(row->Card);
    if (gear == MonthCardGear::ForeveNoAds || (gear == MonthCardGear::ThreeNoAds && runs)) return true;
  }
  return false;
}

void MonthCards::OpenMonthCardsTips(std::function<void()> watch) {
  Utils::UI::OpenUI("UIMonthCardTips", Utils::UIParameter::UIMonthCardTips{false, std::move(watch)});
  Global<LocalSave>().Set(&SaveData::isFirstWatchAds, Utils::TimeHelp::CurTime());
}
