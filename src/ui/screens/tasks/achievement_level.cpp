#include "ui/screens/tasks/achievement_level.h"

#include "data/player/ad_chances.h"
#include "data/player/rewards.h"
#include "data/tasks/tasks.h"
#include "framework/enumerations/items.h"
#include "platform/channel_logic.h"
#include "tables/activity_tables.h"
#include "task.pb.h"
#include "ui/framework/item_info.h"
#include "ui/screens/tasks/double_award.h"
#include "util/item_kind.h"

REGISTER(AchievementLevel);

namespace {

constexpr auto kVideos = AdChances::Kind::AchLevel;

const proto::task::AchieveTask& Achievements() { return Global<Tasks>().TaskInfo->achieve_tasks(); }

Row<DRActivity> CurrentLevel() {
  return Achievements().achieve_id() < 1 ? Row<DRActivity>()
                                         : Utils::Table::Load<DRActivity>(Achievements().achieve_id());
}

}  // namespace

void AchievementLevel::SetData() {
  SetObjActive(itemNum, false);
  const auto level = CurrentLevel();
  if (!level) return;
  const int32_t points = Achievements().achieve_point();
  SetTextEx(Level, std::to_string(level->Level));
  slider->SetValue(Between(0, float(level->MedalsNum), float(points)));
  SetPicture(*icon, *level, "Icon");
  SetTextEx(progress, std::to_string(points) + "/" + std::to_string(level->MedalsNum));

  item_id_ = 0;
  for (const auto& [id, count] : level->Award) {
    item->SetModel({.modelid = id, .count = count, .isshowCount = false});
    if (Utils::Game::GetItemType(id) != Const::TableDefine::TableType::Item) continue;
    item_id_ = id;
    SetObjActive(itemNum, true);
    SetTextEx(itemNum, AchievementAmountText(count));
  }
  const bool finished = Achievements().all_finish(), reached = points >= level->MedalsNum;
  item->CustomCallback = {this, &AchievementLevel::OnClickItemBtn};
  item->IsReceive(false, finished);
  SetObjActive(mask, !finished && !reached);
  SetObjActive(ReceiveObj, !finished && reached);
}

void AchievementLevel::OnClickItemBtn() {
  const auto level = CurrentLevel();
  if (!level || Achievements().all_finish()) return;
  if (Achievements().achieve_point() < level->MedalsNum) {
    if (item_id_ != 0) Utils::UI::OpenItemInfo(item_id_, item->object());
    return;
  }
  Utils::UI::OpenUI("UIDoubleAward", Utils::UIParameter::UIDoubleAward{
                                         .table = level,
                                         .OkAction = {*this, [this] { Spawn(IsDouble(true)); }},
                                         .CancelAction = {*this, [this] { Spawn(IsDouble(false)); }}});
}

Task<> AchievementLevel::IsDouble(bool doubled) {
  const auto level = CurrentLevel();
  if (doubled) {
    const bool earned = co_await ChannelLogic::PlayVedio("AdType_AchievementLevel");
    if (!earned) co_return;
  }
  const IntMap award = AchievementLevelAward(*level, Achievements().ad_times(), doubled);
  const bool claimed = co_await Global<Tasks>().PrcReceiveTaskMedal(level->Id, doubled);
  if (!claimed) co_return;
  if (doubled) Global<AdChances>().Use(kVideos);
  Global<Rewards>().ShowUIAward(award);
}
