/*
 * Turns error and exception lines of the log into text reports, which go to a server or, failing
 * that, into a local file. The log book hands lines to MessageCallBack, which drops the unwanted
 * ones; Upload then decides by a count per message text whether a report is due, and Post delivers
 * it in a task of its own. All of them share the one Reports state, and nothing is reported until
 * Init has switched it on. The circumstances of an error are captured once, at its first
 * appearance, and repeated in its later reports.
 */
#include "framework/error_upload.h"

#include <deque>
#include <filesystem>
#include <fstream>
#include <unordered_map>

#include "engine/core/log_book.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/net/http.h"
#include "framework/base.h"
#include "framework/build_settings.h"
#include "framework/objects/scene_base.h"

using engine::LogLine;

namespace {

constexpr const char* kBetween = "#$@";    // values of a report
// The size is looked at before a write, so the file may pass 1,048,576 bytes by the last report
// before it is emptied.
constexpr uintmax_t kMostBytes = 1 << 20;  // of the file; then it begins anew

// Not worth a report.
constexpr std::string_view kKnown[] = {"Refresh token invalid or expired", "ApiResponseException",
                                       "Releasing render texture that is set as Camera.targetTexture",
                                       "Can not find child entity"};

ENUM(ErrorSrcType, Undef, ErrorLog, Exception, Native);

// The moment in which an error first appeared.
struct ErrorParam {
  std::string Version, deviceUniqueIdentifier;
  int32_t systemMemorySize = 0;  // MB
  std::string deviceModel;
  ErrorSrcType src = ErrorSrcType::Undef;
  std::string scene;
  int64_t stampS = 0;  // the device's clock in milliseconds
  int32_t timeS = 0;   // seconds since the start
  std::string callStack, utils;
  int32_t builder = 11;  // the version of this format
  std::string push;
  DESCRIBE(Version, deviceUniqueIdentifier, systemMemorySize, deviceModel, src, scene, stampS, timeS,
           callStack, utils, builder, push)
};

// A message is reported at its 1st appearance, then at the 3rd, 9th and 21st: after each repeat
// report the count restarts at 0 and the limit doubles, from 3 to 6 to 12.
struct ErrorInfo {
  ErrorParam paramStr;
  int count = 1;     // since the last report
  int maxCount = 3;  // that make the next
};

struct Reports {
  bool on = false;
  std::unordered_map<std::string, ErrorInfo> _errorInfos;  // by text
  std::deque<std::string> TempLogList;
  std::string device, player, countryCode;
};
Reports& All() { return App::State<Reports>(); }

std::string Network() {
  switch (App::State<engine::Device>().network) {
    case engine::NetworkState::None:
      return "无网络";
    case engine::NetworkState::Mobile:
      return "移动数据";
    case engine::NetworkState::Local:
      return "局域网";
  }
  return "D无网络";
}

// Keeps the line breaks: one line of "a\nb" is "a\n". Where no further break is found, the minimum
// picks the last character, so the end lands on the size of the text. Empty text never enters the
// loop, which keeps size() - 1 from wrapping around.
std::string FirstLines(const std::string& text, int lines) {
  size_t end = 0;
  while (lines-- > 0 && end < text.size()) end = std::min(text.find('\n', end), text.size() - 1) + 1;
  return text.substr(0, end);
}

ErrorParam Moment(ErrorSrcType src, const std::string& stack) {
  auto& device = App::State<engine::Device>();
  const auto& build = App::State<BuildSettings>();
  ErrorParam p;
  // Each part ends in a colon, and the network text closes the string without one.
  for (const std::string& part :
       {device.app_version, engine::NameOf(build.platfrom), engine::NameOf(build.server),
        std::to_string(build.clientVersion), All().countryCode})
    p.Version += part + ":";
  p.Version += Network();
  p.deviceUniqueIdentifier = All().device;
  if (!All().player.empty()) p.deviceUniqueIdentifier += "\n uid:" + All().player;
  p.systemMemorySize = device.memory_mb;
  p.deviceModel = device.model;
  p.src = src;
  if (auto scene = SceneBase::CurrentLogicScene()) p.scene = scene->object().name;
  p.stampS = Now().unix_ms;
  p.timeS = int32_t(Now().real);
  // An error that comes without a stack gets the top four lines of the stack at this point; a
  // given one is cut to its first 400 bytes.
  p.callStack = stack.empty() ? FirstLines(engine::StackHere(), 4) : stack.substr(0, 400);
  for (auto& line : All().TempLogList) p.utils += line + "|";
  p.push = build.server == ServerKind::Release ? "" : "test";
  return p;
}

// A line of names, then the values.
std::string ToSendString(const std::string& text, const ErrorInfo& info) {
  std::string names, values;
  // Names and values grow in the same loop, so a field added to DESCRIBE appears in both at the
  // same place. The message and its count are no fields of ErrorParam; they are appended last, in
  // the order of the names "info" and "count". The three bars after "count" part names from
  // values.
  for (auto& field : engine::FieldsOf<ErrorParam>()) {
    names += std::string(field.name) + kBetween;
    values += engine::WriteText(field.type(), field.In(&info.paramStr)) + kBetween;
  }
  return names + "info" + kBetween + "count|||" + values + text + kBetween + std::to_string(info.count) +
         "\n";
}

// Takes the report by value, because the task may still be waiting when the caller's string is
// gone.
Task<> Post(std::string report) {
  const std::string& server = App::State<BuildSettings>().ErrorServerUrl;
  if (!server.empty()) {
    auto answer = co_await App::State<engine::Http>().Post(App::Current().Lifetime(), server, report,
                                                           {{"Content-Type", "application/json"}});
    // Being reached is enough; what the server answered is not examined. Otherwise the report
    // falls through to the file.
    if (answer.reached) co_return;
  }
  const std::string path = engine::DataPath("error_reports.txt");
  if (path.empty()) co_return;
  std::error_code none;
  // For a file that does not exist yet, file_size returns the largest possible number and sets the
  // error code. Without the second test that would count as full.
  const bool full = std::filesystem::file_size(path, none) > kMostBytes && !none;
  std::ofstream(path, full ? std::ios::trunc : std::ios::app) << report;
}

void Upload(const std::string& text, ErrorSrcType src, const std::string& stack) {
  if (!All().on) return;
  try {
    // The full message text is the key, so two messages that differ in a single number are counted
    // apart.
    auto [entry, is_new] = All()._errorInfos.try_emplace(text);
    ErrorInfo& info = entry->second;
    if (is_new) {
      info.paramStr = Moment(src, stack);
      return Spawn(Post(ToSendString(text, info)));
    }
    if (++info.count < info.maxCount) return;
    Spawn(Post(ToSendString(text, info)));
    // Reset only after the report has been composed, as the report carries this count.
    info.count = 0;
    info.maxCount *= 2;
  } catch (const std::exception& e) {
    LogInfo(std::string("超级错误") + e.what());  // no error: that would come back here
  }
}

void MessageCallBack(const LogLine& line) {
  if (line.kind != LogLine::kError && line.kind != LogLine::kException) return;
  // A known text is matched anywhere in the message, not just at its beginning.
  for (std::string_view known : kKnown)
    if (line.text.find(known) != line.text.npos) return;
  Upload(line.text, line.kind == LogLine::kException ? ErrorSrcType::Exception : ErrorSrcType::ErrorLog,
         line.stack);
}

}  // namespace

namespace ErrorUpload {

void Init() {
  LogInfo("ErrorUpload Init");
  // A second call ends here; otherwise the callback would be added twice and each error counted
  // double.
  if (std::exchange(All().on, true)) return;
  App::State<engine::LogBook>().Written.Add(App::Current().Lifetime(), MessageCallBack);
  // Now, because it is read from a file, and that may be an error to report.
  All().device = App::State<engine::Device>().ReportId();
}
// Goes past the list of known texts, and the empty stack makes the report use the stack of this
// call.
void NativeUpload(const std::string& info) { Upload(info, ErrorSrcType::Native, ""); }
void UtilsLogOnError(std::string log) {
  auto& lines = All().TempLogList;
  lines.push_back(std::move(log));
  if (lines.size() > 20) lines.pop_front();
}
// An empty id, as after a logout, removes the uid from reports about messages that are new from
// then on.
void SetPlayer(const std::string& user_id, const std::string& countryCode) {
  All().player = user_id.empty() ? "" : engine::OneWayHash(user_id);
  All().countryCode = countryCode;
}

}  // namespace ErrorUpload
