#include "ui/screens/challenges/ui_challenge.h"

using ControllerUIChallenge = EmptyController<DataUIChallenge>;
SCREEN(UIChallenge);

void UIChallenge::ShowTips(const std::string& title_key, const std::string& content_key,
                           const std::string& detail) {
  auto* open = Utils::UI::FindUI("UIChallenge");
  if (!open) return;
  UIChallenge& hub = open->object().Get<UIChallenge>();
  SetText(hub.TipsTitle, title_key);
  SetText(hub.TipsContent, content_key, detail);
  hub.TipsNode->SetActive(true);
}

void UIChallenge::OnClickActivities() { Utils::UI::OpenUI("UIEverydayActivities"); }
void UIChallenge::OnClickTrial() { Utils::UI::OpenUI("UIHeroTower"); }
