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
const DRFunctionCfg* GetNextFunction();  // the one after the last open one; null when there is none

// ---- Unused: nothing in the game calls this
std::string GetNextSystemName();  // what opens that one, localized; "" when there is none

}  // namespace Utils::Game
