#include "engine/async/tween.h"

#include <algorithm>
#include <cmath>
#include <deque>

namespace engine {

float Eased(Ease ease, float t) {
  auto bounce = [](float x) {
    constexpr float n = 7.5625f, d = 2.75f;
    if (x < 1 / d) return n * x * x;
    if (x < 2 / d) {
      x -= 1.5f / d;
      return n * x * x + 0.75f;
    }
    if (x < 2.5f / d) {
      x -= 2.25f / d;
      return n * x * x + 0.9375f;
    }
    x -= 2.625f / d;
    return n * x * x + 0.984375f;
  };
  constexpr float back = 1.70158f;  // overshoots by a tenth
  float rest = 1 - t;
  switch (ease) {
    case Ease::Linear:
      return t;
    case Ease::OutQuad:
      return 1 - rest * rest;
    case Ease::InQuad:
      return t * t;
    case Ease::InOutQuad:
      return t < 0.5f ? 2 * t * t : 1 - 2 * rest * rest;
    case Ease::OutCubic:
      return 1 - rest * rest * rest;
    case Ease::InOutSine:
      return (1 - std::cos(kPi * t)) / 2;
    case Ease::OutCirc:
      return std::sqrt(std::max(0.0f, 1 - rest * rest));
    case Ease::InBack:
      return t * t * ((back + 1) * t - back);
    case Ease::OutBack:
      return 1 - rest * rest * ((back + 1) * rest - back);
    case Ease::OutBounce:
      return bounce(t);
    case Ease::OutElastic:
      if (t <= 0 || t >= 1) return t <= 0 ? 0.0f : 1.0f;
      return std::exp2(-10 * t) * std::sin((t - 0.075f) * 2 * kPi / 0.3f) + 1;
  }
  return t;
}

namespace {

struct TweenData {
  Owner owner;
  float from = 0, to = 1, seconds = 0;
  std::function<void(float)> set;
  std::function<void()> done;
  TweenOptions options;

  double Length() const {  // with its delay; infinite when it never ends
    if (options.times < 0 && seconds > 0) return INFINITY;
    return double(options.delay) + double(std::max(0.0f, seconds)) * std::max(1, options.times);
  }
  // The value after so many seconds past the delay.
  float At(double time) const {
    double rounds = seconds > 0 ? time / seconds : 1;
    double last = std::max(1, options.times);
    bool over = options.times >= 0 && rounds >= last;
    double round = over ? last - 1 : std::floor(rounds);
    float share = over ? 1 : float(rounds - round);
    if (options.back_and_forth && std::fmod(round, 2) == 1) share = 1 - share;
    return Lerp(from, to, Eased(options.ease, share));
  }
};

}  // namespace

class Tweens {
 public:
  static Tweens& Get() { return App::State<Tweens>(); }

  TweenHandle Start(TweenData tween) {
    tween.owner = tween.owner.InThisLife();
    if (!tween.options.key.empty())
      for (uint64_t id : order_)
        if (Slot* s = Find(id);
            s && s->tween.options.key == tween.options.key && s->tween.owner == tween.owner)
          Free(id);
    if (free_.empty()) {
      free_.push_back(uint32_t(slots_.size()));
      slots_.emplace_back();
    }
    uint32_t index = free_.back();
    free_.pop_back();
    Slot& s = slots_[index];
    s.tween = std::move(tween);
    s.elapsed = 0;
    s.used = true;
    s.paused = false;
    s.born = Now().frame;
    TweenHandle handle;
    handle.id_ = uint64_t(s.life) << 32 | index;
    order_.push_back(handle.id_);
    return handle;
  }

  void Run() {
    float game = Now().step, real = Now().real_step;
    for (size_t i = 0, n = order_.size(); i < n; ++i) {
      Slot* s = Find(order_[i]);
      if (!s || s->paused || s->born == Now().frame) continue;
      s->elapsed += s->tween.options.real_time ? real : game;
      Advance(order_[i], s->elapsed);
    }
    std::erase_if(order_, [this](uint64_t id) { return !Find(id); });
  }
  void Complete(const TweenHandle& h) {
    if (Slot* s = Find(h.id_)) Advance(h.id_, std::isinf(s->tween.Length()) ? INFINITY : s->tween.Length());
  }
  void Kill(const TweenHandle& h) { Free(h.id_); }
  void Kill(const Living& owner) {
    for (uint64_t id : order_)
      if (Slot* s = Find(id); s && s->tween.owner.Is(owner)) Free(id);
  }
  TweenData* Of(const TweenHandle& h) {
    Slot* s = Find(h.id_);
    return s ? &s->tween : nullptr;
  }
  void Pause(const TweenHandle& h, bool on) {
    if (Slot* s = Find(h.id_)) s->paused = on;
  }
  TweenData Take(const TweenHandle& h) {
    TweenData m;
    if (Slot* s = Find(h.id_)) {
      m = std::move(s->tween);
      Free(h.id_);
    }
    return m;
  }

 private:
  struct Slot {
    TweenData tween;
    double elapsed = 0;
    int64_t born = 0;
    uint32_t life = 1;  // counts its tweens
    bool used = false, paused = false;
  };

  // Running ones whose owner lives; frees the others.
  Slot* Find(uint64_t id) {
    size_t index = uint32_t(id);
    if (id == 0 || index >= slots_.size()) return nullptr;
    Slot& s = slots_[index];
    if (!s.used || s.life != id >> 32) return nullptr;
    if (s.tween.owner) return &s;
    Free(id);
    return nullptr;
  }
  void Free(uint64_t id) {
    size_t index = uint32_t(id);
    if (id == 0 || index >= slots_.size() || !slots_[index].used || slots_[index].life != id >> 32) return;
    Slot& s = slots_[index];
    s.used = false;
    ++s.life;
    free_.push_back(uint32_t(index));
    TweenData gone = std::move(s.tween);  // what it holds may end tweens in turn
    s.tween = {};
  }
  // Callbacks may end this tween and start others, so its functions are held here while they run.
  void Advance(uint64_t id, double elapsed) {
    TweenData& m = Find(id)->tween;
    double time = elapsed - double(m.options.delay);
    if (time < 0) return;
    bool over = elapsed >= m.Length() || std::isinf(elapsed), good = false;
    float value = std::isinf(elapsed) ? m.to : m.At(time);
    auto set = std::move(m.set);
    Guard("tween", [&] {
      if (set) set(value);
      good = true;
    });
    Slot* s = Find(id);
    if (!s) return;
    if (!over && good) {
      s->tween.set = std::move(set);
      return;
    }
    auto done = std::move(s->tween.done);
    Free(id);
    if (good && done) Guard("tween's end", done);
  }

  std::deque<Slot> slots_;
  std::vector<uint32_t> free_;
  std::vector<uint64_t> order_;  // of their starts
};

void RunTweens() { Tweens::Get().Run(); }

void TweenHandle::Kill() { Tweens::Get().Kill(*this); }
void TweenHandle::Complete() { Tweens::Get().Complete(*this); }
void TweenHandle::Pause(bool on) { Tweens::Get().Pause(*this, on); }
bool TweenHandle::Running() const { return Tweens::Get().Of(*this); }
TweenHandle& TweenHandle::Done(std::function<void()> call) {
  if (TweenData* m = Tweens::Get().Of(*this)) {
    if (m->done)
      m->done = [first = std::move(m->done), then = std::move(call)] {
        first();
        then();
      };
    else
      m->done = std::move(call);
  }
  return *this;
}
Task<> TweenHandle::Wait() const {
  return Until(App::Current().Lifetime(), [h = *this] { return !h.Running(); });
}
void KillTweens(const Living& owner) { Tweens::Get().Kill(owner); }

TweenHandle Tween(Owner owner, float from, float to, float seconds, std::function<void(float)> set,
                  TweenOptions options) {
  return Tweens::Get().Start({std::move(owner), from, to, seconds, std::move(set), {}, std::move(options)});
}

namespace {

// Moves what `get` reads and `set` writes of an object, from where it is at the beginning.
template <class V, class Get, class Set>
TweenHandle From(Object& o, V to, float seconds, TweenOptions options, Get get, Set set) {
  return Tween(
      o, 0, 1, seconds,
      [&o, to, get, set, from = V(), begun = false](float share) mutable {
        if (!std::exchange(begun, true)) from = get(o);
        set(o, Lerp(from, to, share));
      },
      std::move(options));
}

// The offset of a shaking object, by the share of its time.
auto Tremble(Vec2 strength, float seconds, int vibrato) {
  float count = std::max(2.0f, seconds * float(vibrato));
  return [=, last = Vec2(), next = Vec2(), at = -1.0f, angle = 0.0f](float share) mutable {
    float now = std::floor(share * count);
    if (now != at) {
      angle += 180 + App::Current().show.Range(-90.0f, 90.0f);
      at = now;
      last = next;
      next = strength * Direction(angle) * (1 - share);
    }
    return Lerp(last, next, share * count - now);
  };
}

// A curve through points (Catmull-Rom), measured so that it is travelled at even speed.
class Path {
 public:
  explicit Path(std::vector<Vec2> points) : points_(std::move(points)), lengths_{0} {
    size_t steps = (points_.size() - 1) * kParts;
    for (size_t i = 1; i <= steps; ++i)
      lengths_.push_back(lengths_.back() + (Point(float(i)) - Point(float(i - 1))).Length());
  }
  Vec2 At(float share) const {
    float distance = share * lengths_.back();
    if (distance <= 0 || share >= 1) return share >= 1 ? points_.back() : points_.front();
    size_t i = size_t(std::upper_bound(lengths_.begin(), lengths_.end() - 1, distance) - lengths_.begin());
    float step = lengths_[i] - lengths_[i - 1];
    return Point(float(i - 1) + (step > 0 ? (distance - lengths_[i - 1]) / step : 0));
  }

 private:
  static constexpr size_t kParts = 12;  // between two points
  Vec2 Point(float part) const {
    float along = part / kParts;
    auto i = ptrdiff_t(std::min(along, float(points_.size()) - 1.001f));
    float t = along - float(i);
    auto p = [&](ptrdiff_t k) {
      return points_[size_t(std::clamp<ptrdiff_t>(k, 0, ptrdiff_t(points_.size()) - 1))];
    };
    Vec2 a = p(i - 1), b = p(i), c = p(i + 1), d = p(i + 2);
    return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * t * t + (b * 3 - a - c * 3 + d) * t * t * t) /
           2;
  }
  std::vector<Vec2> points_;
  std::vector<float> lengths_;  // up to each part
};

}  // namespace

TweenHandle TweenMove(Object& o, Vec2 to, float seconds, TweenOptions options) {
  return From(
      o, to, seconds, std::move(options), [](Object& x) { return x.LocalPosition(); },
      [](Object& x, Vec2 p) { x.SetLocalPosition(p); });
}
TweenHandle TweenMoveWorld(Object& o, Vec2 to, float seconds, TweenOptions options) {
  return From(
      o, to, seconds, std::move(options), [](Object& x) { return x.Position(); },
      [](Object& x, Vec2 p) { x.SetPosition(p); });
}
TweenHandle TweenScale(Object& o, Vec2 to, float seconds, TweenOptions options) {
  return From(
      o, to, seconds, std::move(options), [](Object& x) { return x.LocalScale(); },
      [](Object& x, Vec2 s) { x.SetLocalScale(s); });
}
TweenHandle TweenAngle(Object& o, float degrees, float seconds, TweenOptions options) {
  return From(
      o, degrees, seconds, std::move(options), [](Object& x) { return x.LocalAngle(); },
      [](Object& x, float a) { x.SetLocalAngle(a); });
}
TweenHandle TweenFade(Object& o, float alpha, float seconds, TweenOptions options) {
  return From(
      o, alpha, seconds, std::move(options), [](Object& x) { return x.alpha; },
      [](Object& x, float a) { x.alpha = a; });
}
TweenHandle TweenPath(Object& o, std::vector<Vec2> points, float seconds, TweenOptions options) {
  return Tween(
      o, 0, 1, seconds,
      [&o, points = std::move(points), path = std::optional<Path>()](float share) mutable {
        if (!path) {
          if (points.empty() || points.front() != o.LocalPosition())
            points.insert(points.begin(), o.LocalPosition());
          path.emplace(std::move(points));
        }
        o.SetLocalPosition(path->At(share));
      },
      std::move(options));
}
TweenHandle TweenShake(Object& o, Vec2 strength, float seconds, int vibrato, TweenOptions options) {
  options.ease = Ease::Linear;
  return Tween(
      o, 0, 1, seconds,
      [&o, offset = Tremble(strength, seconds, vibrato), from = std::optional<Vec2>()](float share) mutable {
        if (!from) from = o.LocalPosition();
        o.SetLocalPosition(share >= 1 ? *from : *from + offset(share));
      },
      std::move(options));
}

// ---- sequences

// Plays its parts by its own time; also backwards, and again.
struct TweenSequence::State {
  struct Part {
    double begin;
    TweenData tween;
    enum Phase { kBefore, kDuring, kAfter } phase = kBefore;
  };
  std::deque<Part> parts;  // callbacks may add some
  double last_begin = 0, length = 0;
  bool back_and_forth;
  float before = 0;

  void PlayTo(float now) {
    if (now < before && !back_and_forth) PlayParts(float(length));  // the end of a round, then the next
    PlayParts(now);
  }
  void PlayParts(float now) {
    bool back = now < std::exchange(before, now);
    for (size_t i = 0, n = parts.size(); i < n; ++i) Play(parts[back ? n - 1 - i : i], now);
  }
  static void Play(Part& p, double now) {
    TweenData& m = p.tween;
    double time = now - p.begin, begins = m.options.delay, ends = m.Length();
    auto phase = time < begins ? Part::kBefore : time < ends ? Part::kDuring : Part::kAfter;
    bool changed = phase != std::exchange(p.phase, phase);
    if (!m.owner || (!changed && phase != Part::kDuring)) return;
    if (m.set) Guard("tween", [&] { m.set(m.At(std::clamp(time, begins, ends) - begins)); });
    if (phase == Part::kAfter && m.done) Guard("tween's end", m.done);
  }
};

TweenSequence::TweenSequence(Owner owner, TweenOptions options) : state_(std::make_shared<State>()) {
  options.ease = Ease::Linear;
  state_->back_and_forth = options.back_and_forth;
  whole = Tween(
      std::move(owner), 0, 0, 0, [state = state_](float now) { state->PlayTo(now); }, std::move(options));
}
TweenSequence& TweenSequence::Enter(double begin, TweenHandle tween) {
  TweenData* all = Tweens::Get().Of(whole);
  TweenData part = Tweens::Get().Take(tween);
  if (!all || !part.owner) return *this;
  if (part.options.times < 0) part.options.times = 1;  // others want their turn
  state_->length = std::max(state_->length, begin + part.Length());
  state_->last_begin = begin;
  all->to = all->seconds = float(state_->length);
  state_->parts.push_back({begin, std::move(part)});
  return *this;
}
TweenSequence& TweenSequence::Then(TweenHandle tween) { return Enter(state_->length, tween); }
TweenSequence& TweenSequence::With(TweenHandle tween) { return Enter(state_->last_begin, tween); }
TweenSequence& TweenSequence::Wait(float seconds) {
  return Then(Tween(App::Current().Lifetime(), 0, 0, seconds, nullptr));
}
TweenSequence& TweenSequence::Call(std::function<void()> call) {
  return Then(Tween(App::Current().Lifetime(), 0, 0, 0, nullptr).Done(std::move(call)));
}

}  // namespace engine
