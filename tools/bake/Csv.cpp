/*
 * Splits comma-separated text into cells in one pass over the characters. The first row that is
 * neither blank nor a remark becomes the column names. Later rows are padded to that width, so an
 * index found by name, unless it is -1, fits the cells of any row.
 */
#include "Csv.h"

#include <algorithm>
#include <stdexcept>

#include "Bake.h"

Csv Csv::Read(const std::filesystem::path& file) {
  const std::string text = ReadText(file);
  Csv csv;
  int line = 1;
  std::size_t at = text.starts_with("\xEF\xBB\xBF") ? 3 : 0;
  while (at < text.size()) {
    if (text[at] == '#' || text[at] == '\n' || text[at] == '\r') {
      // Without a final newline, find gives npos, and the minimum turns that into the end of the
      // text.
      at = std::min(text.find('\n', at), text.size() - 1) + 1;
      ++line;
      continue;
    }
    // Keeps the line where the row starts, since a quoted cell may run over several lines.
    Row row{line, {""}};
    bool quoted = false;
    for (; at < text.size(); ++at) {
      const char c = text[at];
      if (c == '\n') ++line;
      if (quoted) {
        if (c != '"') {
          row.cells.back() += c;
        } else if (at + 1 < text.size() && text[at + 1] == '"') {
          row.cells.back() += text[++at];
        } else {
          quoted = false;
        }
      } else if (c == '"' && row.cells.back().empty()) {
        quoted = true;
      } else if (c == ',') {
        row.cells.emplace_back();
      } else if (c == '\n') {
        ++at;
        break;
      } else if (c != '\r') {
        row.cells.back() += c;
      }
    }
    if (quoted)
      throw std::runtime_error(file.string() + ":" + std::to_string(row.line) +
                               ": quote left open");
    if (csv.columns.empty()) {
      csv.columns = row.cells;
      continue;
    }
    if (row.cells.size() > csv.columns.size())
      throw std::runtime_error(file.string() + ":" + std::to_string(row.line) + ": too many cells");
    row.cells.resize(csv.columns.size());
    csv.rows.push_back(std::move(row));
  }
  return csv;
}

int Csv::Column(const std::string& name) const {
  const auto found = std::find(columns.begin(), columns.end(), name);
  return found == columns.end() ? -1 : static_cast<int>(found - columns.begin());
}
