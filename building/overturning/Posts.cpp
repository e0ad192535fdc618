// Finds forces from the level above that don't stand above the end of a wall. Posts transfer these
// forces to the floor or to the lintel below.
#include <algorithm>
#include <cmath>
#include <map>

#include "building/lateral/PieceEnds.h"
#include "building/overturning/HolddownResults.h"
#include "building/overturning/OverturningSteps.h"
#include "building/overturning/StandingWalls.h"
#include "building/site/WSeismicSite.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"

namespace {
// What a force from the level above stands on.
struct Footing {
  int wall = -1, opening = -1;
  bool atEnd = false;  // true: stands on the end of a wall or the edge of an opening, whose studs carry the force
};

// A tie-down rod stands between studs near the edge of a wall or opening. True if the place lies between that edge and
// the last of these studs, which then carry a force there.
bool StandsBesideRod(const WShearWall& wall, float along) {
  const auto reaches = [&](const WOpeningSide& side, float distance) {
    const float studs = wall.GetStudPackWidth(CountEndStuds(side));
    return side.restraint == EndRestraint::Tiedown && distance >= 0 &&
           distance <= side.tiedown.offset + side.tiedown.bayWidth + studs;
  };
  bool stands = reaches(wall.ends[0], along - wall.GetStart()) || reaches(wall.ends[1], wall.GetEnd() - along);
  for (const WOpening& opening : wall.openings)
    stands |=
        reaches(opening.sides[0], opening.GetStart() - along) || reaches(opening.sides[1], along - opening.GetEnd());
  return stands;
}

Footing FindFooting(const LateralRun& run, const StandingWalls& walls, int line, int level, float along, float plane) {
  const auto isNear = [&](float edge) { return std::abs(edge - along) <= GetPostReach(); };
  Footing footing;
  walls.ForEachPart({.plane = plane, .start = along, .end = along},
                    [&](const StandingWalls::Region* region, const SpreadLoad&) {
                      if (!region) return;
                      footing.wall = region->wall;
                      if (region->opening) footing.opening = region->index;
                      footing.atEnd = isNear(region->start) || isNear(region->end);
                    });
  for (int index : run.GetWalls(line, level)) {
    const WShearWall& wall = *run.structure.walls.GetAt(index);
    footing.atEnd |= isNear(wall.GetStart()) || isNear(wall.GetEnd()) || StandsBesideRod(wall, along);
  }
  // A force also stands on the end of a wall if it stands on a hold-down of this level, since the studs next to the
  // hold-down carry it. With three or more studs between the hold-down and the edge of the wall, the force is too far
  // from that edge for the test above. So this test measures its distance from the hold-downs.
  for (const StandingPiece& piece : walls.pieces)
    footing.atEnd |= isNear(piece.GetPosition(0)) || isNear(piece.GetPosition(1));
  return footing;
}

// Calls `give` with each force from the level above, its position along the line, and what stands under it.
template <class Give>
void ForEachForceAbove(const LateralRun& run, int level, Give&& give) {
  const std::vector<HolddownResult>& results = run.results.holddowns;
  std::map<int, std::vector<const HolddownResult*>> byLine;
  for (const HolddownResult& result : results)
    if (result.level == level + 1 && !result.lintel) byLine[result.line].push_back(&result);
  for (const auto& [line, forces] : byLine) {
    // Hold-downs act at another distance from the edge of a wall than compressed studs. Which end is
    // compressed depends on the side from which the wind or earthquake comes. So the places of these
    // forces are found for each side separately.
    std::map<int, StandingWalls> wallsByEnd;
    const bool alongY = run.structure.lines[line].GetOrientation() == WLineOrientation::ConstantX;
    for (const HolddownResult* force : forces) {
      const float along = alongY ? force->y : force->x, plane = alongY ? force->x : force->y;
      const int end = GetTensionEnd(force->row);
      const DesignRow row = end == GetTensionEnd(DesignRow::WindSide1) ? DesignRow::WindSide1 : DesignRow::WindSide0;
      const StandingWalls& walls =
          wallsByEnd.try_emplace(end, run, line, level, row, WDiaphragmMode::Flexible).first->second;
      give(*force, along, FindFooting(run, walls, line, level, along, plane));
    }
  }
}

// Returns the force with overstrength, or the force without it if that is larger. Overstrength only multiplies the part
// of the force that the earthquake causes. If this part acts against the others, such as dead load, more of it can
// leave a smaller sum.
float GetStrongForce(const HolddownResult& force) {
  return std::abs(force.total) > std::abs(force.overstrengthTotal) ? force.total : force.overstrengthTotal;
}

// Adds a post to the results. If there is already one at this place, it gets the largest compression and the largest
// tension of both. In earthquakes a post may have to resist the overstrength of the wall above.
void AddPost(LateralRun& run, int level, const HolddownResult& force, float along, const Footing& footing) {
  const float total = IsSeismic(force.row) && HasStrongSupports(run) ? GetStrongForce(force) : force.total;
  const auto add = [&](PostResult& post) {
    const WForceGroup group = GetGroup(force.row);
    if (-total > post.force) post.force = -total, post.forceGroup = group;
    if (force.held && total > post.pull) post.pull = total, post.pullGroup = group;
  };
  for (PostResult& post : run.results.posts)
    if (post.level == level && post.line == force.line && AreEqual(post.x, force.x) && AreEqual(post.y, force.y))
      return add(post);
  const WStorey& storey = run.structure.GetStorey(level);
  PostResult& post = run.results.posts.emplace_back();
  post.level = level;
  post.line = force.line;
  post.wall = footing.wall;
  post.position = along;
  post.x = force.x;
  post.y = force.y;
  post.bottom = storey.elevation;
  post.top = storey.elevation + storey.height;
  if (footing.opening >= 0) {
    const WShearWall& wall = *run.structure.walls.GetAt(footing.wall);
    const WOpening& opening = wall.openings[footing.opening];
    post.bottom = opening.GetBaseElevation() + opening.GetHeight(WHeightOf::Lower);
  }
  add(post);
}

void PlacePosts(LateralRun& run, int level, bool overOpenings) {
  if (!HasHolddownResults(run)) return;
  ForEachForceAbove(run, level, [&](const HolddownResult& force, float along, const Footing& footing) {
    if (!footing.atEnd && (footing.opening >= 0) == overOpenings) AddPost(run, level, force, along, footing);
  });
}

}  // namespace

bool HasStrongSupports(const LateralRun& run) {
  if (!run.canada) return run.seismicCategory > 0;
  return WSeismicSite(run.structure.site, run.Settings(), run.input.seismicRun).IsHighSeismic();
}

void PlacePostsUnderForces(LateralRun& run, int level) {
  std::erase_if(run.results.posts, [&](const PostResult& post) { return post.level == level; });
  PlacePosts(run, level, true);
}

void PlacePostsUnderLoads(LateralRun& run, int level) {
  PlacePosts(run, level, false);
}

void AttachLoadsToOpenings(LateralRun& run, int level) {
  if (level < 2 || !HasHolddownResults(run) || !HasStrongSupports(run)) return;
  std::vector<HolddownResult> lintels;
  ForEachForceAbove(run, level - 1, [&](const HolddownResult& force, float, const Footing& footing) {
    if (!IsSeismic(force.row) || footing.opening < 0 || footing.atEnd) return;
    HolddownResult& lintel = lintels.emplace_back(force);
    lintel.lintel = true;
    lintel.overstrengthTotal = GetStrongForce(force);
    lintel.level = level - 1;
    lintel.fromLevel = level;
    lintel.wall = footing.wall;
    lintel.opening = footing.opening;
    lintel.end = WEndSide::NotApplicable;
    lintel.product = NoRestraint;
    lintel.tension = lintel.compression = {};
    const bool byStrength = run.canada && std::abs(force.overstrengthTotal) > std::abs(force.total) + DefaultTolerance;
    lintel.note = byStrength ? AnchorageNote::WallCapacity : AnchorageNote::None;
  });
  std::erase_if(run.results.holddowns,
                [&](const HolddownResult& each) { return each.lintel && each.level == level - 1; });
  run.results.holddowns.insert(run.results.holddowns.end(), lintels.begin(), lintels.end());
}
