// Screens that are registered but have no content: they only close.
#include "ui/framework/screen.h"

struct DataUIFeedBack {};
using ControllerUIFeedBack = EmptyController<DataUIFeedBack>;

class UIFeedBack : public UIDisplay<DataUIFeedBack> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE()
};
SCREEN(UIFeedBack);

struct DataUIFriendList {};
using ControllerUIFriendList = EmptyController<DataUIFriendList>;

class UIFriendList : public UIDisplay<DataUIFriendList> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  DESCRIBE()
};
SCREEN(UIFriendList);
