// Lets a player who has signed out choose how to log in. It stays open until the game is entered.
#include "app/login_buttons.h"
#include "platform/analytics.h"
#include "ui/framework/screen.h"

struct DataUIAccountLogin {};
using ControllerUIAccountLogin = EmptyController<DataUIAccountLogin>;

class UIAccountLogin : public UIDisplay<DataUIAccountLogin> {
 public:
  void OnInitDisplay() override { ChannelLogic::SendShuShuPageEvent("0-2"); }
  void OnClickVisitorLogin() { Utils::Game::VisitorLogin(); }
  void OnClickGoogleLogin() { Utils::Game::GoogleLogin(); }
  DESCRIBE()
  ACTIONS(OnClickVisitorLogin, OnClickGoogleLogin)
};
SCREEN(UIAccountLogin);
