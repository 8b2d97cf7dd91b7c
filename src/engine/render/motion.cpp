/*
 * Turns tracks written as text into keyframes and back, and lays a motion's values at a given time
 * over the parts of a figure. Bind must run first: it finds the objects that motions and skins
 * name and stores their current state as rest. Each Pose starts again from that rest state,
 * applies the tracks and writes the result to the objects, so it depends on the time passed and
 * not on the previous pose.
 */
#include "engine/render/motion.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/text.h"
#include "engine/render/sprite_renderer.h"
#include "engine/ui/graphic.h"

namespace engine {

void Track::FromText(std::string_view s) {
  // The dot is sought backwards from the bracket, so decimal points in the keys don't count and a
  // part's name may hold dots: Arm.Left.angle(0:5) gives part Arm.Left and channel angle.
  size_t open = s.find('('), dot = s.rfind('.', open);
  if (open == s.npos || dot == s.npos || dot > open || !s.ends_with(')'))
    throw std::runtime_error("'" + std::string(s) + "' is no track: Part.angle(0:0 1:90)");
  std::string_view keys = s.substr(open + 1, s.size() - open - 2);
  // Filled separately and moved over at the end, so that text which throws leaves this track as it
  // was.
  Track t;
  t.part = s.substr(0, dot);
  t.channel = engine::FromText<Channel>(s.substr(dot + 1, open - dot - 1));
  if (t.channel != Channel::picture) {
    t.curve.FromText(keys);
  } else {
    for (std::string_view word : Split(keys, ' ')) {
      if (word.empty()) continue;
      size_t colon = word.find(':');
      float time = 0;
      if (colon == word.npos || !Parse(word.substr(0, colon), time))
        throw std::runtime_error("'" + std::string(word) + "' is no time:picture");
      t.pictures.emplace_back(time, word.substr(colon + 1));
    }
  }
  *this = std::move(t);
}
std::string Track::ToText() const {
  std::string keys = curve.ToText();
  for (auto& [time, name] : pictures) keys += (keys.empty() ? "" : " ") + engine::ToText(time) + ":" + name;
  return part + "." + NameOf(channel) + "(" + keys + ")";
}

void Poser::Bind(Object& figure, const MotionSet& set) {
  parts_.clear();
  names_.clear();
  moved_.clear();
  motion_ = nullptr;
  bound_ = true;
  auto add = [&](const std::string& name) {
    if (Find(name)) return;
    Object* found = figure.Child(name);
    // A child found by Child(name) wins; only then is everything below searched, and the first
    // match is kept.
    if (!found)
      figure.EachBelow([&](const Object& o) {
        if (!found && o.name == name && &o != &figure) found = const_cast<Object*>(&o);
        return !found;
      });
    if (!found) return;
    auto known = std::find_if(parts_.begin(), parts_.end(), [&](auto& p) { return p.object.Get() == found; });
    // For an object not yet known this index equals parts_.size(), the place that the push_back
    // below fills. A second name for a known object shares its part, so rest is stored once.
    names_.emplace_back(name, size_t(known - parts_.begin()));
    if (known != parts_.end()) return;
    Part p{found, {}, nullptr, {}, {}, {}};
    if (auto* r = found->Find<SpriteRenderer>()) {
      p.shown = *r;
      p.sprite = &r->sprite;
    } else if (auto* i = found->Find<Image>()) {
      p.shown = *i;
      p.sprite = &i->sprite;
    }
    if (p.sprite) p.picture = p.sprite->name;
    p.rest = {found->LocalPosition(), found->LocalScale(), found->LocalAngle(),
              found->alpha,           found->Active(),     nullptr};
    parts_.push_back(std::move(p));
  };
  for (auto& motion : set.motions)
    for (auto& track : motion.tracks) add(track.part);
  for (auto& skin : set.skins)
    for (auto& [part, sprite] : skin.pictures) add(part);
}

Poser::Part* Poser::Find(std::string_view name) {
  auto at = std::find_if(names_.begin(), names_.end(), [&](auto& n) { return n.first == name; });
  return at == names_.end() ? nullptr : &parts_[at->second];
}

void Poser::Dress(std::string_view part, const std::string& sprite) {
  Part* p = Find(part);
  // The sprite pointer leads into the component, so it is used only while the reference to that
  // component holds.
  if (!p || !p->sprite || !p->shown) return;
  p->picture = sprite;
  p->sprite->name = sprite;
}

void Poser::Pose(const Motion* motion, float time) {
  // The pointers in moved_ stay valid because parts_ changes only in Bind, which also resets
  // motion_. They match tracks by index, so a motion's tracks must keep their number and order
  // while it is current.
  if (motion != motion_) {
    motion_ = motion;
    moved_.clear();
    if (motion)
      for (auto& track : motion->tracks) moved_.push_back(Find(track.part));
  }
  for (Part& p : parts_) p.now = p.rest;
  for (size_t i = 0; i < moved_.size(); ++i) {
    // The track names a part that Bind did not find.
    if (!moved_[i]) continue;
    Look& now = moved_[i]->now;
    const Track& track = motion->tracks[i];
    const float value = track.curve.At(time);
    switch (track.channel) {
      case Track::Channel::x:
        now.at.x += value;
        break;
      case Track::Channel::y:
        now.at.y += value;
        break;
      case Track::Channel::angle:
        now.angle += value;
        break;
      case Track::Channel::scale:
        now.scale *= value;
        break;
      case Track::Channel::scaleX:
        now.scale.x *= value;
        break;
      case Track::Channel::scaleY:
        now.scale.y *= value;
        break;
      case Track::Channel::alpha:
        now.alpha *= value;
        break;
      case Track::Channel::on:
        now.on = value > 0.5f;
        break;
      case Track::Channel::picture:
        // The last listed key that has been reached wins: with 0:a 0.5:b, time 0.7 shows b. Before
        // the first key the pointer stays null and the rest picture, which Dress can change, is
        // shown.
        for (auto& [from, name] : track.pictures)
          if (from <= time) now.picture = &name;
        break;
    }
  }
  for (Part& p : parts_) {
    Object* o = p.object.Get();
    if (!o) continue;
    o->SetLocalPosition(p.now.at);
    o->SetLocalAngle(p.now.angle);
    o->SetLocalScale(p.now.scale);
    o->alpha = p.now.alpha;
    if (p.sprite && p.shown) {
      const std::string& picture = p.now.picture ? *p.now.picture : p.picture;
      if (p.sprite->name != picture) p.sprite->name = picture;
    }
    if (o->Active() != p.now.on) o->SetActive(p.now.on);
  }
}

REGISTER(MotionSet);

}  // namespace engine
