#include "ui/screens/main/entry_widgets.h"

#include "engine/async/tween.h"
#include "engine/host/device.h"
#include "engine/ui/layout.h"
#include "framework/constants.h"
#include "ui/framework/text_extend.h"
#include "ui/reddot/red_dot_item.h"
#include "util/scene_objects.h"

REGISTER(MainEntry);
REGISTER(EntryColumn);
REGISTER(FunctionList);
REGISTER(UIMainWindom);

using Utils::SetObjActive;

namespace {

constexpr float kSlideSeconds = 0.2f;

// Asks the rules, since the dots of hidden entries may never have been drawn.
bool HasRedDot(const Own<Object>& entry) {
  if (!entry->Active()) return false;
  for (auto* dot : entry->AllBelow<RedDotItem>(false))
    if (Global<RedDotManage>().Check(dot->curType, dot->specialPara)) return true;
  const Object* season = entry->Child("reddot");  // its entry lights the dot itself
  return season && season->Active();
}

}  // namespace

void MainEntry::CpnAwake() {
  Icon->sprite = picture;
  TextExtend::SetText(Name, title);
}

void MainEntry::OnClickEntry() {
  OpenEntry(entry, Loading);
  if (auto* menu = object().FindAbove<UIMainWindom>()) menu->Hide();
}

// ---- Columns

void EntryColumn::CpnAwake() {
  for (auto& entry : btnRoot->children()) all_.push_back(*entry);
}

// Whatever opens while the column is folded shows all the same.
void EntryColumn::OnClickToggle(bool isOn) {
  for (const auto& entry : all_)
    if (isOn || entry->Active()) {
      entry->SetParent(isOn ? btnRoot.Get() : folded.Get(), false);
      entry->SetSiblingIndex(SIZE_MAX);
    }
  toggleArrow->SetLocalScale({isOn ? 1.f : -1.f, 1});
  OnUpdate1S(0);
}

void EntryColumn::OnClickMore() {
  const float shown = view->object().Size().y, hidden = btnRoot->Size().y - shown, from = view->Place().y;
  const float to = IsAtEnd() ? 1 : std::max(0.0f, from - shown / hidden);
  engine::Tween(*this, from, to, kSlideSeconds, [this](float place) { view->SetPlace({0, place}); });
}

void EntryColumn::LateUpdate() {
  const float height = btnRoot->Size().y, room = object().Size().y - toggle->Size().y;
  engine::SetLength(view->object(), false, std::min(height, room));
  SetObjActive(toggle,
               std::ranges::any_of(btnRoot->children(), [](auto& entry) { return entry->Active(); }) ||
                   !folded->children().empty());
  SetObjActive(more, height > room);
  moreArrow->SetLocalAngle(IsAtEnd() ? 90 : -90);
}

void EntryColumn::OnUpdate1S(float) {
  const engine::Rect shown = view->object().WorldRect();
  SetObjActive(toggleRed, std::ranges::any_of(folded->children(), HasRedDot));
  SetObjActive(moreRed, std::ranges::any_of(btnRoot->children(), [&](const auto& entry) {
                 return !shown.Has(entry->WorldRect().mid) && HasRedDot(entry);
               }));
}

// ---- The list and the menu

void FunctionList::OnClickFold() {
  funcIsShow = !funcIsShow;
  SetObjActive(funcHideListBtn, funcIsShow);
  SetObjActive(funcShowListBtn, !funcIsShow);
  engine::TweenMove(*funcRoot, (funcIsShow ? funcShowPos : funcHidePos)->LocalPosition(), kSlideSeconds,
                    {.key = "slide"});
}

void FunctionList::OnUpdate1S(float) {
  SetObjActive(redPoint, std::ranges::any_of(funcRoot->children(), HasRedDot));
}

void UIMainWindom::OnClickOfficialWebsite() {
  const auto language = engine::NameOf(App::State<engine::Localization>().Current());
  App::State<engine::Device>().OpenUrl(std::string(Const::LinksFor(language).OfficialWebsite));
  Hide();
}
