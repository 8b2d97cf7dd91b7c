#include "ui/widgets/scroll_to.h"

#include "engine/ui/layout.h"

void ScrollTo(engine::ScrollArea& area, const engine::Object& part, float pivot) {
  const engine::Ref<engine::Object> content = area.content;
  engine::LayOutNow(*content);
  const float view = area.object().Size().y, range = content->Size().y - view;
  if (range <= 0) return;
  const auto topOf = [](const engine::Object& o) { return o.WorldRect().mid.y + o.WorldRect().size.y / 2; };
  const float above = (topOf(*content) - topOf(part)) / content->Scale().y;
  const float offset = above + pivot * (part.Size().y - view);
  area.SetPlace({0, std::clamp(1 - offset / range, 0.0f, 1.0f)});
}
