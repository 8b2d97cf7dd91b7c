#include "ui/screens/main/entry_widgets.h"

#include <cmath>

#include "engine/async/tween.h"
#include "engine/host/device.h"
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
constexpr float kDoubleColumnScale = 0.8f;

// Asks the rules, since the dots of hidden entries may never have been drawn.
bool HoldsRedDot(const Object& entries) {
  for (auto& entry : entries.children())
    for (auto* dot : entry->AllBelow<RedDotItem>(false))
      if (Global<RedDotManage>().Check(dot->curType, dot->specialPara)) return true;
  return false;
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

size_t EntryColumn::CountOpen() const {
  return size_t(std::ranges::count_if(btnRoot->object().children(), [](auto& e) { return e->Active(); }));
}

void EntryColumn::LateUpdate() {
  if (CountOpen() != arranged_count_ || object().Size() != arranged_size_) Arrange();
}

void EntryColumn::Arrange() {
  arranged_count_ = CountOpen();
  arranged_size_ = object().Size();
  Object& grid = btnRoot->object();
  SetObjActive(toggle, arranged_count_ > 0);
  if (arranged_count_ == 0) return;

  const Vec2 cell = grid.children().front()->Size() + btnRoot->spacing;
  const float room = arranged_size_.y - toggle->Size().y;
  btnRoot->columns = float(arranged_count_) * cell.y <= room ? 1 : 2;
  const float height = std::ceil(float(arranged_count_) / float(btnRoot->columns)) * cell.y;
  const float scale = btnRoot->columns == 1 ? 1 : std::min(kDoubleColumnScale, room / height);
  grid.SetSize({cell.x * float(btnRoot->columns), height});
  grid.SetLocalScale(scale);

  auto place = toggle->anchoring();
  place.at.y = -toggle->Size().y / 2 - (grid.Active() ? height * scale : 0);
  toggle->SetAnchoring(place);
}

void EntryColumn::OnClickToggle(bool isOn) {
  btnRoot->object().SetActive(isOn);
  toggleArrow->SetLocalAngle(isOn ? 90 : -90);
  Arrange();
  OnUpdate1S(0);
}

void EntryColumn::OnUpdate1S(float) {
  SetObjActive(toggleRed, !btnRoot->object().Active() && HoldsRedDot(btnRoot->object()));
}

// ---- The list and the menu

void FunctionList::OnClickFold() {
  funcIsShow = !funcIsShow;
  SetObjActive(funcHideListBtn, funcIsShow);
  SetObjActive(funcShowListBtn, !funcIsShow);
  engine::TweenMove(*funcRoot, (funcIsShow ? funcShowPos : funcHidePos)->LocalPosition(), kSlideSeconds,
                    {.key = "slide"});
  OnUpdate1S(0);
}

void FunctionList::OnUpdate1S(float) { SetObjActive(redPoint, !funcIsShow && HoldsRedDot(*funcRoot)); }

void UIMainWindom::OnClickOfficialWebsite() {
  const auto language = engine::NameOf(App::State<engine::Localization>().Current());
  App::State<engine::Device>().OpenUrl(std::string(Const::LinksFor(language).OfficialWebsite));
  Hide();
}
