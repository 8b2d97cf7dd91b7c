#pragma once
// Whether a list has a value, for vectors, arrays and the repeated fields of messages:
//
//   Contains(info.get_rewards(), box.Id)
//   Contains(prizes, cell, &Prize::cell)  // compares a member
#include <algorithm>
#include <functional>

template <class List, class Value, class Key = std::identity>
bool Contains(const List& list, const Value& value, Key key = {}) {
  return std::ranges::find(list, value, key) != std::ranges::end(list);
}
