#pragma once
// Texts in cells that consist of parts, such as (1001,50) or 204001_30. A described struct names the parts:
//
//   for (const SpawnEntry& entry : ReadParts<SpawnEntry>(*wave, &DRWaves::NormalEnemyGroup)) ...
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/text.h"
#include "tables/game_data_row_base.h"

// How the parts are written.
struct PartForm {
  char by = ',';          // stands between the parts
  bool brackets = false;  // the first and the last character do not count
  uint8_t least = 0;      // so many are needed, the others keep their defaults; 0: all are needed
  uint8_t tail = 0;       // the others count only when there are so many parts in all
  bool keep = false;      // a text that does not read stays as defaults, because its place in the list counts
};

// Contents that many tables have.
struct ItemCount {
  int32_t Item = 0, Count = 0;
  static constexpr PartForm kForm{.by = '_'};
  DESCRIBE(Item, Count)
};
struct WeightedItem {
  int32_t Item = 0, Count = 0, Weight = 0;
  static constexpr PartForm kForm{};
  DESCRIBE(Item, Count, Weight)
};

// Reads one text into a record, or into a list that takes every part. False: it does not read.
bool ReadPart(const engine::Type& type, void* to, std::string_view text, const PartForm& form);
void ReportPart(const std::type_info& row, int32_t id, const engine::Field* column, std::string_view text);

// The texts of a column in order. What does not read is left out and reported with its table, row and column.
// From a map (key → text) comes a map.
template <class P, class R, class C>
auto ReadParts(const R& row, C R::* column, const PartForm& form = P::kForm) {
  auto read = [&](std::string_view text, P& part) {
    if (ReadPart(engine::TypeOf<P>(), &part, text, form)) return true;
    const engine::Field* named = nullptr;
    for (auto& field : engine::FieldsOf<R>())
      if (field.In(&row) == &(row.*column)) named = &field;
    ReportPart(typeid(R), row.Id, named, text);
    return form.keep;
  };
  if constexpr (engine::kIsMap<C>) {
    engine::OrderedMap<typename C::Entry::first_type, P> parts;
    for (auto& [key, text] : row.*column)
      if (P part; read(text, part)) parts.Set(key, part);
    return parts;
  } else {
    std::vector<P> parts;
    auto add = [&](std::string_view text) {
      if (P part; read(text, part)) parts.push_back(std::move(part));
    };
    if constexpr (std::is_same_v<C, std::string>) {
      if (!(row.*column).empty())
        for (std::string_view text : engine::Split(row.*column, ';')) add(text);
    } else {
      for (const std::string& text : row.*column) add(text);
    }
    return parts;
  }
}
