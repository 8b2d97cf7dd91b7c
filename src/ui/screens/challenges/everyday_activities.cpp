// The list of the daily errands: the heroes' dungeon and the toll road, with their attempts and rewards.
#include "data/activities/activities.h"
#include "data/challenges/daily_levels.h"
#include "data/levels/level_entry.h"
#include "data/player/functions.h"
#include "framework/enumerations/levels.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/level_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/framework/screen.h"
#include "ui/screens/challenges/dungeons.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/contains.h"

struct EverydayActivitiesModel {
  Row<DRLevelSpecialTime> timeTable{};  // both are missing for the placeholder that ends the list
  Row<DRLevel> table{};
};

class EverydayActivitiesPrefab : public OSAItem<EverydayActivitiesModel> {
 public:
  void UpdateViews() override;
  void OnClickStarBtn();

  Ref<Object> IsNull, Obj;
  Ref<Label> LevelName, LevelDec, LevelNum;
  Ref<RewardRow> itemroot;
  Ref<Image> IconImg, BackImg, start;
  Ref<Object> doubleAward;
  std::vector<Sprite> IconImgRes, backImgRes;  // of the toll road, then of the heroes' dungeon
  DESCRIBE(IsNull, Obj, LevelName, LevelDec, LevelNum, itemroot, IconImg, BackImg, start, doubleAward,
           IconImgRes, backImgRes)
  ACTIONS(OnClickStarBtn)

 private:
  int32_t TriesLeft() const { return Global<DailyLevels>().TriesLeft(Utils::Game::TypeOf(*data->table)); }
};
CELL(EverydayActivitiesModel, EverydayActivitiesPrefab);

namespace {

using Const::TableDefine::Function;

// The heroes' dungeon is listed and reported here in its own way, not as on its card.
constexpr Dungeon kErrands[] = {
    {LevelType::HeroDebris, Function::PetActivity, "DailyPetIsland_level_enter", "PetIsland_id",
     "PetIsLand_name", nullptr},
    {LevelType::DailyActivity, Function::DailyGoldLevel, "DailyActivity_level_enter", "DailyActivity_id",
     "DailyActivity_name", nullptr},
};

}  // namespace

void EverydayActivitiesPrefab::UpdateViews() {
  IsNull->SetActive(!data->table);
  Obj->SetActive(bool(data->table));
  if (!data->table) return;
  const DRLevel& level = *data->table;
  SetText(LevelName, level.Name);
  SetText(LevelDec, level.Desc);
  SetText(LevelNum, "dailychallenge_remaining", TriesLeft());
  start->grey = !Global<DailyLevels>().MayFight(level);
  SetObjActive(doubleAward, Global<Activities>().Doubles(level.Type));
  const int32_t look = Utils::Game::TypeOf(level) == LevelType::HeroDebris ? 1 : 0;
  SetPicture(*IconImg, IconImgRes, look);
  SetPicture(*BackImg, backImgRes, look);
  itemroot->Show(level.ChallengeRewardBox1);
  for (ItemCommonPrefab* cell : itemroot->object().AllBelow<ItemCommonPrefab>()) {
    SetObjActive(cell->Count, false);
    SetObjActive(cell->botton, false);
  }
}

void EverydayActivitiesPrefab::OnClickStarBtn() {
  if (!Global<DailyLevels>().MayFight(*data->table))
    return Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  ReportDungeonEntry(*FindIn(kErrands, Utils::Game::TypeOf(*data->table), &Dungeon::type), *data->table);
  Spawn(Utils::Game::RequestEnterDailyFight(data->table->Id, data->timeTable->Term));
}

struct DataUIEverydayActivities {};
using ControllerUIEverydayActivities = EmptyController<DataUIEverydayActivities>;

class UIEverydayActivities : public UIDisplay<DataUIEverydayActivities> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<OSAGridAdapter> List;
  DESCRIBE(List)

 private:
  void UpdateList();
};
SCREEN(UIEverydayActivities);

void UIEverydayActivities::OnInitDisplay() {
  ChannelLogic::SendShuShuPageEvent("1-8");
  Global<DailyLevels>().DailyInfo.Changed.Add(this, &UIEverydayActivities::UpdateList);
  Global<Activities>().ActivityInfoList.Changed.Add(this, &UIEverydayActivities::UpdateList);
  UpdateList();
}

void UIEverydayActivities::UpdateList() {
  std::vector<EverydayActivitiesModel> models;
  for (const Dungeon& errand : kErrands) {
    const bool open = Global<Functions>().FuncUnLock(errand.gate);
    const auto today = open ? Utils::Game::GetLevelSpecialTime(errand.type) : nullptr;
    if (today) models.push_back({today, Utils::Table::Load<DRLevel>(today->LevelID)});
  }
  models.emplace_back();
  List->SetItems(std::move(models));
}
