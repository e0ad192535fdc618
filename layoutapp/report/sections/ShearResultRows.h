#pragma once
// The strength of each shear line, of its walls and their pieces, against the forces of one part of the report.
#include "layoutapp/report/ReportSections.h"
#include "layoutapp/report/sections/ReportRows.h"

namespace ShearMark {
enum : unsigned {
  Exceeded = 0x1,
  NoCapacity = 0x2,
  Brittle = 0x4,          // Canada: panels buckle, or nails fail, before they yield
  NeedsHolddowns = 0x8,   // Canada
  Limited = 0x10,         // US: as a perforated wall
  SeismicGoverns = 0x20,  // in the part on both: this row's force, elsewhere that the wall was chosen for it; likewise
  WindGoverns = 0x40,
  Unchecked = 0x80,  // of a rigidity that was entered alone
};
}

struct ShearRow {
  enum class Of { Line, Wall, Piece, Opening };
  Of of = Of::Line;
  int direction = 0;
  std::string line, level, label;
  std::string groups = {};
  std::string arrow = {};              // "S->N", or both
  std::string corner = {}, load = {};  // of wind: where it comes from, and its case
  std::optional<float> length = {};    // full-height sheathing
  std::optional<float> force = {}, unitShear = {}, greatestShear = {};
  BySide<std::optional<float>> factors{};      // of the unblocked and the slender side
  BySide<std::optional<float>> capacities{};   // per length: US with these factors, Canada of the nails alone
  BySide<std::optional<float>> resistances{};  // Canada: with hold-downs and buckling
  std::optional<float> perforation = {};       // Co
  std::optional<float> holddowns = {};         // Jhd
  std::string rule = {};                       // by which the sides are combined
  std::optional<float> unitCapacity = {}, capacity = {};
  std::optional<float> ratio = {};
  unsigned marks = 0;  // of ShearMark
  bool tight = false;  // the force before hold-downs have taken up their slack, which is greater

  bool HasFailed() const {
    using namespace ShearMark;
    return (marks & (Exceeded | NoCapacity | Brittle | NeedsHolddowns)) != 0;
  }
};

// By direction, line, level and wall. Rows of both senses of a force that print the same are one. `pieces`: of walls
// with openings.
std::vector<ShearRow> GetShearRows(const BuildingReportInput& input, const ReportPlace& place, bool pieces);

// Warns of the lines on which no forces were found that move all walls alike.
void AddUnsettledLines(const BuildingReportInput& input, const ReportPlace& place, DeflectionUse use,
                       DocumentSection& section);
