#pragma once
// One-time rewards: for each function in the preview once it has opened, for the first purchase, and for
// rating the game. All calls return false after a failure.
#include <vector>

#include "data/core/global.h"

struct DRFunctionCfg;

class OneTimeRewards : public Feature {
 public:
  PerLogin<IntList> FunctionPreviewReward;  // the functions whose reward has been taken

  Task<bool> RpcFunctionRewardInfo(bool overlay = true);
  Task<bool> RpcGetFunctionReward(int32_t function);

  // ---- Unused: nothing in the game calls these
  Task<bool> PrcReceiveFirstRefill();
  Task<bool> PrcReceiveAdvancedFirstRecharge(int32_t cid);
  Task<bool> PrcUpEvaluate();
  Task<bool> PrcUpEvaluateReward();

 private:
  void TakeReceived(const std::string& json);
};

namespace Utils::Game {

std::vector<const DRFunctionCfg*> GetAllOpenFunctions();  // those that have a preview reward, by their Order
bool IsOpen(int32_t function);
bool IsRecevied(int32_t function);
bool IsCanReceviedPreviewFunctions();
std::string GetFunctionCfgDesc(const DRFunctionCfg& function);  // what opens it, localized

// ---- Unused: nothing in the game calls this
// What opens the function after the last open one, localized; "" when there is none.
std::string GetNextSystemName();

}  // namespace Utils::Game
