#include "localserver/growth.h"

#include "localserver/wallet.h"
#include "protocol/flat_json.h"

namespace localserver {
namespace {

constexpr int32_t kMostPiecesPerGrant = 1000;

bool CanPay(CallContext& call, const IntMap& price) {
  return std::ranges::all_of(price, [&](const auto& cost) { return Owned(call, cost.first) >= cost.second; });
}

// The index of the lowest level whose next step can be paid on top of `total`.
std::optional<size_t> LowestAffordable(CallContext& call, const IntList& levels, const StepPrice& price,
                                       const IntMap& total) {
  std::optional<size_t> lowest;
  for (size_t i = 0; i < levels.size(); ++i) {
    auto with_step = price(i, levels[i]);
    if (!with_step || (lowest && levels[*lowest] <= levels[i])) continue;
    AddGoods(*with_step, total);
    if (CanPay(call, *with_step)) lowest = i;
  }
  return lowest;
}

}  // namespace

void PayStep(CallContext& call, const std::optional<IntMap>& price, const std::string& reason) {
  Require(price.has_value(), errors::TimesMaxLimit);
  IntMap costs;
  for (const auto& [id, count] : *price)
    if (count != 0) costs.Set(id, count);
  Spend(call, costs, reason);
}

int32_t RaiseLevels(CallContext& call, IntList& levels, const StepPrice& price, bool repeat,
                    const std::string& reason) {
  Require(!levels.empty());
  IntMap total;
  int32_t steps = 0;
  auto raise = [&](size_t i) {
    const auto step = price(i, levels[i]++);
    Require(step.has_value(), errors::TimesMaxLimit);
    AddGoods(total, *step);
    ++steps;
  };
  if (repeat) {
    while (const auto lowest = LowestAffordable(call, levels, price, total)) raise(*lowest);
    // Nothing is affordable: trying the lowest step gives the refusal that says why.
    if (steps == 0) raise(size_t(std::ranges::min_element(levels) - levels.begin()));
  } else {
    for (size_t i = 0; i < levels.size(); ++i) raise(i);
  }
  PayStep(call, total, reason);
  return steps;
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
