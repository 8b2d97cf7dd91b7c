#pragma once
// The entry buttons of the Battle tab and what holds them: two side columns that fold, a list that slides
// away, and the menu window.
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "engine/ui/toggle.h"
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

// A column of entries with its fold toggle right below the last one. When they outgrow its height they stand
// in two smaller columns.
class EntryColumn : public ComponentBase {
 public:
  void OnClickToggle(bool isOn);  // on: unfolded

  Ref<engine::GridLayout> btnRoot;
  Ref<Object> toggle, toggleArrow;
  Ref<Object> toggleRed;  // shows while a folded entry has a red dot
  DESCRIBE(btnRoot, toggle, toggleArrow, toggleRed)
  ACTIONS(OnClickToggle)

 private:
  void LateUpdate() override;
  void Arrange();
  size_t CountOpen() const;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;

  size_t arranged_count_ = SIZE_MAX;
  Vec2 arranged_size_;
};

// The row of small entries below the top bar. It starts shown and slides out of the screen.
class FunctionList : public ComponentBase {
 public:
  void OnClickFold();

  Ref<Object> funcRoot, funcShowPos, funcHidePos, funcHideListBtn, funcShowListBtn;
  Ref<Object> redPoint;  // shows while the list is away and holds a red dot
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
