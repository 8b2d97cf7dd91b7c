#pragma once
// A logged-in player on a device that outlasts the run, for tests of what he owns. A test calls Start() after
// naming the table rows that it needs beyond the game's own.
#include "app/player_helpers.h"
#include "data/heroes/heroes.h"
#include "engine/core/text.h"
#include "framework/constants.h"
#include "inventory.pb.h"

struct GrowthRun : testing::Test {
  static constexpr int64_t kStart = kMidnight + 3600;
  static constexpr int32_t kGold = Const::GoldID;

  DataFolder device;
  // Table → rows such as "Id=1 Quality=2"; other cells are blank. A row replaces the game's own of that id.
  std::map<std::string, StringList> extra_rows;
  std::optional<PlayerRun> run;

  // Also restarts the game.
  void Start(int64_t at = kStart) {
    run.emplace(device.path, at);
    LoadAllTables();
    for (const auto& [table, rows] : extra_rows) ASSERT_TRUE(LoadTable(table, TableWith(table, rows)));
    LoadDictionaries();
    ClientEntry::LogicSound()->OnDataTableLoaded();
    run->Login();
  }

  static int32_t Attack() { return Global<Heroes>().heroModel->Atk(); }

  // Returns the name of the server's error, or "" when it accepts the call.
  static std::string Refusal(const std::string& id, const std::string& payload) {
    return RefusalOf({id, payload});
  }

 private:
  static std::string TableWith(const std::string& table, const StringList& rows) {
    const std::string file = engine::ReadFile(engine::ContentPath("Index/Tables/" + table + ".txt")).value();
    const auto lines = engine::Split(file, '\n');
    const auto names = engine::Split(lines[1], '\t');
    const auto kinds = engine::Split(lines[2], '\t');
    const TextMap blanks{{"int", "0"}, {"number", "0"}, {"yes/no", "false"}};
    std::string text;
    for (const std::string_view line : lines) {
      const auto cells = engine::Split(line, '\t');
      const auto replaces = [&](const std::string& row) {
        return (row + " ").starts_with("Id=" + std::string(cells[1]) + " ");
      };
      if (cells.size() > 1 && std::ranges::any_of(rows, replaces)) continue;
      if (!line.empty()) text += std::string(line) + "\n";
    }
    for (const std::string& row : rows) {
      TextMap cells;
      for (auto cell : engine::Split(row, ' '))
        cells.Set(std::string(engine::Split(cell, '=')[0]), std::string(engine::Split(cell, '=')[1]));
      for (size_t i = 1; i < names.size(); ++i)
        text += "\t" + cells.Get(std::string(names[i]), blanks.Get(std::string(kinds[i])));
      text += "\n";
    }
    return text;
  }
};
