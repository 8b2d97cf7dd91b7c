#pragma once
// Data tables: rows parsed from tab-separated text and looked up by id. A row's columns are the fields that
// its class describes, in order. Pointers to rows stay valid for the whole run.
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

// A type-erased row class: a described record with a member `Id`.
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

// A warning about a table's text. Without a column it concerns the whole row.
struct TableProblem {
  int32_t line;
  std::string column, what;
};

class DataTable {
 public:
  explicit DataTable(const RowClass& rows) : class_(rows) {}
  DataTable(const DataTable&) = delete;

  // Parses a text and replaces the rows. Returns an error message, or "" on success. Too few cells, a
  // duplicate map key or a duplicate id stop the parsing, and the rows above are kept. Cells that do not
  // parse count as 0.
  // With `notes`, bad rows are skipped instead, and all problems are collected there.
  std::string Load(std::string_view text, std::vector<TableProblem>* notes = nullptr);
  // The same, but a text that fails anywhere changes nothing.
  std::string LoadWhole(std::string_view text);

  const void* Find(int32_t id) const {  // null when absent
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

// Caches derived from rows: sums, indexes, groups. Cleared when any table is reloaded.
struct TableCaches {
  Singletons all{"tables"};
};

// Parses one cell. Returns false if something in it is invalid, which then counts as 0 or, in a map, is left
// out. Throws on a duplicate map key.
bool ReadCell(const Type& type, void* to, std::string_view cell);

}  // namespace engine
