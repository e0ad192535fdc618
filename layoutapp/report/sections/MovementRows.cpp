#include "layoutapp/report/sections/MovementRows.h"

#include <algorithm>
#include <set>

#include "building/deflection/EndDisplacement.h"
#include "building/lateral/PieceEnds.h"
#include "building/lateral/UnitShears.h"
#include "common/units/QuantityText.h"
#include "common/units/Tolerances.h"
#include "layoutapp/report/sections/StudNotes.h"
#include "platform/core/Text.h"

namespace {

using namespace MovementMark;

// --- texts for numbers ---

std::string FormatMovement(float length) {
  const std::string text = FormatShortLength(length, IsMetric() ? 2 : 3);
  return text.starts_with("0.") ? text.substr(1) : text;
}
std::string FormatShear(float shear) {
  const bool kips = !IsMetric() && Formats.LineLoadScales.first == Scale::Kip;
  return FormatForcePerLength(shear, {.precision = IsMetric() ? 2 : kips ? 3 : 0});
}
std::string FormatEndForce(float force) {
  const bool pounds = !IsMetric() && Formats.ForceScale == Scale::Pound;
  return FormatForce(force, {.precision = IsMetric() ? 2 : pounds ? 0 : 3});
}
std::string FormatNailLoad(float force) {
  return FormatForce(force, {.force = 1, .precision = 0});
}
std::string FormatFeet(float length) {
  return FormatLength(length, {.precision = 2});
}

// The deflection of a segment under one direction of the force.
struct Movement {
  DesignRow row = DesignRow::SeismicSide1;
  const DeflectionSteps* steps = nullptr;
  const WallDesign* design = nullptr;
  float lineTotal = 0;  // deflection of the line
  // Canada, earthquakes: tension at the lifted end, with the factors for the design of the hold-down.
  float factoredTension = 0;
  unsigned marks = 0;
};

using DeflectionFigures = DeflectionRow::Figures;

// Decides which sides of a segment have a row, and which values each row shows.
class SideFigures {
 public:
  SideFigures(const DeflectionSteps& steps, const WallDesign& design, bool interior)
      : steps_(steps), sides_(design.construction.sides), interior_(interior) {}

  std::vector<DeflectionFigures> Make() const {
    const bool alike = sides_[0] == sides_[1] && steps_.sideShear[0] > 0 && steps_.sideShear[1] > 0;
    if (alike) return {Fill(0, "Both", steps_.unitShear, steps_.apparentStiffness[0] + steps_.apparentStiffness[1])};
    if (steps_.sides != DeflectionSides::Both && steps_.governingSide >= 0) {
      const auto side = static_cast<size_t>(steps_.governingSide);
      const bool weaker = steps_.sides == DeflectionSides::TwiceWeaker;
      return {Fill(side, GetName(side) + (weaker ? "W" : "S"), steps_.unitShear,
                   steps_.apparentStiffness[side] * (weaker ? 2.0f : 1.0f))};
    }
    std::vector<DeflectionFigures> rows;
    for (const size_t side : {0u, 1u})
      if (steps_.sideShear[side] > 0)
        rows.push_back(Fill(side, GetName(side), steps_.sideShear[side], steps_.apparentStiffness[side]));
    if (rows.empty()) rows.push_back({.surface = "-", .unitShear = FormatShear(steps_.unitShear)});
    return rows;
  }

 private:
  std::string GetName(size_t side) const {
    if (interior_) return side == 0 ? "1" : "2";
    return side == 0 ? "Ext" : "Int";
  }
  DeflectionFigures Fill(size_t side, std::string surface, float unitShear, float stiffness) const {
    DeflectionFigures figures;
    figures.surface = std::move(surface);
    figures.material = sides_[side].sheathing.GetDesignClass();
    figures.unitShear = FormatShear(unitShear);
    figures.stiffness = FormatForcePerLength(stiffness, {.force = 1000, .length = 1, .precision = IsMetric() ? 2 : 1});
    figures.shear = FormatMovement(steps_.shear[side]);
    figures.nailLoad = FormatNailLoad(steps_.nailLoad[side]) + (steps_.slipOutOfTable[side] ? "*" : "");
    figures.nailSlip = FormatMovement(steps_.nailSlip[side]);
    figures.slip = FormatMovement(steps_.slip[side]);
    if (steps_.slipOutOfTable[side]) figures.marks |= NailsBeyond;
    return figures;
  }

  const DeflectionSteps& steps_;
  const std::array<SheathingSide, 2>& sides_;
  bool interior_;
};

std::vector<DeflectionFigures> MakeWithoutTerms(const Movement& movement, unsigned mark, float total) {
  DeflectionFigures figures{.total = mark == NoValue ? "-" : FormatMovement(total), .marks = mark | movement.marks};
  for (auto text : {&DeflectionFigures::surface, &DeflectionFigures::unitShear, &DeflectionFigures::area,
                    &DeflectionFigures::bending, &DeflectionFigures::stiffness, &DeflectionFigures::shear,
                    &DeflectionFigures::nailLoad, &DeflectionFigures::nailSlip, &DeflectionFigures::slip,
                    &DeflectionFigures::holddown})
    figures.*text = "-";
  figures.length = FormatFeet(movement.steps->length);
  figures.height = FormatFeet(movement.steps->height);
  if (movement.steps->unitShear > 0) figures.unitShear = FormatShear(movement.steps->unitShear);
  return {figures};
}

// Returns the row for a whole wall, if its segments next to openings have rows of their own. The row
// shows the mean deflection of these segments.
std::vector<DeflectionFigures> MakeMean(const Movement& movement, float length, float height) {
  std::vector<DeflectionFigures> rows = MakeWithoutTerms(movement, Piers, movement.steps->total);
  rows.front().unitShear = "-";
  rows.front().length = FormatFeet(length);
  rows.front().height = FormatFeet(height);
  return rows;
}

std::vector<DeflectionFigures> MakeDeflection(const Movement& movement, const DeflectionSteps& steps, bool interior) {
  std::vector<DeflectionFigures> rows = SideFigures(steps, *movement.design, interior).Make();
  DeflectionFigures& first = rows.front();
  first.length = FormatFeet(steps.length);
  first.height = FormatFeet(steps.height);
  first.area = FormatArea(steps.chordArea, {.length = 1, .precision = IsMetric() ? 0 : 1});
  first.bending = FormatMovement(steps.bending);
  first.holddown = FormatMovement(steps.holddown);
  first.total = FormatMovement(steps.total);
  first.marks |= movement.marks;
  const auto isUnblocked = [&](size_t side) {
    return steps.sideShear[side] > 0 && steps.unblockedFactor[side] < 0.999f;
  };
  if (IsUSA() && (isUnblocked(0) || isUnblocked(1))) first.marks |= BendsAsUnblocked;
  const auto isPanel = [](const DeflectionFigures& row) { return row.material == SheathingClass::WoodPanel; };
  if (HasLightStuds(*movement.design) && std::ranges::any_of(rows, isPanel)) first.marks |= LightStuds;
  const float sum =
      steps.bending + steps.holddown + std::max(steps.shear[0] + steps.slip[0], steps.shear[1] + steps.slip[1]);
  if (IsCanada() && std::min(steps.unblockedFactor[0], steps.unblockedFactor[1]) < 1 - DefaultTolerance)
    first.marks |= Unblocked;
  else if (steps.total > sum * (1 + DefaultTolerance))
    first.marks |= Fibreboard;
  return rows;
}

// True if the nails of the wall resist the uplift at this end. Their strength isn't
// known before O86-14, nor without wood panels.
bool IsLiftedByNails(const EndDisplacement& end) {
  return end.nailed && end.nailStrength > 0;
}

// Returns the mark for a hold-down whose displacement was assumed, because it isn't known.
unsigned FindAssumption(const EndDisplacement& end, const HolddownSettings& settings) {
  if (IsLiftedByNails(end) || end.capacity > 0 || end.device <= 0) return 0;
  for (const auto own : {&HolddownSettings::displacement, &HolddownSettings::elongation}) {
    const float assumed = settings.GetAssumed(own);
    if (!(settings.*own) && (RelativeEqual(end.device, assumed) || RelativeEqual(end.device, 2 * assumed)))
      return end.product.empty() ? NoHolddown : end.atCapacity > 0 ? LightWood : SmallPost;
  }
  return 0;
}

const WHolddown* FindProduct(const EndDisplacement& end, const std::vector<WHolddown>& products) {
  const auto found = std::ranges::find(products, end.product, &WHolddown::name);
  return found == products.end() ? nullptr : &*found;
}

bool IsNailedOn(const EndDisplacement& end, const std::vector<WHolddown>& products) {
  const WHolddown* product = FindProduct(end, products);
  return end.fastenerLoad > 0 && product && !product->boltFasteners;
}

// True if the hold-down takes up the shrinkage of wood that dries, so that the wall drifts less.
bool TakesUpShrinkage(const WHolddown& product, const BuildingReportInput& input) {
  const LayoutDesignSettings& design = input.settings.design;
  if (!product.compensatesShrinkage || input.settings.holddowns.shrinkage) return false;
  for (int level = 1; level <= input.structure.GetLevelCount(); ++level)
    if (input.structure.GetStorey(level).shrinkageLength > 0)
      return design.moisture[LayoutDesignSettings::AtFabrication] > design.moisture[LayoutDesignSettings::InService];
  return false;
}

// True if the elongation of the anchor bolt adds to the published displacement on some level.
bool AddsBoltElongation(const WHolddown& product, const BuildingReportInput& input) {
  const HolddownSettings& settings = input.settings.holddowns;
  if (product.anchor != HolddownAnchor::Bolt) return false;
  // The user may have entered one displacement for all hold-downs. The program then adds no elongation of bolts.
  if (product.slippageIncluded ? settings.displacement : settings.elongation) return false;
  for (int level = 1; level <= input.structure.GetLevelCount(); ++level)
    if (input.structure.GetStorey(level).boltLength > product.boltMaximumLength) return true;
  return false;
}

// Returns remarks that follow the published displacement of a hold-down. They give the number and diameter of its
// fasteners if the program adds their slip, and the diameter of an anchor bolt if it adds the elongation. They also say
// whether the hold-down takes up shrinkage. Published displacements usually include the elongation of 5 in of the bolt:
// a greater length is mentioned too.
std::string DescribeAnchor(const EndDisplacement& end, const BuildingReportInput& input) {
  const WHolddown* product = FindProduct(end, input.structure.holddowns);
  if (!product) return "";
  const auto write = [](float length) {
    return FormatMovement(length) + " " + GetLengthUnitLabel(DisplayUnitSystem, 1);
  };
  std::string text;
  if (!product->slippageIncluded && !input.settings.holddowns.slippage && product->fastenerCount > 0)
    text += Format(", %d %s of ", product->fastenerCount, product->boltFasteners ? "bolts" : "nails") +
            write(product->fastenerDiameter);
  if (AddsBoltElongation(*product, input)) text += ", anchor bolt " + write(GetAnchorBoltDiameter(*product));
  if (TakesUpShrinkage(*product, input)) text += " (takes up shrinkage)";
  const float usualLength = ToInternalLength(5, Imperial, Scale::Inch);
  if (product->anchor == HolddownAnchor::Bolt && product->boltMaximumLength > usualLength * (1 + DefaultTolerance))
    text += " (includes " + write(product->boltMaximumLength) + " of anchor bolt)";
  return text;
}

std::vector<DisplacementRow::Figures> MakeDisplacement(const Movement& movement, const DeflectionSteps& steps,
                                                       const BuildingReportInput& input) {
  const EndDisplacement& end = steps.endDisplacement;
  DisplacementRow::Figures figures;
  const auto write = [](float length) { return length > 0 ? FormatMovement(length) : "-"; };
  figures.product = end.nailed ? "Anchor" : end.product.empty() ? "-" : end.product;
  const bool lifts = end.device > 0;
  figures.tension =
      end.nailed ? "-" : FormatEndForce(lifts ? std::max(end.tension, movement.factoredTension) : end.tension);
  figures.compression = end.nailed ? "-" : FormatEndForce(end.compression);
  const unsigned assumed = FindAssumption(end, input.settings.holddowns);
  figures.device = IsLiftedByNails(end) ? Format("nu=%s", FormatNailLoad(end.nailStrength))
                                        : write(end.device) + (assumed == 0           ? ""
                                                               : assumed == SmallPost ? "^"
                                                               : assumed == LightWood ? "^^"
                                                                                      : "!");
  figures.rod = write(end.rod);
  figures.lift = write(end.device + end.rod);
  figures.fastenerLoad = end.fastenerLoad > 0 ? FormatEndForce(end.fastenerLoad) : "-";
  figures.slip = write(end.anchorSlip) + (end.slipOutOfTable ? "*" : "");
  figures.shrinkage = write(end.shrinkage);
  figures.crushing = write(end.crushing + end.extra);
  figures.total = FormatMovement(end.total);
  figures.lever = FormatFeet(steps.lever);
  figures.deflection = FormatMovement(steps.holddown);
  if (end.capacity > 0)
    figures.atCapacity = FormatMovement(end.atCapacity) + " " + GetLengthUnitLabel(DisplayUnitSystem, 1) + " at " +
                         FormatEndForce(end.capacity) + " " + GetForceUnitLabel() + DescribeAnchor(end, input);
  if (end.bearing > 0) figures.bearing = FormatEndForce(end.bearing) + " " + GetForceUnitLabel();
  figures.marks = movement.marks | assumed | (end.slipOutOfTable ? FastenersBeyond : 0u);
  if (HasLightStuds(*movement.design) && !end.slipOutOfTable && IsNailedOn(end, input.structure.holddowns))
    figures.marks |= LightStuds;
  return {figures};
}

// --- the segments in the order of the table ---

// Collects the segments of the shear walls with their deflections under both directions of the force.
class PieceWalk {
 public:
  using Senses = std::array<std::optional<Movement>, 2>;
  struct Piece {
    MovementPlace place = {};
    Senses senses = {};
    bool interior = false;
    float length = 0, height = 0;
  };

  PieceWalk(const BuildingReportInput& input, const ReportPlace& place, DeflectionUse use)
      : input_(input), design_(*input.design), place_(place), use_(use) {}

  std::vector<Piece> Make() {
    for (int level = input_.firstLevel; level <= input_.lastLevel; ++level)
      for (const int direction : {0, 1})
        for (const int line : GetLinesInOrder(input_.structure, direction)) AddLine(direction, line, level);
    return std::move(pieces_);
  }

 private:
  const SegmentResults& GetSegment(int wall, int segment) const {
    return design_.walls[wall].segments[static_cast<size_t>(segment)];
  }

  void AddLine(int direction, int line, int level) {
    for (const int wall : GetWallsInOrder(input_.structure, line, level)) {
      const WShearWall& own = *input_.structure.walls.GetAt(wall);
      const auto segments = static_cast<int>(design_.walls[wall].segments.size());
      bool first = true;
      for (int segment = 0; segment < segments; ++segment) {
        const SegmentResults& found = GetSegment(wall, segment);
        Piece piece{.interior = own.IsInterior(), .length = found.GetLength(), .height = found.height};
        for (const size_t sense : {0u, 1u})
          piece.senses[sense] = Find({line, level, {}, place_.diaphragm}, wall, segment,
                                     sense == 0 ? WWindSide::Side1 : WWindSide::Side0);
        if (!piece.senses[0] && !piece.senses[1]) continue;
        piece.place = {.direction = direction,
                       .level = GetLevelTitle(level),
                       .line = input_.structure.lines[line].name,
                       .piece = own.GetBaseName()};
        if (segments > 1) piece.place.piece += Format(",%d", segment + 1);
        const WallDesign& design = *(piece.senses[0] ? piece.senses[0] : piece.senses[1])->design;
        if (design.group >= 0) piece.place.group = std::to_string(design.group + 1);
        piece.place.startsWall = std::exchange(first, false);
        pieces_.push_back(std::move(piece));
      }
    }
  }

  std::optional<Movement> Find(LinePlace line, int wall, int segment, WWindSide side) const {
    const auto find = [&](WForceGroup group) {
      line.row = GetRow(group, side);
      return Find(line, wall, segment);
    };
    if (place_.part != ReportPart::Governing)
      return find(place_.IsSeismic() ? WForceGroup::Seismic : WForceGroup::Wind);
    std::optional<Movement> wind = find(WForceGroup::Wind), seismic = find(WForceGroup::Seismic);
    if (wind) wind->marks |= WindGoverns;
    if (seismic) seismic->marks |= SeismicGoverns;
    if (!wind || !seismic) return wind ? wind : seismic;
    const auto isLarger = [](const Movement& a, const Movement& b) {
      if (a.steps->noPublishedValue != b.steps->noPublishedValue) return a.steps->noPublishedValue;
      return std::max(a.steps->total, a.lineTotal) > std::max(b.steps->total, b.lineTotal);
    };
    return isLarger(*seismic, *wind) ? seismic : wind;
  }

  // Returns the deflection of a segment, or nothing if it resists no force or if its line has no force.
  std::optional<Movement> Find(const LinePlace& line, int wall, int segment) const {
    const WallDesign& design = design_.walls[wall].designs(line.row, line.diaphragm);
    const SegmentCase& own = GetSegment(wall, segment).cases(line.row, line.diaphragm);
    if (!design.made || !Includes(design.parts, DesignParts::Shear) || !own.counts) return {};
    Movement movement{.row = line.row, .steps = &own.deflection[static_cast<size_t>(use_)], .design = &design};
    if (IsCanada() && IsSeismic(line.row)) movement.factoredTension = own.ends[GetTensionEnd(line.row)].tension;
    if (movement.steps->unitShear > 0) return movement;
    for (const int other : ::GetShearWalls(design_, line))
      for (const SegmentResults& each : design_.walls[other].segments) {
        const SegmentCase& moved = each.cases(line.row, line.diaphragm);
        if (moved.counts)
          movement.lineTotal = std::max(movement.lineTotal, moved.deflection[static_cast<size_t>(use_)].total);
      }
    return movement.lineTotal > 0 ? std::optional(movement) : std::nullopt;
  }

  const BuildingReportInput& input_;
  const BuildingDesignResults& design_;
  const ReportPlace place_;
  const DeflectionUse use_;
  std::vector<Piece> pieces_;
};

// Adds the rows of a segment for both directions of a force. If these are the same, they are added once.
template <class Row, class Make>
void AddBothSenses(std::vector<Row>& rows, MovementPlace place, const PieceWalk::Senses& senses, const Make& make) {
  std::array<std::vector<typename Row::Figures>, 2> figures;
  for (const size_t sense : {0u, 1u})
    if (senses[sense]) figures[sense] = make(*senses[sense]);
  const bool same = figures[0] == figures[1];
  place.startsPiece = true;
  for (const size_t sense : {0u, 1u}) {
    if (sense == 1 && same) break;
    if (figures[sense].empty()) continue;
    place.arrow = same ? "Both" : GetForceArrow(place.direction, senses[sense]->row);
    for (typename Row::Figures& own : figures[sense]) {
      rows.push_back({place, std::move(own)});
      place.startsPiece = place.startsWall = false;
    }
  }
}

// Returns the deflection of the segment or, in a force-transfer wall, of the segment at the end that the force lifts.
const DeflectionSteps& GetLifted(const Movement& movement) {
  const std::vector<DeflectionSteps>& piers = movement.steps->piers;
  if (piers.empty()) return *movement.steps;
  return GetSide(movement.row) == WWindSide::Side1 ? piers.front() : piers.back();
}

}  // namespace

std::vector<DeflectionRow> GetDeflectionRows(const BuildingReportInput& input, const ReportPlace& place,
                                             DeflectionUse use) {
  std::vector<DeflectionRow> rows;
  for (const PieceWalk::Piece& piece : PieceWalk(input, place, use).Make()) {
    size_t piers = 0;
    AddBothSenses(rows, piece.place, piece.senses, [&](const Movement& movement) {
      const DeflectionSteps& steps = *movement.steps;
      piers = std::max(piers, steps.piers.size());
      if (steps.unitShear <= 0) return MakeWithoutTerms(movement, Carried, movement.lineTotal);
      if (steps.noPublishedValue) return MakeWithoutTerms(movement, NoValue, 0);
      if (steps.equation == DeflectionEquation::Stated) return MakeWithoutTerms(movement, Stated, steps.total);
      if (!steps.piers.empty()) return MakeMean(movement, piece.length, piece.height);
      return MakeDeflection(movement, steps, piece.interior);
    });
    for (size_t pier = 0; pier < piers; ++pier) {
      MovementPlace own = piece.place;
      own.startsWall = false;
      own.piece += Format(",%d", static_cast<int>(pier) + 1);
      AddBothSenses(rows, own, piece.senses, [&](const Movement& movement) {
        if (movement.steps->noPublishedValue || pier >= movement.steps->piers.size())
          return std::vector<DeflectionFigures>();
        return MakeDeflection(movement, movement.steps->piers[pier], piece.interior);
      });
    }
  }
  return rows;
}

std::vector<DisplacementRow> GetDisplacementRows(const BuildingReportInput& input, const ReportPlace& place,
                                                 DeflectionUse use) {
  std::vector<DisplacementRow> rows;
  for (const PieceWalk::Piece& piece : PieceWalk(input, place, use).Make())
    AddBothSenses(rows, piece.place, piece.senses, [&](const Movement& movement) {
      const DeflectionSteps& steps = GetLifted(movement);
      const bool known = steps.unitShear > 0 && !steps.noPublishedValue && steps.equation != DeflectionEquation::Stated;
      return known ? MakeDisplacement(movement, steps, input) : std::vector<DisplacementRow::Figures>();
    });
  return rows;
}
