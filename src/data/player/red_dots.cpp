#include "data/player/red_dots.h"

#include "data/player/functions.h"

namespace {

constinit const RedDotRules* first_rules = nullptr;  // filled before main()

}  // namespace

RedDotRules::RedDotRules(std::initializer_list<RedDotRule> rows)
    : rows(rows), next(std::exchange(first_rules, this)) {}

void RedDotManage::InitRedDotDict() {
  rules_.clear();
  for (auto* file = first_rules; file; file = file->next)
    for (const RedDotRule& rule : file->rows)
      if (!rules_.emplace(rule.type, rule).second)
        LogError("two rules for the red dot " + engine::NameOf(rule.type));
  *ready_ = true;
}

bool RedDotManage::Evaluate(RedDotType type, int32_t argument) const {
  const auto found = rules_.find(type);
  if (!*ready_ || found == rules_.end()) return false;
  const RedDotRule& rule = found->second;
  bool holds = false;
  Guard("red dot", [&] {
    const bool open = rule.gate == RedDotRule::Function::None || Global<Functions>().FuncUnLock(rule.gate);
    holds = open && rule.holds(argument);
  });
  return holds;
}

bool RedDotManage::Check(RedDotType type, int32_t argument) {
  if (!in_pass_) return Evaluate(type, argument);
  if (const auto known = answers_.find({type, argument}); known != answers_.end()) return known->second;
  const bool holds = Evaluate(type, argument);
  answers_[{type, argument}] = holds;
  return holds;
}

bool RedDotManage::Check(std::span<const RedDotType> types, int32_t argument) {
  return std::ranges::any_of(types, [&](RedDotType type) { return Check(type, argument); });
}

void RedDotManage::UpdateRedHot(RedDotType type, int32_t argument) {
  RecheckAll(Types().set(size_t(type)), argument);
}

void RedDotManage::ChcekActive1S() {
  Types types;
  for (auto& [type, rule] : rules_) types.set(size_t(type));
  RecheckAll(types, kNoRedDotArgument);
}

void RedDotManage::RecheckAll(Types types, int32_t argument) {
  const bool nested = std::exchange(in_pass_, true);
  if (!nested) std::erase_if(items_, [](const Entry& entry) { return !entry.item; });
  for (size_t i = 0; i < items_.size(); ++i)  // by index: showing a dot may register another widget
    if (auto* item = items_[i].item.Get(); item && (items_[i].types & types).any()) item->Recheck(argument);
  in_pass_ = nested;
  answers_.clear();
}

void RedDotManage::RegisterRedDot(std::span<const RedDotType> types, RedDotView& item) {
  auto entry = std::ranges::find_if(items_, [&](const Entry& e) { return e.item.Get() == &item; });
  if (entry == items_.end()) entry = items_.insert(entry, {item, {}});
  for (RedDotType type : types) entry->types.set(size_t(type));
}

void RedDotManage::UnRegisterRedDot(RedDotView& item) {
  for (Entry& entry : items_)
    if (entry.item.Get() == &item) entry = {};
}
