#include "building/bracing/PanelRating.h"

#include <algorithm>
#include <cmath>

#include "building/framing/Fasteners.h"
#include "common/units/Lengths.h"

namespace {

constexpr float Slack = 1e-5f;
// True if a spacing was entered and is within the limit. The rules take an inch as 25 mm: 6 in count as 150 mm.
bool IsUpTo(float spacing, float limit) {
  return spacing > 0 && spacing <= limit * 25.4f / 25 + 0.01f;
}
constexpr int NoClass = -1, NotPermitted = -6;

struct SideFacts {
  bool gypsum = false, panel = false, diagonal = false, blocked = false;
  FastenerKind kind = FastenerKind::Unset;
  float thickness = 0, diameter = 0, length = 0, edgeSpacing = 0, fieldSpacing = 0, studSpacing = 0;
};

SideFacts GetSideFacts(const WShearWall& wall, int side) {
  const SheathingSide& own = wall.sides.at(side);
  const SheathingClass material = own.sheathing.GetDesignClass();
  SideFacts facts;
  facts.gypsum = material == SheathingClass::Gypsum;
  facts.panel = material == SheathingClass::WoodPanel;
  facts.diagonal = !IsCanada() && (own.sheathing.material == SheathingMaterial::DiagonalLumber ||
                                   own.sheathing.material == SheathingMaterial::DoubleDiagonalLumber);
  facts.blocked = own.fastening.blocked;
  facts.kind = own.fastening.kind;
  facts.thickness = own.HasSheathing() ? InMillimetres(own.sheathing.thickness) : 0;
  facts.diameter = InMillimetres(GetFastenerDiameter(own.fastening));
  facts.length = InMillimetres(GetFastenerLength(own.fastening));
  facts.edgeSpacing = InMillimetres(own.fastening.edgeSpacing);
  facts.fieldSpacing = InMillimetres(own.fastening.fieldSpacing);
  facts.studSpacing = InMillimetres(wall.spacing);
  return facts;
}

int GetGypsumDesignation(const SideFacts& side) {
  if (side.kind == FastenerKind::Unset) return NoDesignation;
  struct Row {
    float studs, studsBlocked, edge, edgeBlocked;
  };
  static constexpr Row rows[] = {
      {600, 600, 200, 300}, {400, 400, 200, 200}, {400, 600, 150, 200}, {400, 400, 100, 100}};
  int best = NoDesignation;
  for (int row = 0; row < 4; ++row) {
    // True if the edge nails may be as far apart as `edgeBlocked`. In row 0 this holds for all fasteners but drywall
    // nails, in the other rows for panels with blocked edges.
    const bool second = row == 0 ? side.kind != FastenerKind::DrywallNail : side.blocked;
    const float studs = side.blocked ? rows[row].studsBlocked : rows[row].studs;
    const float edge = second ? rows[row].edgeBlocked : rows[row].edge;
    if (IsUpTo(side.studSpacing, studs) && IsUpTo(side.edgeSpacing, edge)) best = row;
  }
  return best;
}

int GetWoodDesignation(const SideFacts& side) {
  struct Row {
    int code;
    bool blocked;
    float thickness, studs, edge, length, diameter;
  };
  static constexpr Row rows[] = {{5, false, 9.5f, 400, 150, 51, 2.84f}, {6, true, 11, 600, 150, 63, 3.25f},
                                 {7, true, 11, 600, 100, 63, 3.25f},    {8, true, 11, 600, 75, 63, 3.25f},
                                 {9, true, 15.5f, 600, 75, 63, 3.66f},  {10, false, 19, 600, 10000, 63, 3.66f}};
  int best = NoDesignation;
  for (const Row& row : rows) {
    if ((row.code == 10) != side.diagonal) continue;
    const bool passes = (side.blocked || !row.blocked) && side.thickness >= row.thickness - Slack &&
                        IsUpTo(side.studSpacing, row.studs) && IsUpTo(side.edgeSpacing, row.edge) &&
                        std::round(side.length) >= row.length && side.diameter >= row.diameter - Slack;
    if (passes) best = row.code;
  }
  return best;
}

// Returns the class of a panel's thickness. A thickness between two classes belongs to the thinner one.
int GetThicknessClass(float thickness) {
  if (thickness >= 15 - Slack) return 2;
  return thickness >= 11 - Slack ? 1 : 0;
}

int GetDiameterClass(float diameter, int thicknessClass) {
  static constexpr float thin[] = {2.52f, 2.84f, 3.25f}, thick[] = {3.25f, 3.76f};
  const std::span<const float> limits = thicknessClass == 0 ? std::span<const float>(thin) : thick;
  int found = NoClass;
  for (int row = 0; row < static_cast<int>(limits.size()); ++row)
    if (diameter >= limits[row] - Slack) found = row;
  return found;
}

// Returns the index of the first limit that the value doesn't exceed, or NoClass. Limits are in ascending order.
int FindClass(std::span<const float> limits, float value) {
  for (int row = 0; row < static_cast<int>(limits.size()); ++row)
    if (IsUpTo(value, limits[row])) return row;
  return NoClass;
}

// Returns 0 to 3 if the nails at panel edges are at most 75, 100, 125 or 150 mm apart, and NoClass if they are
// further apart or their spacing is unknown.
int GetEdgeClass(const SideFacts& side) {
  static constexpr float spacings[] = {75, 100, 125, 150};
  return FindClass(spacings, side.edgeSpacing);
}

int GetBlockedGrade(const SideFacts& side, int thickness, int diameter) {
  static constexpr int grades[3][3][4] = {
      {{0, 1, 2, 2}, {1, 1, 2, 2}, {1, 2, 2, 2}}, {{2, 2, 2, 3}, {2, 2, 2, 3}, {}}, {{2, 2, 2, 3}, {2, 2, 3, 3}, {}}};
  return grades[thickness][diameter][3 - GetEdgeClass(side)];
}

int GetUnblockedGrade(const SideFacts& side, int thickness, int diameter) {
  constexpr int No = NotPermitted;
  static constexpr int close[3][3][4] = {{{0, 0, No, No}, {1, 0, No, No}, {1, 1, 0, 0}},
                                         {{2, 1, 0, 0}, {2, 1, 0, 0}, {}},
                                         {{2, 1, 0, 0}, {2, 2, 0, 0}, {}}};
  static constexpr int wide[3][3][4] = {{{0, No, No, No}, {0, 0, No, No}, {1, 0, No, No}},
                                        {{1, 0, No, No}, {1, 0, No, No}, {}},
                                        {{1, 0, No, No}, {2, 1, 0, 0}, {}}};
  static constexpr float spacings[] = {300, 400, 500, 600};
  const int studs = FindClass(spacings, side.studSpacing);
  if (studs == NoClass) return NotPermitted;
  return (IsUpTo(side.fieldSpacing, 150) ? close : wide)[thickness][diameter][studs];
}

bool IsBare(const WShearWall& wall, int side) {
  return !wall.sides.at(side).HasSheathing();
}
SheathingClass GetClass(const WShearWall& wall, int side) {
  return wall.sides.at(side).sheathing.GetDesignClass();
}
bool HasClass(const WShearWall& wall, SheathingClass material) {
  return GetClass(wall, 0) == material || GetClass(wall, 1) == material;
}

}  // namespace

std::string GetDesignationName(int code) {
  static constexpr const char* names[] = {"GWB-A", "GWB-B", "GWB-C", "GWB-D", "GWB-O", "WSP-A",
                                          "WSP-B", "WSP-C", "WSP-D", "WSP-E", "DWB"};
  return code >= 0 && code < static_cast<int>(std::size(names)) ? names[code] : "";
}

int GetSideDesignation(const WShearWall& wall, int side) {
  if (IsBare(wall, side)) return NoDesignation;
  const SideFacts facts = GetSideFacts(wall, side);
  if (facts.gypsum) return GetGypsumDesignation(facts);
  return facts.panel || facts.diagonal ? GetWoodDesignation(facts) : NoDesignation;
}

int GetPanelDesignation(const WShearWall& wall) {
  const std::array<int, 2> codes{GetSideDesignation(wall, 0), GetSideDesignation(wall, 1)};
  const auto isGypsum = [&](int side) { return GetClass(wall, side) == SheathingClass::Gypsum; };
  const auto isOther = [&](int side) { return !isGypsum(side) && !IsBare(wall, side); };
  if (isGypsum(0) && isGypsum(1)) return std::min(codes[0], codes[1]);
  if (isOther(0) != isOther(1)) {
    const int other = isOther(0) ? 0 : 1;
    return codes[other] != NoDesignation ? codes[other] : codes[1 - other];
  }
  return std::max(codes[0], codes[1]);
}

int GetPanelGrade(const WShearWall& wall, int side) {
  const SideFacts facts = GetSideFacts(wall, side);
  const int thickness = GetThicknessClass(facts.thickness);
  const int diameter = GetDiameterClass(facts.diameter, thickness);
  // Only wood panels of at least 9.5 mm have a grade.
  const bool isPanel = facts.panel && facts.thickness >= 9.5f - Slack;
  if (!isPanel || diameter == NoClass || GetEdgeClass(facts) == NoClass) return NotPermitted;
  return facts.blocked ? GetBlockedGrade(facts, thickness, diameter) : GetUnblockedGrade(facts, thickness, diameter);
}

std::string FormatPanelGrade(int grade) {
  return std::string(1, grade < 0 ? 'F' : static_cast<char>('A' + grade));
}

BandSheathing GetBandSheathing(const WShearWall& wall) {
  const SheathingClass a = GetClass(wall, 0), b = GetClass(wall, 1);
  if (HasClass(wall, SheathingClass::WoodPanel)) {
    if (a == b) return BandSheathing::Panels;
    return HasClass(wall, SheathingClass::Gypsum) ? BandSheathing::GypsumAndPanel : BandSheathing::PanelOnOneSide;
  }
  return a == b && a == SheathingClass::Gypsum ? BandSheathing::Gypsum : BandSheathing::GypsumOnOneSide;
}

bool HasTightEdgeNailing(const WShearWall& wall) {
  if (GetBandSheathing(wall) != BandSheathing::PanelOnOneSide) return false;
  const float spacing = GetSideFacts(wall, GetClass(wall, 0) == SheathingClass::WoodPanel ? 0 : 1).edgeSpacing;
  return spacing > 0 && IsUpTo(spacing, 75);
}

bool HasGypsumOnly(const WShearWall& wall) {
  return HasClass(wall, SheathingClass::Gypsum) && !HasClass(wall, SheathingClass::WoodPanel);
}

WallBracingRating RateByDesignation(const WShearWall& wall) {
  const int code = GetPanelDesignation(wall);
  return {.designation = code, .text = GetDesignationName(code), .counts = code != NoDesignation};
}

WallBracingRating RateByGrade(const WShearWall& wall, const GradeDemand& demand) {
  const int outer = GetPanelGrade(wall, 0), inner = GetPanelGrade(wall, 1);
  int grade = outer;
  if (!demand.outerSideOnly && !demand.weakerSide) grade = std::max(outer, inner);
  if (demand.weakerSide && inner >= 0) grade = std::min(outer, inner);
  WallBracingRating rating;
  rating.text = HasGypsumOnly(wall) ? "GWB" : FormatPanelGrade(grade);
  // Interior walls may brace with gypsum board alone, which has no grade.
  const bool innerGypsum = wall.IsInterior() && HasGypsumOnly(wall);
  rating.counts = !demand.enforced || innerGypsum || (demand.required && grade >= *demand.required);
  return rating;
}
