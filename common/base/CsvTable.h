#pragma once
// A table of comma-separated values whose first line contains the names of the columns. Lines that begin with '#' are
// comments. Texts that contain commas are in double quotes.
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
    // Returns the text of the row in this column, or an empty text if the table lacks the column.
    const std::string& Get(std::string_view column) const;
    const std::string& Get(size_t column) const { return table_->rows_[index_].cells[column]; }
    // Returns the number of the row in this column, or `missing` if the cell is empty. Throws an error with
    // file and line if the text isn't a number.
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
