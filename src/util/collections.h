#pragma once
// Small helpers for vectors.
#include <algorithm>
#include <functional>
#include <map>
#include <type_traits>
#include <utility>
#include <vector>

namespace Utils::Collections {

// Returns false if the element is already there.
template <class T>
bool ListAdd(std::vector<T>& list, const std::type_identity_t<T>& item) {
  if (std::find(list.begin(), list.end(), item) != list.end()) return false;
  list.push_back(item);
  return true;
}
template <class T>
void ListRemove(std::vector<T>& list, const std::type_identity_t<T>& item) {
  if (auto found = std::find(list.begin(), list.end(), item); found != list.end()) list.erase(found);
}

// Sorts by ascending key, a member or a function; equal ones keep their order. std::stable_sort cannot be
// used: this standard library's version raises a deprecation warning, and warnings are errors.
template <class T, class Key>
void StableSort(std::vector<T>& list, Key key) {
  std::multimap<std::decay_t<std::invoke_result_t<Key, const T&>>, T> ordered;
  for (T& item : list) {
    auto place = std::invoke(key, std::as_const(item));
    ordered.emplace(std::move(place), std::move(item));
  }
  list.clear();
  for (auto& [place, item] : ordered) list.push_back(std::move(item));
}

// ---- Unused: nothing in the game calls these

// Removes and returns the first element, or a default value for an empty list.
template <class T>
T ListPop(std::vector<T>& list) {
  if (list.empty()) return T();
  T first = std::move(list.front());
  list.erase(list.begin());
  return first;
}
template <class T>
void ListRemoveNull(std::vector<T>& list) {
  std::erase_if(list, [](const T& item) { return !item; });
}

// These two change only keys that the map already has. A sum stops at 0.
template <class Map>
void SetMapData(Map& map, int32_t type, float value) {
  if (auto* stored = map.Find(type)) *stored = value;
}
template <class Map>
void UpdateMapData(Map& map, int32_t type, float add) {
  if (auto* stored = map.Find(type)) *stored = std::max(0.0f, *stored + add);
}

}  // namespace Utils::Collections
