#pragma once
// The game's top-level state machine: starting, loading, the main screen, a battle. One procedure is current
// at any time.
#include <deque>
#include <typeinfo>
#include <vector>

#include "engine/core/app.h"

namespace engine {

// One state. Created once at the start and entered any number of times.
class Procedure : public Living {
 public:
  virtual void OnInit() {}  // all procedures, before the first is entered
  virtual void OnEnter() {}
  virtual void OnUpdate() {}                     // every step while it is current, before all objects
  virtual void OnLeave(bool /*is_shutdown*/) {}  // true when the run ends
  virtual void OnDestroy() {}                    // all procedures, at the end of the run
};

using ProcedureType = const std::type_info*;  // &typeid(ProcedureMain); may be null

class Procedures {
 public:
  // Creates all procedures of the game and enters the first.
  template <class First, class... Others>
  void Start() {
    Start([] {
      std::vector<Own<Procedure>> all;
      all.push_back(MakeOwn<First>());
      (all.push_back(MakeOwn<Others>()), ...);
      return all;
    }());
  }

  // Leaves the current procedure and enters the next at once. A call during another change is queued behind
  // it.
  void Change(ProcedureType to);
  template <class P>
  void Change() {
    Change(&typeid(P));
  }
  Procedure* Current() const { return current_; }  // null before the start

  void Update();  // called by the engine
  void End();

 private:
  void Start(std::vector<Own<Procedure>> all);
  std::vector<Own<Procedure>> all_;
  Procedure* current_ = nullptr;
  std::deque<Procedure*> next_;
  bool changing_ = false;
};

}  // namespace engine
