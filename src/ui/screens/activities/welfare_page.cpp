// The festival page that advertises doubled rewards, in the shop and in challenges, and leads to them.
#include "data/main/main_screen.h"
#include "framework/enumerations/levels.h"
#include "framework/tips.h"
#include "tables/activity_tables.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/screens/activities/festival_helpers.h"
#include "util/short_text.h"

using Const::TableDefine::FestivalActivityType;
using Const::TableDefine::Level::LevelType;
using Utils::Text::GetLanguageText;

class ActivityWelfareItemPrefab : public GameComponent {
 public:
  void SetData(Row<DRActivityList> row, Action<Row<DRActivityList>> go);
  void OnClickGoBtn() { GoEvent(table); }

  Ref<Label> nameLabel, timeLabel, tipLabel;
  Ref<Object> timeObj;
  DESCRIBE(nameLabel, timeLabel, tipLabel, timeObj)
  ACTIONS(OnClickGoBtn)

 private:
  Row<DRActivityList> table{};
  Action<Row<DRActivityList>> GoEvent;
};
REGISTER(ActivityWelfareItemPrefab);

class ActivityWelfare : public FestivalActivityBase {
 public:
  void Show() override;

  Ref<ActivityWelfareItemPrefab> doubleShop, doubleChallenge;
  DESCRIBE_MORE(FestivalActivityBase, doubleShop, doubleChallenge)

 private:
  void Go(Row<DRActivityList> row);
};
REGISTER(ActivityWelfare);

namespace {

bool IsShop(const DRActivityList& row) { return row.Type == int32_t(FestivalActivityType::DoubleShop); }

std::string GetLevelName(LevelType type) {
  switch (type) {
    case LevelType::DailyChallenge:
      return GetLanguageText("dailychallenge_title");
    case LevelType::DailyActivity:
    case LevelType::Gold:
      return GetLanguageText("DailyGoldMissionName");
    case LevelType::Chip:
      return GetLanguageText("ChipFactory_Name");
    case LevelType::HeroDebris:
      return GetLanguageText("MemoryArea_Name");
    case LevelType::Pet:
      return GetLanguageText("PetLand_Name");
    case LevelType::Christmas:
    case LevelType::NewYear:
      return GetLanguageText("Level_8001");
    case LevelType::Test:  // these are never doubled
    case LevelType::Normal:
    case LevelType::Challenge:
    case LevelType::Trial:
    case LevelType::Guild:
    case LevelType::Tower:
    case LevelType::Ruins:
      break;
  }
  return "";
}

std::string DoubledLevelsText() {
  std::string names;
  for (const int32_t type : Global<Activities>().GetDoubleChallengeWelfare())
    Utils::Text::AddToList(names, GetLevelName(LevelType(type)));
  return GetLanguageText("Doubel_Level", names);
}

}  // namespace

void ActivityWelfareItemPrefab::SetData(Row<DRActivityList> row, Action<Row<DRActivityList>> go) {
  table = row;
  GoEvent = std::move(go);
  Show();
  SetText(nameLabel, row->Name);
  SetTextEx(tipLabel, IsShop(*row) ? "" : DoubledLevelsText());
  const OpenActivity window = Global<Activities>().Listed(row->Id);
  SetObjActive(timeObj, window.id != 0);
  SetTextEx(timeLabel, DateRangeText(window.begin, window.end));
}

void ActivityWelfare::Show() {
  FestivalActivityBase::Show();
  doubleShop->Hide();
  doubleChallenge->Hide();
  for (const auto& row : tablelist)
    (IsShop(*row) ? doubleShop : doubleChallenge)->SetData(row, {this, &ActivityWelfare::Go});
}

void ActivityWelfare::Go(Row<DRActivityList> row) {
  const OpenActivity window = Global<Activities>().Listed(row->Id);
  const int64_t now = Utils::TimeHelp::CurTime();
  if (now < window.begin || now >= window.end) return Utils::UI::OpenUITips("Tips_ActivityEnd", true);
  CloseFestival();
  Global<MainScreen>().Skip.Raise(IsShop(*row) ? MainScreen::Jump{PageType::Shop}
                                               : MainScreen::kToChallenges);
}
