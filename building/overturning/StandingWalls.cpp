#include "building/overturning/StandingWalls.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <set>

#include "building/lateral/PieceEnds.h"
#include "building/lateral/SheathedLength.h"
#include "building/overturning/EndRestraint.h"
#include "building/structure/BuildingQueries.h"
#include "building/walls/EndForceOffset.h"
#include "common/geometry/PlanSegments.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

SpreadResultant GetResultant(const SpreadLoad& load) {
  if (load.IsForce()) return {load.atStart, load.start};
  const double length = static_cast<double>(load.end) - load.start,
               sum = static_cast<double>(load.atStart) + load.atEnd;
  if (std::abs(sum) < 1e-12) return {0, (load.start + load.end) / 2};
  return {sum / 2 * length, load.start + length * (load.atStart + 2.0 * load.atEnd) / (3 * sum)};
}

SpreadLoad Cut(const SpreadLoad& load, float from, float to) {
  SpreadLoad part = load;
  const auto getAt = [&](float position) {
    return load.atStart + (load.atEnd - load.atStart) * (position - load.start) / (load.end - load.start);
  };
  part.start = std::max(from, load.start);
  part.end = std::min(to, load.end);
  part.atStart = getAt(part.start);
  part.atEnd = getAt(part.end);
  return part;
}

StandingWalls::StandingWalls(const LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm)
    : run_(run), row_(row), diaphragm_(diaphragm), level_(level) {
  for (int wall : run.GetWalls(line, level)) AddWall(wall);
}

void StandingWalls::AddWall(int index) {
  const WShearWall& wall = *run_.structure.walls.GetAt(index);
  const std::vector<SegmentResults>& segments = run_.results.walls[index].segments;
  const bool whole = wall.type == WallType::Perforated || wall.type == WallType::ForceTransfer;
  const auto counts = [&](size_t segment) {
    return segment < segments.size() && segments[segment].cases(row_, diaphragm_).counts;
  };
  if (whole && counts(0)) {
    const PieceEnd first = GetPieceEnd(run_, index, 0, 0, GetGroup(row_)),
                   last = GetPieceEnd(run_, index, 0, 1, GetGroup(row_));
    AddPiece(index, 0, first.position, last.position);
  }
  const int wholePiece = whole && counts(0) ? static_cast<int>(pieces.size()) - 1 : -1;
  std::vector<int> standing;
  const std::vector<WallPiece> all = GetPieces(wall);
  for (size_t i = 0; i < all.size(); ++i) {
    int piece = -1;
    if (wholePiece >= 0) {
      const StandingPiece& own = pieces[static_cast<size_t>(wholePiece)];
      if (all[i].start >= own.start - DefaultTolerance && all[i].end <= own.end + DefaultTolerance) piece = wholePiece;
    } else if (!whole && counts(i)) {
      AddPiece(index, static_cast<int>(i), all[i].start, all[i].end);
      piece = static_cast<int>(pieces.size()) - 1;
    }
    standing.push_back(piece);
  }
  for (size_t i = 0; i < all.size(); ++i) {
    Region region;
    region.wall = index;
    region.index = static_cast<int>(i);
    region.start = all[i].start;
    region.end = all[i].end;
    region.plane = wall.GetPlaneCoordinate();
    region.piece = standing[i];
    regions_.push_back(region);
    if (i + 1 == all.size()) break;
    region.opening = true;
    region.start = all[i].end;
    region.end = all[i + 1].start;
    region.beside = {standing[i], standing[i + 1]};
    if (standing[i] != standing[i + 1]) region.piece = -1;  // no segment spans the opening
    regions_.push_back(region);
  }
}

void StandingWalls::AddPiece(int wall, int segment, float start, float end) {
  const WShearWall& own = *run_.structure.walls.GetAt(wall);
  StandingPiece piece{.wall = wall, .segment = segment, .plane = own.GetPlaneCoordinate(), .start = start, .end = end};
  const HolddownSettings& settings = run_.input.settings.holddowns;
  piece.height = own.GetHeight(WHeightOf::Lower);
  if (settings.addJoistDepth)  // the joists above the wall add to its height, even those of a flat roof
    piece.height +=
        GetHeightToNextFloor(run_.structure, level_, FloorOf::Above) - GetStoreyHeight(run_.structure, level_);
  const float gable = run_.GetGableHeight(own, start, end, !IsSeismic(row_));
  piece.height = std::max(piece.height, own.GetHeight(WHeightOf::Lower) + gable);
  for (int side : {0, 1}) {
    const PieceEnd held = GetPieceEnd(run_, wall, segment, side, GetGroup(row_));
    piece.studs += held.postWidth;
    piece.offset[side] =
        GetEndForceOffset({.end = *held.side,
                           .studWidth = own.GetStudPackWidth(1),
                           .holddown = held.holddown,
                           .proprietary = own.IsProprietary(),
                           .compressed = side != GetTensionEnd(row_),
                           .heldByDeadLoad = side == GetTensionEnd(row_) &&
                                             IsHeldByDeadLoad(run_, wall, segment, side, row_, diaphragm_)},
                          settings);
  }
  piece.hasRoom = piece.GetLever() > DefaultTolerance;
  // If the segment is too short for the offsets of its hold-downs, the forces act
  // 1.5 in from its edges, between two studs.
  if (!piece.hasRoom) piece.offset.fill(ToInternalLength(1.5f, Imperial, Scale::Inch));
  for (int side : {0, 1}) {
    piece.place[side] = forces.places.size();
    AnchorPlace& place = forces.places.emplace_back();
    place.wall = wall;
    place.segment = segment;
    place.end = side;
    place.position = piece.GetPosition(side);
    place.plane = piece.plane;
  }
  pieces.push_back(std::move(piece));
}

// Returns the segment or opening that carries a load at this place. If the shear line has several walls side
// by side, returns that of the nearest wall.
const StandingWalls::Region* StandingWalls::FindRegion(float position, float plane) const {
  const Region* nearest = nullptr;
  for (const Region& region : regions_) {
    if (position < region.start - DefaultTolerance || position > region.end + DefaultTolerance) continue;
    const auto getRank = [&](const Region& each) { return std::pair(std::abs(each.plane - plane), each.piece < 0); };
    if (!nearest || getRank(region) < getRank(*nearest)) nearest = &region;
  }
  return nearest;
}

// Returns the index in `forces.places` of the wall end or post that carries a force next to an opening, or where no
// wall stands. If none is near enough to `position`, adds a post there.
size_t StandingWalls::GetPost(float position, const Region* region, float plane) {
  const int wall = region ? region->wall : -1;
  if (region) plane = region->plane;
  size_t found = forces.places.size();
  float least = GetPostReach();
  for (size_t i = 0; i < forces.places.size(); ++i) {
    const AnchorPlace& place = forces.places[i];
    const float distance = std::abs(place.position - position);
    if (distance > least || (place.wall >= 0 && wall >= 0 && place.wall != wall)) continue;
    least = distance;
    found = i;
  }
  if (found < forces.places.size()) return found;
  AnchorPlace& post = forces.places.emplace_back();
  post.wall = wall;
  post.position = position;
  post.plane = plane;
  return found;
}

// `start` and `end` carry a force at `position` like the supports of a simple beam. Returns the share
// that `end` carries. It is below 0 or above 1 if the force stands beyond the supports, and exactly 0
// or 1 if the force stands on one of them.
static double GetFarShare(double position, double start, double end) {
  constexpr double rounding = 1e-4;
  const double far = (position - start) / (end - start);
  return std::abs(far) < rounding ? 0 : std::abs(far - 1) < rounding ? 1 : far;
}

// Finds the places that carry a force at `position`, and calls `give` with each of them and its share of the force.
template <class Give>
void StandingWalls::Split(const Region* region, float position, float plane, Give&& give) {
  if (region && region->piece >= 0) {
    const StandingPiece& piece = pieces[static_cast<size_t>(region->piece)];
    const double far =
        piece.GetLever() > DefaultTolerance ? GetFarShare(position, piece.GetPosition(0), piece.GetPosition(1)) : 0.5;
    give(piece.place[0], 1 - far);
    give(piece.place[1], far);
  } else if (region && region->opening && region->end > region->start) {
    // The lintel above an opening transfers the load to the segments beside it. These carry forces at their hold-downs
    // or end studs, which may stand away from the edges of the opening. Shares are measured between these places:
    // otherwise a part of the load's moment would get lost.
    const auto getPlace = [&](int side) {
      const int beside = region->beside[side];
      if (beside >= 0) return pieces[static_cast<size_t>(beside)].GetPosition(1 - side);
      return side == 0 ? region->start : region->end;
    };
    const double far = GetFarShare(position, getPlace(0), getPlace(1));
    for (int side : {0, 1}) {
      const double share = side == 0 ? 1 - far : far;
      if (share <= 0) continue;
      const int beside = region->beside[side];
      give(beside >= 0 ? pieces[static_cast<size_t>(beside)].place[1 - side] : GetPost(getPlace(side), region, plane),
           share);
    }
  } else {
    give(GetPost(position, region, plane), 1);
  }
}

void StandingWalls::StandOn(const Region* region, const SpreadLoad& part) {
  const bool onPiece = region && region->piece >= 0, overOpening = region && region->opening && !onPiece;
  if (onPiece && part.kind == SpreadLoad::Kind::Dead) {
    pieces[static_cast<size_t>(region->piece)].dead.push_back(part);
    return;
  }
  Region ends;
  if (!part.IsForce() && !onPiece && !overOpening) {
    // Uplift on a segment that resists no shear acts on the end studs of that segment. On the lowest
    // level, uplift over a gap between walls acts on posts, since there is no level below. Other loads
    // that no segment carries act on the level below.
    const bool lifts =
        region ? part.kind == SpreadLoad::Kind::Uplift : part.kind != SpreadLoad::Kind::Dead && level_ == 1;
    if (!lifts) {
      forces.spread.push_back(part);
      return;
    }
    if (region) {
      ends = *region;
      ends.opening = true;
      region = &ends;
    }
  }
  const SpreadResultant sum = GetResultant(part);
  Split(region, static_cast<float>(sum.centre), part.plane, [&](size_t place, double share) {
    AnchorPlace& own = forces.places[place];
    // A force that acts beyond one end of a segment has a negative share at the other end, and would relieve it.
    // But uplift by wind, and the pull of perforated walls above, may be absent and so must not relieve
    // anything. Therefore a negative share counts as 0.
    const float force = static_cast<float>(sum.force * std::max(share, 0.0));
    switch (part.kind) {
      case SpreadLoad::Kind::Dead: own.deadAbove += force; break;
      case SpreadLoad::Kind::Uplift: own.uplift += force; break;
      case SpreadLoad::Kind::Shear:
        pulls_.resize(forces.places.size());
        pulls_[place] += force;
        break;
    }
  });
}

void StandingWalls::Pull(size_t index) {
  CountSurplus(index);
  if (index >= pulls_.size()) return;
  AnchorPlace& place = forces.places[index];
  const float pull = pulls_[index], pressed = -place.overturning.GetSum();
  if (pressed > 0 && pull < pressed) return;
  place.overturning.above += pull;
  place.pull += pull;
  place.asStrongAsWall.above += pull;
}

void StandingWalls::CountSurplus(size_t index) {
  if (index >= surplus_.size()) return;
  AnchorPlace& place = forces.places[index];
  float lifting = 0, pressing = 0;
  for (const auto& [wall, force] : surplus_[index]) (force > 0 ? lifting : pressing) += force;
  const bool lifted = place.overturning.GetSum() - pressing > 0;
  const float relieving = lifted ? pressing : lifting;
  place.overturning.above -= relieving;
  place.asStrongAsWall.above -= relieving;
  place.surplus += lifted ? lifting : pressing;
}

void StandingWalls::ForEachPart(const SpreadLoad& load, const Visit& visit) const {
  if (load.IsForce()) return visit(FindRegion(load.start, load.plane), load);
  std::vector<float> cuts{load.start, load.end};
  for (const Region& region : regions_)
    for (float edge : {region.start, region.end})
      if (edge > load.start + DefaultTolerance && edge < load.end - DefaultTolerance) cuts.push_back(edge);
  std::sort(cuts.begin(), cuts.end());
  const Region* before = nullptr;
  float from = load.start;
  for (size_t i = 0; i + 1 < cuts.size(); ++i) {
    if (cuts[i + 1] - cuts[i] <= DefaultTolerance) continue;
    const Region* region = FindRegion((cuts[i] + cuts[i + 1]) / 2, load.plane);
    if (i > 0 && region != before) {
      visit(before, Cut(load, from, cuts[i]));
      from = cuts[i];
    }
    before = region;
  }
  visit(before, Cut(load, from, load.end));
}

void StandingWalls::Stand(const SpreadLoad& load) {
  ForEachPart(load, [&](const Region* region, const SpreadLoad& part) { StandOn(region, part); });
}

// True if the force of a hold-down on the level above goes into the studs below it. This is so if a bolt through the
// floor connects the hold-downs of both levels, or if they are one continuous rod.
bool StandingWalls::GoesIntoStuds(const AnchorPlace& above, const AnchorPlace& own) const {
  if (above.IsPost() || own.IsPost() || std::abs(above.position - own.position) > GetPostReach()) return false;
  const WOpeningSide& side = *GetPieceEnd(run_, above.wall, above.segment, above.end, GetGroup(row_)).side;
  return side.restraint == EndRestraint::Tiedown || side.attachmentCode == 2;
}

void StandingWalls::Stand(const AnchorPlace& above, float lever) {
  const int source = above.IsPost() ? above.fromLevel : level_ + 1;
  Split(FindRegion(above.position, above.plane), above.position, above.plane, [&](size_t place, double share) {
    AnchorPlace& own = forces.places[place];
    // If the force from above stands beyond the other end of the segment, it relieves this end, and `share` is below 0.
    // Uplift and other forces that may be absent must not relieve an end, so they use `adding`, which is never below 0.
    // Dead load uses `onPiece`, which is from 0 to 1, so that no end gets more than the whole dead load.
    const double adding = std::max(share, 0.0), onPiece = std::clamp(share, 0.0, 1.0),
                 unrelieved = above.pull * (adding - share);
    own.overturning.above += static_cast<float>(above.overturning.GetSum() * share + unrelieved);
    own.pull += static_cast<float>(above.pull * adding);
    if (above.surplus != 0) {
      surplus_.resize(forces.places.size());
      surplus_[place][above.wall] += static_cast<float>(above.surplus * share);
    }
    own.asStrongAsWall.above += static_cast<float>(above.asStrongAsWall.GetSum() * share + unrelieved);
    const EndLoads loads{.lift = static_cast<float>(above.overturning.GetSum() * lever * onPiece),
                         .uplift = static_cast<float>(above.uplift * adding),
                         .dead = static_cast<float>((above.dead + above.deadAbove) * onPiece)};
    const auto addTo = [&](std::vector<EndLoads>& sums) {
      sums.resize(forces.places.size());
      sums[place].lift += loads.lift;
      sums[place].uplift += loads.uplift;
      sums[place].dead += loads.dead;
    };
    edgeLifts_.resize(forces.places.size());
    edgeLifts_[place] += loads.lift;
    own.deadAbove += loads.dead;
    own.uplift += loads.uplift;
    // A wall end above may carry more dead load than it needs against uplift. This surplus is `reserve`. It also holds
    // down the post that stands below the wall end.
    if (own.IsPost()) own.reserve += static_cast<float>(above.reserve * onPiece);
    if (!above.held)
      addTo(ofLooseEnds_);
    else if (share > 0 && GoesIntoStuds(above, own))  // hold-downs lead this force into the studs, not into nails
      addTo(inStuds_);
    else
      own.heldAbove |= share > 0;
    if (share != 0) own.fromLevel = own.fromLevel == 0 ? source : std::min(own.fromLevel, source);
  });
}

namespace {
// The wind direction and load case that cause an uplift. An uplift without a load case acts in every wind.
using UpliftCase = std::pair<WLateralCase, WLoadPattern>;
constexpr UpliftCase EveryUplift{WLateralCase::None, WLoadPattern::None};
using UpliftCases = std::map<UpliftCase, std::vector<SpreadLoad>>;

// Adds the largest uplift on each part of a shear line. Different winds cause it: each wind has its end zone, where the
// uplift is largest, at another end of the line. A wall has to be held down in each of these winds.
void AddWorstUplift(const UpliftCases& uplifts, std::vector<SpreadLoad>& found) {
  std::map<float, std::set<float>> borders;  // where loads start or end, by the coordinate of the plane of their wall
  for (const auto& [wind, loads] : uplifts)
    for (const SpreadLoad& load : loads) borders[load.plane].insert({load.start, load.end});
  for (const auto& [plane, positions] : borders) {
    float from = *positions.begin();
    for (const float to : positions) {
      if (to - from <= GetPlanResolution()) continue;
      SpreadLoad worst{.kind = SpreadLoad::Kind::Uplift, .plane = plane, .start = from, .end = to};
      for (const auto& [wind, loads] : uplifts) {
        SpreadLoad sum;
        for (const SpreadLoad& load : loads) {
          if (load.plane != plane || load.end - from <= GetPlanResolution() || to - load.start <= GetPlanResolution())
            continue;
          const SpreadLoad part = Cut(load, from, to);
          sum.atStart += part.atStart;
          sum.atEnd += part.atEnd;
        }
        worst.atStart = std::max(worst.atStart, sum.atStart);
        worst.atEnd = std::max(worst.atEnd, sum.atEnd);
      }
      if (worst.atStart > 0 || worst.atEnd > 0) found.push_back(worst);
      from = to;
    }
  }
}

// Returns the side along the line from which the wind blows that causes this uplift. Wind on a corner of the building
// lifts both slopes of a roof. So its load case decides, and not the side of the roof on which the load acts.
WWindSide GetSideAlongLine(const WLoad& uplift) {
  const bool alongY = uplift.GetLineOrientation() == WLineOrientation::ConstantX;
  switch (uplift.GetPattern() == WLoadPattern::None ? WLateralCase::None : uplift.GetCaseSlot()) {
    case WLateralCase::WindSide1: return WWindSide::Side1;
    case WLateralCase::WindSide0: return WWindSide::Side0;
    case WLateralCase::FromSouthEast: return alongY ? WWindSide::Side1 : WWindSide::Side0;
    case WLateralCase::FromNorthWest: return alongY ? WWindSide::Side0 : WWindSide::Side1;
    default: return uplift.GetWindSide();
  }
}
}  // namespace

bool IsWeightWithoutDoors(const WLoad& load) {
  return load.GetLoadType() == WLoadType::Dead && load.GetWallPartFlag() &&
         (load.GetOrigin() == WLoadOrigin::Generated || !IsCanada());
}

std::vector<SpreadLoad> ReduceAtDoors(const LateralRun& run, int line, const WLoad& load, const SpreadLoad& whole) {
  if (!IsWeightWithoutDoors(load)) return {whole};
  const float highestSill = ToInternalLength(1, Imperial, Scale::Foot);
  std::vector<SpreadLoad> found;
  float from = whole.start;
  for (const int index : run.GetWalls(line, load.GetLevel())) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    if (!AreEqual(wall.GetPlaneCoordinate(), whole.plane)) continue;
    for (const WOpening& opening : wall.openings) {
      const float start = std::max(from, opening.GetStart()), end = std::min(whole.end, opening.GetEnd());
      if (end - start <= GetPlanResolution() || opening.GetBottomOffset(wall) > highestSill) continue;
      if (start > from) found.push_back(Cut(whole, from, start));
      SpreadLoad& above = found.emplace_back(Cut(whole, start, end));
      const float share = 1 - opening.GetHeight(WHeightOf::Mean) / run.structure.GetStorey(load.GetLevel()).height;
      above.atStart *= std::max(share, 0.0f);
      above.atEnd *= std::max(share, 0.0f);
      from = end;
    }
  }
  if (from < whole.end) found.push_back(Cut(whole, from, whole.end));
  return found;
}

std::vector<SpreadLoad> GetVerticalLoads(const LateralRun& run, int line, int level, DesignRow row,
                                         WDiaphragmMode diaphragm) {
  std::vector<SpreadLoad> found;
  UpliftCases uplifts;
  for (const WLoad* load : run.loads.lines[line].forces) {
    if (load->GetStage() != WLoadStage::Given) break;  // the entered and generated loads come first in the list
    const bool uplift = load->GetLoadType() == WLoadType::WindUplift;
    if ((!uplift && load->GetLoadType() != WLoadType::Dead) || load->GetLevel() != level ||
        load->GetForceKind() != WForceKind::Intensity)
      continue;
    const WForceGroup group = load->GetForceGroup();
    const WDiaphragmMode own = load->GetDiaphragm();
    if ((group != WForceGroup::Both && group != GetGroup(row)) || (uplift && IsSeismic(row)) ||
        ((own == WDiaphragmMode::Flexible || own == WDiaphragmMode::Rigid) && own != diaphragm))
      continue;
    const WWindSide side = GetSideAlongLine(*load);
    if (uplift && (side == WWindSide::Side0 || side == WWindSide::Side1) && side != GetSide(row)) continue;
    const float width = load->GetDistribution() == WDistribution::Area ? load->GetTributaryWidth() : 1;
    const UpliftCase wind(load->GetCaseSlot(), load->GetPattern());
    const bool ofOneWind = uplift && wind != EveryUplift && load->GetDistribution() != WDistribution::Point;
    SpreadLoad& spread = ofOneWind ? uplifts[wind].emplace_back() : found.emplace_back();
    spread.kind = uplift ? SpreadLoad::Kind::Uplift : SpreadLoad::Kind::Dead;
    spread.plane = load->GetConstant();
    spread.start = load->GetStart();
    spread.end = load->GetDistribution() == WDistribution::Point ? load->GetStart() : load->GetEnd();
    spread.atStart = load->GetMagnitude(WLoadEnd::Start) * width;
    spread.atEnd = load->GetMagnitude(WLoadEnd::End) * width;
    if (!IsWeightWithoutDoors(*load)) continue;
    const SpreadLoad whole = spread;
    found.pop_back();
    std::ranges::move(ReduceAtDoors(run, line, *load, whole), std::back_inserter(found));
  }
  AddWorstUplift(uplifts, found);
  return found;
}
