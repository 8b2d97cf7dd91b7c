#pragma once
// The entry buttons of the Battle tab and what holds them: two side columns that fold, a list that slides
// away, and the menu.
#include "engine/ui/graphic.h"
#include "engine/ui/scroll.h"
#include "framework/objects/component_base.h"
#include "ui/screens/main/entries.h"

// One button: - Patrol <MainEntry entry=Patrol funtion=Patrol picture=function_patrol title=Function_6
class MainEntry : public ComponentBase {
 public:
  void OnClickEntry();

  Entry entry = Entry::None;
  engine::Sprite picture;
  std::string title;  // text key
  Ref<engine::Image> Icon;
  Ref<engine::Label> Name;
  Ref<Object> Loading;
  DESCRIBE(entry, picture, title, Icon, Name, Loading)
  ACTIONS(OnClickEntry)

 private:
  void CpnAwake() override;
};

// A side column. Its toggle, right below the last entry, folds it away; what has no room scrolls.
class EntryColumn : public ComponentBase {
 public:
  void OnClickToggle(bool isOn);  // on: unfolded
  void OnClickMore();             // scrolls on, and from the end back to the top

  Ref<Object> btnRoot;           // the entries
  Ref<Object> folded;            // hidden; holds what folding has put away
  Ref<engine::ScrollArea> view;  // as high as the entries, as far as there is room
  Ref<Object> toggle, toggleArrow, more, moreArrow;
  Ref<Object> toggleRed, moreRed;  // something folded, or scrolled out of view, has a red dot
  DESCRIBE(btnRoot, folded, view, toggle, toggleArrow, more, moreArrow, toggleRed, moreRed)
  ACTIONS(OnClickToggle, OnClickMore)

 private:
  void CpnAwake() override;
  void LateUpdate() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;

  bool IsAtEnd() const { return view->Place().y < 0.01f; }

  std::vector<Ref<Object>> all_;  // in their order
};

// The row below the top bar. It starts shown and slides out of the screen.
class FunctionList : public ComponentBase {
 public:
  void OnClickFold();

  Ref<Object> funcRoot, funcShowPos, funcHidePos, funcHideListBtn, funcShowListBtn;
  Ref<Object> redPoint;  // an entry of the list has a red dot
  DESCRIBE(funcRoot, funcShowPos, funcHidePos, funcHideListBtn, funcShowListBtn, redPoint)
  ACTIONS(OnClickFold)

 private:
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  bool funcIsShow = true;
};

// The menu: settings, mail and the community. It closes when one of them is chosen.
class UIMainWindom : public GameComponent {
 public:
  void OnClickOfficialWebsite();
  void OnClickCloseBtn() { Hide(); }
  DESCRIBE()
  ACTIONS(OnClickOfficialWebsite, OnClickCloseBtn)
};
