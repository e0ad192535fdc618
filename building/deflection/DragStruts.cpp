// Designs drag struts. The diaphragm delivers its force evenly along a shear line, but only shear walls resist it. Next
// to openings, gaps and segments that don't count, an axial member has to carry the difference. The force of the walls
// above arrives either where these walls stand, or spread evenly by the floor: the worse case counts.
#include <algorithm>
#include <cmath>

#include "building/deflection/CollectorForces.h"
#include "building/deflection/DeflectionSteps.h"
#include "building/forces/LineForces.h"
#include "building/lateral/LineFloors.h"
#include "building/lateral/Overstrength.h"
#include "building/lateral/SheathedLength.h"
#include "common/units/Tolerances.h"

namespace {
// A part of the shear line that resists force: a wall or one of its segments.
struct Taker {
  int wall = -1, piece = -1;  // index of the segment in the wall; -1: the whole wall
  float start = 0, end = 0;
  float counted = 0;  // length that counts as shear wall
  float force = 0;    // horizontal force that this part resists; 0: other walls of the line resist all force

  bool IsIdle() const { return force <= DefaultTolerance; }
  float GetForceUpTo(float position) const {
    return force * std::clamp((position - start) / (end - start), 0.0f, 1.0f);
  }
};

struct Edge {
  float position = 0;
  int wall = -1, opening = -1;
  WEndSide side = WEndSide::Unset;

  bool IsBelowWall() const { return side == WEndSide::Unset; }  // true: this is the end of a wall on the level above
  bool IsAt(const Edge& other) const {
    return wall == other.wall && opening == other.opening && side == other.side &&
           (!IsBelowWall() || std::abs(position - other.position) < GetLengthStep());
  }
};

class LineStruts {
 public:
  // `floor`: one of the floors along the line. If it is the only one (`isAll`), it delivers the whole force of the
  // line; otherwise as much as its walls resist.
  LineStruts(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm, const LineExtent& floor,
             bool isAll)
      : run_(run), line_(line), level_(level), row_(row), diaphragm_(diaphragm), start_(floor.start), end_(floor.end) {
    for (int wall : run.GetShearWalls(line, level)) AddTakers(wall, takers_);
    float force = isAll ? std::abs(run.At(line, level).force(row, diaphragm)) : 0;
    if (!isAll)
      for (const Taker& each : takers_) force += each.force;
    if (end_ > start_) flow_ = force / (end_ - start_);
    if (level == run.GetLevelCount() || end_ <= start_) return;
    for (int wall : run.GetShearWalls(line, level + 1)) AddTakers(wall, above_);
    float brought = 0;
    for (const Taker& each : above_) brought += each.force;
    // The walls above may bring more force than this line has: a rigid diaphragm takes some of it to other lines, or
    // different winds govern on the two levels.
    const float share = brought > force ? force / brought : 1;
    for (Taker& each : above_) each.force *= share;
    ownFlow_ = (force - brought * share) / (end_ - start_);
    if (force > DefaultTolerance && brought > force) passing_ = brought / force - 1;
  }

  void Run(const std::vector<Edge>& edges) {
    const LineLevelResults& results = run_.At(line_, level_);
    const float force = std::abs(results.force(row_, diaphragm_));
    if (std::ranges::all_of(takers_, &Taker::IsIdle) || force <= DefaultTolerance || end_ <= start_) return;
    collected_ = std::abs(results.collectorForce(row_, diaphragm_));
    const float more = run_.canada ? 1 : collected_ / force;
    const Scale scale = GetScale(force);
    // Force that only passes through this line to other lines doesn't get the design factors of this line, except the
    // increase by 25 % for irregular buildings.
    passingFactor_ = std::min(more, 1.25f) * GetLeastFactor() / (more * scale.factor);
    for (const Edge& edge : edges) {
      std::vector<float> trials;
      if (IsPerforated(edge.wall)) trials = GetForcesOfTrials(edge);
      const float axial = trials.empty()
                              ? GetAxialForce(edge.position, takers_)
                              : *std::ranges::max_element(trials, {}, [](float force) { return std::abs(force); });
      const float least = 1e-5f * force;  // smaller forces are rounding errors
      const float strap = GetStrap(edge);
      if (std::abs(axial) <= least && strap <= least) continue;
      DragStrutResult& result = FindResult(edge);
      const auto index = static_cast<size_t>(row_);
      result.factor[index] = more * scale.factor;
      result.force[index] = std::abs(axial) > least ? axial * result.factor[index] : 0;
      for (float& force : trials) force *= result.factor[index];
      result.trials[index] = std::move(trials);
      result.lineForce[index] = run_.canada ? force : collected_;
      result.overstrength |= !run_.canada && collected_ > force * 1.0001f;
      if (scale.limited) result.note = 9;
      result.strap[index] = strap;
    }
  }

  // Adds the places where strut forces are reported: ends of segments next to which nothing resists force, or
  // where the strut force has an extreme value.
  void AddEdges(std::vector<Edge>& edges) const {
    const auto add = [&](const Edge& edge) {
      if (std::ranges::none_of(edges, [&](const Edge& known) { return known.IsAt(edge); })) edges.push_back(edge);
    };
    const float near = GetLengthStep();
    const auto takesOver = [&](const Taker& from, float position) {
      return std::ranges::any_of(takers_, [&](const Taker& taker) {
        return (from.IsIdle() || !taker.IsIdle()) && taker.start < position && position < taker.end;
      });
    };
    for (const Taker& taker : takers_) {
      for (bool atEnd : {false, true}) {
        const float position = atEnd ? taker.end : taker.start, beyond = position + (atEnd ? near : -near);
        if (beyond <= start_ || beyond >= end_) continue;
        const bool isJoint =
            atEnd && std::ranges::any_of(takers_, [&](const Taker& next) {
              return next.wall != taker.wall && std::abs(next.start - position) < near;  // the next wall adds this edge
            });
        if (!takesOver(taker, beyond) || (!isJoint && Turns(position))) add(MakeEdge(taker, position, atEnd));
      }
      const WShearWall& wall = *run_.structure.walls.GetAt(taker.wall);
      if (wall.type != WallType::ForceTransfer) continue;
      for (int opening = 0; opening < std::ssize(wall.openings); ++opening) {
        add({wall.openings[opening].GetStart(), taker.wall, opening, WEndSide::Near});
        add({wall.openings[opening].GetEnd(), taker.wall, opening, WEndSide::Far});
      }
    }
  }

  // Adds the ends of walls above, if the strut force there is greater than at
  // the next edges of this level on both sides.
  void AddEdgesBelow(std::vector<Edge>& edges) const {
    const std::vector<int> walls = run_.GetShearWalls(line_, level_);
    for (const Taker& giver : above_)
      for (const float position : {giver.start, giver.end}) {
        const auto isThere = [&](const Edge& edge) { return std::abs(edge.position - position) < GetLengthStep(); };
        if (std::ranges::any_of(edges, isThere) || !BearsMost(position, edges)) continue;
        const auto getDistance = [&](int wall) {
          const WShearWall& own = *run_.structure.walls.GetAt(wall);
          return std::max({own.GetStart() - position, position - own.GetEnd(), 0.0f});
        };
        const auto nearest = std::ranges::min_element(walls, {}, getDistance);
        if (nearest != walls.end()) edges.push_back({position, *nearest, -1, WEndSide::Unset});
      }
  }

 private:
  // True if the strut force has an extreme value at the position: walls resist more than the diaphragm delivers on one
  // side of it, and less on the other. Always true at segments of perforated walls, which may resist more or less.
  bool Turns(float position) const {
    float before = -flow_, after = -flow_;
    for (const Taker& taker : takers_) {
      const float near = GetLengthStep(), taken = taker.force / (taker.end - taker.start);
      const bool endsThere = std::abs(taker.end - position) < near,
                 startsThere = std::abs(taker.start - position) < near;
      if ((endsThere || startsThere) && IsPerforated(taker.wall)) return true;
      if (taker.start < position && !startsThere && taker.end > position - near) before += taken;
      if (taker.end > position && !endsThere && taker.start < position + near) after += taken;
    }
    return before * after < 0;
  }

  // True if the strut force at the position is greater than at the next edges of this level's walls on both sides, or
  // than at the end of the line if there is no further edge.
  bool BearsMost(float position, const std::vector<Edge>& edges) const {
    float before = start_, after = end_;
    for (const Edge& edge : edges) {
      if (edge.IsBelowWall()) continue;
      if (edge.position < position) before = std::max(before, edge.position);
      if (edge.position > position) after = std::min(after, edge.position);
    }
    const float near = GetLengthStep();
    if (position - before <= near || after - position <= near) return false;
    const auto bears = [&](float place) { return std::abs(GetAxialForce(place, takers_)); };
    return bears(position) > 1.001f * std::max(bears(before), bears(after));
  }

  bool IsPerforated(int wall) const {
    return !run_.canada && run_.structure.walls.GetAt(wall)->type == WallType::Perforated &&
           run_.Settings().designCode != LateralCode::UBC;
  }

  void AddTakers(int wall, std::vector<Taker>& takers) {
    const WShearWall& own = *run_.structure.walls.GetAt(wall);
    if (const float middle = (own.GetStart() + own.GetEnd()) / 2; middle < start_ || middle > end_) return;
    const std::vector<SegmentResults>& segments = run_.results.walls[wall].segments;
    if (own.type != WallType::Perforated) {
      for (const SegmentResults& segment : segments) {
        const SegmentCase& each = segment.cases(row_, diaphragm_);
        const float force = std::abs(each.designShear) * each.length;
        if (each.counts && each.length > DefaultTolerance)
          takers.push_back({wall, own.type == WallType::Segmented ? segment.index : -1, segment.start, segment.end,
                            each.length, force});
      }
      return;
    }
    if (segments.empty() || !segments[0].cases(row_, diaphragm_).counts) return;
    const PieceRules rules = run_.GetPieceRules(line_, own.level);
    const float force = std::abs(segments[0].cases(row_, diaphragm_).designShear) *
                        segments[0].cases(row_, diaphragm_).length,
                length = GetBuiltLength(own, GetGroup(row_), rules);
    const std::vector<WallPiece> pieces = GetPieces(own);
    for (size_t i = 0; i < pieces.size(); ++i) {
      const float counted = GetBuiltLength(own, pieces[i], GetGroup(row_), rules);
      if (counted > 0 && force > 0)
        takers.push_back(
            {wall, static_cast<int>(i), pieces[i].start, pieces[i].end, counted, force * counted / length});
    }
  }

  // Returns the force of the strut at a position. Whether it is tension depends on the side from which the load comes.
  float GetAxialForce(float position, const std::vector<Taker>& takers) const {
    float taken = 0, brought = ownFlow_ * (position - start_);
    for (const Taker& taker : takers) taken += taker.GetForceUpTo(position);
    for (const Taker& giver : above_) brought += giver.GetForceUpTo(position);
    float surplus = taken - flow_ * (position - start_);
    if (!above_.empty() && std::abs(taken - brought) > std::abs(surplus)) surplus = taken - brought;
    // Force that other lines take over leaves this line either where it arrives or
    // evenly along the line: the worse case counts.
    const float through = taken - brought - GetPassing(position);
    if (passing_ > 0 && std::abs(through) > std::abs(surplus)) surplus = through;
    return GetSide(row_) == WWindSide::Side1 ? surplus : -surplus;
  }

  // Returns the force from the walls above that has arrived up to this position, but hasn't yet left for other lines.
  float GetPassing(float position) const {
    float come = 0, all = 0;
    for (const Taker& giver : above_) {
      come += giver.GetForceUpTo(position);
      all += giver.force;
    }
    return passing_ * passingFactor_ * (come - all * (position - start_) / (end_ - start_));
  }

  // Returns the strut force at an edge of a perforated wall, once for each trial. LTRP 4.3.6.4.1.1: in each trial
  // another segment has the greatest unit shear, v / Co, and the other segments resist the rest.
  std::vector<float> GetForcesOfTrials(const Edge& edge) const {
    const WallDesign& design = run_.results.walls[edge.wall].designs(row_, diaphragm_);
    std::vector<float> forces;
    for (const PerforatedTrial& trial : design.trials) {
      std::vector<Taker> takers = takers_;
      for (Taker& taker : takers)
        if (taker.wall == edge.wall)
          taker.force = taker.counted * (taker.piece == trial.segment ? trial.maximum : trial.others);
      forces.push_back(GetAxialForce(edge.position, takers));
    }
    return forces;
  }

  struct Scale {
    float factor = 1;
    bool limited = false;
  };
  // Returns the least factor on strut forces, NBC 4.1.8.15.
  float GetLeastFactor() const { return run_.canada && IsSeismic(row_) ? 1.2f : 1; }
  Scale GetScale(float force) const {
    const bool raised = run_.canada && IsSeismic(row_);
    const float least = GetLeastFactor();
    if (run_.Settings().dragStrutBasis == ForceBasis::Required) return {least, false};
    float capacity = 0;  // walls of unknown capacity add nothing
    for (int wall : run_.GetShearWalls(line_, level_)) {
      const WallDesign& design = run_.results.walls[wall].designs(row_, diaphragm_);
      capacity += design.capacity * GetMostPerStrength(design);
    }
    const float factor = capacity / force;
    return {std::max(factor, least), raised && factor < least};
  }

  // Returns the strap force at an edge of an opening in a force-transfer wall, otherwise 0. The strap has a
  // force even where the drag strut has none.
  float GetStrap(const Edge& edge) const {
    if (edge.opening < 0 || run_.structure.walls.GetAt(edge.wall)->type != WallType::ForceTransfer) return 0;
    const int direction = GetDirection(run_.structure.lines[line_].GetOrientation());
    return std::abs(run_.results.walls[edge.wall].piers.GetStrapForce(edge.opening, edge.side == WEndSide::Far,
                                                                      direction, GetPierCase(row_, diaphragm_)));
  }

  Edge MakeEdge(const Taker& taker, float position, bool atEnd) const {
    Edge edge{position, taker.wall, -1, atEnd ? WEndSide::Far : WEndSide::Near};
    if (taker.piece < 0) return edge;
    const WallPiece piece = GetPieces(*run_.structure.walls.GetAt(taker.wall)).at(static_cast<size_t>(taker.piece));
    edge.opening = atEnd ? piece.openingAfter : piece.openingBefore;
    // At an opening the side is that of the opening, not of the segment: a segment
    // ends at the near side of the next opening.
    if (edge.opening >= 0) edge.side = atEnd ? WEndSide::Near : WEndSide::Far;
    return edge;
  }

  DragStrutResult& FindResult(const Edge& edge) {
    for (DragStrutResult& known : run_.results.dragStruts)
      if (known.wall == edge.wall && known.opening == edge.opening && known.edge == edge.side &&
          known.diaphragm == diaphragm_ &&
          (!edge.IsBelowWall() || std::abs((IsAlongY() ? known.y : known.x) - edge.position) < GetLengthStep()))
        return known;
    DragStrutResult& made = run_.results.dragStruts.emplace_back();
    made.level = level_;
    made.line = line_;
    made.wall = edge.wall;
    made.opening = edge.opening;
    made.edge = edge.side;
    made.diaphragm = diaphragm_;
    const float plane = run_.structure.walls.GetAt(edge.wall)->GetPlaneCoordinate();
    made.x = IsAlongY() ? plane : edge.position;
    made.y = IsAlongY() ? edge.position : plane;
    return made;
  }
  bool IsAlongY() const { return run_.structure.lines[line_].GetOrientation() == WLineOrientation::ConstantX; }

  LateralRun& run_;
  const int line_, level_;
  const DesignRow row_;
  const WDiaphragmMode diaphragm_;
  std::vector<Taker> takers_, above_;  // what resists force on this level; what brings force from the level above
  const float start_, end_;
  float flow_ = 0, collected_ = 0;
  float ownFlow_ = 0;  // force per length that the floor delivers, without that of the walls above
  // `passing_`: the force that other lines take over, divided by the force that stays in this line. `passingFactor_`:
  // the design factor of the force that other lines take over.
  float passing_ = 0, passingFactor_ = 1;
};

// Finds the trials of a perforated wall, one for each full-height segment that counts: that segment has the
// greatest unit shear. The report lists them.
void FindPerforatedTrials(LateralRun& run, int wall, DesignRow row, WDiaphragmMode diaphragm) {
  const WShearWall& own = *run.structure.walls.GetAt(wall);
  WallResults& results = run.results.walls[wall];
  WallDesign& design = results.designs(row, diaphragm);
  design.trials.clear();
  if (run.canada || own.type != WallType::Perforated || results.segments.empty()) return;
  const SegmentCase& whole = results.segments[0].cases(row, diaphragm);
  const PieceRules rules = run.GetPieceRules(run.GetLineOf(wall), own.level);
  const float length = GetBuiltLength(own, GetGroup(row), rules);
  const std::vector<WallPiece> pieces = GetPieces(own);
  const float unitShear = std::abs(whole.designShear), force = unitShear * whole.length;
  const float largest = unitShear / std::max(design.perforationFactor, DefaultTolerance);
  for (size_t i = 0; i < pieces.size(); ++i) {
    const float counted = GetBuiltLength(own, pieces[i], GetGroup(row), rules);
    if (!whole.counts || counted <= 0) continue;
    const float rest = length - counted;
    if (rest > DefaultTolerance)
      design.trials.push_back({static_cast<int>(i), unitShear, largest, (force - largest * counted) / rest});
    else  // the only segment resists all force
      design.trials.push_back({static_cast<int>(i), unitShear, force / counted, 0});
  }
}

// Stores the collector force of the line as a load, which the plan shows.
void PlaceCollectorForces(LateralRun& run, int line, int level, DesignRow row, WDiaphragmMode diaphragm) {
  WLoadArray& loads = run.loads.lines[static_cast<size_t>(line)].collectors(row, diaphragm);
  for (int i = loads.GetSize() - 1; i >= 0; --i)
    if (loads.GetAt(i)->GetLevel() == level) loads.DeleteAt(i);
  const std::optional<WLoad> force = FindLineForce(run.loads.lines[line], level, row, diaphragm);
  if (!force || run.canada) return;
  loads.AddCopy(*force)->SetMagnitudes(run.At(line, level).collectorForce(row, diaphragm));
}

void DesignDragStruts(LateralRun& run, int level) {
  if (!run.canada) ComputeCollectorForces(run, level);
  for (int line = 0; line < static_cast<int>(run.structure.lines.size()); ++line)
    for (WDiaphragmMode diaphragm : Diaphragms) {
      for (DesignRow row : DesignRows) {
        for (int wall : run.GetShearWalls(line, level)) FindPerforatedTrials(run, wall, row, diaphragm);
        PlaceCollectorForces(run, line, level, row, diaphragm);
      }
      const std::vector<LineExtent> floors = FindFloorsAlong(run, line, level);
      for (const LineExtent& floor : floors) {
        // A segment may count for wind alone. Where it ends, the strut also has a force in earthquakes, so
        // all design rows share one list of edges.
        std::vector<LineStruts> struts;
        std::vector<Edge> edges;
        for (DesignRow row : DesignRows)
          struts.emplace_back(run, line, level, row, diaphragm, floor, floors.size() == 1).AddEdges(edges);
        for (const LineStruts& each : struts) each.AddEdgesBelow(edges);
        for (LineStruts& each : struts) each.Run(edges);
      }
    }
}
}  // namespace

void DesignDragStruts(LateralRun& run) {
  run.results.dragStruts.clear();
  for (int level = run.GetLevelCount(); level >= 1; --level) DesignDragStruts(run, level);
}
