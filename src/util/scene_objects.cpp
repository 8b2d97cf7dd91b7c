/*
 * Places, shows, copies and destroys objects of the scene tree, with some helpers for text,
 * colours and timelines. SetParent and Instantiate both go through ResetLocalTF, so either leaves
 * the object at its parent's origin. The recursive setters change an object before its children.
 */
#include "util/scene_objects.h"

#include "engine/render/timeline.h"
#include "engine/ui/graphic.h"

using engine::Object;
using engine::Ref;

namespace Utils {

void ResetLocalTF(Object& object, bool resetScale) {
  object.SetLocalPosition({});
  object.SetLocalAngle(0);
  if (resetScale) object.SetLocalScale(1);
}
void SetParent(Object& object, Object& parent, bool resetScale) {
  object.SetParent(&parent);
  ResetLocalTF(object, resetScale);
}

void SetActiveRecursively(Object& object, bool active) {
  object.SetActive(active);
  // Going by index and reading the size on each pass keeps the loop valid if activating a child
  // changes the list.
  for (size_t i = 0; active && i < object.children().size(); ++i)
    SetActiveRecursively(*object.children()[i], true);
}

void SetLayerRecursively(Object& object, int layer) {
  object.layer = layer;
  for (auto& child : object.children()) SetLayerRecursively(*child, layer);
}

void LookAt2D(Object& object, engine::Vec2 target, bool isUp, bool reverse) {
  const engine::Vec2 direction = (target - object.Position()) * (reverse ? -1.0f : 1.0f);
  if (isUp)
    object.PointUp(direction);
  else
    object.PointRight(direction);
}

engine::Label& CreateWorldText(std::string text, Object& parent, engine::Vec2 localPosition, float fontSize,
                               engine::Color color, int sortingOrder) {
  Object& holder = Object::New("World_Text", &parent);
  holder.SetLocalPosition(localPosition);
  auto& label = holder.Add<engine::Label>();
  label.text = std::move(text);
  label.size = fontSize;
  label.color = color;
  label.order = sortingOrder;
  return label;
}

namespace EngineHelp {

Object& Instantiate(const Object& from, Object& parent) {
  Object& copy = Object::Copy(from, &parent, false);
  ResetLocalTF(copy);
  copy.SetActive(true);
  return copy;
}

void DestoryAllChild(Object& parent, Ref<Object> noDel) {
  // The references are collected first, because destroying a child changes the list of children.
  std::vector<Ref<Object>> all;
  for (auto& child : parent.children()) all.push_back(child.get());
  for (auto& child : all)  // a farewell may end others
    if (child && child != noDel) child->DestroyNow();
}

std::string GetFullName(const Object& object) {
  // An arrow follows each name, so a path ends in "<-", and a root object gives an empty string.
  std::string names;  // the scene itself is the parent of every root object
  for (const Object* o = &object; o->parent() && o->parent()->parent(); o = o->parent())
    names += o->name + "<-";
  return names;
}

// The try covers the whole body, so an exception while parsing ends in the fixed colour below,
// whatever alpha was asked for.
engine::Color HtmlToEngineColor(const std::string& text, float alpha) try {
  return engine::FromText<engine::Color>(text).Faded(alpha);
} catch (const std::exception&) {
  engine::LogError("  color conv error:" + text);
  return {0, 0, 0, 255};
}

void TimelinePlay(engine::Timeline& timeline, float startTime) {
  timeline.initial = startTime;
  timeline.Play();
}

bool TimelineIsPlayEnd(const engine::Timeline& timeline) {
  constexpr float kStarted = 0.1f, kEndSlack = 0.001f;  // seconds
  // Tested before the loop flag, so that a hidden looping timeline also counts as ended.
  if (!timeline.object().ActiveInTree()) return true;
  if (timeline.loop) return false;
  // Not playing counts as the end only after 0.1 seconds, so a timeline that has yet to get going
  // is not taken for finished. One of 2 seconds counts as over from about 1.999.
  return (timeline.Time() > kStarted && !timeline.Playing()) ||
         timeline.Length() <= timeline.Time() + kEndSlack;
}

}  // namespace EngineHelp
}  // namespace Utils
