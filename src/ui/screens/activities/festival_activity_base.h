#pragma once
// The base of every page of the two activity hosts. A new page is a class derived from it, a template with
// that class on its root (`fill`, starting with the line `banner`), and a row in activity_pages.cpp:
//
//   +ActivityTaskInfo  fill
//     banner
//       hint  LanguageKey=Activity_TasksHint
//
// The base shows the activity's name, its countdown and the festival's art, and reports the page views.
#include "data/activities/activities.h"
#include "framework/enumerations/activities.h"
#include "ui/framework/countdown_common.h"
#include "ui/framework/screen.h"

// Shows the one of its pictures that belongs to the running festival.
class FestivalActivityMainEntry : public Component {
 public:
  void SetFesvivalType(Const::TableDefine::FestivalType type);  // Invalid hides all

  std::vector<Ref<Object>> FestivalArtRoots;  // by FestivalType
  DESCRIBE(FestivalArtRoots)

 private:
  void OnEnable() override;
};

// The head of a page.
class ActivityBanner : public Component {
 public:
  // Counts down to the activity's end and then calls `ended`. Unlisted activities show no countdown.
  void Show(const DRActivityList& activity, Action<> ended);

  Ref<Label> activityName, hint;
  Ref<CountdownCommon> countdown;
  Ref<FestivalActivityMainEntry> art;
  DESCRIBE(activityName, hint, countdown, art)
};

class FestivalActivityBase : public GameComponent {
 public:
  using Type = Const::TableDefine::FestivalActivityType;
  using Rows = std::vector<Row<DRActivityList>>;

  // The host calls this before the first Show, and again when a countdown has ended. The welfare page gets
  // `tableList` in place of `table`.
  virtual void SetData(Row<DRActivityList> table, Action<> updatePage, Rows tableList);
  void Show() override;  // whenever its tab is chosen
  virtual void OnWindomShow();
  Type CurType() const { return curtype; }

  Type curtype = Type::Gacha;  // set by the host
  Ref<ActivityBanner> banner;
  Ref<Object> windomTips;  // the help window, optional; its buttons name OnWindomShow
  DESCRIBE(banner, windomTips)
  ACTIONS(OnWindomShow)

 protected:
  virtual void InitPage() {}    // once, during the first Show
  OpenActivity Window() const;  // begin and end of the page's activity; id 0 when it is not listed

  Row<DRActivityList> activityTable{};
  Rows tablelist;
  Action<> UpdatePage;  // the host's refresh

 private:
  bool started_ = false;
};
