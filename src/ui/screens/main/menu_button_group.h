#pragma once
// The tab bar of the main screen. The chosen tab is larger and takes more room, the others make way.
#include "engine/ui/graphic.h"
#include "framework/objects/component_base.h"
#include "ui/screens/main/base_main_page.h"

class MenuScaleButton;

class MenuButtonGroup : public GameComponent {
 public:
  Ref<Object> CheckImg;  // moves below the chosen tab; may be missing
  Color defaultColor;    // of the chosen tab's name
  float width = 120;     // from tab to tab
  float offset = 120;    // what the chosen one takes besides
  float scaleSize = 1.5f;
  float animTime = 0.2f;

  std::function<void(PageType)> OnClickEvent;

  void SetSelectBtn(PageType page);  // as if the player had tapped it
  void UpdateAllButton(PageType page);
  DESCRIBE(CheckImg, defaultColor, width, offset, scaleSize, animTime)

 private:
  bool placed_ = false;
};

class MenuScaleButton : public GameComponent {
 public:
  PageType index = PageType::None;
  Ref<Object> Root;  // what grows
  Ref<engine::Label> nameLabel;
  Ref<Object> Loading;  // turns until the page is there

  Task<> OnClickButton();
  float UpdateState(const MenuButtonGroup& bar, PageType chosen, float seconds);  // returns its position
  DESCRIBE(index, Root, nameLabel, Loading)
  ACTIONS(OnClickButton)
};
