#pragma once
// Helpers for lists without duplicates.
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

}  // namespace Utils::Collections
