#pragma once
// The table of factors: for each design value the tabulated one and all that it was multiplied by. One writer, and the
// columns and rows that each standard hands it.
#include <optional>

#include "memberapp/report/CsvLabels.h"
#include "memberapp/report/checks/CheckedSection.h"

using ShownFactor = std::optional<float>;  // none: a dash

// A factor that changes the value is shown also where the standard has none as a rule.
inline ShownFactor ShownIf(bool applies, float factor) {
  return applies || factor != 1 ? ShownFactor(factor) : std::nullopt;
}

struct FactorRow {
  std::string label;
  std::optional<CsvLabel> csv = {};
  std::string value = {};        // a long one takes the place of the first factor, which it has not
  std::string combination = {};  // none: a dash
  ShownFactor duration = {};     // CD, KD
  ShownFactor service = {};      // CM, KS
  ShownFactor treatment = {};    // Cfrt, KT
  ShownFactor system = {};       // Cr, KH
  ShownFactor size = {};         // CF, CV, KZ
  ShownFactor stability = {};    // CL, CP, KL
  ShownFactor product = {};      // Cvr or Cv of glulam, the layup factor of CLT
  ShownFactor temperature = {}, flatUse = {}, incising = {}, format = {}, resistance = {};  // US
  ShownFactor buckling = {}, notch = {};                                                    // Canada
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
  std::vector<ShownFactor FactorRow::*> csvColumns;  // between the value and the combination
};

struct FactorsTable {
  FactorsLayout layout;
  std::vector<FactorRow> rows;
  std::vector<std::string> notes;
};

// The factors of the whole section, then of the residual one.
FactorsTable WriteFactorsTableTQR(const ReportInput& input);
FactorsTable WriteFactorsTableLSD(const ReportInput& input);

// Cells of the value column; " n/a " where there is no value.
std::string FormatReferenceStress(float stress, int moreDecimals = 0);
std::string FormatReferenceResistance(ReportUnit unit, float resistance);
std::string FormatReferenceModulus(float modulus, int decimalsOfMillions = 1);
std::string FormatReferenceStiffness(float stiffness);

FactorRow DescribeInPlaneShear(const CheckedSection& checked);
// "Custom duration factor for ...", a line for each that the user changed.
std::vector<std::string> DescribeCustomDurations(const WAnalysisSettings& analysis);
// Whether both factors lower the moment resistance, of which only the lesser counts.
bool HasCompetingBendingFactors(const CheckedSection& checked);
