#include "localserver/wrong_dates.h"

#include <optional>

#include "localserver/call_context.h"
#include "localserver/moved_times.h"
#include "util/contains.h"
#include "util/time_help.h"

namespace localserver {
namespace {

constexpr int64_t kDay = Utils::TimeHelp::day;
constexpr int64_t kWeek = 7, kMonth = 30;  // days; hardly anything that is paid for lasts longer than a month

struct Visits {           // in days since 1970
  int64_t last_day = -1;  // of the player's last call
  LongList earlier;       // those before it on which he played, a month of them
  LongList shown;         // after an earlier date: all since then, the latest last, until a week has begun
  // After a later date was found wrong:
  int64_t ahead = 0;   // by how many days
  int64_t since = -1;  // the day for which it stood
  bool operator==(const Visits&) const = default;
  bool Valid() const { return last_day <= kLatestTime / kDay; }
  DESCRIBE(last_day, earlier, shown, ahead, since)
};

struct Finding {
  int64_t now;  // for the player, in Unix seconds
  Visits visits;
  std::optional<WrongTimes> wrong{};
};

// His last visit was not on the day that its date said.
Finding LastDayWas(int64_t day, const Visits& visits, int64_t now) {
  const int64_t latest = std::min(now, (day + 1) * kDay - 1), until = (visits.last_day + 1) * kDay;
  Visits corrected{.last_day = day, .earlier = visits.earlier, .shown = visits.shown};
  if (day > visits.last_day) {
    corrected.earlier.push_back(visits.last_day);
    return {now, corrected, WrongTimes{visits.since * kDay - 1, until, latest}};
  }
  std::erase_if(corrected.earlier, [&](int64_t each) { return each >= day; });
  corrected.ahead = visits.last_day - day;
  corrected.since = day;
  return {now, corrected, WrongTimes{latest, until, latest}};
}

// Today is earlier than his last visit. If it follows on a day before an absence, he was not away, and that
// visit was today; or yesterday, if he has then played every day.
std::optional<int64_t> LastDayWithoutAbsence(const Visits& visits, int64_t today) {
  int64_t next = visits.last_day;
  for (auto i = visits.earlier.size(); i-- > 0; next = visits.earlier[i])
    if (const int64_t day = visits.earlier[i]; day <= today && next > day + 1) {
      const auto days_played = int64_t(visits.earlier.size() - i);
      if (today > day + kMonth) break;
      return day + days_played == today - 1 ? today - 1 : today;
    }
  return std::nullopt;
}

// Today is later. If the device shows the date again that was found wrong, which has gone on meanwhile, that
// was right, and so was the day of his last visit under it.
std::optional<int64_t> LastDayAhead(const Visits& visits, int64_t today) {
  const int64_t later = visits.last_day + visits.ahead, passed = visits.last_day - visits.since;
  if (visits.ahead == 0 || passed > kMonth || today <= visits.last_day + 1) return std::nullopt;
  if (today < later || today > later + kMonth) return std::nullopt;
  return passed > 0 ? std::min(later, today - 1) : later;
}

// What today's date is among those that the device has shown since an earlier one.
struct Shown {
  bool is_new = false;        // it has not been shown yet
  bool begins_day = false;    // it is also later than the last one: the player's next day
  bool proves_right = false;  // a week of play has passed under dates that followed on each other
};
Shown NoteShown(LongList& shown, int64_t today, bool is_earlier) {
  constexpr int64_t kFirstRelease = 20'423;  // 2025-12-01; a device without a date begins before
  Shown date{.is_new = !Contains(shown, today)};
  date.begins_day = date.is_new && !shown.empty() && today > shown.back();
  if (date.begins_day && std::ssize(shown) > kWeek) {
    date.proves_right = std::ranges::is_sorted(shown) && today >= kFirstRelease;
    shown.clear();
  }
  if (is_earlier || !shown.empty()) {
    std::erase(shown, today);
    shown.push_back(today);
  }
  return date;
}

// Whether the date lies before his last visit. The day before does not, if he has played on it.
bool IsEarlier(int64_t today, const Visits& visits) {
  const bool was_here = visits.earlier.empty() || visits.earlier.back() == today;
  return today + (was_here ? Utils::TimeHelp::kDaysAhead : 0) < visits.last_day;
}

Finding Judge(Visits visits) {
  const int64_t now = std::min(engine::Now().unix_ms / 1000, kLatestTime), today = now / kDay;
  const bool earlier = IsEarlier(today, visits);
  const Shown date = NoteShown(visits.shown, today, earlier);
  if (const auto day = earlier ? LastDayWithoutAbsence(visits, today) : LastDayAhead(visits, today)) {
    // Later dates that were shown before this one were wrong.
    if (earlier && date.is_new) std::erase_if(visits.shown, [&](int64_t each) { return each > today; });
    return LastDayWas(date.is_new ? *day : today, visits, now);
  }
  if (earlier && date.proves_right) return LastDayWas(today - 1, visits, now);
  const bool is_right = !earlier && (date.is_new || today <= visits.last_day);
  if (is_right) return {now, visits};
  const int64_t day = visits.last_day + date.begins_day;  // his days go on from his last visit
  return {std::min(day * kDay + now % kDay, kLatestTime), visits};
}

}  // namespace

int64_t TimeFor(Player& player) { return Judge(player.Get<Visits>()).now; }

void CorrectDates(Player& player) {
  const Finding found = Judge(player.Get<Visits>());
  if (found.wrong)
    player.Rewrite([&](const std::string& record) { return WithTimesMoved(record, *found.wrong); });
  if (player.Get<Visits>() != found.visits) player.Change<Visits>() = found.visits;
}

int64_t LastDay(Player& player) { return player.Get<Visits>().last_day; }

int64_t FirstDay(Player& player) {
  const Visits& visits = player.Get<Visits>();
  return visits.earlier.empty() ? visits.last_day : visits.earlier.front();
}

void BeginDay(Player& player, int64_t day) {
  Visits& visits = player.Change<Visits>();
  if (visits.last_day >= 0) visits.earlier.push_back(visits.last_day);
  while (std::ssize(visits.earlier) > kMonth) visits.earlier.erase(visits.earlier.begin());
  visits.last_day = day;
}

}  // namespace localserver
