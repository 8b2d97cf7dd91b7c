#include "ui/screens/main/menu_button_group.h"

#include "data/player/function_rules.h"
#include "data/player/functions.h"
#include "engine/async/tween.h"
#include "framework/tips.h"
#include "tables/function_unlock_tables.h"
#include "ui/screens/main/ui_main.h"
#include "user.pb.h"
#include "util/text.h"

REGISTER(MenuButtonGroup);
REGISTER(MenuScaleButton);

using Const::TableDefine::Function;

namespace {

// What opens a tab, and what the player reads until then.
constexpr struct {
  PageType page;
  Function function;
  const char* locked;
} kGates[] = {
    {PageType::Shop, Function::Shop, "Function_Locked_Shop"},
    {PageType::Equip, Function::Equip, "Function_Locked_Equip"},
    {PageType::Role, Function::Role, "Function_Locked"},
    {PageType::Recruit, Function::RoleRecruitment, "Function_Locked"},
    {PageType::MainGuild, Function::Guild, "Function_Locked"},
};

}  // namespace

void MenuButtonGroup::SetSelectBtn(PageType page) {
  for (auto* button : object().AllBelow<MenuScaleButton>())
    if (button->index == page) return Spawn(button->OnClickButton());
}
void MenuButtonGroup::UpdateAllButton(PageType page) {
  if (OnClickEvent) OnClickEvent(page);
  const float seconds = std::exchange(placed_, true) ? animTime : 0;  // at first they stand where they belong
  for (auto* button : object().AllBelow<MenuScaleButton>()) {
    const float x = button->UpdateState(*this, page, seconds);
    if (button->index == page && CheckImg)
      engine::TweenMove(*CheckImg, {x, CheckImg->LocalPosition().y}, seconds, {.key = "tab"});
  }
}

Task<> MenuScaleButton::OnClickButton() {
  for (auto& gate : kGates)
    if (gate.page == index && !Global<Functions>().FuncUnLock(gate.function)) {
      const DRFunctionCfg& row = *Utils::Table::Load<DRFunctionCfg>(int32_t(gate.function));
      const int32_t level = OpeningRuleOf(row, *Global<Functions>().FunctionSerMap).value;
      co_return Utils::UI::OpenUITips(Utils::Text::GetLanguageText(gate.locked, level), false);
    }
  if (auto* main = object().FindAbove<UIMain>()) {
    if (!main->PageIsLoaded(index)) co_return main->AskForPage(index);
    const bool ready = co_await main->Page(index)->Prepare();
    if (!ready) co_return;
  }
  object().FindAbove<MenuButtonGroup>()->UpdateAllButton(index);
}

float MenuScaleButton::UpdateState(const MenuButtonGroup& bar, PageType chosen, float seconds) {
  const bool self = index == chosen;
  const float room = self ? bar.offset / 2 : index > chosen ? bar.offset : 0;
  const float x = bar.width * float(index) + room;
  const engine::TweenOptions options{.key = "tab"};
  engine::TweenMove(object(), {x, object().LocalPosition().y}, seconds, options);
  if (Root) {
    const float scale = self ? bar.scaleSize : 1;
    engine::TweenScale(*Root, {scale, scale}, seconds, options);
  }
  if (nameLabel)
    engine::Tween(
        *nameLabel, 0, 1, seconds,
        [label = nameLabel, from = nameLabel->color, to = self ? bar.defaultColor : Color()](float share) {
          label->color = Lerp(from, to, share);
        },
        options);
  return x;
}
