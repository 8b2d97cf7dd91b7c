// Objects that await, raise, tween, touch, recycle and destroy one another at random: nobody may ever be
// called after his end, and nothing may hang or leak. After changes to what lives, run it longer and with the
// sanitizers:
//   FUZZ_ROUNDS=2000 SANITIZE=1 ./check 'Fuzz*'
#include <gtest/gtest.h>

#include <cstdlib>

#include "engine/async/tween.h"
#include "engine/core/log_book.h"
#include "engine/physics/physics.h"

using namespace engine;

namespace {

class Actor;
// One per App, so every seed starts with an empty crowd. The 40 places hold Refs, which turn empty
// when their actor ends and are then filled again.
struct Crowd {
  std::vector<Ref<Actor>> all = std::vector<Ref<Actor>>(40);
  int made = 0, awaited = 0, ended = 0, touched = 0, wrong = 0;
};
Crowd& Here() { return App::State<Crowd>(); }
// All chance comes from the App's own generator, so a seed plays the same run again. Randomness
// from elsewhere would make a reported seed useless.
int Dice(int n) { return App::Current().fight.Below(n); }

class Actor : public Component {
 public:
  Event<int> event;
  std::string text = "a text that is long enough for the heap";
  // Set at the very end of OnDestroy, so that calls made by the actor's own last actions do not
  // count as wrong.
  bool gone = false;
  DESCRIBE(text)

 private:
  Ref<Actor> Any() { return Here().all[size_t(Dice(40))]; }
  // Two checks in one: the flag finds a call after the end while the memory is still there, and
  // the write into the heap text shows the sanitizers memory that is not.
  void Alive() {
    if (gone) ++Here().wrong;
    text[size_t(Dice(30))] = 'x';  // the sanitizers see whether it is still there
  }
  // Each call through an event, a tween or App::Later goes one level less deep, and Act does
  // nothing below zero; otherwise actors could call one another without end.
  void Hear(int depth) {
    Alive();
    Act(depth - 1);
  }
  Task<int> Work(int depth) {
    struct Touch {
      Actor* a;
      // This also runs when a waiting coroutine is thrown away, so the coroutine must be taken
      // down before the memory of its actor.
      ~Touch() { a->text[0] = 'b'; }
    } touch{this};
    for (int i = Dice(4); i--;) {
      switch (Dice(4)) {
        case 0:
          co_await NextStep();
          break;
        case 1:
          co_await EndOfStep();
          break;
        case 2:
          co_await BeforePhysicsStep();
          break;
        case 3:
          // With steps of 0.1 this wait lasts several steps, time enough for others to destroy,
          // recycle or disable this actor.
          co_await Delay(0.3);
      }
      Alive();
      Act(depth - 1);
    }
    if (auto other = Any(); depth > 0 && other) {
      auto task = other->Work(depth - 1);
      // Two times in three the other's work is awaited, otherwise it is let loose to run without
      // anyone waiting for it.
      if (Dice(3)) {
        try {
          co_await task;
          ++Here().awaited;
        } catch (const Ended&) {
          ++Here().ended;
          // Half of the time the end of the awaited actor is passed on, so it also travels through
          // chains of waiting coroutines.
          if (Dice(2)) throw;
        }
        Alive();
      } else {
        Spawn(std::move(task));
      }
    }
    // An ordinary failure in one of twenty runs, so that errors are carried through awaits and
    // spawned tasks as well.
    if (Dice(20) == 0) throw std::runtime_error("dice");
    co_return depth;
  }

  void Act(int depth) {
    if (depth < 0) return;
    Ref<Actor> other = Any();
    Object& o = object();
    // Sixteen of the forty numbers have a case of their own; the other 24, among them 8, fall to
    // the default and start new work.
    switch (Dice(40)) {  // most of the time they live on
      case 0:
        // The actor ends its own object while its method is still running, and the write to text
        // after the switch comes later still: the memory must last until the call returns.
        o.DestroyNow();
        break;
      case 1:
        if (other) other->object().DestroyNow();
        break;
      case 2:
        if (other) other->object().Destroy();
        break;
      case 3:
        if (other) other->object().Recycle();
        break;
      case 4:
        if (other) other->event.Add(this, &Actor::Hear);
        break;
      case 5:
        event.Raise(depth);
        break;
      case 6:
        // The bare this is captured, so the call is tied to the life of the actor and must be
        // dropped when that ends.
        App::Later(LifeOf(*this), [this, depth] { Hear(depth); });
        break;
      case 7:
        if (other) other->event.Remove(*this);
        break;
      default:
        Spawn(Work(depth));
        break;
      case 9:
        o.SetActive(!o.Active());
        break;
      case 10:
        if (other) other->SetEnabled(!other->Enabled());
        break;
      case 11:
        o.layer = Dice(3);
        break;
      case 12:
        TweenMove(o, {float(Dice(9)), float(Dice(9))}, 0.5f).Done([this, depth] { Hear(depth); });
        break;
      case 13:
        TweenSequence(*this).Then(Tween(*this, 0, 1, 0.2f, [this](float) { Alive(); })).Call([this, depth] {
          Hear(depth);
        });
        break;
      case 14:
        // Only the object itself is ruled out as a parent. The other may already lie below this
        // one, so the attempt runs inside a Guard.
        if (other && &other->object() != &o) Guard("parent", [&] { o.SetParent(&other->object()); });
        break;
      case 15:
        if (auto* body = o.Find<Body>())
          Dice(2) ? body->Remove() : body->SetEnabled(!body->Enabled());
        else
          o.Add<Body>().velocity = {float(Dice(5) - 2), float(Dice(5) - 2)};
        break;
      case 16:
        if (auto* shape = o.Find<CircleCollider>()) {
          // The radius is 0, 0.5, 1 or 1.5, so a circle without any extent is played too.
          shape->radius = float(Dice(4)) / 2;
          if (Dice(4) == 0) shape->Remove();
        }
        break;
    }
    text[3] = 'y';
  }
  void Meet(Collider& other) {
    Alive();
    // In this world only actors are given colliders, so meeting an object of another name means
    // that something is broken.
    if (other.object().name != "actor") ++Here().wrong;
    ++Here().touched;
    if (Dice(4) == 0) Act(1);
  }
  void Update() override {
    Alive();
    if (Dice(3) == 0) Act(3);
  }
  void OnTriggerEnter(Collider& other) override { Meet(other); }
  void OnTriggerExit(Collider& other) override { Meet(other); }
  void OnCollisionEnter(Collider& other) override { Meet(other); }
  void OnEnable() override {
    Alive();
    if (Dice(9) == 0) Act(1);
  }
  void OnDisable() override {
    Alive();
    if (Dice(9) == 0) Act(1);
  }
  // Even here the actor acts and starts new work, the hardest moment to do so. The flag must come
  // last: what runs before it is still allowed, what comes after counts as wrong.
  void OnDestroy() override {
    Act(1);
    Spawn(Work(1));
    gone = true;
  }
};
REGISTER(Actor);

}  // namespace

TEST(Fuzz, NobodyIsCalledAfterHisEnd) {
  const char* wish = std::getenv("FUZZ_ROUNDS");
  // A wish that is not a number reads as 0; then no round is played and the final check fails.
  const uint64_t rounds = wish ? std::strtoull(wish, nullptr, 10) : 100;
  Crowd sum;
  for (uint64_t seed = 1; seed <= rounds; ++seed) {
    Launch launch;
    launch.seed = seed;
    App app(launch);
    App::State<LogBook>().quiet = true;
    for (int step = 0; step < 300; ++step) {
      for (auto& place : Here().all)
        if (!place && Dice(4) == 0) {
          auto above = Here().all[size_t(Dice(40))];
          Object& o = Object::New("actor", above && Dice(3) == 0 ? &above->object() : nullptr, Dice(5) > 0);
          o.SetPosition({float(Dice(9)), float(Dice(9))});
          o.Add<CircleCollider>().isTrigger = Dice(2);
          if (Ref<Object> r(o); Dice(2)) o.Add<Body>();
          // The actor is added after collider and body, because its OnEnable may act at once and
          // even destroy the object; no later line uses o.
          place = o.Add<Actor>();
          ++Here().made;
        }
      app.Step(0.1);
    }
    ASSERT_EQ(Here().wrong, 0) << "seed " << seed;
    sum.made += Here().made;
    sum.awaited += Here().awaited;
    sum.ended += Here().ended;
    sum.touched += Here().touched;
  }
  // Without this check a crowd that did next to nothing would pass, since wrong would stay 0. The
  // least of the four counts has to exceed 10.
  EXPECT_GT(std::min({sum.made, sum.awaited, sum.ended, sum.touched}), 10)
      << "it has hardly played: " << sum.made << " " << sum.awaited << " " << sum.ended << " " << sum.touched;
  if (wish)
    printf("%d made, %d awaited, %d ended, %d touched\n", sum.made, sum.awaited, sum.ended, sum.touched);
}
