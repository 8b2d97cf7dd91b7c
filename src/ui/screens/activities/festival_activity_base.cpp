/*
 * Gives festival pages their common frame: banner, festival art, page-view events and a one-time
 * start. The host hands over the rows through SetData, which fills the banner; Show then reports
 * the view and runs InitPage the first time. The banner's countdown calls the host's UpdatePage
 * when it ends.
 */
#include "ui/screens/activities/festival_activity_base.h"

#include "data/activities/festival.h"
#include "platform/analytics.h"
#include "tables/activity_tables.h"
#include "ui/screens/activities/activity_pages.h"

REGISTER(FestivalActivityMainEntry);
REGISTER(ActivityBanner);
REGISTER(FestivalActivityBase);

void FestivalActivityMainEntry::OnEnable() { SetFesvivalType(GetOpenFestivalType()); }

void FestivalActivityMainEntry::SetFesvivalType(Const::TableDefine::FestivalType type) {
  ShowOnly(FestivalArtRoots, int(type));
}

void ActivityBanner::Show(const DRActivityList& activity, Action<> ended) {
  SetText(activityName, activity.Name);
  if (art) art->SetFesvivalType(GetOpenFestivalType());
  const OpenActivity window = Global<Activities>().Listed(activity.Id);
  SetObjActive(countdown, window.id != 0);
  // Only an end that still lies ahead starts the countdown; otherwise its label is reused for the
  // "ended" text.
  if (Utils::TimeHelp::CurTime() < window.end) return countdown->SetCountDown(window.end, std::move(ended));
  countdown->Stop();
  SetText(countdown->Text(), "Tips_ActivityEnd");
}

void FestivalActivityBase::SetData(Row<DRActivityList> table, Action<> updatePage, Rows tableList) {
  activityTable = table;
  UpdatePage = std::move(updatePage);
  tablelist = std::move(tableList);
  // The condition is (table || tablelist.empty()), so the list's first row heads the banner only
  // when no single row was given.
  const auto shown = table || tablelist.empty() ? table : tablelist.front();
  if (banner && shown) banner->Show(*shown, UpdatePage);
}

void FestivalActivityBase::Show() {
  GameComponent::Show();
  const ActivityPageRow* page = FindActivityPage(curtype);
  if (page && page->view) ChannelLogic::SendShuShuPageEvent(page->view);
  // The flag is set before InitPage runs, and every later Show stops here, having sent only the
  // repeated view event.
  if (std::exchange(started_, true)) return;
  if (page && page->firstView) ChannelLogic::SendShuShuPageEvent(page->firstView);
  InitPage();
}

void FestivalActivityBase::OnWindomShow() {
  if (windomTips) windomTips->SetActive(!windomTips->Active());
}

OpenActivity FestivalActivityBase::Window() const {
  return activityTable ? Global<Activities>().Listed(activityTable->Id) : OpenActivity{};
}
