#pragma once
// Windows inside a screen must close before it, also those that only some players ever see.
#include <string>
#include <vector>

#include "engine/core/scene.h"
#include "engine/ui/button.h"
#include "engine/ui/tapped.h"
#include "framework/base.h"

// Shows each hidden window whose shade covers the screen, and presses the back key. Returns those on which it
// taps nothing. The buttons have lost their handlers afterwards.
inline std::vector<std::string> WindowsThatMissTheBackKey(Object& screen) {
  std::vector<std::string> missed;
  Living ears;
  Ref<Object> tapped;
  App::State<Event<engine::Tapped>>().Add(ears, [&](auto tap) { tapped = tap.object; });
  const Vec2 canvas = App::State<engine::Scene>().interface().Size();
  std::vector<Ref<Object>> shades;  // without the screen's own
  for (auto* button : screen.AllBelow<engine::Button>()) {
    button->onClick.calls.clear();
    const Vec2 size = button->object().Size();
    if (size.x >= canvas.x && size.y >= canvas.y && !button->object().ActiveInTree() &&
        &button->object() != &*screen.children().front())
      shades.emplace_back(button->object());
  }
  for (const auto& shade : shades) {
    if (!shade) continue;
    std::vector<Ref<Object>> hidden;  // the window, and what it lies in
    for (Object* o = shade.Get(); o != &screen; o = o->parent())
      if (!o->Active()) hidden.emplace_back(*o);
    for (const auto& o : hidden) o->SetActive(true);
    App::Current().Step(1);  // longer than a button refuses a second tap
    const bool in_view = App::State<engine::Scene>().interface().WorldRect().Has(shade->WorldRect().mid);
    tapped = {};
    App::State<engine::BackKeys>().Press();
    const Object* at = tapped.Get();
    while (at && at != hidden.front().Get()) at = at->parent();
    if (!at && in_view) missed.push_back(hidden.front()->name + "/" + shade->name);
    for (const auto& o : hidden) o->SetActive(false);
  }
  return missed;
}
