#include "ui/framework/keyboard_handle.h"

#include "engine/net/http.h"
#include "framework/tips.h"
#include "platform/channel_logic.h"

REGISTER(KeyboardHandle);

namespace {

constexpr int32_t kAccepted = 200;
constexpr const char* kJson = "application/json;charset=UTF-8";

struct Verdict {
  int32_t code = 0;
  DESCRIBE(code)
};

}  // namespace

Task<> KeyboardHandle::VerifyInputWords(std::string inputStr) {
  const TextMap headers{{"Content-Type", kJson}, {"Accept", kJson}};
  const engine::HttpAnswer answer =
      co_await App::State<engine::Http>().Post(*this, ChannelLogic::GetCheckRewardsUrl(), inputStr, headers);
  if (!answer.Ok()) {
    LogInfo("Error: " + answer.error);
    co_return input->SetText("");
  }
  Verdict verdict;
  Guard("text check", [&] { engine::ReadRecord(answer.body, verdict); });
  input->SetText(verdict.code == kAccepted ? inputStr : "");
  if (verdict.code == kAccepted) co_return;
  Utils::UI::OpenUITips("Tips_ParametersInvalid", true);
  LogError("Wechat  VerifyToGameServer Code : " + std::to_string(verdict.code));
}
