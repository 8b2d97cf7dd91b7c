#include "ui/widgets/scroll_to.h"

#include "engine/ui/layout.h"

namespace {

void Scroll(engine::ScrollArea& area, const engine::Object& part, bool least) {
  const engine::Ref<engine::Object> content = area.content;
  engine::LayOutNow(*content);
  const float view = area.object().Size().y, range = content->Size().y - view;
  if (range <= 0) return;
  const float scale = content->Scale().y;
  const engine::Rect shown = part.WorldRect();
  float offset = (content->WorldRect().Max().y - shown.Max().y) / scale;
  const float hidden = shown.size.y / scale - view;  // of the part, when its upper edge is at the top
  if (least && hidden < 0) offset = std::clamp((1 - area.Place().y) * range, offset + hidden, offset);
  area.SetPlace({0, std::clamp(1 - offset / range, 0.0f, 1.0f)});
}

}  // namespace

void ScrollTo(engine::ScrollArea& area, const engine::Object& part) { Scroll(area, part, false); }
void Reveal(engine::ScrollArea& area, const engine::Object& part) { Scroll(area, part, true); }
