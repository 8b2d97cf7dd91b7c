#include "ui/screens/main/main_report.h"

#include "data/player/player_account.h"
#include "engine/services/localization.h"
#include "platform/analytics.h"
#include "platform/analytics_pages.h"
#include "ui/framework/player_face.h"
#include "user.pb.h"

using namespace ChannelLogic;

namespace {

constexpr struct {
  PageType page;
  const char* name;
  const char* view = "";  // the page's id, where it counts as one
} kTabs[] = {
    {PageType::Shop, "商店", "5-0"}, {PageType::Equip, "装备", "4-0"}, {PageType::Battle, "战斗", "1-0"},
    {PageType::Role, "角色"},        {PageType::Recruit, "招募"},
};

void Describe(const std::string& attribute, const std::string& value) {
  SetShuShuUserProperties(attribute, value, "user_set");
}

}  // namespace

void ReportMainScreen(bool first) {
  SendShuShuPageEvent("1-0");
  if (first) Describe("tmp_Language", engine::NameOf(App::State<engine::Localization>().Current()));
  ReportPlayer();
}

void ReportPlayer() {
  const auto& user = *Global<PlayerAccount>().User;
  if (!user.GoogleId.empty()) Describe("login_binding", "google");
  Describe("nick_name", ShownPlayerName());
  Describe("abtest", std::to_string(Global<PlayerAccount>().UserInfo->ab()));
}

void ReportTab(PageType page) {
  for (auto& tab : kTabs) {
    if (tab.page != page) continue;
    GoogleEvent("plate_enter", {{"plate_name", tab.name}});
    GoogleEvent("logout_placement", {{"default", tab.name}});
    SendAdjustEvent("plate_enter");
    if (*tab.view) SendShuShuPageEvent(tab.view);
    if (page == PageType::Shop)
      SendShuShuEvent("GamePpropsPurchases_show", {{"GamePpropsPageID", tab.view},
                                                   {"GamePpropsPageName", std::string(PageName(tab.view))}});
  }
}
