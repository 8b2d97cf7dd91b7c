/*
 * Turns the text of one cell into a list or a described struct, and logs texts that do not read,
 * once each.
 */
#include "tables/parts.h"

#include <set>

#include "engine/core/app.h"
#include "engine/services/data_table.h"

bool ReadPart(const engine::Type& type, void* to, std::string_view text, const PartForm& form) {
  if (form.brackets) {
    // Without this check, size() - 2 would wrap around for a shorter text.
    if (text.size() < 2) return false;
    text = text.substr(1, text.size() - 2);
  }
  auto parts = engine::Split(text, form.by);
  if (type.kind == engine::Type::kList) {
    type.resize(to, parts.size());
    bool fine = true;
    for (size_t i = 0; i < parts.size(); ++i)
      fine &= engine::ReadCell(type.element(), type.at(to, i), parts[i]);
    return fine;
  }
  // Parts fill the fields by position, in the order of DESCRIBE.
  auto& fields = type.fields();
  if (parts.size() > fields.size() || parts.size() < (form.least ? form.least : fields.size())) return false;
  // Too few parts for the tail drop back to the needed ones: with least 2 and tail 4, the third of
  // three parts is ignored.
  if (parts.size() < form.tail) parts.resize(form.least);
  bool fine = true;
  for (size_t i = 0; i < parts.size(); ++i)
    fine &= engine::ReadCell(fields[i].type(), fields[i].In(to), parts[i]);
  return fine;
}

namespace {
// Drops and waves are read again and again; one line for each fault is enough.
struct Reported {
  std::set<std::string> lines;
};
}  // namespace

void ReportPart(const std::type_info& row, int32_t id, const engine::Field* column, std::string_view text) {
  std::string line = "table " + engine::ShortName(row).substr(2) + ", row " + std::to_string(id) + ", " +
                     (column ? std::string(column->name) : "?") + ": '" + std::string(text) +
                     "' does not read";
  // insert().second is true only for a line not yet in the set.
  if (engine::App::State<engine::TableCaches>().all.Get<Reported>().lines.insert(line).second)
    engine::LogError(line);
}
