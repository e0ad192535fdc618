#pragma once
// The table of analysis value against design value: its columns, its rows, and the writer to which each standard hands
// them.
#include <optional>

#include "common/report/ReportColumns.h"
#include "common/units/Numerics.h"
#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/CheckedSection.h"

// A row in words. Text file and page render the same cells.
struct CheckRow {
  enum class Kind {
    Values,
    Remark,   // words or a formula in place of the values
    Group,    // a title above rows
    Note,     // a line as it stands
    Records,  // nothing to see
  };
  std::string label, analysis = {}, design = {}, unit = {}, formula = {}, ratio = {};  // the label as it is indented
  Kind kind = Kind::Values;
  std::string remark = {};
  int remarkAt = 16;       // its character in the text file
  bool belowRule = false;  // on the page
  std::vector<CsvRecord> records = {};
};
std::vector<ReportColumn<CheckRow>> GetCheckColumns();
std::string GetRatioText(const CheckRow& row);  // "Mf/Mr =  0.86", with room for the mark of a note

// The rows of all checks, those in a fire too.
std::vector<CheckRow> GetCheckRows(const ReportInput& input);
// With their headings, as lines of the text file.
void PrintCheckTable(const ReportInput& input, ReportSection& out);
void PrintCheckNotes(const ReportInput& input, ReportSection& out);  // below it

// A demand against its capacity, as stored.
struct Comparison {
  std::string label;
  std::string demandSymbol, capacitySymbol;
  ReportUnit unit = ReportUnit::Force;
  float demand = 0, capacity = 0;
  std::optional<float> ratio = {};  // as the check kept it; else demand over capacity
  std::optional<CsvLabel> csv = {};
  bool decides = true;    // false: another rule does, and this one has no ratio
  std::string mark = {};  // behind the ratio, for a note
  bool namesRatio = true;
  Rounding capacityRounding = Rounding::Nearest;  // Down where it may be typed as an input, and has to pass then

  float GetRatio() const;
};

// What stands in place of the values, and at which character of the text file.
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
  void AddWithoutCapacity(const Comparison& comparison);  // "N/A"
  void AddInteraction(std::string label, std::string formula, float ratio, std::optional<CsvLabel> csv = {},
                      CheckRemark remark = {});
  void AddRemark(std::string label, CheckRemark remark);
  // A check without a result; so many values of the CSV file read "Failed".
  void AddFailure(std::string label, CheckRemark reason, CsvLabel csv, int values);
  void AddGroup(std::string title) { Add({.label = std::move(title), .kind = CheckRow::Kind::Group}); }
  void AddNote(std::string text) { Add({.label = std::move(text), .kind = CheckRow::Kind::Note}); }

  // Records go with the row that was added last.
  void RecordHeading(CsvLabel label);
  void Record(CsvLabel first, std::initializer_list<FormatArgument> values);

  std::string RatioText(float ratio) const;
  static float RatioToRecord(float ratio);
  static std::string Equation(std::string_view symbol, std::string_view value);  // "Mf =   9.59"

 private:
  void Keep(ReportSection records);

  std::vector<CheckRow>& rows_;
};

inline constexpr float NeedsBearingPlate = 0.75f;  // fc / Fc*, TQR 3.10.1.3

// The strength rows of CSA O86 and of the TQR.
void PrintLimitStatesChecks(CheckTable& table);
void PrintAllowableStressChecks(CheckTable& table);

// Rows that the standards share.
std::string GetSupportLabel(const ReportInput& input);
void PrintDeflectionRows(CheckTable& table);
void PrintVibrationLines(CheckTable& table);
void PrintClearSpanNote(const ReportInput& input, ReportSection& out);  // below the table
bool CantileverGovernsDeflection(const CheckedSection& checked);        // and has no rows of its own that show it
