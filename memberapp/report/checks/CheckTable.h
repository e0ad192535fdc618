#pragma once
// The table that compares analysis and design values: its columns, its rows, and the
// class through which each standard adds them.
#include <optional>

#include "common/report/ReportColumns.h"
#include "common/units/Numerics.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/CheckedSection.h"

// A row of the check table, as texts. The text file and the page show the same cells.
struct CheckRow {
  enum class Kind {
    Values,
    Remark,   // words or a formula instead of the values
    Group,    // a title above other rows
    Note,     // a line of text
    Records,  // a row without text, which only has CSV records
  };
  // `label` begins with a blank, which indents it.
  std::string label, analysis = {}, design = {}, unit = {}, formula = {}, ratio = {};
  Kind kind = Kind::Values;
  std::string remark = {};
  int remarkAt = 16;       // position of the remark in its line of the text file, in characters
  bool belowRule = false;  // true: on the page, a line is drawn above this row
  std::vector<CsvRecord> records = {};
};
std::vector<ReportColumn<CheckRow>> GetCheckColumns();
// Returns formula and ratio, like "Mf/Mr =  0.86", with room for the mark of a note.
std::string GetRatioText(const CheckRow& row);

// Returns the rows of all checks, including those for a fire.
std::vector<CheckRow> GetCheckRows(const ReportInput& input);
// Writes the table with its headings, as lines of the text file.
void PrintCheckTable(const ReportInput& input, ReportSection& out);
void PrintCheckNotes(const ReportInput& input, ReportSection& out);  // writes the notes below the table of checks

// A row that compares a demand with a capacity, both in stored units.
struct Comparison {
  std::string label;
  std::string demandSymbol, capacitySymbol;
  ReportUnit unit = ReportUnit::Force;
  float demand = 0, capacity = 0;
  std::optional<float> ratio = {};  // the ratio that the check found; empty: `demand` / `capacity`
  std::optional<CsvLabel> csv = {};
  bool decides = true;    // false: another rule governs, so the ratio of this row isn't shown
  std::string mark = {};  // such as "*": stands after the ratio, and refers to a note
  bool namesRatio = true;
  // How the capacity is rounded. It is rounded down if it is a limit that users may take as their next input, such as a
  // span: the check must pass with the shown value.
  Rounding capacityRounding = Rounding::Nearest;

  float GetRatio() const;
};

// A text that a row shows in place of values. `at`: where the text begins in its line of the text file, in characters.
struct CheckRemark {
  std::string text;
  int at = 16;
};

class CheckTable {
 public:
  CheckTable(const CheckedSection& checked, std::vector<CheckRow>& rows) : checked(checked), rows_(rows) {}

  const CheckedSection& checked;

  void Add(CheckRow row) { rows_.push_back(std::move(row)); }
  void Add(const Comparison& comparison);
  // Adds a row for a bending moment. Beside a support of a sloped member, the ratio also includes the tension along the
  // member. A second row then has the ratio, with a formula like "Mf/Mr + Tf/Tr".
  void AddMoment(Comparison comparison, std::string formula);
  void AddWithoutCapacity(const Comparison& comparison);  // adds a row with "N/A" as capacity
  void AddInteraction(std::string label, std::string formula, float ratio, std::optional<CsvLabel> csv = {},
                      CheckRemark remark = {});
  void AddRemark(std::string label, CheckRemark remark);
  // Adds a row for a failed check that has no values. `reason` is shown in their place. `values`: how many values the
  // CSV file has for this check. They are all written as "Failed".
  void AddFailure(std::string label, CheckRemark reason, CsvLabel csv, int values);
  void AddGroup(std::string title) { Add({.label = std::move(title), .kind = CheckRow::Kind::Group}); }
  void AddNote(std::string text) { Add({.label = std::move(text), .kind = CheckRow::Kind::Note}); }

  // These functions add a heading or values for the CSV file to the row that was added last.
  void RecordHeading(CsvLabel label);
  void Record(CsvLabel first, std::initializer_list<FormatArgument> values);

  std::string RatioText(float ratio) const;
  static float RatioToRecord(float ratio);
  static std::string Equation(std::string_view symbol, std::string_view value);  // returns a text like "Mf =   9.59"

 private:
  void Keep(ReportSection records);

  std::vector<CheckRow>& rows_;
};

// The greatest ratio fc / Fc* at which a column needs no bearing plate, TQR 3.10.1.3.
inline constexpr float NeedsBearingPlate = 0.75f;

// Add the rows of the strength checks: one function for CSA O86, the other for the TQR.
void PrintLimitStatesChecks(CheckTable& table);
void PrintAllowableStressChecks(CheckTable& table);

// Returns the label of the row for the bearing of a support. This function and the next four serve both standards.
std::string GetSupportLabel(const ReportInput& input);
void PrintDeflectionRows(CheckTable& table);
void PrintVibrationLines(CheckTable& table);
// Says below the table that "*" marks a clear span.
void PrintClearSpanNote(const ReportInput& input, ReportSection& out);
// True if the deflection of a cantilever governs, but the table has no rows of its own for cantilevers.
bool CantileverGovernsDeflection(const CheckedSection& checked);
