#include "data/core/server_time.h"

#include "data/core/ask.h"
#include "framework/build_settings.h"
#include "user.pb.h"
#include "util/time_help.h"

namespace {

// Only while the device sleeps does a call take longer. The time in its answer is then long past.
constexpr int64_t kLongestCallMs = 60'000;

}  // namespace

Task<bool> RpcServerInfo(bool init) {
  const Call call{"rpc_server_info",
                  App::State<BuildSettings>().platfrom == PlatformType::IOS ? "apple" : "google"};
  std::exception_ptr failure;
  try {
    const int64_t asked_at = Now().unix_ms;
    const auto info = co_await AskOrThrow<proto::user::ServerInfo>(call);
    if (!info) co_return false;
    if (std::abs(Now().unix_ms - asked_at) > kLongestCallMs) co_return co_await RpcServerInfo(init);
    Utils::TimeHelp::GetServerTime(info->server_time());
    if (init) LogInfo("服务器时间: " + std::to_string(info->server_time()));
    co_return true;
  } catch (const std::exception& e) {
    LogWarning(call.id + ": " + e.what());
    failure = std::current_exception();
  }
  if (init) ProcessServerException(call, failure);
  co_return false;
}
