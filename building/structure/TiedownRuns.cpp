#include "building/structure/TiedownRuns.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "building/lines/LineQueries.h"
#include "building/site/WSeismicSite.h"
#include "building/walls/PieceLimits.h"
#include "common/geometry/PlanSegments.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Lengths.h"
#include "common/units/Tolerances.h"

namespace {

// The side of a wall segment at which a rod stands. It belongs to an opening or to the end of the wall.
struct PieceSide {
  bool atStart;
  int GetOpeningSide() const { return atStart ? 1 : 0; }
  int GetWallEnd() const { return atStart ? 0 : 1; }
};

// Finds the runs of tie-down rods on a shear line, by checking level by level what a rod at each place meets.
class RunFinder {
 public:
  RunFinder(WStructure& structure, const LayoutDesignSettings& settings)
      : structure_(structure),
        rules_{settings, WSeismicSite(structure.site, settings).GetDesignCategory()},
        near_(Inches(6)) {}

  void FindRuns(const WShearLine& line) {
    std::vector<float> planes;
    const std::vector<int> shearWalls = GetLineWalls(line, structure_.walls, WallWhere::IsShearWall());
    for (int wall : shearWalls) {
      const float plane = structure_.walls.GetAt(wall)->GetPlaneCoordinate();
      if (std::find(planes.begin(), planes.end(), plane) == planes.end()) planes.push_back(plane);
    }
    for (float plane : planes) {
      for (const PieceSide side : {PieceSide{true}, PieceSide{false}}) {
        // The outermost place comes first. Its run mostly includes the nearby tie-downs of other levels.
        for (const HeldPlace& place : FindPlaces(shearWalls, plane, side))
          if (!HasRod(*place.held)) FindRunsAt(line, plane, place.position, side);
      }
    }
  }

 private:
  bool IsExcluded(const WShearWall& wall, float length) const {
    return IsSegmentExcluded(wall, length, WForceGroup::Wind, rules_);
  }
  // False for walls that are only held down at their ends, and so act as one segment.
  static bool HasPieces(const WShearWall& wall) {
    return wall.type != WallType::Perforated && wall.type != WallType::ForceTransfer;
  }

  static bool HasRod(const WOpeningSide& held) { return held.tiedown.system >= 0; }

  // Returns the outermost segment, where the wall is held down. In a perforated wall this
  // is the outermost one that resists forces.
  int FindOuterPiece(const WShearWall& wall, const std::vector<WallPiece>& pieces, PieceSide side) const {
    const int count = static_cast<int>(pieces.size()), outermost = side.atStart ? 0 : count - 1;
    if (wall.type != WallType::Perforated) return outermost;
    for (int i = 0; i < count; ++i) {
      const int piece = side.atStart ? i : outermost - i;
      if (!IsExcluded(wall, pieces[static_cast<size_t>(piece)].length)) return piece;
    }
    return outermost;
  }

  struct HeldPlace {
    float position;
    const WOpeningSide* held;
  };
  // Returns the ends of shear walls and openings that have a tie-down.
  std::vector<HeldPlace> FindPlaces(const std::vector<int>& shearWalls, float plane, PieceSide side) const {
    std::vector<HeldPlace> found;
    for (int i : shearWalls) {
      const WShearWall& wall = *structure_.walls.GetAt(i);
      if (wall.GetPlaneCoordinate() != plane) continue;
      const std::vector<WallPiece> pieces = GetPieces(wall);
      const auto add = [&](const WallPiece& piece, float length) {
        const int opening = side.atStart ? piece.openingBefore : piece.openingAfter;
        const WOpeningSide& held =
            opening == -1 ? wall.ends[side.GetWallEnd()] : wall.openings[opening].sides[side.GetOpeningSide()];
        if (held.restraint == EndRestraint::Tiedown && !IsExcluded(wall, length))
          found.push_back({side.atStart ? piece.start : piece.end, &held});
      };
      if (HasPieces(wall))
        for (const WallPiece& piece : pieces) add(piece, piece.length);
      else
        add(pieces[static_cast<size_t>(FindOuterPiece(wall, pieces, side))], wall.GetLength());
    }
    std::ranges::stable_sort(found, [&](const HeldPlace& a, const HeldPlace& b) {
      return side.atStart ? a.position < b.position : a.position > b.position;
    });
    return found;
  }

  struct Meeting {
    int wall = -1, location = 0;
    TiedownPlace place = TiedownPlace::NoWall;
    WOpeningSide* held = nullptr;  // the wall end or side of an opening at this place
  };

  Meeting Meet(const WShearLine& line, float plane, int level, float position, PieceSide side) const {
    Meeting met;
    const std::vector<int> there = FindWallsAt(line, structure_.walls, level, position, plane);
    if (there.empty()) return met;
    met.wall = there.front();
    WShearWall& wall = *structure_.walls.GetAt(met.wall);
    const auto judge = [&](WOpeningSide& held) {
      met.held = &held;
      if (held.restraint == EndRestraint::Tiedown) return HasRod(held) ? TiedownPlace::HeldDown : TiedownPlace::Held;
      return held.holddown != NoRestraint ? TiedownPlace::HeldDown : TiedownPlace::NotHeld;
    };
    const std::vector<WallPiece> pieces = GetPieces(wall);
    const int outer = FindOuterPiece(wall, pieces, side);
    const int opening = wall.openings.FindOpeningAt(side.GetOpeningSide(), position, near_);
    if (opening != -1) {
      met.location = opening + 1;
      const int beside = side.atStart ? opening + 1 : opening;
      const WallPiece& piece = pieces[beside];
      met.place = judge(wall.openings[opening].sides[side.GetOpeningSide()]);
      if (!HasPieces(wall) && beside != outer) met.place = TiedownPlace::WithinDesign;
      if (HasPieces(wall) && piece.length < Inches(4.5f)) met.place = TiedownPlace::ShortPiece;
      return met;
    }
    const bool inOpening = std::any_of(wall.openings.begin(), wall.openings.end(), [&](const WOpening& each) {
      return each.GetStart() < position && position < each.GetEnd();
    });
    const float distance = side.atStart ? position - wall.GetStart() : wall.GetEnd() - position;
    met.place = inOpening ? TiedownPlace::InOpening : TiedownPlace::WithinWall;
    if (inOpening || distance > near_) return met;
    met.location = side.atStart ? 0 : static_cast<int>(wall.openings.size()) + 1;
    met.place = judge(wall.ends[side.GetWallEnd()]);
    const float length = HasPieces(wall) ? (side.atStart ? pieces.front() : pieces.back()).length : wall.GetLength();
    if (!wall.IsShearWall())
      met.place = TiedownPlace::NoShearWall;
    else if (IsExcluded(wall, length) || outer != (side.atStart ? 0 : static_cast<int>(pieces.size()) - 1))
      met.place = TiedownPlace::Excluded;
    else if (met.place == TiedownPlace::NotHeld)
      met.place = TiedownPlace::WithinWall;
    return met;
  }

  static bool EndsRun(TiedownPlace place) {
    return place == TiedownPlace::HeldDown || place == TiedownPlace::InOpening || place == TiedownPlace::NoWall ||
           place == TiedownPlace::ShortPiece;
  }

  void FindRunsAt(const WShearLine& line, float plane, float position, PieceSide side) {
    std::vector<Meeting> levels;
    for (int level = 1; level <= structure_.GetLevelCount(); ++level)
      levels.push_back(Meet(line, plane, level, position, side));
    const int count = static_cast<int>(levels.size());
    int bottom = -1, top = -1;
    bool isFirst = true;
    for (int i = 0; i <= count; ++i) {
      if (i < count && levels[i].place == TiedownPlace::Held) {
        if (bottom == -1) bottom = i;
        top = i;
        continue;
      }
      if (i < count && !EndsRun(levels[i].place)) continue;
      if (bottom != -1) {
        // The lowest run continues down to the foundation if nothing is in its way.
        if (isFirst && std::none_of(levels.begin(), levels.begin() + bottom,
                                    [](const Meeting& below) { return EndsRun(below.place); }))
          bottom = 0;
        AddRun(plane, position, side, levels, bottom, top);
        isFirst = false;
      }
      bottom = top = -1;
    }
  }

  void AddRun(float plane, float position, PieceSide side, const std::vector<Meeting>& levels, int bottom, int top) {
    WTiedownSystem run;
    run.id = static_cast<int>(structure_.tiedownRuns.size()) + 1;
    run.plane = plane;
    run.position = position;
    run.bottomFloor = bottom + 1;
    run.topFloor = top + 1;
    for (int i = 0; i < std::ssize(levels); ++i) {
      WTiedownSystem::Floor& floor = run.GetFloor(i + 1);
      if (i < bottom || i > top) continue;
      const Meeting& met = levels[i];
      floor.wall = met.wall;
      floor.location = met.location;
      floor.side = side.GetWallEnd();
      floor.kind = static_cast<int>(met.place);
      if (!met.held) continue;
      floor.components = met.held->tiedownComponents;
      met.held->tiedown.system = run.id;
      met.held->tiedown.floor = i + 1;
      met.held->tiedown.location = met.location;
      met.held->tiedown.side = side.GetWallEnd();
    }
    ComputeRodLengths(structure_, run);
    structure_.tiedownRuns.push_back(run);
  }

  WStructure& structure_;
  const PieceRules rules_;
  const float near_;
};

}  // namespace

void UpdateTiedownRuns(WStructure& structure, const LayoutDesignSettings& settings) {
  structure.tiedownRuns.clear();
  for (WShearWall* wall : structure.walls) {
    for (WOpeningSide& end : wall->ends) end.tiedown.system = -1;
    for (WOpening& opening : wall->openings) {
      for (WOpeningSide& side : opening.sides) side.tiedown.system = -1;
    }
  }
  RunFinder finder(structure, settings);
  for (const WShearLine& line : structure.lines) finder.FindRuns(line);
}

const WTiedownConfiguration* GetConfiguration(const WStructure& structure, const WTiedownSystem& run, int level) {
  const WTiedownSystem::Floor* floor = run.FindFloor(level);
  const WShearWall* wall = floor ? structure.walls[floor->wall] : nullptr;
  if (!wall) return nullptr;
  const int openings = static_cast<int>(wall->openings.size());
  // In the middle of a wall, use the tie-down at the end from which the rod is measured.
  if (floor->location == 0 || floor->location > openings) return &wall->ends[floor->side].tiedown;
  return &wall->openings[floor->location - 1].sides[1 - floor->side].tiedown;
}

void ComputeRodLengths(const WStructure& structure, WTiedownSystem& run) {
  const int levels = structure.GetLevelCount(), bottom = run.bottomFloor, top = run.topFloor;
  // `coupler`: how far a rod extends beyond a floor for its coupler. `above`: how far it extends beyond its nut.
  const float coupler = Inches(1.5f), above = Inches(2);
  for (int level = bottom; level <= top; ++level) {
    WTiedownSystem::Floor& floor = run.GetFloor(level);
    const WTiedownConfiguration* held = GetConfiguration(structure, run, level);
    if (!held) continue;
    const float height = structure.walls.GetAt(floor.wall)->GetHeight(WHeightOf::Lower);
    const float depth = structure.GetStorey(level).floorDepth, below = held->bottomExtension;
    const float end = held->topTermination;
    const bool endsBelowTop = !IsNearZero(end);
    float &length = floor.rodLength, &second = floor.secondRodLength;
    if (levels == 1) {
      length = height + (endsBelowTop ? -end : depth) + above + below;
    } else if (bottom == top && level == 1) {
      length = endsBelowTop ? height - end + below + above : height + depth + coupler + above + below;
    } else if (bottom == top && level == levels) {
      length = height + depth - end + above;
    } else if (bottom == top) {
      length = endsBelowTop ? height + depth - end + above
                            : height + depth + structure.GetStorey(level + 1).floorDepth + coupler;
    } else if (level == bottom) {
      length = below + height + (level == 1 ? depth : 0) + coupler + above;
      second = below + height + (level == 1 ? depth + Inches(0.625f) : 0) + Inches(1.75f);
    } else if (level < top || (top < levels && !endsBelowTop)) {
      length = second = height + depth;
    } else {
      length = height - coupler - end;
      second = height - end + Inches(3);
    }
  }
}

int FindLowestFreeLevel(const WTiedownSystem& run, int level) {
  const auto isHeld = [&](int below) { return run.FindFloor(below)->kind == static_cast<int>(TiedownPlace::Held); };
  while (level > run.bottomFloor && !isHeld(level - 1)) --level;
  return level;
}

float GetStretchedLength(const WTiedownSystem& run, int level) {
  float length = 0;
  for (int free = FindLowestFreeLevel(run, level); free <= level; ++free) length += run.FindFloor(free)->rodLength;
  return length;
}

TiedownGeometry GetTiedownGeometry(const WStructure& structure, const WTiedownSystem& run, int level,
                                   const WTiedownConfiguration& configuration) {
  const WTiedownSystem::Floor* floor = run.FindFloor(level);
  const WShearWall* wall = floor ? structure.walls[floor->wall] : nullptr;
  if (!wall) return {};
  const int openings = static_cast<int>(wall->openings.size());
  // True if the tie-down stands at the start of a segment, so that the segment extends to higher coordinates.
  const bool inwards = floor->side == 0;
  float edge = inwards ? wall->GetStart() : wall->GetEnd();
  if (floor->location >= 1 && floor->location <= openings) {
    const WOpening& opening = wall->openings[floor->location - 1];
    edge = inwards ? opening.GetEnd() : opening.GetStart();
  }
  const float stud = wall->GetStudPackWidth(1), way = inwards ? 1 : -1;
  const float studs = stud * static_cast<float>(configuration.endStudCount);
  TiedownGeometry place;
  place.studOuter = edge + way * configuration.offset;
  place.studCentre = place.studOuter + way * studs / 2;
  place.studEdge = place.studOuter + way * studs;
  place.rod = place.studEdge + way * (configuration.bayWidth / 2 + configuration.rodShift);
  place.farStud =
      place.studEdge + way * (configuration.bayWidth + stud * static_cast<float>(configuration.farStudCount));
  return place;
}

const WTiedownConfiguration& GetPieceConfiguration(const WShearWall& wall, int piece, int end) {
  const int openings = static_cast<int>(wall.openings.size());
  if (end == 0) return piece == 0 ? wall.ends[0].tiedown : wall.openings.at(piece - 1).sides[1].tiedown;
  return piece == openings ? wall.ends[1].tiedown : wall.openings.at(piece).sides[0].tiedown;
}

// True if only one segment of a perforated wall resists forces. Such walls are held down at the ends of the part that
// resists, so this segment then has both tie-downs.
static bool HasOneCountingPiece(const WShearWall& wall, const PieceRules& rules) {
  return std::ranges::any_of(std::array{WForceGroup::Wind, WForceGroup::Seismic}, [&](WForceGroup group) {
    const auto counts = [&](const WallPiece& piece) { return !IsSegmentExcluded(wall, piece, group, rules); };
    return std::ranges::count_if(GetPieces(wall), counts) == 1;
  });
}

bool FitsTiedown(const WShearWall& wall, int piece, int end, TiedownPlace place, const PieceRules& rules) {
  const WTiedownConfiguration& held = GetPieceConfiguration(wall, piece, end);
  const float footprint = held.offset + held.bayWidth + wall.GetStudPackWidth(held.endStudCount + held.farStudCount);
  const bool alone = place == TiedownPlace::WithinWall || place == TiedownPlace::Excluded ||
                     place == TiedownPlace::NoShearWall || place == TiedownPlace::WithinDesign;
  const bool heldAtEnds =
      wall.type == WallType::ForceTransfer || (wall.type == WallType::Perforated && !HasOneCountingPiece(wall, rules));
  const float share = alone || (heldAtEnds && !wall.openings.empty()) ? 1 : 0.5f;
  // The tie-down may fill its share of the segment exactly.
  return footprint <= share * GetPieces(wall).at(piece).length + GetPlanResolution();
}
