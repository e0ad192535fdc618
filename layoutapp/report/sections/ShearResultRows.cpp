#include "layoutapp/report/sections/ShearResultRows.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <numeric>
#include <tuple>

#include "building/capacity/LineStrength.h"
#include "building/capacity/SideStrength.h"
#include "building/lateral/UnitShears.h"
#include "building/walls/WallPieces.h"
#include "common/text/NameList.h"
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
  // The line, wall or segment that a row describes, for both directions of the force.
  struct Subject {
    ShearRow row;  // the row to complete: only its names are filled in so far
    int line, level, wall = -1;
    const SegmentResults* piece = nullptr;
    // For a force-transfer wall: the part next to an opening, or the parts above and below an opening.
    int part = -1;
  };

  const WallDesign& Get(int wall, DesignRow row) const { return design_.walls[wall].designs(row, diaphragm_); }
  bool HasPieceThatCounts(int wall, DesignRow row) const {
    return std::ranges::any_of(design_.walls[wall].segments, [&](const SegmentResults& segment) {
      const SegmentCase& piece = segment.cases(row, diaphragm_);
      return piece.counts && piece.length > 0;
    });
  }

  void AddLine(int direction, int line, int level) {
    const std::vector<int> walls = ::GetShearWalls(design_, {line, level, DesignRow::WindSide1, diaphragm_});
    Subject subject{
        .row = {.direction = direction, .line = input_.structure.lines[line].name, .level = GetLevelTitle(level)},
        .line = line,
        .level = level};
    subject.row.label = Format("Ln%s, Lev%d", subject.row.line, level);
    Add(subject);
    // For a single wall without openings, the row of the line says everything.
    const WShearWall* only = walls.size() == 1 ? input_.structure.walls[walls.front()] : nullptr;
    if (only && (only->openings.empty() || only->type == WallType::Perforated)) return;
    for (const int wall : walls) AddWall(subject, wall);
  }

  void AddWall(const Subject& line, int wall) {
    const WShearWall& own = *input_.structure.walls.GetAt(wall);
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
      const int number = static_cast<int>(piece) + 1;
      Subject part = subject;
      part.row.of = ShearRow::Of::Piece;
      part.row.label = Format("  Seg. %d", number);
      if (!transfers) part.piece = &design_.walls[wall].segments.at(piece);
      if (transfers) part.part = static_cast<int>(piece);
      Add(part);
      if (!transfers || piece + 1 == all.size()) continue;
      part.row.of = ShearRow::Of::Opening;
      part.row.label = Format("  Open. %d", number);
      Add(part);
    }
  }

  // --- both directions of the force ---

  void Add(const Subject& subject) {
    std::array<std::optional<ShearRow>, 2> found;
    for (const size_t sense : {0u, 1u}) {
      const WWindSide side = sense == 0 ? WWindSide::Side1 : WWindSide::Side0;
      found[sense] = Fill(subject, side);
    }
    if (found[0] && found[1] && IsAlike(*found[0], *found[1])) {
      ShearRow both = *found[0];
      if (!both.arrow.empty()) both.arrow = "Both";
      if (found[0]->corner != found[1]->corner) AppendToList(both.corner, found[1]->corner, ",");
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
      constexpr float least = 1e-4f;  // smaller relative differences don't show in any table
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
    // Failure counts before the ratio, since panels that buckle fail even at a low ratio.
    const auto rank = [](const ShearRow& row) {
      return std::tuple(row.HasFailed(), row.ratio.value_or(row.HasFailed() ? NoCapacityRatio : 0),
                        std::abs(row.force.value_or(0)));
    };
    return rank(*seismic) > rank(*wind) ? seismic : wind;
  }

  // Returns the wall of a line with the highest ratio of force to strength. If no wall has a ratio, because their
  // strength isn't checked, returns one that resists the force.
  int FindWallOfLine(const LinePlace& place) const {
    const int governing = FindGoverningWall(design_, place);
    if (governing < 0 || HasPieceThatCounts(governing, place.row)) return governing;
    const std::vector<int> walls = ::GetShearWalls(design_, place);
    const auto taking = std::ranges::find_if(walls, [&](int wall) {
      const WallDesign& design = Get(wall, place.row);
      return design.made && Includes(design.parts, DesignParts::Shear) && HasPieceThatCounts(wall, place.row);
    });
    return taking == walls.end() ? governing : *taking;
  }

  // Returns the row with its forces and strengths, or nothing if there is no design for this kind of force.
  std::optional<ShearRow> Fill(const Subject& subject, DesignRow row) const {
    ShearRow filled = subject.row;
    filled.arrow = GetForceArrow(filled.direction, row);
    const LineLevelResults& level = design_.At(subject.line, subject.level);
    if (!IsSeismic(row)) {
      filled.corner = GetCornerText(level.forceCase(row, diaphragm_));
      filled.load = GetWindCaseText(input_, level, row, diaphragm_);
    }
    const int wall = subject.wall >= 0 ? subject.wall : FindWallOfLine({subject.line, subject.level, row, diaphragm_});
    const bool designed = wall >= 0 && Get(wall, row).made && Includes(Get(wall, row).parts, DesignParts::Shear);
    if (!designed && subject.wall >= 0) return {};
    const bool resists = designed && HasPieceThatCounts(wall, row);
    if (!resists && subject.wall >= 0) return MakeExcluded(subject.row);
    if (!resists) return FillUnresisted(std::move(filled), level.force(row, diaphragm_));
    const WallDesign& design = Get(wall, row);
    if (subject.part >= 0) return FillTransferPart(std::move(filled), subject, design, row);
    if (subject.piece) return FillPiece(std::move(filled), *subject.piece, design, row);
    FillWall(filled, wall, design, row);
    if (subject.wall < 0) FillLine(filled, subject, row);
    return filled;
  }

  // Returns a row for a force on a line without shear walls, which would otherwise stay unnoticed.
  static std::optional<ShearRow> FillUnresisted(ShearRow row, float force) {
    // With rigid diaphragms, tiny forces remain in lines perpendicular to the force.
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
      const bool unknown = own.noPublishedValue && own.capacity <= 0;
      if (!design.construction.sides[side].HasSheathing() || own.excluded || unknown) continue;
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
    if (design.construction.type == WallType::ForceTransfer) row.greatestShear = design.maxUnitShear;
    if (!segments.empty() && design.construction.type != WallType::Proprietary) {
      const SegmentCase& governing = segments.at(design.governingSegment).cases(force, diaphragm_);
      FillSides(row, design, governing);
      row.rule = GetRuleLetter(design.sideRule);
      if (design.construction.type == WallType::Perforated) row.perforation = design.perforationFactor;
      if (IsCanada()) row.holddowns = design.holddownFactor;
    }
    row.tight = std::ranges::any_of(segments, [&](const SegmentResults& segment) {
      const SegmentCase& piece = segment.cases(force, diaphragm_);
      return piece.counts && piece.GetGreaterShear() > std::abs(piece.designShear);
    });
    row.unitCapacity = design.resistance;
    // The ratio of a force-transfer wall is calculated from the shear and the strength of its governing part.
    if (design.partStrength > 0) {
      row.unitCapacity = design.partStrength;
      if (IsCanada()) row.unitShear = design.maxUnitShear;
    }
    row.capacity = design.capacity;
    if (design.resistance > 0) row.ratio = design.ratio;
    if (IsUnchecked(design)) row.marks |= Unchecked;
    MarkVerdict(row, design);
    MarkGoverning(row, wall, design, force);
  }

  float GetTightForce(const LinePlace& place) const {
    float force = 0;
    for (const int wall : ::GetShearWalls(design_, place))
      for (const SegmentResults& segment : design_.walls[wall].segments)
        if (const SegmentCase& piece = segment.cases(place.row, diaphragm_); piece.counts)
          force += std::abs(piece.tightShear) * piece.length;
    return force;
  }

  // Fills in the force and strength of a line, and the unit shears of its wall with the highest ratio.
  void FillLine(ShearRow& row, const Subject& subject, DesignRow force) const {
    const LinePlace place{subject.line, subject.level, force, diaphragm_};
    const LineLevelResults& level = design_.At(subject.line, subject.level);
    const float settled = std::abs(level.force(force, diaphragm_));
    row.force = GetGreaterForce(settled, GetTightForce(place));
    row.tight |= *row.force > settled;
    row.length = level.GetEffectiveLength(force);
    row.capacity = GetLineStrength(design_, place).total;
    std::map<int, bool> groups;  // true: a wall of this line governs the design group
    for (const int wall : ::GetShearWalls(design_, place)) {
      const WallDesign& design = Get(wall, force);
      if (!design.made) continue;
      MarkVerdict(row, design);
      if (IsUnchecked(design)) row.marks |= Unchecked;  // the line may still have a ratio from its other walls
      if (design.group >= 0) groups[design.group] |= design.governsGroup;
    }
    if (*row.capacity <= 0 && !IsNearZero(*row.force) && !(row.marks & Unchecked)) row.marks |= NoCapacity;
    // The mark for exceeded strength stands next to the ratio. A line without a ratio has no such mark.
    if (!row.ratio) row.marks &= ~Exceeded;
    row.groups.clear();
    for (const auto& [group, governs] : groups) AppendToList(row.groups, WriteGroup(group, governs), ",");
  }

  std::optional<ShearRow> FillPiece(ShearRow row, const SegmentResults& segment, const WallDesign& design,
                                    DesignRow force) const {
    const SegmentCase& piece = segment.cases(force, diaphragm_);
    if (!piece.counts) return MakeExcluded(std::move(row));
    row.groups = GetGroup(design);
    row.length = piece.length;
    row.unitShear = piece.GetGreaterShear();
    row.force = *row.unitShear * piece.length;
    row.tight = *row.unitShear > std::abs(piece.designShear);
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

  // The part of a force-transfer wall with the highest ratio of shear to strength.
  struct UsedPier {
    const WPier* pier = nullptr;
    float shear = 0, strength = 0;  // `strength`: relative to that of other parts
    float GetUse() const { return strength > 0 ? shear / strength : 0; }
  };
  UsedPier FindMostUsed(int wall, int direction, DesignRow force, const std::vector<int>& piers) const {
    const WallDesign& design = Get(wall, force);
    UsedPier most;
    for (const int index : piers) {
      if (index == NoPier) continue;
      const WPier& pier = design_.walls[wall].piers.GetPiers()[index];
      UsedPier own{&pier, std::abs(pier.force[direction][GetPierCase(force, diaphragm_)])};
      const auto side = [&](int which) { return design.sides[which].capacity * pier.aspectFactors[which]; };
      own.strength = IsCanada()                                 ? 1
                     : design.sideRule == SideRule::ByStiffness ? pier.GetMinAspectFactor()
                                                                : CombineSides(design.sideRule, side(0), side(1));
      if (!most.pier || own.GetUse() > most.GetUse()) most = own;
    }
    return most;
  }
  std::vector<int> GetAllPiers(int wall) const {
    std::vector<int> all(design_.walls[wall].piers.GetPiers().size());
    std::iota(all.begin(), all.end(), 0);
    return all;
  }

  std::optional<ShearRow> FillTransferPart(ShearRow row, const Subject& subject, const WallDesign& design,
                                           DesignRow force) const {
    const WWallPiers& piers = design_.walls[subject.wall].piers;
    const auto part = static_cast<size_t>(subject.part);
    if (piers.IsEmpty() || part >= piers.GetSegments().size()) return {};
    const bool isOpening = row.of == ShearRow::Of::Opening;
    const WWallPiers::AtSegment& beside = piers.GetSegments()[part];
    const std::vector<int> own =
        isOpening ? std::vector{piers.GetOpenings().at(part).above, piers.GetOpenings().at(part).below}
                  : std::vector{beside.fullHeight, beside.above, beside.below};
    const UsedPier pier = FindMostUsed(subject.wall, row.direction, force, own);
    const UsedPier governing = FindMostUsed(subject.wall, row.direction, force, GetAllPiers(subject.wall));
    if (!pier.pier) return {};
    row.groups = GetGroup(design);
    row.length = pier.pier->GetWidth();
    row.unitShear = pier.shear;
    row.force = pier.shear * *row.length;
    for (const int side : {0, 1})
      if (IsUSA() && !isOpening && design.sides[side].capacity > 0) row.factors[side] = pier.pier->aspectFactors[side];
    if (governing.GetUse() <= 0 || design.resistance <= 0) return row;
    row.unitCapacity = pier.strength * governing.GetUse() / design.ratio;
    row.capacity = *row.unitCapacity * *row.length;
    row.ratio = design.ratio * pier.GetUse() / governing.GetUse();
    if (*row.ratio > 1 + DefaultTolerance) row.marks |= Exceeded;
    return row;
  }

  static std::string WriteGroup(int group, bool governs) { return std::to_string(group + 1) + (governs ? "^" : ""); }
  static std::string GetGroup(const WallDesign& design) {
    return design.group < 0 ? "" : WriteGroup(design.group, design.governsGroup);
  }

  static bool IsUnchecked(const WallDesign& design) {
    return design.construction.type == WallType::Proprietary && design.construction.proprietary.notDesigned;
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
    if (!row.HasFailed()) row.marks |= NoCapacity;  // no strength is published
  }

  // Marks walls whose construction was determined by the other kind of force.
  void MarkGoverning(ShearRow& row, int wall, const WallDesign& design, DesignRow force) const {
    if (design.limited) row.marks |= Limited;
    const WShearWall& drawn = *input_.structure.walls.GetAt(wall);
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
