// The page that leads to a festival's own level, which has a few attempts a day. The activity's RelatId is
// the level type.
#include "data/challenges/daily_levels.h"
#include "data/levels/level_entry.h"
#include "data/levels/level_rules.h"
#include "framework/tips.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/level_tables.h"
#include "ui/framework/ui_logic_button.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/widgets/reward_row.h"
#include "user.pb.h"

// Leads the player into the level of the day. SetData stores the level type from RelatId and fills
// the page, and each change of DailyInfo runs UpdateLevel again. OnClickEnter looks the level up
// anew instead of keeping what UpdateLevel found.
class ActivityDungeon : public FestivalActivityBase {
 public:
  void SetData(Row<DRActivityList> table, Action<> updatePage, Rows tableList) override;
  void OnClickHelp() { SetObjActive(HelpPanel, true); }
  void OnClickCloseHelp() { SetObjActive(HelpPanel, false); }
  void OnClickEnter();

  Ref<Object> HelpPanel;
  Ref<Label> titleLabel, countLabel;
  Ref<RewardRow> rewards;
  Ref<UILogicButton> fightButton;
  DESCRIBE_MORE(FestivalActivityBase, HelpPanel, titleLabel, countLabel, rewards, fightButton)
  ACTIONS_MORE(FestivalActivityBase, OnClickHelp, OnClickCloseHelp, OnClickEnter)

 private:
  void InitPage() override;
  void UpdateLevel();
  Row<DRLevelSpecialTime> TodaysLevel() const;

  // Test stands for no level type: the page then looks up no level, hides the tries and leaves the
  // fight button as it is.
  LevelType leveltype = LevelType::Test;
};
REGISTER(ActivityDungeon);

void ActivityDungeon::SetData(Row<DRActivityList> table, Action<> updatePage, Rows tableList) {
  // The base comes first and UpdateLevel last, because UpdateLevel reads both activityTable and
  // leveltype.
  FestivalActivityBase::SetData(table, std::move(updatePage), std::move(tableList));
  leveltype = LevelType(table->RelatId);
  UpdateLevel();
}

void ActivityDungeon::InitPage() {
  Global<DailyLevels>().DailyInfo.Changed.Add(this, &ActivityDungeon::UpdateLevel);
}

Row<DRLevelSpecialTime> ActivityDungeon::TodaysLevel() const {
  return leveltype == LevelType::Test ? Row<DRLevelSpecialTime>()
                                      : Utils::Game::GetLevelSpecialTime(leveltype);
}

void ActivityDungeon::UpdateLevel() {
  const auto today = TodaysLevel();
  // With no row for today the id is 0. When no level is found, the activity's own name and an
  // empty reward row are shown.
  const auto level = Utils::Table::Load<DRLevel>(today ? today->LevelID : 0);
  SetText(titleLabel, level ? level->Name : activityTable->Name);
  rewards->Show(level ? level->JoinReward : IntMap());
  SetObjActive(countLabel, leveltype != LevelType::Test);
  if (leveltype == LevelType::Test) return;
  SetText(countLabel, "dailychallenge_remaining", Global<DailyLevels>().TriesLeft(leveltype));
  fightButton->SetButtonState(level && Global<DailyLevels>().MayFight(*level));
}

void ActivityDungeon::OnClickEnter() {
  const auto today = TodaysLevel();
  const auto level = Utils::Table::Load<DRLevel>(today ? today->LevelID : 0);
  // Checked again at the tap, since the button shows only the state at the last UpdateLevel. The
  // read of today->Term below relies on id 0 loading no level.
  if (!level || !Global<DailyLevels>().MayFight(*level))
    return Utils::UI::OpenUITips("Tips_CountNotEnough", true);
  // Sent before the request, so it counts attempts to enter, whether or not the server lets the
  // player in.
  ChannelLogic::SendShuShuEvent(
      "ActivityChallenge_level_enter",
      {{"ActivityLevel_id", std::to_string(level->Id)}, {"ActivityLevel_name", level->Name}});
  Spawn(Utils::Game::RequestEnterDailyFight(level->Id, today->Term));
}
