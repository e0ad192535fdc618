// Reports the drift of each storey, and the limits of the codes.
#include <algorithm>
#include <utility>

#include "building/lateral/FindingCode.h"
#include "building/structure/BuildingQueries.h"
#include "common/text/Spelling.h"
#include "common/units/NumberText.h"
#include "common/units/QuantityText.h"
#include "common/units/RatioText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "layoutapp/report/sections/MovementRows.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

namespace DriftMark {
enum : unsigned {
  Exceeded = 0x1,
  Unknown = 0x2,
  OfGypsum = 0x4,
  WindGoverns = 0x8,
  SeismicGoverns = 0x10,
  OfOneStorey = 0x20,  // US: the drift exceeds the limit, which ASCE 7 permits in some one-storey buildings
  // US: the drift at the centre of mass is checked, while the largest one exceeds the limit.
  AtEdge = 0x40,
};
}

struct DriftRow {
  int level = 0, direction = 0;
  std::string arrow = {};
  struct Figures {
    std::string factor, importance, constantPart, elastic, line, amplified, centre, elasticAtCentre, amplifiedAtCentre,
        height, limit, ratio, ratioAtCentre, timesFurther;  // height: the storey height hs
    bool atCentre = false;                                  // true: the drift at the centre of mass is checked
    unsigned marks = 0;
    bool operator==(const Figures&) const = default;
  } figures = {};
  bool startsLevel = false;
  std::string wallHeight = {};
};

const std::vector<MarkNote>& GetMarkNotes() {
  using namespace DriftMark;
  static const std::vector<MarkNote> notes{
      {Exceeded, "*", "The drift exceeds the limit.", true},
      {OfOneStorey, "*",
       "The drift exceeds the limit. ASCE 7 permits this in one-story buildings if interior walls, partitions, "
       "ceilings and exterior walls are detailed to accommodate the drift."},
      {Unknown, "**",
       "WARNING - The drift is not known, because there is no published stiffness or nail slip for the materials of "
       "some walls. Choose other materials, or calculate the drift yourself.",
       true},
      {OfGypsum, "g",
       "= walls with gypsum wallboard. Their drift is limited to 1% of the storey height, because gypsum wallboard "
       "resists shear only up to this drift."},
      {AtEdge, "e",
       "= the drift of this shear line exceeds the limit. The code permits this, because the limit applies to the "
       "drift at the center of mass."},
      {WindGoverns, "W", "= wind governs."},
      {SeismicGoverns, "S", "= seismic force governs."}};
  return notes;
}

// Writes a drift with enough decimals to reproduce the ratios.
std::string FormatDrift(float length) {
  return FormatShortLength(length, IsMetric() ? 2 : 3);
}
std::string FormatLong(float length) {
  return FormatLength(length, {.precision = 2});
}

float GetHeight(const BuildingReportInput& input, int level) {
  return GetStoreyHeight(input.structure, level) + GetFloorDepthAbove(input.structure, level);
}

DriftRow::Figures Describe(const BuildingReportInput& input, const StoreyDrift& drift, float height, unsigned marks) {
  DriftRow::Figures figures;
  figures.factor = Format("%.2f", drift.amplification / (IsCanada() ? drift.importance : 1));
  figures.importance = Format("%.2f", drift.importance);
  figures.constantPart = FormatDrift(drift.constantPart);
  figures.elastic = FormatDrift(drift.elastic);
  figures.line = drift.line >= 0 ? input.structure.lines.at(drift.line).name : "-";
  figures.amplified = FormatDrift(drift.amplified);
  const bool hasCentre = drift.elasticAtCentre > 0;
  figures.centre = hasCentre ? FormatLong(drift.centreOfMass) : "-";
  figures.elasticAtCentre = hasCentre ? FormatDrift(drift.elasticAtCentre) : "-";
  figures.amplifiedAtCentre = hasCentre ? FormatDrift(drift.amplifiedAtCentre) : "-";
  figures.height = FormatLong(height + drift.rise);
  figures.limit = FormatDrift(drift.limit);
  figures.ratio = Trim(FormatRatio(drift.GetRatio()));
  figures.ratioAtCentre = hasCentre ? Trim(FormatRatio(drift.GetRatioAtCentre())) : "-";
  figures.atCentre = drift.atCentre;
  if (drift.timesFurther > 1.005f) figures.timesFurther = Format("%.2f", drift.timesFurther);
  const float judged = drift.atCentre ? drift.GetRatioAtCentre() : drift.GetRatio();
  const auto fails = [](const RunFinding& finding) {
    return finding.code == FindingCode::DriftFailed && finding.severity == RunFinding::Severity::Failure;
  };
  const bool permitted = input.settings.design.HasAsceEarthquakes() && IsSeismic(drift.force.GetRow()) &&
                         input.structure.GetLevelCount() == 1 && std::ranges::none_of(input.design->findings, fails);
  if (!drift.passed)
    marks |= judged <= 1 ? DriftMark::Unknown : permitted ? DriftMark::OfOneStorey : DriftMark::Exceeded;
  if (marks & DriftMark::Unknown)  // the drift would only include some of the walls
    for (std::string* figure : {&figures.elastic, &figures.amplified, &figures.elasticAtCentre,
                                &figures.amplifiedAtCentre, &figures.ratio, &figures.ratioAtCentre})
      *figure = "-";
  if (drift.passed && drift.atCentre && drift.GetRatio() > 1 + DefaultTolerance) marks |= DriftMark::AtEdge;
  figures.marks = marks | (drift.ofGypsum ? DriftMark::OfGypsum : 0u);
  return figures;
}

constexpr const char* CentreOfMass = "C of M";

// Keeps only the drift that is compared with the limit. A table for both wind and seismic force has one
// column for the drift and one for its ratio.
DriftRow::Figures ShowJudgedAlone(DriftRow::Figures figures) {
  if (!std::exchange(figures.atCentre, false)) return figures;
  figures.line = CentreOfMass;
  figures.amplified = figures.amplifiedAtCentre;
  figures.ratio = figures.ratioAtCentre;
  figures.timesFurther.clear();
  figures.marks &= ~DriftMark::AtEdge;
  return figures;
}

const StoreyDrift* FindDrift(const StoreyResults& storey, int direction, DesignRow row, WDiaphragmMode diaphragm,
                             bool ofGypsum) {
  for (const StoreyDrift& drift : storey.drifts)
    if (drift.force.direction == direction && drift.force.GetRow() == row && drift.force.diaphragm == diaphragm &&
        drift.ofGypsum == ofGypsum)
      return &drift;
  return nullptr;
}

std::optional<DriftRow::Figures> Find(const BuildingReportInput& input, const ReportPlace& place, const DriftRow& row,
                                      WWindSide side, bool ofGypsum) {
  const StoreyResults& storey = input.design->storeys.at(static_cast<size_t>(row.level) - 1);
  const auto find = [&](WForceGroup group) {
    return FindDrift(storey, row.direction, GetRow(group, side), place.diaphragm, ofGypsum);
  };
  const StoreyDrift* wind = place.IsSeismic() ? nullptr : find(WForceGroup::Wind);
  const StoreyDrift* seismic = place.part == ReportPart::Wind ? nullptr : find(WForceGroup::Seismic);
  if (!wind && !seismic) return {};
  const auto rank = [](const StoreyDrift& drift) {  // an unknown drift has a small ratio, but fails
    return std::pair(!drift.passed, drift.atCentre ? drift.GetRatioAtCentre() : drift.GetRatio());
  };
  const bool takesSeismic = !wind || (seismic && rank(*seismic) > rank(*wind));
  const float height = GetHeight(input, row.level);
  if (place.part != ReportPart::Governing) return Describe(input, takesSeismic ? *seismic : *wind, height, 0);
  return ShowJudgedAlone(Describe(input, takesSeismic ? *seismic : *wind, height,
                                  takesSeismic ? DriftMark::SeismicGoverns : DriftMark::WindGoverns));
}

// Returns the rows of the table. Opposite directions of a force share a row if all values are the same. All levels
// are listed, even if the report shows fewer.
std::vector<DriftRow> GetRows(const BuildingReportInput& input, const ReportPlace& place) {
  std::vector<DriftRow> rows;
  for (int level = 1; level <= input.structure.GetLevelCount(); ++level) {
    DriftRow row{.level = level, .startsLevel = true};
    row.wallHeight = FormatLong(GetStoreyHeight(input.structure, level));
    for (const int direction : {0, 1})
      for (const bool ofGypsum : {false, true}) {
        row.direction = direction;
        std::array<std::optional<DriftRow::Figures>, 2> senses;
        for (const size_t sense : {0u, 1u})
          senses[sense] = Find(input, place, row, sense == 0 ? WWindSide::Side1 : WWindSide::Side0, ofGypsum);
        const bool same = senses[0] == senses[1];
        for (const size_t sense : {0u, 1u}) {
          if (!senses[sense] || (same && sense == 1)) continue;
          const DesignRow force = GetRow(WForceGroup::Wind, sense == 0 ? WWindSide::Side1 : WWindSide::Side0);
          row.arrow = same ? (direction == 0 ? "N-S" : "E-W") : GetForceArrow(direction, force);
          row.figures = *senses[sense];
          rows.push_back(row);
          row.startsLevel = false;
        }
      }
  }
  return rows;
}

// --- table of drifts ---

using Column = ReportColumn<DriftRow>;

auto Show(std::string DriftRow::Figures::*text) {
  return [text](const DriftRow& row) { return row.figures.*text; };
}
// Returns the column for the ratio of the largest drift or, if `atCentre` is true, of the drift at the centre of mass.
// Marks stand next to the ratio that is checked. Only AtEdge stands next to the other ratio.
Column GetRatioColumn(const char* heading, bool atCentre) {
  const auto isJudged = [atCentre](const DriftRow& row) { return row.figures.atCentre == atCentre; };
  Column column{heading, 8, Right, [=](const DriftRow& row) {
                  const std::string& ratio = atCentre ? row.figures.ratioAtCentre : row.figures.ratio;
                  constexpr unsigned ofOther = DriftMark::AtEdge;
                  const unsigned marks = row.figures.marks & (isJudged(row) ? ~ofOther : ofOther);
                  return ratio + GetSigns(marks, GetMarkNotes());
                }};
  column.warning = [=](const DriftRow& row) {
    return isJudged(row) && (row.figures.marks & (DriftMark::Exceeded | DriftMark::Unknown)) != 0;
  };
  return column;
}

std::vector<Column> GetColumns(const ReportPlace& place) {
  using F = DriftRow::Figures;
  std::vector<Column> columns{
      {"\nLevel", 7, Centre,
       [](const DriftRow& row) { return row.startsLevel ? std::to_string(row.level) : std::string(); }},
      {"\nDir|", 8, Centre, [](const DriftRow& row) { return row.arrow; }}};
  const auto add = [&](const std::vector<Column>& others) {
    columns.insert(columns.end(), others.begin(), others.end());
  };
  if (IsUSA() && place.IsSeismic()) {
    add({{"Actual %W Drift [%S]\nConst\ndefl", 8, Right, Show(&F::constantPart)},
         {"<\nMax\ndxe", 8, Right, Show(&F::elastic)},
         {"<\nLine\n", 6, Centre, Show(&F::line)},
         {"<\nMax\ndx", 7, Right, Show(&F::amplified)},
         {"<\nCenter of\nMass [%L]", 9, Right, Show(&F::centre)},
         {"<\nC of M\ndxe", 8, Right, Show(&F::elasticAtCentre)},
         {"<\nC of M\ndx|", 8, Right, Show(&F::amplifiedAtCentre)},
         {"Allowable %W Drift\nhsx\n[%L]", 8, Right, Show(&F::height)},
         {"<\nDelta a\n[%S]", 8, Right, Show(&F::limit)},
         GetRatioColumn("<\nRatio\nMax", false),
         GetRatioColumn("<\n<\nC of M", true)});
    return columns;
  }
  if (place.IsSeismic())
    add({{"Actual %W Drift [%S]\nRdRo/I\n", 8, Right, Show(&F::factor)},
         {"<\nConst\ndefl", 8, Right, Show(&F::constantPart)},
         {"<\nMax\ndefl", 8, Right, Show(&F::elastic)},
         {"<\nLine\n", 8, Centre, Show(&F::line)},
         {"<\nAmp\ndefl|", 8, Right, Show(&F::amplified)}});
  else
    add({{"Actual %W Drift [%S]\nMax\ndefl", 12, Right, Show(&F::amplified)},
         {"<\nLine\n|", 12, Centre, Show(&F::line)}});
  add({{"Allowable %W Drift\nhs\n[%L]", 9, Right, Show(&F::height)},
       {"<\nDrift\n[%S]", 9, Right, Show(&F::limit)},
       GetRatioColumn("<\nRatio\n", false)});
  return columns;
}

// --- notes below the table ---

// Returns the limit as a percentage of the height, as in 2.5%.
std::string GetSeismicLimitShare(const BuildingReportInput& input) {
  for (int level = 1; level <= input.structure.GetLevelCount(); ++level)
    for (const StoreyDrift& drift : input.design->storeys.at(static_cast<size_t>(level) - 1).drifts) {
      const float height = GetHeight(input, level) + drift.rise;
      if (!drift.ofGypsum && IsSeismic(drift.force.GetRow()) && height > 0)
        return Format("%.3g%%", 100 * drift.limit / height);
    }
  return {};
}

bool FollowsAsce(const BuildingReportInput& input) {
  return input.settings.design.HasAsceEarthquakes();
}

void AddAmplification(const BuildingReportInput& input, const std::vector<DriftRow>& rows, DocumentSection& section) {
  if (IsCanada()) {
    section.AddText(
        "Amp defl = Const + (Max defl - Const) RdRo / I. Const - the part of the deflection that does not increase "
        "with the force: shrinkage, slack in bolt holes, and the additional deformation in the Hold-down settings.");
    return;
  }
  const auto& Cd = input.structure.site.seismic.Cd;
  const bool byAsce = FollowsAsce(input);
  const auto write = [](float factor) { return Trim(FormatNumber(factor, 2, TRUNCATION_STYLE::KeepOneDecimal)); };
  section.AddText(std::string(byAsce ? "ASCE 7 Eqn. 12.8-15: " : "") +
                  "dx = dxc + (dxe - dxc) Cd / Ie. dxc is the part that does not increase with the force: shrinkage, "
                  "slack in bolt holes, and the additional deformation in the Hold-down settings.\n" +
                  Format("Deflection amplification factor Cd%s = %s (E-W), %s (N-S)\n",
                         byAsce ? " from Table 12.2-1" : "", write(Cd[1]), write(Cd[0])) +
                  "Importance factor Ie = " + rows.front().figures.importance);
}

bool HasWindDrift(const BuildingReportInput& input) {
  return std::ranges::any_of(input.design->storeys, [](const StoreyResults& storey) {
    return std::ranges::any_of(storey.drifts,
                               [](const StoreyDrift& drift) { return !IsSeismic(drift.force.GetRow()); });
  });
}

bool HasDriftUpToShedRoof(const BuildingReportInput& input) {
  return std::ranges::any_of(input.design->storeys, [](const StoreyResults& storey) {
    return std::ranges::any_of(storey.drifts, [](const StoreyDrift& drift) { return drift.rise > DefaultTolerance; });
  });
}

void AddLimit(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (place.part != ReportPart::Seismic && HasWindDrift(input))
    section.AddText(IsCanada()
                        ? "Wind: at service level, 1/500 of the height hs (NBC 4.1.3.5.(3))."
                        : Format("Wind: serviceability limit, 1/%d of the height hs, from the Design settings%s.",
                                 input.settings.design.windDriftLimit, FollowsAsce(input) ? " (ASCE 7 CC.2.2)" : ""));
  const std::string share = GetSeismicLimitShare(input);
  if (place.part != ReportPart::Wind && !share.empty()) {
    const std::string limit = "Seismic: " + share + " of the height ";
    section.AddText(IsCanada() ? limit + "hs (" + GetDriftClause(input) + ")."
                    : FollowsAsce(input)
                        ? limit +
                              "hsx (ASCE 7 12.12). The seismic drift limit requires that interior walls, partitions, "
                              "ceilings and exterior walls are detailed to accommodate the drift."
                        : limit + "hsx.");
  }
  section.AddText(SpellForCountry(
      std::string(
          "For the drift limit, the height hs of a storey is measured from floor to floor. On the top storey hs "
          "is the height of the walls") +
      (HasDriftUpToShedRoof(input) ? ", and below a shed roof the height up to that roof" : "") +
      ". Line - the shear line with the largest drift."));
}

void AddJudgedPlace(const ReportPlace& place, const std::vector<DriftRow>& rows, DocumentSection& section) {
  if (std::ranges::any_of(rows, [](const DriftRow& row) { return row.figures.line == CentreOfMass; }))
    section.AddText(std::string(CentreOfMass) +
                    " - the drift at the center of mass, which is compared with the limit.");
  if (IsCanada() || !place.IsSeismic()) return;
  const bool atCentre = std::ranges::any_of(rows, [](const DriftRow& row) { return row.figures.atCentre; });
  section.AddText(atCentre ? "The drift at the center of mass is compared with the limit."
                  : place.IsRigid()
                      ? "The drift of the outermost shear lines is compared with the limit, because the building has a "
                        "torsional irregularity."
                      : "With flexible diaphragms, the largest drift of all shear lines is compared with the limit.");
}

// The table of wall deflections has the deflections under the design forces, which are the largest of all load cases.
void AddFloor(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (!place.IsRigid() || !place.IsSeismic() || input.settings.design.distribution != ForceSharing::ByStiffness) return;
  const char* drift = IsUSA() ? "Max dxe" : "Max defl";
  section.AddText(std::string("The drift is that of a rigid floor or roof in equilibrium on its shear walls. So ") +
                  drift + " can differ a little from the total in the table of wall deflections, which follows from " +
                  "the design force of each wall.");
}

void AddOpenEnds(const std::vector<DriftRow>& rows, DocumentSection& section) {
  for (const DriftRow& row : rows)
    if (!row.figures.timesFurther.empty())
      section.AddText(Format(
          "Level %d, %s: the building extends beyond its shear lines. The drift at its end is %s times that of "
          "line %s, and is compared with the limit%s.",
          row.level, row.arrow, row.figures.timesFurther, row.figures.line, row.figures.atCentre ? " under Max" : ""));
}

void AddTilt(const std::vector<DriftRow>& rows, DocumentSection& section) {
  if (std::ranges::none_of(rows, [](const DriftRow& row) { return row.level > 1; })) return;
  section.AddText(
      "Upper walls rotate if the walls below lift at one end. The drift does not include the rotation of upper walls. "
      "For narrow stacked walls, add to the drift of a wall: its height x the sum of da / b of the walls below (da - "
      "hold-down displacement, b - length of the wall).");
}

// Mentions tie-down rods that only pass through a level where dead load prevents uplift. The
// calculation leaves out their elongation there.
void AddPassingRods(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const auto passes = [&](const RodResult& rod) {
    return rod.diaphragm == place.diaphragm && IsSeismic(rod.row) == place.IsSeismic() && rod.rod.demand > 0 &&
           rod.plate.demand <= 0;
  };
  if (std::ranges::any_of(input.design->rods, passes))
    section.AddText(
        "The drift does not include the elongation of tie-down rods on levels where the dead load prevents uplift. A "
        "rod that only passes through such a level also elongates there, so the walls above lift further. The real "
        "drift of the levels above is then larger than listed.");
}

}  // namespace

void WriteStoreyDrift(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  const std::vector<DriftRow> rows = GetRows(input, place);
  if (rows.empty()) return;
  AddTable<DriftRow>(section, GetColumns(place), rows);
  unsigned marks = 0;
  for (const DriftRow& row : rows) marks |= row.figures.marks;
  AddMarkNotes(section, marks, GetMarkNotes());
  if (place.IsSeismic()) AddAmplification(input, rows, section);
  section.Add(ReportParagraph::Style::Bold, "Allowable drift:");
  AddLimit(input, place, section);
  if (place.part != ReportPart::Seismic && !input.design->untilTightened.empty())
    section.AddText(
        "The wind drift is that of hold-downs which are tightened again when the wood is dry. It does not include the "
        "gap by which the wood below them has shrunk before that.");
  AddJudgedPlace(place, rows, section);
  AddFloor(input, place, section);
  AddOpenEnds(rows, section);
  AddTilt(rows, section);
  AddPassingRods(input, place, section);
  if (place.part != ReportPart::Wind) AddGreenFramingNote(input, place, section);
}

void WriteStoreyDriftCsv(const BuildingReportInput& input, const ReportPlace& place, std::string& text) {
  using F = DriftRow::Figures;
  std::vector<CsvColumn<DriftRow>> columns{{"Level", [](const DriftRow& row) { return std::to_string(row.level); }},
                                           {" Dir", &DriftRow::arrow},
                                           {" Wall Height", &DriftRow::wallHeight}};
  const auto add = [&](std::initializer_list<CsvColumn<DriftRow>> more) {
    columns.insert(columns.end(), more.begin(), more.end());
  };
  const auto ratio = [](bool atCentre) { return GetRatioColumn("", atCentre).text; };
  if (!place.IsSeismic())
    add({{"Max defl", Show(&F::amplified)}, {" Line", Show(&F::line)}});
  else if (IsUSA())
    add({{"Max dxe", Show(&F::elastic)},
         {" Line", Show(&F::line)},
         {" Max dx", Show(&F::amplified)},
         {" Center of Mass", Show(&F::centre)},
         {" C of M dxe", Show(&F::elasticAtCentre)},
         {" C of M dx", Show(&F::amplifiedAtCentre)}});
  else
    add({{"RdRo", Show(&F::factor)},
         {" I", Show(&F::importance)},
         {" Max defl", Show(&F::elastic)},
         {" Line", Show(&F::line)},
         {" Amp defl", Show(&F::amplified)}});
  if (IsUSA() && place.IsSeismic())
    add({{" hsx", Show(&F::height)},
         {" Delta a", Show(&F::limit)},
         {" Ratio Max", ratio(false)},
         {" Ratio C of M", ratio(true)}});
  else
    add({{" hs", Show(&F::height)}, {" Drift", Show(&F::limit)}, {" Ratio", ratio(false)}});
  AddCsvTable(text, "Storey Drift " + GetCsvQualifier(place), columns, GetRows(input, place));
}
