// The trial page of a draw event: a chain of levels in honour of its hero, each with a reward for the first
// victory, which also opens the next.
#include "data/activities/activity_claims.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_preview.h"
#include "data/levels/level_rules.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/level_tables.h"
#include "ui/framework/item_common_prefab.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"
#include "util/text.h"

using Utils::Table::Load;

struct NewActivityTrailPrefabModel {
  Row<DRGachaTrail> tableData{};
  int32_t number = 0;  // in the chain, from 1
  Action<Row<DRGachaTrail>> CallbackEvent;
};

class NewActivityTrailPrefab : public OSAItem<NewActivityTrailPrefabModel> {
 public:
  void UpdateViews() override;
  void OnClickEnter() { data->CallbackEvent(data->tableData); }

  Ref<Label> levelName, meantFor, lockTips;
  Ref<Image> picture;
  Ref<Object> lockObj;  // covers the button
  Ref<RewardRow> rewards;
  DESCRIBE(levelName, meantFor, lockTips, picture, lockObj, rewards)
  ACTIONS(OnClickEnter)
};
CELL(NewActivityTrailPrefabModel, NewActivityTrailPrefab);

class NewActivityTrail : public FestivalActivityBase {
 public:
  void Show() override;

  Ref<ItemCommonPrefab> item;  // the hero
  Ref<OSAListAdapter> itemlist;
  DESCRIBE_MORE(FestivalActivityBase, item, itemlist)

 private:
  void InitPage() override;
  Task<> LoadRecord();
  void UpdateItemlist();
  Task<> OnClickTrailLevel(Row<DRGachaTrail> trial);

  std::vector<const DRGachaTrail*> TrailData;
};
REGISTER(NewActivityTrail);

void NewActivityTrailPrefab::UpdateViews() {
  const DRGachaTrail& trial = *data->tableData;
  const DRLevel& level = *Load<DRLevel>(trial.LevelID);
  const auto& record = *Global<ActivityClaims>().TrailInfo;
  SetText(levelName, level.Name);
  SetPicture(*picture, level, "Icon");
  rewards->Show(trial.FirstReward, IsTrialCleared(record, trial));
  const bool open = IsTrialUnlocked(record, trial);
  SetObjActive(lockObj, !open);
  SetTextEx(meantFor, open ? Utils::Game::MeantForText(Utils::Game::TypeOf(level), data->number) : "");
  if (const DRGachaTrail* before = TrialBefore(trial))
    SetText(lockTips, "NewActivityTrail_unlock",
            Utils::Text::GetLanguageText(Load<DRLevel>(before->LevelID)->Name));
}

void NewActivityTrail::InitPage() {
  if (activityTable) TrailData = Utils::Table::Group(&DRGachaTrail::Group, activityTable->RelatId);
  SetObjActive(item, !TrailData.empty());
  if (!TrailData.empty()) item->RefreshData(TrailData.front()->PresetRole);
  UpdateItemlist();
}

void NewActivityTrail::Show() {
  FestivalActivityBase::Show();
  SetObjActive(windomTips, false);
  Spawn(LoadRecord());
}

// A settlement does not bring the record along, and a victory has opened the next level.
Task<> NewActivityTrail::LoadRecord() {
  const bool loaded = co_await Global<ActivityClaims>().ReqGachaTrailInfo();
  if (loaded) UpdateItemlist();
}

void NewActivityTrail::UpdateItemlist() {
  std::vector<NewActivityTrailPrefabModel> trials;
  for (const DRGachaTrail* trial : TrailData)
    trials.push_back({trial, int32_t(trials.size()) + 1, {this, &NewActivityTrail::OnClickTrailLevel}});
  itemlist->SetItems(std::move(trials));
}

Task<> NewActivityTrail::OnClickTrailLevel(Row<DRGachaTrail> trial) {
  co_await Utils::Game::RequestEnterActivityTrailFight(trial);
}
