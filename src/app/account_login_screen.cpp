// Lets a player who has signed out choose how to log in. It stays open until the game is entered.
#include "app/login_buttons.h"
#include "framework/enumerations/sounds.h"
#include "framework/sound/logic_sound.h"
#include "platform/analytics.h"
#include "platform/channel_features.h"
#include "ui/framework/screen.h"

struct DataUIAccountLogin {};
using ControllerUIAccountLogin = EmptyController<DataUIAccountLogin>;

class UIAccountLogin : public UIDisplay<DataUIAccountLogin> {
 public:
  void OnInitDisplay() override {
    ChannelLogic::SendShuShuPageEvent("0-2");
    Utils::Sound::PlaySound(AudioIDType::BeginMenuBgm);
    Store->SetActive(ChannelLogic::HasStoreLogin());
  }
  void OnClickVisitorLogin() { Utils::Game::VisitorLogin(); }
  void OnClickGoogleLogin() { Utils::Game::GoogleLogin(); }
  Ref<Object> Store;  // the login by the store account
  DESCRIBE(Store)
  ACTIONS(OnClickVisitorLogin, OnClickGoogleLogin)
};
SCREEN(UIAccountLogin);
