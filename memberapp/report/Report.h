#pragma once
// A report as data: sections of rows, which the text file, the CSV files and the summary page each render.
#include <initializer_list>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Text.h"

enum class CsvLabel : int;

enum class ReportMedium { File, Page };
enum class ReportFont : int { Body = 0, Heading = 1, MediumBold = 2, Table = 3, Caption = 4 };
enum class ReportColour { Plain, Warning, Caution };

struct ReportStyle {
  ReportFont font = ReportFont::Table;
  ReportColour colour = ReportColour::Plain;
  bool operator==(const ReportStyle&) const = default;
};

struct ReportCell {
  std::string text;
  ReportStyle style = {};
  int width = 0;  // least, in characters: right-aligned; below 0 left-aligned

  std::string Padded() const;
};

// One line of a results CSV file.
struct CsvRecord {
  std::string label;
  std::optional<std::string> value = {};  // a heading has none
};

struct ReportRow {
  enum class Kind {
    Cells,      // one line
    Rule,       // across the text file; the page draws its own
    Paragraph,  // one cell. The file keeps its line breaks and breaks what is still too long; the page wraps it anew
    Picture,    // of the member; the page alone
    Records,    // nothing to see
  };
  Kind kind = Kind::Cells;
  std::vector<ReportCell> cells = {};
  char ruleCharacter = 0;
  int ruleWidth = 0;
  bool centred = false;  // on the page
  std::vector<CsvRecord> records = {};

  std::string GetText() const;
};

// Rows, and the means to write them. A text without a line end leaves its row open for the next text.
class ReportSection {
 public:
  std::vector<ReportRow> rows;
  ReportStyle style;  // of the texts that follow

  void Write(std::string_view text);  // as it stands
  template <class... A>
  void Print(std::string_view pattern, const A&... arguments) {  // a user's text is an argument, never the pattern
    Write(Format(pattern, arguments...));
  }
  void AddCell(std::string text, int width);
  void AddLine(std::string text);  // a row of its own
  void EndRow() { open_ = false; }

  // Each ends an open row and makes one of its own.
  void AddRule(char character, int width);
  void AddParagraph(std::string_view text,
                    ReportColour colour = ReportColour::Plain);  // in the body font; none if empty
  void AddHeading(std::string_view text, ReportFont font = ReportFont::Heading);
  void AddPicture();
  void Append(ReportSection other);
  void AppendAsParagraph(const ReportSection& lines);  // run together, and centred on the page

  // CSV records go with the row that was written last. Numbers have six significant digits.
  void AddRecord(std::string label, const FormatArgument& value);
  void AddRecords(const std::vector<CsvRecord>& records);
  void DropRecords();
  void RecordHeading(std::string label);
  void RecordHeading(CsvLabel label);
  void Record(CsvLabel first, std::initializer_list<FormatArgument> values);  // under labels that follow one another
  void RecordFailed(CsvLabel first, int count);
  void RecordItem(CsvLabel label, int number, std::string_view text);  // of a load or a support; blanks count as 0
  // A row of a table of factors, in the order of the names from `firstName` on.
  void RecordFactors(CsvLabel row, CsvLabel firstName, std::span<const std::string> factors);

 private:
  ReportRow& OpenRow();
  ReportRow& AddRow(ReportRow::Kind kind);
  void Keep(CsvRecord record);

  bool open_ = false;
};

// Every section of a member report is written by such a function, for either medium.
struct ReportInput;
using SectionBuilder = void (*)(const ReportInput& input, ReportSection& out);

struct Report {
  std::vector<ReportSection> sections;

  void Add(const ReportInput& input, std::initializer_list<SectionBuilder> builders);  // a section of each
};
