#include "ui/screens/shop/blind_open.h"

#include "data/activities/activities.h"
#include "framework/enumerations/shop.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "tables/draw_tables.h"
#include "tables/hero_tables.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/visit.h"
#include "ui/screens/activities/new_activity.h"
#include "ui/screens/shop/featured_hero.h"
#include "util/setting.h"

using namespace Const::TableDefine;
using Parameter = Utils::UIParameter::UIBlindOpen;
using Utils::Table::Load;
using Utils::TimeHelp::CurTime;

struct DataUIBlindOpen : Parameter {};
using ControllerUIBlindOpen = CopyController<DataUIBlindOpen, Parameter>;

class UIBlindOpen : public UIDisplay<DataUIBlindOpen> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }
  void Skip();  // goes to the draw

  Ref<Label> titleText;
  Ref<CountdownCommon> countdown;
  Ref<FeaturedHero> hero;
  Ref<Object> blindBoxObj, StarSummonObj, activityObj;
  DESCRIBE(titleText, countdown, hero, blindBoxObj, StarSummonObj, activityObj)
  ACTIONS(Skip)

 private:
  void ShowSchedule(const DRGachaSchedule& schedule);
  void ShowActivity();
  void ShowDraw(Row<DRRole> featured, int64_t end);

  Row<DRActivityList> activity_{};  // the one that is shown
};
SCREEN(UIBlindOpen, [] { return Parameter{.table = Load<DRGachaSchedule>(11)}; });

OpenActivity HeroDrawActivity() {
  for (const OpenActivity& running : Global<Activities>().Running()) {
    const auto schedule = Load<DRGachaSchedule>(running.row->RelatId);
    if (FestivalActivityType(running.row->Type) != FestivalActivityType::Gacha || !schedule) continue;
    if (GachaType(schedule->type) == GachaType::Activity && FeaturedHeroOf(*schedule)) return running;
  }
  return {};
}

void UIBlindOpen::OnInitDisplay() {
  if (!DisplayData->table && !DisplayData->activityTable) return LogError("UIBlindOpen no open param");
  ChannelLogic::SendShuShuPageEvent("9-12");
  DisplayData->table ? ShowSchedule(*DisplayData->table) : ShowActivity();
}

void UIBlindOpen::ShowSchedule(const DRGachaSchedule& schedule) {
  SetText(titleText, "Activity_Title01");
  Utils::Setting::Set(Const::LocalSettingKey::UIBlindOpenTime, CurTime());
  Utils::Setting::Save();
  SetObjActive(StoreType(schedule.ShopType) == StoreType::GemsRole ? StarSummonObj : blindBoxObj, true);
  ShowDraw(FeaturedHeroOf(schedule), EndOfDraw(schedule));
}

void UIBlindOpen::ShowActivity() {
  SetText(titleText, "Activity_Title03");
  SetObjActive(activityObj, true);
  const OpenActivity running = HeroDrawActivity();
  activity_ = running.row;
  if (activity_) return ShowDraw(FeaturedHeroOf(*Load<DRGachaSchedule>(activity_->RelatId)), running.end);
  LogWarning("UIBlindOpen: no draw activity with a hero is running");
  CloseSelf();
}

void UIBlindOpen::ShowDraw(Row<DRRole> featured, int64_t end) {
  hero->SetData(featured);
  SetObjActive(countdown, end > CurTime());
  if (end > CurTime()) countdown->SetCountDown(end);
}

void UIBlindOpen::Skip() {
  if (DisplayData->table)
    Utils::UI::OpenUI("UIBlindBox");
  else if (activity_)
    Utils::UI::Visit("UINewActivity",
                     Utils::UIParameter::UINewActivity{FestivalActivityType::Gacha,
                                                       ActivityType(activity_->ActivityType)});
  CloseSelf();
}
