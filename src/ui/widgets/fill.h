#pragma once
// Fills a holder with one copy of a template for each item, for short lists that need no scrolling cells:
//
//   FillFrom<BuffLine>(*lines, sample, buffs, [](BuffLine& line, const Buff& buff) { line.Show(buff); });
//
// In the template the holder has a layout, and `sample` is a Prefab field.
#include <span>

#include "engine/assets/template.h"
#include "framework/base.h"
#include "util/scene_objects.h"

// Destroys the holder's children first. `setUp` takes the copy's component C and the item.
template <class C, class Items, class F>
void FillFrom(Object& holder, const engine::Prefab& sample, const Items& items, F setUp) {
  holder.DestroyChildren();
  for (const auto& item : items) setUp(sample.New(&holder).Get<C>(), item);
}
