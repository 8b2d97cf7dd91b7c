#pragma once
// The entry buttons of the Battle tab and the groups that they stand in. Of each group a few entries are in
// view; a button opens a window with the others.
#include "engine/ui/graphic.h"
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

// A window with entries over the whole screen. It closes when one of them is chosen.
class UIMainWindom : public GameComponent {
 public:
  void OnClickOfficialWebsite();
  void OnClickCloseBtn() { Hide(); }

  Ref<Object> entries;  // a layout
  DESCRIBE(entries)
  ACTIONS(OnClickOfficialWebsite, OnClickCloseBtn)
};

// A row or column of entries that ends with the button of its window. In view are the first entry and those
// with a red dot, up to `room`; the others lie in the window. What is in view keeps its place until the main
// screen opens again or another day begins.
class EntryGroup : public ComponentBase {
 public:
  void OnClickMore();

  Ref<Object> more, moreRed;  // the button; its dot shows while an entry in the window has one
  Ref<UIMainWindom> window;   // may have entries of its own
  int room = 3;
  DESCRIBE(more, moreRed, window, room)
  ACTIONS(OnClickMore)

 private:
  void CpnAwake() override;
  void LateUpdate() override;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override;
  void Arrange();
  std::vector<Ref<Object>> Open() const;

  std::vector<Ref<Object>> all_, in_view_;
  size_t open_count_ = SIZE_MAX;
  double choose_until_ = 0;  // real time; until then what is in view is chosen anew
  bool has_own_ = false;     // the window
};
