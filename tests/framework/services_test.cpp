// The services that live as long as the run: timers, locks, the waiting overlay, news of changed data.
#include "data/core/overlay.h"
#include "data/core/server_connection.h"
#include "engine/core/scene.h"
#include "engine/services/events.h"
#include "framework/locks/game_lock.h"
#include "framework/locks/game_wait_lock.h"
#include "framework/objects/asyn_condition.h"
#include "framework/objects/component_base.h"
#include "framework/objects/game_object_pool.h"
#include "framework/objects/interval_time.h"
#include "framework/objects/scheduler.h"
#include "framework/objects/simple_event_callback.h"
#include "framework/storage/data_changes.h"
#include "framework/storage/mask_cale.h"
#include "start_scene.h"

using testing::ElementsAre;

namespace {

struct Bell : ComponentBase {
  int seconds = 0, rings = 0;
  bool IsEnableUpdate1S() override { return true; }
  void OnUpdate1S(float) override { ++seconds; }
  DESCRIBE()
};
REGISTER(Bell);

}  // namespace

// A timer is called in the first frame in which its interval has passed, and counts from that
// frame on, without making up for the delay: 0.25 seconds in steps of 0.1 gives steps 3, 6 and 9,
// not 3, 5 and 8.
TEST_F(Framework, TimersCallAtTheirTimes) {
  struct Case {
    float interval;
    uint32_t times;
    bool immediately, unscaled;
    std::vector<int> calls;  // the steps of 0.1 seconds in which it is called
  };
  constexpr auto kEndless = SchedulerComponent::InvalidTimes;
  const Case cases[] = {{0.25f, 3, false, false, {3, 6, 9}},
                        {0.25f, 1, true, false, {1}},
                        {0.45f, 0, false, false, {5, 10}},
                        {0, kEndless, true, false, {1, 2, 3, 4, 5, 6, 7, 8, 9, 10}},
                        {0.35f, kEndless, true, false, {1, 5, 9}}};
  for (float speed : {1.0f, 0.0f})
    for (bool unscaled : {false, true})
      for (auto& c : cases) {
        std::vector<int> calls;
        // Made anew for each case and declared after calls, so it goes first and takes its timer
        // along before the list is gone.
        auto owner = MakeOwn<Living>();
        // Still 0 while the timer is set up. An immediate call is expected in step 1, so it has to
        // wait for the next frame.
        int step = 0;
        app.speed = speed;
        ClientEntry::Scheduler()->SchedulerTrigger(
            c.interval, *owner,
            [&](float seconds) {
              calls.push_back(step);
              // Holds for the immediate call too, although less time than that has passed.
              EXPECT_GE(seconds, c.interval);
            },
            c.times, c.immediately, unscaled);
        for (step = 1; step <= 10; ++step) app.Step(0.1);
        // With the game's speed at 0 only two kinds go on: timers on real time, and those with no
        // interval, which are called each frame. Of the rest, the immediate call is all that
        // comes.
        if (speed == 1 || unscaled || c.interval == 0)
          EXPECT_EQ(calls, c.calls) << c.interval;
        else  // game time stands still
          EXPECT_EQ(calls, c.immediately ? std::vector{1} : std::vector<int>{}) << c.interval;
      }
}

TEST_F(Framework, TimersMayStartAndEndOthersAndFail) {
  auto& timers = *ClientEntry::Scheduler();
  auto owner = MakeOwn<Living>();
  std::string calls;
  // Ended before its first frame, so no x is ever heard.
  SchedulerHandle ended = timers.SchedulerEveryFrame(0, *owner, [&](float) { calls += "x"; });
  timers.Unscheduler(ended);
  ended = timers.SchedulerTrigger(0.2f, *owner, [&](float) { calls += "y"; });
  timers.SchedulerFrame(
      *owner,
      [&](float) {
        calls += "a";
        // The lambda holds ended by reference and so ends the y timer, the last one put there,
        // before its 0.2 seconds are over.
        timers.Unscheduler(ended);
        // Begun during a frame, so it is called in the next one, even with nothing to wait for.
        timers.SchedulerFrame(*owner, [&](float) { calls += "b"; }, 0);
        // The exception is logged and must stop neither the other timers nor the one just begun.
        throw std::runtime_error("oops");
      },
      0);
  app.Step(0.1);
  EXPECT_EQ(calls, "a");
  app.Step(0.1);
  EXPECT_EQ(calls, "ab");
  EXPECT_TRUE(log.Find("oops"));
  timers.SchedulerEveryFrame(0, *owner, [&](float) {
    calls += "c";
    // The owner goes during the call itself. The timer has to survive that and end there: one c in
    // a whole second.
    owner.reset();
  });
  Play(1);
  EXPECT_EQ(calls, "abc");
}

TEST_F(Framework, LocksOpenByNameOrInTime) {
  auto& lock = *ClientEntry::GameLock();
  const Object& layer = *lock._lockLayer;
  EXPECT_FALSE(layer.ActiveInTree());
  lock.Lock("Mail");
  lock.Lock("Mail");
  lock.Lock("Shop");
  // Names are not counted: one Unlock opens what was locked twice under "Mail", and the layer
  // stays for "Shop" alone.
  lock.Unlock("Mail");
  EXPECT_TRUE(layer.ActiveInTree());
  lock.Unlock("Shop");
  EXPECT_FALSE(layer.ActiveInTree());

  std::string broken;
  engine::EventOf<DataBroken>().Add(app.Lifetime(), [&](auto& b) { broken += b.what; });
  auto owner = MakeOwn<Living>();
  int told = 0;
  app.speed = 0;  // the times are real ones
  // This lock has a time of its own and somebody to tell, so its end is not logged.
  lock.Lock("ControllerUIEmail", 3, *owner, [&] { ++told; });
  lock.Lock("uimain timeout");
  Play(3.5);
  EXPECT_EQ(told, 1);
  EXPECT_TRUE(layer.ActiveInTree());
  EXPECT_FALSE(log.Find("timeout"));
  // Now 10.5 seconds have passed, more than a lock without a time of its own may last. It opens by
  // itself and logs its name with " timeout" after it.
  Play(7);
  EXPECT_FALSE(layer.ActiveInTree());
  EXPECT_TRUE(log.Find("uimain timeout timeout"));
  EXPECT_EQ(broken, "");
  // For this name the end is also told as broken data, which did not happen for "uimain timeout".
  lock.Lock("ControllerUIMain");
  Play(10.5);
  EXPECT_EQ(broken, "ControllerUIMain timeout");
}

TEST_F(Framework, TheWaitingOverlayStandsAsLongAsSomebodyHoldsIt) {
  auto& wait = *App::State<engine::Scene>().interface().FindBelow<GameWaitLock>();
  // 0 when nothing is shown, 1 when the overlay blocks without a spinner, 2 with it.
  auto state = [&] { return wait.object().ActiveInTree() + wait.root->ActiveInTree(); };
  auto& server = Global<ServerConnection>();
  EXPECT_EQ(state(), 0);
  // The number is the seconds until the spinner: none after 0.8, there after a minute.
  auto first = std::make_optional<Overlay>(1), second = std::make_optional<Overlay>(1);
  Play(0.8);
  EXPECT_EQ(state(), 1);
  Play(60);
  EXPECT_EQ(state(), 2) << "with the spinner";
  first.reset();
  // A fight or a lost connection hides the overlay although it is still held. When that is over,
  // the wait for the spinner starts anew, so the state is 1 and not 2.
  for (bool* elsewhere : {&server.inFight, &server.disconnected}) {
    *elsewhere = true;
    Play(0.1);
    EXPECT_EQ(state(), 0);
    *elsewhere = false;
    Play(0.1);
    EXPECT_EQ(state(), 1);
  }
  second.reset();
  Play(0.1);
  EXPECT_EQ(state(), 0);
  // The spinner comes at once, and after five seconds the overlay goes although this object still
  // holds it.
  const Overlay limited(0, 5);
  Play(4);
  EXPECT_EQ(state(), 2);
  Play(2);
  EXPECT_EQ(state(), 0);
}

TEST_F(Framework, ChangedDataIsToldOnceForAll) {
  struct Purse {
    int coins = 0;
  };
  struct Bag {};
  SingleDataContainer<Purse> purse;
  SingleDataContainer<Bag> bag;
  std::vector<std::string> heard;
  DataChangeCalls calls;
  // Reads the purse when it is called, not when the change was made, so coins set after UpdateData
  // are heard. It would fail on an empty purse, so UpdateData(nullptr) must not lead here.
  calls.Add<Purse>([&] { heard.push_back("purse " + std::to_string(purse.GetData()->coins)); });
  calls.Add<Bag>([&] { heard.push_back("bag"); });
  auto frames = [&](int count) {
    while (count-- > 0) app.Step(0.02);
  };
  purse.UpdateData(nullptr);
  frames(7);  // nothing waits: these frames do not count
  purse.UpdateData(std::make_shared<Purse>());
  purse.GetData()->coins = 5;
  purse.Refresh();
  bag.UpdateData(std::make_shared<Bag>());
  // The changes gather for six frames from the first of them. The two of the purse then make one
  // call, followed by the bag's.
  frames(5);
  EXPECT_THAT(heard, ElementsAre());
  frames(1);
  EXPECT_THAT(heard, ElementsAre("purse 5", "bag"));
  frames(9);
  // Afterwards a change reaches nobody, so the count stays at two.
  calls.Clear();
  bag.Refresh();
  frames(9);
  EXPECT_EQ(heard.size(), 2u);
}

TEST_F(Framework, ConditionsAreWaitedForInGroups) {
  auto& conditions = *ClientEntry::AsynCondition();
  auto owner = MakeOwn<Living>(), other = MakeOwn<Living>();
  bool door = false, key = false;
  std::string calls;
  // Closes the group: all conditions added since the last call belong to this name, and have to
  // hold together. A timeout of 0 means no limit.
  auto wait = [&](char name, const Living& whose, float timeout) {
    conditions.EndCondition([&calls, name] { calls += name; }, whose, timeout);
  };
  conditions.AddCondition([&] { return door; });
  conditions.AddCondition([&] { return key; });
  wait('a', *owner, 0);
  conditions.AddCondition([] { return false; });
  wait('t', *owner, 2);
  conditions.AddCondition([] { return false; });
  wait('o', *other, 0);
  // A group without conditions counts as fulfilled and is called in the first frames.
  wait('n', *owner, 0);  // of nothing
  // A condition that throws counts as not fulfilled; f is never heard, and the groups beside it go
  // on.
  conditions.AddCondition([]() -> bool { throw std::runtime_error("not yet"); });
  wait('f', *owner, 0);
  conditions.AddCondition([] { return false; });
  wait('x', *other, 0);
  // Takes only the first of the two groups of other, so o is never heard and x stays.
  conditions.ForceClearCondition(*other);
  door = true;
  // The limit runs on real time: t is not there after 1.5 seconds, but is after 2.5.
  app.speed = 0;
  Play(1);
  EXPECT_EQ(calls, "n");
  key = true;
  Play(0.5);
  EXPECT_EQ(calls, "na");
  Play(1);
  EXPECT_EQ(calls, "nat");
  // A group whose owner goes is not dropped but called, which brings the x.
  other.reset();
  Play(1);
  EXPECT_EQ(calls, "natx");
}

TEST_F(Framework, NewsIsHeardUntilTheAnswerIsYes) {
  struct Coins {
    int count;
  };
  auto& callbacks = *ClientEntry::SimpleEventCallback();
  std::string heard;
  auto hear = [&](char name, bool once) {
    return callbacks.RegistCallback<Coins>(
        app.Lifetime(),
        [&heard, name](const Coins& coins) {
          heard += name;
          // True is the yes. It ends the callback only if that was registered with once.
          return coins.count == 3;
        },
        once);
  };
  hear('a', true);
  const int b = hear('b', false);
  // Both hear 1, 2 and 3. At 3 both say yes, which removes a but not b, so 4 reaches b alone: "ab"
  // three times and one more b.
  for (int i = 1; i <= 4; ++i) engine::Fire(Coins{i});
  app.Step(0.1);
  EXPECT_EQ(heard, "abababb");
  EXPECT_TRUE(callbacks.UnRegistCallback(b));
  // The number is used up by the first call, so a second one finds nothing.
  EXPECT_FALSE(callbacks.UnRegistCallback(b));
  engine::Fire(Coins{3});
  app.Step(0.1);
  EXPECT_EQ(heard, "abababb");
}

TEST_F(Framework, PoolsHandOutTheOldestAgain) {
  Object& sample = Object::New("Tip");
  Object& list = Object::New("List");
  auto pool = ClientEntry::GameObjectPool()->CreatePool(sample);
  EXPECT_FALSE(sample.Active());
  Object *a = &pool->Get(list), *b = &pool->Get(list), *c = &pool->Get(list);
  EXPECT_EQ(a->name, "Tip");
  EXPECT_EQ(list.children().size(), 3u);
  // A LifeRef ends when the object goes back to the pool; the Ref further down holds until the
  // object is really destroyed.
  const LifeRef<Object> life = a;
  // They go back in the order b, a, c, so b has waited longest and is handed out next.
  for (auto* tip : {b, a, c}) pool->Push(*tip);
  EXPECT_FALSE(life);
  EXPECT_TRUE(list.children().empty());
  EXPECT_EQ(&pool->Get(list), b);
  EXPECT_TRUE(b->ActiveInTree());
  const Ref<Object> oldest = a, newest = c;
  // Idle are a and c. One of them goes, and it has to be a, the one that has waited longer.
  pool->Free(1);
  EXPECT_FALSE(oldest);
  EXPECT_TRUE(newest);
  pool->Clear();
  EXPECT_TRUE(pool->IsClear());
  EXPECT_THROW(pool->Get(list), Missing);

  pool = ClientEntry::GameObjectPool()->CreatePool(sample);
  const Ref<Object> out = pool->Get(list), idle = pool->Get(list);
  pool->Push(*idle);
  // Only what lies idle goes with the pool; an object that is out belongs to its list and stays.
  pool = nullptr;
  app.Step(0.1);
  EXPECT_TRUE(out);
  EXPECT_FALSE(idle) << "they end with their pool";
}

TEST_F(Framework, WhatAPooledObjectStartedEndsWhenItGoesBack) {
  Object& sample = Object::New("Bell");
  sample.Add<Bell>();
  auto pool = ClientEntry::GameObjectPool()->CreatePool(sample);
  Object& list = Object::New("List");
  auto& bell = pool->Get(list).Get<Bell>();
  for (int life = 1; life <= 2; ++life) {
    // Due after one second, but the bell goes back after half of one, so it must ring neither in
    // the pool nor in its next life.
    bell.SchedulerTrigger(1, [&](float) { ++bell.rings; }, 1);
    Play(0.5);
    pool->Push(bell.object());
    Play(2);
    // This check also takes the bell out again, which the rest of the round and the next round
    // need.
    EXPECT_EQ(&pool->Get(list).Get<Bell>(), &bell);
    EXPECT_EQ(bell.rings, 0);
    bell.seconds = 0;
    Play(2.5);
    EXPECT_GE(bell.seconds, 2) << "its updates go on";
  }
}

TEST(Helpers, LetThroughAndKeepBits) {
  App app;
  IntervalTime time(0.25f);
  app.Step(1);
  // Not invalid means that enough time has passed, and the counting starts anew.
  EXPECT_FALSE(time.Invalid());
  app.Step(0.2);
  // A refusal does not start the counting anew: 0.2 and 0.1 seconds together pass the 0.25 at the
  // next question.
  EXPECT_TRUE(time.Invalid());
  app.Step(0.1);
  EXPECT_FALSE(time.Invalid());
  MaskCale mask;
  // Asking for 0 asks whether any bit is set at all, so an empty mask says no.
  EXPECT_FALSE(mask.GetInfo(0));
  mask.AddMask(0b0101);
  mask.DelMask(0b0001);
  // Deleting a bit that is not set changes nothing: 0101 without 0001 is 0100 and stays so.
  mask.DelMask(0b0010);
  EXPECT_EQ(mask.MaskValue(), 0b0100);
  EXPECT_TRUE(mask.GetInfo(0) && mask.GetInfo(0b0100) && !mask.GetInfo(0b0001));
}
