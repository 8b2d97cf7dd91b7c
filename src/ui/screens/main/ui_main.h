#pragma once
// The main screen: the page of the chosen tab, around it the top bar, the tab bar and the entries to the
// parts of the game. It stays open below all other screens until the scene changes.
//
// Pages other than Battle load one after another while the player already looks around. One that cannot be
// loaded is left out; a tap on its tab tells the player, and asks for it again.
#include <array>

#include "data/main/main_screen.h"
#include "ui/framework/top_prefab.h"
#include "ui/framework/ui_display.h"
#include "ui/screens/main/entry_widgets.h"
#include "ui/screens/main/menu_button_group.h"
#include "ui/screens/main/pop_up_queue.h"

struct DataUIMain {};
using ControllerUIMain = EmptyController<DataUIMain>;

class UIMain : public UIDisplay<DataUIMain> {
 public:
  static constexpr size_t kPages = size_t(PageType::Count);

  Ref<BaseMainPage> Page(PageType page) const;  // null until it is loaded
  bool PageIsLoaded(PageType page) const { return bool(Page(page)); }
  void AskForPage(PageType page);  // the player wants one that is not there
  PageType curPage() const { return curPage_; }

  // To a tab, or with `type` and `taskJump` to what lies behind it; -1: nothing more.
  void Skip(MainScreen::Jump jump);
  void ShowPart(PageType page, int32_t part);  // of a tab's page; -1: just the tab
  void OnClickMenu() { menu->Show(); }

  Ref<TopPrefab> top;
  Ref<MenuButtonGroup> btnGroup;
  std::vector<Ref<Object>> pagesRoots;  // by PageType
  Ref<UIMainWindom> menu;
  Ref<PopUpQueue> popUps;
  DESCRIBE(top, btnGroup, pagesRoots, menu, popUps)
  ACTIONS(OnClickMenu)

 private:
  struct PageLoadInfo {
    enum { Unload, Loading, Final, Failed } state = Unload;
    Ref<BaseMainPage> page;
  };
  void OnInitDisplay() override;
  void OnRenewed() override { TellServer(); }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float) override;
  Task<> LoadPages();
  Task<> LoadPage(PageType type);
  PageType NextToLoad() const;
  void Spin(PageType page, bool on);  // its tab
  void OnClickPage(PageType page);
  Task<> InitPage();  // opens what the last battle returns to
  void TellServer();

  std::array<PageLoadInfo, kPages> pages_;
  bool loading_ = false;
  PageType curPage_ = PageType::None;
};
