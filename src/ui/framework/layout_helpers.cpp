#include "ui/framework/layout_helpers.h"

#include "engine/physics/physics.h"
#include "engine/render/screen.h"

REGISTER(SyncImageTextSize);
REGISTER(SyncLayoutGroup);
REGISTER(SafeAreaAdapter);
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

void UIBox2dCollider::CpnAwake() {
  if (!object().Find<engine::BoxCollider>()) object().Add<engine::BoxCollider>();
}
void UIBox2dCollider::Update() {
  auto& box = Get<engine::BoxCollider>();
  const engine::Rect rect = object().LocalRect();
  box.size = rect.size;
  box.offset = rect.mid;
}
