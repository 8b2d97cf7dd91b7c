/*
 * Runs a state machine over a fixed set of procedures. Start takes ownership, initialises all and
 * enters the first; Change leaves one and enters the next; End leaves the current one and destroys
 * all.
 */
#include "engine/services/procedures.h"

#include <utility>

namespace engine {

void Procedures::Start(std::vector<Own<Procedure>> all) {
  if (!all_.empty()) throw std::logic_error("procedures are started once");
  all_ = std::move(all);
  for (auto& p : all_) Guard("procedure OnInit", [&] { p->OnInit(); });
  const Procedure& first = *all_.front();
  Change(&typeid(first));
}

void Procedures::Change(ProcedureType to) {
  Procedure* next = nullptr;
  for (auto& own : all_) {
    Procedure& p = *own;
    // Compares the object's exact type, so naming a base class finds nothing.
    if (to && typeid(p) == *to) next = &p;
  }
  if (!next) throw Missing(to ? "procedure " + ShortName(*to) : "a procedure to change to");
  next_.push_back(next);
  // Reached when a hook itself calls Change. The loop of the outer call takes the queued procedure
  // once that hook has returned, so OnEnter ends before the same procedure's OnLeave begins.
  if (changing_) return;
  changing_ = true;
  while (!next_.empty()) {
    if (current_) Guard("procedure OnLeave", [&] { current_->OnLeave(false); });
    current_ = next_.front();
    next_.pop_front();
    Guard("procedure OnEnter", [&] { current_->OnEnter(); });
  }
  changing_ = false;
}

void Procedures::Update() {
  if (current_) Guard("procedure OnUpdate", [&] { current_->OnUpdate(); });
}

void Procedures::End() {
  changing_ = true;  // nothing is entered any more
  if (current_) Guard("procedure OnLeave", [&] { current_->OnLeave(true); });
  current_ = nullptr;
  for (auto& p : all_) Guard("procedure OnDestroy", [&] { p->OnDestroy(); });
  all_.clear();
}

}  // namespace engine
