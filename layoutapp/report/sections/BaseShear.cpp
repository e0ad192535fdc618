#include "layoutapp/report/sections/BaseShear.h"

#include <algorithm>
#include <optional>

#include "building/site/WSeismicSite.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;
constexpr int NorthSouth = 0, EastWest = 1;

std::string Decimals(float value, int places) {
  return Format("%.*f", places, value);
}

struct BaseShearRow {
  int direction;
  const SeismicBaseShear* shear;
};

std::vector<ReportColumn<BaseShearRow>> GetShearColumns(const BuildingReportInput& input) {
  const LayoutDesignSettings& settings = input.settings.design;
  using ShearColumn = ReportColumn<BaseShearRow>;
  const auto number = [](float SeismicBaseShear::*value, int places) {
    return [value, places](const BaseShearRow& row) { return Decimals(row.shear->*value, places); };
  };
  std::vector<ShearColumn> columns{
      InWords<BaseShearRow>({"Base Shear\nDirection|", 13, Left,
                             [](const BaseShearRow& row) { return std::string(GetDirectionName(row.direction)); }})};
  columns.push_back({"T\n[s]", 7, Right, number(&SeismicBaseShear::period, 3)});
  if (settings.HasAsceEarthquakes()) {
    columns.push_back({"SDS\n[g]", 7, Right, number(&SeismicBaseShear::sds, 3)});
    columns.push_back({"SD1\n[g]", 7, Right, number(&SeismicBaseShear::sd1, 3)});
  }
  if (settings.designCode == LateralCode::UBC) {
    const WSeismicSite site(input.structure.site, settings);
    const auto add = [&](const char* heading, std::optional<float> value) {
      columns.push_back(
          {heading, 6, Right, [text = value ? Decimals(*value, 3) : "-"](const BaseShearRow&) { return text; }});
    };
    add("Ca\n", site.GetCa());
    add("Cv\n", site.GetCv());
  }
  if (IsCanada()) {
    columns.push_back({"S(T)\n[g]", 7, Right, number(&SeismicBaseShear::spectral, 3)});
    columns.push_back({"Mv\n", 6, Right, number(&SeismicBaseShear::higherModes, 2)});
  }
  columns.push_back({"Ie\n", 5, Right, number(&SeismicBaseShear::importance, 2)});
  columns.push_back({IsCanada() ? "Rd\n" : "R\n", 5, Right, number(&SeismicBaseShear::reduction, 2)});
  if (IsCanada()) columns.push_back({"Ro\n", 5, Right, number(&SeismicBaseShear::overstrength, 2)});
  const std::string name = IsCanada() ? "V/W" : "Cs";
  columns.push_back({name + "\ncalc.", 8, Right, number(&SeismicBaseShear::calculated, 4)});
  columns.push_back({"<\nminimum", 8, Right, number(&SeismicBaseShear::least, 4)});
  columns.push_back({"<\nmaximum", 9, Right, [](const BaseShearRow& row) {
                       const bool holds = IsUSA() || row.shear->limited;
                       return holds ? Decimals(row.shear->greatest, 4) : std::string("-");
                     }});
  columns.push_back({"<\nused|", 8, Right, number(&SeismicBaseShear::coefficient, 4)});
  columns.push_back({"W\n[%F]", 9, Right, [](const BaseShearRow& row) { return FormatExactForce(row.shear->weight); }});
  columns.push_back({"V\n[%F]", 9, Right, [](const BaseShearRow& row) { return FormatExactForce(row.shear->shear); }});
  return columns;
}

}  // namespace

void AddBaseShear(const BuildingReportInput& input, const SeismicForces& seismic, DocumentSection& section) {
  std::vector<BaseShearRow> rows;
  for (const int direction : {EastWest, NorthSouth})
    if (const SeismicBaseShear& shear = seismic.baseShear[direction]; shear.computed)
      rows.push_back({direction, &shear});
  if (rows.empty()) return;
  section.AddText("");
  AddTable<BaseShearRow>(section, GetShearColumns(input), rows);
  const LayoutDesignSettings& settings = input.settings.design;
  const auto any = [&](bool SeismicBaseShear::*is) {
    return std::ranges::any_of(rows, [&](const BaseShearRow& row) { return row.shear->*is; });
  };
  if (IsCanada()) {
    section.AddNote(
        "V = S(T) Mv Ie W / (Rd Ro), limited by the minimum and the maximum value; T - period; W - mass of all "
        "levels.");
    if (std::ranges::any_of(rows, [](const BaseShearRow& row) { return !row.shear->limited; }))
      section.AddText("V has no maximum value if Rd is below 1.5, or for site class F (NBC 4.1.8.11.(2)(c)).");
    if (any(&SeismicBaseShear::raisedForPeriod))
      section.AddText(
          "V is multiplied by 1.2, because the period that you entered is longer than the period by the formula of the "
          "code (NBC 4.1.8.11).");
    return;
  }
  if (settings.designCode == LateralCode::UBC) {
    section.AddNote(
        "V = Cs W; Cs = Cv Ie / (R T), at least 0.11 Ca Ie and at most 2.5 Ca Ie / R; in seismic zone 4 also at least "
        "0.8 Z Nv Ie / R.");
    return;
  }
  constexpr int categoryA = 0;
  std::string note = seismic.category == categoryA
                         ? "V = 0.01 W in Seismic Design Category A, whatever Cs is (ASCE 7 1.4.2). V is distributed "
                           "to the story forces Fx by mass"
                         : "V = Cs W; Cs = SDS Ie / R, at most SD1 Ie / (R T) and at least the minimum value (ASCE 7 "
                           "12.8-2 to 12.8-6). V is distributed to the story forces Fx by mass and height";
  if (input.design) note += Format(", x %.2f for allowable stress design", settings.seismicLoadFactor);
  section.AddNote(note + ".");
  if (any(&SeismicBaseShear::softSoil))
    section.AddText("On soft soil, the maximum value of Cs does not apply for periods up to 1.5 Ts.");
  if (any(&SeismicBaseShear::softSoilLongPeriod))
    section.AddText("On soft soil, the maximum value of Cs is multiplied by 1.5 for periods above 1.5 Ts.");
  if (any(&SeismicBaseShear::sdsLimited))
    section.AddText(
        Format("The upper limit on SDS for regular buildings of up to five stories is used (ASCE 7 12.8.1.3). The "
               "minimum and maximum diaphragm forces are calculated with the SDS of the site, %.3f g.",
               rows.front().shear->unlimitedSds));
}
