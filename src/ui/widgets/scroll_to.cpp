/*
 * Scrolls an area until the upper edge of a part meets the top of the view, as far as the content
 * reaches.
 */
#include "ui/widgets/scroll_to.h"

#include "engine/ui/layout.h"

void ScrollTo(engine::ScrollArea& area, const engine::Object& part) {
  const engine::Ref<engine::Object> content = area.content;
  // The sizes and edges read below are only right after a fresh layout.
  engine::LayOutNow(*content);
  const float range = content->Size().y - area.object().Size().y;
  if (range <= 0) return;
  // Dividing by the scale turns a world distance into the content's units, in which range is
  // measured.
  const float offset = (content->WorldRect().Max().y - part.WorldRect().Max().y) / content->Scale().y;
  // Place 1 is the top: a range of 400 and an offset of 100 give 0.75.
  area.SetPlace({0, std::clamp(1 - offset / range, 0.0f, 1.0f)});
}
