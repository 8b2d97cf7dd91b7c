#include "engine/ui/stray_taps.h"

#include <algorithm>

#include "engine/core/app.h"
#include "engine/ui/covering.h"

namespace engine {
namespace {

constexpr double kAnswersClick = 0.5, kSettles = 0.5;  // seconds

struct LastClick {
  Ref<Object> taker;
  Ref<Object> heard;  // the taker, or whoever it passed the click on to, as a lesson's cover does
  std::vector<Ref<Object>> below;  // the windows and panels that `heard` covered there
  Vec2 at;
  double time = -1;      // of the click,
  double tap = -1;       // and of the last tap there, whether anything took it or not
  double answered = -1;  // when it, or a click that code has sent, had its last answer
  double unasked = -1;   // when something has come by itself
};

// It has just appeared, and answers no click.
bool ComesUnasked(const Object& o) {
  return o.AppearedAt() > Now().real - kSettles &&
         o.AppearedAt() > App::State<LastClick>().answered + kAnswersClick;
}

// A page that nobody has seen yet covers the screen, or what lay there until a moment ago took taps, too, and
// has nothing to do with what covers it now.
bool HasSlippedUnder(Vec2 finger, const Object* taker) {
  if (!taker || !ComesUnasked(*taker)) return false;
  if (App::State<LastClick>().unasked > Now().real - kSettles) return true;
  const auto there = ObjectsAt(finger);
  const auto before = std::ranges::find_if_not(there, [](Object* o) { return ComesUnasked(*o); });
  if (before == there.end()) return false;
  const Object* meant =
      TakerOf(*before, PointerTarget::kPress | PointerTarget::kClick | PointerTarget::kDrag);
  return meant && !IsBelow(taker, *meant);
}

}  // namespace

void NoteClick(const Ref<Object>& to, Vec2 at) {
  auto& last = App::State<LastClick>();
  last.answered = Now().real;
  last.heard = to;
  last.below.clear();
  for (Object* o : ObjectsAt(at))
    if (Covers(to.Get(), *o)) last.below.emplace_back(PartWithout(to.Get(), *o));
}

void NoteAnswer(double asked) {
  double& answered = App::State<LastClick>().answered;
  if (asked < answered + kAnswersClick) answered = Now().real;
}
void NoteUnasked() {
  auto& last = App::State<LastClick>();
  last.answered = -1;
  last.unasked = Now().real;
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
  if (HasSlippedUnder(end.at, taker.Get())) end.phase = Touch::kCancelled;
  if (pointers.Feed(end)) {
    last.taker = taker;
    last.at = end.at;
    last.time = last.tap = now;
  } else if (goes_on) {
    last.tap = now;
  }
}

}  // namespace engine
