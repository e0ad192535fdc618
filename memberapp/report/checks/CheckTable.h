#pragma once
// The table of analysis value against design value: one writer, and the rows that each standard hands it.
#include <optional>

#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/CheckedSection.h"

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

  float GetRatio() const;
};

// The same in words that are ready.
struct CheckRow {
  std::string label, analysis = {}, design = {}, unit = {}, formula = {}, ratio = {};
};

class CheckTable {
 public:
  CheckTable(const CheckedSection& checked, ReportSection& out) : checked(checked), out(out) {}

  const CheckedSection& checked;
  ReportSection& out;

  void Add(const CheckRow& row);
  void Add(const Comparison& comparison);
  void AddWithoutCapacity(const Comparison& comparison);  // "N/A"
  void AddInteraction(std::string label, std::string formula, float ratio, std::optional<CsvLabel> csv = {});
  // A check without a result; so many values of the CSV file read "Failed".
  void AddFailure(std::string_view label, std::string_view reason, CsvLabel csv, int values);

  std::string RatioText(float ratio) const;
  static float RatioToRecord(float ratio);
  static std::string Equation(std::string_view symbol, std::string_view value);  // "Mf =   9.59"
};

// The strength rows of CSA O86 and of the TQR.
void PrintLimitStatesChecks(CheckTable& table);
void PrintAllowableStressChecks(CheckTable& table);

// Rows that the standards share.
void PrintDeflectionRows(CheckTable& table);
void PrintVibrationLines(CheckTable& table);
void PrintClearSpanNote(const ReportInput& input, ReportSection& out);  // below the table
bool CantileverGovernsDeflection(const CheckedSection& checked);        // and has no rows of its own that show it
