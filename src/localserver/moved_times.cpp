#include "localserver/moved_times.h"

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
constexpr std::string_view kBeginnings[] = {"buytime", "bgntime", "starttime", "sent"};  // of what has an end
constexpr std::string_view kReturns[] = {"refreshtime", "cooldown",
                                         "renametime"};  // when it is allowed again
constexpr std::string_view kCalendar = "season";         // its dates are nothing that the player has done
constexpr std::string_view kTimesById[] = {"begin", "taken", "since"};
// How members end that players have typed, and those that may hold an amount as large as a time.
constexpr std::string_view kTyped[] = {"name", "desc", "notice"};
constexpr std::string_view kAmounts[] = {"damage", "dmg", "hp", "gold", "count", "score", "value"};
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

bool EndsWithAny(std::span<const std::string_view> ends, const std::string& plain_name) {
  return std::ranges::any_of(ends, [&](auto end) { return plain_name.ends_with(end); });
}

struct Correction {
  WrongTimes wrong;
  int64_t day = wrong.latest - wrong.latest % Utils::TimeHelp::day;
  int64_t ahead = wrong.until - Utils::TimeHelp::day - day;

  bool IsWrong(int64_t time) const { return time > wrong.from && time <= wrong.until; }
  int64_t Moved(int64_t time) const { return std::clamp(time - ahead, day - kLongest, wrong.latest); }

  // What the client keeps here is a text of its own.
  void CorrectText(json& text) const {
    const auto shallow = [](int depth, json::parse_event_t, json&) { return depth < kDeepest; };
    json content = json::parse(text.get_ref<const std::string&>(), shallow, false);
    if (!content.is_structured()) return;
    Correct(content);
    text = content.dump();
  }

  void Correct(json& of, bool times_by_id = false) const {
    std::optional<bool> began;  // whether something here began at a wrong time, if that is noted
    for (auto& [name, value] : of.items()) {
      const std::string plain = of.is_object() ? Plain(name) : "";
      const bool by_id = of.is_object() && engine::ParseOr0<int64_t>(name) != 0;
      const bool counts = by_id ? !times_by_id : EndsWithAny(kAmounts, plain);
      if (value.is_string() && EndsWithAny(kTyped, plain)) continue;
      if (value.is_structured()) {
        if (plain != kCalendar) Correct(value, Contains(kTimesById, plain));
      } else if (const int64_t time = Number(value); time == 0 && value.is_string()) {
        CorrectText(value);
      } else if (Contains(kReturns, plain)) {
        Set(value, std::min(time, wrong.latest));
      } else if (Contains(kBeginnings, plain) && time > 0) {
        began = began.value_or(false) || IsWrong(time);
        if (IsWrong(time)) Set(value, std::max(Moved(time), day));  // found again if this has to be undone
      } else if (IsWrong(time) && !counts && !Contains(kEnds, plain)) {
        Set(value, Moved(time));
      }
    }
    for (auto& [name, value] : of.items()) {
      const int64_t end = Contains(kEnds, Plain(name)) ? Number(value) : 0;
      if (end > wrong.from && began.value_or(ahead < 0 || end > wrong.latest + kLongest))
        Set(value, end - ahead);
    }
  }
};

}  // namespace

std::string WithTimesMoved(const std::string& record, const WrongTimes& wrong) {
  json content = json::parse(record);
  Correction{wrong}.Correct(content);
  return content.dump(-1, ' ', false, json::error_handler_t::replace);
}

}  // namespace localserver
