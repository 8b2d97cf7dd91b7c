// The settings screen: switches, quality and language, the account's actions, and links to the community.
#include "data/player/device_settings.h"
#include "data/player/player_account.h"
#include "data/settings/account_operations.h"
#include "data/settings/feedback.h"
#include "engine/core/text.h"
#include "engine/host/device.h"
#include "engine/services/settings.h"
#include "engine/ui/dropdown.h"
#include "framework/constants.h"
#include "framework/loading/scene_change.h"
#include "framework/objects/scheduler.h"
#include "platform/analytics.h"
#include "platform/channel_features.h"
#include "platform/channel_logic.h"
#include "platform/native_bridge.h"
#include "ui/framework/copy_text.h"
#include "ui/framework/screen.h"
#include "ui/framework/visit.h"
#include "ui/screens/settings/gift_redeem_code.h"
#include "util/text.h"

using engine::Language;

namespace {

constexpr int kFramesToRestart = 5;

// Each in its own script, so that a player who cannot read the current language finds his.
constexpr std::pair<Language, const char*> kLanguages[] = {{Language::ChineseSimplified, "简体中文"},
                                                           {Language::Japanese, "日本語"},
                                                           {Language::English, "English"},
                                                           {Language::ChineseTraditional, "繁體中文"},
                                                           {Language::Korean, "한국어"}};
constexpr int kEnglish = 2;

// The position of the stored language in the list, or else of the current one.
int GetLanguageIdx() {
  const Language chosen = App::State<engine::Settings>().Get(std::string(Const::SettingKey::Language),
                                                             App::State<engine::Localization>().Current());
  const auto* found = std::ranges::find(kLanguages, chosen, &std::pair<Language, const char*>::first);
  return found == std::end(kLanguages) ? kEnglish : int(found - kLanguages);
}

void OpenLink(std::string_view url) { App::State<engine::Device>().OpenUrl(std::string(url)); }

void OpenCommunity(const char* button, std::string_view url) {
  ChannelLogic::SendShuShuEvent("set_discordorfacebook_click", {{"set_button_name", button}});
  OpenLink(url);
}

void ReportLogout() {
  ChannelLogic::GoogleEvent("logout", {{"duration", engine::ToText(float(Now().real))}});
}

}  // namespace

struct DataUISetup {};
using ControllerUISetup = EmptyController<DataUISetup>;

class UISetup : public UIDisplay<DataUISetup> {
 public:
  void OnClickBackGround() override { CloseSelf(); }
  void OnInitDisplay() override;

  void OnChangeGraphicsQuality(int32_t value) {
    DeviceSettings::SetGraphicsQuality(Const::GraphicsQuality(value));
  }
  void OnChangeLanguage(int32_t value);
  void OnCopeID();
  Task<> OnClickBindAccount();
  void OnClickGiftRedeemCode() { RedeemCode->Show(); }
  void OnClickQuitLogic();
  void OnClickLoginout();
  void OnReqairAbnormal() { Utils::Game::QuitGame(); }
  void OnClickAccountDelete() { Utils::UI::OpenUI("UIAccountDeletionMsg"); }

  void OnClickNoticeTip() { noticeTip->SetActive(true); }
  void OnClickCloseNoticeTip() { noticeTip->SetActive(false); }
  void OnClickSetNotice() {
    ChannelLogic::AskNotificationPermission();
    OnClickCloseNoticeTip();
  }
  void OnClickEventNews() { Utils::UI::OpenUI("UIMsgSubscription"); }
  void ShowWechatPage(bool playerGroup);
  void HideWechatPage() { wechatPage->SetActive(false); }

  void OnFeedbackIssues() { SenddFeedBack(); }
  void OnClickComment() { Utils::UI::Visit("UIPositiveGuidance"); }
  void OnClickTermsService() { Utils::UI::OpenUI("UITermsService"); }
  void OnClickDiscord();
  void OnClickFacebook() { OpenCommunity("facebook", Const::SocializeUrl); }
  void OnClickCustomerService() { OpenLink(CustomerService); }
  void OnClickPrivacyPolicy() { OpenLink(PrivacyPolicy); }

  Ref<Label> PlayerID, VersionLabel;
  Ref<engine::Dropdown> qualityDrop, languageDrop;
  Ref<Object> BindObject, AccountDeleteNode, Notifications, rateButton, noticeTip;
  // Of the mini-game channel.
  Ref<Object> wechatButtons, wechatPage, wechatPlayerGroup, wechatOfficialaccount;
  Ref<GiftRedeemCode> RedeemCode;
  std::string PrivacyPolicy, CustomerService;  // web addresses
  DESCRIBE(PlayerID, VersionLabel, qualityDrop, languageDrop, BindObject, AccountDeleteNode, Notifications,
           rateButton, noticeTip, wechatButtons, wechatPage, wechatPlayerGroup, wechatOfficialaccount,
           RedeemCode, PrivacyPolicy, CustomerService)
  ACTIONS(OnChangeGraphicsQuality, OnChangeLanguage, OnCopeID, OnClickBindAccount, OnClickGiftRedeemCode,
          OnClickQuitLogic, OnClickLoginout, OnReqairAbnormal, OnClickAccountDelete, OnClickNoticeTip,
          OnClickCloseNoticeTip, OnClickSetNotice, OnClickEventNews, ShowWechatPage, HideWechatPage,
          OnFeedbackIssues, OnClickComment, OnClickTermsService, OnClickDiscord, OnClickFacebook,
          OnClickCustomerService, OnClickPrivacyPolicy)
};
SCREEN(UISetup);

void UISetup::OnInitDisplay() {
  using Utils::Text::GetLanguageText;
  ChannelLogic::SendShuShuPageEvent("1-12");
  const auto& build = App::State<BuildSettings>();
  SetTextEx(VersionLabel, build.WebglVersion);
  SetTextEx(PlayerID, Global<PlayerAccount>().User->Id);
  AccountDeleteNode->SetActive(build.server == ServerKind::Test);
  BindObject->SetActive(Global<AccountOperations>().CanBind());
  Notifications->SetActive(ChannelLogic::HasNotifications());
  rateButton->SetActive(!OnChannel(PlatformType::IOS));
  wechatButtons->SetActive(OnChannel(PlatformType::Webgl));

  qualityDrop->SetOptions(
      {GetLanguageText("MainSetting_Quality_1"), GetLanguageText("MainSetting_Quality_2")});
  qualityDrop->SetSilently(int(DeviceSettings::GraphicsQuality()));
  StringList names;
  for (auto& [language, name] : kLanguages) names.push_back(name);
  languageDrop->SetOptions(std::move(names));
  languageDrop->SetSilently(GetLanguageIdx());
}

void UISetup::OnChangeLanguage(int32_t value) {
  if (value == GetLanguageIdx()) return;
  const Language language = kLanguages[value].first;
  LogInfo("Set " + engine::NameOf(language));
  auto& settings = App::State<engine::Settings>();
  settings.Set(std::string(Const::SettingKey::Language), language);
  settings.Save();
  ChannelLogic::SetShuShuUserProperties("tmp_Language", engine::NameOf(language), "user_set");
  ClientEntry::Scheduler()->SchedulerFrame(
      App::Current().Lifetime(), [](float) { Utils::Game::RestartGame(); }, kFramesToRestart);
}

void UISetup::OnCopeID() { Utils::UI::CopyText(Global<PlayerAccount>().User->Id); }

Task<> UISetup::OnClickBindAccount() {
  if (co_await Global<AccountOperations>().BindAccount()) BindObject->SetActive(false);
}

void UISetup::OnClickQuitLogic() {
  ReportLogout();
  Utils::Game::RestartGame();
}

void UISetup::OnClickLoginout() {
  ReportLogout();
  Global<AccountOperations>().SignOutRequested.Raise(true);
}

void UISetup::ShowWechatPage(bool playerGroup) {
  wechatPage->SetActive(true);
  wechatPlayerGroup->SetActive(playerGroup);
  wechatOfficialaccount->SetActive(!playerGroup);
}

void UISetup::OnClickDiscord() {
  OpenCommunity("Discord",
                Const::LinksFor(engine::NameOf(App::State<engine::Localization>().Current())).DiscordUrl);
}
