#pragma once
// A report as data: sections that consist of rows. The text file, the CSV files and
// the summary page are made from these rows.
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
  int width = 0;  // least width of the cell in characters; above 0: right-aligned, below 0: left-aligned

  std::string Padded() const;
};

// One line in a CSV file of results.
struct CsvRecord {
  std::string label;
  std::optional<std::string> value = {};  // empty if the record is a heading
};

struct ReportRow {
  enum class Kind {
    Cells,      // a line that consists of cells
    Rule,       // a horizontal line: characters in the text file, drawn on the page
    Paragraph,  // one cell with a text. The text file keeps its line breaks; the page breaks the lines anew
    Picture,    // a picture of the member; the text file leaves it out
    Records,    // a row without text, which only has CSV records
  };
  Kind kind = Kind::Cells;
  std::vector<ReportCell> cells = {};
  char ruleCharacter = 0;
  int ruleWidth = 0;
  bool centred = false;  // true: the row is centred on the page
  std::vector<CsvRecord> records = {};

  std::string GetText() const;
};

// A list of rows, and functions that write them. If a text has no line break at its
// end, the next text continues the same row.
class ReportSection {
 public:
  std::vector<ReportRow> rows;
  ReportStyle style;  // font and colour of the texts that are added next

  void Write(std::string_view text);  // adds this text as it is
  template <class... A>
  // Writes a text with the arguments filled in. `pattern`: a format string as for Format. It must never contain text of
  // the user, in which a % would be misread.
  void Print(std::string_view pattern, const A&... arguments) {
    Write(Format(pattern, arguments...));
  }
  void AddCell(std::string text, int width);
  void AddLine(std::string text);  // adds the text in a row of its own
  void EndRow() { open_ = false; }

  // These functions add a row of their own, and end the row that was being written.
  void AddRule(char character, int width);
  void AddParagraph(std::string_view text,
                    ReportColour colour = ReportColour::Plain);  // adds a paragraph in the body font, unless empty
  void AddHeading(std::string_view text, ReportFont font = ReportFont::Heading);
  void AddPicture();
  void Append(ReportSection other);
  // Joins the lines into one paragraph, which is centred on the page.
  void AppendAsParagraph(const ReportSection& lines);

  // These functions add CSV records to the last row. Numbers are written with six significant digits.
  void AddRecord(std::string label, const FormatArgument& value);
  void AddRecords(const std::vector<CsvRecord>& records);
  void DropRecords();
  void RecordHeading(std::string label);
  void RecordHeading(CsvLabel label);
  // Records several values: the first one with the label `first`, the others
  // with the labels that follow it in the enum.
  void Record(CsvLabel first, std::initializer_list<FormatArgument> values);
  void RecordFailed(CsvLabel first, int count);
  // Records a value of a load or a support. An empty text becomes 0.
  void RecordItem(CsvLabel label, int number, std::string_view text);
  // Records a row of the table of factors. The names of the factors are consecutive labels from `firstName` on.
  void RecordFactors(CsvLabel row, CsvLabel firstName, std::span<const std::string> factors);

 private:
  ReportRow& OpenRow();
  ReportRow& AddRow(ReportRow::Kind kind);
  void Keep(CsvRecord record);

  bool open_ = false;
};

struct ReportInput;
// A function that writes one section of a member report, for the text file or for the page.
using SectionBuilder = void (*)(const ReportInput& input, ReportSection& out);

struct Report {
  std::vector<ReportSection> sections;

  // Calls each builder, and adds the section that it writes.
  void Add(const ReportInput& input, std::initializer_list<SectionBuilder> builders);
};
