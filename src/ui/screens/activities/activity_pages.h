#pragma once
// What both activity hosts are made of: a tab for each running activity that has a page, the pages, which are
// loaded from their templates, and covers that block input during a draw and on a page whose activity has
// ended.
#include "framework/enumerations/activities.h"
#include "ui/screens/activities/festival_activity_base.h"
#include "ui/widgets/tabs.h"

struct ActivityPageRow {
  Const::TableDefine::FestivalActivityType type;
  const char* page;                 // its template
  const char* icon;                 // on its tab
  const char* view = nullptr;       // analytics page, whenever it is shown
  const char* firstView = nullptr;  // and one more the first time
};
const ActivityPageRow* FindActivityPage(Const::TableDefine::FestivalActivityType type);  // may be null

class ActivityTab : public Component {
 public:
  Ref<Image> icon;
  DESCRIBE(icon)
};

class ActivityPages : public ComponentBase {
 public:
  using Type = Const::TableDefine::FestivalActivityType;
  struct Host {
    RedDotType dot = RedDotType::None;     // of the tabs; its rule gets the page's type
    std::function<OpenActivities()> open;  // what runs now
    float laterPagesDelay = 0;             // seconds between loading the first page and the others
    Action<> updatePage;                   // for the pages, when their activity ends
    Action<> failed;                       // the current page is tapped after its end
    std::function<void(FestivalActivityBase&)> loaded{};  // before the page is first shown
  };

  // Lays out the tabs, feeds the pages and shows the page `first`, or the first one when that is not open.
  // Returns false and changes nothing when none of the activities has a page. A new day does the same again.
  bool Open(Type first, Host host);
  void FeedCurrentPage();
  void OnClickEnded();

  Ref<Tabs> tabs;
  Ref<Object> Root, endedCover, maskobj;
  DESCRIBE(tabs, Root, endedCover, maskobj)
  ACTIONS(OnClickEnded)

 private:
  struct Page {
    Row<DRActivityList> table{};
    FestivalActivityBase::Rows tableList{};
    Ref<FestivalActivityBase> view{};
  };
  static std::map<Type, Page> PagesOf(const OpenActivities& open);
  void ShowTabs(Type first);
  void OnToggle(int32_t type);
  void Feed(const Page& page);
  Task<> Renew();
  void LoadPage(Type type);
  Task<> LoadLaterPages();
  bool CurrentPageHasEnded() const;
  void LateUpdate() override;

  Host host_;
  std::map<Type, Page> pages_;
  Type curtype = Type::None;
};
