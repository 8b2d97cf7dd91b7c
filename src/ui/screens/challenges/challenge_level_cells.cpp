#include "ui/screens/challenges/challenge_level_cells.h"

#include "data/challenges/daily_levels.h"
#include "data/levels/level_preview.h"
#include "tables/level_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/screens/challenges/challenge_infor.h"
#include "user.pb.h"
#include "util/time_help.h"

REGISTER(ChallengeGainPrefab);
CELL(ChallengePrefabModel, ChallengePrefab);

using Const::TableDefine::Level::PassType;

void ChallengeGainPrefab::SetData(const DRLevel& level, int32_t chest, const IntMap& items,
                                  int32_t completeParam, int32_t rewardState,
                                  const proto::user::ChallengeProgress* progress) {
  levelID = level.Id;
  index = chest + 1;
  const int32_t threshold = ChestThreshold(level, chest);
  bool reached = completeParam >= threshold;
  std::string goal = std::to_string(threshold);
  if (PassType(level.PassType) == PassType::KillBoss) {  // the record is what the boss had left
    const bool killed = progress && (progress->level_done() == 1 || progress->level_boss() >= 1);
    reached = killed || (completeParam >= 1 && completeParam <= threshold);
    goal += "%";
  } else if (PassType(level.PassType) == PassType::Clear) {
    const int32_t start = Utils::Game::GetLevelTimebyWaveID(level, threshold);
    reached = Utils::Game::GetLevelTimebyWaveID(level, completeParam) >= start;
    goal = Utils::TimeHelp::CountDownTimeToString(start, false);
  }
  SetTextEx(DecLabel, goal);
  SetState(rewardState & (1 << chest) ? ChestState::Reward : reached ? ChestState::Normal : ChestState::Lock);
  if (items.empty()) return;
  itemBox = items.Last().first;
  item->RefreshData(itemBox, items.Last().second);
  item->CustomCallback = {this, &ChallengeGainPrefab::OnClickItem};
}

void ChallengeGainPrefab::SetState(ChestState state) {
  curState = state;
  LockObj->SetActive(state == ChestState::Lock);
  canRewardObj->SetActive(state == ChestState::Normal);
  hasRewardObj->SetActive(state == ChestState::Reward);
}

void ChallengeGainPrefab::OnClickItem() {
  if (curState == ChestState::Normal) Spawn(RewardBox());
  if (curState == ChestState::Lock) Utils::UI::OpenItemInfo(itemBox, object());
}

Task<> ChallengeGainPrefab::RewardBox() {
  const bool claimed = co_await Global<DailyLevels>().RpcDayChallengeGain(levelID, index, false);
  if (claimed) SetState(ChestState::Reward);
}

void ChallengePrefab::UpdateViews() {
  SetText(LevelName, data->Table->Name);
  SetPicture(*LevelIcon, *data->Table, "Icon");
}

void ChallengePrefab::OnClickLevel() {
  Utils::UI::OpenUI("UIChallengeInfor", Utils::UIParameter::UIChallengeInfor{data->Table});
}
