#pragma once
// Rows that lead to one another by their column Next, such as tasks and the steps of a lesson.
#include "util/contains.h"
#include "util/table.h"

namespace Utils::Table {

// The row with this id and those that follow it. A loop in the table ends the list.
template <class T>
std::vector<const T*> ChainFrom(int32_t id) {
  std::vector<const T*> chain;
  for (auto row = Load<T>(id); row && !Contains(chain, row.Get()); row = Load<T>(row->Next))
    chain.push_back(row.Get());
  return chain;
}

}  // namespace Utils::Table
