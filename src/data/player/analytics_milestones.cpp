/*
 * Reports milestones of new players and of money earned, mostly within the first 24 hours of an
 * account. Counters, sums and sent marks live in the MaiDianStorage record, which is changed in
 * memory and then saved. Events that must not repeat go through OnceOnFirstDay with a stored flag
 * or through ReportSteps with a stored bit mask. Events without such a mark rely on their callers
 * to report the moment just once.
 */
#include "data/player/analytics_milestones.h"

#include "data/player/player_account.h"
#include "data/player/server_storage.h"
#include "framework/enumerations/items.h"
#include "platform/analytics.h"
#include "tables/equipment_tables.h"
#include "util/time_help.h"

using ChannelLogic::FirebaseMaidian;
using Const::TableDefine::Quality;

namespace {

constexpr int64_t kReportedPlayerLevel = 6;
constexpr int32_t kReportedLevel = 2, kReportedChallenge = 1001;
constexpr int32_t kLongFight = 480;  // seconds
constexpr float kSmallestPurchase = 0.99f;

// A sum that is reported once, when it is first reached. The bits are stored.
struct SumStep {
  // The event is due as soon as the sum is equal to this or above it.
  float from;
  int32_t bit;
  const char* event;
  bool attributed = false;  // also goes to the attribution service
};
// A first purchase of 9.99 passes two steps at once, sends both events and stores 1 + 2 = 3. A
// second one brings the sum to 19.98, which reaches no further step.
constexpr SumStep kPurchaseSteps[] = {
    {0.99f, 1, "acc_purchases_0.99"},
    {9.99f, 2, "acc_purchases_9.99", true},
    {19.99f, 4, "acc_purchases_19.99"},
    {29.99f, 8, "acc_purchases_29.99"},
};
// The gap between bits 4 and 16 must not be closed: saved masks hold these numbers, and a
// renumbered step would be taken for one already sent, or be sent twice.
constexpr SumStep kRevenueSteps[] = {
    {0.01f, 1, "acc_ADrevenue0.01"},  {0.02f, 2, "acc_ADrevenue0.02"},  {0.03f, 4, "acc_ADrevenue0.03"},
    {0.07f, 16, "acc_ADrevenue0.07"}, {0.15f, 32, "acc_ADrevenue0.15"}, {0.2f, 64, "acc_ADrevenue0.2"},
    {0.3f, 128, "acc_ADrevenue0.3"},  {0.5f, 256, "acc_ADrevenue0.5"},  {0.7f, 512, "acc_ADrevenue0.7"},
    {1, 1024, "acc_ADrevenue1"},
};

// Revenue is also reported again for every full unit.
constexpr struct {
  // The part of the revenue that has not yet filled a unit; it is stored, so small amounts add up
  // across sessions.
  double MaiDianStorage::* unreported;
  double unit;
  const char* event;
} kRevenueUnits[] = {
    {&MaiDianStorage::AccAdRevenueNew001Value, 0.01, "acc_ADrevenueNew001"},
    {&MaiDianStorage::AccAdRevenueNew005Value, 0.05, "acc_ADrevenueNew005"},
};
constexpr double kMostRevenue = 100;  // of one video; more is a wrong report that would flood the events

MaiDianStorage& Record() { return *Global<ServerStorage>().MaiDianStorageData; }
void SaveMaidian() { Global<ServerStorage>().MaiDianStorageData.Save(); }

void OnceOnFirstDay(bool MaiDianStorage::* sent, const char* event) {
  // The day is tested first, so that the flag is not set when nothing is sent. exchange then sets
  // the flag and tells whether it was set before.
  if (!InOneDay() || std::exchange(Record().*sent, true)) return;
  FirebaseMaidian(event);
  SaveMaidian();
}

// Changes `sent` in the caller's record but does not save it; the caller must do so afterwards, or
// the events are repeated in the next run.
void ReportSteps(std::span<const SumStep> steps, double sum, int32_t& sent) {
  for (const SumStep& step : steps) {
    if (sum < step.from || (sent & step.bit)) continue;
    sent |= step.bit;
    if (step.attributed) ChannelLogic::SendAdjustEvent(step.event);
    FirebaseMaidian(step.event);
  }
}

void CheckADRevenueEveryOnce(double revenue) {
  for (auto& [field, unit, event] : kRevenueUnits) {
    double& unreported = Record().*field;
    // With a unit of 0.01, a rest of 0.004 and revenue of 0.018, the sum 0.022 sends two events
    // and leaves about 0.002 for next time.
    for (unreported += revenue; unreported >= unit; unreported -= float(unit)) FirebaseMaidian(event);
  }
}

}  // namespace

int64_t AccountCreateTime() {
  return Utils::TimeHelp::GetServerInfoTimeStamp(Global<PlayerAccount>().User->CreateTime);
}

bool InOneDay() {
  const int64_t created = AccountCreateTime();
  // A creation time of 0 is unknown and does not count as new. The day is a span from creation,
  // not a calendar day.
  return created != 0 && Utils::TimeHelp::CurTime() - created <= Utils::TimeHelp::day;
}

void AFMD_NewUserAdCount() {
  // Counted and saved for old accounts too, because AdLimits::CheckADUserValue divides the total
  // revenue by this number.
  const auto videos = int32_t(++Record().AccAD);
  SaveMaidian();
  if (InOneDay() && (videos == 2 || videos == 3 || videos == 5))
    FirebaseMaidian("acc_newuser24_adcount" + std::to_string(videos));
}

void AFMD_NewUserLevel(int64_t playerLevel) {
  // No mark is stored, so each call with exactly this level on the first day sends the event.
  if (playerLevel == kReportedPlayerLevel && InOneDay()) FirebaseMaidian("newuser24_level6");
}

void AFMD_NewUserLivingTime(int32_t fightSeconds) {
  if (fightSeconds >= kLongFight)
    OnceOnFirstDay(&MaiDianStorage::Send_newuser24_level1_livingTime8min, "newuser24_level1_livingTime8min");
}

void AFMD_NewUserPassLevel(int32_t level) {
  if (level == kReportedLevel && InOneDay()) FirebaseMaidian("newuserToday_level2_success");
}

void AFMD_NewUserEquipment(const DREquipment& row, bool worn) {
  // Relies on the order of Quality: everything from Purple upwards counts.
  if (worn && Quality(row.Quality) >= Quality::Purple)
    OnceOnFirstDay(&MaiDianStorage::Send_newuser24_equipPurple_first, "newuser24_equipPurple_first");
}

void AFMD_NewUserPassChallenge(int32_t id) {
  if (id == kReportedChallenge)
    OnceOnFirstDay(&MaiDianStorage::Send_newuserToday_challenge1_success, "newuserToday_challenge1_success");
}

void AFMD_NewUserSpecialTalent() {
  OnceOnFirstDay(&MaiDianStorage::Send_newuserToday_SpecialTalent_unlock1,
                 "newuserToday_SpecialTalent_unlock1");
}

void AFMD_NewUserFirstBuyBox() {
  OnceOnFirstDay(&MaiDianStorage::Send_newuser24_SlevelBox_firstBuy, "newuser24_SlevelBox_firstBuy");
}

void AFMD_NewUserInappurchases(float dollars) {
  MaiDianStorage& record = Record();
  record.AccPurchases += dollars;
  // The sum must be raised first, so that this purchase counts towards the steps.
  ReportSteps(kPurchaseSteps, record.AccPurchases, record.AccPurchasesStep);
  OnceOnFirstDay(&MaiDianStorage::newuser24_Inapppurchases_success, "newuser24_Inapppurchases_success");
  if (record.AccPurchases >= kSmallestPurchase)
    OnceOnFirstDay(&MaiDianStorage::Send_newuser24_Inapppurchases_0_99, "newuser24_Inapppurchases_0.99");
  // OnceOnFirstDay saves only when it sends, so the new sum and step bits need a save of their
  // own.
  SaveMaidian();
}

void AFMD_AccAdRevenue(double dollars) {
  if (dollars == 0) return;
  // Capped before it is added anywhere, so one wrong report cannot distort the total or the units.
  // Even the cap gives about 10,000 events for the unit of 0.01.
  dollars = std::min(dollars, kMostRevenue);
  MaiDianStorage& record = Record();
  record.AccAdRevenue += dollars;
  CheckADRevenueEveryOnce(dollars);
  ReportSteps(kRevenueSteps, record.AccAdRevenue, record.AccAdRevenueStep);
  SaveMaidian();
}
