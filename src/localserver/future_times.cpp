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
constexpr std::string_view kReturns[] = {"refreshtime", "cooldown"};  // of what comes again, however late
constexpr std::string_view kTimesById[] = {"begin", "taken", "since"};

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

  // What the client keeps here is a text of its own.
  void CorrectText(json& text) const {
    json content = json::parse(text.get_ref<const std::string&>(), nullptr, false);
    if (!content.is_structured()) return;
    Correct(content);
    text = content.dump();
  }

  void Correct(json& of, bool times_by_id = false) const {
    int64_t too_late = 0;  // seconds by which something here began after `now`
    for (auto& [name, value] : of.items()) {
      const bool counts = of.is_object() && engine::ParseOr0<int64_t>(name) != 0;  // keyed by id: amounts
      const std::string plain = of.is_object() ? Plain(name) : "";
      if (value.is_structured()) {
        Correct(value, Contains(kTimesById, plain));
      } else if (const int64_t time = Number(value); time == 0 && value.is_string()) {
        CorrectText(value);
      } else if (Contains(kReturns, plain)) {
        Set(value, std::min(time, now));
      } else if (IsWrong(time) && (!counts || times_by_id) && !Contains(kEnds, plain)) {
        if (Contains(kBeginnings, plain)) too_late = std::max(too_late, time - now);
        Set(value, now);
      }
    }
    if (too_late == 0) return;
    for (auto& [name, value] : of.items())
      if (Contains(kEnds, Plain(name)) && Number(value) > now) Set(value, Number(value) - too_late);
  }
};

}  // namespace

std::string WithoutFutureTimes(const std::string& record, int64_t now, int64_t latest) {
  json content = json::parse(record);
  Correction{now, latest}.Correct(content);
  return content.dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace localserver
