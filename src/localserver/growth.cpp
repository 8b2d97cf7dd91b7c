/*
 * Turns the raising of levels into one payment and gives handlers small guards for their input.
 * RaiseLevels works on a copy of the levels and adds up the price of its steps, PayStep hands the
 * sum to Spend, and after that the caller's list is changed. An exception on the way therefore
 * leaves that list as it was.
 */
#include "localserver/growth.h"

#include "localserver/wallet.h"
#include "protocol/flat_json.h"

namespace localserver {
namespace {

constexpr int32_t kMostPiecesPerGrant = 1000;

}  // namespace

void PayStep(CallContext& call, const std::optional<IntMap>& price, const std::string& reason) {
  Require(price.has_value(), errors::TimesMaxLimit);
  // Entries with a count of 0 are left out, so a price of nothing but zeros reaches Spend as an
  // empty map.
  IntMap costs;
  for (const auto& [id, count] : *price)
    if (count != 0) costs.Set(id, count);
  Spend(call, costs, reason);
}

int32_t RaiseLevels(CallContext& call, IntList& levels, const StepPrice& price, bool repeat,
                    const std::string& reason) {
  Require(!levels.empty());
  LevelPlan plan{.levels = levels};
  auto raise = [&](size_t i) {
    // The price is asked for the level before the step, because the increment yields the old
    // value: going from 3 to 4 costs price(i, 3).
    const auto step = price(i, plan.levels[i]++);
    Require(step.has_value(), errors::TimesMaxLimit);
    AddGoods(plan.price, *step);
    ++plan.steps;
  };
  if (repeat) {
    plan = PlanLevels(levels, price, [&](int32_t item) { return Owned(call, item); });
    // Nothing is affordable: trying the lowest step gives the refusal that says why.
    if (plan.steps == 0) raise(size_t(std::ranges::min_element(levels) - levels.begin()));
  } else {
    for (size_t i = 0; i < levels.size(); ++i) raise(i);
  }
  PayStep(call, plan.price, reason);
  levels = plan.levels;
  return plan.steps;
}

StringList ParseList(const std::string& json) {
  try {
    return ReadList(json);
  } catch (const std::exception&) {
    throw Refusal(errors::BadInput);
  }
}

void RequirePieceCount(int32_t count) { Require(count >= 0 && count <= kMostPiecesPerGrant); }

void PushWithReason(CallContext& call, proto::consts::GameNoticeCode code, const std::string& content,
                    const std::string& reason) {
  call.Push(code, engine::WriteRecord(TextMap{{"content", content}, {"sence", reason}}));
}

}  // namespace localserver
