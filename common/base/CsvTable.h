#pragma once
// Tables of comma-separated values whose first line names the columns. Lines that begin with '#' are comments, texts
// with commas stand in double quotes.
#include <string>
#include <string_view>
#include <vector>

class CsvTable {
 public:
  static CsvTable Read(const std::string& path);
  static CsvTable Parse(std::string_view text, std::string name);

  class Row {
   public:
    Row(const CsvTable& table, size_t index) : table_(&table), index_(index) {}
    // Empty where the table lacks the column.
    const std::string& Get(std::string_view column) const;
    const std::string& Get(size_t column) const { return table_->rows_[index_].cells[column]; }
    // Throws with file and line when the cell is no number; an empty one gives `missing`.
    double GetNumber(std::string_view column, double missing = 0) const;
    [[noreturn]] void Fail(std::string_view reason) const;

   private:
    const CsvTable* table_;
    size_t index_;
  };

  const std::vector<std::string>& GetColumns() const { return columns_; }
  size_t GetSize() const { return rows_.size(); }
  Row operator[](size_t index) const { return {*this, index}; }

 private:
  struct Line {
    int number;
    std::vector<std::string> cells;
  };
  std::string name_;
  std::vector<std::string> columns_;
  std::vector<Line> rows_;
};
