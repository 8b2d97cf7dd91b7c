#pragma once
// What the game is doing as a whole: starting, loading, showing the main screen, fighting. One procedure is
// current at any time.
#include <deque>
#include <typeinfo>
#include <vector>

#include "engine/core/app.h"

namespace engine {

// Made once at the start and entered as often as needed.
class Procedure : public Living {
 public:
  virtual void OnInit() {}  // all procedures, before the first is entered
  virtual void OnEnter() {}
  virtual void OnUpdate() {}                     // every step while it is current, before all objects
  virtual void OnLeave(bool /*is_shutdown*/) {}  // true when the run ends
  virtual void OnDestroy() {}                    // all procedures, at the end of the run
};

using ProcedureType = const std::type_info*;  // &typeid(ProcedureMain); may be empty

class Procedures {
 public:
  // Names all procedures of the game; the first is entered.
  template <class First, class... Others>
  void Start() {
    Start([] {
      std::vector<Own<Procedure>> all;
      all.push_back(MakeOwn<First>());
      (all.push_back(MakeOwn<Others>()), ...);
      return all;
    }());
  }

  // Leaves the current one and enters the next within the call. Asked for while another change is going on,
  // it follows right after that one.
  void Change(ProcedureType to);
  template <class P>
  void Change() {
    Change(&typeid(P));
  }
  Procedure* Current() const { return current_; }  // empty before the start

  void Update();  // the engine's
  void End();

 private:
  void Start(std::vector<Own<Procedure>> all);
  std::vector<Own<Procedure>> all_;
  Procedure* current_ = nullptr;
  std::deque<Procedure*> next_;
  bool changing_ = false;
};

}  // namespace engine
