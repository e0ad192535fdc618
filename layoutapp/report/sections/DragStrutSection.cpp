// Reports the axial forces along the shear lines, where force is transferred between walls and openings or gaps.
#include <algorithm>
#include <cmath>
#include <tuple>

#include "building/lateral/GeneratedLoads.h"
#include "building/lateral/Overstrength.h"
#include "building/site/WSeismicSite.h"
#include "common/text/NameList.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/ResultsCsv.h"
#include "layoutapp/report/sections/CanadianSeismicNotes.h"
#include "layoutapp/report/sections/ReportRows.h"
#include "platform/core/Text.h"

namespace {

using enum CellAlign;

// The drag strut forces at one place of a shear line. In the report, an arrow to the right means a force from south to
// north or from west to east; an arrow to the left, the opposite one.
struct StrutRow {
  std::string level, line, wall, position;
  float x = 0, y = 0;
  std::string windCase = {}, note = {};
  std::array<float, 2> strut{}, strap{}, lineForce{};  // forces in each direction
  bool ofLine = false;                                 // true: the row only shows the force of the shear line
  bool atWallEnd = false;
  std::array<bool, 2> seismic{};  // by direction; true: seismic force governs there, not wind
};
constexpr int Forwards = 0, Backwards = 1;

bool HasStrap(const StrutRow& row) {
  return !row.ofLine && !(IsNearZero(row.strap[Forwards]) && IsNearZero(row.strap[Backwards]));
}

class StrutRows {
 public:
  StrutRows(const BuildingReportInput& input, const ReportPlace& place) : input_(input), place_(place) {}

  std::vector<StrutRow> Make(bool withLineForces) {
    std::vector<const DragStrutResult*> struts;
    for (const DragStrutResult& strut : input_.design->dragStruts)
      if (strut.diaphragm == place_.diaphragm && input_.IsShown(strut.level)) struts.push_back(&strut);
    std::ranges::stable_sort(struts, {}, [&](const DragStrutResult* strut) {
      const WShearLine& line = input_.structure.lines[strut->line];
      const bool alongY = line.GetOrientation() == WLineOrientation::ConstantX;
      return std::tuple(strut->level, alongY ? 0 : 1, line.GetConstant(), strut->line, alongY ? strut->y : strut->x);
    });
    const DragStrutResult* last = nullptr;
    for (const DragStrutResult* strut : struts) {
      StrutRow row = MakeRow(*strut);
      if (!HasForce(row)) continue;
      if (withLineForces && (!last || last->level != strut->level || last->line != strut->line)) {
        rows_.push_back(MakeLineRow(*strut, row));
      }
      last = strut;
      rows_.push_back(std::move(row));
    }
    return std::move(rows_);
  }

 private:
  static bool HasForce(const StrutRow& row) {
    const auto is = [](float force) { return !IsNearZero(force); };
    return std::ranges::any_of(row.strut, is) || HasStrap(row);
  }

  // Returns the row with the force of a line. If wind governs some members of the line and seismic
  // force others, the greater force is shown.
  StrutRow MakeLineRow(const DragStrutResult& strut, const StrutRow& first) const {
    StrutRow line = first;
    line.wall = line.line;
    line.windCase = line.note = "";
    line.position = "Shearline force";
    line.ofLine = true;
    if (place_.part != ReportPart::Governing) return line;
    for (const int sense : {Forwards, Backwards}) {
      const float wind = strut.lineForce[GetIndex(false, sense)], seismic = strut.lineForce[GetIndex(true, sense)];
      line.seismic[sense] = seismic > wind;
      line.lineForce[sense] = std::max(wind, seismic);
    }
    return line;
  }

  StrutRow MakeRow(const DragStrutResult& strut) const {
    StrutRow row{.level = GetLevelTitle(strut.level),
                 .line = "Line " + input_.structure.lines[strut.line].name,
                 .wall = input_.structure.walls.GetAt(strut.wall)->GetBaseName(),
                 .position = GetPosition(strut),
                 .x = strut.x,
                 .y = strut.y,
                 .atWallEnd = strut.edge != WEndSide::Unset && strut.opening < 0};
    for (const int sense : {Forwards, Backwards}) {
      row.seismic[sense] = IsSeismicGreater(strut, sense);
      const size_t index = GetIndex(row.seismic[sense], sense);
      row.strut[sense] = strut.force[index];
      row.strap[sense] = strut.strap[index];
      row.lineForce[sense] = strut.lineForce[index];
    }
    row.windCase = GetWindCase(strut, row.seismic);
    if ((row.seismic[Forwards] || row.seismic[Backwards]) && strut.note != 0) row.note = std::to_string(strut.note);
    return row;
  }

  // True if seismic force governs in this direction. Wind may govern in the opposite direction: then one kind of force
  // causes tension, and the other causes compression.
  bool IsSeismicGreater(const DragStrutResult& strut, int sense) const {
    if (place_.part != ReportPart::Governing) return place_.IsSeismic();
    const auto getLargest = [&](bool seismic) {
      const size_t index = GetIndex(seismic, sense);
      return std::max(std::abs(strut.force[index]), strut.strap[index]);
    };
    return getLargest(true) > getLargest(false);
  }
  static size_t GetIndex(bool seismic, int sense) {
    return static_cast<size_t>(GetRows(seismic ? WForceGroup::Seismic : WForceGroup::Wind)[sense]);
  }

  static std::string GetPosition(const DragStrutResult& strut) {
    if (strut.edge == WEndSide::Unset) return "Below Upper Wall End";
    const char* side = strut.edge == WEndSide::Near ? "Left" : "Right";
    return strut.opening < 0 ? Format("%s Wall End", side) : Format("%s Opening %d", side, strut.opening + 1);
  }

  std::string GetWindCase(const DragStrutResult& strut, const std::array<bool, 2>& seismic) const {
    const LineLevelResults& line = input_.design->At(strut.line, strut.level);
    std::vector<std::string> cases;
    for (const int sense : {Forwards, Backwards}) {
      if (seismic[sense]) continue;
      std::string text = GetWindCaseText(input_, line, GetRows(WForceGroup::Wind)[sense], strut.diaphragm);
      if (!text.empty() && std::ranges::find(cases, text) == cases.end()) cases.push_back(std::move(text));
    }
    return JoinTexts(cases, ",");
  }

  const BuildingReportInput& input_;
  const ReportPlace& place_;
  std::vector<StrutRow> rows_;
};

using Column = ReportColumn<StrutRow>;

std::string WriteForce(float force) {
  return IsNearZero(force) ? "" : FormatExactForce(force);
}

// Returns the governing kind of force for each direction, as in W,S. Directions without a force are left out.
std::string DescribeGroups(const StrutRow& row) {
  std::string text;
  for (const int sense : {Forwards, Backwards}) {
    const bool hasForce =
        row.ofLine ? !IsNearZero(row.lineForce[sense]) : !IsNearZero(row.strut[sense]) || !IsNearZero(row.strap[sense]);
    const std::string group = row.seismic[sense] ? "S" : "W";
    if (hasForce && text != group) AppendToList(text, group, ",");
  }
  return text;
}

std::vector<Column> GetColumns(const ReportPlace& place) {
  const bool wind = place.part != ReportPart::Seismic, seismic = place.part != ReportPart::Wind;
  const auto getPlace = [](float StrutRow::*coordinate) {
    return [coordinate](const StrutRow& row) {
      return row.ofLine ? std::string() : FormatLength(row.*coordinate, {.precision = 2});
    };
  };
  std::vector<Column> columns{
      InWords<StrutRow>({"%1\nLine-\nWall|", 9, Left, [](const StrutRow& row) { return row.wall; }}),
      InWords<StrutRow>({"\nPosition on Wall\nor Opening", 20, Left, [](const StrutRow& row) { return row.position; }}),
      {"\nLocation [%L]\nX", 9, Right, getPlace(&StrutRow::x)},
      {"\n<\nY|", 9, Right, getPlace(&StrutRow::y)}};
  if (wind && seismic) columns.push_back({"\nWind,\nSeis.|", 6, Centre, DescribeGroups});
  if (IsUSA() && wind)
    columns.push_back({"\nLoad\nCase|", 9, Centre, [](const StrutRow& row) { return row.windCase; }});
  if (IsCanada() && seismic) columns.push_back({"\n\nNotes|", 9, Centre, [](const StrutRow& row) { return row.note; }});
  columns.push_back({"Drag Strut\nForce [%F]\n--->", 10, Right, [](const StrutRow& row) {
                       return WriteForce((row.ofLine ? row.lineForce : row.strut)[Forwards]);
                     }});
  columns.push_back({"<\n<\n<---|", 10, Right, [](const StrutRow& row) {
                       return WriteForce((row.ofLine ? row.lineForce : row.strut)[Backwards]);
                     }});
  const auto strap = [](int sense) {
    return [sense](const StrutRow& row) { return row.ofLine ? std::string() : WriteForce(row.strap[sense]); };
  };
  columns.push_back({"Strap/Blocking\nForce [%F]\n--->", 10, Right, strap(Forwards)});
  columns.push_back({"<\n<\n<---", 10, Right, strap(Backwards)});
  return columns;
}

// US: explains which seismic force drag struts are designed for. This depends on the seismic design category.
std::string GetCollectorLegend(const BuildingReportInput& input, const ReportPlace& place, bool perforated) {
  if (!input.settings.design.HasAsceEarthquakes()) return {};
  enum Category { A, B, C };
  const int category = WSeismicSite(input.structure.site, input.settings.design).GetDesignCategory();
  const bool isComputed = !input.design->seismic.storeys.empty();  // false: the user entered all loads
  std::string text;
  if (category > B)
    text += isComputed ? "For SDC C-F, it is the greater of the design shearline force and the diaphragm force Fpx. "
                       : "For SDC C-F, calculate the diaphragm force Fpx by hand. If Fpx exceeds the shearline force, "
                         "design the drag struts for Fpx (ASCE 7 12.10.2.1). ";
  if (category > B && isComputed && HasEntered(input.structure, WLoadType::Seismic))
    text +=
        "Fpx does not include the seismic loads that you entered: calculate it by hand for these (ASCE 7 12.10.2.1). ";
  if (category > C && !place.IsRigid())
    text +=
        "For SDC D-F, if the plan has a re-entrant corner, horizontal irregularities 2, 3, or 4 are input, or "
        "vertical irregularity 4 detected or input, 25% increase from 12.3.3.4 applied. ";
  else if (category > C && input.structure.site.seismic.torsionByProgram)
    text +=
        "For SDC D-F, if horizontal irregularities 1a, 1b or a re-entrant corner are detected, or if other "
        "horizontal irregularities are input, or if vertical irregularity 4 detected or input, 25% increase from "
        "12.3.3.4 applied. ";
  else if (category > C)
    text +=
        "For SDC D-F, if any horizontal irregularities are input or detected, the plan has a re-entrant corner, or "
        "if vertical irregularity 4 detected or input, 25% increase from 12.3.3.4 applied. ";
  if (category > A && !FindEndingLines(*input.design).empty())
    text += Format(
        "Forces from walls above are multiplied by %.1f if their shear line does not continue below. The overstrength "
        "factor is used in place of rho (ASCE 7 12.3.3.3). ",
        GetOverstrengthFactor(input.structure.site.seismic.system, place.diaphragm));
  if (perforated) text += "For perforated walls, this force is converted to vmax using 4.3.6.4.1.1.";
  return text;
}

// Returns the text that explains the table of drag struts, and says on which force the table is based. `noted`: true if
// some rows are based on another force, which a note below the table names.
std::string GetLegend(const BuildingReportInput& input, const ReportPlace& place, bool noted) {
  const LayoutDesignSettings& settings = input.settings.design;
  const bool byCapacity = settings.dragStrutBasis == ForceBasis::WallCapacity, seismic = place.part != ReportPart::Wind;
  std::string text =
      "Axial force in transfer element at openings, gaps, or changes in design shear along shearline. + : tension; - : "
      "compression. ";
  if (input.structure.GetLevelCount() > 1)
    text +=
        "Forces from walls above are applied either where these walls stand or along the whole line, whichever gives "
        "the greater drag strut force. ";
  if (IsCanada()) {
    text += byCapacity ? "Based on capacity of shearwall"
            : seismic  ? "Based on shearline force"
                       : "Based on factored shearline force";
    if (!seismic) return text + ".";
    return text + (noted ? " unless otherwise noted below." : ".") +
           (byCapacity ? "" : " Seismic force is multiplied by 1.2.");
  }
  const bool perforated =
      std::any_of(input.structure.walls.begin(), input.structure.walls.end(),
                  [](const WShearWall* wall) { return wall->type == WallType::Perforated && !wall->openings.empty(); });
  if (byCapacity)
    text += "Based on capacity of shearwall, includes perforation factor Co. ";
  else if (!seismic)
    text += std::string("Based on ASD-factored shearline force") +
            (perforated ? " (vmax from 4.3.6.4.1.1 for perforated walls)." : ".");
  else
    text += "Based on ASD-factored shearline force shown. ";
  return seismic ? text + GetCollectorLegend(input, place, perforated && !byCapacity) : text;
}

// Canada: true if this design is for the weaker of two earthquakes, as for hospitals.
// Drag struts have to resist the stronger one.
bool IsOfWeakerEarthquake(const BuildingReportInput& input, const ReportPlace& place) {
  return place.part != ReportPart::Wind && !GetAdditionalDesign(input).empty();
}

}  // namespace

void WriteDragStruts(const BuildingReportInput& input, const ReportPlace& place, DocumentSection& section) {
  if (IsOfWeakerEarthquake(input, place)) {
    section.AddText(
        "For seismic forces on drag struts, see the report of the design for earthquakes of 2% in 50 years.");
    if (place.IsSeismic()) return;
  }
  const std::vector<StrutRow> rows = StrutRows(input, place).Make(IsUSA() && place.part != ReportPart::Wind);
  if (rows.empty()) return;
  AddTable<StrutRow>(section, GetColumns(place), rows,
                     {{GroupOpens::Headings, [](const StrutRow& row) { return row.level; }, LeastRoom},
                      {GroupOpens::Rule, [](const StrutRow& row) { return row.line; }}});
  const bool noted = std::ranges::any_of(rows, [](const StrutRow& row) { return !row.note.empty(); });
  const bool strapped = std::ranges::any_of(rows, HasStrap);
  section.AddNote(std::string("Legend: ") +
                  (place.part == ReportPart::Governing
                       ? "W, S - wind or seismic force governs, W,S - wind for ---> and seismic for <---; "
                       : "") +
                  "---> - force from south to north or from west to east; <--- - the opposite direction. " +
                  GetLegend(input, place, noted));
  if (std::string entry = ExplainForcesInMembrix(input, place); !entry.empty()) section.AddText(std::move(entry));
  if (std::ranges::any_of(rows, &StrutRow::atWallEnd))
    section.AddText(
        "Beyond the end of a wall, the drag strut (collector) continues in the floor or roof to the end of the "
        "building. Without a drag strut to the end of the building, other lines get more force than they are designed "
        "for." +
        std::string(input.structure.blocks.GetSize() > 1
                        ? " The calculation assumes that floors and roofs deliver their force evenly along the line. "
                          "Where two blocks with different wind or weight meet, the force may be up to 40 % higher "
                          "than listed: design the drag struts there for 1.4 times the listed force."
                        : ""));
  if (strapped)
    section.AddText(
        "Strap/Blocking - force in the straps and blocking above and below an opening with force transfer, at the edge "
        "of the opening.");
  if (noted)
    section.AddText(
        "9 Based on 1.2 times the force on the shear line, which is greater than the force from the capacity of the "
        "walls.");
}

// Writes the older columns in their original places, because other programs may read this file. The columns for
// straps come last, and only if there are any.
void WriteDragStrutsCsv(const BuildingReportInput& input, const ReportPlace& place, std::string& text) {
  if (IsOfWeakerEarthquake(input, place)) return;
  const std::vector<StrutRow> rows = StrutRows(input, place).Make(false);
  std::vector<CsvColumn<StrutRow>> columns{
      {"Level", &StrutRow::level},
      {" Line", &StrutRow::line},
      {" Wall", &StrutRow::wall},
      {" Position", &StrutRow::position},
      {" Location X", [](const StrutRow& row) { return FormatLength(row.x, {.precision = 2}); }},
      {" Location Y", [](const StrutRow& row) { return FormatLength(row.y, {.precision = 2}); }}};
  if (IsUSA() && !place.IsSeismic()) columns.push_back({"Load Case", &StrutRow::windCase});
  if (IsCanada() && place.IsSeismic()) columns.push_back({"Notes", &StrutRow::note});
  const auto force = [](std::array<float, 2> StrutRow::*forces, size_t sense) {
    return [=](const StrutRow& row) { return WriteForce((row.*forces)[sense]); };
  };
  columns.push_back({"Drag Strut Force -->", force(&StrutRow::strut, Forwards)});
  columns.push_back({" Drag Strut Force <--", force(&StrutRow::strut, Backwards)});
  if (std::ranges::any_of(rows, HasStrap)) {
    columns.push_back({" Strap/Blocking Force -->", force(&StrutRow::strap, Forwards)});
    columns.push_back({" Strap/Blocking Force <--", force(&StrutRow::strap, Backwards)});
  }
  AddCsvTable(text, "Drag Strut Forces " + GetCsvQualifier(place), columns, rows);
}
