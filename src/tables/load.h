#pragma once
// Fills the configuration tables from the files of the content folder or from texts of the content server.
#include <string>
#include <string_view>
#include <vector>

namespace engine {
class DataTable;
}

// A table of the game: its name, which is also that of its file, and its rows.
struct GameTable {
  std::string name;
  engine::DataTable& (*rows)();
};
const std::vector<GameTable>& GameTables();  // in the order in which they are loaded

// Loads one table. A text from the content server comes first; when it fails anywhere, or lacks the rows
// without which nobody can play, the packaged file is read instead. False, with a line in the log: the table
// is unknown, has no file, or ends at a bad row.
bool LoadTable(std::string_view name, std::string_view remote = {});
bool LoadAllTables();  // from the packaged files
