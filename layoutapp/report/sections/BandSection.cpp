// The report of the program for braced walls: what each braced wall band has, needs and lacks.
#include <algorithm>

#include "building/bracing/BracingNeeds.h"
#include "building/bracing/JudgeBracing.h"
#include "building/bracing/PanelRating.h"
#include "building/walls/WallPieces.h"
#include "common/report/ReportTables.h"
#include "common/units/QuantityText.h"
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

struct BandRow {
  std::string name;
  const WBracedWallBand* band = nullptr;
  const WallBracingRating* rating = nullptr;
  int sides = 1;
  float length = 0;
  BandVerdict verdict;
};

std::vector<BandRow> GetBandRows(const BuildingReportInput& input, const BracedBandResults& results, int level) {
  const WStructure& structure = input.structure;
  std::vector<BandRow> rows;
  for (const int direction : {0, 1})
    for (const int line : GetLinesInOrder(structure, direction)) {
      const BracedBandResults::Bands& bands = results.lines[line][level - 1];
      for (size_t index = 0; index < bands.size(); ++index) {
        const int own = FindWallOfBand(structure, line, level, bands[index]);
        if (own < 0 || IsSpecialWall(*structure.walls.GetAt(own))) continue;
        BandRow row;
        row.name = GetBandName(structure, line, bands, index);
        row.band = &bands[index];
        row.rating = &results.walls[own];
        row.sides = CountBracedSides(*structure.walls.GetAt(own), structure.site.general.bracedByLength);
        row.length = bands[index].GetLength() - 2 * input.settings.buildingDefaults.wallThickness;
        row.verdict = JudgeBand(results, structure, line, level, bands[index], own);
        rows.push_back(row);
      }
    }
  return rows;
}

std::vector<ReportColumn<BandRow>> GetColumns(bool byLength) {
  const auto percent = [](std::optional<float> WBracedWallBand::*ratio) {
    return [ratio](const BandRow& row) {
      const std::optional<float> value = row.band->*ratio;
      return value ? Format("%.1f", 100 * *value) : std::string("-");
    };
  };
  const auto length = [](std::optional<float> WBracedWallBand::*required) {
    return [required](const BandRow& row) {
      const std::optional<float> value = row.band->*required;
      return value ? FormatLength(*value) : std::string("-");
    };
  };
  std::vector<ReportColumn<BandRow>> columns{
      {"\nBand", 6, Centre, [](const BandRow& row) { return row.name; }},
      {"\nType", 8, Centre, [](const BandRow& row) { return row.rating->text; }},
      {"\nSides|", 7, Centre, [](const BandRow& row) { return std::to_string(row.sides); }},
      {"Length [%L]\nBand", 10, Centre, [](const BandRow& row) { return FormatLength(row.length); }},
      {"<\nPanels|", 10, Centre, [](const BandRow& row) { return FormatLength(row.band->panelLength); }}};
  if (byLength) {
    columns.push_back({"Required Length\nLw", 10, Centre, length(&WBracedWallBand::windLength)});
    columns.push_back({"<\nLs", 10, Centre, length(&WBracedWallBand::seismicLength)});
    columns.push_back({"<\nLreq'd|", 10, Centre, length(&WBracedWallBand::requiredLength)});
  } else {
    columns.push_back({"Percentage\nBand", 10, Centre, percent(&WBracedWallBand::panelRatio)});
    columns.push_back({"<\nReq'd|", 10, Centre, percent(&WBracedWallBand::requiredRatio)});
  }
  columns.push_back({"\nResult", 10, Centre, [](const BandRow& row) {
                       const char* names[] = {"Pass", "Not req'd", "Fail"};
                       return std::string(names[static_cast<int>(row.verdict.result)]);
                     }});
  columns.push_back({"Failure\nCriteria", 16, Centre, [](const BandRow& row) {
                       return row.verdict.criteria.empty() ? std::string("-") : row.verdict.criteria;
                     }});
  for (size_t i = columns.size() - 2; i < columns.size(); ++i)
    columns[i].warning = [](const BandRow& row) { return row.verdict.result == BandResult::Fail; };
  return columns;
}

std::string FormatShare(std::optional<float> ratio) {
  return ratio ? Format("%.0f%%", 100 * *ratio) : "Invalid";
}

// Writes which panels the braced wall bands of a level need, and which percentage of a band's length must have them.
void WriteDemands(const BuildingReportInput& input, int level, DocumentSection& section) {
  const WStructure& structure = input.structure;
  const StoreyBracing storey = DescribeStorey(structure, input.settings, level);
  const std::optional<int> grade = GetRequiredPanelGrade(storey);
  if (!grade)
    return section.AddWarning(
        "The rules for braced walls do not apply to this storey, because it is too heavy or has too many storeys above "
        "it. Calculate its walls separately for wind and seismic forces.");
  const char* better[] = {", B, C or D", ", C or D", " or D", ""};
  section.AddText("Required Framing Type: " + FormatPanelGrade(*grade) + better[*grade] +
                  " (or GWB on interior walls)");
  section.AddText(Format(
      "Required Percentage of band length consisting of panels %s or greater: Wood Structural Panels "
      "- %s, Gypsum Wall Board - %s",
      IsMetric() ? "1.2 m" : "4 ft", FormatShare(GetRequiredBandRatio(storey, BandSheathing::PanelOnOneSide)).c_str(),
      FormatShare(GetRequiredBandRatio(storey, BandSheathing::GypsumOnOneSide)).c_str()));
}

void WriteLevel(const BuildingReportInput& input, const BracedBandResults& results, int level,
                DocumentSection& section) {
  const bool byLength = input.structure.site.general.bracedByLength;
  const bool basement = level == 1 && input.structure.bracingOption != 0;
  section.Add(ReportParagraph::Style::Heading, basement ? "Basement" : GetLevelTitle(level));
  if (!byLength) WriteDemands(input, level, section);
  AddTable(section, GetColumns(byLength), GetBandRows(input, results, level), {}, EmptyColumns::Stay);
  for (const int line : results.unbracedLines[level - 1])
    section.AddWarning(
        Format("FAILURE - The exterior walls of line %s must lie in braced wall bands over their whole length.",
               input.structure.lines[line].name.c_str()));
  if (results.spacing[level - 1].holds) return;
  section.AddWarning(DescribeWideSpacing(results.greatestSpacing[level - 1]));
  if (!byLength)
    section.AddText(
        "Because the braced wall bands are too far apart, the type of the panels was not checked. Pass in this table "
        "only means that the bands have enough panels.");
}

}  // namespace

void WriteBracedWallBands(const BuildingReportInput& input, const ReportPlace&, DocumentSection& section) {
  const BracedBandResults results = CheckBracedBands(input.structure, input.settings);
  if (results.tooManyLevels)
    return section.AddWarning(
        "FAILURE - The rules for braced walls apply only to buildings of up to four storeys, so the program did not "
        "check this building. Calculate its walls separately for wind and seismic forces.");
  for (int level = input.structure.GetLevelCount(); level >= 1; --level) WriteLevel(input, results, level, section);
  if (input.structure.site.general.bracedByLength)
    section.AddNote(
        "Legend: Type - the kind of panel; Lw, Ls - required length for wind and seismic forces; Lreq'd - the greater "
        "of the two; Not req'd - this band is not required, because the other bands are close enough to one another.");
  else
    section.AddNote(
        "Legend: Type - the grade of the panels; Percentage - the part of the band's length that has panels; Not req'd "
        "- this band is not required, because the other bands are close enough to one another.");
}
