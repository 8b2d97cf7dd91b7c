#include "engine/ui/links.h"

#include "engine/ui/graphic.h"

namespace engine {
REGISTER(Links);

bool Links::OnClick(const Pointer& p) {
  auto* label = object().Find<Label>();
  if (!label) return false;
  Vec2 at = object().World().Inverse() * p.at - object().LocalRect().mid;
  constexpr float kNear = 8;  // fingers are broad
  TextLayout text = label->Layout();
  for (auto& run : text.runs) {
    if (run.link < 0) continue;
    Vec2 from = run.at - Vec2{kNear, run.size * 0.3f + kNear};
    Vec2 to = run.at + Vec2{run.width + kNear, run.size + kNear};
    if (at.x < from.x || at.y < from.y || at.x > to.x || at.y > to.y) continue;
    onLink.Raise(object(), text.links.at(size_t(run.link)));
    return true;
  }
  Object* above = TakerOf(object().parent(), kClick);  // beside the links the text is not there
  return above && Click(*above);
}

}  // namespace engine
