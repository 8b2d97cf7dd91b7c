/*
 * Sends the analytics events and user properties of a login and of a new player's first battle.
 * ReportLogin does the part common to all logins and adds ReportFirst for the first one. It must
 * run while LocalSave still holds the time of the login before, since the count of login days is
 * worked out from it.
 */
#include "app/hub/login_report.h"

#include "app/init_controller.h"
#include "data/player/local_save.h"
#include "data/tasks/sign_ins.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "user.pb.h"
#include "util/table.h"
#include "util/time_help.h"

using namespace ChannelLogic;

namespace {

void ReportFirst(const std::string& seconds, const std::string& date) {
  SendShuShuEvent("register");
  GoogleEvent("first_loginTime", {{"default", seconds}});
  SetShuShuUserProperties("first_login_time", date, "user_set");
  static const engine::OrderedMap<AccountType, std::string> kinds = {
      {AccountType::IOS, "IOS"}, {AccountType::Google, "谷歌"}, {AccountType::Visitor, "游客"}};
  // An account type outside the table, such as Email, sends no first_login_type at all.
  if (auto* kind = kinds.Find(ClientEntry::initController()->curAccount.loginType))
    SetShuShuUserProperties("first_login_type", *kind, "user_setOnce");
  for (const char* attribute : {"max_chapter_id", "current_level"}) {
    SetStaticShuShuSuperProperties(attribute, "1");
    SetShuShuUserProperties(attribute, "1", "user_set");
  }
}

}  // namespace

void ReportLogin(bool first) {
  const std::string seconds = std::to_string(Utils::TimeHelp::CurTime());
  const std::string date = Utils::TimeHelp::TimeToUTCFullString(0, true), told = first ? "True" : "False";
  SetShuShuUserProperties("last_login_time", date, "user_set");
  if (first) ReportFirst(seconds, date);
  SendAdjustEvent("login");
  GoogleEvent("login", {{"type", "测试"}, {"first_login", told}});
  // The day count comes from the SignInAward record, which GetAllData fills from storage, so it
  // shows what has been read by then.
  SendShuShuEvent("login", {{"is_first_login", told},
                            {"add_day", std::to_string(Global<SignIns>().SignInAward->count_day())}});
  SetShuShuUserProperties("total_login_times", "1", "user_add");
  GoogleEvent("last_loginTime", {{"default", seconds}});
  const int64_t last = Global<LocalSave>()->lastLoginTime;
  // Zero means that no earlier login is kept, and it counts as a new day. Two logins on one day,
  // with the time saved in between, add 2 to total_login_times but 1 to total_login_day.
  if (last == 0 || Utils::TimeHelp::AnotherDay(last))
    SetShuShuUserProperties("total_login_day", "1", "user_add");
}

void ReportFirstFight() {
  // Row 1 of the level table must exist, as the result is dereferenced at once.
  const DRLevel& level = *Utils::Table::Load<DRLevel>(1);
  SendShuShuEvent("login_Backstory_Start");
  SendShuShuEvent("Game_Level_enter", {{"level_id", std::to_string(level.Id)},
                                       {"level_name", level.Name},
                                       {"is_first_enter", "true"},
                                       {"is_energy_enough", "true"}});
}
