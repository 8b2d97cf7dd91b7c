#pragma once
// Tables of rows that are read from tab-separated text and found by id. The columns of a row are the fields
// that its class describes, in their order; rows stay where they are until the table is loaded anew.
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/app.h"
#include "engine/core/describe.h"

namespace engine {

// What the reader needs to know of a class of rows: a described record with a member `Id`.
struct RowClass {
  const std::type_info& type;
  const std::vector<Field>& (*columns)();
  size_t size;
  std::shared_ptr<void> (*make)(size_t count);
  int32_t& (*id)(void* row);
};
template <class T>
inline constexpr RowClass kRowClass{
    typeid(T), &FieldsOf<T>, sizeof(T),
    [](size_t n) -> std::shared_ptr<void> { return std::shared_ptr<T[]>(new T[n]); },
    [](void* row) -> int32_t& { return static_cast<T*>(row)->Id; }};

// Something in a table's text that deserves a look. Without a column it concerns the whole row.
struct TableProblem {
  int32_t line;
  std::string column, what;
};

class DataTable {
 public:
  explicit DataTable(const RowClass& rows) : class_(rows) {}
  DataTable(const DataTable&) = delete;

  // Reads a text in place of the present rows. A row with too few cells, a map with a key twice and an id
  // that is already there end the reading: the rows above stay, and the answer says what was wrong (empty:
  // nothing). Cells that do not read count as 0 and are only noted.
  // Whoever takes notes gets those of all rows: reading goes on then, without the bad ones.
  std::string Load(std::string_view text, std::vector<TableProblem>* notes = nullptr);
  // The same, but a text that fails anywhere changes nothing.
  std::string LoadWhole(std::string_view text);

  const void* Find(int32_t id) const {  // may be empty
    auto it = rows_.by_id.find(id);
    return it == rows_.by_id.end() ? nullptr : it->second;
  }
  size_t size() const { return rows_.by_id.size(); }
  const void* At(size_t index) const { return static_cast<char*>(rows_.memory.get()) + index * class_.size; }
  int32_t LineOf(size_t index) const { return rows_.lines.at(index); }  // in its text
  const RowClass& row_class() const { return class_; }

 private:
  struct Rows {
    std::shared_ptr<void> memory;
    std::unordered_map<int32_t, const void*> by_id;
    std::vector<int32_t> lines;
  };
  std::string Read(std::string_view text, Rows& rows, std::vector<TableProblem>* notes) const;
  void Replace(Rows rows);

  const RowClass& class_;
  Rows rows_;
  std::vector<std::shared_ptr<void>> old_;  // kept for those who still hold a row of an earlier load
};

// The one table of a class of rows, reached through App::State; empty until it is loaded.
template <class T>
struct TableOf : DataTable {
  TableOf() : DataTable(kRowClass<T>) {}
};

// What was worked out from rows: sums, indexes, groups. Dropped when any table is loaded anew.
struct TableCaches {
  Features all{"tables"};
};

// Reads one cell. False: it holds something that does not read, which then counts as 0 or, in a map, is left
// out. Throws when a map names a key twice.
bool ReadCell(const Type& type, void* to, std::string_view cell);

}  // namespace engine
