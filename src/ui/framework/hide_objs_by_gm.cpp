/*
 * Keeps one app-wide set of hidden types. Hide changes the set and raises Changed, and components
 * that subscribed in OnStart then apply it to their objects and pictures.
 */
#include "ui/framework/hide_objs_by_gm.h"

#include <set>

#include "framework/build_settings.h"

REGISTER(HideObjsByGM);

namespace {
struct Hidden {
  std::set<HideObjsByGM::HideType> types;
  Event<> Changed;
};
}  // namespace

void HideObjsByGM::Hide(HideType type, bool hide) {
  if (type == HideType::None) return;
  auto& hidden = App::State<Hidden>();
  if (hide)
    hidden.types.insert(type);
  else
    hidden.types.erase(type);
  hidden.Changed.Raise();
}

bool HideObjsByGM::IsHidden(HideType type) { return App::State<Hidden>().types.contains(type); }

void HideObjsByGM::OnStart() {
  if (hideType == HideType::None || !App::State<BuildSettings>().GM) return;
  App::State<Hidden>().Changed.Add(this, &HideObjsByGM::OnHideUIChange);
  // Applies the present state, since the type may have been hidden before this component started.
  OnHideUIChange();
}
void HideObjsByGM::OnHideUIChange() {
  const bool hide = IsHidden(hideType);
  for (auto& o : objs)
    if (o) o->SetActive(!hide);
  // Showing again sets full opacity, whatever alpha the template had.
  for (auto& graphic : imgs)
    if (graphic) graphic->color.a = hide ? 0 : 255;
}
