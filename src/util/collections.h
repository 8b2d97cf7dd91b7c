#pragma once
// Small helpers for lists and for maps of attribute values.
#include <algorithm>
#include <type_traits>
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
