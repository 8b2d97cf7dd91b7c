#include "ui/screens/main/ui_main.h"

#include "data/main/one_time_rewards.h"
#include "data/offers/ad_totals.h"
#include "data/offers/energy_station.h"
#include "data/player/functions.h"
#include "data/player/game_session.h"
#include "data/player/red_dots.h"
#include "data/settings/account_operations.h"
#include "engine/assets/resources.h"
#include "framework/enumerations/shop.h"
#include "framework/loading/data_loader.h"
#include "framework/open_ui.h"
#include "framework/tips.h"
#include "ui/framework/free_diamond.h"
#include "ui/framework/logic_ui_base.h"
#include "ui/framework/visit.h"
#include "ui/screens/main/jumps.h"
#include "ui/screens/main/main_report.h"
#include "util/scene_objects.h"
#include "util/setting.h"

SCREEN(UIMain);

using Const::TableDefine::Function;
using Const::TableDefine::StoreType;

// The analytics service may not be ready when the screen opens.
constexpr float kReportAgainSeconds = 5;

void UIMain::OnInitDisplay() {
  Utils::Setting::Set(Const::LocalSettingKey::HotLaunch, true);
  ReportMainScreen(std::exchange(Global<GameSession>().FirstEnter, false));
  CallAfter(kReportAgainSeconds, [] { ReportPlayer(); });
  StorageIntegralWall();
  Global<MainScreen>().Skip.Add(this, &UIMain::Skip);

  auto& battle = pages_[size_t(PageType::Battle)];
  battle.page = pagesRoots.at(size_t(PageType::Battle))->FindBelow<BaseMainPage>();
  battle.state = PageLoadInfo::Final;
  for (size_t i = 0; i < kPages; ++i) Spin(PageType(i), pages_[i].state == PageLoadInfo::Unload);
  Spawn(LoadPages());

  btnGroup->OnClickEvent = [this](PageType page) { OnClickPage(page); };
  btnGroup->UpdateAllButton(PageType::Battle);
  Spawn(InitPage());
  // What only the main screen needs, and so is not loaded at login.
  Spawn(Global<OneTimeRewards>().RpcFunctionRewardInfo(false));
  Spawn(Global<EnergyStation>().RepEnergyInfo(false));
  TellServer();
}

void UIMain::TellServer() {
  Spawn(Global<AccountOperations>().RpcGoogleEmail());
  Spawn(Global<AccountOperations>().ClaimDueReward());
  Spawn(Global<AdTotals>().ReportMissing());
}

void UIMain::OnUpdateEveryFrame(float) {
  if (IsTopActive() && !menu->object().Active()) popUps->CheckPopUI(curPage_, loading_);
}

// ---- Pages

Ref<BaseMainPage> UIMain::Page(PageType page) const {
  return page > PageType::None && page < PageType::Count ? pages_[size_t(page)].page : nullptr;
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
      co_await LoadPage(next);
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
  co_await NextStep();
  const std::string name = engine::NameOf(type) + "Page";
  const std::string path = App::State<engine::Resources>().Find(name);
  if (path.empty()) throw Missing("the template " + name);
  const engine::Prefab prefab = co_await ClientEntry::DataLoader()->LoadData(*this, path);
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
    if (page == PageType::Battle) UpdateRedHot(RedDotType::Task);
    if (page == PageType::Equip) popUps->CheckEquipFuncOpen();
    Global<MainScreen>().PageSwitched.Raise(page);
  }
  top->ChangeBtn(false);
}

// ---- Jumps

void UIMain::Skip(MainScreen::Jump jump) {
  const auto& functions = Global<Functions>();
  if (jump.page == PageType::Recruit && jump.type == int32_t(StoreType::SpecialRecruit)) {
    const bool open =
        functions.FuncUnLock(Function::RoleRecruitment) && functions.FuncUnLock(Function::RoleFragment);
    if (!open) jump.type = -1;
    const auto page = Page(jump.page);
    if (open && page) page->Goto(jump.type, curPage_ == jump.page);
    if (open) return;  // only switches the pool
  }
  if (!OpenJumpTargets(jump)) return;
  ShowPart(jump.page, jump.type);
  Utils::UI::DeleteUI("UIMaterialDeficiency");
}

void UIMain::ShowPart(PageType page, int32_t part) {
  const bool was_open = curPage_ == page;
  btnGroup->SetSelectBtn(page);
  if (const auto shown = Page(page); shown && curPage_ == page && part >= 0) shown->Goto(part, was_open);
}

Task<> UIMain::InitPage() {
  const BattleReturn to = ReturnOf(std::exchange(Utils::Game::ReturnPage(), BattleReturnPage::Normal));
  for (auto* screen : to.screens) {
    co_await Utils::UI::OpenUI(screen, Utils::UI::DefaultParameter()).Opened();
  }
  if (to.jump.page == PageType::Battle) co_return;
  while (pages_[size_t(to.jump.page)].state < PageLoadInfo::Final) co_await NextStep();
  if (PageIsLoaded(to.jump.page) && curPage_ == PageType::Battle) Skip(to.jump);
}
