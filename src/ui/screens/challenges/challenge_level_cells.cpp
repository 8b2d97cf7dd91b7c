#include "ui/screens/challenges/challenge_level_cells.h"

#include "data/challenges/daily_levels.h"
#include "data/levels/level_preview.h"
#include "tables/level_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "ui/screens/challenges/challenge_infor.h"
#include "user.pb.h"

REGISTER(ChallengeGainPrefab);
CELL(ChallengePrefabModel, ChallengePrefab);

void ChallengeGainPrefab::SetData(const DRLevel& level, int32_t chest, const IntMap& items,
                                  const proto::user::ChallengeProgress& progress) {
  levelID = level.Id;
  index = chest + 1;
  SetTextEx(DecLabel, Utils::Game::GetLevelBoxConditionShow(level, ChestThreshold(level, chest)));
  SetState(StateOfChest(level, chest, progress));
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
