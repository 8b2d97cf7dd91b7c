#include "ui/framework/layout_helpers.h"

#include <algorithm>

#include "engine/core/scene.h"
#include "engine/physics/physics.h"
#include "engine/render/screen.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"
#include "engine/ui/toggle.h"
#include "framework/constants.h"

REGISTER(SyncImageTextSize);
REGISTER(SyncLayoutGroup);
REGISTER(SafeAreaAdapter);
REGISTER(TabletWindow);
REGISTER(UIBox2dCollider);

void SyncImageTextSize::SyncSize() {
  image->object().SetSize(text->object().Size() + Vec2{offsetSize, offsetSize});
}

void SyncLayoutGroup::Update() {
  if (AutoGet && syncTargets.size() != object().children().size()) {
    syncTargets.clear();
    for (auto& child : object().children()) syncTargets.push_back(*child);
  }
  SyncLayout();
}

void SyncLayoutGroup::SyncLayout() {
  if (!selfTf) return;
  Vec2 size = selfTf->Size();
  if (syncTarget) {
    const Vec2 target = syncTarget->Size();
    if (type != SyncLayoutType::Vertical) size.x = target.x;
    if (type != SyncLayoutType::Horizontal)
      size.y = target.y + (type == SyncLayoutType::Vertical ? offset : 0);
  } else if (type == SyncLayoutType::Vertical && !syncTargets.empty()) {
    size.y = offset;
    for (auto& target : syncTargets)
      if (target) size.y += Spacing + target->Size().y * target->LocalScale().y;
  }
  if (size != selfTf->Size()) selfTf->SetSize(size);
}

void SafeAreaAdapter::CpnAwake() {
  const auto& screen = App::State<engine::Screen>();
  const float unsafe = screen.Canvas().y / 2 - screen.SafeArea().Max().y;
  if (unsafe > 0) object().SetLocalPosition(object().LocalPosition() - Vec2{0, unsafe / 2});
}

// How much shorter a list could be without hiding a row. Nothing for anything else.
static std::optional<float> SpareRoom(const Object& o) {
  constexpr float kLeast = 180;  // room for what it says when it is empty
  const auto than = [&](double length) { return o.Size().y - std::max(float(length), kLeast); };
  if (const auto* list = o.Find<engine::ListView>())
    return list->horizontal || list->endless || !list->IsReady() ? 0 : than(list->Length());
  const auto* area = o.Find<engine::ScrollArea>();
  if (!area) return {};
  const Object* content = area->content.Get();
  if (!content && !o.children().empty()) content = &*o.children()[0];
  return area->vertical && content ? than(content->Size().y) : 0;
}

void TabletWindow::OnEnable() {
  has_tabs_ = object().FindBelow<engine::ToggleGroup>();
  is_new_ = true;
  Fit();
}

// Everything is filled by now, but the layouts come later in a step, and the first frame must not show
// another size than the next.
void TabletWindow::Update() {
  if (std::exchange(is_new_, false)) engine::LayOutNow(object());
  Fit();
}

void TabletWindow::Shorten() {
  if (has_tabs_) return;
  std::optional<float> spare;  // of the first list that takes the height between what is above and below it
  object().EachBelow([&](const Object& o) {
    if (spare || (&o != &object() && !(o.Active() && o.anchoring().stretch_y))) return false;
    spare = SpareRoom(o);
    return !spare;
  });
  const float shorter = std::max(shorter_ + spare.value_or(-shorter_), 0.f);
  if (std::abs(shorter - shorter_) < 1) return;
  engine::Anchoring anchoring = object().anchoring();
  anchoring.size.y -= shorter - shorter_;
  object().SetAnchoring(anchoring);
  shorter_ = shorter;
}

void TabletWindow::Fit() {
  constexpr float kMost = 1.25f;
  constexpr float kTitle = 60;  // stands out above the frame
  const Object& parent = *object().parent();
  if (parent.FindAbove<TabletWindow>()) return;
  Shorten();
  const Vec2 canvas = App::State<engine::Scene>().interface().Size();
  const Rect page = parent.WorldRect();
  const float at = object().Position().y;
  const float room = std::min({canvas.y / 2 - at, page.Max().y - at, canvas.y / 2 + at, at - page.Min().y});
  const float wide = canvas.x / engine::Scene::kLeastCanvas.x;
  const float high = room / (object().Size().y / 2 + kTitle);
  object().SetLocalScale(std::clamp(std::min(wide, high), 1.f, kMost));
}

void UIBox2dCollider::CpnAwake() {
  object().layer = Const::Layer::UILayer;
  if (!object().Find<engine::BoxCollider>()) object().Add<engine::BoxCollider>();
}
void UIBox2dCollider::Update() {
  auto& box = Get<engine::BoxCollider>();
  const engine::Rect rect = object().LocalRect();
  box.size = rect.size;
  box.offset = rect.mid;
}

bool Utils::UI::Overlaps(const Object& a, const Object& b) {
  const Rect first = a.WorldRect(), second = b.WorldRect();
  const Vec2 distance = first.mid - second.mid, reach = (first.size + second.size) / 2;
  return std::abs(distance.x) < reach.x && std::abs(distance.y) < reach.y;
}

void Utils::UI::ScreenAdapt(Object& panel) {
  const Vec2 canvas = App::State<engine::Scene>().interface().Size();
  const Rect box = panel.WorldRect();
  if (box.size.x > canvas.x || box.size.y > canvas.y)
    return LogWarning("界面的Width或者Height尺寸大于屏幕！暂不支持适配！");
  auto into = [](float middle, float size, float room) {
    const float most = (room - size) / 2;
    return std::clamp(middle, -most, most) - middle;
  };
  panel.SetPosition(panel.Position() +
                    Vec2{into(box.mid.x, box.size.x, canvas.x), into(box.mid.y, box.size.y, canvas.y)});
}
