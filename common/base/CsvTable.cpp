#include "common/base/CsvTable.h"

#include <algorithm>

#include "platform/core/Errors.h"
#include "platform/core/File.h"
#include "platform/core/Text.h"

namespace {

std::vector<std::string> SplitLine(std::string_view line) {
  std::vector<std::string> cells(1);
  bool quoted = false;
  for (size_t i = 0; i < line.size(); ++i) {
    if (line[i] == '"') {
      if (quoted && line.substr(i + 1).starts_with('"'))
        cells.back() += line[++i];
      else
        quoted = !quoted;
    } else if (line[i] == ',' && !quoted) {
      cells.emplace_back();
    } else {
      cells.back() += line[i];
    }
  }
  return cells;
}

}  // namespace

CsvTable CsvTable::Read(const std::string& path) {
  return Parse(ReadTextFile(path), path);
}

CsvTable CsvTable::Parse(std::string_view text, std::string name) {
  CsvTable table;
  table.name_ = std::move(name);
  int number = 0;
  for (const std::string& line : Split(text, '\n')) {
    ++number;
    if (line.empty() || line.front() == '#') continue;
    std::vector<std::string> cells = SplitLine(line);
    if (table.columns_.empty()) {
      table.columns_ = std::move(cells);
      continue;
    }
    table.rows_.push_back({number, std::move(cells)});
    if (table.rows_.back().cells.size() != table.columns_.size())
      table[table.rows_.size() - 1].Fail(Format("%d columns are needed", table.columns_.size()));
  }
  return table;
}

const std::string& CsvTable::Row::Get(std::string_view column) const {
  static const std::string none;
  const auto found = std::ranges::find(table_->columns_, column);
  return found == table_->columns_.end() ? none : Get(static_cast<size_t>(found - table_->columns_.begin()));
}

double CsvTable::Row::GetNumber(std::string_view column, double missing) const {
  const std::string& cell = Get(column);
  if (cell.empty()) return missing;
  double value = 0;
  if (!ParseNumber(cell, value)) Fail(Format("\"%s\" is no number", cell));
  return value;
}

void CsvTable::Row::Fail(std::string_view reason) const {
  throw SuiteError(Format("%s, line %d: %s", table_->name_, table_->rows_[index_].number, reason));
}
