#pragma once
// A walk through every screen of an advanced player, on the days on which its events run. It presses each
// button once. With SCREEN=UIGuild it looks only at the screens whose names begin so.
#include <gtest/gtest.h>

#include <set>

#include "engine/services/localization.h"
#include "framework/open_ui.h"
#include "game/finger.h"
#include "game/whole_game.h"
#include "ui/framework/ui_display.h"

namespace engine {
class Form;
}

class EveryScreen : public testing::TestWithParam<engine::Language> {
 protected:
  void WalkThrough();  // fails for each blemish
  void StartOnDay(int day);
  void StartAt(int64_t time);
  void WaitForMainScene();
  // He joins a guild and puts his riches to use, so that the screens have something to show.
  void SettleIn();
  // What the screens that lead to others would have loaded or selected.
  void Browse();
  void Open(const UISystemRegist& screen, const std::any& parameter, const std::string& picture);
  // With the buttons that close something, or else with a tap beside the window: not every device has a back
  // key.
  bool Leave(const std::string& screen);
  void Note(const std::string& blemish);
  virtual void Look(const std::string& name);
  // Everything that can be pressed once, also what a tab brings into view: tabs, and then whatever opens a
  // panel, a bubble or another window.
  void LookInside(const std::string& screen);
  virtual void PressAndReturn(const Widget& widget, const std::string& picture);
  // Questions differ each time; other windows look alike wherever they are opened from.
  bool IsNew(const std::multiset<std::string>& before, const std::multiset<std::string>& now);
  // To these screens, and to the tab that was open.
  void ComeBack(const std::multiset<std::string>& screens);
  void Reopen();
  void Choose(const Widget& tab);
  std::optional<Widget> Find(const std::string& once) const;  // by NameOnce; the last of a list
  void LeaveBattle();
  static bool IsLeftOut(const UISystemRegist& screen);  // of the tests, and what needs a battle
  static bool IsFleeting(std::string_view screen);      // it closes by itself within a moment
  static std::string NameOf(const engine::Form& form);
  static std::vector<Vec2> ScrolledPlaces();
  static bool HasToast();
  static std::multiset<std::string> OpenScreens();
  static bool IsExit(const Widget& widget);
  static std::set<std::string> Exits();
  // A hash of what can be seen: another one shows that a press had an effect. Texts also change by
  // themselves.
  static size_t Face(bool texts = true);
  static bool IsNeverPressed(const Widget& widget);
  static bool IsTab(const Widget& widget);
  // Tabs count with their words; the cells of a list are one.
  virtual std::string NameOnce(const Widget& widget) const;
  // Whether an earlier press may have bought the last thing on a screen, which then closes at once.
  virtual bool MayBeSoldOut(std::string_view) const { return false; }
  // What he has reached is announced at any time, one function after another, over whatever is open.
  void CloseAnnouncements();
  void ClosePopUps();
  static constexpr double kStep = 0.1;
  static constexpr std::string_view kAnnouncement = "UINewFuncUnlock";
  WholeGame game{1, GetParam()};
  std::set<std::string> blemishes;
  std::set<std::string> seen_;    // windows that were opened by a press
  std::string silent_;            // the handler whose last press had no answer
  StringList tabs_;               // that were chosen, the latest last
  std::function<void()> reopen_;  // the screen that is looked at
};
