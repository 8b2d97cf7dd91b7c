/*
 * Turns tab-separated text into rows of a class known at run time and swaps them into the table.
 * Read splits the text into lines and cells and hands each column to ReadCell, which picks a
 * parser by the kind of the field and calls itself for the parts of lists and maps. A value that
 * does not parse is reported by returning false, while a fault that costs the whole row travels as
 * an exception and is caught once per row. Read fills a separate Rows, so the table's own rows
 * stay untouched until Replace.
 */
#include "engine/services/data_table.h"

#include <algorithm>
#include <cmath>
#include <cstring>

#include "engine/core/text.h"

namespace engine {
namespace {

// Calls f for every piece of a text; an empty text is one empty piece.
template <class F>
void EachPiece(std::string_view text, char by, F f) {
  // After the last piece `end` is npos and the loop stops. A separator at the very end yields one
  // more, empty piece: "a;b;" gives "a", "b" and "".
  for (size_t start = 0, end = 0; end != text.npos; start = end + 1) {
    end = text.find(by, start);
    f(text.substr(start, end == text.npos ? end : end - start));
  }
}

template <class T>
bool ReadNumber(std::string_view cell, void* to) {
  T value = 0;
  bool fine = Parse(cell, value);
  // NaN and infinity count as unreadable. A NaN does not even equal itself, so SameKey could not
  // notice it twice in a map.
  if constexpr (std::is_floating_point_v<T>) fine = fine && std::isfinite(value);
  *static_cast<T*>(to) = fine ? value : 0;
  return fine;
}

// Besides the two words, numbers are accepted: 0.5 is true and 0 is false. A cell that is neither
// sets false and returns false.
bool ReadBool(std::string_view cell, bool& to) {
  cell = Trim(cell);
  to = EqualNoCase(cell, "true");
  if (to || EqualNoCase(cell, "false")) return true;
  float number = 0;
  bool fine = ReadNumber<float>(cell, &number);
  to = std::abs(double(number)) > 0.000001;
  return fine;
}

// Texts are compared by content, since the bytes of two std::string objects can differ when their
// texts match. Reals go by value, so 0 and -0 are one key.
bool SameKey(const Type& type, const void* a, const void* b) {
  if (type.kind == Type::kText)
    return *static_cast<const std::string*>(a) == *static_cast<const std::string*>(b);
  return type.kind == Type::kReal ? GetReal(type, a) == GetReal(type, b) : !std::memcmp(a, b, type.size);
}

// Each entry is parsed straight into a new last slot, and `size` counts those accepted so far.
// With whole numbers, "1,5;2,x;3,7" leaves the keys 1 and 3 and returns false. The caller must
// have emptied the map.
bool ReadMap(const Type& type, void* to, std::string_view cell) {
  bool fine = true;
  size_t size = 0;
  EachPiece(cell, ';', [&](std::string_view entry) {
    size_t comma = entry.find(',');
    type.resize(to, size + 1);
    bool reads = comma != entry.npos && entry.find(',', comma + 1) == entry.npos &&
                 ReadCell(type.key(), type.key_at(to, size), entry.substr(0, comma)) &&
                 ReadCell(type.element(), type.at(to, size), entry.substr(comma + 1));
    if (!reads) {
      type.resize(to, size);
      // An empty entry is forgiven once another has been accepted, so "1,5;" is fine while ";1,5"
      // returns false.
      fine &= entry.empty() && size > 0;  // a ';' at the end does no harm
      return;
    }
    // Runs after both halves have parsed: "1,5;1,x" merely drops the second entry, while "1,5;1,6"
    // throws.
    for (size_t i = 0; i < size; ++i)
      if (SameKey(type.key(), type.key_at(to, i), type.key_at(to, size)))
        throw std::runtime_error("the key " + std::string(entry.substr(0, comma)) + " is there twice");
    ++size;
  });
  return fine;
}

}  // namespace

bool ReadCell(const Type& type, void* to, std::string_view cell) {
  switch (type.kind) {
    case Type::kBool:
      return ReadBool(cell, *static_cast<bool*>(to));
    case Type::kInt:
      return type.size == 8 ? ReadNumber<int64_t>(cell, to) : ReadNumber<int32_t>(cell, to);
    case Type::kUnsigned:
      return type.size == 8 ? ReadNumber<uint64_t>(cell, to) : ReadNumber<uint32_t>(cell, to);
    case Type::kReal:
      return type.size == 8 ? ReadNumber<double>(cell, to) : ReadNumber<float>(cell, to);
    case Type::kText:
      *static_cast<std::string*>(to) = cell;
      return true;
    case Type::kList: {
      // The slot may still hold what a rejected row left there, so old elements must go first.
      type.resize(to, 0);
      if (cell.empty()) return true;
      // Each ';' adds an element, and a bad one keeps its place: "4;x;6" becomes 4, 0, 6. A ';' at
      // the end adds one too, unlike in a map.
      type.resize(to, size_t(std::count(cell.begin(), cell.end(), ';')) + 1);
      bool fine = true;
      size_t i = 0;
      EachPiece(cell, ';',
                [&](std::string_view piece) { fine &= ReadCell(type.element(), type.at(to, i++), piece); });
      return fine;
    }
    case Type::kMap:
      type.resize(to, 0);
      return cell.empty() || ReadMap(type, to, cell);
    default:
      ReadText(type, to, cell);
      return true;
  }
}

std::string DataTable::Load(std::string_view text, std::vector<TableProblem>* notes) {
  Rows rows;
  std::string failure = Read(text, rows, notes);
  Replace(std::move(rows));
  return failure;
}
std::string DataTable::LoadWhole(std::string_view text) {
  Rows rows;
  std::string failure = Read(text, rows, nullptr);
  if (failure.empty()) Replace(std::move(rows));
  return failure;
}
// Moving the Rows leaves the memory block where it is, so the pointers in `by_id` remain right.
// The former block stays in `old_` as long as the table lives, hence each reload adds to the
// memory in use.
void DataTable::Replace(Rows rows) {
  if (rows_.memory) old_.push_back(std::move(rows_.memory));
  rows_ = std::move(rows);
  // Comes after the swap, so that a cache built from now on reads the new rows.
  App::State<TableCaches>().all.Clear();
}

std::string DataTable::Read(std::string_view text, Rows& rows, std::vector<TableProblem>* notes) const {
  struct Line {
    int32_t number;
    std::string_view text;
  };
  std::vector<Line> lines;
  constexpr std::string_view kByteOrderMark = "\xEF\xBB\xBF";  // some editors begin a text with it
  if (text.starts_with(kByteOrderMark)) text.remove_prefix(kByteOrderMark.size());
  int32_t number = 1;
  for (size_t start = 0; start < text.size(); ++number) {
    size_t end = std::min(text.find_first_of("\r\n", start), text.size());
    std::string_view line = text.substr(start, end - start);
    if (!line.empty() && line[0] != '#') lines.push_back({number, line});
    start = end + (text.substr(end, 2) == "\r\n" ? 2 : 1);
  }

  const auto& columns = class_.columns();
  // One block with room for all lines, since `by_id` keeps addresses into it and the rows must not
  // move.
  rows.memory = class_.make(lines.size());
  rows.by_id.reserve(lines.size());
  rows.lines.reserve(lines.size());
  std::vector<std::string_view> cells;
  std::string failure;
  for (auto& [line, row_text] : lines) {
    // The slot follows from the number of rows accepted so far. The next line writes over the slot
    // of a rejected one, which leaves no gaps and keeps At(i) in step with LineOf(i).
    void* row = static_cast<char*>(rows.memory.get()) + rows.lines.size() * class_.size;
    std::string_view column;
    auto note = [&](const std::string& what) {
      if (notes) notes->push_back({line, std::string(column), what});
    };
    try {
      cells.clear();
      EachPiece(row_text, '\t', [&](std::string_view cell) { cells.push_back(cell); });
      // The first cell is not read and the second is the id, so three columns need five cells.
      // Further cells are ignored.
      if (cells.size() < columns.size() + 2)
        throw std::runtime_error("has " + std::to_string(cells.size()) + " cells and needs " +
                                 std::to_string(columns.size() + 2));
      int32_t& id = class_.id(row);
      if (!ReadNumber<int32_t>(cells[1], &id))  // as 0 it would be found by who looks up "none"
        throw std::runtime_error("'" + std::string(cells[1]) + "' is no id");
      for (size_t i = 0; i < columns.size(); ++i) {
        std::string_view cell = cells[i + 2];
        const Type& type = columns[i].type();
        column = columns[i].name;
        // A bad cell costs a note, not the row. An empty one that does not parse gets no note.
        if (!ReadCell(type, columns[i].In(row), cell) && !cell.empty())
          note("'" + std::string(cell) + "' does not read");
      }
      column = {};
      // emplace keeps the earlier row when the id is taken, so the first one wins.
      if (!rows.by_id.emplace(id, row).second)
        throw std::runtime_error("has the id " + std::to_string(id) + " of a row above");
      // Claims the slot, so it must come after all that can reject the row.
      rows.lines.push_back(line);
    } catch (const std::exception& e) {
      note(e.what());
      if (failure.empty())
        failure = "line " + std::to_string(line) + " " + std::string(column) + (column.empty() ? "" : ": ") +
                  e.what();
      if (!notes) break;
    }
  }
  return failure;
}

}  // namespace engine
