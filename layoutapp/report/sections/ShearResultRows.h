#pragma once
// Rows with the strength of shear lines, walls and segments, and the forces on them in one part of the report.
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"

namespace ShearMark {
enum : unsigned {
  Exceeded = 0x1,
  NoCapacity = 0x2,
  Brittle = 0x4,         // Canada: panels buckle, or nails fail in a brittle mode
  NeedsHolddowns = 0x8,  // Canada: fails for lack of hold-downs
  Limited = 0x10,        // US: the capacity is the greatest one that is permitted for perforated walls
  // If a table combines wind and seismic force: the force in this row is seismic. In other tables: seismic force
  // determined the construction of the wall. WindGoverns means the same for wind.
  SeismicGoverns = 0x20,
  WindGoverns = 0x40,
  Unchecked = 0x80,  // the user has entered only a rigidity
};
}

struct ShearRow {
  enum class Of { Line, Wall, Piece, Opening };
  Of of = Of::Line;
  int direction = 0;
  std::string line, level, label;
  std::string groups = {};
  std::string arrow = {};              // as in S->N, or both directions
  std::string corner = {}, load = {};  // the corner from which wind comes, and its load case
  std::optional<float> length = {};    // length of the full-height sheathing
  std::optional<float> force = {}, unitShear = {}, greatestShear = {};
  BySide<std::optional<float>> factors{};  // factors for unblocked and for slender sides
  // Unit shear capacities of the sides. US: including `factors`. Canada: of the nails alone.
  BySide<std::optional<float>> capacities{};
  BySide<std::optional<float>> resistances{};  // Canada: capacities with the effects of hold-downs and panel buckling
  std::optional<float> perforation = {};       // factor Co
  std::optional<float> holddowns = {};         // factor Jhd
  std::string rule = {};                       // letter of the rule by which the strengths of both sides are combined
  std::optional<float> unitCapacity = {}, capacity = {};
  std::optional<float> ratio = {};
  unsigned marks = 0;  // bits of ShearMark
  // True: the row shows the force before hold-downs take up their slack, because
  // it is greater than the force after that.
  bool tight = false;

  bool HasFailed() const {
    using namespace ShearMark;
    return (marks & (Exceeded | NoCapacity | Brittle | NeedsHolddowns)) != 0;
  }
};

// Returns the rows by direction, line, level and wall. If both directions of a force give the same texts, they share a
// row. `pieces`: adds rows for the segments of walls with openings.
std::vector<ShearRow> GetShearRows(const BuildingReportInput& input, const ReportPlace& place, bool pieces);

// Warns of lines for which no distribution of forces was found that deflects all walls equally.
void AddUnsettledLines(const BuildingReportInput& input, const ReportPlace& place, DeflectionUse use,
                       DocumentSection& section);
