/*
 * Tells which month cards run, what they give and whether a daily reward waits, and offers a card
 * that skips videos before the first video of a day. The free functions judge the records and rows
 * passed to them; MonthCards applies them to its held record. A change of the record sets the next
 * expiry and updates analytics. Time alone does not alter the record, so CheckEnd raises the same
 * event when that expiry comes.
 */
#include "data/offers/month_cards.h"

#include "data/core/ask.h"
#include "data/player/local_save.h"
#include "framework/open_ui.h"
#include "platform/analytics.h"
#include "tables/gift_pack_tables.h"
#include "user.pb.h"
#include "util/text.h"
#include "util/time_help.h"

using namespace Const::TableDefine;
using proto::user::MonthCard;
using Utils::TimeHelp::CurTime;

namespace {

bool SkipsVideos(const DRMonth& row) {
  // Card is read as a gear, which counts here only together with the type Diamond.
  const auto gear = MonthCardGear(row.Card);
  return row.Type == int32_t(MonthCardType::Diamond) &&
         (gear == MonthCardGear::ThreeNoAds || gear == MonthCardGear::ForeveNoAds);
}

constexpr struct {
  int32_t card;
  const char* property;
} kReportedCards[] = {{1, "current_monthpass"}, {2, "current_super_monthpass"}};

}  // namespace

bool CardRuns(const MonthCard& card, int64_t now) {
  // The row, not the record, decides whether the end matters. With an end_time of 5000 a card with
  // a duration runs at 4999 and no longer at 5000.
  const auto row = Utils::Table::Load<DRMonth>(card.card_id());
  return row && (row->Duration <= 0 || now < card.end_time());
}

const MonthCard* RunningCard(const proto::user::MonthCards& cards, int32_t id, int64_t now) {
  // The list may still hold ended cards, so an ended entry does not stop the search for a running
  // one with the same id.
  for (auto& card : cards.month_card_list())
    if (card.card_id() == id && CardRuns(card, now)) return &card;
  return nullptr;
}

bool IsFreeCard(const DRMonth& row) { return row.Type == int32_t(Const::TableDefine::MonthCardType::Free); }

bool GivesNothingNew(const DRMonth& row, const proto::user::MonthCards& cards) {
  return std::ranges::any_of(cards.month_card_list(), [&](const MonthCard& card) {
    const auto owned = Utils::Table::Load<DRMonth>(card.card_id());
    // Only an owned card without an end blocks a sale: one that skips videos for ever rules out
    // the card that does so for a time, but not the other way round.
    return owned && owned->Duration <= 0 &&
           (owned->Id == row.Id || (SkipsVideos(*owned) && SkipsVideos(row)));
  });
}

IntMap PrivilegesOf(const DRMonth& row) {
  // A copy, so that the table's row stays as it is. A type with 10 normal and 5 special comes to
  // 15.
  IntMap all = row.NormalPrivilege;
  for (auto& [type, value] : row.SpecialPrivilege) all.Add(type, value);
  return all;
}

std::string CardNameFor(PrivilegeType type) {
  const auto card = Utils::Table::FindItem<DRMonth>(
      [type](const DRMonth& row) { return PrivilegesOf(row).Has(int32_t(type)); });
  return card && !card->Desc.empty() ? Utils::Text::GetLanguageText(card->Desc.front()) : "";
}

void MonthCards::Start() {
  // CheckEnd relies on this subscription to move next_end_ on.
  MonthCardsInfo.Changed.Add(this, &MonthCards::FindNextEnd);
  MonthCardsInfo.Changed.Add(this, &MonthCards::UpdateMonthCardPower);
}

void MonthCards::FindNextEnd() {
  *next_end_ = 0;
  // Picks the earliest end still ahead. At time 100, ends of 300 and 200 give 200; when that has
  // come, the next pass gives 300, and after it 0.
  for (const MonthCard& card : MonthCardsInfo->month_card_list())
    if (card.end_time() > CurTime() && (*next_end_ == 0 || card.end_time() < *next_end_))
      *next_end_ = card.end_time();
}

void MonthCards::CheckEnd() {
  // Raising the event runs FindNextEnd, which leaves only a later end or 0, so each expiry is told
  // once and not in every frame.
  if (*next_end_ > 0 && CurTime() >= *next_end_) MonthCardsInfo.Changed.Raise(*MonthCardsInfo.Get());
}

Shared<const MonthCard> MonthCards::Running(int32_t id) const {
  return MonthCardsInfo.Part(RunningCard(*MonthCardsInfo, id, CurTime()));
}

bool MonthCards::CanClaimToday(int32_t id) const {
  const auto row = Utils::Table::Load<DRMonth>(id);
  if (!row || row->DailyReward.empty()) return false;
  const auto card = Running(id);
  // A running card pays once a day, counted from award_time. Among cards that do not run, only a
  // free one can be claimed.
  return card ? Utils::TimeHelp::AnotherDay(card->award_time()) : IsFreeCard(*row);
}

bool MonthCards::RewardWaits(MonthCardType type) const {
  return std::ranges::any_of(Utils::Table::Group(&DRMonth::Type, int32_t(type)),
                             [this](const DRMonth* card) { return CanClaimToday(card->Id); });
}

bool MonthCards::HasPurchaseHighMonthCard() const {
  return std::ranges::any_of(Utils::Table::LoadAll<DRMonth>(),
                             [this](const DRMonth& row) { return SkipsVideos(row) && Running(row.Id); });
}

Row<DRMonth> MonthCards::NoAdsCard() {
  return Utils::Table::FindItem<DRMonth>([](const DRMonth& row) {
    return SkipsVideos(row) && MonthCardGear(row.Card) == MonthCardGear::ForeveNoAds;
  });
}

void MonthCards::UpdateMonthCardPower() {
  for (auto& [id, property] : kReportedCards) {
    const auto card = Running(id);
    ChannelLogic::SetShuShuUserProperties(property, card ? "true" : "false", "user_set");
    if (!card) continue;
    // Whole days, rounded down: two and a half days report 2, the last day 0. The lower bound
    // matters for cards without a duration, which run even when their end_time is 0 or past.
    const int64_t days = std::max<int64_t>(0, card->end_time() - CurTime()) / Utils::TimeHelp::day;
    ChannelLogic::SetShuShuUserProperties(std::string(property) + "_endtime", std::to_string(days),
                                          "user_set");
  }
}

Task<bool> MonthCards::RpcReceiveMonthAward(int32_t id) {
  const auto cards = co_await Ask<proto::user::MonthCards>({"rpc_month_card_award", id, true});
  if (!cards) co_return false;
  MonthCardsInfo.Store(*cards);
  co_return true;
}

Task<bool> MonthCards::RpcClientReward(IntMap reward, std::string reason) {
  TextMap texts;
  // Ids and counts travel as text inside a single field: 50 of item 7 becomes the pair "7" and
  // "50".
  for (auto& [id, count] : reward) texts.Set(std::to_string(id), std::to_string(count));
  const TextMap request{{"reward", engine::WriteRecord(texts)}, {"reason", reason}};
  const auto answer = co_await AskText({"rpc_advertisement_client_reward", request, true});
  co_return answer.has_value();
}

bool MonthCards::IsFirstWatchAds(std::function<void(bool)> answer) {
  // Whenever this returns false, answer is never called, and the caller has to go on by itself.
  if (Utils::UI::IsOpen("UIBattle")) return false;
  if (!Utils::TimeHelp::AnotherDay(Global<LocalSave>()->isFirstWatchAds)) return false;
  // GivesNothingNew is needed besides Running, because another card that skips videos for ever
  // makes this one pointless.
  const auto offered = [this](const DRMonth& row) {
    return SkipsVideos(row) && !Running(row.Id) && !GivesNothingNew(row, *MonthCardsInfo);
  };
  if (!Utils::Table::FindItem<DRMonth>(offered)) return false;
  Spawn(OpenMonthCardsTips(std::move(answer)));
  return true;
}

Task<> MonthCards::OpenMonthCardsTips(std::function<void(bool)> answer) {
  // Marked before the offer opens, so that another video asked for in the meantime does not open a
  // second one.
  Global<LocalSave>().Set(&SaveData::isFirstWatchAds, CurTime());
  // Shared with the callback, which sets it while this coroutine waits. Closing the offer without
  // continuing leaves it false, and answer hears that too.
  const auto continues = std::make_shared<bool>(false);
  const Utils::UIParameter::UIMonthCardTips offer{.callBack = {this, [continues] { *continues = true; }}};
  co_await Utils::UI::OpenUI("UIMonthCardTips", offer).Closed();
  Global<LocalSave>().Set(&SaveData::isFirstWatchAds, CurTime());  // it may have lain open over midnight
  answer(*continues);
}
