#include "ui/screens/challenges/ui_challenge.h"

#include "engine/ui/scroll.h"
#include "util/loading.h"

using ControllerUIChallenge = EmptyController<DataUIChallenge>;
SCREEN(UIChallenge);

namespace {

struct CardsPlace {
  Vec2 place{0, 1};  // the top
};

}  // namespace

void UIChallenge::OnInitDisplay() {
  OnClickCloseTips();
  object().FindBelow<engine::ScrollArea>()->SetPlace(std::exchange(App::State<CardsPlace>(), {}).place);
}

void UIChallenge::OnDestoryDisplay() {
  if (Utils::IsLoading()) App::State<CardsPlace>().place = object().FindBelow<engine::ScrollArea>()->Place();
}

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
