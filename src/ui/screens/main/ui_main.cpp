#include "ui/screens/main/ui_main.h"

#include "data/main/return_page.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "engine/assets/resources.h"
#include "framework/loading/data_loader.h"
#include "framework/paths.h"
#include "ui/framework/check_func_open.h"
#include "ui/framework/free_diamond.h"
#include "ui/framework/open_ui.h"
#include "ui/framework/visit.h"
#include "ui/screens/common/tips.h"
#include "ui/screens/main/main_report.h"
#include "util/scene_objects.h"
#include "util/setting.h"

SCREEN(UIMain);

using Utils::UI::Visit;

void UIMain::OnInitDisplay() {
  Utils::Setting::Set(Const::LocalSettingKey::HotLaunch, true);
  ReportMainScreen(std::exchange(Global<GameSession>().FirstEnter, false));
  StorageIntegralWall();
  Global<MainScreen>().Skip.Add(this, &UIMain::Skip);

  auto& battle = pages_[size_t(PageType::Battle)];
  battle.page = pagesRoots.at(size_t(PageType::Battle))->FindBelow<BaseMainPage>();
  battle.state = PageLoadInfo::Final;
  for (size_t i = 0; i < kPages; ++i) Spin(PageType(i), pages_[i].state == PageLoadInfo::Unload);
  Spawn(LoadPages());

  btnGroup->OnClickEvent = [this](PageType page) { OnClickPage(page); };
  btnGroup->UpdateAllButton(PageType::Battle);
  ReturnFromBattle();
}

// ---- pages

bool UIMain::PageIsLoaded(PageType page) const {
  return page > PageType::None && page < PageType::Count && pages_[size_t(page)].page;
}
// Heroes come first: nobody waits for that page gladly.
PageType UIMain::NextToLoad() const {
  if (pages_[size_t(PageType::Role)].state == PageLoadInfo::Unload) return PageType::Role;
  for (size_t i = 0; i < kPages; ++i)
    if (pages_[i].state == PageLoadInfo::Unload) return PageType(i);
  return PageType::None;
}
Task<> UIMain::LoadPages() {
  if (std::exchange(loading_, true)) co_return;
  for (PageType next; (next = NextToLoad()) != PageType::None;) {
    auto& info = pages_[size_t(next)];
    info.state = PageLoadInfo::Loading;
    Spin(next, true);
    try {
      auto load = LoadPage(next);
      co_await load;
      info.state = PageLoadInfo::Final;
    } catch (const std::exception& e) {
      info.state = PageLoadInfo::Failed;
      LogWarning("the main screen goes on without the page " + engine::NameOf(next) + ": " + e.what());
    }
    Spin(next, false);
  }
  loading_ = false;
}
Task<> UIMain::LoadPage(PageType type) {
  const std::string path = Const::Path::PrefabUI("UIMainPage") + engine::NameOf(type);
  co_await NextStep();
  if (!App::State<engine::Resources>().Has(Const::Path::TemplateAt(path))) throw Missing(path);
  auto load = ClientEntry::DataLoader()->LoadData(*this, path);
  const engine::Prefab prefab = co_await load;
  Object& made = prefab.New(pagesRoots.at(size_t(type)).Get());
  auto* page = made.Find<BaseMainPage>();
  if (!page) {
    made.Destroy();
    throw Missing("a BaseMainPage on its root");
  }
  page->HidePage();
  pages_[size_t(type)].page = page;
}
void UIMain::AskForPage(PageType page) {
  auto& info = pages_.at(size_t(page));
  if (info.state != PageLoadInfo::Failed) return;  // it is on its way
  Utils::UI::OpenUITips("Tips_NotOpen", true);
  info.state = PageLoadInfo::Unload;
  Spawn(LoadPages());
}
void UIMain::Spin(PageType page, bool on) {
  for (auto* button : btnGroup->object().AllBelow<MenuScaleButton>())
    if (button->index == page) Utils::SetObjActive(button->Loading, on);
}

void UIMain::OnClickPage(PageType page) {
  if (!PageIsLoaded(page)) return;
  if (const PageType before = std::exchange(curPage_, page); before != page) {
    for (size_t i = 0; i < kPages; ++i)
      if (auto& shown = pages_[i].page) PageType(i) == page ? shown->ShowPage() : shown->HidePage();
    if (before != PageType::None) ReportTab(page);
  }
  top->ChangeBtn(false);
}

// ---- ways to other screens

namespace {

using Const::TableDefine::Function;

// What the buttons at the sides open.
constexpr struct {
  Function function;
  const char* screen;
} kEntries[] = {
    {Function::Talent, "UITalent"},
    {Function::Patrol, "UIPatrol"},
    {Function::SevenDays, "UISevenDayChallenge"},
    {Function::NoviceSignIn, "UINewbie"},
    {Function::Challenge, "UIChallenge"},
    {Function::DailyTasks, "UITask"},
    {Function::HandBook, "UIHandbook"},
};

// Where a jump leads. With a function, only when that is open; else the player reads why not.
struct Way {
  int32_t number;
  const char* screen;
  Function gate = Function::None;
};
constexpr Way kBehindBattle[] = {
    // by `type`
    {4, "UIChallenge"},
    {6, "UIGiftBag"},
    {7, "UIAdCumulative"},
    {11, "UIPatrol"},
    {12, "UIHeroTower"},
    {13, "UIChallenge"},
    {14, "UITargetTask", Function::LevelTask},
    {15, "UINewActivity", Function::NewActivity},
    {16, "UITask", Function::DailyTasks},
    {17, "UINewbie", Function::NoviceSignIn},
    {18, "UIEnergy"},
};
constexpr Way kTasks[] = {
    // by `taskJump`
    {9, "UIMountings"},    {11, "UIChipMountings"}, {12, "UIBlindBox"},
    {14, "UINewActivity"}, {15, "UINewActivity"},
};
// False: the way is closed, and so is the tab behind it.
template <size_t n>
bool Go(const Way (&ways)[n], int32_t number) {
  for (auto& way : ways) {
    if (way.number != number) continue;
    if (way.gate != Function::None && !Global<Functions>().FuncUnLock(way.gate, 0, true)) return false;
    Visit(way.screen);
  }
  return true;
}

struct Return {
  BattleReturnPage from;
  MainScreen::Jump jump;
  std::vector<const char*> screens{};  // one over the other
};
const Return kReturns[] = {
    {BattleReturnPage::Challenge, {.page = PageType::Battle}, {"UIChallenge"}},
    {BattleReturnPage::DailyChallenge, {.page = PageType::Battle}, {"UIChallenge"}},
    {BattleReturnPage::DailyGold, {.page = PageType::Battle}, {"UIChallenge"}},
    {BattleReturnPage::Pet, {.page = PageType::Equip}},
    {BattleReturnPage::Equip, {.page = PageType::Equip}},
    {BattleReturnPage::Shop, {.page = PageType::Shop, .type = 5}},
    {BattleReturnPage::Role, {.page = PageType::Role}},
    {BattleReturnPage::Recruit, {.page = PageType::Recruit}},
    {BattleReturnPage::GuildBoss, {.page = PageType::Battle}, {"UIShelter", "UIGuild", "UIGuildBoss"}},
    {BattleReturnPage::Ruins, {.page = PageType::Battle}, {"UIRuinsMap"}},
};

Task<> OpenAll(Owner, std::vector<const char*> screens) {
  for (auto* screen : screens) {
    auto opened = Utils::UI::OpenUI(screen).Opened();
    co_await opened;
  }
}

}  // namespace

void UIMain::OnClickEntry(Function function) {
  if (!Global<Functions>().FuncUnLock(function, 0, true)) return;
  Ref<Object> spinner;
  for (auto* gate : object().AllBelow<CheckFuncOpen>())
    if (gate->funtion == function) spinner = gate->object().Child("Loading");
  for (auto& entry : kEntries)
    if (entry.function == function) return Visit(entry.screen, {}, spinner);
}

void UIMain::Skip(MainScreen::Jump jump) {
  const PageType page = jump.page;
  if (page == PageType::Battle && !Go(kBehindBattle, jump.type)) return;
  if (page == PageType::Talent) Visit("UITalent");
  Go(kTasks, jump.taskJump);
  if (PageIsLoaded(page)) pages_[size_t(page)].page->Goto(jump.type);
  btnGroup->SetSelectBtn(page);
  Utils::UI::DeleteUI("UIMaterialDeficiency");
}

void UIMain::ReturnFromBattle() {
  const auto from = std::exchange(Utils::Game::ReturnPage(), BattleReturnPage::Normal);
  for (auto& row : kReturns) {
    if (row.from != from) continue;
    if (row.jump.page != PageType::Battle) Spawn(SkipOnceLoaded(row.jump));
    Spawn(OpenAll(*this, row.screens));
  }
}
Task<> UIMain::SkipOnceLoaded(MainScreen::Jump jump) {
  const PageType page = jump.page;
  while (pages_[size_t(page)].state < PageLoadInfo::Final) co_await NextStep();
  if (PageIsLoaded(page) && curPage_ == PageType::Battle) Skip(jump);
}
