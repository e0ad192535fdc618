#include "building/overturning/EndRestraint.h"

#include <algorithm>

#include "building/framing/Fasteners.h"
#include "building/lateral/PieceEnds.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/UnitConversion.h"

void SetHolding(const StandingWalls& walls, const StandingPiece& piece, AnchorPlace& place,
                const VerticalFactors& factors) {
  double dead = 0;
  for (const SpreadLoad& load : piece.dead) {
    const SpreadResultant sum = GetResultant(load);
    const double far = std::clamp((sum.centre - piece.start) / piece.GetLength(), 0.0, 1.0);
    dead += sum.force * (place.end == 0 ? 1 - far : far);
  }
  const auto getHolding = [&](const EndLoads& loads) {
    return factors.resisting * loads.dead - loads.lift * factors.overturning - loads.uplift * factors.uplift;
  };
  const size_t index = piece.place[place.end];
  const float above = getHolding({.lift = walls.GetLiftAtEdge(index), .uplift = place.uplift, .dead = place.deadAbove});
  place.holding = above + factors.resisting * static_cast<float>(dead);
  place.holdingAbove = above - std::min(getHolding(walls.GetLoadsInStuds(index)), 0.0f) -
                       std::min(getHolding(walls.GetLoadsOfLooseEnds(index)), 0.0f);
}

namespace {
// True if this hold-down arrangement puts a hold-down at the end `place` of a segment.
// `edge`: position of this end along the wall.
bool HasHolddown(const LateralRun& run, const AnchorPlace& place, HolddownArrangement arrangement, float edge) {
  const WShearWall& wall = *run.structure.walls.GetAt(place.wall);
  const float wallEnd = place.end == 0 ? wall.GetStart() : wall.GetEnd();
  switch (arrangement) {
    case HolddownArrangement::AllSegments: return true;
    case HolddownArrangement::WallEnds: return AreEqual(edge, wallEnd, GetPlanResolution());
    case HolddownArrangement::LineEnds: {
      const WShearLine& line = run.structure.lines[run.GetLineOf(place.wall)];
      return AreEqual(edge, place.end == 0 ? line.GetStart() : line.GetEnd(), GetPlanResolution());
    }
    default: return false;
  }
}

// True if this end of a segment stands on the ground, or above the end of a wall segment on the level below.
bool IsAboveAnEnd(const LateralRun& run, const AnchorPlace& place, float edge) {
  const int level = run.structure.walls.GetAt(place.wall)->level;
  if (level == 1) return true;
  const float near = ToInternalLength(0.5f, Imperial, Scale::Inch);
  for (int wall : run.GetShearWalls(run.GetLineOf(place.wall), level - 1))
    for (const WallPiece& piece : GetPieces(*run.structure.walls.GetAt(wall)))
      if (AreEqual(place.end == 0 ? piece.start : piece.end, edge, near)) return true;
  return false;
}

// Returns why the design added a hold-down to this wall. O86 11.4.5 permits walls without hold-downs only if their
// nails are thin and not closely spaced, and if the wall isn't too strong.
AnchorageNote FindReason(const WallDesign& design) {
  const auto hasStrength = [](const SideDesign& side) { return side.capacity > 0; };
  if (std::ranges::none_of(design.sides, hasStrength) &&
      std::ranges::any_of(design.sides, &SideDesign::noPublishedValue))
    return AnchorageNote::NoShearValue;
  for (const SheathingSide& side : design.construction.sides) {
    if (side.sheathing.GetDesignClass() != SheathingClass::WoodPanel) continue;
    if (GetFastenerDiameter(side.fastening) > 3.331f) return AnchorageNote::ThickNails;
    if (side.fastening.edgeSpacing < 100 - DefaultTolerance) return AnchorageNote::CloseNails;
  }
  return AnchorageNote::StrongWall;
}
}  // namespace

PieceEndRestraint FindRestraint(const LateralRun& run, const AnchorPlace& place, DesignRow row,
                                WDiaphragmMode diaphragm) {
  const WShearWall& wall = *run.structure.walls.GetAt(place.wall);
  const PieceEnd end = GetPieceEnd(run, place.wall, place.segment, place.end, GetGroup(row));
  if (end.side->restraint == EndRestraint::Tiedown) return {.holddown = true};
  PieceEndRestraint restraint;
  const bool asked = HasHolddown(run, place, wall.holddownArrangement, end.position);
  const WallDesign& design = run.results.walls[place.wall].designs(row, diaphragm);
  const bool added = design.made && HasHolddown(run, place, design.construction.holddownArrangement, end.position);
  if (asked)
    restraint.note = AnchorageNote::None;
  else if (wall.IsProprietary())
    restraint.note = AnchorageNote::Proprietary;
  else if (place.holding < 0)
    restraint.note = AnchorageNote::PulledFromAbove;
  else if (!IsAboveAnEnd(run, place, end.position))
    restraint.note = AnchorageNote::NotAboveAnEnd;
  else if (added)
    restraint.note = FindReason(design);
  restraint.holddown = asked || restraint.note != AnchorageNote::None;
  // Without a hold-down, all dead load and uplift at this end count. With a hold-down, the end studs lead the uplift
  // into it. Then only the uplift on the rest of the wall counts, which the nails of the wall have to transfer.
  restraint.upliftRestraint = !restraint.holddown ? place.holding
                              : place.heldAbove   ? std::min(place.holdingAbove, 0.0f)
                                                  : 0;
  const auto getEdge = [&](int side) {
    return GetPieceEnd(run, place.wall, place.segment, side, GetGroup(row)).position;
  };
  if (!restraint.holddown) restraint.gable = run.GetGableHeight(wall, getEdge(0), getEdge(1), !IsSeismic(row));
  return restraint;
}

static const AnchorPlace* FindPlace(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                                    WDiaphragmMode diaphragm, AnchorageUse use = AnchorageUse::Strength) {
  const int line = run.GetLineOf(wall);
  const int level = run.structure.walls.GetAt(wall)->level;
  if (line < 0 || run.loads.lines[line].anchorage.size() < static_cast<size_t>(level)) return nullptr;
  for (const AnchorPlace& place : run.loads.lines[line].anchorage[level - 1].Get(row, diaphragm, use).places)
    if (place.wall == wall && place.segment == segment && place.end == end) return &place;
  return nullptr;
}

PieceEndRestraint GetPieceEndRestraint(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                                       WDiaphragmMode diaphragm) {
  const AnchorPlace* place = FindPlace(run, wall, segment, end, row, diaphragm);
  return place ? FindRestraint(run, *place, row, diaphragm) : PieceEndRestraint();
}

float GetHoldingInServiceWind(const LateralRun& run, int wall, int segment, int end, DesignRow row,
                              WDiaphragmMode diaphragm) {
  const AnchorPlace* place = FindPlace(run, wall, segment, end, row, diaphragm, AnchorageUse::Deflection);
  return place ? place->holding : 0;
}

bool IsHeldByDeadLoad(const LateralRun& run, int wall, int segment, int end, DesignRow row, WDiaphragmMode diaphragm) {
  if (!run.canada) return false;
  AnchorPlace first;
  first.wall = wall, first.segment = segment, first.end = end;
  const AnchorPlace* place = FindPlace(run, wall, segment, end, row, diaphragm);
  return !FindRestraint(run, place ? *place : first, row, diaphragm).holddown;
}
