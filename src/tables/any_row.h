#pragma once
// A row of any class, for code that asks for columns by name, such as the loader of pictures that tables
// name:
//   LoadSprite(*item, "Icon", ...) takes an AnyRow.
#include <optional>
#include <string>

#include "tables/game_data_row_base.h"

class AnyRow {
 public:
  template <class T>
    requires std::is_base_of_v<GameDataRowBase, T>
  AnyRow(const T& row) : type_(&engine::TypeOf<T>()), row_(&row) {}

  std::string Class() const { return engine::ShortName(type_->id); }  // "DRItem"
  // What stands in a column, whole numbers in decimal; nothing when there is no such column.
  std::optional<std::string> Text(std::string_view column) const {
    for (auto& field : type_->fields())
      if (field.name == column) return engine::WriteText(field.type(), field.In(row_));
    return {};
  }

 private:
  const engine::Type* type_;
  const void* row_;
};
