#pragma once
// Reads the configuration tables: one row by id, all rows, those that fulfil a condition, those of a group.
//
//   Row<DRLevel> level = Utils::Table::Load<DRLevel>(id);
//   if (level) Show(level->Name);  // without the check a missing row throws, with its id
//   for (const DRSkill& skill : Utils::Table::LoadAll<DRSkill>()) ...
//
// Rows are never changed and stay in place while the tables are loaded. Include the header of the row class.
#include <functional>
#include <map>
#include <span>
#include <unordered_map>
#include <vector>

#include "engine/services/data_table.h"

struct DRAward;

// Nullable reference to a table row; dereferencing a missing one throws. Pass it by value.
template <class T>
class Row {
 public:
  Row() = default;
  Row(const T* row, int32_t id = 0) : row_(row), id_(row ? 0 : id) {}
  explicit operator bool() const { return row_; }
  const T* Get() const { return row_; }  // may be null
  const T* operator->() const { return &**this; }
  const T& operator*() const {
    if (!row_) throw engine::Missing(engine::ShortName(typeid(T)) + " " + std::to_string(id_));
    return *row_;
  }
  bool operator==(const Row& o) const { return row_ == o.row_; }

 private:
  const T* row_ = nullptr;
  int32_t id_ = 0;  // the id that was not found
};

// Which version of the awards the player gets; the account says so once it is known.
struct AbTest {
  std::function<int32_t()> group;
  bool told = false;  // the use of the second version has been logged
};

namespace Utils::Table {

int32_t GetAbTest();  // the player's A/B group; 0 until it is known

const engine::DataTable& Awards();  // of the player's group

// The table that serves a row class at this moment.
template <class T>
const engine::DataTable& Of() {
  if constexpr (std::is_same_v<T, DRAward>)
    return Awards();
  else
    return engine::App::State<engine::TableOf<T>>();
}

template <class T>
Row<T> Load(int32_t id) {
  return {static_cast<const T*>(Of<T>().Find(id)), id};
}
template <class T>
Row<T> LoadNoError(int32_t id) {
  return Load<T>(id);
}
// All rows in the order of the file, without a copy.
template <class T>
std::span<const T> LoadAll() {
  auto& table = Of<T>();
  return {static_cast<const T*>(table.At(0)), table.size()};
}
// The first row that fulfils a condition.
template <class T, class F>
Row<T> FindItem(F fits) {
  for (const T& row : LoadAll<T>())
    if (fits(row)) return &row;
  return {};
}
template <class T, class F>
std::vector<const T*> FindItems(F fits) {
  std::vector<const T*> found;
  for (const T& row : LoadAll<T>())
    if (fits(row)) found.push_back(&row);
  return found;
}

// A cache derived from the tables (sums, indexes): T is constructed on first use and dropped when the tables
// are reloaded. Keep no reference to it, and store nothing in it that depends on the player.
template <class T>
T& Cached() {
  return engine::App::State<engine::TableCaches>().all.template Get<T>();
}

template <class T, class K>
struct Groups {
  struct Column {
    std::unordered_map<K, std::vector<const T*>> rows;
  };
  std::map<std::pair<const engine::DataTable*, size_t>, Column> columns;  // by table and place in the row
};
// The rows that have this value in a column, in the order of the file:
//   for (const DRRoleLv* level : Utils::Table::Group(&DRRoleLv::RankGroup, role->RoleLvGroup)) ...
template <class T, class K>
const std::vector<const T*>& Group(K T::* column, const std::type_identity_t<K>& value) {
  auto& columns = Cached<Groups<T, K>>().columns;
  auto [it, is_new] = columns.try_emplace({&Of<T>(), std::bit_cast<size_t>(column)});
  if (is_new)
    for (const T& row : LoadAll<T>()) it->second.rows[row.*column].push_back(&row);
  static const std::vector<const T*> none;
  auto found = it->second.rows.find(value);
  return found == it->second.rows.end() ? none : found->second;
}
// The first of them; null when there is none.
template <class T, class K>
Row<T> First(K T::* column, const std::type_identity_t<K>& value) {
  const auto& rows = Group(column, value);
  return rows.empty() ? nullptr : rows.front();
}

}  // namespace Utils::Table
