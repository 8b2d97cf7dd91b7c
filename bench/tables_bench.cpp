// All tables with 200 rows each. The counter `load/split` compares loading them with only reading and
// splitting the same text.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/services/data_table.h"
#include "measure.h"
#include "tables/level_tables.h"
#include "tables/load.h"
#include "util/table.h"

using namespace engine;

namespace {

// Makes a cell that suits the column's type, calling itself for the parts of lists and maps. For
// row 3 a list of whole numbers becomes 204003;204004;204005.
std::string Cell(const Type& type, int row) {
  switch (type.kind) {
    case Type::kText:
      return "Text_" + std::to_string(row);
    case Type::kReal:
      return std::to_string(row) + ".25";
    case Type::kBool:
      return row % 2 ? "true" : "false";
    case Type::kList:
      return Cell(type.element(), row) + ";" + Cell(type.element(), row + 1) + ";" +
             Cell(type.element(), row + 2);
    case Type::kMap:
      // The two keys come from neighbouring rows so that they differ; the values may be equal.
      // Whole numbers in row 3 give 204003,204003;204004,204003.
      return Cell(type.key(), row) + "," + Cell(type.element(), row) + ";" + Cell(type.key(), row + 1) + "," +
             Cell(type.element(), row);
    default:
      return std::to_string(204000 + row);
  }
}

// The files in a folder of their own, so that reading them counts.
std::vector<std::string> WriteTables(const std::string& folder) {
  std::vector<std::string> files;
  for (auto& table : GameTables()) {
    std::string text;
    for (int row = 1; row <= 200; ++row) {
      // The leading tab leaves the first cell empty; the row's number follows as its id, then one
      // cell for each column.
      text += "\t" + std::to_string(row);
      for (auto& column : table.rows().row_class().columns()) text += "\t" + Cell(column.type(), row);
      text += "\r\n";
    }
    files.push_back(folder + "/" + table.name + ".txt");
    WriteFile(files.back(), text);
  }
  // In the order of GameTables(), which LoadTables relies on when it pairs files and tables by
  // index.
  return files;
}

void LoadTables(benchmark::State& state) {
  App app;
  // The process number keeps runs at the same time out of each other's folder.
  const std::string folder = std::filesystem::temp_directory_path() / ("tables" + std::to_string(getpid()));
  const auto files = WriteTables(folder);
  double split = 0, load = 0;
  for (auto _ : state) {
    // The baseline reads the files as the load below does, so reading weighs on both sides of the
    // ratio.
    split += Milliseconds([&] {
      for (auto& file : files) {
        const std::string text = ReadFile(file).value();
        for (auto line : Split(text, '\n')) benchmark::DoNotOptimize(Split(line, '\t'));
      }
    });
    double now = Milliseconds([&] {
      for (size_t i = 0; i < files.size(); ++i)
        if (!GameTables()[i].rows().Load(ReadFile(files[i]).value()).empty())
          state.SkipWithError("a table fails");
    });
    load += now;
    // Only the load is reported as the benchmark's time, converted from milliseconds to seconds.
    state.SetIterationTime(now / 1000);
  }
  std::filesystem::remove_all(folder);
  state.counters["load/split"] = load / split;
}
BENCHMARK(LoadTables)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(20);

// Measures the lookup alone: the table is filled once, before the loop, with rows that are empty
// but for their id.
void FindRow(benchmark::State& state) {
  App app;
  std::string text;
  for (int row = 1; row <= 200; ++row)
    text += "\t" + std::to_string(row) + std::string(FieldsOf<DRLevel>().size(), '\t') + "\n";
  App::State<TableOf<DRLevel>>().Load(text);
  int32_t id = 0;
  // Runs through the ids 1 to 200 and starts again: 199 gives 200, 200 gives 1. So every lookup
  // finds a row, and a different one from the last.
  for (auto _ : state) benchmark::DoNotOptimize(Utils::Table::Load<DRLevel>(id++ % 200 + 1).Get());
}
BENCHMARK(FindRow);

}  // namespace
