/*
 * Logs how long a phase lasts, ends its work when it is left, and turns its finished steps into
 * percent for the loading bar. A phase calls SetFinalProgressNumber first and AddProgress after
 * each step.
 */
#include "app/logic_procedure.h"

#include "app/developer_panel.h"
#include "app/loading_view.h"
#include "engine/core/text.h"

namespace {

std::string Seconds(double time) { return engine::ToText(time, 2); }

}  // namespace

void LogicProcedureBase::OnEnter() {
  entered_ = Now().game;
  LogInfo("Procedure start:" + engine::ShortName(typeid(*this)) + " " + Seconds(entered_));
}
void LogicProcedureBase::OnLeave(bool isShutdown) {
  EndLife();
  if (isShutdown) return;
  LogInfo("Procedure :" + engine::ShortName(typeid(*this)) + " cost:" + Seconds(Now().game - entered_) + "/" +
          Seconds(Now().game));
}

void LogicProcedureBase::ChangeState(engine::ProcedureType to) {
  auto& debug = App::State<ProcedureDebugMemory::Switches>();
  // In the test mode the change leads to ProcedureDebugMemory, and the wanted phase is kept in
  // ToProcedure.
  if (debug.IsEnableTest) debug.ToProcedure = std::exchange(to, &typeid(ProcedureDebugMemory));
  App::State<engine::Procedures>().Change(to);
}

void LogicProcedureBase::SetFinalProgressNumber(int32_t final, int32_t count) {
  done_ = 0;
  count_ = count;
  final_ = final;
  start_ = ProcedureLoadingView::Instance()->GetProgress();
}
void LogicProcedureBase::AddProgress() {
  ++done_;
  // Multiplying before dividing keeps rounding from adding up: from 20 to 80 in 3 steps gives 40,
  // 60, 80. A count of 0 divides by 1.
  ProcedureLoadingView::Instance()->SetProgress(start_ + (final_ - start_) * done_ / std::max(count_, 1));
}
