#pragma once
// Helpers for scene objects, shared by screens and battles.
#include <span>
#include <string>

#include "engine/core/object.h"

namespace engine {
class Label;
class Timeline;
}  // namespace engine

namespace Utils {

// Shows or hides an object, or a component's object. Null is ignored.
template <class T>
void SetObjActive(const engine::Ref<T>& one, bool active) {
  if (!one) return;
  if constexpr (std::is_base_of_v<engine::Component, T>)
    one->object().SetActive(active);
  else
    one->SetActive(active);
}

// Resets the local position and rotation; SetParent does so below a new parent.
void ResetLocalTF(engine::Object& object, bool resetScale = false);
void SetParent(engine::Object& object, engine::Object& parent, bool resetScale = false);
// Activating also activates all descendants; deactivating touches only the object.
void SetActiveRecursively(engine::Object& object, bool active);
void SetLayerRecursively(engine::Object& object, int layer);
// Points the object's up axis, or else its right axis, at the target or away from it.
void LookAt2D(engine::Object& object, engine::Vec2 target, bool isUp, bool reverse = false);
engine::Label& CreateWorldText(std::string text, engine::Object& parent, engine::Vec2 localPosition,
                               float fontSize, engine::Color color = {}, int sortingOrder = 0);

namespace EngineHelp {

// Creates an active copy at its parent's position, with the template's scale. The template may be inactive.
engine::Object& Instantiate(const engine::Object& from, engine::Object& parent);
// Destroys them immediately, except `noDel`.
void DestoryAllChild(engine::Object& parent, engine::Ref<engine::Object> noDel = {});
std::string GetFullName(const engine::Object& object);  // "Label<-Button<-", up to but without the root
// Instantiates the template and returns its component T, which is added, with a warning, if it has none.
template <class T>
T& InstantiateAndAddScript(const engine::Object& from, engine::Object& parent) {
  engine::Object& copy = Instantiate(from, parent);
  if (T* script = copy.Find<T>()) return *script;
  engine::LogWarning(from.name + " 没有脚本 " + engine::ShortName(typeid(T)) + " 将自动添加默认脚本");
  return copy.Add<T>();
}

// Parses a colour's name, "#rgb" or "#rrggbb", and sets the alpha. Logs an error and returns black for
// anything else.
engine::Color HtmlToEngineColor(const std::string& text, float alpha);

void TimelinePlay(engine::Timeline& timeline, float startTime);
bool TimelineIsPlayEnd(const engine::Timeline& timeline);  // also when it is inactive or was stopped

}  // namespace EngineHelp
}  // namespace Utils

// Shows one of several looks and hides the others; an index outside the list hides all.
inline void ShowOnly(std::span<const engine::Ref<engine::Object>> faces, int index) {
  for (int i = 0; i < std::ssize(faces); ++i)
    if (faces[size_t(i)]) faces[size_t(i)]->SetActive(i == index);
}
