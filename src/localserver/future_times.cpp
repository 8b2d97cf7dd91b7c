#include "localserver/future_times.h"

#include <nlohmann/json.hpp>

#include "engine/core/text.h"
#include "localserver/call_context.h"
#include "util/contains.h"
#include "util/time_help.h"

using json = nlohmann::ordered_json;

namespace localserver {
namespace {

// Names of members, in lower case and without underscores.
constexpr std::string_view kEnds[] = {"end", "endtime", "expire", "expiretime", "buyendtime", "resttime"};
constexpr std::string_view kBeginnings[] = {"buytime", "bgntime", "starttime"};  // of what has an end
constexpr std::string_view kReturns[] = {"refreshtime", "cooldown",
                                         "renametime"};  // when it is allowed again
constexpr std::string_view kTimesById[] = {"begin", "taken", "since"};
constexpr int64_t kLongest = 30 * Utils::TimeHelp::day;  // that anything lasts whose beginning is not noted
constexpr int kDeepest = 64;                             // that a client's text is walked

std::string Plain(const std::string& name) {
  std::string plain;
  for (const char c : name)
    if (c != '_') plain += char(std::tolower(c));
  return plain;
}

int64_t DateIn(const json& value) {
  return Utils::TimeHelp::GetServerInfoTimeStamp(value.get_ref<const std::string&>());
}

// Messages write long numbers as texts, and a few times as dates.
int64_t Number(const json& value) {
  if (value.is_number_integer()) return value.get<int64_t>();
  if (!value.is_string()) return 0;
  const auto number = engine::ParseOr0<int64_t>(value.get_ref<const std::string&>());
  return number != 0 ? number : DateIn(value);
}

void Set(json& value, int64_t number) {
  if (value.is_string())
    value = DateIn(value) != 0 ? DateText(number) : std::to_string(number);
  else
    value = number;
}

struct Correction {
  int64_t now, latest;
  bool IsWrong(int64_t time) const { return time > now && time <= latest; }
  // In whole ones, so that what ends at midnight still does.
  int64_t DaysAhead() const { return latest - Utils::TimeHelp::PeriodEnd(Utils::TimeHelp::Period::day, now); }

  // What the client keeps here is a text of its own.
  void CorrectText(json& text) const {
    const auto shallow = [](int depth, json::parse_event_t, json&) { return depth < kDeepest; };
    json content = json::parse(text.get_ref<const std::string&>(), shallow, false);
    if (!content.is_structured()) return;
    Correct(content);
    text = content.dump();
  }

  void Correct(json& of, bool times_by_id = false) const {
    std::optional<int64_t> late;  // seconds by which something here began after `now`, if that is noted
    for (auto& [name, value] : of.items()) {
      const bool counts = of.is_object() && engine::ParseOr0<int64_t>(name) != 0;  // keyed by id: amounts
      const std::string plain = of.is_object() ? Plain(name) : "";
      if (value.is_structured()) {
        Correct(value, Contains(kTimesById, plain));
      } else if (const int64_t time = Number(value); time == 0 && value.is_string()) {
        CorrectText(value);
      } else if (Contains(kReturns, plain)) {
        Set(value, std::min(time, now));
      } else if (Contains(kBeginnings, plain) && time > 0) {
        // What begins at a midnight also ends at one.
        const int64_t begun = time % Utils::TimeHelp::day == 0 ? now - now % Utils::TimeHelp::day : now;
        late = std::max(late.value_or(0), IsWrong(time) ? time - begun : 0);
        if (IsWrong(time)) Set(value, begun);
      } else if (IsWrong(time) && (!counts || times_by_id) && !Contains(kEnds, plain)) {
        Set(value, now);
      }
    }
    for (auto& [name, value] : of.items()) {
      const int64_t end = Contains(kEnds, Plain(name)) ? Number(value) : 0;
      if (end > now) Set(value, end - late.value_or(end > now + kLongest ? DaysAhead() : 0));
    }
  }
};

}  // namespace

std::string WithoutFutureTimes(const std::string& record, int64_t now, int64_t latest) {
  json content = json::parse(record);
  Correction{now, latest}.Correct(content);
  return content.dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace localserver
