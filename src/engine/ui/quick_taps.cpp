#include "engine/ui/quick_taps.h"

#include <algorithm>

#include "engine/core/app.h"
#include "engine/ui/covering.h"

namespace engine {
namespace {

struct LastClick {
  Ref<Object> taker;
  Ref<Object> heard;  // the taker, or whoever it passed the click on to, as a lesson's cover does
  std::vector<Ref<Object>> below;  // the windows and panels that `heard` covered there
  Vec2 at;
  double time = -1;  // of the click,
  double tap = -1;   // and of the last tap there, whether anything took it or not
};

}  // namespace

void NoteClick(const Ref<Object>& to, Vec2 at) {
  auto& last = App::State<LastClick>();
  last.heard = to;
  last.below.clear();
  for (Object* o : ObjectsAt(at))
    if (Covers(to.Get(), *o)) last.below.emplace_back(PartWithout(to.Get(), *o));
}

// The second tap of a double tap is meant for what took the first, not for what has appeared in its place.
// And however long somebody goes on tapping, he does not mean what lay below the window or the panel that his
// taps have closed.
void FeedTap(Pointers& pointers, Touch end) {
  constexpr double kQuick = 0.4;  // seconds from tap to tap
  constexpr float kSamePlace = 40;
  auto& last = App::State<LastClick>();
  const double now = Now().real;
  const Ref<Object> taker = pointers.Clicked(end.id);

  const bool goes_on = now < last.tap + kQuick && (end.at - last.at).Length() < kSamePlace;
  const bool second = goes_on && now < last.time + kQuick;
  const bool other = taker != last.taker && taker != last.heard;
  const bool below = std::ranges::any_of(last.below, [&](auto& o) { return o && IsBelow(taker.Get(), *o); });
  if (goes_on && other && (second || below)) end.phase = Touch::kCancelled;
  if (pointers.Feed(end)) {
    last.taker = taker;
    last.at = end.at;
    last.time = last.tap = now;
  } else if (goes_on) {
    last.tap = now;
  }
}

}  // namespace engine
