#include "ui/screens/challenges/daily_challenge_box.h"

#include "data/challenges/daily_levels.h"
#include "data/levels/level_preview.h"
#include "platform/channel_logic.h"
#include "tables/level_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/item_info.h"
#include "user.pb.h"

REGISTER(DailyChallengeDouble);
REGISTER(DailyChallengeBox);

void DailyChallengeDouble::SetData(const IntMap& dic, Action<bool> callBack) {
  btnCallBack = std::move(callBack);
  itemlist->SetItems(ItemModels(dic));
}

Task<> DailyChallengeDouble::OnClickAdReceiveBnt() {
  const bool watched = co_await ChannelLogic::PlayVedio("AdType_ChallengeBoxDouble");
  if (watched) Choose(true);
}

void DailyChallengeDouble::Choose(bool doubled) {
  btnCallBack(doubled);
  CloseDouble();
}

void DailyChallengeBox::SetData(int32_t place, const DRLevelSpecialTime& timeLevel) {
  index = place;
  levelTable = Utils::Table::Load<DRLevel>(timeLevel.LevelID);
  const bool listed = index < std::ssize(levelTable->PresentsTime);
  SetTextEx(
      tipLabel,
      listed ? Utils::Game::GetLevelBoxConditionShow(*levelTable, ChestThreshold(*levelTable, index)) : "");
  const auto progress = Global<DailyLevels>().LevelTypeChallengeProgress(LevelType::DailyChallenge);
  curState = StateOfChest(*levelTable, index, progress ? *progress : proto::user::ChallengeProgress());
  lockObj->SetActive(curState == ChestState::Lock);
  normalObj->SetActive(curState == ChestState::Normal);
  openObj->SetActive(curState == ChestState::Reward);
}

void DailyChallengeBox::OnClickBox() {
  if (curState == ChestState::Lock) return ViewBox();
  if (curState == ChestState::Reward) return;
  if (!isOpenDouble || !dailyDouble) return Spawn(OpenBox(false));
  dailyDouble->object().SetActive(true);
  dailyDouble->SetData(Utils::Game::ChestReward(*levelTable, index), {this, &DailyChallengeBox::OpenBox});
}

void DailyChallengeBox::ViewBox() {
  const IntMap reward = levelTable ? Utils::Game::ChestReward(*levelTable, index) : IntMap{};
  if (!reward.empty()) Utils::UI::ShowContents(reward, object());
}

// The panel redraws its chests when the answer replaces the daily record. After midnight the chest of the day
// before has come by mail.
Task<> DailyChallengeBox::OpenBox(bool isad) {
  if (curState != ChestState::Normal) co_return;
  co_await Global<DailyLevels>().RpcDayChallengeGain(levelTable->Id, index + 1, isad);
}
