#pragma once
// Searches by value in vectors, arrays and the repeated fields of messages:
//
//   Contains(info.get_rewards(), box.Id)
//   Contains(prizes, cell, &Prize::cell)               // compares a member
//   FindIn(kDungeons, type, &Dungeon::type)            // a pointer to the element, or null
//   FindOrAdd(*list.mutable_mails(), uid, &mail::uid)  // for repeated fields: adds an empty one when missing
#include <algorithm>
#include <functional>

template <class List, class Value, class Key = std::identity>
bool Contains(const List& list, const Value& value, Key key = {}) {
  return std::ranges::find(list, value, key) != std::ranges::end(list);
}

template <class List, class Value, class Key>
auto* FindIn(List& list, const Value& value, Key key) {
  const auto found = std::ranges::find(list, value, key);
  return found == std::ranges::end(list) ? nullptr : &*found;
}

template <class List, class Value, class Key>
auto& FindOrAdd(List& list, const Value& value, Key key) {
  auto* const found = FindIn(list, value, key);
  return found ? *found : *list.Add();
}
