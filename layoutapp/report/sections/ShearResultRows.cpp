#include "layoutapp/report/sections/ShearResultRows.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "building/capacity/LineStrength.h"
#include "building/lateral/UnitShears.h"
#include "building/walls/WallPieces.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/Text.h"

namespace {

using namespace ShearMark;
constexpr float NoCapacityRatio = 10000;

const char* GetRuleLetter(SideRule rule) {
  switch (rule) {
    case SideRule::Sum: return "A";
    case SideRule::LargerOrTwiceSmaller: return "S";
    case SideRule::ByStiffness: return "G";
    default: return "";
  }
}

class ShearRows {
 public:
  ShearRows(const BuildingReportInput& input, const ReportPlace& place, bool pieces)
      : input_(input), design_(*input.design), diaphragm_(place.diaphragm), part_(place.part), pieces_(pieces) {}

  std::vector<ShearRow> Make() {
    for (const int direction : {0, 1})
      for (const int line : GetLinesInOrder(input_.structure, direction))
        for (int level = input_.lastLevel; level >= input_.firstLevel; --level) AddLine(direction, line, level);
    return std::move(rows_);
  }

 private:
  // What a row is about, for one sense of the force.
  struct Subject {
    ShearRow row;  // with its names
    int line, level, wall = -1;
    const SegmentResults* piece = nullptr;
    int opening = -1;
  };

  const WallDesign& Get(int wall, DesignRow row) const { return design_.walls[wall].designs(row, diaphragm_); }

  void AddLine(int direction, int line, int level) {
    const std::vector<int> walls = ::GetShearWalls(design_, {line, level, DesignRow::WindSide1, diaphragm_});
    Subject subject{
        .row = {.direction = direction, .line = input_.structure.lines[line].name, .level = GetLevelTitle(level)},
        .line = line,
        .level = level};
    subject.row.label = Format("Ln%s, Lev%d", subject.row.line, level);
    Add(subject);
    // That says it all of a single wall that stands in one piece.
    const WShearWall* only = walls.size() == 1 ? input_.structure.walls[walls.front()] : nullptr;
    if (only && (only->openings.empty() || only->type == WallType::Perforated)) return;
    for (const int wall : walls) AddWall(subject, wall);
  }

  void AddWall(const Subject& line, int wall) {
    const WShearWall& own = *input_.structure.walls[wall];
    Subject subject = line;
    subject.wall = wall;
    subject.row.of = ShearRow::Of::Wall;
    subject.row.label = " Wall " + own.GetBaseName();
    Add(subject);
    if (!pieces_ || own.openings.empty() || own.type == WallType::Perforated || own.IsProprietary()) return;
    const bool transfers = own.type == WallType::ForceTransfer;
    const std::vector<WallPiece> all = GetPieces(own);
    for (size_t piece = 0; piece < all.size(); ++piece) {
      if (all[piece].length <= DefaultTolerance) continue;
      Subject part = subject;
      part.row.of = ShearRow::Of::Piece;
      part.row.label = Format("  Seg. %d", static_cast<int>(piece) + 1);
      part.opening = transfers ? static_cast<int>(piece) : -1;
      if (!transfers) part.piece = &design_.walls[wall].segments.at(piece);
      Add(part);
    }
  }

  // --- both senses of the force ---

  void Add(const Subject& subject) {
    std::array<std::optional<ShearRow>, 2> found;
    for (const size_t sense : {0u, 1u}) {
      const WWindSide side = sense == 0 ? WWindSide::Side1 : WWindSide::Side0;
      found[sense] = Fill(subject, side);
    }
    if (found[0] && found[1] && IsAlike(*found[0], *found[1])) {
      ShearRow both = *found[0];
      if (!both.arrow.empty()) both.arrow = "Both";
      if (found[0]->corner != found[1]->corner) both.corner += (both.corner.empty() ? "" : ",") + found[1]->corner;
      rows_.push_back(std::move(both));
      return;
    }
    bool first = true;
    for (std::optional<ShearRow>& row : found) {
      if (!row) continue;
      if (!std::exchange(first, false)) row->label.clear();
      rows_.push_back(std::move(*row));
    }
  }

  static bool IsAlike(const ShearRow& a, const ShearRow& b) {
    const auto same = [](const std::optional<float>& first, const std::optional<float>& second) {
      constexpr float least = 1e-4f;  // of the larger one: less than any table shows
      if (!first || !second) return first.has_value() == second.has_value();
      return std::abs(*first - *second) <= least * std::max(std::abs(*first), std::abs(*second));
    };
    for (const int side : {0, 1})
      if (!same(a.factors[side], b.factors[side]) || !same(a.capacities[side], b.capacities[side]) ||
          !same(a.resistances[side], b.resistances[side]))
        return false;
    return same(a.force, b.force) && same(a.unitShear, b.unitShear) && same(a.greatestShear, b.greatestShear) &&
           same(a.holddowns, b.holddowns) && same(a.unitCapacity, b.unitCapacity) && same(a.capacity, b.capacity) &&
           same(a.ratio, b.ratio) && a.marks == b.marks && a.load == b.load && a.groups == b.groups;
  }

  std::optional<ShearRow> Fill(const Subject& subject, WWindSide side) const {
    if (part_ != ReportPart::Governing) {
      const bool seismic = part_ == ReportPart::Seismic;
      return Fill(subject, GetRow(seismic ? WForceGroup::Seismic : WForceGroup::Wind, side));
    }
    std::optional<ShearRow> wind = Fill(subject, GetRow(WForceGroup::Wind, side));
    std::optional<ShearRow> seismic = Fill(subject, GetRow(WForceGroup::Seismic, side));
    if (wind && wind->ratio) wind->marks |= WindGoverns;
    if (seismic && seismic->ratio) seismic->marks |= SeismicGoverns;
    if (!wind || !seismic) return wind ? wind : seismic;
    const auto rank = [](const ShearRow& row) {
      return std::pair(row.ratio.value_or(row.HasFailed() ? NoCapacityRatio : 0), std::abs(row.force.value_or(0)));
    };
    return rank(*seismic) > rank(*wind) ? seismic : wind;
  }

  // Nothing where no force of this kind is designed for.
  std::optional<ShearRow> Fill(const Subject& subject, DesignRow row) const {
    ShearRow filled = subject.row;
    filled.arrow = GetForceArrow(filled.direction, row);
    const LineLevelResults& level = design_.At(subject.line, subject.level);
    if (!IsSeismic(row)) {
      const WLateralCase lateral = level.forceCase(row, diaphragm_);
      filled.corner = GetCornerText(lateral);
      filled.load = GetCaseText(lateral, level.forcePattern(row, diaphragm_));
      if (filled.load.empty() && input_.settings.design.HasWindCases()) filled.load = "Full";
    }
    const int wall =
        subject.wall >= 0 ? subject.wall : FindGoverningWall(design_, {subject.line, subject.level, row, diaphragm_});
    const bool designed = wall >= 0 && Get(wall, row).made && Includes(Get(wall, row).parts, DesignParts::Shear);
    if (!designed && subject.wall >= 0) return {};
    if (!designed) return FillUnresisted(std::move(filled), level.force(row, diaphragm_));
    const WallDesign& design = Get(wall, row);
    if (subject.opening >= 0) return FillTransferPiece(std::move(filled), subject, row);
    if (subject.piece) return FillPiece(std::move(filled), *subject.piece, design, row);
    FillWall(filled, wall, design, row);
    if (subject.wall < 0) FillLine(filled, subject, row);
    return filled;
  }

  // A force on a line without shear walls must not go unseen.
  static std::optional<ShearRow> FillUnresisted(ShearRow row, float force) {
    // What rigid diaphragms leave in lines square to the force is no load.
    if (std::abs(force) <= ToInternalForce(0.1f, Imperial, Scale::Pound)) return {};
    row.force = std::abs(force);
    row.marks = NoCapacity;
    return row;
  }
  static ShearRow MakeExcluded(ShearRow row) {
    row.arrow = row.corner = row.load = "";
    return row;
  }

  void FillSides(ShearRow& row, const WallDesign& design, const SegmentCase& piece) const {
    for (const int side : {0, 1}) {
      const SideDesign& own = design.sides[side];
      if (!design.construction.sides[side].HasSheathing() || own.excluded) continue;
      row.factors[side] = own.unblockedFactor * piece.aspectFactor[side];
      row.capacities[side] = IsUSA() ? piece.sideResistance[side] : own.capacity;
      if (IsCanada()) row.resistances[side] = piece.sideResistance[side];
    }
  }

  void FillWall(ShearRow& row, int wall, const WallDesign& design, DesignRow force) const {
    const std::vector<SegmentResults>& segments = design_.walls[wall].segments;
    row.groups = GetGroup(design);
    row.length = 0;
    for (const SegmentResults& segment : segments) {
      const SegmentCase& piece = segment.cases(force, diaphragm_);
      if (piece.counts) *row.length += piece.length;
    }
    row.force = design.force;
    row.unitShear = design.unitShear;
    if (design.construction.type == WallType::Perforated) row.greatestShear = design.maxUnitShear;
    if (design.construction.type == WallType::ForceTransfer) row.greatestShear = GetGreatestPierShear(wall, row, force);
    if (!segments.empty() && design.construction.type != WallType::Proprietary) {
      const SegmentCase& governing = segments.at(design.governingSegment).cases(force, diaphragm_);
      FillSides(row, design, governing);
      row.rule = GetRuleLetter(design.sideRule);
      row.perforation = design.perforationFactor;
      if (IsCanada()) row.holddowns = design.holddownFactor;
    }
    row.unitCapacity = design.resistance;
    row.capacity = design.capacity;
    if (design.resistance > 0) row.ratio = design.ratio;
    MarkVerdict(row, design);
    MarkGoverning(row, wall, design, force);
  }

  // The line's force and strength, beside the unit shears of the wall that is used the most.
  void FillLine(ShearRow& row, const Subject& subject, DesignRow force) const {
    const LinePlace place{subject.line, subject.level, force, diaphragm_};
    const LineLevelResults& level = design_.At(subject.line, subject.level);
    row.force = std::abs(level.force(force, diaphragm_));
    row.length = level.GetSheathedLength(force);
    row.capacity = GetLineStrength(design_, place).total;
    std::map<int, bool> groups;  // whether one of its walls governs it
    for (const int wall : ::GetShearWalls(design_, place)) {
      const WallDesign& design = Get(wall, force);
      if (!design.made) continue;
      MarkVerdict(row, design);
      if (design.group >= 0) groups[design.group] |= design.governsGroup;
    }
    if (*row.capacity <= 0 && !IsNearZero(*row.force)) row.marks |= NoCapacity;
    row.groups.clear();
    for (const auto& [group, governs] : groups)
      row.groups += (row.groups.empty() ? "" : ",") + WriteGroup(group, governs);
  }

  std::optional<ShearRow> FillPiece(ShearRow row, const SegmentResults& segment, const WallDesign& design,
                                    DesignRow force) const {
    const SegmentCase& piece = segment.cases(force, diaphragm_);
    if (!piece.counts) return MakeExcluded(std::move(row));
    row.groups = GetGroup(design);
    row.length = piece.length;
    row.unitShear = std::abs(piece.designShear);
    row.force = piece.force;
    FillSides(row, design, piece);
    row.rule = GetRuleLetter(design.sideRule);
    if (IsCanada()) row.holddowns = piece.holddownFactor;
    row.unitCapacity = piece.resistance;
    row.capacity = piece.capacity;
    if (piece.resistance > 0)
      row.ratio = piece.ratio;
    else if (*row.unitShear > DefaultTolerance)
      row.marks |= NoCapacity;
    if (row.ratio.value_or(0) > 1 + DefaultTolerance) row.marks |= Exceeded;
    return row;
  }

  float GetGreatestPierShear(int wall, const ShearRow& row, DesignRow force) const {
    const WWallPiers& piers = design_.walls[wall].piers;
    float greatest = 0;
    for (int piece = 0; piece < std::ssize(piers.GetSegments()); ++piece)
      greatest =
          std::max(greatest, std::abs(piers.GetSegmentShear(piece, row.direction, GetPierCase(force, diaphragm_))));
    return greatest;
  }

  std::optional<ShearRow> FillTransferPiece(ShearRow row, const Subject& subject, DesignRow force) const {
    const WWallPiers& piers = design_.walls[subject.wall].piers;
    if (subject.opening >= std::ssize(piers.GetSegments())) return row;
    row.greatestShear = std::abs(piers.GetSegmentShear(subject.opening, row.direction, GetPierCase(force, diaphragm_)));
    return row;
  }

  static std::string WriteGroup(int group, bool governs) { return std::to_string(group + 1) + (governs ? "^" : ""); }
  static std::string GetGroup(const WallDesign& design) {
    return design.group < 0 ? "" : WriteGroup(design.group, design.governsGroup);
  }

  static void MarkVerdict(ShearRow& row, const WallDesign& design) {
    if (design.shear != CheckStatus::Failed) return;
    const auto isBrittle = [](const SideDesign& side) { return side.brittle || side.buckles; };
    if (design.resistance <= 0)
      row.marks |= NoCapacity;
    else if (design.ratio > 1 + DefaultTolerance)
      row.marks |= Exceeded;
    if (std::ranges::any_of(design.sides, isBrittle)) row.marks |= Brittle;
    if (design.needsHolddowns) row.marks |= NeedsHolddowns;
    if (!row.HasFailed()) row.marks |= NoCapacity;  // for want of a published value
  }

  // Whether its construction was chosen for a force of the other kind.
  void MarkGoverning(ShearRow& row, int wall, const WallDesign& design, DesignRow force) const {
    if (design.limited) row.marks |= Limited;
    const WShearWall& drawn = *input_.structure.walls[wall];
    if (part_ == ReportPart::Governing || drawn.IsProprietary() || drawn.sides[0].IsComplete()) return;
    float largest = design.ratio;
    DesignRow governing = force;
    for (const DesignRow other : DesignRows)
      for (const WDiaphragmMode mode : Diaphragms) {
        const WallDesign& each = design_.walls[wall].designs(other, mode);
        if (!each.made || !Includes(each.parts, DesignParts::Shear) || each.ratio <= largest) continue;
        largest = each.ratio;
        governing = other;
      }
    if (IsSeismic(governing) != IsSeismic(force)) row.marks |= IsSeismic(governing) ? SeismicGoverns : WindGoverns;
  }

  const BuildingReportInput& input_;
  const BuildingDesignResults& design_;
  WDiaphragmMode diaphragm_;
  ReportPart part_;
  bool pieces_;
  std::vector<ShearRow> rows_;
};

}  // namespace

std::vector<ShearRow> GetShearRows(const BuildingReportInput& input, const ReportPlace& place, bool pieces) {
  return ShearRows(input, place, pieces).Make();
}
