// The recruiter screen: tabs over the pages of recruiter_pages.h.
#include "data/player/functions.h"
#include "data/social/recruiter.h"
#include "framework/enumerations/shop.h"
#include "ui/framework/screen.h"
#include "ui/screens/social/recruiter_pages.h"
#include "ui/widgets/tabs.h"
#include "user.pb.h"

using Const::TableDefine::Function;
using Page = Const::TableDefine::GameRecruiterType;

struct DataUIGameRecruiter {};

class ControllerUIGameRecruiter : public IUIDisplayDataController<DataUIGameRecruiter> {
  Task<> OnInitDisplayData() override;
};

class UIGameRecruiter : public UIDisplay<DataUIGameRecruiter> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnRenewed() override { OnClickToggleBtn(page_); }
  void OnClickBackGround() override { CloseSelf(); }

  Ref<RecruitGrowTask> growTaskPage;
  Ref<RecruitMemberPage> memberPage;
  Ref<RecruitTaskPage> taskPage;
  Ref<RecruitSharePage> sharePage;
  Ref<Tabs> togglelist;
  DESCRIBE(growTaskPage, memberPage, taskPage, sharePage, togglelist)

 private:
  void OnClickToggleBtn(int32_t type);

  int32_t page_ = 0;  // the one on display
};
SCREEN(UIGameRecruiter);

namespace {

template <class PageView>
void ShowIf(bool shown, PageView& page) {
  page.object().SetActive(shown);
  if (shown) page.ShowPage();
}

Task<bool> LoadAll() {
  auto& recruiter = Global<Recruiter>();
  Task<bool> loads[] = {recruiter.InitGrowTaskInfo(), recruiter.InitGameRecruitInfo(),
                        recruiter.InitRecruitTaskInfo()};
  bool all = true;
  for (Task<bool>& load : loads) {
    const bool loaded = co_await load;
    all = all && loaded;
  }
  co_return all;
}

}  // namespace

Task<> ControllerUIGameRecruiter::OnInitDisplayData() {
  const bool loaded = co_await LoadAll();
  if (!loaded) CallOff();
  auto& recruiter = Global<Recruiter>();
  if (recruiter.GameRecruitInfo->code().empty()) co_await recruiter.ReqGameRecruitCode();
}

void UIGameRecruiter::OnRefreshView(const std::any&) {
  const bool recruits = Global<Functions>().FuncUnLock(Function::GameRecruiter);
  const bool grows = Global<Recruiter>().HasGrowthPage();
  const bool hasTabs = recruits && Global<Functions>().FuncUnLock(Function::ShareInvitationCode);
  SetObjActive(togglelist, hasTabs);
  if (!hasTabs) {
    if (recruits || grows) OnClickToggleBtn(int32_t(recruits ? Page::Share : Page::Grow));
    return;
  }
  std::vector<TabInfo> tabs{{int32_t(Page::List), "Social_Friends"},
                            {int32_t(Page::Task), "Social_RecruitTasks"},
                            {int32_t(Page::Share), "Social_Share"}};
  if (grows) tabs.push_back({int32_t(Page::Grow), "Social_Growth"});
  for (TabInfo& tab : tabs) tab.dots = {RedDotType::GameRecruiter};
  togglelist->SetTabs(std::move(tabs), {this, &UIGameRecruiter::OnClickToggleBtn}, int32_t(Page::Share));
}

void UIGameRecruiter::OnClickToggleBtn(int32_t type) {
  page_ = type;
  ShowIf(Page(type) == Page::List, *memberPage);
  ShowIf(Page(type) == Page::Task, *taskPage);
  ShowIf(Page(type) == Page::Share, *sharePage);
  ShowIf(Page(type) == Page::Grow, *growTaskPage);
}
