// The pop-up with the operator's announcement.
#include "data/main/announcements.h"
#include "ui/framework/screen.h"

struct DataUINotice {};
using ControllerUINotice = EmptyController<DataUINotice>;

class UINotice : public UIDisplay<DataUINotice> {
 public:
  void OnInitDisplay() override;
  void OnClickBackGround() override { CloseSelf(); }

  Ref<Label> noticeLabel;
  DESCRIBE(noticeLabel)
};
SCREEN(UINotice);

void UINotice::OnInitDisplay() {
  Global<Announcements>().MarkShown();
  std::string text = Global<Announcements>().GetAnnouncementContent();
  if (text.empty()) return SetText(noticeLabel, "Main_NoNews");
  // The text carries line breaks as two characters, a backslash and an n. The search resumes at
  // the replaced place, where the real break can't match again, so the loop moves on and ends.
  for (size_t at = 0; (at = text.find("\\n", at)) != text.npos;) text.replace(at, 2, "\n");
  SetTextEx(noticeLabel, text);
}
