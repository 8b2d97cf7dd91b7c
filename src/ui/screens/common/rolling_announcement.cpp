// The banner across which the operator's notices scroll, one at a time. RollingNotices opens it for each
// round and hears from it when the text has passed.
#include "data/social/rolling_notices.h"
#include "engine/ui/layout.h"
#include "ui/framework/logic_ui.h"
#include "ui/framework/screen.h"

using Parameter = Utils::UIParameter::UIRollingAnnouncement;

struct DataUIRollingAnnouncement : Parameter {};
using ControllerUIRollingAnnouncement = CopyController<DataUIRollingAnnouncement, Parameter>;

class UIRollingAnnouncementItem : public GameComponent {
 public:
  void InitContent(const std::string& content);
  bool CustomUpdate(float seconds);  // returns false once the text has scrolled out

  Ref<Label> contentLabel;  // starts at the right end of the banner
  float spd = 10;           // units a second
  float moveFixedX = 630;   // the banner's width
  DESCRIBE(contentLabel, spd, moveFixedX)

 private:
  float moveX = 0, CurX = 0;
};
REGISTER(UIRollingAnnouncementItem);

class UIRollingAnnouncement : public UIDisplay<DataUIRollingAnnouncement> {
 public:
  void OnRefreshView(const std::any&) override;
  void OnDestoryDisplay() override { Global<RollingNotices>().PlayRollingNoticeOver(!isPlaying); }
  bool IsEnableUpdateEveryFrame() override { return true; }
  void OnUpdateEveryFrame(float seconds) override;

  Ref<UIRollingAnnouncementItem> rollingNotice;
  Ref<Object> fightPlace;  // below the wall: at the top it would hide the wave and the boss's name
  DESCRIBE(rollingNotice, fightPlace)

 private:
  bool isPlaying = false;
  double OverTime = 0;  // game time
};
SCREEN(UIRollingAnnouncement, [] { return Parameter{"The gates close for repairs at midnight."}; });

void UIRollingAnnouncementItem::InitContent(const std::string& content) {
  Show();
  SetTextEx(contentLabel, content);
  engine::LayOutNow(contentLabel->object());
  moveX = moveFixedX + contentLabel->object().Size().x;
  CurX = 0;
  CustomUpdate(0);
}

bool UIRollingAnnouncementItem::CustomUpdate(float seconds) {
  CurX += seconds * spd;
  contentLabel->object().SetLocalPosition({-CurX, 0});
  return CurX <= moveX;
}

void UIRollingAnnouncement::OnRefreshView(const std::any&) {
  isPlaying = true;
  if (Utils::UI::IsOpen("UIBattle")) rollingNotice->object().SetAnchoring(fightPlace->anchoring());
  rollingNotice->InitContent(DisplayData->content);
}

void UIRollingAnnouncement::OnUpdateEveryFrame(float seconds) {
  constexpr double kLinger = 1;  // the empty banner waits for the next text
  if (rollingNotice->object().Active() && LogicUIComponent::IsCovered(*this)) Raise();
  if (!isPlaying) {
    if (Now().game > OverTime + kLinger) rollingNotice->Hide();
  } else if (!rollingNotice->CustomUpdate(seconds)) {
    isPlaying = false;
    OverTime = Now().game;
    Global<RollingNotices>().PlayRollingNoticeOver();
  }
}
