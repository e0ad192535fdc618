#include "building/structure/WallMoves.h"

#include <algorithm>
#include <functional>
#include <map>

#include "building/structure/FramingEdits.h"
#include "building/structure/NewWalls.h"
#include "building/structure/RoofFraming.h"
#include "building/structure/UpdateShearLines.h"
#include "common/base/SetRevert.h"
#include "common/edition/LayoutFeatures.h"
#include "common/edition/Program.h"
#include "common/geometry/PlanSegments.h"
#include "common/settings/layout/LayoutDesignSettings.h"
#include "common/units/Tolerances.h"
#include "common/units/UnitConversion.h"
#include "platform/core/StringTable.h"
#include "platform/core/Text.h"

WallMoveRules GetWallMoveRules(const LayoutDesignSettings& settings) {
  return {.leastLength = settings.lineTolerance, .lineTolerance = GetJoinTolerance(settings)};
}

namespace {

enum MoveText : int {
  PassesWall = 62100,
  LiesOnWall = 62101,
  GetsTooShort = 62102,
  LeavesWall = 62103,
  NoOuterWall = 62104,
  SkewOnly = 62105,
  NotAWall = 62106,
  AreasOverlap = 62107,
  CrossesWall = 62108,
};

Refusal Refuse(MoveText text, const WShearWall& wall) {
  return Format(LoadText(text), wall.GetBaseName());
}

// The bottom edge of a wall in plan, from its low end.
struct Segment {
  WPoint from, to;
  float GetLength() const { return (to - from).GetPlanLength(); }
};

Segment GetSegment(const WShearWall& wall) {
  return {wall.GetLowEnd().InPlan(), wall.GetHighEnd().InPlan()};
}

bool IsSkew(const WShearWall& wall) {
  return wall.GetOrientation() == WLineOrientation::Skew;
}

// Returns the distance below which two points count as the same.
float GetNear() {
  return ToInternalLength(1, Metric, Scale::Millimetre);
}
bool IsSame(const WPoint& a, const WPoint& b) {
  return std::abs(a.x - b.x) <= GetNear() && std::abs(a.y - b.y) <= GetNear();
}

// True if a point lies on a segment, but not at its ends.
bool IsBetween(const WPoint& point, const Segment& line) {
  const float length = line.GetLength();
  if (length <= GetNear()) return false;
  const WPoint along = (line.to - line.from) / length;
  const float place = along.Dot(point - line.from);
  return std::abs(along.Cross(point - line.from).z) <= GetNear() && place > GetNear() && place < length - GetNear();
}
bool IsOn(const WPoint& point, const Segment& line) {
  return IsSame(point, line.from) || IsSame(point, line.to) || IsBetween(point, line);
}

// Returns the length over which two segments lie on top of each other.
float GetCommonLength(const Segment& a, const Segment& b) {
  const float length = a.GetLength();
  if (length <= GetNear()) return 0;
  const WPoint along = (a.to - a.from) / length;
  const auto offset = [&](const WPoint& point) { return std::abs(along.Cross((point - a.from).InPlan()).z); };
  if (offset(b.from) > GetNear() || offset(b.to) > GetNear()) return 0;
  const float from = along.Dot(b.from - a.from), to = along.Dot(b.to - a.from);
  return std::min(length, std::max(from, to)) - std::max(0.0f, std::min(from, to));
}

// True if two segments cross each other away from their ends.
bool DoCross(const Segment& a, const Segment& b) {
  const auto side = [](const Segment& line, const WPoint& point) {
    const float length = line.GetLength();
    return length == 0 ? 0 : (line.to - line.from).Cross(point - line.from).z / length;
  };
  const auto parts = [&](const Segment& line, const Segment& other) {
    const float from = side(line, other.from), to = side(line, other.to);
    return std::min(from, to) < -GetNear() && std::max(from, to) > GetNear();
  };
  return parts(a, b) && parts(b, a);
}

// Returns the block of a wall that a move has added. If the wall stands on the far side of its block, it is an outer
// wall of the next block, which starts there.
int FindBlockOfPiece(const WBlockArray& blocks, const WShearWall& wall) {
  const Side side = wall.GetStoreyWallIndex();
  if (side == Side::None || !blocks[wall.blockIndex]) return wall.blockIndex;
  const auto isAt = [&](const WBlock& block, Side which) {
    return std::abs(block.GetSideCoordinate(which) - wall.GetPlaneCoordinate()) <= GetNear();
  };
  if (!isAt(*blocks[wall.blockIndex], Opposite(side))) return wall.blockIndex;
  const std::vector<int> others = blocks.MatchIndices([&](const WBlock& block) { return isAt(block, side); });
  return others.empty() ? wall.blockIndex : others.front();
}

// The effects of a move on the walls of one level. Everything is checked here before the building changes.
class MovePlan {
 public:
  MovePlan(const WStructure& structure, int moved) : structure_(structure), moved_(moved) {
    for (int i = 0; i < structure.walls.GetSize(); ++i) {
      if (structure.walls.GetAt(i)->level == structure.walls.GetAt(moved)->level)
        before_[i] = GetSegment(*structure.walls.GetAt(i));
    }
    after_ = before_;
  }

  const WShearWall& Wall(int wall) const { return *structure_.walls.GetAt(wall); }
  const Segment& Before(int wall) const { return before_.at(wall); }
  const std::map<int, Segment>& GetWalls() const { return before_; }

  void SetSegment(int wall, const Segment& segment) { after_[wall] = segment; }
  // Moves the end of a wall that lies at `place`.
  void MoveEndAt(int wall, const WPoint& place, const WPoint& to) {
    Segment& segment = after_.at(wall);
    WPoint& end = IsSame(Before(wall).from, place) ? segment.from : segment.to;
    end = to;
    if (IsSkew(Wall(wall))) return;  // other walls stay exactly in their plane
    const int across = 1 - Wall(wall).GetAlongAxis();
    end[across] = Before(wall).from[across];
  }
  void Remove(int wall) { after_.erase(wall); }
  struct Added {
    Segment segment;
    WFaceIndex face;
    bool resists;
  };
  void Add(const Added& piece) { added_.push_back(piece); }
  // A stretch at one end of a wall that changes between exterior and interior, because the building now lies
  // on both of its sides, or no longer does.
  struct Turned {
    int wall;
    WPoint corner, to;
    WFaceIndex face;
  };
  void TurnStretch(const Turned& stretch) { turned_.push_back(stretch); }
  void StopResisting(int wall) { unresisting_.push_back(wall); }

  std::vector<int> FindEndingAt(const WPoint& place, int except) const {
    std::vector<int> found;
    for (const auto& [wall, segment] : before_) {
      if (wall != except && (IsSame(segment.from, place) || IsSame(segment.to, place))) found.push_back(wall);
    }
    return found;
  }

  // Refuses a move that reverses a wall, puts one upon another, or makes walls cross that didn't cross before.
  Refusal Check() const {
    for (const auto& [wall, segment] : after_) {
      const Segment& old = Before(wall);
      if (IsSame(old.from, segment.from) && IsSame(old.to, segment.to)) continue;
      if (segment.GetLength() <= GetNear() || (segment.to - segment.from).Dot(old.to - old.from) <= 0)
        return Refuse(PassesWall, Wall(wall));
      for (const auto& [other, there] : after_) {
        if (other == wall) continue;
        if (GetCommonLength(segment, there) > std::max(GetNear(), GetCommonLength(old, Before(other)) + GetNear()))
          return Refuse(LiesOnWall, Wall(other));
        if (DoCross(segment, there) && !DoCross(old, Before(other))) return Refuse(CrossesWall, Wall(other));
      }
      const int passed = FindPassedJoint(after_, segment);
      if (passed != -1 && FindPassedJoint(before_, old) == -1) return Refuse(CrossesWall, Wall(passed));
    }
    for (const Added& piece : added_) {
      for (const auto& [other, there] : after_) {
        if (GetCommonLength(piece.segment, there) > GetNear()) return Refuse(LiesOnWall, Wall(other));
        if (DoCross(piece.segment, there)) return Refuse(CrossesWall, Wall(other));
      }
    }
    return CheckJoints();
  }

  // Returns an outer wall if `line` leaves the building there, or -1. It does where two outer walls meet at a
  // point of the line, one on each side of it.
  int FindPassedJoint(const std::map<int, Segment>& walls, const Segment& line) const {
    const WPoint along = line.to - line.from;
    std::vector<std::pair<WPoint, int>> above, below;
    for (const auto& [wall, segment] : walls) {
      if (Wall(wall).IsInterior()) continue;
      for (const auto& [end, other] : {std::pair(segment.from, segment.to), std::pair(segment.to, segment.from)}) {
        const float side = along.Cross(other - end).z;
        if (side == 0 || !IsBetween(end, line)) continue;
        for (const auto& [place, there] : side > 0 ? below : above)
          if (IsSame(place, end)) return there;
        (side > 0 ? above : below).emplace_back(end, wall);
      }
    }
    return -1;
  }

  // Refuses a move after which an end that was joined to a wall isn't joined to any.
  Refusal CheckJoints() const {
    for (const auto& [changed, now] : after_) {
      const Segment& old = Before(changed);
      if (IsSame(old.from, now.from) && IsSame(old.to, now.to)) continue;
      for (const auto& [wall, segment] : after_) {
        if (wall == moved_ || wall == changed) continue;
        const Segment& before = Before(wall);
        const bool fromLost = IsOn(before.from, old) && !IsJoined(wall, segment.from);
        const bool toLost = IsOn(before.to, old) && !IsJoined(wall, segment.to);
        if (fromLost || toLost) return Refuse(LeavesWall, Wall(wall));
      }
    }
    return LeavesGap() ? Refuse(LeavesWall, Wall(moved_)) : Refusal();
  }

  void Apply(WStructure& structure, const WShearWall* standard = nullptr) const {
    const WShearWall model = *structure.walls.GetAt(moved_);
    for (const auto& [wall, segment] : after_)
      Place(*structure.walls.GetAt(wall), Before(wall), segment, structure.points);
    for (int wall : unresisting_) structure.walls.GetAt(wall)->StopResisting();
    for (const Added& piece : added_) {
      WShearWall& wall = *structure.walls.AddCopy(model);
      wall.openings.clear();
      wall.loads.RemoveAll();
      wall.pinnedLine.reset();
      wall.faceIndex = piece.face;
      if (standard) BuildLike(wall, *standard);
      // A proprietary wall can't be continued: its capacity is that of a product.
      if (!piece.resists || (!standard && wall.IsProprietary())) wall.StopResisting();
      const float bottom = model.GetBaseElevation(), top = bottom + model.GetHeight(WHeightOf::Lower);
      const Segment& line = piece.segment;
      const bool skew = line.from.GetOrientation(line.to) == WLineOrientation::Skew;
      wall.SetFromCorners({line.from.x, line.from.y, bottom}, {line.to.x, line.to.y, top}, structure.points, skew);
      wall.blockIndex = FindBlockOfPiece(structure.blocks, wall);
      wall.UpdateFramingMembers();
    }
    for (const Turned& stretch : turned_) Turn(structure, stretch, model.blockIndex);
    for (auto wall = before_.rbegin(); wall != before_.rend(); ++wall) {
      if (!after_.contains(wall->first)) structure.RemoveWall(wall->first);
    }
  }

 private:
  static bool IsOnOther(const std::map<int, Segment>& walls, int wall, const WPoint& end) {
    return std::any_of(walls.begin(), walls.end(),
                       [&](const auto& other) { return other.first != wall && IsOn(end, other.second); });
  }
  bool IsJoined(int wall, const WPoint& end) const {
    return IsOnOther(after_, wall, end) ||
           std::any_of(added_.begin(), added_.end(), [&](const Added& piece) { return IsOn(end, piece.segment); });
  }

  // True if an end of the moved outer wall met another wall before, and doesn't
  // now. The building would then be open there.
  bool LeavesGap() const {
    if (Wall(moved_).IsInterior()) return false;
    const Segment &old = before_.at(moved_), &now = after_.at(moved_);
    return (IsOnOther(before_, moved_, old.from) && !IsJoined(moved_, now.from)) ||
           (IsOnOther(before_, moved_, old.to) && !IsJoined(moved_, now.to));
  }

  // Changes a stretch of a wall from interior to exterior or back. The rest becomes a wall of its own.
  static void Turn(WStructure& structure, const Turned& stretch, int block) {
    int turned = stretch.wall;
    const Segment whole = GetSegment(*structure.walls.GetAt(turned));
    const bool fromLow = IsSame(whole.from, stretch.corner);
    if (!IsSame(fromLow ? whole.to : whole.from, stretch.to)) {
      const int rest = SplitWall(structure, turned, stretch.to[structure.walls.GetAt(turned)->GetAlongAxis()]);
      if (!fromLow && rest != -1) turned = rest;
    }
    WShearWall& wall = *structure.walls.GetAt(turned);
    const bool closes = wall.IsInterior();
    wall.interior = closes ? WFrameInterior::Exterior : WFrameInterior::Interior;
    wall.faceIndex = closes ? stretch.face : WFaceIndex::None;
    wall.blockIndex = closes ? block : -1;
    if (closes) wall.blockIndex = FindBlockOfPiece(structure.blocks, wall);
  }

  static void Place(WShearWall& wall, const Segment& old, const Segment& segment, WPointArray& points) {
    if (IsSame(old.from, segment.from) && IsSame(old.to, segment.to)) return;
    const auto put = [&](WQuadrilateral& shape, auto move) {
      WPointArray corners = shape.GetPoints();
      for (WPoint& corner : corners) corner = move(corner);
      // With the usual tolerance the corners would snap to existing points nearby, and the wall would rotate a little.
      SetRevert tolerance(GeometryTolerance, 0.001f);
      shape.SetPoints(corners, points);
    };
    const WPoint shift = segment.from - old.from;
    const bool parallel = IsSame(old.to + shift, segment.to);
    if (parallel && !wall.openings.empty()) {
      for (WOpening& opening : wall.openings) put(opening, [&](const WPoint& corner) { return corner + shift; });
    }
    put(wall, [&](const WPoint& corner) {
      const WPoint& end = IsSame(corner, old.from) ? segment.from : segment.to;
      return WPoint(end.x, end.y, corner.z);
    });
    wall.RemoveOpeningsOutside();
    // In other programs the loads don't store distances from the end of the wall.
    if (parallel || GetProgramId() != ProgramId::ShearWalls) return;
    const auto added = static_cast<float>(-PlanAxis(old.from, old.to).Along(segment.from));
    for (WLoad* load : wall.loads) load->FollowLength(old.GetLength(), segment.GetLength(), added);
  }

  const WStructure& structure_;
  const int moved_;
  // The segments of the walls before and after the move, each with the index of its wall.
  std::map<int, Segment> before_, after_;
  std::vector<Added> added_;
  std::vector<Turned> turned_;
  std::vector<int> unresisting_;
};

// Plans the move of a wall to a parallel line. Walls that end at it follow. If another wall continues the
// old line, a new wall joins the two lines.
class AcrossPlanner {
 public:
  // `coordinate`: of the new plane. Ignored for a skew wall.
  AcrossPlanner(const WStructure& structure, int wall, const WPoint& offset, float coordinate,
                const WallMoveRules& rules)
      : plan_(structure, wall),
        wall_(wall),
        old_(plan_.Before(wall)),
        along_((old_.to - old_.from) / old_.GetLength()),
        offset_(offset),
        across_(IsSkew(plan_.Wall(wall)) ? -1 : 1 - plan_.Wall(wall).GetAlongAxis()),
        coordinate_(coordinate),
        rules_(rules) {}

  Refusal Make() {
    for (const auto& [other, segment] : plan_.GetWalls()) {
      if (other == wall_) continue;
      if (Refusal reason = CheckPath(other, segment)) return reason;
      for (const WPoint& end : {segment.from, segment.to}) {
        if (IsBetween(end, old_)) plan_.MoveEndAt(other, end, GetPlaceOnNewLine(end, segment));
      }
    }
    Segment made{PutOnNewLine(old_.from + offset_), PutOnNewLine(old_.to + offset_)};
    if (Refusal reason = FollowEnd(old_.from, made.from, false)) return reason;
    if (Refusal reason = FollowEnd(old_.to, made.to, true)) return reason;
    plan_.SetSegment(wall_, made);
    return plan_.Check();
  }
  const MovePlan& GetPlan() const { return plan_; }

 private:
  bool IsParallel(const Segment& segment) const {
    return std::abs(along_.Cross((segment.to - segment.from) / segment.GetLength()).z) <= 1e-4f;
  }
  // Returns the point at which a wall that meets the old line at `end` meets the new line, if it keeps its direction.
  WPoint GetPlaceOnNewLine(const WPoint& end, const Segment& wall) const {
    const WPoint own = wall.to - wall.from;
    // A wall parallel to an axis stays exactly in its plane. Otherwise a rounding error would grow with the distance.
    if (across_ != -1 && std::abs(own[1 - across_]) <= GetNear()) return PutOnNewLine(end);
    return PutOnNewLine(end + own * (along_.Cross(offset_).z / along_.Cross(own).z));
  }
  // Sets the coordinate of the new plane exactly, so that walls parallel to an axis stay parallel.
  WPoint PutOnNewLine(WPoint point) const {
    if (across_ != -1) point[across_] = coordinate_;
    return point;
  }

  // Refuses the move if a wall stands in the way and isn't joined to the moved one. It would end up on the other side.
  Refusal CheckPath(int other, const Segment& segment) const {
    const float way = along_.Cross(offset_).z, length = old_.GetLength();
    const auto isOnWay = [&](float place, float beyond) {
      return way > 0 ? place > GetNear() && place < way + beyond : place < -GetNear() && place > way - beyond;
    };
    const float from = along_.Dot(segment.from - old_.from), to = along_.Dot(segment.to - old_.from);
    const float fromPlace = along_.Cross(segment.from - old_.from).z, toPlace = along_.Cross(segment.to - old_.from).z;
    bool stands;
    if (IsParallel(segment)) {
      const float common = std::min(length, std::max(from, to)) - std::max(0.0f, std::min(from, to));
      stands = common > GetNear() && isOnWay(fromPlace, GetNear());
    } else {
      const auto isBeside = [&](float place) { return place > GetNear() && place < length - GetNear(); };
      stands = (isBeside(from) && isOnWay(fromPlace, -GetNear())) || (isBeside(to) && isOnWay(toPlace, -GetNear()));
    }
    return stands ? Refuse(PassesWall, plan_.Wall(other)) : Refusal();
  }

  // Finds the new place of one end of the moved wall, and stores it in `target`. Walls that meet
  // this end follow, or a new wall is added.
  Refusal FollowEnd(const WPoint& corner, WPoint& target, bool atEnd) {
    for (const auto& [other, segment] : plan_.GetWalls()) {  // an end on a passing wall slides along that wall
      if (other == wall_ || !IsBetween(corner, segment)) continue;
      target = GetPlaceOnNewLine(corner, segment);
      return IsOn(target, segment) ? Refusal() : Refuse(LeavesWall, plan_.Wall(other));
    }
    bool goesOn = false;
    std::vector<int> across;
    for (int other : plan_.FindEndingAt(corner, wall_)) {
      if (IsParallel(plan_.Before(other)))
        goesOn = true;
      else
        across.push_back(other);
    }
    const auto isStraight = [&](int other) { return !IsSkew(plan_.Wall(other)); };
    const auto guide = std::find_if(across.begin(), across.end(), isStraight);
    if (guide != across.end()) target = GetPlaceOnNewLine(corner, plan_.Before(*guide));
    if (!goesOn) {
      for (int other : across) {
        if (IsSame(GetFarEnd(other, corner), target))
          plan_.Remove(other);
        else
          plan_.MoveEndAt(other, corner, target);
      }
      return {};
    }
    for (int other : across) {  // a wall towards the new line already joins both lines
      if (IsOn(target, plan_.Before(other))) {
        if (!plan_.Wall(wall_).IsInterior()) plan_.TurnStretch({other, corner, target, GetFaceOfPiece(atEnd)});
        return {};
      }
      if (isStraight(other) && (GetFarEnd(other, corner) - corner).Dot(offset_) > 0)
        return Refuse(LeavesWall, plan_.Wall(other));
    }
    const bool resists = offset_.GetPlanLength() > rules_.lineTolerance && !IsSkew(plan_.Wall(wall_));
    WPoint end = target;
    if (across_ != -1) end[1 - across_] = corner[1 - across_];
    const bool inOrder = corner < end;
    plan_.Add({{inOrder ? corner : end, inOrder ? end : corner}, GetFaceOfPiece(atEnd), resists});
    return {};
  }

  WPoint GetFarEnd(int wall, const WPoint& corner) const {
    const Segment& segment = plan_.Before(wall);
    return IsSame(segment.from, corner) ? segment.to : segment.from;
  }

  // Returns the side of the building on which the added wall stands. It faces one way if the wall moves outwards, and
  // the opposite way if the wall moves inwards.
  WFaceIndex GetFaceOfPiece(bool atEnd) const {
    const WFaceIndex face = plan_.Wall(wall_).GetStoreyWallIndex();
    if (face == WFaceIndex::None) return face;
    const bool alongX = face == WFaceIndex::North || face == WFaceIndex::South;
    const bool towardsHigh = alongX ? offset_.y > 0 : offset_.x > 0;
    const bool outwards = towardsHigh == (face == WFaceIndex::North || face == WFaceIndex::East);
    const WFaceIndex low = alongX ? WFaceIndex::West : WFaceIndex::South;
    const WFaceIndex high = alongX ? WFaceIndex::East : WFaceIndex::North;
    return atEnd == outwards ? high : low;
  }

  MovePlan plan_;
  const int wall_;
  const Segment old_;
  const WPoint along_, offset_;
  const int across_;  // axis perpendicular to the wall; -1: a skew wall
  const float coordinate_;
  const WallMoveRules rules_;
};

// Returns the offset of a move perpendicular to the wall: from its plane to
// `coordinate`, or to the parallel line through `to`.
WPoint GetOffset(const WShearWall& wall, float coordinate, const std::optional<WPoint>& to) {
  if (IsSkew(wall)) {
    if (!to) return {};
    const WPoint along = wall.GetBaseDirection().InPlan().GetUnitVector(), way = (*to - wall.GetLowEnd()).InPlan();
    return way - along * along.Dot(way);
  }
  WPoint offset;
  offset[1 - wall.GetAlongAxis()] = coordinate - wall.GetPlaneCoordinate();
  return offset;
}

// A refusal or the plan of a move. Both are empty if nothing moves.
struct PlannedMove {
  Refusal refusal = {};
  std::optional<MovePlan> plan = {};
  const WShearWall* standard = nullptr;  // model for added walls
};

Refusal Apply(const PlannedMove& move, WStructure& structure) {
  if (!move.refusal && move.plan) move.plan->Apply(structure, move.standard);
  return move.refusal;
}

PlannedMove PlanAcross(const WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                       const std::optional<WPoint>& to) {
  if (!structure.walls[wall]) return {LoadText(NotAWall)};
  const WPoint offset = GetOffset(*structure.walls[wall], coordinate, to);
  if (offset.GetPlanLength() <= GetNear()) return {};
  AcrossPlanner planner(structure, wall, offset, coordinate, rules);
  if (Refusal reason = planner.Make()) return {reason};
  return {.plan = planner.GetPlan(), .standard = rules.standard};
}

}  // namespace

Refusal CanMoveAcross(const WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                      std::optional<WPoint> to) {
  return PlanAcross(structure, wall, coordinate, rules, to).refusal;
}

Refusal MoveAcross(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                   std::optional<WPoint> to) {
  return Apply(PlanAcross(structure, wall, coordinate, rules, to), structure);
}

namespace {

// The walls that meet the end of a wall that is to be moved.
struct WallsAtEnd {
  int next = -1;           // wall that continues on the same line; -1: none
  int outerAcross = -1;    // the first exterior wall perpendicular to the moved one
  bool hasAcross = false;  // any perpendicular wall, exterior or interior
  std::vector<int> skew;   // skew walls, or all if the moved wall is skew

  WallsAtEnd(const MovePlan& plan, const WShearWall& moved, const std::vector<int>& ending) {
    for (int other : ending) {
      const WShearWall& there = plan.Wall(other);
      if (IsSkew(there) || IsSkew(moved)) {
        skew.push_back(other);
      } else if (there.GetOrientation() == moved.GetOrientation()) {
        next = other;
      } else {
        hasAcross = true;
        if (outerAcross == -1 && !there.IsInterior()) outerAcross = other;
      }
    }
  }
};

// True if this end of the moved wall lies at a corner of the building, so that the wall can't get longer or shorter by
// itself: the perpendicular exterior wall has to move too, which changes the outline of the building.
bool MovesCorner(const MovePlan& plan, const WShearWall& moved, const WallsAtEnd& there, bool longer) {
  if (!there.hasAcross) return false;
  const bool nextIsInterior = there.next != -1 && plan.Wall(there.next).IsInterior();
  if (!moved.IsInterior()) return there.next == -1 || nextIsInterior;
  const bool nextIsExterior = there.next != -1 && !nextIsInterior;
  return nextIsExterior && (longer || there.outerAcross != -1);
}

PlannedMove PlanEnd(const WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules) {
  if (!structure.walls[wall]) return {LoadText(NotAWall)};
  const WShearWall& moved = *structure.walls[wall];
  MovePlan plan(structure, wall);
  const Segment old = plan.Before(wall);
  const int axis = moved.GetAlongAxis();
  const WPoint place = end == WallEnd::Start ? old.from : old.to;
  const float way = coordinate - place[axis];
  if (std::abs(way) <= GetNear()) return {};
  const bool longer = (way < 0) == (end == WallEnd::Start);
  WPoint to = place;
  if (IsSkew(moved)) {  // a skew wall keeps its direction
    const WPoint along = old.to - old.from;
    to += along * (way / along[axis]);
  } else {
    to[axis] = coordinate;
  }

  const WallsAtEnd there(plan, moved, plan.FindEndingAt(place, wall));
  if (MovesCorner(plan, moved, there, longer)) {
    if (there.outerAcross == -1) return {LoadText(NoOuterWall)};
    return PlanAcross(structure, there.outerAcross, coordinate, rules, {});
  }

  const float change = (to - place).GetPlanLength();
  if (!longer && old.GetLength() - change < rules.leastLength - GetNear()) return {Refuse(GetsTooShort, moved)};
  plan.SetSegment(wall, end == WallEnd::Start ? Segment{to, old.to} : Segment{old.from, to});
  if (there.next != -1) {  // the wall that continues the line stays joined
    if (longer && plan.Before(there.next).GetLength() - change < rules.leastLength - GetNear())
      return {Refuse(GetsTooShort, plan.Wall(there.next))};
    plan.MoveEndAt(there.next, place, to);
  }
  for (int other : there.skew) {
    if (IsSkew(plan.Wall(other))) plan.StopResisting(other);
  }
  if (Refusal reason = plan.Check()) return {reason};
  return {.plan = plan};
}

}  // namespace

Refusal CanMoveEnd(const WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules) {
  return PlanEnd(structure, wall, end, coordinate, rules).refusal;
}

Refusal MoveEnd(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules) {
  return Apply(PlanEnd(structure, wall, end, coordinate, rules), structure);
}

Refusal MoveEndToPoint(WStructure& structure, int wall, WallEnd end, const WPoint& point, const WallMoveRules& rules) {
  if (!structure.walls[wall]) return LoadText(NotAWall);
  const WShearWall& moved = *structure.walls[wall];
  if (!IsSkew(moved)) return LoadText(SkewOnly);
  MovePlan plan(structure, wall);
  const Segment old = plan.Before(wall);
  const Segment made = end == WallEnd::Start ? Segment{point.InPlan(), old.to} : Segment{old.from, point.InPlan()};
  if (made.GetLength() < std::min(rules.leastLength, old.GetLength()) - GetNear()) return Refuse(GetsTooShort, moved);
  plan.SetSegment(wall, made);
  if (Refusal reason = plan.Check()) return reason;
  plan.Apply(structure);
  return {};
}

Refusal CheckJoinedWalls(const WStructure& structure, int wall) {
  if (!structure.walls[wall]) return LoadText(NotAWall);
  const WShearWall& own = *structure.walls[wall];
  for (int i = 0; i < structure.walls.GetSize(); ++i) {
    const WShearWall& other = *structure.walls.GetAt(i);
    if (other.level != own.level) continue;
    if (i != wall && own.LocateBottomEdge(other) == WWallContact::None) continue;
    if (other.GetVertexCount() != 4 || GetSegment(other).GetLength() <= GetNear()) return Refuse(GetsTooShort, other);
    if (i != wall && GetCommonLength(GetSegment(own), GetSegment(other)) > GetNear()) return Refuse(LiesOnWall, other);
  }
  return {};
}

namespace {

// Returns the corners of a joist area after its edge on a line has moved. Corners that the edge has passed are dropped.
WPointArray MoveEdgeOnLine(const WPointArray& corners, int axis, float line, float way) {
  WPointArray moved;
  for (WPoint corner : corners) {
    const float place = corner[axis] - line;
    const bool onLine = std::abs(place) <= GetNear();
    const bool passed = !onLine && place * way > 0 && std::abs(place) <= std::abs(way) + GetNear();
    if (passed) continue;
    if (onLine) corner[axis] += way;
    moved.push_back(corner);
  }
  return moved;
}

// Keeps the direction of the joists after a corner was cut off, which changes the numbers of the edges.
void KeepJoistDirection(WDiaphragm& area, float angle) {
  constexpr float straight = 0.001f;
  const auto isTurned = [&] { return std::abs(std::sin(area.GetJoistAngle(false) - angle)) > straight; };
  for (int left = area.cornerCount; left > 0 && isTurned(); --left)
    area.referenceEdge = (area.referenceEdge + 1) % area.cornerCount;
}

}  // namespace

Refusal ResizeJoistAreas(WStructure& structure, int wall, const WLine& oldLine, std::vector<std::string>& removed) {
  if (!structure.walls[wall]) return LoadText(NotAWall);
  const WShearWall& moved = *structure.walls[wall];
  if (IsSkew(moved)) return {};
  const int axis = 1 - moved.GetAlongAxis();
  const float line = oldLine.GetConstant(), way = moved.GetPlaneCoordinate() - line;
  const Segment place{oldLine.GetPoint1().InPlan(), oldLine.GetPoint2().InPlan()};
  const auto stoodOnWall = [&](const WLine& edge) {
    return IsOn(edge.GetPoint1(), place) && IsOn(edge.GetPoint2(), place);
  };
  const WDiaphragmArray before = structure.joistAreas;
  const std::vector<RafterField> roofs = FindRafterFields(structure);
  std::vector<WDiaphragm*> resized, lost;
  for (WDiaphragm* area : structure.joistAreas) {
    if (area->level != moved.level || std::ranges::none_of(area->GetEdges(), stoodOnWall)) continue;
    if (FindRoofOf(structure, roofs, *area)) continue;  // rafters of a lower block follow their roof
    const WPointArray corners = MoveEdgeOnLine(area->GetCorners(), axis, line, way);
    if (corners.size() < 3) {
      lost.push_back(area);
      continue;
    }
    const float joists = area->GetJoistAngle(false);
    const bool isCut = area->cornerCount != std::ssize(corners);
    area->SetPoints(corners, structure.points);
    area->cornerCount = static_cast<int>(corners.size());
    area->referenceEdge %= area->cornerCount;
    if (isCut) KeepJoistDirection(*area, joists);
    resized.push_back(area);
  }
  for (const WDiaphragm* area : resized) {
    if (!structure.joistAreas.HasOverlap(*area)) continue;
    const std::string name = area->name;
    structure.joistAreas = before;
    return Format(LoadText(AreasOverlap), name);
  }
  for (WDiaphragm* area : resized) area->UpdateFramingMembers();
  for (const WDiaphragm* area : lost) {
    removed.push_back(area->name);
    structure.joistAreas.Delete(area);
  }
  return {};
}

// Moves beams that end on a moved wall, and columns that stand in it. Parts of a roof's framing
// are left out, since they follow their roof.
static void MoveBeamsAndColumns(WStructure& structure, const WShearWall& moved, const WLine& oldLine,
                                const RoofFraming& roofs) {
  const int axis = 1 - moved.GetAlongAxis();
  const float way = moved.GetPlaneCoordinate() - oldLine.GetConstant(),
              top = GetCeilingElevation(structure, moved.level) + GetPlanTolerance();
  const Segment place{oldLine.GetPoint1().InPlan(), oldLine.GetPoint2().InPlan()};
  const auto stands = [&](const WPoint& end) { return end.z <= top && IsOn(end.InPlan(), place); };
  for (WMember* beam : structure.beams) {
    if (beam->data.level != moved.level || roofs.Holds(beam)) continue;
    const WPoint from = beam->GetPoint1(), to = beam->GetPoint2(), run = to - from;
    const bool isAlong = stands(from) && stands(to);
    const auto follow = [&](const WPoint& end) {
      if (!stands(end)) return end;
      WPoint there = end + (isAlong ? ORIGIN : run * (way / run[axis]));
      there[axis] = end[axis] + way;
      return there;
    };
    const WPoint newFrom = follow(from), newTo = follow(to);
    if (run.Dot(newTo - newFrom) > 0) PlaceBeam(*beam, newFrom, newTo);
  }
  for (WMember* column : structure.columns) {
    WPoint at = column->GetPoint2();
    if (column->data.level != moved.level || !stands(at) || roofs.Holds(column)) continue;
    at[axis] += way;
    MoveColumn(*column, at);
  }
}

// Does a move, and then lets floors and framing follow the outer walls, in programs that have this feature.
static Refusal MoveWithFloors(WStructure& structure, std::vector<std::string>& removedAreas,
                              const std::function<Refusal()>& move) {
  std::vector<std::pair<const WShearWall*, WLine>> before;
  for (const WShearWall* wall : structure.walls)
    if (!wall->IsInterior() && GetLayoutFeatures().areaFollows) before.emplace_back(wall, wall->GetBaseLine());
  const RoofFraming roofs(structure);
  if (Refusal reason = move()) return reason;
  for (const auto& [wall, line] : before) {
    const int now = structure.walls.IndexOf(wall);  // -1: the move has closed a jog and removed its wall
    if (now == -1 || std::abs(wall->GetPlaneCoordinate() - line.GetConstant()) <= GetNear()) continue;
    if (Refusal reason = ResizeJoistAreas(structure, now, line, removedAreas)) return reason;
    if (!IsSkew(*wall)) MoveBeamsAndColumns(structure, *wall, line, roofs);
  }
  return {};
}

Refusal MoveWithFloors(WStructure& structure, int wall, float coordinate, const WallMoveRules& rules,
                       std::optional<WPoint> to, std::vector<std::string>& removedAreas) {
  return MoveWithFloors(structure, removedAreas, [&] { return MoveAcross(structure, wall, coordinate, rules, to); });
}

Refusal MoveEndWithFloors(WStructure& structure, int wall, WallEnd end, float coordinate, const WallMoveRules& rules,
                          std::vector<std::string>& removedAreas) {
  return MoveWithFloors(structure, removedAreas, [&] { return MoveEnd(structure, wall, end, coordinate, rules); });
}
