#pragma once
// The table of factors: for each design value the tabulated value and its factors. The functions of
// each standard define the columns and rows.
#include <optional>

#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/CheckedSection.h"

using ShownFactor = std::optional<float>;  // empty: the table shows a dash

// Returns the factor if the table has to show it, otherwise nothing. `applies`: false if the standard has no such
// factor for this material or check. The factor should then be 1. If the design used another value all the same, the
// table shows it, so that its results can be recalculated.
inline ShownFactor ShownIf(bool applies, float factor) {
  return applies || factor != 1 ? ShownFactor(factor) : std::nullopt;
}

struct FactorRow {
  std::string label;
  std::optional<CsvLabel> csv = {};
  // The design value before its factors, as text. A long text also fills the column of the
  // first factor, if this row has no such factor.
  std::string value = {};
  std::string combination = {};  // name of the load combination; empty: the table shows a dash
  ShownFactor duration = {};     // load duration: CD in the US, KD in Canada
  ShownFactor service = {};      // wet service: CM, KS
  ShownFactor treatment = {};    // treatment: Cfrt, KT
  ShownFactor system = {};       // load sharing: Cr, KH
  ShownFactor size = {};         // size or volume: CF, CV, KZ
  ShownFactor stability = {};    // lateral stability or buckling: CL, CP, KL
  ShownFactor product = {};      // Cvr or Cv of glulam, the layup factor of CLT
  // Factors of the US only.
  ShownFactor temperature = {}, flatUse = {}, incising = {}, format = {}, resistance = {};
  ShownFactor buckling = {}, notch = {};  // factors of Canada only
};

struct FactorColumn {
  std::string heading;
  ShownFactor FactorRow::*factor;
  int decimals = 2;
};

struct FactorsLayout {
  std::string valueHeading;
  int labelWidth = 0;
  std::vector<FactorColumn> columns;
  CsvLabel firstCsvName{};
  std::vector<ShownFactor FactorRow::*> csvColumns;  // the factors in the CSV file, in its order of columns
};

struct FactorsTable {
  FactorsLayout layout;
  std::vector<FactorRow> rows;
  std::vector<std::string> notes;
};

// Return the factors of the whole section, followed by those of the section that remains after a fire.
FactorsTable WriteFactorsTableTQR(const ReportInput& input);
FactorsTable WriteFactorsTableLSD(const ReportInput& input);

// Format cells of the value column; " n/a " if there is no value.
std::string FormatReferenceStress(float stress, int moreDecimals = 0);
std::string FormatReferenceResistance(ReportUnit unit, float resistance);
std::string FormatReferenceModulus(float modulus, int decimalsOfMillions = 1);
std::string FormatReferenceStiffness(float stiffness);

FactorRow DescribeInPlaneShear(const CheckedSection& checked);
// Returns a line "Custom duration factor for ..." for each factor that the user changed.
std::vector<std::string> DescribeCustomDurations(const WAnalysisSettings& analysis);
// True if the stability factor and the volume factor both reduce the moment
// resistance, so that only the lesser one counts.
bool HasCompetingBendingFactors(const CheckedSection& checked);
